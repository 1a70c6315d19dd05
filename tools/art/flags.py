"""The flags that a profile can show, simplified for their small size. All are 60 by 40 units."""
from math import cos, pi, sin

from shapes import *
from svg import save

RED, BLUE, NAVY, WHITE, GREEN, YELLOW, BLACK = "#C8352E", "#2456A4", "#1F3268", "#FFFDF6", "#1E8A4C", "#F2C230", "#221C18"


def area(x, y, width, height, colour):
    return rect(x, y, width, height, 0, colour)


def rows(*colours):
    return "".join(area(0, 40 * n / len(colours), 60, 40 - 40 * n / len(colours), colour) for n, colour in enumerate(colours))


def columns(*colours):
    return "".join(area(60 * n / len(colours), 0, 60 - 60 * n / len(colours), 40, colour) for n, colour in enumerate(colours))


def cross(colour, width, x=22):
    return area(x - width / 2, 0, width, 40, colour) + area(0, 20 - width / 2, 60, width, colour)


def pointed_star(x, y, radius, colour, points=5):
    corners = [(radius * (0.42 if n % 2 else 1), n * pi / points) for n in range(2 * points)]
    return path("M" + "L".join(f"{number(x + r * sin(a))} {number(y - r * cos(a))}" for r, a in corners) + "Z", colour)


def saltire(colour, width):
    x, y = number(1.5 * width), number(width)
    return path(f"M0 0h{x}L60 {40 - width}V40h-{x}L0 {y}ZM60 0v{y}L{x} 40H0v-{y}L{60 - 1.5 * width} 0Z", colour) + area(24, 16, 12, 8, colour)


UNION = rows(NAVY) + saltire(WHITE, 4.4) + saltire(RED, 1.6) + cross(WHITE, 13, 30) + cross(RED, 7.6, 30)
SOUTHERN_CROSS = ((45, 8), (37, 18), (52, 16), (45, 32))
MAPLE = "M30 8L33 14 36 13 35 20 39 16 40 19 44 18 42 24 36 28 37 31 30.7 30V35H29.3V30L23 31 24 28 18 24 16 18 20 19 21 16 25 20 24 13 27 14Z"
FLAGS = {
    "BR": rows(GREEN) + path("M30 4L55 20 30 36 5 20Z", YELLOW) + circle(30, 20, 9, NAVY) + stroke("M22 17.6C28 16.6 34 19 38 22.6", WHITE, 1.4),
    "US": rows(*[WHITE if n % 2 else RED for n in range(13)])
    + area(0, 0, 26, 21.5, NAVY)
    + "".join(circle(3.4 + 4.8 * x, 3.4 + 4.9 * y, 1, WHITE) for x in range(5) for y in range(4)),
    "AU": rows(NAVY) + place(UNION, scale=0.5) + "".join(pointed_star(x, y, 3.2, WHITE, 7) for x, y in SOUTHERN_CROSS) + pointed_star(15, 30, 5.6, WHITE, 7),
    "NZ": rows(NAVY) + place(UNION, scale=0.5) + "".join(pointed_star(x, y, 4.4, WHITE) + pointed_star(x, y, 2.8, RED) for x, y in SOUTHERN_CROSS),
    "CA": columns(RED, WHITE, WHITE, RED) + path(MAPLE, RED),
    "GB": UNION,
    "BE": columns(BLACK, YELLOW, RED),
    "AT": rows(RED, WHITE, RED),
    "DK": rows(RED) + cross(WHITE, 6),
    "FI": rows(WHITE) + cross(BLUE, 10),
    "FR": columns(BLUE, WHITE, RED),
    "DE": rows(BLACK, RED, YELLOW),
    "IE": columns(GREEN, WHITE, "#EE8A34"),
    "IL": rows(WHITE) + area(0, 4, 60, 5.6, BLUE) + area(0, 30.4, 60, 5.6, BLUE) + stroke("M30 12.4L36.6 23.8H23.4ZM30 27.6L36.6 16.2H23.4Z", BLUE, 1.3),
    "IT": columns(GREEN, WHITE, RED),
    "LU": rows(RED, WHITE, "#3FA4DC"),
    "NO": rows(RED) + cross(WHITE, 10) + cross(NAVY, 5),
    "ES": rows(RED, YELLOW, YELLOW, RED),
    "SE": rows(BLUE) + cross(YELLOW, 8),
    "CH": rows(RED) + area(26, 8, 8, 24, WHITE) + area(18, 16, 24, 8, WHITE),
    "AE": rows(GREEN, WHITE, BLACK) + area(0, 0, 15, 40, RED),
}


def draw():
    for country, art in FLAGS.items():
        save("flag/" + country, (60, 40), art + rect(-0.6, -0.6, 61.2, 41.2, 2, stroke="#DFAF55", stroke_width=1.8), margin=2)
