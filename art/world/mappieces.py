"""Map pieces.

A piece stands on one floor cell. Its origin is the middle of the cell at floor height. The floor is flat, and water lies 0.22 below it.
Low objects can be blocky, tall ones are round. Only trees and stands are taller than a character.
"""
from math import atan2, cos, pi, sin
from toykit import *
from weapons import duck


def piece(name, close=False):
    return model("Map/" + name, True, close, reach=0.5, strength=0.6)


def flat(name, material="Floor"):
    """Decorator for models without baked shading, because the floor is one surface and shadows fall on it."""
    return model("Map/" + name, True, shade=False, material=material)


def meadow(name):
    return model("Map/" + name, True, shade=False, material="Grass")


def tile(top, side):
    """A floor tile. It consists of the visible parts only: a top with a soft edge, and four sides."""

    def make(m):
        e, ring = 0.03, lambda r, z: [(-r, -r, z), (r, -r, z), (r, r, z), (-r, r, z)]
        co = ring(0.5 - e, 0) + ring(0.5, -e) + ring(0.5, -0.45)
        m.add(
            co,
            [(0, 1, 2, 3)] + [(k + j, k + 4 + j, k + 4 + (j + 1) % 4, k + (j + 1) % 4) for k in (0, 4) for j in range(4)],
            lambda p: top if p.z > -0.1 else side,
            finish=PLAIN,
        )

    return make


for name, top, side in (
    ("floor_a", "cream", "#C98F5E"),
    ("floor_b", "sand", "#C98F5E"),
    ("lawn_a", "#8FD665", "#B87A4C"),
    ("lawn_b", "#80CB5C", "#B87A4C"),
    ("tile_a", "#E9FBF8", "#6FC9C4"),
    ("tile_b", "#BDEBE4", "#6FC9C4"),
):
    flat(name)(tile(top, side))


@flat("medallion")
def medallion(m):
    """An inlay for the middle of a square. It lies flat over 3 x 3 cells."""
    for r0, r1, c in ((1.36, 1.46, "#D9A873"), (0, 1.30, "#F0D3A2")):
        n = 32
        co = [(r * cos(2 * pi * i / n), r * sin(2 * pi * i / n), 0.004) for r in (r0, r1) for i in range(n)]
        m.add(
            co,
            [(i, n + i, n + (i + 1) % n, (i + 1) % n) for i in range(n)] if r0 else [tuple(range(n, 2 * n))],
            c,
            finish=PLAIN,
            normals=[Vector((0, 0, 1))] * len(co),
        )
    s = star(1.2, 0.5)
    co = [(0, 0, 0.008)] + [(x, y, 0.008) for x, y in s]
    m.add(co, [(0, 1 + i, 1 + (i + 1) % 10) for i in range(10)], "#E9B878", finish=PLAIN, normals=[Vector((0, 0, 1))] * 11)


def blades(m, count, tall, spread, colors=("#2E9A55", "#56C456", "#C4EC62"), seed=1):
    """Grass: broad bent blades that face the camera. Their normals point up, so that a clump is lit like one soft object. Drawn two-sided."""
    rnd = random.Random(seed)
    for i in range(count):
        a, d = i * 2.399963, spread * ((i + 0.5) / count) ** 0.5
        x, y = d * cos(a), d * sin(a)
        h = tall * rnd.uniform(0.8, 1.12) * (1 - 0.22 * d / spread)
        w = rnd.uniform(0.085, 0.115)
        lean = Vector((cos(a), sin(a), 0)) * (0.06 + 0.20 * d / spread) + Vector(
            (rnd.uniform(-0.10, 0.10), rnd.uniform(-0.05, 0.05), 0)
        )
        t = rnd.uniform(-0.6, 0.6)
        s = Vector((cos(t), sin(t), 0)) * w
        p = Vector((x, y, 0))
        mid, tip = p + lean * 0.35 + Vector((0, 0, h * 0.5)), p + lean + Vector((0, 0, h))
        v0 = len(m.co)
        m.add(
            [p - s * 0.7, p + s * 0.7, mid + s, mid - s, tip],
            [(0, 1, 2, 3), (3, 2, 4)],
            "leaf",
            finish=PLAIN,
            normals=[(lean * 0.8 + Vector((0, 0, 1))).normalized()] * 5,
        )
        for k, c in enumerate((0, 0, 1, 1, 2)):
            m.rgba[v0 + k] = (*paint(colors[c]), PLAIN)


@meadow("grass")
def grass(m):
    blades(m, 26, 0.78, 0.52)


@meadow("grass_low")
def grass_low(m):
    blades(m, 7, 0.28, 0.34, seed=5)


@meadow("grass_burning")
def grass_burning(m):
    blades(m, 26, 0.74, 0.52, ("#5A3050", "#E2633A", "#FFD45A"))


@meadow("grass_ash")
def grass_ash(m):
    """Stubble. The game draws the ashes below it."""
    blades(m, 12, 0.20, 0.44, ("#2E2238", "#4B3A5E", "#8C7A9A"), seed=3)


@meadow("grass_sprout")
def grass_sprout(m):
    """Sprouts that grow over the ashes and become grass again."""
    blades(m, 14, 0.30, 0.44, ("#3FAE58", "#7BD653", "#DDF77A"), seed=4)


@flat("hole", "Glow")
def hole(m):
    """Stars at the bottom of a hole, as in a night sky."""
    for x, y, s, c in (
        (-0.2, 0.22, 0.07, "glow"),
        (0.27, -0.1, 0.05, "lilac"),
        (-0.05, -0.3, 0.045, "cyan"),
        (0.1, 0.36, 0.035, "chalk"),
        (-0.38, -0.12, 0.035, "pink"),
    ):
        dots = [(x + u, y + v, 0.01) for u, v in star(s, 0.4, 4)]
        m.add([(x, y, 0.01)] + dots, [(0, 1 + i, 1 + (i + 1) % 8) for i in range(8)], c, finish=GLOW)


def disc(m, r0, r1, color, z, n=28, finish=PLAIN):
    """A flat ring, or a disc when r0 is 0."""
    co = [(r * cos(2 * pi * i / n), r * sin(2 * pi * i / n), z) for r in ((r0, r1) if r0 else (r1,)) for i in range(n)]
    faces = [(i, n + i, n + (i + 1) % n, (i + 1) % n) for i in range(n)] if r0 else [tuple(range(n))]
    m.add(co, faces, color, finish=finish, normals=[Vector((0, 0, 1))] * len(co))


def sign(m, outline, color, z):
    """A flat shape on the floor."""
    mid = Vector((sum(p[0] for p in outline) / len(outline), sum(p[1] for p in outline) / len(outline)))
    co = [(mid.x, mid.y, z)] + [(x, y, z) for x, y in outline]
    m.add(
        co,
        [(0, 1 + i, 1 + (i + 1) % len(outline)) for i in range(len(outline))],
        color,
        finish=PLAIN,
        normals=[Vector((0, 0, 1))] * len(co),
    )


@flat("spot")
def spot(m):
    """The mat on which weapons appear."""
    disc(m, 0.36, 0.44, "coral", 0.012)
    disc(m, 0, 0.36, "chalk", 0.010)
    sign(m, star(0.25, 0.5), "sun", 0.014)


@flat("spot_big")
def spot_big(m):
    """The larger mat in the middle of a map, for the weapon that both sides fight over."""
    disc(m, 0.62, 0.74, "sun", 0.012)
    disc(m, 0, 0.62, "coral", 0.010)
    sign(m, star(0.46, 0.5), "chalk", 0.014)


@flat("spot_care")
def spot_care(m):
    """The mat on which plasters appear."""
    disc(m, 0, 0.38, "mint", 0.010)
    for w, h in ((0.08, 0.25), (0.25, 0.08)):
        sign(m, rounded(w, h, 0.04, 3), "chalk", 0.014)


def around(p):
    """The texture coordinates of a vertex: its angle, spread over the left half of the texture except for its edges."""
    return 0.01 + atan2(-p.x, p.y) / (2 * pi) % 1 * 0.48, 0.5


@model("Map/clock", True, shade=False, material="Clock", uv=around)
def clock(m):
    """Lies on the rim of a spot, and regains its colour until the next item appears. The ends of the ring don't touch, so one is full first."""
    n, gap = 40, 0.002
    turns = [gap + (2 * pi - 2 * gap) * i / n for i in range(n + 1)]
    co = [(r * sin(a), r * cos(a), 0.018) for r in (0.355, 0.445) for a in turns]
    m.add(co, [(i, i + 1, n + 2 + i, n + 1 + i) for i in range(n)], "chalk", finish=PLAIN, normals=[Vector((0, 0, 1))] * len(co))


for side, color in (("blue", "sky"), ("red", "coral")):

    @flat("start_" + side)
    def start(m, color=color):
        disc(m, 0.34, 0.42, color, 0.012)
        for i in range(4):
            a = pi / 2 * i + pi / 4
            disc_at = Model("dot")
            disc(disc_at, 0, 0.05, color, 0.012, 8)
            m.add([p + Vector((0.20 * cos(a), 0.20 * sin(a), 0)) for p in disc_at.co], disc_at.faces, color, finish=PLAIN)


for letter, lines in (
    ("a", [[(-0.5, -0.7), (0, 0.7), (0.5, -0.7)], [(-0.28, -0.15), (0.28, -0.15)]]),
    (
        "b",
        [
            [(-0.4, -0.7), (-0.4, 0.7), (0.2, 0.7), (0.42, 0.4), (0.2, 0.05), (0.48, -0.3), (0.2, -0.7), (-0.4, -0.7)],
            [(-0.4, 0.05), (0.2, 0.05)],
        ],
    ),
):

    @flat("bomb_" + letter)
    def bomb_place(m, lines=lines):
        """The target of the bubble bomb, three cells wide."""
        disc(m, 1.26, 1.42, "coral", 0.012, 40)
        for line in lines:
            for a, b in zip(line, line[1:]):
                # Readable from the front, where the match camera is.
                a, b = Vector((a[0], -a[1], 0.012)), Vector((b[0], -b[1], 0.012))
                d = (b - a).normalized() * 0.10
                n = Vector((-d.y, d.x, 0))
                m.add([a - d + n, a - d - n, b + d - n, b + d + n], [(0, 1, 2, 3)], "coral", finish=PLAIN)


@piece("wall")
def wall(m):
    b = m.box((0, 0, 0.33), (0.99, 0.99, 0.70), "#6F86F0", bevel=0.085)
    m.box((0, 0, 0.70), (0.90, 0.90, 0.10), "#B9C8FF", bevel=0.045)
    for back in (False, True):
        m.sticker(b, star(0.17, 0.52), "#A9BAFF", at=(0, 0.34), back=back, rows=1)


@piece("wall_post")
def wall_post(m):
    wall(m)
    m.lathe([(0.0, 0.98), (0.24, 0.98), (0.27, 0.94), (0.20, 0.72)], "clay", seg=12)
    m.blob((0, 0, 1.10), (0.25, 0.25, 0.21), "leaf", seg=10, rings=7)
    for x, y, z in ((0.10, -0.20, 1.16), (-0.14, -0.17, 1.08), (0, -0.08, 1.30), (0.2, 0.02, 1.15), (-0.16, 0.1, 1.2)):
        m.blob((x, y, z), (0.06, 0.06, 0.05), "pink", seg=6, rings=4)


@piece("crate")
def crate(m):
    m.box((0, 0, 0.42), (0.82, 0.82, 0.82), "#D9985A", bevel=0.03, clean=True)
    for x in (1, -1):
        for y in (1, -1):
            m.box((x * 0.37, y * 0.37, 0.42), (0.15, 0.15, 0.86), "#EDB878", bevel=0.03)
        for z in (0.07, 0.785):
            m.box((0, x * 0.39, z), (0.66, 0.09, 0.13), "#EDB878", bevel=0.025)
            m.box((x * 0.39, 0, z), (0.09, 0.66, 0.13), "#EDB878", bevel=0.025)
    for r in (0, 90, 180, 270):
        m.slab(
            star(0.19, 0.5),
            0.05,
            "coral",
            bevel=0.015,
            rot=(0, 0, r),
            at=(0.415 * sin(r * pi / 180), -0.415 * cos(r * pi / 180), 0.42),
        )


@piece("gift")
def gift(m):
    m.box((0, 0, 0.24), (0.56, 0.56, 0.46), "berry", bevel=0.05)
    m.box((0, 0, 0.48), (0.62, 0.62, 0.14), "coral", bevel=0.04)
    m.box((0, 0, 0.29), (0.13, 0.645, 0.54), "sun", bevel=0.02)
    m.box((0, 0, 0.29), (0.645, 0.13, 0.54), "sun", bevel=0.02)
    for s in (1, -1):
        m.tube(
            [(0, 0, 0.57), (s * 0.17, 0, 0.74), (s * 0.25, 0, 0.62), (0, 0, 0.57)],
            (0.03, 0.05, 0.05, 0.03),
            "sun",
            seg=6,
            flat=0.6,
        )


@piece("tree")
def tree(m):
    m.tube([(0, 0, -0.02), (0.02, 0, 0.35), (-0.03, 0, 0.95)], (0.20, 0.12, 0.11), "bark", seg=7)
    for x, y, z, r, c in (
        (0, 0, 1.42, 0.66, "leaf"),
        (0.40, -0.22, 1.20, 0.38, "leaf"),
        (-0.42, -0.12, 1.25, 0.40, "moss"),
        (-0.06, -0.10, 1.90, 0.44, "#83D45C"),
    ):
        m.blob((x, y, z), (r, r, r * 0.84), c, seg=12, rings=8)
    for x, y, z in ((0.30, -0.57, 1.36), (-0.28, -0.58, 1.58), (-0.62, -0.38, 1.22), (0.10, -0.52, 1.98), (0.62, -0.36, 1.40)):
        m.blob((x, y, z), (0.095, 0.095, 0.095), "coral", seg=7, rings=5)


@piece("bush")
def bush(m):
    for x, y, r, c in ((0, 0, 0.40, "leaf"), (0.26, -0.10, 0.26, "#83D45C"), (-0.28, -0.04, 0.28, "moss")):
        m.blob((x, y, r * 0.62), (r, r, r * 0.85), c, seg=12, rings=8)
    for x, y, z in ((0.05, -0.33, 0.42), (-0.30, -0.24, 0.36), (0.32, -0.30, 0.28)):
        m.blob((x, y, z), (0.055, 0.055, 0.055), "pink", seg=6, rings=5)


def marble_sign(m, at):
    """A flat marble, the money of a match."""
    m.lathe([(0, 0.04), (0.25, 0.04), (0.29, 0.015), (0.29, -0.015), (0.25, -0.04), (0, -0.04)], "sky", seg=18, at=at, rot=(75, 0, 0))
    heights = [-0.24 + 0.03 * i for i in range(17)]
    ribbon = [(0.07 * sin(z * 11) + w, z) for w, edge in ((0.07, heights), (-0.07, heights[::-1])) for z in edge]
    m.slab(ribbon, 0.04, "sun", at=(at[0], at[1] - 0.04, at[2] + 0.01), bevel=0.01, rot=(-15, 0, 0))


@piece("shop_stand")
def shop_stand(m):
    """A stand, two cells wide. Its owner stands behind it."""
    m.box((0, 0, 0.34), (1.80, 0.74, 0.66), "sky", bevel=0.05)
    m.box((0, -0.03, 0.72), (1.98, 0.92, 0.12), "#FFE2A8", bevel=0.04)
    for i in range(4):
        m.box((-0.66 + i * 0.44, -0.375, 0.34), (0.20, 0.04, 0.54), "chalk", bevel=0.015)
    for s in (1, -1):
        m.tube([(s * 0.86, 0.26, 0.1), (s * 0.86, 0.26, 1.72)], 0.05, "chalk", seg=7, steps=1)
        m.tube([(s * 0.86, -0.34, 0.72), (s * 0.86, -0.34, 1.46)], 0.04, "chalk", seg=7, steps=1)
    for i in range(7):  # awning: seven stripes with round ends
        x = -0.90 + i * 0.30
        c = "coral" if i % 2 == 0 else "chalk"
        m.box((x, -0.08, 1.66), (0.30, 1.10, 0.075), c, bevel=0.02, rot=(17, 0, 0))
        m.blob((x, -0.61, 1.47), (0.15, 0.045, 0.13), c, seg=10, rings=6)
    marble_sign(m, (0, -0.20, 2.02))
    for x, c in ((-0.72, "coral"), (-0.52, "coral"), (-0.62, "berry")):
        m.blob((x, -0.15 + 0.14 * (c == "berry"), 0.88), (0.105, 0.105, 0.10), c, seg=9, rings=7)
    m.blob((-0.05, -0.14, 0.93), (0.15, 0.15, 0.15), "navy", seg=12, rings=8)
    m.tube([(-0.05, -0.14, 1.06), (0, -0.14, 1.16)], 0.02, "chalk", seg=5, steps=1)
    m.blob((0.01, -0.14, 1.18), (0.035, 0.035, 0.035), "glow", seg=6, rings=4, finish=GLOW)
    duck(m, (0.52, -0.10, 0.88), 0.62, 20)


@model("Map/plank", True, reach=0.5, strength=0.6, material="Floor")
def plank(m):
    """No higher than other floors, otherwise flat things on it would vanish between the boards."""
    for i in range(4):
        m.box(
            (0, -0.375 + i * 0.25, -0.057 + 0.012 * (i % 2)),
            (1.02, 0.225, 0.09),
            ("wood", "#D99A5B")[i % 2],
            bevel=0.02,
            finish=PLAIN,
        )
    for s in (1, -1):
        m.box((s * 0.40, 0, -0.137), (0.10, 1.0, 0.10), "bark", bevel=0.02, finish=PLAIN)


@piece("lily")
def lily(m):
    m.lathe(
        [(0, 0.03), (0.34, 0.045), (0.37, 0.03), (0.33, 0.0)],
        "leaf",
        seg=14,
        wave=lambda a, k: -0.05 if abs(a - 5.2) < 0.25 and k else 0,
    )
    for k, r, c in ((6, 0.13, "pink"), (5, 0.06, "chalk")):
        for i in range(k):
            m.blob(
                (0.08 + r * cos(2 * pi * i / k), 0.06 + r * sin(2 * pi * i / k), 0.11 + 0.03 * (k == 5)),
                (0.055, 0.055, 0.07),
                c,
                seg=6,
                rings=5,
            )


@piece("flowers")
def flowers(m):
    for x, y, c, h in ((0.2, 0.1, "chalk", 0.20), (-0.18, -0.16, "sun", 0.16), (-0.12, 0.24, "pink", 0.22)):
        m.tube([(x, y, 0), (x + 0.02, y, h)], 0.014, "moss", seg=4, steps=1, finish=PLAIN)
        m.blob((x + 0.02, y, h + 0.02), (0.075, 0.075, 0.03), c, seg=8, rings=4, finish=PLAIN)
        m.blob(
            (x + 0.02, y - 0.01, h + 0.05), (0.03, 0.03, 0.02), "orange" if c != "sun" else "bark", seg=6, rings=4, finish=PLAIN
        )


@piece("lamp")
def lamp(m):
    m.lathe([(0, 0.16), (0.10, 0.15), (0.20, 0.06), (0.20, 0)], "navy", seg=10)
    m.tube([(0, 0, 0.1), (0, 0, 1.35)], (0.05, 0.04), "navy", seg=7, steps=1)
    m.blob((0, 0, 1.50), (0.19, 0.19, 0.20), "glow", seg=12, rings=9, finish=GLOW)
    m.lathe([(0, 1.80), (0.05, 1.74), (0.21, 1.64), (0.19, 1.61)], "navy", seg=12)


@piece("podium", close=True)
def podium(m):
    """A podium for everything on display: winners, the player's character in the lobby, goods."""
    m.lathe([(0, 0.16), (0.60, 0.16), (0.65, 0.12), (0.66, 0.0)], "chalk", seg=28, clean=True)
    m.lathe([(0.655, 0.10), (0.675, 0.08), (0.675, 0.04), (0.655, 0.02)], "coral", seg=28, clean=True)


@piece("float_duck")
def float_duck(m):
    duck(m, (0, 0, 0.08), 1.25)


@piece("duck_family")
def duck_family(m):
    """A swimming duck, followed by two ducklings."""
    duck(m, (0, -0.45, 0.08), 1.25)
    duck(m, (0.12, 0.28, 0.03), 0.7, 12)
    duck(m, (-0.05, 0.74, 0.03), 0.62, -14)


@piece("rock")
def rock(m):
    m.blob((0, 0, 0.12), (0.30, 0.24, 0.20), "stone", square=2.8, seg=9, rings=6)
    m.blob((0.24, -0.12, 0.06), (0.13, 0.12, 0.10), "lilac", square=2.8, seg=7, rings=5)


def marker(name, at):
    """An empty node, where the game places something."""
    empty = bpy.data.objects.new(name, None)
    empty.location = at
    bpy.context.collection.objects.link(empty)


@piece("store")
def store(m):
    """Sells one item, which rotates above the counter at `Goods`. Fills its cell."""
    m.box((0, 0, 0.30), (0.88, 0.80, 0.58), "sky", bevel=0.05)
    m.box((0, 0, 0.62), (0.98, 0.90, 0.10), "#FFE2A8", bevel=0.035)
    for x in (-0.30, 0, 0.30):
        m.box((x, -0.405, 0.30), (0.15, 0.03, 0.46), "chalk", bevel=0.012)
    for s in (1, -1):
        m.tube([(s * 0.42, 0.32, 0.6), (s * 0.42, 0.32, 1.62)], 0.035, "chalk", seg=6, steps=1)
    for i in range(5):
        x, c = -0.42 + i * 0.21, ("coral", "chalk")[i % 2]
        m.box((x, 0.14, 1.62), (0.21, 0.62, 0.06), c, bevel=0.015, rot=(16, 0, 0))
        m.blob((x, -0.165, 1.525), (0.105, 0.035, 0.09), c, seg=8, rings=5)
    marble_sign(m, (0, 0.05, 1.94))
    marker("Goods", (0, -0.05, 0.95))


@piece("gate")
def gate(m):
    """A gate between two rooms. `Bar` sinks into the floor when it opens."""
    for s in (1, -1):
        m.box((s * 0.42, 0, 0.45), (0.16, 0.30, 0.90), "navy", bevel=0.04)
        m.blob((s * 0.42, 0, 0.96), (0.10, 0.10, 0.10), "glow", seg=10, rings=7, finish=GLOW)
    bar = Model("Bar")
    for i in range(4):
        bar.box((0, 0, 0.12 + i * 0.19), (0.70, 0.16, 0.175), ("coral", "chalk")[i % 2], bevel=0.03)
    bar.finish()


@piece("exit")
def exit_(m):
    """An arch of balloons with a door that leads home."""
    colors = ("coral", "sun", "mint", "sky", "grape", "pink")
    for i in range(13):
        a = pi * i / 12
        m.blob((0.62 * cos(a), 0.10 * (-1) ** i, 0.25 + 1.15 * sin(a)), (0.17, 0.17, 0.17), colors[i % 6], seg=8, rings=6)
    m.add(
        [(-0.46, 0.05, 0), (0.46, 0.05, 0), (0.46, 0.05, 0.9), (0, 0.05, 1.25), (-0.46, 0.05, 0.9)],
        [(0, 1, 2, 3, 4)],
        lambda p: blend("#FFF3B0", "cyan", p.z / 1.25),
        finish=GLOW,
    )


@piece("toy_box")
def toy_box(m):
    """The toy box that players defend: a chest over the middle of 3 x 3 cells. `Lid` jumps when it is hit."""
    m.box((0, 0, 0.52), (1.9, 1.5, 1.0), "#D9985A", bevel=0.08, clean=True)
    for z in (0.10, 0.94):
        m.box((0, 0, z), (1.98, 1.58, 0.17), "coral", bevel=0.05)
    for x in (-0.62, 0.62):
        m.box((x, 0, 0.52), (0.20, 1.57, 0.80), "sun", bevel=0.03)
    m.slab(star(0.30, 0.5), 0.08, "sun", at=(0, -0.77, 0.52), bevel=0.02)
    lid = Model("Lid")
    lid.blob(
        (0, -0.76, 0.06),
        (0.98, 0.78, 0.34),
        "#EDB878",
        square=3.6,
        seg=22,
        rings=10,
        shape=lambda p: (p.x, p.y, max(p.z, -0.06)),
    )
    for x in (-0.62, 0.62):
        lid.blob(
            (x, -0.76, 0.07),
            (0.11, 0.80, 0.365),
            "sun",
            square=3.6,
            seg=12,
            rings=10,
            shape=lambda p: (p.x, p.y, max(p.z, -0.07)),
        )
    lid.box((0, -1.54, 0.02), (0.30, 0.10, 0.26), "sun", bevel=0.03)
    lid.finish(at=(0, 0.76, 1.05), ground=False)
    duck(m, (0.30, -0.30, 1.06), 0.66, -15)
    m.blob((-0.35, -0.35, 1.12), (0.22, 0.22, 0.22), "sky", seg=12, rings=8)


@piece("bench")
def bench(m):
    """The bench that repairs a lost partner."""
    m.box((0, 0, 0.40), (0.92, 0.66, 0.12), "#EDB878", bevel=0.03)
    for x in (-0.36, 0.36):
        for y in (-0.24, 0.24):
            m.tube([(x, y, 0), (x, y, 0.36)], 0.05, "wood", seg=6, steps=1)
    m.box((0.26, 0.10, 0.55), (0.26, 0.20, 0.20), "coral", bevel=0.03)
    m.tube([(0.16, 0.10, 0.66), (0.26, 0.10, 0.74), (0.36, 0.10, 0.66)], 0.022, "navy", seg=5, steps=2)
    m.tube([(-0.32, -0.14, 0.49), (0.0, -0.06, 0.49)], 0.030, "steel", seg=6, steps=1)
    m.lathe([(0.045, 0.025), (0.09, 0.025), (0.09, -0.025), (0.045, -0.025)], "steel", seg=10, at=(0.05, -0.05, 0.49))
    for s in (1, -1):
        m.box((-0.20, 0.18, 0.50), (0.30, 0.08, 0.03), "chalk", bevel=0.01, rot=(0, 0, s * 45))


@piece("fountain")
def fountain(m):
    """A fountain that throws a star now and then, at `Star`."""
    m.lathe([(0.30, 0.10), (0.40, 0.22), (0.47, 0.22), (0.48, 0.16), (0.46, 0.0)], "chalk", seg=20)
    m.lathe([(0, 0.15), (0.40, 0.15)], "cyan", seg=18, finish=PLAIN)
    m.lathe([(0, 0.56), (0.10, 0.56), (0.20, 0.60), (0.21, 0.55), (0.08, 0.46), (0.06, 0.1)], "chalk", seg=14)
    m.lathe([(0, 0.575), (0.17, 0.585)], "cyan", seg=14, finish=PLAIN)
    m.slab(star(0.14, 0.5), 0.08, "sun", at=(0, 0, 0.74), bevel=0.02)
    marker("Star", (0, 0, 1.05))


@piece("birthday_table")
def birthday_table(m):
    m.lathe(
        [(0, 0.52), (0.80, 0.52), (0.86, 0.48), (0.86, 0.42), (0.90, 0.22), (0.84, 0.20)],
        "chalk",
        seg=24,
        wave=lambda a, k: 0.05 * cos(8 * a) if k > 3 else 0,
    )
    m.lathe([(0.20, 0.3), (0.16, 0.04), (0.30, 0.0)], "wood", seg=12)
    for i, c in enumerate(("coral", "sky", "sun", "mint", "pink")):
        a = 2 * pi * i / 5 + 0.3
        m.lathe(
            [(0, 0.02), (0.13, 0.02), (0.15, 0.04), (0.15, 0.01), (0, 0.0)], c, seg=12, at=(0.62 * cos(a), 0.62 * sin(a), 0.52)
        )
    marker("Cake", (0, 0, 0.54))


@piece("paper_plane")
def paper_plane(m):
    """The paper plane from which toys jump. It flies towards +z."""
    nose, tail_l, tail_r, keel, mid = (0, -1.3, 0), (0.9, 1.0, 0.12), (-0.9, 1.0, 0.12), (0, 1.0, -0.42), (0, 1.0, 0.10)
    for side in ((nose, tail_l, mid), (nose, mid, tail_r), (nose, mid, keel)):
        m.add(side, [(0, 1, 2)], "chalk", finish=PLAIN)
        m.add([(x, y, z - 0.012) for x, y, z in side], [(0, 2, 1)], "lilac", finish=PLAIN)
    m.add([(0.10, -0.65, 0.035), (0.75, 0.92, 0.125), (0.55, 0.92, 0.120)], [(0, 1, 2)], "coral", finish=PLAIN)
    m.add([(-0.10, -0.65, 0.035), (-0.55, 0.92, 0.120), (-0.75, 0.92, 0.125)], [(0, 1, 2)], "coral", finish=PLAIN)


# ---- decoration, in places where nobody walks
@piece("parasol")
def parasol(m):
    m.tube([(0, 0, 0), (0, 0, 1.55)], 0.04, "chalk", seg=7, steps=1)
    for i in range(8):
        a0, a1 = 2 * pi * i / 8, 2 * pi * (i + 1) / 8
        mid = (a0 + a1) / 2
        ring = lambda r, z, a: (r * cos(a), r * sin(a), z)
        co = [
            (0, 0, 1.72),
            ring(0.52, 1.56, a0),
            ring(0.54, 1.57, mid),
            ring(0.52, 1.56, a1),
            ring(0.92, 1.28, a0),
            ring(0.98, 1.27, mid),
            ring(0.92, 1.28, a1),
        ]
        m.add(co, [(0, 1, 2), (0, 2, 3), (1, 4, 5, 2), (2, 5, 6, 3)], ("coral", "chalk")[i % 2])
        m.add(
            [(x, y, z - 0.02) for x, y, z in co], [(0, 2, 1), (0, 3, 2), (1, 2, 5, 4), (2, 3, 6, 5)], ("berry", "stone")[i % 2]
        )
    m.blob((0, 0, 1.74), (0.06, 0.06, 0.06), "sun", seg=8, rings=5)


@piece("deck_chair")
def deck_chair(m):
    for s in (1, -1):
        m.tube([(s * 0.30, -0.42, 0.06), (s * 0.30, 0.40, 0.80)], 0.035, "wood", seg=6, steps=1)
        m.tube([(s * 0.34, 0.34, 0.0), (s * 0.34, -0.20, 0.42)], 0.035, "wood", seg=6, steps=1)
    for i in range(5):
        m.tube(
            [(-0.24 + i * 0.12, -0.38, 0.12), (-0.24 + i * 0.12, 0.0, 0.34), (-0.24 + i * 0.12, 0.38, 0.78)],
            0.062,
            ("sky", "chalk")[i % 2],
            seg=5,
            steps=1,
            flat=0.25,
            across=(1, 0, 0),
        )


@piece("sand_castle")
def sand_castle(m):
    m.blob((0, 0, 0.05), (0.62, 0.55, 0.14), "sand", seg=16, rings=6)
    for x, y, r, h in ((-0.28, 0.05, 0.15, 0.42), (0.28, 0.05, 0.15, 0.42), (0, 0.14, 0.19, 0.62)):
        m.lathe([(0, h), (r * 0.85, h), (r * 0.95, h - 0.04), (r * 1.1, 0.05)], "#F0D9A0", seg=12, at=(x, y, 0.04))
        for i in range(4):
            a = pi / 2 * i + pi / 4
            m.box((x + r * 0.7 * cos(a), y + r * 0.7 * sin(a), h + 0.07), (0.08, 0.08, 0.08), "#F0D9A0", bevel=0.015)
    m.tube([(0, 0.14, 0.66), (0, 0.14, 0.98)], 0.014, "wood", seg=5, steps=1)
    m.slab([(0, 0.98), (0.20, 0.90), (0, 0.82)], 0.02, "coral", at=(0, 0.14, 0), bevel=0.005)
    m.lathe([(0.10, 0.18), (0.12, 0.17), (0.085, 0.0), (0, 0)], "sky", seg=12, at=(0.45, -0.28, 0.08), rot=(0, 62, 20))


@piece("boat")
def boat(m):
    """A boat that drifts on the sea, 2 long."""
    hull = lambda p: (p.x * (1 - 0.35 * max(0, -p.y - 0.2)), p.y, p.z if p.z < 0 else 0.0)
    m.blob((0, 0, 0.22), (0.48, 1.05, 0.34), "coral", square=2.6, seg=20, rings=10, shape=hull)
    rim = [
        (0.47 * cos(a) * (1 - 0.35 * max(0, -sin(a) - 0.2)), 1.03 * sin(a), 0.23) for a in (2 * pi * i / 20 for i in range(21))
    ]
    m.tube(rim, 0.05, "chalk", seg=6, steps=1)
    m.box((0, 0.30, 0.24), (0.78, 0.20, 0.05), "wood", bevel=0.015)
    m.tube([(0, -0.15, 0.2), (0, -0.15, 1.75)], 0.04, "wood", seg=6, steps=1)
    sail = [(0, -0.10, 0.50), (0.10, 0.35, 0.52), (0, 0.80, 0.55), (0.05, 0.15, 1.10), (0, -0.10, 1.70)]
    m.add(sail, [(0, 1, 3), (1, 2, 3), (0, 3, 4), (3, 2, 4)], "chalk", finish=PLAIN)
    m.add([(x - 0.015, y, z) for x, y, z in sail], [(0, 3, 1), (1, 3, 2), (0, 4, 3), (3, 4, 2)], "cream", finish=PLAIN)


@piece("buoy")
def buoy(m):
    m.lathe([(0, 0.52), (0.08, 0.50), (0.20, 0.16), (0.34, 0.10), (0.36, 0.0), (0.28, -0.12), (0, -0.14)], "coral", seg=14)
    m.lathe([(0.158, 0.30), (0.175, 0.27), (0.195, 0.20)], "chalk", seg=14)
    m.blob((0, 0, 0.60), (0.09, 0.09, 0.10), "glow", seg=9, rings=6, finish=GLOW)


@piece("lighthouse")
def lighthouse(m):
    """The landmark of a coast, 4.6 high. `Light` rotates."""
    m.blob((0, 0, 0.0), (1.25, 1.1, 0.45), "stone", square=2.6, seg=14, rings=8)
    for i in range(5):
        r0, r1, z = 0.72 - 0.075 * i, 0.72 - 0.075 * (i + 1), 0.30 + 0.62 * i
        m.lathe([(r1, z + 0.62), (r0, z)], ("chalk", "coral")[i % 2], seg=18, clean=True)
    m.lathe([(0, 3.46), (0.50, 3.46), (0.54, 3.42), (0.54, 3.36), (0.36, 3.30)], "navy", seg=18)
    m.lathe([(0.27, 3.98), (0.29, 3.95), (0.29, 3.46)], "glow", seg=12, finish=GLOW)
    m.lathe([(0, 4.42), (0.05, 4.36), (0.40, 4.02), (0.38, 3.96), (0.2, 3.96)], "coral", seg=14)
    m.blob((0, 0, 4.46), (0.07, 0.07, 0.07), "sun", seg=8, rings=6)
    m.slab(
        [(-0.17, 0.30), (0.17, 0.30), (0.17, 0.74), (0.10, 0.88), (-0.10, 0.88), (-0.17, 0.74)],
        0.12,
        "blue",
        at=(0, -0.68, 0.02),
        bevel=0.03,
    )
    marker("Light", (0, 0, 3.72))


@piece("mushroom")
def mushroom(m):
    for x, y, s in ((0, 0, 1), (0.30, -0.10, 0.6), (-0.24, 0.12, 0.45)):
        m.lathe([(0.07 * s, 0.34 * s), (0.09 * s, 0.12 * s), (0.12 * s, 0)], "chalk", seg=8, at=(x, y, 0))
        m.blob(
            (x, y, 0.34 * s),
            (0.26 * s, 0.26 * s, 0.18 * s),
            "coral",
            seg=12,
            rings=8,
            shape=lambda p: (p.x, p.y, max(p.z, -0.03)),
        )
        for i in range(4):
            a = pi / 2 * i + 0.5
            m.blob(
                (x + 0.15 * s * cos(a), y + 0.15 * s * sin(a), 0.47 * s),
                (0.045 * s, 0.045 * s, 0.02 * s),
                "chalk",
                seg=6,
                rings=4,
                finish=PLAIN,
            )


@piece("gnome")
def gnome(m):
    m.lathe([(0, 0.42), (0.15, 0.40), (0.20, 0.12), (0.18, 0), (0, 0)], "sky", seg=12)
    head = m.blob((0, 0, 0.50), (0.15, 0.14, 0.13), "#FFC9A0", seg=12, rings=8)
    m.lathe([(0, 1.02), (0.03, 0.98), (0.17, 0.60), (0.16, 0.55)], "coral", seg=12)
    m.blob((0, -0.10, 0.40), (0.15, 0.09, 0.16), "chalk", seg=10, rings=7)
    m.blob((0, -0.15, 0.50), (0.035, 0.03, 0.03), "pink", seg=7, rings=5)
    for s in (1, -1):
        m.sticker(head, oval(0.018, 0.026, 8), "ink", at=(s * 0.06, 0.535), lift=0.01, rows=1)
        m.blob((s * 0.08, -0.08, 0.03), (0.07, 0.11, 0.05), "bark", seg=8, rings=5)


@piece("picnic")
def picnic(m):
    """A checked cloth, two cells wide."""
    for i in range(6):
        for j in range(4):
            m.add(
                [
                    (x, y, 0.012)
                    for x, y in (
                        (-0.9 + 0.3 * i, -0.6 + 0.3 * j),
                        (-0.6 + 0.3 * i, -0.6 + 0.3 * j),
                        (-0.6 + 0.3 * i, -0.3 + 0.3 * j),
                        (-0.9 + 0.3 * i, -0.3 + 0.3 * j),
                    )
                ],
                [(0, 1, 2, 3)],
                ("coral", "chalk")[(i + j) % 2],
                finish=PLAIN,
                clean=True,
            )
    m.lathe([(0.24, 0.26), (0.27, 0.24), (0.22, 0.0), (0, 0)], "wood", seg=14, at=(0.45, 0.25, 0.01))
    m.tube([(0.21, 0.25, 0.24), (0.45, 0.25, 0.48), (0.69, 0.25, 0.24)], 0.03, "wood", seg=6, steps=3)
    for x, y, c in ((0.40, 0.20, "coral"), (0.52, 0.28, "lime"), (0.44, 0.34, "sun")):
        m.blob((x, y, 0.25), (0.09, 0.09, 0.09), c, seg=8, rings=6)
    m.lathe([(0, 0.02), (0.15, 0.03), (0.17, 0.05), (0.16, 0.0)], "chalk", seg=14, at=(-0.40, -0.15, 0.015))
    m.blob((-0.40, -0.15, 0.07), (0.10, 0.08, 0.05), "sun", seg=9, rings=6)


@piece("palm")
def palm(m):
    m.tube([(0, 0, -0.02), (0.06, 0, 0.7), (0.22, 0, 1.4), (0.46, 0, 1.95)], (0.17, 0.12, 0.10, 0.09), "wood", seg=7)
    for i in range(7):
        a = 2 * pi * i / 7 + 0.3
        d = Vector((cos(a), sin(a), 0))
        top = Vector((0.46, 0, 1.95))
        m.tube(
            [top, top + d * 0.45 + Vector((0, 0, 0.22)), top + d * 0.92 - Vector((0, 0, 0.12))],
            (0.05, 0.21, 0.02),
            ("leaf", "#83D45C")[i % 2],
            seg=6,
            steps=3,
            flat=0.25,
            across=(-d.y, d.x, 0),
        )
    for i in range(3):
        a = 2 * pi * i / 3
        m.blob((0.46 + 0.11 * cos(a), 0.11 * sin(a), 1.86), (0.10, 0.10, 0.10), "bark", seg=8, rings=6)
