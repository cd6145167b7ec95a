"""Draws contact sheets of the finished models and clips: sheets.py CONTENT OUT [name ...]

A name is a folder of models, "match", "robot", "chest", "clips", or a clip. There is one image per folder, and one or more for the clips."""
import os, sys

os.environ["OPENBLAS_NUM_THREADS"] = "1"
from functools import partial
from glob import glob
from multiprocessing import Pool
import faces
import numpy as np
from PIL import Image, ImageDraw, ImageFont
from glb import Glb, draw

INK = (53, 38, 74)
TINTS = ("#F7E7C1", "#EBD19E")
HOLDING = dict(  # postures, and the clips that exist for them
    frying_pan=("one", "swing_one"),
    slap_fish=("one", "slap1_one slap2_one slap3_one"),
    slipper=("one", "pat_one"),
    yoyo=("one", "yoyo_one tug_one"),
    duck_hammer=("two", ""),
    bubble_gun=("gun", ""),
    plunger_bow=("gun", "aim_gun snipe_gun"),
    spring_fist=("gun", "launch_gun"),
    hair_dryer=("gun", "blow_gun"),
    juice_pump=("gun", "sip_gun squirt_gun"),
    pot_lid=("shield", ""),
    grump_bomb=("box", ""),
    supply_crate=("box", ""),
    sneaky_box=("box", ""),
)
ACTORS = ("mop", "ember", "croak", "toastie", "yolk", "finn", "ogle", "prickles")
OWNERS = dict(
    egg="yolk", flop="mop", butter="toastie", tongue="croak", stare="ogle", feed="finn", needles="prickles", rain="ember"
)


def label(image, text):
    d = ImageDraw.Draw(image)
    d.text((6, 4), text, INK, ImageFont.truetype("/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf", 12))
    return image


def model(path):
    """A model from the front, the right and behind, seen from above like in a match."""
    g = Glb(path)
    soup = g.triangles(g.world())
    if "/Map/" in path or "/Item/" in path:  # these face the match camera
        soup = [soup[0] * (-1, 1, -1), soup[1] * (-1, 1, -1), *soup[2:]]
    low, high = soup[0].min((0, 1)), soup[0].max((0, 1))
    middle, size = (low + high) / 2, max(np.linalg.norm(high - low), 0.5)
    soup[0][..., 1] -= low[1]  # guns hang from their grip, so everything is put on the floor
    middle[1] -= low[1]
    views = []
    for angle in (25, 115, 205):
        a = np.radians(angle)
        eye = middle + size * 2.9 * np.array([np.sin(a) * 0.82, 0.57, np.cos(a) * 0.82])
        views.append(draw(soup, 170, 190, eye, middle, 24))
    name = os.path.splitext(os.path.basename(path))[0]
    return label(Image.fromarray(np.concatenate(views, 1)), f"{name}   {len(soup[0])} triangles")


def toy(folder, name, tracks, t, weapon):
    g = Glb(f"{folder}/Character/{name}.glb")
    world = g.world(tracks, t)
    soup = g.triangles(world)
    if weapon:
        held = Glb(f"{folder}/Weapon/{weapon}.glb")
        hand = world[next(i for i, n in enumerate(g.nodes) if n["name"] == "Weapon_R")]
        soup = [np.concatenate(x) for x in zip(soup, held.triangles([hand @ w for w in held.world()]))]
    return soup


def strip(folder, clips, row, name):
    """Eight moments of a clip, played by one of the toys with a weapon of that posture."""
    seconds, tracks = clips[name]
    fits = [w for w, (posture, own) in HOLDING.items() if name in own.split()]
    fits += [w for w, (posture, _) in HOLDING.items() if name.endswith("_" + posture)] + [None]
    cells = []
    for i in range(8):
        t = seconds * i / 7
        soup = toy(folder, OWNERS.get(name[6:], ACTORS[row % len(ACTORS)]), tracks, t, fits[0])
        image = Image.fromarray(draw(soup, 158, 170, (3.4, 6.2, 6.4), (0, 0.75, 0), 22, TINTS[i % 2]))
        cells.append(np.array(label(image, f"{name}  {seconds * 30:.0f}" if i == 0 else f"{t * 30:.0f}")))
    return Image.fromarray(np.concatenate(cells, 1))


EXPRESSIONS = dict(stun=2, shake=2, angry=1, happy=4, dance=4, talk=6, closed=5)


def lobby_strip(folder, file, name):
    """Eight moments of a clip that belongs to a single model."""
    g = Glb(f"{folder}/Lobby/{file}.glb")
    seconds, tracks = g.clips()[name]
    sheet = np.array(Image.open(f"{folder}/../Image/Robot/faces.png"))
    i = EXPRESSIONS.get(name, 0)
    sheet = np.roll(sheet, (-(i // faces.COLUMNS) * faces.HEIGHT, -(i % faces.COLUMNS) * faces.WIDTH), (0, 1))
    size = 3.9 if file == "robot" else 1.7
    cells = []
    for i in range(8):
        t = seconds * i / 7
        eye, target = (0, size * 0.62, 2.2 * size), (0, size * 0.45, 0)
        image = Image.fromarray(draw(g.triangles(g.world(tracks, t)), 176, 190, eye, target, 29, TINTS[i % 2], sheet))
        cells.append(np.array(label(image, f"{name}  {seconds * 30:.0f}" if i == 0 else f"{t * 30:.0f}")))
    return Image.fromarray(np.concatenate(cells, 1))


def in_match(folder, clips, row, weapon):
    """A toy with a weapon from four sides, at the size that it has in a match."""
    tracks = clips["run_" + HOLDING[weapon][0]][1]
    views = []
    for i, angle in enumerate((20, 110, 200, 290)):
        a = np.radians(angle)
        soup = toy(folder, ACTORS[(row + i) % len(ACTORS)], tracks, 0.13, weapon)
        eye = 16.7 * np.array([np.sin(a) * 0.731, 0.682, np.cos(a) * 0.731])
        field = 2 * np.degrees(np.arctan(0.2309 * 230 / 720))  # 230 of the 720 lines, which cover 26 degrees
        views.append(draw(soup, 180, 230, eye, (0, 0.98, 0), field, "#8FD665" if i % 2 else "#EBD19E"))
    return label(Image.fromarray(np.concatenate(views, 1)), weapon)


def page(images, columns, path):
    rows = [images[i : i + columns] for i in range(0, len(images), columns)]
    w, h = images[0].size
    out = Image.new("RGB", (w * columns, h * len(rows)), (255, 246, 228))
    for j, row in enumerate(rows):
        for i, image in enumerate(row):
            out.paste(image, (i * w, j * h))
    out.save(path)
    print(path)


def pages(rows, path):
    for i in range(0, len(rows), 10):
        page(rows[i : i + 10], 1, f"{path}-{i // 10 + 1:02}.png")


if __name__ == "__main__":
    content, out, *wanted = sys.argv[1:]
    folder = content + "/Model"
    os.makedirs(out, exist_ok=True)
    clips = Glb(f"{folder}/Character/clips.glb").clips()
    with Pool() as pool:
        for kind in sorted(os.listdir(folder)):
            files = [f for f in sorted(glob(f"{folder}/{kind}/*.glb")) if not f.endswith("clips.glb")]
            if not wanted or kind in wanted:
                page(pool.map(model, files), 3, f"{out}/{kind}.png")
        if not wanted or "match" in wanted:
            page(pool.starmap(partial(in_match, folder, clips), enumerate(HOLDING), 1), 2, f"{out}/match.png")
        for file in ("robot", "chest"):
            if not wanted or file in wanted:
                names = Glb(f"{folder}/Lobby/{file}.glb").clips()
                pages(pool.map(partial(lobby_strip, folder, file), names, 1), f"{out}/{file}")
        names = [n for n in clips if not wanted or "clips" in wanted or n in wanted]
        pages(pool.starmap(partial(strip, folder, clips), enumerate(names), 1), f"{out}/clips")
