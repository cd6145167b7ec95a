"""Weapons and their projectiles.

The origin is the middle of the grip. The handle points up (+z), and the dangerous side faces forward (-y).
A weapon is as long as its holder is tall, and is a single joke told in two or three colours.
"""
from math import cos, pi, sin
from toykit import *


def weapon(name):
    return model("Weapon/" + name, close=True, ground=False)


def part(name, at, build):
    """A separate node below a weapon, for parts that fly off, disappear or turn. Its origin is `at`."""
    p = Model(name, close=True)
    build(p)
    p.finish(at=at, ground=False)


def grip(m, color="wood", top=0.34, r=0.045, band="bark"):
    m.tube([(0, 0, -0.16), (0, 0, 0.05), (0, 0, top)], (r * 1.15, r, r * 0.9), color, seg=8, steps=1)
    m.blob((0, 0, -0.18), (r * 1.5, r * 1.5, r * 1.3), band, seg=8, rings=5)


def duck(m, at, s=1.0, turn=0):
    """A rubber duck that faces -y. It also floats on the sea around a map."""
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
    ring = [(0.155 * cos(a), -0.45, 0.19 + 0.155 * sin(a)) for a in (2 * pi * i / 24 for i in range(25))]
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
    part("Dart", (0, -0.18, 0.20), plunger)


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
    """Held at the heel, so that the sole hits."""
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
    """Held at the tail, so that the belly hits."""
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
    part("Spring", (0, -0.12, 0.17), lambda p: coil(p, 0.32, 4))
    part("Fist", (0, -0.44, 0.17), fist)


def coil(m, length, turns, r=0.085):
    m.tube(
        [(r * cos(a), -length * a / (2 * pi * turns), r * sin(a)) for a in (i * pi / 3 for i in range(turns * 6 + 1))],
        0.02,
        "steel",
        seg=5,
        steps=1,
    )


def fist(m):
    m.lathe(
        [(0.0, 0.05), (0.11, 0.05), (0.135, 0.02), (0.12, -0.04), (0, -0.05)], "chalk", seg=12, at=(0, -0.03, 0), rot=(90, 0, 0)
    )
    m.blob((0, -0.23, 0.02), (0.19, 0.195, 0.19), "coral", square=2.6, seg=14, rings=10)
    m.blob((0.15, -0.16, 0.08), (0.08, 0.13, 0.08), "coral", seg=10, rings=7)


@weapon("pot_lid")
def pot_lid(m):
    """The lid has a face, with the knob as its nose."""
    lid = m.lathe(
        [(0, 0.13), (0.16, 0.115), (0.30, 0.065), (0.385, 0.0), (0.385, -0.03), (0, 0.02)],
        "steel",
        seg=22,
        at=(0, -0.10, 0.04),
        rot=(90, 0, 0),
    )
    ring = [(0.395 * cos(a), -0.09, 0.04 + 0.395 * sin(a)) for a in (2 * pi * i / 36 for i in range(37))]
    m.tube(ring, 0.042, "coral", seg=6, steps=1)
    m.lathe(
        [(0, 0.13), (0.07, 0.115), (0.095, 0.07), (0.06, 0.02), (0.045, -0.02)],
        "coral",
        seg=12,
        at=(0, -0.22, 0.02),
        rot=(90, 0, 0),
    )
    for s in (1, -1):
        m.sticker(lid, oval(0.062, 0.085), "ink", at=(s * 0.145, 0.13), lift=0.014)
        m.sticker(lid, oval(0.024, 0.03, 8), "chalk", at=(s * 0.145 - 0.02, 0.165), lift=0.021, rows=1)
    m.stroke(lid, arc(0.12, -0.05), 0.032, "ink", at=(0, -0.10), lift=0.016)
    m.tube([(0, -0.06, 0.16), (0, 0.0, 0.08), (0, 0.0, -0.04), (0, -0.06, -0.10)], 0.03, "bark", seg=6)


@weapon("sneaky_box")
def sneaky_box(m):
    """A carton that pretends to be a crate: the star is drawn with a crayon, the flaps don't close, and somebody looks out. Open at the bottom."""
    a, b, h = 0.36, 0.335, 0.70
    ring = lambda r, z: [(-r, -r, z), (r, -r, z), (r, r, z), (-r, r, z)]
    e = 0.03
    co = ring(a, 0) + ring(a, h - e) + ring(a - e, h) + ring(b, h - 0.04) + ring(b, 0)
    sides = [(k + j, k + (j + 1) % 4, k + 4 + (j + 1) % 4, k + 4 + j) for k in (0, 4, 12) for j in range(4)]
    walls = m.add(co, sides + [(8, 9, 10, 11), (15, 14, 13, 12)], "#DDA468", clean=True)
    m.box((0, 0, h + 0.005), (0.13, 0.75, 0.03), "#F3D9A4", bevel=0.012)
    m.box((0, -0.365, h - 0.09), (0.13, 0.025, 0.20), "#F3D9A4", bevel=0.01)
    for x, turn in ((0.225, 24), (-0.225, -20)):
        m.box((x * 1.35, 0, h + 0.055), (0.31, 0.64, 0.028), "#EBB880", bevel=0.01, rot=(0, -turn, 0))
    for back in (False, True):
        m.stroke(
            walls,
            [(x * 0.17, z * 0.17) for x, z in star(1, 0.45) + star(1, 0.45)[:1]],
            0.035,
            "coral",
            at=(0.01, 0.21),
            back=back,
        )
    for s in (1, -1):
        m.sticker(walls, rounded(0.085, 0.05, 0.045), "ink", at=(s * 0.14, 0.47), lift=0.008)
        m.sticker(walls, oval(0.035, 0.035, 8), "chalk", at=(s * 0.14 + 0.02, 0.47), lift=0.016, rows=1, finish=GLOW)


@weapon("hair_dryer")
def hair_dryer(m):
    m.tube([(0, 0.07, -0.18), (0, 0.04, -0.02), (0, 0, 0.10)], (0.062, 0.055, 0.06), "grape", seg=8, steps=1)
    m.lathe(
        [(0, 0.27), (0.13, 0.25), (0.205, 0.16), (0.22, 0.03), (0.17, -0.13), (0.125, -0.24), (0.12, -0.30)],
        "pink",
        seg=16,
        at=(0, 0, 0.22),
        rot=(-90, 0, 0),
    )
    m.lathe(
        [(0.115, 0.06), (0.135, 0.05), (0.20, -0.16), (0.22, -0.17), (0.20, -0.19), (0.10, 0.0), (0, 0.0)],
        "chalk",
        seg=16,
        at=(0, -0.32, 0.22),
        rot=(-90, 0, 0),
    )
    m.lathe([(0.0, 0.02), (0.11, 0.02), (0.13, 0.0), (0.11, -0.03)], "sun", seg=12, at=(0, 0.26, 0.22), rot=(-90, 0, 0))
    for i in range(3):
        m.box((0, 0.285, 0.16 + i * 0.06), (0.15, 0.02, 0.025), "grape", bevel=0.008, finish=PLAIN)
    m.box((0, -0.03, 0.03), (0.05, 0.06, 0.09), "sun", bevel=0.015)


@weapon("juice_pump")
def juice_pump(m):
    """A juice carton with a long straw."""
    m.tube([(0, 0.05, -0.16), (0, 0.02, 0.02)], (0.055, 0.05), "moss", seg=8, steps=1)
    carton = m.box((0, 0.02, 0.26), (0.30, 0.40, 0.46), "orange", bevel=0.03, clean=True)
    m.box((0, 0.02, 0.47), (0.315, 0.415, 0.09), "chalk", bevel=0.025)
    m.box((0, 0.02, 0.06), (0.315, 0.415, 0.07), "leaf", bevel=0.02)
    for s in (1, -1):  # a slice of orange on both sides
        for r, c, x in ((0.125, "chalk", 0.154), (0.105, "sun", 0.160)):
            m.lathe([(0, 0.004), (r, 0.0)], c, seg=14, at=(s * x, 0.02, 0.26), rot=(0, s * 90, 0), finish=PLAIN)
    m.tube(
        [(0, -0.08, 0.46), (0, -0.10, 0.60), (0, -0.24, 0.66), (0, -0.58, 0.58)],
        0.036,
        lambda p: "coral" if int(p.y * 14 + p.z * 9 + 50) % 2 else "chalk",
        seg=8,
        steps=4,
    )
    m.blob((0, -0.60, 0.575), (0.05, 0.05, 0.05), "coral", seg=8, rings=5)
    part("Pump", (0, 0.12, 0.50), pump)


def pump(m):
    """Sticks out of the lid when the carton is full, where the match camera sees it."""
    m.tube([(0, 0, -0.10), (0, 0, 0.20)], 0.034, "steel", seg=7, steps=1)
    m.tube([(-0.13, 0, 0.21), (0.13, 0, 0.21)], 0.05, "leaf", seg=7, steps=1)


@weapon("yoyo")
def yoyo(m):
    """A ring for the hand, and a yo-yo with teeth in front of it."""
    ring = [(0, 0.07 * cos(a), -0.02 + 0.07 * sin(a)) for a in (2 * pi * i / 10 for i in range(11))]
    m.tube(ring, 0.022, "chalk", seg=5, steps=1)
    m.tube([(0, -0.06, 0.0), (0, -0.12, 0.14)], 0.016, "chalk", seg=5, steps=1)
    part("Ball", (0, -0.16, 0.30), yoyo_ball)


def yoyo_ball(m):
    def half(y, turn):
        return m.lathe(
            [(0, 0.10), (0.13, 0.092), (0.215, 0.05), (0.235, 0.0), (0.19, -0.035), (0, -0.04)],
            "berry",
            seg=18,
            at=(0, y, 0),
            rot=(turn, 0, 0),
        )

    front = half(-0.045, 90)
    half(0.045, -90)
    m.lathe([(0, 0.03), (0.15, 0.03), (0.15, -0.03), (0, -0.03)], "chalk", seg=12, rot=(90, 0, 0))
    for s in (1, -1):
        m.sticker(front, oval(0.05, 0.062), "chalk", at=(s * 0.075, 0.07))
        m.sticker(front, oval(0.026, 0.034, 8), "ink", at=(s * 0.068, 0.062), lift=0.018, rows=1)
    m.sticker(front, grin(0.125, 0.11), "ink", at=(0, -0.02), lift=0.012)
    for x in (-0.075, -0.025, 0.025, 0.075):
        m.sticker(front, [(-0.024, 0.02), (0.024, 0.02), (0, -0.032)], "chalk", at=(x, -0.025), lift=0.02, rows=1)
    m.slab(star(0.13, 0.5), 0.03, "sun", at=(0, 0.145, 0), bevel=0.01)


@weapon("supply_crate")
def supply_crate(m):
    """A present that toys break open to get its contents."""
    m.box((0, 0, 0.33), (0.62, 0.62, 0.62), "sky", bevel=0.05, clean=True)
    for x in (1, -1):
        for y in (1, -1):
            m.box((x * 0.27, y * 0.27, 0.33), (0.13, 0.13, 0.68), "chalk", bevel=0.035)
    for r in (0, 90, 180, 270):
        a = math.radians(r)
        put = lambda x, z: (x * cos(a) + 0.325 * sin(a), x * sin(a) - 0.325 * cos(a), z)
        hook = [(-0.10, 0.42), (-0.07, 0.50), (0.02, 0.52), (0.09, 0.45), (0.05, 0.36), (0, 0.31), (0, 0.25)]
        m.tube([put(x, z) for x, z in hook], 0.034, "sun", seg=5, steps=1)
        m.blob(put(0, 0.165), (0.042, 0.042, 0.042), "sun", seg=6, rings=4)
    m.box((0, 0, 0.67), (0.16, 0.69, 0.05), "coral", bevel=0.015)
    m.box((0, 0, 0.67), (0.69, 0.16, 0.05), "coral", bevel=0.015)
    for s in (1, -1):
        m.tube(
            [(0, 0, 0.68), (s * 0.17, 0, 0.86), (s * 0.27, 0, 0.72), (0, 0, 0.68)],
            (0.03, 0.06, 0.06, 0.03),
            "coral",
            seg=6,
            flat=0.6,
        )
    m.co = [p * 0.84 for p in m.co]
