#!/usr/bin/env python3
"""Draws the stand-in sprites of the world's atlases and writes the bundles that hold them.

    tools/draw_atlases.py     writes data/streaming

A bundle without sprites has nothing to load yet; its scenes are still to be made.
"""
import json
import os

from draw_girl import GROUND, ROOT, TILE, Picture, write_png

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


def disc(p):
    p.limb((0.5, 0.5), (0.5, 0.5), 0.48, 0.48, (255, 255, 255))


def glow(p):
    def strength(i):
        x, y = (i % TILE + 0.5) / TILE * 2 - 1, (i // TILE + 0.5) / TILE * 2 - 1
        return max(0.0, 1 - (x * x + y * y) ** 0.5) ** 2
    p.pixels = [(*LIGHT, strength(i)) for i in range(TILE * TILE)]


BRIDGE = "BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_Assets"
TOWER = "Tower-Tower_Top-Tower_Colossus_Assets"
CAVE = "Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_Assets"
SKY = "Sky-Sky_Entry_Assets"
ATLASES = {   # tag: sprites
    "Lighthouse_Assets": (rock, lantern, boat, sign, bush),
    "Lighthouse_AssetsGlow": (glow,), "Lighthouse_AssetsSpriteMask": (disc,),
    BRIDGE: (rock, lantern, bush),
    BRIDGE + "Glow": (glow,), BRIDGE + "SpriteMask": (disc,), BRIDGE + "SpriteMaskGlow": (glow,),
    "Desert_Assets": (rock, cactus, jar), "Desert_AssetsGlow": (glow,), "Desert_AssetsSpriteMask": (disc,),
    "Desert_Slide_Assets": (rock, cactus, jar), "Desert_Slide_AssetsGlow": (glow,), "Desert_Slide_AssetsSpriteMask": (disc,),
    "Desert_Mill_Assets": (rock, cactus, jar), "Desert_Mill_AssetsSpriteMask": (disc,),
    "Forest_Assets": (rock, lantern, bush), "Forest_AssetsSpriteMask": (disc,),
    TOWER: (rock, lantern, bush), TOWER + "SpriteMask": (disc,),
    CAVE: (rock, lantern, bush), CAVE + "Glow": (glow,), CAVE + "SpriteMask": (disc,), CAVE + "SpriteMaskGlow": (glow,),
    SKY: (rock, lantern, bush), SKY + "Glow": (glow,), SKY + "SpriteMask": (disc,), SKY + "SpriteMaskGlow": (glow,)}

BUNDLES = ["additivefinalhub", "bridgehub_art-bridgehub-mainhub-mainhub_art",
           "cave-cave_colossus-cave_eelchase-cave_turtle", "desert", "desert_mill", "desert_slide", "forest", "insideboss",
           "lighthouse", "sky-sky_entry", "tower-tower_top-tower_colossus", "finalboss", "ink"]


def write_json(path, data):   # a line for each entry
    with open(os.path.join(ROOT, path), "w") as file:
        lines = [f"  {json.dumps(key)}: {json.dumps(value)}" for key, value in data.items()]
        file.write("{\n" + ",\n".join(lines) + "\n}\n" if lines else "{}\n")


def main():
    for folder in ("Android", "atlases"):
        os.makedirs(os.path.join(ROOT, "data/streaming", folder), exist_ok=True)
    for tag, sprites in ATLASES.items():
        picture_name = "_".join(draw.__name__ for draw in sprites) + ".png"   # atlases of the same sprites share it
        pictures = [Picture() for _ in sprites]
        for draw, picture in zip(sprites, pictures):
            draw(picture)
        rows = [b"".join(bytes(min(255, int(v + 0.5)) for r, g, b, a in p.pixels[y * TILE:][:TILE]
                               for v in (r, g, b, a * 255)) for p in pictures) for y in range(TILE)]
        write_png(os.path.join(ROOT, "data/streaming/atlases", picture_name), TILE * len(sprites), TILE, rows)
        write_json(f"data/streaming/atlases/{tag}.json", {"texture": picture_name, "sprites": {
            draw.__name__: {"rect": [i * TILE, 0, TILE, TILE], "pivot": [0.5, 0.5 if draw in (disc, glow) else GROUND]}
            for i, draw in enumerate(sprites)}})
    for bundle in BUNDLES:
        write_json(f"data/streaming/Android/{bundle}.high",
                   {tag: f"streaming/atlases/{tag}.json" for tag in ATLASES if bundle == tag.split("_Assets")[0].lower()})
    write_json("data/streaming/Android/girl.high", {"Girl_Controller": "animations/Girl_Controller.json"})


if __name__ == "__main__":
    main()
