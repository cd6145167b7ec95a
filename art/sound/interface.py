"""The interface: plastic, card and pegs. Then prizes, and the first lesson."""
import numpy as np

from layers import TURNS, bells, cut, drum, layer, notes, rush, scatter, slide, soft, sound, thump, wobble
from samples import hit, recording
from synth import mix


@sound("UI/click", "any button", 3)
def click(i, dice):
    return mix(
        layer(recording("tabla_ke1"), -3, 5 + TURNS[i], 200, 6000, 0.01),
        layer(drum("low block", 90), 0, TURNS[i] - 3, 250, 5000, 0.01),
        layer(drum("castanets", 60), -13, TURNS[i], 1200, 9000, 0.006, at=0.045),
    )


@sound("UI/peg", "a window drops onto its peg and swings")
def _(i, dice):
    return mix(
        layer(drum("low block", 100), 0, -8, half=0.02),
        layer(thump(190, 0.12, 0.02), -2),
        layer(drum("low block", 60), -8, -5, half=0.015, at=0.09),
        layer(drum("low block", 40), -14, -4, half=0.012, at=0.17),
    )


@sound("UI/open", "something opens: two notes up")
def _(i, dice):
    return mix((0, 0.5 * rush(dice, 0.16, 0.09, 900, 3300)), *notes("marimba", (72, 79), 0.05, 0, 0.08, 0.07))


@sound("UI/close", "the closing cross: two notes down")
def _(i, dice):
    return mix((0, 0.4 * rush(dice, 0.14, 0.05, 700, 2600)), *notes("marimba", (76, 69), 0.05, 0, 0.08, 0.03))


@sound("UI/toggle1", "a switch is turned")
def _(i, dice):
    return mix(layer(recording("tabla_ke1"), -4, 6, half=0.01), layer(hit("marimba", 81, 90), 0, half=0.045, at=0.01))


@sound("UI/invite", "an invitation")
def _(i, dice):
    return mix(*notes("music box", (72, 76, 79, 76, 84), 0.1, 0, 0.16))


@sound("UI/found", "a match is ready")
def _(i, dice):
    return mix(*notes("marimba", (67, 72, 79), 0.1, -2, 0.1), *notes("celesta", (76, 84), 0.03, 0, 0.16, 0.3), layer(drum("splash", 50), -20, half=0.1, at=0.3))


@sound("UI/warning", "the other side is about to win")
def _(i, dice):
    return mix(*notes("trombone", (58, 54, 58, 54), 0.13, 0, 0.08), *notes("marimba", (70, 66, 70, 66), 0.13, -3, 0.06))


@sound("UI/nearly", "the own side is about to win")
def _(i, dice):
    return mix(*notes("marimba", (67, 71, 74, 79), 0.12, 0, 0.08), *notes("trumpet", (67, 71, 74, 79), 0.12, -8, 0.07), layer(drum("tambourine", 80), -16, half=0.06, at=0.36))


@sound("UI/count", "3, 2, 1 before a match: woodblock")
def _(i, dice):
    return mix(layer(drum("low block", 110), 0, -2, half=0.02), layer(hit("marimba", 72, 110), -4, half=0.04))


@sound("UI/go", "a match begins")
def _(i, dice):
    chord = [layer(hit("trumpet", key, 110, 0.4), -6, half=0.16) for key in (67, 72, 76)]
    return mix(*chord, *notes("marimba", (72, 76, 79, 84), 0.0, -5, 0.1), layer(drum("splash", 90), -12, half=0.14), layer(drum("surdo", 110), -4, half=0.06))


@sound("UI/tick", "each of the last seconds")
def _(i, dice):
    return mix(layer(drum("block", 100), 0, -3, half=0.018), layer(hit("marimba", 81, 100), -4, half=0.035))


@sound("UI/whistle", "a match is over")
def _(i, dice):
    return mix(layer(drum("pea whistle", 110), -2, half=0.2), soft(cut(drum("long pea whistle", 115), 0, 0.65), 0, at=0.24))


@sound("UI/star", "a star lands in the score; what follows soon is higher", 6, ups=True)
def _(i, dice):
    up = (0, 2, 4, 7, 9, 12)[i]
    return mix(*bells((84 + up,), half=0.07), layer(hit("marimba", 72 + up, 100), -3, half=0.04), layer(thump(200, 0.07, 0.012), -8))


@sound("UI/streak", "a streak sign smacks onto the screen", 3)
def _(i, dice):
    return mix(layer(drum("slapstick", 110), -5, TURNS[i] - 7, 200, 6000, 0.015), layer(drum("low bongo", 110), 0, TURNS[i], half=0.03), *notes("marimba", (76 + TURNS[i], 83 + TURNS[i]), 0.04, -5, 0.06, 0.02))


@sound("UI/coin", "money gained or paid", 4)
def _(i, dice):
    return mix(layer(drum("triangle", 70), -15, half=0.02), *bells([key + TURNS[i] for key in (95, 100)], 0.06, 0, 0.12))


@sound("UI/medal", "a medal")
def _(i, dice):
    return mix(layer(thump(160, 0.12, 0.02), -3), layer(drum("agogo", 90), -8, -5, half=0.06), *bells((88, 95), 0.07, 0, 0.2, 0.03))


@sound("UI/reward", "a reward: harp, music box, glitter")
def _(i, dice):
    return mix(*notes("harp", (60, 64, 67, 72, 76, 79), 0.05, -3, 0.2), *notes("music box", (84, 88, 91), 0.06, -2, 0.2, 0.3), *bells((96,), 0, -5, 0.25, 0.48), soft(cut(drum("bell tree", 70), 0.1, 0.9), -20, at=0.3))


@sound("UI/chest", "a chest opens: creak, lid, glitter")
def _(i, dice):
    creak = scatter(dice, 22, 0.36, lambda: layer(drum("guiro", 60), 0, dice.uniform(-13, -7), 150, 2800, 0.014)[1])
    return mix(soft(creak, -5), layer(hit("marimba", 45, 110), -2, half=0.04, at=0.4), layer(thump(120, 0.2, 0.035), -3, at=0.4), *notes("harp", (67, 72, 76, 79, 84, 91), 0.05, -3, 0.2, 0.48), soft(cut(drum("bell tree", 70), 0.1, 0.9), -17, at=0.6))


@sound("UI/levelUp", "a level up: a small fanfare")
def _(i, dice):
    return mix(
        *(layer(hit("trumpet", key, 105, 0.12), -4, half=0.09, at=0.11 * n) for n, key in enumerate((67, 72, 76))),
        *(layer(hit("trumpet", key, 110, 0.6), -7, half=0.25, at=0.33) for key in (72, 76, 79)),
        *notes("marimba", (67, 72, 76, 84), 0.11, -3, 0.09),
        *bells((84, 88, 91, 96), 0.06, -6, 0.2, 0.34),
        layer(drum("splash", 70), -15, half=0.2, at=0.33),
    )


# ---- prizes
@sound("Prize/jump", "the chest jumps", 2)
def _(i, dice):
    return mix(layer(hit("marimba", 48 + 3 * i, 110), 0, half=0.03), layer(wobble(280 + 40 * i, 0.2, 20, 0.18, 0.04), -8), layer(thump(140, 0.12, 0.02), -4))


CHORD = (67, 72, 76, 79, 84, 91)
for quality, colour in enumerate(("white", "green", "blue", "purple", "gold"), 1):

    @sound(f"Prize/{colour}", f"a prize of this quality shows: {quality + 1} notes")
    def _(i, dice, quality=quality):
        step, last = 0.07, 0.07 * quality
        parts = [*notes("music box" if quality < 4 else "harp", CHORD[: quality + 1], step, -2, 0.14 + 0.03 * quality), *bells((CHORD[quality] + 12,), 0, -4, 0.12 + 0.03 * quality, last)]
        if quality == 5:
            chord = [layer(hit("trumpet", key, 105, 0.6), -10, half=0.25, at=last) for key in (67, 72, 76)]
            parts += [*chord, layer(drum("crash", 80), -13, half=0.28, at=last), layer(drum("surdo", 110), -6, half=0.07, at=last)]
        return mix(*parts)


@sound("Prize/coins", "coins fly to the purse")
def _(i, dice):
    return mix(*(bells((91 + (0, 2, 4, 5, 7, 9, 11, 12, 14)[n],), 0, -4 + n / 3, 0.06, 0.055 * n + dice.uniform(0, 0.012))[0] for n in range(9)), (0, 0.25 * rush(dice, 0.5, 0.3, 1800, 5000)))


@sound("Prize/badge", "a new badge hits the old one at frame 19 (this begins there): fanfare")
def _(i, dice):
    return mix(
        layer(recording("tabla_dhec"), -1, 0, half=0.035),
        layer(drum("agogo", 100), -6, -7, half=0.06),
        soft(slide("ocarina", 79, (0, 1.3), (0.35, 0.6)), -14, at=0.07),
        *(layer(hit("trumpet", key, 108, 0.14), -4, half=0.08, at=at) for key, at in ((67, 0.3), (67, 0.42), (72, 0.54))),
        *(layer(hit("trumpet", key, 110, 0.6), -7, half=0.22, at=0.68) for key in (72, 76, 79)),
        *notes("marimba", (79, 84, 88), 0.0, -5, 0.14, 0.68),
        layer(drum("crash", 80), -14, half=0.25, at=0.68),
    )


@sound("Prize/badgeFalls", "the badge tips on its peg and falls out of the card")
def _(i, dice):
    return mix(*(layer(drum("agogo", 60), -7 - k, -9, half=0.03, at=0.09 * k) for k in range(3)), soft(slide("ocarina", 76, (0, 1.1), (0.34, 0.45), swell=0.4), -5, at=0.3), layer(drum("low bongo", 90), 0, -4, half=0.03, at=0.66), layer(drum("agogo", 70), -8, -12, half=0.05, at=0.67))


@sound("Prize/star", "one star more in the rank")
def _(i, dice):
    return mix(layer(drum("low block", 90), -3, -3, half=0.015), *bells((88, 95), 0.06, 0, 0.13, 0.01))


@sound("Prize/starLost", "one star less: it wobbles and drops out")
def _(i, dice):
    return mix(layer(wobble(520, 0.12, 14, 0.24, 0.12), -4), *notes("marimba", (67,), 0, 0, 0.06, 0.24))


@sound("Prize/unlock", "something is unlocked")
def _(i, dice):
    return mix(layer(drum("claves", 100), -3, -7, half=0.012), layer(drum("guiro", 70), -6, 0, half=0.03, at=0.03), layer(recording("elec_pop"), -5, 0, half=0.02, at=0.14), *notes("vibraphone", (72, 76, 79, 84), 0.06, -1, 0.18, 0.18), *bells((96,), 0, -6, 0.2, 0.4))


@sound("Prize/kit", "a kit goes into its place; a thing is put on", 2)
def _(i, dice):
    return mix(layer(recording("tabla_ke1"), -2, 2 + 2 * i, half=0.014), layer(drum("low block", 100), 0, -5 + 2 * i, half=0.018, at=0.03), *bells((91 + 2 * i,), 0, -9, 0.07, 0.05))


@sound("Prize/roll", "best player: the drum roll behind the curtain")
def _(i, dice):
    steps = np.arange(0, 1.3, 0.045)
    return mix(*(layer(drum("brush" if n % 2 else "snare", 60 + int(40 * at / 1.3)), -14 + 12 * at / 1.3, half=0.045, at=at + dice.normal(0, 0.003) * (n > 0)) for n, at in enumerate(steps)))


@sound("Prize/cymbal", "best player: he stands on the stage")
def _(i, dice):
    return mix(layer(drum("crash", 110), -5, half=0.28), layer(drum("surdo", 120), 0, half=0.07), *(layer(hit("trumpet", key, 110, 0.5), -8, half=0.2) for key in (67, 72, 76)), *notes("marimba", (72, 79, 84), 0.0, -6, 0.14))


# ---- the first lesson
@sound("Lesson/done", "a step of the lesson is done: two notes up")
def _(i, dice):
    return mix(*notes("marimba", (72, 79), 0.1, 0, 0.1), *notes("celesta", (84, 91), 0.1, -5, 0.13))


@sound("Lesson/wobble", "Wobble tips over and comes up again", 3)
def _(i, dice):
    return mix(layer(wobble(230 * 2 ** (TURNS[i] / 12), 0.3, 7, 0.6, 0.16), 0), layer(drum("low bongo", 80), -5, TURNS[i] - 5, half=0.025), *bells((79 + TURNS[i],), 0, -16, 0.1, 0.2))


@sound("Lesson/confetti", "confetti after the last step, and for any feast")
def _(i, dice):
    paper = scatter(dice, 46, 1.0, lambda: rush(dice, 0.05, 0.015, 2500, 7000), 0.5)
    return mix(layer(recording("elec_pop"), 0, -4, half=0.035), layer(thump(150, 0.12, 0.025), -2), soft(paper, -9, at=0.04), soft(cut(hit("applause", 60, 80, 1.4), 0.3, 1.1), -12, at=0.05))
