"""Records the tracks of vehicles on maps, which are given as corners and a radius. Run: tracks.py OUT_FOLDER"""
import sys
from math import atan2, cos, degrees, dist, pi, sin

STEP = 0.1  # cells between two lines of the file


def drive(corners, radius):
    """Drives along all corners and back to the start, which is the middle of the first side. Returns x, z, yaw."""
    n = len(corners)
    middle = lambda i: tuple((a + b) / 2 for a, b in zip(corners[i % n], corners[(i + 1) % n]))
    heading = lambda a, b: atan2(b[0] - a[0], b[1] - a[1])
    pieces, yaw = [], heading(corners[0], corners[1])
    start = at = middle(0)
    for i in range(n):
        corner, after = corners[(i + 1) % n], corners[(i + 2) % n]
        turn = (heading(corner, after) - yaw + pi) % (2 * pi) - pi
        cut = radius * abs(sin(turn / 2) / cos(turn / 2))
        bend = tuple(c - cut * d for c, d in zip(corner, (sin(yaw), cos(yaw))))
        pieces += [(at, yaw, dist(at, bend), 0), (bend, yaw, radius * abs(turn), turn)]
        yaw += turn
        at = tuple(c + cut * d for c, d in zip(corner, (sin(yaw), cos(yaw))))
    pieces.append((at, yaw, dist(at, start), 0))
    length = sum(piece[2] for piece in pieces)
    lines = round(length / STEP)
    for line in range(lines + 1):
        way = line * length / lines
        for at, yaw, long, turn in pieces:
            if way <= long + 1e-9:
                break
            way -= long
        if turn:
            side = 1 if turn > 0 else -1
            now = yaw + turn * way / long
            yield at[0] + side * radius * (cos(yaw) - cos(now)), at[1] + side * radius * (sin(now) - sin(yaw)), degrees(now)
        else:
            yield at[0] + way * sin(yaw), at[1] + way * cos(yaw), degrees(yaw)


TRACKS = {
    "rails": drive([(-7, 4), (7, 4), (7, -4), (-7, -4)], 1.2),  # around the box of Tidy-Up Time
}

for name, places in TRACKS.items():
    with open(f"{sys.argv[1]}/{name}.txt", "w") as file:
        file.write("\n".join(f"{x:.4g},0,{z:.4g},0,{yaw:.4g},0,1,1,1" for x, z, yaw in places) + "\n")
