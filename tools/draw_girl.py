#!/usr/bin/env python3
"""Draws the girl's stand-in figure and writes her animator controller.

    tools/draw_girl.py        writes data/art/girl.png, data/art/girl.json and data/animations/Girl_Controller.json

Each clip is a move (a function from its phase 0..1 to a pose) and a number of frames; the game's rules depend on the
frame counts and on which clips loop.
"""
import json
import math
import os
import re
import struct
import zlib

ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..")
TILE = 144                 # pixels of one picture
UNIT = 1.7                 # its side in the world
GROUND = 0.15              # height of the feet in it
MIDDLE = 0.5               # height of her middle
FRAMES_PER_SECOND = 24
POSES = 8                  # pictures of one move; half as many where she hardly moves
CALM = {"up", "slide", "heavy", "heavy_fall", "glide", "float", "dive", "sing", "sad", "fell", "ghost", "fall", "dash",
        "soar", "harden", "soften", "close", "spread", "collapse", "get_up", "recover", "lie",
        "stand_up", "stomp"}

SKIN, HAIR, DRESS, CAPE, SHOE = (244, 214, 196), (52, 60, 84), (222, 108, 92), (176, 74, 76), (70, 62, 84)
PALE = (206, 202, 208)
STONE, STONE_SHADE, STONE_DARK = (184, 187, 193), (110, 113, 127), (72, 76, 92)   # one of them stands out anywhere
GAP = 4                    # pixels by which each picture goes on around itself in a sheet: drawn small, neighbours mix


# --- drawing: shapes with soft edges, later ones over earlier ones ------------------------------------------------

class Picture:
    def __init__(self, size=None):
        self.size = size or TILE
        self.pixels = [(0.0, 0.0, 0.0, 0.0)] * (self.size * self.size)

    def fill(self, box, distance, color):
        x0, y0, x1, y1 = box
        for py in range(max(0, int((1 - y1) * self.size) - 2), min(self.size, int((1 - y0) * self.size) + 3)):
            for px in range(max(0, int(x0 * self.size) - 2), min(self.size, int(x1 * self.size) + 3)):
                cover = 0.5 - distance((px + 0.5) / self.size, 1 - (py + 0.5) / self.size) * self.size
                if cover <= 0:
                    continue
                cover = min(cover, 1.0)
                r, g, b, a = self.pixels[py * self.size + px]
                out = cover + a * (1 - cover)
                mix = lambda new, old: (new * cover + old * a * (1 - cover)) / out
                self.pixels[py * self.size + px] = (mix(color[0], r), mix(color[1], g), mix(color[2], b), out)

    def limb(self, a, b, ra, rb, color):
        """A line from a to b that is ra thick at one end and rb at the other."""
        (ax, ay), (bx, by) = a, b
        dx, dy = bx - ax, by - ay
        length = dx * dx + dy * dy or 1e-9
        r = max(ra, rb)

        def distance(x, y):
            t = min(1.0, max(0.0, ((x - ax) * dx + (y - ay) * dy) / length))
            return math.hypot(x - ax - t * dx, y - ay - t * dy) - (ra + (rb - ra) * t)
        self.fill((min(ax, bx) - r, min(ay, by) - r, max(ax, bx) + r, max(ay, by) + r), distance, color)

    def polygon(self, points, radius, color):
        """A convex outline, rounded by the radius."""
        def distance(x, y):
            inside, nearest = True, 1e9
            for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
                dx, dy = bx - ax, by - ay
                t = min(1.0, max(0.0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy or 1e-9)))
                nearest = min(nearest, math.hypot(x - ax - t * dx, y - ay - t * dy))
                inside = inside and dx * (y - ay) - dy * (x - ax) >= 0
            return (-nearest if inside else nearest) - radius
        xs, ys = [p[0] for p in points], [p[1] for p in points]
        self.fill((min(xs) - radius, min(ys) - radius, max(xs) + radius, max(ys) + radius), distance, color)

    def rows(self):
        values = bytes(min(255, int(v + 0.5)) for r, g, b, a in self.pixels for v in (r, g, b, a * 255))
        return [values[at:at + 4 * self.size] for at in range(0, len(values), 4 * self.size)]


def drawn(sprites, size=None):
    """What each function draws into a picture of its own."""
    pictures = {name: Picture(size) for name in sprites}
    for name, draw in sprites.items():
        draw(pictures[name])
    return {name: picture.rows() for name, picture in pictures.items()}


def turned(origin, angle, length):
    """The point at that distance; 0 degrees hangs down, positive swings forward (to the right)."""
    a = math.radians(angle)
    return origin[0] + math.sin(a) * length, origin[1] - math.cos(a) * length


DEFAULT = dict(hip=0.40, lean=0, body=0, near=(0, 0), far=(0, 0), near_arm=(0, 0), far_arm=(0, 0), cape=12, head=0,
               stone=0.0, pale=0.0, x=0.5)   # pale: before the world has any colour


def draw(pose):
    p = dict(DEFAULT, **pose)
    picture = Picture()
    stone = p["stone"]
    mix = lambda color, to, part: tuple(c + (t - c) * part for c, t in zip(color, to))
    tint = lambda color, to: mix(color, to, stone)
    faded = lambda color: mix(color, PALE, 0.6 * p["pale"])
    skin, hair, dress, cape = (tint(SKIN, STONE), tint(HAIR, STONE_DARK), tint(faded(DRESS), STONE),
                               tint(faded(CAPE), STONE_DARK))
    hip = (p["x"], p["hip"])
    lean = 180 - p["lean"]                       # the spine points up from the hip
    neck = turned(hip, lean, 0.25)
    head = turned(neck, lean - p["head"], 0.085)
    wide = 1 + 0.5 * stone

    def leg(angles, color, shoe):
        knee = turned(hip, angles[0] + p["body"], 0.125)
        foot = turned(knee, angles[1] + p["body"], 0.105)
        picture.limb(hip, knee, 0.028 * wide, 0.022 * wide, color)
        picture.limb(knee, foot, 0.022 * wide, 0.017 * wide, color)
        toe = turned(foot, angles[1] + p["body"] + 80, 0.03)
        picture.limb(foot, toe, 0.018 * wide, 0.014 * wide, shoe)

    def arm(angles, color):
        shoulder = turned(neck, lean + 180, 0.03)
        elbow = turned(shoulder, angles[0] + p["body"], 0.095)
        hand = turned(elbow, angles[1] + p["body"], 0.085)
        picture.limb(shoulder, elbow, 0.02 * wide, 0.016 * wide, color)
        picture.limb(elbow, hand, 0.016 * wide, 0.014 * wide, color)

    dark = lambda color: tuple(c * 0.82 for c in color)
    shoulder = turned(neck, lean + 180, 0.02)
    tip = turned(shoulder, -p["cape"] + p["body"], 0.30)
    low = turned(shoulder, -p["cape"] * 0.45 + p["body"], 0.27)
    arm(p["far_arm"], dark(skin))
    picture.polygon([shoulder, tip, low] if p["cape"] >= 0 else [shoulder, low, tip], 0.012, cape)
    leg(p["far"], dark(skin), dark(tint(SHOE, STONE_DARK)))
    leg(p["near"], skin, tint(SHOE, STONE_DARK))
    side = lambda point, angle, length: turned(point, angle, length)
    hem = turned(hip, lean + 180, 0.008)
    picture.polygon([side(neck, lean + 90, 0.035 * wide), side(neck, lean - 90, 0.035 * wide),
                     side(hem, lean - 90, 0.078 * wide), side(hem, lean + 90, 0.078 * wide)][::-1], 0.012, dress)
    if stone:   # hewn: the side away from the light
        picture.polygon([side(hem, lean + 90, 0.078 * wide), side(hem, lean - 90, 0.035), side(neck, lean + 90, 0.035 * wide)],
                        0.012, tint(faded(DRESS), STONE_SHADE))
    arm(p["near_arm"], mix(skin, STONE_SHADE, 0.4 * stone))
    picture.limb(turned(neck, lean, 0.01), neck, 0.018, 0.018, skin)
    back = turned(head, lean + 100, 0.022)
    picture.limb(back, turned(back, lean + 130, 0.05), 0.07, 0.03, hair)
    picture.limb(head, head, 0.062, 0.062, skin)
    top = turned(head, lean + 25, 0.02)
    picture.limb(top, turned(top, lean + 60, 0.01), 0.058, 0.05, hair)
    eye = turned(head, lean - 95, 0.036)
    picture.limb(eye, turned(eye, lean, 0.012), 0.007, 0.007, (40, 40, 56))
    return picture


# --- moves ---------------------------------------------------------------------------------------------------------

def wave(t, shift=0.0):
    return math.sin((t + shift) * 2 * math.pi)


def between(a, b, t):
    t = min(1.0, max(0.0, t))
    t = t * t * (3 - 2 * t)
    both = {k: (a.get(k, DEFAULT[k]), b.get(k, DEFAULT[k])) for k in {**a, **b}}
    mix = lambda x, y: tuple(i + (j - i) * t for i, j in zip(x, y)) if isinstance(x, tuple) else x + (y - x) * t
    return {k: mix(x, y) for k, (x, y) in both.items()}


def idle(t):
    return dict(hip=0.395 + 0.004 * wave(t), near=(4, -2), far=(-5, -8), near_arm=(-4 + 3 * wave(t), 8),
                far_arm=(8, 16), cape=10 + 3 * wave(t, 0.2))


def stride(t, thigh, knee, arms, bounce, lean, cape):
    s, c = wave(t), wave(t, 0.5)
    bend = lambda phase: -knee * max(0.0, wave(t, phase))
    return dict(hip=0.388 + bounce * abs(wave(t, 0.25)), lean=lean, near=(thigh * s, thigh * s * 0.6 + bend(0.30)),
                far=(thigh * c, thigh * c * 0.6 + bend(0.80)), near_arm=(arms * c, arms * c + arms * 0.9),
                far_arm=(arms * s, arms * s + arms * 0.9), cape=cape + 6 * wave(2 * t))


def walk(t): return stride(t, 24, 26, 18, 0.008, 3, 18)
def run(t): return stride(t, 46, 62, 44, 0.022, 14, 48)


CROUCH = dict(hip=0.31, lean=16, near=(62, -38), far=(50, -44), near_arm=(-28, -10), far_arm=(-20, 0), cape=4)
UP = dict(hip=0.42, lean=6, near=(40, -30), far=(-22, -42), near_arm=(120, 135), far_arm=(-40, -20), cape=4)
ARC = dict(hip=0.42, lean=2, near=(34, -20), far=(4, -46), near_arm=(78, 92), far_arm=(-66, -50), cape=34)
STAND = idle(0)
HEAVY = dict(stone=1.0, hip=0.36, lean=4, near=(10, 0), far=(-12, -6), near_arm=(-10, 8), far_arm=(14, 22), cape=2)
GLIDE = dict(hip=0.42, lean=24, near=(-34, -46), far=(-24, -60), near_arm=(104, 96), far_arm=(-96, -88), cape=88)
SAD = dict(hip=0.375, lean=16, head=28, near=(6, -6), far=(-6, -14), near_arm=(12, 14), far_arm=(16, 18), cape=4, pale=1.0)
FLAT = dict(hip=0.47, lean=82, body=-78, near=(0, -8), far=(-6, -18), near_arm=(170, 176), far_arm=(-20, -10), cape=8,
            x=0.44)
FELL = dict(hip=0.19, lean=34, head=46, near=(116, 8), far=(108, 2), near_arm=(46, 84), far_arm=(38, 76), cape=58, pale=1.0)
LYING = dict(hip=0.20, lean=88, body=-84, near=(0, -6), far=(-4, -12), near_arm=(186, 196), far_arm=(176, 160), cape=6,
             x=0.58)
STOMP = dict(HEAVY, hip=0.30, lean=14, near=(48, -30), far=(-36, -50))
SING = dict(hip=0.40, lean=-8, head=-14, near=(6, 0), far=(-8, -6), near_arm=(62, 110), far_arm=(-50, -96), cape=16)
SIT = dict(hip=0.27, lean=-22, near=(74, 62), far=(64, 48), near_arm=(-52, -40), far_arm=(110, 130), cape=60)
SPREAD = dict(hip=0.42, near=(-8, -26), far=(8, -30), near_arm=(128, 150), far_arm=(-128, -150), cape=50)


def diving(lean, **changes):
    """Stretched out; 90 degrees is ahead, 0 up. The middle of her lies in the middle of the picture."""
    a = math.radians(lean)
    return dict(FLAT, lean=lean, body=4 - lean, x=0.5 - 0.06 * math.sin(a), hip=0.5 - 0.06 * math.cos(a), **changes)


DIVE = diving(82)
DASH = diving(82, near_arm=(-6, -10), far_arm=(-14, -18), cape=2)
WINGS = dict(near_arm=(104, 88), far_arm=(-100, -84), near=(-4, -14), far=(-12, -26), cape=16)
SOAR, SOAR_UP = diving(82, **WINGS), diving(0, **WINGS)
TUCKED = dict(near=(70, -40), far=(56, -50), near_arm=(-40, -10), far_arm=(-56, -30), cape=6)


def fall(t):
    return dict(hip=0.42, lean=-4, near=(18 + 4 * wave(t), -16), far=(-10, -38 + 5 * wave(t)),
                near_arm=(132 + 10 * wave(t), 150), far_arm=(-128 + 10 * wave(t), -146), cape=150 + 8 * wave(t, 0.3))


def sway(pose, **changes):
    """A held pose in which some values swing."""
    def move(t):
        swung = dict(pose)
        for key, amount in changes.items():
            base = swung.get(key, DEFAULT[key])
            swung[key] = tuple(v + amount * wave(t) for v in base) if isinstance(base, tuple) else base + amount * wave(t)
        return swung
    return move


def blend(a, b):
    return lambda t: between(a, b, t)


def roll(t):
    """Curled up, backwards around her middle, which lies higher while she is on her head."""
    a = 2 * math.pi * t
    return dict(TUCKED, lean=-360 * t, head=40, body=360 * t, x=0.5 + 0.09 * math.sin(a), hip=0.415 - 0.12 * math.cos(a))


def lie_down(t):   # the second half of a roll
    return between(roll(0.25 + t / 2), dict(LYING, lean=LYING["lean"] - 360, body=LYING["body"] + 360), t ** 3)


def turn_over(pose):
    """Gravity has turned, and her picture with it: still upright, she rolls ahead onto her new feet, fastest at first."""
    def move(t):
        p = dict(DEFAULT, **between(between(pose, TUCKED, 4 * t), pose, 2 * t - 0.8))
        angle = -180 * (1 - t) ** 2
        a, low = math.radians(angle), p["hip"] - MIDDLE
        return dict(p, lean=p["lean"] - angle, body=angle, x=0.5 - low * math.sin(a), hip=MIDDLE + low * math.cos(a))
    return move


def turn(t):
    return between(dict(STAND, lean=-10, cape=-14), STAND, t)


def rise(to):
    """Out of a landing: up at once, and then she settles."""
    return lambda t: between(CROUCH, to, 1 - (1 - t) ** 3)


def sing_run(t):   # already on her way, the arms sink
    return dict(between(SING, run(0.1), t), **{part: walk(t)[part] for part in ("hip", "near", "far")})


def heavy_walk(t):
    return dict(stride(t, 20, 16, 10, 0.006, 6, 2), stone=1.0, hip=0.355)


def sad_walk(t):
    return dict(stride(t, 16, 18, 6, 0.004, 16, 4), head=28, pale=1.0)


MOVES = dict(
    idle=idle, walk=walk, run=run, turn=turn, start=blend(STAND, run(0.1)), stop=blend(dict(run(0.1), lean=-10), STAND),
    jump=blend(CROUCH, UP), up=sway(UP, cape=4), arc=blend(UP, fall(0)), fall=fall,
    land=blend(fall(0), CROUCH), rise=rise(STAND), rise_run=rise(run(0.1)), slide=sway(SIT, cape=8),
    heavy=sway(HEAVY, hip=0.002), heavy_walk=heavy_walk, harden=blend(STAND, HEAVY), soften=blend(HEAVY, STAND),
    heavy_fall=sway(dict(HEAVY, near=(30, -20), far=(20, -30)), lean=3), glide=sway(GLIDE, lean=3), spread=blend(UP, GLIDE),
    close=blend(GLIDE, fall(0)), soar=sway(SOAR, near_arm=26, far_arm=-26), gather=blend(fall(0), diving(8, **TUCKED)),
    gather_again=blend(SOAR_UP, diving(8, **TUCKED)), spring=blend(diving(82, **TUCKED), SOAR),
    soar_roll=lambda t: diving(82 + 360 * t, **WINGS), soar_over=blend(dict(SOAR, near_arm=(-100, -84), far_arm=(104, 88)), SOAR),
    soar_level=blend(SOAR, GLIDE), soar_upright=blend(SOAR_UP, GLIDE), soar_jump=blend(diving(0, **TUCKED), UP),
    soar_flip=lambda t: diving(180 * (1 - t) ** 2, **TUCKED), swim=sway(FLAT, near=22, far=-22),
    float=sway(SPREAD, near=14, far=-14), dive=sway(DIVE, cape=6), kick=sway(DIVE, near=20, far=-20),
    dash=sway(DASH, cape=4), immerse=blend(fall(0), diving(172)), emerge=blend(DIVE, fall(0)), sink=blend(HEAVY, diving(33)),
    unfold=blend(DIVE, GLIDE), dive_back=blend(diving(-82), DIVE), dive_up=blend(diving(-53), DIVE),
    dive_down=blend(diving(217), DIVE), stunt=lambda t: diving(82 + 360 * t), sing=sway(SING, near_arm=6),
    sing_start=blend(STAND, SING), sing_stop=blend(dict(run(0.1), lean=-10), SING), sing_end=blend(SING, STAND), sing_run=sing_run,
    sing_fall=blend(SING, fall(0)), sad=sway(SAD, hip=0.003),
    sad_walk=sad_walk, fell=sway(FELL, hip=0.002), collapse=blend(SAD, FELL),
    get_up=blend(FELL, SAD), recover=blend(FELL, STAND), lie=sway(LYING, hip=0.002), lie_down=lie_down,
    stand_up=blend(LYING, STAND), stomp=blend(STOMP, HEAVY), wind=lambda t: dict(walk(t), lean=34, cape=84),
    roll=roll, turn_over=turn_over(ARC), glide_over=turn_over(GLIDE), ghost=sway(GLIDE, hip=0.01))

# Where the girl's place lies in a picture: at her feet, or in her middle under water and in a flap. Some moves lead from one to the
# other.
PIVOTS = {move: (MIDDLE, MIDDLE) for move in ("dive", "kick", "dash", "dive_back", "dive_up", "dive_down", "stunt",
                                            "soar", "gather_again", "spring", "soar_roll", "soar_over")}
PIVOTS |= dict(immerse=(GROUND, MIDDLE), sink=(GROUND, MIDDLE), emerge=(MIDDLE, GROUND), unfold=(MIDDLE, GROUND), gather=(GROUND, MIDDLE),
               soar_level=(MIDDLE, GROUND), soar_upright=(MIDDLE, GROUND), soar_jump=(MIDDLE, GROUND),
               soar_flip=(MIDDLE, GROUND))


def pivot(move, t):
    start, end = PIVOTS.get(move, (GROUND, GROUND))
    return round(start + (end - start) * t * ends(move), 3)


# First rule that fits the state's name: move, frames, whether it loops.
CLIPS = [
    (r"Heavy_Ground_.*Idle_Tr_Walk$", "heavy_walk", 12, False), (r"Heavy_Ground_Walk_Tr_Idle$", "heavy", 10, False),
    (r"Sad_Idle$", "sad", 24, True), (r"Sad_Fell_Idle$", "fell", 24, True), (r"Sad_Walk$", "sad_walk", 24, True),
    (r"Sad_Idle_ChangeDir_Tr_Walk$", "sad_walk", 14, False), (r"Sad_Tr_Agility", "recover", 10, False),
    (r"Sad_Tr_Fell", "collapse", 10, False), (r"Sad_Fell_Tr_Idle", "get_up", 10, False),
    (r"Sad_.*Tr_Walk$", "sad_walk", 10, False), (r"Sad_", "sad", 10, False),
    (r"Agility_Idle$", "idle", 36, True), (r"Agility_Walk$", "walk", 24, True), (r"Agility_Run$", "run", 12, True),
    (r"Idle_Tr_Run$", "start", 9, False), (r"Walk_Tr_Run$|Wind_Walk_Tr_Run$", "start", 8, False),
    (r"Agility_Run_Tr_Idle$", "stop", 10, False), (r"Run_Tr_Walk$", "walk", 8, False),
    (r"Land_Tr_Run$", "rise_run", 12, False), (r"Land_Tr_Idle$", "rise", 12, False),
    (r"Run_ChangeDir$", "turn", 8, False), (r"Agility_Idle_SlowChangeDir$", "turn", 12, False),
    (r"Agility_Idle_ChangeDir$", "turn", 8, False), (r"Agility_Walk_ChangeDir$", "turn", 12, False),
    (r"Idle_Tr_Walk$", "walk", 12, False), (r"Walk_Tr_Idle$", "idle", 10, False), (r"SingNoVoice", "sing", 24, False),
    (r"Agility_Change_Gravity", "turn_over", 12, False), (r"Tr_Jump$", "jump", 4, False), (r"Jump_In$", "up", 8, True),
    (r"Jump_Arc$", "arc", 10, False), (r"Jump_Fall$", "fall", 12, True), (r"Jump_Land$", "land", 3, False),
    (r"Jump_Fall_", "fall", 8, False), (r"Agility_Slide$", "slide", 12, True), (r"Tr_Slide$", "slide", 8, False),
    (r"Wind_Walk$", "wind", 12, True), (r"Wind_Stumble$", "roll", 12, True), (r"Wind_Down$", "lie", 12, True),
    (r"Stumble_Tr_Down$", "lie_down", 8, False), (r"Wind_Down_Tr_Up$", "stand_up", 8, False),
    (r"Wind_Tr_Heavy$", "harden", 8, False), (r"Wind|Stumble", "wind", 8, False),
    (r"Heavy_Swim_Tr_Dive$", "sink", 10, False), (r"Swim_(Up_Loop|Idle|Loop)$", "swim", 16, True), (r"Agility_.*Swim", "swim", 8, False),
    (r"Heavy_Ground_Walk$", "heavy_walk", 48, True), (r"Heavy_Ground_(Land_)?Idle$", "heavy", 32, True),
    (r"Heavy_Ground_Transform$", "harden", 16, False), (r"Heavy_Ground_Landing$", "stomp", 14, False),
    (r"Heavy_InAir_Transform$", "harden", 10, False), (r"Heavy_Ground_.*Walk", "heavy_walk", 10, False),
    (r"Heavy_Ground_Detransform$", "soften", 14, False), (r"Heavy_InAir_Fall$", "heavy_fall", 8, True),
    (r"Heavy_Swim_(Fall|Up)$", "heavy_fall", 10, True), (r"Heavy_", "heavy", 10, False),
    (r"Glide_Loop$", "glide", 14, True), (r"Glide_Tr_Loop", "spread", 16, False), (r"Glide_Tr_Fall$", "close", 12, False),
    (r"Glide_Change_Gravity$", "glide_over", 12, False),
    (r"Flap_Loop$", "soar", 12, True), (r"Flap_Prepare$", "gather", 10, False), (r"Flap_Tr_Flap$", "gather_again", 10, False),
    (r"Flap_Tr_Loop$", "spring", 10, False), (r"Flap_LoopRoll$", "soar_roll", 10, False), (r"Flap_Loop_FlipTurn$", "soar_over", 10, False),
    (r"Flap_Loop_45Tr_Glide$", "soar_level", 12, False), (r"Flap_Loop_90Tr_Glide$", "soar_upright", 12, False),
    (r"Flap_Tr_DoubleJump$", "soar_jump", 10, False), (r"Flap_Change_Gravity$", "soar_flip", 10, False),
    (r"Flap_", "soar", 10, False), (r"Landing_Loop$", "float", 12, True), (r"Lightness_.*Glide", "glide", 12, False),
    (r"Lightness_", "float", 10, False), (r"Dive_(Idle|SmallTurnUpLoop|SmallTurnDownLoop)$", "dive", 14, True),
    (r"Dive_Swim$", "kick", 14, True), (r"Dive_Idle_Tr_Swim$", "kick", 24, False),
    (r"Dive_Boost$", "dash", 13, False),   # longer than BoostDuration: only then her speed wears off
    (r"Dive_Transform$", "immerse", 12, False), (r"Dive_Tr_Glide$", "unfold", 12, False),
    (r"Dive_Swim_Tr_Fall$", "emerge", 12, False), (r"Dive_180Turn$", "dive_back", 10, False),
    (r"Dive_135Turn$", "dive_up", 10, False), (r"Dive_minus135Turn$", "dive_down", 10, False),
    (r"Dive_Stunt$", "stunt", 10, False), (r"Dive_", "dive", 10, False), (r"Sing_Idle$", "sing", 12, True),
    (r"Idle_Tr_Sing$", "sing_start", 10, False), (r"Run_Tr_Sing$", "sing_stop", 10, False),
    (r"Sing_Tr_AgilityIdle$", "sing_end", 10, False), (r"Sing_Tr_AgilityRun$", "sing_run", 10, False),
    (r"Sing_idle_Tr_InAir$", "sing_fall", 10, False), (r"Sing", "sing", 10, False), (r"Ghost", "ghost", 12, True)]

def poses(move):
    return POSES // 2 if move in CALM else POSES


def ends(move):
    """What stretches a move so that its last picture shows its end; what is repeated ends with its first one."""
    return 1 if any(loops and move == repeated for _, repeated, _, loops in CLIPS) else poses(move) / (poses(move) - 1)


MOVES = {name: lambda t, move=move, whole=ends(name): move(t * whole) for name, move in MOVES.items()}

# What is heard and felt of each move, and when it holds her: every rule that fits the state's name adds to its events. A
# context may add more; the next move lets her go in any case.
# frames, operation, argument
EVENTS = [
    (r"Heavy_(Ground|InAir)_Transform$|Heavy_Ground_Landing$|Wind_Tr_Heavy$|Sad_Tr_Fell$", (0,), "DisableContextMovement", None),
    (r"Heavy_Ground_Transform$", (13,), "EnableContextMovement", None),
    (r"Heavy_Ground_Landing$", (9,), "EnableContextMovement", None),
    (r"Tr_Slide$", (1,), "TriggerRumbleFX", "Slide"),
    (r"Agility_Run$", (2, 8), "TriggerFX", "Run_Step"), (r"Idle_Tr_Run$", (4,), "TriggerFX", "Run_Step"),
    (r"(Walk|Land|Wind_Walk)_Tr_Run$|Run_ChangeDir$|Tr_AgilityRun$", (6,), "TriggerFX", "Run_Step"),
    (r"Run_ChangeDir$", (1,), "TriggerFX", "Run_ChangeDirection"), (r"Agility_Run_Tr_Idle$", (2,), "TriggerFX", "Break"),
    (r"Agility_Run_Tr_Idle$", (2,), "TriggerClothRustleSoundFX", "Break"),
    (r"Agility_Walk$", (5, 17), "TriggerFX", "Walk_Step"), (r"Agility_Wind_Walk$", (3, 9), "TriggerFX", "Walk_Step"),
    (r"Agility_(Idle|Run)_Tr_Walk$|Agility_Walk_(ChangeDir|Tr_Idle)$|Agility_Idle_.*ChangeDir$|Tr_Wind$|Sing_Idle_Turn$",
     (5,), "TriggerFX", "Walk_Step"),
    (r"Agility_.*ChangeDir$|Idle_Turn$|Idle_Tr_Sing$|Change_Gravity$|Glide_ChangeDir$", (1,),
     "TriggerClothRustleSoundFX", "Movement"),
    (r"Tr_Jump$", (0,), "TriggerClothRustleSoundFX", "Jump"),
    (r"Jump_Land$", (1,), "TriggerFX", "Land"), (r"Jump_Land$", (1,), "TriggerClothRustleSoundFX", "Land"),
    (r"Stumble_Tr_Down$", (7,), "TriggerFX", "Land"), (r"Stumble_Tr_Down$", (7,), "TriggerClothRustleSoundFX", "Land"),
    (r"Wind_Tr_Stumble$", (2,), "TriggerFX", "Break"), (r"Wind_Down_Tr_Up$|Fell_Tr_Idle$", (1,), "TriggerClothRustleSoundFX", "WakeUp"),
    (r"Sad_Walk$", (5, 17), "TriggerFX", "Sad_Step"), (r"Sad_Idle.*_Tr_Walk$|Sad_Walk_Tr_Idle$|Sad_.*Dir_Tr_Idle$", (6,), "TriggerFX", "Sad_Step"),
    (r"Sad_Tr_Fell$", (4,), "TriggerClothRustleSoundFX", "Fall_Tired"),
    (r"Heavy_Ground_Walk$", (10, 34), "TriggerFX", "Heavy_Step"),
    (r"Heavy_Ground_(.*Idle_Tr_Walk|Walk_.*)$", (6,), "TriggerFX", "Heavy_Step"),
    (r"Heavy_.*Transform$|Wind_Tr_Heavy$", (0,), "TriggerClothRustleSoundFX", "Heavy_Transform"),
    (r"Heavy_Ground_Transform$|Wind_Tr_Heavy$", (7,), "TriggerFX", "Heavy_SmallStomp"),
    (r"Heavy_Ground_Detransform$|Fall_From_Heavy$|Heavy_Swim_Tr_", (0,), "TriggerClothRustleSoundFX", "Heavy_DeTransform"),
    (r"Agility_Swim_(Up_)?Loop$", (4, 12), "TriggerFX", "Swim_Stroke"),
    (r"Swim_(Up_)?ChangeDir$|Tr_Swim_Up$|Swim_Up_Tr_Swim$|Swim_Idle_Tr_Loop$", (4,), "TriggerFX", "Swim_Stroke"),
    (r"Dive_Boost$", (0,), "TriggerFX", "Swim_Boost"), (r"Dive_(Swim|Idle_Tr_Swim)$", (7,), "TriggerFX", "Swim_Stroke"),
    (r"Dive_(Flip|.*\d+Turn|Stunt_Tr_Swim)$", (3,), "TriggerFX", "Swim_Stroke"),
]


def write_png(path, width, height, rows):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    with open(path, "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)) +
                   chunk(b"IDAT", zlib.compress(b"".join(b"\0" + row for row in rows), 9)) + chunk(b"IEND", b""))


def write_sheet(path, pictures, pixels_per_unit=100, pivots={}, texture=None):
    """Pictures of one size, each given as its rows of pixels, in one PNG, and their list beside it."""
    texture = texture or os.path.basename(path) + ".png"
    columns = math.ceil(len(pictures) ** 0.5)
    cells = [[row[:4] * GAP + row + row[-4:] * GAP for row in rows[:1] * GAP + rows + rows[-1:] * GAP]
             for rows in pictures.values()]
    width, height = len(cells[0][0]) // 4, len(cells[0])
    cells += [[bytes(4 * width)] * height] * (-len(cells) % columns)
    rows = [b"".join(line) for at in range(0, len(cells), columns) for line in zip(*cells[at:at + columns])]
    write_png(os.path.join(ROOT, os.path.dirname(path), texture), columns * width, len(rows), rows)
    sprites = {name: {"rect": [i % columns * width + GAP, i // columns * height + GAP, width - 2 * GAP, height - 2 * GAP],
                      **({"pivot": pivots[name]} if name in pivots else {})} for i, name in enumerate(pictures)}
    with open(os.path.join(ROOT, path + ".json"), "w") as file:
        lines = ",\n".join(f"  {json.dumps(name)}: {json.dumps(sprite)}" for name, sprite in sprites.items())
        file.write(f'{{"texture": "{texture}", "pixelsPerUnit": {pixels_per_unit}, "sprites": {{\n{lines}\n}}}}\n')


def main():
    phases = {f"{move}_{i}": (move, i / poses(move)) for move in MOVES for i in range(poses(move))}
    write_sheet("data/art/girl", {name: draw(MOVES[move](t)).rows() for name, (move, t) in phases.items()},
                round(TILE / UNIT, 3), {name: [0.5, pivot(move, t)] for name, (move, t) in phases.items()})

    header = open(os.path.join(ROOT, "src/character/MainCharacterAnimations.h")).read()
    states = []
    for name in re.findall(r"\b(Girl_\w+)", header):
        move, frames, loops = next((m, f, l) for pattern, m, f, l in CLIPS if re.search(pattern, name))
        count = poses(move)
        picture = lambda i: int(i * count / frames) if loops else round(i * (count - 1) / max(1, frames - 1))
        clip = {"length": round(frames / FRAMES_PER_SECOND, 4), "frames": frames, "loops": loops,
                "sprites": [f"art/girl.json#{move}_{picture(i)}" for i in range(frames)]}
        events = [(frame, operation, argument) for pattern, at, operation, argument in EVENTS if re.search(pattern, name)
                  for frame in at]
        if events:
            clip["events"] = [{"time": round(frame / FRAMES_PER_SECOND, 4), "operation": operation} |
                              ({"argument": argument} if argument else {}) for frame, operation, argument in sorted(events)]
        states.append({"name": name, "speedParameter": "TimeScale", "clip": clip})

    with open(os.path.join(ROOT, "data/animations/Girl_Controller.json"), "w") as file:   # a line for each state
        lines = ",\n".join("  " + json.dumps(state) for state in states)
        file.write(f'{{"parameters": [{{"name": "TimeScale", "value": 1}}], "states": [\n{lines}\n]}}\n')


if __name__ == "__main__":
    main()
