"""Everything that makes a wave: oscillators, noise, voices, instruments, room. All random numbers come from fixed seeds."""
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
    """A value over time from (second, value) pairs, straight between them."""
    return np.interp(t, *zip(*points))


def tone(pitch, seconds, shape="sine"):
    """pitch in hertz: a number, or pairs for a glide."""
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
    """Waves, or (start second, wave) pairs, laid over each other."""
    parts = [p if isinstance(p, tuple) else (0, p) for p in parts]
    out = np.zeros(max(int(s * RATE) + len(w) for s, w in parts))
    for start, wave in parts:
        out[int(start * RATE) :][: len(wave)] += wave
    return out


def lowpass(wave, hertz):
    return sosfilt(butter(2, hertz, fs=RATE, output="sos"), wave)


# ---- voices: a buzz through three moving resonances, like a throat
VOWELS = {"a": (800, 1250, 2600), "e": (480, 1950, 2600), "i": (310, 2300, 3000), "o": (470, 850, 2500), "u": (330, 720, 2400)}


def voice(vowels, pitch, seconds, size=1.0, breath=0.05, robot=False):
    """vowels 'ao' glide from a to o; size above 1 is a smaller head; a robot speaks on steps and with a buzz."""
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


# ---- instruments: (multiple of the pitch, loudness, seconds until half as loud)
STRUCK = {
    "glockenspiel": [(1, 1, 0.35), (2.76, 0.35, 0.12), (5.4, 0.18, 0.05), (8.9, 0.06, 0.02)],
    "music box": [(1, 1, 0.45), (2, 0.25, 0.3), (3.01, 0.18, 0.12), (6.3, 0.12, 0.03)],
    "marimba": [(1, 1, 0.11), (3.93, 0.3, 0.035), (9.5, 0.12, 0.012)],
    "toy piano": [(1, 1, 0.2), (2.02, 0.5, 0.13), (3.9, 0.3, 0.06), (5.9, 0.16, 0.03), (9.1, 0.08, 0.015)],
    "ukulele": [(n, 1 / n**1.1 * (0.4 + abs(np.sin(n * 0.9))), 0.17 / n**0.6) for n in range(1, 13)],
    "pizzicato": [(n, 1 / n**1.3, 0.09 / n**0.7) for n in range(1, 11)],
}
# loudness of each harmonic, seconds of attack, depth of vibrato, breath
BLOWN = {
    "whistle": ([1, 0.06, 0.03], 0.035, 0.006, 0.05),
    "clarinet": ([1, 0.05, 0.42, 0.04, 0.2, 0.02, 0.09], 0.02, 0.003, 0.01),
    "melodica": ([1, 0.7, 0.45, 0.35, 0.2, 0.15, 0.1, 0.06], 0.025, 0.002, 0.0),
    "trumpet": ([1, 0.95, 0.85, 0.6, 0.42, 0.3, 0.2, 0.12, 0.08], 0.018, 0.004, 0.0),
    "tuba": ([1, 0.65, 0.35, 0.16, 0.08, 0.04], 0.02, 0.0, 0.0),
}


@lru_cache(None)
def play(instrument, hertz, seconds):
    if instrument in STRUCK:
        length = min(2.2, max(half for _, _, half in STRUCK[instrument]) * 7)
        t = time(length)
        wave = sum(
            gain * np.sin(2 * np.pi * hertz * ratio * t) * 0.5 ** (t / (half * (440 / hertz) ** 0.3))
            for ratio, gain, half in STRUCK[instrument]
            if hertz * ratio < RATE * 0.42
        )
        return fade(wave, 0.0015, 9, 0.03)
    harmonics, attack, vibrato, breath = BLOWN[instrument]
    t = time(seconds + 0.06)
    sway = vibrato * np.sin(2 * np.pi * 5.3 * t) * np.clip((t - 0.15) / 0.2, 0, 1)
    turn = np.cumsum(hertz * (1 + sway - 0.02 * np.exp(-t / 0.02))) / RATE
    swell = np.clip(t / attack, 0, 1)
    wave = sum(g * np.sin(2 * np.pi * n * turn) * swell**n**0.7 for n, g in enumerate(harmonics, 1) if hertz * n < RATE * 0.42)
    wave = wave + breath * noise(f"breath{hertz}", seconds + 0.06, hertz, hertz * 4) if breath else wave
    return wave / np.sqrt(sum(g * g for g in harmonics)) * (0.75 + 0.25 * np.exp(-t / 0.12)) * np.clip((t[-1] - t) / 0.06, 0, 1)


@lru_cache(None)
def drum(name):
    return {
        "kick": lambda: fade(tone([(0, 150), (0.05, 62), (0.3, 45)], 0.3), 0.001, 0.06)
        + 0.1 * mix((0, fade(noise("k", 0.3, 800, 4000), 0.001, 0.004))),
        "snare": lambda: 1.2 * fade(noise("s", 0.22, 900, 9000), 0.001, 0.035) + 0.9 * fade(tone([(0, 260), (0.05, 185)], 0.22), 0.001, 0.03),
        "clap": lambda: mix(*((s, 2.1 * fade(noise(f"c{s}", 0.16, 700, 5000), 0.001, h)) for s, h in ((0, 0.006), (0.011, 0.006), (0.022, 0.03)))),
        "shaker": lambda: 1.1 * fade(noise("h", 0.09, 5000, 15000), 0.012, 0.014),
        "tambourine": lambda: 1.2 * fade(noise("t", 0.2, 6500, 16000), 0.001, 0.035) + 0.15 * fade(tone(7900, 0.2), 0.001, 0.04),
        "block": lambda: 1.4 * fade(tone(980, 0.1) + 0.5 * tone(1720, 0.1), 0.0008, 0.013),
        "block low": lambda: 1.4 * fade(tone(700, 0.1) + 0.5 * tone(1260, 0.1), 0.0008, 0.016),
    }[name]()


@lru_cache(None)
def room():
    """A small bright playroom, as heard by two ears."""
    t = time(0.7)
    return [np.concatenate([np.zeros(300), fade(lowpass(random(ear).standard_normal(len(t)), 5500), 0.004, 0.075)]) / 28 for ear in ("left", "right")]


def in_room(left, right, amount, loop=False):
    """Adds the room. In a loop, its tail comes back in at the beginning."""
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
