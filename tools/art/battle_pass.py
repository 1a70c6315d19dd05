"""The drove: the road to the inn in the four seasons, the lantern posts with their prizes, and the flock."""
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

# The slopes, trees and bracken of the drawing, which turn with the year. One tree blossoms in spring.
AUTUMN_LEAVES = """
9A6A44 6E5A3E 985E2A B9722F C6894E A57127 C98A2B D39D4A 727133 8A8A3A 9F9D57 6C4324 834C29 8A5428 A8602F
8A4333 A8503A B86D57
""".split()
BLOSSOM = {"8A4333": "B0657F", "A8503A": "D58AA0", "B86D57": "EDB8C4"}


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


def in_leaf(svg, hue, light):
    """The same drawing with green leaves."""
    for colour in AUTUMN_LEAVES:
        _, old_light, full = colorsys.rgb_to_hls(*(int(colour[i : i + 2], 16) / 255 for i in (0, 2, 4)))
        green = colorsys.hls_to_rgb(hue, min(1, old_light * light), 0.8 * full)
        svg = svg.replace("#" + colour, "#" + "".join(f"{round(value * 255):02X}" for value in green))
    return svg


def in_blossom(svg):
    for leaf, petal in BLOSSOM.items():
        svg = svg.replace("#" + leaf, "#" + petal)
    return svg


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
        "BattlePass/spring-road.jpg.svg": in_leaf(in_blossom(autumn), 0.24, 1.15),
        "BattlePass/spring-logo.svg": logo("word-spring-drove"),
        "BattlePass/summer-road.jpg.svg": in_leaf(autumn, 0.28, 0.9),
        "BattlePass/summer-logo.svg": logo("word-summer-drove"),
        "BattlePass/autumn-road.jpg.svg": autumn,
        "BattlePass/autumn-logo.svg": logo("word-autumn-drove"),
        "BattlePass/winter-road.jpg.svg": snow(autumn),
        "BattlePass/winter-logo.svg": logo("word-winter-drove"),
    }
