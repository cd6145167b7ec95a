"""The toys' own tricks, and what is done to a toy."""
import numpy as np

from layers import TURNS, bells, cut, drop, drops, drum, grains, layer, notes, rush, scatter, slide, soft, sound, squeak, thump, wobble
from samples import hit, recording
from synth import fade, lowpass, mix, noise, time, tone


# ---- tricks, one for each toy
@sound("Trick/egg", "Yolk goes back into the egg: it shuts")
def _(i, dice):
    return mix(soft(slide("ocarina", 79, (0, 1.3), (0.16, 0.6)), -8), layer(hit("celesta", 60, 110), -4, half=0.04, at=0.15), layer(drum("claves", 110), 0, -9, half=0.02, at=0.15), layer(thump(150, 0.15, 0.03), -2, at=0.15))


@sound("Trick/eggCracks", "the egg opens again", 2)
def _(i, dice):
    cracks = scatter(dice, 7, 0.22, lambda: layer(drum("claves", 80), 0, dice.uniform(-9, 0), half=0.008)[1])
    return mix(soft(cracks), layer(grains(dice, 60, 0.2, 1500, 8000), -6, at=0.12), soft(squeak(dice, 0.12, 1700), -6, at=0.26))


@sound("Trick/flop", "Mop hops high and lands on his belly after 0.55 s", 2)
def _(i, dice):
    return mix(
        layer(wobble(250, 0.2, 17, 0.25, 0.07), -6),
        soft(slide("ocarina", 76, (0, 0.7), (0.26, 1.5 + 0.1 * i), (0.52, 0.6)), -8),
        layer(drum("surdo", 120), 0, 3, half=0.045, at=0.55),
        layer(recording("tabla_dhec"), -2, -4 + 2 * i, half=0.04, at=0.55),
        soft(squeak(dice, 0.14, 1100), -9, at=0.57),
    )


@sound("Trick/butter", "Toastie butters the floor: splat", 2)
def _(i, dice):
    return mix(
        layer(recording("tabla_te2"), -2, -9 + 2 * i, 100, 4000, 0.035),
        layer(thump(110, 0.2, 0.04), -2),
        soft(drops(dice, 16, 0.3, 200, 650, 0.8), -2, at=0.02),
        (0.02, 0.6 * rush(dice, 0.45, 0.12, 350, 1700, 13)),
    )


@sound("Trick/tongue", "Croak's tongue: out, and slurp", 2)
def _(i, dice):
    return mix(
        soft(fade(tone([(0, 260), (0.08, 900)], 0.1, "soft"), 0.004, 0.06), -4),
        layer(recording("tabla_te1"), -2, 3, half=0.015, at=0.09),
        (0.1, 0.8 * rush(dice, 0.24, 0.17, 700 + 80 * i, 2700, 36)),
        soft(drop(420, 2.3, 0.09, 0.03), -3, at=0.28),
    )


@sound("Trick/stare", "Ogle stares: a singing saw", 2)
def _(i, dice):
    t = time(0.75)
    swing = 1 + 0.035 * np.sin(2 * np.pi * 6.5 * t)
    wave = tone(list(zip(t[::50], (np.interp(t, (0, 0.2, 0.75), (430, 760 + 50 * i, 700)) * swing)[::50])), 0.75)
    return mix(soft(wave * np.sin(np.pi * t / 0.75) ** 0.7), soft(slide("fiddle", 79, (0, 0.7), (0.25, 1), (0.75, 0.93)), -13))


@sound("Trick/munch", "Finn feeds: while it lasts, now and then", 4)
def _(i, dice):
    return mix(*(layer(grains(dice, 50, 0.05, 900, 5000), -2 * k, at=0.13 * k) for k in range(3)), *(layer(drum("conga", 60), -8, TURNS[i] - 4 + k, half=0.015, at=0.13 * k) for k in range(3)))


@sound("Trick/needles", "Prickles pops: ten plucked needles", 2)
def _(i, dice):
    keys = (76, 79, 83, 86, 88, 91, 86, 93, 95, 98)
    return mix(layer(recording("elec_pop"), -1, -2 + 2 * i, half=0.025), *(layer(hit("pizzicato", key, 100, 0.2), -6, half=0.03, at=0.012 + 0.016 * n) for n, key in enumerate(keys)), (0.02, 0.4 * rush(dice, 0.28, 0.05, 1400, 5000)))


@sound("Trick/tools", "Ember's tools rain down: five in 0.5 s, then they clatter", 2)
def _(i, dice):
    tools = ("agogo", "timbale", "cowbell", "low block", "agogo")
    falls = [layer(drum(tool, 100), -2 - n % 2, dice.uniform(-9, -2), half=0.04, at=0.1 * n) for n, tool in enumerate(tools)]
    clatter = scatter(dice, 9, 0.4, lambda: layer(drum("agogo", 60), 0, dice.uniform(-12, -1), half=0.02)[1], 0.4)
    return mix(*falls, soft(clatter, -9, at=0.42), *(layer(thump(130, 0.1, 0.02), -6, at=0.1 * n) for n in range(5)))


# ---- what is done to a toy
@sound("Status/sticky", "a plunger or foam sticks to the face", 3)
def _(i, dice):
    t = time(0.26)
    return mix(soft(fade(tone([(0, 230), (0.26, 520 + 30 * i)], 0.26, "soft") * (0.5 + 0.5 * np.sin(2 * np.pi * 34 * t)), 0.02, 0.2)), soft(drops(dice, 7, 0.2, 260, 600), -4))


@sound("Status/cough", "a toy coughs in the fog", 3)
def _(i, dice):
    up = 2 ** (TURNS[i] / 12)
    cough = lambda high: fade(tone([(0, 330 * up * high), (0.09, 230 * up * high)], 0.1, "saw") + 1.5 * noise(f"cough{i}{high}", 0.1, 700, 2800), 0.006, 0.03)
    return mix(soft(lowpass(cough(1.0), 2600)), soft(lowpass(cough(1.12), 2600), -3, at=0.15))


@sound("Status/flame", "little flames from a hot mouth", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.5, 0.1, 260 + 30 * i, 1700, 19)), soft(scatter(dice, 10, 0.4, lambda: grains(dice, 3, 0.004, 900, 6000)), -9))


@sound("Status/curtain", "behind the curtain: cloth", 2)
def _(i, dice):
    return mix((0, rush(dice, 0.3, 0.1, 600 + 80 * i, 2400)), (0.1, 0.6 * rush(dice, 0.2, 0.05, 900, 3200)), *bells((98,), 0, -17, 0.08, 0.16))


@sound("Status/justBack", "just back and safe: a shimmer")
def _(i, dice):
    return mix(*notes("celesta", (84, 88, 91, 96, 100), 0.05, 0, 0.1), soft(cut(drum("bell tree", 70), 0.1, 0.7), -12))
