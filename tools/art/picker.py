"""The old slate mine: what can be broken, what is found, the tubs of the mini jackpots and the way up the shaft."""
from pieces import piece, pieces, scene
from shapes import *

GEMS = ("amber", "peridot", "fluorite", "garnet", "quartz")
PIECES = """
crate-1         crate-big
crate-2         crate-medium
rock-1          rock-struck:0-0 rock-struck:3-12
rock-2          rock-big
rock-3          rock-big-2
rubble          broken-small
cracks          cracks
adder           adder
hammer          hammer
sparks          sparks
lamp            lamp
cup             cup
bucket          bucket:5-9
rope            bucket:0-3
ladder          ladder
point-final     point-final:0-2
point-current   point-current:0-3
point-past      point-completed
point           point-unreached:0-1
dome            glass
rails           rails
stones          mini-jackpot-amber:1-6
"""


def draw():
    scene(
        "picker/mine",
        "picker",
        "cave",
        "tunnel",
        "quartz-veins",
        "ledge-back",
        "ledge-middle",
        "wall-left",
        "wall-right",
        "shaft",
        "ledge-front",
        "prop-left",
        "prop-right",
        "lintel",
        "vignette",
    )
    pieces("picker", "picker", PIECES)
    for gem in GEMS:
        piece(f"picker/{gem}", "picker", gem)
        piece(f"picker/{gem}-empty", "picker", f"{gem}-empty")
        piece(f"picker/tub-{gem}", "picker", f"mini-jackpot-{gem}:9-22")
