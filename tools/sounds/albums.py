"""Albums."""
from instruments import *

# One for each set of an album, in their order: flowers, birds, the farm, ...
SET_TUNES = (
    (G5, A5, D6), (D6, E6, D6, G6), (G4, C5, E5), (A4, C5, A4), (E5, D5, B4), (C5, G4, E5, C6), (D5, A5, D6), (E6, A5, E6),
    (G4, D5, G5), (C5, E5, C5, G5), (G4, G4, C5), (C5, G5, C6), (A5, E5, C5), (G4, A4, C5, E5), (C5, E5, G5, E5), (E6, C6, G5),
)

SOUNDS = {
    "pack": (
        0.42,
        lambda: lay((0, 0.7, noise(900, 5200, 0.3, 0.25, attack=0.04)), (0.2, 0.5, run(0.06, E5, G5, C6))),
    ),
    "pack-rare": (
        0.48,
        lambda: lay(
            (0, 0.7, noise(900, 5200, 0.3, 0.25, attack=0.04)),
            (0.2, 0.7, run(0.07, E5, A5, E6, A6)),
            (0.3, 0.4, glitter(0.7, 12)),
        ),
    ),
    "album-unlocked": (0.5, lambda: lay((0, 0.6, swish(300, 2600, 0.5)), (0.3, 0.9, run(0.09, G4, D5, G5, D6)))),
    "album-button": (0.34, lambda: lay((0, 0.7, tick(320)), (0.04, 0.5, swish(500, 3200, 0.2)))),
    "album-card": (0.44, lambda: lay((0, 0.7, flick()), (0.06, 0.7, run(0.07, G5, C6, G6)))),
    "album-page": (0.34, lambda: lay((0, 0.7, swish(900, 5200, 0.22)), (0.16, 0.4, flick()))),
    "album-collection": (0.36, lambda: lay((0, 0.6, flick()), (0.04, 0.6, run(0.06, C5, G5)))),
    "pack-click": (0.34, lambda: lay((0, 0.8, flick()), (0.03, 0.5, tick(300)))),
    "pack-glow": (0.4, lambda: lay((0, 0.5, slide(260, 780, 0.9)), (0.3, 0.5, glitter(0.8, 14)))),
    "pack-move": (0.36, lambda: swish(500, 4200, 0.4)),
    "pack-tear": (0.44, lambda: lay((0, 0.9, noise(1800, 7200, 0.22, 0.5, attack=0.02)), (0.12, 0.5, noise(900, 5200, 0.16, 0.4, attack=0.02)), (0.2, 0.4, glitter(0.5, 10)))),
    "album-reveal": (0.36, lambda: lay((0, 0.7, flick()), (0.05, 0.5, bar(E6, 0.5, 0.4)))),
    "album-set-complete": (0.5, lambda: lay((0, 0.8, run(0.1, G4, C5, E5, G5)), (0.4, 0.6, chord(C5, E5, G5, C6)), (0.5, 0.4, glitter(1, 16)))),
    "album-complete": (
        0.54,
        lambda: lay((0, 0.9, run(0.12, C5, E5, G5, C6, E6)), (0.6, 0.8, chord(C5, G5, C6, E6)), (0.7, 0.5, glitter(1.8, 26)), (0.9, 0.5, coins())),
    ),
    "gift-page": (0.36, lambda: lay((0, 0.5, swish(400, 2400, 0.3)), (0.2, 0.6, run(0.08, C5, G5)))),
    "gift-open": (0.44, lambda: lay((0, 0.7, wood(200, 0.5)), (0.15, 0.6, swish(600, 5000, 0.35)), (0.4, 0.8, run(0.08, G5, C6, E6)))),
    "album-return": (0.46, lambda: lay((0, 0.8, run(0.16, G4, A4, C5, D5, G5)), (0.5, 0.3, glitter(1.2, 14)))),
    "wildcard-spin": (0.38, lambda: lay((0, 0.6, rattle(600, 1.2, 0.06)), (0, 0.3, slide(300, 900, 1.2)))),
    "wildcard-whoosh": (0.38, lambda: lay((0, 0.9, swish(500, 7000, 0.4)), (0.1, 0.2, slide(500, 250, 0.3)))),
    "wildcard-click": (0.34, lambda: lay((0, 0.8, tick(440)), (0.02, 0.4, bar(D6, 0.7, 0.4)))),
    "wildcard-intro": (0.44, lambda: lay((0, 0.6, swish(300, 4000, 0.6)), (0.3, 0.8, chord(A4, E5, A5, D6)))),
    "wildcard-music": (0.4, lambda: ballad(0.22, (IN_A, IN_D, IN_A, IN_G))),
} | {
    f"album-set-{number}": (0.4, lambda tune=tune: lay((0, 0.5, swish(900, 5200, 0.2)), (0.08, 0.7, run(0.08, *tune))))
    for number, tune in enumerate(SET_TUNES, 1)
}
