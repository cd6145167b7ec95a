"""The lobby: robot host and room.

Whatever the game moves or touches is an object of its own, with its origin where it turns:
Body, Head, Eye_L, Eye_R, Propeller, Btn_LT, Btn_RT, Btn_LB, Btn_RB, Btn_Screen. The screen's pages are drawn by the game;
the pixels below only show the look of a page.
"""
from math import cos, pi, sin
from toykit import *

MID = 1.30  # height of the screen's centre
FONT = dict(
    P="1110 1001 1001 1110 1000 1000 1000",
    L="1000 1000 1000 1000 1000 1000 1111",
    A="0110 1001 1001 1111 1001 1001 1001",
    Y="10001 10001 01010 00100 00100 00100 00100",
)


def pixels(m, text, at, size, color):
    x = at[0] - size * (sum(len(FONT[c].split()[0]) + 1 for c in text) - 1) / 2
    for c in text:
        rows = FONT[c].split()
        for j, row in enumerate(rows):
            for i, bit in enumerate(row):
                if bit == "1":
                    u, v, s = x + (i + 0.5) * size, at[2] - (j - 3) * size, size * 0.43
                    m.add(
                        [(u - s, at[1], v - s), (u + s, at[1], v - s), (u + s, at[1], v + s), (u - s, at[1], v + s)],
                        [(0, 1, 2, 3)],
                        color,
                        finish=GLOW,
                    )
        x += (len(rows[0]) + 1) * size


def dial(m, at, r, color, rot, deep=0.10):
    return m.lathe([(0, deep), (r * 0.62, deep * 0.95), (r * 0.92, deep * 0.6), (r, 0)], color, at=at, rot=rot, seg=18)


def glove(m, at, turn, s, color="coral"):
    """Open hand: palm, three fingers, thumb."""
    spin = Euler([math.radians(a) for a in turn]).to_matrix()
    at = Vector(at)

    def t(pts, r):
        m.tube([at + spin @ Vector(p) for p in pts], r, color, seg=8)

    m.blob(at, (0.17, 0.10, 0.17), color, seg=14, rings=9, rot=turn)
    for i, x in enumerate((-0.11, 0.0, 0.11)):
        t([(x * 0.9, 0, 0.08), (x * 1.35, -0.01, 0.22), (x * 1.6, -0.04, 0.30 - 0.03 * (i != 1))], (0.062, 0.064, 0.055))
    t([(s * 0.10, -0.02, -0.02), (s * 0.23, -0.04, 0.04), (s * 0.27, -0.06, 0.13)], (0.062, 0.060, 0.05))
    m.lathe(
        [(0.10, 0.05), (0.15, 0.04), (0.16, -0.02), (0.13, -0.06), (0.08, -0.06)],
        "chalk",
        at=at + spin @ Vector((0, 0, -0.17)),
        rot=turn,
        seg=12,
    )


def host():
    m = Model("Body")
    shell = m.blob((0, 0, MID - 0.04), (1.0, 0.56, 0.84), "chalk", square=4.6, seg=36, rings=22, clean=True)
    m.blob((0, 0, 0.60), (0.94, 0.53, 0.17), "coral", square=3.6, seg=30, rings=9)
    m.blob((0, 0, 0.27), (0.36, 0.36, 0.30), "sun", seg=18, rings=11)
    m.lathe([(0.30, 0.46), (0.47, 0.44), (0.47, 0.38), (0.36, 0.34)], "navy", seg=20)
    m.slab(rounded(0.61, 0.50, 0.17, 6), 0.12, "navy", at=(0, -0.545, MID), bevel=0.04)
    for k, (x, z) in dict(LT=(-0.79, 0.54), RT=(0.79, 0.54), LB=(-0.79, -0.50), RB=(0.79, -0.50)).items():
        p, n = m.press(shell, x, MID + z, -0.01)
        m.lathe([(0, 0.05), (0.135, 0.05), (0.165, 0.03), (0.17, -0.02)], "navy", at=p, rot=(90, 0, x * 25), seg=18)
        b = Model("Btn_" + k)
        dial(b, (0, 0, 0), 0.125, dict(LT="sun", RT="sky", LB="leaf", RB="berry")[k], (90, 0, x * 25), 0.12)
        b.finish(at=p + Vector((0, -0.045, 0)), ground=False)
    for i in range(3):
        m.lathe([(0.16, 0.05), (0.25, 0.03), (0.25, -0.03), (0.16, -0.05)], "slate", at=(0, 0, 2.08 + i * 0.085), seg=16)
    for s in (1, -1):
        dial(m, (s * 0.98, 0, 1.62), 0.20, "coral", (0, s * 90, 0), 0.12)
        for i in range(3):
            m.box((s * 0.985, -0.02, 1.18 - i * 0.12), (0.05, 0.42, 0.05), "stone", bevel=0.02)
    m.tube(
        [(-1.02, 0, 1.62), (-1.36, -0.06, 1.52), (-1.60, -0.16, 1.80), (-1.56, -0.22, 2.16)],
        (0.085, 0.08, 0.075, 0.08),
        "slate",
        seg=10,
        steps=4,
    )
    glove(m, (-1.55, -0.23, 2.42), (0, -12, 0), 1)
    m.tube(
        [(1.02, 0, 1.62), (1.36, -0.05, 1.40), (1.42, -0.30, 1.02), (1.38, -0.62, 1.00)],
        (0.085, 0.08, 0.075, 0.08),
        "slate",
        seg=10,
        steps=4,
    )
    glove(m, (1.42, -0.74, 1.20), (38, 24, 10), -1)
    m.finish(reach=0.35, strength=0.7)

    s = Model("Btn_Screen")
    s.slab(rounded(0.52, 0.41, 0.12, 6), 0.05, lambda p: blend("#16306E", "#2B62B8", 0.5 + p.z), finish=GLOW, bevel=0.015)
    pixels(s, "PLAY", (0, -0.035, 0.08), 0.044, "chalk")
    for i in range(5):
        s.add(
            [(x * 0.022 + (i - 2) * 0.09, -0.035, z * 0.022 - 0.27) for x, z in ((0, -1), (1, 0), (0, 1), (-1, 0))],
            [(0, 1, 2, 3)],
            "sun" if i == 1 else "#5AA6F0",
            finish=GLOW,
        )
    for e in (1, -1):
        s.add(
            [(e * 0.37, -0.035, -0.27), (e * 0.31, -0.035, -0.215), (e * 0.31, -0.035, -0.325)],
            [(0, 1, 2) if e > 0 else (0, 2, 1)],
            "sun",
            finish=GLOW,
        )
    s.finish(at=(0, -0.60, MID), shade=False)

    h = Model("Head")
    z0 = 2.66
    skull = h.blob((0, 0, 0), (0.70, 0.50, 0.42), "chalk", square=3.2, seg=30, rings=18)
    h.sticker(skull, rounded(0.54, 0.27, 0.20, 8), "navy", at=(0, -0.035), lift=0.03, rows=6)
    h.stroke(skull, arc(0.085, -0.05), 0.034, "cyan", at=(0, -0.155), lift=0.045, finish=GLOW)
    for e in (1, -1):
        dial(h, (e * 0.66, 0, 0), 0.19, "coral", (0, e * 90, 0), 0.12)
        h.sticker(skull, oval(0.06, 0.032, 10), "berry", at=(e * 0.385, -0.155), lift=0.045, rows=1, finish=GLOW)
        eye = Model("Eye_L" if e > 0 else "Eye_R")
        eye.sticker(skull, oval(0.108, 0.142, 18), "cyan", at=(e * 0.225, 0.02), lift=0.045, rows=3, finish=GLOW)
        eye.sticker(skull, oval(0.038, 0.048, 10), "chalk", at=(e * 0.225 - 0.035, 0.075), lift=0.06, rows=1, finish=GLOW)
        eye.finish(at=(0, 0, z0), shade=False)
    h.lathe([(0, 0.30), (0.17, 0.285), (0.30, 0.20), (0.36, 0.08), (0.37, 0.02)], "coral", at=(0, 0.03, 0.37), seg=20)
    h.lathe([(0.34, 0.06), (0.42, 0.03), (0.42, -0.02), (0.34, -0.05)], "sun", at=(0, 0.03, 0.40), seg=20)
    h.tube([(0, 0.03, 0.64), (0, 0.03, 0.80)], 0.025, "steel", seg=6, steps=1)
    h.finish(at=(0, 0, z0), ground=False)
    p = Model("Propeller")
    p.blob((0, 0, 0), (0.06, 0.06, 0.05), "sun", seg=10, rings=6)
    for e, c in ((1, "sky"), (-1, "sun")):
        p.blob((e * 0.21, 0, 0.01), (0.19, 0.075, 0.022), c, seg=12, rings=6, rot=(e * 18, 0, 0))
    p.finish(at=(0, 0.03, z0 + 0.82), ground=False)
    export("Lobby/host")


def grid(m, x0, x1, z0, z1, y, nx, nz, color):
    co = [(x0 + (x1 - x0) * i / nx, y, z0 + (z1 - z0) * j / nz) for j in range(nz + 1) for i in range(nx + 1)]
    m.add(
        co,
        [
            (j * (nx + 1) + i, j * (nx + 1) + i + 1, (j + 1) * (nx + 1) + i + 1, (j + 1) * (nx + 1) + i)
            for j in range(nz)
            for i in range(nx)
        ],
        color,
        finish=PLAIN,
        clean=True,
    )


def room():
    """The lamps light the room by paint: wall colours fade from their glow to night blue, so no lights are needed."""
    m = Model("Room")
    Y = 2.6
    lamps = [(0, 2.3, 2.3, "#8F7BF0"), (-3.3, 3.6, 1.2, "#7C74EA"), (3.5, 3.9, 1.5, "#E58BA0")]

    def wall(p):
        c = paint("#39357F")
        for x, z, r, tint in lamps:
            c = c.lerp(paint(tint), math.exp(-((p.x - x) ** 2 + (p.z - z) ** 2) / (r * r)) * 0.8)
        return c

    grid(m, -8, 8, 1.0, 6.0, Y, 40, 14, wall)
    for i in range(27):
        m.box(
            (-7.8 + i * 0.6, Y - 0.04, 0.5),
            (0.57, 0.10, 1.0),
            lambda p, i=i: blend("#B8644F", "#E5935F", math.exp(-(((i - 13) / 7) ** 2))),
            bevel=0.03,
            finish=PLAIN,
        )
    m.box((0, Y - 0.10, 1.04), (16, 0.20, 0.12), "#F2B37A", bevel=0.03, finish=PLAIN, clean=True)
    # window on the sea at dusk
    wx, wz, r = -3.55, 2.95, 1.12

    def sky(p):
        return (
            blend("#FFB36B", "#FF7F8E", (p.z + 0.25) / 0.6) if p.z < 0.35 else blend("#FF7F8E", "#6A5AD8", (p.z - 0.35) / 0.8)
        )

    n = 28
    rings = [0.33, 0.66, 1]
    m.add(
        [(0, 0, 0)] + [(r * k * cos(2 * pi * i / n), 0, r * k * sin(2 * pi * i / n)) for k in rings for i in range(n)],
        [(0, 1 + i, 1 + (i + 1) % n) for i in range(n)]
        + [
            (1 + k * n + i, 1 + (k + 1) * n + i, 1 + (k + 1) * n + (i + 1) % n, 1 + k * n + (i + 1) % n)
            for k in range(2)
            for i in range(n)
        ],
        lambda p: sky(p) * 0.62,
        finish=GLOW,
        at=(wx, Y - 0.02, wz),
    )

    def flat(outline, c, y, at):
        m.add(
            [(at[0], y, at[1])] + [(x + at[0], y, z + at[1]) for x, z in outline],
            [(0, 1 + i, 1 + (i + 1) % len(outline)) for i in range(len(outline))],
            lambda p: paint(c) * 0.62,
            finish=GLOW,
        )

    flat(oval(0.27, 0.27, 20), "#FFF0B8", Y - 0.03, (wx + 0.30, wz + 0.12))
    sea = [(r * cos(a), r * sin(a)) for a in (pi + 0.22 + (pi - 0.44) * i / 14 for i in range(15))]
    flat(sea, "#3C58C4", Y - 0.04, (wx, wz))
    for x, z, w in ((0.30, -0.36, 0.26), (0.26, -0.52, 0.18), (0.34, -0.68, 0.11)):
        flat(oval(w, 0.025, 8), "#FFC98A", Y - 0.05, (wx + x, wz + z))
    flat(
        [(-0.42, 0), (0.42, 0), (0.30, 0.12), (0.08, 0.17), (-0.16, 0.24), (-0.34, 0.10)],
        "#2C2F72",
        Y - 0.055,
        (wx - 0.42, wz - 0.25),
    )
    m.tube(
        [(wx + r * cos(a), Y - 0.06, wz + r * sin(a)) for a in (2 * pi * i / 24 for i in range(25))],
        0.10,
        "#F2B37A",
        seg=8,
        steps=1,
    )
    m.tube([(wx, Y - 0.07, wz - r), (wx, Y - 0.07, wz + r)], 0.045, "#F2B37A", seg=6, steps=1)
    m.tube([(wx - r, Y - 0.07, wz), (wx + r, Y - 0.07, wz)], 0.045, "#F2B37A", seg=6, steps=1)
    # shelves for trophies and weapons
    for z in (1.95, 3.05):
        m.box((3.45, Y - 0.30, z), (2.6, 0.56, 0.10), "#F2B37A", bevel=0.03, finish=PLAIN)
        for x in (2.4, 4.5):
            m.box((x, Y - 0.18, z - 0.15), (0.10, 0.30, 0.22), "wood", bevel=0.03, finish=PLAIN)
    # bunting and bulbs
    for i in range(20):
        x = -7.6 + i * 0.8
        z = 4.86 - 0.30 * sin(pi * ((x + 8) % 4) / 4)
        m.slab(
            [(-0.17, 0.02), (0.17, 0.02), (0, -0.36)],
            0.03,
            ("coral", "sun", "mint", "sky", "pink")[i % 5],
            at=(x, Y - 0.15, z),
            bevel=0.008,
            finish=PLAIN,
        )
    for k in range(4):
        m.tube(
            [(-8 + 4 * k + 4 * t / 6, Y - 0.15, 4.90 - 0.30 * sin(pi * t / 6)) for t in range(7)],
            0.015,
            "chalk",
            seg=4,
            steps=1,
            finish=PLAIN,
        )
    for i in range(13):
        x = -6 + i
        z = 4.48 - 0.22 * sin(pi * (((x + 9) / 3) % 1))
        m.blob((x, 1.6, z), (0.075, 0.075, 0.09), "glow", seg=9, rings=7, finish=GLOW)
        m.lathe([(0.03, 0.14), (0.05, 0.12), (0.05, 0.07)], "navy", at=(x, 1.6, z), seg=8)
    # chest of rewards and a beanbag
    x, y = 2.75, -0.55
    m.box((x, y, 0.30), (1.15, 0.78, 0.58), "#C9783F", bevel=0.06)
    m.blob((x, y, 0.60), (0.60, 0.41, 0.36), "#E0924E", square=3.4, seg=20, rings=12)
    for e in (-0.42, 0.42):
        m.box((x + e, y, 0.32), (0.13, 0.84, 0.62), "sun", bevel=0.03)
        m.blob((x + e, y, 0.61), (0.075, 0.445, 0.395), "sun", square=3.4, seg=12, rings=12)
    m.box((x, y - 0.41, 0.56), (0.26, 0.10, 0.28), "sun", bevel=0.04)
    m.blob((x, y - 0.47, 0.57), (0.05, 0.03, 0.06), "ink", seg=8, rings=6, finish=PLAIN)
    m.blob(
        (-4.6, 0.6, 0.36),
        (0.86, 0.74, 0.42),
        "berry",
        square=2.6,
        seg=20,
        rings=12,
        shape=lambda p: (p.x, p.y, p.z - 0.18 * max(0, 1 - (p.x**2 + (p.y + 0.2) ** 2) / 0.3) * (p.z > 0)),
    )
    # plant
    m.lathe([(0.0, 0.50), (0.26, 0.50), (0.30, 0.48), (0.31, 0.38), (0.27, 0.36), (0.20, 0)], "sky", at=(-1.75, 1.7, 0), seg=14)
    for i in range(9):
        a = i * 2.4
        l = 0.55 + 0.06 * (i % 3)
        d = Vector((cos(a), sin(a), 0))
        m.tube(
            [
                (-1.75, 1.7, 0.45),
                Vector((-1.75, 1.7, 0.9 + 0.05 * i)) + d * 0.28,
                Vector((-1.75, 1.7, 0.75 + 0.09 * i)) + d * l,
            ],
            (0.03, 0.12, 0.015),
            ("moss", "leaf")[i % 2],
            seg=6,
            flat=0.3,
            across=(-d.y, d.x, 0),
            steps=3,
        )
    m.finish(reach=0.5, strength=0.75, ground=True)
    export("Lobby/room")


def room_floor():
    f = Model("room_floor")
    for i in range(26):
        for j in range(4):
            x = -7.8 + i * 0.6
            y0 = -6 + j * 2.6 - (i * 7 % 5) * 0.35
            c = ("#B9744F", "#C7825A", "#AE6A4A")[(i * 5 + j * 3) % 3]
            y1 = y0 + 2.58
            e = 0.285
            m2 = [(x - e, y0, 0), (x + e, y0, 0), (x + e, y1, 0), (x - e, y1, 0)]
            f.add(m2, [(0, 1, 2, 3)], c, finish=PLAIN)
    f.add([(-9, -7, -0.02), (9, -7, -0.02), (9, 3, -0.02), (-9, 3, -0.02)], [(0, 1, 2, 3)], "#6E3F3A", finish=PLAIN)
    for r, c, z in ((2.55, "coral", 0.008), (2.38, "chalk", 0.013), (2.18, "#3FA7A0", 0.018)):
        f.add(
            [(r * cos(a), r * sin(a) * 0.82, z) for a in (2 * pi * i / 48 for i in range(48))],
            [tuple(range(48))],
            c,
            finish=PLAIN,
        )
    for i in range(16):
        a = 2 * pi * i / 16
        f.add(
            [(x * 0.12 + 1.9 * cos(a), y * 0.12 + 1.9 * 0.82 * sin(a), 0.022) for x, y in ((1, 0), (0, 1), (-1, 0), (0, -1))],
            [(0, 1, 2, 3)],
            "sun",
            finish=PLAIN,
        )
    f.finish(shade=False)
    export("Lobby/room_floor")


for make in (host, room, room_floor):
    MODELS["Lobby/" + make.__name__] = make
