"""The view behind each room of the lobby. The rooms climb the fell from the valley to the summit.

Each drawing reaches 2560 units across, for wide windows, and lies on the evening's sky. The strip above the
shelf, from 820 to 960 units down, is what the lobby leaves in sight, so the landmarks stand there.
"""
import random

from props import GLOW, glow, lighter
from shapes import *
from svg import save

LEFT, RIGHT, TOP, BOTTOM = -320, 2240, 220, 1080
EDGE = "#FFDDA6"
LIT = "#FFC868"


def ridge(name, top, bottom, *heights, edge=0.18, jagged=False):
    """A range of hills from edge to edge, paler towards its foot as in evening mist."""
    step = (RIGHT - LEFT) / (len(heights) - 1)
    line = f"M{LEFT} {heights[0]}"
    for index, (before, after) in enumerate(zip(heights, heights[1:])):
        x = LEFT + index * step
        if jagged:
            line += f"L{x + step * .4:.0f} {before + (after - before) * .55:.0f}L{x + step * .55:.0f} {before + (after - before) * .42:.0f}L{x + step:.0f} {after}"
        else:
            line += f"C{x + step * .45:.0f} {before} {x + step * .55:.0f} {after} {x + step:.0f} {after}"
    high = min(heights)
    return (
        linear(name, high, high + 260, (0, top, 1), (1, bottom, 1))
        + path(f"{line}V{BOTTOM}H{LEFT}Z", f"url(#{name})")
        + path(line, stroke=EDGE, stroke_width=2, stroke_opacity=edge)
    )


def pane(x, y, width=8, height=11):
    return rect(x - width / 2, y - height, width, height, 1.5, LIT)


def house(x, y, scale=1.0, wall="#1C241F", roof="#120F0D", windows=3, smoke=True):
    across = 14 * windows + 16
    body = (
        rect(-across / 2, -30, across, 30, 0, wall)
        + path(f"M{-across / 2 - 7} -28L{-across / 2 + 10} -52H{across / 2 - 10}L{across / 2 + 7} -28Z", roof)
        + rect(across / 2 - 24, -64, 9, 16, 0, roof)
        + "".join(pane(-across / 2 + 15 + index * 14, -10) for index in range(windows))
    )
    if smoke:
        body += stroke(f"M{across / 2 - 19} -68c-7-10 6-16 0-27s6-16 0-26", "#C9C3B4", 2.6).replace(
            "/>", ' stroke-opacity="0.3"/>'
        )
    return place(glow(0, -16, 74, 0.5) + body, x, y, scale)


def round_tree(x, y, scale=1.0, colour="#1D3327"):
    crown = "M0-84C24-84 34-62 28-50C42-38 32-14 8-16V0H-8V-16C-32-14-42-38-28-50C-34-62-24-84 0-84Z"
    return place(path(crown, colour) + stroke("M-14-60q8-12 20-10", lighter(colour, 0.18), 2.4), x, y, scale)


def fir(x, y, scale=1.0, colour="#16281F"):
    return place(path("M0-92L20-56H11L29-28H16L36 0H5V8H-5V0H-36L-16-28H-29L-11-56H-20Z", colour), x, y, scale)


def forest(seed, draw, y, *stretches, colour="#16281F", size=0.55):
    pick = random.Random(seed)
    trees = ""
    for start, end in stretches:
        x = start
        while x < end:
            trees += draw(x, y + pick.uniform(-5, 7), size * pick.uniform(0.75, 1.25), colour)
            x += pick.uniform(26, 46) * size / 0.55
    return trees


def dry_wall(points, colour="#2B332C"):
    line = "M" + "L".join(f"{x} {y}" for x, y in points)
    return stroke(line, colour, 11) + stroke(line, lighter(colour, 0.16), 2).replace(
        "/>", ' stroke-opacity="0.6" stroke-dasharray="14 9"/>'
    )


def flock(*places, colour="#B9B39C"):
    body = path(
        "M-9 4V10M9 4V10", stroke="#171310", stroke_width=3
    ) + '<ellipse cx="0" cy="0" rx="15" ry="9.4" fill="{}"/><ellipse cx="16" cy="-3" rx="5.4" ry="4.6" fill="#171310"/>'.format(
        colour
    )
    return "".join(place(body, x, y, scale, 0, mirror) for x, y, scale, mirror in places)


def water(left, right, top, colour="#2B4A50"):
    shine = "".join(
        stroke(f"M{x} {y}h{length}", "#D9B27C", 2).replace("/>", ' stroke-opacity="0.45"/>')
        for x, y, length in (
            (left + 60, top + 16, 90),
            (left + 210, top + 30, 60),
            ((left + right) / 2, top + 20, 120),
            (right - 190, top + 34, 80),
        )
    )
    shore = (
        f"M{left - 140} {BOTTOM}C{left - 60} {top + 10} {left + 40} {top} {left + 200} {top}"
        f"H{right - 200}C{right - 40} {top} {right + 60} {top + 10} {right + 140} {BOTTOM}Z"
    )
    return path(shore, colour) + shine


def lane(line, colour="#7C6848", width=9):
    return stroke(line, colour, width).replace("/>", ' stroke-opacity="0.5"/>')


def valley_inn():
    """The village in the valley, with the inn by the lane."""
    inn = (
        glow(0, -40, 190, 0.75)
        + rect(-74, -62, 148, 62, 0, "#2A231C")
        + stroke("M-74-31H74M-37-62V-31M0-62V-31M37-62V-31", "#120D09", 3)
        + path("M-88-58L-58-104H58L88-58Z", "#17110D")
        + rect(34, -128, 18, 30, 0, "#17110D")
        + "".join(pane(x, -37, 14, 15) for x in (-55, -18, 18, 55))
        + "".join(pane(x, -6, 14, 15) for x in (-55, -28, 34, 58))
        + path("M-9 0V-18a9 9 0 0 1 18 0V0Z", "#E3A24A")
        + stroke("M43-134c-9-12 8-20 0-34s8-20 0-32", "#C9C3B4", 3.4).replace("/>", ' stroke-opacity="0.32"/>')
    )
    return (
        ridge("far", "#6C6650", "#8A7552", 500, 470, 510, 456, 520, 478, 540, 500)
        + ridge("middle", "#4A5546", "#6C6A4E", 610, 640, 590, 634, 600, 650, 604, 628)
        + ridge("near", "#33473A", "#4A5A45", 730, 700, 752, 716, 740, 690, 728, 700)
        + forest(1, round_tree, 770, (-300, -40), (420, 700), (1180, 1420), colour="#263C2E", size=0.5)
        + ridge("village", "#223A2E", "#30493A", 836, 812, 842, 826, 846, 820, 838, 816)
        + lane("M1700 1080C1640 980 1500 930 1330 905S900 880 760 850")
        + "".join(
            house(x, y, size, windows=count)
            for x, y, size, count in (
                (430, 878, 1.0, 3),
                (548, 890, 0.86, 2),
                (660, 872, 0.95, 3),
                (905, 894, 0.9, 2),
                (1085, 884, 1.0, 3),
                (1235, 892, 0.8, 2),
            )
        )
        + "".join(
            round_tree(x, y, size)
            for x, y, size in (
                (486, 894, 0.8),
                (790, 892, 0.95),
                (1160, 898, 0.8),
                (1392, 900, 0.95),
                (1560, 914, 1.05),
            )
        )
        + place(inn, 1800, 916, 1.0)
        + ridge("front", "#14251D", "#0C1611", 948, 940, 952, 944, 950, 938, 946, 940)
    )


def mill_bridge():
    """The old bridge below the mill."""
    paddles = "".join(place(rect(-3, -46, 6, 46, 1, "#4A3424"), turn=step * 45) for step in range(8))
    wheel = (
        circle(0, 0, 42, stroke="#4A3424", stroke_width=7)
        + circle(0, 0, 30, stroke="#35251A", stroke_width=3)
        + paddles
        + circle(0, 0, 7, "#6E5136")
    )
    mill = (
        glow(0, -40, 150, 0.6)
        + rect(-58, -86, 116, 96, 0, "#2B2E2A")
        + path("M-70-82L0-138L70-82Z", "#16130F")
        + "".join(pane(x, y, 13, 16) for x, y in ((-30, -48), (0, -48), (30, -48), (-30, -12), (0, -92)))
    )
    arches = "".join(f"M{x} 950V{904}a34 30 0 0 1 68 0V950Z" for x in (520, 622, 724))
    bridge = path(
        f"M410 950C440 866 560 848 656 848S872 866 902 950Z{arches}", "#3B403A", fill_rule="evenodd"
    ) + stroke("M410 944C440 862 560 842 656 842S872 862 902 944", "#565B50", 7)
    return (
        ridge("far", "#6A6A5C", "#8F7C58", 480, 530, 460, 520, 486, 450, 520, 470)
        + ridge("middle", "#465850", "#6A7058", 640, 590, 650, 604, 640, 580, 630, 600)
        + ridge("near", "#2E4A40", "#48604C", 744, 760, 706, 760, 730, 752, 700, 736)
        + forest(4, fir, 786, (-310, 260), (980, 1260), (1980, 2230), colour="#20382E", size=0.5)
        + ridge("bank", "#213A30", "#2E4A3A", 838, 850, 830, 866, 850, 842, 826, 836)
        + water(330, 1560, 898)
        + bridge
        + place(mill, 1690, 916)
        + place(wheel, 1612, 906)
        + "".join(
            round_tree(x, y, size, "#1C3428")
            for x, y, size in ((340, 922, 1.05), (960, 920, 0.85), (1040, 926, 1.0), (1800, 926, 1.1), (1884, 930, 0.9))
        )
        + house(1180, 900, 0.85, windows=2)
        + ridge("front", "#12241E", "#0B1512", 952, 962, 968, 972, 968, 960, 944, 946, edge=0.08)
    )


def high_pasture():
    """Walls and sheep above the last farm."""
    barn = (
        glow(0, -24, 90, 0.5)
        + rect(-52, -44, 104, 44, 0, "#2C2A24")
        + path("M-62-40L-42-72H42L62-40Z", "#17130F")
        + path("M-14 0V-26H14V0Z", "#E3A24A")
        + pane(-32, -16)
        + pane(32, -16)
    )
    return (
        ridge("far", "#74705A", "#97835A", 520, 440, 500, 410, 480, 430, 510, 460)
        + ridge("middle", "#55624A", "#78784F", 620, 570, 630, 560, 612, 570, 630, 590)
        + dry_wall(((-300, 642), (100, 612), (420, 640), (760, 596)), "#4B5440")
        + ridge("near", "#3D5738", "#5A6C43", 730, 690, 742, 700, 716, 690, 744, 700)
        + dry_wall(((560, 752), (900, 726), (1240, 728), (1500, 712), (1900, 752)), "#36452F")
        + flock(
            (700, 770, 0.8, False),
            (770, 760, 0.7, True),
            (1010, 764, 0.8, False),
            (1340, 752, 0.75, True),
            (1390, 762, 0.8, False),
        )
        + ridge("field", "#27432B", "#3A5737", 830, 812, 840, 820, 836, 806, 824, 818)
        + dry_wall(((-300, 880), (300, 856), (720, 884), (1060, 868), (1420, 892)), "#2C3A29")
        + place(barn, 1800, 898, 1.05)
        + flock(
            (430, 906, 1.25, False),
            (500, 918, 1.35, True),
            (720, 912, 1.2, True),
            (905, 918, 1.35, False),
            (1130, 906, 1.15, False),
            (1200, 922, 1.4, True),
            (1480, 916, 1.25, False),
        )
        + "".join(
            place(
                path("M0 0C-3-24 4-40 16-56C40-60 62-56 70-44C58-34 34-34 18-40C10-28 8-14 9 0Z", "#1B2E1E"), x, y, size
            )
            for x, y, size in ((610, 912, 1.3), (1600, 912, 1.5), (330, 900, 1.1))
        )
        + ridge("front", "#15271A", "#0D1710", 946, 938, 950, 942, 948, 940, 944, 938)
    )


def heather_moor():
    """Standing stones in the heather."""
    pick = random.Random(8)
    heather = "".join(
        circle(pick.uniform(LEFT, RIGHT), pick.uniform(852, 946), pick.uniform(2, 4.4), shade, fill_opacity=0.75)
        for shade in ("#9C6FA0", "#B987B8", "#7C4F82")
        for _ in range(150)
    )
    stones = "".join(
        place(
            path("M-16 0C-20-34-14-66 0-70C14-66 20-30 16 0Z", "#3A3442")
            + stroke("M-6-58C-10-40-10-20-8-6", "#6B6076", 2.4),
            x,
            y,
            size,
            turn,
        )
        for x, y, size, turn in (
            (1650, 912, 1.1, -4),
            (1712, 900, 1.35, 2),
            (1782, 898, 1.5, -2),
            (1850, 904, 1.25, 4),
            (1902, 916, 0.95, 8),
        )
    )
    return (
        ridge("far", "#6F6470", "#9A7F6A", 470, 520, 440, 500, 430, 510, 470, 520)
        + ridge("middle", "#5E4E68", "#80656E", 600, 640, 580, 620, 596, 640, 590, 620)
        + ridge("near", "#4C3C58", "#6A4F68", 712, 740, 690, 738, 716, 742, 700, 726)
        + path("M560 770C700 752 900 752 1040 772C900 790 700 790 560 770Z", "#C79A72", fill_opacity=0.35)
        + ridge("moor", "#3A2C46", "#553D58", 828, 816, 842, 826, 838, 812, 826, 818)
        + heather
        + glow(1776, 880, 130, 0.35)
        + stones
        + "".join(
            place(
                stroke("M0 0C2-16-2-30 0-44M-8 0C-10-14-14-24-18-34M8 0C10-14 14-22 18-30", "#5A6B3F", 3)
                + circle(0, -48, 6, "#E6DECF")
                + circle(-19, -38, 5, "#E6DECF")
                + circle(19, -34, 5, "#E6DECF"),
                x,
                y,
                size,
            )
            for x, y, size in ((420, 940, 1.1), (560, 946, 0.9), (880, 944, 1.05), (1240, 946, 0.95), (1420, 940, 1.1))
        )
        + house(396, 884, 0.75, "#231C2B", "#15101A", 2)
        + ridge("front", "#1D1626", "#100C15", 952, 944, 954, 946, 952, 944, 950, 944, edge=0.1)
    )


def ridge_house():
    """A house on the crag, with lanterns up its path."""
    crag = path(
        "M1480 960L1560 846L1600 852L1650 770L1700 778L1740 742H1900L1950 800L2000 812L2070 900L2240 960Z", "#26302F"
    ) + path(
        "M1560 846L1600 852L1580 930ZM1650 770L1700 778L1668 880ZM1900 742L1950 800L1900 880Z",
        "#39454A",
        fill_opacity=0.8,
    )
    home = (
        glow(0, -40, 150, 0.7)
        + rect(-56, -54, 112, 54, 0, "#2A2521")
        + path("M-68-50L-44-92H44L68-50Z", "#15110F")
        + rect(20, -110, 15, 26, 0, "#15110F")
        + "".join(pane(x, -22, 13, 16) for x in (-38, -12, 14, 40))
        + pane(0, -62, 13, 14)
        + stroke("M28-116c-8-11 7-18 0-30s7-18 0-28", "#C9C3B4", 3).replace("/>", ' stroke-opacity="0.3"/>')
    )
    lanterns = "".join(
        glow(x, y, 34, 0.8) + rect(x - 4, y - 6, 8, 12, 2, LIT) + stroke(f"M{x} {y + 6}V{y + 24}", "#120D09", 3)
        for x, y in ((1360, 912), (1450, 900), (1530, 872), (1606, 826), (1690, 764))
    )
    return (
        ridge("far", "#5E6B70", "#8C7F66", 470, 380, 500, 350, 480, 390, 460, 400, jagged=True)
        + ridge("middle", "#46565A", "#6A6C60", 620, 540, 640, 560, 620, 530, 610, 560)
        + forest(3, fir, 726, (-310, 300), (700, 1100), colour="#304448", size=0.45)
        + ridge("near", "#2F4144", "#4A5A54", 760, 720, 770, 730, 756, 716, 740, 730)
        + forest(6, fir, 838, (340, 900), (1120, 1330), colour="#22332F", size=0.62)
        + ridge("slope", "#1F2F2C", "#2E413A", 862, 850, 874, 858, 872, 850, 862, 858)
        + crag
        + lane("M1200 960C1300 930 1420 930 1500 906S1620 850 1680 800 1760 760 1840 744", "#A08A62", 7)
        + lanterns
        + place(home, 1868, 744, 0.82)
        + "".join(
            fir(x, y, size, "#14211D")
            for x, y, size in (
                (390, 934, 1.0),
                (470, 944, 1.25),
                (640, 940, 0.95),
                (860, 944, 1.2),
                (1010, 938, 0.9),
                (1920, 934, 1.1),
            )
        )
        + ridge("front", "#111C1A", "#0A1110", 950, 942, 954, 946, 952, 944, 950, 944, edge=0.1)
    )


def cairn_hall():
    """The hall beside the tarn, among cairns and the first snow."""
    hall = (
        glow(0, -44, 190, 0.65)
        + rect(-92, -58, 184, 58, 0, "#2B2C31")
        + path("M-106-54L-78-104H78L106-54Z", "#16161B")
        + path("M-100-64L-78-104H78L100-64L70-78 30-70-10-82-50-70Z", "#D9DEE2", fill_opacity=0.8)
        + "".join(path(f"M{x - 8} -8V-34a8 8 0 0 1 16 0V-8Z", LIT) for x in (-72, -44, 44, 72))
        + path("M-14 0V-28a14 14 0 0 1 28 0V0Z", "#E3A24A")
    )

    def cairn(x, y, scale):
        stones = "".join(
            f'<ellipse cx="{cx}" cy="{cy}" rx="{a}" ry="{b}" fill="{shade}"/>'
            for cx, cy, a, b, shade in (
                (-10, -6, 20, 8, "#31373B"),
                (13, -5, 17, 8, "#3C4448"),
                (0, -18, 20, 8, "#454E53"),
                (2, -31, 14, 7, "#31373B"),
                (0, -42, 10, 6, "#4E585D"),
                (1, -51, 6, 4, "#DDE3E6"),
            )
        )
        return place(stones, x, y, scale)

    # The caps lie on the peaks of the far range.
    snow = "".join(
        path(
            f"M{x} {y}L{x + 96} {y + 50}L{x + 62} {y + 56}L{x + 40} {y + 84}L{x + 4} {y + 54}L{x - 34} {y + 88}L{x - 56} {y + 52}L{x - 92} {y + 52}Z",
            "#CBD3D8",
            fill_opacity=0.6,
        )
        for x, y in ((46, 374), (777, 340), (1509, 362))
    )
    return (
        ridge("far", "#5B6672", "#85807A", 520, 372, 500, 338, 520, 360, 500, 420, jagged=True)
        + snow
        + ridge("middle", "#444F58", "#666C6E", 640, 560, 660, 570, 640, 556, 640, 580)
        + ridge("near", "#2E3A41", "#46535A", 770, 740, 780, 746, 770, 730, 760, 750)
        + water(380, 1540, 868, "#34505C")
        + place(hall, 1760, 912)
        + "".join(
            cairn(x, y, size)
            for x, y, size in (
                (420, 934, 1.15),
                (560, 944, 0.9),
                (1090, 946, 1.1),
                (1380, 934, 1.3),
                (1500, 944, 0.85),
                (1900, 930, 1.0),
            )
        )
        + path("M600 952C720 930 820 936 900 952ZM1160 954C1240 936 1320 938 1380 954Z", "#CBD3D8", fill_opacity=0.5)
        + ridge("front", "#151C21", "#0C1013", 950, 942, 954, 948, 954, 946, 948, 942, edge=0.14)
    )


def the_summit():
    """Above the clouds, with the beacon alight."""

    def mist(y, seed, opacity, colour="#C9B79C"):
        pick = random.Random(seed)
        line, x = f"M{LEFT} {BOTTOM}V{y}", LEFT
        while x < RIGHT:
            width = pick.uniform(110, 230)
            rise = pick.uniform(0.06, 0.24) * width
            line += f"c{width * .22:.0f} {-rise:.0f} {width * .78:.0f} {-rise:.0f} {width:.0f} 0"
            x += width
        return path(f"{line}V{BOTTOM}Z", colour, fill_opacity=opacity)

    flame = path("M0-66C20-42 28-24 20-8C14 4-14 4-20-8C-28-24-18-34-14-48C-8-40-4-44 0-66Z", "#F0902C") + path(
        "M0-36C10-24 13-14 9-6C6 0-6 0-9-6C-13-14-6-20 0-36Z", "#FFE3A0"
    )
    beacon = (
        glow(0, -90, 250, 0.95)
        + stroke("M-22 0L-12-62M22 0L12-62M0 0V-62M-17-30H17", "#17120F", 6)
        + path("M-26-74H26L18-56H-18Z", "#2A211B")
        + place(flame, 0, -72, 1.05)
    )
    sparks = "".join(
        circle(x, y, size, "#FFC868", fill_opacity=0.7)
        for x, y, size in ((1858, 700, 2.4), (1880, 668, 1.9), (1836, 650, 1.8), (1898, 640, 1.5), (1864, 612, 1.5))
    )
    return (
        ridge("far", "#59647A", "#9A8B88", 560, 470, 580, 420, 560, 480, 570, 520, jagged=True)
        + mist(620, 2, 0.34)
        + path(
            "M-320 760L-120 640L40 720L220 600L420 744L640 690L820 770L1060 690L1260 780L1500 720L1700 800L2240 730V1080H-320Z",
            "#3A4658",
        )
        + path(
            "M220 600L300 658L250 652L222 690L186 646L160 640ZM1060 690L1120 712L1080 716L1050 740L1010 706Z",
            "#D5DBE2",
            fill_opacity=0.7,
        )
        + mist(800, 3, 0.42, "#B7AAA0")
        + mist(850, 5, 0.36, "#8E8B92")
        + path("M1380 960L1500 894L1590 888L1680 846L1880 842L1990 880L2240 960Z", "#1E2430")
        + path("M1680 846L1740 880L1660 900ZM1880 842L1900 890L1960 880Z", "#36405A", fill_opacity=0.8)
        + place(beacon, 1868, 846)
        + sparks
        + mist(926, 7, 0.5, "#6B6D7A")
        + ridge("front", "#151A24", "#0B0E14", 956, 946, 958, 950, 956, 944, 950, 946, edge=0.12)
    )


VIEWS = (valley_inn, mill_bridge, high_pasture, heather_moor, ridge_house, cairn_hall, the_summit)


def draw():
    for room, view in enumerate(VIEWS, 1):
        save(f"lobby/view-{room}", (RIGHT - LEFT, BOTTOM - TOP), GLOW + view(), corner=(LEFT, TOP))
