#!/usr/bin/env python3
"""Draws the dust and the splashes that the girl leaves behind, and writes the animator controller that plays them.

    tools/draw_effects.py     writes data/art/effects.png, data/art/effects.json and data/animations/Effects.json,
                              and the wave of her song, data/art/song.png and data/art/song.json

The pictures are white, so that each ground gives them its own colour. An effect is a function from its phase 0..1 to a
list of puffs (x, height over the ground, radius); she looks to the right.
"""
import json
import math
import os

from draw_girl import FRAMES_PER_SECOND, GROUND, ROOT, UNIT, Picture, write_png, write_sheet

TILE = 160                 # pixels of one picture: finer than hers, as puffs are small
FRAMES = 10
LIGHT, SHADE = (255, 255, 255), (222, 222, 226)


def ease(t):
    return 1 - (1 - t) ** 3


def dust(*puffs):
    """Each puff: where it begins, how far it drifts, its radius."""
    def at(t):
        for i, (x, drift, rise, radius) in enumerate(puffs):
            yield 0.5 + x + drift * ease(t), radius * 0.7 + rise * ease(t), radius * (1 - t ** (1.5 + 0.3 * i))
    return at


def both_sides(*puffs):
    return dust(*puffs, *((-x, -drift, rise, radius) for x, drift, rise, radius in puffs))


def drops(count, speed, radius):
    def at(t):
        for i in range(count):
            angle = math.radians(35 + 110 * i / (count - 1))
            rise = speed * (0.8 + 0.35 * (i % 3)) * math.sin(angle) * t - 0.75 * speed * t * t * 1.6
            yield 0.5 + math.cos(angle) * speed * 0.8 * t, rise, radius * (1 - t) * (1 if i % 2 else 0.7)
    return at


def ring(t):
    for i in range(12):
        a = math.radians(30 * i)
        yield 0.5 + math.cos(a) * 0.42 * ease(t), 0.3 + math.sin(a) * 0.42 * ease(t), 0.03 * (1 - t)


def wake(t):   # repeats
    for i in range(5):
        phase = (t + i / 5) % 1
        yield 0.46 - 0.4 * phase, 0.02 + 0.1 * phase, 0.045 * math.sin(math.pi * min(1, 0.25 + 0.75 * phase))


# The animator's states.
EFFECTS = dict(
    Idle=lambda t: (),
    Step=dust((-0.02, -0.09, 0.03, 0.03), (-0.05, -0.14, 0.015, 0.024), (0.01, -0.05, 0.05, 0.02)),
    Land=both_sides((0.05, 0.14, 0.015, 0.042), (0.08, 0.2, 0.03, 0.03), (0.02, 0.08, 0.05, 0.028)),
    LandMoving=dust((0.05, 0.1, 0.02, 0.036), (0, -0.06, 0.05, 0.04), (-0.06, -0.18, 0.02, 0.042), (-0.1, -0.24, 0.04, 0.03)),
    Jump=dust((0.03, 0.08, 0.01, 0.032), (-0.03, -0.1, 0.01, 0.036), (0, -0.02, 0.13, 0.028), (-0.01, -0.03, 0.2, 0.02)),
    SlideIn=wake,
    SlideOut=dust((-0.05, -0.2, 0.05, 0.04), (-0.12, -0.24, 0.03, 0.03), (0, -0.1, 0.07, 0.026)),
    SlideJump=dust((-0.05, -0.2, 0.03, 0.04), (-0.02, -0.12, 0.12, 0.034), (0, -0.05, 0.2, 0.024)),
    HeavyStomp=both_sides((0.06, 0.26, 0.02, 0.065), (0.1, 0.33, 0.06, 0.045), (0.03, 0.16, 0.11, 0.05), (0.02, 0.06, 0.2, 0.035)),
    WaterStep=drops(6, 0.26, 0.02),
    WaterStomp=drops(12, 0.6, 0.036),
    ChangeGravity=ring)
LOOPS = {"SlideIn"}


def draw(puffs):
    picture = Picture(TILE)
    for color, shift in ((SHADE, 0), (LIGHT, 0.22)):   # lit from above
        for x, height, radius in puffs:
            if radius > 0.002:
                place = (x, GROUND + height + shift * radius)
                picture.limb(place, place, radius * (1 - shift), radius * (1 - shift), color)
    return picture


def song():
    """A line of light with a shadow outside it, so that it is seen on pale and on dark grounds."""
    side, reach, radius = 768, 0.94, 9         # pixels; where the line is, in the picture and in the world

    def pixel(x, y):
        r = math.hypot(x, y) / reach
        line = math.exp(-((r - 1) / 0.0045) ** 2)
        glow = 0.05 + 0.3 * math.exp((r - 1) / 0.09) if r < 1 else 0
        shadow = 0.62 * math.exp((1 - r) / 0.02) if r >= 1 else 0.62 * math.exp(-((r - 1) / 0.006) ** 2)
        shadow *= max(0, min(1, (1 / reach - r) / 0.02))
        light = 1 - (1 - line) * (1 - glow)
        alpha = light + shadow * (1 - light)
        color = [(a * light + b * shadow * (1 - light)) / max(alpha, 1e-6) for a, b in zip((255, 246, 214), (96, 68, 128))]
        return bytes(round(v) for v in (*color, alpha * 255))

    middle = (side - 1) / 2
    rows = [b"".join(pixel((x - middle) / middle, (y - middle) / middle) for x in range(side)) for y in range(side)]
    write_png(os.path.join(ROOT, "data/art/song.png"), side, side, rows)
    with open(os.path.join(ROOT, "data/art/song.json"), "w") as file:
        file.write(f'{{"texture": "song.png", "pixelsPerUnit": {side * reach / 2 / radius:.3f}, "sprites": '
                   f'{{"wave": {{"rect": [0, 0, {side}, {side}], "pivot": [0.5, 0.5]}}}}}}\n')


def main():
    song()
    pictures = {f"{effect}_{i}": draw(list(function(i / (FRAMES if effect in LOOPS else FRAMES - 1)))).rows()
                for effect, function in EFFECTS.items() for i in range(FRAMES)}
    write_sheet("data/art/effects", pictures, round(TILE / UNIT, 3), {name: [0.5, GROUND] for name in pictures})
    states = ",\n".join(
        "  " + json.dumps({"name": effect, "clip": {"length": round(FRAMES / FRAMES_PER_SECOND, 4), "loops": effect in LOOPS,
                                                   "sprites": [f"art/effects.json#{effect}_{i}" for i in range(FRAMES)]}})
        for effect in EFFECTS)
    with open(os.path.join(ROOT, "data/animations/Effects.json"), "w") as file:
        file.write(f'{{"states": [\n{states}\n]}}\n')


if __name__ == "__main__":
    main()
