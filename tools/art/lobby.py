"""The lobby's own parts: what lies on a table's tile, the blocks of the left panel and the menu's drawer."""
from shapes import *
from svg import save


def tile_parts():
    save("room/plate", (240, 58), shadow(0, 0, 240, 58, 16) + plate(0, 0, 240, 58, 16), margin=(10, 8, 10, 14))
    save(
        "room/lock-ring",
        (116, 116),
        circle(58, 58, 57, NIGHT, fill_opacity=0.62) + circle(58, 58, 56, stroke=span("brass", 0, 116), stroke_width=2.2),
    )
    save(
        "room/medal",
        (56, 56),
        circle(28, 31, 29, NIGHT, fill_opacity=0.3)
        + circle(28, 28, 28, span("tarn", 0, 56))
        + circle(28, 28, 26.6, stroke=span("brass", 0, 56), stroke_width=2.8),
        margin=(2, 0, 2, 5),
    )
    # It is white, so that each room can tint it.
    save(
        "room/ornament",
        (200, 42),
        place(fell("#FFFFFF", 5.5), 100, 21, 0.46)
        + stroke("M10 30H64M136 30H190", "#FFFFFF", 1.6)
        + star(4, 30, 4, "#FFFFFF")
        + star(196, 30, 4, "#FFFFFF"),
    )


def side_panels():
    block = plate(0, 0, 100, 112, 22)
    save("lobby/block", (100, 112), shadow(0, 0, 100, 112, 22) + block, margin=(10, 8, 10, 14), border=28)
    save("lobby/block-lit", (100, 112), light(0, 0, 100, 112, 22) + block, margin=16, border=28)
    save(
        "lobby/drawer",
        (60, 1080),
        linear("wood", 0, 1080, (0, "#5E3D26", 1), (0.3, "#4A2E1C", 1), (1, "#2A180E", 1))
        + rect(0, 0, 60, 1080, 0, "url(#wood)")
        + rect(0, 0, 3, 1080, 0, span("brass", 0, 1080))
        + rect(8, 0, 1, 1080, 0, "#FFE9BF", fill_opacity=0.13),
        border=(16, 0, 8, 0),
    )
    save(
        "thing/video",
        (124, 116),
        rect(12, 28, 100, 76, 14, span("brass", 28, 104))
        + rect(19, 35, 86, 62, 9, span("tarn", 35, 97))
        + path("M53 50L80 66L53 82Z", "#FFF9EC", stroke="#FFF9EC", stroke_width=5, stroke_linejoin="round"),
    )


def draw():
    tile_parts()
    side_panels()
