"""Cuts pieces out of the drawings in sources/, and continues whole scenes beyond the window's edges.

piece() finds out by itself how large a group is. scene() puts the layers of a drawing together and draws
its hills, walls and floors on to the sides, above and below, because a window can be wider or narrower
than the drawing.
"""
import copy
import math
import re

from svg import DRAWINGS, SVG, number, parse, save

SCENE = (-320, -180, 2240, 1260)  # what a scene covers; the drawing itself is 1920 x 1080
LARGE = 200  # narrower shapes are things, which end where they end
DEGREES = math.pi / 180


# --- transforms: a matrix (a, b, c, d, e, f) as in SVG


def multiply(one, other):
    a, b, c, d, e, f = one
    g, h, i, j, k, l = other
    return (a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * l + e, b * k + d * l + f)


def matrix(text):
    result = (1, 0, 0, 1, 0, 0)
    for step, values in re.findall(r"(\w+)\(([^)]*)\)", text or ""):
        v = [float(value) for value in re.findall(r"[-+.\de]+", values)]
        if step == "translate":
            result = multiply(result, (1, 0, 0, 1, v[0], v[1] if len(v) > 1 else 0))
        elif step == "scale":
            result = multiply(result, (v[0], 0, 0, v[-1], 0, 0))
        elif step == "rotate":
            sine, cosine = math.sin(v[0] * DEGREES), math.cos(v[0] * DEGREES)
            middle = v[1:] or [0, 0]
            result = multiply(result, (1, 0, 0, 1, *middle))
            result = multiply(result, (cosine, sine, -sine, cosine, 0, 0))
            result = multiply(result, (1, 0, 0, 1, -middle[0], -middle[1]))
        elif step in ("skewX", "skewY"):
            slope = math.tan(v[0] * DEGREES)
            result = multiply(result, (1, slope, 0, 1, 0, 0) if step == "skewY" else (1, 0, slope, 1, 0, 0))
        elif step == "matrix":
            result = multiply(result, v)
        else:
            raise ValueError(step)
    return result


# --- paths: a list of (is closed, [points of a vertex: controls..., the vertex itself])


def arc(x, y, rx, ry, turn, large, sweep, to_x, to_y):
    """The points of an arc, close enough together to stand for it."""
    if not rx or not ry or (x, y) == (to_x, to_y):
        return [(to_x, to_y)]
    sine, cosine = math.sin(turn * DEGREES), math.cos(turn * DEGREES)
    dx, dy = (x - to_x) / 2, (y - to_y) / 2
    px, py = cosine * dx + sine * dy, -sine * dx + cosine * dy
    grow = max(1, math.sqrt((px / rx) ** 2 + (py / ry) ** 2))
    rx, ry = rx * grow, ry * grow
    below = (rx * py) ** 2 + (ry * px) ** 2
    root = math.sqrt(max(0, ((rx * ry) ** 2 - below) / below)) * (-1 if large == sweep else 1)
    cx, cy = root * rx * py / ry, -root * ry * px / rx
    begin = math.atan2((py - cy) / ry, (px - cx) / rx)
    angle = math.atan2((-py - cy) / ry, (-px - cx) / rx) - begin
    if sweep and angle < 0:
        angle += 2 * math.pi
    elif not sweep and angle > 0:
        angle -= 2 * math.pi
    middle = ((x + to_x) / 2, (y + to_y) / 2)
    points = []
    for step in range(1, 17):
        at = begin + angle * step / 16
        u, v = rx * math.cos(at) + cx, ry * math.sin(at) + cy
        points.append((cosine * u - sine * v + middle[0], sine * u + cosine * v + middle[1]))
    return points


def subpaths(line):
    """Lists each part of a path as [is closed, vertices]; a vertex is its control points and itself."""
    tokens = re.findall(r"[A-Za-z]|[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?", line)
    result, at, x, y, command, control = [], 0, 0.0, 0.0, None, None

    def take(count):
        nonlocal at
        values = [float(token) for token in tokens[at : at + count]]
        at += count
        return values

    while at < len(tokens):
        if tokens[at].isalpha():
            command = tokens[at]
            at += 1
        kind, relative = command.upper(), command.islower()
        if kind == "Z":
            result[-1][0] = True
            x, y = result[-1][1][0][-1]
            command = None
            continue
        if kind != "M" and result[-1][0]:  # goes on after closing
            result.append([False, [((x, y),)]])
        ox, oy = (x, y) if relative else (0, 0)
        if kind == "M":
            dx, dy = take(2)
            x, y = ox + dx, oy + dy
            result.append([False, [((x, y),)]])
            command = "l" if relative else "L"
            continue
        if kind == "A":
            rx, ry, turn = take(3)
            # The flags may be written without a blank behind them.
            flags = []
            for _ in range(2):
                flags.append(int(tokens[at][0]))
                rest = tokens[at][1:]
                if rest:
                    tokens[at] = rest
                else:
                    at += 1
            dx, dy = take(2)
            points = arc(x, y, rx, ry, turn, *flags, ox + dx, oy + dy)
            result[-1][1] += [(point,) for point in points]
            x, y = points[-1]
            control = None
            continue
        if kind in "HV":
            value = take(1)[0]
            x, y = (ox + value, y) if kind == "H" else (x, oy + value)
            vertex = ((x, y),)
        else:
            count = {"L": 1, "T": 1, "Q": 2, "S": 2, "C": 3}[kind]
            values = take(2 * count)
            points = [(ox + values[i], oy + values[i + 1]) for i in range(0, 2 * count, 2)]
            if kind in "ST":
                before = control if control else (x, y)
                points.insert(0, (2 * x - before[0], 2 * y - before[1]))
            if kind in "QT":
                (qx, qy), (tx, ty) = points
                control = (qx, qy)
                points = [
                    (x + (qx - x) * 2 / 3, y + (qy - y) * 2 / 3),
                    (tx + (qx - tx) * 2 / 3, ty + (qy - ty) * 2 / 3),
                    (tx, ty),
                ]
            elif kind in "CS":
                control = points[1]
            vertex = tuple(points)
            x, y = points[-1]
        if kind not in "QTCS":
            control = None
        result[-1][1].append(vertex)
    return result


def written(parts):
    def pair(point):
        return f"{number(point[0])} {number(point[1])}"

    line = ""
    for closed, vertices in parts:
        line += "M" + pair(vertices[0][-1])
        for vertex in vertices[1:]:
            line += ("C" if len(vertex) == 3 else "L") + " ".join(map(pair, vertex))
        line += "Z" if closed else ""
    return line


# --- the size of a piece


def outline(element):
    """Points that enclose a shape."""
    get = lambda name: float(element.get(name, 0))
    tag = element.tag.removeprefix(SVG)
    if tag == "rect":
        return [(get("x") + dx, get("y") + dy) for dx in (0, get("width")) for dy in (0, get("height"))]
    if tag in ("circle", "ellipse"):
        rx, ry = (get("r"), get("r")) if tag == "circle" else (get("rx"), get("ry"))
        return [
            (get("cx") + rx * math.cos(step * math.pi / 16), get("cy") + ry * math.sin(step * math.pi / 16))
            for step in range(32)
        ]
    if tag == "path":
        points = []
        for _, vertices in subpaths(element.get("d")):
            x, y = vertices[0][-1]
            for vertex in vertices:
                if len(vertex) == 3:
                    (ax, ay), (bx, by), (cx, cy) = vertex
                    for step in range(1, 12):
                        t = step / 12
                        a, b, c, d = (1 - t) ** 3, 3 * t * (1 - t) ** 2, 3 * t * t * (1 - t), t**3
                        points.append((a * x + b * ax + c * bx + d * cx, a * y + b * ay + c * by + d * cy))
                x, y = vertex[-1]
                points.append((x, y))
        return points
    return []


def extent(element, outer=(1, 0, 0, 1, 0, 0)):
    """Left, top, right and bottom of everything in an element."""
    here = multiply(outer, matrix(element.get("transform")))
    if element.tag == SVG + "g":
        boxes = [box for child in element if (box := extent(child, here))]
    else:
        points = [
            (here[0] * x + here[2] * y + here[4], here[1] * x + here[3] * y + here[5]) for x, y in outline(element)
        ]
        if not points:
            return None
        size = math.sqrt(abs(here[0] * here[3] - here[1] * here[2]))
        pen = float(element.get("stroke-width", 1)) / 2 * size if element.get("stroke", "none") != "none" else 0
        xs, ys = zip(*points)
        return min(xs) - pen, min(ys) - pen, max(xs) + pen, max(ys) + pen
    if not boxes:
        return None
    return (*(min(box[i] for box in boxes) for i in (0, 1)), *(max(box[i] for box in boxes) for i in (2, 3)))


# --- pieces


def without(element, names=()):
    """A copy of the element without its texts and without the groups of these names."""
    result = copy.copy(element)
    result[:] = [
        without(child, names) for child in element if child.tag != SVG + "text" and child.get("id") not in names
    ]
    return result


def cut(drawing, name, leave=()):
    """A group, or only its shapes from the first to the last that "name:first-last" counts."""
    name, _, shapes = name.partition(":")
    group = DRAWINGS[drawing].cut(name)
    if shapes:
        first, last = shapes.split("-")
        group[:] = group[int(first) : int(last) + 1 if last else None]
    return without(group, leave)


def piece(sprite, drawing, *names, leave=(), margin=0, box=None, border=None):
    """Saves a group as a sprite of its size, with others of the same parent laid over it."""
    named = DRAWINGS[drawing].named
    x, y = matrix(named[names[0].partition(":")[0]].get("transform"))[4:]
    elements = [cut(drawing, names[0], leave)]
    for name in names[1:]:
        group = cut(drawing, name, leave)
        moved = named[name.partition(":")[0]].get("transform") or ""
        group.set("transform", f"translate({number(-x)} {number(-y)}) {moved}")
        elements.append(group)
    if box is None:
        boxes = [extent(element) for element in elements]
        box = [math.floor(min(b[i] for b in boxes)) for i in (0, 1)]
        box += [math.ceil(max(b[i] for b in boxes)) for i in (2, 3)]
    left, top, right, bottom = box
    save(sprite, (right - left, bottom - top), elements, margin, (left, top), border, drawing)


def pieces(folder, drawing, table):
    """Saves one piece for each line: the sprite's name, then the groups that it consists of."""
    for line in table.split("\n"):
        if line.strip():
            sprite, *names = line.split()
            piece(f"{folder}/{sprite}", drawing, *names)


# --- scenes


def continued(points, edge, end, closed):
    """The vertices of a path with its side at the x of `edge` moved out to `end`, along its own slope."""

    def beyond(corner, neighbour):
        dx = corner[0] - neighbour[0]
        slope = (corner[1] - neighbour[1]) / dx if abs(dx) > 0.5 else 0
        return end, corner[1] + max(-0.22, min(0.22, slope)) * (end - corner[0])

    def is_at(vertex):
        return abs(vertex[-1][0] - edge) < 0.6

    def before(index):  # the point from which the line reaches this vertex
        vertex = points[index]
        return vertex[0 if len(vertex) == 1 else 1] if len(vertex) == 3 else points[index - 1][-1]

    def after(index):
        following = points[(index + 1) % len(points)]
        return following[0]

    if closed and points[0][-1] != points[-1][-1]:
        points = [*points, (points[0][-1],)]  # the closing line
    result = [points[0]]
    if not closed and is_at(points[0]):
        result = [(beyond(points[0][-1], after(0)),), (points[0][-1],)]
    for index in range(1, len(points)):
        if closed and is_at(points[index - 1]) and is_at(points[index]) and len(points[index]) == 1:
            start, stop = points[index - 1][-1], points[index][-1]
            came_from = before(index - 1) if index > 1 else before(len(points) - 1)
            goes_to = after(index) if index + 1 < len(points) else points[1][0]
            result += [(beyond(start, came_from),), (beyond(stop, goes_to),)]
        result.append(points[index])
    if not closed and is_at(points[-1]):
        result.append((beyond(points[-1][-1], before(len(points) - 1)),))
    return result


def spread(element):
    """Moves the sides of the large shapes from the drawing's edges to those of the scene."""
    left, top, right, bottom = SCENE
    tag = element.tag.removeprefix(SVG)
    if tag == "g":
        if matrix(element.get("transform")) == (1, 0, 0, 1, 0, 0):
            for child in element:
                spread(child)
        elif (box := extent(element)) and box[0] <= 0 and box[1] <= 0 and box[2] >= 1920 and box[3] >= 1080:
            element.set("transform", element.get("transform") + " scale(1.34 1.34)")  # a shade over everything
        return element
    box = extent(element)
    if not box or element.get("transform"):
        return element
    if tag == "rect":
        x, y = float(element.get("x", 0)), float(element.get("y", 0))
        far_x, far_y = x + float(element.get("width")), y + float(element.get("height"))
        if far_x - x < LARGE:
            return element
        x, far_x = left if x <= 0 else x, right if far_x >= 1920 else far_x
        y, far_y = top if y <= 0 else y, bottom if far_y >= 1080 else far_y
        element.attrib.update(x=number(x), y=number(y), width=number(far_x - x), height=number(far_y - y))
    elif tag == "path":
        parts = subpaths(element.get("d"))
        for part in parts:
            corners = sorted(vertex[-1] for vertex in part[1])
            if corners[-1][0] - corners[0][0] < LARGE:
                continue
            # A side is at the edge if nobody sees it in the drawing.
            for (x, y), end, is_out in (
                (corners[0], left, corners[0][0] <= 0.5),
                (corners[-1], right, corners[-1][0] >= 1919.5),
            ):
                if is_out or y >= 1079.5:
                    part[1] = continued(part[1], x, end, part[0])
            for edge in {vertex[-1][1] for vertex in part[1]}:
                flat = [vertex[-1][0] for vertex in part[1] if abs(vertex[-1][1] - edge) < 0.6] or [0]
                end = top if edge <= 0.5 else bottom if edge >= 1079.5 else edge
                if part[0] and end != edge and max(flat) - min(flat) >= LARGE:
                    part[1] = [tuple((x, end if abs(y - edge) < 0.6 else y) for x, y in vertex) for vertex in part[1]]
        element.set("d", written(parts))
    return element


def repeated(element, first, last, dx, dy):
    """Continues a row of things, such as a wall's stones: adds those from `first` to `last` again, moved."""
    for child in list(element):
        parts = subpaths(child.get("d")) if child.tag == SVG + "path" and not child.get("transform") else []
        if len(parts) > 1:
            more = []
            for closed, vertices in parts:
                xs = [vertex[-1][0] for vertex in vertices]
                if first <= min(xs) and max(xs) <= last:
                    more.append([closed, [tuple((x + dx, y + dy) for x, y in vertex) for vertex in vertices]])
            child.set("d", child.get("d") + written(more))
        elif (box := extent(child)) and first <= box[0] and box[2] <= last:
            group = copy.copy(element)
            group[:] = [copy.deepcopy(child)]
            group.attrib = {"transform": f"translate({number(dx)} {number(dy)})"}
            element.append(group)
    return element


def layers(drawing, *names, leave=()):
    """Groups of a drawing where they are in it, continued to the edges of the scene."""
    return [spread(without(copy.deepcopy(DRAWINGS[drawing].named[name]), leave)) for name in names]


def scene(sprite, drawing, *names, leave=(), box=SCENE, more=""):
    left, top, right, bottom = box
    elements = layers(drawing, *names, leave=leave) + parse(more)
    save(sprite, (right - left, bottom - top), elements, corner=(left, top), drawing=drawing)
