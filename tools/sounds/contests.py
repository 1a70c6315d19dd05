"""Contests."""
from instruments import *

SOUNDS = {
    "contest-bounce": (0.36, lambda: lay((0, 0.9, wood(170, 0.7)), (0, 0.4, slide(260, 420, 0.12)))),
    "contest-bounces": (
        0.36,
        lambda: lay(*((at, loud, wood(170 + 20 * loud, 0.7)) for at, loud in ((0, 1), (0.2, 0.7), (0.34, 0.5)))),
    ),
    "contest-shoot-up": (0.38, lambda: lay((0, 0.6, swish(600, 7000, 0.35)), (0, 0.4, slide(300, 1200, 0.35)))),
    "contest-big-win": (
        0.58,
        lambda: lay(
            (0, 0.9, run(0.09, C5, G5, C6, E6, G6)),
            (0.45, 0.9, chord(C5, E5, G5, C6)),
            (0.5, 0.4, glitter(0.8, 12)),
        ),
    ),
    "contest-small-win": (0.48, lambda: run(0.09, C5, E5, G5, C6)),
    "contest-number": (0.3, lambda: rattle(520, 0.6, 0.05)),
    "contest-trail": (0.32, lambda: lay((0, 0.6, swish(1800, 8000, 0.4)), (0, 0.4, glitter(0.4, 6)))),
    "contest-switch": (0.36, lambda: lay((0, 0.7, swish(500, 3800, 0.18)), (0.14, 0.7, swish(700, 4800, 0.18)))),
    "contest-snap": (0.36, lambda: lay((0, 0.9, tick(310)), (0.01, 0.4, wood(150, 0.6)))),
    "contest-tooltip": (0.3, lambda: lay((0, 0.6, slide(500, 760, 0.1)), (0.06, 0.4, bar(E6, 0.6, 0.3)))),
    "contest-slide": (0.32, lambda: swish(400, 3400, 0.35)),
    "contest-enter": (0.44, lambda: lay((0, 0.5, swish(300, 3000, 0.35)), (0.2, 0.8, chord(D5, G5, B4 * 2)))),
    "arena-land": (0.46, lambda: lay((0, 1, wood(85)), (0, 0.4, noise(100, 900, 0.2, 0.2)))),
    "arena-jump": (0.36, lambda: lay((0, 0.7, slide(240, 640, 0.22)), (0, 0.4, swish(600, 3600, 0.2)))),
    "arena-win": (0.56, lambda: lay((0, 0.9, run(0.1, G4, C5, G5, C6)), (0.4, 0.8, chord(C5, E5, G5, C6)))),
}
