"""The night climb: wind on the fell, steps on stone, and boxes with iron locks."""
from instruments import *


def wind():
    return endless(
        8, lay(*((n * 0.9, 0.5 + 0.3 * (n % 3), swish(140 + 40 * (n % 4), 420 + 60 * (n % 3), 1.8)) for n in range(9)))
    )


SOUNDS = {
    "climb-night": (0.12, wind),
    "climb-step": (0.34, lambda: lay((0, 0.8, wood(110)), (0.28, 0.6, wood(125, 0.7)), (0.56, 0.7, wood(115, 0.8)))),
    "climb-box": (0.5, lambda: lay((0, 0.6, tick(220)), (0.08, 0.7, wood(90)), (0.2, 0.8, run(0.07, C5, E5, G5, C6)))),
    "climb-box-quick": (0.32, lambda: lay((0, 0.6, tick(260)), (0.05, 0.6, wood(120, 0.7)))),
    "climb-fall": (
        0.54,
        lambda: lay((0, 0.8, wood(80)), (0.1, 0.9, noise(200, 3000, 0.5, 0.6)), (0.3, 0.7, run(0.16, E4, C4, A3))),
    ),
    "climb-life": (0.4, lambda: lay((0, 0.7, tick(240)), (0.26, 0.6, run(0.1, G4, E4)), (0.26, 0.5, wood(150, 0.6)))),
    "climb-goods": (0.4, lambda: lay((0, 0.7, swish(600, 4000, 0.6)), (0.5, 0.6, coin()))),
    "climb-rucksack": (0.34, lambda: lay((0, 0.7, wood(180, 0.6)), (0.05, 0.5, coin(0.9)))),
    "climb-collect": (0.5, lambda: lay((0, 0.8, coins()), (0.1, 0.6, run(0.08, C5, E5, G5, C6)))),
    "climb-fuse": (0.2, lambda: endless(4, lay(*((n * 0.25, 0.4, tick(300 + 20 * (n % 2), 0.5)) for n in range(16))))),
    "climb-question": (0.4, lambda: lay((0, 0.7, bar(G4)), (0.14, 0.7, bar(D5)))),
    "climb-talk-1": (0.3, lambda: voice(260, (0, 1, 1.2, 0.14), (0.18, 1.1, 0.9, 0.16), (0.4, 1, 1.3, 0.18))),
    "climb-talk-2": (0.3, lambda: voice(250, (0, 1.2, 1, 0.12), (0.16, 0.9, 1.1, 0.2))),
}
