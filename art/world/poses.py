"""Gestures, and poses after a match. Loops continue until something ends them; the others hold their last pose."""
from math import cos, pi, radians, sin
from clips import LIES, SHUT, WIDE, clip, key
from rig import P


def beats(step, *poses, start=0, times=1):
    """The poses in order, a step apart, as keys for clip()."""
    return [v for i in range(times * len(poses)) for v in (start + step * i, poses[i % len(poses)])]


def hands(right, left=None, **more):
    """The pose of both hands. If the left one is left out, it mirrors the right one."""
    left = left or (-right[0], *right[1:])
    return dict(Hand_R=P(right), Hand_L=P(left), **more)


# fmt: off
# ---- gestures
def robot(turn, right, left, nod=0):
    """Stiff movements: every pose is held."""
    return key(Hips=P(r=(0, turn, 0)), Head=P((0, nod * .004, 0), (-10, -turn * 1.5, nod)), **hands(right, left))


STIFF = [robot(0, (-.10, .12, .40), (.10, -.14, .0)), robot(42, (-.10, .12, .40), (.14, .62, .0), 12), robot(-42, (-.10, -.14, 0), (.10, .12, .40), -12), robot(0, (-.14, .62, 0), (.10, .12, .40), 14)]
clip("robot", *(v for i, k in enumerate(STIFF) for v in (10 * i, k, 10 * i + 7, k)), 40, STIFF[0], loop=True)


def worm(i):
    a = 2 * pi * i / 8
    return key(Root=P((0, .30 + .10 * sin(a), -.50), (88 + 14 * cos(a), 0, 0)), Spine=P(r=(-12 * sin(a), 0, 0), s=1 + .12 * sin(a)), Head=P((0, -.06, 0), (-84 - 14 * cos(a), 0, 0)),
               Eyes=SHUT if i == 4 else P(), **hands((-.04, .34, .20 + .10 * cos(a))), Foot_L=P((0, -.04, -.10 - .14 * sin(a)), (40, 0, 0)), Foot_R=P((0, -.04, -.10 - .14 * sin(a)), (40, 0, 0)))


clip("worm", *beats(3, *[worm(i) for i in range(8)]), 24, worm(0), loop=True)


def upside_down(i):
    k = sin(pi / 2 * i)
    return key(Root=P((0, 1.30, 0), (0, 0, 180 + 6 * k)), Spine=P(s=.97), Head=P(r=(0, 0, -4 * k), s=.94), Eyes=SHUT if i == 3 else P(), **hands((-.10, .46 + .05 * k, .10), (.10, .46 - .05 * k, .10)),
               Foot_L=P((.06, .04, .16 * k), (-30 * k, 0, 0)), Foot_R=P((-.06, .04, -.16 * k), (30 * k, 0, 0)))


clip("headstand", 0, upside_down(0), 8, upside_down(1), 16, upside_down(2), 24, upside_down(3), 32, upside_down(0), loop=True)


def guitar(i):
    down = i % 2
    wild = i in (4, 5)
    return key(Hips=P((0, -.04 * down, 0), (-12 if wild else 6, 18, 0)), Spine=P(s=1 - .07 * down), Head=P(r=(-26 if wild else 6 * down - 8, -14, 10 * (1 - 2 * down))), Eyes=SHUT if wild else P(),
               Hand_R=P((.20, .02 - .16 * down, .26)), Hand_L=P((.08, .26, .30 + .03 * down)), Foot_L=P((.08, 0, .10)), Foot_R=P((-.06, .10 * (1 - down) * wild, 0)))


clip("air_guitar", *beats(4, *[guitar(i) for i in range(8)]), 32, guitar(0), loop=True)


def moon(i):
    s = 1 if i % 4 < 2 else -1
    flat = i % 2
    return key(Hips=P((0, -.03, -.02), (-6, 0, 3 * s)), Spine=P(s=.97 + .04 * flat), Head=P(r=(-4 - 8 * flat, 0, -5 * s)), **hands((-.02, .04, .12 * s), (.02, .04, -.12 * s)),
               Foot_L=P((0, .03 * (s < 0), -.20 * s * (1 - flat * .6)), (38 if s < 0 else 0, 0, 0)), Foot_R=P((0, .03 * (s > 0), .20 * s * (1 - flat * .6)), (38 if s > 0 else 0, 0, 0)))


clip("moon_walk", *beats(5, *[moon(i) for i in range(4)]), 20, moon(0), loop=True)
BOW = hands((.34, .0, .34), (.16, .20, -.20))
clip("big_bow",
     0, key(), 8, key(Spine=P(s=1.10), Head=P(r=(-22, 0, 0)), **hands((-.20, .50, .10))),
     18, key(Hips=P((0, -.04, -.06), (40, 0, 0)), Spine=P(r=(14, 0, 0), s=.92), Head=P(r=(-10, 0, 0)), Eyes=SHUT, **BOW, Foot_R=P((0, 0, -.16))),
     30, key(Hips=P((0, -.05, -.06), (44, 0, 0)), Spine=P(r=(16, 0, 0), s=.90), Head=P(r=(-8, 0, 6)), Eyes=SHUT, **BOW, Foot_R=P((0, 0, -.16))),
     38, key(Spine=P(s=1.08), Head=P(r=(-20, 0, 0)), **hands((-.20, .44, .10))), 46, key())


def juggle(i):
    up = i % 2
    return key(Hips=P((0, -.02, 0), (0, 0, 5 - 10 * up)), Spine=P(s=1.05 - .09 * up), Head=P(r=(-26, 0, 10 - 20 * up)), Eyes=WIDE, **hands((0, .10 + .34 * up, .30), (0, .44 - .34 * up, .30)), Foot_L=P((0, .05 * up, 0)), Foot_R=P((0, .05 * (1 - up), 0)))


clip("juggle", 0, juggle(0), 5, juggle(1), 10, juggle(0), 15, juggle(1), 20, juggle(0), loop=True)
SEAT = dict(Root=P((0, -.12, 0)), Foot_L=P((.06, .12, .28), (-80, 0, 0)), Foot_R=P((-.06, .12, .28), (-80, 0, 0)))
CROSSED = hands((.34, .06, .26))
clip("sulk", # sits with crossed arms and checks whether anybody cares
     0, key(**SEAT, **CROSSED, Spine=P(s=.92), Head=P(r=(-8, 28, 6)), Eyes=P(s=(1, .45, 1))), 22, key(**SEAT, **CROSSED, Spine=P(s=.97), Head=P(r=(-10, 30, 6)), Eyes=P(s=(1, .45, 1))),
     28, key(**SEAT, **CROSSED, Spine=P(s=.94), Head=P(r=(-14, -8, 0)), Eyes=WIDE), 36, key(**SEAT, **CROSSED, Spine=P(s=.94), Head=P(r=(-14, -8, 0)), Eyes=WIDE),
     42, key(**SEAT, **CROSSED, Spine=P(s=.86), Head=P(r=(-6, 34, 8)), Eyes=SHUT), 56, key(**SEAT, **CROSSED, Spine=P(s=.92), Head=P(r=(-8, 28, 6)), Eyes=P(s=(1, .45, 1))), loop=True)

# ---- lose poses
PEEPS = {**LIES, "Root": P((0, .21, .5), (-90, 0, 0)), "Head": P(r=(55, 0, 0)), "Eyes": P(s=(1, .6, 1))}
clip("lose_fall_over", # stiff as a board; then the head comes up to see who has won, and one foot still has something to say
     0, key(Eyes=P(s=(1, .6, 1))), 10, key(Eyes=P(s=(1, .6, 1)), Root=P(r=(7, 0, 0))), 20, key(Eyes=WIDE, Root=P(r=(-12, 0, 0)), **hands((-.14, .30, .10))), 30, key(**LIES, Root=P((0, .28, .5), (-90, 0, 0)), Spine=P(s=(1.14, 1, .78)), Head=P(s=(1.06, 1, .86))),
     34, key(**LIES, Root=P((0, .38, .5), (-88, 0, 0))), 38, key(**LIES, Root=P((0, .31, .5), (-90, 0, 0))), 46, key(**PEEPS), 50, key(**PEEPS),
     54, key(**{**PEEPS, "Foot_R": P((-.04, .04, .22), (-40, 0, 0))}), 58, key(**PEEPS))
SLACK = hands((.10, -.16, .06))
clip("lose_wind_down", # the spring runs down
     *(v for i, t in enumerate((0, 5, 10, 16, 23, 32, 43)) for v in (t, key(Hips=P((0, -.012 * i, 0), (2 * i, 0, 0)), Spine=P(s=1 - .02 * i), Head=P(r=(-10 + 2 * i, 0, (14 - i) * (-1) ** i)), Eyes=P(s=(1, 1 - .11 * i, 1)), **hands((.014 * i, .20 - .05 * i + .10 * (-1) ** i * (1 - i / 7), .10), (-.014 * i, .20 - .05 * i - .10 * (-1) ** i * (1 - i / 7), .10))))),
     54, key(Hips=P((0, -.09, 0), (14, 0, 0)), Spine=P(s=.84), Head=P(r=(4, 0, 14)), Eyes=SHUT, **SLACK), 60, key(Hips=P((0, -.08, 0), (13, 0, 0)), Spine=P(s=.87), Head=P(r=(2, 0, 13)), Eyes=SHUT, **SLACK))
WEEP = hands((.20, .40, .32))
clip("lose_tears", *beats(5, key(Spine=P(s=.88), Head=P(r=(2, 0, 4)), Eyes=SHUT, **WEEP), key(Spine=P(s=1.03), Head=P(r=(-12, 0, -4)), Eyes=SHUT, **hands((.17, .42, .34))), times=3),
     30, key(Spine=P(s=1.10), Head=P(r=(-30, 0, 0)), Eyes=SHUT, **hands((-.16, .30, .16))), 38, key(Spine=P(s=1.08), Head=P(r=(-32, 0, 5)), Eyes=SHUT, **hands((-.18, .28, .16))), 46, key(Spine=P(s=.88), Head=P(r=(2, 0, 4)), Eyes=SHUT, **WEEP), loop=True)
FLOOR = dict(Eyes=SHUT, Hand_R=P((-.12, .40, .02)), Hand_L=P((.12, .40, .02)), Foot_L=P((.06, 0, 0), (20, 0, -15)), Foot_R=P((-.06, 0, 0), (20, 0, 15)))
clip("lose_face_plant",
     0, key(), 10, key(Root=P(r=(-6, 0, 0)), Eyes=P(s=(1, .5, 1)), **SLACK), 22, key(Root=P((0, .20, -.30), (84, 0, 0)), Spine=P(s=(1.14, 1, .76)), Head=P(r=(-10, 0, 0), s=(1.08, 1, .84)), **FLOOR),
     26, key(Root=P((0, .36, -.30), (86, 0, 0)), Head=P(r=(-16, 0, 0)), **FLOOR), 31, key(Root=P((0, .27, -.30), (88, 0, 0)), Head=P(r=(-10, 0, 0)), **FLOOR), 48, key(Root=P((0, .28, -.30), (88, 0, 0)), Head=P(r=(-10, 0, 0)), **FLOOR),
     54, key(Root=P((0, .22, -.30), (88, 0, 0)), Head=P(r=(-38, 0, 0)), **{**FLOOR, "Eyes": P(s=(1, .6, 1))}), 66, key(Root=P((0, .22, -.30), (88, 0, 0)), Head=P(r=(-36, 0, 6)), **{**FLOOR, "Eyes": P(s=(1, .5, 1))}))


def tantrum(i):
    s = (-1) ** i
    return key(Root=P((0, .25, .60), (-90, 0, 12 * s)), Head=P(r=(10, 0, 16 * s)), Eyes=SHUT, **hands((-.12, .12, .20 + .24 * s), (.12, .12, .20 - .24 * s)), Foot_L=P((.04, .04, .16 + .20 * s), (-40, 0, 0)), Foot_R=P((-.04, .04, .16 - .20 * s), (-40, 0, 0)))


clip("lose_tantrum", 0, tantrum(0), 3, tantrum(1), 6, tantrum(0), 9, tantrum(1), 12, tantrum(0), loop=True)

# ---- win poses
clip("win_spin", 0, key(**hands((-.10, .50, .06))), *(v for i in range(1, 9) for v in (2 + 3 * i, key(Root=P((0, .12 + .10 * sin(pi * i / 4), 0), (0, 90 * i, 0)), Spine=P(s=1.08), Eyes=SHUT, **hands((-.24, .44, .06)), Foot_L=P((0, .12, -.08), (30, 0, 0))))),
     30, key(Root=P(r=(0, 720, 0)), Hips=P((0, -.08, 0)), Spine=P(s=.82), **hands((-.16, .30, .10))), 36, key(Root=P(r=(0, 720, 0)), Spine=P(s=1.08), Head=P(r=(-18, 0, 8)), **hands((-.10, .62, .10))), 46, key(Root=P(r=(0, 720, 0)), **hands((-.10, .50, .06))), loop=True)


def drum(i):
    s = (-1) ** i
    return key(Hips=P((0, -.03, 0), (8, 0, 4 * s)), Spine=P(s=.96), Head=P(r=(-16, 0, 9 * s)), **hands((.02, .16 + .24 * s, .36), (-.02, .16 - .24 * s, .36)), Foot_L=P((0, .04 * (s > 0), 0)), Foot_R=P((0, .04 * (s < 0), 0)))


clip("win_drum_roll", *beats(2, drum(0), drum(1), times=12), 52, key(Root=P((0, .30, 0)), Spine=P(s=1.16), Eyes=SHUT, **hands((-.14, .66, .06)), Foot_L=P((.06, .06, -.08), (30, 0, 0)), Foot_R=P((-.06, .06, -.08), (30, 0, 0))), 58, key(Hips=P((0, -.08, 0)), Spine=P(s=.82), **hands((-.10, .30, .10))), 66, drum(0), loop=True)
clip("win_sky_high",
     0, key(), 7, key(Hips=P((0, -.13, 0)), Spine=P(s=.66), Head=P(r=(-4, 0, 0), s=.92), Eyes=SHUT, **hands((-.02, -.10, -.16))),
     14, key(Root=P((0, .50, 0)), Spine=P(s=1.26), Head=P(r=(-24, 0, 0)), Eyes=WIDE, **hands((-.02, .74, .06)), Foot_L=P((0, -.06, 0), (50, 0, 0)), Foot_R=P((0, -.06, 0), (50, 0, 0))),
     21, key(Root=P((0, .64, 0), (0, 180, 0)), **hands((-.22, .36, .06)), Foot_L=P((.12, .06, 0)), Foot_R=P((-.12, .06, 0))), 28, key(Root=P((0, .50, 0), (0, 360, 0)), Spine=P(s=1.06), **hands((-.18, .60, .06)), Foot_L=P((.06, .06, 0)), Foot_R=P((-.06, .06, 0))),
     35, key(Root=P(r=(0, 360, 0)), Hips=P((0, -.13, 0)), Spine=P(s=.68), Head=P(s=.92), **hands((-.16, .12, .06))), 41, key(Root=P((0, .06, 0), (0, 360, 0)), Spine=P(s=1.12), **hands((-.10, .50, .06))), 50, key(Root=P(r=(0, 360, 0))), loop=True)


def hips(i):
    s = (-1) ** i
    return key(Hips=P((.15 * s, -.05, 0), (0, 24 * s, -16 * s)), Spine=P(r=(0, 0, 20 * s), s=.93), Head=P(r=(-12, -14 * s, -14 * s)), Eyes=SHUT if i == 3 else P(), **hands((.12, .20, .26), (-.12, .20, .26)), Foot_L=P((.03, .05 * (s < 0), 0)), Foot_R=P((-.03, .05 * (s > 0), 0)))


clip("win_hip_shake", *beats(6, *[hips(i) for i in range(4)]), 24, hips(0), loop=True)
clip("win_confetti", # throws confetti with both hands, looks up and enjoys it
     0, key(), 7, key(Hips=P((0, -.10, 0), (12, 0, 0)), Spine=P(s=.80), Head=P(r=(-4, 0, 0)), **hands((.16, -.16, .16))), 11, key(Root=P((0, .10, 0)), Spine=P(s=1.20), Head=P(r=(-34, 0, 0)), Eyes=WIDE, **hands((-.14, .72, .14))),
     16, key(Spine=P(s=.94), Head=P(r=(-34, 0, 5)), **hands((-.26, .40, .14))), 28, key(Spine=P(s=1.02), Head=P(r=(-36, 0, -6)), Eyes=SHUT, **hands((-.28, .30, .16))), 40, key(), loop=True)
LAUGH = [key(Hips=P((0, -.02, -.03), (-14, 0, 0)), Spine=P(s=1.06 - .10 * i), Head=P(r=(-24 + 8 * i, 0, 4)), Eyes=SHUT, **hands((.26, .0 + .03 * i, .20))) for i in (0, 1)]
clip("win_laugh", *beats(3, *LAUGH, times=5), 32, key(Hips=P((0, -.08, 0), (20, 0, 0)), Spine=P(s=.84), Head=P(r=(-8, 0, 0)), Eyes=SHUT, Hand_R=P((.12, -.10, .24)), Hand_L=P((-.26, .02, .20))), 38, key(Hips=P((0, -.09, 0), (20, 0, 0)), Spine=P(s=.80), Head=P(r=(-8, 0, 5)), Eyes=SHUT, Hand_R=P((.12, -.02, .24)), Hand_L=P((-.26, .02, .20))), 46, LAUGH[0], loop=True)

# ---- poses of the best player
STAND = dict(Foot_L=P((.07, 0, .04)), Foot_R=P((-.07, 0, 0)))
clip("mvp_crown", # puts a crown on and checks it
     0, key(), 8, key(Hips=P((0, -.07, 0)), Spine=P(s=.86), Head=P(r=(-2, 0, 0)), **hands((.18, -.02, .30))), 18, key(Spine=P(s=1.12), Head=P(r=(-8, 0, 0)), Eyes=WIDE, **hands((.10, .92, .06))), 24, key(Spine=P(s=.90), Head=P((0, -.04, 0), (-8, 0, 0), .94), Eyes=SHUT, **hands((.12, .78, .06))),
     30, key(Spine=P(s=1.04), Head=P(r=(-20, 16, 0)), Hand_R=P((.06, .80, .10)), Hand_L=P((-.06, -.02, 0)), **STAND), 42, key(Head=P(r=(-20, -16, 4)), Hand_R=P((.06, .78, .10)), Hand_L=P((-.06, -.02, 0)), **STAND), 52, key(Head=P(r=(-18, 0, 6)), Hand_R=P((-.04, .30, .20)), Hand_L=P((-.06, -.02, 0)), **STAND))
MARBLE = dict(Hips=P((0, .02, 0), (0, -20, 0)), Head=P(r=(-22, 34, 0)), Hand_R=P((.06, .84, .26)), Hand_L=P((-.10, .10, .26)), Foot_L=P((.02, .0, .20)), Foot_R=P((-.05, .02, -.14), (30, 0, 0)))
clip("mvp_statue", 0, key(), 5, key(Hips=P((0, -.09, 0)), Spine=P(s=.80)), 10, key(**MARBLE, Spine=P(s=1.12)), 14, key(**MARBLE, Spine=P(s=1.0)), 50, key(**MARBLE), 52, key(**MARBLE, Eyes=SHUT), 54, key(**MARBLE), 70, key(**MARBLE))
clip("mvp_encore", # walks off and comes back with one hand behind the ear
     0, key(), 10, key(Root=P(r=(0, 140, 0)), Hips=P(r=(10, 0, 6)), Foot_L=P((0, .08, .14))), 16, key(Root=P(r=(0, 140, 0)), Hips=P(r=(10, 0, -6)), Foot_R=P((0, .08, .14))), 22, key(Root=P(r=(0, 140, 0)), Head=P(r=(-10, -60, 0)), Eyes=WIDE),
     30, key(Hips=P((0, -.05, 0)), Spine=P(s=.88), Eyes=SHUT), 36, key(**STAND, Hips=P((.04, 0, 0), (4, -16, -8)), Head=P(r=(-14, 20, -12)), Hand_R=P((-.10, .52, .06)), Hand_L=P((-.06, -.02, 0))), 50, key(**STAND, Hips=P((.04, 0, 0), (4, -16, -8)), Spine=P(s=.97), Head=P(r=(-14, 22, -14)), Eyes=SHUT, Hand_R=P((-.10, .50, .06)), Hand_L=P((-.06, -.02, 0))), 64, key(**STAND, Hips=P((.04, 0, 0), (4, -16, -8)), Head=P(r=(-14, 20, -12)), Hand_R=P((-.10, .52, .06)), Hand_L=P((-.06, -.02, 0))))
clip("mvp_fireworks", # lights a fuse at 14, covers its ears, and jumps with the bang at 34
     0, key(), 8, key(Hips=P((0, -.08, 0), (24, 0, 0)), Spine=P(s=.88), Head=P(r=(-22, 0, 0)), Hand_R=P((.14, -.26, .36)), Hand_L=P((.04, .04, -.10))), 14, key(Hips=P((0, -.08, 0), (24, 0, 0)), Spine=P(s=.86), Head=P(r=(-22, 0, 4)), Hand_R=P((.14, -.28, .38)), Hand_L=P((.04, .04, -.10))),
     20, key(Hips=P((0, -.09, -.06), (-8, 0, 0)), Spine=P(s=.80), Eyes=SHUT, **hands((-.04, .50, .06))), 31, key(Hips=P((0, -.10, -.06), (-8, 0, 0)), Spine=P(s=.78), Eyes=SHUT, **hands((-.03, .50, .06))),
     36, key(Root=P((0, .40, 0)), Spine=P(s=1.18), Head=P(r=(-30, 0, 0)), Eyes=WIDE, **hands((-.16, .66, .06)), Foot_L=P((.08, .05, 0)), Foot_R=P((-.08, .05, 0))), 43, key(Hips=P((0, -.08, 0)), Spine=P(s=.84), Head=P(r=(-24, 0, 0)), **hands((-.16, .40, .06))), 52, key(Head=P(r=(-30, 0, 5)), **hands((-.20, .50, .06)), **STAND))
THRONE = dict(Root=P((0, .18, 0)), Foot_L=P((.04, .10, .26), (-70, 0, 0)), Foot_R=P((.10, .20, .26), (-70, 0, 20)))
clip("mvp_throne", # drops onto a seat 0.35 high, crosses its legs and rests its chin
     0, key(Root=P((0, .9, 0)), Eyes=WIDE, **hands((-.16, .46, .06))), 8, key(**THRONE, Spine=P(s=.78), Eyes=SHUT, **hands((-.10, .04, .10))), 13, key(**{**THRONE, "Root": P((0, .26, 0))}, Spine=P(s=1.08), **hands((-.10, .14, .10))), 18, key(**THRONE, Spine=P(s=.97), **hands((-.10, .0, .10))),
     30, key(**THRONE, Hips=P(r=(0, 0, 6)), Head=P(r=(-14, -10, 12)), Hand_R=P((.16, .22, .26)), Hand_L=P((.10, .0, .10))), 60, key(**THRONE, Hips=P(r=(0, 0, 6)), Spine=P(s=.97), Head=P(r=(-14, -10, 14)), Eyes=P(s=(1, .6, 1)), Hand_R=P((.16, .21, .26)), Hand_L=P((.10, .0, .10))))



def rolled(lean):
    """Rolls sideways on its round underside, whose middle is 0.36 above the floor."""
    a = radians(lean)
    return key(Root=P((.36 * sin(a) - .38 * a, .36 - .36 * cos(a), 0), (0, 0, lean)), Head=P(r=(-6, 0, -lean * .25)), Eyes=SHUT if abs(lean) > 30 else P())


clip("wobble", *(v for t, lean in ((0, 0), (4, 66), (11, -46), (18, 30), (25, -18), (31, 10), (37, -4), (42, 0)) for v in (t, rolled(lean))))
# fmt: on
