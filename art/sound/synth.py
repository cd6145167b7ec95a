"""Synthesises waves: oscillators, noise, voices and reverb. All random numbers come from fixed seeds."""
import zlib
from functools import lru_cache

import numpy as np
from scipy.signal import butter, fftconvolve, lfilter, sosfilt

RATE = 48000


def time(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def random(name):
    return np.random.default_rng(zlib.crc32(name.encode()))


def curve(t, *points):
    """A value over time, interpolated linearly between (second, value) pairs."""
    return np.interp(t, *zip(*points))


def tone(pitch, seconds, shape="sine"):
    """A tone. pitch is in hertz: a number, or (second, hertz) pairs for a glide."""
    t = time(seconds)
    hertz = curve(t, *pitch) if isinstance(pitch, (list, tuple)) else np.full(len(t), float(pitch))
    turn = np.cumsum(hertz) / RATE
    if shape == "sine":
        return np.sin(2 * np.pi * turn)
    partials = {"saw": [1 / n for n in range(1, 25)], "square": [n % 2 / n for n in range(1, 25)], "soft": [1, 0.35, 0.12, 0.05]}[shape]
    return sum(g * np.sin(2 * np.pi * n * turn) * (hertz * n < RATE * 0.45) for n, g in enumerate(partials, 1) if g)


def noise(name, seconds, low=20, high=20000):
    n = len(time(seconds))
    band = butter(2, [low, min(high, RATE * 0.49)], "band", fs=RATE, output="sos")
    wave = sosfilt(band, random(name).standard_normal(n + 2000))[2000:]
    return wave / (np.std(wave) * 3 + 1e-9)


def fade(wave, attack=0.002, half=0.1, end=0.01):
    """Rises for `attack` seconds, halves every `half` seconds, and is silent at the end."""
    t = np.arange(len(wave)) / RATE
    shape = np.minimum(1, t / attack) * 0.5 ** (np.maximum(0, t - attack) / half)
    return wave * shape * np.minimum(1, (t[-1] - t) / end)


def mix(*parts):
    """Mixes waves, or (start second, wave) pairs."""
    parts = [p if isinstance(p, tuple) else (0, p) for p in parts]
    out = np.zeros(max(int(s * RATE) + len(w) for s, w in parts))
    for start, wave in parts:
        out[int(start * RATE) :][: len(wave)] += wave
    return out


def lowpass(wave, hertz):
    return sosfilt(butter(2, hertz, fs=RATE, output="sos"), wave)


# ---- voices: a buzz that is filtered by three moving resonances, like in a throat
VOWELS = {"a": (800, 1250, 2600), "e": (480, 1950, 2600), "i": (310, 2300, 3000), "o": (470, 850, 2500), "u": (330, 720, 2400)}


def voice(vowels, pitch, seconds, size=1.0, breath=0.05, robot=False):
    """The vowels 'ao' glide from a to o. A size above 1 is a smaller head. A robot's pitch moves in steps, with a buzz."""
    t = time(seconds)
    source = tone(pitch, seconds, "square" if robot else "saw") + breath * noise(f"{vowels}{seconds}", seconds, 300, 8000)
    at = np.linspace(0, seconds, max(2, len(vowels)))
    out = np.zeros(len(t))
    block = 480
    for k, gain in enumerate((1, 0.7, 0.35)):
        targets = [VOWELS[v][k] * size for v in (vowels * 2)[: len(at)]] if len(vowels) == 1 else [VOWELS[v][k] * size for v in vowels]
        state = np.zeros(2)
        for i in range(0, len(t), block):
            centre = min(np.interp(t[i], at, targets), RATE * 0.4)
            r = np.exp(-np.pi * (70 + centre * 0.06) / RATE)
            a = [1, -2 * r * np.cos(2 * np.pi * centre / RATE), r * r]
            piece, state = lfilter([(1 - r) * gain * 3], a, source[i : i + block], zi=state)
            out[i : i + block] += piece
    if robot:
        out = 0.75 * out + 0.25 * out * np.sign(np.sin(2 * np.pi * 55 * t))
    return out


@lru_cache(None)
def room():
    """The reverb of a small bright playroom, for two ears."""
    t = time(0.7)
    return [np.concatenate([np.zeros(300), fade(lowpass(random(ear).standard_normal(len(t)), 5500), 0.004, 0.075)]) / 28 for ear in ("left", "right")]


def in_room(left, right, amount, loop=False):
    """Adds the reverb. In a loop, its tail is added to the start."""
    wet = [fftconvolve((left + right) / 2, ear) * amount for ear in room()]
    out = []
    for dry, tail in zip((left, right), wet):
        wave = np.zeros(len(tail))
        wave[: len(dry)] = dry
        wave += tail
        if loop:
            wave[: len(tail) - len(dry)] += wave[len(dry) :]
            wave = wave[: len(dry)]
        out.append(wave)
    return np.array(out)
