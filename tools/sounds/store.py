"""The store."""
from instruments import *

SOUNDS = {
    "purchase": (0.5, lambda: lay((0, 0.7, coin()), (0.08, 0.9, run(0.08, C5, G5, C6, E6)))),
    "cashier": (0.42, lambda: lay((0, 0.7, tick(280)), (0.1, 0.8, coin()), (0.1, 0.5, bar(E6, 0.8, 0.8)))),
    "coins-trail": (0.38, lambda: lay((0, 0.5, swish(1200, 7000, 0.5)), (0.15, 0.7, coins()))),
}
