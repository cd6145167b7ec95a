"""Hits, throws, knock-outs, and what is picked up."""
import numpy as np

from layers import TURNS, around, bells, drops, drum, glide, grains, layer, notes, rush, scatter, slide, soft, sound, squeak, thump, wobble
from samples import hit, recording
from synth import fade, mix, noise, time, tone

SLAPS = ("tabla_te1", "tabla_te_m", "tabla_te2", "tabla_ke1")


# ---- the three weights of a hit
@sound("Hit/light", "hits below 12 damage: fists on soft vinyl", 4)
def light(i, dice):
    return mix(
        layer(recording(SLAPS[i]), 0, TURNS[i] + 2, 150, 7000, 0.02),
        layer(drum(("bongo", "low bongo")[i % 2], 90), -1, TURNS[i] + (-3, 3)[i % 2], 180, 4500, 0.022),
        layer(thump(165 * 2 ** (TURNS[i] / 12), 0.12, 0.016), -7),
        layer(squeak(dice, 0.05), -19, at=0.018),
    )


@sound("Hit/medium", "hits from 12 to 19 damage", 4)
def medium(i, dice):
    return mix(
        layer(recording(("tabla_dhec", "tabla_te2", "tabla_dhec", "tabla_te_ne")[i]), 0, TURNS[i], 100, 9000, 0.03),
        layer(drum("low bongo", 100), 0, TURNS[i] - 2, 120, 5000, 0.035),
        layer(recording(("tabla_tas1", "tabla_na_s", "tabla_tas3", "tabla_tas2")[i]), -4, TURNS[i] - 5, 200, 6000, 0.02),
        layer(drum("castanets"), -8, TURNS[i] - 4, 900, 9000, 0.01),
        layer(thump(112 * 2 ** (TURNS[i] / 12), 0.2, 0.026), -5),
        layer(squeak(dice, 0.09, 1250), -15, at=0.03),
    )


@sound("Hit/heavy", "hits from 20 damage: a big soft drum, a gulp, a spring", 4)
def heavy(i, dice):
    return mix(
        layer(recording(("drum_tom_mid_hard", "drum_tom_lo_hard", "drum_tom_mid_hard", "drum_tom_hi_hard")[i]), -2, (2, 5, 0, -3)[i], 90, 6000, 0.04),
        layer(recording(("tabla_re", "tabla_dhec")[i % 2]), 0, TURNS[i], 250, 9000, 0.03),
        layer(drum("low bongo", 120), 1, TURNS[i] - 4, 200, 5000, 0.045),
        layer(drum("stick"), -6, TURNS[i] - 5, 700, 9000, 0.012),
        layer(np.tanh(2.5 * thump(80 * 2 ** (TURNS[i] / 24), 0.3, 0.034)), -7),
        layer(recording(("tabla_ghe5", "tabla_ghe6")[i % 2]), -10, 9 + TURNS[i], 120, 3000, 0.06, at=0.05),
        layer(wobble(300 * 2 ** (TURNS[i] / 12), 0.22, 19, 0.4, 0.08), -14, at=0.06),
    )


@sound("Hit/wall", "a toy bumps into a wall: hollow", 3)
def _(i, dice):
    return mix(
        layer(drum("conga", 100), 0, TURNS[i] - 5, 120, 4000, 0.03),
        layer(drum("low block", 90), -5, TURNS[i] - 9, 200, 3000, 0.018),
        layer(thump(140 * 2 ** (TURNS[i] / 12), 0.2, 0.03), -3),
        layer(squeak(dice, 0.07, 1100), -17, at=0.03),
    )


@sound("Hit/block", "stopped by a held-up lid, a box or an eggshell", 3)
def _(i, dice):
    return mix(
        layer(drum("cowbell", 90), -3, TURNS[i] + 3, 300, 7000, 0.03),
        layer(drum("stick"), -4, TURNS[i] - 3, 500, 8000, 0.012),
        layer(drum("low bongo", 90), 0, TURNS[i] + 1, 150, 4000, 0.025),
    )


# ---- swings and throws
@sound("Throw/swing", "any swing; contact is 0.12 s after its beginning", 4)
def _(i, dice):
    seconds = (0.2, 0.18, 0.22, 0.19)[i]
    return mix(
        (0, 0.9 * rush(dice, seconds, seconds * 0.62, 350 + 40 * i, 1700 + 150 * i)),
        layer(recording("perc_swash"), -8, TURNS[i] + 3, half=0.05, at=seconds * 0.62 - 0.05),
    )


@sound("Throw/throw", "any throw: a rubber band lets go, the thing spins away", 4)
def _(i, dice):
    return mix(
        layer(hit("pizzicato", 57, 90, 0.2), -7, TURNS[i], 150, 5000, 0.03),
        layer(recording("perc_snap"), -13, TURNS[i] - 4, 600, 8000, 0.012),
        (0.01, 0.9 * rush(dice, (0.3, 0.27, 0.32, 0.29)[i], 0.07, 500, 2600, 17 + 2 * i)),
        layer(fade(tone([(0, 320), (0.13, 640 + 40 * i)], 0.14, "soft"), 0.01, 0.05), -17, at=0.01),
    )


@sound("Throw/toy", "a thrown toy flies: a slide whistle", 3)
def _(i, dice):
    up = 2 ** (TURNS[i] / 12)
    return mix(
        soft(slide("ocarina", 76, (0, 0.7 * up), (0.16, 1.35 * up), (0.5, 0.75 * up), swell=0.5)),
        (0, 0.35 * rush(dice, 0.4, 0.08, 500, 2400, 14)),
    )


@sound("Throw/dodge", "dodging with a roll", 3)
def _(i, dice):
    return mix(
        (0, 0.8 * rush(dice, 0.25, 0.08, 300, 1500, 22)),
        layer(drum("low bongo", 60), -9, TURNS[i] - 5, 100, 2000, 0.02, at=0.03),
        layer(drum("low bongo", 50), -13, TURNS[i] - 3, 100, 2000, 0.02, at=0.14),
    )


@sound("Throw/hop", "dodging with a hop, and jumping", 3)
def _(i, dice):
    return mix(layer(wobble(260 * 2 ** (TURNS[i] / 12), 0.18, 16, 0.24, 0.07), -3), layer(thump(170, 0.1, 0.02), -4), (0.01, 0.4 * rush(dice, 0.2, 0.06, 500, 2200)))


@sound("Throw/slide", "dodging with a slide", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.27, 0.1, 900 + 80 * i, 3600)), soft(slide("ocarina", 74, (0, 0.9), (0.1, 1.15 + 0.06 * i), (0.26, 0.85)), -13))


# ---- knocked out
@sound("Die/pop", "knocked out: pop, slide whistle, landing at frame 17, bounce at 22", 4)
def _(i, dice):
    top = (1.47, 1.65, 1.31, 1.56)[i]
    t = time(0.42)
    flight = glide(hit("ocarina", 79, 90, 1.5), (0, 0.62 * top), (0.1, top), (0.42, 0.4 * top)) * np.sin(np.pi * (t / 0.42) ** 0.6)
    return mix(
        layer(recording("tabla_tas1"), 0, TURNS[i] + 1, 150, 8000, 0.03),
        layer(thump(130, 0.2, 0.035), -1),
        layer(recording("elec_pop"), -5, TURNS[i] - 3, 200, 6000, 0.03),
        layer(flight, -12, at=0.12),
        layer(drum("low bongo", 90), -7, TURNS[i] - 5, 90, 2500, 0.035, at=0.567),
        layer(thump(100, 0.2, 0.035), -7, at=0.567),
        layer(drum("bongo", 60), -15, TURNS[i] - 4, 120, 2500, 0.02, at=0.733),
    )


@sound("Die/puff", "the one who is knocked out vanishes in a puff, frame 45", 3)
def _(i, dice):
    return mix((0, rush(dice, 0.2, 0.03, 300 + 40 * i, 1900)), layer(drum("maracas", 60), -12, TURNS[i], half=0.02), layer(thump(150, 0.08, 0.015), -8))


@sound("Die/back", "back again: falls in and squashes", 3)
def _(i, dice):
    return mix(
        soft(slide("ocarina", 79, (0, 1.5), (0.18, 0.8)), -8),
        layer(drum("low bongo", 90), -2, TURNS[i] - 3, 90, 3000, 0.035, at=0.18),
        layer(thump(110, 0.2, 0.035), -2, at=0.18),
        layer(squeak(dice, 0.1, 1300), -10, at=0.2),
    )


@sound("Die/dizzy", "stars round a dizzy head: a music box turns; once for each second", 2)
def _(i, dice):
    return mix(*notes("music box", ((88, 91, 86, 90, 84, 88), (86, 90, 88, 91, 86, 84))[i], 0.11, half=0.12))


@sound("Die/flat", "squashed flat", 3)
def _(i, dice):
    return mix(
        layer(drum("surdo", 110), -2, TURNS[i] + 2, 60, 2500, 0.04),
        layer(recording("tabla_ghe3"), -5, TURNS[i] + 5, 120, 4000, 0.05, at=0.01),
        soft(fade(tone([(0, 620), (0.2, 190)], 0.22, "soft") * (1 + 0.5 * np.sin(2 * np.pi * 48 * time(0.22))), 0.004, 0.07), -8, at=0.03),
    )


@sound("Die/unflat", "pops up again", 3)
def _(i, dice):
    return mix(
        layer(recording("elec_pop"), -2, TURNS[i], 200, 6000, 0.03),
        layer(wobble(330 * 2 ** (TURNS[i] / 12), 0.3, 18, 0.3, 0.08), -4, at=0.02),
        layer(drum("bongo", 60), -14, TURNS[i], 120, 3000, 0.02, at=0.167),
    )


# ---- taken
@sound("Pick/weapon", "a weapon is taken: a grip, then two notes that say: yours", 3)
def _(i, dice):
    return mix(
        layer(recording("tabla_ke1"), -2, 4 + TURNS[i], 200, 7000, 0.015),
        layer(drum("castanets"), -9, -3, 800, 9000, 0.01, at=0.012),
        layer(hit("marimba", (76, 74, 79)[i], 95), -3, half=0.08, at=0.045),
        layer(hit("marimba", (83, 81, 84)[i], 105), -2, half=0.1, at=0.105),
    )


@sound("Pick/crumb", "a crumb is eaten: nom; what follows soon is higher", 6, ups=True)
def _(i, dice):
    up = (0, 2, 4, 7, 9, 12)[i]
    return mix(
        layer(grains(dice, 40, 0.04, 1400, 6000), -3),
        layer(hit("marimba", 72, 80), -5, up, half=0.04, at=0.02),
        layer(grains(dice, 25, 0.03, 1800, 7000), -8, at=0.075),
    )


@sound("Pick/biscuit", "a biscuit or a cake: three bites", 3)
def _(i, dice):
    return mix(
        *(layer(grains(dice, 60, 0.05, 1100, 6000), -2 * k, at=0.085 * k) for k in range(3)),
        *notes("marimba", (72 + TURNS[i], 79 + TURNS[i]), 0.06, -4, 0.09, 0.23),
    )


@sound("Pick/heart", "a plaster or a heart", 3)
def _(i, dice):
    return mix(*notes("music box", [key + TURNS[i] for key in (72, 76, 84)], 0.06, 0, 0.13), layer(hit("harp", 60 + TURNS[i]), -6, half=0.12))


@sound("Pick/coin", "a coin; what follows soon is higher", 8, ups=True)
def _(i, dice):
    up = (-5, -3, 0, 2, 4, 7, 9, 12)[i]
    return mix(
        layer(drum("triangle", 70), -17, min(up, 4), 3000, 12000, 0.02),
        layer(hit("celesta", 93, 100), -4, up, half=0.05),
        layer(hit("glockenspiel", 100, 100), 0, up, half=0.11, at=0.06),
    )


@sound("Pick/star", "a star of Star Grab", 3)
def _(i, dice):
    return mix(*notes("celesta", [key + TURNS[i] for key in (79, 84, 88)], 0.05, -3, 0.1), *bells((96 + TURNS[i],), decibels=0, half=0.16, at=0.15), layer(drum("jingle", 60), -16, half=0.1, at=0.1))


@sound("Pick/item", "anything else", 3)
def _(i, dice):
    return mix(layer(recording("tabla_ke1"), -5, 5 + TURNS[i], 200, 7000, 0.012), *notes("kalimba", (76 + TURNS[i], 83 + TURNS[i]), 0.065, 0, 0.11, 0.02))


@sound("Pick/grow", "one size bigger", 2)
def _(i, dice):
    return mix(soft(slide("clarinet", 55 + 2 * i, (0, 1), (0.26, 2.1), swell=0.9), -4), *notes("marimba", (79 + 2 * i, 86 + 2 * i), 0.06, 0, 0.09, 0.22))


@sound("Pick/shrink", "small again", 2)
def _(i, dice):
    return mix(soft(slide("clarinet", 67 + 2 * i, (0, 1.15), (0.32, 0.45), swell=0.4), -2), layer(drum("bongo", 50), -12, -4, 120, 3000, 0.02, at=0.31))


@sound("Pick/ready", "the toy's own trick is ready: three bells")
def _(i, dice):
    return mix(*bells((91, 96, 103), 0.075, 0, 0.14), *notes("celesta", (79, 84, 91), 0.075, -6, 0.12), soft(rush(dice, 0.35, 0.2, 3000, 8000), -22))


# ---- blasts
def blast(dice, size, half):
    """A big soft bang: drums and air, nothing that hurts."""
    return [
        layer(recording("drum_bass_hard"), 0, -2 / size, 40, 2500, half),
        layer(hit("taiko", 41, 120), -2, 2 / size, 40, 3000, half),
        layer(np.tanh(2.5 * thump(58 / size**0.6, half * 8, half * 0.8)), -5),
        soft(rush(dice, half * 7, 0.012, 150, 1800), -5),
        layer(drum("slapstick"), -12, -6, 500, 7000, 0.015),
    ]


@sound("Boom/big", "the grumpy bomb: a big soft bang with paper", 3)
def big(i, dice):
    paper = scatter(dice, 26, 0.7, lambda: rush(dice, 0.07, 0.02, 1800, 6500), 0.6)
    return mix(*blast(dice, 1.1 + 0.1 * i, 0.11), soft(paper, -17, at=0.25), layer(wobble(210, 0.25, 13, 0.5, 0.12), -17, at=0.1))


@sound("Boom/party", "party popper and firework: bang, paper, bells", 3)
def _(i, dice):
    paper = scatter(dice, 22, 0.45, lambda: rush(dice, 0.06, 0.02, 2500, 7000), 0.4)
    return mix(
        *blast(dice, 0.35, 0.035), soft(paper, -11, at=0.06), *bells([key + TURNS[i] for key in (91, 96, 88, 98)], 0.07, -11, 0.1, 0.12)
    )


@sound("Boom/popcorn", "popcorn: each pop a little higher", 6, ups=True)
def _(i, dice):
    return mix(layer(recording("elec_pop"), -1, 2 * i - 2, 200, 7000, 0.02), layer(thump(190 * 2 ** (i / 6), 0.1, 0.02), -3), layer(grains(dice, 14, 0.04, 1800, 7000), -10, at=0.015))


@sound("Boom/fuse", "a fuse burns", loops=True)
def _(i, dice):
    return around(noise("fuse", 1.15, 3500, 9000) * (0.5 + 0.5 * np.abs(np.sin(2 * np.pi * 11.5 * time(1.15)))), 1.0)


@sound("Boom/foam", "the bubble bomb: a soft bang full of bubbles", 2)
def _(i, dice):
    return mix(*blast(dice, 1.0, 0.08), soft(drops(dice, 60, 0.9, 300, 1100, 0.3), -7, at=0.06))
