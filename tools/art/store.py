"""What the store, the offers and the popups of rewards share."""
from props import *
from svg import save

WINDOW_CLOTHS = {"felt": ("#3A7F61", "#16402F"), "heather": ("#7A5278", "#3B2740")}


def fittings():
    save("store/frame", (60, 60), frame(60, 60), margin=1, border=24)
    for name, (middle, corner) in WINDOW_CLOTHS.items():
        cloth = radial("cloth", 210, 130, 250, (0, middle, 1), (1, corner, 1))
        save(f"store/window-{name}", (420, 236), cloth + rect(0, 0, 420, 236, 20, "url(#cloth)"))
    ribbon = "M1 1H79L70 19 79 37H1L10 19Z"
    save(
        "store/tag",
        (80, 38),
        place(path(ribbon, NIGHT, fill_opacity=0.3), 0, 3)
        + path(ribbon, "url(#tag)", stroke="#4B7531", stroke_width=1.6, stroke_linejoin="round")
        + linear("tag", 0, 38, (0, "#CBE3A6", 1), (1, "#8FBC63", 1)),
        margin=(0, 0, 0, 4),
        border=(16, 0, 16, 0),
    )
    save("store/awning", (1540, 76), place(awning(1536, 62, 25, FELT, 18), 770, 6))


def things():
    strongbox = (
        rect(-36, -8, 14, 8, 2, BEAM)
        + rect(22, -8, 14, 8, 2, BEAM)
        + rect(-46, -96, 92, 90, 12, span("tarn", -96, -6), stroke=BRASS, stroke_width=3)
        + rect(-35, -85, 70, 68, 6, stroke=CUT, stroke_width=1.6, stroke_opacity=0.5)
        + "".join(place(stroke("M-24 0H24", GOLD, 4.4), 0, -51, turn=turn) for turn in (0, 60, 120))
        + circle(0, -51, 16, stroke=BRASS, stroke_width=5)
        + circle(0, -51, 6, GOLD)
    )
    for name, body in {
        "gift": place(gift(BRICK), scale=1.06),
        "purse": place(purse(FELT), 0, -2, 1.16),
        "wheel": place(circle(0, 0, 280, BRASS) + prize_wheel(280, (CREAM, BRICK, GOLD, TARN, CREAM, HEATHER)), 0, -52, 0.19),
        "strongbox": strongbox,
        "cards": place(card_fan("c", "h", "s", step=24), 0, -6, 1.5),
    }.items():
        save("thing/" + name, (124, 116), body, corner=(-62, -110))


def stage():
    """The fell at night, behind whatever a player receives."""
    save(
        "rewards/sky",
        (740, 290),
        GLOW
        + sky(740, 290, "#142B36", "#23454E", "#3F5650")
        + glow(370, 110, 220, 0.5)
        + stars((46, 44, 6), (118, 92, 4), (84, 150, 3), (618, 24, 4), (650, 104, 4), (700, 50, 6)),
    )
    save(
        "rewards/hills",
        (740, 110),
        ridge(740, 110, "#223F36", 30, 6, 44, 62, 58, 36, 4, 26, edge=0.12)
        + ridge(740, 110, "#162E26", 62, 54, 78, 84, 70, 56, edge=0.12),
    )


def booster_socket():
    """A round hollow in the felt of the booster case."""
    save(
        "rewards/socket",
        (124, 124),
        linear("hollow", -56, 56, (0, "#0C241A", 1), (1, "#1F513C", 1))
        + circle(0, 2, 60, NIGHT, fill_opacity=0.25)
        + circle(0, 0, 57, "url(#hollow)", stroke=span("brass", -60, 60), stroke_width=3.4)
        + circle(0, 0, 48, stroke="#3A7F61", stroke_width=1.4)
        + place(fell("#3A7F61", 5.5), 1, -2, 0.66),
        corner=(-62, -62),
    )


def draw():
    fittings()
    things()
    stage()
    booster_socket()
