#!/usr/bin/env python3
"""Makes every sound of the game but its music (make_music.py).

    tools/make_sounds.py [WORD...]      writes data/sounds/*/*.ogg, or only those with one of the words in their names

data/sounds/*.json says what plays them.
"""
import sys
import zlib

import numpy as np

from synth import (RATE, arch, band, echo, fold, glide, grains, mix, noise, ring, seamless, swell, time, wander, write)

SOUNDS = {}
D, E, FIS, A, B = 293.66, 329.63, 369.99, 440.0, 493.88     # everything that has a pitch is in tune with the music
SCALE = [D, E, FIS, A, B, 2 * D, 2 * E, 2 * FIS, 2 * A, 2 * B, 4 * D]


def sound(name, count=1, **options):
    """The function gives the sound `name`, or `count` of them that differ."""
    def add(make):
        for i in range(count):
            SOUNDS[f"{name}_{i + 1}" if count > 1 else name] = (make, options)
        return make
    return add


# --- her steps: heel and ball of a light foot ---------------------------------------------------------------------

def step(rng, heel, ball, gap=0.045):
    return mix((0, heel), (gap * rng.uniform(0.8, 1.2), ball * 0.6))


def thud(rng, low, length=0.05):
    t = time(length * 4)
    return np.sin(glide(t, [(0, low * 1.6), (length, low)])) * swell(t, 0.002, length)


def surface(name, make):
    def foot(rng):
        return step(rng, make(rng), make(rng))
    sound("girl/step_" + name, 4)(foot)


def tap(rng, frequency, decay, partials=(1, 2.7, 5.1), hit=0.3):
    t = time(decay * 3)
    f = frequency * rng.uniform(0.94, 1.06)
    modes = [(f * p, 0.8 ** i, decay / (1 + i * 0.7)) for i, p in enumerate(partials)]
    return ring(t, modes) * 0.5 + band(noise(rng, decay * 3), 800, 5000) * swell(t, 0.001, 0.012) * hit


def soft(rng, low, high, decay, attack=0.006):
    t = time(decay * 2.5)
    return band(noise(rng, decay * 2.5), low, high) * swell(t, attack, decay)


surface("sand", lambda r: mix((0, soft(r, 500, 3500, 0.07, 0.012)), (0, 0.7 * grains(r, 0.17, 60, 1800, 7000, 0.002, 1.6))))
surface("grass", lambda r: mix((0, soft(r, 900, 5000, 0.08, 0.015)), (0, 0.5 * thud(r, 90))))
surface("leaves", lambda r: mix((0, soft(r, 1500, 6000, 0.06)), (0, 1.2 * grains(r, 0.2, 45, 1500, 8000, 0.005, 1.5))))
surface("rock", lambda r: mix((0, tap(r, 420, 0.03, (1, 2.3, 3.9), 0.8)), (0, 0.5 * thud(r, 110))))
surface("concrete", lambda r: mix((0, soft(r, 300, 2600, 0.035, 0.002)), (0, 0.7 * thud(r, 130))))
surface("wood", lambda r: mix((0, tap(r, 190, 0.07, (1, 2.4, 4.2), 0.35)), (0, 0.5 * thud(r, 95))))
surface("metal", lambda r: tap(r, 640, 0.16, (1, 1.52, 2.76, 4.1), 0.25))
surface("ice", lambda r: mix((0, tap(r, 1250, 0.05, (1, 1.7, 2.9), 0.5)), (0, 0.6 * grains(r, 0.15, 25, 3000, 10000, 0.002))))
surface("moss", lambda r: mix((0, soft(r, 250, 1400, 0.09, 0.02)), (0, 0.6 * thud(r, 80))))


@sound("girl/step_water", 4)
def step_water(rng):
    return mix((0, soft(rng, 500, 4500, 0.09, 0.015)), (0.03, 0.5 * drops(rng, 0.25, 5)))


def chime_step(name, octave, decay):
    @sound("girl/step_" + name, 5)
    def foot(rng):
        note = octave * SCALE[rng.integers(0, 6)]
        return mix((0, tap(rng, note, decay, (1, 2.01, 3.9), 0.08) * 0.6), (0, soft(rng, 400, 2500, 0.05) * 0.6))


chime_step("crystal", 4, 0.25)
chime_step("magic", 2, 0.35)
chime_step("constellation", 4, 0.45)


# --- water ----------------------------------------------------------------------------------------------------------

def drop(rng, low=500, high=2200):
    """A bubble that closes rings upwards."""
    t = time(0.09)
    f = np.exp(rng.uniform(np.log(low), np.log(high)))
    return np.sin(glide(t, [(0, f), (0.09, f * rng.uniform(1.3, 2))])) * swell(t, 0.003, rng.uniform(0.02, 0.06))


def drops(rng, seconds, count, low=500, high=2200, early=1.0):
    return mix(*[(rng.random() ** early * seconds, drop(rng, low, high) * rng.uniform(0.2, 1)) for _ in range(count)])


def splash(rng, size):
    t = time(0.5 + size)
    body = band(noise(rng, 0.5 + size), 200, 3500) * swell(t, 0.02, 0.25 + 0.3 * size)
    spray = band(noise(rng, 0.5 + size), 2500, 9000) * swell(t, 0.05, 0.2 + 0.4 * size) * 0.4
    return mix((0, body + spray), (0.02, thud(rng, 70, 0.1) * size), (0.08, drops(rng, 0.4 + size * 0.6, int(14 + 30 * size), early=1.5) * 0.7))


@sound("girl/splash_in", 2)
def splash_in(rng): return splash(rng, 0.5)


@sound("girl/splash_big", 2)
def splash_big(rng): return splash(rng, 1.1)


@sound("girl/splash_out", 2)
def splash_out(rng): return mix((0, band(splash(rng, 0.2), 700, None)), (0.1, drops(rng, 0.8, 18, 900, 3000)))


@sound("girl/swim", 3)
def swim(rng):
    t = time(0.8)
    stroke = band(noise(rng, 0.8), 150, 1100) * arch(t, 1.5) * (0.7 + 0.3 * wander(rng, 0.8, 9))
    return mix((0, stroke), (0.15, drops(rng, 0.45, 10, 250, 900) * 0.35))


@sound("girl/swim_boost", 2)
def swim_boost(rng):
    t = time(1.2)
    rush = band(noise(rng, 1.2), 120, 1800) * swell(t, 0.08, 0.6)
    return mix((0, rush), (0.05, drops(rng, 0.9, 45, 300, 1500, 1.5) * 0.5), (0, np.sin(glide(t, [(0, 90), (0.3, 200), (1.2, 70)])) * swell(t, 0.1, 0.4) * 0.5))


# --- her dress, and what she becomes --------------------------------------------------------------------------------

def cloth(rng, seconds, low=900, high=5500, flutter=18):
    t = time(seconds)
    return band(noise(rng, seconds), low, high) * arch(t) * (0.25 + wander(rng, seconds, flutter) ** 2)


@sound("girl/cloth", 5, level=0.07)
def cloth_short(rng): return cloth(rng, rng.uniform(0.2, 0.35))


@sound("girl/cloth_long", 3, level=0.07)
def cloth_long(rng): return cloth(rng, rng.uniform(0.5, 0.8), flutter=12)


@sound("girl/flutter", loops=True, level=0.08)
def flutter(rng):
    seconds = 5.5
    flaps = 0.2 + wander(rng, seconds, 11) ** 3 + 0.5 * wander(rng, seconds, 3) ** 2
    return seamless(band(noise(rng, seconds), 180, 2400, 1) * flaps, 1)


@sound("girl/wings", 2)
def wings(rng):     # her dress opens
    t = time(1.1)
    air = band(noise(rng, 1.1), 250, 2800) * swell(t, 0.09, 0.5)
    light = sum(np.sin(2 * np.pi * f * t) * swell(np.maximum(t - i * 0.05, 0), 0.08, 0.6) for i, f in enumerate(SCALE[5:9]))
    return echo(rng, air * 0.8 + light * 0.09, 1.2, 0.3)


@sound("girl/flap", 3)
def flap(rng):
    t = time(0.55)
    return mix((0, band(noise(rng, 0.55), 120, 1500) * swell(t, 0.07, 0.22)), (0.05, cloth(rng, 0.3) * 0.5), (0.02, thud(rng, 75, 0.09) * 0.5))


@sound("girl/flap_prepare")
def flap_prepare(rng):
    t = time(0.6)
    return band(noise(rng, 0.6), 300, 2200) * (t / 0.6) ** 2 * np.cos(np.pi / 2 * t / 0.6) ** 0.3


@sound("girl/slide", loops=True)
def slide(rng):
    seconds = 4.5
    sand = band(noise(rng, seconds), 700, 5200, 1) * (0.7 + 0.3 * wander(rng, seconds, 12))
    return seamless(sand + grains(rng, seconds, 900, 1500, 7000, 0.003) * 0.8, 0.8)


@sound("girl/skid", 2)
def skid(rng):
    t = time(0.45)
    return band(noise(rng, 0.45), 600, 4500) * swell(t, 0.03, 0.25) + grains(rng, 0.45, 80, 1500, 7000, 0.003, 1.5)


@sound("girl/heavy_step", 3)
def heavy_step(rng): return mix((0, thud(rng, 55, 0.14) * 1.5), (0, soft(rng, 150, 900, 0.1, 0.003)), (0.03, grains(rng, 0.35, 30, 400, 3500, 0.006, 2) * 0.6))


@sound("girl/stomp", 3)
def stomp(rng):
    t = time(0.9)
    return mix((0, np.sin(glide(t, [(0, 130), (0.08, 55), (0.9, 38)])) * swell(t, 0.002, 0.45) * 2),
               (0, soft(rng, 120, 1600, 0.18, 0.002) * 1.4), (0.04, grains(rng, 1.0, 110, 300, 4000, 0.008, 2.2)))


@sound("girl/heavy_on")
def heavy_on(rng):
    t = time(0.8)
    stone = grains(rng, 0.8, 260, 200, 2600, 0.007, 0.6) * (t / 0.8)[:int(0.8 * RATE)]
    return mix((0, stone), (0, np.sin(glide(t, [(0, 220), (0.7, 60)])) * arch(t) * 0.7), (0.62, thud(rng, 52, 0.2) * 1.6))


@sound("girl/heavy_off")
def heavy_off(rng):
    t = time(0.7)
    return mix((0, grains(rng, 0.6, 160, 500, 5000, 0.006, 2)), (0, np.sin(glide(t, [(0, 80), (0.6, 330)])) * arch(t) * 0.4), (0.1, cloth(rng, 0.5)))


# --- her song: three phrases that lead into one another, two seconds each -------------------------------------------

def sing(rng, notes, seconds, breath=0.02):
    """(start, frequency) pairs, sung on one breath with a closed, warm vowel."""
    t = time(seconds)
    points = []
    for i, (start, f) in enumerate(notes):
        points += [(start, f), ((notes[i + 1][0] if i + 1 < len(notes) else seconds) - 0.09, f)]
    vibrato = 1 + 0.006 * np.sin(2 * np.pi * 5.2 * t + rng.uniform(0, 6)) * np.clip(t * 1.5 - 0.3, 0, 1)
    f0 = np.exp(np.interp(t, *map(np.array, zip(*[(s, np.log(f)) for s, f in points])))) * vibrato
    phase = 2 * np.pi * np.cumsum(f0) / RATE
    out = np.zeros(len(t))
    for h in range(1, 12):
        f = f0 * h
        formants = np.exp(-((f - 420) / 260) ** 2) + 0.35 * np.exp(-((f - 950) / 300) ** 2) + 0.06 * np.exp(-((f - 2700) / 500) ** 2)
        out += np.sin(phase * h) * (formants + 0.02) / h ** 0.4
    air = band(noise(rng, seconds), 1200, 5000) * breath
    return (out + air) * np.clip(t / 0.16, 0, 1) ** 1.5 * np.clip((seconds - t) / 0.9, 0, 1) ** 1.3


PHRASES = [[(0, A), (0.9, B), (1.35, 2 * D)], [(0, 2 * E), (0.9, 2 * D), (1.35, B)], [(0, A), (0.9, FIS), (1.35, A)]]
for number, phrase in enumerate(PHRASES):
    sound(f"girl/song_{number + 1}", level=0.13, quality=4)(
        lambda rng, phrase=phrase: echo(rng, sing(rng, phrase, 2.7), 1.6, 0.35)[:3 * RATE])


@sound("girl/song_tap", 3)
def song_tap(rng): return echo(rng, sing(rng, [(0, SCALE[rng.integers(2, 6)])], 0.9), 1.2, 0.35)


@sound("girl/song_light", level=0.05)
def song_light(rng):        # what answers her voice
    t = time(2.2)
    return echo(rng, sum(np.sin(2 * np.pi * f * t) * swell(np.maximum(t - i * 0.12, 0), 0.2, 1.0) for i, f in enumerate([2 * D, 2 * A, 4 * D])), 1.5, 0.4)


@sound("girl/breath", 2, level=0.05)
def breath(rng):
    t = time(0.8)
    return band(noise(rng, 0.8), 700, 3200) * arch(t, 2) + 0.02 * sing(rng, [(0, D * 0.99), (0.4, D * 0.94)], 0.8)


# --- weather and places: long loops, in stereo -------------------------------------------------------------------------

LONG = dict(loops=True, level=0.08, quality=0, rate=32000)


def wide(rng, make, seconds):
    return np.stack([make(rng, seconds), make(rng, seconds)], axis=1)


def gusts(rng, seconds, low, high, whistle=0.0):
    body = band(noise(rng, seconds), low, high) * (0.35 + 0.65 * wander(rng, seconds, 0.5))
    if whistle:
        f = 500 + 500 * wander(rng, seconds, 0.7)
        tone = np.sin(2 * np.pi * np.cumsum(f) / RATE) * band(noise(rng, seconds), None, 12, 1)
        body = body + whistle * tone / np.abs(tone).max() * wander(rng, seconds, 0.6) ** 2 * np.abs(body).max()
    return body


def place(name, make, seconds=11, **options):
    sound("world/" + name, **{**LONG, **options})(lambda rng: seamless(wide(rng, make, seconds), 2))


place("wind", lambda r, s: gusts(r, s, 90, 700, 0.05))
place("wind_high", lambda r, s: gusts(r, s, 200, 1300, 0.15))
place("storm", lambda r, s: gusts(r, s, 70, 1800, 0.2) + 0.5 * gusts(r, s, 1500, 6000))
place("rain", lambda r, s: band(noise(r, s), 900, 9000, 1) * 0.25 + grains(r, s, int(s * 260), 1200, 9000, 0.002))
place("shore", lambda r, s: band(noise(r, s), 200, 2600, 1) * (0.06 + wander(r, s, 0.55) ** 3))
place("deep", lambda r, s: band(noise(r, s), 35, 220) * (0.5 + 0.5 * wander(r, s, 0.6)) + mix((0, np.zeros(int(s * RATE))), (0, drops(r, s - 0.2, 14, 180, 420) * 0.1))[:int(s * RATE)])


NEAR = dict(loops=True, level=0.08)     # short, in mono: it is heard where it is


@sound("world/stream", **NEAR)
def stream(rng): return seamless(mix((0, band(noise(rng, 5.6), 300, 1800, 1) * 0.25), (0, drops(rng, 5.4, 260, 350, 1500) * 0.6))[:int(5.6 * RATE)], 1)


@sound("world/waterfall_near", **NEAR)
def waterfall_near(rng): return seamless(band(noise(rng, 5.6), 150, 4500, 1) * (0.8 + 0.2 * wander(rng, 5.6, 6)), 1)


@sound("world/cave", **LONG)
def cave(rng):
    seconds = 13
    hum = wide(rng, lambda r, s: band(noise(r, s), 50, 260, 1) * (0.5 + 0.5 * wander(r, s, 0.4)) * 0.5, seconds)
    out = np.zeros((int((seconds + 3) * RATE), 2))
    for _ in range(11):
        one = echo(rng, drop(rng, 700, 1800) * rng.uniform(0.3, 1), 2.2, 0.6)
        start, side = int(rng.random() * (seconds - 0.5) * RATE), rng.uniform(0.2, 0.8)
        out[start:start + len(one)] += one[:, None] * [side, 1 - side]
    out = fold(out, seconds - 2)
    return seamless(hum, 2)[:len(out)] * 0.8 + out * 1.3


def call(rng, low, high):
    """A small bird, a few notes."""
    parts, start, base = [], 0, rng.uniform(low, high)
    for _ in range(rng.integers(2, 6)):
        t = time(rng.uniform(0.05, 0.13))
        f = base * rng.uniform(0.85, 1.2)
        parts.append((start, np.sin(glide(t, [(0, f), (t[-1] / 2, f * rng.uniform(1.05, 1.3)), (t[-1], f * rng.uniform(0.8, 1.1))])) * arch(t, 1.5)))
        start += t[-1] + rng.uniform(0.02, 0.08)
    return mix(*parts)


@sound("world/woods", **LONG)
def woods(rng):
    seconds = 15
    leaves = wide(rng, lambda r, s: band(noise(r, s), 700, 5000, 1) * (0.2 + wander(r, s, 0.6) ** 2) * 0.35, seconds)
    out = np.zeros((int((seconds + 3) * RATE), 2))
    for _ in range(9):
        one = echo(rng, call(rng, 2200, 4200) * rng.uniform(0.2, 0.7), 1.2, 0.5)
        start, side = int(rng.random() * (seconds - 2) * RATE), rng.uniform(0.1, 0.9)
        out[start:start + len(one)] += one[:, None] * [side, 1 - side]
    out = fold(out, seconds - 2)
    return seamless(leaves, 2)[:len(out)] + out * 0.3


# --- things -----------------------------------------------------------------------------------------------------------

def wood_creak(rng, seconds, low=180):
    t = time(seconds)
    rate = 25 + 45 * wander(rng, seconds, 4)
    pulses = np.diff(np.floor(np.cumsum(rate) / RATE), prepend=0) * rng.uniform(0.5, 1, len(t))
    body = ring(time(0.08), [(low, 1, 0.03), (low * 2.3, 0.7, 0.025), (low * 4.1, 0.5, 0.02), (low * 6.7, 0.3, 0.012)])
    return np.convolve(pulses, body)[:len(t)] * arch(t)


def bell(rng, f, seconds, bright=1.0):
    t = time(seconds)
    modes = [(f * p, g * bright ** i, seconds * d) for i, (p, g, d) in enumerate(
        [(0.5, 0.5, 0.9), (1, 1, 0.7), (1.19, 0.5, 0.5), (1.5, 0.35, 0.4), (2, 0.5, 0.35), (2.66, 0.25, 0.22), (3.98, 0.15, 0.12)])]
    return ring(t, modes) * np.clip(t / 0.002, 0, 1)


def glass(rng, f, seconds=1.2):
    t = time(seconds)
    return ring(t, [(f, 1, seconds * 0.6), (f * 2.76, 0.25, seconds * 0.25), (f * 5.4, 0.1, seconds * 0.1)]) * np.clip(t / 0.004, 0, 1)


def shimmer(rng, notes, gap=0.07, seconds=1.4):
    return echo(rng, mix(*[(i * gap, glass(rng, f, seconds) * 0.9 ** i) for i, f in enumerate(notes)]), 1.5, 0.35)


@sound("things/creak", 3)
def creak(rng): return wood_creak(rng, rng.uniform(0.6, 1.0), rng.uniform(140, 240))


@sound("things/knock", 3)
def knock(rng): return mix((0, tap(rng, 160, 0.1, (1, 2.4, 4.2), 0.5)), (0, thud(rng, 70, 0.08)))


@sound("things/gears", loops=True, level=0.08)
def gears(rng):
    seconds, teeth = 4, 16
    out = np.zeros(int((seconds + 1) * RATE))
    for i in range(teeth):
        one = tap(rng, 210 if i % 4 else 150, 0.07, (1, 2.6, 4.4), 0.4) * (1 if i % 4 == 0 else 0.5)
        start = int(i * seconds / teeth * RATE)
        out[start:start + len(one)] += one
    return fold(out, seconds) + 0.12 * seamless(band(noise(rng, seconds + 1), 90, 500, 1), 1)[:int(seconds * RATE)]


@sound("things/grind", loops=True, level=0.08)
def grind(rng):
    s = 4.8
    return seamless(band(noise(rng, s), 60, 420, 1) * (0.6 + 0.4 * wander(rng, s, 14)) + 0.8 * grains(rng, s, 500, 150, 1800, 0.008), 0.8)


@sound("things/mill", loops=True, level=0.08)
def mill(rng):      # a slow wheel of cloth and wood
    seconds = 5.6
    out = np.zeros(int((seconds + 2) * RATE))
    for i in range(4):
        for offset, one in ((0, cloth(rng, 1.1, 120, 900, 8) * 0.9), (0.4, wood_creak(rng, 0.7, 150 + 20 * i) * 0.25)):
            start = int((i * seconds / 4 + offset) * RATE)
            out[start:start + len(one)] += one
    return fold(out, seconds)


@sound("things/unlock", 2)
def unlock(rng): return mix((0, knock(rng)), (0.12, tap(rng, 330, 0.12, (1, 2.4), 0.2)), (0.2, shimmer(rng, [2 * D, 2 * A], 0.09) * 0.4))


@sound("things/rustle", 4, level=0.08)
def rustle(rng): return mix((0, cloth(rng, 0.7, 1500, 8000, 14)), (0, grains(rng, 0.6, 60, 1800, 8000, 0.004) * 0.6))


@sound("things/branches", 2)
def branches(rng): return mix((0, rustle(rng)), (0.05, wood_creak(rng, 0.5, 260) * 0.5))


def rubble(low, high, modes):
    def make(rng):
        t = time(0.3)
        parts = [(0, band(noise(rng, 0.3), 80, high) * swell(t, 0.002, 0.12) * 1.4), (0, thud(rng, 55, 0.15) * 1.5)]
        for _ in range(16):
            parts.append((0.04 + rng.random() ** 2 * 1.1, tap(rng, np.exp(rng.uniform(np.log(low), np.log(high / 2))), 0.04, modes, 0.6) * rng.uniform(0.1, 0.5)))
        return mix(*parts)
    return make


sound("things/break_rock", 2)(rubble(200, 2400, (1, 2.3, 3.9)))
sound("things/break_wood", 2)(rubble(180, 1600, (1, 2.4, 4.2)))
sound("things/break_jar", 2)(rubble(700, 6000, (1, 1.7, 2.9)))


@sound("things/jar", 3)
def jar(rng): return mix(*[(i * 0.09 * rng.uniform(0.8, 1.2), tap(rng, 620, 0.07, (1, 1.6, 2.8), 0.3) * rng.uniform(0.3, 1)) for i in range(4)])


@sound("things/bell_small", 3)
def bell_small(rng): return bell(rng, [2 * A, 2 * B, 4 * D][rng.integers(3)], 2.2, 0.9)


@sound("things/bell_big", 2)
def bell_big(rng): return mix((0, bell(rng, D / 2, 5.5)), (0, thud(rng, 60, 0.12) * 0.6))


@sound("things/pop", 4)
def pop(rng):
    t = time(0.22)
    f = SCALE[rng.integers(0, 5)]
    return np.sin(glide(t, [(0, f * 0.6), (0.05, f * 1.5), (0.22, f * 1.4)])) * swell(t, 0.006, 0.09)


@sound("things/glow", 4, level=0.08)
def glow(rng): return shimmer(rng, [SCALE[rng.integers(5, 8)], SCALE[rng.integers(7, 11)]], 0.1)


@sound("things/dim", level=0.08)
def dim(rng): return shimmer(rng, [2 * A, 2 * FIS, 2 * D], 0.1)


@sound("things/ice", 2)
def ice(rng): return mix((0, grains(rng, 0.7, 90, 2500, 11000, 0.003, 1.5)), (0, shimmer(rng, [4 * D, 4 * FIS], 0.05, 0.8) * 0.5))


@sound("things/flower", 3)
def flower(rng): return mix((0, cloth(rng, 0.6, 500, 3500, 9) * 0.5), (0.05, shimmer(rng, SCALE[4:8], 0.09, 1.0) * 0.5))


@sound("things/air", 2)
def air(rng):
    t = time(1.6)
    return band(noise(rng, 1.6), 150, 1300, 1) * arch(t, 2)


@sound("things/rumble", 2)
def rumble(rng):
    t = time(3.2)
    return band(noise(rng, 3.2), 28, 160, 1) * arch(t, 1.2) * 2 + grains(rng, 3.2, 160, 120, 1500, 0.01) * arch(t) * 0.5


@sound("things/power", level=0.11)
def power(rng):     # she has won something for good
    t = time(3.0)
    rise = sum(np.sin(2 * np.pi * f * t) * swell(np.maximum(t - i * 0.22, 0), 0.5, 1.8) for i, f in enumerate([D, A, 2 * D, 2 * FIS, 2 * A]))
    return echo(rng, mix((0, rise * 0.25), (0.9, shimmer(rng, [2 * D, 2 * FIS, 2 * A, 4 * D], 0.12, 2.0) * 0.6)), 2.5, 0.4)


@sound("things/magic", loops=True, level=0.05)
def magic(rng):
    seconds = 6
    t = time(seconds)
    return sum(np.sin(2 * np.pi * round(f * seconds) / seconds * t) * (0.1 + wander(rng, seconds, 0.8, True)) / (i + 1) for i, f in enumerate([D, A, 2 * D, 2 * FIS, 2 * A]))


# --- fireflies: her own small notes -----------------------------------------------------------------------------------

for place_in_line in range(6):
    sound(f"fireflies/place_{place_in_line + 1}", level=0.09)(lambda rng, i=place_in_line: shimmer(rng, [SCALE[i + 3]], seconds=1.3))


@sound("fireflies/follow", 3, level=0.08)
def follow(rng): return shimmer(rng, [SCALE[5 + i] for i in rng.permutation(3)], 0.08, 0.9)


@sound("fireflies/leave", level=0.07)
def leave(rng): return shimmer(rng, [2 * B, 2 * A, 2 * FIS], 0.09, 0.9)


@sound("fireflies/complete", level=0.11)
def complete(rng): return shimmer(rng, [D, FIS, A, 2 * D, 2 * FIS, 2 * A, 4 * D], 0.11, 2.2)


@sound("fireflies/wrong", level=0.08)
def wrong(rng): return shimmer(rng, [A * 0.5, A * 0.5 * 1.06], 0.12, 0.8)


# --- animals ----------------------------------------------------------------------------------------------------------

def voice(rng, points, seconds, vowel=(600, 1300), rough=0.0):
    """A throat: a buzzing tone through two resonances."""
    t = time(seconds)
    phase = glide(t, points) + rough * np.cumsum(rng.standard_normal(len(t))) * 0.05
    f0 = np.exp(np.interp(t, *map(np.array, zip(*[(s, np.log(f)) for s, f in points]))))
    out = np.zeros(len(t))
    for h in range(1, 25):
        f = f0 * h
        if f.min() > 9000:
            break
        out += np.sin(phase * h) / h ** 0.5 * sum(np.exp(-((f - v) / (v * 0.25 + 80)) ** 2) for v in vowel)
    return out * arch(t, 0.6)


@sound("animals/call", 4, level=0.08)
def bird_call(rng): return echo(rng, call(rng, 2000, 3800), 0.9, 0.3)


@sound("animals/fly_up", 2)
def fly_up(rng): return mix(*[(i * 0.085 * rng.uniform(0.9, 1.1), cloth(rng, 0.11, 500, 4000, 30) * 0.93 ** i) for i in range(14)])


@sound("animals/wings", 3, level=0.08)
def small_wings(rng): return mix(*[(i * 0.06, cloth(rng, 0.08, 900, 5000, 30) * 0.85 ** i) for i in range(6)])


@sound("animals/clicks", 3, level=0.07)
def clicks(rng): return mix(*[(rng.random() * 0.4, tap(rng, 1500, 0.015, (1, 2.1), 0.8) * rng.uniform(0.3, 1)) for _ in range(7)])


@sound("animals/shell", 3, level=0.08)
def shell(rng): return mix((0, tap(rng, 500, 0.04, (1, 2.3, 3.7), 0.6)), (0.05, soft(rng, 400, 2500, 0.1)))


@sound("animals/fish", 3, level=0.08)
def fish(rng): return mix((0, band(noise(rng, 0.5), 150, 1200) * arch(time(0.5), 2)), (0.1, drops(rng, 0.3, 7, 400, 1300) * 0.4))


@sound("animals/big_fish", 2)
def big_fish(rng): return mix((0, band(noise(rng, 2), 60, 500) * arch(time(2), 2)), (0.3, voice(rng, [(0, 90), (0.8, 150), (1.4, 110)], 1.4, (250, 600)) * 0.4))


@sound("animals/butterflies", loops=True, level=0.05)
def butterflies(rng):
    s = 4.8
    return seamless(band(noise(rng, s), 1500, 6000, 1) * (0.15 + wander(rng, s, 26) ** 3) * (0.4 + wander(rng, s, 1.5)), 0.8)


@sound("animals/turtle", 2)
def turtle(rng): return echo(rng, voice(rng, [(0, 98), (0.7, 147), (1.8, 110)], 1.9, (300, 750)), 2, 0.4)


@sound("animals/villager", 4, level=0.08)
def villager(rng):
    f = rng.uniform(260, 340)
    return voice(rng, [(0, f), (0.1, f * 1.25), (0.24, f * rng.uniform(0.85, 1.3))], 0.25, (700, 1500))


def little(name, count, syllables, level=0.09):
    """Her companion speaks in few syllables."""
    @sound("companion/" + name, count, level=level)
    def speak(rng):
        parts, start = [], 0
        for a, b, seconds in syllables:
            f = 330 * rng.uniform(0.95, 1.05)
            parts.append((start, voice(rng, [(0, f * a), (seconds, f * b)], seconds, (650 * rng.uniform(0.9, 1.1), 1500))))
            start += seconds + 0.03
        return mix(*parts)


little("show", 2, [(1, 1.4, 0.12), (1.3, 1.7, 0.16)])
little("hide", 2, [(1.6, 1.0, 0.14)])
little("jump", 3, [(1.1, 1.7, 0.13)])
little("happy", 3, [(1.2, 1.5, 0.1), (1.5, 1.9, 0.1), (1.3, 1.7, 0.16)])
little("cry", 2, [(1.7, 1.2, 0.35), (1.5, 1.0, 0.45)], 0.08)
little("wake", 2, [(0.8, 0.9, 0.25), (1.0, 1.5, 0.3)])


@sound("companion/eat", 2, level=0.08)
def eat(rng): return mix(*[(i * 0.21, grains(rng, 0.12, 26, 700, 5000, 0.005, 1.6)) for i in range(4)])


@sound("companion/step", 4, level=0.07)
def little_step(rng): return mix((0, soft(rng, 400, 2500, 0.035)), (0, thud(rng, 140, 0.03) * 0.6))


@sound("things/apple", 2)
def apple(rng): return mix((0, rustle(rng) * 0.5), (0.3, thud(rng, 120, 0.05)), (0.42, thud(rng, 140, 0.03) * 0.4))


# --- the bird and the eel ---------------------------------------------------------------------------------------------

def scream(rng, seconds):
    t = time(seconds)
    waver = 1 + 0.05 * np.sin(2 * np.pi * 7 * t) + 0.05 * (wander(rng, seconds, 14) - 0.5)
    f0 = np.exp(np.interp(t / seconds, [0, 0.12, 0.7, 1], np.log([380, 760, 690, 330]))) * waver
    phase = 2 * np.pi * np.cumsum(f0) / RATE
    tone = sum(np.sin(phase * h + 0.8 * np.sin(phase / 2)) / h ** 0.7 for h in range(1, 9))
    air = band(noise(rng, seconds), 500, 5000, 1) * 1.2
    return echo(rng, (tone + air) * np.clip(t / 0.08, 0, 1) * np.clip((seconds - t) / 0.35, 0, 1), 1.8, 0.35)


for name, seconds in (("short", 1.5), ("long", 3.0), ("longest", 4.0), ("call", 0.7)):
    sound("bird/scream_" + name, level=0.15)(lambda rng, s=seconds: scream(rng, s))


@sound("bird/wing", 3, level=0.13)
def big_wing(rng):
    t = time(1.0)
    return mix((0, band(noise(rng, 1.0), 40, 700) * arch(t, 2) * 2), (0.25, cloth(rng, 0.6, 400, 3000, 16) * 0.5))


@sound("bird/step", 3, level=0.13)
def bird_step(rng): return mix((0, stomp(rng)), (0, tap(rng, 240, 0.05, (1, 2.3, 3.9), 0.8)))


@sound("bird/whoosh", 2, level=0.13)
def whoosh(rng): return band(noise(rng, 1.5), 70, 1500, 1) * arch(time(1.5), 3)


@sound("bird/change", level=0.13)
def change(rng): return echo(rng, mix((0, rumble(rng)), (0.8, cloth(rng, 1.6, 300, 4000, 20)), (1.6, scream(rng, 0.9) * 0.5)), 2, 0.35)


@sound("bird/death", level=0.14)
def bird_death(rng): return echo(rng, mix((0, bell(rng, D / 2, 6)), (0.4, bell(rng, A / 2, 5) * 0.8), (0.9, bell(rng, D, 4) * 0.6), (0.2, scream(rng, 2.2) * 0.4), (1.2, cloth(rng, 3, 300, 4000, 6) * 0.5)), 2, 0.3)


def growl(rng, points, seconds):
    t = time(seconds)
    return voice(rng, points, seconds, (180, 420, 900), 1.0) + band(noise(rng, seconds), 60, 500) * arch(t) * 0.8


@sound("eel/idle", 2, level=0.1)
def eel_idle(rng): return echo(rng, growl(rng, [(0, 62), (0.8, 80), (2, 55)], 2.1), 1.8, 0.35)


@sound("eel/bite", 2, level=0.15)
def bite(rng): return mix((0, growl(rng, [(0, 70), (0.3, 160), (0.6, 90)], 0.65)), (0.42, knock(rng) * 1.5), (0.42, drops(rng, 0.5, 30, 250, 900, 2) * 0.5))


@sound("eel/long_bite", 2, level=0.15)
def long_bite(rng): return mix((0, growl(rng, [(0, 60), (0.9, 190), (1.4, 80)], 1.5)), (1.05, knock(rng) * 1.5), (1.05, drops(rng, 0.8, 40, 250, 900, 2) * 0.5))


@sound("eel/twist", 2, level=0.12)
def twist(rng): return mix((0, band(noise(rng, 1.4), 50, 900) * arch(time(1.4), 2)), (0.2, drops(rng, 1.0, 30, 200, 800) * 0.5))


@sound("eel/change", 2, level=0.14)
def eel_change(rng): return echo(rng, mix((0, growl(rng, [(0, 50), (1.2, 120), (2.4, 70)], 2.5)), (0.4, rumble(rng) * 0.4), (1.4, shimmer(rng, [D, A, 2 * D], 0.15, 1.8) * 0.5)), 2, 0.35)


@sound("eel/hit", 2, level=0.15)
def eel_hit(rng): return mix((0, thud(rng, 60, 0.2) * 2), (0, band(noise(rng, 0.6), 100, 1200) * swell(time(0.6), 0.003, 0.3)), (0.05, drops(rng, 0.6, 35, 250, 1200, 2) * 0.5))


# --- the menus ---------------------------------------------------------------------------------------------------------

def note(rng, f, seconds=0.5):
    t = time(seconds)
    return ring(t, [(f, 1, seconds * 0.4), (2 * f, 0.3, seconds * 0.25), (4.1 * f, 0.08, 0.04)]) * np.clip(t / 0.003, 0, 1)


@sound("menu/move", 3, level=0.06)
def menu_move(rng): return mix((0, note(rng, SCALE[rng.integers(3, 6)], 0.3)), (0, soft(rng, 1500, 5000, 0.02) * 0.2))


@sound("menu/yes", level=0.08)
def menu_yes(rng): return echo(rng, mix((0, note(rng, A)), (0.08, note(rng, 2 * D, 0.8))), 1, 0.3)


@sound("menu/no", level=0.08)
def menu_no(rng): return echo(rng, mix((0, note(rng, A)), (0.09, note(rng, E, 0.7))), 1, 0.3)


@sound("menu/found", level=0.1)
def found(rng): return shimmer(rng, [A, 2 * D, 2 * E, 2 * A], 0.1, 1.8)


# --- all of them -----------------------------------------------------------------------------------------------------

def main():
    words = sys.argv[1:]
    for name, (make, options) in SOUNDS.items():
        if words and not any(word in name for word in words):
            continue
        write(name, make(np.random.default_rng(zlib.crc32(name.encode()))), **options)


if __name__ == "__main__":
    main()
