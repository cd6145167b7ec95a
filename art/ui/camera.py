"""Renders models for the interface: alone on a transparent background, as stickers, or in front of rays."""
import io
import subprocess
import sys
from functools import lru_cache
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter
from scipy.ndimage import distance_transform_edt

TOP = Path(__file__).resolve().parents[2]
IMAGES = TOP / "content/Bundles/Image"
sys.path.insert(0, str(TOP / "art/world"))
from glb import Glb, draw  # noqa: E402

INK = (42, 32, 80)


@lru_cache(None)
def load(name):
    """Loads a model of the game, or one that exists only for pictures."""
    for folder in (TOP / "content/Bundles/Model", TOP / "out/things"):
        if (folder / (name + ".glb")).exists():
            return Glb(folder / (name + ".glb"))
    raise FileNotFoundError(f"no model {name}")


@lru_cache(None)
def clips():
    return load("Character/clips").clips()


def turn(yaw=0, pitch=0, roll=0):
    """Rotates by angles in degrees: around the vertical axis, then nodding, then in the plane of the picture (positive to the left)."""
    y, x, z = np.radians((yaw, pitch, roll))
    about_y = np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    about_x = np.array([[1, 0, 0], [0, np.cos(x), -np.sin(x)], [0, np.sin(x), np.cos(x)]])
    about_z = np.array([[np.cos(z), -np.sin(z), 0], [np.sin(z), np.cos(z), 0], [0, 0, 1]])
    return about_z @ about_x @ about_y


def place(soup, at=(0, 0, 0), size=1.0, **angles):
    position, normal, *rest = soup
    m = turn(**angles)
    return [position @ m.T * size + np.array(at), normal @ m.T, *rest]


def join(*soups):
    return [np.concatenate(x) for x in zip(*soups)]


def model(name, **where):
    glb = load(name)
    return place(glb.triangles(glb.world()), **where)


def toy(name, clip="idle", frame=0, held=None, **where):
    """A character at a moment of a clip, at 30 frames per second."""
    glb = load("Character/" + name)
    world = glb.world(clips()[clip][1], frame / 30)
    soup = glb.triangles(world)
    if held:
        hand = world[next(i for i, n in enumerate(glb.nodes) if n["name"] == "Weapon_R")]
        weapon = load("Weapon/" + held)
        soup = join(soup, weapon.triangles([hand @ w for w in weapon.world()]))
    return place(soup, **where)


def photograph(soup, width, height=None, fill=0.9, above=10, bust=None):
    """Renders colour and alpha as floats. The subject fills the given fraction of the picture; `bust` cuts everything below that height."""
    height = height or width
    a = np.radians(above)
    back = np.array([0, np.sin(a), np.cos(a)])
    up = np.array([0, np.cos(a), -np.sin(a)])
    seen = soup[0].reshape(-1, 3)
    if bust is not None:
        seen = seen[seen[:, 1] > bust]
    low, high = ((f(seen[:, 0]), f(seen @ up), f(seen @ back)) for f in (np.min, np.max))
    middle = (np.array(low) + high) / 2
    half = max((high[1] - low[1]) / 2, (high[0] - low[0]) / 2 * height / width) / fill
    target = np.array([middle[0], 0, 0]) + up * middle[1] + back * middle[2]
    eye = target + back * half / np.tan(np.radians(3.5))
    spare = 4  # without this margin, the outline of what is cut off would reappear at the opposite edge
    field = 2 * np.degrees(np.arctan(np.tan(np.radians(3.5)) * (height + 2 * spare) / height))
    black, white = (
        draw(soup, width + 2 * spare, height + 2 * spare, eye, target, field, floor, shadow=False, smooth=3)[spare:-spare, spare:-spare] / 255.0
        for floor in ("#000000", "#FFFFFF")
    )
    alpha = np.clip(1 - (white - black).mean(2), 0, 1)
    return black / np.maximum(alpha, 1 / 255)[..., None], alpha


def image(colour, alpha):
    return Image.fromarray((np.dstack([np.clip(colour, 0, 1), alpha]) * 255 + 0.5).astype("u1"), "RGBA")


def die_cut(picture):
    """Adds a white rim, a thirtieth of the picture wide, with a soft dark shadow below."""
    size, fine = picture.width, 3
    rim, spare = size / 30 * fine, size // 8 * fine
    big = np.asarray(picture.getchannel("A").resize((size * fine, size * fine), Image.BICUBIC)) > 100
    away = distance_transform_edt(~np.pad(big, spare))
    # three rims out and two back in, because scissors don't follow every notch
    white = distance_transform_edt(away < rim * 3) > rim * 2
    white = white[spare:-spare, spare:-spare]
    mask = Image.fromarray((white * 255).astype("u1")).resize((size, size), Image.BOX)
    shadow = Image.new("L", picture.size)
    shadow.paste(mask, (0, round(size * 0.018)))
    shadow = shadow.filter(ImageFilter.GaussianBlur(size * 0.014)).point(lambda v: v * 0.38)
    out = Image.new("RGBA", picture.size, INK + (0,))
    out.putalpha(shadow)
    out.alpha_composite(Image.merge("RGBA", [Image.new("L", picture.size, 255)] * 3 + [mask]))
    out.alpha_composite(picture)
    return out


def sticker(soup, size=220, **how):
    return die_cut(image(*photograph(soup, size, fill=0.88, **how)))


def rays(width, height, colour, light=0.2, centre=(0.5, 0.62), count=18):
    """The printed card behind toys: rays that start below the middle."""
    s = 3
    y, x = np.mgrid[0 : height * s, 0 : width * s] / s
    angle = np.arctan2(y - centre[1] * height, x - centre[0] * width)
    ray = (angle / (2 * np.pi) * count) % 1 < 0.5
    base = np.array([int(colour[i : i + 2], 16) for i in (1, 3, 5)])
    out = np.where(ray[..., None], base + (255 - base) * light, base)
    return Image.fromarray(out.astype("u1")).resize((width, height), Image.BOX).convert("RGBA")


def save(name, picture, colours=256):
    """Saves with few colours and no dates, so that the same picture always gives the same file."""
    path = IMAGES / (name + ".png")
    path.parent.mkdir(parents=True, exist_ok=True)
    plain = io.BytesIO()
    picture.save(plain, "PNG")
    small = subprocess.run(["pngquant", "--speed", "1", "--strip", str(colours), "-"], input=plain.getvalue(), capture_output=True, check=True)
    path.write_bytes(small.stdout)
