"""The fell race."""
from instruments import *

BUNDLE = "Race/lounge.bundle"
SOUNDS = {
    "race_ambient": (0.2, lambda: ballad(0.55, (IN_G, IN_C, IN_D, IN_G), 0.35)),
    "race_button": (0.34, lambda: lay((0, 0.8, tick(360)), (0.01, 0.4, wood(190, 0.6)))),
    "race_racer_progress": (0.26, lambda: endless(0.6, lay(*((at, 0.8, wood(150 + 40 * at, 0.5)) for at in (0, 0.15, 0.3, 0.45))))),
    "race_racer_finish": (0.5, lambda: lay((0, 0.6, swish(500, 6000, 0.3)), (0.15, 0.9, run(0.08, G4, C5, E5, G5, C6)))),
    "race_winner_join": (0.5, lambda: lay((0, 0.9, run(0.12, C5, C5, G5)), (0.4, 0.8, chord(C5, E5, G5, C6)))),
    "race_confetti": (0.54, lambda: lay((0, 0.9, run(0.09, C5, E5, G5, C6, E6)), (0.4, 0.5, glitter(0.9, 14)))),
    "race_lose": (0.36, lambda: lay((0, 0.8, slide(420, 260, 0.4)), (0.3, 0.6, chord(D5, G4)))),
}
