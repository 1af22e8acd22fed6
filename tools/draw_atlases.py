#!/usr/bin/env python3
"""Draws the stand-in sprites of the world's atlases and writes the bundles that hold them.

    tools/draw_atlases.py     writes data/streaming
"""
import json
import math
import os

from draw_girl import GROUND, ROOT, TILE, drawn, turned, write_sheet

WOOD, WOOD_LIGHT, STONE, STONE_LIGHT = (94, 72, 66), (142, 108, 88), (98, 114, 116), (134, 148, 144)
LEAF, LEAF_LIGHT, CLAY, CLAY_LIGHT, SAND = (62, 104, 88), (96, 138, 104), (158, 88, 66), (196, 122, 88), (196, 172, 136)
IRON, LIGHT = (46, 62, 66), (255, 226, 160)
Y = GROUND


def rock(p):
    p.polygon([(0.2, Y), (0.8, Y), (0.7, Y + 0.2), (0.45, Y + 0.3), (0.28, Y + 0.18)], 0.03, STONE)
    p.polygon([(0.36, Y + 0.2), (0.6, Y + 0.19), (0.47, Y + 0.28)], 0.015, STONE_LIGHT)


def lantern(p):
    p.limb((0.5, Y - 0.03), (0.5, Y + 0.6), 0.022, 0.016, IRON)
    p.limb((0.5, Y + 0.58), (0.66, Y + 0.62), 0.012, 0.012, IRON)
    p.polygon([(0.62, Y + 0.46), (0.7, Y + 0.46), (0.71, Y + 0.56), (0.61, Y + 0.56)], 0.012, IRON)
    p.polygon([(0.635, Y + 0.475), (0.685, Y + 0.475), (0.69, Y + 0.545), (0.63, Y + 0.545)], 0, LIGHT)


def boat(p):
    p.limb((0.5, Y + 0.1), (0.5, Y + 0.7), 0.014, 0.01, WOOD)
    p.polygon([(0.54, Y + 0.26), (0.8, Y + 0.26), (0.54, Y + 0.66)], 0.008, (226, 214, 190))
    p.polygon([(0.26, Y), (0.74, Y), (0.88, Y + 0.16), (0.1, Y + 0.18)], 0.02, CLAY)
    p.limb((0.1, Y + 0.18), (0.88, Y + 0.16), 0.018, 0.018, WOOD_LIGHT)


def sign(p):
    p.limb((0.5, Y - 0.03), (0.5, Y + 0.4), 0.02, 0.018, WOOD)
    p.polygon([(0.32, Y + 0.26), (0.66, Y + 0.28), (0.76, Y + 0.34), (0.66, Y + 0.4), (0.32, Y + 0.38)], 0.01, WOOD_LIGHT)


def bush(p):
    for x, y, r, color in ((0.34, 0.1, 0.14, LEAF), (0.66, 0.1, 0.13, LEAF), (0.5, 0.18, 0.18, LEAF),
                           (0.46, 0.24, 0.09, LEAF_LIGHT), (0.3, 0.15, 0.06, LEAF_LIGHT)):
        p.limb((x, Y + y), (x, Y + y), r, r, color)


def cactus(p):
    for a, b in (((0.5, Y), (0.5, Y + 0.55)), ((0.5, Y + 0.2), (0.68, Y + 0.24)), ((0.68, Y + 0.24), (0.68, Y + 0.42)),
                 ((0.5, Y + 0.28), (0.34, Y + 0.3)), ((0.34, Y + 0.3), (0.34, Y + 0.4))):
        p.limb(a, b, 0.055, 0.05, LEAF)
    p.limb((0.485, Y + 0.05), (0.485, Y + 0.55), 0.012, 0.012, LEAF_LIGHT)


def jar(p):
    p.polygon([(0.42, Y), (0.58, Y), (0.64, Y + 0.2), (0.55, Y + 0.32), (0.45, Y + 0.32), (0.36, Y + 0.2)], 0.025, CLAY)
    p.limb((0.43, Y + 0.37), (0.57, Y + 0.37), 0.022, 0.022, CLAY_LIGHT)
    p.limb((0.37, Y + 0.2), (0.63, Y + 0.2), 0.014, 0.014, SAND)


def shards(p):
    """The lower half of a jar."""
    p.polygon([(0.42, Y), (0.58, Y), (0.64, Y + 0.2), (0.57, Y + 0.13), (0.52, Y + 0.2), (0.46, Y + 0.1), (0.36, Y + 0.19)],
              0.02, CLAY)
    p.polygon([(0.7, Y), (0.79, Y), (0.74, Y + 0.07)], 0.012, CLAY_LIGHT)


def disc(p):
    p.limb((0.5, 0.5), (0.5, 0.5), 0.48, 0.48, (255, 255, 255))


def glow(p):
    def strength(i):
        x, y = (i % TILE + 0.5) / TILE * 2 - 1, (i // TILE + 0.5) / TILE * 2 - 1
        return max(0.0, 1 - (x * x + y * y) ** 0.5) ** 2
    p.pixels = [(*LIGHT, strength(i)) for i in range(TILE * TILE)]


# --- the great one at the end, veiled ------------------------------------------------------------------------------

VEIL, VEIL_LIGHT, HAIR, SKIN = (186, 168, 202), (222, 208, 226), (112, 94, 138), (240, 222, 214)


# In the order in which she takes them: the pictures on the way there, her height, how far she leans, angle and length of
# her left and her right arm, and the size of the light that she holds.
POSES = {
    "stands": (1, 1.15, 0, -9, 0.253, 9, 0.253, 0),
    "opens": (8, 1.15, 0, -103.5, 0.257, 103.5, 0.257, 0),
    "gathers": (8, 1.05, 0.03, 10.6, 0.163, -10.6, 0.163, 0.035),
    "kneels": (8, 0.8, 0.05, 12.1, 0.143, -12.1, 0.143, 0.035),
    "breathes": (4, 0.82, 0.045, 13, 0.133, -13, 0.133, 0.035),
    "bows": (24, 0.62, 0.12, 7.1, 0.161, 32, 0.189, 0)}


def veiled(p, height, lean, left_angle, left_length, right_angle, right_length, light):
    shoulder, head = (0.5 + lean / 2, Y + 0.52 * height), (0.5 + lean, Y + 0.64 * height)
    p.limb(head, (0.5 - 0.1 + lean / 3, Y + 0.2 * height), 0.075, 0.05, HAIR)
    p.polygon([(0.3 - 0.1 * (1 - height), Y - 0.1), (0.7 + 0.1 * (1 - height), Y - 0.1),
               (shoulder[0] + 0.07, shoulder[1]), (shoulder[0] - 0.07, shoulder[1])], 0.03, VEIL)
    p.polygon([(0.47, Y - 0.1), (0.62, Y - 0.1), (shoulder[0] + 0.05, shoulder[1]), (shoulder[0], shoulder[1])], 0.01,
              VEIL_LIGHT)
    for side, angle, length in ((-1, left_angle, left_length), (1, right_angle, right_length)):
        start = (shoulder[0] + side * 0.07, shoulder[1])
        hand = turned(start, angle, length)
        p.limb(start, hand, 0.04, 0.022, VEIL_LIGHT)
        p.limb(hand, hand, 0.022, 0.022, SKIN)
    p.limb(head, head, 0.066, 0.066, SKIN)
    p.limb((head[0] - 0.02, head[1] + 0.035), (head[0] + 0.01, head[1] + 0.045), 0.058, 0.05, HAIR)
    if light:
        p.limb((shoulder[0], shoulder[1] - 0.16), (shoulder[0], shoulder[1] - 0.16), light, light, LIGHT)


def great_one():
    """Her poses, and the way to each: "opens_1" and so on."""
    pictures, before = {}, None
    for name, (steps, *pose) in POSES.items():
        for step in range(1, steps):
            t = step / steps
            between = [a + (b - a) * t * t * (3 - 2 * t) for a, b in zip(before, pose)]
            pictures[f"{name}_{step}"] = lambda p, between=between: veiled(p, *between)
        pictures[name] = lambda p, pose=pose: veiled(p, *pose)
        before = pose
    return pictures


def hand(p):   # from below, open
    p.limb((0.5, 0), (0.5, 0.3), 0.08, 0.07, SAND)
    for x, y in ((0.24, 0.52), (0.36, 0.68), (0.5, 0.73), (0.64, 0.68)):
        p.limb((0.5 + (x - 0.5) * 0.45, 0.36), (x, y), 0.05, 0.032, SAND)
    p.limb((0.56, 0.3), (0.78, 0.46), 0.045, 0.034, SAND)
    p.limb((0.46, 0.36), (0.54, 0.36), 0.11, 0.11, SAND)


def star(p):
    for point in ((0.5, 0.95), (0.5, 0.05), (0.82, 0.5), (0.18, 0.5)):
        p.limb((0.5, 0.5), point, 0.05, 0.003, (255, 250, 236))


# --- ink that spreads over a picture ---------------------------------------------------------------------------------

INK_FRAMES = 10
GREAT_INK_FRAMES = 31   # of one that fills the sky


def ink(frame, frames):
    """How far it has come: nothing is seen at the first frame, all at the last."""
    def draw(p):
        come = frame / (frames - 1) * 1.1

        def strength(i):
            x, y = (i % p.size + 0.5) / p.size, (i // p.size + 0.5) / p.size
            late = math.hypot(x - 0.5, y - 0.6) + 0.1 * math.sin(17 * x + 5 * y) * math.cos(13 * y - 4 * x) + \
                0.05 * math.sin(41 * x - 23 * y) + 0.15
            return min(1.0, max(0.0, (come - late) / 0.07))
        p.pixels = [(255, 255, 255, strength(i)) for i in range(p.size * p.size)]
    return draw


def toadstool(p):
    p.limb((0.5, 0.12), (0.5, 0.52), 0.055, 0.04, (214, 206, 180))
    p.polygon([(0.16, 0.5), (0.84, 0.5), (0.74, 0.7), (0.5, 0.8), (0.26, 0.7)], 0.03, CLAY)
    for x, y, r in ((0.36, 0.62, 0.035), (0.54, 0.7, 0.03), (0.68, 0.59, 0.03), (0.5, 0.56, 0.022)):
        p.limb((x, y), (x, y), r, r, SAND)
    p.limb((0.24, 0.12), (0.24, 0.24), 0.02, 0.016, (214, 206, 180))
    p.limb((0.2, 0.26), (0.28, 0.26), 0.035, 0.035, CLAY_LIGHT)


def summit(p):   # the way that lies ahead: a light over the highest stone
    p.polygon([(0.1, 0.1), (0.9, 0.1), (0.56, 0.56), (0.48, 0.56)], 0.01, VEIL)
    p.polygon([(0.5, 0.1), (0.9, 0.1), (0.56, 0.56), (0.52, 0.56)], 0.005, HAIR)
    p.limb((0.52, 0.76), (0.52, 0.76), 0.085, 0.085, LIGHT)
    for x, y in ((0.34, 0.72), (0.38, 0.88), (0.52, 0.94), (0.66, 0.88), (0.7, 0.72)):
        p.limb((x, y), (x, y), 0.012, 0.012, LIGHT)


def inked(prefix, *pictures, frames=INK_FRAMES):
    return {**{f"{prefix}_{i}": ink(i, frames) for i in range(frames)}, **{draw.__name__: draw for draw in pictures}}


# --- the atlases -----------------------------------------------------------------------------------------------------

BRIDGE = "BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_Assets"
TOWER = "Tower-Tower_Top-Tower_Colossus_Assets"
CAVE = "Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_Assets"
SKY = "Sky-Sky_Entry_Assets"
ATLASES = {   # tag: sprites
    "Lighthouse_Assets": (rock, lantern, boat, sign, bush),
    "Lighthouse_AssetsGlow": (glow,), "Lighthouse_AssetsSpriteMask": (disc,),
    BRIDGE: (rock, lantern, bush),
    BRIDGE + "Glow": (glow,), BRIDGE + "SpriteMask": (disc,), BRIDGE + "SpriteMaskGlow": (glow,),
    "Desert_Assets": (rock, cactus, jar, shards), "Desert_AssetsGlow": (glow,), "Desert_AssetsSpriteMask": (disc,),
    "Desert_Slide_Assets": (rock, cactus, jar, shards), "Desert_Slide_AssetsGlow": (glow,), "Desert_Slide_AssetsSpriteMask": (disc,),
    "Desert_Mill_Assets": (rock, cactus, jar, shards), "Desert_Mill_AssetsSpriteMask": (disc,),
    "Forest_Assets": (rock, lantern, bush), "Forest_AssetsSpriteMask": (disc,),
    TOWER: (rock, lantern, bush), TOWER + "SpriteMask": (disc,),
    CAVE: (rock, lantern, bush), CAVE + "Glow": (glow,), CAVE + "SpriteMask": (disc,), CAVE + "SpriteMaskGlow": (glow,),
    SKY: (rock, lantern, bush), SKY + "Glow": (glow,), SKY + "SpriteMask": (disc,), SKY + "SpriteMaskGlow": (glow,),
    "AdditiveFinalHub_Assets": (star,), "AdditiveFinalHub_AssetsGlow": (glow,), "InsideBoss_Assets": (hand,),
    "Z6_FinalBoss_Atlas": great_one(),
    "InkGirlAtlas": inked("Ink_Varu", frames=GREAT_INK_FRAMES),
    "InkMushroomAtlas": inked("InkMushroom", toadstool), "InkTopAtlas": inked("InkTop", summit)}
SIZES = {"Z6_FinalBoss_Atlas": 360}   # of those that are seen large

BUNDLES = ["additivefinalhub", "bridgehub_art-bridgehub-mainhub-mainhub_art",
           "cave-cave_colossus-cave_eelchase-cave_turtle", "desert", "desert_mill", "desert_slide", "forest", "insideboss",
           "lighthouse", "sky-sky_entry", "tower-tower_top-tower_colossus", "finalboss", "ink"]
GIRL = {
    "Girl_Controller": "animations/Girl_Controller.json",
    "MainCharacter_YellowHand": "templates/story/YellowHand.json", "BossGirlIntro": "templates/story/BossGirlIntro.json",
    **{clip: f"animations/story/{clip}.json" for clip in (
        "FinalBoss06_Absorb_Girl", "FinalBoss06_Absorb_Girl_KneeledLoop", "FinalBoss07_Girl_KneelTrFall",
        "FinalBoss08_Girl_Fall")}}


def bundle_of(tag):
    return "finalboss" if tag.startswith("Z6") else "ink" if tag.startswith("Ink") else tag.split("_Assets")[0].lower()


def write_json(path, data):   # a line for each entry
    with open(os.path.join(ROOT, path), "w") as file:
        lines = [f"  {json.dumps(key)}: {json.dumps(value)}" for key, value in data.items()]
        file.write("{\n" + ",\n".join(lines) + "\n}\n" if lines else "{}\n")


def main():
    for folder in ("Android", "atlases"):
        os.makedirs(os.path.join(ROOT, "data/streaming", folder), exist_ok=True)
    for tag, sprites in ATLASES.items():
        if not isinstance(sprites, dict):
            sprites = {draw.__name__: draw for draw in sprites}
        size = SIZES.get(tag, TILE)
        picture_name = ("_".join(sprites) if len(sprites) < 6 else tag) + ".png"   # the same sprites share it
        write_sheet(f"data/streaming/atlases/{tag}", drawn(sprites, size), texture=picture_name, pivots={
            name: [0.5, GROUND] for name, draw in sprites.items() if draw not in (disc, glow, star) and not tag.startswith("Ink")})
    for bundle in BUNDLES:
        write_json(f"data/streaming/Android/{bundle}.high",
                   {tag: f"streaming/atlases/{tag}.json" for tag in ATLASES if bundle == bundle_of(tag)})
    write_json("data/streaming/Android/girl.high", GIRL)


if __name__ == "__main__":
    main()
