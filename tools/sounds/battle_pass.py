"""The season's road: locks that open, a bought pass, and coins in the inn's strongbox."""
from instruments import *

SOUNDS = {
    "pass-unlock": (0.4, lambda: lay((0, 0.7, tick(240)), (0.12, 0.7, wood(160, 0.7)), (0.18, 0.5, bar(E5)))),
    "pass-bought": (
        0.5,
        lambda: lay((0, 0.6, swish(300, 3000, 0.5)), (0.3, 0.8, run(0.1, C5, E5, G5, C6)), (0.75, 0.5, glitter(1.2, 16))),
    ),
    "pass-vault": (
        0.4,
        lambda: lay(*((0.75 + n * 0.15, 0.8, coin(0.9 + n * 0.04)) for n in range(5)), (1.5, 0.7, run(0.08, G4, C5, E5))),
    ),
    "pass-chest": (0.5, lambda: lay((0.48, 1, wood(80)), (0.5, 0.5, noise(80, 900, 0.1, 0.2)), (0.8, 0.6, wood(95, 0.6)))),
    "pass-chest-open": (0.45, lambda: lay((0, 0.7, wood(130)), (0.2, 0.7, coins()), (0.3, 0.5, run(0.08, C5, E5, G5)))),
}
