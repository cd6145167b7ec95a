"""Draws the spectrum of every sound (of its first variant) with some measurements into out/sheets, and reports audible problems."""
import numpy as np
from PIL import Image, ImageDraw

from layers import SOUNDS
from level import loudness
from make import FOLDER
from measure import octaves, read
from synth import RATE
from tunes import TUNES

WIDTH, HEIGHT, COLUMNS = 230, 110, 8


def spectrum(wave):
    """Time runs to the right, pitch upwards from 40 to 16000 Hz; 70 decibels go from black to yellow."""
    size = 2048
    padded = np.concatenate([np.zeros(size // 2), wave, np.zeros(size)])
    starts = np.linspace(0, max(1, len(wave) - 1), WIDTH - 6).astype(int)
    frames = np.abs(np.fft.rfft(np.array([padded[s : s + size] for s in starts]) * np.hanning(size), axis=1))
    bins = (np.geomspace(40, 16000, HEIGHT - 34) * size / RATE).round().astype(int)
    loud = np.clip(1 + 20 * np.log10(frames[:, bins].T[::-1] / 100 + 1e-9) / 70, 0, 1)
    return Image.fromarray((np.stack([loud**0.7, loud**1.6, 0.35 * np.sin(loud * np.pi)], -1) * 255).astype("u1"))


def faults(ears, loops):
    wave, peak = ears.mean(axis=0), np.abs(ears).max()
    if peak > 0.99:
        yield "clips"
    if loops and np.abs(ears[:, 0] - ears[:, -1]).max() > np.quantile(np.abs(np.diff(ears)), 0.999) * 1.2:
        yield "clicks where the loop restarts"
    if not loops and np.abs(ears[:, [0, -1]]).max() > 0.04:
        yield "starts or ends with a click"
    if np.argmax(np.abs(wave) > peak / 30) > RATE * 0.012:
        yield "starts late"


def main():
    names = [*TUNES, *SOUNDS]
    sheet = Image.new("RGB", (WIDTH * COLUMNS, HEIGHT * -(-len(names) // COLUMNS)), "#2A2050")
    draw = ImageDraw.Draw(sheet)
    for place, name in enumerate(names):
        loops = name in TUNES or SOUNDS[name].loops
        files = [name] if name in TUNES else [*SOUNDS[name].files(name)]
        all_ears = [read(FOLDER / f"{file}.ogg") for file in files]
        for file, ears in zip(files, all_ears):
            for fault in faults(ears, loops):
                print(f"{file}: {fault}")
        bands = [octaves(ears.mean(axis=0)).clip(-30) for ears in all_ears]
        if any(np.abs(a - b).mean() < 0.3 for a, b in zip(bands, bands[1:])):
            print(f"{name}: variants sound alike")
        ears = all_ears[0]
        wave = ears.mean(axis=0)
        power = np.abs(np.fft.rfft(wave)) ** 2
        centre = (power * np.arange(len(power))).sum() / power.sum() * RATE / len(wave)
        x, y = place % COLUMNS * WIDTH, place // COLUMNS * HEIGHT
        sheet.paste(spectrum(wave), (x + 3, y + 17))
        draw.text((x + 4, y + 3), f"{name} x{len(files)}" if len(files) > 1 else name, "white")
        figures = f"{len(wave) / RATE:.2f}s {loudness(ears):.0f}LU {20 * np.log10(np.abs(ears).max()):.0f}dB {centre:.0f}Hz"
        draw.text((x + 4, y + HEIGHT - 15), figures, "#FFD23F")
    out = FOLDER.parents[2] / "out/sheets"
    out.mkdir(parents=True, exist_ok=True)
    sheet.save(out / "sounds.png")
    print(f"{len(names)} sounds in {out / 'sounds.png'}")


if __name__ == "__main__":
    main()
