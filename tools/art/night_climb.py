"""The night climb: the fell with its cairns, the boxes on the wall and the innkeeper with her lantern."""
from pieces import SCENE, layers, piece, pieces, repeated
from shapes import *
from svg import save

PIECES = """
cairn           marker-regular-2
shelter         marker-safe
beacon          marker-super-2
number          number-4:0-2
number-past     number-7:0-0
number-current  number-6:0-2
number-safe     number-5:0-2
number-super    number:0-2
flag            record-flag:0-3
pin             avatar:1-1
life-on         life-on
life-off        life-off
rucksack        rucksack
bubble          speech-bubble:0-1
lantern-light   lantern-light
moon            moon
"""


def fell():
    left, top, right, bottom = SCENE
    names = (
        "sky",
        "stars",
        "moon",
        "cloud",
        "cloud-2",
        "far-fells",
        "inn-knoll",
        "inn",
        "fell",
        "path",
        "sheep",
        "sheep-2",
        "mist",
        "near-slope",
        "wall",
        "heather",
    )
    elements = layers("mini-game", *names, leave=["path-walked"])
    wall = elements[names.index("wall")]
    repeated(wall, 1500, 1880, 420, 0)
    repeated(wall, 40, 420, -400, 0)
    save("minigame/fell", (right - left, bottom - top), elements, corner=(left, top), drawing="mini-game")


def draw():
    fell()
    pieces("minigame", "mini-game", PIECES)
    piece("minigame/innkeeper", "mini-game", "innkeeper", leave=["lantern-light"])
    # The boxes open: the lid and the lock are sprites of their own. The second one has a light round it in the drawing.
    for box, shapes in enumerate(("2-15", "2-3 box-2:6-17", "2-15", "2-15"), 1):
        index = "" if box == 1 else f"-{box}"
        piece(f"minigame/box-{box}", "mini-game", *f"box-{box}:{shapes}".split(), leave=[f"lid{index}"])
        piece(f"minigame/lid-{box}", "mini-game", f"lid{index}")
    piece("minigame/lock", "mini-game", "lock")
