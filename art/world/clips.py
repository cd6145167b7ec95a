"""The clips of all characters. Every action gathers, acts, overshoots and settles.

A posture says how hands hold what they hold; its name ends the names of its clips: "run" + "_two".
Times matter to the game: what hits or flies does so at the frame given beside the clip.
"""
from math import cos, pi, radians, sin
from rig import Clip, P, W

SHUT = P((0, 0, -0.07), s=(1, 0.3, 1))  # sinks into the head, and the lids show
WIDE = P(s=(1.12, 1.18, 1))
CHIN_UP = P(r=(-10, 0, 0))  # the game looks down on them: faces must look up
CLIPS = {}


def clip(name, *keys, loop=False, left=None):
    """keys: frame, pose, frame, pose ..."""
    CLIPS[name] = Clip(list(zip(keys[::2], keys[1::2])), loop, left)


# fmt: off
# ---- postures: what the hands do, how much they swing while running, where the left hand grips the weapon
UP, FORE, SIDE = (0, 1, 0), (0, 0, 1), (1, 0, 0)
POSTURES = {
    "":        (dict(Hand_R=P((.06, .12, .20)), Hand_L=P((-.06, .12, .20))), 1, None),                             # fists
    "one":     (dict(Hand_R=P((-.06, .06, .20)), Weapon_R=P(r=W((-.30, 1, -.55), (-.1, .5, 1))), Hand_L=P((.02, .04, .10))), .8, None),
    "two":     (dict(Hand_R=P((-.02, .26, .16)), Weapon_R=P(r=W((-.25, 1, -.55), (-.1, .5, 1)))), .25, (0, -.15, .02)),
    "gun":     (dict(Hand_R=P((.14, .10, .30)), Weapon_R=P(r=W((0, 1, .10), FORE))), .2, (.04, .05, .20)),
    "box":     (dict(Hand_R=P((.04, .82, -.04)), Weapon_R=P((.36, .10, -.10), (-14, 0, 0)), Hand_L=P((-.04, .82, -.04))), .12, None), # over the head
    "shield":  (dict(Hand_R=P((.14, .14, .32)), Weapon_R=P(r=W((0, 1, -.45), (0, .45, 1))), Hand_L=P((.02, .04, -.04))), .35, None),
    "covered": (dict(Root=P(s=(.64, .56, .64)), Hand_R=P((.16, .02, .10)), Hand_L=P((-.16, .02, .10))), .1, None),  # inside a box
}


def key(posture="", **bones):
    return {"Head": CHIN_UP, **POSTURES[posture][0], **bones}


def shift(pose, m):
    return P(tuple(pose[0][i] + m[i] for i in range(3)), pose[1], pose[2])


def idle(p):
    """Breathes twice and puts its weight on one foot after the other."""
    hands = POSTURES[p][0]

    def at(lean, breath, look=0, **more):
        free = "Foot_R" if lean > 0 else "Foot_L"  # the heel without weight comes up
        rise = 1 - breath
        return key(p, Hips=P((.045 * lean, -.012 * abs(lean), 0), (0, 3 * lean, -5 * lean)), Spine=P(r=(-40 * -rise, 0, 2 * lean), s=breath),
                   Head=P((0, 0, 0), (-10 + 60 * rise, look - 3 * lean, 6 * lean)), **{free: P((0, .012 * abs(lean), 0), (9 * abs(lean), 0, 0))},
                   **{hand: shift(hands[hand], (.012 * lean, -.55 * rise, 0)) for hand in ("Hand_R", "Hand_L") if hand in hands}, **more)

    return (0, at(0, 1), 12, at(.7, 1.035), 26, at(1, .965, 8), 40, at(.8, 1.03, 10), 45, at(.4, 1.01, 4), 47, at(.2, 1, 0, Eyes=SHUT), 50, at(0, .985),
            62, at(-.8, .965, -6), 76, at(-1, 1.035, -10), 88, at(-.6, .97, -6), 93, at(-.2, .985), 96, at(0, 1))


def run(p, x, z):
    """x, z: the way it goes, seen from the character. Squash and a step at 0 and 8, air at 4 and 12."""
    hands, free, _ = POSTURES[p]
    stride = .26 if z else .15

    def step(s):
        k = dict(Foot_L=P((x * stride * s, .02, z * stride * s), (-25 * s * z, 0, 25 * s * x)),
                 Foot_R=P((-x * stride * s, .02, -z * stride * s), (25 * s * z, 0, -25 * s * x)),
                 Hips=P((0, -.05, 0), (15 * z, 9 * s * free * z, -11 * x)), Spine=P(r=(0, -14 * s * free * z, 0), s=.92),
                 Head=P(r=(-24 * (z > 0) - 6 * (z <= 0), 4 * s, 3 * s + 5 * x)))
        return arms(k, -.24 * s * free, -.02)

    def air(up, down):
        lean = 7 if up == "Foot_L" else -7  # toys waddle
        k = {up: P((0, .17, -.04 * z), (38 * z, 0, 0)), down: P(), "Hips": P((0, .07, 0), (12 * z, 0, lean - 8 * x)),
             "Spine": P(s=1.08), "Head": P((0, .02, 0), (-22 * (z > 0) - 6 * (z <= 0), 0, lean * .6 + 4 * x))}
        return arms(k, 0, .03)

    def arms(k, reach, lift):
        k = {**hands, **k}
        k["Hand_R"] = shift(hands["Hand_R"], (0, lift, -reach))
        if "Hand_L" in hands:
            k["Hand_L"] = shift(hands["Hand_L"], (0, lift, reach))
        return k

    return 0, step(1), 4, air("Foot_R", "Foot_L"), 8, step(-1), 12, air("Foot_L", "Foot_R"), 16, step(1)


def throw(p):
    """Overarm; leaves the hand at 9."""
    return (0, key(p),
            3, key(p, Hips=P((0, -.05, -.04), (-8, -20, 0)), Spine=P(r=(-6, -18, 0), s=.90), Head=P(r=(-4, 30, 0)),
                   Hand_R=P((-.06, .34, -.16)), Weapon_R=P(r=W((-.2, .9, -.8), (0, 1, 1))), Hand_L=P((-.02, .12, .30)), Foot_L=P((0, .08, .12), (-20, 0, 0))),
            6, key(p, Hips=P((0, -.07, -.08), (-13, -34, 0)), Spine=P(r=(-10, -26, 0), s=.84), Head=P(r=(-2, 46, 0)),
                   Hand_R=P((-.04, .50, -.30)), Weapon_R=P(r=W((-.1, .3, -1), (0, 1, .3))), Hand_L=P((-.02, .18, .38)), Foot_L=P((0, .13, .20), (-24, 0, 0))),
            9, key(p, Hips=P((0, .04, .14), (20, 22, 0)), Spine=P(r=(14, 22, 0), s=1.16), Head=P(r=(-44, -24, 0)),
                   Hand_R=P((.12, .30, .52)), Weapon_R=P(r=W((0, .2, 1), (0, -1, 0)), s=(1.15, 1.15, 1.15)), Hand_L=P((.10, .02, -.26)), Foot_L=P((0, 0, .22)), Foot_R=P((0, .04, -.14), (30, 0, 0))),
            13, key(p, Hips=P((0, -.06, .16), (26, 30, 0)), Spine=P(r=(18, 26, 0), s=.88), Head=P(r=(-48, -30, 0)),
                    Hand_R=P((.36, -.06, .36)), Weapon_R=P(r=W((.3, -.8, .5), (.3, -.5, -1))), Hand_L=P((.12, .10, -.26)), Foot_L=P((0, 0, .20)), Foot_R=P((0, .12, -.18), (44, 0, 0))),
            22, key(p))


def throw_box(p):
    """With both hands from above; leaves them at 9."""
    return (0, key(p),
            6, key(p, Hips=P((0, -.07, -.06), (-16, 0, 0)), Spine=P(r=(-14, 0, 0), s=.82), Head=P(r=(-14, 0, 0)), Hand_R=P((.02, .80, -.24)), Hand_L=P((-.02, .80, -.24)), Foot_L=P((0, .05, .10), (-15, 0, 0))),
            9, key(p, Hips=P((0, .07, .12), (18, 0, 0)), Spine=P(r=(16, 0, 0), s=1.2), Head=P(r=(-36, 0, 0)), Hand_R=P((.04, .52, .46)), Hand_L=P((-.04, .52, .46)), Foot_R=P((0, .05, -.12), (30, 0, 0)), Foot_L=P((0, 0, .10))),
            13, key(p, Hips=P((0, -.06, .14), (26, 0, 0)), Spine=P(r=(20, 0, 0), s=.84), Head=P(r=(-44, 0, 0)), Hand_R=P((.08, -.02, .34)), Hand_L=P((-.08, -.02, .34)), Foot_R=P((0, .10, -.16), (40, 0, 0)), Foot_L=P((0, 0, .10))),
            22, key(p))


for p, (_, _, left) in POSTURES.items():
    end = p and "_" + p
    clip("idle" + end, *idle(p), loop=True, left=left)
    clip("run" + end, *run(p, 0, 1), loop=True, left=left)
    if p in ("", "one", "gun", "shield"):  # the others always go where they look
        for way, x, z in (("back", 0, -1), ("left", 1, 0), ("right", -1, 0)):
            clip(f"run_{way}{end}", *run(p, x, z), loop=True, left=left)
    if p != "covered":
        clip("throw" + end, *(throw_box if p in ("box", "two") else throw)(p))

# ---- hits: the frame of the contact stands beside the name
clip("punch", # 5
     0, key(),
     3, key(Hips=P((0, -.05, -.05), (-6, -26, 0)), Spine=P(r=(0, -22, 0), s=.86), Head=P(r=(-6, 42, 0)), Hand_R=P((-.04, .10, -.18)), Hand_L=P((-.10, .14, .26))),
     5, key(Hips=P((0, .02, .12), (12, 24, 0)), Spine=P(r=(6, 26, 0), s=1.10), Head=P(r=(-30, -40, 0)), Hand_R=P((.26, .20, .62), s=(1.5, 1.5, 1.5)), Hand_L=P((.02, .14, .0)), Foot_L=P((0, 0, .16)), Foot_R=P((0, .04, -.10), (25, 0, 0))),
     8, key(Hips=P((0, -.04, .13), (15, 30, 0)), Spine=P(r=(6, 28, 0), s=.92), Head=P(r=(-32, -44, 0)), Hand_R=P((.32, .12, .50), s=(1.25, 1.25, 1.25)), Hand_L=P((.04, .16, -.04)), Foot_L=P((0, 0, .16)), Foot_R=P((0, .06, -.12), (30, 0, 0))),
     16, key())

clip("swing_one", # 8
     0, key("one"),
     3, key("one", Hips=P((0, -.04, -.03), (-4, -24, 0)), Spine=P(r=(0, -22, 0), s=.90), Head=P(r=(-6, 36, 0)), Hand_R=P((-.14, .18, -.06)), Weapon_R=P(r=W((-.9, .6, -.1), (0, 0, 1))), Hand_L=P((-.04, .12, .26))),
     6, key("one", Hips=P((0, -.06, -.05), (-6, -40, 0)), Spine=P(r=(0, -34, 0), s=.84), Head=P(r=(-4, 60, 0)), Hand_R=P((-.12, .24, -.22)), Weapon_R=P(r=W((-.6, .5, -.9), (-.9, 0, .5))), Hand_L=P((-.06, .16, .32)), Foot_L=P((0, .07, .12), (-18, 0, 0))),
     8, key("one", Hips=P((0, .02, .10), (10, 18, 0)), Spine=P(r=(4, 20, 0), s=1.10), Head=P(r=(-24, -28, 0)), Hand_R=P((.16, .14, .46)), Weapon_R=P(r=W((0, .12, 1), (1, 0, 0)), s=(1.2, 1.2, 1.2)), Hand_L=P((.10, .10, -.10)), Foot_L=P((0, 0, .16)), Foot_R=P((0, .03, -.10), (24, 0, 0))),
     11, key("one", Hips=P((0, -.04, .11), (12, 44, 0)), Spine=P(r=(4, 36, 0), s=.90), Head=P(r=(-26, -62, 0)), Hand_R=P((.46, .10, .30)), Weapon_R=P(r=W((1, .2, .3), (.2, 0, -1)), s=(1.1, 1.1, 1.1)), Hand_L=P((.12, .18, -.16)), Foot_L=P((0, 0, .16)), Foot_R=P((0, .08, -.12), (34, 0, 0))),
     15, key("one", Hips=P((0, -.03, .08), (8, 36, 0)), Spine=P(r=(2, 30, 0), s=.98), Head=P(r=(-20, -50, 0)), Hand_R=P((.40, .08, .28)), Weapon_R=P(r=W((.9, .4, .3), (.2, 0, -1))), Hand_L=P((.08, .12, -.10)), Foot_L=P((0, 0, .10))),
     24, key("one"))

BONK = dict(Hips=P((0, -.10, .10), (16, 0, 0)), Foot_L=P((.05, 0, .16)), Foot_R=P((-.05, 0, -.10)))
clip("smash_two", # 15; the duck rests on the floor until 24, for all to see
     0, key("two"),
     5, key("two", Hips=P((0, -.09, 0), (8, 0, 0)), Spine=P(s=.80), Head=P(r=(-14, 0, 0)), Hand_R=P((.10, .10, .22)), Weapon_R=P(r=W((-.2, 1, .1), FORE))),
     11, key("two", Hips=P((0, .05, -.06), (-14, 0, 0)), Spine=P(r=(-12, 0, 0), s=1.18), Head=P(r=(4, 0, 0)), Eyes=WIDE, Hand_R=P((.16, .80, -.02)), Weapon_R=P(r=W((0, .5, -1), (0, 1, .5))), Foot_L=P((.02, 0, .10)), Foot_R=P((-.02, .04, -.06), (15, 0, 0))),
     13, key("two", Hips=P((0, .08, -.04), (-16, 0, 0)), Spine=P(r=(-14, 0, 0), s=1.22), Head=P(r=(2, 0, 0)), Eyes=WIDE, Hand_R=P((.18, .86, .0)), Weapon_R=P(r=W((0, .6, -1), (0, 1, .6))), Foot_L=P((.02, .04, .14)), Foot_R=P((-.02, .04, -.06), (20, 0, 0))),
     15, key("two", **BONK, Spine=P(r=(8, 0, 0), s=.80), Head=P(r=(-38, 0, 0), s=.92), Eyes=SHUT, Hand_R=P((.24, .34, .44)), Weapon_R=P(r=W((0, .62, 1), (0, -1, .62)), s=(1.2, 1, .7))),
     17, key("two", **BONK, Spine=P(r=(8, 0, 0), s=.88), Head=P(r=(-38, 0, 0)), Eyes=SHUT, Hand_R=P((.24, .42, .44)), Weapon_R=P(r=W((0, .55, 1), (0, -1, .55)), s=(.97, 1, 1.05))),
     24, key("two", **BONK, Spine=P(r=(8, 0, 0), s=.90), Head=P(r=(-38, 0, 0)), Hand_R=P((.24, .42, .44)), Weapon_R=P(r=W((0, .52, 1), (0, -1, .52)))),
     28, key("two", Hips=P((0, -.02, .04), (6, 0, 0)), Spine=P(s=1.04), Head=P(r=(-18, 0, 0)), Hand_R=P((.16, .36, .36)), Weapon_R=P(r=W((0, .8, 1), (0, -1, .8)))),
     37, key("two"), left=(0, -.15, .02))


def slap(side, big=0):
    """side 1: from the right to the left; -1: backhand; big: the whole body turns with it."""
    s, b = side, 1 + big * .5
    out = .0 if s > 0 else .42
    return (0, key("one"),
            3, key("one", Hips=P((0, -.05 * b, -.03), (-4, -28 * s * b, 0)), Spine=P(r=(0, -24 * s, 0), s=1 - .12 * b), Head=P(r=(-6, 44 * s, 0)), Hand_R=P((-.10 + out, .20 + big * .2, .02)), Weapon_R=P(r=W((-.9 * s, .7, -.3), (0, 0, 1))), Hand_L=P((.04, .14, .20 * s))),
            5, key("one", Hips=P((0, .03 * b, .10), (10, 16 * s, 0)), Spine=P(r=(4, 18 * s, 0), s=1 + .10 * b), Head=P(r=(-24, -22 * s, 0)), Eyes=SHUT if big else P(), Hand_R=P((.20, .16, .44)), Weapon_R=P(r=W((0, .2, 1), (s, 0, 0)), s=(1.2 * b, 1.2, 1.2 * b)), Hand_L=P((.08, .12, -.10)), Foot_L=P((0, 0, .14))),
            8, key("one", Hips=P((0, -.04, .10), (10, 40 * s * b, 0)), Spine=P(r=(4, 30 * s, 0), s=.92), Head=P(r=(-24, -54 * s, 0)), Hand_R=P((.20 + .24 * s, .12, .30)), Weapon_R=P(r=W((s, .3, .4), (.3 * s, 0, -1))), Hand_L=P((.10, .20, -.16)), Foot_L=P((0, 0, .14)), Foot_R=P((0, .05, -.10), (25, 0, 0))),
            15 + 3 * big, key("one"))


clip("slap1_one", *slap(1))     # 5
clip("slap2_one", *slap(-1))    # 5
clip("slap3_one", *slap(1, 1))  # 5

clip("pat_one", # 5: quick and from above
     0, key("one"),
     3, key("one", Hips=P((0, -.03, -.02), (-6, -8, 0)), Spine=P(s=.90), Hand_R=P((.02, .46, .02)), Weapon_R=P(r=W((0, .8, -.7), (0, .7, .8))), Hand_L=P((.02, .06, .16))),
     5, key("one", Hips=P((0, .0, .06), (12, 8, 0)), Spine=P(r=(6, 4, 0), s=1.06), Head=P(r=(-28, -6, 0)), Hand_R=P((.14, .20, .44)), Weapon_R=P(r=W((0, .1, 1), (0, -1, .1)), s=(1.2, 1.2, 1.2)), Hand_L=P((.06, .12, -.06)), Foot_L=P((0, 0, .08))),
     8, key("one", Hips=P((0, -.02, .05), (9, 6, 0)), Spine=P(s=.94), Head=P(r=(-24, -4, 0)), Hand_R=P((.12, .20, .40)), Weapon_R=P(r=W((0, .5, 1), (0, -1, .5))), Hand_L=P((.04, .08, 0)), Foot_L=P((0, 0, .06))),
     15, key("one"))

clip("yoyo_one", # 7 leaves the hand; hold the last pose while it is out
     0, key("one"),
     4, key("one", Hips=P((0, -.05, -.04), (-4, -22, 0)), Spine=P(r=(0, -16, 0), s=.88), Head=P(r=(-6, 32, 0)), Hand_R=P((-.08, .04, -.24)), Weapon_R=P(r=W((0, 1, -.5), (0, .5, 1))), Hand_L=P((0, .12, .26))),
     7, key("one", Hips=P((0, .03, .10), (12, 16, 0)), Spine=P(r=(6, 14, 0), s=1.12), Head=P(r=(-28, -20, 0)), Hand_R=P((.16, .18, .52)), Weapon_R=P(r=W((0, 1, .2), FORE)), Hand_L=P((.08, .10, -.14)), Foot_L=P((0, 0, .14))),
     12, key("one", Hips=P((0, -.04, .02), (2, 8, 0)), Spine=P(s=.95), Head=P(r=(-14, -8, 0)), Hand_R=P((.10, .14, .40)), Weapon_R=P(r=W(UP, FORE)), Hand_L=P((.04, .08, 0)), Foot_L=P((0, 0, .10))),
     21, key("one", Hand_R=P((.10, .14, .36)), Weapon_R=P(r=W(UP, FORE))))
TUG = dict(Weapon_R=P(r=W(UP, FORE)), Foot_L=P((.02, 0, .16)), Foot_R=P((-.02, 0, -.06)))
clip("tug_one",
     0, key("one", **TUG, Hips=P((0, -.05, -.04), (-10, 0, 0)), Spine=P(s=.96), Hand_R=P((.16, .14, .42)), Hand_L=P((-.34, .14, .40))),
     4, key("one", **TUG, Hips=P((0, -.09, -.16), (-26, 0, 0)), Spine=P(s=1.06), Eyes=SHUT, Hand_R=P((.16, .14, .20)), Hand_L=P((-.34, .14, .18))),
     10, key("one", **TUG, Hips=P((0, -.05, -.04), (-10, 0, 0)), Spine=P(s=.96), Hand_R=P((.16, .14, .42)), Hand_L=P((-.34, .14, .40))), loop=True)

# ---- guns: the shot leaves at the frame beside the name
HELD = POSTURES["gun"][0]["Hand_R"]
GRIP = POSTURES["gun"][2]


def shot(at, kick, end):
    aim = POSTURES["gun"][0]["Weapon_R"]
    return (0, key("gun"),
            at - 2, key("gun", Hips=P((0, -.03, .04), (7, 0, 0)), Spine=P(s=.92), Head=P(r=(-18, 0, 0)), Hand_R=shift(HELD, (0, .03, .04))),
            at, key("gun", Hips=P((0, 0, .02), (4, 0, 0)), Spine=P(s=1.05), Head=P(r=(-14, 0, 0)), Eyes=P(s=(1, .6, 1)), Hand_R=shift(HELD, (0, .03, .12)), Weapon_R=P(r=aim[1], s=(.9, .9, 1.25))),
            at + 3, key("gun", Hips=P((0, -.02, -.12 * kick), (-12 * kick, 0, 0)), Spine=P(r=(-6 * kick, 0, 0), s=.90), Head=P(r=(2, 0, 6)), Eyes=SHUT, Hand_R=shift(HELD, (0, .10 * kick, -.16 * kick)), Weapon_R=P(r=W((0, 1, -.5 * kick), (0, .5 * kick, 1)), s=(1.12, 1.12, .85)), Foot_L=P((0, .06 * kick, .08), (-20 * kick, 0, 0))),
            at + 7, key("gun", Hips=P((0, -.02, -.04 * kick), (3, 0, 0)), Spine=P(s=1.03), Head=P(r=(-12, 0, -2))),
            end, key("gun"))


clip("shoot_gun", *shot(6, .6, 16), left=GRIP)   # 6
clip("launch_gun", *shot(10, 1.3, 28), left=GRIP)  # 10, the spring fist
AIM = dict(Hips=P((0, -.07, 0), (6, -12, 0)), Head=P(r=(-16, 12, 8)), Foot_L=P((.04, 0, .16)), Foot_R=P((-.05, 0, -.10)))
clip("aim_gun",
     0, key("gun", **AIM, Eyes=P(s=(1, .55, 1)), Hand_R=shift(HELD, (.06, .16, .04))),
     15, key("gun", **AIM, Eyes=P(s=(1, .5, 1)), Spine=P(s=.96), Hand_R=shift(HELD, (.06, .145, .045))),
     30, key("gun", **AIM, Eyes=P(s=(1, .55, 1)), Hand_R=shift(HELD, (.06, .16, .04))), loop=True, left=GRIP)
clip("snipe_gun", # 3 out of the aim, 12 otherwise (start at 9 when aimed)
     *(lambda k: (0, key("gun"), 8, key("gun", **AIM, Eyes=P(s=(1, .5, 1)), Hand_R=shift(HELD, (.06, .16, .04)))) + k[4:])(shot(12, 1, 24)), left=GRIP)
BLOW = dict(Foot_L=P((.04, 0, .16)), Foot_R=P((-.04, 0, -.12)), Hips=P((0, -.06, .05), (14, 0, 0)))
clip("blow_gun", # 6 to 20
     0, key("gun"),
     4, key("gun", Hips=P((0, -.05, -.04), (-8, 0, 0)), Spine=P(s=.88), Head=P(r=(-10, 0, 0), s=(1.06, 1, 1.06)), Hand_R=shift(HELD, (0, .02, -.08))),
     *(v for i in range(8) for v in (6 + 2 * i, key("gun", **BLOW, Spine=P(s=1.04 - .05 * (i % 2)), Head=P(r=(-26, 0, 3 - 6 * (i % 2))), Eyes=P(s=(1, .45, 1)), Hand_R=shift(HELD, (.02 * (i % 2), .04, .14))))),
     27, key("gun"), left=GRIP)
clip("sip_gun", # 7: pokes, then pulls the plunger back
     0, key("gun"),
     4, key("gun", Hips=P((0, -.04, -.05), (-6, 0, 0)), Spine=P(s=.88), Hand_R=shift(HELD, (0, 0, -.16))),
     7, key("gun", Hips=P((0, 0, .12), (14, 0, 0)), Spine=P(s=1.08), Head=P(r=(-28, 0, 0)), Hand_R=shift(HELD, (0, 0, .22)), Foot_L=P((0, 0, .14))),
     13, key("gun", Hips=P((0, -.05, .08), (8, 0, 0)), Spine=P(s=.90), Head=P(r=(-22, 0, 0)), Eyes=SHUT, Hand_R=shift(HELD, (0, .04, .12)), Weapon_R=P(r=W(UP, FORE), s=(1.2, 1.2, .9)), Foot_L=P((0, 0, .12))),
     22, key("gun"), left=GRIP)
clip("squirt_gun", # 7
     0, key("gun"),
     4, key("gun", Hips=P((0, -.05, 0)), Spine=P(s=.86), Hand_R=shift(HELD, (0, .02, -.06)), Weapon_R=P(r=W((0, 1, -.3), (0, .3, 1)), s=(1.1, 1.1, .9))),
     7, key("gun", Hips=P((0, .04, .04), (6, 0, 0)), Spine=P(s=1.12), Head=P(r=(-18, 0, 6)), Eyes=SHUT, Hand_R=shift(HELD, (0, .14, .10)), Weapon_R=P(r=W((0, 1, -.6), (0, .6, 1)), s=(.85, .85, 1.25))),
     13, key("gun", Hips=P((0, -.02, 0)), Spine=P(s=.96), Hand_R=shift(HELD, (0, .05, .02))),
     22, key("gun"), left=GRIP)

# ---- lid and box
GUARD = dict(Hips=P((0, -.09, -.02), (10, 0, 0)), Head=P(r=(-18, 0, 0)), Hand_L=P((-.26, .06, .22)), Foot_L=P((.04, 0, .12)), Foot_R=P((-.04, 0, -.08)))
BEHIND = POSTURES["shield"][0]["Hand_R"]
clip("guard_shield",
     0, key("shield", **GUARD, Spine=P(s=.88), Hand_R=shift(BEHIND, (.06, .06, .04))),
     10, key("shield", **GUARD, Spine=P(s=.85), Hand_R=shift(BEHIND, (.06, .045, .045))),
     20, key("shield", **GUARD, Spine=P(s=.88), Hand_R=shift(BEHIND, (.06, .06, .04))), loop=True)
clip("bash_shield", # 7
     0, key("shield"),
     4, key("shield", Hips=P((0, -.08, -.08), (-8, -14, 0)), Spine=P(s=.82), Head=P(r=(-6, 14, 0)), Hand_R=shift(BEHIND, (-.02, .02, -.18)), Hand_L=P((-.04, .08, .12))),
     7, key("shield", Hips=P((0, .04, .18), (18, 14, 0)), Spine=P(r=(4, 12, 0), s=1.14), Head=P(r=(-34, -24, 0)), Eyes=SHUT, Hand_R=shift(BEHIND, (.08, .08, .22)), Weapon_R=P(r=W(UP, FORE), s=(1.3, 1.3, 1.1)), Hand_L=P((.10, .08, -.20)), Foot_L=P((0, 0, .22)), Foot_R=P((0, .06, -.14), (35, 0, 0))),
     11, key("shield", Hips=P((0, -.05, .14), (14, 10, 0)), Spine=P(s=.90), Head=P(r=(-28, -10, 0)), Hand_R=shift(BEHIND, (.05, .04, .10)), Foot_L=P((0, 0, .18)), Foot_R=P((0, .06, -.12), (25, 0, 0))),
     22, key("shield"))
clip("cover", # pulls the box over its head
     0, key(),
     4, key(Hips=P((0, .03, 0)), Spine=P(s=1.14), Eyes=WIDE, Hand_R=P((-.02, .70, .06)), Hand_L=P((.02, .70, .06))),
     8, key("covered", Root=P(s=(.86, .42, .86))),
     12, key("covered"))
clip("burst_covered", # 5: out of the box with a shout, squats back in
     0, key("covered"),
     3, key("covered", Root=P(s=(.86, .44, .86)), Eyes=SHUT),
     5, key(Root=P((0, .28, 0)), Spine=P(s=1.2), Head=P(r=(-22, 0, 0)), Eyes=WIDE, Hand_R=P((-.22, .56, .10)), Hand_L=P((.22, .56, .10)), Foot_L=P((.10, .02, 0), (0, 0, 20)), Foot_R=P((-.10, .02, 0), (0, 0, -20))),
     9, key(Root=P((0, .20, 0)), Spine=P(s=1.10), Head=P(r=(-24, 0, 8)), Eyes=WIDE, Hand_R=P((-.26, .50, .06)), Hand_L=P((.26, .50, .06)), Foot_L=P((.10, .04, 0), (0, 0, 25)), Foot_R=P((-.10, .04, 0), (0, 0, -25))),
     14, key(Hips=P((0, -.09, 0)), Spine=P(s=.82), Hand_R=P((-.12, .24, .10)), Hand_L=P((.12, .24, .10)), Foot_L=P((.08, 0, 0)), Foot_R=P((-.08, 0, 0))),
     22, key(Spine=P(s=1.02)),
     33, key("covered"))

# ---- hands only
clip("catch", # layer 1
     0, key("one"),
     3, key("one", Hand_R=P((.10, -.20, .30)), Weapon_R=P(r=W((0, .5, 1), FORE)), Hand_L=P((.06, .10, -.04))),
     6, key("one", Hand_R=P((-.04, .34, .24)), Weapon_R=P(r=W((-.2, 1, -.3), (0, .3, 1)), s=(1.25, 1.25, 1.25)), Hand_L=P((.02, .08, .10))),
     12, key("one"))
clip("switch", # hidden behind the back at 5
     0, key("one"),
     5, key("one", Hips=P(r=(0, -10, 0)), Spine=P(s=.90), Head=P(r=(-8, -14, 6)), Hand_R=P((.16, .16, -.30)), Weapon_R=P(r=W((.6, .8, 0), (0, 0, -1)), s=(.5, .5, .5)), Hand_L=P((-.16, .10, -.26))),
     9, key("one", Spine=P(s=1.06), Hand_R=P((-.10, .20, .28)), Weapon_R=P(r=W((-.3, 1, -.1), FORE), s=(1.2, 1.2, 1.2)), Hand_L=P((.04, .08, .10))),
     14, key("one"))

# ---- swimming: the water hides everything below the chest
SUNK = (0, -.42, 0)


def paddle(a, ahead):
    k = sin(radians(a))
    return key(Root=P((0, SUNK[1] + .03 * cos(radians(2 * a)), 0), (18 * ahead, 0, 5 * k)), Head=P(r=(-12 - 22 * ahead, 0, -5 * k)),
               Hand_R=P((-.10, .16 + .16 * ahead * cos(radians(a)), .12 + .12 * k + .26 * ahead * k)), Hand_L=P((.10, .16 - .16 * ahead * cos(radians(a)), .12 - .12 * k - .26 * ahead * k)),
               Foot_L=P((0, 0, .14 * k - .1 * ahead)), Foot_R=P((0, 0, -.14 * k - .1 * ahead)))


clip("idle_swim", *(v for i in range(9) for v in (4 * i, paddle(45 * i, 0))), loop=True)
clip("run_swim", *(v for i in range(9) for v in (2 * i, paddle(45 * i, 1))), loop=True)


# ---- what happens to them
def hurt(lean, turn, roll):
    """Added to whatever plays, so it starts and ends at rest: flat at 2, stretched at 5."""
    return (0, {},
            2, dict(Eyes=SHUT, Hips=P((0, -.07, -.06 * lean), (-14 * lean, turn, roll)), Spine=P(s=.72), Head=P(r=(-6 * lean, 0, 8 + roll), s=.88), Hand_R=P((-.12, .16, -.04)), Weapon_R=P(r=(-20, 0, 30)), Hand_L=P((.12, .16, -.04))),
            5, dict(Eyes=SHUT, Hips=P((0, .09, -.12 * lean), (-20 * lean, turn * 1.4, roll * 1.4)), Spine=P(s=1.2), Head=P(r=(-4 * lean, 0, -10 - roll), s=1.08), Hand_R=P((-.14, .26, -.02)), Weapon_R=P(r=(-10, 0, 45)), Hand_L=P((.14, .26, -.02)),
                    Foot_L=P((0, .12, .10), (-30, 0, 0)), Foot_R=P((0, .06, .06), (-20, 0, 0))),
            10, dict(Hips=P((0, -.04, -.03), (6 * lean, 0, 0)), Spine=P(s=.92), Head=P(r=(6, 0, 4))),
            16, {})


clip("damage", *hurt(1, 0, 0))
clip("damage1", *hurt(.6, 28, 10))
clip("damage2", *hurt(.6, -28, -10))
clip("damage3", *hurt(-1, 0, 6))

FLAIL = dict(Eyes=SHUT, Hand_R=P((-.10, .40, .20)), Hand_L=P((.10, .40, .20)), Foot_L=P((.04, .06, .26), (-40, 0, 0)), Foot_R=P((-.04, .14, .20), (-40, 0, 0)))
LIES = dict(Eyes=SHUT, Hand_R=P((-.18, .16, -.10)), Hand_L=P((.18, .16, -.10)), Foot_L=P((.08, 0, -.02), (10, 0, -20)), Foot_R=P((-.08, 0, .02), (10, 0, 20)))
GULP = dict(Eyes=SHUT, Hips=P((0, -.10, .04), (14, 0, 0)), Spine=P(s=.72), Hand_R=P((.06, .02, .2)), Hand_L=P((-.06, .02, .2)))
clip("dieBack1", # flies, lands, bounces, lies
     0, key(), 4, key(**GULP, Head=P(r=(16, 0, 0))),
     10, key(**FLAIL, Root=P((0, .50, -.35), (-48, 0, 0)), Spine=P(s=1.2), Head=P(r=(14, 0, 0))),
     17, key(**{**LIES, "Foot_L": P((.06, 0, .34), (-50, 0, 0)), "Foot_R": P((-.06, 0, .28), (-50, 0, 0))}, Root=P((0, .26, -.62), (-90, 0, 0)), Spine=P(s=(1.12, .96, .76)), Head=P(s=(1.06, 1, .86))),
     22, key(**FLAIL, Root=P((0, .46, -.70), (-86, 0, 4)), Head=P(r=(12, 0, 0))),
     27, key(**LIES, Root=P((0, .31, -.76), (-90, 0, 0)), Spine=P(s=(1.06, 1, .9)), Head=P(r=(0, 0, 8))),
     40, key(**LIES, Root=P((0, .32, -.76), (-90, 0, 0)), Head=P(r=(0, 0, 10))))
clip("dieBack2", # wobbles like a felled tree, then topples stiffly
     0, key(), 3, key(**GULP, Head=P(r=(10, 0, 0))),
     8, key(Eyes=WIDE, Root=P((0, 0, 0), (10, 0, 0)), Spine=P(s=1.08), Hand_R=P((-.14, .16, .0)), Hand_L=P((.14, .16, .0))),
     14, key(Eyes=WIDE, Root=P((0, 0, 0), (-14, 0, 0)), Spine=P(s=1.06), Hand_R=P((-.14, .26, .10)), Hand_L=P((.14, .26, .10)), Foot_L=P((0, .06, 0), (-20, 0, 0)), Foot_R=P((0, .06, 0), (-20, 0, 0))),
     17, key(Eyes=SHUT, Root=P((0, 0, 0), (4, 0, 0)), Hand_R=P((-.12, .10, 0)), Hand_L=P((.12, .10, 0))),
     24, key(**LIES, Root=P((0, .28, -.10), (-90, 0, 0)), Spine=P(s=(1.16, 1, .74)), Head=P(s=(1.08, 1, .84))),
     28, key(**LIES, Root=P((0, .40, -.12), (-88, 0, 0)), Head=P(r=(6, 0, 0))),
     32, key(**LIES, Root=P((0, .31, -.14), (-90, 0, 0)), Spine=P(s=(1.04, 1, .94))),
     40, key(**LIES, Root=P((0, .32, -.14), (-90, 0, 0)), Head=P(r=(0, 0, -8))))
clip("dieBack3", # sits down, thinks about it, lies down
     0, key(), 4, key(**GULP, Head=P(r=(14, 0, 0))),
     9, key(Eyes=SHUT, Root=P((0, .16, -.14), (-10, 0, 0)), Spine=P(s=1.14), Hand_R=P((-.14, .34, .10)), Hand_L=P((.14, .34, .10)), Foot_L=P((.04, .10, .22), (-60, 0, 0)), Foot_R=P((-.04, .10, .22), (-60, 0, 0))),
     13, key(Eyes=SHUT, Root=P((0, -.14, -.24), (-4, 0, 0)), Spine=P(s=.78), Foot_L=P((.08, .13, .30), (-80, 0, 0)), Foot_R=P((-.08, .13, .30), (-80, 0, 0)), Hand_R=P((-.02, -.06, .02)), Hand_L=P((.02, -.06, .02))),
     19, key(Root=P((0, -.12, -.24), (0, 0, 0)), Spine=P(s=1.02), Head=P(r=(6, 0, 12)), Foot_L=P((.08, .12, .30), (-80, 0, 0)), Foot_R=P((-.08, .12, .30), (-80, 0, 0)), Hand_R=P((0, -.08, .02)), Hand_L=P((0, -.08, .02))),
     24, key(Eyes=P(s=(1, .4, 1)), Root=P((0, -.12, -.24), (4, 0, 0)), Head=P(r=(16, 0, -8)), Foot_L=P((.08, .12, .30), (-80, 0, 0)), Foot_R=P((-.08, .12, .30), (-80, 0, 0)), Hand_R=P((0, -.08, .02)), Hand_L=P((0, -.08, .02))),
     31, key(**LIES, Root=P((0, .30, -.16), (-90, 0, 0)), Spine=P(s=(1.10, 1, .84)), Head=P(s=(1.05, 1, .9))),
     40, key(**LIES, Root=P((0, .32, -.16), (-90, 0, 0)), Head=P(r=(0, 0, 8))))
clip("dieForward", # belly flop
     0, key(),
     4, key(Eyes=SHUT, Hips=P((0, -.08, -.06), (-14, 0, 0)), Spine=P(s=.76), Hand_R=P((-.10, .2, 0)), Hand_L=P((.10, .2, 0))),
     10, key(Eyes=SHUT, Root=P((0, .40, .10), (46, 0, 0)), Spine=P(s=1.2), Head=P(r=(-30, 0, 0)), Hand_R=P((-.06, .46, .20)), Hand_L=P((.06, .46, .20)), Foot_L=P((.02, .10, -.16), (40, 0, 0)), Foot_R=P((-.02, .04, -.20), (40, 0, 0))),
     16, key(Eyes=SHUT, Root=P((0, .24, -.02), (88, 0, 0)), Spine=P(s=(1.16, 1, .74)), Head=P(r=(-20, 0, 0), s=(1.06, 1, .88)), Hand_R=P((-.12, .46, .0)), Hand_L=P((.12, .46, .0)), Foot_L=P((.04, .1, -.26), (60, 0, 0)), Foot_R=P((-.04, .1, -.26), (60, 0, 0))),
     21, key(Eyes=SHUT, Root=P((0, .36, -.06), (84, 0, 0)), Head=P(r=(-26, 0, 0)), Hand_R=P((-.10, .40, .10)), Hand_L=P((.10, .40, .10)), Foot_L=P((.04, 0, -.04)), Foot_R=P((-.04, 0, -.04))),
     26, key(Eyes=SHUT, Root=P((0, .27, -.08), (88, 0, 0)), Spine=P(s=(1.06, 1, .92)), Head=P(r=(-16, 16, 0)), Hand_R=P((-.12, .40, .02)), Hand_L=P((.12, .40, .02)), Foot_L=P((.06, 0, 0), (20, 0, -15)), Foot_R=P((-.06, 0, 0), (20, 0, 15))),
     40, key(Eyes=SHUT, Root=P((0, .28, -.08), (88, 0, 0)), Head=P(r=(-14, 24, 0)), Hand_R=P((-.12, .38, .02)), Hand_L=P((.12, .38, .02)), Foot_L=P((.06, 0, 0), (20, 0, -15)), Foot_R=P((-.06, 0, 0), (20, 0, 15))))


def die_side(s):
    """s 1: falls to its left."""
    near, far = ("Hand_L", "Hand_R") if s > 0 else ("Hand_R", "Hand_L")
    return (0, key(),
            4, key(Eyes=SHUT, Hips=P((-.06 * s, -.09, 0), (0, 0, 14 * s)), Spine=P(s=.74), Head=P(r=(0, 0, 12 * s))),
            9, key(Eyes=SHUT, Root=P((.02 * s, .30, 0), (0, 0, -44 * s)), Spine=P(s=1.16), **{near: P((.06 * s, .36, .1)), far: P((-.16 * s, .44, .1))}, Foot_L=P((0, .08, .12), (-30, 0, 0)), Foot_R=P((0, .08, -.10), (30, 0, 0))),
            15, key(Eyes=SHUT, Root=P((-.18 * s, .30, 0), (0, 0, -88 * s)), Spine=P(s=(.80, 1, 1.14)), Head=P(s=(.88, 1, 1.06), r=(0, 0, 8 * s)), **{near: P((-.10 * s, .30, .20)), far: P((.10 * s, .10, .16))}),
            20, key(Eyes=SHUT, Root=P((-.14 * s, .44, 0), (0, 0, -84 * s)), **{near: P((-.06 * s, .26, .16)), far: P((-.10 * s, .30, .10))}, Foot_L=P((0, 0, .08)), Foot_R=P((0, 0, -.08))),
            25, key(Eyes=SHUT, Root=P((-.12 * s, .33, 0), (0, 0, -90 * s)), Spine=P(s=(.92, 1, 1.05)), **{near: P((-.12 * s, .34, .16)), far: P((.16 * s, .02, .20))}, Foot_L=P((0, 0, .06)), Foot_R=P((0, 0, -.06))),
            40, key(Eyes=SHUT, Root=P((-.12 * s, .34, 0), (0, 0, -90 * s)), Head=P(r=(6, 0, 6 * s)), **{near: P((-.12 * s, .34, .16)), far: P((.16 * s, .0, .20))}, Foot_L=P((0, 0, .06)), Foot_R=P((0, 0, -.06))))


clip("dieLeft", *die_side(1))
clip("dieRight", *die_side(-1))


def tumble(turn, y, z, x=0):
    """Root pose that turns the body about its middle, which is y above its place on the floor; positive turns forward."""
    a, c = radians(turn), .55
    return P((x, y + c - c * cos(a), z - c * sin(a)), (turn, 0, 0))


BALL = dict(Eyes=SHUT, Hips=P((0, .06, 0)), Spine=P(s=.84), Head=P((0, -.08, .02), (26, 0, 0)), Hand_R=P((.16, .0, .24)), Hand_L=P((-.16, .0, .24)), Foot_L=P((0, .18, .16), (-40, 0, 0)), Foot_R=P((0, .18, .16), (-40, 0, 0)))
clip("dieExplosive", # up like a cork, three somersaults, head first into the floor, then topples
     0, key(), 2, key(**GULP, Head=P(r=(10, 0, 0))),
     *(v for i, (f, y) in enumerate(((5, .9), (8, 1.5), (11, 1.9), (14, 2.05), (17, 1.9), (20, 1.5), (23, .8))) for v in (f, key(**FLAIL, Spine=P(s=1.1), Root=tumble(-70 - 105 * i, y, -.10 - .10 * i)))),
     25, key(Eyes=SHUT, Root=tumble(-900 + 0, -.02, -.85), Spine=P(s=.70), Head=P(s=.80), Hand_R=P((-.10, .3, .1)), Hand_L=P((.10, .3, .1)), Foot_L=P((.06, .02, 0)), Foot_R=P((-.06, .02, 0))),
     28, key(Eyes=SHUT, Root=tumble(-900, .08, -.85), Spine=P(s=1.12), Foot_L=P((.08, -.06, .12), (-20, 0, 0)), Foot_R=P((-.08, -.06, -.12), (20, 0, 0)), Hand_R=P((-.04, .2, 0)), Hand_L=P((.04, .2, 0))),
     33, key(Eyes=SHUT, Root=tumble(-895, .03, -.85), Foot_L=P((.08, 0, -.10), (20, 0, 0)), Foot_R=P((-.08, 0, .12), (-20, 0, 0)), Hand_R=P((-.04, .2, 0)), Hand_L=P((.04, .2, 0))),
     40, key(**LIES, Root=P((0, .30, -.40), (-90, 0, 0)), Spine=P(s=(1.12, 1, .82)), Head=P(s=(1.05, 1, .9))),
     48, key(**LIES, Root=P((0, .32, -.40), (-90, 0, 0)), Head=P(r=(0, 0, 8))))

clip("appear", # out of nothing, like from a box with a spring
     0, key(Root=P(s=(.4, .04, .4)), Eyes=SHUT),
     5, key(Root=P((0, .35, 0), s=(.80, 1.35, .80)), Eyes=WIDE, Hand_R=P((-.04, .50, .06)), Hand_L=P((.04, .50, .06)), Foot_L=P((0, .05, 0), (30, 0, 0)), Foot_R=P((0, .05, 0), (30, 0, 0))),
     10, key(Root=P(s=(1.16, .74, 1.16)), Head=P(r=(4, 0, 0)), Hand_R=P((-.12, .02, .06)), Hand_L=P((.12, .02, .06))),
     14, key(Root=P(s=(.95, 1.10, .95))), 18, key(Root=P(s=(1.02, .97, 1.02))), 24, key())


def lying(i):
    """On its back above somebody's head, kicking."""
    k = (1, 0, -1, 0)[i % 4]
    return key(Root=P((0, .30 + .02 * (i % 2), .62), (-90, 0, 6 * k)), Head=P(r=(20, 0, 10 * k)), Eyes=SHUT if i % 4 == 2 else WIDE, Hand_R=P((-.06, .10, .36 + .16 * k)), Hand_L=P((.06, .10, .36 - .16 * k)),
               Foot_L=P((.02, .06, .14 + .18 * k), (-30, 0, 0)), Foot_R=P((-.02, .06, .14 - .18 * k), (-30, 0, 0)))


clip("catched", *(v for i in range(5) for v in (3 * i, lying(i))), loop=True)


def windmill(i):
    a = pi / 2 * i
    return key(Eyes=WIDE, Spine=P(s=1.08), Head=P(r=(-16, 0, 6 * cos(a))), Hand_R=P((-.10, .24 + .26 * sin(a), .26 * cos(a))), Hand_L=P((.10, .24 + .26 * sin(a + pi), .26 * cos(a + pi))),
               Foot_L=P((.02, .05, .16 * sin(a)), (-60 * sin(a), 0, 0)), Foot_R=P((-.02, .05, -.16 * sin(a)), (60 * sin(a), 0, 0)))


clip("fall", *(v for i in range(5) for v in (2 * i, windmill(i))), loop=True)


def dizzy(i):
    a = pi / 4 * i
    return key(Eyes=P(s=(1.1, .35, 1)), Hips=P((.03 * cos(a), -.03, .03 * sin(a)), (10 * sin(a), 0, -10 * cos(a))), Spine=P(s=.95), Head=P(r=(14 * sin(a + .9) - 6, 0, -16 * cos(a + .9))),
               Hand_R=P((0, -.04, .06 * cos(a))), Hand_L=P((0, -.04, -.06 * cos(a))))


clip("stun", *(v for i in range(9) for v in (4 * i, dizzy(i))), loop=True)
def pancake(thick, **more):
    """Face up, like a sticker on the floor: from above, that is the only side worth seeing."""
    return key(Root=P((0, .06, .62), (-90, 0, 0), (1.22, 1.08, thick)), Head=P(), Hand_R=P((-.06, .12, -.1)), Hand_L=P((.06, .12, -.1)), Foot_L=P((.06, 0, 0)), Foot_R=P((-.06, 0, 0)), **more)


clip("flat", 0, pancake(.12), 10, pancake(.20), 17, pancake(.12), 20, pancake(.12, Eyes=SHUT), 23, pancake(.12), loop=True)
clip("unflat",
     0, pancake(.12), 4, key(Root=P((0, .30, .20), (-40, 0, 0), (.85, 1.3, .85)), Eyes=WIDE, Hand_R=P((-.10, .40, 0)), Hand_L=P((.10, .40, 0))), 8, key(Root=P(s=(1.14, .76, 1.14))), 12, key(Root=P(s=(.97, 1.06, .97))), 16, key())


def float_(i):
    a = pi / 2 * i
    return key(Root=P((0, .26 + .05 * sin(a), 0), (8 * cos(a), 0, 8 * sin(a))), Spine=P(s=.94), Eyes=SHUT if i % 4 == 3 else WIDE, Head=P(r=(-6, 0, -8 * sin(a))), Hand_R=P((-.02, .16 + .06 * cos(a), .14)), Hand_L=P((.02, .16 - .06 * cos(a), .14)),
               Foot_L=P((.02, .06, .08 * cos(a)), (-20, 0, 0)), Foot_R=P((-.02, .04, -.08 * cos(a)), (15, 0, 0)))


clip("bubbled", *(v for i in range(5) for v in (10 * i, float_(i))), loop=True)
FACE = dict(Hand_R=P((.24, .40, .36)), Hand_L=P((-.24, .40, .36)), Foot_L=P((.04, 0, .06)), Foot_R=P((-.04, 0, .02)))
clip("stuck", # something on the face: pulls with both hands
     0, key(**FACE, Eyes=SHUT, Hips=P((0, -.05, .02), (8, 0, 0)), Spine=P(s=.90), Head=P(r=(4, 0, 0))),
     5, key(**{**FACE, "Hand_R": P((.24, .42, .46)), "Hand_L": P((-.24, .42, .46))}, Eyes=SHUT, Hips=P((0, -.02, -.10), (-14, 0, 0)), Spine=P(s=1.08), Head=P(r=(12, 0, 8))),
     8, key(**{**FACE, "Hand_R": P((.24, .42, .44)), "Hand_L": P((-.24, .42, .44))}, Eyes=SHUT, Hips=P((0, -.02, -.08), (-12, 0, 0)), Spine=P(s=1.06), Head=P(r=(12, 0, -8))),
     14, key(**FACE, Eyes=SHUT, Hips=P((0, -.05, .02), (8, 0, 0)), Spine=P(s=.90), Head=P(r=(4, 0, 0))), loop=True)
clip("pushed", # slides back on its heels
     0, key(Eyes=SHUT, Hips=P((0, -.10, -.10), (20, 0, 0)), Spine=P(s=.86), Head=P(r=(-6, 0, 0)), Hand_R=P((.04, .20, .44)), Hand_L=P((-.04, .20, .44)), Foot_L=P((.04, .03, .26), (-35, 0, 0)), Foot_R=P((-.04, .03, .26), (-35, 0, 0))),
     4, key(Eyes=SHUT, Hips=P((0, -.08, -.10), (18, 0, 4)), Spine=P(s=.92), Head=P(r=(-4, 0, -6)), Hand_R=P((.0, .26, .40)), Hand_L=P((0, .16, .40)), Foot_L=P((.04, .04, .28), (-35, 0, 0)), Foot_R=P((-.04, .03, .24), (-35, 0, 0))),
     8, key(Eyes=SHUT, Hips=P((0, -.10, -.10), (20, 0, 0)), Spine=P(s=.86), Head=P(r=(-6, 0, 0)), Hand_R=P((.04, .20, .44)), Hand_L=P((-.04, .20, .44)), Foot_L=P((.04, .03, .26), (-35, 0, 0)), Foot_R=P((-.04, .03, .26), (-35, 0, 0))), loop=True)

# ---- dodges, 0.3 s each
clip("roll", 0, key(), *(v for i in range(1, 6) for v in (1 + 2 * i - 1, key(**BALL, Root=tumble(72 * i - 20, -.05 + .10 * sin(pi * i / 5), 0)))), 13, key(Root=P(r=(360, 0, 0)), Hips=P((0, -.08, 0)), Spine=P(s=.82)), 17, key(Root=P(r=(360, 0, 0))))
clip("hop",
     0, key(), 2, key(Hips=P((0, -.10, 0)), Spine=P(s=.74), Hand_R=P((-.02, 0, -.16)), Hand_L=P((.02, 0, -.16))),
     6, key(Root=P((0, .75, 0), (12, 0, 0)), Spine=P(s=1.2), Head=P(r=(-20, 0, 0)), Hand_R=P((-.06, .40, .14)), Hand_L=P((.06, .40, .14)), Foot_L=P((.02, .06, -.14), (50, 0, 0)), Foot_R=P((-.02, .06, -.14), (50, 0, 0))),
     10, key(Root=P((0, .10, 0), (-6, 0, 0)), Spine=P(s=1.08), Hand_R=P((-.10, .26, .10)), Hand_L=P((.10, .26, .10)), Foot_L=P((.02, 0, .12), (-20, 0, 0)), Foot_R=P((-.02, 0, .12), (-20, 0, 0))),
     12, key(Hips=P((0, -.10, 0)), Spine=P(s=.76), Hand_R=P((-.10, -.04, .08)), Hand_L=P((.10, -.04, .08))), 17, key())
SURF = dict(Hips=P((0, -.10, -.04), (-6, -50, 0)), Head=P(r=(-10, 44, 0)), Hand_R=P((-.16, .20, .0)), Hand_L=P((.16, .20, .0)), Foot_L=P((.02, 0, .22), (0, -40, 0)), Foot_R=P((-.02, 0, -.16), (0, -40, 0)))
clip("slide", 0, key(), 3, key(**SURF, Spine=P(s=.84)), 8, key(**SURF, Spine=P(s=.94), Eyes=SHUT), 13, key(**SURF, Spine=P(s=.88)), 19, key())
clip("lunge",
     0, key(), 2, key(Hips=P((0, -.08, -.08), (-10, 0, 0)), Spine=P(s=.78)),
     5, key(Root=P((0, .24, -.20), (62, 0, 0)), Spine=P(s=1.24), Head=P(r=(-52, 0, 0)), Eyes=WIDE, Hand_R=P((.0, -.10, -.20)), Hand_L=P((0, -.10, -.20)), Foot_L=P((0, .02, -.06), (40, 0, 0)), Foot_R=P((0, .02, -.06), (40, 0, 0))),
     9, key(Root=P((0, .14, -.10), (50, 0, 0)), Spine=P(s=1.10), Head=P(r=(-44, 0, 0)), Eyes=SHUT, Hand_R=P((0, -.06, -.16)), Hand_L=P((0, -.06, -.16)), Foot_L=P((0, .02, .06), (20, 0, 0)), Foot_R=P((0, .02, -.06), (40, 0, 0))),
     12, key(Hips=P((0, -.09, .04), (14, 0, 0)), Spine=P(s=.80), Head=P(r=(-26, 0, 0))), 18, key())

# ---- the toys' tricks
clip("trick_egg", # 5: slams down, then only a wobbling egg (loop egg) until the shell opens
     0, key(), 3, key(Root=P((0, .22, 0)), Spine=P(s=1.18), Eyes=SHUT, Hand_R=P((-.06, .40, 0)), Hand_L=P((.06, .40, 0))),
     5, key(Root=P(s=(1.10, .50, 1.10)), Eyes=SHUT, Hand_R=P((.20, -.04, .06)), Hand_L=P((-.20, -.04, .06))),
     9, key(Root=P(s=(.86, .80, .86)), Eyes=SHUT, Hand_R=P((.22, -.02, .04)), Hand_L=P((-.22, -.02, .04))), 16, key())
clip("trick_flop", # off the floor at 3, lands at 20
     0, key(), 3, key(Hips=P((0, -.12, 0)), Spine=P(s=.70), Hand_R=P((0, 0, -.2)), Hand_L=P((0, 0, -.2))),
     8, key(Root=P((0, 1.1, 0), (10, 0, 0)), Spine=P(s=1.24), Eyes=WIDE, Hand_R=P((-.08, .60, .06)), Hand_L=P((.08, .60, .06)), Foot_L=P((0, -.04, -.10), (50, 0, 0)), Foot_R=P((0, -.04, -.10), (50, 0, 0))),
     13, key(Root=P((0, 1.65, -.30), (60, 0, 0)), Head=P(r=(-40, 0, 0)), Eyes=WIDE, Hand_R=P((-.20, .36, .06)), Hand_L=P((.20, .36, .06)), Foot_L=P((.14, .04, 0)), Foot_R=P((-.14, .04, 0))),
     17, key(Root=P((0, 1.2, -.50), (88, 0, 0)), Head=P(r=(-50, 0, 0)), Eyes=SHUT, Hand_R=P((-.24, .36, .10)), Hand_L=P((.24, .36, .10)), Foot_L=P((.16, .02, 0)), Foot_R=P((-.16, .02, 0))),
     20, key(Root=P((0, .20, -.50), (90, 0, 0)), Spine=P(s=(1.3, 1, .56)), Head=P(r=(-30, 0, 0), s=(1.12, 1, .8)), Eyes=SHUT, Hand_R=P((-.24, .30, .0)), Hand_L=P((.24, .30, .0)), Foot_L=P((.18, .0, .04)), Foot_R=P((-.18, .0, .04))),
     24, key(Root=P((0, .34, -.48), (86, 0, 0)), Spine=P(s=(.95, 1, 1.1)), Head=P(r=(-44, 0, 0)), Hand_R=P((-.20, .30, .06)), Hand_L=P((.20, .30, .06)), Foot_L=P((.10, .0, 0)), Foot_R=P((-.10, .0, 0))),
     30, key(Root=P((0, .10, -.10), (20, 0, 0)), Hips=P((0, -.08, 0)), Spine=P(s=.84), Hand_R=P((0, 0, .1)), Hand_L=P((0, 0, .1))), 36, key())
clip("trick_butter", # 9: a twirl that flings butter
     0, key(), 3, key(Hips=P((0, -.09, 0)), Spine=P(r=(0, 40, 0), s=.78), Hand_R=P((.14, 0, .2)), Hand_L=P((-.14, 0, .2))),
     *(v for i in range(1, 5) for v in (3 + 3 * i, key(Root=P((0, .12, 0), (0, -120 * i + 60, 0)), Spine=P(s=1.12), Eyes=SHUT, Hand_R=P((-.24, .16, .06)), Hand_L=P((.24, .16, .06)), Foot_R=P((0, .14, -.08), (30, 0, 0))))),
     19, key(Root=P(r=(0, -360, 0)), Hips=P((0, -.08, 0)), Spine=P(s=.82), Hand_R=P((-.18, .10, .06)), Hand_L=P((.18, .10, .06))), 26, key(Root=P(r=(0, -360, 0))))
clip("trick_tongue", # 8 out, 14 pulls
     0, key(), 5, key(Hips=P((0, -.08, -.08), (-16, 0, 0)), Spine=P(s=.78), Head=P(r=(-14, 0, 0), s=1.08)),
     8, key(Hips=P((0, 0, .12), (22, 0, 0)), Spine=P(s=1.12), Head=P((0, 0, .10), (-16, 0, 0), (.94, .94, 1.25)), Eyes=WIDE, Hand_R=P((.02, .0, -.24)), Hand_L=P((-.02, .0, -.24)), Foot_L=P((0, 0, .14))),
     12, key(Hips=P((0, 0, .10), (20, 0, 0)), Spine=P(s=1.06), Head=P((0, 0, .08), (-18, 0, 4), (.96, .96, 1.18)), Eyes=WIDE, Hand_R=P((.02, .0, -.20)), Hand_L=P((-.02, .0, -.20)), Foot_L=P((0, 0, .14))),
     16, key(Hips=P((0, -.06, -.14), (-20, 0, 0)), Spine=P(s=.92), Head=P(r=(-4, 0, 0), s=.92), Eyes=SHUT, Hand_R=P((0, .1, .1)), Hand_L=P((0, .1, .1)), Foot_L=P((0, .05, .12), (-30, 0, 0))), 26, key())
clip("trick_stare", # 7 to 20
     0, key(), 4, key(Hips=P((0, -.06, -.06), (-10, 0, 0)), Spine=P(s=.82), Eyes=SHUT, Head=P(s=.94)),
     7, key(Hips=P((0, .02, .10), (12, 0, 0)), Spine=P(s=1.10), Head=P(r=(-22, 0, 0), s=(1.08, 1.08, 1.08)), Eyes=P((0, 0, .02), s=(1.45, 1.45, 1.1)), Hand_R=P((-.14, .14, .04)), Hand_L=P((.14, .14, .04)), Foot_L=P((0, 0, .08))),
     *(v for i in range(1, 7) for v in (7 + 2 * i, key(Hips=P((.01 * (-1) ** i, .02, .10), (12, 0, 0)), Spine=P(s=1.08), Head=P(r=(-22, 0, 2 * (-1) ** i), s=(1.08, 1.08, 1.08)), Eyes=P((0, 0, .02), s=(1.5, 1.5, 1.1)), Hand_R=P((-.14, .14, .04)), Hand_L=P((.14, .14, .04)), Foot_L=P((0, 0, .08))))),
     23, key(Eyes=SHUT, Spine=P(s=.92)), 30, key())
CHOMP = dict(Hand_R=P((.10, .26, .34)), Hand_L=P((-.10, .26, .34)))
clip("trick_feed", # 6: bites three times, grins
     0, key(), *(v for i in range(3) for v in (3 + 6 * i, key(**CHOMP, Hips=P((0, -.03, -.03), (-8, 0, 0)), Spine=P(s=1.06), Head=P(r=(-30, 0, 5 * (i - 1)), s=1.10), Eyes=WIDE), 6 + 6 * i, key(**CHOMP, Hips=P((0, -.07, .05), (10, 0, 0)), Spine=P(s=.86), Head=P(r=(6, 0, 5 * (i - 1)), s=.90), Eyes=SHUT))), 26, key())
clip("trick_needles", # 9
     0, key(), 3, key(Spine=P(s=.90), Eyes=SHUT), 7, key(Hips=P((0, -.04, 0)), Spine=P(s=(1.2, 1, 1.2)), Head=P(s=(1.16, 1.10, 1.16)), Eyes=SHUT, Hand_R=P((.10, -.02, .10)), Hand_L=P((-.10, -.02, .10))),
     9, key(Root=P((0, .22, 0)), Spine=P(s=1.16), Head=P(s=(.86, 1.06, .86)), Eyes=WIDE, Hand_R=P((-.24, .30, .0)), Hand_L=P((.24, .30, .0)), Foot_L=P((.12, .04, 0), (0, 0, 25)), Foot_R=P((-.12, .04, 0), (0, 0, -25))),
     14, key(Hips=P((0, -.07, 0)), Spine=P(s=.84), Hand_R=P((-.12, .06, .06)), Hand_L=P((.12, .06, .06))), 22, key())
FLING = dict(Spine=P(s=1.14), Head=P(r=(-34, 0, 0)))
clip("trick_rain", # 6, 9, 12, 15, 18: one tool each, from both hands in turn
     0, key(), 3, key(Hips=P((0, -.09, .02), (12, 0, 0)), Spine=P(s=.80), Head=P(r=(6, 0, 0)), Hand_R=P((.14, -.10, .14)), Hand_L=P((-.14, -.10, .14))),
     *(v for i in range(5) for v in (6 + 3 * i, key(**FLING, Hips=P((0, .03, 0), (0, 16 * (-1) ** i, 0)), Hand_R=P((-.02, .66, .20) if i % 2 == 0 else (.14, -.08, .14)), Hand_L=P((.02, .66, .20) if i % 2 else (-.14, -.08, .14)), Foot_R=P((0, .08 * (i % 2), 0)), Foot_L=P((0, .08 * (1 - i % 2), 0))))),
     24, key(Spine=P(s=.90)), 30, key())

# ---- gestures: for fun, in a match and in the lobby
WAVE = dict(Hips=P((.03, 0, 0), (0, 0, -5)), Hand_L=P((.02, .02, .06)), Foot_R=P((0, .0, 0)))
clip("wave",
     0, key(), 4, key(Hips=P((0, -.05, 0)), Spine=P(s=.88), Hand_R=P((0, -.06, .06))),
     *(v for i in range(6) for v in (9 + 5 * i, key(**WAVE, Spine=P(s=1.04 - .03 * (i % 2)), Head=P(r=(-14, 0, 8 - 4 * (i % 2))), Eyes=SHUT if i in (2, 3) else P(), Hand_R=P((-.10 - .12 * (i % 2) + .06, .58 - .05 * (i % 2), .10))))),
     44, key())
clip("spin", # a pirouette with a bow to the crowd
     0, key(), 5, key(Hips=P((0, -.09, 0)), Spine=P(r=(0, 40, 0), s=.80), Hand_R=P((.16, .04, .24)), Hand_L=P((-.30, .04, .10))),
     *(v for i in range(1, 8) for v in (5 + 3 * i, key(Root=P((0, .10 * sin(pi * i / 8), 0), (0, -110 * i + 50, 0)), Spine=P(s=1.12), Eyes=SHUT, Hand_R=P((.26, .76, .10)), Hand_L=P((-.26, .76, .10)), Foot_R=P((.08, .16, .06), (10, 0, 0))))),
     30, key(Root=P(r=(0, -720, 0)), Hips=P((0, -.07, 0)), Spine=P(s=.84), Hand_R=P((-.20, .14, .06)), Hand_L=P((.20, .14, .06))),
     36, key(Root=P(r=(0, -720, 0)), Hips=P((0, -.02, 0), (0, 0, 6)), Head=P(r=(-18, 0, 10)), Hand_R=P((-.16, .56, .06)), Hand_L=P((.10, .04, -.02)), Foot_L=P((.06, 0, .14), (-20, 0, 0))),
     44, key(Root=P(r=(0, -720, 0)), Hips=P((0, -.02, 0), (0, 0, 6)), Head=P(r=(-18, 0, 10)), Eyes=SHUT, Hand_R=P((-.16, .54, .06)), Hand_L=P((.10, .04, -.02)), Foot_L=P((.06, 0, .14), (-20, 0, 0))),
     52, key(Root=P(r=(0, -720, 0))))

# ---- after the match
clip("cheer",
     0, key(), 5, key(Hips=P((0, -.09, 0)), Spine=P(s=.78), Head=P(r=(6, 0, 0)), Hand_R=P((-.04, -.10, -.10)), Hand_L=P((.04, -.10, -.10))),
     11, key(Root=P((0, .36, 0)), Spine=P(s=1.16), Head=P(r=(-16, 0, 6)), Eyes=SHUT, Hand_R=P((-.06, .62, .06)), Hand_L=P((.06, .62, .06)), Foot_L=P((.04, .05, -.08), (30, 0, 0)), Foot_R=P((-.04, .10, -.10), (40, 0, 0))),
     17, key(Hips=P((0, -.07, 0)), Spine=P(s=.82), Head=P(r=(-4, 0, -4)), Hand_R=P((-.12, .46, .06)), Hand_L=P((.12, .46, .06))), 24, key(), loop=True)
SULK = dict(Hips=P((0, -.08, -.02), (6, 0, 0)), Hand_R=P((.10, -.14, .10)), Hand_L=P((-.10, -.14, .10)))
clip("lose", # the world is unfair; one foot scrapes the floor
     0, key(**SULK, Spine=P(s=.86), Head=P(r=(0, 0, 10)), Eyes=P(s=(1, .6, 1))),
     12, key(**SULK, Spine=P(s=.92), Head=P(r=(-10, 0, 4)), Eyes=P(s=(1, .7, 1))),
     22, key(**SULK, Spine=P(s=.82), Head=P(r=(6, 0, 12)), Eyes=SHUT),
     30, key(**SULK, Spine=P(s=.84), Head=P(r=(-2, 8, 12)), Eyes=P(s=(1, .6, 1)), Foot_R=P((0, .02, .16), (-20, 0, 0))),
     36, key(**SULK, Spine=P(s=.84), Head=P(r=(-2, 8, 12)), Eyes=P(s=(1, .6, 1)), Foot_R=P((.02, .0, -.08), (20, 0, 0))),
     42, key(**SULK, Spine=P(s=.84), Head=P(r=(-2, 8, 12)), Eyes=P(s=(1, .6, 1)), Foot_R=P((0, .02, .16), (-20, 0, 0))),
     52, key(**SULK, Spine=P(s=.86), Head=P(r=(0, 0, 10)), Eyes=P(s=(1, .6, 1))), loop=True)
HERO = dict(Hand_L=P((-.06, -.02, .0)), Foot_L=P((.07, 0, .04)), Foot_R=P((-.07, 0, 0)))
clip("mvp", # somersault, landing, fist to the sky; hold the end
     0, key(), 4, key(Hips=P((0, -.11, 0)), Spine=P(s=.72), Hand_R=P((-.04, -.08, -.14)), Hand_L=P((.04, -.08, -.14))),
     *(v for i in range(1, 5) for v in (4 + 3 * i, key(**BALL, Root=tumble(-80 * i, .2 + 1.0 * sin(pi * i / 5), 0)))),
     19, key(Root=P(r=(-360, 0, 0)), Hips=P((0, -.13, .02), (12, 0, 0)), Spine=P(s=.70), Head=P(r=(-10, 0, 0)), Eyes=SHUT, Hand_R=P((.06, -.12, .20)), Hand_L=P((.16, .12, -.08)), Foot_L=P((.08, 0, .10)), Foot_R=P((-.08, 0, -.08))),
     25, key(Root=P(r=(-360, 0, 0)), Hips=P((0, -.12, .02), (12, 0, 0)), Spine=P(s=.76), Head=P(r=(-14, 0, 0)), Eyes=SHUT, Hand_R=P((.06, -.11, .20)), Hand_L=P((.16, .12, -.08)), Foot_L=P((.08, 0, .10)), Foot_R=P((-.08, 0, -.08))),
     31, key(**HERO, Root=P(r=(-360, 0, 0)), Spine=P(s=1.18), Head=P(r=(-22, 0, -6)), Eyes=WIDE, Hand_R=P((.02, .84, .10), s=(1.3, 1.3, 1.3))),
     36, key(**HERO, Root=P(r=(-360, 0, 0)), Hips=P((0, -.03, 0)), Spine=P(s=.94), Head=P(r=(-18, 0, -6)), Hand_R=P((.02, .72, .10))),
     42, key(**HERO, Root=P(r=(-360, 0, 0)), Spine=P(s=1.02), Head=P(r=(-18, 0, -6)), Hand_R=P((.02, .76, .10))),
     54, key(**HERO, Root=P(r=(-360, 0, 0)), Head=P(r=(-18, 0, -6)), Hand_R=P((.02, .75, .10))))
# fmt: on
