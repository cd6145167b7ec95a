"""The lobby: robot host, chest and room."""
from math import cos, pi, sin
import faces, rig, robot
from toykit import *

MID = 1.30  # height of the screen's centre
SCREEN = (0.52, 0.41)  # half its size
FACE = (0.45, 0.21, -0.01)  # half the size of the face, height of its middle above that of the head
HEAD = 2.66
BUTTONS = dict(LT=(-0.79, 0.54, "sun"), RT=(0.79, 0.54, "sky"), LB=(-0.79, -0.50, "leaf"), RB=(0.79, -0.50, "berry"))


def dial(m, at, r, color, rot, deep=0.10, bone=None):
    return m.lathe([(0, deep), (r * 0.62, deep * 0.95), (r * 0.92, deep * 0.6), (r, 0)], color, bone, at=at, rot=rot, seg=18)


def glove(m, s, bone, color="coral"):
    """Open hand, fingers up, palm forwards: palm, three fingers, thumb towards the body."""
    at = Vector(HANDS[s])
    m.blob(at, (0.17, 0.10, 0.17), color, bone, seg=14, rings=8)
    for i, x in enumerate((-0.11, 0.0, 0.11)):
        path = [(x * 0.9, 0, 0.08), (x * 1.35, -0.01, 0.22), (x * 1.6, -0.04, 0.30 - 0.03 * (i != 1))]
        m.tube([at + Vector(p) for p in path], (0.062, 0.064, 0.055), color, bone, seg=7)
    thumb = [(-s * 0.10, -0.02, -0.02), (-s * 0.23, -0.04, 0.04), (-s * 0.27, -0.06, 0.13)]
    m.tube([at + Vector(p) for p in thumb], (0.062, 0.060, 0.05), color, bone, seg=7)
    m.lathe(
        [(0.10, 0.05), (0.15, 0.04), (0.16, -0.02), (0.13, -0.06), (0.08, -0.06)],
        "chalk",
        bone,
        at=at - Vector((0, 0, 0.17)),
        seg=12,
    )


SHOULDERS = {s: (s * 1.02, 0, 1.62) for s in (1, -1)}
ELBOWS = {s: (s * 1.44, -0.05, 1.64) for s in (1, -1)}
HANDS = {s: (s * 1.62, -0.16, 2.02) for s in (1, -1)}


def arm(m, s):
    side = "L" if s > 0 else "R"
    hand = Vector(HANDS[s]) - Vector((0, 0, 0.22))
    seg, steps = 8, 5
    points = [SHOULDERS[s], (s * 1.24, -0.02, 1.60), ELBOWS[s], (s * 1.57, -0.11, 1.70), hand]
    last = (len(points) - 1) * steps

    def slide(i):
        t = min(i // seg / last, 1) if i < (last + 1) * seg else float(i > (last + 1) * seg)
        a, b, k = ("Body", "Elbow_" + side, t * 2) if t < 0.5 else ("Elbow_" + side, "Hand_" + side, t * 2 - 1)
        k = k * k * (3 - 2 * k)
        return {a: 1 - k, b: k}

    m.tube(points, 0.08, "slate", slide, seg=seg, steps=steps)


SHELL = (1.0, 0.56, 0.84), 4.6  # radii and squareness of the body


def hem(m):
    """A rim round the lower end of the shell that lies on it everywhere."""
    (w, d, h), n, seg = *SHELL, 40
    co = []
    for z, out in ((0.755, 0.004), (0.745, 0.028), (0.72, 0.036), (0.66, 0.036), (0.57, 0.034), (0.49, 0.03), (0.44, 0.02), (0.425, -0.2)):
        k = (1 - min(abs((z - MID + 0.04) / h), 0.999) ** n) ** (1 / n)
        for u in (2 * pi * (i + 0.5) / seg for i in range(seg)):
            r = (abs(cos(u)) ** n + abs(sin(u)) ** n) ** (-1 / n)
            co.append((cos(u) * r * (w * k + out), sin(u) * r * (d * k + out), z))
    faces = [(k + i, k + seg + i, k + seg + (i + 1) % seg, k + (i + 1) % seg) for k in range(0, 7 * seg, seg) for i in range(seg)]
    m.add(co, faces, "coral", "Body")


def host():
    places = {"Btn_" + k: None for k in BUTTONS}
    m = Model("Robot")
    shell = m.blob((0, 0, MID - 0.04), SHELL[0], "chalk", "Body", square=SHELL[1], seg=32, rings=20, clean=True)
    hem(m)
    m.blob((0, 0, 0.27), (0.36, 0.36, 0.30), "sun", "Wheel", seg=16, rings=10)
    m.lathe([(0.30, 0.46), (0.47, 0.44), (0.47, 0.38), (0.36, 0.34)], "navy", "Body", seg=20)
    m.slab(rounded(0.61, 0.50, 0.17, 6), 0.12, "navy", "Body", at=(0, -0.545, MID), bevel=0.04)
    for k, (x, z, c) in BUTTONS.items():
        p, _ = m.press(shell, x, MID + z, -0.01)
        m.lathe([(0, 0.05), (0.135, 0.05), (0.165, 0.03), (0.17, -0.02)], "navy", "Body", at=p, rot=(90, 0, x * 25), seg=16)
        places["Btn_" + k] = p + Vector((0, -0.045, 0))
        dial(m, places["Btn_" + k], 0.125, c, (90, 0, x * 25), 0.12, "Btn_" + k)
    for i in range(3):
        m.lathe(
            [(0.16, 0.05), (0.25, 0.03), (0.25, -0.03), (0.16, -0.05)], "slate", "Neck", at=(0, 0, 2.08 + i * 0.085), seg=14
        )
    for s in (1, -1):
        dial(m, (s * 0.98, 0, 1.62), 0.20, "coral", (0, s * 90, 0), 0.12, "Body")
        for i in range(3):
            m.box((s * 0.985, -0.02, 1.18 - i * 0.12), (0.05, 0.42, 0.05), "stone", "Body", bevel=0.02)
        arm(m, s)
        glove(m, s, "Hand_L" if s > 0 else "Hand_R")
        door = "Door_L" if s > 0 else "Door_R"  # before the first start, shutters hide the screen
        for i in range(4):
            m.box((s * (0.07 + i * 0.135), -0.655, MID), (0.13, 0.04, 0.84), ("coral", "#FF8A70")[i % 2], door, bevel=0.015)
    m.lathe(
        [(0, 0.03), (0.24, 0.03), (0.27, 0.0), (0.27, -0.03)], "chalk", "Btn_Start", at=(0, -0.68, MID), rot=(90, 0, 0), seg=20
    )
    start = dial(m, (0, -0.70, MID), 0.20, "sun", (90, 0, 0), 0.11, "Btn_Start")
    m.slab([(-0.055, 0.085), (0.095, 0.0), (-0.055, -0.085)], 0.03, "chalk", "Btn_Start", at=(0, -0.815, MID), bevel=0.01)

    skull = m.blob((0, 0, HEAD), (0.70, 0.50, 0.42), "chalk", "Head", square=3.2, seg=28, rings=16)
    m.sticker(skull, rounded(0.54, 0.27, 0.20, 8), "navy", "Head", at=(0, HEAD - 0.035), lift=0.03, rows=6)
    for e in (1, -1):
        dial(m, (e * 0.66, 0, HEAD), 0.19, "coral", (0, e * 90, 0), 0.12, "Head")
    m.lathe(
        [(0, 0.30), (0.17, 0.285), (0.30, 0.20), (0.36, 0.08), (0.37, 0.02)], "coral", "Head", at=(0, 0.03, HEAD + 0.37), seg=18
    )
    m.lathe([(0.34, 0.06), (0.42, 0.03), (0.42, -0.02), (0.34, -0.05)], "sun", "Head", at=(0, 0.03, HEAD + 0.40), seg=18)
    m.tube([(0, 0.03, HEAD + 0.64), (0, 0.03, HEAD + 0.80)], 0.025, "steel", "Head", seg=6, steps=1)
    m.blob((0, 0.03, HEAD + 0.82), (0.06, 0.06, 0.05), "sun", "Propeller", seg=10, rings=6)
    for e, c in ((1, "sky"), (-1, "sun")):
        m.blob((e * 0.21, 0.03, HEAD + 0.83), (0.19, 0.075, 0.022), c, "Propeller", seg=10, rings=6, rot=(e * 18, 0, 0))

    skeleton = rig.make_rig("Rig", robot.bones(places))
    rig.bind(m.finish(reach=0.35, strength=0.7), skeleton)
    # the picture of the face slides over both halves; see faces.py
    w, h, mid = FACE
    for name, x0 in (("Eye_L", 0), ("Eye_R", -w)):
        half = Model(name)
        nx, nz = 8, 6
        flat = [(x0 + w * i / nx, HEAD + mid - h + 2 * h * j / nz) for j in range(nz + 1) for i in range(nx + 1)]
        pressed = [m.press(skull, x, z, 0.045) for x, z in flat]
        half.add(
            [p for p, _ in pressed],
            [(j * 9 + i, j * 9 + i + 1, j * 9 + i + 10, j * 9 + i + 9) for j in range(nz) for i in range(nx)],
            "#FFFFFF",
            normals=[n for _, n in pressed],
        )
        rig.hang(
            half.finish(shade=False, material="RobotFace", uv=lambda p: faces.uv(p.x / w, (p.z - HEAD - mid) / h)),
            skeleton,
            "Blink",
        )
    s = Model("Screen")
    n, (w, h) = 6, SCREEN
    edge = rounded(w, h, 0.12, n)
    s.add(
        [(0, 0, 0)] + [(x, 0, z) for x, z in edge],
        [(0, 1 + i, 1 + (i + 1) % len(edge)) for i in range(len(edge))],
        "#FFFFFF",
        normals=[Vector((0, -1, 0))] * (len(edge) + 1),
    )
    rig.hang(
        s.finish(at=(0, -0.625, MID), shade=False, material="RobotScreen", uv=lambda p: (0.5 + p.x / w / 2, 0.5 + p.z / h / 2)),
        skeleton,
        "Btn_Screen",
    )
    rig.add_clips(skeleton, robot.CLIPS)
    export("Lobby/robot", animations=True, export_skins=True, export_force_sampling=True, export_optimize_animation_size=True)


def chest():
    """Stands at the robot's side; what is in it comes out of the light."""
    m = Model("Chest")
    m.box((0, 0, 0.29), (1.15, 0.78, 0.56), "#C9783F", "Chest", bevel=0.06, clean=True)
    m.add([(x * 0.50, y * 0.32, 0.585) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [(0, 1, 2, 3)], "glow", "Chest", GLOW)
    lid = dict(square=3.4, shape=lambda p: (p.x, p.y, max(p.z, 0)))
    m.blob((0, 0, 0.60), (0.60, 0.41, 0.36), "#E0924E", "Lid", seg=20, rings=12, clean=True, **lid)
    for e in (-0.42, 0.42):
        m.box((e, 0, 0.31), (0.13, 0.84, 0.58), "sun", "Chest", bevel=0.03)
        m.blob((e, 0, 0.605), (0.075, 0.445, 0.395), "sun", "Lid", seg=12, rings=12, **lid)
    m.box((0, -0.41, 0.56), (0.26, 0.10, 0.28), "sun", "Lid", bevel=0.04)
    m.blob((0, -0.47, 0.57), (0.05, 0.03, 0.06), "ink", "Lid", seg=8, rings=6, finish=PLAIN)
    skeleton = rig.make_rig("Rig", robot.CHEST)
    rig.bind(m.finish(reach=0.35), skeleton)
    rig.add_clips(skeleton, robot.CHEST_CLIPS)
    export("Lobby/chest", animations=True, export_skins=True, export_force_sampling=True, export_optimize_animation_size=True)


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
    # beanbag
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
    f.finish(shade=False, material="Floor")
    export("Lobby/room_floor")


for name, make in dict(robot=host, chest=chest, room=room, room_floor=room_floor).items():
    MODELS["Lobby/" + name] = make
