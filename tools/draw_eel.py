#!/usr/bin/env python3
"""Draws the eels that dart past the great one, and writes the animator controller of its head.

    tools/draw_eel.py     writes data/art/eels.png, data/art/eels.json and data/animations/creatures/Eel.json

The great one itself is made of shapes: its jaws turn about the neck, and a turtle comes out of it in the end.
"""
import json
import math
import os

from draw_creatures import DARK, LIGHT, SHADE, wave
from draw_girl import ROOT, drawn, write_sheet

FRAMES = 8


def eel(phase, length, width):
    def draw(p):
        def spine(s):                              # 0 at the nose, 1 at the tail
            return 0.5 + length * (0.5 - s), 0.5 + 0.07 * (0.3 + s) * wave(phase - 1.4 * s)
        steps = 30
        for i in range(steps):
            a, b = i / steps, (i + 1) / steps
            thick = lambda s: width * min(1, 0.35 + 6 * s) * (1 - s) ** 0.6 + 0.003
            p.limb(spine(a), spine(b), thick(a), thick(b), LIGHT if i % 5 else SHADE)
        x, y = spine(0.05)
        p.limb((x, y + width * 0.3), (x, y + width * 0.3), width * 0.2, width * 0.2, DARK)
    return draw


# State: its length, whether it loops, and keys (part of the length, degrees between the jaws).
JAWS = dict(
    Eel_Idle=(2, True, [(0, 6), (0.5, 14), (1, 6)]),
    Eel_Appear=(1, False, [(0, 70), (0.6, 60), (1, 6)]),
    Eel_IdleMouth=(1.2, False, [(0, 40), (0.7, 40), (1, 6)]),
    Eel_Turn_180=(0.8, False, [(0, 6), (1, 6)]),
    Eel_Turn_360=(1, False, [(0, 6), (1, 6)]),
    Eel_Bite=(0.6, False, [(0, 6), (0.4, 70), (0.55, 0), (1, 6)]),
    Eel_StrongBiteIn=(0.4, False, [(0, 6), (1, 50)]),
    Eel_StrongBitePrepareOut=(0.8, False, [(0, 50), (1, 95)]),
    Eel_StrongBiteOut=(0.7, False, [(0, 95), (0.12, 0), (0.7, 0), (1, 6)]),
    Eel_Divide=(0.8, False, [(0, 6), (0.5, 80), (1, 80)]),
    Eel_Die=(1.6, False, [(0, 50), (0.4, 100), (1, 20)]),
    Eel_TurtleSwim=(1.4, True, []),
    Eel_TurtleDisappear=(2, False, []))


def track(path, property, keys):
    return {"object": path, "property": property,
            "curve": {"m_Keys": [{"time": round(t, 3), "value": round(v, 3)} for t, v in keys]}}


def state(name, length, loops, jaws):
    at = lambda keys: [(t * length, v) for t, v in keys]
    turtle = name.startswith("Eel_Turtle")
    tracks = [track("Upper jaw", "rotation", at([(t, v * 0.4) for t, v in jaws])),
              track("Lower jaw", "rotation", at([(t, -v * 0.6) for t, v in jaws]))] if jaws else []
    eel, shell = [(0, 1)], [(0, 0)]                # how much of either is there
    if turtle:
        eel, shell = shell, eel
    if name == "Eel_Die":
        eel, shell = [(0, 1), (0.4, 1), (0.5, 0)], [(0, 0), (0.36, 0), (0.5, 1)]
    if name == "Eel_Divide":
        eel = [(0, 1), (1, 0)]
    if name == "Eel_Appear":
        eel = [(0, 0), (0.4, 1)]
    if name == "Eel_TurtleDisappear":
        shell = [(0, 1), (0.3, 1), (1, 0)]
    body = [(0, 1), (0.27, 1), (0.42, 0)] if name == "Eel_Die" else eel   # no open neck is left behind
    turn = {"Eel_Turn_180": [(i / 8, -math.cos(math.pi * i / 8)) for i in range(9)],
            "Eel_Turn_360": [(i / 12, math.cos(2 * math.pi * i / 12)) for i in range(13)]}.get(name)
    tracks += [track("Face", "scale.x", at(eel)), track("Face", "scale.y", at(turn or eel)),
               track("Body", "StripRenderer.color.a", at(body)),
               track("Turtle", "scale.x", at(shell)), track("Turtle", "scale.y", at(shell))]
    if turtle:
        stroke = [(i / 8, 28 * wave(i / 8)) for i in range(9)]
        tracks += [track("Front flipper", "rotation", at(stroke)),
                   track("Back flipper", "rotation", at([(t, -v) for t, v in stroke]))]
    return {"name": name, "clip": {"length": length, "loops": loops, "tracks": tracks}}


def write_animations():
    states = ",\n".join("    " + json.dumps(state(name, *row)) for name, row in JAWS.items())
    with open(os.path.join(ROOT, "data/animations/creatures/Eel.json"), "w") as file:
        file.write('{\n  "parameters": [{"name": "Death", "trigger": true}],\n'
                   '  "transitions": [{"to": "Eel_Die", "conditions": [{"parameter": "Death"}]}],\n'
                   f'  "states": [\n{states}\n  ]\n}}\n')


if __name__ == "__main__":
    write_sheet("data/art/eels", drawn({**{f"long_{i}": eel(i / FRAMES, 0.94, 0.028) for i in range(FRAMES)},
                                        **{f"little_{i}": eel(i / FRAMES, 0.8, 0.05) for i in range(FRAMES)}}), 32)
    write_animations()
