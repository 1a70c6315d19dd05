"""Bingo night in the village hall: the stage with its caller and cannon, the cards and their tiles."""
from pieces import cut, pieces, scene, without
from props import darker
from shapes import *
from svg import DRAWINGS, document, parse, save

CARDS = ("#2F7389", "#8B5C88", "#5E7F3C", "#B53A2C", "#B37E30", "#46618C")
PIECES = """
caller          caller
cannon-barrel   barrel
cannon-body     cannon:2-3
cannon-bolt     cannon:4-4
cannon-wheel    cannon-wheel-1
cannon-smoke    smoke
letters         bunting-4
tileColor_0     ball-1:0-2
tileColor_1     ball-2:0-2
tileColor_2     ball-3:0-2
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
crate           crate-1
star            star-1
prize_coins     card-prize-1:2-2
prize_gems      card-prize-2:2-2
gems            crate-goods-1
coins           crate-goods-2
bomb_1          bomb
step-on         step-1
step-off        step-3
slate           slate-1:2-7
wing            wing-right-1
booster_blockBreaker booster-block-breaker:1-2
booster_joker   booster-joker:1-2
booster_magnet  booster-magnet:1-2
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


def things():
    """What the game gives a colour of its own, and what the drawing doesn't show."""
    parts = {
        "magnet": path("M-11-13V1A11 11 0 0 0 11 1V-13", "none", stroke="#FFF9EC", stroke_width=14, stroke_linecap="round"),
        "magnet-body": path("M-15.5-15V1A15.5 15.5 0 0 0 15.5 1V-15H6.5V1A6.5 6.5 0 0 1-6.5 1V-15Z", "#FFFFFF"),
        "magnet-tips": path("M-15.5-17H-6.5V-8H-15.5ZM6.5-17H15.5V-8H6.5Z", "#8E9AA3"),
    }
    for name, drawing in parts.items():
        save("bingo/" + name, (38, 42), drawing, corner=(-19, -21))
    leaf = path(
        "M0 1C-7-10-27-13-25-31-23-45-6-46 0-35 6-46 23-45 25-31 27-13 7-10 0 1Z", "#7FB04A", stroke="#35591F", stroke_width=4
    ) + path("M0-5V-24", "none", stroke="#4C7A2B", stroke_width=3.4, stroke_linecap="round")
    save("bingo/clover", (94, 90), "".join(place(leaf, 0, 1, 1, turn) for turn in (45, 135, 225, 315)), corner=(-47, -44))
    save("bingo/magnet-rim", (78, 78), rect(2.5, 2.5, 73, 73, 10, "none", stroke="#FFFFFF", stroke_width=5))
    save("bingo/choice", (92, 92), rect(4, 4, 84, 84, 16, "none", stroke="#FFFFFF", stroke_width=6))
    save("bingo/dial-fill", (132, 132), circle(0, 0, 55, "none", stroke="#74A34B", stroke_width=22), corner=(-66, -66))
    folds = "".join(rect(x, 0, 26, 400, 0, NIGHT, fill_opacity=0.24) for x in range(10, 400, 66))
    save(
        "bingo/curtain",
        (400, 400),
        linear("velvet", 0, 400, (0, "#6E4A74", 1), (1, "#33203A", 1))
        + rect(0, 0, 400, 400, 0, "url(#velvet)")
        + folds
        + rect(388, 0, 12, 400, 0, "#DFAF55"),
    )
    bomb = without(DRAWINGS["bingo"].cut("bomb"))
    for shape in bomb.iter():
        if shape.get("fill") == "#39425A":
            shape.set("fill", "#6E2A20")
        if shape.get("r") == "31":
            shape.set("fill", "url(#rowan-m27-35)")
    save("bingo/bomb_2", (92, 91), [bomb], corner=(-32, -56), drawing="bingo")
    badge = list(parse(circle(0, 3, 53, NIGHT, fill_opacity=0.22) + circle(0, 0, 53, "url(#brass-m53-53)") + circle(0, 0, 46, "url(#moss-m46-46)")))
    crate = without(DRAWINGS["bingo"].cut("crate-1"))
    crate.set("transform", "scale(0.72 0.72)")
    save("bingo/booster_crate", (106, 111), [*badge, crate], corner=(-53, -53), drawing="bingo")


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
    things()


def content_files():
    """The skin of a season: its sprites take the place of shipped ones with the same name."""
    heather = cut("bingo", "ball-3:0-2")
    heather[0].set("fill", "url(#heather-m40-40)")
    stage = [without(DRAWINGS["bingo"].named[name]) for name in ("stage", "caller")]
    return {
        "Bingo/village-hall.bundle/tileColor_3.svg": document((80, 80), [heather], corner=(-40, -40), scale=2),
        "Offers/bingo-shop.bundle/scene.svg": document((420, 560), stage, corner=(20, 232), drawing="bingo", scale=2),
    }
