"""Characters that players can't choose. They use the skeleton of the toys, so all clips work for them, too."""
from math import cos, pi, sin
from characters import *


def eyes(m, part, x, z, w=0.055, h=0.08, brow=0, white=False, bone="Eyes"):
    for s in (1, -1):
        if bone == "Eyes":
            lid(m, part, s * x, z, w)
        if white:
            m.sticker(part, oval(w * 1.6, h * 1.45), "chalk", bone, at=(s * x, z), lift=0.013)
        m.sticker(part, oval(w, h), "ink", bone, at=(s * x * (0.9 if white else 1), z), lift=0.018)
        m.sticker(
            part,
            oval(w * 0.4, h * 0.35, 8),
            "chalk",
            bone,
            at=(s * x * (0.9 if white else 1) - w * 0.3, z + h * 0.42),
            lift=0.023,
            rows=1,
        )
        if brow:
            m.stroke(
                part,
                [(-0.08, -s * 0.045 * brow), (0.08, s * 0.045 * brow)],
                0.045,
                "ink",
                "Head",
                at=(s * x, z + h + 0.07),
                lift=0.02,
            )


def wobble(m):
    """The practice partner. It tips over and always comes up again."""
    m.blob((0, 0, 0.36), (0.42, 0.40, 0.36), "coral", "Spine", seg=20, rings=12)
    m.lathe([(0.405, 0.47), (0.425, 0.43), (0.425, 0.38), (0.40, 0.34)], "sun", "Spine", seg=20)
    m.slab(star(0.12, 0.5), 0.05, "chalk", "Spine", at=(0, -0.385, 0.29), bevel=0.012)
    head = m.blob((0, 0, 0.88), (0.33, 0.31, 0.30), "cream", "Head", seg=18, rings=11)
    eyes(m, head, 0.13, 0.91)
    m.stroke(head, arc(0.07, -0.045), 0.026, "ink", "Head", at=(0, 0.78))
    for s in (1, -1):
        m.sticker(head, oval(0.05, 0.034, 10), "pink", "Head", at=(s * 0.21, 0.80), lift=0.009, rows=1)
    m.lathe([(0, 1.36), (0.03, 1.34), (0.27, 1.10), (0.26, 1.06)], "sky", "Top", seg=14)
    m.blob((0, 0, 1.37), (0.065, 0.065, 0.065), "sun", "Top", seg=9, rings=6)


def duster(m):
    """Feathers everywhere except on the face. The handle sticks out at the top."""
    legs(m, "wood", "wood", 0.11, 0.26)
    for ring, (n, r, z, l) in enumerate(((8, 0.20, 0.40, 0.30), (9, 0.24, 0.62, 0.32), (7, 0.16, 0.86, 0.32))):
        for i in range(n):
            a = 2 * pi * (i + 0.5 * (ring % 2)) / n
            if ring and sin(a) < -0.75:
                continue
            d = Vector((cos(a), sin(a), 0))
            path = [d * r * 0.5, d * (r + l * 0.4) + Vector((0, 0, 0.05)), d * (r + l * 0.8) - Vector((0, 0, 0.12))]
            m.tube(
                [p + Vector((0, 0, z)) for p in path],
                (0.10, 0.15, 0.05),
                ("pink", "berry")[(i + ring) % 2],
                "Spine" if ring < 1 else "Head",
                seg=6,
                flat=0.55,
                across=(-d.y, d.x, 0),
            )
    core = m.blob((0, -0.16, 0.66), (0.27, 0.27, 0.25), "#FFD3DC", "Head", seg=14, rings=9)
    eyes(m, core, 0.10, 0.70, 0.045, 0.07, 1)
    m.sticker(core, grin(0.07, 0.06), "ink", "Head", at=(0, 0.58), lift=0.012)
    arms(m, "berry", "pink", 0.16)
    m.tube([(0, 0.02, 0.95), (0, 0.03, 1.18), (0, 0.03, 1.42)], (0.05, 0.045, 0.055), "sun", "Top", seg=7, steps=1)


def scrubber(m):
    for s, side in ((1, "L"), (-1, "R")):
        for i in range(3):
            for y in (-0.20, 0.0, 0.20):
                m.tube(
                    [(s * (0.07 + 0.12 * i), y, 0.24), (s * (0.08 + 0.14 * i), y * 1.15, 0.0)],
                    (0.055, 0.065),
                    ("chalk", "mint")[(i + int(y * 5)) % 2],
                    ("Hips", "Foot_" + side),
                    seg=5,
                    steps=1,
                )
    block = m.blob((0, 0, 0.44), (0.46, 0.34, 0.22), "sky", "Spine", square=3.6, seg=20, rings=10)
    m.blob((0, 0, 0.28), (0.44, 0.32, 0.07), "wood", "Spine", square=4, seg=18, rings=6)
    eyes(m, block, 0.15, 0.50, 0.055, 0.075, 1, True, "Spine")
    m.stroke(block, [(-0.09, 0), (0.09, 0)], 0.03, "ink", "Spine", at=(0, 0.35))
    m.tube([(-0.26, 0.06, 0.62), (-0.20, 0.04, 0.82), (0.20, 0.04, 0.82), (0.26, 0.06, 0.62)], 0.06, "navy", "Top", seg=7)
    for x, y, z, r in (
        (0.30, -0.16, 0.68, 0.09),
        (0.38, 0.05, 0.66, 0.07),
        (-0.36, -0.10, 0.67, 0.08),
        (-0.22, -0.22, 0.66, 0.06),
    ):
        m.blob((x, y, z), (r, r, r), "chalk", "Spine", seg=8, rings=6, finish=PLAIN)


def spritz(m):
    """A spray bottle on legs."""
    legs(m, "cyan", "coral", 0.13)
    arms(m, "cyan", "coral", 0.17)
    bottle = m.lathe(
        [(0, 0.98), (0.11, 0.98), (0.13, 0.90), (0.29, 0.74), (0.32, 0.60), (0.32, 0.30), (0.27, 0.22), (0, 0.20)],
        "cyan",
        "Spine",
        seg=18,
        clean=True,
    )
    m.lathe([(0.318, 0.50), (0.335, 0.48), (0.335, 0.30), (0.31, 0.28)], "chalk", "Spine", seg=18)
    eyes(m, bottle, 0.12, 0.66, 0.045, 0.065, 0, True, "Eyes")
    m.box((0, -0.04, 1.12), (0.24, 0.42, 0.20), "coral", "Head", bevel=0.05)
    m.lathe([(0.15, 0.06), (0.16, 0.03), (0.15, -0.05)], "chalk", "Head", at=(0, 0, 0.98), seg=12)
    m.tube([(0, -0.24, 1.16), (0, -0.40, 1.16)], (0.065, 0.05), "sun", "Head", seg=8, steps=1)
    m.tube([(0, -0.15, 1.04), (0, -0.24, 0.96), (0, -0.20, 0.86)], (0.05, 0.045, 0.03), "chalk", "Head", seg=6)
    m.blob((0, -0.47, 1.16), (0.06, 0.06, 0.06), "#D9F7FF", "Head", seg=8, rings=6, finish=PLAIN)


def bin_(m):
    """A dustbin with teeth. Its lid flaps when it moves."""
    legs(m, "slate", "navy", 0.18, 0.26)
    arms(m, "slate", "leaf", 0.30)
    can = m.lathe(
        [(0.40, 0.88), (0.43, 0.86), (0.42, 0.80), (0.34, 0.22), (0.28, 0.18), (0, 0.18)], "leaf", "Spine", seg=20, clean=True
    )
    for i in range(10):
        a = 2 * pi * (i + 0.5) / 10
        if sin(a) > -0.6:
            m.tube(
                [(0.40 * cos(a), 0.40 * sin(a), 0.76), (0.35 * cos(a), 0.35 * sin(a), 0.30)],
                0.028,
                "moss",
                "Spine",
                seg=5,
                steps=1,
            )
    eyes(m, can, 0.145, 0.60, 0.055, 0.075, 1, True, "Spine")
    m.sticker(can, grin(0.16, 0.12), "ink", "Spine", at=(0, 0.44), lift=0.012)
    for x in (-0.08, 0.08):
        m.sticker(can, [(-0.035, 0.02), (0.035, 0.02), (0, -0.045)], "chalk", "Spine", at=(x, 0.43), lift=0.02, rows=1)
    m.blob((0.08, 0.05, 0.90), (0.16, 0.12, 0.10), "sun", "Head", seg=9, rings=6)
    m.lathe([(0, 1.08), (0.20, 1.05), (0.41, 0.96), (0.45, 0.92), (0.42, 0.90), (0, 0.93)], "mint", "Top", seg=20)
    m.tube([(-0.10, 0, 1.06), (0, 0, 1.17), (0.10, 0, 1.06)], 0.035, "navy", "Top", seg=6)


def vacuum_king(m):
    """The boss. Its hose is attached to the right hand, so every attack is one with the hose."""
    for s, side in ((1, "L"), (-1, "R")):
        m.lathe(
            [(0, 0.07), (0.13, 0.07), (0.16, 0.04), (0.16, -0.04), (0.13, -0.07), (0, -0.07)],
            "navy",
            "Foot_" + side,
            seg=14,
            at=(s * 0.34, 0.05, 0.16),
            rot=(0, 90, 0),
        )
        m.lathe([(0, 0.02), (0.07, 0.0)], "sun", "Foot_" + side, seg=10, at=(s * 0.42, 0.05, 0.16), rot=(0, s * 90, 0))
    tank = m.blob((0, 0.02, 0.56), (0.46, 0.44, 0.42), "berry", "Spine", square=2.6, seg=24, rings=14)
    m.lathe([(0.45, 0.42), (0.48, 0.38), (0.48, 0.32), (0.44, 0.28)], "chalk", "Spine", seg=22)
    eyes(m, tank, 0.18, 0.74, 0.065, 0.09, 1.2, True, "Spine")
    m.stroke(tank, arc(0.12, 0.05), 0.035, "ink", "Spine", at=(0, 0.52))
    hose = [(-0.36, -0.10, 0.62), (-0.50, -0.20, 0.66), (-0.52, -0.22, 0.50), (-0.40, -0.10, 0.42)]
    m.tube(hose, (0.085, 0.085, 0.08, 0.08), "slate", ("Spine", "Hand_R"), seg=9, steps=4)
    m.lathe(
        [(0.07, 0.08), (0.10, 0.06), (0.20, -0.12), (0.22, -0.14), (0.18, -0.14), (0, -0.02)],
        "navy",
        "Hand_R",
        seg=14,
        at=(-0.40, -0.22, 0.42),
        rot=(-90, 0, 0),
    )
    m.tube([(0.42, 0.02, 0.56), (0.46, 0.0, 0.50), (0.40, -0.06, 0.42)], 0.05, "slate", ("Spine", "Hand_L"), seg=6)
    m.blob((0.41, -0.07, 0.42), (0.10, 0.10, 0.10), "chalk", "Hand_L", seg=9, rings=6)
    m.lathe(
        [(0.0, 0.97), (0.19, 0.97), (0.235, 1.19), (0.26, 1.19), (0.22, 0.93)],
        "sun",
        "Top",
        seg=20,
        wave=lambda a, i: 0.075 * (1 if cos(5 * a) > 0 else -1) if i in (2, 3) else 0,
    )
    for i in range(5):
        a = 2 * pi * i / 5
        m.blob((0.255 * cos(a), 0.255 * sin(a), 1.29), (0.04, 0.04, 0.04), "coral", "Top", seg=6, rings=4)
    m.tube([(0, 0.40, 0.50), (0.06, 0.58, 0.36), (-0.04, 0.70, 0.20)], (0.03, 0.03, 0.03), "navy", "Tail", seg=5)
    m.box((-0.04, 0.74, 0.16), (0.12, 0.09, 0.09), "navy", "Tail", bevel=0.02)


def monster_model(name, parts):
    def make():
        m = Model(name)
        parts(m)
        skeleton = rig.make_rig()
        rig.bind(m.finish(), skeleton)
        export("Character/" + name, export_skins=True)

    MODELS["Character/" + name] = make


for name, parts in dict(
    wobble=wobble, duster=duster, scrubber=scrubber, spritz=spritz, bin=bin_, vacuum_king=vacuum_king
).items():
    monster_model(name, parts)

# A plain toy that demonstrates poses.
MODELS["Character/chalk_toy"] = partial(build, Look("chalk_toy", "chalk", "#EFE6F4", "#D9CFE6", cheeks="pink"))
