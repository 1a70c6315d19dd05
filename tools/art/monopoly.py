"""Round the green: the village with its pond, the flagstones and what lies on them, the bosses and the walker."""
from pieces import SCENE, cut, layers, piece, pieces, repeated
from props import darker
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
stone-mud       flagstone-27:0-3 flagstone-27:5-
stone-lit       doubled-1
crooks          crooks-1
rosette         double-rosette
dice            goods-dice
random-pack     random-pack
wheel           prize-wheel
go-post         go-post
tunnel          mine-tunnel-1
pen             sheep-pen
gate            sheep-pen:104-
pond            pond
sweet-machine   sweet-machine
knoll           knoll
ram             ram
heart           boss-health:10-10
die-shadow      die:0-0
boss-frame      tier-boss:0-2
frame-past      tier-beaten:0-2
roll            roll:0-0
sheep           sheep-3
"""


def green():
    left, top, right, bottom = SCENE
    heather = [f"heather-{number}" for number in (3, 4, 6, 7)]
    names = ("sky", "fells", "meadow", "village", "green", "track", "grass", "tree-5", "tree-6", *heather, "rock-4")
    elements = layers("monopoly", *names, "dusk", "near-wall")
    wall = elements[-1]
    repeated(wall, 1560, 1945, 362, 0)
    repeated(wall, -42, 345, -364, 0)
    # High windows show the grass in front of the wall.
    grass = linear("verge", 1080, 1260, (0, "#16281F", 1), (1, "#0C1712", 1)) + rect(
        left, 1086, right - left, 180, 0, "url(#verge)"
    )
    save("monopoly/green", (right - left, bottom - top), [*elements, *parse(grass)], corner=(left, top), drawing="monopoly")


def outlined(line, fill, width=4.0):
    return path(line, fill, stroke=LINE, stroke_width=width, stroke_linejoin="round")


PIPS = {1: "0 0", 2: "-1 -1 1 1", 3: "-1 -1 0 0 1 1", 4: "-1 -1 1 -1 -1 1 1 1"}
PIPS[5] = PIPS[4] + " 0 0"
PIPS[6] = PIPS[4] + " -1 0 1 0"
SIDES = {1: (2, 3), 2: (1, 4), 3: (5, 1), 4: (2, 1), 5: (6, 4), 6: (5, 3)}  # the visible ones below each upper face


def pips(number, radius):
    values = [int(value) for value in PIPS[number].split()]
    return "".join(circle(x / 2, y / 2, radius, "#2B1C12") for x, y in zip(values[::2], values[1::2]))


def dice():
    body = cut("monopoly", "die:2-2")
    shapes = [shape for shape in body.iter() if shape.tag.endswith("path")]
    for number, (left, right) in SIDES.items():
        faces = "".join(
            f'<g transform="matrix({matrix})">{pips(side, 0.19)}</g>'
            for matrix, side in (("27 14 -27 14 0 -33", number), ("26 14 0 31 -28 15", left), ("30 -16 0 35 28 15", right))
        )
        save(f"monopoly/die-{number}", (124, 132), [*shapes, *parse(faces)], corner=(-62, -66), drawing="monopoly")
        face = rect(-22, -22, 44, 44, 9, "#FFFCF2", stroke="#6B533D", stroke_width=2.4)
        save(f"monopoly/face-{number}", (48, 48), parse(face + place(pips(number, 0.19), scale=24)), corner=(-24, -24))


def wheel():
    """A disc of eight segments, the first of which is at the top."""
    colours = ("#F9EFDA", "#A8503A", "#F3D592", "#2F7389", "#F9EFDA", "#8B5C88", "#F3D592", "#5C8A4A")
    disc = circle(0, 0, 330, "#4A2E1C") + circle(0, 0, 322, "#DFAF55") + circle(0, 0, 296, "#4A2E1C")
    for index, colour in enumerate(colours):
        disc += place(path("M0 0L-110.2 -266A288 288 0 0 1 110.2 -266Z", colour), turn=45 * index)
    for index in range(8):
        line = stroke("M0 0V-288", "#4A2E1C", 10) + stroke("M0 0V-288", "#DFAF55", 3)
        disc += place(line, turn=45 * index + 22.5) + place(circle(0, -309, 8, "#FFF3CF"), turn=45 * index + 22.5)
    save("monopoly/wheel-disc", (668, 668), parse(disc), corner=(-334, -334))
    hub = circle(0, 5, 62, "#120D09", fill_opacity=0.35) + circle(0, 0, 60, "#8A5C36", stroke="#2E1C12", stroke_width=4)
    hub += circle(0, 0, 44, "#DFAF55") + star(0, 0, 34, "#FFF9EC")
    save("monopoly/wheel-hub", (136, 140), parse(hub), corner=(-68, -68))
    pointer = outlined("M-34 -40H34L6 34Q0 44 -6 34Z", "#B53A2C", 5) + circle(0, -20, 9, "#F3D592")
    save("monopoly/wheel-pointer", (84, 96), parse(pointer), corner=(-42, -46))


def sweets():
    """The machine without its balls, the glass in front of them, and a ball for each prize."""
    piece("monopoly/machine", "monopoly", "sweet-machine:1-4")
    piece("monopoly/machine-glass", "monopoly", "sweet-machine:12-15")
    for number, colour in enumerate(("#74A34B", "#2F7389", "#8B5C88", "#DFAF55"), 1):
        ball = circle(0, 0, 34, colour, stroke="#F2FBFC", stroke_width=3) + path(
            "M-34 0A34 34 0 0 0 34 0Q0 12 -34 0Z", darker(colour, 0.25)
        )
        ball += stroke("M-20-12A24 24 0 0 1-6-24", "#FFFFFF", 5)
        save(f"monopoly/ball-{number}", (74, 74), parse(ball), corner=(-37, -37))


def draw():
    green()
    dice()
    wheel()
    sweets()
    pieces("monopoly", "monopoly", PIECES)
    piece("monopoly/walker", "monopoly", "walker", leave=["walker-head"])
    for number, boss in enumerate(("tier-beaten:3-3", "tier-boss:3-3", "tier-ahead-1:3-3", "tier-ahead-2:3-3"), 1):
        piece(f"monopoly/boss-icon-{number}", "monopoly", boss)
