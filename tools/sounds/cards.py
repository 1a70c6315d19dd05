"""Cards in play."""
from instruments import *

SOUNDS = {
    "card-drag": (0.26, lambda: swish(1500, 5000, 0.14)),
    "card-flip": (0.34, lambda: lay((0, 0.8, swish(1800, 6000, 0.1)), (0.09, 0.9, flick(0.9, 0.05)))),
    "card-lay": (0.42, lambda: lay((0, 0.8, noise(500, 3000, 0.06, 0.07)), (0.01, 0.6, wood(150, 0.5)))),
    "card-rival": (0.34, lambda: lay((0, 0.7, noise(400, 2400, 0.06, 0.07)), (0, 0.5, wood(120, 0.5)))),
    "card-from-pile": (0.3, lambda: lay((0, 0.8, flick(0.7, 0.04)), (0.03, 1, swish(1400, 5600, 0.15)))),
    "card-select": (0.28, lambda: lay((0, 1, flick(0.7, 0.03)), (0, 0.2, tone(A5, 0.08, 0.1)))),
    "deal-last": (0.38, lambda: lay((0, 1, swish(1000, 4500, 0.1)), (0.07, 0.9, wood(150, 0.6)))),
    "deck-blink": (0.28, lambda: tune((0, E6, 0.5), (0.09, E6, 0.7))),
    "sort": (0.34, lambda: lay(*((n * 0.028, 0.7, flick(0.8, 0.03, 5000 + 200 * n)) for n in range(10)))),
    "sort-button": (0.34, lambda: lay((0, 0.8, tick(380)), (0.05, 0.4, run(0.06, G5, C6)))),
    "invalid": (0.36, lambda: lay((0, 1, wood(105, 0.8)), (0.1, 0.9, wood(98, 0.8)))),
    "pass": (0.36, lambda: lay((0, 1, tick(260)), (0.04, 0.4, swish(700, 3000, 0.16)))),
    "fold": (0.42, lambda: lay((0, 1, swish(700, 4200, 0.4)), (0.36, 0.8, wood(140, 0.6)))),
    "who-starts": (0.42, lambda: run(0.1, D5, G5, D5, A5)),
}
