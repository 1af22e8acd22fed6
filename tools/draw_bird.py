#!/usr/bin/env python3
"""Draws the bird boss and its bell, and writes the bird's animator controller.

    tools/draw_bird.py        writes data/art/bird.*, data/animations/creatures/BirdBoss.json and FULL

It looks to the right; crouched it looks to the left, its feet one unit above its place. The game's rules depend on the
frame counts and on which clips loop: a scream begins at a chosen frame of the way to it.
"""
import json
import math
import os

import draw_girl

draw_girl.TILE = 288       # it is large on the screen
from draw_girl import FRAMES_PER_SECOND, ROOT, TILE, drawn, write_sheet

PIXELS_PER_UNIT = 48       # a picture is six units wide
GROUND = 0.12              # height of the feet in a picture
SECONDS_AGAINST_IT = 0.9
FULL = "resources/Objects/Characters/Bosses/Bird/Animations/BirdBossFullOverride.json"

BODY, SHADE, WING, FEATHER = (74, 64, 98), (50, 44, 70), (98, 84, 128), (136, 112, 158)
BEAK, THROAT, EYE, CREST, LEG = (236, 190, 108), (196, 66, 72), (255, 246, 214), (206, 76, 84), (150, 112, 84)
BRONZE, GLOSS, DARK = (176, 126, 70), (230, 190, 122), (104, 70, 48)


def wave(t):
    return math.sin(t * 2 * math.pi)


def dot(p, x, y, r, color):
    p.limb((x, y), (x, y), r, r, color)


def torn(p, whole):
    """Only so much of it is there, in scraps of the size of a butterfly that grow together."""
    scrap = TILE // 24
    chance = lambda *seed: math.sin(sum(s * f for s, f in zip(seed, (12.9898, 78.233, 37.719)))) * 43758.5453 % 1
    scraps = {(u, v): (u + chance(u, v, 1), v + chance(u, v, 2), whole * 1.9 - 1.1 * chance(u, v, 3))
              for u in range(-1, 25) for v in range(-1, 25)}
    for i, (r, g, b, a) in enumerate(p.pixels):
        x, y = i % TILE / scrap, i // TILE / scrap
        near = (scraps[int(x) + u, int(y) + v] for u in (-1, 0, 1) for v in (-1, 0, 1))
        if a and not any(math.hypot(x - sx, y - sy) < size for sx, sy, size in near):
            p.pixels[i] = (r, g, b, 0.0)


def wing(p, root, lift, reach, color, tips):
    """Lift from straight down (-1) to straight up (1)."""
    a = math.radians(150 - 62 * lift) if lift > 0 else math.radians(150 - 70 * lift)
    joint = (root[0] + 0.17 * reach * math.cos(a), root[1] + 0.17 * reach * math.sin(a))
    for i in range(6):
        b = a + math.radians((i - 1) * 17 * (1 if lift >= 0 else -1))
        size = (0.3 - 0.022 * i) * reach
        p.limb(joint, (joint[0] + size * math.cos(b), joint[1] + size * math.sin(b)), 0.042, 0.011, tips if i % 2 else color)
    p.limb(root, joint, 0.07, 0.05, color)


def head(p, x, y, gape=0.0, tilt=0.0):
    a = math.radians(tilt)
    at = lambda u, v: (x + u * math.cos(a) - v * math.sin(a), y + u * math.sin(a) + v * math.cos(a))
    for i in range(4):
        p.limb(at(-0.02, 0.03), at(-0.12 + 0.025 * i, 0.07 + 0.026 * i), 0.018, 0.004, CREST)
    if gape > 0:
        p.limb(at(0.03, -0.01), at(0.09, -0.005), 0.03 * gape + 0.01, 0.02, THROAT)
    p.limb(at(0.03, -0.012), at(0.13, -0.03 - 0.075 * gape), 0.016, 0.003, BEAK)
    p.limb(at(0.03, 0.006), at(0.16, 0.0 + 0.05 * gape), 0.024, 0.003, BEAK)
    dot(p, *at(0, 0), 0.052, BODY)
    dot(p, *at(0.018, 0.016), 0.013, EYE)
    dot(p, *at(0.022, 0.016), 0.006, SHADE)


def flying(p, lift=0.0, scream=0.0, back=0.0, gape=None, whole=1.0, up=False):
    y = 0.5 - 0.02 * lift
    wing(p, (0.47, y + 0.03), lift * 0.9 + 0.1, 0.92, SHADE, BODY)
    for i in range(4):
        p.limb((0.36, y - 0.04), (0.16 + 0.02 * i, y - 0.14 - 0.035 * i), 0.03, 0.008, WING if i % 2 else BODY)
    p.limb((0.37, y - 0.03), (0.56, y + 0.02), 0.065, 0.095, BODY)
    for side in (0, 0.05):
        p.limb((0.42 + side, y - 0.1), (0.4 + side, y - 0.18), 0.012, 0.008, LEG)
    neck = (0.69 + 0.05 * scream - 0.07 * back, y + 0.1 + 0.05 * back - 0.02 * scream + (0.05 if up else 0))
    p.limb((0.57, y + 0.03), neck, 0.08, 0.045, BODY)
    p.limb((0.55, y - 0.02), (neck[0] - 0.02, neck[1] - 0.03), 0.05, 0.02, FEATHER)
    head(p, *neck, scream if gape is None else gape, 40 if up else -6 + 20 * back)
    wing(p, (0.5, y + 0.04), lift, 1.0, WING, FEATHER)
    if whole < 1:
        torn(p, whole)


def standing(p, breath=0.0, scream=0.0, back=0.0, crouch=0.0, spread=0.0, whole=1.0):
    y = GROUND + 0.27 - 0.14 * crouch + 0.008 * breath
    if spread:
        wing(p, (0.45, y + 0.04), 0.7 * spread, 0.5 + 0.45 * spread, SHADE, BODY)
    for x in (0.44, 0.53):
        p.limb((x, y - 0.05), (x + 0.01, GROUND + 0.01), 0.02, 0.012, LEG)
        for toe in (-0.035, 0.03, 0.06):
            p.limb((x + 0.01, GROUND + 0.01), (x + 0.01 + toe, GROUND), 0.011, 0.004, LEG)
    for i in range(4):
        p.limb((0.38, y), (0.19 + 0.015 * i, y - 0.08 - 0.02 * i), 0.035, 0.008, WING if i % 2 else BODY)
    p.limb((0.4, y), (0.54, y + 0.06), 0.085, 0.11, BODY)
    neck = (0.63 + 0.08 * scream - 0.08 * back + 0.03 * crouch, y + 0.26 - 0.07 * scream + 0.03 * back - 0.12 * crouch)
    p.limb((0.55, y + 0.08), neck, 0.09, 0.046, BODY)
    p.limb((0.58, y + 0.04), (neck[0] - 0.01, neck[1] - 0.05), 0.05, 0.02, FEATHER)
    head(p, *neck, scream, -4 + 22 * back)
    if spread:
        wing(p, (0.47, y + 0.07), 0.6 * spread, 0.55 + 0.45 * spread, WING, FEATHER)
    else:
        for i in range(5):
            p.limb((0.5, y + 0.09 - 0.02 * i), (0.24 + 0.02 * i, y - 0.01 - 0.022 * i), 0.042, 0.01, FEATHER if i % 2 else WING)
    if whole < 1:
        torn(p, whole)


def bell(p):
    """It hangs from the middle of the upper edge."""
    p.limb((0.5, 0.99), (0.5, 0.68), 0.008, 0.008, DARK)
    dot(p, 0.5, 0.3, 0.045, DARK)
    p.polygon([(0.3, 0.34), (0.7, 0.34), (0.62, 0.5), (0.38, 0.5)], 0.03, BRONZE)
    p.polygon([(0.38, 0.5), (0.62, 0.5), (0.6, 0.66), (0.4, 0.66)], 0.03, BRONZE)
    p.limb((0.43, 0.42), (0.45, 0.63), 0.022, 0.014, GLOSS)
    p.limb((0.29, 0.34), (0.71, 0.34), 0.022, 0.022, DARK)


def mirrored(draw):
    def pose(p, **values):
        draw(p, **values)
        p.pixels = [p.pixels[i // TILE * TILE + TILE - 1 - i % TILE] for i in range(len(p.pixels))]
    return pose


def poses(name, draw, values):
    return {f"{name}_{i}": (lambda p, v=v: draw(p, **v)) for i, v in enumerate(values)}


BEAT = [math.cos(i / 8 * 2 * math.pi) * 0.9 for i in range(8)]   # the wings are down in the middle of a beat
SPRITES = {
    "none": lambda p: None,
    **poses("fly", flying, [dict(lift=v) for v in BEAT]),
    **poses("form", flying, [dict(lift=0.3 + 0.075 * i, whole=0.1 + 0.11 * i) for i in range(8)]),
    **poses("draw", flying, [dict(lift=v, back=b) for v, b in ((0.2, 0.4), (0.6, 0.8), (0.95, 1))]),
    **poses("scream", flying, [dict(lift=v, scream=1) for v in (0.75, 0.55, 0.65, 0.45)]),
    **poses("up", flying, [dict(lift=v, scream=1, up=True) for v in (0.8, 0.1, -0.6, 0.1)]),
    **poses("stand", standing, [dict(breath=wave(i / 4)) for i in range(4)]),
    **poses("rise", standing, [dict(back=b, spread=s) for b, s in ((0.4, 0.2), (0.8, 0.6), (1, 1))]),
    **poses("call", standing, [dict(scream=1, spread=s) for s in (1, 0.85)]),
    **poses("low_form", mirrored(standing), [dict(crouch=1, whole=w) for w in (0.15, 0.35, 0.55, 0.75)]),
    **poses("low", mirrored(standing), [dict(crouch=1, breath=wave(i / 2 + 0.25)) for i in range(2)]),
    **poses("low_rise", mirrored(standing), [dict(crouch=0.4), dict(back=0.4, spread=0.2)]),
    "bell": bell,
}


def run(name, count):
    return [f"{name}_{i}" for i in range(count)]


FORM, SCREAM, CALL = run("form", 8), run("scream", 4), run("call", 2)
SUPER = SCREAM * 4

# Name, frames, whether it loops, pictures, and at which frame its scream is heard. Nobody walks long against a scream.
CLIPS = [
    ("Fly_Appear", 24, False, [*FORM, *2 * ["fly_0"], *2 * ["fly_1"]], None),
    ("Fly_Idle", 21, True, run("fly", 8), None),
    ("Fly_Tr_Scream", 24, False, [*run("draw", 3), "draw_2", *SCREAM[:2]], 18),
    ("Fly_LowIdle_Tr_Scream", 6, False, ["fly_5", "fly_6"], None),
    ("Fly_Scream", 8, True, SCREAM, None),
    ("Fly_SuperScream", 60, False, ["draw_1", "draw_2", "draw_2", *SUPER], 10),
    ("Fly_Scream_Tr_Idle", 12, False, ["draw_0", "fly_1"], None),
    ("Fly_Disappear", 20, False, [*FORM[::-1], *2 * ["none"]], None),
    ("FlyUp_Scream", 16, True, run("up", 4), None),
    ("Landed_Idle", 36, True, run("stand", 4), None),
    ("Landed_Tr_Scream", 26, False, [*run("rise", 3), "rise_2", CALL[0]], 20),
    ("Landed_Scream", 6, True, CALL, None),
    ("Landed_SuperScream", 48, False, CALL * 8, 2),
    ("Landed_Scream_Tr_Idle", 12, False, ["rise_1", "rise_0", "stand_0"], None),
    ("LandedLow_Appear", 16, False, [*run("low_form", 4), *2 * ["low_0"]], None),
    ("LandedLow_Idle", 36, True, run("low", 2), None),
    ("LandedLow_Tr_Scream", 14, False, ["low_0", *run("low_rise", 2)], None),
    ("Invisible", 1, True, ["none"], None),
]

# What else is heard of it, and at which frame.
SOUNDS = {
    "Fly_Appear": (2, "LongAppear"), "LandedLow_Appear": (2, "ShortAppear"), "Fly_Disappear": (2, "BigWing_Disappear"),
    "Fly_Idle": (4, "Wings_Normal"), "FlyUp_Scream": (4, "Big_Wing"),
    "Fly_Tr_Scream": (2, "Pre_Scream"), "Landed_Tr_Scream": (2, "Pre_Scream"), "LandedLow_Tr_Scream": (2, "Pre_Scream"),
}


def at(frame):     # never the first: a clip begins a little past its start
    assert frame > 1
    return round((frame - 1) / FRAMES_PER_SECOND, 4)


def write_controller():
    lines = []
    for name, frames, loops, pictures, scream in CLIPS:
        clip = {"length": round(frames / FRAMES_PER_SECOND, 4), "frames": frames, "loops": loops,
                "sprites": [f"art/bird.json#{pictures[i * len(pictures) // frames]}" for i in range(frames)]}
        events = []
        if name in SOUNDS:
            frame, sound = SOUNDS[name]
            events.append({"time": at(frame), "operation": "PlayAudioEvent", "argument": "Play_SFX_BossBird_" + sound})
        if scream:
            events += [{"time": at(scream), "operation": "SetMoveForwardDuration", "argument": SECONDS_AGAINST_IT},
                       {"time": at(scream), "operation": "PlayScreamSound"}]
        elif name in ("Fly_Scream_Tr_Idle", "Landed_Scream_Tr_Idle", "Invisible"):
            events.append({"time": 0 if loops else at(2), "operation": "ResetMoveForwardDuration"})
        if events:
            clip["events"] = events
        lines.append("  " + json.dumps({"name": "BirdBoss_" + name, "speedParameter": "TimeScale", "clip": clip}))
    lines.insert(0, lines.pop())   # it begins unseen
    # It comes with all of them so far; what only the fight needs has its place in the second file.
    for path in ("animations/creatures/BirdBoss.json", FULL):
        os.makedirs(os.path.dirname(os.path.join(ROOT, "data", path)), exist_ok=True)
        with open(os.path.join(ROOT, "data", path), "w") as file:
            file.write('{"parameters": [{"name": "TimeScale", "value": 1}], "states": [\n' + ",\n".join(lines) + "\n]}\n")


if __name__ == "__main__":
    feet = {name: [0.5, GROUND] for name in SPRITES if name.split("_")[0] in ("stand", "rise", "call")}
    feet |= {name: [0.5, round(GROUND - PIXELS_PER_UNIT / TILE, 4)] for name in SPRITES if name.startswith("low")}
    write_sheet("data/art/bird", drawn(SPRITES), PIXELS_PER_UNIT, {**feet, "bell": [0.5, 0.99]})
    write_controller()
