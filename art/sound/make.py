"""Makes the sounds whose names begin with one of the words given; all without words."""
import sys
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

import level
from effects import SOUNDS
from music import SONGS

FOLDER = Path(__file__).resolve().parents[2] / "content/Bundles/Sound"


def make(name):
    level.write(name, SONGS[name].render() if name in SONGS else SOUNDS[name](), FOLDER)


if __name__ == "__main__":
    wanted = tuple(sys.argv[1:]) or ("",)
    with ProcessPoolExecutor(4) as workers:
        for _ in workers.map(make, [name for name in (*SONGS, *SOUNDS) if name.startswith(wanted)]):
            pass
