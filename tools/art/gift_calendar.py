"""The gift calendar: the inn's front on a winter evening, whose shutters hide a week of gifts."""
import random

from props import GLOW, darker, faint, glow, lighter
from shapes import *
from svg import save

WALL, DUSK, TIMBER, SHUTTER, FRAME = "#E3C795", "#A97F58", "#4A2E1C", "#2F6B53", "#8A5C36"
SNOW, SLATE = "#F4F1EA", "#4B5868"
WIDTH, HEIGHT = 1280, 760
POSTS = (12, 334, 640, 946, WIDTH - 12)  # their middles, between the columns of windows
FLOOR = 440


def beam(x, y, width, height):
    edge = 3 if width > height else 0
    return rect(x, y, width, height, 0, TIMBER) + rect(x, y, width if edge else 3, edge or height, 0, lighter(TIMBER, 0.18))


def roof():
    """The eaves, with snow on the slates."""
    rows = ""
    for row in range(3):
        for step in range(-1, 33):
            x = step * 40 + row % 2 * 20
            shade = (SLATE, darker(SLATE, 0.12), lighter(SLATE, 0.08))[(step * 5 + row * 2) % 3]
            rows += path(f"M{x} {row * 26 - 10}h38v26q-19 16-38 0Z", shade)
    drifts = "M0 0H1280V20C1200 46 1160 14 1090 22S960 50 890 24 760 12 690 26 560 44 480 22 330 14 260 28 100 46 0 22Z"
    icicles = "".join(path(f"M{x - 4} 92h8l-4 {length}Z", SNOW, fill_opacity=0.85) for x, length in ICICLES)
    gutter = rect(0, 76, WIDTH, 18, 0, darker(TIMBER, 0.25)) + rect(0, 76, WIDTH, 4, 0, FRAME)
    return rect(0, 0, WIDTH, 80, 0, darker(SLATE, 0.4)) + rows + path(drifts, SNOW) + gutter + icicles


ICICLES = [(70, 22), (86, 13), (214, 17), (1010, 15), (1098, 24), (1114, 14), (1230, 18)]


def plaster():
    pick = random.Random(3)
    return "".join(
        stroke(f"M{pick.randint(40, 1220)} {pick.randint(130, 730)}h{pick.randint(14, 30)}", darker(WALL, 0.3), 2.4).replace(
            "/>", ' stroke-opacity="0.35"/>'
        )
        for _ in range(60)
    )


def lantern():
    """Hangs from the origin, on a bracket."""
    return (
        stroke("M0-18C16-18 18-8 18 2", "#241710", 4)
        + place(
            path("M-11 6H11L14 34H-14Z", "#FFE2A0")
            + path("M0 14C5 21 4 27 0 28-4 27-5 21 0 14Z", "#FFF9EC")
            + stroke("M-11 6L-14 34M11 6L14 34M0 6V12", "#241710", 2.6)
            + path("M-16 7L0-6 16 7Z", "#241710")
            + rect(-16, 33, 32, 5, 2, "#241710"),
            18,
            2,
        )
    )


def ivy(line):
    """Leaves along a stem, given as a list of points."""
    stem = "M" + "L".join(f"{x} {y}" for x, y in line)
    leaves = ""
    for number, (x, y) in enumerate(line):
        for side in (-1, 1):
            leaf = path("M0 0C-11-4-13-16-6-22-4-18 4-18 6-22 13-16 11-4 0 0Z", ("#3F7347", "#4E8650", "#33603D")[(number + side) % 3])
            leaves += place(leaf, x, y, 0.9, side * 62 + (number * 37) % 40 - 20)
    return stroke(stem, "#33452B", 3) + leaves


def front():
    posts = "".join(beam(x - 10, 90, 20, HEIGHT - 90) for x in POSTS)
    braces = "".join(
        stroke(f"M{x + side * 12} {y + 62}q{side * 6}-46 {side * 46}-54", TIMBER, 11)
        for x in POSTS
        for y in (94, FLOOR + 12)
        for side in (-1, 1)
        if 0 < x + side * 40 < WIDTH
    )
    pegs = "".join(circle(x, y, 3, lighter(TIMBER, 0.3)) for x in POSTS for y in (FLOOR - 5, FLOOR + 5))
    lamps = "".join(glow(x + 18, y + 22, 170, 0.9) for x, y in LANTERNS)
    lanterns = "".join(place(lantern(), x, y) for x, y in LANTERNS)
    save(
        "giftCalendar/front",
        (WIDTH, HEIGHT),
        GLOW
        + linear("wall", 90, HEIGHT, (0, darker(DUSK, 0.1), 1), (0.3, WALL, 1), (0.62, WALL, 1), (1, DUSK, 1))
        + rect(0, 0, WIDTH, HEIGHT, 24, "url(#wall)")
        + plaster()
        + lamps
        + place(fell(darker(WALL, 0.22), 6), 1104, 590, 1.5)  # below the last field, which has no window
        + braces
        + posts
        + beam(0, FLOOR - 11, WIDTH, 22)
        + beam(0, HEIGHT - 20, WIDTH, 20)
        + pegs
        + lanterns
        + ivy([(26, 744), (34, 716), (24, 690), (36, 664), (28, 636), (38, 610), (30, 588)])
        + ivy([(1252, 744), (1244, 714), (1256, 690), (1246, 662), (1254, 640)])
        + roof(),
    )


LANTERNS = [(334, 214), (946, 214), (334, 560), (640, 560), (946, 560), (640, 214)]


def window(name, top, bottom, bars):
    opening = "M30 238V92a80 70 0 0 1 160 0V238Z"
    heather = "".join(
        stroke(f"M{x} 236q{lean}-12 {lean * 2}-{rise}", ("#8B5C88", "#A276A0", "#C39BC0")[x % 3], 6)
        for x, lean, rise in ((16, -2, 20), (26, 1, 27), (36, 3, 19), (184, -3, 20), (194, -1, 28), (204, 2, 19))
    )
    save(
        f"giftCalendar/{name}",
        (220, 250),
        linear("pane", 24, 238, (0, top, 1), (1, bottom, 1))
        + path("M16 250V90a94 84 0 0 1 188 0V250Z", FRAME)
        + path("M16 250V90a94 84 0 0 1 188 0V250", stroke=lighter(FRAME, 0.3), stroke_width=2.4)
        + path(opening, "url(#pane)")
        + faint("M110 24V238M30 118H190", bars, 5, 0.28)
        + path(opening, stroke=darker(FRAME, 0.4), stroke_width=4)
        + path("M96 4H124L119 28H101Z", lighter(FRAME, 0.22))
        + heather
        + rect(0, 234, 220, 22, 6, darker(FRAME, 0.15))
        + rect(0, 234, 220, 5, 2.5, SNOW),
        margin=(10, 6, 10, 10),
    )


def shutter():
    """The left one; the right one is its mirror image."""
    outline = "M2 238V84C4 40 40 14 92 12V238Z"
    slats = "".join(rect(14, y, 66, 9, 3, darker(SHUTTER, 0.25)) + rect(14, y, 66, 2.4, 1, lighter(SHUTTER, 0.16)) for y in range(118, 222, 19))
    save(
        "giftCalendar/shutter",
        (94, 240),
        path(outline, SHUTTER)
        + path(outline, stroke=lighter(SHUTTER, 0.25), stroke_width=3)
        + rect(10, 108, 74, 122, 5, stroke=darker(SHUTTER, 0.35), stroke_width=2)
        + slats
        + star(54, 70, 21, "#F3D592")
        + circle(84, 150, 4.5, "#F3D592"),
        margin=3,
    )


def wreath():
    """Marks a day whose gift has been taken."""
    leaves = "".join(
        place(path("M0-46C-10-54-10-66 0-74C10-66 10-54 0-46Z", "#4E8650" if step % 2 else "#3F7347"), turn=step * 22.5)
        for step in range(16)
    )
    berries = "".join(place(circle(0, -60, 5, "#C8321F"), turn=step * 72 + 11) for step in range(5))
    save(
        "giftCalendar/wreath",
        (156, 156),
        leaves + berries + stroke("M-20 2L-5 17L22-16", "#4E8650", 11),
        corner=(-78, -78),
        margin=2,
    )


def draw():
    front()
    window("window-dark", "#2A3A55", "#1D2234", "#B9C6DD")
    window("window-lit", "#FFE9B4", "#F2B65C", "#8A5C36")
    shutter()
    wreath()
