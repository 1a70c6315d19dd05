"""The fell race: the hillside at dawn, its runners and what stands along the paths."""
from pieces import SCENE, layers, piece, pieces, repeated
from shapes import *
from svg import save

LANES = [f"lane-{lane}" for lane in range(1, 6)]
RUNNERS = ("maren", "amara", "finn", "hamid", "aldous")
PIECES = """
finish          finish
finish-line     finish-line
medal-1         medal-1
medal-2         medal-2
medal-3         medal-3
flag            own-progress:9-9
tag             tag-finn:0-6
tag-own         tag-maren:0-12
frame           portrait:0-1
"""


def hillside():
    left, top, right, bottom = SCENE
    elements = layers("race", "sky", "valley", "summit", *LANES, "foreground", "sheep", "sheep-2", "dawn-light")
    # The wall goes on in wide windows.
    wall = next(group for group in elements[8] if group.get("id") == "wall")
    repeated(wall, 1598, 1932, 322, -40)
    repeated(wall, 398, 722, -322, 78)
    save("race/hillside", (right - left, bottom - top), elements, corner=(left, top), drawing="race")


def draw():
    hillside()
    pieces("race", "race", PIECES)
    for number, name in enumerate(RUNNERS, 1):
        piece(f"race/runner-{number}", "race", f"runner-{name}", leave=["dust"])
