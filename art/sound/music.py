"""The tunes of the game as scores. Who plays them stands in tunes.py.

A tune is written in bars of eight eighths: `g4 c5:3 -:2` is an eighth, three eighths, and a rest of two.
Chords stand one a bar, or two with a comma. """
import re
from dataclasses import dataclass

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

# ---- after a win: the parade comes home
FANFARE = Section(
    "C F C G C F Dm,G C",
    "c5 c5 c5 e5 g5:2 e5:2 | a5:3 g5 f5:2 a5:2 | g5 g5 g5 e5 c6:2 g5:2 | b5:3 a5 g5:4 |"
    "c5 c5 c5 e5 g5:2 e5:2 | a5:2 c6:2 a5 g5 f5:2 | d5 f5 a5:2 g5 b5 d6:2 | c6:2 g5 e5 c5:2 -:2",
    "e4 e4 e4 g4 c5:2 c5:2 | c5:4 a4:4 | e5:4 e5:4 | d5:4 b4:4 | e4 e4 e4 g4 c5:2 c5:2 | f5:4 c5:4 | a4:4 b4:4 | e5:4 e4:2 -:2",
)

# ---- after a loss: the spring has run down, but it winks
SHRUG = Section(
    "C Am Dm G7 Em Am Dm,G7 C",
    "e5:3 d5 c5:4 | c5:3 b4 a4:4 | d5:2 f5:2 a5:2 f5:2 | e5:2 d5:6 | g5:3 e5 b4:4 | c5:3 b4 a4:4 | d5 f5 e5 d5 b4 d5 g4:2 | c5:4 -:2 g4 c5",
)
