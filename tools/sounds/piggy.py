"""The piggy bank."""
from instruments import *

SOUNDS = {
    "piggy-sign": (0.36, lambda: lay((0, 0.8, swish(400, 3600, 0.35)), (0.32, 0.7, wood(160, 0.6)))),
    "piggy-buy": (0.38, lambda: lay((0, 0.8, tick(360)), (0.04, 0.6, coin(1.2)))),
    "piggy-coin": (0.42, lambda: lay((0, 0.8, coin()), (0.12, 0.6, wood(210, 0.5)), (0.2, 0.4, slide(500, 800, 0.15)))),
    "piggy-refuse": (0.38, lambda: lay((0, 0.7, coin(0.7)), (0.1, 0.6, slide(420, 260, 0.25)))),
    "piggy-break": (
        0.56,
        lambda: lay(
            (0, 0.8, wood(130)),
            (0.5, 0.9, wood(120)),
            (1, 1, noise(900, 8000, 0.5, 0.5)),
            (1, 1, wood(80)),
            (1.1, 0.8, coins()),
            (1.5, 0.8, run(0.1, C5, E5, G5, C6)),
        ),
    ),
    "piggy-sleeping": (0.3, lambda: ballad(0.5, (IN_C, IN_A), 0.4)),
    "piggy-awake": (0.4, lambda: ballad(0.24, (IN_C, IN_G, IN_A, IN_D))),
}
