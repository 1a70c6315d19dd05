"""The lobby's news."""
from instruments import *

SOUNDS = {
    "table-unlocked": (0.5, lambda: lay((0, 0.7, tick(300)), (0.12, 0.8, run(0.09, G4, D5, G5, B4 * 2)))),
    "onboarding": (0.42, lambda: run(0.1, C5, E5, D5, G5)),
    "achievement": (0.52, lambda: lay((0, 0.9, run(0.09, G4, C5, E5, G5, C6)), (0.5, 0.4, glitter(0.6, 9)))),
    "pipe": (0.34, lambda: slide(380, 620, 0.12)),
    "pipes": (0.38, lambda: lay(*((n * 0.13, 0.8, slide(340 + 80 * n, 560 + 110 * n, 0.12)) for n in range(3)))),
    "leaderboard": (0.5, lambda: run(0.1, D5, G5, B4 * 2, D6)),
    "missions-unlocked": (0.5, lambda: run(0.1, E5, G5, C6, G5, E6)),
}
