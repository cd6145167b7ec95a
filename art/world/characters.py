"""Characters.

Every character is a Look: a head shape, colours, a face, and a list of extras that form the silhouette.
The match camera sees toys from above, so the idea of a character must be ABOVE its eyes.
"""
from dataclasses import dataclass, field, replace
from functools import partial
from math import cos, pi, sin
import poses
from clips import CLIPS
from toykit import *
import rig

HEAD = Vector((0, 0, 0.93))


@dataclass
class Look:
    name: str
    skin: str  # colour of head and hands
    suit: str  # colour of body and arms
    boots: str
    head: tuple = (0.43, 0.39, 0.37)  # radii
    square: float = 2.3
    taper: float = -0.05
    belly: str = None
    eyes: str = "round"  # round, white, cyclops, none
    eye_at: tuple = (0.165, 0.91)  # x, z
    brow: float = 0  # > 0 angry, < 0 worried, 0 none
    mouth: str = "smile"  # smile, grin, buck, fangs, none
    cheeks: str = "pink"
    extras: list = field(default_factory=list)
    make_head: object = None  # f(m, k) for a head that isn't a ball; returns the part that carries the face
    paint: dict = field(default_factory=dict)  # colours that extras refer to by name; skins change them


# ---- the shared body
def legs(m, suit, boots, wide=0.15, hip=0.30):
    for s, side in ((1, "L"), (-1, "R")):
        foot = "Foot_" + side
        m.tube(
            [(s * wide * 0.8, 0, hip), (s * wide, 0.01, hip * 0.6), (s * wide, 0, 0.10)],
            (0.085, 0.075, 0.08),
            suit,
            ("Hips", foot),
            seg=7,
            steps=1,
        )
        m.blob((s * (wide + 0.005), -0.05, 0.085), (0.115, 0.165, 0.085), boots, foot, square=2.6, seg=10, rings=5)


def arms(m, suit, mitten, root=0.19):
    for s, hand in ((1, "Hand_L"), (-1, "Hand_R")):
        m.tube(
            [(s * root, 0.01, 0.50), (s * 0.32, 0.02, 0.47), (s * 0.39, -0.04, 0.43)],
            (0.075, 0.07, 0.065),
            suit,
            ("Spine", hand),
            seg=7,
            steps=2,
        )
        m.blob((s * 0.41, -0.07, 0.42), (0.098, 0.105, 0.10), mitten, hand, seg=9, rings=6)
        m.blob((s * 0.345, -0.12, 0.45), (0.04, 0.04, 0.05), mitten, hand, seg=6, rings=4)


def body(m, k):
    legs(m, k.suit, k.boots)
    arms(m, k.suit, k.skin)
    torso = m.blob((0, 0, 0.40), (0.245, 0.205, 0.235), k.suit, "Spine", square=2.4, taper=-0.16, seg=14, rings=8)
    if k.belly:
        m.sticker(torso, oval(0.14, 0.14, 16), k.belly, "Spine", at=(0, 0.375), lift=0.015, rows=3)
    return torso


def lid(m, part, x, z, w, bone="Head"):
    """A closed eye for a smiling face. The open eye covers it until that sinks into the head."""
    m.stroke(part, arc(w * 0.86, w * 0.62, 5), w * 0.50, "ink", bone, at=(x, z - w * 0.30), lift=0.009)


def face(m, k, head):
    ex, ez = k.eye_at
    mz = ez - 0.125
    if k.eyes == "cyclops":
        lid(m, head, 0, ez, 0.16)
        m.sticker(head, oval(0.185, 0.185, 18), "chalk", "Eyes", at=(0, ez), lift=0.014, rows=3)
        m.sticker(head, oval(0.10, 0.12), "ink", "Eyes", at=(0, ez - 0.02), lift=0.020)
        m.sticker(head, oval(0.042, 0.05, 8), "chalk", "Eyes", at=(-0.04, ez + 0.045), lift=0.027, rows=1)
        mz = ez - 0.235
        m.stroke(head, arc(0.13, 0.03), 0.05, "ink", "Head", at=(0, ez + 0.225), lift=0.014)
    elif k.eyes != "none":
        for s in (1, -1):
            lid(m, head, s * ex, ez, 0.085 if k.eyes == "white" else 0.07)
            if k.eyes == "white":
                m.sticker(head, oval(0.105, 0.135), "chalk", "Eyes", at=(s * ex, ez + 0.01), lift=0.013)
            w, h, x = (0.062, 0.09, s * (ex - 0.018)) if k.eyes == "white" else (0.068, 0.105, s * ex)
            m.sticker(head, oval(w, h), "ink", "Eyes", at=(x, ez), lift=0.018)
            m.sticker(head, oval(0.027, 0.036, 8), "chalk", "Eyes", at=(x - 0.022, ez + 0.045), lift=0.023, rows=1)
            if k.brow:
                m.stroke(
                    head,
                    [(-0.085, -s * 0.045 * k.brow), (0.085, s * 0.045 * k.brow)],
                    0.045,
                    "ink",
                    "Head",
                    at=(s * ex, ez + 0.165),
                    lift=0.02,
                )
            if k.cheeks:
                m.sticker(head, oval(0.055, 0.036, 10), k.cheeks, "Head", at=(s * (ex + 0.095), ez - 0.125), lift=0.009, rows=1)
    if k.mouth == "smile":
        m.stroke(head, arc(0.06, -0.035), 0.026, "ink", "Head", at=(0, mz))
    if k.mouth in ("grin", "buck", "fangs"):
        m.sticker(head, grin(0.105, 0.10), "ink", "Head", at=(0, mz), lift=0.012)
        m.sticker(head, oval(0.055, 0.032, 10), "coral", "Head", at=(0, mz - 0.065), lift=0.018, rows=1)
        if k.mouth == "buck":
            m.sticker(head, rounded(0.042, 0.03, 0.012, 3), "chalk", "Head", at=(0, mz - 0.018), lift=0.02, rows=1)
        if k.mouth == "fangs":
            for s in (1, -1):
                m.sticker(
                    head,
                    [(-0.024, 0.025), (0.024, 0.025), (0, -0.035)],
                    "chalk",
                    "Head",
                    at=(s * 0.055, mz - 0.02),
                    lift=0.02,
                    rows=1,
                )


# ---- extras: f(m, k, head) adds parts to the bone "Head", or to "Spine" for clothes
def bunny_ears(m, k, head):
    for up, pts in (
        (1, [(0.17, 0.04, 1.20), (0.22, 0.05, 1.46), (0.25, 0.06, 1.70)]),
        (0, [(-0.17, 0.04, 1.20), (-0.22, 0.04, 1.42), (-0.36, 0.0, 1.54), (-0.52, -0.05, 1.46), (-0.57, -0.09, 1.30)]),
    ):
        m.tube(
            pts,
            (0.09, 0.135, 0.08) if up else (0.09, 0.125, 0.135, 0.12, 0.085),
            k.skin,
            "Top",
            seg=10,
            steps=3,
            flat=0.5,
            across=(1, 0, 0),
        )
        m.tube(
            [(x, y - 0.045, z) for x, y, z in (pts if up else pts[:4])],
            (0.03, 0.085, 0.03) if up else (0.03, 0.075, 0.085, 0.04),
            k.paint.get("ear", "pink"),
            "Top",
            seg=8,
            steps=3,
            flat=0.5,
            across=(1, 0, 0),
            finish=PLAIN,
        )
    m.blob((0, 0.23, 0.30), (0.11, 0.11, 0.11), k.skin, "Tail", seg=8, rings=6)


def scarf(m, k, head):
    m.lathe(
        [(0.15, 0.665), (0.235, 0.64), (0.265, 0.60), (0.235, 0.555), (0.15, 0.54)],
        k.paint.get("scarf", "coral"),
        "Spine",
        seg=14,
    )
    m.tube(
        [(0.14, 0.18, 0.60), (0.20, 0.32, 0.52), (0.26, 0.46, 0.56)],
        (0.05, 0.075, 0.06),
        k.paint.get("scarf", "coral"),
        "Spine",
        seg=6,
        flat=0.5,
    )


def frog_eyes(m, k, head):
    for s in (1, -1):
        b = m.blob((s * 0.22, -0.10, 1.24), (0.145, 0.145, 0.145), k.skin, "Head", seg=12, rings=8)
        lid(m, b, s * 0.22, 1.25, 0.085)
        m.sticker(b, oval(0.098, 0.098), "chalk", "Eyes", at=(s * 0.22, 1.25), lift=0.017, rows=3)
        m.sticker(b, oval(0.056, 0.07), "ink", "Eyes", at=(s * 0.205, 1.25), lift=0.022)
        m.sticker(b, oval(0.02, 0.026, 8), "chalk", "Eyes", at=(s * 0.205 - 0.02, 1.28), lift=0.027, rows=1)
    m.stroke(head, arc(0.23, -0.07, 11), 0.03, "ink", "Head", at=(0, 0.90))
    m.sticker(head, oval(0.06, 0.05, 10), "coral", "Head", at=(0.10, 0.815), rows=1)


def crown(m, k, head):
    m.lathe(
        [(0.0, 1.29), (0.12, 1.29), (0.155, 1.47), (0.175, 1.47), (0.145, 1.26)],
        k.paint.get("crown", "sun"),
        "Top",
        seg=20,
        at=(0, 0.06, 0.02),
        wave=lambda a, i: 0.055 * (1 if cos(5 * a) > 0 else -1) if i in (2, 3) else 0,
    )
    for i in range(5):
        m.blob(
            (0.175 * cos(2 * pi * i / 5), 0.06 + 0.175 * sin(2 * pi * i / 5), 1.545),
            (0.03, 0.03, 0.03),
            "coral",
            "Top",
            seg=6,
            rings=4,
        )


def cactus(m, k, head):
    for a in (0, 45, 90, 135, 180, 225, 315):  # pale spines along the ribs, except over the face
        for z in (0.80, 1.02, 1.24):
            x, y = cos(a * pi / 180), sin(a * pi / 180)
            r = 0.385 if z < 1.2 else 0.33
            m.blob((x * r, y * r * 0.95, z), (0.018, 0.018, 0.038), "lime", "Head", seg=4, rings=2, finish=PLAIN)
    m.tube([(0.34, 0, 0.98), (0.52, 0, 0.98), (0.56, 0, 1.16)], (0.085, 0.09, 0.08), k.skin, "Head", seg=8)
    m.tube([(-0.34, 0, 1.08), (-0.50, 0, 1.08), (-0.54, 0, 1.22)], (0.075, 0.08, 0.07), k.skin, "Head", seg=8)


def flower(m, k, head):
    for i in range(5):
        a = 2 * pi * i / 5
        m.blob((0.10 * cos(a), 0.10 * sin(a), 1.41), (0.085, 0.085, 0.04), "berry", "Top", seg=8, rings=4)
    m.blob((0, 0, 1.44), (0.055, 0.055, 0.04), "sun", "Top", seg=8, rings=4)


def flower_pot(m, k, head):
    m.lathe(
        [(0.20, 0.62), (0.27, 0.62), (0.285, 0.59), (0.285, 0.52), (0.265, 0.50), (0.20, 0.22), (0.15, 0.20)],
        k.suit,
        "Spine",
        seg=16,
    )


def shark_hood(m, k, head):
    hood = lambda p: (p.x, max(p.y, -0.17 - 0.42 * max(0, p.z - 0.10)), p.z)
    m.blob(
        HEAD + Vector((0, 0.035, 0.03)),
        (0.475, 0.43, 0.42),
        k.suit,
        "Head",
        square=2.3,
        taper=-0.05,
        seg=20,
        rings=12,
        shape=hood,
    )
    m.slab(
        [(-0.02, 1.26), (0.30, 1.24), (0.34, 1.66), (0.20, 1.58), (0.06, 1.42)],
        0.10,
        k.suit,
        "Top",
        bevel=0.03,
        at=(0, 0, 0),
        rot=(0, 0, 90),
    )
    for i in range(9):  # a ring of teeth around the face
        a = pi * (0.02 + 0.96 * i / 8)
        x, z = 0.36 * cos(a), 0.97 + 0.31 * sin(a)
        y = -0.275 + 0.12 * (x / 0.36) ** 2 - (0.02 if 2 < i < 6 else 0)
        m.tube(
            [(x, y, z), (x * 0.80, y - 0.05, 0.97 + (z - 0.97) * 0.76)],
            (0.05, 0.008),
            "chalk",
            "Head",
            seg=5,
            steps=1,
            finish=PLAIN,
        )
    for s in (1, -1):
        m.blob((s * 0.33, -0.10, 1.22), (0.045, 0.045, 0.055), "ink", "Head", seg=8, rings=5, finish=PLAIN)
    m.slab(
        [(-0.06, 0.34), (0.0, 0.26), (0.34, 0.46), (0.36, 0.62), (0.22, 0.50)],
        0.08,
        k.suit,
        "Tail",
        at=(0, 0.10, -0.06),
        rot=(0, 0, 90),
    )


def chick(m, k, head):
    m.lathe(
        [(0, 1.40), (0.13, 1.375), (0.27, 1.29), (0.375, 1.16), (0.405, 1.08), (0.37, 1.08)],
        k.paint.get("shell", "chalk"),
        "Head",
        seg=40,
        wave=lambda a, i: 0.05 * cos(10 * a - pi / 4) if i > 3 else 0,
    )
    m.tube([(0, 0, 1.36), (0.03, 0.02, 1.47), (0.10, 0.03, 1.52)], (0.035, 0.035, 0.015), k.skin, "Top", seg=6)
    m.tube([(0, 0.0, 1.36), (-0.05, 0.02, 1.44), (-0.11, 0.03, 1.45)], (0.03, 0.03, 0.012), k.skin, "Top", seg=6)
    m.blob((0, -0.40, 0.835), (0.10, 0.115, 0.05), "orange", "Head", seg=10, rings=6)
    m.blob((0, -0.375, 0.785), (0.07, 0.08, 0.035), "clay", "Head", seg=8, rings=5)


def shell_pants(m, k, head):
    m.lathe(
        [(0.20, 0.42), (0.268, 0.42), (0.265, 0.30), (0.20, 0.19), (0.10, 0.16)],
        k.paint.get("shell", "chalk"),
        "Hips",
        seg=40,
        wave=lambda a, i: 0.04 * cos(10 * a - pi / 4) if i < 2 else 0,
    )


BREAD = [
    (0.34, 0.60),
    (0.375, 0.66),
    (0.37, 0.98),
    (0.43, 1.06),
    (0.45, 1.17),
    (0.40, 1.28),
    (0.27, 1.335),
    (0, 1.35),
    (-0.27, 1.335),
    (-0.40, 1.28),
    (-0.45, 1.17),
    (-0.43, 1.06),
    (-0.37, 0.98),
    (-0.375, 0.66),
    (-0.34, 0.60),
]


def bread_head(m, k):
    m.slab(BREAD, 0.40, k.paint.get("crust", "bark"), "Head", bevel=0.05, at=(0, 0.02, 0))
    crumb = [(x * 0.90, 0.975 + (z - 0.975) * 0.90) for x, z in BREAD]
    return m.slab(crumb, 0.44, k.skin, "Head", bevel=0.03, at=(0, 0.01, 0), finish=PLAIN)


def butter(m, k, head):
    m.box((0.06, -0.02, 1.385), (0.25, 0.24, 0.085), k.paint.get("butter", "sun"), "Top", bevel=0.025, rot=(0, 6, 20))
    m.tube(
        [(0.17, -0.18, 1.36), (0.19, -0.215, 1.26), (0.19, -0.21, 1.17)],
        (0.045, 0.04, 0.05),
        k.paint.get("butter", "sun"),
        "Top",
        seg=6,
    )


def monster(m, k, head):
    for s in (1, -1):
        m.tube(
            [(s * 0.22, 0, 1.20), (s * 0.36, 0, 1.34), (s * 0.34, -0.02, 1.52)],
            (0.095, 0.075, 0.015),
            k.paint.get("horn", "sun"),
            "Head",
            seg=8,
            steps=2,
        )
    for i, x in enumerate((-0.08, 0.0, 0.08)):
        m.tube(
            [(x, 0.06, 1.27), (x * 1.4, 0.07, 1.38), (x * 2.1, 0.02, 1.44 + 0.04 * (i == 1))],
            (0.05, 0.04, 0.01),
            k.paint.get("hair", "mint"),
            "Top",
            seg=6,
        )
    m.tube([(0, 0.18, 0.28), (0, 0.36, 0.22), (0.06, 0.50, 0.34)], (0.09, 0.07, 0.02), k.skin, "Tail", seg=7)


def fox(m, k, head):
    for s in (1, -1):
        m.tube(
            [(s * 0.24, 0.02, 1.14), (s * 0.32, 0.02, 1.36), (s * 0.37, 0.0, 1.58)],
            (0.155, 0.115, 0.015),
            k.skin,
            "Top",
            seg=8,
            steps=2,
            flat=0.6,
        )
        m.tube(
            [(s * 0.265, -0.055, 1.20), (s * 0.325, -0.05, 1.36), (s * 0.355, -0.035, 1.48)],
            (0.085, 0.065, 0.01),
            "ink",
            "Top",
            seg=6,
            steps=1,
            flat=0.5,
            finish=PLAIN,
        )
        m.tube(
            [(s * 0.30, -0.10, 0.80), (s * 0.43, -0.08, 0.76), (s * 0.54, -0.02, 0.79)],
            (0.11, 0.085, 0.01),
            "chalk",
            "Head",
            seg=7,
            flat=0.7,
        )
    m.blob((0, -0.33, 0.80), (0.165, 0.13, 0.105), "chalk", "Head", seg=12, rings=7)
    m.blob((0, -0.455, 0.845), (0.045, 0.035, 0.032), "ink", "Head", seg=8, rings=5)
    m.tube(
        [(0, 0.16, 0.28), (0.06, 0.40, 0.24), (0.14, 0.56, 0.46), (0.12, 0.52, 0.74)],
        (0.06, 0.13, 0.155, 0.02),
        lambda p: k.paint.get("tip", "chalk") if p.z > 0.60 else k.skin,
        "Tail",
        seg=9,
        steps=3,
    )


def goggles(m, k, head):
    m.lathe(
        [(0.385, 1.17), (0.415, 1.15), (0.43, 1.09), (0.41, 1.07)],
        k.paint.get("strap", "bark"),
        "Head",
        seg=20,
        at=(0, -0.005, 0.01),
    )
    for s in (1, -1):
        m.lathe(
            [(0, 0.03), (0.085, 0.03), (0.115, 0.05), (0.125, 0.02), (0.12, -0.06), (0, -0.06)],
            k.paint.get("goggles", "sun"),
            "Head",
            seg=14,
            at=(s * 0.135, -0.375, 1.16),
            rot=(68, 0, s * 18),
        )
        m.lathe(
            [(0, 0.045), (0.085, 0.034)],
            "cyan",
            "Head",
            seg=12,
            at=(s * 0.135, -0.375, 1.16),
            rot=(68, 0, s * 18),
            finish=PLAIN,
        )


def tool_belt(m, k, head):
    m.lathe([(0.20, 0.33), (0.262, 0.33), (0.265, 0.27), (0.20, 0.25)], "bark", "Spine", seg=16)
    m.box((0, -0.255, 0.30), (0.10, 0.05, 0.09), "sun", "Spine", bevel=0.015)


def apron(m, k, head):
    torso = m.blob((0, 0, 0.40), (0.252, 0.212, 0.238), k.suit, "Spine", square=2.4, taper=-0.16, seg=14, rings=8)
    m.sticker(torso, rounded(0.125, 0.13, 0.05), "chalk", "Spine", at=(0, 0.375), lift=0.018, rows=4)
    m.sticker(torso, star(0.06, 0.5), "sun", "Spine", at=(0, 0.39), lift=0.032, rows=1)


CHARACTERS = [
    Look("mop", "chalk", "sky", "navy", mouth="buck", extras=[bunny_ears, scarf]),
    Look(
        "croak",
        "leaf",
        "blue",
        "sun",
        head=(0.47, 0.39, 0.33),
        eyes="none",
        mouth="none",
        cheeks=None,
        belly="lime",
        extras=[frog_eyes, crown],
    ),
    Look(
        "prickles",
        "moss",
        "clay",
        "bark",
        head=(0.37, 0.36, 0.43),
        square=3.0,
        taper=0,
        eyes="white",
        mouth="grin",
        brow=1,
        cheeks="lime",
        extras=[cactus, flower, flower_pot],
    ),
    Look(
        "finn",
        "#FFC9A0",
        "slate",
        "coral",
        head=(0.41, 0.36, 0.36),
        belly="chalk",
        mouth="grin",
        eye_at=(0.15, 0.93),
        extras=[shark_hood],
    ),
    Look(
        "yolk",
        "sun",
        "sun",
        "orange",
        head=(0.40, 0.38, 0.38),
        mouth="none",
        cheeks="orange",
        eye_at=(0.17, 0.94),
        extras=[chick, shell_pants],
    ),
    Look(
        "toastie", "#F4C987", "berry", "chalk", mouth="grin", eye_at=(0.17, 0.98), extras=[butter, apron], make_head=bread_head
    ),
    Look(
        "ogle",
        "grape",
        "grape",
        "ink",
        head=(0.42, 0.38, 0.40),
        belly="lilac",
        eyes="cyclops",
        eye_at=(0, 0.99),
        mouth="fangs",
        extras=[monster],
    ),
    Look("ember", "orange", "mint", "bark", mouth="none", cheeks=None, eye_at=(0.175, 0.92), extras=[fox, goggles, tool_belt]),
]


def build(k):
    m = Model(k.name, close=True)
    body(m, k)
    if k.make_head:
        head = k.make_head(m, k)
    else:
        head = m.blob(HEAD, k.head, k.skin, "Head", square=k.square, taper=k.taper, seg=20, rings=12)
    face(m, k, head)
    for extra in k.extras:
        extra(m, k, head)
    skeleton = rig.make_rig()
    rig.bind(m.finish(), skeleton)
    export("Character/" + k.name, export_skins=True)


def clips():
    """The clips of all characters, on the skeleton alone."""
    rig.add_clips(rig.make_rig(), CLIPS)
    export("Character/clips", animations=True, export_force_sampling=True, export_optimize_animation_size=True)


MODELS["Character/clips"] = clips
for look in CHARACTERS:
    MODELS["Character/" + look.name] = partial(build, look)
