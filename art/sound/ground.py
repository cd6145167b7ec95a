"""The floor: steps on it, and what grows, burns, flows and opens there."""
import numpy as np

from layers import TURNS, around, bells, drop, drops, drum, grains, layer, rush, scatter, soft, sound, thump
from samples import hit
from synth import mix, noise, time, tone


def step(dice, i, body, crunch, low, high, count, seconds):
    """Heel, then toe."""
    toe, low = (0.045, 0.055, 0.038, 0.05)[i], low * (1, 1.35, 0.8, 1.15)[i]
    return mix(
        layer(thump(body * 2 ** (TURNS[i] / 12), 0.08, 0.013), -4),
        layer(grains(dice, count, seconds, low, high), 0),
        layer(grains(dice, count // 2, seconds * 0.8, low * 1.2, high), -6, at=toe),
        layer(drum(crunch, 60 + 10 * i), -9, TURNS[i], low, high, seconds / 4, at=0.004),
    )


@sound("Step/sand", "sand", 4)
def _(i, dice):
    return step(dice, i, 105, "cabasa", 900, 5500, 130, 0.07)


@sound("Step/grass", "lawn and tall grass", 4)
def _(i, dice):
    return step(dice, i, 120, "shaker", 2200, 9000, 70, 0.11)


@sound("Step/ash", "burnt grass", 4)
def _(i, dice):
    return step(dice, i, 95, "maracas", 600, 3200, 90, 0.09)


@sound("Step/wood", "planks", 4)
def _(i, dice):
    return mix(
        layer(hit("marimba", 48 + TURNS[i], 70), 0, 0, 120, 2500, 0.018),
        layer(drum("low block", 60), -6, TURNS[i] - 11, 200, 3500, 0.012),
        layer(drum("low block", 40), -12, TURNS[i] - 8, 200, 3500, 0.01, at=(0.045, 0.055, 0.038, 0.05)[i]),
    )


@sound("Step/soft", "tiles, rugs and oil", 4)
def _(i, dice):
    return mix(layer(drum("low bongo", 50), -2, TURNS[i] - 8, 100, 1500, 0.016), layer(thump(120 * 2 ** (TURNS[i] / 12), 0.09, 0.014), -2), layer(grains(dice, 20, 0.05, 300, 1300), -9, at=0.035))


@sound("Step/ice", "ice", 4)
def _(i, dice):
    return mix(layer(hit("celesta", 84 + TURNS[i], 50), -5, 0, 500, 9000, 0.012), layer(grains(dice, 25, 0.05, 2800, 9000), 0), layer(thump(230, 0.07, 0.01), -6))


@sound("Step/water", "through shallow water", 4)
def _(i, dice):
    return mix(soft(drops(dice, 9, 0.1, 380, 1000)), (0, 0.5 * rush(dice, 0.16, 0.03, 600 + 60 * i, 2800)), layer(thump(130, 0.08, 0.015), -7))


@sound("Ground/rustle", "into, out of and through tall grass", 4)
def _(i, dice):
    return mix(layer(grains(dice, 130, 0.19, 2300, 8500), 0), soft(rush(dice, 0.2, 0.07, 2000, 5200), -5), layer(drum("shaker", 60 + 8 * i), -10, TURNS[i], half=0.04, at=0.03))


@sound("Ground/slip", "slides on ice or oil", loops=True)
def _(i, dice):
    t = time(0.95)
    whine = 0.12 * tone(420, 0.95) * (0.6 + 0.4 * np.sin(2 * np.pi * 7.5 * t))
    return around(noise("slip", 0.95, 900, 2600) * (0.8 + 0.2 * np.sin(2 * np.pi * 5 * t)), 0.8) + around(whine, 0.8, tonal=True)


@sound("Ground/swim", "a stroke in deep water", 4)
def _(i, dice):
    return mix((0, rush(dice, 0.4, 0.16, 260 + 30 * i, 1500)), soft(drops(dice, 14, 0.33, 260, 800, 0.1), -3, at=0.05))


@sound("Water/splash", "something or somebody falls into the water", 4)
def _(i, dice):
    return mix(
        layer(drum("surdo", 90), -4, TURNS[i], 60, 1500, 0.035),
        (0, rush(dice, 0.45, 0.025, 420 + 40 * i, 4200)),
        soft(drops(dice, 34, 0.5, 320, 1300, 0.5), -2, at=0.05),
    )


@sound("Water/freeze", "feet freeze to the ground", 2)
def _(i, dice):
    return mix(*bells([key + 2 * i for key in (96, 100, 103, 98)], 0.045, -1, 0.08), layer(grains(dice, 90, 0.25, 3000, 9000), -6), layer(drum("triangle", 60), -12, 3, half=0.1, at=0.1))


@sound("Water/ice", "ice cracks: free again", 3)
def _(i, dice):
    return mix(
        layer(drum("claves", 110), -2, TURNS[i] - 3, half=0.012),
        layer(grains(dice, 70, 0.15, 2000, 9000), -2),
        *(layer(hit("celesta", key + TURNS[i], 90), -9, half=0.03, at=0.03 * n) for n, key in enumerate((91, 86, 94))),
    )


def crackle(dice, count, seconds):
    """Small dry cracks at random: wood that burns."""
    return scatter(dice, count, seconds, lambda: grains(dice, 3, 0.004, dice.uniform(700, 2000), 7000))


@sound("Fire/start", "something catches fire", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.5, 0.12, 170 + 20 * i, 1300)), soft(crackle(dice, 22, 0.42), -3, at=0.04), layer(thump(90, 0.2, 0.05), -9))


@sound("Fire/burn", "it burns", loops=True)
def _(i, dice):
    t = time(2.6)
    air = noise("burn", 2.6, 120, 900) * (0.7 + 0.2 * np.sin(2 * np.pi * 1.25 * t) + 0.1 * np.sin(2 * np.pi * 5 * t))
    return around(mix(soft(air, -6), soft(crackle(dice, 70, 2.5)[: len(t)], 0)), 2.4)


@sound("Ground/gate", "a gate or a passage opens", 2)
def _(i, dice):
    creak = scatter(dice, 24, 0.45, lambda: layer(drum("guiro", 60), 0, dice.uniform(-14, -8), 150, 2500, 0.014)[1])
    return mix(soft(creak, -2), layer(hit("marimba", 43 + 2 * i, 110), -1, half=0.05, at=0.47), layer(thump(90, 0.2, 0.04), -3, at=0.47))


@sound("Ground/sizzle", "a hot toy sizzles", loops=True)
def _(i, dice):
    t = time(1.35)
    air = noise("sizzle", 1.35, 2600, 7500) * (0.75 + 0.25 * np.sin(2 * np.pi * 2.5 * t))
    return around(mix(soft(air, -6), soft(scatter(dice, 60, 1.3, lambda: drop(dice.uniform(900, 2000), 1.3, 0.02, 0.005))[: len(t)], -8)), 1.2)


@sound("Ground/cookie", "one more cookie on the tower: each higher", 8, ups=True)
def _(i, dice):
    up = (0, 2, 4, 5, 7, 9, 11, 12)[i]
    return mix(layer(drum("block", 90), -2, up - 7, half=0.015), layer(hit("marimba", 67 + up, 100), 0, half=0.05), layer(grains(dice, 12, 0.03, 1500, 6000), -15))
