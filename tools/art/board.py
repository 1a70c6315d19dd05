"""Round the green: the village with its pond, the flagstones and what lies on them, the bosses and the walker."""
import re

from pieces import SCENE, cut, layers, piece, pieces, repeated
from props import darker, lighter
from shapes import *
from svg import parse, save

LINE = "#2E303A"

PIECES = """
stone           flagstone-19:0-3 flagstone-19:5-
stone-boss      flagstone-21:0-3
stone-double    flagstone-20:0-3
stone-go        flagstone-0:0-3 flagstone-0:5-
stone-pen       flagstone-14:0-3 flagstone-14:5-
stone-tunnel    flagstone-7:0-3 flagstone-7:5-
stone-wheel     flagstone-13:0-3
stone-lit       doubled-1
mud             mud-1
crooks          crooks-1
rosette         double-rosette
dice            goods-dice
random-pack     random-pack
wheel           prize-wheel
go-post         go-post
tunnel          mine-tunnel-1
pen             sheep-pen
pond            pond
sweet-machine   sweet-machine
knoll           knoll
ram             ram
heart           boss-health:10-10
die-shadow      die:0-0
boss-frame      tier-boss:0-1
frame-past      tier-beaten:0-1
roll            roll:0-0
sheep           sheep-3
"""


def green():
    left, top, right, bottom = SCENE
    names = ("sky", "fells", "meadow", "village", "green", "track", "tree-5", "tree-6", "dusk", "near-wall")
    elements = layers("board", *names)
    wall = elements[-1]
    repeated(wall, 1560, 1945, 362, 0)
    repeated(wall, -42, 345, -364, 0)
    # High windows show the grass in front of the wall.
    grass = linear("verge", 1080, 1260, (0, "#16281F", 1), (1, "#0C1712", 1)) + rect(
        left, 1086, right - left, 180, 0, "url(#verge)"
    )
    save("board/green", (right - left, bottom - top), [*elements, *parse(grass)], corner=(left, top), drawing="board")


def outlined(line, fill, width=4.0):
    return path(line, fill, stroke=LINE, stroke_width=width, stroke_linejoin="round")


def boss(sprite, body, head, x, y, scale):
    """A boss that faces the player: its body, then the head from the strip of tiers."""
    face = cut("board", head)
    for shape in face.iter():  # the strip shows it dimmed
        if re.fullmatch("#[4-9A-F][0-9A-F]{5}", shape.get("fill") or ""):
            shape.set("fill", lighter(shape.get("fill"), 0.2))
    face.set("transform", f"translate({x} {y}) scale({scale})")
    save(
        f"board/{sprite}",
        (470, 380),
        [*parse('<ellipse cx="20" cy="2" rx="190" ry="22" fill="#120D09" fill-opacity="0.35"/>' + body), face],
        corner=(-215, -345),
        drawing="board",
    )


def gander():
    feather, shade, leg = "#D6CFC5", "#AFA592", "#C9822B"
    legs = "".join(
        stroke(f"M{x} -70V-8", leg, 13) + outlined(f"M{x} -16L{x - 34} 4H{x + 20}Z", leg, 3) for x in (-6, 62)
    )
    body = (
        outlined(
            "M-64-150C-60-214 20-236 92-214C150-196 188-214 224-236C222-170 190-92 110-66C40-44-66-66-64-150Z", feather
        )
        + path("M-40-112C-10-70 70-56 122-76C180-98 208-150 218-210C222-150 186-92 110-66C40-44-34-62-40-112Z", shade)
        + outlined("M-8-166C40-206 118-196 190-176C160-120 92-96 40-112C10-122-10-140-8-166Z", lighter(feather, 0.3))
        + stroke("M30-136C70-122 120-132 156-156M46-160C86-146 124-152 158-168", shade, 5)
    )
    boss("gander", place(legs + body, 30, 0, mirror=True), "tier-beaten:3-3", 52, -224, 4.4)


def troll():
    skin, dark, cloth = "#82906F", "#4F5C40", "#6B4526"
    legs = "".join(outlined(f"M{x - 34} -96H{x + 34}L{x + 40} -4Q{x} 12 {x - 44} -4Z", skin) for x in (-52, 62))
    toes = "".join(
        circle(x, -6, 9, darker(skin, 0.2), stroke=LINE, stroke_width=3) for x in (-84, -62, -40, 32, 54, 76)
    )
    arms = outlined(
        "M-110-214C-176-200-196-120-176-52C-168-30-128-32-128-56C-130-100-112-130-86-150Z", skin
    ) + outlined("M120-214C186-200 206-120 186-52C178-30 138-32 138-56C140-100 122-130 96-150Z", skin)
    body = (
        outlined("M-118-196C-100-250 110-250 128-196C146-140 128-84 104-72H-94C-118-84-136-140-118-196Z", skin)
        + path("M-60-130C-30-106 40-106 70-130C74-96 60-80 40-74H-30C-50-80-64-96-60-130Z", lighter(skin, 0.14))
        + outlined("M-104-104H114L104-58L70-72L40-46L6-68L-30-46L-60-70L-94-56Z", cloth)
        + stroke("M-116-206C-96-222-70-230-50-232M126-206C106-222 80-230 60-232", dark, 9)
    )
    boss("troll", legs + toes + body + arms, "tier-ahead-1:3-3", 4, -236, 3.6)


def bull():
    coat, dark = "#A87650", "#6E3718"
    legs = "".join(
        outlined(f"M{x - 20} -92H{x + 22}L{x + 17} -10H{x - 17}Z", colour)
        + outlined(f"M{x - 19} -16H{x + 19}L{x + 21} 4H{x - 21}Z", "#2B1C12", 3)
        for x, colour in ((122, dark), (182, dark), (-52, coat), (30, coat))
    )
    fringe = "".join(f"L{x} {y}" for x, y in zip(range(196, -90, -22), [-58, -84] * 7))
    body = (
        stroke("M214-200C246-180 244-120 236-92", dark, 9)
        + outlined("M226-108L248-92L240-62L224-72Z", dark, 3)
        + outlined(
            f"M-88-190C-70-244 40-236 110-226C190-220 226-196 220-130C218-100 208-84 196-70{fringe}C-104-120-100-160-88-190Z",
            coat,
        )
        + stroke(
            "M60-196q10 22 2 42M104-190q10 24 0 46M148-180q10 22 0 44M176-150q8 18 0 34M84-140q8 16 0 30M128-132q8 16 0 30",
            dark,
            6,
        )
    )
    boss("bull", legs + body, "tier-ahead-2:3-3", -66, -196, 4.2)


def draw():
    green()
    gander()
    troll()
    bull()
    pieces("board", "board", PIECES)
    piece("board/walker", "board", "walker", leave=["walker-head"])
    piece("board/walker-head", "board", "walker-head")
    for number, boss in enumerate(("tier-beaten:3-3", "tier-boss:3-3", "tier-ahead-1:3-3", "tier-ahead-2:3-3"), 1):
        piece(f"board/boss-icon-{number}", "board", boss)
