"""The feast for a grand prize: the green before the inn at night, the long table, the guests and the fireworks."""
import people
from lobby import heather, tankard
from pieces import SCENE
from props import *
from svg import parse, save
from views import inn

LEFT, TOP, RIGHT, BOTTOM = SCENE
WIDTH, HEIGHT = RIGHT - LEFT, BOTTOM - TOP

# Each guest: a portrait, the colours of coat and collar, the far and the near arm, the clothes, and what is held.
GUESTS = (
    ("tilda", "#6E4A72", "#EFE3D2", ((-62, 20), (-70, -34)), ((60, 76), (34, 40)), "", ""),
    ("hamid", "#2F7389", "#F4E6CA", ((-60, 10), (-58, -58)), ((76, 16), (84, -50)), waistcoat("#22434E"), ""),
    ("maren", "#2F6B53", "#F4E6CA", ((-66, 34), (-86, -18)), ((62, 80), (26, 66)), apron("#EADBB8"), "tankard"),
    ("aldous", "#7E3B2C", "#C9A063", ((-66, 34), (-86, -18)), ((70, 22), (80, -42)), waistcoat("#3F4A3A"), "tankard"),
    ("amara", "#C98A2B", "#7E3B2C", ((-60, 10), (-58, -58)), ((76, 16), (84, -50)), "", ""),
    ("silas", "#5B6F3A", "#C9584A", ((-62, 20), (-70, -34)), ((60, 76), (34, 40)), apron("#EADBB8"), ""),
)


def green():
    """The sky is dark above, so that titles are easy to read, and warm where the guests stand."""
    lit = "#FFD27A"
    house = place(inn("#33241A", [lit] * 6, "#F2A94A"), 960, 596, 4.6)
    elements = (
        GLOW
        + linear("night", TOP, 700, (0, "#0D1822", 1), (0.55, "#1D3A48", 1), (1, "#7A6A58", 1))
        + radial("warmth", 960, 640, 900, (0, LIGHT, 0.5), (0.5, LIGHT, 0.16), (1, LIGHT, 0))
        + rect(LEFT, TOP, WIDTH, HEIGHT, 0, "url(#night)")
        + stars(*((140 + 173 * n % 1700, 40 + 97 * n % 330, 4 + n % 4 * 1.6) for n in range(22)))
        + place(ridge(WIDTH, 900, "#33424C", 470, 400, 452, 366, 420, 470, 396, 450), LEFT)
        + place(ridge(WIDTH, 900, "#22343A", 540, 500, 556, 520, 548, 502, 552, 516), LEFT)
        + "".join(place(tree("#1B3329"), x, 690, size) for x, size in ((-150, 2.6), (90, 2.2), (330, 2.5), (1570, 2.4), (1800, 2.2), (2050, 2.7)))
        + house
        + place(ridge(WIDTH, BOTTOM, "#1F3A2C", 668, 640, 600, 592, 600, 640, 668), LEFT)
        + rect(LEFT, TOP, WIDTH, HEIGHT, 0, "url(#warmth)")
    )
    for left, right, top, sag in ((-330, 520, 170, 62), (520, 1400, 150, 74), (1400, 2250, 170, 62)):
        elements += bunting(left, right, top, sag, 15, 44)
        for share in (0.25, 0.5, 0.75):
            x, y = left + share * (right - left), top + 4 * sag * share * (1 - share)
            elements += glow(x, y + 44, 120, 0.8) + place(lantern(), x, y, 0.66)
    save("feast/green", (WIDTH, HEIGHT), parse(elements), corner=(LEFT, TOP))


def lantern():
    """Hangs from the origin."""
    return (
        stroke("M0 0V22", DARK_BRASS, 3)
        + path("M-20 34H20L26 88H-26Z", "#FFDC92")
        + path("M0 48C7 58 9 66 7 72 4 80-4 80-7 72-9 66-7 58 0 48Z", "#FFF9EC")
        + stroke("M-20 34L-26 88M20 34L26 88M0 34V46", "#8F5F20", 4)
        + path("M-27 36L-8 18H8L27 36Z", span("brass", 18, 36))
        + rect(-30, 86, 60, 9, 4, span("brass", 86, 95))
    )


def table():
    """Its upper edge is 30 units below that of the sprite, and what stands on it reaches higher."""
    top, edge, foot = 0, 74, 540
    cloth = linear("cloth", edge, foot, (0, "#8A2F26", 1), (1, "#4A1712", 1))
    folds = "".join(
        path(f"M{x} {edge}C{x - 6} {edge + 90} {x + 10} {edge + 200} {x - 14} {foot}H{x + 34}C{x + 20} {edge + 200} {x + 26} {edge + 90} {x + 18} {edge}Z", NIGHT, fill_opacity=0.16)
        for x in range(LEFT + 40, RIGHT, 118)
    )
    hem = "".join(
        path(f"M{x} {edge - 2}h106a53 46 0 0 1-106 0Z", "#F1E2C2") + star(x + 53, edge + 20, 13, "#C9963E")
        for x in range(LEFT - 20, RIGHT, 106)
    )
    things = (
        ((60, 52), place(footprint(30) + tankard(), 0, 0, 1)), ((170, 40), place(pumpkin(), 0, 0, 1.25)),
        ((270, 56), candle()), ((392, 44), place(footprint(30) + tankard(), 0, 0, 0.95)),
        ((1530, 44), place(footprint(30) + tankard(), 0, 0, 0.95)), ((1650, 56), candle()),
        ((1752, 40), place(gift(TARN), 0, 0, 0.95)), ((1862, 52), place(footprint(30) + heather(), 0, 0, 1)),
        ((-110, 48), candle()), ((2030, 48), candle()),
    )
    elements = (
        GLOW
        + cloth
        + rect(LEFT, top, WIDTH, edge, 0, "#F6EBD2")
        + rect(LEFT, top, WIDTH, 10, 0, "#FFF9EC")
        + rect(LEFT, edge, WIDTH, foot - edge, 0, "url(#cloth)")
        + folds
        + hem
        + "".join(place(thing, x, y, 1.3) for (x, y), thing in things)
    )
    save("feast/table", (WIDTH, 680), parse(elements), corner=(LEFT, -140))


def guests():
    for number, (portrait, coat, collar, far, near, clothes, held) in enumerate(GUESTS, 1):
        thing = place(tankard(), -92, -14, 0.62, -8) if held else ""
        body = figure(portrait, coat, collar, far, near, clothes, thing)
        save(f"feast/guest-{number}", (260, 330), parse(body), corner=(-130, -130))


def firework():
    """White, so that each burst can be tinted."""
    rays = ""
    for step in range(16):
        reach = 92 if step % 2 else 70
        rays += place(
            path(f"M-1.6 -22L0 -{reach}L1.6 -22Z", "#FFFFFF", fill_opacity=0.75) + circle(0, -reach - 4, 4.4 if step % 2 else 3.2, "#FFFFFF"),
            turn=step * 22.5,
        )
    haze = radial("haze", 0, 0, 100, (0, "#FFFFFF", 0.5), (0.4, "#FFFFFF", 0.14), (1, "#FFFFFF", 0))
    save("feast/firework", (208, 208), parse(haze + circle(0, 0, 100, "url(#haze)") + rays), corner=(-104, -104))


def draw():
    people.draw()  # The guests get the heads of the shipped portraits.
    green()
    table()
    guests()
    firework()
