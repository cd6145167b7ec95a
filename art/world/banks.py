"""Sandbanks around a map, each with a small story.

When a toy stands at the shore, two thirds of the screen show the sea, so there must be something to see.
The origin of a sandbank is its middle at the height of the water. x and y are the map's x and z, so the match camera faces +y.
The sun never moves, so the shadows are part of the model.
"""
from math import cos, pi, sin
from toykit import *
from mappieces import boat, deck_chair, disc, flowers, gnome, mushroom, palm, parasol, picnic, rock, sand_castle, sign
from weapons import duck

TOP = 0.075  # height of the sand
SUN = Vector((-0.55, 0.42)) / 0.85  # how far the sun of the match moves a shadow for each unit of height
DRY, WET = "#FFE6B4", "#E2BD84"


def outline(radius, inset=0.0, n=36):
    """A nearly round outline. Every sandbank has different bays."""
    k = radius * 7
    return [
        Vector((cos(a), sin(a))) * (radius * (1 + 0.03 * sin(3 * a + k) + 0.02 * sin(5 * a + 2 * k)) - inset)
        for a in (2 * pi * i / n for i in range(n))
    ]


def bank(name, radius):
    """Decorator: the function puts objects on the sand."""

    def register(things):
        @model("Map/bank_" + name, True, reach=0.5, strength=0.6)
        def parts(m):
            rings = [(radius, 0.0, -0.06, WET), (radius, 0.10, 0.035, WET), (radius, 0.14, 0.05, DRY), (radius, 0.30, TOP, DRY)]
            co, colours = [], []
            for r, inset, z, c in rings:
                co += [(*p, z) for p in outline(r, inset)]
                colours += [c] * 36
            faces = [(k + i, k + (i + 1) % 36, k + 36 + (i + 1) % 36, k + 36 + i) for k in (0, 36, 72) for i in range(36)]
            v0 = len(m.co)
            m.add(co, faces + [tuple(range(108, 144))], DRY, finish=PLAIN, clean=True)
            for i, c in enumerate(colours):
                m.rgba[v0 + i] = (*paint(c), PLAIN)
            first = len(m.parts)
            things(m)
            cast(m, m.parts[first:], outline(radius, 0.2, 18))

        return things

    return register


def cast(m, parts, area, top=TOP, ground=DRY):
    """The shadows of the parts, clipped to the ground."""
    dark = Vector(c * k for c, k in zip(paint(ground), (0.46, 0.44, 0.60)))
    for k, (a, b) in enumerate(parts):
        corners = [p.xy - SUN * (p.z - top) for p in m.co[a:b] if p.z > top - 0.01]
        if len(corners) < 3 or max(p.z for p in m.co[a:b]) < top + 0.03:
            continue
        shape = clip(hull(corners), area)
        if len(shape) > 2:
            z = top + 0.002 + 0.00005 * k
            m.add([(*p, z) for p in shape], [tuple(range(len(shape)))], dark, finish=PLAIN, clean=True)


def hull(points):
    """The convex outline in anticlockwise order, without corners that hardly show."""
    points = sorted({(round(p.x, 3), round(p.y, 3)) for p in points})
    sides = []
    for way in (points, points[::-1]):
        line = []
        for p in way:
            while len(line) > 1 and (line[-1] - line[-2]).cross(Vector(p) - line[-2]) <= 0.0015:
                line.pop()
            line.append(Vector(p))
        sides += line[:-1]
    return sides


def clip(shape, area):
    """The intersection of two convex shapes. Both are in anticlockwise order."""
    for a, b in zip(area, area[1:] + area[:1]):
        inside, out = lambda p: (b - a).cross(p - a), []
        for p, q in zip(shape, shape[1:] + shape[:1]):
            u, v = inside(p), inside(q)
            if u >= 0:
                out.append(p)
            if u * v < 0:
                out.append(p.lerp(q, u / (u - v)))
        shape = out
    return shape


# ---- models that are only used here
def crab(m):
    body = m.blob((0, 0, 0.10), (0.15, 0.10, 0.085), "coral", seg=12, rings=7)
    for s in (1, -1):
        m.tube([(s * 0.05, -0.04, 0.15), (s * 0.06, -0.05, 0.25)], 0.016, "coral", seg=5, steps=1)
        m.blob((s * 0.06, -0.055, 0.27), (0.038, 0.038, 0.038), "chalk", seg=8, rings=6)
        m.blob((s * 0.06, -0.088, 0.275), (0.018, 0.012, 0.02), "ink", seg=6, rings=4, finish=PLAIN)
        m.tube([(s * 0.13, -0.02, 0.11), (s * 0.23, -0.05, 0.17)], 0.02, "coral", seg=5, steps=1)
        m.blob((s * 0.26, -0.06, 0.22), (0.055, 0.04, 0.075), "#FF8570", seg=8, rings=6)
        for y in (-0.05, 0.01, 0.07):
            m.tube([(s * 0.10, y, 0.08), (s * 0.20, y * 1.6, 0.09), (s * 0.23, y * 1.8, 0)], 0.014, "coral", seg=4, steps=1)
    m.stroke(body, arc(0.04, -0.012, 5), 0.014, "ink", at=(0, 0.10))


def bucket(m):
    m.lathe([(0.14, 0.24), (0.16, 0.23), (0.11, 0.0), (0, 0)], "sky", seg=12)
    m.lathe([(0, 0.20), (0.135, 0.20)], "#D8B27A", seg=10)
    m.tube([(-0.14, 0, 0.23), (0, 0.05, 0.38), (0.14, 0, 0.23)], 0.012, "chalk", seg=4, steps=3)


def coconut_drink(m):
    m.blob((0, 0, 0.10), (0.11, 0.11, 0.10), "bark", seg=10, rings=7, shape=lambda p: (p.x, p.y, min(p.z, 0.05)))
    m.lathe([(0, 0.155), (0.09, 0.155)], "chalk", seg=10)
    m.tube([(0.02, 0, 0.15), (0.07, 0, 0.32)], 0.012, "berry", seg=4, steps=1)


def towel(m, a="sky", b="chalk"):
    for i in range(6):
        y = -0.55 + i * 0.2
        co = [(x, y + dy, 0.012) for x, dy in ((-0.32, 0), (0.32, 0), (0.32, 0.2), (-0.32, 0.2))]
        m.add(co, [(0, 1, 2, 3)], (a, b)[i % 2], finish=PLAIN, clean=True)


def beach_ball(m):
    m.blob(
        (0, 0, 0.2),
        (0.2, 0.2, 0.2),
        lambda p: ("coral", "chalk", "sky", "chalk", "sun", "chalk")[int((math.atan2(p.y, p.x) / pi + 1) * 2.999)],
        seg=18,
        rings=9,
    )


def sunglasses(m, at, s=1.0):
    for e in (1, -1):
        m.blob((at[0] + e * 0.075 * s, at[1], at[2]), (0.07 * s, 0.025, 0.05 * s), "ink", square=3, seg=10, rings=6)
    m.box(at, (0.1 * s, 0.02, 0.02), "ink", bevel=0.005)


# ---- the stories
@bank("holiday", 1.9)
def holiday(m):
    """A deck chair between a palm and a parasol, with a drink."""
    m.put(palm, (-0.95, 0.75, TOP), 10)
    m.put(parasol, (0.85, 0.30, TOP))
    m.put(deck_chair, (0.35, -0.45, TOP), 20)
    m.put(coconut_drink, (-0.30, -0.75, TOP))


@bank("castle", 1.5)
def castle(m):
    """A crab in front of its sandcastle."""
    m.put(sand_castle, (0.05, 0.30, TOP - 0.02), 0, 1.25)
    m.put(crab, (-0.20, -0.72, TOP), 15, 1.25)
    m.put(bucket, (-0.95, -0.10, TOP))


@bank("angler", 1.3)
def angler(m):
    """A gnome goes fishing, and a fish watches the float."""
    m.put(gnome, (0.25, 0.15, TOP), -35, 1.1)
    for a, b in (((0.10, -0.05, 0.45), (-0.50, -0.50, 0.92)), ((-0.50, -0.50, 0.92), (-0.95, -0.85, 1.10))):
        m.tube([a, b], (0.022, 0.014), "wood", seg=5, steps=1)
    m.tube([(-0.95, -0.85, 1.10), (-1.35, -1.10, 0.03)], 0.007, "chalk", seg=3, steps=1, finish=PLAIN)
    m.blob((-1.35, -1.10, 0.03), (0.06, 0.06, 0.07), "coral", seg=8, rings=6)
    m.put(bucket, (0.75, -0.30, TOP))
    m.put(flowers, (-0.35, 0.70, TOP))
    m.blob((-1.72, -0.95, -0.02), (0.17, 0.08, 0.10), "mint", seg=10, rings=7)  # an onlooker
    m.blob((-1.72, -0.95, 0.08), (0.05, 0.02, 0.07), "#4FC79A", seg=6, rings=5)
    m.blob((-1.63, -1.01, 0.02), (0.02, 0.015, 0.025), "ink", seg=6, rings=4, finish=PLAIN)


@bank("castaway", 1.4)
def castaway(m):
    """The letters SOS made of stones, and a bottle of lemonade."""
    stones = []
    for x, letter in ((-0.72, "s"), (0.0, "o"), (0.72, "s")):
        if letter == "o":
            stones += [(x + 0.20 * cos(a), 0.27 * sin(a)) for a in (2 * pi * i / 9 for i in range(9))]
        else:
            line = [(0.17, 0.24), (0, 0.30), (-0.17, 0.20), (-0.12, 0.06), (0.10, -0.05), (0.17, -0.18), (0, -0.29), (-0.18, -0.22)]
            stones += [(x + u, v) for u, v in line]
    for k, (x, y) in enumerate(stones):
        m.blob((x, y * 1.15 - 0.38, TOP + 0.03), (0.075, 0.075, 0.055), ("slate", "stone")[k % 2], seg=7, rings=4)
    m.put(palm, (-0.35, 0.75, TOP), 0, 0.85)
    m.lathe(
        [(0, 0.44), (0.04, 0.43), (0.04, 0.32), (0.10, 0.24), (0.10, 0.02), (0, 0)], "mint", seg=10, at=(0.75, 0.55, TOP + 0.1), rot=(0, 80, 25)
    )


@bank("treasure", 1.35)
def treasure(m):
    """An open treasure chest, a spade, and an X on the ground."""
    m.box((0.15, 0.30, TOP + 0.20), (0.72, 0.48, 0.44), "wood", bevel=0.04, rot=(0, 0, 12))
    m.blob(
        (0.10, 0.58, TOP + 0.50), (0.37, 0.16, 0.26), "#D99A5B", square=3, seg=14, rings=8, rot=(-25, 0, 12)
    )
    for s in (-0.24, 0.24):
        m.box((0.15 + s, 0.30 + s * 0.2, TOP + 0.20), (0.09, 0.51, 0.46), "sun", bevel=0.02, rot=(0, 0, 12))
    rnd = random.Random(4)
    for i in range(12):
        m.blob(
            (0.15 + rnd.uniform(-0.25, 0.25), 0.30 + rnd.uniform(-0.14, 0.14), TOP + 0.43 + rnd.uniform(0, 0.05)),
            (0.08, 0.08, 0.03),
            ("sun", "glow")[i % 2],
            seg=8,
            rings=4,
        )
    for x, y in ((-0.42, 0.02), (-0.28, -0.22), (0.55, -0.18)):
        m.blob((x, y, TOP + 0.015), (0.08, 0.08, 0.02), "sun", seg=8, rings=4)
    for turn in (45, -45):
        co = [(-0.26, -0.06, 0), (0.26, -0.06, 0), (0.26, 0.06, 0), (-0.26, 0.06, 0)]
        m.add(co, [(0, 1, 2, 3)], "coral", finish=PLAIN, clean=True, at=(-0.25, -0.75, TOP + 0.012), rot=(0, 0, turn))
    m.tube([(-0.85, 0.10, TOP), (-0.80, 0.22, 0.80)], 0.03, "wood", seg=6, steps=1)
    m.box((-0.80, 0.22, 0.82), (0.20, 0.05, 0.05), "coral", bevel=0.015)


@bank("snowman", 1.2)
def snowman(m):
    """A snowman on holiday, who has begun to melt."""
    disc(m, 0, 0.50, "#DDF6FF", TOP + 0.004, 20)
    for z, r in ((0.24, 0.36), (0.70, 0.27), (1.06, 0.20)):
        m.blob((0, -0.12, TOP + z), (r, r, r * 0.92), "chalk", seg=14, rings=9)
    m.tube([(0, -0.28, TOP + 1.05), (0, -0.52, TOP + 1.03)], (0.045, 0.012), "orange", seg=6, steps=1)
    sunglasses(m, (0, -0.31, TOP + 1.13), 1.2)
    for s in (1, -1):
        m.tube([(s * 0.22, -0.12, TOP + 0.78), (s * 0.52, -0.2, TOP + 0.95)], (0.03, 0.02), "bark", seg=5, steps=1)
    m.put(parasol, (0.30, 0.72, TOP), 0, 0.95, coral="sky", berry="blue")
    m.put(coconut_drink, (0.62, -0.50, TOP))


@bank("campers", 1.55)
def campers(m):
    """A tent, a campfire and a marshmallow."""
    co = [(-0.55, -0.45, 0), (0.55, -0.45, 0), (0, -0.50, 0.92), (-0.55, 0.65, 0), (0.55, 0.65, 0), (0, 0.60, 0.92)]
    for f, c in (((0, 2, 5, 3), "sun"), ((1, 4, 5, 2), "orange"), ((3, 5, 4), "orange"), ((0, 1, 2), "#FFDD63")):
        m.add([co[i] for i in f], [tuple(range(len(f)))], c, finish=PLAIN, at=(0.25, 0.45, TOP), rot=(0, 0, 14))
    m.add([(-0.20, -0.47, 0.0), (0.20, -0.47, 0.0), (0, -0.52, 0.66)], [(0, 1, 2)], "navy", finish=PLAIN, at=(0.25, 0.44, TOP), rot=(0, 0, 14))
    for a in (0, 60, 120):
        m.tube([(-0.20, 0, 0.05), (0.20, 0, 0.05)], 0.045, "bark", seg=6, steps=1, at=(-0.55, -0.55, TOP), rot=(0, 0, a))
    for x, h, r, c in ((0, 0.42, 0.14, "coral"), (0.02, 0.33, 0.10, "orange"), (0.0, 0.22, 0.065, "glow")):
        m.lathe([(0, h), (r * 0.55, h * 0.5), (r, 0.10), (0, 0.04)], c, seg=8, at=(-0.55 + x, -0.55 - 0.02 * (r < 0.1), TOP + 0.04), finish=GLOW)
    m.tube([(0.45, -0.85, TOP + 0.05), (-0.30, -0.62, 0.52)], 0.014, "wood", seg=4, steps=1)
    m.blob((-0.33, -0.61, 0.53), (0.07, 0.055, 0.055), "chalk", seg=8, rings=6)


@bank("duck_nap", 1.35)
def duck_nap(m):
    """A rubber duck sunbathes on a towel."""
    m.put(lambda t: towel(t, "berry"), (0.05, 0.10, TOP), 72, 1.15)
    duck(m, (0.05, 0.05, TOP + 0.2), 1.35, -20)
    sunglasses(m, (-0.08, -0.37, TOP + 0.63), 1.25)
    m.put(beach_ball, (0.80, -0.42, TOP), 30)
    m.put(coconut_drink, (-0.75, -0.35, TOP))


@bank("party", 1.3)
def party(m):
    """Two crabs in party hats celebrate a birthday."""
    m.put(picnic, (0, -0.05, TOP), 8, 0.9)
    m.lathe([(0, 0.30), (0.22, 0.30), (0.25, 0.27), (0.25, 0.0)], "pink", seg=16, at=(-0.05, 0.0, TOP + 0.01))
    m.lathe([(0, 0.335), (0.23, 0.325), (0.262, 0.27), (0.258, 0.23)], "chalk", seg=16, at=(-0.05, 0.0, TOP + 0.01), wave=lambda a, k: 0.025 * sin(6 * a) if k == 3 else 0)
    m.tube([(-0.05, 0, TOP + 0.3), (-0.05, 0, TOP + 0.46)], 0.022, "sky", seg=5, steps=1)
    m.blob((-0.05, 0, TOP + 0.51), (0.03, 0.03, 0.05), "glow", seg=6, rings=5, finish=GLOW)
    for x, y, yaw, c in ((-0.72, 0.10, 50, "grape"), (0.62, -0.42, -60, "sky")):
        m.put(crab, (x, y, TOP), yaw, 1.2)
        m.lathe([(0, 0.26), (0.08, 0.0)], c, seg=8, at=(x, y, TOP + 0.21))
        m.blob((x, y, TOP + 0.48), (0.03, 0.03, 0.03), "sun", seg=6, rings=4)


@bank("mushrooms", 1.2)
def mushrooms(m):
    """A large mushroom with a door."""
    disc(m, 0, 0.80, "#8FD665", TOP + 0.003, 24)
    m.put(mushroom, (0, 0.25, TOP), 0, 2.0, coral="grape")
    for w, h, c, lift in ((0.085, 0.13, "wood", 0), (0.035, 0.035, "glow", 0.01)):
        co = [(x, -0.0 - lift, z) for x, z in oval(w, h, 10)]
        m.add([(0, -0.21 - lift, 0.0)] + [(x, -0.21 - lift, z) for x, _, z in co], [(0, 1 + i, 1 + (i + 1) % 10) for i in range(10)], c, finish=PLAIN, clean=True, at=(0, 0.25, TOP + (0.13 if lift == 0 else 0.16)))
    m.put(flowers, (-0.55, -0.25, TOP), 40)
    m.put(flowers, (0.55, -0.35, TOP), 130)


@bank("gull", 1.1)
def gull(m):
    """A gull with a stolen ice cream."""
    m.put(rock, (0.05, 0.20, TOP), 0, 1.7)
    m.put(rock, (-0.60, -0.25, TOP), 80, 1.0)
    at = Vector((0.05, 0.18, TOP + 0.52))
    m.blob(at + Vector((0, 0.05, 0.12)), (0.16, 0.26, 0.15), "chalk", seg=12, rings=8)
    for s in (1, -1):
        m.blob(at + Vector((s * 0.14, 0.10, 0.14)), (0.04, 0.24, 0.10), "stone", seg=8, rings=6)
        m.blob(at + Vector((s * 0.06, -0.235, 0.40)), (0.018, 0.014, 0.024), "ink", seg=6, rings=4, finish=PLAIN)
    m.blob(at + Vector((0, -0.13, 0.36)), (0.12, 0.12, 0.12), "chalk", seg=12, rings=8)
    m.tube([at + Vector((0, -0.22, 0.35)), at + Vector((0, -0.38, 0.32))], (0.04, 0.018), "orange", seg=6, steps=1)
    m.lathe([(0, 0.0), (0.075, 0.0), (0.0, -0.24)], "wood", seg=8, at=at + Vector((0.0, -0.40, 0.30)), rot=(0, 70, 0))
    m.blob(at + Vector((0.05, -0.40, 0.32)), (0.085, 0.085, 0.085), "pink", seg=9, rings=7)
    m.put(crab, (0.55, -0.45, TOP), -30, 1.0)


@bank("surf", 1.6)
def surf(m):
    """A crab with two surfboards and a boat."""
    for x, y, c, d, tilt in ((-0.75, 0.40, "mint", "chalk", 8), (-0.30, 0.60, "sun", "coral", -6)):
        board = oval(0.20, 0.72, 18, 0)
        m.slab([(u, v + 0.62) for u, v in board], 0.07, c, at=(x, y, TOP), rot=(-10, tilt, 0), bevel=0.02)
        m.slab([(u * 0.30, v * 0.86 + 0.62) for u, v in board], 0.08, d, at=(x, y, TOP), rot=(-10, tilt, 0), bevel=0.01)
    m.put(boat, (0.68, 0.10, TOP + 0.08), 62, 0.85, coral="grape")
    m.put(crab, (-0.45, -0.75, TOP), 10, 1.1)
