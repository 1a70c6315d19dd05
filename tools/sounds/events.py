"""Events."""
from instruments import *


def clock():
    """The tall clock in the inn's hall."""
    return endless(3, lay(*((n * 0.75, 0.8, room(tick(pitch, 0.6))) for n, pitch in enumerate((430, 350, 430, 350)))))


SOUNDS = {
    "search-enter": (0.42, lambda: lay((0, 0.6, swish(300, 3200, 0.4)), (0.2, 0.7, run(0.09, G4, D5)))),
    "search": (0.16, clock),
    "search-found": (0.5, lambda: run(0.08, G4, D5, G5, B4 * 2)),
    "wheel-start": (0.38, lambda: lay((0, 0.6, slide(180, 420, 0.5)), (0, 0.6, rattle(360, 0.5, 0.08)))),
    "wheel": (0.3, lambda: endless(0.8, rattle(420, 0.8, 0.05))),
    "wheel-stop": (0.4, lambda: lay(*((at, 0.8, tick(400)) for at in (0, 0.12, 0.27, 0.47, 0.74)))),
    "wheel-prize": (0.52, lambda: lay((0, 0.9, run(0.08, E5, A5, C6, E6)), (0.3, 0.4, glitter(0.6, 9)))),
    "event-bloop-1": (0.34, lambda: slide(320, 640, 0.13)),
    "event-bloop-2": (0.34, lambda: slide(400, 800, 0.13)),
    "event-sparkles-1": (0.34, lambda: glitter(0.5, 8)),
    "event-sparkles-2": (0.34, lambda: glitter(0.7, 12, 2)),
    "dice-enter": (0.38, lambda: lay((0, 0.5, swish(500, 3600, 0.25)), (0.2, 0.8, rattle(300, 0.3, 0.07)))),
    "dice-get": (0.42, lambda: lay((0, 0.9, rattle(330, 0.25, 0.06)), (0.25, 0.6, run(0.06, E5, A5)))),
    "dice-from-card": (0.34, lambda: lay((0, 0.6, slide(760, 420, 0.18)), (0.05, 0.5, glitter(0.3, 5)))),
}
