"""What the game's sounds are made of: struck tones and filtered noise, laid over each other in time.

Everything is wood, paper and small bells, soft enough for an hour at the table. A sound is an array of
samples from -1 to 1.
"""
import math
import random
from array import array
from ctypes import CDLL, c_double, c_int, c_uint64, c_void_p

RATE = 44100
chance = random.Random(51)
loops = None  # the library made from loops.cpp


def load_loops(path):
    global loops
    loops = CDLL(path)
    loops.Tone.argtypes = c_void_p, c_int, c_double, c_double, c_double, c_int
    loops.Noise.argtypes = c_void_p, c_int, c_double, c_double, c_double, c_int, c_uint64
    loops.Slide.argtypes = c_void_p, c_int, c_double, c_double
    loops.Mix.argtypes = c_void_p, c_void_p, c_int, c_double
    loops.Loudness.argtypes = c_void_p, c_int, c_int, c_double
    loops.Loudness.restype = c_double
    loops.Round.argtypes = c_void_p, c_void_p, c_int, c_double


def silence(count):
    return array("d", [0]) * count


def address(samples, start=0):
    return samples.buffer_info()[0] + start * samples.itemsize


def tone(pitch, fade, seconds, attack=0.002):
    """A sine that is struck once and dies away; `fade` is the time to a thousandth."""
    shrink = 0.001 ** (1 / (fade * RATE))
    turn = 2 * math.pi * pitch / RATE
    samples = silence(int(seconds * RATE))
    loops.Tone(
        address(samples),
        len(samples),
        2 * shrink * math.cos(turn),
        shrink * shrink,
        -math.sin(turn) / shrink,
        max(1, int(attack * RATE)),
    )
    return samples


def noise(low, high, fade, seconds, attack=0.001):
    """Hiss between two pitches: paper, air, the rub of cards."""
    samples = silence(int(seconds * RATE))
    loops.Noise(
        address(samples),
        len(samples),
        math.exp(-2 * math.pi * high / RATE),
        math.exp(-2 * math.pi * low / RATE),
        0.001 ** (1 / (fade * RATE)),
        max(1, int(attack * RATE)),
        chance.getrandbits(64),
    )
    return samples


def lay(*parts):
    """Parts are (time, strength, samples)."""
    result = silence(max(int(at * RATE) + len(samples) for at, _, samples in parts))
    for at, strength, samples in parts:
        loops.Mix(address(result, int(at * RATE)), address(samples), len(samples), strength)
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
    samples = silence(int(seconds * RATE))
    loops.Slide(address(samples), len(samples), 2 * math.pi * start / RATE, 2 * math.pi * end / RATE)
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
    result = silence(count)
    for start in range(0, len(samples), count):
        loops.Mix(address(result), address(samples, start), min(count, len(samples) - start), 1)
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


G3, A3, C4, D4, E4, G4, A4, B4 = 196.0, 220.0, 261.6, 293.7, 329.6, 392.0, 440.0, 493.9
C5, D5, E5, G5, A5 = 523.3, 587.3, 659.3, 784.0, 880.0
C6, D6, E6, G6, A6 = 1046.5, 1174.7, 1318.5, 1568.0, 1760.0
IN_C, IN_A = (C4, G4, C5, E5, G5), (A3, E4, A4, C5, E5)
IN_G, IN_D = (G3, D4, G4, B4, D5), (D4, A4, D5, A5, G5)
