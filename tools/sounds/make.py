#!/usr/bin/env python3
"""Makes the game's sound effects: make.py FOLDER writes one 16-bit WAV for each.

Everything is wood, paper and small bells, soft enough for an hour at the table. A sound is a list of
samples from -1 to 1; it is built from struck tones and filtered noise, laid over each other in time.
Sounds are levelled by their loudness, so that a card is as clear as a chime. The same files come out
of every run.
"""
import math
import random
import sys
import wave
from array import array
from multiprocessing import Pool
from pathlib import Path

import waltz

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
    """The reverberation of a small room."""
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


def run(step, *pitches):
    """Notes at equal distances, a little louder each time."""
    return tune(*((n * step, pitch, 0.7 + 0.3 * n / len(pitches)) for n, pitch in enumerate(pitches)))


def chord(*pitches):
    return run(0.012, *pitches)


def swish(low, high, seconds):
    """Something light flies past."""
    return noise(low, high, seconds * 1.4, seconds, attack=seconds * 0.45)


def tick(pitch, strength=0.8):
    return lay((0, strength, wood(pitch, 0.7)), (0, 0.3 * strength, tone(3 * pitch, 0.05, 0.06)))


def glitter(seconds, count, lowest=0):
    """Small bells at random from the upper end of the scale."""
    bells = (C6, D6, E6, G6, A6, 2 * C6, 2 * E6)[lowest:]
    parts = []
    for n in range(count):
        at = seconds * n / count + chance.uniform(0, 0.03)
        parts.append((at, chance.uniform(0.4, 0.9), tone(chance.choice(bells), 0.4, 0.4)))
    return lay(*parts)


def slide(start, end, seconds):
    """A tone that glides, with a few overtones: half a voice, half a whistle."""
    phase, count, samples = 0.0, int(seconds * RATE), []
    for n in range(count):
        part = n / count
        phase += 2 * math.pi * start * (end / start) ** part / RATE
        samples.append(
            (math.sin(phase) + 0.5 * math.sin(2 * phase) + 0.25 * math.sin(3 * phase))
            * math.sin(math.pi * part) ** 0.6
        )
    return samples


def voice(pitch, *syllables):
    """Syllables are (time, start, end, seconds), as multiples of the voice's pitch. It speaks no language."""
    parts = ((at, 0.8, slide(pitch * begin, pitch * end, length)) for at, begin, end, length in syllables)
    return room(lay(*parts), 0.08)


def snore(pitch):
    return lay(
        (0, 0.5, noise(60, 900, 1.6, 0.9, attack=0.5)),
        (0, 0.3, slide(pitch * 0.5, pitch * 0.42, 0.9)),
        (1, 0.6, slide(pitch, pitch * 0.8, 0.6)),
    )


def mutter(pitch):
    steps = [(n * 0.11, chance.uniform(0.8, 1.3), chance.uniform(0.7, 1.1), 0.1) for n in range(9)]
    return voice(pitch, *steps)


def rattle(pitch, seconds, step):
    parts = []
    for n in range(int(seconds / step)):
        parts.append((n * step, chance.uniform(0.5, 0.9), tick(pitch * chance.uniform(0.95, 1.05), 0.6)))
    return lay(*parts)


def endless(seconds, samples):
    """Mixes the tail beyond the end into the beginning, so that the sound loops seamlessly."""
    count = int(seconds * RATE)
    result = samples[:count] + [0.0] * (count - len(samples))
    for n, sample in enumerate(samples[count:]):
        result[n % count] += sample
    return result


def ballad(beat, chords, strength=0.7):
    """Broken chords over a bass, eight beats each."""
    parts, at = [], 0.0
    for notes in chords:
        parts += [(at, 0.9, bar(notes[0] / 2, 0.9, 1.6)), (at + 4 * beat, 0.6, bar(notes[1] / 2, 0.8, 1.4))]
        for step in range(8):
            if step in (0, 3, 6) or chance.random() < 0.6:
                parts.append((at + step * beat, strength * chance.uniform(0.6, 1), bar(chance.choice(notes))))
        at += 8 * beat
    return endless(at, lay(*parts))


def music():
    """The inn's waltz. Each of its notes is made once and then mixed in wherever it occurs."""
    made = {}
    result = [0.0] * int((waltz.LENGTH + 4) * RATE)
    for at, semitone, strength, ring in waltz.notes():
        key = semitone, round(ring, 1)
        if key not in made:
            made[key] = bar(440 * 2 ** (semitone / 12), 1, key[1])
        start = int(at * RATE)
        end = start + len(made[key])
        result[start:end] = [sample + strength * more for sample, more in zip(result[start:end], made[key])]
    return endless(waltz.LENGTH, result)


G3, A3, C4, D4, E4, G4, A4, B4 = 196.0, 220.0, 261.6, 293.7, 329.6, 392.0, 440.0, 493.9
C5, D5, E5, G5, A5 = 523.3, 587.3, 659.3, 784.0, 880.0
C6, D6, E6, G6, A6 = 1046.5, 1174.7, 1318.5, 1568.0, 1760.0
IN_C, IN_A = (C4, G4, C5, E5, G5), (A3, E4, A4, C5, E5)
IN_G, IN_D = (G3, D4, G4, B4, D5), (D4, A4, D5, A5, G5)

# name: (loudness, what to play)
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
    # --- cards
    "card-drag": (0.26, lambda: swish(1500, 5000, 0.14)),
    "card-flip": (0.34, lambda: lay((0, 0.8, swish(1800, 6000, 0.1)), (0.09, 0.9, flick(0.9, 0.05)))),
    "card-lay": (0.42, lambda: lay((0, 0.8, noise(500, 3000, 0.06, 0.07)), (0.01, 0.6, wood(150, 0.5)))),
    "card-rival": (0.34, lambda: lay((0, 0.7, noise(400, 2400, 0.06, 0.07)), (0, 0.5, wood(120, 0.5)))),
    "card-from-pile": (0.3, lambda: lay((0, 0.8, flick(0.7, 0.04)), (0.03, 1, swish(1400, 5600, 0.15)))),
    "card-select": (0.28, lambda: lay((0, 1, flick(0.7, 0.03)), (0, 0.2, tone(A5, 0.08, 0.1)))),
    "deal-last": (0.38, lambda: lay((0, 1, swish(1000, 4500, 0.1)), (0.07, 0.9, wood(150, 0.6)))),
    "deck-blink": (0.28, lambda: tune((0, E6, 0.5), (0.09, E6, 0.7))),
    "sort": (0.34, lambda: lay(*((n * 0.028, 0.7, flick(0.8, 0.03, 5000 + 200 * n)) for n in range(10)))),
    "sort-button": (0.34, lambda: lay((0, 0.8, tick(380)), (0.05, 0.4, run(0.06, G5, C6)))),
    "invalid": (0.36, lambda: lay((0, 1, wood(105, 0.8)), (0.1, 0.9, wood(98, 0.8)))),
    "pass": (0.36, lambda: lay((0, 1, tick(260)), (0.04, 0.4, swish(700, 3000, 0.16)))),
    "fold": (0.42, lambda: lay((0, 1, swish(700, 4200, 0.4)), (0.36, 0.8, wood(140, 0.6)))),
    "who-starts": (0.42, lambda: run(0.1, D5, G5, D5, A5)),
    # --- melds and the end of a round
    "deadwood-move": (0.32, lambda: lay((0, 0.9, flick(0.8)), (0.11, 0.7, wood(180, 0.5)))),
    "deadwood-pick": (0.3, lambda: lay((0, 1, flick(0.8, 0.05, 5200)), (0, 0.15, tone(D5, 0.1, 0.12)))),
    "deadwood-put": (0.34, lambda: lay((0, 0.7, noise(500, 3400, 0.05, 0.06)), (0, 0.6, wood(170, 0.5)))),
    "meld-add": (0.36, lambda: lay((0, 0.9, flick()), (0.04, 0.5, run(0.06, C5, G5)))),
    "meld-drop": (
        0.4,
        lambda: lay((0, 0.9, noise(400, 3000, 0.07, 0.09)), (0.01, 0.7, wood(130, 0.6)), (0.05, 0.3, bar(G4))),
    ),
    "meld-select": (0.3, lambda: lay((0, 0.8, flick(0.7)), (0, 0.35, bar(E5, 0.7, 0.4)))),
    "series-player": (0.44, lambda: run(0.08, C5, E5, G5, C6)),
    "series-rival": (0.38, lambda: run(0.08, A4, C5, E5, A5)),
    "contract-met": (0.46, lambda: run(0.09, G4, D5, G5, B4 * 2)),
    "contract-away": (0.3, lambda: lay((0, 0.7, swish(900, 4000, 0.25)), (0, 0.3, run(0.06, G5, D5)))),
    "hunt": (
        0.6,
        lambda: tune((0, G4, 0.9), (0.16, G4, 0.7), (0.24, G4, 0.8), (0.32, D5, 1), (0.6, G5, 1), (0.6, B4, 0.8)),
    ),
    "loser-cards": (0.4, lambda: lay((0, 0.8, swish(500, 2600, 0.35)), (0.1, 0.4, run(0.14, E4, D4)))),
    "extra-points": (0.44, lambda: run(0.07, E5, G5, A5, C6, E6)),
    "extra-points-begin": (0.4, lambda: run(0.07, E5, G5, A5)),
    "extra-points-end": (0.44, lambda: lay((0, 1, chord(C5, G5, C6, E6)), (0.05, 0.3, glitter(0.4, 6)))),
    "score": (0.34, lambda: run(0.05, A5, D6)),
    # --- the end of a match
    "win-coins": (0.46, lambda: lay((0, 0.9, coins()), (0.1, 0.5, chord(C5, E5, G5)))),
    "end-coins": (0.5, lambda: lay((0, 0.8, run(0.08, C5, G5, C6)), (0.2, 0.6, coins()))),
    "end-points": (0.4, lambda: run(0.1, C5, D5, E5, G5)),
    "end-portraits": (0.44, lambda: lay((0, 0.7, swish(400, 3000, 0.4)), (0.3, 0.8, chord(G4, C5, E5)))),
    "new-game": (0.4, lambda: lay((0, 0.8, tick(360)), (0.03, 0.6, run(0.06, G5, C6, E6)))),
    "quit": (0.36, lambda: lay((0, 0.9, tick(240)), (0.03, 0.5, run(0.08, E5, A4)))),
    "stars-win": (0.5, lambda: lay((0, 0.8, run(0.07, G5, C6, E6, G6)), (0.2, 0.4, glitter(0.7, 10)))),
    "stars-lose": (0.4, lambda: run(0.14, E5, C5, A4)),
    "stars-win-points": (0.42, lambda: run(0.06, C6, D6, E6, G6, A6)),
    "stars-lose-points": (0.36, lambda: lay((0, 0.8, run(0.09, C5, A4)), (0.2, 0.4, slide(300, 420, 0.5)))),
    "stars-win-summary": (0.5, lambda: lay((0, 1, chord(C5, G5, C6, E6)), (0.1, 0.4, glitter(0.9, 14)))),
    "stars-lose-summary": (0.4, lambda: chord(A3, E4, A4, C5)),
    "stars-comet": (0.4, lambda: lay((0, 0.7, swish(1500, 8000, 0.6)), (0, 0.4, glitter(0.6, 12)))),
    "stars-bar": (0.36, lambda: lay(*((n * 0.07, 0.6, bar(C5 * 1.06**n, 0.6, 0.3)) for n in range(12)))),
    "points-rise": (0.34, lambda: lay(*((n * 0.05, 0.6, bar(G4 * 1.06**n, 0.6, 0.25)) for n in range(9)))),
    "gem": (0.42, lambda: lay((0, 0.8, coin(1.5)), (0.06, 0.5, glitter(0.4, 7, 2)))),
    "summary": (0.42, lambda: lay((0, 0.5, swish(300, 2500, 0.4)), (0.12, 0.8, chord(G4, D5, G5)))),
    "stage-cleared": (0.54, lambda: run(0.1, C5, E5, G5, C6, G5, C6)),
    # --- controls
    "toggle": (0.32, lambda: lay((0, 0.8, tick(420)), (0.05, 0.6, tick(520)))),
    "slider": (0.2, lambda: tick(700, 0.5)),
    "slider-min": (0.3, lambda: tick(230)),
    "slider-max": (0.3, lambda: tick(560)),
    "tab": (0.3, lambda: lay((0, 0.9, tick(400)), (0, 0.3, swish(1500, 5000, 0.08)))),
    "tab-switch": (0.3, lambda: lay((0, 0.7, swish(1200, 5200, 0.12)), (0.08, 0.8, tick(360)))),
    "apply": (0.36, lambda: lay((0, 0.8, tick(380)), (0.02, 0.5, run(0.05, C6, E6)))),
    "cancel": (0.34, lambda: lay((0, 0.9, tick(270)), (0.02, 0.4, run(0.06, D5, A4)))),
    "stay": (0.36, lambda: lay((0, 0.8, tick(330)), (0.02, 0.5, bar(G5)))),
    "door": (
        0.46,
        lambda: room(lay((0, 0.4, slide(180, 260, 0.35)), (0.36, 1, wood(90)), (0.4, 0.5, tick(300))), 0.2),
    ),
    "locked": (0.36, lambda: lay((0, 0.8, tick(300)), (0.06, 0.8, tick(290)), (0, 0.2, coin(0.6)))),
    "footer-open": (0.34, lambda: lay((0, 0.8, tick(350)), (0.02, 0.5, swish(800, 4200, 0.2)))),
    "menu-open": (0.34, lambda: lay((0, 0.7, swish(600, 3600, 0.22)), (0.1, 0.5, run(0.06, D5, G5)))),
    "menu-close": (0.3, lambda: lay((0, 0.7, swish(600, 3000, 0.2)), (0.04, 0.4, run(0.06, G5, D5)))),
    "swish": (0.32, lambda: swish(700, 5200, 0.26)),
    "toast": (0.32, lambda: lay((0, 0.6, swish(900, 4600, 0.2)), (0.08, 0.5, bar(A5, 0.8, 0.5)))),
    "lobby-nav": (0.32, lambda: lay((0, 0.8, swish(500, 3800, 0.25)), (0.14, 0.5, wood(200, 0.5)))),
    "panel-flip": (0.34, lambda: lay((0, 0.8, swish(500, 4200, 0.3)), (0.26, 0.7, tick(260)))),
    "panel-select": (0.3, lambda: lay((0, 0.8, tick(450)), (0.02, 0.3, bar(E5, 0.7, 0.3)))),
    "money": (0.38, lambda: lay((0, 0.8, coin()), (0.07, 0.6, coin(1.1)))),
    "avatar-select": (0.34, lambda: lay((0, 0.7, tick(390)), (0.03, 0.5, run(0.05, E5, A5)))),
    "bubble-join": (0.34, lambda: slide(420, 840, 0.14)),
    "bubble-change": (0.3, lambda: lay((0, 0.8, slide(620, 460, 0.1)), (0.1, 0.8, slide(460, 700, 0.12)))),
    "chat-open": (0.3, lambda: run(0.05, E5, A5)),
    "chat-close": (0.28, lambda: run(0.05, A5, E5)),
    "party-open": (0.4, lambda: lay((0, 0.8, run(0.08, G4, C5, E5, G5)), (0.3, 0.3, glitter(0.4, 6)))),
    "party-join": (0.36, lambda: run(0.08, C5, G5)),
    "party-leave": (0.34, lambda: run(0.08, G5, C5)),
    "party-mute": (0.3, lambda: lay((0, 0.9, tick(200)), (0.03, 0.3, slide(400, 250, 0.12)))),
    # --- the lobby's news
    "table-unlocked": (0.5, lambda: lay((0, 0.7, tick(300)), (0.12, 0.8, run(0.09, G4, D5, G5, B4 * 2)))),
    "onboarding": (0.42, lambda: run(0.1, C5, E5, D5, G5)),
    "achievement": (0.52, lambda: lay((0, 0.9, run(0.09, G4, C5, E5, G5, C6)), (0.5, 0.4, glitter(0.6, 9)))),
    "pipe": (0.34, lambda: slide(380, 620, 0.12)),
    "pipes": (0.38, lambda: lay(*((n * 0.13, 0.8, slide(340 + 80 * n, 560 + 110 * n, 0.12)) for n in range(3)))),
    "leaderboard": (0.5, lambda: run(0.1, D5, G5, B4 * 2, D6)),
    "missions-unlocked": (0.5, lambda: run(0.1, E5, G5, C6, G5, E6)),
    # --- contests
    "contest-bounce": (0.36, lambda: lay((0, 0.9, wood(170, 0.7)), (0, 0.4, slide(260, 420, 0.12)))),
    "contest-bounces": (
        0.36,
        lambda: lay(*((at, loud, wood(170 + 20 * loud, 0.7)) for at, loud in ((0, 1), (0.2, 0.7), (0.34, 0.5)))),
    ),
    "contest-shoot-up": (0.38, lambda: lay((0, 0.6, swish(600, 7000, 0.35)), (0, 0.4, slide(300, 1200, 0.35)))),
    "contest-big-win": (
        0.58,
        lambda: lay(
            (0, 0.9, run(0.09, C5, G5, C6, E6, G6)),
            (0.45, 0.9, chord(C5, E5, G5, C6)),
            (0.5, 0.4, glitter(0.8, 12)),
        ),
    ),
    "contest-small-win": (0.48, lambda: run(0.09, C5, E5, G5, C6)),
    "contest-number": (0.3, lambda: rattle(520, 0.6, 0.05)),
    "contest-trail": (0.32, lambda: lay((0, 0.6, swish(1800, 8000, 0.4)), (0, 0.4, glitter(0.4, 6)))),
    "contest-switch": (0.36, lambda: lay((0, 0.7, swish(500, 3800, 0.18)), (0.14, 0.7, swish(700, 4800, 0.18)))),
    "contest-snap": (0.36, lambda: lay((0, 0.9, tick(310)), (0.01, 0.4, wood(150, 0.6)))),
    "contest-tooltip": (0.3, lambda: lay((0, 0.6, slide(500, 760, 0.1)), (0.06, 0.4, bar(E6, 0.6, 0.3)))),
    "contest-slide": (0.32, lambda: swish(400, 3400, 0.35)),
    "contest-enter": (0.44, lambda: lay((0, 0.5, swish(300, 3000, 0.35)), (0.2, 0.8, chord(D5, G5, B4 * 2)))),
    "arena-land": (0.46, lambda: lay((0, 1, wood(85)), (0, 0.4, noise(100, 900, 0.2, 0.2)))),
    "arena-jump": (0.36, lambda: lay((0, 0.7, slide(240, 640, 0.22)), (0, 0.4, swish(600, 3600, 0.2)))),
    "arena-win": (0.56, lambda: lay((0, 0.9, run(0.1, G4, C5, G5, C6)), (0.4, 0.8, chord(C5, E5, G5, C6)))),
    # --- missions and quests
    "mission-slider": (0.3, lambda: lay((0, 0.7, swish(600, 3800, 0.22)), (0.16, 0.5, tick(330)))),
    "mission-bar-full": (0.42, lambda: run(0.05, G5, A5, C6, E6)),
    "mission-popup": (0.4, lambda: lay((0, 0.5, swish(500, 3400, 0.28)), (0.12, 0.7, run(0.08, D5, A5)))),
    "mission-challenge": (0.46, lambda: run(0.08, E5, A5, C6)),
    "mission-complete": (0.54, lambda: lay((0, 0.9, run(0.09, C5, E5, A5, C6, E6)), (0.4, 0.4, glitter(0.6, 9)))),
    "quest-slider": (0.32, lambda: lay((0, 0.6, slide(320, 520, 0.3)), (0, 0.4, swish(800, 4200, 0.3)))),
    "quest-spin": (0.36, lambda: rattle(430, 1.1, 0.07)),
    "momentum-number": (0.34, lambda: lay((0, 0.7, tick(480)), (0, 0.5, bar(A5, 0.8, 0.4)))),
    "momentum-part": (0.34, lambda: run(0.05, D5, E5, G5)),
    "momentum-full": (0.44, lambda: run(0.05, D5, E5, G5, A5, D6)),
    "momentum-level": (0.5, lambda: lay((0, 0.9, run(0.08, D5, A5, D6, A6)), (0.3, 0.3, glitter(0.5, 7)))),
    "quest-bar-part": (0.34, lambda: run(0.05, C5, E5, G5)),
    "quest-bar-full": (0.44, lambda: run(0.05, C5, E5, G5, C6, G6)),
    "glitter": (0.36, lambda: glitter(0.9, 16)),
    "quest-completed": (0.54, lambda: lay((0, 1, run(0.1, G4, C5, E5, G5)), (0.4, 0.9, chord(C5, G5, C6, E6)))),
    # --- albums
    "pack": (
        0.42,
        lambda: lay((0, 0.7, noise(900, 5200, 0.3, 0.25, attack=0.04)), (0.2, 0.5, run(0.06, E5, G5, C6))),
    ),
    "pack-rare": (
        0.48,
        lambda: lay(
            (0, 0.7, noise(900, 5200, 0.3, 0.25, attack=0.04)),
            (0.2, 0.7, run(0.07, E5, A5, E6, A6)),
            (0.3, 0.4, glitter(0.7, 12)),
        ),
    ),
    "album-unlocked": (0.5, lambda: lay((0, 0.6, swish(300, 2600, 0.5)), (0.3, 0.9, run(0.09, G4, D5, G5, D6)))),
    "album-button": (0.34, lambda: lay((0, 0.7, tick(320)), (0.04, 0.5, swish(500, 3200, 0.2)))),
    "album-card": (0.44, lambda: lay((0, 0.7, flick()), (0.06, 0.7, run(0.07, G5, C6, G6)))),
    "album-return": (0.46, lambda: lay((0, 0.8, run(0.16, G4, A4, C5, D5, G5)), (0.5, 0.3, glitter(1.2, 14)))),
    "wildcard-spin": (0.38, lambda: lay((0, 0.6, rattle(600, 1.2, 0.06)), (0, 0.3, slide(300, 900, 1.2)))),
    "wildcard-whoosh": (0.38, lambda: lay((0, 0.9, swish(500, 7000, 0.4)), (0.1, 0.2, slide(500, 250, 0.3)))),
    "wildcard-click": (0.34, lambda: lay((0, 0.8, tick(440)), (0.02, 0.4, bar(D6, 0.7, 0.4)))),
    "wildcard-intro": (0.44, lambda: lay((0, 0.6, swish(300, 4000, 0.6)), (0.3, 0.8, chord(A4, E5, A5, D6)))),
    "wildcard-music": (0.4, lambda: ballad(0.22, (IN_A, IN_D, IN_A, IN_G))),
    # --- decks of cards
    "shine": (0.34, lambda: lay((0, 0.5, swish(3000, 9000, 0.4)), (0.05, 0.5, glitter(0.4, 7, 2)))),
    "card-shine": (0.3, lambda: lay((0, 0.4, swish(3000, 9000, 0.25)), (0.05, 0.5, glitter(0.2, 4, 3)))),
    "deck-click": (0.34, lambda: lay((0, 0.8, tick(340)), (0.02, 0.5, flick(0.6)))),
    "deck-out": (0.38, lambda: lay(*((n * 0.05, 0.8, swish(1200, 5200, 0.1)) for n in range(5)))),
    "deck-spread": (0.4, lambda: lay(*((n * 0.022, 0.7, flick(0.8, 0.03, 4500 + 150 * n)) for n in range(16)))),
    "deck-reveal": (
        0.46,
        lambda: lay((0, 0.7, swish(500, 4500, 0.3)), (0.25, 0.8, chord(C5, G5, E6)), (0.3, 0.3, glitter(0.5, 7))),
    ),
    "deck-swish": (0.34, lambda: swish(800, 4600, 0.2)),
    "deck-switch": (0.36, lambda: lay((0, 0.8, swish(900, 4200, 0.16)), (0.14, 0.8, wood(170, 0.5)))),
    "deck-button": (0.34, lambda: lay((0, 0.8, tick(370)), (0.03, 0.4, bar(C6, 0.7, 0.4)))),
    "deck-intro": (0.36, lambda: ballad(0.2, (IN_C, IN_G))),
    # --- slot machine
    "slot-intro": (0.5, lambda: run(0.42, C4, G4, C5, E5, D4, A4, D5, G5, G4, D5, G5, C5, E5, C6)),
    "slot-loop-1": (0.4, lambda: ballad(0.2, (IN_C, IN_G, IN_A, IN_G))),
    "slot-loop-2": (0.34, lambda: endless(6.4, lay(*((n * 0.2, 0.7, tick((150, 420)[n % 4 > 0])) for n in range(32))))),
    "slot-spin": (0.3, lambda: endless(0.96, rattle(380, 0.96, 0.06))),
    "slot-stop-1": (0.42, lambda: lay((0, 1, wood(140)), (0, 0.4, bar(C5)))),
    "slot-stop-2": (0.42, lambda: lay((0, 1, wood(140)), (0, 0.4, bar(E5)))),
    "slot-stop-3": (0.44, lambda: lay((0, 1, wood(140)), (0, 0.5, bar(G5)))),
    "slot-win": (0.5, lambda: lay((0, 0.9, run(0.07, C5, E5, G5, C6, E6, G6)), (0.3, 0.4, coins()))),
    "slot-panel-left": (0.32, lambda: swish(400, 3000, 0.3)),
    "slot-panel-right": (0.32, lambda: swish(600, 4000, 0.34)),
    "slot-count": (0.32, lambda: lay(*((n * 0.06, 0.7, coin(1 + 0.02 * n)) for n in range(9)))),
    "slot-total": (0.42, lambda: lay((0, 0.6, swish(400, 3000, 0.25)), (0.2, 0.9, chord(C5, G5, C6)))),
    "slot-trail": (0.36, lambda: lay((0, 0.6, swish(1500, 8000, 0.5)), (0.1, 0.6, coins()))),
    "slot-handle": (0.46, lambda: lay((0, 0.5, rattle(240, 0.25, 0.04)), (0.28, 1, wood(100)))),
    # --- bonuses
    "daily-open": (
        0.5,
        lambda: lay(
            (0, 0.5, swish(300, 3200, 0.5)), (0.3, 0.9, run(0.1, C5, G5, E5, C6)), (0.7, 0.3, glitter(0.6, 8))
        ),
    ),
    "daily-mark": (0.36, lambda: lay((0, 0.9, tick(330)), (0.02, 0.5, bar(G5, 0.8, 0.4)))),
    "daily-click": (0.36, lambda: lay((0, 0.8, tick(300)), (0.03, 0.5, run(0.05, C5, G5)))),
    "daily-prize": (0.48, lambda: lay((0, 0.8, run(0.08, G5, C6, E6)), (0.15, 0.4, glitter(0.6, 9)))),
    "daily-bag": (0.48, lambda: lay((0, 0.9, noise(150, 2600, 0.25, 0.25)), (0, 0.7, wood(90)), (0.06, 0.7, coins()))),
    "daily-total": (0.46, lambda: lay((0, 0.7, rattle(560, 0.4, 0.05)), (0.4, 0.9, chord(C5, E5, C6)))),
    "bonus-collect": (0.44, lambda: lay((0, 0.7, tick(350)), (0.05, 0.8, coins()))),
    "bonus-received": (0.48, lambda: lay((0, 0.8, run(0.08, E5, G5, C6)), (0.2, 0.6, coins()))),
    # --- piggy bank and store
    "piggy-sign": (0.36, lambda: lay((0, 0.8, swish(400, 3600, 0.35)), (0.32, 0.7, wood(160, 0.6)))),
    "piggy-buy": (0.38, lambda: lay((0, 0.8, tick(360)), (0.04, 0.6, coin(1.2)))),
    "piggy-coin": (0.42, lambda: lay((0, 0.8, coin()), (0.12, 0.6, wood(210, 0.5)), (0.2, 0.4, slide(500, 800, 0.15)))),
    "piggy-refuse": (0.38, lambda: lay((0, 0.7, coin(0.7)), (0.1, 0.6, slide(420, 260, 0.25)))),
    "piggy-break": (
        0.56,
        lambda: lay(
            (0, 0.8, wood(130)),
            (0.5, 0.9, wood(120)),
            (1, 1, noise(900, 8000, 0.5, 0.5)),
            (1, 1, wood(80)),
            (1.1, 0.8, coins()),
            (1.5, 0.8, run(0.1, C5, E5, G5, C6)),
        ),
    ),
    "piggy-sleeping": (0.3, lambda: ballad(0.5, (IN_C, IN_A), 0.4)),
    "piggy-awake": (0.4, lambda: ballad(0.24, (IN_C, IN_G, IN_A, IN_D))),
    "purchase": (0.5, lambda: lay((0, 0.7, coin()), (0.08, 0.9, run(0.08, C5, G5, C6, E6)))),
    "cashier": (0.42, lambda: lay((0, 0.7, tick(280)), (0.1, 0.8, coin()), (0.1, 0.5, bar(E6, 0.8, 0.8)))),
    "coins-count": (0.34, lambda: lay(*((n * 0.05, 0.6, coin(0.95 + 0.015 * n)) for n in range(12)))),
    "coins-trail": (0.38, lambda: lay((0, 0.5, swish(1200, 7000, 0.5)), (0.15, 0.7, coins()))),
    # --- events
    "search-enter": (0.42, lambda: lay((0, 0.6, swish(300, 3200, 0.4)), (0.2, 0.7, run(0.09, G4, D5)))),
    "search": (0.28, lambda: ballad(0.25, (IN_G,), 0.5)),
    "search-found": (0.5, lambda: run(0.08, G4, D5, G5, B4 * 2)),
    "wheel-start": (0.38, lambda: lay((0, 0.6, slide(180, 420, 0.5)), (0, 0.6, rattle(360, 0.5, 0.08)))),
    "wheel": (0.3, lambda: endless(0.8, rattle(420, 0.8, 0.05))),
    "wheel-stop": (0.4, lambda: lay(*((at, 0.8, tick(400)) for at in (0, 0.12, 0.27, 0.47, 0.74)))),
    "wheel-prize": (0.52, lambda: lay((0, 0.9, run(0.08, E5, A5, C6, E6)), (0.3, 0.4, glitter(0.6, 9)))),
    "event-bloop-1": (0.34, lambda: slide(320, 640, 0.13)),
    "event-bloop-2": (0.34, lambda: slide(400, 800, 0.13)),
    "event-sparkles-1": (0.34, lambda: glitter(0.5, 8)),
    "event-sparkles-2": (0.34, lambda: glitter(0.7, 12, 2)),
    "dice-enter": (0.38, lambda: lay((0, 0.5, swish(500, 3600, 0.25)), (0.2, 0.8, rattle(300, 0.3, 0.07)))),
    "dice-get": (0.42, lambda: lay((0, 0.9, rattle(330, 0.25, 0.06)), (0.25, 0.6, run(0.06, E5, A5)))),
    "dice-from-card": (0.34, lambda: lay((0, 0.6, slide(760, 420, 0.18)), (0.05, 0.5, glitter(0.3, 5)))),
    # --- between two matches
    "music": (0.4, music),
}


# The avatars' voices.
MOODS = {
    "happy": lambda pitch: voice(
        pitch, *((n * 0.13, 1.5 - 0.06 * n, 1.25 - 0.06 * n, 0.11) for n in range(5))
    ),
    "angry": lambda pitch: voice(pitch, (0, 0.8, 0.95, 0.22), (0.22, 1.05, 0.6, 0.5)),
    "sad": lambda pitch: voice(pitch, (0, 1.3, 1.0, 0.45), (0.5, 1.1, 0.75, 0.6)),
    "in-love": lambda pitch: voice(pitch, (0, 1.0, 1.7, 0.4), (0.4, 1.7, 1.1, 0.6)),
    "cursing": mutter,
    "sleepy": snore,
}
SOUNDS.update(
    (f"{who}-{mood}", (0.26, lambda say=say, pitch=pitch: say(pitch)))
    for who, pitch in (("man", 125), ("woman", 215))
    for mood, say in MOODS.items()
)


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
    chance.seed(name)
    strength, play = SOUNDS[name]
    save(Path(sys.argv[1]) / (name + ".wav"), play(), strength)


Path(sys.argv[1]).mkdir(parents=True, exist_ok=True)
with Pool() as pool:
    pool.map(make, SOUNDS)
