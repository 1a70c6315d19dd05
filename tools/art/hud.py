"""What surrounds the cards at the table: the emotions of the chat, and a few marks."""
from shapes import *
from svg import save

CREAM = "#FFF9EC"
HEART = "M0 22C-34-2-24-24-11-22C-5-21-1-17 0-13C1-17 5-21 11-22C24-24 34-2 0 22Z"
DROP = "M0-22C7-10 14-2 14 7A14 14 0 0 1-14 7C-14-2-7-10 0-22Z"
FLAME = "M2-27C4-14 19-9 19 7A19 19 0 0 1-19 7C-19 0-16-6-11-11C-10-5-8-3-6-2C-8-13-4-21 2-27Z"


def emotions():
    def line(shape, colour, width):
        return path(shape, stroke=colour, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")

    def heart(colour):
        return path(HEART, colour, stroke=CREAM, stroke_width=2.5, stroke_linejoin="round")

    drawings = {
        "curses": path("M-17 7A10 10 0 0 1-16-13A15 15 0 0 1 12-15A11 11 0 0 1 16 7Z", "#8B5C88")
        + path("M1-5L-9 12H-1L-4 27L11 6H3L8-5Z", "#F3D592", stroke="#4A2E1C", stroke_width=1.5, stroke_linejoin="round"),
        "love": heart("#CC5443"),
        "adore": place(heart("#C39BC0"), 11, -10, 0.62) + place(heart("#CC5443"), -7, 7, 0.78),
        "angry": path(FLAME, "#CC5443") + place(path(FLAME, "#E8A032"), 0, 11, 0.55),
        "crying": place(path(DROP, "#74B3C4"), -7, 3, 1.0)
        + place(path(DROP, "#468DA2"), 16, -10, 0.55)
        + line("M-15 9A8 8 0 0 0-9 17", CREAM, 2.5),
        "sleepy": path("M-5-22A23 23 0 1 0 20 12A20 20 0 0 1-5-22Z", "#F3D592") + line("M9-19H21L9-6H21", CREAM, 3.5),
    }
    for name, drawing in drawings.items():
        save("emotion/" + name, (60, 60), drawing, corner=(-30, -30))
    save(
        "sign/weak-signal",
        (48, 48),
        path("M-20-7A29 29 0 0 1 20-7", stroke=CREAM, stroke_width=4.5, stroke_linecap="round", stroke_opacity=0.35)
        + line("M-11 3A16 16 0 0 1 11 3", CREAM, 4.5)
        + circle(0, 13, 4, CREAM),
        corner=(-24, -24),
    )


def table_marks():
    # The tag is white, so that the round's colour can tint it.
    save("table/round-tag", (64, 44), rect(0, 0, 64, 44, 22, "#FFFFFF"), border=22)
    save("table/alarm", (136, 136), circle(68, 68, 68, "#84261B", fill_opacity=0.92))
    # Light around a portrait that is drawn over it, and so must leave its middle clear.
    glow = "".join(circle(96, 96, 94 + width / 2, stroke="#B9D98F", stroke_width=width, stroke_opacity=0.05) for width in range(4, 30, 4))
    save("table/halo", (192, 192), glow, margin=30)


def draw():
    emotions()
    table_marks()
