"""The gift calendar: the inn's front, whose shutters hide a week of gifts."""
from props import darker, lighter
from shapes import *
from svg import save

WALL, TIMBER, SHUTTER, FRAME = "#EBDCBC", "#5A3A24", "#2F6B53", "#8A5C36"


def front():
    width, height = 1280, 760
    beams = "".join(rect(x, 0, 16, height, 0, TIMBER) for x in (0, 316, 632, 948, width - 16)) + "".join(
        rect(0, y, width, 16, 0, TIMBER) for y in (0, 372, height - 16)
    )
    braces = "".join(
        stroke(f"M{x} {y}l{dx} 120", TIMBER, 12)
        for x, y, dx in ((20, 250, 60), (width - 20, 250, -60), (20, 620, 60), (width - 20, 620, -60))
    )
    plaster = "".join(
        stroke(f"M{60 + (step * 173) % 1150} {60 + (step * 131) % 650}h26", darker(WALL, 0.08), 3) for step in range(30)
    )
    save(
        "calendar/front",
        (width, height),
        rect(0, 0, width, height, 24, WALL)
        + plaster
        + braces
        + beams
        + rect(4, 4, width - 8, height - 8, 22, stroke=darker(TIMBER, 0.3), stroke_width=8),
    )


def window(name, pane):
    save(
        f"calendar/{name}",
        (220, 250),
        path("M16 250V90a94 84 0 0 1 188 0V250Z", FRAME)
        + path("M30 238V92a80 70 0 0 1 160 0V238Z", pane)
        + rect(4, 236, 212, 20, 6, lighter(FRAME, 0.15)),
        margin=(10, 6, 10, 10),
    )


def shutter():
    """The left one; the right one is its mirror image."""
    slats = "".join(rect(14, y, 66, 9, 3, darker(SHUTTER, 0.25)) for y in range(60, 216, 19))
    save(
        "calendar/shutter",
        (94, 240),
        path("M2 238V84C4 40 40 14 92 12V238Z", SHUTTER)
        + path("M2 238V84C4 40 40 14 92 12V238Z", stroke=lighter(SHUTTER, 0.25), stroke_width=3)
        + slats
        + path("M47 20l5 9 10-5-3 11 11 3-11 4 3 11-10-5-5 9-5-9-10 5 3-11-11-4 11-3-3-11 10 5Z", "#F3D592"),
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
        "calendar/wreath",
        (156, 156),
        leaves + berries + stroke("M-20 2L-5 17L22-16", "#4E8650", 11),
        corner=(-78, -78),
        margin=2,
    )


def draw():
    front()
    window("window-dark", "#2B2A30")
    window("window-lit", "#FFDC92")
    shutter()
    wreath()
