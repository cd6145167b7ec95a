"""Draws the overlays for the robot's screen: a shade behind letters at the bottom, and a dot. Usage: screen.py FOLDER"""
import sys

from PIL import Image, ImageDraw

folder = sys.argv[1]

dot = Image.new("RGBA", (256, 256), (255, 255, 255, 0))
ImageDraw.Draw(dot).ellipse((0, 0, 255, 255), fill="white")
dot.resize((64, 64), Image.LANCZOS).save(f"{folder}/dot.png")

# The screen is 1.04 wide, with corners of 0.12.
width, height, corner = 416, 140, 48
shape = Image.new("L", (width * 2, height * 4), 0)
ImageDraw.Draw(shape).rounded_rectangle((0, 0, width * 2 - 1, height * 4 - 1), radius=corner * 2, fill=255)
shape = shape.crop((0, height * 2, width * 2, height * 4)).resize((width, height), Image.LANCZOS)
rise = Image.new("L", (1, height))
rise.putdata([int(255 * (t * t * (3 - 2 * t)) ** 0.7) for t in (y / (height - 1) for y in range(height))])
shade = Image.new("RGBA", (width, height), "white")
shade.putalpha(Image.composite(rise.resize((width, height)), Image.new("L", (width, height)), shape))
shade.save(f"{folder}/shade.png")
