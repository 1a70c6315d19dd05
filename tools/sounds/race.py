"""The fell race."""
from instruments import *

BUNDLE = "Race/lounge.bundle"


def course():
    """Wind on the fell, flags that flap, and the cowbells of those who watch."""
    wind = ((n * 1.4, chance.uniform(0.4, 0.8), swish(170, chance.uniform(600, 1100), 2.6)) for n in range(15))
    flaps = (
        (at + n * chance.uniform(0.1, 0.16), chance.uniform(0.08, 0.2), noise(120, 900, 0.07, 0.08, attack=0.02))
        for at in (1.2, 5.8, 9.1, 13.7, 17.2)
        for n in range(9)
    )
    bells = (
        (at + n * chance.uniform(0.2, 0.3), chance.uniform(0.05, 0.11), lay((0, 1, tone(pitch, 0.25, 0.3)), (0, 0.5, tone(pitch * 2.7, 0.1, 0.12))))
        for at, pitch in ((3.4, 690), (7.9, 820), (11.6, 740), (18.1, 880))
        for n in range(6)
    )
    return endless(20, lay(*wind, *flaps, *bells))


SOUNDS = {
    "race_ambient": (0.13, course),
    "race_button": (0.34, lambda: lay((0, 0.8, tick(360)), (0.01, 0.4, wood(190, 0.6)))),
    "race_racer_progress": (0.26, lambda: endless(0.6, lay(*((at, 0.8, wood(150 + 40 * at, 0.5)) for at in (0, 0.15, 0.3, 0.45))))),
    "race_racer_finish": (0.5, lambda: lay((0, 0.6, swish(500, 6000, 0.3)), (0.15, 0.9, run(0.08, G4, C5, E5, G5, C6)))),
    "race_winner_join": (0.5, lambda: lay((0, 0.9, run(0.12, C5, C5, G5)), (0.4, 0.8, chord(C5, E5, G5, C6)))),
    "race_confetti": (0.54, lambda: lay((0, 0.9, run(0.09, C5, E5, G5, C6, E6)), (0.4, 0.5, glitter(0.9, 14)))),
    "race_lose": (0.36, lambda: lay((0, 0.8, slide(420, 260, 0.4)), (0.3, 0.6, chord(D5, G4)))),
}
