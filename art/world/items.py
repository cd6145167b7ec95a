"""Items that lie on the floor, and items that toys wear. Big and rounded, with one idea each. The origin is the middle of the underside."""
from math import cos, pi, sin
from toykit import *


def item(name):
    return model("Item/" + name, True, ground=False)


def worn(name):
    """Decorator for worn items. The origin is the point of the body on which they sit."""
    return model("Item/" + name, ground=False)


def tilted(m, turn=(0, 0, 0), up=0.0):
    """Tilts everything built so far towards the camera."""
    spin = Euler([math.radians(a) for a in turn]).to_matrix()
    m.co = [spin @ p + Vector((0, 0, up)) for p in m.co]
    m.no = [spin @ n for n in m.no]


@item("crumb")
def crumb(m):
    """A piece of biscuit with a bite taken out of it. A glint makes it easier to notice."""
    edge = []
    for a in (2 * pi * i / 24 for i in range(24)):
        p = Vector((0.175 * cos(a), 0.155 * sin(a)))
        for at in (Vector((0.165, 0.03)), Vector((0.085, 0.135))):  # the marks of two teeth
            if (p - at).length < 0.085:
                p = at + (p * 0.35 - at).normalized() * 0.082
        edge.append(tuple(p))
    m.slab(edge, 0.10, "#FFDC98", bevel=0.028)
    for x, z in ((0.0, -0.085), (-0.10, -0.03), (0.03, 0.0)):
        m.blob((x, -0.05, z), (0.026, 0.014, 0.026), "wood", seg=6, rings=4, finish=PLAIN)
    glint = [(x - 0.065, -0.062, z + 0.05) for x, z in star(0.058, 0.3, 4)]
    m.add([(-0.065, -0.062, 0.05)] + glint, [(0, 1 + i, 1 + (i + 1) % 8) for i in range(8)], "#FFFFFF", finish=GLOW, clean=True)
    tilted(m, (-80, 0, 0), 0.055)


@item("biscuit")
def biscuit(m):
    wavy = [
        (0.235 * (1 + 0.06 * cos(10 * a)) * cos(a), 0.235 * (1 + 0.06 * cos(10 * a)) * sin(a))
        for a in (2 * pi * i / 40 for i in range(40))
    ]
    m.slab(wavy, 0.11, "#EDB25C", bevel=0.03)
    for x, z in ((0.09, 0.08), (-0.10, 0.05), (0.0, -0.11), (0.12, -0.06), (-0.04, 0.15), (-0.14, -0.08)):
        m.blob((x, -0.055, z), (0.034, 0.02, 0.034), "bark", seg=7, rings=4, finish=PLAIN)
    tilted(m, (-42, 0, 0), 0.20)


@item("cake")
def cake(m):
    m.lathe([(0, 0.20), (0.27, 0.20), (0.30, 0.17), (0.30, 0.0), (0, 0)], "pink", seg=20)
    m.lathe(
        [(0, 0.215), (0.25, 0.215), (0.31, 0.19), (0.315, 0.13), (0.28, 0.13)],
        "chalk",
        seg=20,
        wave=lambda a, k: 0.03 * cos(8 * a) if k > 2 else 0,
    )
    m.lathe([(0, 0.34), (0.14, 0.34), (0.17, 0.32), (0.17, 0.20)], "chalk", seg=16)
    for i in range(8):
        a = 2 * pi * i / 8
        m.blob((0.235 * cos(a), 0.235 * sin(a), 0.235), (0.038, 0.038, 0.035), "berry", seg=7, rings=5)
    m.tube([(0, 0, 0.32), (0, 0, 0.50)], 0.028, "sky", seg=6, steps=1)
    m.blob((0, 0, 0.545), (0.03, 0.03, 0.05), "glow", seg=7, rings=6, finish=GLOW)


@item("plaster")
def plaster(m):
    m.slab(rounded(0.27, 0.10, 0.095, 5), 0.05, "#FFC9A0", bevel=0.015)
    m.slab(rounded(0.10, 0.085, 0.02, 3), 0.07, "chalk", bevel=0.012)
    m.slab(heart_shape(0.062, 20), 0.085, "coral", bevel=0.006, finish=PLAIN)
    tilted(m, (-42, 0, 0), 0.13)
    tilted(m, (0, 0, 22))


@item("heart")
def heart(m):
    m.slab(heart_shape(0.26, 26), 0.20, "coral", bevel=0.07)
    m.blob((-0.11, -0.085, 0.10), (0.05, 0.03, 0.04), "#FFC4BC", seg=8, rings=5, finish=PLAIN)
    tilted(m, (-32, 0, 0), 0.28)


@item("marble")
def marble(m):
    """A blue glass ball with a twisted ribbon. Nobody must take it for a coin, because toys lose it at the end of the match."""

    def twist(p, turns=1):
        return Euler((0, 0, 7 * turns * p.z)).to_matrix() @ p

    # The columns of vertices are twisted, too, so the ribbon has smooth edges.
    def glass(p):
        column = int(math.degrees(math.atan2(*twist(p, -1).yx)) % 180 / 15)
        return {4: "orange", 5: "sun", 6: "sun", 7: "orange"}.get(column, "sky" if p.z > -0.06 else "blue")

    m.blob((0, 0, 0), (0.2, 0.2, 0.2), glass, seg=24, rings=14, shape=twist)
    m.blob((-0.07, -0.168, 0.085), (0.034, 0.012, 0.026), "#FFFFFF", seg=10, rings=4, finish=GLOW)
    tilted(m, (-24, 0, 0), 0.21)


@item("star")
def star_(m):
    m.slab(star(0.29, 0.56), 0.16, "sun", bevel=0.05)
    for s in (1, -1):
        m.blob((s * 0.065, -0.085, 0.03), (0.022, 0.012, 0.036), "ink", seg=7, rings=5, finish=PLAIN)
    tilted(m, (-30, 0, 0), 0.26)


@item("lightning_jar")
def lightning_jar(m):
    m.lathe([(0, 0.40), (0.12, 0.40), (0.19, 0.36), (0.20, 0.30), (0.20, 0.06), (0.16, 0.0), (0, 0)], "#BFEFFF", seg=16)
    m.lathe([(0, 0.50), (0.13, 0.50), (0.145, 0.48), (0.145, 0.41), (0.11, 0.39)], "coral", seg=14)
    bolt = [(0.03, 0.36), (-0.10, 0.19), (-0.02, 0.19), (-0.05, 0.06), (0.10, 0.23), (0.02, 0.23)]
    for turn in (0, 180):
        m.slab(
            bolt,
            0.05,
            "sun",
            bevel=0.008,
            at=(0.205 * sin(pi * turn / 180), -0.205 * cos(pi * turn / 180), 0.0),
            rot=(0, 0, turn),
            finish=GLOW,
        )


@item("spicy_strip")
def spicy_strip(m):
    for i, (x, c) in enumerate(((-0.09, "coral"), (0, "berry"), (0.09, "coral"))):
        m.tube([(x, 0, 0.12), (x + 0.03, 0.02, 0.26), (x - 0.03, -0.02, 0.40), (x + 0.02 * i, 0, 0.50)], 0.045, c, seg=7)
    m.box((0, 0, 0.13), (0.32, 0.14, 0.24), "sun", bevel=0.03)
    m.blob((0, -0.07, 0.14), (0.05, 0.02, 0.07), "coral", seg=8, rings=5, finish=PLAIN)


@item("growth_gummy")
def growth_gummy(m):
    """A jelly bear."""
    c = "lime"
    m.blob((0, 0, 0.17), (0.13, 0.11, 0.14), c, seg=12, rings=8)
    head = m.blob((0, -0.01, 0.37), (0.125, 0.11, 0.11), c, seg=12, rings=8)
    for s in (1, -1):
        m.blob((s * 0.095, 0, 0.465), (0.05, 0.04, 0.05), c, seg=8, rings=5)
        m.blob((s * 0.13, -0.07, 0.22), (0.05, 0.07, 0.05), c, seg=8, rings=5)
        m.blob((s * 0.085, -0.09, 0.055), (0.06, 0.09, 0.055), c, seg=8, rings=5)
        m.sticker(head, oval(0.018, 0.026, 8), "ink", at=(s * 0.045, 0.39), lift=0.008, rows=1)


@item("curtain")
def curtain(m):
    fold = lambda x: 0.035 * cos(x * 42)
    n = 13
    xs = [-0.26 + 0.52 * i / (n - 1) for i in range(n)]
    rows = [(0.44, 0.85), (0.30, 0.9), (0.16, 1.0), (0.02, 1.12)]
    co = [(x * k, fold(x) + d, z) for d in (-0.02, 0.02) for z, k in rows for x in xs]
    f = [
        (d * 4 * n + j * n + i, d * 4 * n + (j + 1) * n + i, d * 4 * n + (j + 1) * n + i + 1, d * 4 * n + j * n + i + 1)
        for d in (0, 1)
        for j in range(3)
        for i in range(n - 1)
    ]
    m.add(co, [q if k < len(f) // 2 else q[::-1] for k, q in enumerate(f)], "grape")
    m.tube([(-0.28, 0, 0.46), (0.28, 0, 0.46)], 0.028, "sun", seg=7, steps=1)
    for s in (1, -1):
        m.blob((s * 0.30, 0, 0.46), (0.045, 0.045, 0.045), "sun", seg=8, rings=5)


@item("refill")
def refill(m):
    m.box((0, 0, 0.16), (0.38, 0.26, 0.30), "sky", bevel=0.04)
    m.box((0, 0, 0.30), (0.40, 0.28, 0.07), "navy", bevel=0.02)
    for x in (-0.11, 0, 0.11):
        m.tube([(x, 0, 0.30), (x, 0, 0.40)], 0.042, "sun", seg=8, steps=1)
        m.blob((x, 0, 0.42), (0.042, 0.042, 0.05), "coral", seg=8, rings=5)
    m.slab(star(0.09, 0.5), 0.03, "chalk", at=(0, -0.14, 0.15), bevel=0.008)


@item("stand_in_doll")
def stand_in_doll(m):
    c = "#E9C48A"
    m.blob((0, 0, 0.16), (0.11, 0.09, 0.14), c, seg=10, rings=7)
    head = m.blob((0, 0, 0.39), (0.145, 0.12, 0.135), c, seg=12, rings=8)
    for s in (1, -1):
        m.tube([(s * 0.08, 0, 0.23), (s * 0.23, 0, 0.26)], (0.045, 0.055), c, seg=7, steps=1)
        m.tube([(s * 0.05, 0, 0.08), (s * 0.10, -0.02, 0.03)], (0.05, 0.055), c, seg=7, steps=1)
        for t in (1, -1):
            m.stroke(head, [(-0.026, -0.026 * t), (0.026, 0.026 * t)], 0.016, "ink", at=(s * 0.055, 0.41), lift=0.01)
    m.stroke(head, arc(0.05, 0.0), 0.014, "ink", at=(0, 0.335), lift=0.01)
    m.lathe([(0.05, 0.30), (0.12, 0.285), (0.12, 0.255), (0.05, 0.25)], "coral", seg=10)


@item("party_popper")
def party_popper(m):
    m.lathe([(0, 0.30), (0.17, 0.32), (0.185, 0.29), (0.04, 0.0), (0, 0)], "coral", seg=14)
    m.lathe([(0.175, 0.02), (0.195, 0.0), (0.165, -0.05)], "sun", seg=14, at=(0, 0, 0.30))
    for i in range(9):
        a = i * 2.4
        m.blob(
            (0.12 * cos(a) * (i % 3 + 1) / 2, 0.12 * sin(a) * (i % 3 + 1) / 2, 0.36 + 0.045 * (i % 4)),
            (0.032, 0.032, 0.032),
            ("sky", "mint", "pink", "sun")[i % 4],
            seg=6,
            rings=4,
            finish=PLAIN,
        )
    tilted(m, (14, 18, 0))


@item("lunch_box")
def lunch_box(m):
    m.box((0, 0, 0.13), (0.48, 0.32, 0.24), "mint", bevel=0.05)
    m.box((0, 0, 0.25), (0.50, 0.34, 0.06), "chalk", bevel=0.02)
    m.tube([(-0.12, 0, 0.27), (-0.10, 0, 0.38), (0.10, 0, 0.38), (0.12, 0, 0.27)], 0.026, "coral", seg=6, steps=2)
    m.slab(heart_shape(0.075, 16), 0.03, "coral", at=(0, -0.17, 0.13), bevel=0.008)


@item("firework")
def firework(m):
    m.tube([(0, 0, 0.12), (0, 0, 0.36)], 0.085, "berry", seg=12, steps=1)
    m.lathe([(0.088, 0.02), (0.092, 0.0), (0.088, -0.02)], "sun", seg=12, at=(0, 0, 0.20))
    m.lathe([(0, 0.20), (0.13, 0.01), (0.11, -0.01), (0, 0)], "sun", seg=12, at=(0, 0, 0.37))
    for r in (0, 120, 240):
        m.slab([(0.07, 0.12), (0.17, 0.02), (0.17, 0.12), (0.07, 0.24)], 0.03, "sky", bevel=0.008, rot=(0, 0, r))
    m.tube([(0, 0, 0.12), (0, 0, 0.0)], 0.016, "wood", seg=5, steps=1)


@item("flying_carpet")
def flying_carpet(m):
    wave = lambda y: 0.10 + 0.035 * sin(y * 9)
    ys = [-0.40 + 0.08 * i for i in range(11)]
    for w, c, up in ((0.27, "sun", 0.0), (0.22, "berry", 0.008), (0.10, "grape", 0.016)):
        cut = ys if w > 0.25 else ys[1:-1]
        co = [(s * w, y, wave(y) + up) for y in cut for s in (-1, 1)]
        m.add(co, [(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2) for i in range(len(cut) - 1)], c, finish=PLAIN)
    co = [(s * 0.27, y, wave(y) - 0.02) for y in ys for s in (-1, 1)]
    m.add(co, [(2 * i + 2, 2 * i + 3, 2 * i + 1, 2 * i) for i in range(10)], "orange", finish=PLAIN)
    for y in (ys[0], ys[-1]):
        for i in range(6):
            x = -0.24 + 0.096 * i
            m.tube([(x, y, wave(y)), (x, y * 1.22, wave(y) - 0.03)], (0.018, 0.026), "chalk", seg=5, steps=1)


# ---- worn
@worn("bubble_bomb")
def bubble_bomb(m):
    """A soap bottle with a clock, carried on the back."""
    m.lathe([(0, 0.44), (0.07, 0.44), (0.08, 0.36), (0.19, 0.30), (0.21, 0.06), (0.17, 0.0), (0, 0)], "mint", seg=16)
    m.lathe([(0, 0.54), (0.09, 0.53), (0.10, 0.44), (0, 0.44)], "coral", seg=12)
    m.lathe([(0, 0.03), (0.11, 0.025), (0.125, 0.0)], "chalk", seg=14, at=(0, -0.205, 0.17), rot=(90, 0, 0))
    m.box((0, -0.24, 0.20), (0.02, 0.012, 0.075), "ink", bevel=0.004, finish=PLAIN)
    m.box((0.025, -0.24, 0.17), (0.07, 0.012, 0.02), "ink", bevel=0.004, finish=PLAIN)
    for x, y, z, r in ((0.20, 0.05, 0.36, 0.075), (-0.19, -0.02, 0.40, 0.06), (0.04, 0.10, 0.56, 0.07)):
        m.blob((x, y, z), (r, r, r), "#D9F7FF", seg=9, rings=7, finish=PLAIN)


@worn("rubber_gloves")
def rubber_gloves(m):
    for s in (1, -1):
        at = Vector((s * 0.14, 0, 0.26))
        m.blob(at, (0.10, 0.06, 0.10), "sun", seg=10, rings=7)
        for i, x in enumerate((-0.06, 0.0, 0.06)):
            m.tube(
                [at + Vector((x, 0, 0.05)), at + Vector((x * 1.5, -0.01, 0.17 - 0.02 * (i != 1)))], 0.034, "sun", seg=6, steps=1
            )
        m.tube([at + Vector((-s * 0.07, -0.01, 0.0)), at + Vector((-s * 0.13, -0.02, 0.07))], 0.032, "sun", seg=6, steps=1)
        m.lathe([(0.075, 0.0), (0.09, -0.10), (0.10, -0.16), (0.08, -0.16)], "sun", seg=10, at=at - Vector((0, 0, 0.05)))


@worn("cookie")
def cookie(m):
    """Carried on the head, up to eight in a tower. 0.12 thick."""
    m.lathe([(0, 0.12), (0.24, 0.12), (0.30, 0.09), (0.31, 0.05), (0.27, 0.0), (0, 0)], "#E0A050", seg=18)
    for i in range(7):
        a = i * 2.4
        d = 0.08 + 0.022 * i
        m.blob(
            (d * cos(a), d * sin(a), 0.118), (0.04, 0.04, 0.022), ("bark", "berry", "bark")[i % 3], seg=7, rings=4, finish=PLAIN
        )


@worn("saucepan_hat")
def saucepan_hat(m):
    m.lathe([(0, 0.26), (0.27, 0.26), (0.32, 0.22), (0.345, 0.0), (0.37, -0.01), (0.33, -0.02)], "steel", seg=20)
    m.tube([(0, 0.32, 0.10), (0, 0.62, 0.14)], 0.04, "coral", seg=8, steps=1)
    m.blob((-0.12, -0.16, 0.262), (0.06, 0.04, 0.012), "stone", seg=8, rings=4, finish=PLAIN)


@worn("roller_skates")
def roller_skates(m):
    for s in (1, -1):
        m.blob((s * 0.155, -0.04, 0.15), (0.12, 0.17, 0.09), "pink", square=2.6, seg=12, rings=7)
        m.lathe([(0.07, 0.14), (0.09, 0.12), (0.09, 0.0)], "pink", seg=10, at=(s * 0.155, 0.05, 0.18))
        m.box((s * 0.155, -0.04, 0.075), (0.13, 0.32, 0.03), "chalk", bevel=0.01)
        for y in (-0.15, 0.07):
            m.lathe(
                [(0, 0.08), (0.04, 0.08), (0.05, 0.06), (0.05, -0.06), (0.04, -0.08), (0, -0.08)],
                "sun",
                seg=9,
                at=(s * 0.155, y, 0.045),
                rot=(0, 90, 0),
            )


@worn("bakers_mitts")
def bakers_mitts(m):
    for s in (1, -1):
        m.blob((s * 0.16, 0, 0.26), (0.12, 0.08, 0.16), "coral", seg=12, rings=8)
        m.tube([(s * 0.08, -0.01, 0.22), (s * 0.01, -0.02, 0.30)], (0.05, 0.045), "coral", seg=7, steps=1)
        m.lathe([(0.08, 0.04), (0.115, 0.03), (0.12, -0.05), (0.08, -0.06)], "chalk", seg=12, at=(s * 0.16, 0, 0.10))
        m.slab(star(0.05, 0.5), 0.02, "sun", at=(s * 0.16, -0.085, 0.28), bevel=0.005)


@worn("party_hat")
def party_hat(m):
    m.lathe([(0, 0.44), (0.03, 0.41), (0.19, 0.02), (0.20, -0.02), (0.17, -0.02)], "sky", seg=14)
    for i in range(9):
        a, z = i * 2.4, 0.07 + 0.033 * i
        r = 0.20 - 0.42 * z
        m.blob((r * cos(a), r * sin(a), z), (0.032, 0.032, 0.032), "sun", seg=6, rings=4, finish=PLAIN)
    m.blob((0, 0, 0.46), (0.06, 0.06, 0.06), "coral", seg=9, rings=6)
    for i in range(10):
        a = 2 * pi * i / 10
        m.blob((0.19 * cos(a), 0.19 * sin(a), 0.0), (0.04, 0.04, 0.035), "chalk", seg=6, rings=4)


# ---- one of a pair, as large as the hand or foot that wears it
@worn("glove")
def glove(m):
    m.blob((0, 0, 0), (0.145, 0.135, 0.14), "sun", seg=12, rings=8)
    m.tube([(0.09, -0.04, 0.02), (0.17, -0.07, 0.06)], (0.05, 0.045), "sun", seg=7, steps=1)
    m.lathe([(0.11, 0.05), (0.135, 0.04), (0.15, -0.03), (0.12, -0.04)], "#FFE07A", seg=12, at=(0, 0, 0.12))


@worn("mitt")
def mitt(m):
    hand = m.blob((0, 0, 0), (0.165, 0.14, 0.17), "coral", seg=12, rings=8)
    m.tube([(0.11, -0.03, -0.02), (0.19, -0.06, 0.05)], (0.06, 0.05), "coral", seg=7, steps=1)
    m.lathe([(0.11, 0.05), (0.145, 0.04), (0.155, -0.03), (0.12, -0.04)], "chalk", seg=12, at=(0, 0, 0.15))
    m.sticker(hand, star(0.075, 0.5), "sun", at=(0, -0.01), rows=1)


@worn("skate")
def skate(m):
    m.blob((0, -0.02, 0.02), (0.135, 0.19, 0.10), "pink", square=2.6, seg=12, rings=7)
    m.lathe([(0.09, 0.05), (0.12, 0.04), (0.12, -0.06)], "chalk", seg=10, at=(0, 0.05, 0.12))
    m.box((0, -0.02, -0.035), (0.17, 0.36, 0.035), "chalk", bevel=0.012)
    for y in (-0.14, 0.10):
        for s in (1, -1):
            m.blob((s * 0.075, y, -0.045), (0.035, 0.05, 0.05), "sun", seg=8, rings=6)
