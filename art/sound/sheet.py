"""Draws the spectrum of every sound with its figures into out/sheets, and complains about what an ear would notice."""
import subprocess
import sys

import numpy as np
from PIL import Image, ImageDraw

from level import loudness
from make import FOLDER
from synth import RATE

WIDTH, HEIGHT, COLUMNS = 230, 110, 8


def read(path):
    channels = 2 if "/Music/" in str(path) else 1
    raw = subprocess.run(
        ["ffmpeg", "-v", "error", "-i", path, "-f", "f32le", "-ar", str(RATE), "-ac", str(channels), "-"], capture_output=True, check=True
    )
    return np.frombuffer(raw.stdout, "<f4").reshape(-1, channels).T


def spectrum(wave):
    """Time to the right, pitch upwards from 40 to 16000 hertz, 70 decibels from black to yellow."""
    size = 2048
    padded = np.concatenate([np.zeros(size // 2), wave, np.zeros(size)])
    starts = np.linspace(0, max(1, len(wave) - 1), WIDTH - 6).astype(int)
    frames = np.abs(np.fft.rfft(np.array([padded[s : s + size] for s in starts]) * np.hanning(size), axis=1))
    bins = (np.geomspace(40, 16000, HEIGHT - 34) * size / RATE).round().astype(int)
    loud = np.clip(1 + 20 * np.log10(frames[:, bins].T[::-1] / 100 + 1e-9) / 70, 0, 1)
    return Image.fromarray((np.stack([loud**0.7, loud**1.6, 0.35 * np.sin(loud * np.pi)], -1) * 255).astype("u1"))


def main():
    files = sorted(FOLDER.rglob("*.ogg"))
    sheet = Image.new("RGB", (WIDTH * COLUMNS, HEIGHT * -(-len(files) // COLUMNS)), "#2A2050")
    draw = ImageDraw.Draw(sheet)
    for i, path in enumerate(files):
        ears = read(path)
        wave = ears.mean(axis=0)
        name = str(path.relative_to(FOLDER))[:-4]
        peak, loud = np.abs(ears).max(), loudness(ears)
        power = np.abs(np.fft.rfft(wave)) ** 2
        centre = (power * np.arange(len(power))).sum() / power.sum() * RATE / len(wave)
        x, y = i % COLUMNS * WIDTH, i // COLUMNS * HEIGHT
        sheet.paste(spectrum(wave), (x + 3, y + 17))
        draw.text((x + 4, y + 3), name, "white")
        draw.text((x + 4, y + HEIGHT - 15), f"{len(wave) / RATE:.2f}s {loud:.0f}LU {20 * np.log10(peak):.0f}dB {centre:.0f}Hz", "#FFD23F")
        if peak > 0.99:
            print(f"{name}: clips")
        if "Music/" in name:
            step = np.abs(ears[:, 0] - ears[:, -1]).max()
            usual = np.quantile(np.abs(np.diff(ears)), 0.999)
            if step > usual:
                print(f"{name}: clicks where it begins again ({step:.3f}, usual {usual:.3f})")
        elif np.abs(ears[:, [0, -1]]).max() > 0.04:
            print(f"{name}: begins or ends with a click")
    out = FOLDER.parents[2] / "out/sheets"
    out.mkdir(parents=True, exist_ok=True)
    sheet.save(out / "sounds.png")
    print(f"{len(files)} sounds in {out / 'sounds.png'}")


if __name__ == "__main__":
    sys.exit(main())
