"""The slot machine."""
from instruments import *

SOUNDS = {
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
}
