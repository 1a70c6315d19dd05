"""The few shapes that everything on the screen is made of: shadows, rims, plates, faces of buttons."""
from svg import number

NIGHT = "#120D09"
LIGHT = "#FFDC92"


def attributes(**values):
    return "".join(
        f' {key.replace("_", "-")}="{number(value) if isinstance(value, float) else value}"'
        for key, value in values.items()
        if value is not None
    )


def rect(x, y, width, height, radius, fill="none", **more):
    return (
        "<rect"
        + attributes(
            x=float(x),
            y=float(y),
            width=float(width),
            height=float(height),
            rx=float(radius),
            fill=fill,
            **more,
        )
        + "/>"
    )


def circle(x, y, radius, fill="none", **more):
    return "<circle" + attributes(cx=float(x), cy=float(y), r=float(radius), fill=fill, **more) + "/>"


def path(line, fill="none", **more):
    return "<path" + attributes(d=line, fill=fill, **more) + "/>"


def stroke(line, colour="#FFF9EC", width=4.6):
    return path(line, stroke=colour, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")


def place(body, x=0, y=0, scale=1, turn=0, mirror=False):
    steps = [
        f"translate({number(x)} {number(y)})" if x or y else "",
        f"rotate({number(turn)})" if turn else "",
        f"scale({'-' if mirror else ''}{number(scale)} {number(scale)})" if scale != 1 or mirror else "",
    ]
    return f'<g transform="{" ".join(step for step in steps if step)}">{body}</g>'


def use(name, x=0, y=0, scale=1, turn=0, **more):
    return place(f'<use href="#{name}"{attributes(**more)}/>', x, y, scale, turn)


def radial(name, x, y, radius, *stops):
    """Stops are (offset, colour, opacity)."""
    inner = "".join(
        f'<stop offset="{offset}" stop-color="{colour}" stop-opacity="{opacity}"/>'
        for offset, colour, opacity in stops
    )
    return (
        f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="{number(x)}" cy="{number(y)}" '
        f'r="{number(radius)}">{inner}</radialGradient>'
    )


def linear(name, top, bottom, *stops):
    inner = "".join(
        f'<stop offset="{offset}" stop-color="{colour}" stop-opacity="{opacity}"/>'
        for offset, colour, opacity in stops
    )
    return (
        f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="{number(top)}" x2="0" '
        f'y2="{number(bottom)}">{inner}</linearGradient>'
    )


def star(x, y, size, fill, waist=0.14, **more):
    """The four-pointed star of the fell."""
    s, w = size, size * waist
    points = [
        (0, -s),
        (w, -w * 1.43),
        (w * 1.43, -w),
        (s, 0),
        (w * 1.43, w),
        (w, w * 1.43),
        (0, s),
        (-w, w * 1.43),
        (-w * 1.43, w),
        (-s, 0),
        (-w * 1.43, -w),
        (-w, -w * 1.43),
        (0, -s),
    ]
    at = [f"{number(x + px)} {number(y + py)}" for px, py in points]
    return path(
        f"M{at[0]}C{at[1]} {at[2]} {at[3]} {at[4]} {at[5]} {at[6]} {at[7]} {at[8]} {at[9]} "
        f"{at[10]} {at[11]} {at[12]}Z",
        fill,
        **more,
    )


def fell(colour, width=5.0):
    """The mark of the game: the fell in contour lines under its star."""
    return stroke(
        "M-46 35.5C-32 32.5-24-7.5-6-7.5 10-7.5 26 31.5 46 35.5M-27 35.5C-19 32.5-14 7.5-5 7.5 4 7.5 13 31.5 26 35.5"
        "M-11 35.5C-8 33.5-6.5 21.5-3.6 21.5 0 21.5 3 32.5 9 35.5",
        colour,
        width,
    ) + star(-6, -25.5, 13.5, colour)


def shadow(x, y, width, height, radius, reach=8, drop=4, strength=0.14, colour=NIGHT):
    """A soft shadow: translucent rectangles, each smaller and darker than the one before."""
    result = ""
    for share, weight in ((1, 0.22), (0.82, 0.38), (0.64, 0.53), (0.466, 0.7), (0.3, 0.86), (0.14, 1)):
        grown = reach * share
        result += rect(
            x - grown,
            y + drop - 0.3 * grown,
            width + 2 * grown,
            height + 1.3 * grown,
            radius + grown,
            colour,
            fill_opacity=round(strength * weight, 3),
        )
    return result


def light(x, y, width, height, radius, reach=14, strength=0.15):
    result = ""
    for step in range(8):
        grown = reach * (8 - step) / 8
        result += rect(
            x - grown,
            y - grown,
            width + 2 * grown,
            height + 2 * grown,
            radius + grown,
            LIGHT,
            fill_opacity=round(strength * (0.2 + 0.8 * step / 7), 3),
        )
    return result


def span(colour, top, bottom):
    """A vertical gradient from one height to another."""
    return f"url(#{colour}-{number(top)}-{number(bottom)})".replace("--", "-m").replace(".", "_")


def rim(x, y, width, height, radius, thick=2.4, colour="brass"):
    half = thick / 2
    return rect(
        x + half,
        y + half,
        width - thick,
        height - thick,
        radius - half,
        stroke=span(colour, y, y + height),
        stroke_width=thick,
    )


def plate(x, y, width, height, radius, wood="walnut", thick=2.4):
    """A wooden plate in a brass rim with a faint inner line."""
    return (
        rect(x, y, width, height, radius, span(wood, y, y + height))
        + rim(x, y, width, height, radius, thick)
        + rect(
            x + 4.6,
            y + 4.6,
            width - 9.2,
            height - 9.2,
            radius - 4.6,
            stroke="#FFE9BF",
            stroke_width=1,
            stroke_opacity=0.13,
        )
    )
