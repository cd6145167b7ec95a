"""Effects are built in layers: a real transient, a real or synthetic body, and a funny tail. This module contains the pieces."""
from dataclasses import dataclass
from typing import Callable

import numpy as np
from scipy.signal import butter, sosfilt

from samples import DRUMS, hit, pitch
from synth import RATE, fade, mix, noise, time, tone

SOUNDS = {}
TURNS = (0, 2, -2, 1, 3, -1)  # semitones between variants


@dataclass
class Sound:
    recipe: Callable  # gets the number of the variant, starting at 0, and its own random generator
    use: str  # for the list of sounds
    count: int
    ups: bool
    loops: bool

    def files(self, name):
        """Maps the names of the sound's files to the numbers of the variants."""
        return {f"{name}/{'up' * self.ups}{i + 1}" if self.count > 1 else name: i for i in range(self.count)}


def sound(name, use, count=1, ups=False, loops=False):
    """Adds a sound. The game alternates between the variants at random. With ups, each one that follows soon after another is the next one."""

    def keep(recipe):
        SOUNDS[name] = Sound(recipe, use, count, ups, loops)
        return recipe

    return keep


def layer(wave, decibels=0.0, steps=0.0, low=30, high=16000, half=None, at=0.0):
    """A layer with its own pitch, band and length, which starts exactly with its transient."""
    wave = pitch(wave, steps) if steps else wave
    wave = sosfilt(butter(1, [low, high], "band", fs=RATE, output="sos"), wave)
    wave = wave[max(0, np.argmax(np.abs(wave) > np.abs(wave).max() * 0.25) - 48) :][: int(RATE * (half * 8 if half else 3))]
    wave = wave * 0.5 ** (np.arange(len(wave)) / RATE / half) if half else wave
    wave = wave * np.minimum(1, np.arange(len(wave))[::-1] / 240) * np.minimum(1, np.arange(len(wave)) / 24)
    return at, wave / np.abs(wave).max() * 10 ** (decibels / 20)


def soft(wave, decibels=0.0, at=0.0):
    """A layer that keeps its slow start."""
    return at, wave / np.abs(wave).max() * 10 ** (decibels / 20)


def cut(wave, start, seconds):
    """A part of a long recording, with soft edges."""
    wave = wave[int(start * RATE) :][: int(seconds * RATE)]
    return wave * np.minimum(1, np.arange(len(wave)) / 200) * np.minimum(1, np.arange(len(wave))[::-1] / len(wave) * 3)


def drum(name, strength=100):
    return hit(*DRUMS[name], strength)


def notes(instrument, keys, step=0.0, decibels=0.0, half=None, at=0.0, strength=100):
    """Real notes, one after the other or simultaneously."""
    return [layer(hit(instrument, key, strength), decibels, half=half, at=at + i * step) for i, key in enumerate(keys)]


def bells(keys, step=0.0, decibels=0.0, half=0.15, at=0.0):
    """Notes of a glockenspiel. The recorded notes sound different from each other, so a single good one is pitched."""
    return [layer(hit("glockenspiel", 100, 100), decibels, key - 100, half=half, at=at + i * step) for i, key in enumerate(keys)]


# ---- air
def squeak(dice, seconds=0.07, top=1500):
    """Air that leaves a soft toy: two short glides with a little breath."""
    top *= dice.uniform(0.9, 1.12)
    t = time(seconds)
    wave = tone([(0, top * 0.7), (seconds * 0.35, top), (seconds, top * 0.55)], seconds, "soft") * (1 + 0.3 * np.sin(2 * np.pi * 85 * t))
    return fade(wave + 0.3 * noise(f"air{top}", seconds, 1500, 6000), 0.006, seconds / 2)


def rush(dice, seconds, peak, low, high, flutter=0):
    """Air around something that moves: the band rises to the peak and falls after it."""
    t = time(seconds)
    shape = np.where(t < peak, (t / peak) ** 2, np.exp(-(t - peak) / (seconds - peak) * 4))
    shape = shape * np.minimum(1, (seconds - t) / 0.01)
    name = f"rush{dice.integers(1 << 30)}"
    wave = noise(name, seconds, low, high) * (1 - shape * 0.5) + noise(name + "+", seconds, high * 0.7, high * 2) * shape * 0.8
    return wave * shape * (1 + 0.5 * np.sin(2 * np.pi * flutter * t) if flutter else 1)


def glide(wave, *speeds):
    """Plays a recording faster and slower over time, given as (second, speed) pairs. This turns a real flute into a slide whistle."""
    way = np.cumsum(np.interp(time(speeds[-1][0]), *zip(*speeds)))
    return np.interp(way, np.arange(len(wave)), wave, right=0)


def slide(instrument, key, *speeds, swell=0.6):
    """A blown note that slides and swells."""
    seconds = speeds[-1][0]
    wave = glide(hit(instrument, key, 90, seconds * 3 + 0.5), *speeds)
    return wave * np.sin(np.pi * (time(seconds) / seconds) ** swell)


# ---- bodies
def thump(hertz, seconds=0.16, half=0.03):
    return fade(tone([(0, hertz * 2.2), (0.03, hertz), (seconds, hertz * 0.7)], seconds), 0.001, half)


def wobble(hertz, depth, rate, seconds, half, shape="soft"):
    """A spring: the pitch swings up and down, slower and slower."""
    t = time(seconds)
    swing = hertz * (1 + depth * np.exp(-t / (seconds / 3)) * np.sin(2 * np.pi * rate * t * (1 - 0.25 * t / seconds)))
    return fade(tone(list(zip(t[::50], swing[::50])), seconds, shape), 0.002, half)


def drop(hertz, up=1.9, seconds=0.09, half=0.02):
    """A water drop or small bubble: a short tone that rises."""
    return fade(tone([(0, hertz), (seconds, hertz * up)], seconds), 0.002, half)


# ---- many small things
def scatter(dice, count, seconds, make, early=0.0):
    """Many small sounds, each a little different. A higher value of early moves them towards the start."""
    places = dice.uniform(0, 1, count) ** (1 + early) * seconds
    return mix(*((place, make() * dice.uniform(0.25, 1)) for place in places))


def drops(dice, count, seconds, low, high, early=0.5):
    return scatter(dice, count, seconds, lambda: drop(dice.uniform(low, high), dice.uniform(1.4, 2.2)), early)


def grains(dice, count, seconds, low, high):
    """Many tiny crunches, dense at the start: sand, straw, crumbs."""
    out = np.zeros(int(RATE * (seconds + 0.02)))
    for _ in range(count):
        start, size = int(RATE * min(seconds, dice.exponential(seconds / 4))), int(dice.uniform(20, 140))
        out[start : start + size] += dice.standard_normal(size) * np.hanning(size) * dice.uniform(0.2, 1)
    return sosfilt(butter(2, [low, high], "band", fs=RATE, output="sos"), out)


# ---- seamless loops
def around(wave, seconds, tonal=False):
    """A steady sound whose end blends into its start. A tone must have a whole number of periods in that time."""
    length = int(seconds * RATE)
    round, over = wave[:length].copy(), len(wave) - length
    rise = np.linspace(0, 1, over)
    round[:over] = round[:over] * rise ** (1 if tonal else 0.5) + wave[length:] * (1 - rise) ** (1 if tonal else 0.5)
    return round


def ring(seconds, *parts):
    """A loop of single sounds. Whatever still rings at the end is added to the start."""
    wave, length = mix(*parts), int(seconds * RATE)
    wave = np.pad(wave, (0, -len(wave) % length))
    return wave.reshape(-1, length).sum(axis=0)
