"""The post round of the quests."""
from instruments import *

SOUNDS = {
    "quest-music": (0.34, lambda: lay((0, 0.8, run(0.16, C5, E5, G5, E5, A5, G5)), (0.96, 0.9, chord(C5, E5, G5)))),
    "quest-ride": (0.26, lambda: rattle(620, 0.5, 0.05)),
    "quest-bell": (0.34, lambda: lay((0, 0.8, bar(E6, 0.6, 0.5)), (0.12, 0.8, bar(E6, 0.7, 0.6)))),
    "quest-bag": (0.42, lambda: lay((0, 0.7, swish(500, 3400, 0.3)), (0.3, 0.8, wood(190, 0.5)), (0.34, 0.6, coins()))),
}
