"""Draws a contact sheet of the interface's pictures for each folder (or the given ones), on the backgrounds where they are used."""
import sys

from PIL import Image, ImageDraw, ImageFont

from camera import IMAGES, TOP

CELL, COLUMNS = 136, 10


def sheet(folder):
    files = sorted(folder.glob("*.png"))
    rows = -(-len(files) // COLUMNS)
    page = Image.new("RGBA", (CELL * COLUMNS, rows * (CELL + 16)), "#FFF6E3")
    draw = ImageDraw.Draw(page)
    font = ImageFont.truetype(str(TOP / "content/Bundles/Font/text-latin.ttf"), 13)
    for i, path in enumerate(files):
        x, y = i % COLUMNS * CELL, i // COLUMNS * (CELL + 16)
        draw.rectangle((x, y, x + CELL - 1, y + CELL - 1), ("#2B9DF4", "#8B5CF6", "#5B4E8C")[(i + i // COLUMNS) % 3])
        picture = Image.open(path).convert("RGBA")
        picture.thumbnail((CELL - 8, CELL - 8), Image.LANCZOS)
        page.alpha_composite(picture, (x + (CELL - picture.width) // 2, y + (CELL - picture.height) // 2))
        draw.text((x + 4, y + CELL - 1), path.stem, "#2A2050", font)
    out = TOP / "out/sheets" / f"ui-{folder.name}.png"
    out.parent.mkdir(parents=True, exist_ok=True)
    page.convert("RGB").save(out)
    print(out)


if __name__ == "__main__":
    for folder in sorted(p for p in IMAGES.iterdir() if p.is_dir() and p.name in (sys.argv[1:] or [p.name])):
        sheet(folder)
