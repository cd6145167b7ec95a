"""Little shapes for effects: unlit or plain, made to grow and vanish; never a cloud of sprites."""
from math import cos, pi, sin
from toykit import *
from weapons import coil


def effect(name, **kw):
    return model("Effect/" + name, shade=False, **kw)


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


@effect("ring")
def ring(m):
    """A flat ring on the floor: landings, spawn places, shock waves."""
    n = 32
    co = [(r * cos(2 * pi * i / n), r * sin(2 * pi * i / n), 0.01) for r in (0.86, 1.0) for i in range(n)]
    m.add(
        co,
        [(i, n + i, n + (i + 1) % n, (i + 1) % n) for i in range(n)],
        "chalk",
        finish=GLOW,
        normals=[Vector((0, 0, 1))] * 2 * n,
    )


@effect("spark")
def spark(m):
    m.slab(star(0.16, 0.32, 4), 0.02, "glow", finish=GLOW, bevel=0.005)


@effect("drop")
def drop(m):
    """Juice, water, soap: colour it."""
    m.blob(
        (0, 0, 0),
        (0.09, 0.09, 0.09),
        "chalk",
        seg=10,
        rings=7,
        finish=PLAIN,
        shape=lambda p: (p.x * (1 - max(p.z, 0) * 8), p.y * (1 - max(p.z, 0) * 8), p.z * (1.9 if p.z > 0 else 1)),
    )


@effect("flame")
def flame(m):
    def tongue_of_fire(p):
        k = 1 - max(p.z, 0) * 5
        return p.x * k, p.y * k, p.z * (2.1 if p.z > 0 else 1)

    heat = lambda p: blend("#FFF3B0", "sun", (p.z + 0.12) / 0.14) if p.z < 0.02 else blend("sun", "coral", (p.z - 0.02) / 0.22)
    for x, y, s in ((0, 0, 1), (0.12, 0.03, 0.6), (-0.11, -0.02, 0.5)):
        m.blob((0, 0, 0), (0.15, 0.15, 0.15), heat, seg=8, rings=7, finish=GLOW, shape=tongue_of_fire)
        n = 2 + 6 * 8  # the blob's corners
        m.co[-n:] = [Vector((x, y, 0.13 * s)) + p * s for p in m.co[-n:]]


@effect("heart")
def heart(m):
    m.slab(heart_shape(0.16), 0.06, "coral", finish=PLAIN, bevel=0.02)


@effect("wind")
def wind(m):
    """A curl of moving air, 1 long, going forwards."""
    for k in range(3):
        a0 = 2 * pi * k / 3
        path = [
            ((0.10 + 0.22 * t) * cos(a0 + 4 * t), -t, (0.10 + 0.22 * t) * sin(a0 + 4 * t)) for t in (i / 8 for i in range(9))
        ]
        m.tube(path, [0.005 + 0.028 * sin(pi * i / 8) for i in range(9)], "chalk", seg=5, steps=1, finish=GLOW)


@effect("spring")
def spring(m):
    """One cell of the spring between gun and fist, going forwards: stretch it."""
    coil(m, 1.0, 6)


@effect("string")
def string(m):
    """One cell of string, going forwards: stretch it."""
    m.tube([(0, 0, 0), (0, -1, 0)], 0.014, "chalk", seg=5, steps=1, finish=PLAIN)


@effect("needle")
def needle(m):
    m.tube(
        [(0, 0.16, 0), (0, 0.08, 0), (0, -0.22, 0)],
        (0.03, 0.05, 0.006),
        lambda p: "lime" if p.y > -0.02 else "chalk",
        seg=7,
        steps=2,
    )


@effect("egg")
def egg(m):
    """Closed shell round a whole toy."""
    m.blob((0, 0, 0.62), (0.60, 0.60, 0.64), lambda p: "#FFE3A0" if p.z > 9 else "chalk", seg=20, rings=14, taper=-0.12)
    for i in range(7):
        a, z = i * 2.4, 0.35 + 0.11 * i
        m.blob((0.57 * cos(a), 0.57 * sin(a), z), (0.07, 0.07, 0.08), ("sun", "orange")[i % 2], seg=8, rings=5, finish=PLAIN)


@effect("tongue")
def tongue(m):
    """One cell of tongue, going forwards: stretch it; the tip is a node of its own."""
    m.tube([(0, 0, 0), (0, -1, 0)], (0.07, 0.055), "coral", seg=8, steps=2, flat=0.5, across=(1, 0, 0))
    tip = Model("Tip")
    tip.blob((0, 0, 0), (0.13, 0.13, 0.08), "coral", seg=10, rings=7)
    tip.finish(at=(0, -1, 0), shade=False)


@effect("ice_block")
def ice_block(m):
    """Round the feet of whoever has cold feet."""
    m.box((0, 0, 0.17), (0.62, 0.52, 0.34), "#BFEFFF", bevel=0.07, taper=-0.08)
    m.box((0.24, -0.18, 0.10), (0.28, 0.24, 0.20), "#E4FAFF", bevel=0.05, rot=(0, 0, 25))
    m.box((-0.26, 0.14, 0.12), (0.24, 0.26, 0.24), "#9ADFF7", bevel=0.05, rot=(0, 0, -20))


@effect("confetti")
def confetti(m):
    """One scrap; colour it."""
    m.slab([(-0.05, -0.03), (0.05, -0.035), (0.05, 0.03), (-0.05, 0.035)], 0.012, "chalk", finish=PLAIN, bevel=0.004)


@effect("leaf")
def leaf(m):
    m.tube(
        [(0, 0, -0.10), (0.01, 0, 0), (0.0, 0, 0.10)],
        (0.012, 0.055, 0.006),
        "leaf",
        seg=6,
        steps=2,
        flat=0.3,
        across=(1, 0, 0),
        finish=PLAIN,
    )


@effect("note")
def note(m):
    m.blob((-0.06, 0, -0.10), (0.075, 0.03, 0.055), "chalk", seg=9, rings=6, rot=(0, -20, 0), finish=GLOW)
    m.tube([(0.0, 0, -0.09), (0.0, 0, 0.14), (0.10, 0, 0.06)], (0.018, 0.018, 0.028), "chalk", seg=5, steps=1, finish=GLOW)


def solid_sign(m, lines, dot, color):
    """A sign over somebody's head: fat strokes and a dot, seen from all sides."""
    for line, r in lines:
        m.tube([(x, 0, z) for x, z in line], r, color, seg=7, steps=2, finish=PLAIN)
    m.blob((0, 0, dot), (0.055, 0.055, 0.055), color, seg=9, rings=6, finish=PLAIN)


@effect("exclaim")
def exclaim(m):
    solid_sign(m, [([(0, 0.34), (0, 0.12)], (0.07, 0.04))], 0.0, "coral")


@effect("arrow")
def arrow(m):
    """Points down at something; let it bounce."""
    m.slab(
        [(0, -0.22), (0.22, 0.04), (0.09, 0.04), (0.09, 0.24), (-0.09, 0.24), (-0.09, 0.04), (-0.22, 0.04)],
        0.12,
        "sun",
        bevel=0.03,
    )


@effect("foam")
def foam(m):
    """A heap of suds, one cell wide."""
    for i in range(11):
        a, d = i * 2.4, 0.13 * i**0.5
        r = 0.20 - 0.010 * i
        m.blob((d * cos(a), d * sin(a), r * 0.7), (r, r, r), ("#FFFFFF", "#EAF9FF")[i % 2], seg=9, rings=6, finish=PLAIN)


@effect("burst")
def burst(m):
    """A firework: spokes of light; give each its own colour and let them grow."""
    for i in range(14):
        z = 1 - 2 * (i + 0.5) / 14
        a, r = i * 2.4, (1 - z * z) ** 0.5
        d = Vector((r * cos(a), r * sin(a), z))
        m.tube(
            [d * 0.35, d * 0.85, d], (0.01, 0.04, 0.02), ("sun", "coral", "cyan", "pink")[i % 4], seg=5, steps=1, finish=GLOW
        )


# ---- where a skill will reach; flat on the floor
def reach(name):
    return effect("reach_" + name, material="Glow")


def fan(m, r0, r1, angle, color, z, n=24):
    """Part of a ring that opens forwards by `angle` degrees."""
    a = [math.radians(-90 - angle / 2 + angle * i / n) for i in range(n + 1)]
    co = [(r * cos(t), r * sin(t), z) for r in (r0, r1) for t in a]
    m.add(co, [(i, n + 1 + i, n + 2 + i, i + 1) for i in range(n)], color, finish=GLOW, normals=[Vector((0, 0, 1))] * len(co))


@reach("circle")
def reach_circle(m):
    """Radius 1."""
    fan(m, 0.001, 0.94, 360, "#5AA6F0", 0.010, 36)
    fan(m, 0.94, 1.0, 360, "chalk", 0.014, 36)


@reach("cone")
def reach_cone(m):
    """1 long, 60 degrees wide."""
    fan(m, 0.001, 0.94, 60, "#5AA6F0", 0.010)
    fan(m, 0.94, 1.0, 60, "chalk", 0.014)


@reach("line")
def reach_line(m):
    """1 long and 1 wide, starts at the origin."""
    for w, y0, y1, c, z in ((0.5, 0, -1, "chalk", 0.010), (0.42, 0, -0.96, "#5AA6F0", 0.014)):
        m.add([(-w, y1, z), (w, y1, z), (w, y0, z), (-w, y0, z)], [(0, 1, 2, 3)], c, finish=GLOW)


@reach("landing")
def reach_landing(m):
    """A target, radius 1."""
    fan(m, 0.90, 1.0, 360, "chalk", 0.012, 36)
    fan(m, 0.55, 0.64, 360, "chalk", 0.012, 28)
    fan(m, 0.001, 0.18, 360, "coral", 0.014, 16)


@reach("throw")
def reach_throw(m):
    """The way of a throw, 1 long: balls in a bow. They are round when stretched to seven cells."""
    for i in range(1, 14):
        t = i / 14
        r = 0.07 + 0.09 * t
        m.blob((0, -t, 4.4 * t * (1 - t) + 0.25), (r / 0.7, r / 7, r), "chalk", seg=10, rings=6, finish=GLOW)


def dashes(m, count, share):
    """A ring with the radius 1, of strokes: so its line stays thin when it is large."""
    width = 0.034 * 36 / count
    for i in range(count):
        a0, a1 = (2 * math.pi * (i + k) / count for k in (0, share))
        co = [(r * cos(a), r * sin(a), 0.012) for r in (1 - width, 1) for a in (a0, (a0 + a1) / 2, a1)]
        m.add(co, [(0, 3, 4, 1), (1, 4, 5, 2)], "#7CCBFF", finish=GLOW, normals=[Vector((0, 0, 1))] * 6)


for name, count in (("ring", 36), ("near", 22), ("far", 60)):
    reach(name)(lambda m, count=count: dashes(m, count, 0.55))


@effect("board")
def board(m):
    """A bit of a crate that has burst."""
    m.slab([(-0.20, -0.06), (0.16, -0.06), (0.21, -0.01), (0.14, 0.02), (0.19, 0.06), (-0.16, 0.06), (-0.21, 0.01)], 0.05, "#EDB878", bevel=0.012, finish=PLAIN)


@effect("shard")
def shard(m):
    """A bit of broken ice."""
    m.slab([(-0.13, -0.07), (0.06, -0.10), (0.15, 0.02), (0.02, 0.11), (-0.09, 0.06)], 0.05, "#D9F7FF", bevel=0.015, finish=PLAIN)
