"""What the scripts that make sounds and music share: noise, filters, envelopes, echoes, and the writing of a file.

A sound is an array of floats: [frames], or [frames, 2] for stereo. They need python3-numpy, python3-scipy and
vorbis-tools.
"""
import os
import subprocess
import wave

import numpy as np
from scipy import signal

FOLDER = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "data", "sounds")
RATE = 44100


def time(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def noise(rng, seconds):
    return rng.standard_normal(int(seconds * RATE))


def band(sound, low, high, order=2):
    """What lies between two frequencies; 0 and None leave an end open."""
    if low:
        sound = signal.sosfilt(signal.butter(order, low, "high", fs=RATE, output="sos"), sound, axis=0)
    if high:
        sound = signal.sosfilt(signal.butter(order, high, "low", fs=RATE, output="sos"), sound, axis=0)
    return sound


def swell(t, attack, decay):
    """Up over `attack` seconds, then falling to a tenth in `decay` seconds."""
    return np.clip(t / max(attack, 1e-4), 0, 1) ** 2 * 10 ** (-np.maximum(t - attack, 0) / decay)


def arch(t, power=1.0):
    """From silence to silence."""
    return np.sin(np.pi * np.clip(t / t[-1], 0, 1)) ** power


def ring(t, modes):
    """Struck matter: (frequency, strength, seconds to a tenth) for each way in which it swings."""
    return sum(g * np.sin(2 * np.pi * f * t) * 10 ** (-t / d) for f, g, d in modes)


def glide(t, points):
    """A tone whose frequency goes through (second, frequency) points: its phase."""
    seconds, frequencies = zip(*points)
    return 2 * np.pi * np.cumsum(np.exp(np.interp(t, seconds, np.log(frequencies)))) / RATE


def grains(rng, seconds, count, low, high, length=0.004, early=1.0):
    """Many tiny crackles; `early` above 1 crowds them at the beginning."""
    out = np.zeros(int(seconds * RATE))
    for _ in range(count):
        t = time(length * rng.uniform(0.5, 2))
        start = int(rng.random() ** early * (len(out) - len(t) - 1))
        crackle = rng.standard_normal(len(t)) * np.exp(-t / length * 3)
        out[start:start + len(t)] += crackle * rng.uniform(0.2, 1)
    return band(out, low, high)


def wander(rng, seconds, per_second, loops=False):
    """A value between 0 and 1 that drifts."""
    count = max(2, int(seconds * per_second))
    points = rng.random(count)
    points = np.append(points, points[0] if loops else rng.random())
    x = time(seconds) / seconds * count
    i = np.minimum(x.astype(int), count - 1)
    f = (1 - np.cos(np.pi * (x - i))) / 2
    return points[i] * (1 - f) + points[i + 1] * f


def mix(*parts):
    """(start in seconds, sound) pairs as one."""
    length = max(int(start * RATE) + len(sound) for start, sound in parts)
    out = np.zeros(length)
    for start, sound in parts:
        out[int(start * RATE):int(start * RATE) + len(sound)] += sound
    return out


def echo(rng, sound, seconds, wet, high=5000, tail=True):
    """A room around it. A mono sound stays mono."""
    t = time(seconds)
    decay = 10 ** (-2.5 * t / seconds) * np.clip(t / 0.01, 0, 1)
    channels = 1 if sound.ndim == 1 else 2
    room = band(rng.standard_normal((len(t), channels)) * decay[:, None], 150, high, 1)
    room /= np.sqrt((room ** 2).sum(axis=0))
    dry = np.vstack([sound.reshape(len(sound), -1), np.zeros((len(t) if tail else 0, channels))])
    wetted = signal.fftconvolve(sound.reshape(len(sound), -1), room, axes=0)[:len(dry)]
    out = dry * (1 - wet * 0.5)
    out[:len(wetted)] += wetted * wet
    return out[:, 0] if channels == 1 else out


def fold(sound, seconds):
    """What sounds on behind the end goes on at the beginning, so that it can be repeated without a seam."""
    count = int(seconds * RATE)
    out = sound[:count].copy()
    for start in range(count, len(sound), count):
        rest = sound[start:start + count]
        out[:len(rest)] += rest
    return out


def seamless(sound, overlap=1.5):
    """The same for noise: its end fades into its beginning."""
    n = int(overlap * RATE)
    f = np.sqrt(np.linspace(0, 1, n)).reshape((-1,) + (1,) * (sound.ndim - 1))
    out = sound[n:].copy()
    out[-n:] = out[-n:] * f[::-1] + sound[:n] * f
    return out


def loudness(sound):
    """Of its loudest twentieth of a second, as an ear weighs low and high tones."""
    mono = sound if sound.ndim == 1 else sound.mean(axis=1)
    heard = band(mono, 250, 9000, 1) ** 2
    window = int(0.05 * RATE)
    sums = np.cumsum(np.append(np.zeros(1), np.append(heard, np.zeros(window))))
    return float(np.sqrt((sums[window:] - sums[:-window]).max() / window))


def write(name, sound, loops=False, level=0.12, quality=2, rate=RATE):
    """Writes data/sounds/NAME.ogg, as loud as all others."""
    sound = np.asarray(sound, dtype=float)
    if not loops:
        sound = sound - sound.mean(axis=0)
        heard = np.nonzero(np.abs(sound).reshape(len(sound), -1).max(axis=1) > np.abs(sound).max() * 0.003)[0]
        sound = sound[:heard[-1] + 1]   # without the silence behind it
        n = min(len(sound) // 4, int(0.02 * RATE))
        shape = (-1,) + (1,) * (sound.ndim - 1)
        sound[:44] *= np.linspace(0, 1, 44).reshape(shape)
        sound[-n:] *= (np.cos(np.linspace(0, np.pi, n)) / 2 + 0.5).reshape(shape)
    sound = sound * min(level / max(loudness(sound), 1e-9), 0.85 / np.abs(sound).max())
    if rate != RATE:
        wrapped = np.concatenate([sound] * 3) if loops else sound
        count = round(len(sound) * rate / RATE)
        sound = signal.resample_poly(wrapped, rate, RATE, axis=0)
        sound = sound[len(sound) // 3:][:count] if loops else sound
    path = os.path.join(FOLDER, name + ".ogg")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with wave.open(path + ".wav", "wb") as file:
        file.setnchannels(1 if sound.ndim == 1 else 2)
        file.setsampwidth(2)
        file.setframerate(rate)
        file.writeframes((np.clip(sound, -1, 1) * 32767).astype("<i2").tobytes())
    # The same serial number each time, so that an unchanged sound gives an unchanged file.
    subprocess.run(["oggenc", "-Q", "-s", "1", "-q", str(quality), "-o", path, path + ".wav"], check=True)
    os.remove(path + ".wav")
