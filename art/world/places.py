"""The floors, walls and edges that belong to a single map. The map's file says where they are.

Floors are calm, because toys and the marks of attacks must stand out from them. A wall fills its cell up to a height of 0.75.
"""
from math import cos, pi, sin
from toykit import *
from mappieces import disc, flat, meadow, piece, sign, tile, tree

INLAID, LAID = 0.002, 0.0045  # heights of a pattern within a cell, and of one over many cells. Puddles (0.006) and marks cover both.


def box(x, y, w, h):
    """A flat rectangle with half the size w, h."""
    return [(x - w, y - h), (x + w, y - h), (x + w, y + h), (x - w, y + h)]


def round_at(x, y, r, n=12):
    return [(x + r * cos(2 * pi * i / n), y + r * sin(2 * pi * i / n)) for i in range(n)]


def inlay(m, outline, color, z=INLAID):
    """A flat convex shape."""
    m.add([(*p, z) for p in outline], [tuple(range(len(outline)))], color, finish=PLAIN, normals=[Vector((0, 0, 1))] * len(outline))


def cuboid(m, x, y, w, d, h, color, turn=0, z=0):
    """A box with sharp edges and half the size w, d. It has no bottom, because nobody sees that."""
    low, high = ([(*p, k) for p in box(0, 0, w, d)] for k in (0, h))
    sides = [high] + [(low[i - 1], low[i], high[i], high[i - 1]) for i in range(4)]
    m.add([p for side in sides for p in side], [tuple(range(i, i + 4)) for i in range(0, 20, 4)], color, finish=PLAIN, at=(x, y, z), rot=(0, 0, turn), clean=True)


def floor(name, top, side, *shapes):
    """A floor cell with flat shapes on it, each with an outline and a colour."""

    @flat(name)
    def parts(m):
        tile(top, side)(m)
        for outline, color in shapes:
            inlay(m, outline, color)


def mosaic(name, edge, side, *shapes):
    """A floor cell that is completely covered by its shapes, so that no pixel is drawn twice."""

    @flat(name)
    def parts(m):
        tile(edge, side)(m)
        del m.faces[0]  # its top
        for outline, color in shapes:
            inlay(m, outline, color, 0)


TOP = 0.47  # half the size of the area inside the soft edge of a cell


def squares(color, joint):
    """Four squares with a joint between them."""
    w, d = (TOP - 0.016) / 2, (TOP + 0.016) / 2
    return [(box(x, y, w, w), color) for x in (-d, d) for y in (-d, d)] + [
        (box(0, 0, 0.016, TOP), joint), (box(-d, 0, w, 0.016), joint), (box(d, 0, w, 0.016), joint)]


def boards(colors, shift=0):
    """Four boards side by side."""
    w = TOP / 4
    return [(box(0, -TOP + w * (2 * i + 1), TOP, w), colors[(i + shift) % 4]) for i in range(4)]


# ---- Hiding places on maps without grass. Each also exists as burning, burnt and growing, and with what flies up when something moves in it.
def wool(m, count, tall, colors):
    """Locks with round ends in all directions. Like blades of grass, they are lit as one soft object."""
    rnd = random.Random(6)
    for i in range(count):
        a, d = i * 2.399963, 0.52 * ((i + 0.5) / count) ** 0.5
        root, h = Vector((d * cos(a), d * sin(a), 0)), tall * rnd.uniform(0.75, 1.1)
        lean = Vector((rnd.uniform(-0.24, 0.24), rnd.uniform(-0.3, 0.1), 0))
        wide = Vector((1, rnd.uniform(-0.4, 0.4), 0)) * rnd.uniform(0.1, 0.13)
        v0 = len(m.co)
        m.add(
            [root - wide * 0.6, root + wide * 0.6] + [root + lean * k + Vector((0, 0, h * k)) + wide * w for k, w in ((0.82, 1), (0.82, -1), (1, 0.45), (1, -0.45))],
            [(0, 1, 2, 3), (3, 2, 4, 5)],
            "pink",
            finish=PLAIN,
            normals=[(lean + Vector((0, 0, 1))).normalized()] * 6,
        )
        for k, c in enumerate((0, 0, 1, 1, 2, 2)):
            m.rgba[v0 + k] = (*paint(colors[c]), PLAIN)


for name, colors in (("shag", ("#A4607C", "#EAA4AE", "#FFE6DE")), ("shred", ("#B98B5E", "#EBCFA0", "#FFF4DC"))):
    # A shaggy rug, and the paper wool around biscuits.
    for state, count, tall, paints in (
        ("", 20, 0.7, colors), ("_burning", 20, 0.66, ("#5A3050", "#E2633A", "#FFD45A")), ("_ash", 10, 0.18, ("#2E2238", "#4B3A5E", "#8C7A9A")), ("_sprout", 12, 0.3, colors),
    ):

        @meadow(name + state)
        def locks(m, count=count, tall=tall, paints=paints):
            wool(m, count, tall, paints)

    @model(f"Map/{name}_leaf", shade=False)
    def tuft(m, color=colors[1]):
        m.blob((0, 0, 0), (0.06, 0.04, 0.09), color, seg=6, rings=4, finish=PLAIN)


# ---- Bath House: small white tiles, with sponges and soap as walls
for name, color in (("bath_a", "#EAF5F9"), ("bath_b", "#D3E9F4")):
    mosaic(name, "#BFDDE9", "#6FC9C4", *squares(color, "#BFDDE9"))


@piece("sponge")
def sponge(m):
    b = m.box((0, 0, 0.36), (0.97, 0.97, 0.76), "#F6CE55", bevel=0.11)
    for x, y, r in ((-0.27, 0.2, 0.07), (0.1, 0.28, 0.05), (0.3, 0.05, 0.075), (-0.05, -0.05, 0.055), (-0.3, -0.22, 0.05), (0.14, -0.28, 0.07)):
        sign(m, round_at(x, y, r, 8), "#D9A232", 0.745)
        m.sticker(b, oval(r, r * 0.8, 8), "#D9A232", at=(x, 0.36 + y * 0.8), rows=1)


@piece("soap")
def soap(m):
    m.box((0, 0, 0.35), (0.97, 0.97, 0.74), "#F7A9BE", bevel=0.17)
    sign(m, rounded(0.28, 0.28, 0.1), "#FFC9D6", 0.725)
    sign(m, star(0.2, 0.55), "#F7A9BE", 0.73)
    for x, y, z, r in ((-0.36, -0.36, 0.66, 0.13), (-0.18, -0.42, 0.62, 0.09), (0.4, 0.36, 0.68, 0.1)):
        m.blob((x, y, z), (r, r, r), "#F4FCFF", seg=7, rings=5)


def suds(m, heaps, low, high, size=1.0):
    """Round heaps of foam, light on top."""
    for x, y, r, h in heaps:
        h *= size
        round_top = [(0, h), (r * 0.66, h - 0.2 * r), (r, h - 0.75 * r * size), (r * 0.9, 0)]
        m.lathe(round_top, lambda p, h=h: blend(low, high, p.z / h * 1.25 - 0.1), seg=7, at=(x, y, 0), finish=PLAIN)


HEAPS = ((0.2, 0.24, 0.4, 0.66), (-0.27, 0.1, 0.38, 0.8), (0.14, -0.27, 0.39, 0.56))


@meadow("foam")
def foam(m):
    """Toys hide in it as in tall grass."""
    suds(m, HEAPS, "#A9CDF0", "#FFFFFF")


@meadow("foam_burning")
def foam_burning(m):
    suds(m, HEAPS, "#E2633A", "#FFE9B0", 0.9)


@meadow("foam_ash")
def foam_ash(m):
    """The remains of the foam."""
    suds(m, [(x, y, 0.2, 0.6) for x, y, r, h in HEAPS], "#8C7A9A", "#D8CFE0", 0.2)


@meadow("foam_sprout")
def foam_sprout(m):
    suds(m, HEAPS, "#A9CDF0", "#FFFFFF", 0.45)


@model("Map/foam_leaf", shade=False)
def foam_leaf(m):
    """Flies up when something moves in the foam."""
    m.blob((0, 0, 0), (0.07, 0.07, 0.07), "#F2FAFF", seg=6, rings=4, finish=PLAIN)


# ---- Midnight Garden: octagonal stones in the lawn, and flower beds
for name, lawn, stone in (("stone_a", "#A9D48C", "#DADBC6"), ("stone_b", "#A1CD84", "#CED1BC")):
    k = TOP * (2**0.5 - 1)
    corners = [([(x * TOP, y * k), (x * TOP, y * TOP), (x * k, y * TOP)][:: x * y], lawn) for x in (1, -1) for y in (1, -1)]
    mosaic(name, lawn, "#B87A4C", ([(TOP, -k), (TOP, k), (k, TOP), (-k, TOP), (-TOP, k), (-TOP, -k), (-k, -TOP), (k, -TOP)], stone), *corners)


@piece("flower_bed")
def flower_bed(m):
    sides = [(*p, z) for z in (0, 0.4) for p in box(0, 0, 0.49, 0.49)]
    m.add(sides, [(i, (i + 1) % 4, 4 + (i + 1) % 4, 4 + i) for i in range(4)], "#D98A5C")
    m.box((0, 0, 0.43), (1.0, 1.0, 0.10), "#F0B183", bevel=0.04)
    m.lathe([(0, 0.62), (0.4, 0.57), (0.58, 0.46)], lambda p: "leaf" if p.z < 0.6 else "#83D45C", seg=4, finish=PLAIN, clean=True)
    for i, (x, y) in enumerate(((-0.27, -0.25), (0.03, -0.3), (0.3, -0.2), (-0.31, 0.05), (0, 0), (0.28, 0.1), (-0.2, 0.29), (0.12, 0.3))):
        m.lathe([(0, 0.7), (0.13, 0.65)], ("chalk", "pink", "lilac")[i % 3], seg=7, at=(x, y, 0))
        m.lathe([(0, 0.73), (0.05, 0.69)], "sun", seg=4, at=(x, y, 0), finish=PLAIN)


# ---- Nursery and Playroom
PASTELS = dict(pink="#F8DFE1", sun="#F8ECCB", mint="#D9EEDF", sky="#D7E6F5")
for name, color in PASTELS.items():
    # Foam mats: the knobs of each one reach into the next ones.
    floor("mat_" + name, color, "#B9A9CF", (round_at(-0.53, 0, 0.09), color), (round_at(0, -0.53, 0.09), color))



def ribbon(m, line, half, color):
    """A flat line whose pieces are joined at the corners."""
    ways = [(b - a).normalized() for a, b in zip(line, line[1:])]
    co = []
    for p, a, b in zip(line, ways[:1] + ways, ways + ways[-1:]):
        d = (a + b).normalized()
        side = Vector((-d.y, d.x, 0)) * (half / max(d.dot(a), 0.5))
        co += [p + side, p - side]
    for i, way in ((0, -ways[0]), (1, -ways[0]), (-2, ways[-1]), (-1, ways[-1])):
        co[i] = co[i] + way * half
    m.add(co, [(i, i + 1, i + 3, i + 2) for i in range(0, len(co) - 2, 2)], color, finish=PLAIN, clean=True)


LETTERS = dict(
    a=("coral", [[(-0.5, -0.7), (0, 0.7), (0.5, -0.7)], [(-0.22, -0.15), (0.22, -0.15)]]),
    b=("sky", [[(-0.4, -0.7), (-0.4, 0.7), (0.2, 0.7), (0.42, 0.4), (0.2, 0.05), (0.48, -0.3), (0.2, -0.7), (-0.4, -0.7)], [(-0.4, 0.05), (0.2, 0.05)]]),
    c=("leaf", [[(0.42, 0.42), (0.1, 0.7), (-0.25, 0.6), (-0.46, 0.2), (-0.46, -0.2), (-0.25, -0.6), (0.1, -0.7), (0.42, -0.42)]]),
)
for letter, (color, lines) in LETTERS.items():

    @piece("abc_" + letter)
    def block(m, color=color, lines=lines):
        m.box((0, 0, 0.36), (0.98, 0.98, 0.76), color, bevel=0.06)
        panel = m.box((0, 0, 0.36), (0.74, 0.995, 0.52), "chalk", bevel=0.01, clean=True)
        m.box((0, 0, 0.36), (0.74, 0.74, 0.775), "chalk", bevel=0.01, clean=True)
        for line in lines:
            m.stroke(panel, [(x * 0.3, z * 0.27) for x, z in line], 0.1, color, at=(0, 0.36))
            ribbon(m, [Vector((x * 0.38, z * 0.38, 0.752)) for x, z in line], 0.055, color)


for name, top, puffs in (
    ("cloud_a", "#CBDDF6", ((-0.2, 0.15, 0.34), (0.25, -0.1, 0.27))),
    ("cloud_b", "#CBDDF6", ((0.22, 0.25, 0.3), (-0.1, -0.28, 0.24))),
    ("cloud_c", "#CBDDF6", ((0.05, 0, 0.4),)),
):
    floor(name, top, "#A3BCE6", *((round_at(x, y, r, 16), "#DFEAFB") for x, y, r in puffs))


def cushion(m, z, color, top=True, size=0.49, high=0.2):
    """A cushion with eight vertices around it. The object on top hides its upper side."""
    rings = [(0.86, -1), (1, 0), (0.86, 0.9)]
    co = [(x * size * r, y * size * r, z + h * high) for r, h in rings for x, y in ((1, 0), (0.95, 0.95), (0, 1), (-0.95, 0.95), (-1, 0), (-0.95, -0.95), (0, -1), (0.95, -0.95))]
    faces = [(k + i, k + (i + 1) % 8, k + 8 + (i + 1) % 8, k + 8 + i) for k in (0, 8) for i in range(8)]
    m.add(co + [(0, 0, z + high * 1.1)], faces + [(16 + i, 16 + (i + 1) % 8, 24) for i in range(8)] * top, lambda p: blend(color, "chalk", 0.25 - p.xy.length), finish=PLAIN)


def button(m, color):
    """The button in the middle of a cushion. It casts no baked shading, because the cushion has only one vertex there, so it would darken completely."""
    part = m.lathe([(0, 0.79), (0.06, 0.75)], color, seg=6, finish=PLAIN)
    m.flat.update(range(part.f0, part.f1))


for name, colors in (("pillow_a", ("#BFD6F8", "#FFF3DC")), ("pillow_b", ("#FFF3DC", "#F9C6D2"))):

    @piece(name)
    def pillows(m, colors=colors):
        cushion(m, 0.18, colors[0], top=False)
        cushion(m, 0.55, colors[1])
        button(m, colors[0])


# ---- Rug Island: parquet, a round rug, and a fort of cushions
WOODS = ("#E2C39C", "#DCBB92", "#E7CAA6", "#D8B58B")
for name, turned in (("parquet_a", False), ("parquet_b", True)):
    mosaic(name, "#C7A177", "#A87449", *(([(y, -x) for x, y in s] if turned else s, c) for s, c in boards(WOODS, turned)))

for name, colors in (("cushion_a", ("#5C8FD6", "#E8707A")), ("cushion_b", ("#E8707A", "#F2BE55")), ("cushion_c", ("#F2BE55", "#5C8FD6"))):

    @piece(name)
    def cushions(m, colors=colors):
        cushion(m, 0.18, colors[0], top=False)
        cushion(m, 0.55, colors[1])
        button(m, "chalk")


# ---- Biscuit Tin: sheet metal with pressed rings, biscuits as walls, and the rim of the tin
floor("paper", "#F5EBDA", "#C94F56", (box(0, 0, 0.43, 0.43), "#FBF4E8"))

for name, color in (("tin_a", "#DDE2EC"), ("tin_b", "#D8DDE8")):
    floor(name, color, "#C94F56")


@flat("tin_rings")
def tin_rings(m):
    """Lies in the middle of the tin and covers its whole floor."""
    for r in (1.9, 4.1, 5.1):
        disc(m, r, r + 0.16, "#F4F7FC", LAID, 48)
        disc(m, r + 0.16, r + 0.3, "#B9C1D2", LAID, 48)


@piece("tin_rim")
def tin_rim(m):
    cuboid(m, 0, 0, 0.505, 0.505, 0.76, "#D9545B", z=-0.15)  # in front of the side of the floor
    cuboid(m, 0, 0, 0.505, 0.505, 0.14, "#F2D48A", z=0.61)


@piece("biscuits")
def biscuits(m):
    n = 24
    edge = [
        Vector((cos(a), sin(a))) * (0.455 / max(abs(cos(a)), abs(sin(a))) ** 0.9 + 0.022 * (-1) ** i)
        for i, a in enumerate(2 * pi * i / n for i in range(n))
    ]
    m.box((0, 0, 0.12), (0.93, 0.93, 0.23), "#DFA557", bevel=0.04)
    m.box((0, 0, 0.37), (0.95, 0.95, 0.23), "#E9B566", bevel=0.04)
    m.slab([tuple(p) for p in edge], 0.24, "#F0C27A", bevel=0.035, at=(0, 0, 0.62), rot=(90, 0, 0))
    for x in (-0.24, 0, 0.24):
        for y in (-0.24, 0, 0.24):
            sign(m, round_at(x, y, 0.035, 6), "#B97A35", 0.747)


@flat("rug")
def rug(m):
    """Round, with fringes. Lies under the birthday table."""
    for i in range(72):
        a = 2 * pi * i / 72
        inlay(m, [(r * cos(a + w), r * sin(a + w)) for r, w in ((6.5, -0.016), (6.9, -0.012), (6.9, 0.012), (6.5, 0.016))], "#F6EBD8", LAID)
    for k, (r0, r1, color) in enumerate(((5.7, 6.5, "#D2A69C"), (5.4, 5.7, "#F8EFE2"), (3.7, 5.4, "#EBD5C6"), (3.4, 3.7, "#D9B3A8"), (0, 3.4, "#F1E2D3"))):
        disc(m, r0, r1, color, LAID, 56)


floor("carpet_rose", "#DB9DAB", "#A4607C")

for name, color in (("carpet_a", "#BCDFC2"), ("carpet_b", "#B2D7B9")):
    floor(name, color, "#8FB898", *((box(x, y, 0.2, 0.02), "#CCEACF") for x, y in ((-0.25, 0.25), (0.25, -0.25))))


@piece("pot_tree")
def pot_tree(m):
    m.lathe([(0, 0.44), (0.26, 0.44), (0.30, 0.40), (0.22, 0)], "clay", seg=12)
    m.put(tree, (0, 0, 0.3), size=0.85)


# ---- Slippery Pier: grey boards, and ice for the fishmonger
for name, shift in (("deck_a", 0), ("deck_b", 2)):
    mosaic(name, "#BDB1A4", "#8A7B70", *boards(("#D3C8BA", "#C6BAAC", "#D8CEC1", "#CABFB1"), shift))


@piece("ice_block")
def ice_block(m):
    """A block of ice with a fish inside."""
    b = m.box((0, 0, 0.36), (0.97, 0.97, 0.76), "#BFE9F8", bevel=0.09)
    sign(m, [(-0.34, 0.05), (-0.28, 0.3), (-0.02, 0.34), (-0.2, 0.2)], "#F2FCFF", 0.744)
    fish = [(-0.3, 0.1), (-0.19, 0.02), (0, 0.12), (0.2, 0.1), (0.31, 0), (0.2, -0.1), (0, -0.12), (-0.19, -0.02), (-0.3, -0.1)]
    sign(m, [(x, y - 0.08) for x, y in reversed(fish)], "#7DB4D6", 0.746)
    sign(m, round_at(0.2, -0.06, 0.025, 6), "ink", 0.75)
    m.sticker(b, fish, "#7DB4D6", at=(0, 0.36), rows=1)
    m.sticker(b, oval(0.025, 0.025, 6), "ink", at=(0.2, 0.38), lift=0.014, rows=1)


# ---- Star Fountain: stars in the paving
for name, color, shape in (("star_a", "#EDE6F5", []), ("star_b", "#E4DBF0", star(0.3, 0.5))):

    @flat(name)
    def starry(m, color=color, shape=shape):
        tile(color, "#A796C4")(m)
        if shape:
            sign(m, shape, "#F3ECFA", INLAID)


# ---- Toy Box: walls of building bricks
for name, color in (("brick_red", "#F0695C"), ("brick_sun", "#F9C648"), ("brick_blue", "#5AA6EE")):

    @piece(name)
    def brick(m, color=color):
        m.box((0, 0, 0.31), (0.98, 0.98, 0.66), color, bevel=0.03)
        for x in (-0.24, 0.24):
            for y in (-0.24, 0.24):
                m.lathe([(0, 0.75), (0.14, 0.75), (0.15, 0.6)], color, seg=9, at=(x, y, 0))


# ---- Cookie River: wafers as banks, and cookies
for name, color in (("wafer_a", "#F1DDB4"), ("wafer_b", "#ECD5A8")):
    mosaic(name, "#DDBE8A", "#B98A4E", *squares(color, "#DDBE8A"))


@piece("cookies")
def cookies(m):
    for i, color in enumerate(("#C88A4B", "#D39A5B", "#DDA868")):
        m.slab(rounded(0.49, 0.49, 0.28, 4), 0.24, color, bevel=0.06, at=(0, 0, 0.12 + 0.25 * i), rot=(90, 0, 0))
    for x, y, r in ((-0.25, 0.22, 0.075), (0.12, 0.27, 0.06), (0.28, -0.02, 0.08), (-0.08, -0.02, 0.07), (-0.3, -0.2, 0.06), (0.08, -0.29, 0.075)):
        m.lathe([(0, 0.78), (r, 0.74)], "#6B4030", seg=7, at=(x, y, 0))


# ---- Sunny Square: the sun
@flat("sun")
def sun(m):
    """An inlay in the paving of the middle."""
    for i in range(12):
        if i in (2, 8):  # there is oil here
            continue
        a = pi / 6 * i
        inlay(m, [(r * cos(a + w), r * sin(a + w)) for r, w in ((1.55, -0.16), (2.3, 0), (1.55, 0.16))], "#F6CE7C", LAID)
    disc(m, 0, 1.35, "#F6CE7C", LAID, 36)


# ---- Edges of maps: a middle piece, and a side piece that leads to the next one. They reach down to the floor of the room.
ROOM = -0.2


def rim(name, profile, color, between):
    """An edge. profile: (half the width, z) from the top to the floor. between: the colour of the sides."""

    @piece(name)
    def middle(m):
        m.lathe([(0, profile[0][1])] + profile, color, seg=12, finish=PLAIN)

    @piece(name + "_side")
    def side(m):
        line = [(-r, z) for r, z in reversed(profile)] + profile
        k = len(line)
        co = [(x, y, z) for y in (0, 0.5) for x, z in line]
        m.add(co, [(i, i + 1, k + i + 1, k + i) for i in range(k - 1)], between, finish=PLAIN)


rim("tub", [(0.16, 0.22), (0.33, 0.17), (0.44, 0.05), (0.5, ROOM - 0.05)], "#FBFCFF", "#FBFCFF")
rim("bolster", [(0.12, 0.3), (0.27, 0.22), (0.36, 0.07), (0.39, -0.12), (0.36, -0.3)], "#E98A8C", "#F7E9D3")


@piece("fence")
def fence(m):
    m.tube([(0, 0, ROOM), (0, 0, 0.42)], 0.1, "chalk", seg=6, steps=1)


@piece("fence_side")
def fence_side(m):
    for z in (0.02, 0.22):
        m.tube([(0, 0, z), (0, 0.5, z)], 0.045, "#F3E3CB", seg=4, steps=1)
    m.tube([(0, 0.28, ROOM), (0, 0.28, 0.33)], 0.1, "chalk", seg=4, steps=1, flat=0.4, across=(0, 1, 0))
