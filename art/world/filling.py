"""Draws the texture for indicators that fill with colour.

Its left half covers the colour, and its right half shows it. Sliding the texture to the left fills the indicator.
"""
import sys
from PIL import Image

picture = Image.new("RGBA", (64, 4), "#FFF3DCE6")
picture.paste("#FFF3DC00", (32, 0, 64, 4))
picture.save(sys.argv[1])
