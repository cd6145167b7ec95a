"""The tunes of the game as scores, and the toy orchestra that plays them.

A tune is written in bars of eight eighths: `g4 c5:3 -:2` is an eighth, three eighths, and a rest of two.
Chords stand one a bar, or two with a comma. Patterns have one sign for each sixteenth (drums) or eighth (chords, bass).
"""
import re
from dataclasses import dataclass, field

import numpy as np

from synth import RATE, drum, in_room, play, random

NOTES = dict(zip("c d e f g a b".split(), (0, 2, 4, 5, 7, 9, 11)))
KINDS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "6": (0, 4, 7, 9)}


def number(note):
    """'f#4' as the number of its key; 69 is a4."""
    letter, sharp, octave = re.fullmatch(r"([a-g])([#b]?)(\d)", note).groups()
    return NOTES[letter] + {"": 0, "#": 1, "b": -1}[sharp] + 12 * int(octave) + 12


def chord(name):
    root, kind = re.fullmatch(r"([A-G][#b]?)(.*)", name).groups()
    return number(root.lower() + "3"), KINDS[kind]


@dataclass
class Section:
    chords: str
    tune: str = ""
    answer: str = ""


@dataclass
class Player:
    """What somebody plays in a section: part is tune, answer, chords, bass or drums."""

    part: str
    instrument: str
    loud: float = 1.0
    side: float = 0.0  # -1 left, 1 right
    octave: int = 0
    pattern: str = ""


@dataclass
class Song:
    tempo: float
    score: list = field(default_factory=list)  # (Section, [Player])
    swing: float = 0.5
    loop: bool = True

    def render(self):
        beat = 60 / self.tempo
        bars = sum(len(section.chords.split()) for section, _ in self.score)
        length = int(round(bars * 4 * beat * RATE))
        ears = np.zeros((2, length + 4 * RATE))
        feel = random("feel")

        def at(eighths):
            pair, rest = divmod(eighths, 2)
            return (pair + (rest * self.swing if rest <= 1 else self.swing + (rest - 1) * (1 - self.swing))) * beat

        def put(eighths, wave, loud, side):
            start = int((at(eighths) + 0.006 + feel.normal(0, 0.002)) * RATE)
            loud *= 1 + feel.normal(0, 0.05)
            for ear, gain in ((0, np.cos((side + 1) * np.pi / 4)), (1, np.sin((side + 1) * np.pi / 4))):
                ears[ear, max(0, start) :][: len(wave)] += wave * loud * gain

        def note(player, key, eighths, count, loud=1.0):
            hertz = round(440 * 2 ** ((key + 12 * player.octave - 69) / 12), 3)
            put(eighths, play(player.instrument, hertz, round(count * beat / 2 * 0.92, 4)), player.loud * loud, player.side)

        bar = 0
        for section, players in self.score:
            chords = [[chord(c) for c in both.split(",")] for both in section.chords.split()]
            for player in players:
                if player.part in ("tune", "answer"):
                    now = bar * 8
                    for word in getattr(section, player.part).replace("|", " ").split():
                        name, _, count = word.partition(":")
                        count = float(count or 1)
                        if name != "-":
                            note(player, number(name), now, count, 1.1 if now % 4 == 0 else 0.95)
                        now += count
                    assert now == (bar + len(chords)) * 8, f"{player.part} of {section.chords} has {now - bar * 8} eighths"
                    continue
                for i, both in enumerate(chords):
                    steps = player.pattern.split("/")[i % len(player.pattern.split("/"))]
                    for step, sign in enumerate(steps):
                        if sign in ".":
                            continue
                        now = (bar + i) * 8 + step * 8 / len(steps)
                        root, kind = both[min(len(both) - 1, int(step * len(both) / len(steps)))]
                        if player.part == "drums":
                            put(now, drum(player.instrument), player.loud * (1 if sign == "X" else 0.6), player.side)
                        elif player.part == "chords":  # strummed
                            for k, tone in enumerate(kind):
                                key = root + tone + (12 if root + tone < 55 else 0)
                                note(player, key, now + k * 0.04, 1, 1 if sign == "X" else 0.6)
                        else:  # bass: 1 root, 3 5 the chord's tones, 8 octave, 0 a step below
                            tone = {"1": 0, "3": kind[1], "5": 7, "8": 12, "0": -1, "4": -5}[sign]
                            note(player, root - 12 + tone, now, 1.6)
            bar += len(chords)
        if self.loop:  # what still sounds at the end comes back in at the beginning
            ears[:, : 4 * RATE] += ears[:, length:]
            ears = ears[:, :length]
        return in_room(*ears, 0.35, self.loop)


def band(*players):
    return [Player(part, instrument, loud, side, octave, pattern) for part, instrument, loud, side, octave, pattern in players]


# ---- the lobby: a lazy afternoon in the toy room
HOME = Section(
    "C Am Dm G C Am F,G C",
    "g4 c5 e5:2 d5 c5 e5:2 | a4 c5 e5:2 d5 c5 a4:2 | f5:2 e5 d5 a4:2 d5:2 | b4 d5 g5:3 f5 e5 d5 |"
    "g4 c5 e5:2 d5 c5 g5:2 | a5:2 g5 e5 c5:2 e5:2 | f5 a5 g5 f5 e5 d5 b4:2 | c5:4 -:4",
    "-:8 | -:8 | -:8 | -:8 | -:8 | -:8 | -:8 | -:4 g5 e5 g5 c6",
)
AWAY = Section(
    "F C Dm C F Fm C,A7 Dm,G7",
    "a5:3 g5 f5:2 c5:2 | g5:3 f5 e5:2 c5:2 | f5 e5 d5 f5 a5:4 | g5:6 -:2 | a5:3 g5 f5:2 a5:2 |"
    "g#5:3 g5 f5:2 c5:2 | e5:2 g5:2 c#5:2 e5:2 | d5:2 f5:2 b4:2 d5:2",
    "-:4 c5 f5 a5:2 | -:4 c5 e5 g5:2 | -:8 | -:2 e5 g5 c6 g5 e5:2 | -:4 c5 f5 a5:2 | -:4 c5 f5 g#5:2 | -:8 | -:8",
)
REST = Section(
    "Am Em F C Dm G C,G7 C",
    "c5:2 e5:2 a5:4 | g5:2 e5:2 b4:4 | a4:2 c5:2 f5:2 e5 d5 | e5:6 -:2 | d5 e5 f5:2 a5:2 f5:2 | g5 f5 e5 d5 b4:2 g4:2 | c5:2 e5:2 d5 f5 b4:2 | c5:6 -:2",
    "-:8 | -:8 | -:8 | -:2 g5 -:1 e5 g5 c6 - | -:8 | -:8 | -:8 | -:2 e5 g5 c6:2 -:2",
)
SOFT = band(
    ("chords", "ukulele", 0.22, -0.35, 0, "X.xx.xx."),
    ("bass", "pizzicato", 0.75, 0.05, 0, "1...5.../1...5.3."),
    ("drums", "kick", 0.5, 0, 0, "X.......x......."),
    ("drums", "shaker", 0.5, 0.4, 0, "x.x.X.x.x.x.X.x."),
)
LOBBY = Song(
    104,
    [
        (HOME, SOFT + band(("tune", "music box", 0.5, 0.1, 0, ""), ("answer", "glockenspiel", 0.2, 0.5, 1, ""))),
        (
            HOME,
            SOFT
            + band(
                ("tune", "whistle", 0.4, 0.1, 0, ""),
                ("answer", "glockenspiel", 0.2, 0.5, 1, ""),
                ("drums", "block", 0.35, -0.5, 0, "..........x...x."),
            ),
        ),
        (
            AWAY,
            SOFT
            + band(
                ("tune", "clarinet", 0.36, -0.1, 0, ""), ("answer", "music box", 0.25, 0.5, 1, ""), ("drums", "clap", 0.3, 0.1, 0, "....x.......x...")
            ),
        ),
        (
            HOME,
            SOFT
            + band(
                ("tune", "whistle", 0.34, 0.15, 0, ""),
                ("tune", "toy piano", 0.28, -0.2, 0, ""),
                ("answer", "glockenspiel", 0.2, 0.5, 1, ""),
                ("drums", "clap", 0.3, 0.1, 0, "....x.......x..."),
            ),
        ),
        (
            REST,
            SOFT[:2]
            + band(
                ("tune", "music box", 0.5, 0.1, 0, ""),
                ("answer", "glockenspiel", 0.16, 0.5, 1, ""),
                ("drums", "shaker", 0.4, 0.4, 0, "x.x.X.x.x.x.X.x."),
            ),
        ),
    ],
    swing=0.6,
)

# ---- the match: a chase on tiptoe that keeps turning into a parade
CHASE = Section(
    "Dm Dm Gm A7 Dm Bb Gm,A7 Dm",
    "d5 - d5 e5 f5 e5 d5 a4 | d5 - a5:2 g#5 a5 f5:2 | g5 - g5 a5 bb5 a5 g5 d5 | e5 g5 c#5:2 e5 c#5 a4:2 |"
    "d5 - d5 e5 f5 e5 d5 a4 | d5 - bb5:2 a5 g5 f5:2 | g5 bb5 a5 g5 e5 g5 c#5 e5 | d5:2 - a5 d6:2 -:2",
    "-:8 | -:6 a5 a5 | -:8 | -:6 g5 g5 | -:8 | -:6 d5 d5 | -:8 | -:8",
)
PARADE = Section(
    "F C Bb F Gm Dm Eb A7",
    "c5 f5 a5:2 g5 f5 a5:2 | g5 e5 c5:2 e5 g5 c6:2 | d6:2 c6 bb5 f5:2 bb5:2 | a5:3 g5 f5:4 |"
    "bb5 a5 g5 a5 bb5:2 d6:2 | a5 g5 f5 g5 a5:2 d5:2 | g5:2 eb5 g5 bb5:2 g5:2 | a5 - a5 - c#6 - e6:2",
    "a4:4 c5:4 | g4:4 e5:4 | f5:4 d5:4 | c5:8 | d5:4 g5:4 | f5:4 a4:4 | bb4:4 eb5:4 | c#5:4 e5:4",
)
TIPTOE = Section(
    "Dm Dm Bb A7 Gm Dm Bb,A7 Dm",
    "d4 - a4 - f4 - a4 - | d4 e4 f4 g4 a4:2 -:2 | bb4 - f4 - d4 - f4 - | a4 g4 e4 c#4 e4:2 -:2 |"
    "g4 - bb4 - d5 - bb4 - | a4 g4 f4 e4 d4:2 -:2 | f4 g4 bb4 d5 c#5 e5 a4:2 | d5:2 -:6",
    "-:8 | -:4 a5 - a5 - | -:8 | -:4 e5 - e5 - | -:8 | -:4 d5 - d5 - | -:8 | -:2 a4 d5 f5 a5 d6:2",
)
RUN = band(
    ("bass", "tuba", 0.34, 0, 0, "1.5.1.5./1.5.1350"),
    ("bass", "pizzicato", 0.5, 0.1, 0, "1.5.1.5./1.5.1350"),
    ("chords", "ukulele", 0.2, -0.4, 0, ".x.X.x.X"),
    ("drums", "kick", 0.65, 0, 0, "X.......X.....x."),
    ("drums", "snare", 0.3, 0.1, 0, "....X.......X..x"),
    ("drums", "shaker", 0.45, 0.45, 0, "X.x.X.x.X.x.X.x."),
)
SNEAK = band(
    ("bass", "pizzicato", 0.7, 0.1, 0, "1...5.../1...5.3."),
    ("drums", "block", 0.35, -0.4, 0, "x...x.x.x...x..."),
    ("drums", "block low", 0.35, 0.4, 0, "..x.......x...x."),
    ("drums", "kick", 0.55, 0, 0, "X.......x......."),
)
MATCH = Song(
    138,
    [
        (CHASE, RUN + band(("tune", "marimba", 0.62, 0.15, 0, ""), ("answer", "glockenspiel", 0.16, 0.5, 0, ""))),
        (
            CHASE,
            RUN + band(("tune", "clarinet", 0.34, -0.15, 0, ""), ("tune", "marimba", 0.34, 0.2, 0, ""), ("answer", "glockenspiel", 0.16, 0.5, 0, "")),
        ),
        (
            PARADE,
            RUN
            + band(
                ("tune", "trumpet", 0.27, -0.1, 0, ""),
                ("answer", "melodica", 0.14, 0.4, 0, ""),
                ("drums", "tambourine", 0.3, 0.4, 0, "....x.......x..."),
            ),
        ),
        (TIPTOE, SNEAK + band(("tune", "clarinet", 0.42, -0.1, 0, ""), ("answer", "marimba", 0.36, 0.4, 0, ""))),
        (
            CHASE,
            RUN + band(("tune", "whistle", 0.27, 0.1, 0, ""), ("tune", "marimba", 0.42, -0.2, 0, ""), ("answer", "glockenspiel", 0.16, 0.5, 0, "")),
        ),
        (
            PARADE,
            RUN
            + band(
                ("tune", "trumpet", 0.25, -0.1, 0, ""),
                ("tune", "glockenspiel", 0.12, 0.3, 0, ""),
                ("answer", "melodica", 0.14, 0.4, 0, ""),
                ("drums", "tambourine", 0.3, 0.4, 0, "x.x.X.x.x.x.X.x."),
            ),
        ),
    ],
)

# ---- after a win: the parade comes home
FANFARE = Section(
    "C F C G C F Dm,G C",
    "c5 c5 c5 e5 g5:2 e5:2 | a5:3 g5 f5:2 a5:2 | g5 g5 g5 e5 c6:2 g5:2 | b5:3 a5 g5:4 |"
    "c5 c5 c5 e5 g5:2 e5:2 | a5:2 c6:2 a5 g5 f5:2 | d5 f5 a5:2 g5 b5 d6:2 | c6:2 g5 e5 c5:2 -:2",
    "e4 e4 e4 g4 c5:2 c5:2 | c5:4 a4:4 | e5:4 e5:4 | d5:4 b4:4 | e4 e4 e4 g4 c5:2 c5:2 | f5:4 c5:4 | a4:4 b4:4 | e5:4 e4:2 -:2",
)
PARTY = band(
    ("bass", "tuba", 0.38, 0, 0, "1.5.1.5./1.5.1.3."),
    ("chords", "ukulele", 0.22, -0.4, 0, ".X.X.X.X"),
    ("drums", "kick", 0.65, 0, 0, "X.......X......."),
    ("drums", "snare", 0.3, 0.1, 0, "....X..x....X.xx"),
    ("drums", "tambourine", 0.32, 0.4, 0, "x.x.X.x.x.x.X.x."),
)
VICTORY = Song(
    126,
    [
        (FANFARE, PARTY + band(("tune", "trumpet", 0.29, -0.15, 0, ""), ("answer", "trumpet", 0.18, 0.3, 0, ""))),
        (
            FANFARE,
            PARTY
            + band(
                ("tune", "whistle", 0.25, 0.2, 1, ""),
                ("tune", "toy piano", 0.3, -0.2, 0, ""),
                ("answer", "melodica", 0.16, 0.3, 0, ""),
                ("drums", "clap", 0.3, 0, 0, "....X.......X..."),
            ),
        ),
    ],
    swing=0.55,
)

# ---- after a loss: the spring has run down, but it winks
SHRUG = Section(
    "C Am Dm G7 Em Am Dm,G7 C",
    "e5:3 d5 c5:4 | c5:3 b4 a4:4 | d5:2 f5:2 a5:2 f5:2 | e5:2 d5:6 | g5:3 e5 b4:4 | c5:3 b4 a4:4 | d5 f5 e5 d5 b4 d5 g4:2 | c5:4 -:2 g4 c5",
)
DEFEAT = Song(
    88,
    [
        (
            SHRUG,
            band(
                ("tune", "melodica", 0.26, 0, 0, ""),
                ("tune", "music box", 0.25, 0.3, 0, ""),
                ("bass", "tuba", 0.34, 0, 0, "1...5..."),
                ("chords", "ukulele", 0.22, -0.4, 0, "..X...x."),
                ("drums", "block low", 0.25, 0.3, 0, "....x.......x..."),
            ),
        )
    ],
    swing=0.62,
)

SONGS = {"Music/lobby": LOBBY, "Music/match": MATCH, "Music/victory": VICTORY, "Music/defeat": DEFEAT}
