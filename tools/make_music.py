#!/usr/bin/env python3
"""Makes the music of the game.

    tools/make_music.py [WORD...]      writes data/sounds/music/*.ogg, or only those with one of the words in their names

Everything stands in D major or B minor and shares one theme, the girl's song: any piece may fade into any other, and
she is in tune wherever she sings. Each piece can be repeated without a seam.
"""
import sys
import zlib

import numpy as np

from synth import RATE, band, echo, fold, glide, noise, swell, time, wander, write

NAMES = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}


def pitch(name):                    # "F#4"
    return 440 * 2 ** ((NAMES[name[0]] + ("#" in name) + 12 * (int(name[-1]) - 4)) / 12)


CHORDS = {
    "D": "D3 A3 D4 F#4", "Bm": "B2 F#3 B3 D4", "G": "G2 D3 B3 D4", "A": "A2 E3 A3 C#4", "Em": "E3 B3 E4 G4",
    "F#m": "F#2 C#3 A3 C#4", "Asus": "A2 E3 A3 D4", "Gadd": "G2 D3 A3 B3", "Dadd": "D3 A3 E4 F#4", "Bsus": "B2 F#3 B3 E4",
    "Low": "B1 F#2 B2 F#3", "Dark": "B1 F#2 C3 F#3", "Fall": "G1 D2 G2 D3",
}
# The girl's song: (note, beats). Three phrases of four beats.
THEME = [("A4", 2), ("B4", 1), ("D5", 1), ("E5", 2), ("D5", 1), ("B4", 1), ("A4", 2), ("F#4", 1), ("A4", 1)]


# --- instruments: (frequency, seconds that it is held) -> what is heard ----------------------------------------------

def partials(f, seconds, count, fall, decay, damping, stretch=0.0):
    t = time(seconds)
    out = np.zeros(len(t))
    for h in range(1, count + 1):
        g = f * h * (1 + stretch * h * h)
        if g < 12000:
            out += np.sin(2 * np.pi * g * t + h) * h ** -fall * 10 ** (-t * h ** damping / decay)
    return out


def harp(rng, f, held):
    t = time(3.2)
    return partials(f, 3.2, 9, 1.3, 1.9 * (300 / f) ** 0.3, 0.8) * np.clip(t / 0.003, 0, 1)


def piano(rng, f, held):
    t = time(held + 1.6)
    felt = band(noise(rng, 0.05), 100, 900) * np.linspace(1, 0, int(0.05 * RATE)) * 0.12
    out = sum(partials(f * d, held + 1.6, 8, 1.5, 3.2 * (260 / f) ** 0.4, 0.7, 0.0004) for d in (0.9995, 1.0006)) / 2
    out *= np.clip(t / 0.008, 0, 1) * np.clip((held + 1.5 - t) / 1.4, 0, 1)
    out[:len(felt)] += felt
    return out


def kalimba(rng, f, held):
    t = time(1.5)
    return (np.sin(2 * np.pi * f * t) * 10 ** (-t / 0.7) + 0.25 * np.sin(2 * np.pi * f * 5.4 * t) * 10 ** (-t / 0.07)) * np.clip(t / 0.002, 0, 1)


def glass(rng, f, held):
    t = time(3.5)
    return (np.sin(2 * np.pi * f * t) * 10 ** (-t / 2) + 0.2 * np.sin(2 * np.pi * f * 2.76 * t) * 10 ** (-t / 0.7)) * np.clip(t / 0.02, 0, 1)


def bow(t, held, attack, release):
    return np.clip(t / attack, 0, 1) ** 1.3 * np.clip((held + release - t) / release, 0, 1) ** 1.5


def flute(rng, f, held):
    t = time(held + 0.5)
    phase = 2 * np.pi * f * t + 0.05 * f / 440 * 6 * np.sin(2 * np.pi * 4.8 * t) * np.clip(t - 0.4, 0, 1)
    air = band(noise(rng, held + 0.5), f * 0.9, f * 2.5) * 0.05
    return (np.sin(phase) + 0.22 * np.sin(2 * phase) + 0.08 * np.sin(3 * phase) + air) * bow(t, held, 0.12, 0.45)


def choir(rng, f, held):
    t = time(held + 2.0)
    out = np.zeros(len(t))
    for _ in range(3):
        phase = 2 * np.pi * f * (1 + rng.normal() * 0.002) * t + 0.25 * np.sin(2 * np.pi * rng.uniform(4.4, 5.4) * t + rng.uniform(0, 6))
        for h in range(1, 9):
            g = f * h
            out += np.sin(phase * h + rng.uniform(0, 6)) * (np.exp(-((g - 430) / 280) ** 2) + 0.3 * np.exp(-((g - 900) / 300) ** 2) + 0.02) / h ** 0.3
    return out * bow(t, held, 1.1, 2.0) / 2.2


def strings(rng, f, held):
    t = time(held + 1.8)
    out = np.zeros(len(t))
    for _ in range(2):
        d = 1 + rng.normal() * 0.0018
        out += sum(np.sin(2 * np.pi * f * d * h * t + rng.uniform(0, 6)) / h ** 1.5 for h in range(1, 8))
    return out * bow(t, held, 0.9, 1.8) * (0.85 + 0.15 * wander(rng, held + 1.8, 2)) / 2


def bass(rng, f, held):
    t = time(held + 0.8)
    return (np.sin(2 * np.pi * f * t) + 0.3 * np.sin(4 * np.pi * f * t) + 0.12 * np.sin(6 * np.pi * f * t)) * bow(t, held, 0.08, 0.7)


def stab(rng, f, held):
    t = time(0.5)
    return sum(np.sin(2 * np.pi * f * h * t) / h for h in range(1, 9)) * swell(t, 0.012, 0.25)


def drum(rng, f, held):
    t = time(0.8)
    return np.sin(glide(t, [(0, f * 2), (0.06, f), (0.8, f * 0.85)])) * swell(t, 0.002, 0.4) + band(noise(rng, 0.8), 150, 1200) * swell(t, 0.001, 0.05) * 0.4


def tick(rng, f, held):
    t = time(0.12)
    return band(noise(rng, 0.12), 2500, 8000) * swell(t, 0.002, 0.04)


# --- a piece ----------------------------------------------------------------------------------------------------------

class Piece:
    def __init__(self, rng, tempo, chords, times=1):
        self.rng, self.beat = rng, 60 / tempo
        self.chords = [[pitch(n) for n in CHORDS[c].split()] for c in chords.split()] * times
        self.beats = 4 * len(self.chords)
        self.out = np.zeros((int((self.beats * self.beat + 8) * RATE), 2))

    def play(self, instrument, f, beat, beats, volume=1.0, side=0.0):
        beat %= self.beats
        note = instrument(self.rng, f, beats * self.beat) * volume
        start = int((beat * self.beat + abs(self.rng.normal()) * 0.006) * RATE)
        note = note[:len(self.out) - start]
        angle = (side + 1) * np.pi / 4
        self.out[start:start + len(note), 0] += note * np.cos(angle)
        self.out[start:start + len(note), 1] += note * np.sin(angle)

    def hold(self, instrument, volume, octave=1.0, voices=slice(None)):
        """The chords, held."""
        for bar, chord in enumerate(self.chords):
            notes = chord[voices]
            for i, f in enumerate(notes):
                self.play(instrument, f * octave, bar * 4, 4, volume, (i / max(1, len(notes) - 1) - 0.5) * 1.2)

    def ripple(self, instrument, volume, pattern, octave=1.0, chance=1.0):
        """The chords, note after note: digits count their notes upwards, a dot is a rest."""
        step = 4 / len(pattern)
        for bar, chord in enumerate(self.chords):
            notes = chord + [f * 2 for f in chord[1:]]
            for i, sign in enumerate(pattern):
                if sign != "." and self.rng.random() < chance:
                    accent = 1 if i == 0 else self.rng.uniform(0.6, 0.85)
                    self.play(instrument, notes[int(sign)] * octave, bar * 4 + i * step, step, volume * accent, self.rng.uniform(-0.5, 0.5))

    def beat_on(self, instrument, volume, pattern, f=60.0, side=0.0):
        """Louder for greater digits."""
        for bar in range(len(self.chords)):
            for i, sign in enumerate(pattern):
                if sign != ".":
                    self.play(instrument, f, bar * 4 + i * 4 / len(pattern), 1, volume * int(sign) / 5, side)

    def theme(self, instrument, volume, bar, phrases=(0, 1, 2), octave=1.0, slower=1.0, side=0.1):
        beat = bar * 4
        for phrase in phrases:
            for name, beats in THEME[phrase * 3:phrase * 3 + 3]:
                self.play(instrument, pitch(name) * octave, beat, beats * slower, volume * self.rng.uniform(0.85, 1), side)
                beat += beats * slower

    def done(self, seconds=3.0, wet=0.4, high=5000):
        out = echo(self.rng, self.out, seconds, wet, high)
        out += 0.8 * band(out, 1500, None, 1) - 0.45 * band(out, 30, 170, 1)   # for the small speakers of a phone
        return fold(out, self.beats * self.beat)


def home(rng):
    p = Piece(rng, 66, "D Bm G A D Bm G Asus D G")
    p.hold(strings, 0.10)
    p.ripple(piano, 0.30, "0.2.3.2.")
    p.theme(piano, 0.55, 0, octave=1)
    p.theme(piano, 0.45, 4)
    p.theme(flute, 0.13, 4, octave=2)
    p.theme(piano, 0.4, 8, (0, 2))
    return p.done()


def lighthouse(rng):
    p = Piece(rng, 56, "D Gadd D Bm Gadd D Em Asus D Gadd")
    p.hold(choir, 0.12)
    p.hold(bass, 0.10, 0.5, slice(0, 1))
    p.ripple(harp, 0.28, "0..3..2.", 2, 0.6)
    p.theme(piano, 0.4, 2, (0,), slower=1)
    p.theme(piano, 0.4, 6, (2,))
    return p.done(3.5, 0.5)


def bridge(rng):
    p = Piece(rng, 72, "D A Bm G D A Em G Bm G D A")
    p.hold(strings, 0.09)
    p.ripple(harp, 0.33, "02324232")
    p.theme(flute, 0.24, 4)
    p.theme(choir, 0.2, 8, (0, 1, 2))
    return p.done()


def intermezzo(rng):
    p = Piece(rng, 88, "Em A D G Em A Bm Bm G F#m Em Asus")
    p.hold(strings, 0.05)
    p.ripple(piano, 0.30, "0.3..2")
    p.ripple(glass, 0.10, "....5.", 2, 0.6)
    p.theme(kalimba, 0.36, 2, (1, 2))
    p.theme(harp, 0.42, 6, (0, 1), octave=2)
    p.theme(piano, 0.4, 9, (2,), slower=1)
    return p.done(2.6, 0.42)


def desert(rng):
    p = Piece(rng, 63, "Bm Bsus Em Bm G A Bm Bsus Em F#m")
    p.hold(strings, 0.10, 0.5)
    p.ripple(harp, 0.36, "0.12..3.", 1, 0.85)
    p.ripple(harp, 0.15, "..5...4.", 2, 0.35)
    p.theme(flute, 0.22, 4, (1, 2), octave=0.5)
    p.theme(flute, 0.2, 8, (2,), octave=0.5)
    p.beat_on(drum, 0.16, "3.....2.", 68)
    return p.done(3.2, 0.45, 3500)


def storm(rng):
    p = Piece(rng, 84, "Bm Bm G G Em Em Dark F#m Bm G Em F#m")
    p.hold(strings, 0.17, 0.5)
    p.hold(choir, 0.10, 1, slice(2, 4))
    p.ripple(stab, 0.05, "0010001000100010", 0.5)
    p.beat_on(drum, 0.35, "5..2..3.4..2.3..", 55)
    p.theme(strings, 0.2, 8, octave=0.5)
    return p.done(2.6, 0.4)


def forest(rng):
    p = Piece(rng, 80, "G D Em Bm G D A Asus Em G D A")
    p.hold(strings, 0.07)
    p.ripple(kalimba, 0.34, "0.2.3.42", 2)
    p.ripple(kalimba, 0.16, "....5..3", 2, 0.5)
    p.theme(flute, 0.2, 4)
    p.theme(flute, 0.16, 9, (0, 2))
    p.beat_on(tick, 0.05, "..2...3.")
    return p.done(2.4, 0.4)


def companion(rng):
    p = Piece(rng, 96, "D G D A Bm G Em A D G D A D G")
    p.ripple(kalimba, 0.34, "0.3.2.3.", 2)
    p.ripple(harp, 0.25, "0...1...", 1)
    p.hold(strings, 0.05)
    p.theme(kalimba, 0.45, 4, octave=2)
    p.theme(glass, 0.2, 9, octave=2)
    p.beat_on(tick, 0.06, "2.3.2.33")
    return p.done(1.8, 0.33)


def tower(rng):
    p = Piece(rng, 58, "Bm Gadd D Asus Bm Em Gadd F#m Bm Gadd")
    p.hold(choir, 0.14)
    p.ripple(glass, 0.16, "3...5.4.", 2, 0.6)
    p.hold(bass, 0.12, 0.5, slice(0, 1))
    p.theme(glass, 0.24, 4, (0, 1))
    return p.done(4.5, 0.55)


def bird(rng):
    p = Piece(rng, 126, "Bm Bm G F#m Bm Bm Em F#m G G Em Em Bm Dark F#m F#m", 1)
    p.ripple(stab, 0.13, "0010002000100123", 0.5)
    p.hold(strings, 0.12)
    p.hold(choir, 0.12, 1, slice(2, 4))
    p.beat_on(drum, 0.55, "5..3..4.5..3.34.", 52)
    p.beat_on(drum, 0.2, "..2...3...2...33", 110, 0.4)
    p.theme(strings, 0.22, 8, slower=2)
    return p.done(2.0, 0.3)


def cave(rng):
    p = Piece(rng, 50, "Low Fall Low Gadd Low Fall Em Bsus")
    p.hold(strings, 0.13)
    p.hold(choir, 0.07, 2, slice(2, 4))
    p.ripple(glass, 0.16, "..3....4", 2, 0.6)
    p.theme(glass, 0.2, 3, (2,), octave=0.5)
    return p.done(5, 0.6, 3000)


def eel(rng):
    p = Piece(rng, 138, "Low Low Dark Low Fall Fall Dark Dark Low Low Dark Low Em Em F#m F#m", 1)
    p.ripple(stab, 0.14, "0.0.0.0.0.0.0.1.", 1)
    p.hold(strings, 0.14)
    p.beat_on(drum, 0.55, "5...3.4.5...3.44", 48)
    p.beat_on(tick, 0.1, "2.3.2.3.2.3.2.33")
    p.theme(choir, 0.2, 8, slower=2, octave=0.5)
    return p.done(2.2, 0.35, 3500)


def sky(rng):
    p = Piece(rng, 69, "G Dadd Em D G Dadd A Bm G A")
    p.hold(choir, 0.10, 2, slice(1, 4))
    p.hold(strings, 0.08)
    p.ripple(glass, 0.13, "24354635", 2, 0.9)
    p.theme(choir, 0.24, 4, octave=1)
    p.theme(harp, 0.35, 8, (0, 2), octave=2)
    return p.done(3.8, 0.5)


def ending(rng):
    p = Piece(rng, 66, "D A Bm G D A G A Bm G D A G Asus D D")
    p.hold(strings, 0.12)
    p.hold(choir, 0.08, 1, slice(1, 4))
    p.ripple(piano, 0.32, "02324232")
    p.theme(piano, 0.5, 0)
    p.theme(flute, 0.25, 4)
    p.theme(strings, 0.22, 8)
    p.theme(piano, 0.5, 12, octave=2)
    p.hold(bass, 0.10, 0.5, slice(0, 1))
    return p.done()


def gust(chords, drums):
    """A swell that ends by itself, over whatever else is heard."""
    def make(rng):
        p = Piece(rng, 84, chords)
        p.hold(strings, 0.15, 0.5)
        p.hold(choir, 0.12, 1, slice(2, 4))
        if drums:
            p.beat_on(drum, 0.4, drums, 55)
        out = echo(rng, p.out, 2.6, 0.4)[:int((p.beats * p.beat + 3) * RATE)]
        t = np.linspace(0, 1, len(out))[:, None]
        return out * np.sin(np.pi * t ** 0.8) ** 0.8
    return make


GUSTS = {"gust_1": gust("Bm G Em F#m", "5..2..3.4..2.3.."), "gust_2": gust("Em G Bm F#m", "5...3..24..3..34"),
         "before_gust": gust("Bm Bsus", "")}
PIECES = [home, lighthouse, bridge, intermezzo, desert, storm, forest, companion, tower, bird, cave, eel, sky, ending]


def main():
    words = sys.argv[1:]
    for piece in PIECES:
        name = "music/" + piece.__name__
        if not words or any(word in name for word in words):
            write(name, piece(np.random.default_rng(zlib.crc32(name.encode()))), loops=True, level=0.11, quality=1, rate=32000)
    for name, make in GUSTS.items():
        if not words or any(word in "music/" + name for word in words):
            write("music/" + name, make(np.random.default_rng(len(name))), level=0.1, quality=1, rate=32000)


if __name__ == "__main__":
    main()
