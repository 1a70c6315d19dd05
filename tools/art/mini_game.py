"""The night climb: the fell with its cairns, the boxes on the wall and the innkeeper with her lantern."""
from pieces import SCENE, cut, layers, piece, pieces, repeated
from shapes import *
from svg import document, save

PIECES = """
cairn           marker-regular-2
shelter         marker-safe
shelter-icon    marker-safe:1-
beacon-icon     marker-super-2:1-
beacon          marker-super-2
number          number-4:0-2
number-safe     number-5:0-2
number-super    number:0-2
flag            record-flag:0-3
pin             avatar:1-1
life-on         life-on
life-off        life-off
rucksack        rucksack
bubble          speech-bubble:0-1
lantern-light   lantern-light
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
    elements = layers("miniGame", *names, leave=["path-walked"])
    wall = elements[names.index("wall")]
    repeated(wall, 1500, 1880, 420, 0)
    repeated(wall, 40, 420, -400, 0)
    save("miniGame/fell", (right - left, bottom - top), elements, corner=(left, top), drawing="miniGame")


def marks():
    """What a box shows in place of goods: a fall, all other boxes, and a short cut."""
    piece("miniGame/loose-stone", "picker", "rock-struck:3-13")
    chests = []
    for box, (x, y) in enumerate(((-72, 26), (72, 26), (0, 62)), 1):
        chest = cut("miniGame", f"box-{box}:{'2-3' if box == 2 else '2-'}")
        if box == 2:
            chest[:] = [*chest, *cut("miniGame", "box-2:6-19")]
        chest.set("transform", f"translate({x} {y}) scale(0.62)")
        chests.append(chest)
    save("miniGame/all-boxes", (300, 180), chests, corner=(-150, -100), drawing="miniGame")
    steps = "".join(
        path(
            f"M0 {y}L62 {y + 46}L46 {y + 62}L0 {y + 30}L-46 {y + 62}L-62 {y + 46}Z",
            "#F3D592",
            stroke="#6E4515",
            stroke_width=5,
            stroke_linejoin="round",
        )
        for y in (24, -18, -60)
    )
    save("miniGame/short-cut", (140, 160), steps, corner=(-70, -66))


def draw():
    fell()
    pieces("miniGame", "miniGame", PIECES)
    piece("thing/lantern", "miniGame", "lantern")
    piece("miniGame/innkeeper", "miniGame", "innkeeper", leave=["lantern-light"])
    # The boxes open: the lid and the lock are sprites of their own. The second one has a light round it in the drawing.
    for box, shapes in enumerate(("2-15", "2-3 box-2:6-17", "2-15", "2-15"), 1):
        index = "" if box == 1 else f"-{box}"
        piece(f"miniGame/box-{box}", "miniGame", *f"box-{box}:{shapes}".split(), leave=[f"lid{index}"])
        piece(f"miniGame/lid-{box}", "miniGame", f"lid{index}")
    piece("miniGame/lock", "miniGame", "lock")
    marks()


def invitation():
    """The innkeeper at the foot of the fell, for the gift of tickets."""
    view = layers("miniGame", "sky", "stars", "moon", "far-fells", "fell", "near-slope")
    host = cut("miniGame", "innkeeper")
    host.set("transform", "translate(1180 470) scale(-1.62 1.62)")
    return document((440, 560), [*view, host], corner=(1036, 190), drawing="miniGame", scale=1.5)


def content_files():
    lantern = document((62, 100), [cut("miniGame", "lantern")], corner=(-31, -2), drawing="miniGame", scale=2)
    return {"MiniGame/lantern.svg": lantern, "Offers/climb-ticket.bundle/scene.svg": invitation()}
