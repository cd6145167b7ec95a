"""Draws the robot's faces into one image: faces.py OUT.png

Each expression is a cell. The robot's face shows the first one, and the game moves the texture to show another one. Eyes and mouth are
separate, because only the eyes close when the robot blinks. The cells have margins, so that a face can also move a little to look at
something.
"""
from math import cos, pi, sin

EXPRESSIONS = ("normal", "angry", "stun", "stare", "happy", "sleep", "talk", "wink")
COLUMNS, ROWS, WIDTH, HEIGHT = 4, 2, 256, 192
HALF = (112, 52)  # half the size of the visible face
EYES, MOUTH = 64, 128  # the rows of a cell at which the face is centred: one for the eyes, one for mouth and cheeks


def uv(x, z, middle):
    """Converts x, z from -1 to 1 over the robot's face. middle: EYES or MOUTH"""
    return (WIDTH / 2 + x * HALF[0]) / (COLUMNS * WIDTH), 1 - (middle - z * HALF[1]) / (ROWS * HEIGHT)


def picture():
    from PIL import Image, ImageDraw

    K = 4  # drawn larger, then scaled down
    cyan, white, berry, coral, lilac, sun = "#6FF2FF", "#FFF6E4", "#E23F74", "#FF6A55", "#C3A6F5", "#FFC531"

    def face(name):
        # A transparent background in the drawing colour keeps the edges clean.
        image = Image.new("RGBA", (WIDTH * K, HEIGHT * K), (111, 242, 255, 0))
        d = ImageDraw.Draw(image)
        middle = EYES
        at = lambda x, y: ((WIDTH / 2 + x) * K, (middle - y) * K)
        oval = lambda x, y, w, h, c: d.ellipse([*at(x - w, y + h), *at(x + w, y - h)], c)

        def line(points, width, c):
            points = [at(*p) for p in points]
            d.line(points, c, int(width * K), "curve")
            for x, y in points[:: len(points) - 1]:
                r = width * K / 2
                d.ellipse([x - r, y - r, x + r, y + r], c)

        arc = lambda x, y, w, h: [(x + w * cos(a), y + h * sin(a)) for a in (pi * i / 16 for i in range(17))]
        for s in (-1, 1):
            x, y = 56 * s, 8
            if name in ("normal", "talk") or name == "wink" and s < 0:
                oval(x, y, 26, 34, cyan)
                oval(x - 8, y + 13, 9, 11, white)
            elif name == "angry":
                oval(x, y - 4, 27, 31, coral)
                oval(x - 8, y + 1, 8, 9, white)
                lid = [
                    (x - 34, y + 40),
                    (x + 34, y + 40),
                    (x + 34, y + (24 if s > 0 else -2)),
                    (x - 34, y + (-2 if s > 0 else 24)),
                ]
                d.polygon([at(*p) for p in lid], (255, 106, 85, 0))
            elif name == "stun":
                line(
                    [(x + (3 + 1.5 * a) * cos(a * s), y + (3 + 1.5 * a) * sin(a * s)) for a in (i / 5 for i in range(84))],
                    7,
                    lilac,
                )
            elif name == "stare":
                oval(x, y, 33, 33, cyan)
                oval(x, y, 25, 25, (22, 48, 110, 255))
                oval(x, y, 13, 13, white)
            elif name in ("happy", "wink"):
                line(arc(x, y - 12, 24, 28), 11, cyan)
            elif name == "sleep":
                line([(px, 2 * y - 8 - py) for px, py in arc(x, y, 22, 10)], 8, cyan)
        middle = MOUTH
        if name in ("normal", "happy", "talk", "wink"):
            for s in (-1, 1):
                oval(94 * s, -34, 13, 7, berry)
        below = lambda w, h, y=-30: [(x, 2 * y - z) for x, z in arc(0, y, w, h)]
        if name in ("normal", "wink"):
            line(below(18, 10), 7, cyan)
        elif name == "angry":
            line(arc(0, -44, 17, 11), 7, coral)
        elif name == "stun":
            line([(-24 + i, -38 + 5 * sin(i / 2.6)) for i in range(49)], 6, lilac)
        elif name == "stare":
            oval(0, -38, 7, 7, cyan)
        elif name == "happy":
            d.polygon([at(*p) for p in below(24, 22, -24)], cyan)
            oval(0, -41, 9, 5, coral)
        elif name == "sleep":
            oval(0, -36, 6, 5, cyan)
        elif name == "talk":
            oval(0, -37, 13, 11, cyan)
            oval(0, -41, 7, 5, coral)
        return image.resize((WIDTH, HEIGHT), Image.LANCZOS)

    sheet = Image.new("RGBA", (COLUMNS * WIDTH, ROWS * HEIGHT), (111, 242, 255, 0))
    for i, name in enumerate(EXPRESSIONS):
        sheet.paste(face(name), (i % COLUMNS * WIDTH, i // COLUMNS * HEIGHT))
    return sheet


if __name__ == "__main__":
    import os, sys

    os.makedirs(os.path.dirname(sys.argv[1]), exist_ok=True)
    picture().save(sys.argv[1], optimize=True)
