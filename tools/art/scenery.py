"""The table, the rooms of the lobby, its evening, and the things on its shelf."""
import re

from shapes import *
from svg import ART, DRAWINGS, parse, save

# The cloths of the seven rooms. The first room's table has its own in the drawing.
ROOM_COLOURS = ("#3B7152", "#586E33", "#2C6574", "#545B8A", "#744A71", "#8F4A35", "#403C37")


def table():
    cloth = list(DRAWINGS["table"].cut("cloth"))
    save("table/cloth", (1872, 1032), cloth[11:13], corner=(24, 24), drawing="table")

    # The other rooms have the first one's contour lines on a cloth of their own colour.
    lines = re.search(r' d="([^"]+)"', (ART / "table/cloth.svg").read_text())[1]
    for room, colour in enumerate(ROOM_COLOURS[1:], 2):
        stops = "".join(
            f'<stop offset="{offset}" stop-color="{mix(colour, other, share)}"/>'
            for offset, other, share in (
                (0, "#FFFFFF", 0.1),
                (0.35, "#04100E", 0.06),
                (0.7, "#04100E", 0.38),
                (1, "#04100E", 0.62),
            )
        )
        save(
            f"table/cloth-{room}",
            (1872, 1032),
            '<radialGradient id="room" gradientUnits="userSpaceOnUse" cx="960" cy="430" r="1000"'
            f' gradientTransform="translate(960 430) scale(1 0.72) translate(-960 -430)">{stops}</radialGradient>'
            + rect(24, 24, 1872, 1032, 57, "url(#room)")
            + path(lines, stroke=mix(colour, "#FFFFFF", 0.55), stroke_width=1.7, stroke_opacity=0.13),
            corner=(24, 24),
        )

    # The mark of the game, printed faintly between the piles.
    faint = {"stroke": "#FFF9EC", "stroke_opacity": 0.2}
    fell = (
        "M-46 35.5C-32 32.5-24-7.5-6-7.5 10-7.5 26 31.5 46 35.5M-27 35.5C-19 32.5-14 7.5-5 7.5 4 7.5 13 31.5 26 35.5"
        "M-11 35.5C-8 33.5-6.5 21.5-3.6 21.5 0 21.5 3 32.5 9 35.5"
    )
    its_star = (
        "M-6-39C-4.1-28.2-3.3-27.4 7.5-25.5-3.3-23.6-4.1-22.8-6-12"
        "-7.9-22.8-8.7-23.6-19.5-25.5-8.7-27.4-7.9-28.2-6-39Z"
    )
    save(
        "table/emblem",
        (152, 152),
        circle(0, 0, 73, "none", stroke_width=2, **faint)
        + path(fell, stroke_width=3.5, stroke_linecap="round", **faint)
        + path(its_star, "#FFF9EC", fill_opacity=0.24),
        corner=(-76, -76),
    )

    # The rail is a frame round the cloth, with the shade that it throws; its middle is open.
    width, height = 260, 1080
    hole = (
        f"M81 21H{width - 81}A60 60 0 0 1 {width - 21} 81V{height - 81}A60 60 0 0 1 {width - 81} {height - 21}H81"
        f"A60 60 0 0 1 21 {height - 81}V81A60 60 0 0 1 81 21Z"
    )
    wood = linear(
        "rail", 0, height, (0, "#6A452B", 1), (0.05, "#4E311D", 1), (0.95, "#3A2315", 1), (1, "#2A180E", 1)
    )
    grain = "".join(
        stroke(
            f"M0 {y}C60 {y - 3} 120 {y + 4} 170 {y} 200 {y - 3} 230 {y + 3} {width} {y}", "#1A0E07", 1.3
        ).replace("/>", f' stroke-opacity="{opacity}"/>')
        for y, opacity in ((7, 0.25), (13, 0.16), (height - 16, 0.2), (height - 8, 0.14))
    )
    stars = "".join(star(x, y, 8.5, "#D9A850") for x in (23, width - 23) for y in (23, height - 23))
    shade = "".join(
        rect(
            inset,
            inset,
            width - 2 * inset,
            height - 2 * inset,
            81 - inset,
            stroke="#03100B",
            stroke_width=thick,
            stroke_opacity=opacity,
        )
        for inset, thick, opacity in (
            (22.5, 3, 0.9),
            (25.5, 3, 0.3),
            (28.5, 9, 0.16),
            (33, 18, 0.1),
            (39, 30, 0.06),
        )
    )
    save(
        "table/rail",
        (width, height),
        wood
        + shade
        + path(f"M0 0H{width}V{height}H0Z{hole}", "url(#rail)", fill_rule="evenodd")
        + grain
        + rim(12.8, 12.8, width - 25.6, height - 25.6, 67.2)
        + stars,
        border=90,
    )
    save("table/print", (896, 408), list(DRAWINGS["table"].cut("print")), corner=(512, 220), drawing="table")


def mix(colour, other, share):
    parts = [(int(colour[i : i + 2], 16), int(other[i : i + 2], 16)) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(a + (b - a) * share):02X}" for a, b in parts)


def rooms():
    """A table's tile: the frame, the light round the one that is pointed at, and each room's cloth."""
    save(
        "rooms/frame",
        (308, 478),
        shadow(0, 0, 308, 478, 28, reach=14, drop=8, strength=0.16)
        + rect(0, 0, 308, 478, 28, "url(#walnut-0-478)")
        + rim(0, 0, 308, 478, 28, 2.8),
        margin=(16, 8, 16, 26),
    )
    save("rooms/light", (308, 478), light(0, 0, 308, 478, 28, reach=22), margin=24)
    for room, colour in enumerate(ROOM_COLOURS, 1):
        save(
            f"rooms/cloth-{room}",
            (280, 450),
            radial(
                "cloth",
                140,
                146,
                330,
                (0, mix(colour, "#FFFFFF", 0.2), 1),
                (0.45, colour, 1),
                (1, mix(colour, "#04100E", 0.52), 1),
            )
            + rect(0, 0, 280, 450, 18, "url(#cloth)")
            + rect(1, 1, 278, 448, 17, stroke="#041217", stroke_width=3, stroke_opacity=0.35)
            + rect(9, 9, 262, 432, 11, stroke="#F3D592", stroke_width=1.4, stroke_opacity=0.35),
        )


def things():
    """The objects are aligned with the lower edge."""
    for name in (
        "album",
        "cup",
        "compass",
        "bingo",
        "missions",
        "race",
        "village",
        "chest",
        "hourglass",
        "season",
        "letter",
    ):
        save("thing/" + name, (124, 116), [DRAWINGS["lobby"].cut(name)], corner=(-62, -65), drawing="lobby")


def evening():
    """Drawn wider and higher than the window, for windows of other shapes."""
    fells = list(DRAWINGS["lobby"].cut("fells"))
    left, right, top = -320, 2240, -400
    dusk = rect(left, top, right - left, 1480, 0, "url(#dusk)")
    glow = circle(1150, 600, 760, "url(#afterglow)")
    shade = rect(left, top, right - left, 1480, 0, "url(#lobby-shade)")
    more = "".join(
        star(x, y, size, "#FFEFC9", fill_opacity=opacity)
        for x, y, size, opacity in (
            (-200, 180, 8, 0.5),
            (-90, 60, 6, 0.6),
            (120, -60, 9, 0.6),
            (320, -210, 6, 0.5),
            (610, -120, 8, 0.6),
            (900, -260, 7, 0.5),
            (1090, -70, 6, 0.5),
            (1330, -190, 9, 0.6),
            (1620, -90, 7, 0.5),
            (1890, -240, 8, 0.6),
            (2010, 70, 7, 0.6),
            (2140, 210, 8, 0.5),
        )
    )
    save(
        "lobby/sky",
        (right - left, 1480),
        parse(dusk + glow) + fells[2:10] + parse(more + shade),
        corner=(left, top),
        drawing="lobby",
    )

    def wide(part):
        """A ridge that is extended beyond both edges of the drawing."""
        line = part.get("d")
        start = float(re.match(r"M-20 ([\d.]+)", line)[1])
        end = float(re.search(r"1940 ([\d.]+)", line)[1])
        line = re.sub(
            r"^M-20 [\d.]+C", f"M-330 {start + 26}C-240 {start + 30}-120 {start + 8}-20 {start}C", line
        )
        line = re.sub(r"(1940 [\d.]+)", rf"\1C2030 {end - 12} 2150 {end + 16} 2250 {end + 10}", line)
        part.set("d", line.replace("H-20Z", "H-330Z"))
        return part

    hills = [wide(part) if part.tag.endswith("path") else part for part in fells[10:-1]]
    ridge = hills[0].get("d")
    save(
        "lobby/hills",
        (right - left, 640),
        hills + parse(path(ridge, "url(#lobby-shade)")),
        corner=(left, 440),
        drawing="lobby",
    )


def draw():
    table()
    rooms()
    evening()
    things()
