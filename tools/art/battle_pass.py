"""The drove: the road to the inn in two seasons, the lantern posts with their prizes, and the flock."""
import colorsys
import re

from pieces import SCENE, cut, extent, layers, piece, pieces, repeated
from shapes import *
from svg import document, parse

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
    sky, fells, wall, *ground = layers("battlePass", "sky", "fells", "wall", "road", "verge")
    # The drawing has no wall behind the inn, which moves with the window's edge.
    base = parse(rect(1540, 760, 720, 56, 0, "#464449"))
    for first, last, dx in ((0, 322, -322), (900, 1558, 658), (1558, 2216, 658)):
        repeated(wall, first, last, dx, 0)
    return document(
        (right - left, bottom - top), [sky, fells, *base, wall, *ground], corner=(left, top), drawing="battlePass"
    )


def logo(word):
    emblem = cut("battlePass", "season-logo:0-0")
    left, top, right, _ = extent(emblem)
    title = parse(use(word, right + 270, top + 56, 0.6, fill="#FBEABB"))
    return document((640, 110), [emblem, *title], corner=(left, top), drawing="battlePass", scale=1.5)


def snow(svg):
    """The same drawing in the snow, under a colder sky."""

    def colder(match):
        red, green, blue = (int(match[1][i : i + 2], 16) / 255 for i in (0, 2, 4))
        hue, light, full = colorsys.rgb_to_hls(red, green, blue)
        is_land = 0.03 < hue < 0.45 and full > 0.12
        towards, share = ((0.9, 0.94, 1), 0.66) if is_land and light > 0.2 else ((0.4, 0.55, 0.75), 0.3 + 0.2 * light)
        mixed = (one * (1 - share) + other * share for one, other in zip((red, green, blue), towards))
        return "#" + "".join(f"{round(value * 255):02X}" for value in mixed)

    return re.sub(r"#([0-9A-F]{6})", colder, svg)


def draw():
    piece("battlePass/inn", "battlePass", "inn", leave=["smoke"])
    piece("battlePass/smoke", "battlePass", "smoke")
    pieces("battlePass", "battlePass", PIECES)


def content_files():
    autumn = road()
    return {
        "BattlePass/autumn-road.jpg.svg": autumn,
        "BattlePass/autumn-logo.svg": logo("word-autumn-drove"),
        "BattlePass/winter-road.jpg.svg": snow(autumn),
        "BattlePass/winter-logo.svg": logo("word-winter-drove"),
    }
