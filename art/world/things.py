"""Map objects that move or react: round and fat, in two or three colours, recognisable from a distance."""
from math import cos, pi, sin
from mappieces import piece
from toykit import *


def wheels(m, places, r=0.13):
    for y in places:
        for s in (1, -1):
            m.lathe([(0, 0.045), (r * 0.55, 0.04), (r, 0.03), (r, -0.03), (0, -0.03)], "sun", seg=12, at=(s * 0.27, y, r), rot=(0, s * 90, 0))


@model("Map/engine", reach=0.5, strength=0.6)
def engine(m):
    """The engine of the Toy Train. Its face shows where it is heading."""
    m.box((0, 0.02, 0.19), (0.50, 0.98, 0.13), "navy", bevel=0.04)
    wheels(m, (-0.27, 0.05, 0.34))
    boiler = m.blob((0, -0.17, 0.45), (0.275, 0.36, 0.275), "coral", square=2.8, seg=18, rings=12)
    m.lathe([(0.25, 0.03), (0.295, 0.03), (0.295, -0.03), (0.25, -0.03)], "sun", seg=18, at=(0, 0.02, 0.45), rot=(90, 0, 0))
    for s in (1, -1):
        m.sticker(boiler, oval(0.062, 0.085), "chalk", at=(s * 0.105, 0.50), lift=0.012)
        m.sticker(boiler, oval(0.036, 0.052), "ink", at=(s * 0.095, 0.49), lift=0.02)
        m.sticker(boiler, oval(0.04, 0.025), "pink", at=(s * 0.18, 0.405), lift=0.012)
    m.sticker(boiler, grin(0.07, 0.065), "ink", at=(0, 0.395), lift=0.014)
    m.lathe([(0, 0.27), (0.10, 0.27), (0.145, 0.25), (0.145, 0.19), (0.075, 0.13), (0.085, -0.05)], "navy", seg=14, at=(0, -0.26, 0.72))
    m.blob((0, -0.02, 0.74), (0.085, 0.085, 0.085), "sun", seg=10, rings=7)
    m.box((0, 0.31, 0.50), (0.56, 0.42, 0.52), "blue", bevel=0.06)
    for s in (1, -1):
        m.box((s * 0.278, 0.31, 0.58), (0.02, 0.22, 0.20), "glow", bevel=0.008, finish=PLAIN)
    m.box((0, 0.30, 0.81), (0.68, 0.56, 0.10), "sun", bevel=0.045)
    m.blob((0, -0.50, 0.17), (0.26, 0.09, 0.09), "sun", square=3, seg=12, rings=7)


@model("Map/wagon", reach=0.5, strength=0.6)
def wagon(m):
    """A wagon of the Toy Train, full of balls."""
    m.box((0, 0, 0.19), (0.48, 0.80, 0.12), "navy", bevel=0.04)
    wheels(m, (-0.23, 0.23))
    m.tube([(0, -0.62, 0.19), (0, -0.38, 0.19)], 0.035, "slate", seg=6, steps=1)
    m.box((0, 0, 0.38), (0.58, 0.78, 0.32), "mint", bevel=0.06, taper=0.05)
    m.box((0, 0, 0.53), (0.64, 0.84, 0.07), "sky", bevel=0.03)
    for x, y, z, r, c in ((-0.13, -0.22, 0.60, 0.15, "coral"), (0.14, -0.16, 0.59, 0.14, "chalk"), (-0.10, 0.08, 0.62, 0.15, "sun"),
                          (0.15, 0.13, 0.60, 0.14, "pink"), (-0.06, 0.30, 0.58, 0.12, "grape"), (0.03, -0.03, 0.70, 0.12, "orange")):
        m.blob((x, y, z), (r, r, r), c, seg=10, rings=7)


@model("Map/sleeper", shade=False, material="Floor")
def sleeper(m):
    """A quarter of a cell of rails, a little longer so that they join in bends. Flat enough to walk over."""
    m.box((0, 0, 0.014), (0.80, 0.09, 0.026), "#B98157", bevel=0.01, finish=PLAIN)
    for s in (1, -1):
        m.box((s * 0.27, 0, 0.036), (0.05, 0.31, 0.04), "#9A93B8", bevel=0.01, finish=PLAIN)


@model("Map/beach_ball", ground=False, reach=0.3, strength=0.3)
def beach_ball(m):
    """A ball that rolls around its origin, which is its centre."""
    r, rows, wide = 0.42, 10, 4
    for k, color in enumerate(("coral", "chalk", "sun", "chalk", "sky", "chalk")):
        co = []
        for i in range(rows + 1):
            v = pi * i / rows
            for j in range(wide + 1):
                u = pi / 3 * (k + j / wide)
                co.append((r * sin(v) * cos(u), r * sin(v) * sin(u), r * cos(v)))
        ring = lambda i, j: i * (wide + 1) + j
        faces = [(ring(i, j), ring(i + 1, j), ring(i + 1, j + 1), ring(i, j + 1)) for i in range(rows) for j in range(wide)]
        m.add(co, faces, color, normals=co)
    for s in (1, -1):
        m.blob((0, 0, s * r), (0.09, 0.09, 0.02), "chalk", seg=12, rings=5)


@piece("snow_globe")
def snow_globe(m):
    m.lathe([(0, 0.24), (0.30, 0.24), (0.33, 0.20), (0.40, 0.05), (0.40, 0.0)], "coral", seg=22)
    m.lathe([(0.29, 0.27), (0.345, 0.25), (0.345, 0.20), (0.30, 0.18)], "sun", seg=22)
    m.blob((0, 0, 0.57), (0.40, 0.40, 0.40), lambda p: "chalk" if p.z < 0.03 else "#93D9FF", seg=24, rings=20)
    for i in range(14):  # flakes on all sides, because it can be rotated
        a, v = 2.4 * i, 0.25 + 1.05 * i / 13
        m.blob((0.395 * sin(v) * cos(a), 0.395 * sin(v) * sin(a), 0.57 + 0.395 * cos(v)), (0.032, 0.032, 0.032), "chalk", seg=7, rings=5, finish=PLAIN)


@piece("molehill")
def molehill(m):
    """A molehill that toys enter to come out of another one."""
    lumps = lambda a, k: 0.02 * sin(5 * a) + 0.012 * cos(9 * a) if 0 < k < 4 else 0
    m.lathe([(0.27, 0.02), (0.30, 0.13), (0.40, 0.15), (0.52, 0.08), (0.62, 0.0)], "#B06A45", seg=24, wave=lumps, clean=True)
    m.lathe([(0, 0.035), (0.29, 0.03)], "#2A1D3C", seg=20, finish=PLAIN)
    for i, (a, d, r) in enumerate(((0.4, 0.55, 0.07), (1.5, 0.60, 0.05), (2.6, 0.56, 0.08), (3.6, 0.62, 0.05), (4.5, 0.57, 0.065), (5.6, 0.6, 0.055))):
        m.blob((d * cos(a), d * sin(a), 0.03), (r, r, r * 0.8), ("#C98459", "#8A5138")[i % 2], seg=7, rings=5)
