"""The picture over what fills with colour: its left half covers the colour, its right half lets it through. Slid to the left, it fills."""
import sys
from PIL import Image

picture = Image.new("RGBA", (64, 4), "#FFF3DCE6")
picture.paste("#FFF3DC00", (32, 0, 64, 4))
picture.save(sys.argv[1])
