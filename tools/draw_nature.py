#!/usr/bin/env python3
"""Draws the small things of the levels: grass, flowers, reeds, a leaf, a bird in flight, what she may find.

    tools/draw_nature.py      writes data/art/nature.png, data/art/nature.json and data/art/sea.png

They are almost white, so that each level gives them its own colour.
"""
import math
import os
import random

from draw_girl import ROOT, TILE, drawn, write_png, write_sheet

PIXELS_PER_UNIT = 144
ROOTS = 0.06               # height of the soil line in a picture
LIGHT, SHADE = (255, 255, 255), (206, 212, 212)


def blade(p, foot, height, lean, width, color):
    """A blade that bends over the more the higher it gets."""
    points = [(foot + lean * t * t, ROOTS - 0.03 + height * t) for t in (0, 0.3, 0.55, 0.8, 1)]
    for i, (a, b) in enumerate(zip(points, points[1:])):
        p.limb(a, b, width * (1 - i / 4), width * (1 - (i + 1) / 4), color)
    return points[-1]


def grass(seed, count, height):
    def draw(p):
        rng = random.Random(seed)
        for i in range(count):
            x = 0.5 + 0.62 * ((i + 0.5) / count - 0.5) + rng.uniform(-0.02, 0.02)
            middle = 1 - abs(x - 0.5) * 1.6
            blade(p, x, height * middle * rng.uniform(0.6, 1), (x - 0.5) * 0.5 + rng.uniform(-0.08, 0.1), 0.014,
                  LIGHT if i % 3 else SHADE)
    return draw


def flowers(p):
    rng = random.Random(5)
    for i in range(5):
        x = 0.25 + 0.12 * i
        top = blade(p, x, rng.uniform(0.3, 0.6), rng.uniform(-0.06, 0.08), 0.008, SHADE)
        p.limb(top, top, 0.028, 0.028, LIGHT)


def reeds(p):
    rng = random.Random(8)
    for i in range(6):
        top = blade(p, 0.28 + 0.085 * i, rng.uniform(0.55, 0.85), rng.uniform(-0.05, 0.07), 0.009, SHADE)
        if i % 2:
            p.limb((top[0] - 0.004, top[1] - 0.1), top, 0.018, 0.014, LIGHT)


def leaf(p):
    edge = [(0.15 + 0.7 * i / 8, 0.17 * math.sin(math.pi * i / 8)) for i in range(9)]
    p.polygon([(x, 0.5 - y) for x, y in edge] + [(x, 0.5 + y) for x, y in edge[-2:0:-1]], 0.01, LIGHT)
    p.limb((0.08, 0.5), (0.75, 0.5), 0.014, 0.006, SHADE)


def bird(phase):
    def draw(p):
        lift = math.cos(phase * 2 * math.pi)
        for side in (-1, 1):
            joint = (0.5 + side * 0.17, 0.5 + 0.13 * lift)
            tip = (0.5 + side * 0.4, 0.5 + 0.13 * lift + 0.12 * math.cos((phase - 0.15) * 2 * math.pi) - 0.03)
            p.limb((0.5, 0.5), joint, 0.03, 0.026, LIGHT)
            p.limb(joint, tip, 0.026, 0.004, LIGHT)
        p.limb((0.47, 0.5), (0.56, 0.49), 0.034, 0.02, LIGHT)
    return draw


def memory(found):
    """What she may find: a pearl between petals. Once it is taken they hang open."""
    def draw(p):
        near, far = ((150, 152, 160), (122, 124, 136)) if found else (LIGHT, SHADE)
        p.limb((0.5, 0.02), (0.5, 0.2), 0.022, 0.018, far)
        for side in (-1, 1):
            way = ((0.09, 0.25), (0.2, 0.27), (0.28, 0.16)) if found else ((0.1, 0.25), (0.125, 0.38), (0.04, 0.52))
            points = [(0.5, 0.2)] + [(0.5 + side * x, y) for x, y in way]
            for i, (a, b) in enumerate(zip(points, points[1:])):
                p.limb(a, b, 0.05 - 0.013 * i, 0.037 - 0.013 * i, near if side > 0 else far)
        if not found:
            p.limb((0.5, 0.33), (0.5, 0.33), 0.075, 0.075, LIGHT)
    return draw


def plate(p):
    p.pixels = [(*LIGHT, 1.0)] * (TILE * TILE)


def glow(p):
    for i in range(TILE * TILE):
        x, y = (i % TILE + 0.5) / TILE * 2 - 1, (i // TILE + 0.5) / TILE * 2 - 1
        p.pixels[i] = (*LIGHT, max(0.0, 1 - math.hypot(x, y)) ** 2)


SPRITES = dict(grass_0=grass(1, 9, 0.5), grass_1=grass(2, 7, 0.42), grass_2=grass(3, 12, 0.72), flowers=flowers, reeds=reeds,
               leaf=leaf, glow=glow,
               **{f"bird_{i}": bird(i / 6) for i in range(6)}, memory=memory(False), memory_found=memory(True), plate=plate)
IN_THE_AIR = {"leaf", "glow", "plate"} | {f"bird_{i}" for i in range(6)}


def sea():
    """Waves that go on at the other end; they lie closer together towards the horizon."""
    rng, width, height = random.Random(3), 256, 64
    rows = [[0.0] * width for _ in range(height)]
    for y in range(2, height):
        depth = y / height
        for _ in range(round(9 - 6 * depth)):
            start, length = rng.randrange(width), round((14 + 50 * depth) * rng.uniform(0.5, 1))
            for i in range(length if y % round(1 + 4 * depth) == 0 else 0):
                rows[y][(start + i) % width] = math.sin(math.pi * (i + 0.5) / length)
    color = lambda wave: [round(v + (255 - v) * wave * 0.7) for v in (206, 220, 222)] + [255]
    write_png(os.path.join(ROOT, "data/art/sea.png"), width, height, [bytes(v for wave in row for v in color(wave)) for row in rows])


def main():
    sea()
    write_sheet("data/art/nature", drawn(SPRITES), PIXELS_PER_UNIT,
                {name: [0.5, ROOTS] for name in SPRITES if name not in IN_THE_AIR})


if __name__ == "__main__":
    main()
