"""Makes the sounds whose names begin with one of the words given, all without words, and the table of their names."""
import shutil
import sys
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

import fight, ground, interface, modes, tricks, voices, weapons  # noqa: each fills SOUNDS
import level
from layers import SOUNDS
from orchestra import render
from synth import RATE, random
from tunes import TUNES

HEAD = """# The sounds of the game

Written by art/sound/make. Give a sound's name as it stands here, `<AudioSource clip="Hit/heavy"/>`: of several variants another one is heard
each time, and of rising ones the next higher if it follows within a second. What goes round wants `loop="true"`. Levels are set so that the
volume can stay 1. `Music/` has lobby, match, victory and defeat."""
FOLDER = Path(__file__).resolve().parents[2] / "content/Bundles/Sound"


def make(name):
    if name in TUNES:
        return level.write(name, render(**TUNES[name]), FOLDER / f"{name}.ogg", loops=True)
    sound = SOUNDS[name]
    shutil.rmtree(FOLDER / name, ignore_errors=True)
    for file, i in sound.files(name).items():
        level.write(name, sound.recipe(i, random(f"{name}{i}")), FOLDER / f"{file}.ogg", sound.loops)


def seconds(file):
    """An Ogg file says in its last page how many samples it has."""
    data = (FOLDER / f"{file}.ogg").read_bytes()
    return int.from_bytes(data[data.rindex(b"OggS") + 6 :][:8], "little") / RATE


def write_table():
    lines = [HEAD]
    for module in (fight, weapons, tricks, ground, modes, interface, voices):
        lines += [f"\n## {module.__doc__.strip('.')}\n", "| Sound | | Seconds | For |", "|---|---|---|---|"]
        for name, sound in SOUNDS.items():
            if sound.recipe.__module__ != module.__name__ or not sound.use:
                continue
            files = [*sound.files(name)]
            kind = "goes round" if sound.loops else f"{len(files)}, rising" if sound.ups else len(files) if len(files) > 1 else ""
            lines.append(f"| `{name}` | {kind} | {max(map(seconds, files)):.2f} | {sound.use} |")
    (FOLDER / "README.md").write_text("\n".join(lines) + "\n")


if __name__ == "__main__":
    wanted = tuple(sys.argv[1:]) or ("",)
    with ProcessPoolExecutor(4) as workers:
        for _ in workers.map(make, [name for name in (*TUNES, *SOUNDS) if name.startswith(wanted)]):
            pass
    write_table()
