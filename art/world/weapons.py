"""Weapons and what flies out of them, and the little shapes of effects.

Origin = middle of the grip; the handle points up (+z), the dangerous side looks forward (-y).
A weapon is as long as its holder is tall, and is one joke told in two or three colours.
"""
from math import cos, pi, sin
from toykit import *


def weapon(name):
    return model("Weapon/" + name, ground=False)


def effect(name, **kw):
    return model("Effect/" + name, shade=False, **kw)


def grip(m, color="wood", top=0.34, r=0.045, band="bark"):
    m.tube([(0, 0, -0.16), (0, 0, 0.05), (0, 0, top)], (r * 1.15, r, r * 0.9), color, seg=8, steps=1)
    m.blob((0, 0, -0.18), (r * 1.5, r * 1.5, r * 1.3), band, seg=8, rings=5)


def duck(m, at, s=1.0, turn=0):
    """A rubber duck that looks along -y; also floats on the sea around a map."""
    at = Vector(at)
    spin = Matrix.Rotation(math.radians(turn), 3, "Z")

    def b(p, r, c, **k):
        return m.blob(at + spin @ Vector(p) * s, [x * s for x in r], c, rot=(0, 0, turn), **k)

    b((0, 0.04, 0), (0.24, 0.30, 0.19), "sun", seg=14, rings=9, shape=lambda p: (p.x, p.y, p.z + max(0, p.y) ** 2 * 2.2 / s))
    head = b((0, -0.15, 0.27), (0.175, 0.175, 0.165), "sun", seg=12, rings=9)
    b((0, -0.34, 0.245), (0.10, 0.09, 0.035), "orange", seg=10, rings=5)
    for e in (1, -1):
        b((e * 0.235, 0.07, 0.04), (0.05, 0.15, 0.10), "#FFDD63", seg=8, rings=6)
        b((e * 0.085, -0.295, 0.315), (0.03, 0.022, 0.042), "ink", seg=8, rings=5, finish=PLAIN)
    return head


@weapon("frying_pan")
def frying_pan(m):
    grip(m, "berry", 0.34, 0.05, "ink")
    m.lathe(
        [(0, 0.0), (0.24, 0), (0.295, 0.085), (0.325, 0.08), (0.27, -0.055), (0, -0.06)],
        "slate",
        seg=20,
        at=(0, 0, 0.62),
        rot=(90, 0, 0),
    )
    m.lathe(
        [(0, 0.035), (0.13, 0.03), (0.185, 0.015), (0.195, 0.0)],
        "chalk",
        seg=14,
        at=(0.015, 0, 0.62),
        rot=(90, 0, 0),
        wave=lambda a, k: 0,
        finish=PLAIN,
    )
    m.blob((0.03, -0.035, 0.64), (0.075, 0.045, 0.075), "sun", seg=10, rings=6, finish=PLAIN)


@weapon("duck_hammer")
def duck_hammer(m):
    grip(m, "sky", 0.48, 0.05, "coral")
    m.lathe([(0.05, 0.46), (0.10, 0.45), (0.11, 0.40), (0.05, 0.38)], "coral", seg=12)
    duck(m, (0, 0.03, 0.63), 1.15)


@weapon("bubble_gun")
def bubble_gun(m):
    m.tube([(0, 0.04, -0.14), (0, 0, 0.06)], (0.06, 0.055), "navy", seg=8, steps=1)
    m.blob((0, -0.08, 0.16), (0.095, 0.25, 0.105), "coral", square=3, seg=14, rings=8)
    m.blob((0, 0.05, 0.34), (0.125, 0.125, 0.13), "cyan", seg=14, rings=9)
    m.lathe([(0, 0.51), (0.06, 0.505), (0.08, 0.48), (0.08, 0.44), (0.05, 0.42)], "chalk", seg=12, at=(0, 0.05, 0))
    m.tube([(0, -0.28, 0.17), (0, -0.40, 0.17)], (0.06, 0.045), "chalk", seg=8, steps=1)
    ring = [(0.155 * cos(a), -0.45, 0.19 + 0.155 * sin(a)) for a in (2 * pi * i / 12 for i in range(13))]
    m.tube(ring, 0.034, "sun", seg=6, steps=1)


@weapon("plunger_bow")
def plunger_bow(m):
    m.tube([(0, 0.05, -0.14), (0, 0, 0.06)], (0.05, 0.05), "bark", seg=7, steps=1)
    m.box((0, -0.08, 0.11), (0.10, 0.66, 0.10), "wood", bevel=0.03)
    m.tube(
        [(-0.36, -0.14, 0.12), (-0.20, -0.31, 0.12), (0, -0.36, 0.12), (0.20, -0.31, 0.12), (0.36, -0.14, 0.12)],
        (0.03, 0.042, 0.05, 0.042, 0.03),
        "mint",
        seg=6,
    )
    m.tube([(-0.35, -0.14, 0.12), (0, 0.14, 0.16), (0.35, -0.14, 0.12)], 0.011, "chalk", seg=4, steps=1, finish=PLAIN)
    plunger(m, (0, -0.18, 0.20))


@weapon("plunger")
def plunger(m, at=(0, 0, 0)):
    x, y, z = at
    m.tube([(x, y + 0.32, z), (x, y - 0.28, z)], 0.028, "#FFD9A0", seg=7, steps=1)
    m.lathe(
        [(0, 0.06), (0.05, 0.055), (0.07, 0.0), (0.135, -0.06), (0.15, -0.12), (0.10, -0.10), (0, -0.05)],
        "coral",
        seg=14,
        at=(x, y - 0.32, z),
        rot=(-90, 0, 0),
    )


@weapon("slipper")
def slipper(m):
    """Held at the heel; the sole does the talking."""
    half = [
        (0, -0.13),
        (0.085, -0.10),
        (0.125, 0),
        (0.115, 0.16),
        (0.125, 0.32),
        (0.175, 0.50),
        (0.185, 0.64),
        (0.14, 0.76),
        (0.06, 0.82),
    ]
    foot = half + [(-x, z) for x, z in half[:0:-1]]
    m.slab([(x * 1.06, 0.34 + (z - 0.34) * 1.03) for x, z in foot], 0.07, "sky", bevel=0.015, at=(0, 0.055, 0))
    m.slab(foot, 0.08, "pink", bevel=0.02)
    for s in (1, -1):
        m.tube(
            [(0, -0.05, 0.64), (s * 0.07, -0.16, 0.55), (s * 0.15, -0.13, 0.40), (s * 0.155, 0.0, 0.29)],
            (0.035, 0.045, 0.045, 0.035),
            "coral",
            seg=8,
            steps=3,
        )
    for i in range(5):
        m.blob(
            (0.075 * cos(2 * pi * i / 5 + 0.3), -0.17, 0.60 + 0.075 * sin(2 * pi * i / 5 + 0.3)),
            (0.052, 0.03, 0.052),
            "chalk",
            seg=9,
            rings=5,
        )
    m.blob((0, -0.20, 0.60), (0.042, 0.03, 0.042), "sun", seg=8, rings=5)


@weapon("grump_bomb")
def grump_bomb(m):
    ball = m.blob((0, 0, 0.22), (0.27, 0.27, 0.265), "navy", seg=18, rings=12)
    m.lathe([(0, 0.54), (0.075, 0.535), (0.095, 0.51), (0.095, 0.45), (0.06, 0.43)], "sun", seg=12)
    m.tube([(0, 0, 0.53), (0.02, 0, 0.62), (0.10, 0, 0.67), (0.17, 0, 0.65)], (0.022, 0.022, 0.022, 0.018), "chalk", seg=6)
    m.slab(star(0.095, 0.45, 6), 0.05, "glow", at=(0.20, 0, 0.655), finish=GLOW, bevel=0.01)
    m.slab(star(0.05, 0.5, 6, 0), 0.07, "chalk", at=(0.20, 0, 0.655), finish=GLOW, bevel=0.01)
    for s in (1, -1):
        m.sticker(ball, oval(0.055, 0.07), "chalk", at=(s * 0.09, 0.25))
        m.sticker(ball, oval(0.026, 0.036, 8), "ink", at=(s * 0.078, 0.24), lift=0.018, rows=1)
        m.stroke(ball, [(-0.07, s * -0.035), (0.07, s * 0.035)], 0.035, "coral", at=(s * 0.095, 0.335), lift=0.016)
    m.stroke(ball, arc(0.06, 0.03), 0.025, "chalk", at=(0, 0.12))


@weapon("slap_fish")
def slap_fish(m):
    """Grip = the tail; the belly side slaps."""
    m.blob(
        (0, 0, 0.46),
        (0.125, 0.20, 0.37),
        lambda p: "chalk" if p.y < -0.07 else "sky",
        seg=18,
        rings=13,
        shape=lambda p: (p.x * (1 + 0.5 * min(p.z, 0)), p.y * (1 + 1.5 * min(p.z + 0.05, 0)), p.z),
    )
    m.slab(
        [(0, 0.16), (0.10, 0.04), (0.24, -0.14), (0.10, -0.12), (0, -0.06), (-0.10, -0.12), (-0.24, -0.14), (-0.10, 0.04)],
        0.07,
        "blue",
        rot=(0, 0, 90),
        bevel=0.02,
    )
    m.slab([(0.12, 0.26), (0.30, 0.34), (0.34, 0.52), (0.24, 0.64), (0.12, 0.68)], 0.06, "blue", rot=(0, 0, 90), bevel=0.015)
    for s in (1, -1):
        m.blob((s * 0.105, -0.07, 0.66), (0.04, 0.07, 0.07), "chalk", seg=12, rings=7)
        m.blob((s * 0.142, -0.085, 0.665), (0.014, 0.036, 0.04), "ink", seg=9, rings=6, finish=PLAIN)
        m.blob((s * 0.145, 0.0, 0.44), (0.025, 0.075, 0.10), "blue", seg=9, rings=6, rot=(35, s * -18, 0))
    m.tube([(-0.06, -0.07, 0.815), (0, -0.10, 0.845), (0.06, -0.07, 0.815)], 0.035, "coral", seg=7, steps=1)


@weapon("spring_fist")
def spring_fist(m):
    m.tube([(0, 0.05, -0.14), (0, 0, 0.06)], (0.06, 0.055), "bark", seg=8, steps=1)
    m.box((0, 0.0, 0.17), (0.21, 0.24, 0.21), "grape", bevel=0.04)
    m.box((0, 0.0, 0.17), (0.23, 0.07, 0.23), "sun", bevel=0.02)
    m.tube(
        [(0.085 * cos(a), -0.13 - a * 0.0132, 0.17 + 0.085 * sin(a)) for a in (i * pi / 3 for i in range(25))],
        0.02,
        "steel",
        seg=5,
        steps=1,
    )
    m.lathe(
        [(0.0, 0.05), (0.10, 0.05), (0.12, 0.02), (0.11, -0.04), (0, -0.05)],
        "chalk",
        seg=12,
        at=(0, -0.47, 0.17),
        rot=(90, 0, 0),
    )
    m.blob((0, -0.65, 0.19), (0.17, 0.175, 0.17), "coral", square=2.6, seg=14, rings=10)
    m.blob((0.13, -0.59, 0.25), (0.075, 0.12, 0.075), "coral", seg=10, rings=7)


# ---- effects: unlit shapes that grow and vanish; never a cloud of sprites
@effect("bam")
def bam(m):
    for r, c, y in ((0.56, "coral", 0), (0.46, "sun", -0.03), (0.28, "chalk", -0.06)):
        m.slab(star(r, 0.62, 9, 90 + r * 60), 0.03, c, at=(0, y, 0), finish=GLOW, bevel=0.005)


@effect("star")
def star_(m):
    m.slab(star(0.17, 0.5), 0.05, "sun", finish=PLAIN, bevel=0.02)


@effect("puff")
def puff(m):
    for x, y, z, r in ((0, 0, 0.16, 0.19), (0.19, 0.03, 0.11, 0.13), (-0.17, 0.05, 0.10, 0.12)):
        m.blob((x, y, z), (r, r, r), "#FFF9EC", seg=9, rings=6, finish=PLAIN)


@effect("dot")
def dot(m):
    m.blob((0, 0, 0), (0.2, 0.2, 0.2), "#FFF9EC", seg=12, rings=8, finish=PLAIN)


@effect("swoosh")
def swoosh(m):
    """A flat crescent round the origin, thin at its tail: spin it with the weapon."""
    n = 16
    co = []
    for i in range(n + 1):
        a = pi * (-0.15 + 1.05 * i / n)
        w = 0.34 * sin(pi * min(1, (i / n) * 0.62))
        co += [(1.0 * cos(a), 1.0 * sin(a), 0), ((1.0 - w) * cos(a), (1.0 - w) * sin(a), 0)]
    m.add(co, [(2 * i, 2 * i + 2, 2 * i + 3, 2 * i + 1) for i in range(n)], "chalk", finish=GLOW)


@effect("bubble", material="Bubble")
def bubble(m):
    m.blob((0, 0, 0), (0.5, 0.5, 0.5), "cyan", seg=20, rings=14, finish=PLAIN)
