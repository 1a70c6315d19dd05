"""The feast for a grand prize: a reel for the whole village, and what is put on the table."""
from instruments import *
from music import chord_tones, semitone

QUAVER = 0.17
CHORDS = "G G C D G Em C G Em C G D C D G G".split()
# Eight quavers a bar; "-" lets the note before it ring.
REEL = """
G4 B4 D5 B4 G5 - D5 B4 | G4 B4 D5 G5 B5 - G5 - | C5 E5 G5 E5 C6 - G5 E5 | D5 F#5 A5 F#5 D5 - A4 -
G4 B4 D5 B4 G5 - D5 B4 | E5 G5 B5 G5 E5 - B4 - | C5 E5 D5 C5 B4 D5 C5 A4 | B4 A4 G4 B4 G4 - - -
E5 - B5 G5 E5 - G5 B5 | C6 B5 A5 G5 E5 - C5 - | D5 G5 B5 G5 D5 - G5 B5 | A5 G5 F#5 E5 D5 - - -
E5 G5 C6 G5 E5 G5 C5 - | D5 F#5 A5 F#5 D5 F#5 A4 - | B4 D5 G5 B5 A5 F#5 D5 F#5 | G5 - D5 - G5 - - -
"""


def pitch(semitones):
    return 440 * 2 ** (semitones / 12)


def reel():
    parts, at = [], 0.0
    bars = [bar_of_notes.split() for bar_of_notes in REEL.strip().replace("\n", " | ").split(" | ")]
    for notes, chord in zip(bars, CHORDS, strict=True):
        for place, note in enumerate(notes):
            if note != "-":
                parts.append((at + place * QUAVER, 0.9 if place % 4 == 0 else 0.7, bar(pitch(semitone(note)), 1, 0.7)))
        root, third, fifth = chord_tones(chord)
        for place, tones in ((0, (root - 24,)), (2, (third - 12, fifth - 12)), (4, (fifth - 24,)), (6, (third - 12, root - 12))):
            parts += [(at + place * QUAVER, 0.75 if len(tones) == 1 else 0.3, bar(pitch(tone), 1, 0.8)) for tone in tones]
            parts.append((at + place * QUAVER, 0.35 if len(tones) == 1 else 0.2, wood(110 if len(tones) == 1 else 320, 0.6)))
        at += 8 * QUAVER
    return endless(at, lay(*parts))


def good(*notes):
    return lambda: lay((0, 0.8, wood(120)), (0.02, 0.8, run(0.06, *notes)), (0.1, 0.35, glitter(0.5, 7)))


SOUNDS = {
    "feast-music": (0.4, reel),
    "feast-good-1": (0.5, good(G4, B4, D5)),
    "feast-good-2": (0.5, good(C5, E5, G5)),
    "feast-good-3": (0.5, good(D5, G5, C6)),
    "feast-cheer": (0.54, lambda: lay((0, 0.9, run(0.09, G4, C5, E5, G5, C6, E6)), (0.5, 0.8, chord(C5, E5, G5, C6)), (0.3, 0.5, glitter(1.2, 18)))),
}
