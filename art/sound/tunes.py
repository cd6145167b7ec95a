"""Who plays what in each tune. Levels are decibels against the one who leads; sections are eight bars, introductions four or two."""
from dataclasses import replace

from music import AWAY, CHASE, FANFARE, HOME, PARADE, REST, SHRUG, TIPTOE, Section
from orchestra import Player


def tune(instrument, level=0, side=0.0, octave=0):
    return Player("tune", instrument, level, side, octave)


def answer(instrument, level=-8, side=0.0, octave=0):
    return Player("answer", instrument, level, side, octave)


def drum(name, level, side, pattern):
    return Player("drums", name, level, side, 0, pattern)


# ---- the lobby: a lazy afternoon in the toy room. Ukulele and bass carry it, a new toy leads in each verse.
STRUM = Player("chords", "ukulele", -8, -0.35, 0, "D.du.udu/D.du.ud.")
PICK = Player("chords", "guitar", -7, -0.3, 0, "2.3.1.4./2.3.1.43")
WALK = Player("bass", "bass", -5, 0.05, 0, "1...5.../1...5.3./1...5.../1...8.5.")
HUSH = [drum("soft kick", -13, 0, "X.......x......."), drum("shaker", -19, 0.4, "x.-.X.-.x.-.X.-.")]
CLAPS = [drum("clap", -15, 0.1, "....x.......x..."), drum("tambourine", -20, 0.45, "-.-.x.-.-.-.x.-.")]
DOOR = Section("C Am F G", "-:8 | -:8 | -:8 | -:4 'd5 e5 g5 b5")
KNOCK = drum("block", -13, -0.5, "................/................/..........x.x.x./x...x...x.x.x...")
LOBBY = dict(
    tempo=104,
    swing=0.61,
    score=[
        (DOOR, [replace(STRUM, level=-3), tune("celesta", 0, 0.1), KNOCK]),
        (HOME, [STRUM, WALK, *HUSH, tune("celesta", 0, 0.1), answer("glockenspiel", -11, 0.5)]),
        (HOME, [STRUM, WALK, *HUSH, tune("clarinet", 0, -0.1), answer("marimba", -6, 0.5), drum("block", -19, -0.5, "..........x...x.")]),
        (AWAY, [PICK, WALK, *HUSH, tune("vibraphone", 0, 0.15), answer("clarinet", -8, -0.4, -1), CLAPS[0]]),
        (HOME, [STRUM, WALK, *HUSH, *CLAPS, tune("ocarina", -2, 0.15), tune("marimba", -3, -0.2), answer("glockenspiel", -11, 0.5)]),
        (REST, [PICK, WALK, HUSH[1], tune("music box", 0, 0.1), answer("celesta", -9, 0.5)]),
    ],
)

# ---- the match: a chase on tiptoe that keeps turning into a parade
GO = Section("Dm A7", "-:8 | -:4 a4 'c#5 e5 g5")
RUN = [
    Player("bass", "tuba", -7, 0.05, 0, "1...5.../1...5.30"),
    Player("bass", "low pizzicato", -8, 0.1, 0, "1.5.1.5./1.5.1350"),
    Player("chords", "ukulele", -11, -0.4, 0, "..D...D./..D...Du"),
    drum("kick", -11, 0, "X.......X.....x."),
    drum("brush", -13, 0.1, "....X..-....X.-x/....X..-....X-xx"),
    drum("shaker", -19, 0.45, "x.-.x.-.x.-.x.-."),
]
SNEAK = [
    Player("bass", "low pizzicato", -4, 0.1, 0, "1...5.../1...5.3."),
    drum("block", -14, -0.4, "x...x.x...x.x..."),
    drum("low block", -14, 0.4, "..x.......x...x."),
    drum("soft kick", -12, 0, "X.......x......."),
]
BRASS = [tune("trumpet", -3, -0.1), tune("marimba", -2, 0.15), answer("trombone", -8, 0.35, -1)]
ROLL = drum("brush", -9, 0.1, "................/........x-x-X-XX")
MATCH = dict(
    tempo=138,
    score=[
        (GO, [replace(SNEAK[0], level=0), replace(SNEAK[1], level=-9), tune("marimba", 0, 0.15), ROLL]),
        (CHASE, [*RUN, tune("marimba", 0, 0.15), answer("xylophone", -10, 0.5)]),
        (CHASE, [*RUN, tune("clarinet", 0, -0.15), tune("marimba", -7, 0.25), answer("xylophone", -10, 0.5)]),
        (PARADE, [*RUN, *BRASS, drum("tambourine", -18, 0.4, "....x.......x...")]),
        (TIPTOE, [*SNEAK, tune("bassoon", 0, -0.1), answer("pizzicato", -5, 0.4)]),
        (CHASE, [*RUN, tune("marimba", -1, -0.2), tune("piccolo", -6, 0.1), answer("xylophone", -10, 0.5)]),
        (PARADE, [*RUN, *BRASS, tune("glockenspiel", -13, 0.3), drum("tambourine", -17, 0.4, "x.-.X.-.x.-.X.-.")]),
    ],
)

# ---- after a win: the parade comes home
PARTY = [
    Player("bass", "tuba", -6, 0, 0, "1...5.../1...5.3."),
    Player("chords", "ukulele", -10, -0.4, 0, "..D...D./..D...Du"),
    drum("kick", -10, 0, "X.......X......."),
    drum("snare", -13, 0.1, "....X.-x....X.xx"),
    drum("tambourine", -18, 0.4, "x.-.X.-.x.-.X.-."),
]
CRASH = drum("splash", -14, 0.3, "X..............." + "/................" * 7)
VICTORY = dict(
    tempo=126,
    swing=0.55,
    score=[
        (FANFARE, [*PARTY, CRASH, tune("trumpet", -2, -0.15), tune("marimba", -3, 0.15), answer("trombone", -6, 0.3)]),
        (FANFARE, [*PARTY, CLAPS[0], tune("piccolo", -4, 0.2), tune("marimba", -1, -0.2), answer("clarinet", -6, 0.3)]),
    ],
)

# ---- after a loss: the spring has run down, but it winks
DEFEAT = dict(
    tempo=88,
    swing=0.62,
    score=[
        (
            SHRUG,
            [
                tune("bassoon", 0, -0.05, -1),
                tune("music box", -5, 0.3, 1),
                Player("bass", "tuba", -6, 0, 0, "1...5..."),
                Player("chords", "ukulele", -9, -0.4, 0, "..D...du"),
                drum("low block", -18, 0.3, "....x.......x.../....x.......x.x."),
            ],
        )
    ],
)
TUNES = {"Music/lobby": LOBBY, "Music/match": MATCH, "Music/victory": VICTORY, "Music/defeat": DEFEAT}
