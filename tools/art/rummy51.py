"""What the Rummy 51 table has beyond the gin table: the meld area, drop slots and more marks for cards."""
from cards import SIZE
from shapes import *
from svg import save

PRINT = "#A9DDBE"
LIGHT = "#FFDC92"


def marks():
    save(
        "card/meld-4",
        SIZE,
        linear("wash", 80, 217, (0, "#545B8A", 0), (1, "#545B8A", 0.32))
        + linear("strip", 0, 9, (0, "#B4B9DB", 1), (1, "#6A72A8", 1))
        + rect(0.6, 0.6, 150.8, 215.8, 11, "url(#wash)")
        + rect(2.1, 2.1, 147.8, 212.8, 9.6, stroke="#6A72A8", stroke_width=4.2)
        + path("M.6 11.6A11 11 0 0 1 11.6 .6H140.4A11 11 0 0 1 151.4 11.6V9.4H.6Z", "url(#strip)")
        + "".join(circle(x, 5.2, 2.2, "#1C2040") for x in (16, 23.5, 31, 38.5)),
    )
    # A card that an undo would take back.
    save(
        "card/undo",
        SIZE,
        linear("wash", 110, 217, (0, "#E8A032", 0), (1, "#E8A032", 0.3))
        + rect(0.6, 0.6, 150.8, 215.8, 11, "url(#wash)")
        + rect(2.1, 2.1, 147.8, 212.8, 9.6, stroke="#E8A032", stroke_width=4.2),
    )


def slots():
    save(
        "card/slot",
        (40, 40),
        rect(2, 2, 36, 36, 10, LIGHT, fill_opacity=0.3, stroke=LIGHT, stroke_width=4),
        border=14,
    )
    save("card/slot-sign", (44, 44), circle(22, 22, 20, "#F3D592", stroke="#6E4515", stroke_width=2.4))


def draw():
    marks()
    slots()
    save(
        "table/meld-area",
        (100, 100),
        rect(1, 1, 98, 98, 34, "#06130E", fill_opacity=0.12, stroke=PRINT, stroke_width=2, stroke_opacity=0.28)
        + rect(10, 10, 80, 80, 25, stroke=PRINT, stroke_width=1.4, stroke_opacity=0.14),
        border=40,
    )
    save(
        "table/area-light",
        (100, 100),
        "".join(
            rect(1, 1, 98, 98, 34, stroke=LIGHT, stroke_width=width, stroke_opacity=opacity)
            for width, opacity in ((22, 0.06), (15, 0.08), (9, 0.14), (3.4, 0.9))
        )
        + rect(1, 1, 98, 98, 34, LIGHT, fill_opacity=0.06),
        margin=12,
        border=46,
    )
