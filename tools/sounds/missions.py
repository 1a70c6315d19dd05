"""Missions and quests."""
from instruments import *

SOUNDS = {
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
}
