#!/usr/bin/env python3
"""Draws the small creatures: fish, butterflies, birds of a flock, insects, stars.

    tools/draw_creatures.py   writes data/art/creatures.png and data/art/creatures.json

All look to the right. Those that turn with their flight are drawn from above, so that they are never upside down. They
are almost white, so that each level gives them its own colour.
"""
import math

from draw_girl import TILE, drawn, write_sheet

PIXELS_PER_UNIT = 240
LIGHT, SHADE, DARK = (255, 255, 255), (214, 220, 224), (120, 128, 140)


def wave(t):
    return math.sin(t * 2 * math.pi)


def fish(phase, bend=0.0):
    """Its back is a wave that grows towards the tail."""
    def draw(p):
        def spine(s):                              # 0 at the nose, 1 at the tail
            x = 0.9 - 0.72 * s
            return x, 0.5 + 0.055 * s * s * wave(phase - 0.5 * s) + bend * (s - 0.35) ** 2

        width = lambda s: 0.085 * math.sin(math.pi * min(1, s * 0.9 + 0.1)) ** 0.7 * (1 - 0.55 * s) + 0.008
        for side in (-1, 1):                       # fins
            x, y = spine(0.36)
            p.polygon([(x, y + side * 0.05), (x - 0.13, y + side * 0.155), (x - 0.1, y + side * 0.04)][::side], 0.006, SHADE)
        tail, root = spine(1.0), spine(0.86)
        slope = tail[1] - root[1]
        for side in (-1, 1):
            tip = (tail[0] - 0.1, tail[1] + slope + side * 0.075)
            p.polygon([root, tip, (tail[0] - 0.03, tail[1] + slope * 0.5)][::side], 0.007, SHADE)
        steps = 14
        for i in range(steps):
            a, b = i / steps, (i + 1) / steps
            p.limb(spine(a), spine(b), width(a), width(b), LIGHT)
        for i in range(4):
            a = 0.3 + 0.13 * i
            p.limb(spine(a), spine(a + 0.06), 0.014, 0.006, SHADE)
        x, y = spine(0.1)
        for side in (-1, 1):
            p.limb((x, y + side * 0.04), (x, y + side * 0.04), 0.011, 0.011, DARK)
    return draw


def butterfly(lift):
    """From the side; wings from straight up (1) to far down (-1)."""
    def draw(p):
        up = math.sin(lift * math.pi / 2)
        full = 0.4 + 0.6 * abs(up)                 # seen edge on they are thin

        def wings(shift, color):
            root = (0.5 + shift * 0.2, 0.5)
            for out, reach, tip in ((0.11, 0.27, 0.085), (-0.13, 0.18, 0.066)):
                end = (0.5 + shift + out, 0.5 + up * reach)
                p.limb(root, end, 0.016, tip * full, color)
        wings(0.06, SHADE)
        p.limb((0.42, 0.47), (0.57, 0.52), 0.01, 0.015, DARK)
        p.limb((0.57, 0.52), (0.65, 0.58), 0.004, 0.003, DARK)
        wings(-0.01, LIGHT)
    return draw


def bird(phase):
    """From below, so that it can fly any way."""
    def draw(p):
        beat = 0.5 + 0.5 * wave(phase)             # wings spread wide, or swept in
        for side in (-1, 1):
            joint = (0.56, 0.5 + side * (0.12 + 0.05 * beat))
            tip = (0.42 - 0.1 * (1 - beat), 0.5 + side * (0.24 + 0.17 * beat))
            p.limb((0.57, 0.5 + side * 0.02), joint, 0.045, 0.034, SHADE)
            p.limb(joint, tip, 0.034, 0.004, SHADE)
            p.limb((0.36, 0.5), (0.22, 0.5 + side * 0.05), 0.02, 0.004, LIGHT)
        p.limb((0.7, 0.5), (0.34, 0.5), 0.04, 0.018, LIGHT)
        p.limb((0.72, 0.5), (0.79, 0.5), 0.03, 0.004, LIGHT)
    return draw


def insect(phase):
    def draw(p):
        spread = 0.16 + 0.1 * wave(phase)
        for side in (-1, 1):
            p.limb((0.52, 0.5), (0.36, 0.5 + side * (0.1 + spread)), 0.02, 0.05, SHADE)
        p.limb((0.4, 0.5), (0.56, 0.5), 0.045, 0.06, LIGHT)
        p.limb((0.64, 0.5), (0.64, 0.5), 0.05, 0.05, DARK)
    return draw


def glow(radius, power, ring=0.0):
    def draw(p):
        for i in range(TILE * TILE):
            x, y = (i % TILE + 0.5) / TILE * 2 - 1, (i // TILE + 0.5) / TILE * 2 - 1
            away = abs(math.hypot(x, y) - ring) / radius
            p.pixels[i] = (*LIGHT, max(0.0, 1 - away) ** power)
    return draw


def star(arms, size):
    def draw(p):
        glow(0.6, 3)(p)
        for i in range(arms):
            a = 2 * math.pi * i / arms
            reach = size * (1 if i % 2 == 0 else 0.55)
            p.limb((0.5, 0.5), (0.5 + math.cos(a) * reach, 0.5 + math.sin(a) * reach), 0.035, 0.003, LIGHT)
    return draw


def dust(p):
    for x, y, r in ((0.3, 0.1, 0.08), (0.43, 0.16, 0.11), (0.58, 0.14, 0.1), (0.7, 0.09, 0.07)):
        p.limb((x, y), (x, y), r, r, SHADE)


SPRITES = dict(**{f"fish_{i}": fish(i / 8) for i in range(8)},
               **{f"fish_turn_{i}": fish(i / 8, bend) for i, bend in enumerate((0.9, 0.75, 0.5, 0.25))},
               **{f"butterfly_{i}": butterfly(lift) for i, lift in enumerate((0.95, 0.6, 0.1, -0.45, -0.3, 0.2, 0.65))},
               **{f"bird_{i}": bird(i / 6) for i in range(6)},
               **{f"insect_{i}": insect(i / 4) for i in range(4)},
               dust=dust, star=star(8, 0.4), joint=star(4, 0.2), tail=star(2, 0.3), wave=glow(0.12, 1.5, 0.8),
               glow=glow(1, 2))


if __name__ == "__main__":
    write_sheet("data/art/creatures", drawn(SPRITES), PIXELS_PER_UNIT)
