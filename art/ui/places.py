"""Draws the maps from above, and a picture of each game mode: toys at play on its map. Both read the maps of the game."""
import re
import sys
from collections import Counter
from concurrent.futures import ProcessPoolExecutor

import numpy as np
from PIL import Image

from camera import TOP, join, model, place, save, toy
from glb import draw, rgb

MAPS = TOP / "content/Bundles/Config/Map"
SEA = "#1FA9D2"
THINGS = {900: "crate", 901: "gate", 902: "toy_box", 903: "bench", 327: "gift", 743: "exit"} | dict.fromkeys(range(800, 805), "store")
# oil, ice and holes: their colours from the rim inwards, and how far each reaches from the middle of a cell
PUDDLES = {"1": (("#14333A", 0.56), ("#2A5F62", 0.46)), "4": (("#F2FDFF", 0.58), ("#A9E6FA", 0.5)), "9": (("#8D6FD0", 0.56), ("#2A1B4A", 0.46))}


def legend(lines):
    signs = {}
    for line in lines:
        if match := re.match(r"(\S) (.+=.*)", line):
            signs[match[1]] = dict(word.split("=", 1) for word in match[2].split())
    return signs


def read(name):
    """Returns the symbols with their options, the grid, and the number of cells per symbol."""
    head, _, grid = (MAPS / f"{name}.txt").read_text().rpartition("\n\n")
    size = re.search(r"^size (\d+)", head, re.M)
    return legend((MAPS / "legend.txt").read_text().splitlines()) | legend(head.splitlines()), grid.splitlines(), int(size[1]) if size else 1


def flat(points, height, colour):
    """A flat shape on the floor. The order of the points is that seen from above."""
    p = np.array([(x, height, z) for x, z in points])
    triangles = np.stack([np.stack((p[0], p[i + 1], p[i])) for i in range(1, len(p) - 1)])
    colours = np.tile(np.append(rgb(colour) ** 2.2, 0.5), (*triangles.shape[:2], 1))
    return [triangles, np.broadcast_to((0.0, 1.0, 0.0), triangles.shape), colours, np.full((*triangles.shape[:2], 2), -1)]


def disc(x, z, r, height, colour):
    return flat([(x + r * np.cos(a), z + r * np.sin(a)) for a in np.linspace(0, 2 * np.pi, 14, False)], height, colour)


def puddle(x, z, reach, height, colour, right, below, corner):
    """One cell of a puddle, merged with its neighbours."""
    shapes = [disc(x, z, reach, height, colour)]
    for there, width, depth, dx, dz in ((right, 1, 2 * reach, 0.5, 0), (below, 2 * reach, 1, 0, 0.5), (right and below and corner, 1, 1, 0.5, 0.5)):
        if there:
            a, b, w, d = x + dx, z + dz, width / 2, depth / 2
            shapes.append(flat([(a - w, b - d), (a + w, b - d), (a + w, b + d), (a - w, b + d)], height, colour))
    return shapes


def build(name, keep=lambda x, z: True, starts=True):
    """Builds the floor and the objects on it, with the middle of the map at 0. starts: whether to add the circles where the sides start"""
    signs, grid, size = read(name)
    width, height = len(grid[0]), len(grid)
    floor, props, seen = [], [], Counter()
    at = lambda column, row: grid[row][column] if 0 <= row < height and 0 <= column < width else "~"
    ground = lambda sign: signs.get(sign, {}).get("ground")
    for row in range(height):
        for column in range(width):
            x, z, sign = column - (width - 1) / 2, row - (height - 1) / 2, grid[row][column]
            seen[sign] += 1
            if not keep(x, z):
                continue
            means = signs.get(sign, {})
            around = [at(column + dx, row + dz) for dx, dz in ((-1, 0), (1, 0), (0, -1), (0, 1))]
            floors = [g for g in map(ground, around) if g not in (None, "none")]
            kinds = means.get("ground") or min(floors, key=lambda g: g == "plank", default="floor_a,floor_b")
            if kinds != "none":
                kinds = [k for k in kinds.split(",") if (TOP / f"content/Bundles/Model/Map/{k}.glb").exists()] or ["floor_a", "floor_b"]
                floor.append(model("Map/" + kinds[(row + column) % len(kinds)], at=(x, 0, z)))
            if means.get("terrain") in ("3", "8"):
                if means["terrain"] == "3":
                    floor.append(flat([(x - 0.5, z - 0.5), (x + 0.5, z - 0.5), (x + 0.5, z + 0.5), (x - 0.5, z + 0.5)], -0.22, "#4FD3E4"))
                for (dx, dz), other in zip(((-1, 0), (1, 0), (0, -1), (0, 1)), around):
                    if ground(other) != "none" and 0 <= column + dx < width and 0 <= row + dz < height:  # foam along the shore
                        a, b = 0.5, 0.38
                        edge = [(x + dx * k + dz * s * a, z + dz * k + dx * s * a) for k, s in ((a, -1), (a, 1), (b, 1), (b, -1))]
                        floor.append(flat(edge if dx + dz > 0 else edge[::-1], -0.15, "#EFFFFF"))
            if terrain := PUDDLES.get(means.get("terrain")):
                same = [at(column + dx, row + dz) == sign for dx, dz in ((1, 0), (0, 1), (1, 1))]
                for k, (colour, edge) in enumerate(terrain):
                    floor += puddle(x, z, edge, 0.02 + 0.05 * k, colour, *same)
            tall = means.get("terrain") == "5"
            if tall:
                props.append(model("Map/" + means.get("model", "grass"), at=(x, 0, z), yaw=(row * 7 + column * 13) % 4 * 90))
            entity = means.get("entity", "").split(",")[0]
            thing = not tall and means.get("model") or THINGS.get(int(entity or 0))
            if thing:  # models alternate
                thing = thing.split(",")[(seen[sign] - 1) % len(thing.split(","))]
            if thing and thing.startswith("start_") and not starts:
                continue
            if thing and "joined" in means:  # a single object in the middle of all its symbols
                cells = [(c, r) for r, line in enumerate(grid) for c, other in enumerate(line) if other == sign]
                thing = thing if cells[0] == (column, row) else None
                x, z = np.mean(cells, axis=0) - ((width - 1) / 2, (height - 1) / 2)
            if thing:
                turned = (row * 5 + column * 3) % 4 * 90 if thing in ("crate", "tree") else 0
                made = model("Map/" + thing, at=(x, 0, z), yaw=180 + turned)
                if made[0][..., 1].max() < 0.05:  # part of the floor
                    floor.append(model("Map/" + thing, at=(x, 0.006, z), yaw=180, size=1 / size))
                else:
                    props.append(made)
    return join(*floor), props


def fine(soup):
    """Splits each triangle into four. Smaller triangles have a more accurate depth."""
    parts = []
    for corners in soup:
        a, b, c = corners.swapaxes(0, 1)
        ab, bc, ca = (a + b) / 2, (b + c) / 2, (c + a) / 2
        parts.append(np.concatenate([np.stack(three, 1) for three in ((a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca))]))
    return parts


def picture(floor, props, width, height, eye, target, field):
    """Draws a scene in which the props cast shadows on the floor."""
    props = join(*props)
    look = dict(width=width, height=height, eye=eye, target=target, fov=field)
    ground = draw(floor, floor=SEA, shadow=False, **look) / 255.0
    lit = draw(props, floor="#FFFFFF", shadow=True, **look) / 255.0
    alone = draw(props, floor="#000000", shadow=False, **look) / 255.0
    return np.clip(alone + ground * np.clip(lit - alone, 0, 1), 0, 1)


def paint(colours):
    return Image.fromarray((colours * 255 + 0.5).astype("u1"))


def map_picture(name, cell=12):
    """Draws the exact grid, with the same number of pixels for each symbol. Trees are drawn as symbols, because from above they look like lawn.
    The game adds the circles on which the sides start, because their colours depend on the player."""
    signs, grid, _ = read(name)
    width, height = len(grid[0]), len(grid)
    floor, props = build(name, starts=False)
    for row, line in enumerate(grid):
        for column, sign in enumerate(line):
            x, z = column - (width - 1) / 2, row - (height - 1) / 2
            if signs.get(sign, {}).get("model") in ("tree", "pot_tree"):
                props += [disc(x, z, r, y, c) for r, y, c in ((0.85, 3, "#1F7A4E"), (0.72, 3.1, "#3FA65F"), (0.4, 3.2, "#6CC96A"))]
    field = np.degrees(2 * np.arctan(height / 2 / 200))
    return paint(picture(floor, props, width * cell, height * cell, (0, 200, 0.02), (0, 0, 0), field))


# ---- the modes, with the toys on their pictures: (toy, clip, frame, held object, x, z, rotation to the right, height)
STARS = [("Item/star", x, y, z, 1.0) for x, y, z in ((-0.75, 2.3, 0.3), (0.05, 2.75, 0.3), (0.85, 2.3, 0.3))]
# fmt: off
MODES = {
    10: ("SunnySquare", (-4.5, 0), [
        ("mop", "smash_two", 14.4, "duck_hammer", -1.25, 0.6, 75, 0), ("ogle", "damage", 3, None, 0.85, 0.35, -50, 0),
        ("croak", "swing_one", 11, "frying_pan", -2.7, -0.9, 60, 0), ("yolk", "dieBack1", 9, None, -1.45, -1.3, -70, 0.2),
        ("toastie", "throw_one", 5, "slipper", 2.75, 0.9, -60, 0), ("ember", "run_one", 4, "slap_fish", 2.1, -1.5, -50, 0),
        ("prickles", "run", 4, None, -2.9, 1.5, 60, 0)], [("Effect/bam", 0.25, 1.25, 0.85, 0.8)]),
    11: ("SlipperyPier", (1.5, -2.5), [
        ("finn", "slide", 8, None, -0.2, 0.6, 60, 0), ("ember", "launch_gun", 10, "spring_fist", -2.4, 0.2, 80, 0),
        ("toastie", "damage", 3, None, 1.6, 0.2, -60, 0.15), ("mop", "run", 4, None, 0.4, -1.6, 50, 0),
        ("ogle", "fall", 6, None, -1.6, -1.5, 10, 0.1), ("yolk", "run_one", 4, "frying_pan", 2.9, 1.4, -60, 0)], [("Effect/bam", 0.9, 1.1, 0.5, 0.6)]),
    12: ("StarFountain", (0, -0.5), [
        ("croak", "cheer", 11, None, 0, 0.6, 10, 0.1), ("mop", "run", 4, None, -2.9, -0.5, 70, 0), ("finn", "run_one", 4, "slipper", 2.3, 0.3, -70, 0),
        ("yolk", "hop", 6, None, -1.6, 2.1, 50, 0.1), ("prickles", "run", 10, None, 1.8, 1.9, -60, 0), ("ogle", "run", 4, None, 2.0, -2.2, -50, 0)], STARS),
    13: ("Garden", (0, 0), [
        ("prickles", "idle", 0, None, -0.3, 0.2, 10, 0), ("mop", "run_one", 4, "frying_pan", -2.5, 0.4, 70, 0), ("ember", "throw_one", 5, "slap_fish", 2.4, 0.9, -60, 0),
        ("croak", "idle", 0, None, 1.7, -1.4, -30, 0), ("yolk", "run", 4, None, -1.6, 1.8, 30, 0)],
        [("Item/marble", x, 0.05, z, 1.0) for x, z in ((0.5, 1.2), (1.0, 0.7), (-0.9, 1.0), (0.2, 1.8), (1.7, 1.6))]),
    14: ("ToyBox", (0, 0), [
        ("toastie", "guard_shield", 6, "pot_lid", -1.5, 1.3, -40, 0), ("mop", "swing_one", 11, "frying_pan", 1.3, 1.4, 50, 0),
        ("duster", "run", 4, None, -2.9, 1.7, 60, 0), ("duster", "damage", 3, None, 2.7, 1.7, -60, 0.1), ("scrubber", "run", 4, None, 3.0, -0.5, -60, 0),
        ("vacuum_king", "idle", 0, None, -2.8, -0.8, 50, 0), ("ember", "throw_one", 5, "slipper", 1.7, -0.3, 60, 0)],
        [("Map/toy_box", 0, 0, -0.2, 1.0), ("Effect/bam", 2.2, 1.1, 2.1, 0.5)]),
    15: ("Tin", (0, 0), [
        ("ember", "swing_one", 9, "slap_fish", -1.25, 1.0, 70, 0), ("prickles", "guard_shield", 6, "pot_lid", 1.2, 1.0, -60, 0),
        ("croak", "cheer", 11, None, -3.2, -0.4, 50, 0.1), ("ogle", "cheer", 17, None, 3.1, -0.4, -50, 0)], [("Effect/bam", 0.1, 1.0, 1.4, 0.7)]),
    16: ("River", (0, 0.5), [
        ("yolk", "run", 4, None, 0, 0.9, 60, -0.12), ("toastie", "run", 4, None, -2.1, 0.2, 70, -0.12), ("finn", "lunge", 6, None, 2.2, 1.2, -70, 0),
        ("ogle", "run", 10, None, 1.7, -1.5, -60, -0.12)],
        [("Item/cookie", 0, 1.55 + 0.11 * i, 0.9, 0.95) for i in range(7)] + [("Item/cookie", -2.1, 1.42 + 0.11 * i, 0.2, 0.95) for i in range(3)] + [("Item/cookie", -0.9, -0.1, 2.0, 0.95)]),
    17: ("Rug", (-0.5, -0.5), [
        ("mop", "run_gun", 4, "bubble_gun", -0.9, 1.0, 40, 0), ("ember", "run_one", 4, "duck_hammer", 0.4, 1.2, 30, 0),
        ("croak", "throw_one", 5, "slap_fish", 2.4, 0.2, -50, 0), ("ogle", "run", 4, None, -2.8, -0.7, 50, 0)],
        [("Weapon/supply_crate", -2.3, 0, 1.6, 1.0), ("Effect/bam", 1.5, 1.3, 1.1, 0.5)]),
    18: ("BathHouse", (2.5, -3), [
        ("finn", "idle_box", 0, None, -0.9, 0.9, 30, 0), ("toastie", "run_one", 4, "frying_pan", 1.6, 0.9, -60, 0), ("prickles", "run_shield", 4, "pot_lid", 2.6, -0.9, -50, 0),
        ("yolk", "run_one", 4, "slipper", -2.6, 0.2, 60, 0)], [("Item/bubble_bomb", -0.85, 1.35, 1.0, 1.2)]),
    24: ("Playroom", (0, 1), [
        ("mop", "swing_one", 11, "frying_pan", -0.7, 0.9, 60, 0), ("wobble", "damage", 3, None, 1.1, 0.8, -40, 0)],
        [("Effect/bam", 0.3, 1.0, 1.2, 0.6), ("Weapon/duck_hammer", -2.6, 0.25, 1.2, 0.9), ("Weapon/slap_fish", 2.5, 0.3, 1.4, 0.9)]),
    34: ("Nursery", (-11, 0), [("mop", "wave", 13, None, -0.9, 0.9, 15, 0)], [("Item/crumb", x, 0, z, 2.4) for x, z in ((0.1, 1.2), (0.8, 0.8), (1.5, 0.4), (2.2, 0))]),
}
# fmt: on


def mode_picture(number, width=960, height=600):
    name, (cx, cz), cast, things = MODES[number]
    floor, props = build(name, lambda x, z: abs(x - cx) < 8 and -9 < z - cz < 5)
    # nothing may stand in front of the toys
    props = [p for p in props if not (np.abs(p[0][..., 0].mean() - cx) < 3.6 and -2.2 < p[0][..., 2].mean() - cz < 4.5)]
    for who, clip, frame, held, x, z, yaw, high in cast:
        props.append(toy(who, clip, frame, held, at=(cx + x, high, cz + z), yaw=yaw))
    for thing, x, y, z, size in things:
        props.append(model(thing, at=(cx + x, y, cz + z), size=size, yaw=190 if thing.startswith(("Map", "Item")) else 10))
    near = 0.7 if len(cast) < 3 else 1
    colours = picture(fine(fine(floor)), props, width, height, (cx, 7.2 * near, cz + 9.4 * near), (cx, 0.55, cz + 0.1), 26)
    if number == 13:  # night: blue, with lamplight in the middle
        y, x = np.mgrid[0:height, 0:width]
        light = np.exp(-(((x / width - 0.5) / 0.3) ** 2 + ((y / height - 0.55) / 0.34) ** 2))[..., None]
        colours = np.clip(colours * (np.array((0.42, 0.48, 0.86)) + light * np.array((0.62, 0.42, -0.05))), 0, 1)
    return paint(colours)


def make(name):
    folder, _, key = name.partition("/")
    if folder == "Map":
        save(name, map_picture(key))
    elif folder == "GameImage":
        save(name, mode_picture(int(key)))
    else:  # small pictures for the list of played matches
        save(name, mode_picture(int(key), 320, 200))


# The lawn of the login screen needs no picture, because nobody plays there.
NAMES = [f"Map/{path.stem}" for path in sorted(MAPS.glob("*.txt")) if path.stem not in ("legend", "Welcome")]
NAMES += [f"{folder}/{number}" for folder in ("GameImage", "GameRecordImage") for number in MODES]

if __name__ == "__main__":
    wanted = tuple(sys.argv[1:]) or ("",)
    with ProcessPoolExecutor(4) as workers:
        list(workers.map(make, [n for n in NAMES if n.startswith(wanted)]))
