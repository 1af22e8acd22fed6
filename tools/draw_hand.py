#!/usr/bin/env python3
"""Draws the hand that shows what fingers do.

    tools/draw_hand.py       writes data/art/hand.png
"""
import math
import os

from draw_girl import ROOT, write_png

SIZE = 256
PAPER, INK, LINE = 246, 66, 2.6


def capsule(x, y, x0, y0, x1, y1, radius):
    dx, dy = x1 - x0, y1 - y0
    along = min(1, max(0, ((x - x0) * dx + (y - y0) * dy) / (dx * dx + dy * dy)))
    return math.hypot(x - x0 - along * dx, y - y0 - along * dy) - radius


def palm(x, y):
    dx, dy = abs(x - 12) - 20, abs(y + 42) - 22
    return math.hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - 26


# From the back to the front, each with how far up its outline ends inside the hand.
PARTS = [lambda x, y: capsule(x, y, -34, -52, -56, -14, 11),
         palm,
         lambda x, y: capsule(x, y, 46, -26, 46, -4, 11.5),
         lambda x, y: capsule(x, y, 24, -22, 24, 6, 12),
         lambda x, y: capsule(x, y, 1, -20, 1, 10, 12),
         lambda x, y: capsule(x, y, -22, -34, -22, 84, 12.5)]
TILT = math.radians(10)


def pixel(x, y):
    x, y = x * math.cos(TILT) - y * math.sin(TILT), x * math.sin(TILT) + y * math.cos(TILT)
    grey = alpha = 0.0
    for part in PARTS:
        distance = part(x, y)
        cover = min(1, max(0, 0.5 - distance))
        line = min(1, max(0, LINE / 2 + 0.5 - abs(distance + LINE / 2)))
        if part is not palm and y < -20 and palm(x, y) < -6:
            line *= max(0, 1 - (-20 - y) / 8)
        grey = grey * (1 - cover) + (PAPER + (INK - PAPER) * line) * cover
        alpha = alpha + (1 - alpha) * cover
    return round(grey / alpha) if alpha else 0, round(255 * alpha * min(1, max(0, (y + 92) / 34)))


def main():
    rows = []
    for row in range(SIZE):
        line = bytearray()
        for column in range(SIZE):
            grey, alpha = pixel(column + 0.5 - SIZE / 2, SIZE / 2 - row - 0.5)
            line += bytes((grey, grey, min(255, grey + 4) if grey < 128 else grey, alpha))
        rows.append(bytes(line))
    write_png(os.path.join(ROOT, "data/art/hand.png"), SIZE, SIZE, rows)


if __name__ == "__main__":
    main()
