"""Figures, furniture and wares that the store's art and the campaigns' scenes are composed of.

Things stand with their feet at the origin unless their description says otherwise.
"""
import math

from goods import coin_stack
from scenery import mix
from shapes import *
from svg import ART

CUT = "#FFF3DA"  # the paper's edge between two layers
CREAM, GOLD, BRASS, DARK_BRASS = "#F9EFDA", "#F3D592", "#DFAF55", "#8F5F20"
FELT, TARN, HEATHER, BRICK, OCHRE = "#2B684E", "#2F7389", "#8B5C88", "#A8503A", "#D9962E"
OAK, WALNUT, BEAM = "#8A5C36", "#4A2E1C", "#2E1C12"

# Every drawing that calls `glow` has to begin with this gradient.
GLOW = radial("lamplight", 0, 0, 100, (0, LIGHT, 0.6), (0.45, LIGHT, 0.2), (1, LIGHT, 0))


def darker(colour, share=0.25):
    return mix(colour, NIGHT, share)


def lighter(colour, share=0.25):
    return mix(colour, CUT, share)


def box(x, y, width, height, fill, **more):
    return rect(x, y, width, height, 0, fill, **more)


def oval(x, y, across, down, fill, **more):
    return "<ellipse" + attributes(cx=float(x), cy=float(y), rx=float(across), ry=float(down), fill=fill, **more) + "/>"


def faint(line, colour=CUT, width=1.5, opacity=0.45):
    return stroke(line, colour, width).replace("/>", f' stroke-opacity="{opacity}"/>')


def cut(line, fill, width=1.4):
    """A shape with the pale edge of cut paper."""
    return path(line, fill, stroke=CUT, stroke_width=width, stroke_opacity=0.45, stroke_linejoin="round")


def glow(x, y, radius, opacity=1.0):
    return place(circle(0, 0, 100, "url(#lamplight)", opacity=opacity), x, y, radius / 100)


def footprint(width):
    return oval(0, 0, width, width * 0.13, NIGHT, fill_opacity=0.3)


def frame(width, height):
    """A picture frame from the origin, wide enough to cover the square corners of an image 7 units inside it."""
    return "".join(
        rect(inset, inset, width - 2 * inset, height - 2 * inset, 20 - inset, stroke=colour, stroke_width=thick)
        for inset, colour, thick in ((5, WALNUT, 9), (1, "#C9963E", 2.6), (9.4, "#C9963E", 1.2))
    )


# --- outdoors


def sky(width, height, *colours):
    stops = ((round(step / (len(colours) - 1), 2), colour, 1) for step, colour in enumerate(colours))
    return linear("sky", 0, height, *stops) + box(0, 0, width, height, "url(#sky)")


def stars(*places):
    return "".join(star(x, y, size, "#FFEFC9", fill_opacity=0.8) for x, y, size in places)


def ridge(width, bottom, colour, *heights, edge=0.4):
    """A hill from edge to edge whose top passes through the heights. `edge` is the opacity of its pale edge."""
    step = width / (len(heights) - 1)
    line = f"M0 {heights[0]}"
    for index, (before, after) in enumerate(zip(heights, heights[1:])):
        x = index * step
        line += f"C{x + step * .45:.0f} {before} {x + step * .55:.0f} {after} {x + step:.0f} {after}"
    return path(f"{line}V{bottom}H0Z", colour) + path(line, stroke=CUT, stroke_width=1.6, stroke_opacity=edge)


def cloud(colour):
    return path("M-50 14C-62 14-62-4-48-6-46-22-24-26-16-14-8-30 20-28 24-10 42-14 52 12 36 14Z", colour)


def tree(colour):
    crown = "M0-96C24-96 30-74 28-66 44-56 40-24 14-24H-14C-40-24-44-56-28-66-30-74-24-96 0-96Z"
    trunk = stroke("M0 0V-62M0-34L-13-48M0-44L11-56", darker(colour, 0.5), 3.4)
    return cut(crown, colour) + trunk


def sheep():
    wool = "".join(
        circle(x, y, 13, CREAM) for x, y in ((-20, -34), (-8, -43), (8, -43), (21, -35), (15, -24), (0, -22), (-14, -24), (0, -34))
    )
    head = oval(0, 0, 13, 8, "#3A2D28") + oval(11, 5, 3.4, 7, "#3A2D28") + circle(-2, -2, 1.3, CREAM)
    return stroke("M-17-20V0M-9-20V0M10-20V0M18-20V0", "#3A2D28", 4) + wool + place(head, -35, -38, turn=-28)


def sheaf():
    ear = oval(0, -10, 4.6, 13, GOLD, stroke="#B37E30", stroke_width=1) + faint("M0-20V-30M-3-13L0-9 3-13M-3-6L0-2 3-6", "#B37E30", 1, 0.8)
    stalks = ""
    for lean, length in ((-30, 36), (30, 36), (-20, 44), (20, 44), (-10, 50), (10, 50), (0, 54), (-15, 28), (15, 28), (0, 32)):
        stalks += place(stroke(f"M0 0V{-length}", "#C9963E", 3) + place(ear, 0, -length), lean / 5, -44, turn=lean)
    foot = path("M-9-44H9L24 0H-24Z", BRASS) + faint("M-5-40L-14-2M0-40V-2M5-40L14-2", DARK_BRASS, 1.3, 0.7)
    return footprint(30) + foot + stalks + rect(-12, -50, 24, 10, 4, BRICK)


def pumpkin(colour=OCHRE):
    ribs = "".join(
        oval(x, -22, across, 22, shade, stroke=darker(colour, 0.35), stroke_width=1.2)
        for x, across, shade in ((-15, 17, darker(colour, 0.12)), (15, 17, darker(colour, 0.12)), (0, 14, colour))
    )
    return footprint(34) + stroke("M0-42Q0-52 7-54", "#4B6331", 5) + ribs


def bunting(left, right, top, sag, flags, size=30, colours=(BRICK, CREAM, BRASS, TARN)):
    result = faint(f"M{left} {top}Q{(left + right) / 2} {top + 2 * sag} {right} {top}", "#D9C49C", 2, 0.9)
    for index in range(flags):
        share = (index + 0.5) / flags
        slope = math.degrees(math.atan(4 * sag * (1 - 2 * share) / (right - left)))
        colour = colours[index % len(colours)]
        flag = path("M-.42 0H.42L0 1Z", colour) + path("M0 0H.42L0 1Z", darker(colour, 0.12))
        result += place(flag, left + share * (right - left), top + 4 * sag * share * (1 - share), size, slope)
    return result


def awning(width, height, stripes, colour, spread=20):
    """Hangs from the middle of its upper edge, and is `spread` wider on each side at the lower one."""
    upper, lower = (width - 2 * spread) / stripes, width / stripes
    fold, drop = height * 0.62, height * 0.38
    shade = cloth = ""
    for index in range(stripes):
        paint = (colour, CREAM)[index % 2]
        x, y = index * upper - width / 2 + spread, index * lower - width / 2
        hem = f"M{y:.1f} {fold:.1f}v{drop * .3:.1f}a{lower / 2:.1f} {drop * .7:.1f} 0 0 0 {lower:.1f} 0V{fold:.1f}Z"
        shade += place(path(hem, NIGHT, fill_opacity=0.22), 0, 5)
        cloth += path(f"M{x:.1f} 0h{upper:.1f}L{y + lower:.1f} {fold + .5:.1f}H{y:.1f}Z", paint) + path(hem, mix(paint, WALNUT, 0.16))
    pole = rect(spread - width / 2 - 6, -5, width - 2 * spread + 12, 10, 5, span("brass", -5, 5))
    return shade + cloth + faint(f"M{1 - width / 2} {fold:.1f}H{width / 2 - 1}") + pole


def stones(x, y, width, height, colour):
    """A wall in which a few stones stand out."""
    result = box(x, y, width, height, colour)
    for row in range(int(height // 34)):
        for column in range(int((width - 36) // 62)):
            if (row * 7 + column * 5) % 3 == 0:
                shade = (lighter(colour, 0.08), darker(colour, 0.12))[(row + column) % 2]
                result += rect(x + 6 + column * 62 + row % 2 * 28, y + 6 + row * 34, 52, 24, 7, shade)
    return result


def arch(x, top, width, bottom):
    return f"M{x - width / 2} {bottom}V{top + width / 2}a{width / 2} {width / 2} 0 0 1 {width} 0V{bottom}Z"


# --- indoors


def striped_wall(width, height, colour):
    stripes = "".join(box(x, 0, 26, height, lighter(colour, 0.05)) for x in range(14, width, 56))
    return box(0, 0, width, height, colour) + stripes


def panelling(width, top, bottom, colour=WALNUT):
    panels = "".join(
        rect(x, top + 28, 104, bottom - top, 6, darker(colour, 0.16), stroke=lighter(colour, 0.12), stroke_width=1.5)
        for x in range(14, width, 128)
    )
    return box(0, top, width, bottom - top, colour) + panels + board(0, top - 4, width)


def board(x, y, width, thick=14):
    return box(x, y + thick, width, 6, NIGHT, fill_opacity=0.25) + box(x, y, width, thick, OAK) + box(x, y, width, 3, lighter(OAK, 0.35))


def window(width, height):
    """An arched window on the fell at night. The origin is its upper left corner."""
    hills = ridge(width, height, "#3F5A55", height * 0.7, height * 0.56, height * 0.68) + ridge(
        width, height, "#22403A", height * 0.78, height * 0.86, height * 0.76
    )
    outline = arch(width / 2, 0, width, height)
    return (
        path(outline, "#1F3C4A")
        + circle(width * 0.7, height * 0.28, width * 0.09, "#FFEFC9")
        + stars((width * 0.27, height * 0.24, 5), (width * 0.34, height * 0.52, 3.4))
        + hills
        + stroke(f"M{width / 2} 0V{height}M0 {height * .42:.0f}H{width}", BEAM, 5)
        + path(outline, stroke=OAK, stroke_width=10)
        + board(-14, height, width + 28, 12)
    )


def hanging_lamp(cord):
    """Hangs from the origin."""
    shade = path("M-12 0H12C34 6 46 22 50 40H-50C-46 22-34 6-12 0Z", span("brass", 0, 44)) + rect(-53, 37, 106, 6, 3, GOLD)
    return glow(0, cord + 70, 190) + stroke(f"M0 0V{cord}", DARK_BRASS, 3) + place(circle(0, 42, 15, "#FFF9EC") + shade, 0, cord)


def candle():
    return (
        glow(0, -62, 90)
        + rect(-6, -50, 12, 40, 2, CUT)
        + path("M0-78C7-68 8-62 7-59 5-52-5-52-7-59-8-62-7-68 0-78Z", "#FFF9EC")
        + path("M0-67C4-61 3-55 0-55-3-55-4-61 0-67Z", "#E8A032")
        + path("M-10-14H10L7-6 20-4V0H-20V-4L-7-6Z", span("brass", -14, 0))
    )


def jar(colour, height=56):
    return (
        path(f"M-9 {-height}H9V{12 - height}C26 {20 - height} 24-10 16 0H-16C-24-10-26 {20 - height}-9 {12 - height}Z", colour)
        + rect(-12, -height - 4, 24, 7, 3, lighter(colour))
        + faint(f"M-12 {24 - height}Q-16 {-height / 3:.0f}-11-9", CUT, 3, 0.3)
    )


# --- wares


def stack(coins):
    return coin_stack(0, -5, coins)


def gift(paper=TARN):
    loop = path("M0 0C-8-24-34-28-34-12-34-2-14 0 0 0Z", BRASS, stroke=DARK_BRASS, stroke_width=1.4) + path(
        "M-6-3C-12-14-25-18-26-12-26-7-14-4-6-3Z", DARK_BRASS
    )
    tag = path("M0 0L9 8V30H-9V8Z", CREAM) + star(0, 18, 6.5, "#B37E30")
    return (
        rect(-40, -58, 80, 58, 4, paper)
        + box(20, -58, 20, 56, darker(paper, 0.14))
        + box(-40, -56, 80, 7, NIGHT, fill_opacity=0.25)
        + rect(-46, -74, 92, 20, 4, lighter(paper, 0.16))
        + box(-8, -74, 16, 74, span("brass", -90, 10))
        + place(loop + place(loop, mirror=True) + rect(-7, -9, 14, 11, 4, GOLD, stroke=DARK_BRASS, stroke_width=1.4), 0, -74)
        + faint("M4-74L22-54", GOLD, 1.6, 1)
        + place(tag, 22, -55, turn=-14)
    )


def purse(cloth):
    """A purse with a brass clasp."""
    clasp = "M-34-50C-34-76 34-76 34-50"
    return (
        footprint(48)
        + path("M-33-54C-58-30-54 0-26 0H26C54 0 58-30 33-54 26-74-26-74-33-54Z", cloth, stroke=darker(cloth, 0.45), stroke_width=1.4)
        + path("M33-54C58-30 54 0 26 0H8C38-6 40-34 24-60Z", darker(cloth, 0.18))
        + faint("M-26-50C-38-36-41-22-36-12", CUT, 3, 0.3)
        + circle(-6, -78, 6.5, span("brass", -85, -70))
        + circle(6, -78, 6.5, span("brass", -85, -70))
        + stroke(clasp, DARK_BRASS, 8.5)
        + stroke(clasp, GOLD, 5.5)
        + place(fell(GOLD, 6), 1, -32, 0.42)
    )


def flour_sack():
    return (
        footprint(36)
        + cut("M-12-62C-38-46-40-6-28 0H28C40-6 38-46 12-62L20-78Q0-70-20-78Z", "#DCC9A0")
        + path("M12-62C38-46 40-6 28 0H14C26-14 24-44 6-62Z", "#C2AC80")
        + rect(-14, -65, 28, 6, 3, OAK)
        + faint("M0-14V-42M-7-38L0-30 7-38M-7-29L0-21 7-29", OAK, 2.4, 0.9)
    )


def playing_card(suit=None):
    """A small card around the origin: its back, or the pip of the suit "h", "d", "s" or "c"."""
    paper = rect(-19, -27, 38, 54, 4, "#FFFAEE", stroke="#B9A47C", stroke_width=1)
    if suit:
        return paper + use("pip-" + suit, 0, 0, 0.24)
    return paper + rect(-15.5, -23.5, 31, 47, 2, "#A5352A") + path("M0-15L10 0 0 15-10 0Z", stroke=GOLD, stroke_width=1.3) + star(0, 0, 5, GOLD)


def card_fan(*suits, step=20):
    """Held at the origin."""
    return "".join(
        place(place(playing_card(suit), 0, -28), turn=(index - (len(suits) - 1) / 2) * step) for index, suit in enumerate(suits)
    )


def mill_wheel(radius, paddles=18):
    """The rim and paddles of a water wheel around the origin."""
    paddle = rect(-radius * 0.045, -radius, radius * 0.09, radius * 0.2, radius * 0.012, OAK, stroke=BEAM, stroke_width=radius * 0.008)
    result = "".join(place(paddle, turn=(step + 0.5) * 360 / paddles) for step in range(paddles))
    result += circle(0, 0, radius * 0.86, stroke=WALNUT, stroke_width=radius * 0.12)
    result += circle(0, 0, radius * 0.92, stroke=BRASS, stroke_width=radius * 0.012)
    return result + "".join(place(circle(0, -radius * 0.865, radius * 0.016, GOLD), turn=(step + 0.5) * 360 / paddles) for step in range(paddles))


def prize_wheel(radius, colours=(FELT, "#2C6574", "#586E33", "#545B8A", "#8F4A35", "#744A71")):
    """A water wheel with six fields, of which the first is at the top."""
    inner = radius * 0.81
    x, y = inner * math.sin(math.pi / 6), inner * math.cos(math.pi / 6)
    field = f"M0 0L{-x:.1f} {-y:.1f}A{inner:.1f} {inner:.1f} 0 0 1 {x:.1f} {-y:.1f}Z"
    spoke = stroke(f"M0 0V{-inner:.1f}", WALNUT, radius * 0.05) + stroke(f"M0 0V{-inner:.1f}", BRASS, radius * 0.012)
    return (
        "".join(place(path(field, colour), turn=60 * step) for step, colour in enumerate(colours))
        + circle(0, 0, radius * 0.34, NIGHT, fill_opacity=0.2)
        + "".join(place(spoke, turn=30 + 60 * step) for step in range(6))
        + mill_wheel(radius)
        + circle(0, 0, radius * 0.8, stroke=BRASS, stroke_width=radius * 0.014)
        + circle(0, 0, radius * 0.22, WALNUT, stroke=BRASS, stroke_width=radius * 0.012)
    )


# --- people


def head_of(portrait):
    """The head of a shipped portrait, which looks to the left here, and the colour of its skin."""
    lines = (ART / "portrait" / f"{portrait}.svg").read_text().splitlines()
    first = next(index for index, line in enumerate(lines) if line.startswith("  <g"))
    head = lines[first : lines.index("  </g>", first) + 1]
    return "".join(head), head[1].split('fill="')[1][:7]


def figure(portrait, coat, collar, far_arm, near_arm, clothes="", held=""):
    """A person down to the hips who looks to the left, with the neck at the origin.

    An arm is the positions of its elbow and its wrist. What is `held` lies between the body and the hands.
    """
    head, skin = head_of(portrait)

    def arm(shoulder, elbow, wrist, sleeve):
        line = "M{} {}L{} {} {} {}".format(*shoulder, *elbow, *wrist)
        heading = math.degrees(math.atan2(wrist[1] - elbow[1], wrist[0] - elbow[0]))
        hand = path("M7-6C13-8 22-7 27-3 29 1 25 6 18 7 13 7 10 6 7 5Z", skin) + stroke("M11 4L18 10", skin, 4.6)
        cuff = rect(1, -9.6, 8, 19.2, 2, collar)
        return faint(line, CUT, 20.6, 0.35) + stroke(line, sleeve, 19), place(hand + cuff, *wrist, turn=heading)

    far_sleeve, far_hand = arm((-28, 39), *far_arm, darker(coat, 0.2))
    near_sleeve, near_hand = arm((37, 39), *near_arm, darker(coat, 0.1))
    body = cut("M-8 14C-13 22-26 22-33 29-40 38-36 70-31 100L-40 190H50L40 100C45 70 49 38 42 29 35 22 22 22 16 14Z", coat, 0.8)
    neck = path("M-8 11C-10 20-14 23-19 24-8 42 20 42 28 24 22 21 19 17 18 11Z", collar)
    return far_sleeve + body + clothes + neck + head + near_sleeve + held + far_hand + near_hand


def apron(colour):
    return (
        stroke("M-14 52L-16 25M22 52L25 25", colour, 4)
        + path("M-17 50H25L28 98 38 190H-30L-20 98Z", colour)
        + box(-31, 95, 71, 7, mix(colour, OAK, 0.35))
    )


def waistcoat(colour):
    return (
        path("M-20 24L2 66 28 24 36 27C32 50 40 70 40 100L42 122 14 130 2 118-10 130-34 122-31 100C-33 70-26 50-28 27Z", colour)
        + faint("M2 66V118", darker(colour, 0.5), 1.2, 0.8)
        + "".join(circle(6, y, 2.2, GOLD) for y in (74, 88, 102))
    )
