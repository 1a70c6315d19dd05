"""Panels, buttons and controls: everything that is a nine-slice sprite or can be pressed.

Stretched art is drawn at its most common height, so that its gradient is right, and no wider than
its corners need.
"""
from math import cos, pi, sin

from shapes import *
from svg import COLOURS, save

COLOURS["walnutlit"] = [
    (0, "#8F6442", None),
    (0.06, "#74502F", None),
    (0.5, "#5E3C26", None),
    (1, "#432A1A", None),
]

LIPS = {"brass": "#6E4515", "tarn": "#123442", "rowan": "#551309"}
CREAM = "#FFF9EC"
SAND = "#E4C88F"


def nine(name, size, border, elements, margin=0):
    save(name, size, elements, margin=margin, border=border)


def panels():
    nine(
        "panel/plate",
        (100, 92),
        26,
        shadow(0, 0, 100, 92, 20) + plate(0, 0, 100, 92, 20),
        margin=(10, 8, 10, 14),
    )
    nine(
        "panel/title",
        (100, 88),
        28,
        shadow(0, 0, 100, 88, 24, colour="#4A2A0C", strength=0.09, drop=4) + plate(0, 0, 100, 88, 24),
        margin=(10, 8, 10, 14),
    )

    # A popup's size is that of its paper; the wooden frame lies outside it.
    nine(
        "panel/popup",
        (140, 665),
        48,
        shadow(-14, -14, 168, 693, 40, reach=22, drop=11, strength=0.17)
        + rect(-14, -14, 168, 693, 40, span("walnut", -14, 679))
        + rim(-14, -14, 168, 693, 40, 3)
        + rect(0, 0, 140, 665, 28, span("paper", 0, 665))
        + rim(0, 0, 140, 665, 28, 2)
        + rect(10, 10, 120, 645, 19, stroke="#CDAE74", stroke_width=1.4, stroke_opacity=0.75),
        margin=(38, 34, 38, 50),
    )
    nine(
        "panel/paper",
        (140, 420),
        48,
        shadow(0, 0, 140, 420, 28, reach=14, drop=7, strength=0.15)
        + rect(0, 0, 140, 420, 28, span("paper", 0, 420))
        + rim(0, 0, 140, 420, 28, 2)
        + rect(10, 10, 120, 400, 19, stroke="#CDAE74", stroke_width=1.4, stroke_opacity=0.75),
        margin=(16, 14, 16, 24),
    )

    nine(
        "panel/tile",
        (120, 262),
        40,
        shadow(0, 0, 120, 262, 24, reach=10, drop=5) + plate(0, 0, 120, 262, 24),
        margin=(12, 10, 12, 18),
    )
    nine(
        "panel/tile-lit",
        (120, 262),
        40,
        light(0, 0, 120, 262, 24, reach=16, strength=0.12)
        + shadow(0, 0, 120, 262, 24, reach=10, drop=5)
        + plate(0, 0, 120, 262, 24),
        margin=(18, 18, 18, 18),
    )

    nine(
        "panel/counter",
        (90, 64),
        32,
        shadow(0, 0, 90, 64, 32, reach=5, drop=3, strength=0.12) + plate(0, 0, 90, 64, 32, "walnutdark"),
        margin=(8, 6, 8, 10),
    )
    nine(
        "panel/toast",
        (96, 68),
        34,
        shadow(0, 0, 96, 68, 34, reach=9, drop=5, strength=0.17) + plate(0, 0, 96, 68, 34, "walnutdark"),
        margin=(12, 8, 12, 16),
    )
    nine(
        "panel/tabs",
        (100, 74),
        37,
        shadow(0, 0, 100, 74, 37, reach=5, drop=3, strength=0.12) + plate(0, 0, 100, 74, 37, "walnutdark"),
        margin=(8, 6, 8, 10),
    )
    nine(
        "panel/tab",
        (84, 60),
        30,
        rect(0, 0, 84, 60, 30, span("brass", 0, 60))
        + rect(2, 2, 80, 56, 28, stroke="#FFFFFF", stroke_width=1.4, stroke_opacity=0.4),
    )

    for name, colour in (("panel/field", "#A98650"), ("panel/field-focused", "#D99A2E")):
        lit = rect(-6, -6, 72, 68, 20, LIGHT, fill_opacity=0.16) + rect(
            -3, -3, 66, 62, 17, LIGHT, fill_opacity=0.3
        )
        nine(
            name,
            (60, 56),
            20,
            (lit if "focused" in name else "")
            + rect(0, 0, 60, 56, 14, "url(#cream-56-0)")
            + rect(1.25, 1.25, 57.5, 53.5, 12.8, stroke=colour, stroke_width=2.5)
            + path("M14 4.4H46", stroke="#8A6A3A", stroke_width=2, stroke_opacity=0.25),
            margin=8 if "focused" in name else 0,
        )

    tooltips()

    # Wells for lists and rows inside a panel, on paper and on wood.
    nine(
        "panel/inset",
        (60, 60),
        22,
        rect(0, 0, 60, 60, 16, "#E6D3AC", fill_opacity=0.45)
        + rect(0.7, 0.7, 58.6, 58.6, 15.3, stroke="#CDAE74", stroke_width=1.4, stroke_opacity=0.8),
    )
    nine(
        "panel/inset-dark",
        (60, 60),
        22,
        rect(0, 0, 60, 60, 16, "#0E0805", fill_opacity=0.38)
        + rect(0.7, 0.7, 58.6, 58.6, 15.3, stroke="#FFE3B0", stroke_width=1.4, stroke_opacity=0.14),
    )
    nine(
        "panel/notice",
        (74, 50),
        25,
        rect(0, 0, 74, 50, 25, "#07140F", fill_opacity=0.5)
        + rect(0.8, 0.8, 72.4, 48.4, 24.2, stroke=SAND, stroke_width=1.4, stroke_opacity=0.4),
    )
    nine(
        "panel/count",
        (58, 36),
        18,
        rect(0, 0, 58, 36, 18, "#07140F", fill_opacity=0.82)
        + rect(0.8, 0.8, 56.4, 34.4, 17.2, stroke=SAND, stroke_width=1.4, stroke_opacity=0.4),
    )
    nine("panel/well", (56, 42), 21, rect(0, 0, 56, 42, 21, "#041217", fill_opacity=0.42))
    nine(
        "panel/badge",
        (44, 36),
        18,
        rect(-2, 0, 48, 40, 20, NIGHT, fill_opacity=0.3)
        + rect(0, 0, 44, 36, 18, span("rowan", 0, 36))
        + rect(1.2, 1.2, 41.6, 33.6, 16.8, stroke="#FFF3DC", stroke_width=2.4),
        margin=(3, 1, 3, 5),
    )

    nine(
        "panel/ribbon",
        (100, 50),
        (20, 8, 20, 8),
        path("M0 5H100V55H0Z", NIGHT, fill_opacity=0.28)
        + path("M0 50L16 62V50ZM100 50L84 62V50Z", "#160C06")
        + rect(0, 0, 100, 50, 4, "url(#walnutflat-0-50)")
        + path("M0 1.2H100M0 48.8H100", stroke="url(#brass-0-50)", stroke_width=2.4),
        margin=(0, 0, 0, 14),
    )

    grain = "M0 {0}C500 {1} 900 {2} 1300 {0} 1500 {3} 1750 {4} 1920 {0}"

    def grains(*heights):
        return "".join(
            path(
                grain.format(y, y - 3, y + 4, y - 2, y + 3),
                stroke="#1A0E07",
                stroke_width=1.3,
                stroke_opacity=0.22,
            )
            for y in heights
        )

    save(
        "panel/header",
        (1920, 104),
        rect(0, 0, 1920, 112, 0, NIGHT, fill_opacity=0.35)
        + rect(0, 0, 1920, 104, 0, "url(#walnut-0-104)")
        + rect(0, 101, 1920, 3, 0, "url(#brass-100-105)")
        + rect(0, 104, 1920, 5, 0, NIGHT, fill_opacity=0.35)
        + grains(22, 38, 67, 86),
        margin=(0, 0, 0, 12),
    )
    save(
        "panel/shelf",
        (1920, 112),
        linear("top", 0, 16, (0, "#A3744A", 1), (1, "#7B5232", 1))
        + rect(0, -3, 1920, 6, 0, NIGHT, fill_opacity=0.3)
        + rect(0, 0, 1920, 16, 0, "url(#top)")
        + rect(0, 15, 1920, 97, 0, "url(#walnut-15-112)")
        + rect(0, 15, 1920, 2.4, 0, "url(#brass-14-19)")
        + grains(32, 79, 98),
        margin=(0, 4, 0, 0),
    )


def tooltips():
    """Paper with a tail. The tail of a chat bubble lies in its left corner part, so that it never stretches."""
    edge = {"stroke": "#B98A45", "stroke_width": 2, "stroke_linejoin": "round"}

    def paper(line, bottom, drop):
        return place(path(line, NIGHT, fill_opacity=0.26), 0, drop) + path(
            line, span("paper", 0, bottom), **edge
        )

    nine(
        "panel/tooltip",
        (80, 88),
        24,
        place(rect(0, 0, 80, 88, 16, NIGHT, fill_opacity=0.26), 0, 6)
        + rect(0, 0, 80, 88, 16, span("paper", 0, 88), **edge),
        margin=(4, 4, 4, 10),
    )
    save(
        "panel/tooltip-tail",
        (30, 18),
        path("M0 -1L15 16L30 -1Z", "#EEDFC0") + path("M0 0L15 16L30 0", **edge),
        margin=(2, 2, 2, 2),
    )
    nine(
        "panel/chat",
        (90, 60),
        (40, 19, 24, 39),  # only the rows above the tail stretch
        paper(
            "M18 0H72A18 18 0 0 1 90 18V42A18 18 0 0 1 72 60H18A18 18 0 0 1 0 42V39L-15 32L0 23V18A18 18 0 0 1 18 0Z",
            60,
            5,
        ),
        margin=(18, 4, 4, 10),
    )


def pressable(kind, colour, state):
    """The face of a button: a nine-slice sprite that looks right from 62 to 86 units high."""
    lip = LIPS[colour]
    width, height, radius = 64, 68, 19
    face = {"": colour, "-highlighted": colour + "lit", "-pressed": colour + "down", "-selected": colour}[
        state
    ]
    down = 4 if state == "-pressed" else 0
    body = shadow(0, 0, width, height, radius, drop=8)
    if state == "-highlighted":
        body = light(0, 0, width, height + 3, radius) + body
    body += rect(0, 2, width, height + 4, radius, lip) + rect(
        0, down, width, height, radius, span(face, down, down + height)
    )
    if down:
        body += rect(
            1, down + 1, width - 2, height - 2, radius - 1, stroke=lip, stroke_width=2, stroke_opacity=0.6
        )
    else:
        body += rect(
            3, 3, width - 6, height - 6, radius - 3, stroke=span("gloss", 0, height), stroke_width=1.8
        )
    if state == "-selected":
        body += rect(-4, -4, width + 8, height + 14, radius + 4, stroke="#FBEABB", stroke_width=2.6)
    nine(f"button/{kind}{state}", (width, height), 22, body, margin=18)


def buttons():
    for kind, colour in (("primary", "brass"), ("secondary", "tarn"), ("danger", "rowan")):
        for state in ("", "-highlighted", "-pressed", "-selected"):
            pressable(kind, colour, state)
    nine(
        "button/disabled",
        (64, 68),
        22,
        rect(0, 2, 64, 69, 19, "#50463C", fill_opacity=0.55)
        + rect(0, 0, 64, 68, 19, "url(#grey-0-68)", opacity=0.75),
        margin=18,
    )

    for kind, colour in (("quiet", SAND), ("paper", "#8A6A3A")):
        for state, fill, line in (
            ("", 0, 1),
            ("-highlighted", 0.14, 1),
            ("-pressed", 0.26, 1),
            ("-selected", 0.14, 1),
            ("-disabled", 0, 0.4),
        ):
            body = rect(0, 0, 64, 68, 18, colour, fill_opacity=fill) if fill else ""
            body += rect(1.25, 1.25, 61.5, 65.5, 16.75, stroke=colour, stroke_width=2.5, stroke_opacity=line)
            if state == "-selected":
                body += rect(-4, -4, 72, 76, 22, stroke=colour, stroke_width=2, stroke_opacity=0.7)
            nine(f"button/{kind}{state}", (64, 68), 22, body, margin=18)

    for state in ("", "-highlighted", "-pressed", "-selected", "-disabled"):
        round_button(state)
        plus_button(state)
        knock_button(state)


def drop(x, y, radius, reach=9):
    """The shadow under a round thing."""
    edge = radius / (radius + reach)
    return radial(
        "drop",
        x,
        y,
        radius + reach,
        (0, NIGHT, 0.5),
        (round(edge - 0.1, 2), NIGHT, 0.5),
        (round(edge + 0.03, 2), NIGHT, 0.2),
        (1, NIGHT, 0),
    ) + circle(x, y, radius + reach, "url(#drop)")


def halo(radius, reach, strength=0.34):
    edge = round(radius / (radius + reach), 2)
    middle = round(edge + (1 - edge) * 0.42, 2)
    return radial(
        "halo",
        0,
        0,
        radius + reach,
        (0, LIGHT, strength),
        (edge, LIGHT, strength),
        (middle, LIGHT, round(strength * 0.36, 2)),
        (1, LIGHT, 0),
    ) + circle(0, 0, radius + reach, "url(#halo)")


def round_button(state):
    """Walnut in a brass rim: menu, chat, close, arrows."""
    wood = {"-highlighted": "walnutlit", "-pressed": "walnutdark"}.get(state, "walnut")
    body = halo(42, 14, 0.4) if state == "-highlighted" else ""
    body += (
        drop(0, 4, 42)
        + circle(0, 0, 42, span(wood, -42, 42))
        + circle(0, 0, 40.7, stroke="url(#brass-m42-42)", stroke_width=2.6)
        + circle(0, 0, 36.5, stroke="#FFE9BF", stroke_width=1, stroke_opacity=0.15)
    )
    if state == "-selected":
        body += circle(0, 0, 46, stroke="#FBEABB", stroke_width=2.4)
    if state == "-disabled":
        body = circle(0, 0, 42, "#6E6459", opacity=0.55) + circle(
            0, 0, 40.7, stroke=SAND, stroke_width=2.4, stroke_opacity=0.3
        )
    save("button/round" + state, (84, 84), body, margin=16, corner=(-42, -42))


def plus_button(state):
    """A small brass one, beside a balance."""
    face = {"-highlighted": "brasslit", "-pressed": "brassdown", "-disabled": "grey"}.get(state, "brass")
    down = 3 if state == "-pressed" else 0
    body = (halo(25, 9, 0.4) if state == "-highlighted" else "") + drop(0, 3, 25, 7)
    body += (
        circle(0, 4, 25, "#50463C" if state == "-disabled" else "#6E4515")
        + circle(0, down, 25, span(face, down - 25, down + 25))
        + circle(0, down, 22.4, stroke="#FFFFFF", stroke_width=1.4, stroke_opacity=0.3)
    )
    if state == "-selected":
        body += circle(0, 1, 29, stroke="#FBEABB", stroke_width=2.2)
    save("button/plus" + state, (50, 50), body, margin=10, corner=(-25, -25))


def knock_button(state):
    """The large coin of a button between the piles: the one thing on the table that shines."""
    dull = state == "-disabled"
    down = 5 if state == "-pressed" else 0
    edge, dots = ("#50463C", "#5A5046") if dull else ("#5C3A10", "#8A5D20")
    outer = {"-pressed": "brass", "-disabled": "grey"}.get(state, "brasslit")
    dome = {
        "-highlighted": ("#F3C97A", "#F9DA97", "#FFF0C8"),
        "-pressed": ("#C9963F", "#D9A850", "#E7BE6C"),
        "-disabled": ("#857A6D", "#8C8072", "#988D80"),
    }.get(state, ("#E7B963", "#F0CA7C", "#FBE3A9"))
    body = "" if dull else halo(86, 52, 0.5 if state == "-highlighted" else 0.34)
    body += drop(0, 15, 86, 16) + circle(0, 7, 86, edge)
    face = (
        circle(0, 0, 86, span(outer, -86, 86))
        + circle(0, 0, 77, stroke=dots, stroke_width=1.8)
        + circle(0, 0, 75, "url(#dome)")
    )
    face += "".join(circle(81.4 * sin(pi * n / 12), -81.4 * cos(pi * n / 12), 1.5, dots) for n in range(24))
    face += star(0, -44, 10, dots)
    if state == "-selected":
        face += circle(0, 0, 90, stroke="#FBEABB", stroke_width=2.6)
    body = linear("dome", -86, 86, *((n / 2, colour, 1) for n, colour in enumerate(dome))) + body
    save(
        "button/knock" + state,
        (172, 172),
        body + (place(face, 0, down) if down else face),
        margin=54,
        corner=(-86, -86),
    )


def controls():
    groove = {"stroke": "#FFE3B0", "stroke_width": 1.5, "stroke_opacity": 0.14}
    nine(
        "bar/track",
        (60, 30),
        15,
        rect(0, 0, 60, 30, 15, "#1E1008", fill_opacity=0.86) + rect(0.75, 0.75, 58.5, 28.5, 14.25, **groove),
    )
    for colour in ("brass", "moss", "tarn", "heather", "rowan"):
        nine(
            "bar/" + colour,
            (48, 24),
            12,
            rect(0, 0, 48, 24, 12, span(colour, 0, 24))
            + rect(9, 2, 30, 5.3, 2, "#FFFFFF", fill_opacity=0.35),
        )
    nine(
        "slider/track",
        (40, 18),
        9,
        rect(0, 0, 40, 18, 9, "#1E1008", fill_opacity=0.86) + rect(0.75, 0.75, 38.5, 16.5, 8.25, **groove),
    )
    nine(
        "slider/fill",
        (30, 12),
        6,
        rect(0, 0, 30, 12, 6, "url(#brass-0-12)") + rect(5.4, 2, 19.2, 2.6, 2, "#FFFFFF", fill_opacity=0.35),
    )

    def knob(x, y, spot=False):
        return (
            circle(x, y + 3, 21, NIGHT, fill_opacity=0.35)
            + circle(x, y, 20, span("brass", y - 20, y + 20))
            + circle(x, y, 18, stroke="#FFFFFF", stroke_width=1.4, stroke_opacity=0.4)
            + (circle(x, y, 6, "#8A5D20") if spot else "")
        )

    save("slider/knob", (40, 40), knob(20, 20, spot=True), margin=(2, 2, 2, 5))
    outline = rect(1.2, 1.2, 101.6, 49.6, 24.8, stroke=SAND, stroke_width=2.4, stroke_opacity=0.85)
    save("toggle/on", (104, 52), rect(0, 0, 104, 52, 26, "url(#moss-0-52)") + outline + knob(78, 26))
    save("toggle/off", (104, 52), rect(0, 0, 104, 52, 26, "#1C110A") + outline + knob(26, 26))
    for name, x, fill in (("on", 78, "#5E6E3C"), ("off", 26, "#2A1D14")):
        save(
            f"toggle/{name}-disabled",
            (104, 52),
            rect(0, 0, 104, 52, 26, fill, opacity=0.8)
            + rect(1.2, 1.2, 101.6, 49.6, 24.8, stroke=SAND, stroke_width=2.4, stroke_opacity=0.3)
            + circle(x, 26, 19, "#8C8072"),
        )
    nine("scroll/track", (14, 40), 7, rect(0, 0, 14, 40, 7, "#4A2606", fill_opacity=0.28))
    nine(
        "scroll/thumb",
        (14, 40),
        7,
        rect(0, 0, 14, 40, 7, "#B98A45")
        + rect(1, 1, 12, 38, 6, stroke="#F3D592", stroke_width=1.2, stroke_opacity=0.7),
    )


def draw():
    panels()
    buttons()
    controls()
