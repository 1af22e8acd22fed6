#!/usr/bin/env python3
"""Draws what the menus are made of: a small planet with its orbit and pointer, cards, dots and arrows.

    tools/draw_menus.py       writes data/art/menus.png and data/art/menus.json

All shapes are light on nothing, so that the menus choose their colour.
"""
import math
import random

from draw_girl import write_sheet

CELL = 192


def mottling(seed):
    dice = random.Random(seed)
    waves = [(dice.uniform(0.006, 0.03), dice.uniform(0, math.tau), dice.uniform(0, math.tau)) for _ in range(9)]
    return lambda x, y: sum(math.sin((x * math.cos(a) + y * math.sin(a)) * f * math.tau + p) for f, a, p in waves) / 9


def edge(distance):
    """How much of a pixel lies inside a shape whose edge is that far away."""
    return min(1, max(0, 0.5 - distance))


def planet(x, y):
    r = math.hypot(x, y)
    light = 0.86 + 0.14 * wash(x, y) + 0.1 * (-x + y) / 70
    return edge(r - 62 - 1.5 * wash(x * 3, y * 3)), light


def orbit(x, y):
    r, angle = math.hypot(x, y), math.atan2(y, x)
    ring = edge(abs(r - 82) - 0.8) * (0.55 + 0.35 * math.sin(angle * 3))
    moons = max(edge(math.hypot(x - 82 * math.cos(a), y - 82 * math.sin(a)) - s) for a, s in ((0.4, 5), (2.7, 3.4), (4.4, 4.2)))
    return max(ring, moons), 1


def pointer(x, y):
    """A drop at the right, pointing outward."""
    along = (x - 70) / 22
    width = 9 * math.sqrt(max(0, along)) * max(0, 1 - along) * 2
    return (edge(abs(y) - width) if 0 <= along <= 1 else 0), 1


def card(x, y):
    """Three by three parts that stretch: a sheet with torn edges on its soft shadow."""
    half, corner = 80, 14

    def box(px, py, size):
        dx, dy = abs(px) - size + corner, abs(py) - size + corner
        return math.hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - corner
    sheet = edge(box(x, y, half) + 0.8 * wash(x * 4, y * 4))
    shadow = 0.22 * max(0, 1 - max(0, box(x, y + 4, half)) / 12)
    alpha = sheet + shadow * (1 - sheet)
    return alpha, sheet / alpha if alpha else 0


def dot(x, y):
    return edge(math.hypot(x, y) - 70 - 3 * wash(x * 2, y * 2)), 1


def arrow(x, y):
    """A brush stroke that points right."""
    along = min(1, max(0, abs(y) / 62))
    return edge(abs(x - 26 + 58 * along) - (9 - 4 * along)) * (1 if abs(y) < 62 else edge(abs(y) - 62)), 1


wash = mottling(4)
SHAPES = [planet, orbit, pointer, card, dot, arrow]


def painted(shape):
    rows = []
    for y in range(CELL):
        row = bytearray()
        for x in range(CELL):
            alpha, light = shape(x + 0.5 - CELL / 2, CELL / 2 - y - 0.5)
            grey = max(0, min(255, round(255 * light)))
            row += bytes((grey, grey, grey, round(255 * min(1, alpha))))
        rows.append(bytes(row))
    return rows


if __name__ == "__main__":
    write_sheet("data/art/menus", {shape.__name__: painted(shape) for shape in SHAPES})
