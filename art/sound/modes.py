"""What only some game modes play."""
import numpy as np

from layers import TURNS, around, bells, drop, drops, drum, grains, layer, notes, ring, rush, slide, soft, sound, thump
from samples import hit, recording
from synth import lowpass, mix, noise, time, tone


@sound("Mode/dusk", "Midnight Garden: night falls, an owl")
def _(i, dice):
    hoot = lambda long: slide("bottle", 60, (0, 0.92), (0.06, 1), (long, 0.93), swell=0.6)
    return mix(soft(hoot(0.3)), soft(hoot(0.16), -4, at=0.5), soft(hoot(0.16), -3, at=0.7), soft(hoot(0.6), 0, at=0.92))


@sound("Mode/wave", "Tidy-Up: a wave of cleaners comes, a tuba")
def _(i, dice):
    return mix(*notes("tuba", (38, 41, 45), 0.22, 0, 0.16), *notes("trombone", (50, 53, 57), 0.22, -7, 0.12), layer(drum("surdo", 110), -5, half=0.06, at=0.44))


@sound("Mode/duster", "Duster giggles", 4)
def _(i, dice):
    up = 2 ** (TURNS[i] / 12)
    return mix(*(soft(slide("ocarina", 86, (0, 0.9 * up), (0.025, 1.1 * up), (0.05, 0.85 * up)), -2 * k, at=0.058 * k) for k in range(4)), (0, 0.15 * rush(dice, 0.22, 0.1, 2500, 6000, 18)))


@sound("Mode/scrubber", "Scrubber scrubs along", 2)
def _(i, dice):
    return mix(*((0.125 * k, (0.9 if k % 2 else 0.7) * rush(dice, 0.14, 0.06, 700 + 250 * (k % 2) + 50 * i, 3000)) for k in range(4)), soft(drops(dice, 8, 0.45, 500, 1100), -13))


@sound("Mode/spritz", "Spritz sprays", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.2, 0.02, 2100 + 200 * i, 5200)), layer(drum("castanets", 60), -11, -5, half=0.008))


@sound("Mode/bin", "Bin clanks along", 3)
def _(i, dice):
    return mix(layer(drum("timbale", 100), 0, TURNS[i] - 6, half=0.05), layer(drum("agogo", 70), -9, TURNS[i] - 12, half=0.04, at=0.07), layer(thump(95, 0.2, 0.04), -4))


@sound("Mode/kingSucks", "the Vacuum King pulls everybody in for 2 s")
def _(i, dice):
    t = time(2.0)
    motor = lowpass(tone([(0, 70), (1.2, 190), (1.9, 225), (2.0, 150)], 2.0, "saw"), 1400)
    return mix(soft(motor * np.minimum(1, t / 0.5) * np.minimum(1, (2 - t) / 0.08), -7), (0, rush(dice, 2.0, 1.75, 300, 1900)))


@sound("Mode/kingCoughs", "the Vacuum King coughs it all out", 2)
def _(i, dice):
    return mix(
        layer(recording("misc_burp"), -2, 2 * i - 3, 80, 3500, 0.12), layer(drum("surdo", 120), -3, half=0.06), (0, rush(dice, 0.55, 0.04, 300, 2600)), layer(grains(dice, 120, 0.4, 700, 5000), -10, at=0.04)
    )


@sound("Mode/buy", "a store of the match: bought, the till rings")
def _(i, dice):
    return mix(layer(recording("perc_till"), 0, half=0.2))


@sound("Mode/refused", "a store of the match: too dear")
def _(i, dice):
    return mix(*notes("bassoon", (50, 46), 0.1, 0, 0.06), layer(drum("low block", 80), -7, -7, half=0.015))


@sound("Mode/plane", "Rug Island: the plane hums", loops=True)
def _(i, dice):
    t = time(2.2)
    motor = sum(lowpass(tone(hertz, 2.2, "saw"), 700) for hertz in (92, 92.5)) * (0.7 + 0.3 * np.sin(2 * np.pi * 23 * t))
    return around(0.5 * motor, 2.0, tonal=True) + around(0.3 * noise("plane", 2.2, 200, 900), 2.0)


@sound("Mode/jump", "Rug Island: out of the plane", 2)
def _(i, dice):
    return mix((0, rush(dice, 0.34, 0.2, 400, 2400)), soft(slide("ocarina", 76, (0, 1.3 + 0.1 * i), (0.3, 0.6)), -7))


@sound("Mode/landing", "Rug Island: landed, with an umbrella's flap", 2)
def _(i, dice):
    return mix(layer(drum("low bongo", 100), 0, TURNS[i] - 5, half=0.035), layer(thump(105, 0.2, 0.035), -2), (0.02, 0.6 * rush(dice, 0.25, 0.05, 400, 2000)))


@sound("Mode/fog", "Rug Island: the fog begins to move")
def _(i, dice):
    return mix(soft(rush(dice, 1.2, 0.6, 180, 1100)), soft(slide("bottle", 50, (0, 1), (0.5, 1.12), (1.1, 0.84)), -4), soft(slide("bottle", 56, (0, 1), (0.5, 1.1), (1.1, 0.86)), -9))


@sound("Mode/plant", "the bubble bomb is being placed", loops=True)
def _(i, dice):
    taps = [layer(hit("kalimba", key, 80), -2, half=0.05, at=0.25 * k) for k, key in enumerate((60, 64, 60, 67))]
    bubbles = [soft(drop(300 + 90 * k, 1.9, 0.08, 0.02), -7, at=0.125 + 0.25 * k) for k in range(4)]
    return ring(1.0, *taps, *bubbles)


@sound("Mode/rub", "the bubble bomb is being defused: rubbing", loops=True)
def _(i, dice):
    strokes = [(0.2 * k, (1 if k % 2 else 0.75) * rush(dice, 0.19, 0.09, 800 + 350 * (k % 2), 2600)) for k in range(4)]
    return ring(0.8, *strokes)


@sound("Mode/defused", "the bubble bomb is defused")
def _(i, dice):
    return mix(soft(drop(700, 0.35, 0.25, 0.1), -5), *notes("marimba", (67, 72, 76, 79), 0.075, -2, 0.09, 0.16), *bells((91,), 0, -4, 0.15, 0.4))
