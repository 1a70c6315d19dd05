"""Decks of cards."""
from instruments import *

SOUNDS = {
    "shine": (0.34, lambda: lay((0, 0.5, swish(3000, 9000, 0.4)), (0.05, 0.5, glitter(0.4, 7, 2)))),
    "card-shine": (0.3, lambda: lay((0, 0.4, swish(3000, 9000, 0.25)), (0.05, 0.5, glitter(0.2, 4, 3)))),
    "deck-click": (0.34, lambda: lay((0, 0.8, tick(340)), (0.02, 0.5, flick(0.6)))),
    "deck-out": (0.38, lambda: lay(*((n * 0.05, 0.8, swish(1200, 5200, 0.1)) for n in range(5)))),
    "deck-spread": (0.4, lambda: lay(*((n * 0.022, 0.7, flick(0.8, 0.03, 4500 + 150 * n)) for n in range(16)))),
    "deck-reveal": (
        0.46,
        lambda: lay((0, 0.7, swish(500, 4500, 0.3)), (0.25, 0.8, chord(C5, G5, E6)), (0.3, 0.3, glitter(0.5, 7))),
    ),
    "deck-swish": (0.34, lambda: swish(800, 4600, 0.2)),
    "deck-switch": (0.36, lambda: lay((0, 0.8, swish(900, 4200, 0.16)), (0.14, 0.8, wood(170, 0.5)))),
    "deck-button": (0.34, lambda: lay((0, 0.8, tick(370)), (0.03, 0.4, bar(C6, 0.7, 0.4)))),
    "deck-intro": (0.36, lambda: ballad(0.2, (IN_C, IN_G))),
}
