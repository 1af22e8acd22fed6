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


# --- all of them -----------------------------------------------------------------------------------------------------

def main():
    words = sys.argv[1:]
    for name, (make, options) in SOUNDS.items():
        if words and not any(word in name for word in words):
            continue
        write(name, make(np.random.default_rng(zlib.crc32(name.encode()))), **options)


if __name__ == "__main__":
    main()
