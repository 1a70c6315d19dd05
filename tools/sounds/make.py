#!/usr/bin/env python3
"""Makes the game's sound effects: make.py FOLDER CONTENT_FOLDER LIBRARY writes one 16-bit WAV for each.

The other scripts in this folder hold one subject's sounds each, as SOUNDS = {name: (loudness, function that
returns the samples)}. Sounds are levelled by their loudness, so that a card is as clear as a chime. The same
files come out of every run.

A script with BUNDLE = "Features/fair.bundle" makes sounds for that download. They go into the second folder
and are not shipped with the game. The library is made from loops.cpp.
"""
import importlib
import math
import signal
import sys
import wave
from array import array
from multiprocessing import get_context
from pathlib import Path

sys.dont_write_bytecode = True
import instruments
from instruments import RATE, address, lay

instruments.load_loops(sys.argv[3])
SOUNDS = {}
FOLDERS = {}
for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem not in ("make", "instruments"):
        subject = importlib.import_module(script.stem)
        SOUNDS |= subject.SOUNDS
        bundle = getattr(subject, "BUNDLE", None)
        FOLDERS |= dict.fromkeys(subject.SOUNDS, Path(sys.argv[2], bundle) if bundle else Path(sys.argv[1]))


def save(path, samples, strength):
    ear = math.exp(-2 * math.pi * 250 / RATE)
    loudness = instruments.loops.Loudness(address(samples), len(samples), int(0.1 * RATE), ear)
    # A short click would need peaks beyond the range to be as loud as a chord.
    scale = 32767 * min(0.3 * strength / loudness, 0.8 / max(max(samples), -min(samples)))
    fade = min(len(samples), int(0.01 * RATE))
    if abs(samples[0] * scale) > 50:  # A loop begins with the tail of its end, which clicks at the first pass.
        for n in range(fade):
            samples[n] *= n / fade
    for n in range(fade):
        samples[-n - 1] *= n / fade
    rate = RATE
    if len(samples) > 60 * RATE:  # A long tune is kept in memory at half the rate, which costs no tone of its bars.
        samples, rate = lay((0, 0.5, samples[::2]), (0, 0.5, samples[1::2])), RATE // 2
    values = array("h", [0]) * len(samples)
    instruments.loops.Round(address(values), address(samples), len(samples), scale)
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
signal.signal(signal.SIGINT, signal.SIG_DFL)  # Otherwise the pool would wait for processes that Ctrl+C has ended.
with get_context("fork").Pool() as pool:  # The processes share what this script has read.
    pool.map(make, SOUNDS)
