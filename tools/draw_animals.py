#!/usr/bin/env python3
"""Draws the animals: those that stroll, hide and flee, bugs, fish, the bulb bird, the villagers, creatures of the sky.

    tools/draw_animals.py     writes data/art/animals.png and data/art/animals.json

Each animal is a function of its phase 0..1 and what it does. All look to the right; those on the ground stand on the
lower edge of their pictures, those in the air and the water have their middle in the middle.
"""
import math

from draw_girl import drawn, write_sheet

PIXELS_PER_UNIT = 144
GROUND = 0.1               # height of the feet in a picture

CREAM, SAND, RUST, WINE = (246, 232, 208), (214, 178, 132), (198, 106, 78), (128, 62, 72)
INK, SLATE, STONE, MIST = (44, 48, 66), (88, 98, 118), (142, 150, 160), (222, 230, 234)
MOSS, LEAF, TEAL, SEA = (98, 122, 84), (150, 172, 104), (72, 134, 138), (132, 190, 186)
GOLD, ROSE, LILAC, WHITE = (244, 196, 96), (232, 150, 148), (170, 150, 200), (255, 255, 255)


def wave(t):
    return math.sin(t * 2 * math.pi)


def dot(p, x, y, r, color):
    p.limb((x, y), (x, y), r, r, color)


def eye(p, x, y, r=0.014, color=INK):
    dot(p, x, y, r, color)


def legs(p, hips, phase, reach, length, color, thick=0.012, lift=0.035):
    """Walking feet: half of them are on the ground while the others swing forward."""
    for i, (x, y) in enumerate(hips):
        t = phase + i * 0.5
        foot = (x + reach * wave(t), GROUND + thick + max(0.0, lift * wave(t + 0.25)) if reach else GROUND + thick)
        knee = ((x + foot[0]) / 2 + 0.02, (y + foot[1]) / 2 + length)
        p.limb((x, y), knee, thick * 1.2, thick, color)
        p.limb(knee, foot, thick, thick * 0.8, color)


# --- on the ground ------------------------------------------------------------------------------------------------

def hedgehog(p, phase, curl=0.0, walk=1.0):
    """It curls up: the head and the feet vanish under the spines."""
    bob = 0.012 * abs(wave(phase)) * walk
    middle = (0.48, GROUND + 0.17 - 0.02 * curl + bob)
    if curl < 1:
        legs(p, [(0.38, 0.2), (0.46, 0.2), (0.58, 0.2)], phase, 0.035 * walk, 0.0, WINE)
        nose = 0.8 - 0.2 * curl
        p.limb((0.58, middle[1] - 0.02), (nose, GROUND + 0.1 + bob), 0.09, 0.02, SAND)
        dot(p, nose, GROUND + 0.11 + bob, 0.018, INK)
        eye(p, nose - 0.09, GROUND + 0.145 + bob)
    for i in range(15):
        a = math.radians(-20 + i * (16 + 8 * curl))
        r = 0.2 + 0.012 * (i % 2) + 0.03 * curl * (i % 2)
        tip = (middle[0] + math.cos(a + 0.3) * r, middle[1] + math.sin(a + 0.3) * r * 0.85)
        p.limb(middle, tip, 0.05, 0.008, RUST if i % 2 else WINE)
    p.limb((middle[0] - 0.06, middle[1]), (middle[0] + 0.04, middle[1] + 0.01), 0.14, 0.13, WINE)


def gear(p, phase, eyes=True):
    """A bug in a toothed shell, which turns as it rolls."""
    y = GROUND + 0.21
    for i in range(9):
        a = 2 * math.pi * (i / 9 - phase / 9)
        p.limb((0.5, y), (0.5 + math.cos(a) * 0.2, y + math.sin(a) * 0.2), 0.05, 0.03, SAND)
    dot(p, 0.5, y, 0.165, SAND)
    dot(p, 0.5, y, 0.12, RUST)
    for i in range(3):
        a = 2 * math.pi * (i / 3 - phase / 9)
        dot(p, 0.5 + math.cos(a) * 0.07, y + math.sin(a) * 0.07, 0.022, WINE)
    dot(p, 0.5, y, 0.03, CREAM)
    if eyes:
        p.limb((0.66, y + 0.05), (0.75, y + 0.02), 0.055, 0.035, INK)
        eye(p, 0.745, y + 0.04, 0.014, CREAM)
        p.limb((0.72, y + 0.06), (0.8, y + 0.16), 0.007, 0.005, INK)


def strider(p, phase, walk=1.0):
    """Long legs that carry a seed."""
    y = GROUND + 0.36 + 0.015 * wave(phase * 2) * walk
    for i, x in enumerate((0.44, 0.5, 0.56, 0.62)):
        t = phase + i * 0.25
        foot = (x + (i - 1.5) * 0.1 + 0.05 * wave(t) * walk, GROUND + 0.008 + max(0, 0.04 * wave(t + 0.25)) * walk)
        knee = ((x + foot[0]) / 2 + (i - 1.5) * 0.03, y + 0.09)
        p.limb((x, y), knee, 0.009, 0.008, MOSS)
        p.limb(knee, foot, 0.008, 0.006, MOSS)
    p.limb((0.38, y + 0.03), (0.6, y + 0.01), 0.075, 0.06, LEAF)
    p.limb((0.36, y + 0.06), (0.56, y + 0.05), 0.03, 0.02, CREAM)
    dot(p, 0.7, y + 0.01, 0.045, MOSS)
    eye(p, 0.72, y + 0.02, 0.012, CREAM)


def rock_bug(p, phase, walk=1.0):
    legs(p, [(0.36, 0.17), (0.44, 0.17), (0.56, 0.17), (0.64, 0.17)], phase, 0.04 * walk, 0.02, INK, 0.01)
    y = GROUND + 0.07
    p.polygon([(0.28, y), (0.72, y), (0.66, y + 0.12), (0.5, y + 0.18), (0.36, y + 0.14)], 0.02, SLATE)
    p.polygon([(0.4, y + 0.09), (0.56, y + 0.07), (0.5, y + 0.16)], 0.012, STONE)
    eye(p, 0.69, y + 0.045, 0.013, GOLD)
    eye(p, 0.64, y + 0.055, 0.01, GOLD)


def crab(p, phase, fly=0.0):
    y = GROUND + 0.17
    for side in (-1, 1):
        for i in range(3):
            t = phase + i * 0.33 + (0.5 if side > 0 else 0)
            x = 0.5 + side * (0.1 + 0.05 * i)
            reach = 0.5 + side * (0.2 + 0.07 * i)
            foot = (reach + 0.03 * wave(t), GROUND + 0.01 + max(0, 0.03 * wave(t + 0.25))) if not fly else \
                   (0.5 + side * (0.12 + 0.05 * i), y - 0.16 - 0.02 * wave(phase + i * 0.2))
            knee = ((x + foot[0]) / 2 + side * 0.04, y + (0.04 if not fly else -0.05))
            p.limb((x, y), knee, 0.014, 0.011, WINE)
            p.limb(knee, foot, 0.011, 0.006, WINE)
        claw = (0.5 + side * 0.27, y + 0.13 + 0.02 * wave(phase))
        p.limb((0.5 + side * 0.14, y + 0.02), claw, 0.018, 0.03, RUST)
        p.limb(claw, (claw[0] - side * 0.02, claw[1] + 0.08), 0.026, 0.006, RUST)
        p.limb((0.5 + side * 0.05, y + 0.08), (0.5 + side * 0.06, y + 0.17), 0.008, 0.008, RUST)
        dot(p, 0.5 + side * 0.06, y + 0.18, 0.02, CREAM)
        eye(p, 0.5 + side * 0.06, y + 0.18, 0.01)
    p.limb((0.41, y + 0.02), (0.59, y + 0.02), 0.085, 0.085, RUST)
    p.limb((0.42, y + 0.06), (0.58, y + 0.06), 0.03, 0.03, ROSE)


def mushroom(p, up, phase=0.0, cap=RUST, spots=CREAM):
    """Looks to the left. Only the cap shows while it hides; up 1 it stands on its feet."""
    y = GROUND + 0.06 + 0.17 * up
    if up > 0:
        legs(p, [(0.45, y), (0.55, y)], phase, 0.05 * min(1, phase * 99), 0.0, CREAM, 0.018)
        p.limb((0.5, y), (0.5, y + 0.12), 0.08, 0.06, CREAM)
        eye(p, 0.47, y + 0.06, 0.013)
        eye(p, 0.425, y + 0.06, 0.013)
    top = y + 0.11 * up
    p.polygon([(0.3, top), (0.7, top), (0.62, top + 0.1), (0.5, top + 0.14), (0.38, top + 0.1)], 0.03, cap)
    for x, h, r in ((0.4, 0.05, 0.022), (0.52, 0.1, 0.026), (0.62, 0.04, 0.018)):
        dot(p, x, top + h, r, spots)


def umbrella(p, open_, up, phase=0.0):
    """A little bug under a folded umbrella, which it spreads to float down."""
    y = GROUND + 0.05 + 0.12 * up
    if up > 0:
        for side in (-1, 1):
            p.limb((0.5 + side * 0.03, y), (0.5 + side * (0.05 + 0.03 * wave(phase)), y - 0.1), 0.011, 0.008, LILAC)
    p.limb((0.5, y), (0.5, y + 0.14), 0.05, 0.04, LILAC)
    eye(p, 0.525, y + 0.07, 0.013)
    eye(p, 0.56, y + 0.07, 0.013)
    top, reach = y + 0.2, 0.1 + 0.2 * open_
    p.limb((0.5, y + 0.1), (0.5, top + 0.12), 0.01, 0.01, INK)
    for i, a in enumerate((-1.5, -0.9, -0.3, 0.3, 0.9, 1.5)):
        y = top + (0.1 - 0.02 * open_) * math.cos(a) + 0.02 - 0.1 * (1 - open_) * abs(math.sin(a))
        p.limb((0.5, top + 0.08), (0.5 + reach * math.sin(a), y), 0.05, 0.022, SEA if i % 2 else TEAL)


def guimet(p, out, look=0.0):
    """Lives in a hole; out 1 it sits in front of it, 0 it is gone, and half out it peeks."""
    y = GROUND + 0.05
    p.limb((0.38, y + 0.08), (0.62, y + 0.08), 0.13, 0.13, INK)
    if out > 0:
        rise = y - 0.1 + 0.2 * out
        for side in (-1, 1):
            p.limb((0.5 + side * 0.05, rise + 0.1), (0.5 + side * 0.1, rise + 0.26), 0.03, 0.014, SAND)
        p.limb((0.5, rise), (0.5, rise + 0.1), 0.11, 0.09, CREAM)
        for side in (-1, 1):
            eye(p, 0.5 + side * 0.035 + look * 0.03, rise + 0.11, 0.016)
        dot(p, 0.5 + look * 0.04, rise + 0.07, 0.012, ROSE)
    p.limb((0.26, GROUND - 0.04), (0.74, GROUND - 0.04), 0.06, 0.06, MOSS)
    for x, r in ((0.22, 0.07), (0.31, 0.055), (0.42, 0.045), (0.56, 0.05), (0.68, 0.05), (0.77, 0.07)):
        dot(p, x, GROUND + 0.005, r, MOSS)


def tree_bug(p, unrolled, phase=0.0):
    """A ball on the bark that unrolls into a caterpillar."""
    for i in range(7):
        s = i / 6
        ball = math.radians(300 * s + 60)
        at_ball = (0.5 + 0.09 * math.cos(ball), 0.5 + 0.09 * math.sin(ball))
        at_long = (0.22 + 0.55 * s, 0.46 + 0.03 * wave(phase + s))
        x, y = (a + (b - a) * unrolled for a, b in zip(at_ball, at_long))
        if unrolled > 0.5:
            p.limb((x, y), (x, y - 0.075), 0.01, 0.007, WINE)
        dot(p, x, y, 0.058 if i % 2 else 0.065, LEAF if i % 2 else MOSS)
    if unrolled > 0.5:
        eye(p, x + 0.025, y + 0.02)
        p.limb((x, y + 0.04), (x + 0.04, y + 0.12), 0.007, 0.005, MOSS)


def villager(p, phase, arm=0.0, squash=0.0):
    """Pale, with a leaf for a hat."""
    breath = 0.006 * wave(phase) - squash
    y = GROUND
    for side in (-1, 1):
        p.limb((0.5 + side * 0.04, y + 0.1), (0.5 + side * 0.05, y + 0.02), 0.024, 0.022, MIST)
    p.limb((0.5, y + 0.1), (0.5, y + 0.2 + breath), 0.075, 0.055, WHITE)
    p.limb((0.44, y + 0.2 + breath), (0.38, y + 0.11), 0.02, 0.014, MIST)
    a = math.radians(-60 + 150 * arm)
    shoulder = (0.56, y + 0.2 + breath)
    p.limb(shoulder, (shoulder[0] + 0.11 * math.cos(a), shoulder[1] + 0.11 * math.sin(a)), 0.02, 0.014, MIST)


def villager_head(p, turn):
    """turn -1 looks left, 1 right."""
    y = GROUND
    p.limb((0.46, y + 0.13), (0.54, y + 0.13), 0.12, 0.12, WHITE)
    for side in (-1, 1):
        dot(p, 0.5 + side * 0.05 + turn * 0.05, y + 0.13, 0.021, INK)
    dot(p, 0.5 + turn * 0.06, y + 0.075, 0.012, INK)
    p.limb((0.5, y + 0.24), (0.52, y + 0.29), 0.008, 0.006, MOSS)
    p.limb((0.52, y + 0.29), (0.62 - turn * 0.02, y + 0.31), 0.01, 0.028, LEAF)


# --- in the air ---------------------------------------------------------------------------------------------------

def perched(p, tilt=0.0, head=0.0, wing=0.0):
    """Looks to the left."""
    y = GROUND + 0.08
    for x in (0.47, 0.53):
        p.limb((x, y + 0.03), (x - 0.01, GROUND), 0.008, 0.006, INK)
    p.limb((0.62, y + 0.08), (0.83, y + 0.03 + tilt), 0.05, 0.014, SLATE)
    p.limb((0.42, y + 0.13), (0.6, y + 0.09), 0.095, 0.07, TEAL)
    p.limb((0.41, y + 0.1), (0.5, y + 0.06), 0.06, 0.04, CREAM)
    hx, hy = 0.35 + 0.06 * max(0, head), y + 0.25 - 0.15 * max(0, -head)
    p.limb((0.41, y + 0.16), (hx, hy), 0.07, 0.065, TEAL)
    p.limb((hx - 0.05, hy), (hx - 0.12, hy - 0.015 - 0.03 * max(0, -head)), 0.018, 0.004, GOLD)
    eye(p, hx - 0.02, hy + 0.015, 0.013, CREAM)
    p.limb((0.46, y + 0.13), (0.68, y + 0.08 + 0.25 * wing), 0.055, 0.012, SLATE)


def flying(p, phase, body=TEAL, wing=SLATE, belly=CREAM):
    """Looks to the left, and rises."""
    beat = wave(phase)
    p.limb((0.6, 0.47), (0.8, 0.42), 0.035, 0.012, wing)
    p.limb((0.54, 0.5), (0.62 - 0.05 * beat, 0.5 + 0.27 * beat), 0.04, 0.008, wing)
    p.limb((0.4, 0.51), (0.6, 0.48), 0.065, 0.045, body)
    p.limb((0.4, 0.48), (0.52, 0.46), 0.035, 0.025, belly)
    dot(p, 0.33, 0.55, 0.055, body)
    p.limb((0.29, 0.55), (0.22, 0.54), 0.016, 0.004, GOLD)
    eye(p, 0.315, 0.565, 0.011, CREAM)
    p.limb((0.48, 0.53), (0.54 - 0.05 * beat, 0.54 + 0.31 * beat), 0.05, 0.01, body)


def bat(p, phase, hang=0.0):
    """Hanging, its picture ends at the ceiling."""
    if hang:
        sway = 0.02 * wave(phase)
        top = 0.94
        for side in (-1, 1):
            p.limb((0.5 + side * 0.025, top), (0.5 + side * 0.02 + sway, top - 0.1), 0.008, 0.01, INK)
        p.limb((0.5 + sway * 0.5, top - 0.14), (0.5 + sway, top - 0.3), 0.075, 0.06, SLATE)
        dot(p, 0.5 + sway * 1.3, top - 0.4, 0.06, SLATE)
        for side in (-1, 1):
            ear = (0.5 + side * 0.06 + sway * 1.5, top - 0.52)
            p.limb((0.5 + side * 0.04 + sway * 1.3, top - 0.43), ear, 0.022, 0.005, SLATE)
            eye(p, 0.5 + side * 0.022 + sway * 1.3, top - 0.41, 0.011, GOLD)
            fold = 0.09 + 0.08 * (hang - 1)
            p.limb((0.5 + side * 0.05, top - 0.14), (0.5 + side * fold * 0.7 + sway, top - 0.37), 0.05, 0.012, INK)
        return
    beat = wave(phase)
    for side in (-1, 1):
        joint = (0.5 + side * 0.17, 0.52 + 0.12 * beat)
        tip = (0.5 + side * 0.4, 0.5 - 0.1 * beat)
        edge = (0.5 + side * 0.2, 0.42 - 0.02 * beat)
        p.polygon([(0.5 + side * 0.04, 0.56), joint, edge, (0.5 + side * 0.04, 0.44)][::-side], 0.012, INK)
        p.polygon([joint, tip, edge][::-side], 0.012, INK)
    p.limb((0.5, 0.46), (0.5, 0.53), 0.05, 0.055, SLATE)
    dot(p, 0.5, 0.6, 0.055, SLATE)
    for side in (-1, 1):
        p.limb((0.5 + side * 0.035, 0.63), (0.5 + side * 0.055, 0.71), 0.02, 0.005, SLATE)
        eye(p, 0.5 + side * 0.022, 0.605, 0.01, GOLD)


def beetle(p, open_, phase=0.0, shell=WINE, shine=RUST):
    """Seen from the side, head up; open 1 it flies."""
    if open_:
        for side in (-1, 1):
            p.limb((0.5, 0.52), (0.5 + side * 0.3, 0.45 + 0.12 * wave(phase)), 0.03, 0.05, MIST)
    for side in (-1, 1):
        for i in range(3):
            y = 0.4 + 0.08 * i
            p.limb((0.5, y), (0.5 + side * 0.17, y - 0.04 + 0.012 * wave(phase + i * 0.3)), 0.012, 0.007, INK)
    p.limb((0.5, 0.36), (0.5, 0.56), 0.08, 0.07, INK)
    dot(p, 0.5, 0.66, 0.055, INK)
    for side in (-1, 1):
        p.limb((0.5 + side * 0.02, 0.7), (0.5 + side * 0.09, 0.79), 0.01, 0.006, INK)
        spread = 0.045 + 0.16 * open_
        p.limb((0.5 + side * 0.045, 0.57), (0.5 + side * spread, 0.35 + 0.1 * open_), 0.05, 0.065, shell)
        p.limb((0.5 + side * 0.05, 0.54), (0.5 + side * (spread + 0.005), 0.42 + 0.08 * open_), 0.014, 0.02, shine)


def bulb_bird(p, phase, mode="fly"):
    """Its bulb hangs in front of it; the glow is drawn by the game."""
    beat = wave(phase) if mode != "sit" else 0.12 * wave(phase) - 0.5
    fright = 0.03 if mode == "scared" else 0
    p.limb((0.4, 0.46), (0.24, 0.5 + fright), 0.035, 0.01, INK)
    p.limb((0.46, 0.5), (0.36, 0.5 + 0.22 * beat), 0.035, 0.01, INK)
    p.limb((0.44, 0.48), (0.54, 0.5), 0.085, 0.08, SLATE)
    dot(p, 0.62, 0.57, 0.07, SLATE)
    p.limb((0.67, 0.56), (0.74 + fright, 0.55), 0.016, 0.004, GOLD)
    if mode == "scared":
        p.limb((0.67, 0.54), (0.73, 0.5), 0.014, 0.004, GOLD)
    eye(p, 0.635, 0.585, 0.016 + fright * 0.3, CREAM)
    eye(p, 0.64, 0.585, 0.008)
    p.limb((0.6, 0.63), (0.7, 0.74), 0.007, 0.006, INK)
    p.limb((0.7, 0.74), (0.78, 0.7), 0.006, 0.005, INK)
    dot(p, 0.79, 0.67, 0.035, CREAM)
    p.limb((0.5, 0.53), (0.4, 0.54 + 0.27 * beat), 0.045, 0.012, STONE)


def sky_bird(p, right, open_=0.0, grey=False):
    """Perched high up, and seen from the front; revealed it spreads a crest of feathers."""
    side = 1 if right else -1
    colors = (STONE, MIST, SLATE) if grey else (LILAC, CREAM, ROSE)
    for i in range(7 if open_ else 0):
        a = math.radians(180 * i / 6)
        reach = 0.1 + 0.2 * open_
        tip = (0.5 + math.cos(a) * reach, GROUND + 0.3 + math.sin(a) * reach)
        p.limb((0.5, GROUND + 0.27), tip, 0.02, 0.035, colors[2 if i % 2 else 0])
    for x in (0.46, 0.54):
        p.limb((x, GROUND + 0.08), (x, GROUND), 0.01, 0.008, INK)
    p.limb((0.5, GROUND + 0.12), (0.5, GROUND + 0.24), 0.1, 0.075, colors[0])
    p.limb((0.5, GROUND + 0.1), (0.5, GROUND + 0.19), 0.06, 0.045, colors[1])
    dot(p, 0.5, GROUND + 0.35, 0.075, colors[0])
    beak = SLATE if grey else GOLD
    p.limb((0.5 + side * 0.05, GROUND + 0.35), (0.5 + side * 0.14, GROUND + 0.33), 0.022, 0.005, beak)
    eye(p, 0.5 + side * 0.03, GROUND + 0.37)


def spider(p, phase, grey=False, walk=1.0, fold=0.0):
    body, light = (STONE, MIST) if grey else (LILAC, CREAM)
    y = 0.5
    for side in (-1, 1):
        for i in range(4):
            t = phase + i * 0.25 + (0.5 if side > 0 else 0)
            spread = 1 - 0.6 * fold
            knee = (0.5 + side * (0.16 + 0.035 * i) * spread, y + 0.17 - 0.035 * i + 0.01 * wave(t) * walk)
            foot = (0.5 + side * (0.2 + 0.08 * i) * spread + 0.02 * wave(t) * walk,
                    y - 0.15 + 0.05 * fold + max(0, 0.03 * wave(t + 0.25)) * walk)
            p.limb((0.5, y), knee, 0.014, 0.01, body)
            p.limb(knee, foot, 0.01, 0.005, body)
    p.limb((0.5, y + 0.03), (0.5, y + 0.06), 0.1, 0.1, body)
    for x, h in ((0.47, 0.1), (0.53, 0.1), (0.5, 0.06)):
        dot(p, x, y + h, 0.022, light)
    for side in (-1, 1):
        eye(p, 0.5 + side * 0.03, y - 0.02, 0.014)


# --- in the water -------------------------------------------------------------------------------------------------

def fish(p, phase, width=1.0, body=SEA, stripe=TEAL, belly=CREAM, wings=0.0):
    """From the side; turned half away from us it is narrow."""
    def at(x, y):
        return 0.5 + (x - 0.5) * width, y
    swing = wave(phase)
    p.limb(at(0.26, 0.5), at(0.12, 0.57 + 0.03 * swing), 0.02, 0.03, stripe)
    p.limb(at(0.26, 0.5), at(0.14, 0.42 + 0.03 * swing), 0.02, 0.026, stripe)
    if wings:
        p.limb(at(0.55, 0.52), at(0.4, 0.5 + 0.33 * wings), 0.03, 0.05, stripe)
    p.limb(at(0.52, 0.58), at(0.36, 0.66), 0.04, 0.012, stripe)
    p.limb(at(0.62, 0.5), at(0.28, 0.5 + 0.01 * swing), 0.115, 0.03, body)
    p.limb(at(0.62, 0.455), at(0.4, 0.46), 0.06, 0.025, belly)
    for x in (0.42, 0.52):
        p.limb(at(x, 0.56), at(x - 0.02, 0.47), 0.012, 0.008, stripe)
    eye(p, *at(0.67, 0.53), 0.017)
    p.limb(at(0.55, 0.47), at(0.47, 0.42 + 0.03 * swing), 0.022, 0.012, stripe)
    if wings:
        p.limb(at(0.58, 0.51), at(0.42, 0.5 + 0.38 * wings), 0.03, 0.055, MIST)


def puffer(p, phase, puff=0.0):
    r = 0.12 + 0.13 * puff
    swing = wave(phase)
    p.limb((0.5 - r, 0.5), (0.4 - r, 0.5 + 0.05 * swing), 0.02, 0.045, RUST)
    if puff:
        for i in range(16):
            a = 2 * math.pi * i / 16
            p.limb((0.5, 0.5), (0.5 + math.cos(a) * (r + 0.06), 0.5 + math.sin(a) * (r + 0.06)), 0.05, 0.004, SAND)
    p.limb((0.5 - 0.05 * (1 - puff), 0.5), (0.52, 0.5), r * 0.95, r, GOLD)
    p.limb((0.5, 0.5 - r * 0.5), (0.53, 0.5 - r * 0.5), r * 0.45, r * 0.45, CREAM)
    for x, y in ((-0.4, 0.4), (0.0, 0.6), (-0.6, 0.0)):
        dot(p, 0.5 + x * r, 0.5 + y * r, 0.018, RUST)
    dot(p, 0.5 + 0.55 * r, 0.5 + 0.3 * r, 0.026, CREAM)
    eye(p, 0.51 + 0.55 * r, 0.5 + 0.3 * r, 0.015)
    p.limb((0.5 - 0.1 * r, 0.47), (0.46 - 0.2 * r, 0.43 + 0.03 * swing), 0.022, 0.014, RUST)


def seahorse(p, phase):
    sway = 0.012 * wave(phase)
    spine = [(0.6, 0.72), (0.5, 0.68), (0.46, 0.56), (0.5, 0.42), (0.47, 0.3), (0.4, 0.24), (0.36, 0.3), (0.41, 0.34)]
    widths = [0.055, 0.05, 0.075, 0.065, 0.035, 0.022, 0.015, 0.01]
    p.limb((0.42, 0.56), (0.34, 0.56 + 0.05 * wave(phase * 2)), 0.02, 0.04, CREAM)
    for (a, b), (ra, rb) in zip(zip(spine, spine[1:]), zip(widths, widths[1:])):
        p.limb((a[0] + sway, a[1]), (b[0] + sway, b[1]), ra, rb, GOLD)
    for i in range(4):
        p.limb((0.5 + sway, 0.58 - 0.06 * i), (0.54 + sway, 0.57 - 0.06 * i), 0.01, 0.008, RUST)
    p.limb((0.62 + sway, 0.71), (0.75 + sway, 0.67), 0.028, 0.018, GOLD)
    for x, y in ((0.56, 0.79), (0.5, 0.77), (0.45, 0.7)):
        p.limb((x + sway, y - 0.03), (x - 0.02 + sway, y + 0.03), 0.018, 0.004, RUST)
    eye(p, 0.61 + sway, 0.735, 0.014)


def jellyfish(p, phase):
    squeeze = 0.5 + 0.5 * wave(phase)
    wide, tall = 0.26 - 0.06 * squeeze, 0.2 + 0.04 * squeeze
    y = 0.58
    for i in range(5):
        x = 0.5 + (i - 2) * wide * 0.38
        points = [(x + 0.02 * wave(phase + s * 0.25 + i * 0.1) * s, y - 0.08 * s) for s in range(6 if i % 2 else 5)]
        for s, (a, b) in enumerate(zip(points, points[1:])):
            p.limb(a, b, 0.014 - 0.002 * s, 0.012 - 0.002 * s, SEA)
    rim = [(0.5 + math.cos(a) * wide, y + math.sin(a) * tall) for a in (0, 0.5, 1.05, 1.57, 2.1, 2.64, math.pi)]
    p.polygon(rim, 0.025, SEA)
    p.limb((0.5 - wide * 0.5, y + tall * 0.45), (0.5 - wide * 0.1, y + tall * 0.75), 0.02, 0.024, MIST)
    for i in range(5):
        dot(p, 0.5 + (i - 2) * wide * 0.42, y + 0.01, 0.016, MIST)


# --- the pictures -------------------------------------------------------------------------------------------------

def cycle(name, frames, draw, **how):
    return {f"{name}_{i}": (lambda p, t=i / frames: draw(p, t, **how)) for i in range(frames)}


def steps(name, draw, values):
    return {f"{name}_{i}": (lambda p, v=v: draw(p, *v)) for i, v in enumerate(values)}


STANDING = {
    **cycle("hedgehog_walk", 6, hedgehog), **cycle("hedgehog_idle", 1, hedgehog, walk=0),
    **steps("hedgehog_hide", hedgehog, [(0, 0.4, 0), (0, 0.8, 0), (0, 1, 0)]),
    **cycle("gear", 4, gear), **cycle("strider_walk", 6, strider), **cycle("strider_idle", 1, strider, walk=0),
    **cycle("rock_bug_walk", 4, rock_bug), **cycle("rock_bug_idle", 1, rock_bug, walk=0),
    **cycle("crab_walk", 6, crab), **cycle("crab_fly", 4, crab, fly=1),
    **steps("mushroom_up", mushroom, [(0,), (0.4,), (0.8,), (1,)]),
    **{f"mushroom_walk_{i}": (lambda p, t=i / 6: mushroom(p, 1, t + 0.01)) for i in range(6)},
    **steps("umbrella_up", umbrella, [(0, 0), (0, 0.5), (0, 1), (0.5, 1), (1, 1)]),
    **steps("umbrella_float", umbrella, [(1, 1, 0), (0.9, 1, 0.25), (1, 1, 0.5), (0.9, 1, 0.75)]),
    **steps("guimet_out", guimet, [(0,), (0.3,), (0.6,), (0.8,), (1,)]),
    **steps("guimet_peek", guimet, [(0.5, 1), (0.55, 1)]),
    **cycle("villager_idle", 4, villager),
    **steps("villager_wave", villager, [(0, 0.3), (0, 0.8), (0, 1.1), (0, 0.8), (0, 1.1), (0, 0.5)]),
    "villager_head_left": lambda p: villager_head(p, -1), "villager_head_front": lambda p: villager_head(p, 0),
    "villager_head_right": lambda p: villager_head(p, 1),
    **steps("perched", perched, [(0, 0), (0.02, 0.3), (0, -0.5), (0, -1), (0.03, 1)]),
    **steps("perched_start", perched, [(0, 0.2, 0.3), (0.05, 0, 0.9)]),
    "sky_bird_grey_left": lambda p: sky_bird(p, False, 0, True),
    "sky_bird_grey_right": lambda p: sky_bird(p, True, 0, True), "sky_bird_right": lambda p: sky_bird(p, True),
    **steps("sky_bird_open", sky_bird, [(True, 0.4), (True, 0.8), (True, 1)]),
    "sky_bird_open_left": lambda p: sky_bird(p, False, 1),
}
FLOATING = {
    **steps("tree_bug", tree_bug, [(0,), (0.3,), (0.7,), (1,)]),
    **{f"tree_bug_crawl_{i}": (lambda p, t=i / 4: tree_bug(p, 1, t)) for i in range(4)},
    **cycle("flying", 6, flying), **cycle("bat_fly", 6, bat),
    **cycle("bat_hang", 4, bat, hang=1), **cycle("bat_stir", 2, bat, hang=2),
    "beetle": lambda p: beetle(p, 0), **{f"beetle_fly_{i}": (lambda p, t=i / 4: beetle(p, 1, t)) for i in range(4)},
    "sky_beetle_grey": lambda p: beetle(p, 0, 0, STONE, MIST), "sky_beetle": lambda p: beetle(p, 0, 0, LILAC, GOLD),
    **{f"sky_beetle_open_{i}": (lambda p, t=i / 4: beetle(p, 1, t, LILAC, GOLD)) for i in range(4)},
    **cycle("bulb_bird_fly", 4, bulb_bird), **cycle("bulb_bird_sit", 4, bulb_bird, mode="sit"),
    **cycle("bulb_bird_scared", 4, bulb_bird, mode="scared"),
    **cycle("spider_grey", 1, spider, grey=True, walk=0, fold=1),
    **steps("spider_wake", spider, [(0, False, 0, 0.7), (0, False, 0, 0.3)]),
    **cycle("spider_idle", 1, spider, walk=0), **cycle("spider_walk", 6, spider),
    **cycle("fish_swim", 6, fish), **steps("fish_turn", fish, [(0, -0.6), (0, -0.15), (0, 0.3), (0, 0.7)]),
    **cycle("puffer_swim", 4, puffer), **cycle("puffer_puffed", 4, puffer, puff=1),
    "puffer_half": lambda p: puffer(p, 0, 0.5),
    **cycle("seahorse", 4, seahorse), **cycle("jellyfish", 6, jellyfish),
    **{f"flying_fish_{i}": (lambda p, t=i / 6: fish(p, t, 1, LILAC, SLATE, MIST, wave(t + 0.25))) for i in range(6)},
}


if __name__ == "__main__":
    feet = {name: [0.5, GROUND] for name in STANDING}
    write_sheet("data/art/animals", drawn({**STANDING, **FLOATING}), PIXELS_PER_UNIT, feet)
