"""The rooms around some maps: their floors, the objects on them, and the small things scattered in between.

When a toy stands at the edge, half of the screen shows the room. There must be something to see, but nothing that looks like a toy. Models
have few triangles and no outline. Low ones can lie on the near side, where the camera looks over them. The sun never moves, so the shadows
are part of the models.
"""
from math import cos, pi, sin
from toykit import *
from banks import cast
from mappieces import flat, piece
from places import box, cuboid, floor, inlay, round_at

LAWN, TILES, CLOTH, WOOD, CLOUD = "#88D160", "#DEEDF6", "#F7DCD6", "#DFBF97", "#D3E2F7"
AROUND = [Vector(p) for p in round_at(0, 0, 6, 8)]


def scenery(name, ground, mat=None, color=None):
    """Decorator: the function puts objects on the floor of a room. mat: the convex outline of what lies below them, in anticlockwise order."""

    def register(things):
        @piece(name)
        def parts(m):
            first = len(m.parts)
            things(m)
            own = m.parts[first:]
            cast(m, own, AROUND, 0.002, ground)
            if mat:
                drawn(m, [(mat, color)], 0.028)
                cast(m, own, [Vector(p) for p in mat], 0.03, color)

        return things

    return register


def drawn(m, shapes, z=0.02):
    """Flat shapes on an object, each on top of the one before."""
    for i, (outline, color) in enumerate(shapes):
        m.add([(*p, z + 0.003 * i) for p in outline], [tuple(range(len(outline)))], color, finish=PLAIN, clean=True, normals=[Vector((0, 0, 1))] * len(outline))


def at(x, y, shape, turn=0):
    """Moves a flat shape to a position."""
    s, c = sin(turn * pi / 180), cos(turn * pi / 180)
    return [(x + u * c - v * s, y + u * s + v * c) for u, v in shape]


def dome(m, x, y, r, h, color, seg=6):
    """Half a ball on the floor."""
    m.lathe([(0, h), (r * 0.75, h * 0.68), (r, 0)], color, seg=seg, at=(x, y, 0), finish=PLAIN)


# ---- Midnight Garden: a lawn mown in stripes
for name, turned in (("mown_a", False), ("mown_b", True)):

    @flat(name)
    def mown(m, turned=turned):
        for y, color in ((-0.25, "#93D969"), (0.25, "#7FC858")):
            inlay(m, at(0, 0, box(0, y, 0.5005, 0.2505), 90 * turned), color, 0)


@scenery("picnic_lawn", LAWN, at(0, 0, box(0, 0, 1.06, 0.71), 8), "chalk")
def picnic_lawn(m):
    drawn(m, [(at(0, 0, box(0.35 * i - 0.88, 0.35 * j - 0.53, 0.175, 0.175), 8), "#F3A99B") for i in range(6) for j in range(4) if (i + j) % 2], 0.032)
    m.lathe([(0.3, 0.3), (0.24, 0.02)], "wood", seg=9, at=(0.5, 0.25, 0), finish=PLAIN)
    for x, y, color in ((0.42, 0.18, "coral"), (0.6, 0.26, "lime"), (0.46, 0.38, "sun")):
        m.lathe([(0, 0.38), (0.1, 0.33), (0.12, 0.24)], color, seg=5, at=(x, y, 0), finish=PLAIN)
    m.lathe([(0, 0.05), (0.2, 0.07), (0.22, 0.03)], "chalk", seg=9, at=(-0.45, -0.15, 0), finish=PLAIN)
    m.lathe([(0, 0.13), (0.1, 0.07)], "sun", seg=6, at=(-0.45, -0.15, 0), finish=PLAIN, clean=True)


@scenery("carrots", LAWN, rounded(1.5, 0.85, 0.25), "#A9714B")
def carrots(m):
    for i in range(3):
        for j in range(4):
            x, y = -1.08 + 0.72 * j, -0.52 + 0.52 * i
            m.lathe([(0, 0.2), (0.15, 0.02)], "orange", seg=6, at=(x, y, 0), finish=PLAIN)
            for s in (-1, 1):
                m.lathe([(0, 0.28), (0.09, 0.08)], "leaf", seg=3, at=(x, y, 0.14), rot=(-12, s * 28, 0), finish=PLAIN)


@scenery("daisies", LAWN)
def daisies(m):
    for x, y, r, color in ((-0.3, 0.1, 0.17, "chalk"), (0.16, 0.28, 0.14, "chalk"), (0.2, -0.2, 0.16, "#FFD9E2")):
        drawn(m, [(at(x, y, oval(r * 1.6, r * 1.3, 6)), "#6FBD50")], 0.008)
        m.lathe([(0, 0.1), (r, 0.08)], color, seg=7, at=(x, y, 0), finish=PLAIN, clean=True)
        m.lathe([(0, 0.13), (r * 0.4, 0.1)], "sun", seg=5, at=(x, y, 0), finish=PLAIN, clean=True)


@scenery("tufts", LAWN)
def tufts(m):
    for x, y, r, h, color in ((-0.18, 0.08, 0.24, 0.18, "#72C053"), (0.2, -0.02, 0.2, 0.14, "#7DC95A"), (0.02, -0.2, 0.15, 0.1, "#72C053")):
        dome(m, x, y, r, h, color)


@scenery("pebbles", LAWN)
def pebbles(m):
    for x, y, r, color in ((-0.2, 0.06, 0.19, "#CFCBD8"), (0.14, 0.14, 0.13, "#DEDAE2"), (0.12, -0.16, 0.1, "#C3BED0")):
        dome(m, x, y, r, r * 0.6, color, 5)


# ---- Bath House
@scenery("towel_stack", TILES)
def towel_stack(m):
    for i, color in enumerate(("#8FC7E8", "#F7B9C6", "#F4F1EA")):
        m.box((0.03 * i, 0, 0.12 + 0.22 * i), (1.9, 1.2, 0.22), color, bevel=0.08, finish=PLAIN)
    cuboid(m, 0.03, 0, 0.09, 0.62, 0.69, "#F3D27A")


@scenery("toothbrush", TILES)
def toothbrush(m):
    m.tube([(-1.5, -0.28, 0.12), (-0.3, 0.0, 0.1), (0.6, 0.18, 0.14), (1.45, 0.38, 0.14)], (0.15, 0.13, 0.08, 0.15), "#5EC3B4", seg=6, steps=1, finish=PLAIN)
    for k, color in enumerate(("chalk", "#9AD8F0", "chalk")):
        cuboid(m, 0.85 + 0.24 * k, 0.24 + 0.055 * k, 0.11, 0.13, 0.26, color, 13, 0.2)


@scenery("bath_mat", TILES, rounded(1.45, 0.85, 0.3), "#F7C6D0")
def bath_mat(m):
    """A bath mat with a pair of slippers."""
    for x, turn in ((-0.3, 6), (0.32, -14)):
        cuboid(m, x, 0, 0.22, 0.48, 0.12, "#7F9FE0", turn, 0.03)
        m.lathe([(0, 0.34), (0.17, 0.28), (0.24, 0.1)], "#A9C0F0", seg=8, at=(x, 0.16, 0), finish=PLAIN)


@scenery("suds", TILES)
def suds(m):
    for x, y, r in ((-0.16, 0.08, 0.25), (0.18, 0.1, 0.19), (0.06, -0.18, 0.16)):
        dome(m, x, y, r, r * 0.85, lambda p: blend("#B9D6F2", "#FFFFFF", p.z * 8))


@scenery("drops", TILES)
def drops(m):
    for x, y, r in ((-0.1, 0.05, 0.34), (0.4, -0.16, 0.14), (0.28, 0.32, 0.1)):
        drawn(m, [(at(x, y, oval(r * 1.25, r, 10)), "#A5DDF2"), (at(x - r * 0.2, y + r * 0.2, oval(r * 0.7, r * 0.45, 8)), "#D3F1FA")], 0.006)


# ---- Biscuit Tin: a table laid for tea
@scenery("spoon", CLOTH, at(0, 0, box(0, 0, 1.1, 1.1), 6), "#B9D6EE")
def spoon(m):
    """A spoon on a napkin."""
    m.tube([(-0.75, -0.6, 0.07), (0.3, 0.25, 0.09)], (0.1, 0.05), "steel", seg=5, steps=1, finish=PLAIN)
    m.lathe([(0.0, 0.05), (0.26, 0.1), (0.32, 0.13), (0.3, 0.05)], "steel", seg=12, at=(0.52, 0.43, 0), finish=PLAIN)


@scenery("biscuit_plate", CLOTH)
def biscuit_plate(m):
    m.lathe([(0, 0.06), (0.8, 0.07), (1.2, 0.2), (1.24, 0.17), (0.7, 0)], "chalk", seg=14, finish=PLAIN)
    for x, y, z, color in ((-0.32, 0.12, 0.07, "#DFA557"), (0.36, 0.2, 0.07, "#C88A4B"), (0.02, -0.2, 0.2, "#E9B566")):
        m.lathe([(0, 0.15), (0.38, 0.14), (0.43, 0.06), (0.4, 0)], color, seg=8, at=(x, y, z), finish=PLAIN)
        for u, v in ((0, 0), (0.17, 0.1), (-0.14, 0.13), (0.04, -0.19)):
            m.lathe([(0, 0.18), (0.07, 0.145)], "#7B4A33", seg=4, at=(x + u, y + v, z), finish=PLAIN, clean=True)


@scenery("crumbs", CLOTH)
def crumbs(m):
    for x, y, r, color in ((-0.22, 0.1, 0.14, "#DFA557"), (0.12, 0.22, 0.09, "#E9B566"), (0.2, -0.14, 0.12, "#D39A5B"), (-0.08, -0.24, 0.07, "#E9B566")):
        dome(m, x, y, r, r * 0.9, color, 4)


@scenery("sugar_lump", CLOTH)
def sugar_lump(m):
    cuboid(m, 0, 0, 0.22, 0.22, 0.36, "#FFFDF8", 24)


# ---- Playroom
@scenery("drawing", WOOD, at(0, 0, box(0, 0, 1.3, 0.9), -6), "#FFFDF6")
def drawing(m):
    """A child's drawing of a house, the sun and a person."""
    shapes = [
        (box(-0.1, -0.66, 1.1, 0.07), "#8ECF78"), (box(-0.4, -0.3, 0.4, 0.3), "#F5A98F"), ([(-0.92, 0), (0.12, 0), (-0.4, 0.5)], "#7FA9E6"),
        (box(-0.4, -0.4, 0.11, 0.2), "#FFFDF6"), (round_at(0.8, 0.45, 0.2, 9), "#F8CE55"), (round_at(0.62, -0.08, 0.14, 8), "#B79BE0"), (box(0.62, -0.4, 0.07, 0.2), "#B79BE0"),
    ]
    drawn(m, [(at(0, 0, shape, -6), color) for shape, color in shapes], 0.032)


@scenery("toy_car", WOOD)
def toy_car(m):
    m.box((0, 0, 0.32), (1.5, 0.78, 0.34), "#E9806F", bevel=0.1, finish=PLAIN)
    m.box((-0.1, 0, 0.6), (0.8, 0.66, 0.36), "#FBE6C8", bevel=0.1, finish=PLAIN)
    for x in (-0.45, 0.45):
        m.lathe([(0, 0.42), (0.2, 0.41), (0.22, -0.41), (0, -0.42)], "navy", seg=8, at=(x, 0, 0.2), rot=(90, 0, 0), finish=PLAIN)


@scenery("marbles", WOOD)
def marbles(m):
    for x, y, r, color in ((-0.2, 0.08, 0.17, "#7CC6D8"), (0.2, 0.16, 0.14, "#F0A58F"), (0.1, -0.2, 0.13, "#B3D98C")):
        dome(m, x, y, r, r * 1.7, lambda p, color=color: blend(color, "chalk", p.z * 2 - 0.2))


@scenery("bricks", WOOD)
def bricks(m):
    for x, y, turn, color in ((-0.24, 0.08, 20, "#EFC95F"), (0.3, -0.1, -35, "#8DB4E8")):
        cuboid(m, x, y, 0.26, 0.17, 0.2, color, turn)
        for stud in at(x, y, [(-0.13, 0), (0.13, 0)], turn):
            m.lathe([(0, 0.27), (0.08, 0.27), (0.08, 0.2)], color, seg=5, at=(*stud, 0), finish=PLAIN)


# ---- Nursery
@scenery("quilt", CLOUD)
def quilt(m):
    """A quilt made of the remains of other blankets."""
    cuboid(m, 0, 0, 1.3, 1.0, 0.07, "#E6DCEF", 9)
    for i, color in enumerate(("#F9C6D2", "#FFF3DC", "#C9B8EC", "#FFF3DC", "#BFE3D0", "#FFF3DC", "#F9E2A8", "#FFF3DC", "#F9C6D2")):
        x, y = at(0, 0, [((i % 3 - 1) * 0.82, (i // 3 - 1) * 0.62)], 9)[0]
        drawn(m, [(at(x, y, box(0, 0, 0.39, 0.29), 9), color)] + [(round_at(x, y, 0.12, 7), "#FFFDF6")] * (i % 2 == 0), 0.075)


@scenery("storybook", CLOUD)
def storybook(m):
    """A storybook, open at the page where the moon comes up."""
    cuboid(m, 0, 0, 1.25, 0.86, 0.05, "#E58C86", -7)
    moon = [(box(-0.59, 0, 0.57, 0.78), "#8FA6E0"), (round_at(-0.55, 0.18, 0.3, 12), "#FFE9A6"), (round_at(-0.43, 0.25, 0.25, 12), "#8FA6E0")]
    words = [(box(0.59, 0, 0.57, 0.78), "#FFFAEC")] + [(box(0.6, 0.5 - 0.24 * i, (0.42, 0.36, 0.42, 0.25)[i], 0.045), "#C9C3D6") for i in range(4)]
    for page in (moon, words):
        drawn(m, [(at(0, 0, shape, -7), color) for shape, color in page], 0.06)


@scenery("star_pillow", CLOUD)
def star_pillow(m):
    co = [(0, 0, 0.2)] + [(x * k, y * k, z) for k, z in ((0.85, 0.13), (1, 0)) for x, y in star(0.42, 0.6)]
    rim = [(1 + i, 11 + i, 11 + (i + 1) % 10, 1 + (i + 1) % 10) for i in range(10)]
    m.add(co, [(0, 1 + i, 1 + (i + 1) % 10) for i in range(10)] + rim, "#FBE7A8", finish=PLAIN)


@scenery("wool_balls", CLOUD)
def wool_balls(m):
    for x, y, r, color in ((-0.18, 0.08, 0.18, "#F9C6D2"), (0.22, 0.12, 0.15, "#C9B8EC"), (0.06, -0.22, 0.14, "#BFE3D0")):
        dome(m, x, y, r, r * 1.7, color)


# ---- Large objects
@scenery("teddy", CLOUD)
def teddy(m):
    fur, snout = "#C98F5C", "#F0D0A4"
    m.blob((0, 0.1, 0.75), (0.85, 0.72, 0.85), fur, seg=14, rings=8)
    m.blob((0, -0.3, 0.72), (0.55, 0.45, 0.58), snout, seg=8, rings=5)
    head = m.blob((0, -0.05, 1.85), (0.72, 0.64, 0.62), fur, seg=14, rings=8)
    m.blob((0, -0.55, 1.70), (0.32, 0.24, 0.24), snout, seg=12, rings=7)
    m.blob((0, -0.78, 1.78), (0.11, 0.08, 0.08), "ink", seg=6, rings=4)
    for s in (1, -1):
        m.sticker(head, oval(0.075, 0.1), "ink", at=(s * 0.29, 1.98))
        m.blob((s * 0.56, 0, 2.34), (0.25, 0.16, 0.25), fur, seg=8, rings=5)
        m.blob((s * 0.56, -0.10, 2.34), (0.15, 0.10, 0.15), snout, seg=8, rings=5)
        m.blob((s * 0.85, -0.28, 0.95), (0.28, 0.42, 0.25), fur, seg=8, rings=5)
        m.blob((s * 0.55, -0.75, 0.30), (0.33, 0.55, 0.30), fur, seg=8, rings=5)
        m.blob((s * 0.55, -1.20, 0.32), (0.26, 0.12, 0.26), snout, seg=8, rings=5)
        m.blob((s * 0.18, -0.56, 1.26), (0.2, 0.09, 0.14), "coral", seg=8, rings=5)
    m.blob((0, -0.60, 1.26), (0.08, 0.08, 0.08), "coral", seg=6, rings=4)


@scenery("ring_tower", WOOD)
def ring_tower(m):
    m.lathe([(0, 0.22), (0.95, 0.2), (1.0, 0.12), (1.0, 0)], "wood", seg=16)
    for i, color in enumerate(("coral", "sun", "leaf", "sky")):
        r = 0.85 - 0.13 * i
        m.blob((0, 0, 0.42 + 0.40 * i), (r, r, 0.22), color, square=3, seg=12, rings=5)
    m.blob((0, 0, 2.0), (0.3, 0.3, 0.3), "coral", seg=10, rings=7)


@scenery("crayons", WOOD)
def crayons(m):
    for x, turn, color in ((-0.45, 8, "sky"), (0.15, -14, "leaf"), (0.7, 20, "coral")):
        s, c = sin(turn * pi / 180), cos(turn * pi / 180)
        at = lambda d: (x + s * d, c * d, 0.27)
        m.tube([at(-1.3), at(0.8)], 0.26, color, seg=6, steps=1)
        m.tube([at(-0.95), at(0.55)], 0.275, "chalk", seg=6, steps=1)
        m.tube([at(0.8), at(1.25)], (0.2, 0.07), color, seg=6, steps=1)


@scenery("big_duck", TILES)
def big_duck(m):
    """Like the ducks on the sea, but with less detail, because it is only background."""
    ball = lambda x, y, z, r, color, seg=10, rings=6, **kw: m.blob((x, y, z), r, color, seg=seg, rings=rings, rot=(0, 0, 15), finish=PLAIN, **kw)
    ball(0, 0.35, 0.72, (0.95, 1.2, 0.74), "sun", 16, 9, shape=lambda p: (p.x, p.y, p.z + max(0, p.y) ** 2 * 0.5))
    ball(0.16, -0.38, 1.8, (0.7, 0.7, 0.66), "sun", 16, 9)
    ball(0.35, -1.1, 1.7, (0.4, 0.36, 0.14), "orange", 12, 5)
    for e in (1, -1):
        ball(e * 0.92, 0.45 + e * 0.24, 0.88, (0.2, 0.6, 0.4), "#FFDD63", 10, 6)
        ball(0.31 + e * 0.33, -0.96 + e * 0.09, 1.98, (0.12, 0.09, 0.17), "ink", 8, 5)


@scenery("shampoo", TILES)
def shampoo(m):
    b = m.blob((0, 0, 0.85), (0.72, 0.45, 0.9), "#9AD8C9", square=5, seg=16, rings=8)
    m.sticker(b, oval(0.42, 0.42, 12), "chalk", at=(0, 0.85), rows=1)
    m.sticker(b, star(0.3, 0.5), "sky", at=(0, 0.85), lift=0.03, rows=1)
    m.lathe([(0, 2.2), (0.24, 2.18), (0.27, 2.1), (0.27, 1.72)], "coral", seg=12)


@scenery("tulips", LAWN)
def tulips(m):
    for x, y, h, color in ((-0.55, 0, 1.5, "coral"), (0.1, 0.3, 1.95, "sun"), (0.6, -0.15, 1.4, "pink")):
        m.tube([(x, y, 0), (x + 0.05, y, h)], 0.07, "moss", seg=4, steps=1)
        for s in (1, -1):
            m.tube([(x, y, 0), (x + s * 0.28, y - 0.1, 0.5), (x + s * 0.45, y - 0.15, 0.85)], (0.06, 0.17, 0.02), "leaf", seg=4, steps=1, flat=0.3, across=(0, 1, 0))
        m.lathe([(0, 0.32), (0.2, 0.5), (0.3, 0.2), (0.26, -0.08), (0, -0.22)], color, seg=9, at=(x + 0.05, y, h + 0.1), wave=lambda a, k: 0.1 * cos(3 * a) * (k == 1))


@scenery("watering_can", LAWN)
def watering_can(m):
    m.lathe([(0.5, 1.05), (0.62, 1.15), (0.66, 1.1), (0.72, 0.05), (0.68, 0)], "sky", seg=16)
    m.lathe([(0, 1.0), (0.62, 1.0)], "deep", seg=16)
    m.tube([(0.6, 0, 0.3), (1.0, 0, 0.75), (1.25, 0, 1.35)], (0.17, 0.12, 0.1), "sky", seg=7, steps=2)
    m.lathe([(0, 0.1), (0.26, 0.08), (0.12, -0.14)], "sun", seg=8, at=(1.3, 0, 1.42), rot=(0, 35, 0))
    m.tube([(-0.6, 0, 0.95), (-1.15, 0, 0.95), (-1.05, 0, 0.35), (-0.65, 0, 0.25)], 0.09, "sun", seg=5, steps=2)


for name, color in (("cloth_a", "#F2C6C2"), ("cloth_b", "#FBF0E8")):
    floor(name, color, "#D9A9A5")


@scenery("teacup", CLOTH)
def teacup(m):
    m.lathe([(0, 0.08), (0.9, 0.1), (1.35, 0.24), (1.4, 0.2), (0.8, 0)], "chalk", seg=16)
    m.lathe([(0.78, 1.15), (0.86, 1.2), (0.88, 1.12), (0.7, 0.45), (0.4, 0.1)], "chalk", seg=14)
    m.lathe([(0, 1.0), (0.78, 1.0)], "#B5713C", seg=14)
    m.lathe([(0.885, 0.98), (0.88, 0.84)], "sky", seg=14)
    m.tube([(0.8, 0, 0.95), (1.2, 0, 0.9), (1.15, 0, 0.5), (0.7, 0, 0.42)], 0.085, "chalk", seg=5, steps=2)


@scenery("sugar", CLOTH)
def sugar(m):
    for x, y, z, turn in ((-0.42, 0.1, 0.35, 8), (0.42, -0.1, 0.35, -12), (0, 0, 1.05, 30)):
        m.box((x, y, z), (0.7, 0.7, 0.7), "#FFFDF8", bevel=0.07, rot=(0, 0, turn))
