"""The inn's slate, on which the contests are chalked up."""
from props import darker, lighter
from shapes import *
from svg import save

SLATE, CHALK, OAK = "#2C373B", "#F1EFE6", "#8A5C36"


def chalk(line, width=3.0, opacity=0.85, colour=CHALK):
    """A chalked line: a firm stroke with a dusty one beside it."""
    return stroke(line, colour, width).replace("/>", f' stroke-opacity="{opacity}"/>') + stroke(
        line, colour, width + 2.4
    ).replace("/>", f' stroke-opacity="{opacity * 0.18:.2f}"/>')


def slate():
    width, height = 420, 320
    dust = "".join(
        f'<ellipse cx="{60 + (step * 83) % 300}" cy="{60 + (step * 61) % 200}" rx="{54 + step * 5}" ry="{12 + step}" fill="{CHALK}" fill-opacity="0.025"/>'
        for step in range(9)
    )
    pegs = "".join(
        circle(x, y, 5, "#DFAF55") + circle(x - 1.4, y - 1.6, 1.6, "#FCEFC8")
        for x in (17, width - 17)
        for y in (17, height - 17)
    )
    save(
        "contests/slate",
        (width, height),
        shadow(0, 0, width, height, 18, reach=16, drop=10)
        + rect(0, 0, width, height, 18, OAK)
        + rect(3, 3, width - 6, height - 6, 16, stroke=lighter(OAK, 0.28), stroke_width=2)
        + rect(28, 28, width - 56, height - 56, 6, SLATE)
        + dust
        + rect(28, 28, width - 56, height - 56, 6, stroke=darker(OAK, 0.5), stroke_width=4)
        + pegs,
        margin=(18, 10, 18, 30),
        border=52,
    )


def rows():
    """Rows of the slate: a plain one, the player's own, and the heading of a group."""
    size = (240, 72)
    save(
        "contests/row",
        size,
        rect(0, 0, *size, 12, CHALK, fill_opacity=0.05) + chalk(f"M10 70H{size[0] - 10}", 1.8, 0.4),
        border=16,
    )
    save(
        "contests/row-own",
        size,
        rect(0, 0, *size, 12, SLATE)
        + rect(0, 0, *size, 12, "#F3D592", fill_opacity=0.16)
        + rect(2, 2, size[0] - 4, size[1] - 4, 11, stroke="#F3D592", stroke_width=2.6, stroke_opacity=0.9),
        border=16,
    )
    save("contests/heading", (240, 20), chalk("M4 10C40 7 80 13 120 10S200 8 236 10", 3), border=(20, 0, 20, 0))


def medals():
    for place_of, (face, edge) in enumerate(
        (("#F0C45A", "#A5701E"), ("#D4DADD", "#7D8A91"), ("#D9935C", "#8E4F26")), 1
    ):
        ribbon = path("M14-4L26 26L40 18L34-4ZM66-4L54 26L40 18L46-4Z", ("#B5443A", "#2F7389", "#5E7F3C")[place_of - 1])
        save(
            f"contests/medal-{place_of}",
            (80, 88),
            ribbon
            + circle(40, 52, 32, edge)
            + circle(40, 50, 31, face)
            + circle(40, 50, 24, stroke=edge, stroke_width=2.4),
            margin=(2, 6, 2, 2),
        )


def cup():
    bowl = "M-78-92H78C78 6 40 46 0 52C-40 46-78 6-78-92Z"
    save(
        "contests/cup",
        (260, 270),
        stroke("M-78-72H-108C-112-22-84 6-56 12M78-72H108C112-22 84 6 56 12", "#B37E30", 14)
        + path(bowl, span("brass", -92, 52))
        + path("M28-92H78C78 6 40 46 0 52C26 30 34-30 28-92Z", "#8F5F20", fill_opacity=0.28)
        + rect(-86, -104, 172, 18, 9, "#FCEFC8")
        + star(-6, -26, 40, "#FFF6E0")
        + path("M-12 50H12L18 90H-18Z", "#B37E30")
        + rect(-58, 88, 116, 26, 8, span("walnut", 88, 114))
        + rect(-44, 94, 88, 5, 2, "#DFAF55"),
        corner=(-130, -140),
        margin=4,
    )
    save(
        "contests/chalk-cup",
        (76, 76),
        chalk(
            "M18 14H58C58 40 48 50 38 52C28 50 18 40 18 14ZM18 20H8C8 34 14 38 22 40M58 20H68C68 34 62 38 54 40M38 52V62M24 66H52"
        ),
    )
    save("contests/chalk-clock", (60, 60), chalk("M30 6a24 24 0 1 0 .1 0ZM30 16V31L41 37"))


def draw():
    slate()
    rows()
    medals()
    cup()
