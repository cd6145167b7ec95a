"""Small models that exist only for pictures: goods, badges, kits and faces.

Run by make: blender -b --factory-startup -P things.py -- OUT [beginning of a name ...]
Modelled with the kit of art/world. x points to the right of the picture, z up, and the front faces -y. About one unit large.
"""
import os
import sys
from math import cos, pi, radians, sin

sys.dont_write_bytecode = True
sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "../world"))
import toykit
from props import crown
from toykit import *

THINGS = {}


class Thing(Model):
    """A model with more vertices than those that the game draws sixty times a second."""

    def blob(self, at, size, color, seg=26, rings=18, **kw):
        return super().blob(at, size, color, seg=seg, rings=rings, **kw)

    def lathe(self, profile, color, seg=36, **kw):
        return super().lathe(profile, color, seg=seg, **kw)

    def tube(self, points, radii, color, seg=12, steps=5, **kw):
        return super().tube(points, radii, color, seg=seg, steps=steps, **kw)

    def disc(self, r, thick, color, at=(0, 0, 0), rim=None, tilt=0, **kw):
        """A disc that faces the camera, like a coin."""
        h = thick / 2
        profile = [(0, h), (r * 0.94, h), (r, h * 0.6), (r, -h * 0.6), (r * 0.94, -h), (0, -h)]
        body = self.lathe(profile, color, at=at, rot=(90, 0, tilt), clean=True, **kw)
        if rim:
            points = [(at[0] + r * 0.93 * cos(a), at[1] - h, at[2] + r * 0.93 * sin(a)) for a in (2 * pi * i / 36 for i in range(37))]
            self.tube(points, r * 0.085, rim, steps=1)
        return body

    def stripes(self, top, bottom, count, colors, at=(0, 0, 0), rot=(0, 0, 0)):
        """A cone or rod in bands; top and bottom are (radius, z)."""
        for i in range(count):
            (a, y), (b, z) = ([p + (q - p) * k / count for p, q in zip(top, bottom)] for k in (i, i + 1))
            self.lathe([(a, y), (b, z)], colors[i % len(colors)], at=at, rot=rot, clean=True)

    def facets(self, co, faces, color):
        """Flat faces, as on a cut gem. color(n, middle of the face) can differ for each."""
        for n, f in enumerate(faces):
            p = [Vector(co[i]) for i in f]
            self.add(p, [tuple(range(len(p)))], color(n) if callable(color) else color, clean=True)


def thing(*names, **finish):
    """Decorator: the function adds the parts. With several names, it gets the number of each one, starting at 0."""

    def register(parts):
        for i, name in enumerate(names):

            def make(i=i, name=name):
                m = Thing(name.split("/")[-1])
                parts(m, *([i] if len(names) > 1 else []))
                m.finish(**{"ground": False, **finish})
                export(name)

            THINGS[name] = make
        return parts

    return register


BOLT = [(0.08, 0.55), (-0.30, -0.06), (-0.04, -0.04), (-0.12, -0.55), (0.32, 0.12), (0.05, 0.10), (0.28, 0.55)]
ARROW = [(0, 0.5), (0.46, 0.04), (0.2, 0.04), (0.2, -0.45), (-0.2, -0.45), (-0.2, 0.04), (-0.46, 0.04)]


def eyes(m, part, x=0.15, z=0.06, size=0.065, lift=0.012):
    for s in (1, -1):
        m.sticker(part, oval(size, size * 1.35, 20), "ink", at=(s * x, z), lift=lift)
        m.sticker(part, oval(size * 0.36, size * 0.42, 12), "chalk", at=(s * x - size * 0.25, z + size * 0.5), lift=lift * 1.8, rows=1)


# ---- the player's possessions
@thing("PlayerItemType/Money")
def _(m):
    m.disc(0.5, 0.15, "#FFE55A", rim="sun")
    m.slab(star(0.29, 0.52), 0.10, "#FFB020", at=(0, -0.08, 0), bevel=0.03)


@thing("PlayerItemType/Diamond")
def _(m):
    ring = lambda r, z, turn: [(r * cos(a), r * sin(a), z) for a in (2 * pi * (i + turn) / 8 for i in range(8))]
    co = ring(0.30, 0.34, 0.5) + ring(0.52, 0.12, 0) + [(0, 0, -0.5), (0, 0, 0.34)]
    top = [(17, i, (i + 1) % 8) for i in range(8)]
    crown = [f for i in range(8) for f in ((i, 8 + i, 8 + (i + 1) % 8), (i, 8 + (i + 1) % 8, (i + 1) % 8))]
    sides = [(8 + i, 16, 8 + (i + 1) % 8) for i in range(8)]
    tints = ("#FF7FC4", "#F259A8", "#FF9DD2", "#E84A9B")
    m.facets(co, top + crown + sides, lambda n: "#FFB9E0" if n < 8 else tints[n % 4])


def ribbon(m, s, color):
    m.box((s * 0.15, 0.05, 0.34), (0.20, 0.05, 0.62), color, bevel=0.015, rot=(0, s * 20, 0))


@thing("PlayerItemType/Medal")
def _(m):
    ribbon(m, -1, "coral")
    ribbon(m, 1, "sky")
    m.disc(0.34, 0.13, "#FFE55A", at=(0, -0.05, -0.18), rim="sun")
    m.slab(star(0.21, 0.52), 0.08, "chalk", at=(0, -0.12, -0.18), bevel=0.025)


def puffy_star(m, r=0.55, color="sun", at=(0, 0, 0), depth=0.22):
    """A star that is thick in the middle and thin at its points."""
    shape = star(r, 0.56)
    mid = [(x * 0.55, z * 0.55) for x, z in shape]
    co = [(at[0], at[1] - depth / 2, at[2])] + [(at[0] + x, at[1] - depth * 0.36, at[2] + z) for x, z in mid]
    co += [(at[0] + x, at[1] - depth * 0.06, at[2] + z) for x, z in shape] + [(at[0] + x, at[1] + depth * 0.06, at[2] + z) for x, z in shape]
    co += [(at[0], at[1] + depth / 2, at[2])]
    n = len(shape)
    ring = lambda k, j: 1 + k * n + j % n
    faces = [(0, ring(0, j), ring(0, j + 1)) for j in range(n)]
    faces += [(ring(k, j), ring(k + 1, j), ring(k + 1, j + 1), ring(k, j + 1)) for k in (0, 1) for j in range(n)]
    faces += [(len(co) - 1, ring(2, j + 1), ring(2, j)) for j in range(n)]
    return m.add(co, faces, color, clean=True)


@thing("PlayerItemType/Score", "PlayerItemType/HideScore")
def _(m, hidden):
    body = puffy_star(m, color="lilac" if hidden else "#FFE14D")
    if hidden:
        m.stroke(body, [(-0.10, 0.12), (-0.07, 0.2), (0.02, 0.22), (0.1, 0.16), (0.09, 0.07), (0.0, 0.01), (0, -0.06)], 0.075, "chalk", lift=0.03)
        m.sticker(body, oval(0.045, 0.045), "chalk", at=(0, -0.16), lift=0.03)


@thing("PlayerItemType/Exp")
def _(m):
    m.disc(0.5, 0.16, "leaf", rim="moss")
    m.slab([(x * 0.62, z * 0.62) for x, z in ARROW], 0.12, "chalk", at=(0, -0.09, 0), bevel=0.03)


@thing("PlayerItemType/Chest")
def _(m):
    m.box((0, 0, -0.16), (1.0, 0.62, 0.46), "wood", bevel=0.05)
    lid = [(0.31 * cos(a) * 1.0, 0.06 + 0.34 * sin(a)) for a in (pi * i / 12 for i in range(13))]
    for x, w, c, k in ((0, 0.5, "#D8914F", 1), (-0.38, 0.06, "sun", 1.07), (0.38, 0.06, "sun", 1.07), (0, 0.07, "sun", 1.07)):
        co = [(x + s * w, y * k, z * k + (0 if k == 1 else -0.004)) for s in (-1, 1) for y, z in lid]
        n = len(lid)
        faces = [(i, n + i, n + i + 1, i + 1) for i in range(n - 1)] + [tuple(range(n)), tuple(range(2 * n - 1, n - 1, -1))]
        m.add(co, faces, c, clean=True)
    for x, w in ((-0.38, 0.12), (0.38, 0.12)):
        m.box((x, 0, -0.16), (w, 0.66, 0.47), "sun", bevel=0.03)
    m.box((0, 0, 0.06), (1.05, 0.67, 0.07), "bark", bevel=0.02)
    m.box((0, -0.34, 0.02), (0.24, 0.08, 0.26), "sun", bevel=0.03)
    m.blob((0, -0.385, 0.04), (0.045, 0.02, 0.045), "ink", finish=PLAIN)
    m.box((0, -0.385, -0.03), (0.035, 0.02, 0.09), "ink", bevel=0.005, finish=PLAIN)


@thing("stickers/heart")
def _(m):
    shape = heart_shape(0.55, 48)
    rings = [(0.0, -0.24), (0.35, -0.225), (0.62, -0.18), (0.84, -0.11), (0.96, -0.04), (1, 0.02), (0.96, 0.08), (0.7, 0.16), (0, 0.2)]
    co, faces, n = [], [], len(shape)
    for k, y in rings:
        co += [(x * k, y, z * k) for x, z in shape]
    for i in range(len(rings) - 1):
        faces += [(i * n + j, i * n + (j + 1) % n, (i + 1) * n + (j + 1) % n, (i + 1) * n + j) for j in range(n)]
    m.add(co, faces, "coral", clean=True)


# ---- symbols of the interface
@thing("stickers/trophy")
def _(m):
    m.lathe([(0.30, 0.42), (0.40, 0.50), (0.42, 0.46), (0.38, 0.14), (0.22, -0.08), (0.08, -0.16), (0.07, -0.3), (0, -0.3)], "sun")
    m.lathe([(0, 0.36), (0.36, 0.44)], "orange", clean=True)
    for s in (1, -1):
        m.tube([(s * 0.38, 0, 0.38), (s * 0.58, 0, 0.36), (s * 0.56, 0, 0.14), (s * 0.32, 0, 0.02)], 0.05, "sun")
    m.lathe([(0, -0.28), (0.2, -0.28), (0.28, -0.36), (0.3, -0.5), (0, -0.5)], "coral")
    m.slab(star(0.17, 0.54), 0.06, "chalk", at=(0, -0.37, 0.18), bevel=0.02)


@thing("stickers/crown")
def _(m):
    crown(m)


# The crowns of team mates and enemies on the mini map. They also differ in shape, for players who can't tell their colours apart.
@thing("stickers/crown_blue")
def _(m):
    crown(m, outside="#2B9DF4", inside="blue", pearls=("chalk", "chalk"))


@thing("stickers/crown_red")
def _(m):
    crown(m, outside="#FF5A40", inside="berry", pearls=None)


@thing("stickers/bolt")
def _(m):
    m.slab([(x * 0.95, z * 0.95) for x, z in BOLT], 0.17, "sun", bevel=0.04)


@thing("stickers/lock")
def _(m):
    m.tube([(-0.24, 0, 0.04), (-0.24, 0, 0.3), (0, 0, 0.52), (0.24, 0, 0.3), (0.24, 0, 0.04)], 0.07, "steel")
    m.box((0, 0, -0.2), (0.84, 0.36, 0.62), "sun", bevel=0.09)
    m.blob((0, -0.19, -0.14), (0.075, 0.02, 0.075), "ink", finish=PLAIN)
    m.box((0, -0.19, -0.25), (0.065, 0.03, 0.17), "ink", bevel=0.01, finish=PLAIN)


@thing("stickers/clock")
def _(m):
    m.disc(0.46, 0.24, "coral")
    m.disc(0.36, 0.28, "chalk")
    for s in (1, -1):
        m.blob((s * 0.26, 0, 0.46), (0.15, 0.12, 0.11), "sun", rot=(0, s * 32, 0))
        m.tube([(s * 0.26, 0, -0.36), (s * 0.36, 0, -0.54)], 0.055, "coral", steps=1)
    m.tube([(0, -0.16, 0), (0, -0.16, 0.24)], 0.032, "ink", steps=1, finish=PLAIN)
    m.tube([(0, -0.16, 0), (0.16, -0.16, -0.03)], 0.032, "ink", steps=1, finish=PLAIN)
    m.tube([(-0.05, 0, 0.5), (0, 0, 0.58), (0.05, 0, 0.5)], 0.03, "bark")


@thing("stickers/mail")
def _(m):
    m.box((0, 0, 0), (1.06, 0.12, 0.72), "chalk", bevel=0.03)
    m.add([(-0.50, -0.075, 0.34), (0.50, -0.075, 0.34), (0, -0.11, -0.08)], [(0, 2, 1)], "#F3DFB6", clean=True)
    for s in (1, -1):
        m.tube([(s * 0.5, -0.07, 0.33), (0, -0.1, -0.08)], 0.014, "#D8B77C", steps=1, finish=PLAIN)
    m.slab(heart_shape(0.13), 0.06, "coral", at=(0, -0.13, -0.04), bevel=0.02)


@thing("stickers/spray")
def _(m):
    m.lathe([(0, 0.18), (0.15, 0.18), (0.25, 0.1), (0.26, -0.46), (0.22, -0.5), (0, -0.5)], "chalk", at=(-0.12, 0, 0))
    m.lathe([(0.262, 0.02), (0.275, 0.0), (0.275, -0.32), (0.262, -0.34)], "mint", at=(-0.12, 0, 0))
    m.lathe([(0, 0.38), (0.11, 0.37), (0.12, 0.33), (0.12, 0.18), (0, 0.18)], "coral", at=(-0.12, 0, 0))
    m.slab(star(0.14, 0.54), 0.04, "pink", at=(-0.12, -0.285, -0.17), bevel=0.012)
    for x, z, r, c in (
        (0.14, 0.3, 0.06, "pink"),
        (0.28, 0.36, 0.09, "sky"),
        (0.3, 0.2, 0.07, "sun"),
        (0.46, 0.44, 0.11, "pink"),
        (0.48, 0.24, 0.09, "mint"),
    ):
        m.blob((x, 0, z), (r, r, r), c, seg=16, rings=11)


# ---- traces that tricks leave on the floor
@thing("extra/butter")
def _(m):
    edge = [
        ((0.62 + 0.07 * sin(5 * a) + 0.04 * cos(3 * a)) * cos(a), (0.5 + 0.06 * sin(5 * a)) * sin(a)) for a in (2 * pi * i / 60 for i in range(60))
    ]
    co = [(0, 0, 0.05)] + [(x * 0.93, y * 0.93, 0.05) for x, y in edge] + [(x, y, 0) for x, y in edge]
    m.add(
        co,
        [(0, 1 + j, 1 + (j + 1) % 60) for j in range(60)] + [(1 + j, 61 + j, 61 + (j + 1) % 60, 1 + (j + 1) % 60) for j in range(60)],
        "#FFD95A",
        clean=True,
    )


# ---- kits: things that are screwed, glued or stuffed into a weapon
@thing("weaponKit/8000")  # grip tape
def _(m):
    m.lathe([(0.24, 0.17), (0.46, 0.17), (0.48, 0.14), (0.48, -0.14), (0.46, -0.17), (0.24, -0.17), (0.22, 0), (0.24, 0.17)], "coral", rot=(70, 0, 0))
    m.lathe([(0.17, 0.175), (0.27, 0.175), (0.27, -0.175), (0.17, -0.175), (0.17, 0.175)], "chalk", rot=(70, 0, 0))
    m.box((0.34, -0.08, -0.42), (0.56, 0.3, 0.035), "coral", bevel=0.01, rot=(-20, 10, 0))


@thing("weaponKit/8001")  # rubber band
def _(m):
    for k, (r, c) in enumerate(((0.44, "leaf"), (0.40, "orange"), (0.42, "sky"))):
        t = radians(25 - 50 * k)
        loop = [(r * cos(a), -0.07 * k + 0.06 * sin(2 * a), (r * 0.62 * sin(a)) * (1 + 0.2 * cos(a))) for a in (2 * pi * i / 30 for i in range(31))]
        m.tube([(x * cos(t) - z * sin(t), y, x * sin(t) + z * cos(t)) for x, y, z in loop], 0.05, c, steps=1)


def paint_tin(m, color, drips):
    m.lathe([(0, 0.22), (0.33, 0.22), (0.36, 0.25), (0.38, 0.22), (0.36, 0.18), (0.36, -0.4), (0.38, -0.44), (0, -0.44)], "steel")
    m.lathe([(0, 0.29), (0.2, 0.29), (0.35, 0.26), (0.37, 0.16), (0, 0.16)], color)
    for x, n in drips:
        y = -((0.37**2 - x * x) ** 0.5)
        m.tube([(x, y, 0.2), (x, y - 0.02, 0.2 - n)], (0.06, 0.075), color, steps=2)
    m.tube([(-0.37, 0, 0.14), (-0.36, 0.1, 0.46), (0, 0.14, 0.58), (0.36, 0.1, 0.46), (0.37, 0, 0.14)], 0.022, "slate")


@thing("weaponKit/8002")  # puffy paint
def _(m):
    paint_tin(m, "pink", ((-0.18, 0.2), (0.02, 0.34), (0.2, 0.14)))
    for x, z, r in ((0.0, 0.34, 0.17), (-0.18, 0.31, 0.12), (0.18, 0.31, 0.12)):
        m.blob((x, -0.05, z), (r, r, r * 0.85), "pink")


@thing("weaponKit/8003")  # spare shot
def _(m):
    for x, y, t, c in ((-0.17, 0.05, 14, "sky"), (0.17, -0.05, -14, "coral")):
        m.lathe([(0, 0.50), (0.07, 0.47), (0.15, 0.32), (0.18, 0.12), (0.18, 0.06), (0, 0.05)], c, at=(x, y, 0), rot=(0, t, 0))
        m.lathe([(0, 0.08), (0.165, 0.08), (0.165, -0.36), (0.2, -0.38), (0.2, -0.45), (0, -0.45)], "sun", at=(x, y, 0), rot=(0, t, 0))


@thing("weaponKit/8004")  # fresh batteries
def _(m):
    for x, t, c in ((-0.2, 10, "leaf"), (0.2, -10, "moss")):
        m.lathe([(0, 0.52), (0.07, 0.52), (0.07, 0.44), (0.18, 0.44), (0.2, 0.4), (0.2, 0.12), (0, 0.12)], "sun", at=(x, 0, 0), rot=(0, t, 0))
        m.lathe([(0, 0.14), (0.2, 0.14), (0.2, -0.44), (0.17, -0.48), (0, -0.48)], c, at=(x, 0, 0), rot=(0, t, 0))
    m.slab([(x * 0.5, z * 0.5) for x, z in BOLT], 0.06, "chalk", at=(0, -0.23, -0.14), bevel=0.015)


@thing("weaponKit/8005")  # heavy head
def _(m):
    m.lathe([(0, 0.24), (0.24, 0.24), (0.30, 0.16), (0.46, -0.34), (0.44, -0.42), (0, -0.42)], "slate")
    m.tube([(-0.17, 0, 0.2), (-0.2, 0, 0.42), (0, 0, 0.54), (0.2, 0, 0.42), (0.17, 0, 0.2)], 0.055, "slate")
    m.slab([(x * 0.32, z * 0.32) for x, z in [(a, -b) for a, b in ARROW]], 0.06, "sun", at=(0, -0.41, -0.13), bevel=0.015, rot=(-18, 0, 0))


@thing("weaponKit/8006")  # long handle
def _(m):
    d = dict(rot=(0, 40, 0))
    m.lathe([(0, 0.62), (0.06, 0.6), (0.085, 0.54), (0.085, -0.1), (0, -0.1)], "wood", **d)
    m.stripes((0.1, -0.08), (0.1, -0.6), 6, ("coral", "chalk"), **d)
    m.lathe([(0.1, -0.58), (0.13, -0.6), (0.12, -0.68), (0, -0.7)], "coral", **d)
    for s in (1, -1):
        m.slab(
            [(x * 0.2, z * 0.2) for x, z in ARROW],
            0.06,
            "leaf",
            at=(0.24 - 0.02 * s + 0.12 * s, -0.12, -0.18 + 0.16 * s),
            rot=(0, 40 + (0 if s > 0 else 180), 0),
            bevel=0.015,
        )


@thing("weaponKit/8007")  # slick paint
def _(m):
    paint_tin(m, "mint", ((-0.2, 0.14), (0.0, 0.42), (0.21, 0.24)))
    for z in (-0.1, -0.24):
        m.box((0.36, -0.28, z), (0.34, 0.03, 0.05), "chalk", bevel=0.012)


@thing("weaponKit/8008")  # wide ring
def _(m):
    m.tube([(0.36 * cos(a), 0, 0.14 + 0.36 * sin(a)) for a in (2 * pi * i / 36 for i in range(37))], 0.065, "sun", steps=1)
    m.tube([(0, 0, -0.24), (0, 0, -0.6)], (0.06, 0.075), "coral", steps=1)
    m.blob((0.02, -0.06, 0.16), (0.24, 0.2, 0.24), "#CFF5FF")
    m.blob((-0.06, -0.24, 0.24), (0.05, 0.03, 0.04), "chalk", finish=GLOW)


@thing("weaponKit/8009")  # extra suction
def _(m):
    m.lathe([(0, 0.12), (0.11, 0.12), (0.17, 0.04), (0.40, -0.16), (0.46, -0.34), (0.42, -0.36), (0, -0.2)], "coral")
    m.lathe([(0, 0.56), (0.07, 0.55), (0.08, 0.5), (0.07, 0.1), (0, 0.1)], "wood")
    for s in (1, -1):
        m.tube([(s * 0.5, -0.1, -0.12), (s * 0.56, -0.1, -0.28), (s * 0.5, -0.1, -0.44)], 0.03, "sky")


def coil(m, r, low, high, turns, wire, color):
    n = turns * 14
    m.tube([(r * cos(2 * pi * i / 14), r * sin(2 * pi * i / 14), low + (high - low) * i / n) for i in range(n + 1)], wire, color, steps=1)


@thing("weaponKit/8010")  # stronger spring
def _(m):
    coil(m, 0.28, -0.42, 0.42, 5, 0.065, "steel")
    for z in (-0.46, 0.46):
        m.lathe([(0, 0.05), (0.36, 0.05), (0.39, 0), (0.36, -0.05), (0, -0.05)], "coral", at=(0, 0, z))


@thing("weaponKit/8011")  # thick lid
def _(m):
    for k, c in ((0, "slate"), (1, "steel")):
        m.lathe([(0, 0.2), (0.22, 0.18), (0.42, 0.09), (0.5, 0), (0.5, -0.06), (0, -0.06)], c, at=(0, 0.08 - k * 0.12, 0), rot=(90, 0, 0))
    m.blob((0, -0.32, 0), (0.12, 0.1, 0.12), "coral")


@thing("weaponKit/8012")  # double cardboard
def _(m):
    for k in range(3):
        m.box((0.05 * k - 0.05, -0.12 * k + 0.1, 0.06 * k - 0.06), (0.84, 0.06, 0.7), ("#C48A4E", "#E2B57A", "#D79F60")[k], bevel=0.02)
    m.slab(star(0.2, 0.5), 0.03, "coral", at=(0.05, -0.18, 0.06), bevel=0.01)


@thing("weaponKit/8013")  # turbo fan
def _(m):
    for i in range(4):
        a = pi / 2 * i + 0.4
        m.blob((0.26 * cos(a), 0, 0.26 * sin(a)), (0.24, 0.045, 0.14), ("sky", "coral", "sky", "coral")[i], rot=(28 * (1), -math.degrees(a), 0))
    m.tube([(0.5 * cos(a), 0.04, 0.5 * sin(a)) for a in (2 * pi * i / 36 for i in range(37))], 0.045, "chalk", steps=1)
    m.blob((0, -0.05, 0), (0.11, 0.1, 0.11), "sun")


@thing("weaponKit/8014")  # vitamin juice
def _(m):
    m.lathe([(0, 0.34), (0.13, 0.34), (0.14, 0.28), (0.3, 0.12), (0.33, 0.02), (0.33, -0.42), (0.28, -0.48), (0, -0.48)], "orange")
    m.lathe([(0, 0.52), (0.15, 0.51), (0.17, 0.48), (0.17, 0.35), (0, 0.34)], "leaf")
    m.lathe([(0.335, -0.02), (0.35, -0.04), (0.35, -0.34), (0.335, -0.36)], "chalk")
    m.slab(heart_shape(0.13), 0.05, "coral", at=(0, -0.355, -0.19), bevel=0.012)


@thing("weaponKit/8015")  # long string
def _(m):
    for z in (0.36, -0.36):
        m.lathe([(0, 0.06), (0.34, 0.06), (0.37, 0), (0.34, -0.06), (0, -0.06)], "wood", at=(0, 0, z))
    for i in range(9):
        m.tube(
            [(0.26 * cos(a), 0.26 * sin(a), -0.27 + i * 0.067 + 0.02 * a / 6) for a in (2 * pi * j / 20 for j in range(21))],
            0.042,
            "chalk" if i % 2 else "cream",
            steps=1,
        )
    m.tube([(0.25, -0.1, 0.1), (0.42, -0.2, -0.05), (0.36, -0.24, -0.3), (0.52, -0.24, -0.46)], 0.032, "chalk")


@thing("weaponKit/8016")  # tough bubble
def _(m):
    m.blob((0, 0.05, 0), (0.48, 0.3, 0.48), "#BFEFFF")
    m.tube([(0.48 * cos(a), 0.0, 0.48 * sin(a)) for a in (2 * pi * i / 36 for i in range(37))], 0.04, "#8B9CF0", steps=1)
    m.tube([(-0.30, -0.22, 0.12), (-0.23, -0.22, 0.25), (-0.1, -0.22, 0.32)], (0.03, 0.045, 0.03), "chalk", finish=GLOW)
    m.slab([(0, 0.26), (0.22, 0.18), (0.2, -0.08), (0, -0.26), (-0.2, -0.08), (-0.22, 0.18)], 0.08, "sky", at=(0.04, -0.3, -0.04), bevel=0.025)
    m.slab(star(0.11, 0.5), 0.04, "chalk", at=(0.04, -0.35, -0.03), bevel=0.01)


@thing("weaponKit/8017")  # ringing ears
def _(m):
    m.lathe([(0, 0.36), (0.12, 0.34), (0.23, 0.22), (0.28, -0.06), (0.4, -0.24), (0.4, -0.3), (0, -0.22)], "sun")
    m.blob((0, -0.05, -0.32), (0.09, 0.09, 0.09), "bark")
    m.tube([(-0.07, 0, 0.34), (0, 0, 0.48), (0.07, 0, 0.34)], 0.03, "orange")
    for s in (1, -1):
        for r in (0.16, 0.28):
            m.tube([(s * (0.28 + r * cos(a)), -0.1, 0.1 + r * sin(a)) for a in (-0.6, -0.2, 0.2, 0.6)], 0.03, "coral")


@thing("weaponKit/8018")  # feather
def _(m):
    quill = [(-0.42, 0, -0.5), (-0.1, -0.02, -0.12), (0.36, 0, 0.5)]
    n = 14
    for s, c in ((1, "sky"), (-1, "#8AD2FF")):
        for i in range(n):
            t = 0.18 + 0.8 * i / n
            x, z = -0.34 + 0.72 * t, -0.40 + 0.92 * t
            w = 0.24 * sin(pi * min(1, t * 0.92 + 0.1)) ** 0.7 + 0.03
            m.tube([(x, 0.01, z), (x + s * w * 0.75 + 0.04, 0, z - s * w * 0.55 + 0.12)], (0.06, 0.035), c, steps=2, flat=0.5)
    m.tube(quill, (0.03, 0.03, 0.015), "chalk")


@thing("weaponKit/8019")  # angry stickers
def _(m):
    for x, y, z, t, c in ((0.2, 0.08, 0.16, -14, "sun"), (-0.12, -0.04, -0.08, 10, "coral")):
        m.disc(0.36, 0.05, "chalk", at=(x, y, z))
        face = m.disc(0.31, 0.07, c, at=(x, y - 0.01, z))
        for s in (1, -1):
            m.sticker(face, oval(0.05, 0.06), "ink", at=(x + s * 0.1, z + 0.02))
            m.stroke(face, [(x + s * 0.2, z + 0.17), (x + s * 0.04, z + 0.1)], 0.045, "ink")
        m.stroke(face, [(x - 0.1, z - 0.17), (x, z - 0.11), (x + 0.1, z - 0.17)], 0.04, "ink")


@thing("weaponKit/8020")  # long-distance slipper: with wings
def _(m):
    sole = [(0.17 * (1 + 0.18 * sin(a)) * cos(a), 0.42 * sin(a)) for a in (2 * pi * i / 30 for i in range(30))]
    m.slab(sole, 0.1, "sky", bevel=0.035, rot=(0, 24, 0))
    m.slab([(x * 0.9, z * 0.93) for x, z in sole], 0.05, "pink", bevel=0.02, at=(0, -0.05, 0), rot=(0, 24, 0))
    m.tube([(-0.12, -0.08, 0.08), (0.04, -0.17, 0.15), (0.2, -0.08, 0.0)], 0.045, "coral")
    for s in (1, -1):
        for k in range(3):
            m.blob((s * (0.34 + 0.03 * k), 0.05, 0.10 - 0.11 * k), (0.22 - 0.045 * k, 0.05, 0.07), "chalk", rot=(0, -s * (28 - 16 * k), 0))


@thing("weaponKit/8021")  # fourth slap: four hands
def _(m):
    for k, (x, z, t, c) in enumerate(((-0.3, -0.12, -34, "sky"), (-0.1, 0.02, -12, "mint"), (0.12, 0.02, 12, "sun"), (0.32, -0.12, 34, "coral"))):
        a = radians(t)
        m.blob((x, -0.05 * k, z), (0.17, 0.07, 0.19), c, rot=(0, t, 0))
        for f in (-0.11, -0.035, 0.04, 0.115):
            m.tube(
                [
                    (x + f * cos(a) + 0.1 * sin(a), -0.05 * k, z - f * sin(a) + 0.1 * cos(a)),
                    (x + 1.25 * f * cos(a) + 0.33 * sin(a), -0.05 * k, z - 1.25 * f * sin(a) + 0.33 * cos(a)),
                ],
                0.043,
                c,
                steps=1,
            )


@thing("weaponKit/8022")  # popcorn bomb
def _(m):
    m.blob((0, 0, -0.16), (0.38, 0.38, 0.36), "navy")
    rnd = random.Random(5)
    for i in range(16):
        a, r = 2.4 * i, 0.075 * i**0.5
        p = (r * cos(a) * 1.15, r * sin(a) - 0.05, 0.34 - r * 0.55)
        for k in range(3):
            m.blob(
                (p[0] + rnd.uniform(-0.05, 0.05), p[1] + rnd.uniform(-0.05, 0.05), p[2] + rnd.uniform(-0.04, 0.05)),
                (0.07, 0.07, 0.065),
                ("chalk", "#FFE9A8", "chalk")[k],
                seg=10,
                rings=7,
            )
    for s in (1, -1):
        m.box((s * 0.15, -0.375, -0.05), (0.17, 0.05, 0.05), "coral", bevel=0.015, rot=(0, s * -24 + 0, 0), finish=PLAIN)
        m.blob((s * 0.13, -0.345, -0.15), (0.065, 0.03, 0.075), "chalk", finish=PLAIN)
        m.blob((s * 0.11, -0.372, -0.15), (0.03, 0.02, 0.04), "ink", finish=PLAIN, seg=12, rings=8)


@thing("weaponKit/8023")  # last word: a lid that bursts
def _(m):
    m.slab(star(0.56, 0.68, 10), 0.06, "coral", at=(0, 0.14, 0), bevel=0.02)
    m.slab(star(0.44, 0.7, 10, 72), 0.06, "sun", at=(0, 0.08, 0), bevel=0.02)
    m.lathe([(0, 0.14), (0.16, 0.12), (0.28, 0.05), (0.31, 0), (0.31, -0.05), (0, -0.05)], "steel", rot=(90, 0, 0))
    m.box((0, -0.17, 0.06), (0.085, 0.07, 0.22), "ink", bevel=0.025, taper=0.25)
    m.blob((0, -0.17, -0.12), (0.05, 0.04, 0.05), "ink")


# ---- ranks: a cog for each grade, with the key (first rank) or the spring (second rank) that winds it up
GRADES = (
    ("#B9BED2", "#8D93AE"),
    ("#E59A62", "#B9683A"),
    ("#EDF2FF", "#A9B6DC"),
    ("#FFD04A", "#E79A1C"),
    ("#FF6E8E", "#C92B58"),
    ("#A98BFF", "#6E47DB"),
)


def cog(m, grade):
    light, dark = GRADES[grade]
    teeth = 12
    shape = []
    for i in range(teeth):
        for d, r in ((-0.32, 0.44), (-0.2, 0.53), (0.2, 0.53), (0.32, 0.44)):
            a = 2 * pi * (i + d) / teeth
            shape.append((r * cos(a), r * sin(a)))
    m.slab(shape, 0.14, dark, bevel=0.025)
    m.disc(0.39, 0.17, light, at=(0, -0.03, 0))


def key(m, color, at=(0, -0.16, 0), s=1.0, turn=0):
    a = radians(turn)
    put = lambda x, z: (at[0] + s * (x * cos(a) + z * sin(a)), at[1], at[2] + s * (z * cos(a) - x * sin(a)))
    for side in (1, -1):
        m.tube([put(side * (0.11 + 0.085 * cos(t)), 0.12 + 0.1 * sin(t)) for t in (2 * pi * i / 16 for i in range(17))], 0.038 * s, color, steps=1)
    m.tube([put(0, 0.13), put(0, -0.24)], 0.045 * s, color, steps=1)
    m.tube([put(-0.02, -0.22), put(0.11, -0.22)], 0.035 * s, color, steps=1)


def spring(m, color, at=(0, -0.16, 0), s=1.0):
    points = [
        (at[0] + s * 0.16 * sin(t), at[1] - 0.04 * cos(t), at[2] + s * (-0.22 + 0.44 * i / 48)) for i, t in ((i, 2 * pi * i / 12) for i in range(49))
    ]
    m.tube(points, 0.036 * s, color, steps=1)


@thing(*(f"rank/grade_{g}" for g in range(1, 7)))
def _(m, grade):
    cog(m, grade)
    if grade == 5:
        for i in range(6):
            a = 2 * pi * i / 6
            m.blob((0.3 * cos(a), -0.12, 0.3 * sin(a)), (0.03, 0.02, 0.03), "chalk", finish=GLOW, seg=10, rings=7)
    m.slab(star(0.26, 0.54), 0.1, ("chalk", "chalk", "sun", "chalk", "chalk", "sun")[grade], at=(0, -0.13, 0), bevel=0.03)


@thing(*(f"rank/rank_{r}" for r in range(1, 13)))
def _(m, rank):
    cog(m, rank // 2)
    color = ("slate", "bark", "slate", "#A3600E", "chalk", "sun")[rank // 2]
    (spring if rank % 2 else key)(m, color)


@thing("rank/rank_1_1", "rank/rank_1_2", "rank/rank_2_1", "rank/rank_2_2")
def _(m, i):
    (spring if i % 2 else key)(m, ("orange", "sun")[i // 2], at=(0, 0, 0), s=2)


# ---- emotions: a soft ball that can show any mood
def brow(m, head, inner, outer, width=0.06):
    for s in (1, -1):
        m.stroke(head, [(s * 0.27, outer), (s * 0.17, (inner + outer) / 2 + 0.015), (s * 0.07, inner)], width, "ink", lift=0.016)


def look(m, head, kind):
    for s in (1, -1):
        x, z = s * 0.165, 0.07
        if kind == "open":
            m.sticker(head, oval(0.075, 0.105, 22), "ink", at=(x, z), lift=0.014)
            m.sticker(head, oval(0.028, 0.034, 12), "chalk", at=(x - 0.02, z + 0.045), lift=0.024, rows=1)
        elif kind == "happy":  # arches
            m.stroke(head, [(x + a, z - 0.03 + b) for a, b in arc(0.085, 0.08)], 0.05, "ink", lift=0.014)
        elif kind == "shut":
            m.stroke(head, [(x + a, z + b) for a, b in arc(0.085, -0.06)], 0.05, "ink", lift=0.014)
        elif kind == "squeeze":  # > <
            m.stroke(head, [(x + s * 0.08, z + 0.08), (x - s * 0.05, z), (x + s * 0.08, z - 0.08)], 0.05, "ink", lift=0.014)
        elif kind == "dizzy":  # spirals
            m.stroke(head, [(x + 0.011 * t * cos(t), z + 0.011 * t * sin(t)) for t in (0.7 * i for i in range(14))], 0.027, "ink", lift=0.014)
        elif kind == "wide":
            m.sticker(head, oval(0.11, 0.13, 24), "chalk", at=(x, z), lift=0.012)
            m.sticker(head, oval(0.045, 0.052, 16), "ink", at=(x, z), lift=0.022, rows=1)
        elif kind == "wink":
            look_one = [(x + a, z - 0.03 + b) for a, b in arc(0.085, 0.08)]
            if s > 0:
                m.stroke(head, look_one, 0.05, "ink", lift=0.014)
            else:
                m.sticker(head, oval(0.075, 0.105, 22), "ink", at=(x, z), lift=0.014)
                m.sticker(head, oval(0.028, 0.034, 12), "chalk", at=(x - 0.02, z + 0.045), lift=0.024, rows=1)
        elif kind == "side":
            m.sticker(head, oval(0.09, 0.06, 22), "chalk", at=(x, z), lift=0.012)
            m.sticker(head, oval(0.04, 0.05, 14), "ink", at=(x + 0.045, z), lift=0.022, rows=1)
            m.stroke(head, [(x - 0.1, z + 0.055), (x + 0.1, z + 0.055)], 0.045, "ink", lift=0.024)


def mouth(m, head, kind):
    z = -0.13
    if kind in ("grin", "laugh"):
        w, h = (0.13, 0.13) if kind == "grin" else (0.21, 0.22)
        m.sticker(head, grin(w, h, 18), "#7A2338", at=(0, z), lift=0.014)
        m.sticker(head, [(x * 0.62, y * 0.42 - h * 0.52) for x, y in oval(w, h, 16)], "coral", at=(0, z), lift=0.022, rows=1)
    elif kind == "smile":
        m.stroke(head, [(x, z + y) for x, y in arc(0.12, -0.07)], 0.042, "ink", lift=0.014)
    elif kind == "frown":
        m.stroke(head, [(x, z - 0.07 + y) for x, y in arc(0.12, 0.07)], 0.045, "ink", lift=0.014)
    elif kind == "o":
        m.sticker(head, oval(0.075, 0.1, 20), "#7A2338", at=(0, z - 0.05), lift=0.014)
    elif kind == "cry":
        m.sticker(head, [(x, -y) for x, y in grin(0.15, 0.15, 18)], "#7A2338", at=(0, z - 0.14), lift=0.014)
    elif kind == "wave":
        m.stroke(head, [(-0.15 + 0.05 * i, z - 0.02 + 0.03 * (-1) ** i) for i in range(7)], 0.038, "ink", lift=0.014)
    elif kind == "teeth":
        m.sticker(head, rounded(0.17, 0.07, 0.05, 6), "ink", at=(0, z - 0.04), lift=0.014)
        for i in (-1.5, -0.5, 0.5, 1.5):
            m.sticker(head, rounded(0.034, 0.045, 0.012, 3), "chalk", at=(i * 0.077, z - 0.04), lift=0.024, rows=1)
    elif kind == "tongue":
        mouth(m, head, "smile")
        m.sticker(head, [(x, y - 0.04) for x, y in oval(0.06, 0.085, 16)], "coral", at=(0.05, z - 0.07), lift=0.02)
    elif kind == "smirk":
        m.stroke(head, [(-0.08, z - 0.04), (0.02, z - 0.045), (0.13, z + 0.03)], 0.045, "ink", lift=0.014)


def hand(m, x, z, color, fist=False, y=-0.34, s=1.0):
    m.blob((x, y, z), (0.12 * s, 0.1 * s, 0.12 * s), color)
    if not fist:
        for a in (-40, -8, 24):
            a = radians(a)
            m.tube([(x + 0.07 * s * sin(a), y, z + 0.07 * s * cos(a)), (x + 0.19 * s * sin(a), y, z + 0.19 * s * cos(a))], 0.042 * s, color, steps=1)


def tear(m, x, y, z, r=0.06, color="sky"):
    m.blob(
        (x, y, z),
        (r, r, r),
        color,
        shape=lambda p: Vector((p.x * (1 - max(p.z, 0) * 0.8 / r), p.y * (1 - max(p.z, 0) * 0.8 / r), p.z * (1.8 if p.z > 0 else 1))),
    )


def text(m, letters, at, s, color):
    """Text with few bold strokes. Only for pictures that need a letter."""
    shapes = {
        "z": [(-1, 1), (1, 1), (-1, -1), (1, -1)],
        "!": [(0, 1.2), (0, -0.3)],
        "?": [(-0.8, 0.7), (-0.4, 1.2), (0.5, 1.1), (0.6, 0.4), (0, 0), (0, -0.4)],
    }
    for i, c in enumerate(letters):
        k = s * (1 - 0.25 * i)
        x, z = at[0] + i * s * 1.9, at[2] + i * s * 1.7 * (c == "z")
        m.tube([(x + a * k * 0.7, at[1], z + b * k * 0.8) for a, b in shapes[c]], k * 0.3, color, steps=1)
        if c in "!?":
            m.blob((x, at[1], z - k * 1.0), (k * 0.32,) * 3, color)


SUNNY, ROSY, WATERY, GREENISH = "#FFD04A", "#FF7A66", "#8CCBFF", "#B7E07A"
# name: colour, eyes, mouth, brows (inner and outer height), extras
# fmt: off
FACES = {
    "1000": (SUNNY, "open", "grin", None, lambda m, h: hand(m, 0.5, 0.22, SUNNY)),
    "1001": (SUNNY, "happy", "laugh", None, lambda m, h: [tear(m, s * 0.42, -0.26, 0.04, 0.055) for s in (1, -1)]),
    "1002": (ROSY, "squeeze", "o", None, lambda m, h: [m.slab(star(0.15, 0.5), 0.05, "sun", at=(0.34, -0.28, 0.34), bevel=0.015)]),
    "1003": (SUNNY, "shut", "wave", (0.27, 0.2), lambda m, h: [hand(m, s * 0.08, -0.42, SUNNY, y=-0.4, s=0.85) for s in (1, -1)]),
    "1004": (SUNNY, "happy", "smile", None, lambda m, h: m.slab(heart_shape(0.17), 0.09, "coral", at=(0, -0.46, -0.36), bevel=0.03)),
    "1005": (SUNNY, "wink", "grin", None, lambda m, h: [m.slab(star(0.26, 0.55, 8), 0.05, "coral", at=(0.38, -0.3, -0.26), bevel=0.02), hand(m, 0.38, -0.26, SUNNY, True, -0.4)]),
    "1006": (ROSY, "open", "teeth", (0.16, 0.29), lambda m, h: [m.blob((s * 0.4, 0, 0.42), (0.09, 0.08, 0.08), "chalk") for s in (1, -1)]),
    "1007": (WATERY, "shut", "cry", (0.29, 0.2), lambda m, h: [m.tube([(s * 0.2, -0.44, 0.0), (s * 0.3, -0.42, -0.16), (s * 0.36, -0.34, -0.4)], (0.05, 0.07, 0.09), "sky") for s in (1, -1)]),
    "1008": (SUNNY, None, "grin", None, lambda m, h: [m.slab(heart_shape(0.14), 0.06, "berry", at=(s * 0.17, -0.44, 0.11), bevel=0.02) for s in (1, -1)]),
    "1010": (WATERY, "shut", "o", None, lambda m, h: text(m, "zz", (0.24, -0.25, 0.36), 0.11, "chalk")),
    "1011": (GREENISH, "dizzy", "wave", None, lambda m, h: [m.slab(star(0.09, 0.5), 0.04, "sun", at=(0.42 * cos(a), -0.05 - 0.25 * sin(a) * (a > 3), 0.47 + 0.05 * sin(a)), bevel=0.012) for a in (0.3, 1.6, 2.9, 4.2, 5.4)]),
    "1012": ("#C9A6FF", "side", "smirk", None, lambda m, h: hand(m, -0.14, -0.32, "#C9A6FF", y=-0.42, s=0.8)),
    "1013": (SUNNY, "wide", "tongue", None, lambda m, h: [m.tube([(0.42, -0.34, -0.36), (0.42, -0.34, 0.2)], 0.035, "steel", steps=1), m.blob((0.42, -0.34, 0.24), (0.09, 0.04, 0.12), "steel"), tear(m, -0.12, -0.44, -0.28, 0.04)]),
    "1014": (SUNNY, "wide", "teeth", (0.3, 0.24), lambda m, h: [tear(m, 0.4, -0.22, 0.26, 0.085), tear(m, -0.42, -0.2, 0.12, 0.06)]),
    "1015": (SUNNY, "open", "laugh", (0.25, 0.29), lambda m, h: [hand(m, -0.46, -0.02, SUNNY), hand(m, 0.46, -0.02, SUNNY)]),
    "1016": (WATERY, "wide", "laugh", (0.31, 0.24), lambda m, h: [m.tube([(0.5, 0.1, z), (0.76 - abs(z) * 0.3, 0.1, z)], 0.035, "chalk", steps=1) for z in (-0.2, 0.0, 0.2)]),
    "1017": (SUNNY, "side", "o", (0.25, 0.25), lambda m, h: [hand(m, s * 0.42, -0.2, SUNNY, y=-0.32) for s in (1, -1)]),
    "1018": (ROSY, "wide", "wave", (0.3, 0.24), lambda m, h: text(m, "!", (0.42, -0.2, 0.36), 0.16, "coral")),
    "1019": (SUNNY, "open", None, None, lambda m, h: [m.blob((0, -0.5, -0.13), (0.2, 0.13, 0.055), "orange"), m.blob((0, -0.47, -0.22), (0.15, 0.1, 0.045), "#F27A1A"), m.tube([(0, 0, 0.44), (0.05, -0.03, 0.6), (0.15, -0.05, 0.6)], (0.05, 0.045, 0.03), SUNNY)]),
    "1020": (SUNNY, "happy", "smile", None, lambda m, h: crown(m, 0.54, 0.66)),
    "1021": ("#4A5490", "open", "frown", (0.15, 0.28), lambda m, h: [m.lathe([(0, 0.56), (0.13, 0.55), (0.14, 0.42), (0, 0.4)], "sun"), m.tube([(0, 0, 0.54), (0.1, 0, 0.66), (0.22, 0, 0.64)], 0.035, "chalk"), m.slab(star(0.12, 0.45, 8), 0.04, "glow", at=(0.26, -0.02, 0.64), finish=GLOW, bevel=0.01)]),
    "1023": (GREENISH, "squeeze", None, None, lambda m, h: [m.sticker(h, oval(0.1, 0.08, 20), "#7A2338", at=(0, -0.16), lift=0.014)] + [m.tube([(0.02, -0.45, -0.16 + k * 0.05 - 0.1), (0.25, -0.5, -0.2 + k * 0.05), (0.56, -0.4, -0.02 + k * 0.06)], 0.03, c) for k, c in enumerate(("grape", "sky", "leaf", "sun", "coral"))]),
    "1024": (SUNNY, "happy", "grin", None, lambda m, h: [hand(m, 0.44, -0.24, SUNNY, True), hand(m, -0.44, -0.24, "#8CCBFF", True)] + [m.slab(star(0.08, 0.5), 0.04, "coral", at=(x, -0.2, z), bevel=0.012) for x, z in ((0.46, 0.3), (-0.46, 0.3), (0, 0.56))]),
}
# fmt: on


def face(m, color, eye, lips, brows, extras):
    head = m.blob((0, 0, 0), (0.48, 0.42, 0.45), color)
    if eye:
        look(m, head, eye)
    if lips:
        mouth(m, head, lips)
    if brows:
        brow(m, head, *brows)
    for s in (1, -1):
        m.sticker(head, oval(0.065, 0.042, 16), "#FF9C8C" if color != ROSY else "#E8493F", at=(s * 0.3, -0.07), lift=0.01)
    extras(m, head)


for name, parts in FACES.items():
    thing(f"emotion/{name}", strength=0.35)(lambda m, parts=parts: face(m, *parts))


@thing("emotion/1009")  # thumbs up
def _(m):
    m.blob((0.02, 0, -0.12), (0.26, 0.2, 0.27), SUNNY, square=3)
    m.tube([(-0.08, 0, 0.02), (-0.1, -0.02, 0.26), (-0.04, -0.02, 0.46)], (0.12, 0.105, 0.095), SUNNY)
    for i in range(4):
        m.tube([(0.0, -0.14, 0.06 - i * 0.125), (0.25, -0.12, 0.06 - i * 0.125)], 0.072, SUNNY, steps=1)
    m.box((-0.34, 0, -0.14), (0.2, 0.36, 0.5), "sky", bevel=0.06)


@thing("emotion/1022")  # rocket
def _(m):
    t = dict(rot=(0, 28, 0))
    m.lathe([(0, 0.56), (0.07, 0.50), (0.2, 0.26), (0.23, 0.0), (0.18, -0.28), (0, -0.3)], lambda p: "coral" if p.z > 0.27 else "chalk", **t)
    a = radians(28)
    for s in (1, -1):
        m.slab(
            [(0, 0.16), (0.18, -0.14), (0.16, -0.28), (0, -0.12)] if s > 0 else [(0, 0.16), (0, -0.12), (-0.16, -0.28), (-0.18, -0.14)],
            0.06,
            "coral",
            at=(s * 0.17 * cos(a) - 0.14 * sin(a), 0, -s * 0.17 * sin(a) - 0.14 * cos(a)),
            bevel=0.015,
            **t,
        )
    m.disc(0.11, 0.08, "sky", at=(0.04, -0.2, 0.08), rim="sun")
    for d, r, c in ((0.36, 0.14, "orange"), (0.42, 0.09, "sun")):
        m.blob((-d * sin(a), -0.04, -d * cos(a)), (r, r * 0.8, r * 1.7), c, finish=GLOW, **t)


if __name__ == "__main__":
    wanted = tuple(sys.argv[sys.argv.index("--") + 2 :]) or ("",)
    for name, make in THINGS.items():
        if name.startswith(wanted):
            new_file()
            make()
