"""Makes models. Run: blender -b --factory-startup -P build.py -- OUT_FOLDER [beginning of a model's path ...]"""
import os, sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import banks, characters, effects, items, lobby, mappieces, monsters, places, props, rooms, skins, things, weapons
from toykit import MODELS, new_file

wanted = tuple(sys.argv[sys.argv.index("--") + 2 :]) or ("",)
for path, make in MODELS.items():
    if path.startswith(wanted):
        new_file()
        make()
