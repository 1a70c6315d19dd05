#!/usr/bin/env python3
"""Makes the game's sound effects: make.py FOLDER CONTENT_FOLDER writes one 16-bit WAV for each.

The other scripts in this folder hold one subject's sounds each, as SOUNDS = {name: (loudness, function that
returns the samples)}. Sounds are levelled by their loudness, so that a card is as clear as a chime. The same
files come out of every run.

A script with BUNDLE = "Features/fair.bundle" makes sounds for that download. They go into the second folder
and are not shipped with the game.
"""
import importlib
import math
import sys
import wave
from array import array
from multiprocessing import Pool
from pathlib import Path

sys.dont_write_bytecode = True
import instruments
from instruments import RATE

SOUNDS = {}
FOLDERS = {}
for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem not in ("make", "instruments"):
        subject = importlib.import_module(script.stem)
        SOUNDS |= subject.SOUNDS
        bundle = getattr(subject, "BUNDLE", None)
        FOLDERS |= dict.fromkeys(subject.SOUNDS, Path(sys.argv[2], bundle) if bundle else Path(sys.argv[1]))


def loudness(samples):
    """The effective value of the loudest tenth of a second, in which deep tones count less, as in the ear."""
    keep = math.exp(-2 * math.pi * 250 / RATE)
    bass, window, loudest = 0.0, int(0.1 * RATE), 0.0
    for start in range(0, len(samples), window):
        energy = 0.0
        for sample in samples[start : start + window]:
            bass = sample + keep * (bass - sample)
            energy += (sample - 0.7 * bass) ** 2
        loudest = max(loudest, energy / window)
    return math.sqrt(loudest)


def save(path, samples, strength):
    # A short click would need peaks beyond the range to be as loud as a chord.
    scale = 32767 * min(0.3 * strength / loudness(samples), 0.8 / max(map(abs, samples)))
    fade = min(len(samples), int(0.01 * RATE))
    if abs(samples[0] * scale) > 50:  # A loop begins with the tail of its end, which clicks at the first pass.
        samples = [sample * n / fade for n, sample in enumerate(samples[:fade])] + samples[fade:]
    values = array(
        "h", (round(sample * scale * min(1, (len(samples) - n) / fade)) for n, sample in enumerate(samples))
    )
    rate = RATE
    if len(values) > 60 * RATE:  # A long tune is kept in memory at half the rate, which costs no tone of its bars.
        values, rate = array("h", ((a + b) // 2 for a, b in zip(values[::2], values[1::2]))), RATE // 2
    with wave.open(str(path), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(rate)
        if sys.byteorder == "big":
            values.byteswap()
        file.writeframes(values.tobytes())


def make(name):
    instruments.chance.seed(name)
    strength, play = SOUNDS[name]
    save(FOLDERS[name] / (name + ".wav"), play(), strength)


for folder in FOLDERS.values():
    folder.mkdir(parents=True, exist_ok=True)
for old in [*Path(sys.argv[1]).glob("*.wav"), *Path(sys.argv[2]).rglob("*.wav")]:
    if FOLDERS.get(old.stem) != old.parent:
        old.unlink()
with Pool() as pool:
    pool.map(make, SOUNDS)
