"""Bingo night in the village hall: the stage with its caller and cannon, the cards and their tiles."""
from pieces import pieces, scene
from props import darker
from shapes import *
from svg import save

CARDS = ("#2F7389", "#8B5C88", "#5E7F3C", "#B53A2C", "#B37E30", "#46618C")
PIECES = """
caller          caller
cannon-barrel   barrel
cannon-body     cannon:2-3
cannon-bolt     cannon:4-4
cannon-wheel    cannon-wheel-1
cannon-smoke    smoke
letters         bunting-4
ball-1          ball-1:0-2
ball-2          ball-2:0-2
ball-3          ball-3:0-2
dial            dial-1:0-3
scale-mark      scale-mark-3
needle          needle-2
hub             dial-1:8-8
tile            tile-1:0-1
tile-in-line    tile-in-line-1:0-1
daub            daub-1
daub-in-line    daub-2
ice             ice-1
ice-2           ice-2
magnet-1        magnet-1
magnet-2        magnet-3
crate           crate-1
star            star-1
bomb            bomb
step-on         step-1
step-off        step-3
slate           slate-1:2-7
wing            wing-right-1
page            next-page
breaker         booster-block-breaker:1-2
joker           booster-joker:1-2
magnet          booster-magnet:1-2
item            balls:7-7
"""


def cards():
    """A card's plate has a colour of its own for each tier. The tiles lie on its darker field."""
    for number, colour in enumerate(CARDS, 1):
        save(
            f"bingo/card-{number}",
            (492, 566),
            shadow(0, 0, 492, 566, 26, reach=12, drop=8, strength=0.16)
            + rect(0, 0, 492, 566, 26, "url(#walnut-0-566)")
            + rim(0, 0, 492, 566, 26, 2.8)
            + linear("plate", 13, 553, (0, colour, 1), (1, darker(colour, 0.45), 1))
            + rect(13, 13, 466, 540, 16, "url(#plate)")
            + rect(24, 104, 444, 442, 12, NIGHT, fill_opacity=0.28),
            margin=(14, 8, 14, 24),
        )


def draw():
    # Wide windows show what hangs beside the stage.
    curtain = linear("wing", 168, 900, (0, "#4A2B4E", 1), (1, "#1E1222", 1)) + rect(
        -340, 196, 340, 704, 0, "url(#wing)"
    )
    curtain += "".join(rect(x, 196, 14, 704, 0, "#120D09", fill_opacity=0.22) for x in range(-330, -10, 42))
    scene(
        "bingo/hall",
        "bingo",
        "hall",
        "window",
        "stage",
        "wall-lantern",
        "bunting-1",
        "bunting-2",
        "bunting-3",
        "dusk",
        "villagers",
        "lamp",
        more=curtain,
    )
    scene("bingo/front", "bingo", "audience", "table", box=(-320, 740, 2240, 1260))
    pieces("bingo", "bingo", PIECES)
    cards()
