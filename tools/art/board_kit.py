"""The ladders and snakes between the tiles of the board kit. They are stretched to their length."""
from shapes import *
from svg import save

WOOD, WOOD_DARK, ADDER, ADDER_DARK = "#B9763F", "#5E3A20", "#CDB775", "#33291C"
LENGTH = 160


def ladder():
    rungs = "".join(
        rect(10, y, 40, 9, 3, WOOD, stroke=WOOD_DARK, stroke_width=2.4) for y in range(14, LENGTH - 14, 24)
    )
    rails = "".join(rect(x, 2, 11, LENGTH - 4, 5, WOOD, stroke=WOOD_DARK, stroke_width=2.4) for x in (4, 45))
    save("boardKit/ladder", (60, LENGTH), rungs + rails)


def snake():
    body = "M30 156C4 138 8 118 30 108C54 98 54 74 32 66C10 58 10 38 30 26"
    head = (
        stroke("M30 12V2L25-3M30 2L35-3", "#B53A2C", 3)
        + path("M30 6C42 6 46 18 42 28C39 36 21 36 18 28C14 18 18 6 30 6Z", ADDER, stroke=ADDER_DARK, stroke_width=3)
        + circle(24, 17, 2.8, ADDER_DARK)
        + circle(36, 17, 2.8, ADDER_DARK)
    )
    scales = f'<path d="{body}" fill="none" stroke="{ADDER_DARK}" stroke-width="7" stroke-dasharray="8 7"/>'
    save("boardKit/snake", (60, LENGTH + 12), corner=(0, -4), elements=stroke(body, ADDER_DARK, 22) + stroke(body, ADDER, 16) + scales + head)


def draw():
    ladder()
    snake()
