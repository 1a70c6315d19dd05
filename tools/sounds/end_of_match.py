"""The end of a match."""
from instruments import *

SOUNDS = {
    "win-coins": (0.46, lambda: lay((0, 0.9, coins()), (0.1, 0.5, chord(C5, E5, G5)))),
    "end-coins": (0.5, lambda: lay((0, 0.8, run(0.08, C5, G5, C6)), (0.2, 0.6, coins()))),
    "end-points": (0.4, lambda: run(0.1, C5, D5, E5, G5)),
    "end-portraits": (0.44, lambda: lay((0, 0.7, swish(400, 3000, 0.4)), (0.3, 0.8, chord(G4, C5, E5)))),
    "new-game": (0.4, lambda: lay((0, 0.8, tick(360)), (0.03, 0.6, run(0.06, G5, C6, E6)))),
    "quit": (0.36, lambda: lay((0, 0.9, tick(240)), (0.03, 0.5, run(0.08, E5, A4)))),
    "stars-win": (0.5, lambda: lay((0, 0.8, run(0.07, G5, C6, E6, G6)), (0.2, 0.4, glitter(0.7, 10)))),
    "stars-lose": (0.4, lambda: run(0.14, E5, C5, A4)),
    "star-low": (0.38, lambda: tune((0, E5, 0.7), (0.06, G5, 0.8), (0.12, C6, 0.8))),
    "star-middle": (0.4, lambda: tune((0, G5, 0.7), (0.06, C6, 0.8), (0.12, E6, 0.8))),
    "star-high": (0.44, lambda: lay((0, 0.8, tune((0, C6, 0.7), (0.06, E6, 0.8), (0.12, G6, 0.9))), (0.1, 0.3, glitter(0.6, 8)))),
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
}
