"""Plays the scores of music.py with real instruments. Defines who plays what, how loud, and with how much variation."""
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass

import numpy as np
from scipy.signal import lfilter

import music
from level import loudness
from samples import DRUMS, hit, perform
from synth import RATE, in_room, random

SHORT = {"tuba": 0.55, "bassoon": 0.7, "trombone": 0.7, "accordion": 0.5}  # the fraction of a note that sounds
LEAD = 0.05  # the time of the first beat, in seconds
STRINGS = (67, 60, 64, 69)  # of a ukulele


@dataclass
class Player:
    part: str  # melody, answer, chords, bass or drums
    instrument: str
    level: float  # decibels relative to the leading instrument
    side: float = 0.0  # -1 left, 1 right
    octave: int = 0
    pattern: str = ""


def attack(instrument, key):
    """The seconds until a note can be heard. Shakers and flutes are slow, so they have to start early, as real players do."""
    wave = np.abs(hit(instrument, key))
    return min(LEAD, np.argmax(wave > wave.max() / 2) / RATE)


def shape(chord):
    """The fretted notes of a chord: the lowest possible one on each string."""
    root, kind = chord
    return [next(key for key in range(string, string + 12) if (key - root) % 12 in kind) for string in STRINGS]


def notes(section, player, at, feel):
    """The notes of one player in one section, as (second, key, seconds, strength)."""
    chords = [[music.chord(name) for name in both.split(",")] for both in section.chords.split()]
    out = []

    def add(eighth, key, eighths, accent, late=0.0):
        arc = 7 * np.sin(np.pi * (eighth % 32) / 32)  # the volume rises and falls over four bars, like a breath
        start = at(eighth) + late + abs(feel.normal(0.004, 0.004))
        length = (at(eighth + eighths) - at(eighth)) * SHORT.get(player.instrument, 0.92)
        out.append((start, key + 12 * player.octave, length, 80 + arc + accent + feel.normal(0, 4)))

    if player.part in ("tune", "answer"):
        now = 0
        for word in getattr(section, player.part).replace("|", " ").split():
            name, _, count = word.partition(":")
            count = float(count or 1)
            if name != "-":
                key = music.number(name.strip("'"))
                if name[0] == "'":  # slides in from below
                    add(now, key - 1, 0.3, -22, -0.07)
                add(now, key, count, 12 if now % 8 == 0 else 6 if now % 4 == 0 else 0 if now % 2 == 0 else -7)
            now += count
        assert now == len(chords) * 8, f"{player.part} of {section.chords} has {now - len(chords) * 8:+} eighths"
        return out
    bars = player.pattern.split("/")
    for bar, both in enumerate(chords):
        steps = bars[bar % len(bars)]
        for step, sign in enumerate(steps):
            if sign == ".":
                continue
            now = bar * 8 + step * 8 / len(steps)
            chord = both[min(len(both) - 1, step * len(both) // len(steps))]
            if player.part == "drums":
                add(now, DRUMS[player.instrument][1], 1, {"X": 18, "x": -8, "-": -34}[sign])
            elif player.part == "bass":  # 1 3 5 8 are notes of the chord, 0 is a semitone below the root
                add(now, chord[0] - 12 + {"1": 0, "3": chord[1][1], "5": 7, "8": 12, "0": -1}[sign], 1.7, 8 if step == 0 else 0)
            elif sign.isdigit():  # a single string
                add(now, shape(chord)[int(sign) - 1], 3, 0)
            else:  # D and d strum down, U and u up
                for k, key in enumerate(shape(chord)[:: 1 if sign in "Dd" else -1]):
                    add(now, key, 1.3, (8 if sign in "DU" else -14) - 3 * k, k * 0.011)
    return out


def clear(ears):
    """Lowers the range around 2 kHz by 5 decibels, to make room for speech and hits."""
    turn, gain = 2 * np.pi * 2000 / RATE, 10 ** (-5 / 40)
    width = np.sin(turn) / (2 * 0.5)
    b = [1 + width * gain, -2 * np.cos(turn), 1 - width * gain]
    a = [1 + width / gain, -2 * np.cos(turn), 1 - width / gain]
    return lfilter(np.array(b) / a[0], np.array(a) / a[0], ears)


def render(tempo, score, swing=0.5, loop=True, room=0.3):
    """Renders a score, which consists of pairs of a section and its players."""
    beat = 60 / tempo

    def at(eighth):
        pair, rest = divmod(eighth, 2)
        return (pair + (rest * swing if rest <= 1 else swing + (rest - 1) * (1 - swing))) * beat

    starts = np.cumsum([0] + [len(section.chords.split()) * 4 * beat for section, _ in score])
    length = int(round(starts[-1] * RATE))
    ears = np.zeros((2, length + 6 * RATE))

    def stem(job):
        start, section, player = job
        played = notes(section, player, at, random(f"{start}{player}"))
        instrument = DRUMS.get(player.instrument, (player.instrument,))[0]
        wave = perform(instrument, played)
        wave *= 10 ** ((player.level - 24 - loudness(wave)) / 20)
        angle = (player.side + 1) * np.pi / 4  # keeps a part of the instrument's own stereo width
        middle, width = wave.mean(axis=0), (wave[0] - wave[1]) / 2
        start += LEAD - attack(instrument, int(np.median([key for _, key, _, _ in played])))
        return start, np.array([middle * np.cos(angle) + 0.5 * width, middle * np.sin(angle) - 0.5 * width])

    jobs = [(start, section, player) for start, (section, players) in zip(starts, score) for player in players]
    with ThreadPoolExecutor(4) as workers:
        for start, wave in workers.map(stem, jobs):
            begin = int(start * RATE)
            wave = wave[:, : ears.shape[1] - begin]
            ears[:, begin : begin + wave.shape[1]] += wave
    ears = clear(ears)
    if loop:  # sounds that haven't ended yet are added to the start
        ears[:, : 6 * RATE] += ears[:, length:]
        ears = ears[:, :length]
    return in_room(*ears, room, loop)
