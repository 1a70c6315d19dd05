"""Cut-paper figures: flat shapes that share one pale edge.

A part is a pair of drawings, its edge and its body, so that the edges of a figure's parts lie below all of its
bodies. Parts are added up with `figure`.
"""
import math
import re

from shapes import circle, path, place, stroke

EDGE = "#FFF9EC"
INK = "#1B130E"


def oval(x, y, across, down=None):
    """The outline of an ellipse around a point."""
    down = down or across
    return (
        f"M{x - across:g} {y:g}a{across:g} {down:g} 0 1 0 {2 * across:g} 0a{across:g} {down:g} 0 1 0 {-2 * across:g} 0Z"
    )


def box(x, y, width, height, radius=0):
    """The outline of a rectangle from its upper left corner."""
    r = radius
    if not r:
        return f"M{x:g} {y:g}h{width:g}v{height:g}h{-width:g}Z"
    return (
        f"M{x + r:g} {y:g}h{width - 2 * r:g}a{r:g} {r:g} 0 0 1 {r:g} {r:g}v{height - 2 * r:g}a{r:g} {r:g} 0 0 1 {-r:g} {r:g}"
        f"h{2 * r - width:g}a{r:g} {r:g} 0 0 1 {-r:g} {-r:g}v{2 * r - height:g}a{r:g} {r:g} 0 0 1 {r:g} {-r:g}Z"
    )


def solid(line, fill):
    return path(line, EDGE, stroke=EDGE, stroke_width=2.8, stroke_linejoin="round"), path(line, fill)


def over(line, fill):
    """A solid that lies on another one and keeps its own edge there."""
    edge, _ = solid(line, fill)
    return edge, path(line, fill, stroke=EDGE, stroke_width=1.3, stroke_linejoin="round")


def limb(line, colour, width=3.0):
    """A leg, a stem, a string."""
    return stroke(line, EDGE, width + 2.8), stroke(line, colour, width)


def flat(line, fill, **more):
    return "", path(line, fill, **more)


def crease(line, colour=INK, width=1.6):
    return "", stroke(line, colour, width)


def eye(x, y, size=2.6):
    return "", circle(x, y, size, INK) + circle(x + size * 0.3, y - size * 0.35, size * 0.32, EDGE)


def dots(colour, size, *places):
    return "", "".join(circle(x, y, size, colour) for x, y in places)


def join(*parts):
    return "".join(edge for edge, _ in parts), "".join(body for _, body in parts)


def moved(part, x=0, y=0, scale=1, turn=0, mirror=False):
    return tuple(place(drawing, x, y, scale, turn, mirror) if drawing else "" for drawing in part)


def twin(*parts):
    """The parts and their mirror image."""
    part = join(*parts)
    return join(part, moved(part, mirror=True))


def ring(part, count, start=0.0):
    """The part repeated around the origin."""
    return join(*(moved(part, turn=start + step * 360 / count) for step in range(count)))


def transformed(art, **how):
    """Places a whole picture. Its gradients have to stay outside of groups."""
    gradients = re.findall(r"<(?:linear|radial)Gradient.*?</(?:linear|radial)Gradient>", art)
    for gradient in gradients:
        art = art.replace(gradient, "")
    return "".join(gradients) + place(art, **how)


def figure(*parts):
    edge, body = join(*parts)
    return edge + body


def polar(radius, degrees):
    return radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees))
