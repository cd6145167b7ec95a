"""The skeleton and the clips of the lobby's robot. Its rest pose is open: arms out, head up, but the shutters still closed over the screen."""
from math import cos, pi, sin
from mathutils import Vector
from rig import Clip, P, W

SHOULDER, ELBOW, HAND = (1.02, 1.62, 0), (1.44, 1.64, 0.05), (1.62, 2.02, 0.16)  # of the left arm, in the axes of the game
WRIST = Vector(HAND) - Vector((0, 0.22, 0))
CLIPS = {}


def bones(buttons):
    """buttons: the positions of those on the body"""
    flip = lambda p, s: (s * p[0], -p[2], p[1])
    return [
        ("Root", (0, 0, 0), None),
        ("Wheel", (0, 0, 0.27), "Root"),
        ("Body", (0, 0, 0.46), "Root"),
        ("Neck", (0, 0, 2.05), "Body"),
        ("Head", (0, 0, 2.30), "Body"),
        ("Blink", (0, -0.5, 2.65), "Head"),  # scale y to blink
        ("Propeller", (0, 0.03, 3.48), "Head"),
        *[(name, tuple(at), "Body") for name, at in buttons.items()],
        ("Btn_Screen", (0, -0.60, 1.30), "Body"),
        ("Btn_Start", (0, -0.68, 1.30), "Body"),
        ("Door_L", (0.54, -0.66, 1.30), "Body"),  # scale x to open
        ("Door_R", (-0.54, -0.66, 1.30), "Body"),
        *[
            (f"{name}_{side}", flip(at, s), "Body")
            for name, at in (("Elbow", ELBOW), ("Hand", HAND))
            for side, s in (("L", 1), ("R", -1))
        ],
    ]


def arm(side, place, fingers=(0, 1, 0), palm=(0, 0, 1), size=1):
    """place: the position of the hand, with x counted outwards. The elbow follows, and turns with the arm so that it doesn't fold."""
    s = 1 if side == "L" else -1
    place = Vector(place)
    wrist = place - Vector(fingers).normalized() * 0.22 * size
    along, bend = (wrist - Vector(SHOULDER)).normalized(), Vector((0.18, -0.14, -0.04))
    elbow = (Vector(SHOULDER) + wrist) / 2 + (bend - along * bend.dot(along) if size == 1 else Vector())
    out = lambda v: Vector((s * v[0], v[1], v[2]))
    turn = W(out(fingers), out(palm))
    return {
        "Elbow_" + side: P(out(elbow - Vector(ELBOW)), out(WRIST - Vector(SHOULDER)).rotation_difference(out(along)), (size,) * 3),
        "Hand_" + side: P(out(place - Vector(HAND)), turn, (size,) * 3),
    }


# fmt: off
OPEN = dict(Door_L=P((0, 0, -.08), s=(.02, .98, .5)), Door_R=P((0, 0, -.08), s=(.02, .98, .5)), Btn_Start=P((0, 0, -.2), s=(.01, .01, .01)))
RELAXED = {**arm("L", (1.46, .98, .34), (.2, -1, .4), (-1, 0, .2)), **arm("R", (1.46, .98, .34), (.2, -1, .4), (-1, 0, .2))}
OFFER = lambda side, lift=0: arm(side, (1.40, 1.10 + lift, .66), (.45, .7, .6), (-.2, .3, 1))


def key(**bones):
    return {**OPEN, **RELAXED, **bones}


def clip(name, *keys, loop=False):
    CLIPS[name] = Clip(list(zip(keys[::2], keys[1::2])), loop)


def fan(turns):
    return P(r=(0, 360 * turns, 0))


def rest(i, n=16, **more):
    """One moment of idling: balances on its ball, breathes, and looks around a little."""
    a = 2 * pi * i / n
    return key(**{**dict(Root=P((.03 * sin(a), 0, 0), (0, 0, -1.2 * sin(a))), Wheel=P(r=(0, 0, -8 * sin(a))), Body=P((0, .012 * cos(2 * a), 0), s=1 + .010 * cos(2 * a)),
               Head=P((0, .015 * cos(2 * a + .8), 0), (2 * cos(a), 5 * sin(a), 2.5 * sin(a + .6))), Propeller=fan(i / 4), **OFFER("L", .03 * cos(2 * a)),
               **arm("R", (1.46, .98 + .02 * cos(2 * a), .34), (.2, -1, .4), (-1, 0, .2))), **more})


BLINK = dict(Blink=P(s=(1.05, .08, 1)))
clip("open_loop", *(v for i in range(17) for v in (6 * i, rest(i))), loop=True)
CLIPS["open_loop"].keys[11:11] = [(63, rest(10.5)), (64, rest(10.67, **BLINK)), (65, rest(10.83, **BLINK))]
START, END = rest(0), rest(16)

# ---- before the first start: shutters closed, arms in, only the hat visible
IN = {**arm("L", (.94, 1.62, 0), size=.3), **arm("R", (.94, 1.62, 0), size=.3)}


def closed(beat, **more):
    return {**IN, **dict(Neck=P((0, -.2, 0), s=(.8, .1, .8)), Head=P((0, -.72, -.08), s=(.92, .92, .84)), Blink=P(s=(1, .05, 1)), Propeller=P(r=(0, 20, 0)),
            Body=P(s=1 - .012 * beat), Btn_Start=P(s=(1 + .07 * beat,) * 3)), **more}


clip("closed", 0, closed(0), 10, closed(1), 20, closed(0), 45, closed(0), loop=True)
clip("open", # pressed at 3, screen visible at 20, finished at 52
     0, closed(0), 3, closed(0, Btn_Start=P((0, 0, -.09), s=(1.1, 1.1, .7)), Body=P((0, -.03, -.03), s=.94)),
     7, closed(0, Btn_Start=P((0, 0, .10), (0, 0, 0), (1.2, 1.2, 1.2)), Body=P((0, .02, 0), s=1.04)),
     12, closed(0, Btn_Start=P((0, 0, -.2), s=(.01, .01, .01)), Body=P(s=.96), Door_L=P(), Door_R=P()),
     20, {**closed(0), **OPEN, "Body": P(s=1.02)},
     25, {**closed(0), **OPEN, "Body": P((0, -.05, 0), s=.90), "Head": P((0, -.78, -.08), s=(.92, .90, .84))},
     30, key(Neck=P(s=(.8, 1.5, .8)), Head=P((0, .24, 0), (-8, 0, 0), (.94, 1.08, .94)), Blink=P(s=(1, .05, 1)), Propeller=fan(.5), Body=P((0, .04, 0), s=1.06), **{**arm("L", (1.50, 2.2, .2)), **arm("R", (1.50, 2.2, .2))}),
     35, key(Head=P((0, -.07, 0), (6, 0, 0), (1.05, .94, 1.05)), Blink=P(s=(1.1, 1.15, 1)), Propeller=fan(1.5), Body=P((0, -.03, 0), s=.96), **{**arm("L", (1.60, 1.9, .3), (.5, 1, 0)), **arm("R", (1.60, 1.9, .3), (.5, 1, 0))}),
     40, key(Head=P((0, .03, 0), (0, -12, 0)), Propeller=fan(2.2), Body=P(s=1.02), **{**arm("L", (1.62, 2.0, .3), (.5, 1, 0)), **arm("R", (1.62, 2.0, .3), (.5, 1, 0))}),
     46, key(Head=P(r=(0, 12, 0)), **BLINK, Propeller=fan(2.6), **{**arm("L", (1.55, 1.4, .5), (.4, .8, .4)), **arm("R", (1.50, 1.3, .4), (.4, -.4, .8), (-.6, 0, .5))}),
     52, START)

# ---- idling
clip("idle1", # waves
     0, START, 6, key(Body=P((0, -.03, 0), s=.97), Head=P(r=(4, 0, 0)), **OFFER("L")),
     *(v for i in range(6) for v in (13 + 6 * i, key(Root=P(r=(0, 0, 2)), Head=P(r=(0, 0, 7 - 3 * (i % 2))), Propeller=fan(i / 3), **OFFER("L"), **(BLINK if i == 3 else {}), **arm("R", (1.56 + .16 * (i % 2), 2.24 - .04 * (i % 2), .30), (.38 - .75 * (1 - i % 2), 1, 0))))),
     56, END)
clip("idle2", # scratches its hat and thinks
     0, START, 8, key(Head=P(r=(-4, -10, -8)), **OFFER("L"), **arm("R", (.95, 2.75, .30), (-.7, .9, 0), (-.4, -.6, -.5))),
     *(v for i in range(5) for v in (13 + 5 * i, key(Head=P(r=(-4, -12, -9 + 3 * (i % 2))), Propeller=fan(i / 12), **OFFER("L"), **arm("R", (.78 + .12 * (i % 2), 2.95, .24), (-.8, .7, 0), (-.4, -.7, -.5))))),
     40, key(Head=P(r=(-6, 14, 6)), Blink=P(s=(1.1, 1.15, 1)), **OFFER("L"), **arm("R", (1.25, 2.45, .55), (0, 1, 0))), 52, END)
clip("idle3", # the propeller lifts it, to its surprise
     0, START, 8, key(Body=P((0, -.05, 0), s=.94), Propeller=fan(1)),
     *(v for i in range(7) for v in (14 + 5 * i, key(Root=P((0, (.18, .34, .42, .40, .44, .38, .20)[i], 0), (0, 0, 4 * (-1) ** i)), Wheel=P((0, -.06, 0), (0, 0, 40 * i)), Body=P(s=1.04), Head=P((0, .10, 0), (8, 0, -5 * (-1) ** i), (.97, 1.05, .97)), Neck=P((0, .02, 0), s=(.9, 1.3, .9)), Blink=P(s=(1.1, 1.15, 1)), Propeller=fan(1 + 1.25 * (i + 1)),
          **{**arm("L", (1.62, 1.75 + .25 * (-1) ** i, .2), (1, .3, 0)), **arm("R", (1.62, 1.75 - .25 * (-1) ** i, .2), (1, .3, 0))}))),
     51, key(Body=P((0, -.09, 0), s=.88), Head=P((0, -.06, 0), (8, 0, 0), (1.05, .93, 1.05)), **BLINK, Propeller=fan(10.5)), 56, key(Body=P(s=1.03), Propeller=fan(11)), 64, END)
clip("idle4", # turns around once on its ball, and bows
     0, START, 7, key(Root=P(r=(0, 25, 0)), Body=P((0, -.04, 0), s=.95), Head=P(r=(0, 10, 0))),
     *(v for i in range(1, 5) for v in (7 + 4 * i, key(Root=P(r=(0, 25 - 96 * i, 0)), Body=P(s=1.04), Wheel=P(r=(90 * i, 0, 0)), Propeller=fan(i), **{**arm("L", (1.75, 1.55, .1), (1, .2, 0)), **arm("R", (1.75, 1.55, .1), (1, .2, 0))}))),
     28, key(Root=P(r=(0, -360, 0)), Body=P((0, -.02, 0), (14, 0, 0)), Head=P(r=(16, 0, 0)), **BLINK, **{**arm("L", (1.70, 1.7, -.1), (1, .5, 0)), **arm("R", (.35, 1.25, .98), (-1, .2, 0), (0, 0, -1))}),
     38, key(Root=P(r=(0, -360, 0)), Body=P((0, -.02, 0), (15, 0, 0)), Head=P(r=(14, 0, 0)), **BLINK, **{**arm("L", (1.70, 1.7, -.1), (1, .5, 0)), **arm("R", (.35, 1.25, .98), (-1, .2, 0), (0, 0, -1))}),
     50, {**END, "Root": P(r=(0, -360, 0))})

# ---- pressed buttons: they stay in until the clip with the suffix "_up"
for name, (x, y) in dict(LT=(-1, 1), RT=(1, 1), LB=(-1, -1), RB=(1, -1)).items():
    give = dict(Root=P(r=(-1.5 * y, 3 * x, 0)), Head=P(r=(4, 9 * x, -5 * x)))
    hit = key(**{**give, "Btn_" + name: P((0, 0, -.03), s=(1.12, 1.12, .55))}, Body=P((0, -.01, -.02), (0, 0, -1.5 * x), .975), **OFFER("L"))
    clip("click_" + name.lower(), 0, START, 2, hit, 4, hit)
    clip(f"click_{name.lower()}_up", 0, hit, 3, key(**{"Btn_" + name: P((0, 0, .05), s=(.94, .94, 1.3))}, Body=P((0, .015, 0), s=1.025), Head=P(r=(-3, 4 * x, 3 * x)), **OFFER("L")),
         6, key(**{"Btn_" + name: P((0, 0, -.015))}, Body=P(s=.99), **OFFER("L")), 12, END)
POKED = key(Btn_Screen=P((0, 0, -.010), s=(.965, .965, 1)), Body=P((0, 0, -.06), (-3, 0, 0), .98), Head=P(r=(12, 0, 0)), **{**arm("L", (1.5, 1.25, .5), (.4, .9, .2)), **arm("R", (1.5, 1.25, .5), (.4, .9, .2))})
clip("click_screen", 0, START, 3, POKED, 5, POKED)
clip("click_screen_up", 0, POKED, 4, key(Btn_Screen=P((0, 0, .02)), Body=P((0, .02, .02), (2, 0, 0), 1.03), Head=P(r=(-6, 0, 0)), **OFFER("L")), 14, END)
BONK = key(Body=P((0, -.04, 0), s=.95), Neck=P((0, -.06, 0), s=(1.1, .6, 1.1)), Head=P((0, -.16, 0), (6, 0, 3), (1.07, .88, 1.07)), Blink=P(s=(1.1, .1, 1)), Propeller=fan(.25), **OFFER("L", -.08))
clip("click_head", 0, START, 2, BONK, 4, BONK)
clip("click_head_up", 0, BONK, 3, key(Neck=P((0, .03, 0), s=(.9, 1.3, .9)), Head=P((0, .13, 0), (-5, 0, -4), (.95, 1.09, .95)), Propeller=fan(1), **OFFER("L", .06)), 7, key(Head=P((0, -.04, 0), (2, 0, 2), (1.03, .96, 1.03)), Propeller=fan(1.6), **OFFER("L")), 16, END)
for name, s in (("left", 1), ("right", -1)):
    clip("head_" + name, # the head spins around once
         0, START, 3, key(Head=P(r=(0, -22 * s, 0)), **OFFER("L")), *(v for i in range(1, 6) for v in (3 + 2 * i, key(Head=P((0, .08, 0), (0, s * (78 * i), 0), (.97, 1.04, .97)), Propeller=fan(s * i / 3), Blink=P(s=(1.05, .5, 1)), **OFFER("L", .05)))),
         17, key(Head=P((0, -.02, 0), (0, s * 345, 6 * s)), Propeller=fan(s * 2.2), **BLINK, **OFFER("L")), 21, key(Head=P(r=(0, s * 364, -2 * s)), **OFFER("L")), 26, {**END, "Head": P((0, .015, 0), (2, 360 * s, 1.4))})


def woozy(i):
    a = pi / 3 * i
    return key(Root=P((.05 * cos(a), 0, 0), (3 * sin(a), 0, -5 * cos(a))), Wheel=P(r=(0, 0, 20 * cos(a))), Body=P(s=.98), Head=P((0, -.03, 0), (12 * sin(a + .8), 12 * cos(a), -14 * cos(a + .8))), Propeller=fan(-i / 9),
               **{**arm("L", (1.45 + .1 * cos(a), .95, .25 + .1 * sin(a)), (.3, -1, .1), (-1, 0, 0)), **arm("R", (1.45 - .1 * cos(a), .95, .25 + .1 * sin(a)), (.3, -1, .1), (-1, 0, 0))})


clip("stun", 0, START, *(v for i in range(15) for v in (4 + 5 * i, woozy(i))), 78, key(Head=P(r=(0, -30, 0)), **BLINK), 82, key(Head=P(r=(0, 30, 0))), 86, key(Head=P(r=(0, -14, 0))), 94, END)
clip("shake", # shaken like a bottle, then sees stars
     0, START, *(v for i in range(12) for v in (2 + 2 * i, key(Root=P((.09 * (-1) ** i, 0, 0), (0, 0, -4 * (-1) ** i)), Head=P(r=(0, 0, 13 * (-1) ** i)), Blink=P(s=(1.1, 1.15, 1)), Propeller=fan(i / 4), **{**arm("L", (1.62, 1.6 + .5 * (-1) ** i, .3), (1, (-1) ** i, 0)), **arm("R", (1.62, 1.6 + .5 * (-1) ** i, .3), (1, (-1) ** i, 0))}))),
     *(v for i in range(7) for v in (30 + 5 * i, woozy(i))), 70, END)
clip("angry", # stamps on its ball and points at the player
     0, START, *(v for i in range(4) for v in (4 + 6 * i, key(Root=P((0, .09, 0)), Body=P(s=1.03), Head=P(r=(6, 0, 4)), **{**arm("L", (1.3, 1.3, .3), (-.6, -.6, .5)), **arm("R", (1.1, 1.75, .9), (-.2, .2, 1), (-.5, -1, 0))}),
          7 + 6 * i, key(Body=P((0, -.05, 0), s=.94), Head=P((0, -.04, 0), (12, 0, -4)), **{**arm("L", (1.3, 1.2, .3), (-.6, -.6, .5)), **arm("R", (1.1, 1.55, 1.0), (-.2, -.1, 1), (-.5, -1, 0))}))), 38, END)
clip("talk",
     *(v for i in range(9) for v in (5 * i, key(Head=P((0, .03 * (i % 2), 0), (2 - 6 * (i % 2), 5 * sin(i * pi / 4), 3 * cos(i * pi / 2))), Body=P(s=1 - .008 * (i % 2)), Propeller=fan(i / 8), Blink=P(s=(1, .08, 1) if i == 5 else 1),
          **{**arm("L", (1.36, 1.30 + .14 * sin(i * pi / 2), .70), (.5, .8, .4), (-.2, .4, 1)), **arm("R", (1.36, 1.30 - .14 * sin(i * pi / 2), .70), (.5, .8, .4), (-.2, .4, 1))}))), loop=True)
clip("happy", # a match starts
     0, START, 5, key(Body=P((0, -.07, 0), s=.90), Head=P((0, -.05, 0), (8, 0, 0)), **{**arm("L", (1.4, 1.0, .3), (.3, -1, 0), (-1, 0, 0)), **arm("R", (1.4, 1.0, .3), (.3, -1, 0), (-1, 0, 0))}),
     *(v for i in range(3) for v in (11 + 10 * i, key(Root=P((0, .30, 0), (0, 0, 5 * (-1) ** i)), Wheel=P((0, -.05, 0), (90 * i, 0, 0)), Body=P(s=1.07), Head=P((0, .10, 0), (-8, 0, 0), (.96, 1.06, .96)), Propeller=fan(1 + 1.5 * i), **{**arm("L", (1.48, 2.45, .2), (.3, 1, 0)), **arm("R", (1.48, 2.45, .2), (.3, 1, 0))}),
          16 + 10 * i, key(Body=P((0, -.07, 0), s=.90), Head=P((0, -.06, 0), (4, 0, 0), (1.05, .94, 1.05)), Propeller=fan(1.7 + 1.5 * i), **{**arm("L", (1.62, 2.0, .3), (.6, 1, 0)), **arm("R", (1.62, 2.0, .3), (.6, 1, 0))}))),
     48, END)


def disco(i):
    s = (-1) ** i
    up, down = ("R", "L") if i % 2 else ("L", "R")
    return key(Root=P((.10 * s, 0, 0), (0, 12 * s, -5 * s)), Wheel=P(r=(0, 0, -25 * s)), Body=P(s=1.02), Head=P(r=(-4, -16 * s, 8 * s)), Propeller=fan(i / 2), **{**arm(up, (1.30, 2.65, .2), (.5, 1, 0)), **arm(down, (1.35, 1.0, .5), (.5, -1, .2), (-1, 0, 0))})


BEAT = key(Body=P((0, -.06, 0), s=.93), Head=P((0, -.04, 0), (8, 0, 0)), **{**arm("L", (1.4, 1.55, .5), (0, 1, 0)), **arm("R", (1.4, 1.55, .5), (0, 1, 0))})
clip("dance", *(v for i in range(4) for v in (16 * i, BEAT, 16 * i + 5, disco(i), 16 * i + 10, disco(i))), 64, BEAT, loop=True)

# ---- the reward chest
CHEST = [("Chest", (0, 0, 0), None), ("Lid", (0, 0.39, 0.60), "Chest")]
SHUT = dict(Chest=P(), Lid=P())
CHEST_CLIPS = dict(
    idle=Clip([(0, SHUT), (60, SHUT)], True),
    ready=Clip([(0, SHUT), (4, dict(Chest=P(s=.86))), (8, dict(Chest=P((0, .22, 0), (0, 0, 6), 1.10), Lid=P(r=(-20, 0, 0)))), (12, dict(Chest=P(s=.88))), (15, dict(Chest=P((0, .06, 0), (0, 0, -4), 1.04), Lid=P(r=(-8, 0, 0)))), (19, dict(Chest=P(s=.96))), (23, SHUT), (55, SHUT)], True),
    open=Clip([(0, SHUT), *((3 + 2 * i, dict(Chest=P((.025 * (-1) ** i, 0, 0), (0, 0, 2.5 * (-1) ** i), .96 - .012 * i))) for i in range(8)), (20, dict(Chest=P(s=.74))), (24, dict(Chest=P((0, .16, 0), s=1.20), Lid=P(r=(-118, 0, 0)))), (29, dict(Chest=P(s=.90), Lid=P(r=(-84, 0, 0)))), (34, dict(Chest=P(s=1.03), Lid=P(r=(-104, 0, 0)))), (42, dict(Chest=P(), Lid=P(r=(-98, 0, 0))))]),
    opened=Clip([(0, dict(Chest=P(), Lid=P(r=(-98, 0, 0)))), (20, dict(Chest=P(s=.985), Lid=P(r=(-96, 0, 0)))), (40, dict(Chest=P(), Lid=P(r=(-98, 0, 0))))], True),
)
# fmt: on
