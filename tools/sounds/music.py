"""The inn's tune: a waltz in G with a bass, a second voice and seven sections, which loops."""
from functools import cache

from instruments import *

BEAT = 0.45
LETTERS = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}

# One chord a bar: its root and its kind.
VERSE = "G G C G Em C D D G G C G Am D G G".split()
CLIMB = "Em Em Am D G C D G Em Em Am G C D G G".split()
CALM = "C C G G Am D G G C Bm Am D G C D G".split()

# A bar is a list of notes with their lengths in beats; "-" is a rest.
VERSE_TUNE = """
B4 1.5 C5 .5 D5 1 | G5 2 D5 1 | E5 1.5 D5 .5 C5 1 | D5 2 - 1 | B4 1.5 A4 .5 G4 1 | E4 1 G4 1 C5 1 | B4 1 A4 1 F#4 1 | A4 2 D4 1
B4 1.5 C5 .5 D5 1 | G5 2 D5 1 | E5 1 G5 1 E5 1 | D5 2 B4 1 | C5 1 B4 1 A4 1 | F#4 1 G4 1 A4 1 | G4 2 D4 1 | G4 2 A4 1
"""
CLIMB_TUNE = """
E5 1 G5 1 B5 1 | A5 1.5 G5 .5 E5 1 | C5 1 E5 1 A5 1 | F#5 2 D5 1 | D5 1 G5 1 B5 1 | C6 1 B5 .5 A5 .5 G5 1 | A5 1.5 G5 .5 F#5 1 | G5 2 D5 1
E5 1 G5 1 B5 1 | A5 1.5 G5 .5 E5 1 | C5 1 E5 1 A5 1 | G5 1 E5 1 D5 1 | E5 1.5 D5 .5 C5 1 | D5 1.5 C5 .5 A4 1 | G4 2 B4 1 | G4 3
"""
CALM_TUNE = """
G4 2 E5 1 | E5 3 | D5 2 B4 1 | B4 3 | C5 2 E5 1 | D5 3 | B4 1 D5 1 G5 1 | G5 3
E5 2 G5 1 | F#5 2 D5 1 | E5 2 C5 1 | A4 3 | B4 1 D5 1 G5 1 | E5 2 C5 1 | F#4 1 A4 1 D5 1 | G4 3
"""
RUNNING_TUNE = """
B4 .5 C5 .5 D5 .5 B4 .5 D5 1 | G5 .5 F#5 .5 G5 .5 D5 .5 B4 1 | E5 .5 F#5 .5 G5 .5 E5 .5 C5 1 | D5 .5 C5 .5 B4 2
G4 .5 A4 .5 B4 .5 G4 .5 E4 1 | E4 .5 G4 .5 C5 .5 D5 .5 E5 1 | D5 .5 C5 .5 B4 .5 A4 .5 F#4 1 | A4 2 D4 1
B4 .5 C5 .5 D5 .5 B4 .5 D5 1 | G5 .5 A5 .5 B5 .5 G5 .5 D5 1 | C6 .5 B5 .5 A5 .5 G5 .5 E5 1 | D5 .5 E5 .5 D5 .5 B4 .5 G4 1
C5 .5 B4 .5 A4 .5 C5 .5 E5 1 | D5 .5 C5 .5 B4 .5 A4 .5 F#4 1 | G4 2 D4 1 | G4 3
"""

# The tune, its chords, whether a second voice joins, and how loud it is.
SECTIONS = (
    (VERSE_TUNE, VERSE, False, 0.85),
    (VERSE_TUNE, VERSE, True, 0.95),
    (CLIMB_TUNE, CLIMB, False, 1.0),
    (RUNNING_TUNE, VERSE, False, 0.9),
    (CALM_TUNE, CALM, True, 0.75),
    (CLIMB_TUNE, CLIMB, True, 1.0),
    (VERSE_TUNE, VERSE, True, 0.85),
)


def semitone(note):
    """Counted from A4."""
    return LETTERS[note[0]] + (1 if "#" in note else 0) + 12 * (int(note[-1]) - 4)


def chord_tones(name):
    root = LETTERS[name[0]]
    return root, root + (3 if name.endswith("m") else 4), root + 7


def second_voice(melody, chord):
    """The nearest tone of the chord that lies at least a third below the melody."""
    tones = [tone + 12 * octave for tone in chord_tones(chord) for octave in (-2, -1, 0, 1)]
    return max(tone for tone in tones if tone <= melody - 3)


def notes():
    """Yields (time in seconds, semitones from A4, strength, seconds that it rings)."""
    bar_start = 0.0
    for tune, chords, has_second, loudness in SECTIONS:
        bars = [bar.split() for bar in tune.strip().replace("\n", " | ").split(" | ")]
        for bar, chord in zip(bars, chords, strict=True):
            at = bar_start
            for note, length in zip(bar[::2], map(float, bar[1::2])):
                if note != "-":
                    strength = loudness * (1 if at == bar_start else 0.85)
                    yield at, semitone(note), strength, 0.8 + 0.5 * length
                    if has_second and length >= 1:
                        yield at, second_voice(semitone(note), chord), 0.42 * strength, 0.9 + 0.4 * length
                at += length * BEAT
            root, third, fifth = chord_tones(chord)
            yield bar_start, root - 24, 0.75 * loudness, 2.0
            for beat, tones in ((1, (third - 12, fifth - 12)), (2, (root - 12, fifth - 12))):
                for tone in tones:
                    yield bar_start + beat * BEAT, tone, 0.24 * loudness, 0.8
            bar_start += 3 * BEAT


LENGTH = 3 * BEAT * sum(len(chords) for _, chords, _, _ in SECTIONS)


@cache
def ringing(semitone, seconds):
    return bar(440 * 2 ** (semitone / 12), 1, seconds)


def music():
    return endless(LENGTH, lay(*((at, strength, ringing(semitone, round(ring, 1))) for at, semitone, strength, ring in notes())))


SOUNDS = {"music": (0.4, music)}
