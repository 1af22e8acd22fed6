#!/usr/bin/env python3
"""Draws the companion and its apples, and writes its animator controller.

    tools/draw_companion.py   writes data/art/companion.png, data/art/companion.json and
                              data/animations/creatures/Companion.json

The game's rules depend on the frame counts and on which clips loop.
"""
import json
import math
import os

from draw_girl import FRAMES_PER_SECOND, ROOT, drawn, write_sheet

PIXELS_PER_UNIT = 36       # it is scaled down to about a quarter
GROUND = 0.1               # height of the feet in a picture

FUR, BELLY, LEAF, STEM, INK = (236, 238, 214), (252, 250, 236), (122, 168, 84), (92, 116, 70), (48, 52, 62)
STONE, STONE_BELLY, MOSS = (128, 134, 146), (158, 164, 172), (104, 122, 104)
APPLE, SHINE, CORE = (206, 66, 58), (244, 150, 120), (248, 232, 190)


def wave(t):
    return math.sin(t * 2 * math.pi)


def dot(p, x, y, r, color):
    p.limb((x, y), (x, y), r, r, color)


def mixed(a, b, t):
    return tuple(x + (y - x) * t for x, y in zip(a, b))


def kodama(p, step=0.0, stride=0.0, squash=0.0, arms=(-50, -50), eyes="open", stone=0.0, lean=0.0, lift=0.0):
    """Looks to the right. `arms` in degrees above the horizontal, the back one first."""
    fur, belly, leaf = mixed(FUR, STONE, stone), mixed(BELLY, STONE_BELLY, stone), mixed(LEAF, MOSS, stone)
    wide, tall = 1 + 0.45 * squash + 0.12 * stone, 1 - 0.5 * squash
    hip, top = GROUND + 0.13 * tall + lift, GROUND + (0.13 + 0.38) * tall + lift
    for side in (-1, 1):
        t = step + (0.5 if side > 0 else 0)
        foot = (0.5 + side * 0.07 * wide + stride * wave(t), GROUND + 0.035 + lift * 0.6 + max(0, stride * 0.7 * wave(t + 0.25)))
        p.limb((0.5 + side * 0.06, hip), foot, 0.05, 0.045, mixed(fur, INK, 0.12))

    def arm(x, angle, shade):
        a, y = math.radians(angle), hip + (top - hip) * 0.42
        p.limb((x, y), (x + 0.17 * math.cos(a), y + 0.17 * math.sin(a)), 0.04, 0.032, mixed(fur, INK, shade))

    shift = 0.09 * lean
    arm(0.42, arms[0], 0.18)
    p.limb((0.5, max(hip + 0.06, GROUND + 0.17 * wide)), (0.5 + shift, top - 0.03), 0.17 * wide, 0.18 * wide, fur)
    p.limb((0.54, hip + 0.05), (0.56 + shift, hip + 0.1), 0.1 * wide, 0.09 * wide, belly)
    arm(0.58 + shift * 0.5, arms[1], 0.08)
    for x in (0.53, 0.63):
        face = (x + shift, top + 0.01)
        if eyes == "closed":
            p.limb((face[0] - 0.022, face[1]), (face[0] + 0.022, face[1]), 0.008, 0.008, INK)
        else:
            dot(p, *face, 0.034 if eyes == "wide" else 0.025, INK)
            dot(p, face[0] + 0.008, face[1] + 0.01, 0.008, BELLY)
    dot(p, 0.59 + shift, top - 0.05, 0.013, INK)
    crown = (0.48 + shift, top + 0.15 * wide)
    tip = (crown[0] - 0.01 - 0.05 * wave(step), crown[1] + 0.09)
    p.limb(crown, tip, 0.013, 0.01, STEM)
    p.limb(tip, (tip[0] + 0.1, tip[1] + 0.03), 0.02, 0.04, leaf)
    p.limb(tip, (tip[0] - 0.07, tip[1] + 0.02), 0.016, 0.028, leaf)


def ball(p, turn=0.0, stone=0.0, shiver=0.0, eyes=False):
    """Curled up, with its leaf around it. It rolls to the left."""
    fur, leaf = mixed(FUR, STONE, stone), mixed(LEAF, MOSS, stone)
    x, y, r = 0.5 + shiver, GROUND + 0.2, 0.2
    dot(p, x, y, r, fur)
    for i in range(3):
        a = 2 * math.pi * (turn + i / 3)
        p.limb((x + 0.06 * math.cos(a), y + 0.06 * math.sin(a)), (x + 0.15 * math.cos(a + 0.5), y + 0.15 * math.sin(a + 0.5)),
               0.016, 0.036, leaf if i == 0 else mixed(fur, INK, 0.14))
    if eyes:
        for side in (-1, 1):
            dot(p, x + side * 0.05, y + 0.03, 0.032, INK)


def flat(p, up=0.0):
    """On its belly, as it came off a slide."""
    y = GROUND + 0.08
    p.limb((0.2, y), (0.1, y - 0.02), 0.045, 0.04, mixed(FUR, INK, 0.14))
    p.limb((0.3, y + 0.01), (0.64, y + 0.03 + 0.1 * up), 0.09, 0.12, FUR)
    p.limb((0.66, y - 0.02), (0.84, y - 0.03), 0.04, 0.034, mixed(FUR, INK, 0.08))
    for x in (0.64, 0.71):
        p.limb((x - 0.018, y + 0.06 + 0.1 * up), (x + 0.018, y + 0.06 + 0.1 * up), 0.008, 0.008, INK)
    p.limb((0.6, y + 0.14 + 0.1 * up), (0.48, y + 0.2 + 0.1 * up), 0.014, 0.04, LEAF)


def apple(p, bites=0, at=(0.5, 0.5), size=1.0):
    def part(a, b, ra, rb, color):
        (ax, ay), (bx, by) = ((at[i] + (end[i] - 0.5) * size for i in (0, 1)) for end in (a, b))
        p.limb((ax, ay), (bx, by), ra * size, rb * size, color)

    if bites == 3:
        return
    part((0.5, 0.75), (0.56, 0.9), 0.03, 0.024, STEM)
    part((0.56, 0.84), (0.74, 0.88), 0.03, 0.06, LEAF)
    if bites == 2:
        part((0.5, 0.3), (0.5, 0.72), 0.13, 0.15, CORE)
        return
    for x, y, r, color in ((0.4, 0.5, 0.29, APPLE), (0.6, 0.5, 0.29, APPLE), (0.3, 0.6, 0.06, SHINE)):
        part((x, y), (x, y), r, r, color)
    if bites:
        for y in (0.36, 0.56):
            part((0.82, y), (0.82, y), 0.14, 0.14, CORE)


def snack(p, bites, chews):
    kodama(p, arms=(-10, 10), eyes="closed" if chews else "open", squash=0.08 * chews)
    apple(p, bites, (0.71, 0.43), 0.3)


def poses(name, draw, values):
    return {f"{name}_{i}": (lambda p, v=v: draw(p, **v)) for i, v in enumerate(values)}


SPRITES = {
    **poses("idle", kodama, [dict(squash=0.04 + 0.04 * wave(i / 4), step=i / 4) for i in range(4)]),
    **poses("run", kodama, [dict(step=i / 6, stride=0.12, lean=0.5, lift=0.03 * abs(wave(i / 6 + 0.1)),
                                 arms=(-90 + 50 * wave(i / 6), -90 - 50 * wave(i / 6))) for i in range(6)]),
    **poses("wave", kodama, [dict(arms=(-50, a)) for a in (0, 60, 90, 60)]),
    **poses("land", kodama, [dict(squash=s, arms=(-10, -10)) for s in (0.5, 0.3, 0.1)]),
    **poses("jump", kodama, [dict(lift=0.05, arms=(100, 60), lean=0.2), dict(lift=0.05, arms=(30, 20))]),
    **poses("fall", kodama, [dict(lift=0.05, arms=(a + 20, a), eyes="wide") for a in (50, 70)]),
    **poses("curl", kodama, [dict(squash=s, eyes="closed", arms=(-70, -70)) for s in (0.4, 0.75)]),
    **poses("ball", ball, [dict(turn=i / 6) for i in range(6)]),
    **poses("scared", ball, [dict(shiver=s, eyes=True) for s in (-0.02, 0.02)]),
    **poses("flat", flat, [dict(up=u) for u in (0, 0.5)]),
    **poses("reach", kodama, [dict(squash=s, lean=1, arms=(-40, -30)) for s in (0.15, 0.3, 0.1)]),
    **poses("eat", kodama, [dict(arms=(-10, 10), eyes=e, squash=s) for e, s in (("open", 0), ("closed", 0.08))]),
    **poses("harden", kodama, [dict(stone=s, squash=q, arms=(a, a)) for s, q, a in
                               ((0.2, 0, 30), (0.5, 0, 60), (0.8, 0.3, -20), (1, 0.15, -60))]),
    **poses("heavy", kodama, [dict(stone=1, squash=0.1 + 0.02 * wave(i / 2), arms=(-70, -70)) for i in range(2)]),
    **poses("heavy_blink", kodama, [dict(stone=1, squash=0.1, arms=(-70, -70), eyes="closed")]),
    **poses("heavy_walk", kodama, [dict(stone=1, step=i / 4, stride=0.05, squash=0.1, arms=(-80, -80)) for i in range(4)]),
    **poses("heavy_fall", kodama, [dict(stone=1, lift=0.03, arms=(70, 70))]),
    **poses("stone", ball, [dict(turn=i / 6, stone=1) for i in range(6)]),
    **poses("snack", snack, [dict(bites=i // 2, chews=i % 2) for i in range(5)]),
    **poses("apple", apple, [dict(bites=i) for i in range(4)]),
}


def run(name, count):
    return [f"{name}_{i}" for i in range(count)]


# Name, frames, whether it loops, pictures, and what is heard at which frame.
CLIPS = [
    ("Agility_Ground_Idle", 36, True, run("idle", 4), {}),
    ("Agility_Ground_Idle_ChangeDir", 6, False, ["land_2", "idle_0"], {}),
    ("Agility_Ground_Run", 12, True, run("run", 6), {2: "Step", 8: "Step"}),
    ("Agility_Ground_Run_Tr_Idle", 8, False, ["land_2", "idle_0"], {}),
    ("Agility_NoticeMe", 32, False, run("wave", 4) * 2, {2: "Dancing"}),
    ("Agility_Ground_Tr_Hidden", 8, False, [*run("curl", 2), "ball_0"], {5: "Hide"}),
    ("Agility_Hidden_Tr_Ground", 10, False, ["ball_0", "curl_1", "curl_0", "idle_0"], {2: "Show"}),
    ("Agility_Ground_Land", 6, False, run("land", 3), {1: "Land"}),
    ("Agility_Ground_Land_Tr_Run", 4, False, ["land_0", "land_2"], {1: "Land"}),
    ("Agility_Ground_Flat_In", 14, False, ["flat_0"], {1: "Impact"}),
    ("Agility_Ground_Flat_Out", 16, False, ["flat_0", "flat_1", "curl_0", "land_2"], {}),
    ("Agility_InAir_In", 6, False, ["jump_0"], {1: "Jump"}),
    ("Agility_InAir_Arc", 6, False, ["jump_1"], {}),
    ("Agility_InAir_Fall", 8, True, run("fall", 2), {}),
    ("Agility_EatApple_Pickup", 14, False, run("reach", 3), {}),
    ("Agility_EatApple_Action", 48, False, run("eat", 2) * 4, {6: "Eat", 18: "Eat", 30: "Eat"}),
    ("Agility_Slide_Loop", 8, True, run("ball", 6), {}),
    ("Heavy_Ground_Idle", 36, True, run("heavy", 2), {}),
    ("Heavy_Ground_Blink", 6, False, ["heavy_blink_0"], {}),
    ("Heavy_Ground_Transformation", 20, False, run("harden", 4), {1: "Heavy", 12: "Stomp"}),
    ("Heavy_InAir_Transformation", 14, False, [*run("harden", 2), "heavy_fall_0"], {1: "Heavy"}),
    ("Heavy_InAir_Landing", 10, False, ["harden_2", "harden_3"], {1: "Stomp"}),
    ("Heavy_InAir_Fall", 8, True, ["heavy_fall_0"], {}),
    ("Heavy_Tr_Ground", 10, False, ["harden_3", "harden_1", "harden_0"], {}),
    ("Heavy_Tr_Slide", 6, False, ["curl_1", "stone_0"], {}),
    ("Heavy_Slide_Loop", 8, True, run("stone", 6), {1: "Roll"}),
    ("Heavy_Walk", 24, True, run("heavy_walk", 4), {6: "Heavy_Step", 18: "Heavy_Step"}),
    ("Heavy_Walk_Tr_Agility", 8, False, ["harden_1", "harden_0"], {}),
    ("Heavy_Walk_Tr_Idle", 6, False, ["heavy_0"], {}),
    ("Heavy_Tr_Walk", 6, False, ["heavy_walk_0"], {}),
    ("Agility_Ground_HiddenScared", 16, False, run("scared", 2) * 4, {2: "Cry"}),
    ("Agility_Snack", 54, False, [*run("snack", 2) * 2, *run("snack", 5)], {25: "Eat", 37: "Eat", 49: "Eat"}),
]


def write_controller():
    lines = []
    for name, frames, loops, pictures, heard in CLIPS:
        clip = {"length": round(frames / FRAMES_PER_SECOND, 4), "frames": frames, "loops": loops,
                "sprites": [f"art/companion.json#{pictures[i * len(pictures) // frames]}" for i in range(frames)]}
        if heard:
            clip["events"] = [{"time": round(frame / FRAMES_PER_SECOND, 4), "operation": "TriggerFX", "argument": fx}
                              for frame, fx in heard.items()]
        lines.append("  " + json.dumps({"name": "Kodama_" + name, "speedParameter": "TimeScale", "clip": clip}))
    with open(os.path.join(ROOT, "data/animations/creatures/Companion.json"), "w") as file:
        file.write('{"parameters": [{"name": "TimeScale", "value": 1}], "states": [\n' + ",\n".join(lines) + "\n]}\n")


if __name__ == "__main__":
    feet = {name: [0.5, GROUND] for name in SPRITES if not name.startswith("apple")}
    write_sheet("data/art/companion", drawn(SPRITES), PIXELS_PER_UNIT, feet)
    write_controller()
