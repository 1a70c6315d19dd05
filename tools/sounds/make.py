#!/usr/bin/env python3
"""Makes the game's sound effects: make.py FOLDER writes one 16-bit WAV for each.

The other scripts in this folder hold one subject's sounds each, as SOUNDS = {name: (loudness at its peak,
function that returns the samples)}. The same files come out of every run.
"""
import importlib
import sys
import wave
from array import array
from multiprocessing import Pool
from pathlib import Path

sys.dont_write_bytecode = True
import instruments
from instruments import RATE

SOUNDS = {}
for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem not in ("make", "instruments"):
        SOUNDS |= importlib.import_module(script.stem).SOUNDS


def save(path, samples, peak):
    scale = 32767 * peak / max(map(abs, samples))
    fade = min(len(samples), int(0.01 * RATE))
    if abs(samples[0] * scale) > 50:  # A loop begins with the tail of its end, which clicks at the first pass.
        samples = [sample * n / fade for n, sample in enumerate(samples[:fade])] + samples[fade:]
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


def make(name):
    instruments.chance.seed(name)
    peak, play = SOUNDS[name]
    save(Path(sys.argv[1]) / (name + ".wav"), play(), peak)


Path(sys.argv[1]).mkdir(parents=True, exist_ok=True)
with Pool() as pool:
    pool.map(make, SOUNDS)
