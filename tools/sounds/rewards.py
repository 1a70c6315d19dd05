"""Bonuses."""
from instruments import *

SOUNDS = {
    "daily-open": (
        0.5,
        lambda: lay(
            (0, 0.5, swish(300, 3200, 0.5)), (0.3, 0.9, run(0.1, C5, G5, E5, C6)), (0.7, 0.3, glitter(0.6, 8))
        ),
    ),
    "daily-mark": (0.36, lambda: lay((0, 0.9, tick(330)), (0.02, 0.5, bar(G5, 0.8, 0.4)))),
    "daily-click": (0.36, lambda: lay((0, 0.8, tick(300)), (0.03, 0.5, run(0.05, C5, G5)))),
    "daily-prize": (0.48, lambda: lay((0, 0.8, run(0.08, G5, C6, E6)), (0.15, 0.4, glitter(0.6, 9)))),
    "daily-bag": (0.48, lambda: lay((0, 0.9, noise(150, 2600, 0.25, 0.25)), (0, 0.7, wood(90)), (0.06, 0.7, coins()))),
    "daily-total": (0.46, lambda: lay((0, 0.7, rattle(560, 0.4, 0.05)), (0.4, 0.9, chord(C5, E5, C6)))),
    "bonus-collect": (0.44, lambda: lay((0, 0.7, tick(350)), (0.05, 0.8, coins()))),
    "bonus-received": (0.48, lambda: lay((0, 0.8, run(0.08, E5, G5, C6)), (0.2, 0.6, coins()))),
}
