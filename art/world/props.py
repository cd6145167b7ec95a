"""What toys use in their poses and gestures. The models face the same way as the toys, and are as large as they are next to them."""
from math import cos, pi, sin
from toykit import *


def crown(m, up=0.0, size=1.0, outside="sun", inside="orange", pearls=("sky", "coral")):
    """A crown around the origin. The stickers of the interface show it, too."""
    n = 5
    co, faces = [], []
    for i in range(n * 8):
        a, tooth = 2 * pi * i / (n * 8), abs((i % 8) - 4) / 4
        r = 0.44 + 0.08 * tooth
        co += [(0.44 * cos(a), 0.44 * sin(a), -0.3), (r * cos(a), r * sin(a), -0.02 + 0.36 * tooth)]
        j = (i + 1) % (n * 8)
        faces.append((2 * i, 2 * j, 2 * j + 1, 2 * i + 1))
    put = lambda points, k=1.0: [(x * k * size, y * k * size, z * size + up) for x, y, z in points]
    m.add(put(co), faces, outside, clean=True)
    m.add(put(co, 0.97), [f[::-1] for f in faces], inside, clean=True)
    m.tube(put([(0.45 * cos(a), 0.45 * sin(a), -0.28) for a in (2 * pi * i / 36 for i in range(37))]), 0.055 * size, inside, steps=1)
    for i in range(n if pearls else 0):
        a = 2 * pi * i / n
        m.blob(put([(0.53 * cos(a), 0.53 * sin(a), 0.38)])[0], [0.07 * size] * 3, pearls[i % 2], seg=14, rings=9)


@model("Prop/crown", ground=False)
def crown_(m):
    """Sits on a round head. Ears and hats stick out of it."""
    crown(m, up=0.17, size=0.6)


@model("Prop/throne", close=True)
def throne(m):
    """Its cushion is 0.34 high, and its back stands behind the widest tail."""
    m.box((0, -0.02, 0.10), (1.22, 0.80, 0.20), "sun", bevel=0.06)
    m.box((0, -0.06, 0.25), (0.84, 0.66, 0.18), "berry", bevel=0.07)
    arch = [(0.56, 0.1), (0.60, 1.18), (0.44, 1.42), (0.22, 1.54)]
    m.slab(arch + [(-x, z) for x, z in arch[::-1]], 0.14, "sun", bevel=0.05, at=(0, 0.46, 0))
    arch = [(0.42, 0.3), (0.45, 1.10), (0.32, 1.30), (0.16, 1.38)]
    m.slab(arch + [(-x, z) for x, z in arch[::-1]], 0.10, "berry", bevel=0.04, at=(0, 0.40, 0))
    for x, z, r, c in ((0, 1.62, 0.11, "sky"), (0.40, 1.52, 0.085, "coral"), (0.62, 1.27, 0.085, "sky")):
        for s in (1, -1) if x else (1,):
            m.blob((s * x, 0.46, z), (r, r, r), c, seg=12, rings=8)
    for s in (1, -1):
        m.box((s * 0.54, 0.06, 0.46), (0.15, 0.72, 0.15), "sun", bevel=0.05)
        m.tube([(s * 0.54, -0.24, 0.16), (s * 0.54, -0.24, 0.44)], 0.07, "orange", seg=10, steps=1)
        m.blob((s * 0.54, -0.30, 0.46), (0.10, 0.10, 0.10), "orange", seg=12, rings=8)


@model("Prop/drum", close=True, ground=False)
def drum(m):
    """Hangs in front of the belly."""
    m.lathe([(0, 0.13), (0.29, 0.13), (0.30, 0.12), (0.30, -0.12), (0.29, -0.13), (0, -0.13)], "coral", seg=24)
    m.lathe([(0, 0.15), (0.26, 0.15), (0.28, 0.14), (0.28, 0.12)], "chalk", seg=24)
    for z in (0.115, -0.115):
        m.lathe([(0.30, 0.03), (0.325, 0.02), (0.325, -0.02), (0.30, -0.03)], "sun", seg=24, at=(0, 0, z))
    for i in range(10):
        a = 2 * pi * i / 10
        m.blob((0.30 * cos(a), 0.30 * sin(a), 0), (0.035, 0.035, 0.035), "chalk", seg=8, rings=5, finish=PLAIN)


@model("Prop/drumstick", ground=False)
def drumstick(m):
    m.tube([(0, 0, -0.06), (0, 0, 0.30)], 0.022, "wood", seg=7, steps=1)
    m.blob((0, 0, 0.32), (0.045, 0.045, 0.055), "cream", seg=9, rings=6)
