#!/usr/bin/env python3
"""Draws the sheets of paper that the picture is painted on.

    tools/draw_paper.py       writes data/art/paper.png and data/art/paper.json

White leaves the picture as it is; the sheets are hardly darker, as they change several times a second.
"""
import math
import random

from draw_girl import write_sheet

SHEETS, WIDTH, HEIGHT = 2, 640, 360
DARKEST = 14               # steps of 255 that a fibre takes from the white


def mottling(dice, cell):
    """Soft noise with spots of about that many pixels."""
    columns, rows = WIDTH // cell + 2, HEIGHT // cell + 2
    values = [[dice.random() for _ in range(columns)] for _ in range(rows)]
    smooth = [(i, (t := f / cell) * t * (3 - 2 * t)) for i in range(columns) for f in range(cell)]

    def at(x, y):
        (i, u), (j, v) = smooth[x], smooth[y]
        top, bottom = values[j], values[j + 1]
        return (top[i] * (1 - u) + top[i + 1] * u) * (1 - v) + (bottom[i] * (1 - u) + bottom[i + 1] * u) * v
    return at


def sheet(dice):
    coarse, fine = mottling(dice, 40), mottling(dice, 4)
    shade = [[3 * coarse(x, y) + 5 * fine(x, y) for x in range(WIDTH)] for y in range(HEIGHT)]
    for _ in range(260):   # fibres
        x, y, angle = dice.uniform(0, WIDTH), dice.uniform(0, HEIGHT), dice.uniform(0, math.tau)
        bend, strength = dice.uniform(-0.06, 0.06), dice.uniform(2, 6)
        for _ in range(dice.randrange(12, 40)):
            if 0 <= x < WIDTH and 0 <= y < HEIGHT:
                shade[int(y)][int(x)] += strength
            x, y, angle = x + math.cos(angle), y + math.sin(angle), angle + bend
    return shade


def painted(dice):
    greys = ([255 - min(DARKEST, int(s / 2) * 2) for s in line] for line in sheet(dice))   # few shades: a small file
    return [b"".join(bytes((g, g, g, 255)) for g in line) for line in greys]


if __name__ == "__main__":
    dice = random.Random(1)
    write_sheet("data/art/paper", {f"sheet_{i}": painted(dice) for i in range(SHEETS)})
