"""The autumn drove: the road to the inn, the lantern posts with their prizes, and the flock."""
from pieces import SCENE, layers, piece, pieces, repeated
from shapes import *
from svg import parse, save

PIECES = """
post            post-4:0-3
lantern-on      lantern-3
lantern-off     lantern-6
banner          paid-cell-25:0-9
board           free-cell-28:0-6
board-lit       free-cell-27:0-13
board-past      free-cell-25:0-6
collected       collected
lock            lock
banner-head     paid-row-head:0-6
free-head       free-row-head:0-3
milestone-past  milestone-25:0-5
milestone-next  milestone-28:0-5
milestone       milestone-29:0-4
logo            season-logo:0-0
leaf            season-logo:3-3
crown           points
number          stage-number
strongbox       strongbox:0-10
drover          drover
dog             dog
sheep-1         sheep
sheep-2         sheep-2
"""


def road():
    left, top, right, bottom = SCENE
    sky, fells, wall, *ground = layers("pass", "sky", "fells", "wall", "road", "verge")
    # The drawing has no wall behind the inn, which moves with the window's edge.
    base = parse(rect(1540, 760, 720, 56, 0, "#464449"))
    for first, last, dx in ((0, 322, -322), (900, 1558, 658), (1558, 2216, 658)):
        repeated(wall, first, last, dx, 0)
    save(
        "pass/road",
        (right - left, bottom - top),
        [sky, fells, *base, wall, *ground],
        corner=(left, top),
        drawing="pass",
    )


def draw():
    road()
    piece("pass/inn", "pass", "inn", leave=["smoke"])
    piece("pass/smoke", "pass", "smoke")
    pieces("pass", "pass", PIECES)
