"""What each weapon sounds like: its material first, then the hit of its weight."""
import numpy as np

from fight import big, heavy, light, medium
from layers import TURNS, around, cut, drop, drops, drum, grains, layer, notes, rush, scatter, slide, soft, sound, squeak, thump, wobble
from samples import hit, recording
from synth import fade, lowpass, mix, noise, time, tone


def struck(number, name, weight, count=3):
    """The sound of a weapon that meets somebody: the recipe gives the layers of its material."""

    def keep(recipe):
        return sound(f"Hit/{number}", name, count)(lambda i, dice: mix(*recipe(i, dice), layer(weight(i, dice), -3)))

    return keep


def quack(i, seconds=0.16):
    """A rubber duck: a reed that opens and closes."""
    t = time(seconds)
    reed = slide("bassoon", 62, (0, 1.15), (seconds * 0.3, 1.45 + 0.08 * i), (seconds, 1.0), swell=0.7)
    return reed * (1 + 0.4 * np.sin(2 * np.pi * 70 * t))


# ---- frying pan
@struck(301, "frying pan: bong", medium)
def _(i, dice):
    return [
        layer(hit("steel drum", 55 + TURNS[i], 115), -1, half=0.11),
        layer(drum("cowbell", 110), -5, TURNS[i] - 5, half=0.08),
        layer(drum("timbale", 90), -9, TURNS[i], half=0.05),
    ]


# ---- duck hammer
@struck(302, "duck hammer: a heavy thump with a quack", heavy)
def _(i, dice):
    return [layer(drum("surdo", 115), -7, TURNS[i] + 1, 60, 2000, 0.06), soft(quack(i), -10, at=0.1)]


@sound("Weapon/duckLift", "the duck hammer is lifted: a long squeak", 3)
def _(i, dice):
    up = 2 ** (TURNS[i] / 12)
    return mix(soft(slide("ocarina", 79, (0, 0.6 * up), (0.2, 1.1 * up), (0.3, 1.3 * up))), soft(squeak(dice, 0.28, 1100), -10))


# ---- slap fish
@sound("Hit/303", "slap fish: three wet slaps, each higher", 3, ups=True)
def _(i, dice):
    return mix(
        layer(recording(("tabla_te1", "tabla_te2", "tabla_tas2")[i]), 0, 3 * i - 2, 250, 9000, 0.022),
        layer(drum("clap", 100), -4, 3 * i - 4, 400, 8000, 0.014),
        soft(drops(dice, 7 + 4 * i, 0.09, 500, 1200), -8, at=0.012),
        layer((light, light, medium)[i](i, dice), -5),
    )


# ---- slipper
@struck(304, "slipper: a rubber smack", light)
def _(i, dice):
    return [layer(drum("slapstick", 100), -4, TURNS[i] - 7, 250, 5000, 0.012), layer(wobble(290 * 2 ** (TURNS[i] / 12), 0.25, 22, 0.16, 0.035), -5)]


@sound("Throw/slipper", "a thrown slipper whirrs, there and back")
def _(i, dice):
    t = time(0.7)
    return rush(dice, 0.7, 0.35, 600, 2600) * (0.5 + 0.5 * np.sin(2 * np.pi * (9 + 4 * t) * t)) + 0.1 * fade(tone([(0, 300), (0.35, 420), (0.7, 300)], 0.7, "soft"), 0.1, 0.4)


# ---- bubble gun
@sound("Bubble/shoot", "bubble gun and foam: a bubble is blown", 3)
def _(i, dice):
    up = 2 ** (TURNS[i] / 12)
    return mix(soft(drop(250 * up, 2.2, 0.16, 0.06)), soft(drop(380 * up, 1.9, 0.12, 0.04), -4, at=0.06), (0, 0.25 * rush(dice, 0.2, 0.07, 700, 2600)))


@sound("Bubble/catch", "a bubble closes round a toy", 3)
def bubbled(i, dice):
    up = 2 ** (TURNS[i] / 12)
    return mix(soft(drop(230 * up, 3, 0.22, 0.08)), soft(drop(420 * up, 2, 0.16, 0.05), -5, at=0.07), *notes("celesta", (91 + TURNS[i],), 0, -15, 0.06, 0.14))


@sound("Hit/305", "bubble gun: the bubble meets somebody", 3)
def _(i, dice):
    return bubbled(i, dice)


@sound("Bubble/pop", "a bubble bursts", 4)
def _(i, dice):
    return mix(layer(recording("elec_pop"), 0, TURNS[i] + 5, 300, 8000, 0.012), soft(drop(640 * 2 ** (TURNS[i] / 12), 2.3, 0.06, 0.014), -3), layer(grains(dice, 10, 0.03, 3000, 9000), -14))


# ---- plunger bow
@struck(306, "plunger: thwop, onto a face", medium)
def _(i, dice):
    return [
        layer(recording("elec_pop"), -1, TURNS[i] - 7, 150, 4000, 0.03),
        soft(fade(tone([(0, 720), (0.05, 250), (0.13, 170)], 0.15, "soft"), 0.002, 0.04), -4, at=0.02),
    ]


@sound("Weapon/bowDraw", "the bow is drawn: string and wood creak", 2)
def _(i, dice):
    t = time(0.42)
    return mix(
        soft(scatter(dice, 16, 0.4, lambda: layer(drum("guiro", 50), 0, dice.uniform(-9, -4), 250, 3500, 0.012)[1]), -2),
        soft(fade(tone([(0, 130), (0.42, 230 + 20 * i)], 0.42, "saw") * (0.5 + 0.5 * np.sin(2 * np.pi * 31 * t)), 0.12, 0.5), -15),
    )


@sound("Throw/shot", "bow and darts: thwip", 3)
def _(i, dice):
    return mix(
        layer(hit("pizzicato", 55 + TURNS[i], 115, 0.2), 0, 0, 120, 6000, 0.04),
        layer(recording("perc_snap2"), -9, TURNS[i], 600, 9000, 0.01),
        (0.01, 0.6 * rush(dice, 0.2, 0.03, 1100, 4200)),
    )


# ---- spring fist
@struck(307, "spring fist: boing", medium)
def _(i, dice):
    return [layer(wobble(200 * 2 ** (TURNS[i] / 12), 0.35, 15, 0.5, 0.12), -3, at=0.012), layer(hit("banjo", 50 + TURNS[i], 110), -9, half=0.07, at=0.01)]


@sound("Weapon/spring", "the fist flies out on its spring", 3)
def _(i, dice):
    return mix(layer(wobble(340 * 2 ** (TURNS[i] / 12), 0.25, 26, 0.3, 0.08), -2), layer(drum("guiro", 80), -8, TURNS[i], 500, 7000, 0.03), (0, 0.4 * rush(dice, 0.22, 0.05, 500, 2500)))


# ---- grumpy bomb: the bang itself is Boom/big, the fuse Boom/fuse
@sound("Hit/308", "grumpy bomb: its bang", 3)
def _(i, dice):
    return big(i, dice)


@sound("Weapon/bombGrumble", "the bomb grumbles in the hand", loops=True)
def _(i, dice):
    t = time(1.75)
    voice = lowpass(tone([(0, 82), (0.4, 70), (0.8, 88), (1.2, 74), (1.6, 82), (1.75, 79)], 1.75, "saw"), 700)
    return around(voice * (0.55 + 0.45 * np.sin(2 * np.pi * 25 * t)) * (0.6 + 0.4 * np.sin(2 * np.pi * 2.5 * t)), 1.6)


# ---- pot lid
@struck(309, "pot lid: clang", medium)
def _(i, dice):
    return [
        layer(drum("timbale", 115), -3, TURNS[i] + 2, 200, 8000, 0.05),
        layer(drum("agogo", 100), -7, TURNS[i] - 9, half=0.07),
        layer(hit("steel drum", 67 + TURNS[i], 100), -8, half=0.07),
    ]


@sound("Weapon/lidUp", "the lid is held up", 2)
def _(i, dice):
    return mix(layer(drum("short triangle", 60), -8, -17 + 2 * i, half=0.03), layer(recording("tabla_ke2"), 0, 2 * i, half=0.015), (0, 0.4 * rush(dice, 0.13, 0.05, 400, 2200)))


@sound("Weapon/lidBreaks", "the lid breaks, or its guard", 2)
def _(i, dice):
    ring = scatter(dice, 8, 0.4, lambda: layer(drum("agogo", 80), 0, dice.uniform(-14, -3), 300, 7000, 0.03)[1], 0.6)
    return mix(layer(drum("timbale", 120), 0, -2 + i, half=0.05), layer(drum("cowbell"), -4, -7, half=0.06), soft(ring, -6, at=0.04), layer(thump(110, 0.2, 0.03), -5))


# ---- sneaky box
@struck(310, "sneaky box: cardboard", heavy)
def _(i, dice):
    return [layer(drum("conga", 110), -2, TURNS[i] - 7, 100, 2500, 0.03), layer(grains(dice, 60, 0.12, 400, 3000), -6)]


@sound("Weapon/boxStep", "the box shuffles along", 3)
def _(i, dice):
    return mix(layer(grains(dice, 45, 0.08, 500, 2600), 0), layer(drum("conga", 50), -8, TURNS[i] - 9, 90, 1200, 0.02))


@sound("Weapon/boxBurst", "somebody bursts out of the box", 2)
def _(i, dice):
    return mix(
        layer(drum("conga", 120), 0, -7 + 2 * i, 100, 3000, 0.035),
        layer(grains(dice, 130, 0.25, 500, 4000), -3),
        (0, 0.7 * rush(dice, 0.3, 0.05, 400, 2600)),
        soft(slide("ocarina", 79, (0, 0.7), (0.16, 1.4 + 0.1 * i)), -10, at=0.04),
    )


# ---- hair dryer
@sound("Hit/311", "hair dryer: a gust", 3)
def _(i, dice):
    t = time(0.7)
    motor = tone([(0, 170), (0.12, 340 + 12 * i), (0.5, 330), (0.7, 190)], 0.7, "saw") * np.sin(np.pi * t / 0.7) ** 0.5
    return mix((0, rush(dice, 0.7, 0.16, 350 + 40 * i, 2600)), soft(lowpass(motor, 1300), -15), soft(cut(hit("sea", 60, 90, 0.9), 0.2, 0.65), -12))


@sound("Weapon/dryerHum", "the dryer hums in the hand", loops=True)
def _(i, dice):
    t = time(1.15)
    motor = lowpass(tone(120, 1.15, "saw"), 900) * (0.85 + 0.15 * np.sin(2 * np.pi * 7 * t))
    return around(0.4 * motor, 1.0, tonal=True) + around(0.35 * noise("dryer", 1.15, 500, 2600), 1.0)


# ---- juice pump
@struck(312, "juice pump: a sip from an enemy", medium)
def _(i, dice):
    return [soft(drops(dice, 12, 0.24, 420, 1200, 0.2), -3, at=0.03), (0.02, 0.5 * rush(dice, 0.25, 0.18, 900, 3300))]


@sound("Weapon/sip", "the pump fills: a long sip", 2)
def _(i, dice):
    t = time(0.5)
    return mix(
        (0, rush(dice, 0.5, 0.42, 700, 2600, 27)),
        soft(scatter(dice, 26, 0.45, lambda: drop(dice.uniform(420, 900), 1.6, 0.05, 0.012)), -5),
        soft(drop(500, 2.2, 0.08, 0.02), -3, at=0.44),
    )


@sound("Weapon/squirt", "the pump squirts a friend", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.4, 0.05, 1300 + 120 * i, 4600)), soft(drops(dice, 18, 0.33, 500, 1500, 0.4), -5, at=0.02), layer(recording("elec_pop"), -6, 2, half=0.015))


@sound("Weapon/healed", "somebody is healed: two warm notes", 2)
def _(i, dice):
    return mix(*notes("harp", [key + 2 * i for key in (64, 71, 76)], 0.06, -2, 0.13), *notes("celesta", (88 + 2 * i,), 0, -8, 0.14, 0.16))


# ---- yo-yo
@struck(313, "yo-yo: wood, and a whirr", light)
def _(i, dice):
    return [layer(hit("marimba", 60 + 2 * TURNS[i], 110), -2, half=0.05 + 0.02 * i), layer(drum("low block", 90), -5, TURNS[i], half=0.015)]


@sound("Weapon/yoyo", "the yo-yo whirrs out on its string", 2)
def _(i, dice):
    t = time(0.3)
    whirr = tone([(0, 320), (0.3, 760 + 60 * i)], 0.3, "soft") * (0.5 + 0.5 * np.sin(2 * np.pi * 42 * t)) * np.sin(np.pi * t / 0.3) ** 0.6
    return mix(soft(whirr), (0, 0.5 * rush(dice, 0.3, 0.12, 900, 3000, 42)))


@sound("Weapon/tug", "the string tugs", 3)
def _(i, dice):
    return mix(layer(hit("pizzicato", 52 + TURNS[i], 105, 0.15), 0, 0, 100, 5000, 0.03), layer(squeak(dice, 0.05, 1200), -12, at=0.02))


# ---- supply crate
@struck(327, "supply crate: planks", heavy)
def _(i, dice):
    return [*(layer(hit("marimba", 45 + TURNS[i] + k, 115), -3 - k, half=0.04, at=0.035 * n) for n, k in enumerate((0, 4, 7, 2))), layer(drum("low block", 110), -4, -9, half=0.02)]


@sound("Weapon/crateBreaks", "a crate breaks: planks tumble", 3)
def _(i, dice):
    planks = scatter(dice, 11, 0.42, lambda: layer(hit("marimba", 48, 100), 0, dice.uniform(-5, 9), 100, 5000, 0.03)[1], 0.8)
    return mix(layer(drum("low block", 115), -2, -10 + TURNS[i], half=0.025), soft(planks, 0, at=0.01), layer(grains(dice, 110, 0.25, 500, 4500), -5), layer(thump(95, 0.2, 0.035), -3))


# ---- all weapons: onto the floor, by what they are made of, and worn out
DROPS = {  # what bounces, its pitches, length of the ring
    "tin": ("pans and lids", lambda i: hit("steel drum", 60 - 5 * i, 70), 0.05),
    "wood": ("hammer, bow, yo-yo, crate", lambda i: hit("marimba", 55 - 5 * i, 80), 0.035),
    "rubber": ("slipper, fist, plunger", lambda i: wobble(240 * 2 ** (TURNS[i] / 12), 0.2, 24, 0.2, 0.04), 0.04),
    "plastic": ("bubble gun, dryer, pump", lambda i: drum("conga", 80), 0.025),
    "wet": ("fish", lambda i: recording("tabla_te2"), 0.03),
    "card": ("box", lambda i: drum("low bongo", 60), 0.02),
}
for material, (things, body, ring) in DROPS.items():

    @sound(f"Drop/{material}", f"dropped onto the floor: {things}", 2)
    def _(i, dice, body=body, ring=ring):
        bounces = ((0, 0), (0.13 - 0.02 * i, -7), (0.2 - 0.02 * i, -13))
        return mix(*(layer(body(i), level, 1.5 * k, 120, 7000, ring, at) for k, (at, level) in enumerate(bounces)), layer(thump(150, 0.1, 0.02), -7))


@sound("Drop/breaks", "a weapon is worn out: a cheerful crumble", 3)
def _(i, dice):
    bits = scatter(dice, 9, 0.32, lambda: layer(drum("block", 80), 0, dice.uniform(-9, 4), 300, 7000, 0.015)[1], 0.5)
    return mix(layer(recording("elec_pop"), -3, TURNS[i], half=0.02), layer(grains(dice, 120, 0.3, 700, 5000), -4), soft(bits, -2, at=0.02), *notes("marimba", (79 + TURNS[i], 72 + TURNS[i]), 0.09, -7, 0.06, 0.2))
