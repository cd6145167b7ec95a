"""Those who speak: the robot, the toys, and the calls to the own side."""
import numpy as np

from layers import TURNS, drum, layer, notes, rush, soft, sound, thump
from samples import hit
from synth import fade, mix, noise, time, tone, voice


# ---- the robot host: syllables to be strung together while he talks, on the notes of the lobby's music, and moods
TALK = (("a", 0), ("e", 4), ("o", -5), ("i", 7), ("o", 2), ("ea", 9), ("u", -3), ("oi", 12))


@sound("Robot/talk", "the robot talks: one for each syllable", 8)
def _(i, dice):
    vowels, step = TALK[i]
    pitch = 261.6 * 2 ** (step / 12)
    throat = voice(vowels, [(0, pitch * 0.94), (0.04, pitch), (0.15, pitch * 1.02)], 0.15, 1.15, robot=True)
    return mix(soft(fade(throat, 0.008, 0.12, 0.03)), layer(hit("kalimba", 72 + step, 90), -9, half=0.03), layer(drum("low block", 50), -16, half=0.008))


MOODS = {  # what it says with it: (second, vowels, from hertz, to hertz, seconds)
    "hello": ("hello", (0, "eo", 262, 392, 0.28), (0.3, "oa", 392, 330, 0.3)),
    "happy1": ("glad", (0, "i", 294, 392, 0.14), (0.15, "a", 392, 523, 0.26)),
    "happy2": ("very glad", (0, "a", 392, 440, 0.09), (0.12, "a", 440, 494, 0.09), (0.24, "a", 523, 587, 0.2)),
    "surprised": ("surprised", (0, "uo", 262, 622, 0.3)),
    "angry": ("cross", (0, "ae", 175, 150, 0.16), (0.19, "ea", 196, 131, 0.3)),
    "dizzy": ("dizzy", (0, "ou", 247, 349, 0.22), (0.22, "uo", 349, 233, 0.22), (0.44, "ou", 233, 330, 0.22), (0.66, "u", 330, 180, 0.3)),
    "laugh": ("laughs", *((i * 0.11, "a", 392 - i * 22, 340 - i * 22, 0.08) for i in range(5))),
}
for mood, (means, *syllables) in MOODS.items():

    @sound(f"Robot/{mood}", f"the robot is heard: {means}")
    def _(i, dice, syllables=syllables):
        return mix(*((at, fade(voice(vowels, [(0, a), (n, b)], n, 1.15, robot=True), 0.01, n, 0.04)) for at, vowels, a, b, n in syllables))


for name, use, high in (("press", "a button on its body goes in", 0), ("release", "and comes out again", 5)):

    @sound(f"Robot/{name}", use)
    def _(i, dice, high=high):
        return mix(layer(drum("low block", 90), 0, high - 9, half=0.016), layer(thump(165, 0.09, 0.015), -3, high), layer(hit("kalimba", 72 + high, 90), -8, half=0.03, at=0.015))


@sound("Robot/start", "it starts up: valves warm, five notes")
def _(i, dice):
    return mix(*notes("kalimba", (60, 64, 67, 72, 76), 0.07, -1, 0.09), soft(tone([(0, 110), (0.45, 392)], 0.5, "soft") * np.sin(np.pi * time(0.5) / 0.5), -12), (0, 0.25 * rush(dice, 0.5, 0.35, 400, 2200)))


@sound("Robot/turn", "it turns its head: a clockwork")
def _(i, dice):
    teeth = np.cumsum(np.interp(np.linspace(0, 1, 13), (0, 0.3, 0.8, 1), (0.05, 0.025, 0.026, 0.05)))
    return mix(*(layer(drum("guiro", 60), -3, -2 + n % 2, half=0.008, at=at) for n, at in enumerate(teeth)), soft(fade(tone([(0, 180), (0.1, 290), (0.3, 300), (0.4, 190)], 0.42, "soft"), 0.05, 0.4), -12))


# ---- the toys, each in a voice of its own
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
SHAPES = {  # what it is for, seconds, pitch over time as shares of the toy's own
    "puff": ("makes a light effort", 0.15, ((0, 0.9), (0.05, 1.15), (0.15, 0.85))),
    "huff": ("makes a heavy effort", 0.22, ((0, 0.8), (0.08, 1.25), (0.22, 0.8))),
    "ouch": ("is hit", 0.3, ((0, 1.5), (0.06, 1.7), (0.3, 0.8))),
    "yay": ("is glad", 0.5, ((0, 1), (0.15, 1.5), (0.3, 1.35), (0.5, 1.9))),
}
for toy, (pitch, size, vowels, rough) in TOYS.items():
    for (shape, (use, seconds, line)), vowel in zip(SHAPES.items(), vowels):

        @sound(f"{toy}/{shape}", f"the toy {use}; each toy has its own, `{toy}` stands for all" if toy == "Yolk" else "", 3)
        def _(i, dice, pitch=pitch, size=size, rough=rough, vowel=vowel, seconds=seconds, line=line):
            length = seconds * (1, 0.88, 1.12)[i]
            t = np.arange(0, length, 0.01)
            # No throat holds its pitch quite still.
            sway = 1 + dice.normal(0, 0.006 + rough / 30, len(t)) + 0.015 * np.sin(2 * np.pi * 7 * t + i)
            hertz = pitch * 2 ** (TURNS[i] / 12) * np.interp(t / length * seconds, *zip(*line)) * sway
            wave = voice(vowel, list(zip(t, hertz)), length, size * (1, 1.04, 0.97)[i], 0.05 + rough / 4)
            growl = 1 - rough * (1 + np.sin(2 * np.pi * (31 + 2 * i) * time(length))) * 0.8
            return fade(wave * growl, 0.012, length, 0.05)


# ---- calls to the own side: the melody says what is meant
CALLS = {
    "Attack": ("attack", (0, "o", 390, 400, 0.12), (0.15, "o", 440, 450, 0.12), (0.3, "oa", 520, 700, 0.3)),
    "Retreat": ("back", (0, "a", 560, 500, 0.16), (0.2, "a", 470, 330, 0.32)),
    "Help": ("help", (0, "e", 520, 760, 0.24), (0.27, "i", 760, 640, 0.34)),
    "CrossRiver": ("over the river", (0, "ua", 330, 440, 0.16), (0.17, "ua", 440, 550, 0.16), (0.34, "ui", 550, 880, 0.3)),
    "Hide": ("hide", (0, "u", 330, 300, 0.12), (0.3, "ai", 300, 240, 0.26)),
}
for call, (means, *syllables) in CALLS.items():

    @sound(f"Voice/{call}", f"a call to the own side: {means}")
    def _(i, dice, syllables=syllables, quiet=call == "Hide"):
        said = [(at, fade(voice(vowels, [(0, a), (n, b)], n, 1.3, 0.4 if quiet else 0.06), 0.012, n, 0.05)) for at, vowels, a, b, n in syllables]
        return mix(*said, *([(0, 0.5 * fade(noise("psst", 0.3, 3500, 9000), 0.04, 0.06))] if quiet else []))
