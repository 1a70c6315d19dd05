"""The fell race: the hillside at dawn, its runners and what stands along the paths."""
import copy
import math

from pieces import SCENE, cut, extent, layers, piece, pieces, repeated
from scenery import mix
from shapes import *
from svg import SVG, parse, save
from wardrobe import SKINS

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
"""


def hillside():
    left, top, right, bottom = SCENE
    elements = layers("race", "sky", "valley", "summit", *LANES, "foreground", "sheep", "sheep-2", "dawn-light")
    # The wall goes on in wide windows.
    wall = next(group for group in elements[8] if group.get("id") == "wall")
    repeated(wall, 1598, 1932, 322, -40)
    repeated(wall, 398, 722, -322, 78)
    save("race/hillside", (right - left, bottom - top), elements, corner=(left, top), drawing="race")


def headless(name):
    """The shapes of a runner without the dust and the head, which is that of the racer's avatar."""
    shapes = list(cut("race", f"runner-{name}"))[1:]
    is_head = lambda shape: (shape.get("transform") or "").startswith("translate(27 -170)")
    for shape in shapes:
        for part in [part for part in shape if is_head(part)]:  # the rim behind the whole figure
            shape.remove(part)
    return [shape for shape in shapes if not is_head(shape)]


def repainted(shapes, colours):
    shapes = copy.deepcopy(shapes)
    for shape in shapes:
        for part in shape.iter():
            part.set("fill", colours.get(part.get("fill"), part.get("fill") or ""))
    return shapes


def runners():
    """Each runner's clothes, in every colour of skin. The origin is the middle of the lower edge, 14 units up."""
    for number, name in enumerate(RUNNERS, 1):
        shapes = headless(name)
        hands = [shape.get("fill") for shape in shapes if shape.tag == SVG + "circle"]  # the far one, then the near one
        for colour, (skin, _) in SKINS.items():
            group = parse('<g transform="rotate(-4)"/>')[0]
            group[:] = repainted(shapes, dict(zip(hands, (mix(skin, "#2B1C12", 0.2), skin))))
            save(f"race/runner-{number}-{colour.lower()}", (176, 174), [group], corner=(-88, -160), drawing="race")


def golden_gate():
    """The finish of the races for coins."""
    gate = cut("race", "finish")
    for part in gate.iter():
        if (part.get("fill") or "").startswith("url(#tarn"):
            part.set("fill", "#B9791F")
    box = extent(gate)
    left, top, right, bottom = math.floor(box[0]), math.floor(box[1]), math.ceil(box[2]), math.ceil(box[3])
    save("race/finish-coins", (right - left, bottom - top), [gate], corner=(left, top), drawing="race")


def draw():
    hillside()
    pieces("race", "race", PIECES)
    golden_gate()
    runners()
    piece("race/runner", "race", "runner-maren:1-")
