"""Real instruments and recordings: notes and single drum hits through fluidsynth, and recordings with a free licence."""
import subprocess
import tempfile
from functools import lru_cache
from pathlib import Path

import numpy as np
from scipy.signal import resample_poly

from synth import RATE

FONT = "/usr/share/sounds/sf2/MuseScore_General_Full.sf2"
RECORDINGS = Path("/usr/share/sonic-pi/samples")
FREE = Path("/usr/share/doc/sonic-pi-samples/copyright")  # recordings that this file doesn't list aren't used

# bank and number in the sound font; bank 128 contains drums
INSTRUMENTS = {
    "celesta": (0, 8), "glockenspiel": (0, 9), "music box": (0, 10), "vibraphone": (0, 11), "marimba": (0, 12), "xylophone": (0, 13),
    "kalimba": (0, 108), "ukulele": (8, 24), "guitar": (0, 24), "harp": (0, 46), "bass": (0, 32), "pizzicato": (0, 45), "low pizzicato": (50, 45),
    "clarinet": (0, 71), "bassoon": (0, 70), "flute": (0, 73), "piccolo": (0, 72), "recorder": (0, 74), "ocarina": (0, 79), "whistle": (0, 78),
    "trumpet": (0, 56), "muted trumpet": (0, 59), "trombone": (0, 57), "tuba": (0, 58), "accordion": (0, 21), "harmonica": (0, 22),
    "timpani": (0, 47), "taiko": (0, 116), "temple blocks": (1, 115), "woodblock": (0, 115), "castanets": (8, 115), "concert drum": (8, 116),
    "bottle": (0, 76), "steel drum": (0, 114), "banjo": (0, 105), "fiddle": (0, 110), "bird": (0, 123), "sea": (0, 122), "breath": (0, 121),
    "string noise": (0, 120), "applause": (0, 126), "backward cymbal": (0, 119),
    "kit": (128, 0), "brushes": (128, 40), "jazz": (128, 32), "orchestra": (128, 48),
}

DRUMS = {
    "kick": ("jazz", 36), "soft kick": ("concert drum", 48), "snare": ("jazz", 38), "brush": ("brushes", 38), "stick": ("kit", 37),
    "clap": ("kit", 39), "splash": ("kit", 55), "crash": ("kit", 49), "tambourine": ("kit", 54), "jingle": ("kit", 83), "bell tree": ("kit", 84),
    "shaker": ("kit", 82), "cabasa": ("kit", 69), "maracas": ("kit", 70), "triangle": ("kit", 81), "short triangle": ("kit", 80),
    "block": ("kit", 76), "low block": ("kit", 77), "claves": ("kit", 75), "castanets": ("kit", 85), "slapstick": ("kit", 28),
    "bongo": ("kit", 60), "low bongo": ("kit", 61), "conga": ("kit", 62), "timbale": ("kit", 65), "surdo": ("kit", 86),
    "cowbell": ("kit", 56), "agogo": ("kit", 67), "guiro": ("kit", 73), "long guiro": ("kit", 74), "vibraslap": ("kit", 58),
    "cuica": ("kit", 79), "short cuica": ("kit", 78), "pea whistle": ("kit", 71), "long pea whistle": ("kit", 72),
}


def number(value):
    """Encodes a length as MIDI does, with seven bits per byte."""
    out = [value & 127]
    while value := value >> 7:
        out.append(value & 127 | 128)
    return bytes(reversed(out))


def midi(bank, program, notes):
    """Writes a MIDI file. notes: (second, key, seconds, strength from 1 to 127). One tick is a millisecond."""
    channel = 9 if bank == 128 else 0
    events = [(0, bytes([0xB0 | channel, 0, bank % 128])), (0, bytes([0xC0 | channel, program]))]
    for start, key, seconds, strength in notes:
        events.append((start, bytes([0x90 | channel, key, int(np.clip(strength, 1, 127))])))
        events.append((start + seconds, bytes([0x80 | channel, key, 0])))
    last = max(when for when, _ in events)
    events.append((last + 3, bytes([0xB0 | channel, 12, 0])))  # gives the last note time to ring
    track, now = b"\0\xff\x51\x03\x0f\x42\x40", 0
    for when, data in sorted(events, key=lambda event: event[0]):
        tick = int(round(when * 1000))
        track += number(tick - now) + data
        now = tick
    track += b"\0\xff\x2f\0"
    return b"MThd\0\0\0\6\0\0\0\1" + (1000).to_bytes(2, "big") + b"MTrk" + len(track).to_bytes(4, "big") + track


SMALLER = {"ukulele": 5}  # semitones: a guitar played lower and sped up sounds smaller and rings shorter


def perform(instrument, notes):
    """Plays notes and returns both channels, without reverb."""
    steps = SMALLER.get(instrument, 0)
    if steps:
        slow = speed(steps)
        notes = [(start * slow, key - steps, seconds * slow, strength) for start, key, seconds, strength in notes]
    with tempfile.TemporaryDirectory() as folder:
        score, sound = Path(folder, "score.mid"), Path(folder, "sound.raw")
        score.write_bytes(midi(*INSTRUMENTS[instrument], notes))
        options = ["-ni", "-R0", "-C0", "-g0.5", f"-r{RATE}", "-Traw", "-Ofloat", "-osynth.midi-bank-select=gs", "-osynth.dynamic-sample-loading=1"]
        subprocess.run(["fluidsynth", *options, f"-F{sound}", FONT, score], check=True, capture_output=True)
        ears = np.fromfile(sound, "<f4").reshape(-1, 2).T.astype(float)
    return pitch(ears, steps) if steps else ears


@lru_cache(None)
def hit(instrument, key, strength=100, seconds=0.5):
    """A single note or drum hit as one wave, which starts with its first audible sample."""
    return trim(perform(instrument, [(0, key, seconds, strength)]).mean(axis=0))


@lru_cache(None)
def recording(name):
    assert f"/{name}.flac\n" in FREE.read_text(), f"The licence of {name} is unknown: {FREE} doesn't list it."
    decode = ["ffmpeg", "-v", "error", "-i", RECORDINGS / f"{name}.flac", "-f", "f32le", "-ac", "1", "-ar", str(RATE), "-"]
    raw = subprocess.run(decode, capture_output=True, check=True)
    return trim(np.frombuffer(raw.stdout, "<f4").astype(float))


def trim(wave):
    """Removes the silence before a sound and normalises its peak to 1."""
    wave = wave / (np.abs(wave).max() + 1e-9)
    return wave[max(0, np.flatnonzero(np.abs(wave) > 0.02)[0] - 24) :]


def speed(steps):
    return round(1000 * 2 ** (steps / 12)) / 1000


def pitch(wave, steps):
    """Changes speed and pitch together, by semitones."""
    return resample_poly(wave, 1000, round(1000 * speed(steps)), axis=-1)
