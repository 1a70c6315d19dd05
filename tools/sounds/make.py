#!/usr/bin/env python3
"""Makes the game's sound effects: make.py FOLDER writes one 16-bit WAV for each.

Everything is wood, paper and small bells, soft enough for an hour at the table. A sound is a list of
samples from -1 to 1; it is built from struck tones and filtered noise, laid over each other in time.
The same files come out of every run.
"""
import math
import random
import sys
import wave
from array import array
from pathlib import Path

RATE = 44100
chance = random.Random(51)


def tone(pitch, fade, seconds, attack=0.002):
    """A sine that is struck once and dies away; `fade` is the time to a thousandth."""
    shrink = 0.001 ** (1 / (fade * RATE))
    turn = 2 * math.pi * pitch / RATE
    step, back = 2 * shrink * math.cos(turn), shrink * shrink
    now, before = 0.0, -math.sin(turn) / shrink
    rise = max(1, int(attack * RATE))
    samples = []
    for n in range(int(seconds * RATE)):
        samples.append(now * min(1, n / rise))
        now, before = step * now - back * before, now
    return samples


def noise(low, high, fade, seconds, attack=0.001):
    """Hiss between two pitches: paper, air, the rub of cards."""
    keep_high, keep_low = math.exp(-2 * math.pi * high / RATE), math.exp(-2 * math.pi * low / RATE)
    shrink, rise = 0.001 ** (1 / (fade * RATE)), max(1, int(attack * RATE))
    bright = dull = 0.0
    level, samples = 1.0, []
    for n in range(int(seconds * RATE)):
        bright += (1 - keep_high) * (chance.uniform(-1, 1) - bright)
        dull += (1 - keep_low) * (bright - dull)
        samples.append((bright - dull) * level * min(1, n / rise))
        level *= shrink
    return samples


def lay(*parts):
    """Parts are (time, strength, samples)."""
    result = [0.0] * max(int(at * RATE) + len(samples) for at, _, samples in parts)
    for at, strength, samples in parts:
        start = int(at * RATE)
        for n, sample in enumerate(samples, start):
            result[n] += strength * sample
    return result


def room(samples, share=0.16):
    """The walls of a small parlour."""
    return lay(
        (0, 1, samples),
        *(
            (delay, share * fall, samples)
            for delay, fall in ((0.019, 1), (0.031, -0.8), (0.047, 0.65), (0.068, -0.45), (0.093, 0.3))
        )
    )


def bar(pitch, strength=1.0, ring=0.9):
    """A wooden bar with a metal tongue under it: the game's instrument."""
    return lay(
        (0, strength, tone(pitch, ring, ring)),
        (0, 0.22 * strength, tone(pitch * 3.93, ring * 0.3, ring * 0.4)),
        (0, 0.07 * strength, tone(pitch * 9.4, ring * 0.1, ring * 0.2)),
        (0, 0.12 * strength, noise(800, 3000, 0.02, 0.03)),
    )


def tune(*notes):
    """Notes are (time, pitch, strength)."""
    return room(lay(*((at, 1, bar(pitch, strength)) for at, pitch, strength in notes)))


def flick(strength=1.0, fade=0.06, high=6500):
    return lay(
        (0, strength, noise(1800, high, fade, fade)), (0, 0.5 * strength, noise(3000, 9000, 0.008, 0.01))
    )


def coin(pitch=1.0):
    return lay(
        (0, 0.5, tone(2217 * pitch, 0.42, 0.45)),
        (0.001, 0.34, tone(3322 * pitch, 0.3, 0.35)),
        (0, 0.16, tone(5274 * pitch, 0.16, 0.2)),
        (0, 0.25, noise(3000, 9000, 0.012, 0.015)),
    )


def wood(pitch=150, strength=1.0):
    return lay(
        (0, strength, tone(pitch, 0.13, 0.2, 0.001)),
        (0, 0.6 * strength, tone(pitch * 2.3, 0.07, 0.1, 0.001)),
        (0, 0.3 * strength, tone(pitch * 4.1, 0.035, 0.05, 0.0005)),
        (0, 0.7 * strength, noise(200, 1800, 0.03, 0.04)),
    )


def shuffle():
    """Two halves riffled into each other, pushed together, and tapped on the table."""
    parts, at = [], 0.0
    for card in range(34):
        rise = math.sin(math.pi * (card + 2) / 37)
        parts.append((at, 0.25 + 0.5 * rise, flick(chance.uniform(0.6, 1), 0.03, chance.uniform(4000, 7000))))
        at += 0.026 - 0.011 * rise + chance.uniform(-0.003, 0.003)
    parts += [
        (at + 0.06, 0.8, noise(900, 4200, 0.34, 0.3, attack=0.12)),
        (at + 0.4, 0.13, wood(170)),
        (at + 0.4, 0.3, flick()),
    ]
    return room(lay(*parts), 0.1)


def coins():
    parts, at = [], 0.0
    for n in range(13):
        parts.append((at, 0.5 + 0.04 * n, coin(chance.uniform(0.92, 1.12))))
        at += chance.uniform(0.045, 0.085)
    return room(lay(*parts), 0.1)


C4, D4, E4, G4, A4 = 261.6, 293.7, 329.6, 392.0, 440.0
C5, D5, E5, G5, A5, C6, E6 = 523.3, 587.3, 659.3, 784.0, 880.0, 1046.5, 1318.5

# name: (loudness at its peak, what to play)
SOUNDS = {
    "card-flick": (0.34, lambda: flick()),
    "card-place": (0.42, lambda: lay((0, 0.8, noise(500, 3200, 0.05, 0.06)), (0, 0.5, wood(140, 0.5)))),
    "card-draw": (
        0.3,
        lambda: lay((0, 1, noise(1200, 5200, 0.2, 0.16, attack=0.05)), (0.13, 0.6, flick(0.6, 0.03))),
    ),
    "shuffle": (0.5, shuffle),
    "deal": (
        0.34,
        lambda: lay((0, 1, noise(1000, 4500, 0.12, 0.1, attack=0.02)), (0.055, 0.8, flick(0.8, 0.04))),
    ),
    "knock": (0.7, lambda: room(lay((0, 1, wood(128)), (0.17, 0.85, wood(134))), 0.2)),
    "coin": (0.34, lambda: room(coin(), 0.1)),
    "coins": (0.45, coins),
    "button": (0.34, lambda: lay((0, 1, wood(320, 0.7)), (0, 0.3, tone(960, 0.05, 0.06)))),
    "popup-open": (
        0.34,
        lambda: lay(
            (0, 1, tune((0, G4, 0.7), (0.07, D5, 0.9))), (0, 0.35, noise(600, 2600, 0.3, 0.25, attack=0.08))
        ),
    ),
    "popup-close": (0.28, lambda: tune((0, D5, 0.7), (0.07, G4, 0.7))),
    "turn": (0.42, lambda: tune((0, E5, 0.8), (0.13, A5, 1))),
    "hurry": (0.4, lambda: lay((0, 1, wood(620, 0.8)), (0.16, 0.8, wood(520, 0.8)))),
    "chat": (0.32, lambda: tune((0, A5, 0.6), (0.05, C6, 0.7))),
    "star": (0.38, lambda: tune((0, G5, 0.7), (0.06, C6, 0.8), (0.12, E6, 0.8))),
    "win": (
        0.6,
        lambda: tune(
            (0, C5, 0.8),
            (0.11, E5, 0.8),
            (0.22, G5, 0.9),
            (0.33, C6, 1),
            (0.33, E5, 0.5),
            (0.56, G5, 0.6),
            (0.68, C6, 0.9),
            (0.68, E6, 0.8),
            (0.68, C4, 0.9),
        ),
    ),
    "gin": (
        0.6,
        lambda: tune(
            (0, G4, 0.8),
            (0.09, C5, 0.8),
            (0.18, E5, 0.8),
            (0.27, G5, 0.9),
            (0.36, C6, 1),
            (0.45, E6, 1),
            (0.45, C5, 0.8),
            (0.45, G4, 0.7),
        ),
    ),
    "lose": (
        0.48,
        lambda: tune((0, E5, 0.8), (0.2, D5, 0.7), (0.4, A4, 0.8), (0.66, E4, 0.7), (0.66, A4, 0.6)),
    ),
    "level-up": (
        0.6,
        lambda: tune(
            (0, C5, 0.7),
            (0.1, G5, 0.8),
            (0.2, E5, 0.7),
            (0.3, C6, 0.9),
            (0.42, D5 * 2, 0.9),
            (0.54, E6, 1),
            (0.54, G5, 0.7),
            (0.54, C5, 0.8),
        ),
    ),
}


def save(path, samples, peak):
    scale = 32767 * peak / max(map(abs, samples))
    fade = min(len(samples), int(0.01 * RATE))
    values = array(
        "h", (round(sample * scale * min(1, (len(samples) - n) / fade)) for n, sample in enumerate(samples))
    )
    if sys.byteorder == "big":
        values.byteswap()
    with wave.open(str(path), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(values.tobytes())


folder = Path(sys.argv[1])
folder.mkdir(parents=True, exist_ok=True)
for name, (peak, play) in SOUNDS.items():
    save(folder / (name + ".wav"), play(), peak)
