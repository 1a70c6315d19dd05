"""Melds and the end of a round."""
from instruments import *

SOUNDS = {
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
}
