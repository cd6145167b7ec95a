"""Skins of the toys: three each, and three more for the first toy. They change colours and extras, never the shape of the head."""
from dataclasses import replace
from math import cos, pi, sin
from characters import *


# ---- hats and other extras; f(m, k, head) as for the toys themselves
def shell_dots(m, k, head):
    """Easter colours on both halves of the shell."""
    for i in range(9):
        a = 2 * pi * i / 9
        m.blob(
            (0.345 * cos(a), 0.345 * sin(a), 1.20),
            (0.045, 0.045, 0.045),
            ("berry", "sky", "leaf")[i % 3],
            "Head",
            seg=5,
            rings=3,
        )
        m.blob(
            (0.255 * cos(a), 0.255 * sin(a), 0.31),
            (0.035, 0.035, 0.035),
            ("sky", "leaf", "berry")[i % 3],
            "Hips",
            seg=5,
            rings=3,
        )
    for i in range(4):
        a = 2 * pi * i / 4 + 0.4
        m.blob((0.19 * cos(a), 0.19 * sin(a), 1.335), (0.045, 0.045, 0.035), "grape", "Head", seg=5, rings=3)


def sailor(m, k, head):
    m.lathe([(0, 1.52), (0.20, 1.51), (0.27, 1.44), (0.21, 1.36)], "chalk", "Top", seg=14, at=(0, 0.03, 0))
    m.lathe([(0.215, 1.41), (0.225, 1.33), (0.20, 1.31)], "blue", "Top", seg=14, at=(0, 0.03, 0))
    m.blob((0, 0.03, 1.535), (0.05, 0.05, 0.04), "coral", "Top", seg=7, rings=5)
    m.lathe([(0.14, 0.665), (0.24, 0.63), (0.30, 0.55), (0.24, 0.54)], "blue", "Spine", seg=14)
    m.blob((0, -0.245, 0.55), (0.06, 0.04, 0.05), "coral", "Spine", seg=7, rings=5)


def spikes(color, at=((0.02, 1.42), (0.20, 1.36), (0.34, 1.18), (0.38, 0.96))):
    def extra(m, k, head):
        for i, (y, z) in enumerate(at):
            d = Vector((0, y, z - 0.93)).normalized()
            p = Vector((0, y, z))
            m.tube([p - d * 0.04, p + d * 0.13], (0.085, 0.012), color, "Top" if i < 2 else "Head", seg=6, steps=1)
        m.tube([(0, 0.18, 0.28), (0, 0.34, 0.20), (0, 0.50, 0.26)], (0.10, 0.07, 0.02), k.skin, "Tail", seg=7)

    return extra


def post_cap(m, k, head):
    m.lathe([(0, 1.45), (0.22, 1.44), (0.27, 1.38), (0.24, 1.27)], "blue", "Head", seg=14, at=(0, 0.0, 0.0))
    m.blob((0, -0.25, 1.285), (0.17, 0.13, 0.03), "navy", "Head", seg=12, rings=5)
    m.blob((0, -0.255, 1.365), (0.045, 0.025, 0.04), "sun", "Head", seg=7, rings=5)
    m.box((0.27, -0.02, 0.34), (0.10, 0.24, 0.18), "wood", "Hips", bevel=0.025)
    m.box((0.325, -0.02, 0.36), (0.02, 0.12, 0.08), "chalk", "Hips", bevel=0.006)


def allsorts(m, k, head):
    """A sweet with many layers between the ears, and buttons of sugar."""
    for i, c in enumerate(("pink", "ink", "sun", "ink", "cyan")):
        m.box((0, 0.02, 1.33 + 0.062 * i), (0.30, 0.26, 0.062), c, "Head", bevel=0.012)
    for z, c in ((0.30, "sun"), (0.43, "cyan")):
        m.blob((0, -0.235, z), (0.05, 0.035, 0.05), c, "Spine", seg=8, rings=5)


def gum(m, k, head):
    """A bubble of chewing gum in front of the mouth."""
    m.blob((0, -0.50, 0.76), (0.13, 0.13, 0.13), "pink", "Head", seg=12, rings=8)
    m.blob((-0.05, -0.60, 0.82), (0.03, 0.02, 0.03), "chalk", "Head", seg=6, rings=4, finish=PLAIN)


def carrot_top(m, k, head):
    for x, y, tall in ((0, 0.02, 0.40), (0.10, 0.06, 0.30), (-0.10, 0.06, 0.30), (0.05, -0.09, 0.26), (-0.06, -0.08, 0.28)):
        m.tube(
            [(0.4 * x, 0.4 * y, 1.26), (x, y, 1.28 + 0.6 * tall), (2.2 * x, 2.2 * y, 1.28 + tall)],
            (0.035, 0.075, 0.015),
            "leaf" if x else "lime",
            "Top",
            seg=6,
            steps=2,
        )


def honeybee(m, k, head):
    """Stripes, and wings that are far too small."""
    for z, r in ((0.50, 0.235), (0.36, 0.255)):
        m.lathe([(r - 0.03, z + 0.045), (r, z + 0.03), (r, z - 0.03), (r - 0.03, z - 0.045)], "ink", "Spine", seg=14)
    for s in (1, -1):
        m.blob((s * 0.20, 0.30, 0.66), (0.17, 0.03, 0.11), "#DDF6FF", "Spine", seg=10, rings=6, rot=(0, -28 * s, 22 * s))
        m.blob((s * 0.16, 0.29, 0.46), (0.11, 0.03, 0.07), "#DDF6FF", "Spine", seg=8, rings=5, rot=(0, 18 * s, 22 * s))


def moon(m, k, head):
    crescent = [(0.075 * cos(a), 0.075 * sin(a)) for a in (pi * (0.35 + 1.3 * i / 8) for i in range(9))]
    crescent += [(0.035 + 0.055 * cos(a), 0.055 * sin(a)) for a in (pi * (1.55 - 1.1 * i / 6) for i in range(7))]
    m.sticker(head, crescent, "glow", "Head", at=(0, 1.17), lift=0.016, rows=1, finish=GLOW)
    for x, z, r in ((0.24, 1.13, 0.035), (-0.24, 1.15, 0.028), (0.13, 1.24, 0.022), (-0.13, 1.25, 0.025)):
        m.sticker(head, star(r, 0.45, 4), "glow", "Head", at=(x, z), lift=0.016, rows=1, finish=GLOW)


def seeds(m, k, head):
    for i in range(9):
        x, y = -0.30 + 0.075 * i, (-0.10, 0.08, 0.0)[i % 3]
        m.blob(
            (x, y, 1.335 - 0.10 * abs(x) ** 2 * 3),
            (0.028, 0.016, 0.014),
            "cream",
            "Head",
            seg=5,
            rings=3,
            finish=PLAIN,
            rot=(0, 0, 40 * i),
        )


def jam(m, k, head):
    m.blob((0, -0.02, 1.35), (0.34, 0.21, 0.055), "berry", "Top", seg=14, rings=6)
    for x, l in ((-0.20, 0.13), (-0.02, 0.22), (0.17, 0.10)):
        m.tube([(x, -0.19, 1.35), (x, -0.235, 1.30 - l / 2), (x, -0.235, 1.28 - l)], (0.05, 0.045, 0.05), "berry", "Top", seg=6)
    m.tube(
        [(0.46, 0.02, 1.0), (0.44, 0.02, 1.36), (0, 0.02, 1.52), (-0.44, 0.02, 1.36), (-0.46, 0.02, 1.0)],
        0.035,
        "navy",
        "Head",
        seg=6,
    )
    for s in (1, -1):
        m.blob((s * 0.46, 0.02, 0.96), (0.07, 0.13, 0.14), "cyan", "Head", seg=10, rings=7)


def waffle(m, k, head):
    for x in (-0.22, 0.0, 0.22):
        for z in (0.66, 1.24):
            for y, back in ((-0.225, 0), (0.245, 1)):
                m.box((x, y, z), (0.13, 0.03, 0.11), "#D9952B", "Head", bevel=0.01, finish=PLAIN)
    m.blob((0, 0.0, 1.40), (0.15, 0.14, 0.10), "chalk", "Top", seg=12, rings=8)
    m.blob((0, 0.0, 1.51), (0.06, 0.06, 0.06), "berry", "Top", seg=8, rings=6)


def leaf_crown(m, k, head):
    for i in range(7):
        a = 2 * pi * i / 7
        m.tube(
            [(0.13 * cos(a), 0.06 + 0.13 * sin(a), 1.25), (0.24 * cos(a), 0.06 + 0.24 * sin(a), 1.43)],
            (0.07, 0.01),
            ("moss", "lime")[i % 2],
            "Top",
            seg=6,
            steps=1,
            flat=0.4,
        )
    m.blob((0, 0.06, 1.31), (0.10, 0.10, 0.08), "coral", "Top", seg=8, rings=6)


def cape(color):
    def extra(m, k, head):
        co = [
            (x * w, y, z)
            for z, y, w in ((0.60, 0.16, 0.20), (0.42, 0.30, 0.28), (0.20, 0.38, 0.36))
            for x in (-1, -0.4, 0.4, 1)
        ]
        f = [(r * 4 + i, r * 4 + i + 1, r * 4 + i + 5, r * 4 + i + 4) for r in (0, 1) for i in range(3)]
        back = [(x, y - 0.025, z) for x, y, z in co]
        m.add(co, [q[::-1] for q in f], color, "Spine")
        m.add(back, f, "chalk", "Spine")
        m.lathe([(0.14, 0.665), (0.225, 0.64), (0.25, 0.60), (0.16, 0.56)], "chalk", "Spine", seg=12)

    return extra


def wind_up(m, k, head):
    """Rivets, and a key in the back."""
    for s in (1, -1):
        for z in (0.34, 0.50):
            m.blob((s * 0.11, -0.205, z), (0.022, 0.015, 0.022), "slate", "Spine", seg=6, rings=4, finish=PLAIN)
    m.tube([(0, 0.18, 0.42), (0, 0.36, 0.42)], 0.025, "sun", "Spine", seg=6, steps=1)
    for s in (1, -1):
        m.tube(
            [(0, 0.37, 0.42), (s * 0.09, 0.37, 0.50), (s * 0.15, 0.37, 0.42), (s * 0.09, 0.37, 0.34), (0, 0.37, 0.42)],
            0.026,
            "sun",
            "Spine",
            seg=5,
            steps=1,
        )


def nightcap(m, k, head):
    m.lathe([(0.345, 1.24), (0.37, 1.19), (0.36, 1.13), (0.32, 1.13)], "chalk", "Head", seg=16)
    m.tube(
        [(0, 0, 1.22), (0.04, 0.06, 1.42), (0.22, 0.16, 1.50), (0.38, 0.22, 1.32)],
        (0.31, 0.20, 0.10, 0.04),
        "blue",
        "Top",
        seg=10,
    )
    m.blob((0.40, 0.23, 1.26), (0.075, 0.075, 0.075), "glow", "Top", seg=8, rings=6, finish=GLOW)


def disco(m, k, head):
    """A ball of small mirrors, except where the eye is."""
    for row, z in enumerate((-0.24, -0.10, 0.05, 0.19, 0.30)):
        r = (1 - (z / 0.40) ** 2) ** 0.5
        n = max(int(12 * r), 5)
        for i in range(n):
            a = 2 * pi * (i + 0.5 * (row % 2)) / n
            x, y = 0.425 * r * cos(a), 0.385 * r * sin(a)
            if y < -0.12 and abs(x) < 0.30:
                continue
            turn = math.degrees(a) + 90
            w = 0.075
            up = Vector((x / 0.42, y / 0.38, z / 0.40)).normalized()
            side = up.cross(Vector((0, 0, 1))).normalized()
            top = side.cross(up)
            p = Vector((x, y, z + 0.93)) * 1.0 + up * 0.012
            m.add(
                [p - side * w - top * 0.05, p + side * w - top * 0.05, p + side * w + top * 0.05, p - side * w + top * 0.05],
                [(3, 2, 1, 0)],
                ("chalk", "pink", "cyan", "lilac")[(i + row) % 4],
                "Head",
                finish=PLAIN,
                normals=[up] * 4,
            )


def stripes(m, k, head):
    """Tiger marks on the hood."""
    for s in (1, -1):
        for x0, x1, z in ((0.10, 0.30, 1.36), (0.30, 0.44, 1.14), (0.36, 0.47, 0.92)):
            m.tube(
                [(s * x0, 0.20, z + 0.02), (s * x1, 0.12, z - 0.10)],
                (0.045, 0.012),
                "bark",
                "Head",
                seg=5,
                steps=1,
                finish=PLAIN,
            )
    for z, y in ((1.30, 0.36), (1.10, 0.44), (0.88, 0.455)):
        m.tube(
            [(-0.16, y - 0.03, z), (0, y + 0.015, z - 0.04), (0.16, y - 0.03, z)],
            (0.012, 0.04, 0.012),
            "bark",
            "Head",
            seg=5,
            steps=1,
            finish=PLAIN,
        )


def float_ring(m, k, head):
    n = 16
    ring = [(0.27 * cos(2 * pi * i / n), 0.25 * sin(2 * pi * i / n), 0.30) for i in range(n + 1)]
    for i in range(4):
        m.tube(ring[i * 4 : i * 4 + 5], 0.085, ("coral", "chalk")[i % 2], "Spine", seg=7, steps=1)
    m.tube([(0.0, -0.36, 1.28), (0.0, -0.30, 1.36)], 0.02, "sun", "Head", seg=5, steps=1)


def lure(m, k, head):
    """The lamp of an anglerfish."""
    m.tube(
        [(0, -0.10, 1.38), (0, -0.22, 1.66), (0, -0.46, 1.68), (0, -0.56, 1.50)],
        (0.035, 0.03, 0.025, 0.02),
        k.suit,
        "Top",
        seg=6,
    )
    m.blob((0, -0.57, 1.43), (0.09, 0.09, 0.09), "glow", "Top", seg=8, rings=6, finish=GLOW)
    for s in (1, -1):
        for x, z in ((0.40, 1.02), (0.42, 0.86), (0.34, 1.16)):
            m.blob((s * x, 0.16, z), (0.03, 0.03, 0.03), "cyan", "Head", seg=5, rings=3, finish=GLOW)


def rose(m, k, head):
    for n, r, z, c in ((6, 0.17, 1.38, "berry"), (5, 0.11, 1.45, "coral"), (3, 0.05, 1.51, "pink")):
        for i in range(n):
            a = 2 * pi * i / n + z * 9
            m.blob((r * cos(a), r * sin(a), z), (0.10, 0.10, 0.06), c, "Top", seg=6, rings=4)


def sheriff(m, k, head):
    brim = lambda p: (p.x, p.y, p.z + 0.9 * p.x * p.x)
    m.blob((0, 0, 1.33), (0.50, 0.40, 0.045), "wood", "Top", seg=16, rings=6, shape=brim)
    m.lathe([(0, 1.56), (0.10, 1.58), (0.19, 1.55), (0.235, 1.36)], "wood", "Top", seg=12)
    m.lathe([(0.232, 1.42), (0.24, 1.36), (0.23, 1.33)], "coral", "Top", seg=12)
    m.slab(star(0.085, 0.5), 0.03, "sun", "Spine", at=(0.10, -0.275, 0.46), bevel=0.008)


def fairy_lights(m, k, head):
    for i in range(16):
        t = i / 15
        a, z = 2 * pi * 2.2 * t + 0.6, 0.70 + 0.58 * t
        if sin(a) < -0.45 and z < 1.16:
            continue
        m.blob(
            (0.40 * cos(a), 0.385 * sin(a), z),
            (0.038, 0.038, 0.038),
            ("sun", "coral", "cyan", "pink")[i % 4],
            "Head",
            seg=6,
            rings=4,
            finish=GLOW,
        )
    m.slab(star(0.15, 0.5), 0.07, "sun", "Top", at=(0, 0, 1.52), bevel=0.02)


def top_hat(m, k, head):
    m.lathe(
        [(0, 1.62), (0.17, 1.62), (0.19, 1.60), (0.165, 1.34), (0.29, 1.32), (0.29, 1.29), (0.10, 1.28)], "navy", "Top", seg=14
    )
    m.lathe([(0.172, 1.42), (0.18, 1.38), (0.172, 1.34)], "coral", "Top", seg=12)
    m.tube([(0.10, 0.20, 0.26), (-0.20, 0.26, 0.84)], 0.022, "wood", "Spine", seg=5, steps=1)
    m.blob((-0.24, 0.27, 0.92), (0.12, 0.05, 0.10), "slate", "Spine", seg=8, rings=5)


def comet(m, k, head):
    m.lathe([(0, 1.385), (0.20, 1.35), (0.35, 1.20), (0.405, 1.05), (0.385, 1.04)], "chalk", "Head", seg=12, at=(0, 0.02, 0))
    for i, c in enumerate(("coral", "orange", "sun")):
        m.tube(
            [(0.07 * (i - 1), 0.10, 1.36), (0.11 * (i - 1), 0.36, 1.46), (0.13 * (i - 1), 0.62, 1.36 + 0.05 * i)],
            (0.06, 0.05, 0.008),
            c,
            "Top",
            seg=5,
            steps=1,
        )


def skin(toy, name, extras=None, add=(), without=(), **change):
    look = next(k for k in CHARACTERS if k.name == toy)
    kept = [e for e in look.extras if e not in without]
    change.setdefault("paint", {})
    return replace(look, name=f"{toy}_{name}", extras=(kept if extras is None else extras) + list(add), **change)


SKINS = [
    skin("yolk", "easter_egg", add=[shell_dots], paint=dict(shell="#FFE3F0")),
    skin("yolk", "boiled_sailor", add=[sailor]),
    skin(
        "yolk",
        "dino_hatchling",
        add=[spikes("orange", ((0.20, 1.36), (0.34, 1.18), (0.38, 0.96)))],
        skin="leaf",
        suit="leaf",
        boots="moss",
        paint=dict(shell="#FFF0C8"),
    ),
    skin(
        "mop",
        "licorice",
        add=[allsorts],
        skin="#A06FDE",
        suit="berry",
        boots="ink",
        eyes="white",
        paint=dict(ear="sun", scarf="cyan"),
    ),
    skin("mop", "postbunny", add=[post_cap], skin="#F0D2A4", suit="blue", paint=dict(scarf="sun")),
    skin(
        "mop",
        "moon_rabbit",
        add=[moon],
        skin="#8E9BF0",
        suit="navy",
        boots="grape",
        cheeks="lilac",
        paint=dict(ear="glow", scarf="lilac"),
    ),
    skin("mop", "bubblegum", add=[gum], skin="#86E6EA", suit="berry", boots="grape", paint=dict(ear="pink", scarf="sun")),
    skin("mop", "carrot", add=[carrot_top], skin="#FF9C48", suit="leaf", boots="moss", paint=dict(ear="cream", scarf="lime")),
    skin("mop", "honeybee", add=[honeybee], skin="#FFDC57", suit="sun", boots="ink", paint=dict(ear="orange", scarf="chalk")),
    skin("toastie", "rye", add=[seeds], skin="#B5794A", suit="moss", paint=dict(crust="#5E3B34")),
    skin("toastie", "jam_session", add=[jam], without=[butter], suit="grape"),
    skin("toastie", "golden_waffle", add=[waffle], without=[butter], skin="#FFC94D", suit="wood", paint=dict(crust="#E8A02C")),
    skin("croak", "tree_frog", extras=[frog_eyes, leaf_crown], skin="lime", suit="leaf", boots="orange", belly="cream"),
    skin("croak", "prince", add=[cape("berry")], skin="#8FD6F5", suit="grape", boots="chalk", belly="lilac"),
    skin(
        "croak",
        "tin_emperor",
        add=[wind_up],
        skin="steel",
        suit="slate",
        boots="coral",
        belly="steel",
        paint=dict(crown="coral"),
    ),
    skin("ogle", "mint", skin="mint", suit="mint", boots="moss", belly="chalk", paint=dict(horn="chalk", hair="coral")),
    skin("ogle", "night_watch", extras=[nightcap], skin="slate", suit="blue", boots="navy", belly="sky"),
    skin("ogle", "disco_ball", add=[disco], skin="#B9A6E8", suit="berry", boots="sun", belly="pink", paint=dict(hair="berry")),
    skin("finn", "tiger_shark", add=[stripes], suit="orange", boots="bark"),
    skin("finn", "lifeguard", add=[float_ring], suit="coral", boots="sun"),
    skin("finn", "deep_sea_lamp", add=[lure], suit="navy", boots="cyan", belly="cyan"),
    skin("prickles", "desert_rose", add=[rose], without=[flower], skin="#E98AA0", suit="sand", boots="bark", cheeks="berry"),
    skin("prickles", "sheriff", add=[sheriff], without=[flower], skin="leaf", suit="bark", boots="wood"),
    skin("prickles", "christmas_cactus", add=[fairy_lights], without=[flower], suit="coral", boots="chalk"),
    skin("ember", "arctic_fox", skin="#EAF6FF", suit="sky", boots="navy", paint=dict(tip="cyan", goggles="navy")),
    skin("ember", "chimney_sweep", add=[top_hat], without=[goggles], skin="#948CBC", suit="chalk", boots="ink"),
    skin(
        "ember", "comet_pilot", add=[comet], without=[tool_belt], suit="blue", boots="sun", paint=dict(tip="sun", strap="navy")
    ),
]

for look in SKINS:
    MODELS["Character/" + look.name] = partial(build, look)
