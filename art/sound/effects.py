"""Every sound that is not music. A recipe gives a wave; its level is set afterwards, in level.py."""
from functools import partial

import numpy as np

from synth import curve, fade, lowpass, mix, noise, play, random, time, tone, voice

SOUNDS = {}


def sound(*names):
    """Adds a recipe under each name; recipes with several names are told which variant to make, from 0."""

    def keep(recipe):
        for i, name in enumerate(names):
            SOUNDS[name] = (lambda i=i: recipe(i)) if recipe.__code__.co_argcount else recipe
        return recipe

    return keep


def chime(instrument, notes, step, seconds=0.25):
    return mix(*((i * step, play(instrument, 440 * 2 ** ((key - 69) / 12), seconds)) for i, key in enumerate(notes)))


def thump(hertz, seconds=0.16, half=0.03):
    return fade(tone([(0, hertz * 2.2), (0.03, hertz), (seconds, hertz * 0.7)], seconds), 0.001, half)


def burst(name, low, high, half, seconds=None, attack=0.001):
    return fade(noise(name, seconds or half * 7 + attack + 0.02, low, high), attack, half)


def wobble(hertz, depth, rate, seconds, half, shape="soft"):
    """A spring: the pitch swings about itself, slower and slower."""
    t = time(seconds)
    swing = hertz * (1 + depth * np.exp(-t / (seconds / 3)) * np.sin(2 * np.pi * rate * t * (1 - 0.25 * t / seconds)))
    return fade(tone(list(zip(t[::50], swing[::50])), seconds, shape), 0.002, half)


def clang(hertz, seconds, half, partials=(1, 1.51, 2.13, 2.77, 3.61, 4.83)):
    return sum(fade(tone(hertz * p, seconds), 0.001, half / p**0.6) / p**0.5 for p in partials)


def drop(hertz, up=1.9, seconds=0.09, half=0.02):
    """A water drop or small bubble: a short tone that rises."""
    return fade(tone([(0, hertz), (seconds, hertz * up)], seconds), 0.002, half)


def drops(name, count, seconds, low, high):
    dice = random(name)
    return mix(*((s, drop(p) * g) for s, p, g in zip(dice.uniform(0, seconds, count), dice.uniform(low, high, count), dice.uniform(0.2, 1, count))))


def whoosh(name, low, high, seconds, peak=0.5):
    t = time(seconds)
    return (noise(name, seconds, low, high) + 0.6 * noise(name + "2", seconds, high, high * 2.2) * (t / seconds)) * np.sin(
        np.pi * (t / seconds) ** (np.log(0.5) / np.log(peak))
    ) ** 2


# ---- the interface: plastic, card and pegs
@sound("UI/click")
def _():
    return mix(burst("click", 1500, 7000, 0.004), thump(340, 0.07, 0.011), (0.035, 0.35 * burst("click up", 2500, 8000, 0.003)))


@sound("UI/peg")  # a window drops onto its peg and swings
def _():
    return mix(thump(190, 0.12, 0.02), burst("peg", 900, 4000, 0.008), (0.09, 0.5 * thump(260, 0.08, 0.013)), (0.17, 0.25 * thump(300, 0.07, 0.011)))


@sound("UI/open")
def _():
    return mix(0.6 * whoosh("open", 900, 3500, 0.16, 0.6), (0.08, 0.6 * chime("marimba", (72, 79), 0.05)))


@sound("UI/close")
def _():
    return mix(0.5 * whoosh("close", 700, 2600, 0.14, 0.35), (0.03, 0.6 * chime("marimba", (76, 69), 0.05)))


@sound("UI/toggle0", "UI/toggle1")
def _(on):
    return mix(burst("toggle", 1800, 6000, 0.004), play("marimba", 880 if on else 587, 0.1))


@sound("UI/error")
def _():
    return mix(*((s, fade(tone([(0, p), (0.14, p * 0.9)], 0.15, "square"), 0.004, 0.06)) for s, p in ((0, 220), (0.13, 165))))


@sound("UI/message")
def _():
    return chime("glockenspiel", (79, 84), 0.08)


@sound("UI/invite")
def _():
    return chime("music box", (72, 76, 79, 76, 84), 0.09)


@sound("UI/coin")
def _():
    return mix(chime("glockenspiel", (95, 100), 0.06), burst("coin", 6000, 14000, 0.006))


@sound("UI/medal")
def _():
    return mix(thump(160, 0.12, 0.02), clang(1320, 0.5, 0.09) * 0.3, (0.03, chime("glockenspiel", (88,), 0.1)))


@sound("UI/reward")
def _():
    return mix(
        chime("music box", (72, 76, 79, 84, 88, 91), 0.06),
        (0.36, 0.5 * chime("glockenspiel", (96, 100, 103), 0.02)),
        (0.3, 0.25 * burst("glitter", 7000, 15000, 0.12, attack=0.1)),
    )


@sound("UI/chest")  # creak, lid, glitter
def _():
    creak = fade(tone([(0, 90), (0.12, 150), (0.3, 120), (0.42, 210)], 0.42, "saw"), 0.05, 0.3)
    return mix(
        0.3 * lowpass(creak, 1800),
        (0.42, thump(130, 0.2, 0.035)),
        (0.5, chime("music box", (67, 72, 76, 79, 84, 91), 0.05)),
        (0.6, 0.3 * burst("glitter", 7000, 15000, 0.15, attack=0.1)),
    )


@sound("UI/levelUp")
def _():
    fan = chime("trumpet", (67, 72, 76), 0.11, 0.1)
    return mix(
        fan,
        (0.33, 0.7 * sum(play("trumpet", h, 0.55) for h in (523.25, 659.25, 783.99))),
        (0.33, 0.6 * chime("glockenspiel", (84, 88, 91, 96), 0.06)),
    )


@sound("UI/rankUp")
def _():
    return mix(chime("toy piano", (60, 64, 67, 72, 76, 79), 0.055), (0.34, chime("glockenspiel", (84, 91, 96), 0.03)), (0.34, thump(120, 0.25, 0.05)))


@sound("UI/rankDown")
def _():
    return chime("toy piano", (76, 72, 67, 63), 0.12)


@sound("UI/scoreUp")
def _():
    return mix(chime("glockenspiel", (84, 91), 0.07), 0.3 * whoosh("score", 2000, 6000, 0.2, 0.7))


@sound("UI/scoreDown")
def _():
    return wobble(330, 0.1, 9, 0.35, 0.1) * curve(time(0.35), (0, 1), (0.35, 0.6))


@sound("UI/tick")  # the last seconds
def _():
    return mix(play("marimba", 880, 0.1), 0.5 * burst("tick", 2000, 6000, 0.004))


@sound("UI/go")
def _():
    return mix(*(play("trumpet", h, 0.45) for h in (523.25, 659.25, 1046.5)), burst("go", 3000, 12000, 0.1), thump(110, 0.3, 0.06))


@sound("UI/whistle")  # the match is over
def _():
    t = time(0.85)
    gate = np.clip(t / 0.01, 0, 1) * np.clip((0.85 - t) / 0.03, 0, 1) * (1 - 0.9 * ((t > 0.2) & (t < 0.27)))
    pea = 1 + 0.35 * np.sin(2 * np.pi * 34 * t)
    return (tone(2350, 0.85) + 0.6 * tone(2790, 0.85) + 0.25 * noise("pea", 0.85, 2000, 6000)) * pea * gate


@sound("UI/found")  # a match is ready
def _():
    return mix(chime("toy piano", (67, 72, 79), 0.1), (0.3, chime("toy piano", (76, 84), 0.02)))


@sound("UI/warning")  # the other side is about to win
def _():
    return chime("trumpet", (70, 66, 70, 66), 0.13, 0.1)


# ---- hits
@sound("Hit/soft1", "Hit/soft2", "Hit/soft3")
def _(i):
    return mix(
        thump((150, 170, 132)[i], 0.14, 0.024), 0.7 * burst(f"soft{i}", 300, 1800, 0.014), 0.2 * wobble((420, 470, 380)[i], 0.2, 30, 0.12, 0.03)
    )


@sound("Hit/hard1", "Hit/hard2", "Hit/hard3")
def _(i):
    return mix(1.2 * thump((105, 118, 96)[i], 0.25, 0.045), burst(f"hard{i}", 500, 4500, 0.018), (0.012, 0.4 * burst(f"hard{i}b", 1500, 8000, 0.01)))


@sound("Hit/301")  # frying pan: bong
def _():
    return mix(clang(392, 1.0, 0.17), thump(150, 0.12, 0.02), 0.4 * burst("pan", 2000, 9000, 0.006))


@sound("Hit/302")  # duck hammer: squeak, then thump
def _():
    squeak = fade(tone([(0, 620), (0.05, 1250), (0.13, 900), (0.2, 540)], 0.2, "square"), 0.008, 0.15)
    return mix(1.3 * thump(88, 0.3, 0.055), burst("duck", 300, 2500, 0.02), (0.015, 0.5 * lowpass(squeak, 4200)))


@sound("Hit/303")  # slap fish: wet slap
def _():
    return mix(burst("slap", 900, 7000, 0.012), (0.006, burst("slap2", 400, 2500, 0.022)), (0.02, 0.5 * drops("fish", 5, 0.08, 500, 1100)))


@sound("Hit/304")  # slipper: rubbery smack
def _():
    return mix(burst("slipper", 700, 3500, 0.01), 0.7 * wobble(300, 0.25, 22, 0.16, 0.035), thump(200, 0.08, 0.014))


@sound("Hit/305", "Bubble/catch")
def _(i):
    return mix(drop(300, 2.6, 0.2, 0.07), (0.05, 0.6 * drop(420, 2.2, 0.16, 0.05)), 0.15 * burst("film", 3000, 9000, 0.03))


@sound("Hit/306")  # plunger: thwop
def _():
    return mix(
        thump(230, 0.1, 0.018),
        (0.02, fade(tone([(0, 700), (0.05, 240), (0.12, 180)], 0.14, "soft"), 0.002, 0.035)),
        0.4 * burst("cup", 500, 2500, 0.012),
    )


@sound("Hit/307")  # spring fist: boing
def _():
    return mix(thump(115, 0.2, 0.035), burst("glove", 300, 2200, 0.015), (0.02, 0.7 * wobble(210, 0.35, 17, 0.6, 0.13, "saw")))


@sound("Hit/309")  # pot lid: clang
def _():
    return mix(clang(610, 0.7, 0.1, (1, 1.34, 1.98, 2.61, 3.4, 4.4, 5.9)), 0.6 * burst("lid", 2500, 10000, 0.008), thump(180, 0.1, 0.015))


@sound("Hit/310")  # cardboard box
def _():
    return mix(thump(140, 0.15, 0.022), burst("box", 250, 1400, 0.03), (0.03, 0.5 * burst("box2", 800, 3500, 0.02)))


@sound("Hit/311")  # hair dryer: a gust
def _():
    t = time(0.7)
    motor = tone([(0, 160), (0.15, 330), (0.5, 320), (0.7, 190)], 0.7, "saw") * np.sin(np.pi * t / 0.7) ** 0.5
    return 0.2 * lowpass(motor, 1500) + whoosh("gust", 400, 3200, 0.7, 0.3)


@sound("Hit/312")  # juice pump: a long sip, or a squirt
def _():
    return mix(0.5 * whoosh("sip", 1200, 4000, 0.25, 0.7), (0.05, drops("juice", 14, 0.25, 500, 1300)))


@sound("Hit/313")  # yo-yo: knock on wood and a whirr
def _():
    whirr = tone([(0, 500), (0.3, 900)], 0.3, "soft") * (1 + np.sin(2 * np.pi * 42 * time(0.3))) / 2
    return mix(play("marimba", 330, 0.1), thump(210, 0.08, 0.014), (0.03, 0.3 * fade(whirr, 0.02, 0.12)))


@sound("Hit/327")  # supply crate: planks
def _():
    return mix(
        *((s, play("marimba", h, 0.1) * 0.8) for s, h in ((0, 150), (0.03, 190), (0.07, 235), (0.12, 175))),
        burst("crate", 400, 3500, 0.035),
        thump(95, 0.2, 0.035),
    )


@sound("Hit/block")  # stopped by a lid or shell
def _():
    return mix(clang(880, 0.35, 0.05), thump(240, 0.08, 0.015))


# ---- throws, steps, things taken
@sound("Throw/1", "Throw/2", "Throw/3")
def _(i):
    return whoosh(f"throw{i}", (500, 620, 430)[i], (2600, 3100, 2200)[i], (0.24, 0.2, 0.28)[i], 0.35)


@sound("Throw/slipper")  # there and back again
def _():
    t = time(0.7)
    return whoosh("fan", 700, 3000, 0.7, 0.4) * (0.55 + 0.45 * np.sin(2 * np.pi * (9 + 4 * t) * t))


@sound("Throw/shot")  # bow and darts
def _():
    return mix(play("pizzicato", 196, 0.2), 0.8 * burst("shot", 900, 4000, 0.012), 0.6 * whoosh("dart", 1200, 5000, 0.18, 0.25))


@sound("Throw/swing1", "Throw/swing2")
def _(i):
    return whoosh(f"swing{i}", (350, 450)[i], (1700, 2100)[i], (0.2, 0.17)[i], 0.55)


@sound("Throw/dodge")
def _():
    return mix(0.8 * whoosh("dodge", 300, 1800, 0.25, 0.4), (0.02, 0.4 * fade(tone([(0, 380), (0.12, 760)], 0.14, "soft"), 0.01, 0.05)))


STEPS = {
    "soft": (250, 1100, 125, 0.011),
    "sand": (1400, 5200, 110, 0.014),
    "grass": (2600, 8500, 120, 0.018),
    "wood": (500, 1900, 205, 0.012),
    "ice": (3200, 9500, 320, 0.007),
}
for ground, (low, high, body, half) in STEPS.items():

    @sound(*(f"Step/{ground}{n}" for n in (1, 2, 3)))
    def _(i, ground=ground, low=low, high=high, body=body, half=half):
        return mix(thump(body * (1, 1.09, 0.93)[i], 0.07, 0.012), 0.6 * burst(f"{ground}{i}", low, high, half, attack=0.004))


@sound("Step/water1", "Step/water2", "Step/water3")
def _(i):
    return mix(0.5 * burst(f"water{i}", 700, 4500, 0.03, attack=0.01), drops(f"step{i}", 5, 0.1, 450, 1000))


@sound("Pick/weapon")
def _():
    return mix(
        thump(230, 0.07, 0.013), 0.5 * burst("grab", 900, 4000, 0.006), (0.04, play("marimba", 659.25, 0.1)), (0.09, play("marimba", 987.77, 0.1))
    )


@sound("Pick/crumb1", "Pick/crumb2", "Pick/crumb3")  # nom
def _(i):
    return mix(
        0.7 * burst(f"crumb{i}", 1500, 6000, 0.012),
        (0.02, drop((520, 590, 660)[i], 1.5, 0.08, 0.025)),
        (0.05, 0.5 * burst(f"crumb{i}b", 1200, 5000, 0.01)),
    )


@sound("Pick/biscuit")
def _():
    return mix(*((s, burst(f"bite{s}", 1200, 6500, 0.016)) for s in (0, 0.07, 0.13)), (0.15, chime("marimba", (72, 79), 0.05)))


@sound("Pick/heart")
def _():
    return mix(chime("music box", (72, 76, 84), 0.055), 0.3 * thump(120, 0.12, 0.03))


@sound("Pick/coin")
def _():
    return chime("glockenspiel", (88, 95), 0.055)


@sound("Pick/star")
def _():
    return mix(chime("glockenspiel", (79, 84, 88, 96), 0.05), 0.2 * burst("starlight", 7000, 15000, 0.1, attack=0.05))


@sound("Pick/item")
def _():
    return chime("toy piano", (76, 83), 0.06)


@sound("Pick/grow")  # one size bigger
def _():
    return mix(fade(tone([(0, 240), (0.3, 620)], 0.34, "soft"), 0.03, 0.3), (0.26, chime("glockenspiel", (84, 91), 0.05)))


@sound("Pick/shrink")
def _():
    return fade(tone([(0, 620), (0.4, 170)], 0.42, "soft"), 0.02, 0.3)


@sound("Pick/ready")  # the trick is ready
def _():
    return mix(chime("music box", (79, 84, 91), 0.07), (0.1, 0.25 * whoosh("ready", 3000, 9000, 0.3, 0.6)))


# ---- knocked out, and other big moments
@sound("Die/pop")
def _():
    return mix(
        burst("pop", 500, 5000, 0.009),
        thump(190, 0.14, 0.028),
        (0.02, fade(tone([(0, 900), (0.28, 220)], 0.3, "soft"), 0.004, 0.12)),
        (0.26, 0.5 * drop(400, 1.6)),
    )


@sound("Die/fall")  # into a hole
def _():
    return mix(fade(tone([(0, 1400), (0.75, 260)], 0.8), 0.03, 0.6), (0.8, 0.8 * thump(90, 0.2, 0.04)))


@sound("Die/back")  # and up again
def _():
    return mix(fade(tone([(0, 260), (0.22, 980)], 0.24, "soft"), 0.01, 0.2), (0.2, chime("music box", (79, 84, 88), 0.05)))


@sound("Die/dizzy")
def _():
    return mix(*((i * 0.11, 0.8 * play("music box", 440 * 2 ** ((k - 69) / 12), 0.1)) for i, k in enumerate((88, 91, 86, 90, 84, 88))))


@sound("Die/flat")
def _():
    return mix(1.2 * thump(80, 0.25, 0.045), burst("flat", 300, 2200, 0.03), (0.05, fade(tone([(0, 500), (0.3, 130)], 0.32, "soft"), 0.003, 0.1)))


@sound("Bubble/shoot")
def _():
    return mix(drop(260, 2.1, 0.14, 0.05), (0.06, 0.7 * drop(380, 1.9, 0.12, 0.04)), 0.2 * whoosh("blow", 800, 3000, 0.18, 0.4))


@sound("Bubble/pop1", "Bubble/pop2", "Bubble/pop3")
def _(i):
    return mix(burst(f"pop{i}", 1200, 9000, 0.005), drop((620, 740, 540)[i], 2.4, 0.06, 0.012))


@sound("Water/splash")
def _():
    return mix(burst("splash", 500, 7000, 0.09, attack=0.012), thump(120, 0.2, 0.035), (0.05, drops("splash", 26, 0.45, 350, 1300)))


@sound("Water/hiss")  # fire meets water
def _():
    return burst("hiss", 2500, 11000, 0.14, attack=0.02)


@sound("Water/freeze")
def _():
    return mix(
        *((s, play("glockenspiel", h, 0.1) * 0.6) for s, h in ((0, 2093), (0.04, 2637), (0.07, 3136), (0.12, 2349))),
        0.4 * burst("frost", 4000, 13000, 0.05, attack=0.03),
    )


@sound("Fire/start")
def _():
    return mix(whoosh("flame", 200, 1600, 0.45, 0.3), *((s, 0.4 * burst(f"crackle{s}", 1500, 7000, 0.004)) for s in (0.1, 0.17, 0.21, 0.3, 0.37)))


def boom(name, hertz, half):
    return mix(
        1.4 * fade(np.tanh(2 * tone([(0, hertz * 3), (0.06, hertz), (half * 7, hertz * 0.6)], half * 7)), 0.002, half),
        burst(name, 100, 2800, half * 0.8),
        0.5 * burst(name + "2", 2000, 9000, 0.02),
    )


@sound("Boom/big", "Hit/308")
def _(i):
    return mix(boom("big", 55, 0.13), (0.3, 0.3 * drops("debris", 12, 0.5, 300, 900)))


@sound("Boom/small")
def _():
    return boom("small", 95, 0.05)


@sound("Boom/party")  # popper and firework
def _():
    return mix(
        boom("party", 150, 0.025),
        (0.08, 0.5 * burst("paper", 4000, 13000, 0.12, attack=0.03)),
        (0.1, 0.4 * chime("glockenspiel", (91, 96, 88, 98), 0.06)),
    )


@sound("Boom/fuse")
def _():
    t = time(0.9)
    return (
        noise("fuse", 0.9, 3500, 12000) * (0.5 + 0.5 * np.abs(np.sin(2 * np.pi * 23 * t))) * np.clip(t / 0.05, 0, 1) * np.clip((0.9 - t) / 0.05, 0, 1)
    )


# ---- the robot host: syllables to be strung together while he talks, and moods
TALK = ("ba", "de", "bo", "i", "do", "ea", "bu", "oi")


@sound(*(f"Robot/talk{n}" for n in range(1, 9)))
def _(i):
    pitch = 230 * 2 ** ((0, 4, -3, 7, 2, 5, -1, 9)[i] / 12)
    vowels = "".join(v for v in TALK[i] if v in "aeiou")
    start = 0.3 * burst(f"talk{i}", 800, 3000, 0.005) if TALK[i][0] not in "aeiou" else np.zeros(10)
    return mix(start, fade(voice(vowels, [(0, pitch * 0.94), (0.05, pitch), (0.15, pitch * 1.04)], 0.15, 1.15, robot=True), 0.008, 0.12, 0.03))


def robot(*syllables):
    """(second, vowels, from hertz, to hertz, seconds)"""
    return mix(*((s, fade(voice(v, [(0, a), (n, b)], n, 1.15, robot=True), 0.01, n, 0.04)) for s, v, a, b, n in syllables))


MOODS = {
    "hello": ((0, "eo", 260, 390, 0.28), (0.3, "oa", 390, 310, 0.3)),
    "happy1": ((0, "i", 300, 420, 0.14), (0.15, "a", 420, 560, 0.26)),
    "happy2": ((0, "a", 390, 440, 0.09), (0.12, "a", 440, 490, 0.09), (0.24, "a", 490, 580, 0.2)),
    "sad": ((0, "o", 300, 240, 0.35), (0.38, "u", 225, 150, 0.5)),
    "surprised": ((0, "uo", 260, 620, 0.3),),
    "angry": ((0, "ae", 170, 150, 0.16), (0.19, "ea", 190, 130, 0.3)),
    "dizzy": ((0, "ou", 250, 350, 0.22), (0.22, "uo", 350, 230, 0.22), (0.44, "ou", 230, 330, 0.22), (0.66, "u", 330, 180, 0.3)),
    "laugh": tuple((i * 0.11, "a", 380 - i * 22, 330 - i * 22, 0.08) for i in range(5)),
    "bye": ((0, "a", 380, 380, 0.16), (0.2, "ai", 330, 260, 0.32)),
}
for mood, syllables in MOODS.items():
    SOUNDS[f"Robot/{mood}"] = lambda syllables=syllables: robot(*syllables)


@sound("Robot/press", "Robot/release")
def _(up):
    return mix(
        thump((170, 250)[up], 0.09, 0.015),
        0.6 * burst("button", 700, 3500, 0.006),
        (0.02, 0.35 * tone((520, 700)[up], 0.05, "square") * np.hanning(2400)),
    )


@sound("Robot/start")
def _():
    return mix(
        *((i * 0.07, fade(tone(h, 0.08, "square"), 0.005, 0.1)) for i, h in enumerate((262, 330, 392, 523, 659))),
        0.3 * whoosh("power", 300, 2500, 0.5, 0.7),
    )


@sound("Robot/turn")
def _():
    return fade(tone([(0, 180), (0.1, 320), (0.3, 330), (0.4, 200)], 0.4, "saw"), 0.03, 0.4) * (0.7 + 0.3 * np.sin(2 * np.pi * 60 * time(0.4)))


# ---- the toys: two efforts (puff, huff), a hit (ouch) and joy (yay), each in a voice of its own
TOYS = {  # pitch, size of the head, vowels of the four, roughness
    "Yolk": (620, 1.45, ("i", "ia", "iu", "iai"), 0.02),
    "Mop": (520, 1.35, ("u", "ua", "ao", "uia"), 0.05),
    "Toastie": (260, 1.05, ("o", "oa", "ou", "oea"), 0.12),
    "Croak": (150, 0.95, ("oa", "ao", "ou", "oao"), 0.35),
    "Ogle": (130, 0.85, ("u", "uo", "oau", "uoa"), 0.2),
    "Finn": (330, 1.2, ("a", "ae", "au", "aia"), 0.08),
    "Prickles": (210, 1.0, ("e", "ea", "eo", "eie"), 0.25),
    "Ember": (420, 1.25, ("a", "ua", "eu", "iea"), 0.1),
}
SHAPES = {  # seconds, pitch over time as shares of the toy's own
    "puff": (0.15, ((0, 0.9), (0.05, 1.15), (0.15, 0.85))),
    "huff": (0.22, ((0, 0.8), (0.08, 1.25), (0.22, 0.8))),
    "ouch": (0.3, ((0, 1.5), (0.06, 1.7), (0.3, 0.8))),
    "yay": (0.5, ((0, 1), (0.15, 1.5), (0.3, 1.35), (0.5, 1.9))),
}


def effort(pitch, size, rough, vowel, seconds, line):
    wave = voice(vowel, [(s, pitch * k) for s, k in line], seconds, size, 0.05 + rough / 4)
    growl = 1 - rough * (1 + np.sin(2 * np.pi * 31 * time(seconds))) * 0.8
    return fade(wave * growl, 0.012, seconds, 0.05)


for toy, (pitch, size, vowels, rough) in TOYS.items():
    for (shape, (seconds, line)), vowel in zip(SHAPES.items(), vowels):
        SOUNDS[f"{toy}/{shape}"] = partial(effort, pitch, size, rough, vowel, seconds, line)


# ---- calls to the own side: the melody says what is meant
CALLS = {
    "Attack": ((0, "o", 390, 400, 0.12), (0.15, "o", 440, 450, 0.12), (0.3, "oa", 520, 700, 0.3)),
    "Retreat": ((0, "a", 560, 500, 0.16), (0.2, "a", 470, 330, 0.32)),
    "Help": ((0, "e", 520, 760, 0.24), (0.27, "i", 760, 640, 0.34)),
    "CrossRiver": ((0, "ua", 330, 440, 0.16), (0.17, "ua", 440, 550, 0.16), (0.34, "ui", 550, 880, 0.3)),
    "Hide": ((0, "u", 330, 300, 0.12), (0.3, "ai", 300, 240, 0.26)),
}
for call, syllables in CALLS.items():
    SOUNDS[f"Voice/{call}"] = lambda syllables=syllables, call=call: mix(
        *((s, fade(voice(v, [(0, a), (n, b)], n, 1.3, 0.4 if call == "Hide" else 0.06), 0.012, n, 0.05)) for s, v, a, b, n in syllables),
        0.5 * burst("psst", 3500, 10000, 0.06, attack=0.04) if call == "Hide" else np.zeros(10),
    )
