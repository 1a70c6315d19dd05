"""Writes art that the game's renderer can draw.

The renderer knows shapes, paths, transforms, gradients, strokes and opacity, and drops <use> and
<text> silently. So whatever is saved here has its uses written out and carries the gradients
that it needs, and no more.

A gradient is asked for by colour and by where it begins and ends: url(#brass-0-62) runs from the
top at 0 to the bottom at 62. The colours are those of the drawings in sources/.
"""
import copy
import re
import xml.etree.ElementTree as xml
from pathlib import Path

HERE = Path(__file__).parent
ASSETS = HERE.parent.parent / "assets"
ART = ASSETS / "art"
SVG = "{http://www.w3.org/2000/svg}"
LINK = "{http://www.w3.org/1999/xlink}href"
SPAN = re.compile(r"([a-z]+)-(m?[\d_]+)-(m?[\d_]+)")


def number(value):
    text = f"{value:.2f}".rstrip("0").rstrip(".")
    return "0" if text == "-0" else text


def parse(text):
    """The elements of a piece of SVG, as a list."""
    return list(
        xml.fromstring(
            f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">'
            f"{text}</svg>"
        )
    )


class Drawing:
    """One of the drawings in sources/: everything in it that has a name."""

    def __init__(self, path):
        root = xml.parse(path).getroot()
        self.named = {element.get("id"): element for element in root.iter() if element.get("id")}

    def cut(self, name):
        """A named group without the position that it had in the drawing."""
        group = copy.deepcopy(self.named[name])
        group.attrib.pop("transform", None)
        return group


DRAWINGS = {path.stem: Drawing(path) for path in sorted((HERE / "sources").glob("*.svg"))}
NAMED = {}
AMBIGUOUS = {}  # names that stand for different elements in several drawings
for stem, drawing in DRAWINGS.items():
    for name, element in drawing.named.items():
        if name in NAMED and xml.tostring(NAMED[name]).split() != xml.tostring(element).split():
            AMBIGUOUS.setdefault(name, [other for other in DRAWINGS if name in DRAWINGS[other].named])
        NAMED[name] = element
for name in AMBIGUOUS:
    del NAMED[name]
COLOURS = {
    SPAN.fullmatch(name)[1]: [
        (float(stop.get("offset")), stop.get("stop-color"), stop.get("stop-opacity")) for stop in element
    ]
    for name, element in NAMED.items()
    if element.tag == SVG + "linearGradient" and SPAN.fullmatch(name)
}


def gradient(name, named):
    if name in named:
        return named[name]
    colour, top, bottom = SPAN.fullmatch(name).groups()
    top, bottom = (value.replace("m", "-").replace("_", ".") for value in (top, bottom))
    element = xml.Element(
        SVG + "linearGradient", id=name, gradientUnits="userSpaceOnUse", x1="0", y1=top, x2="0", y2=bottom
    )
    for offset, value, opacity in COLOURS[colour]:
        stop = xml.SubElement(element, SVG + "stop", {"offset": number(offset), "stop-color": value})
        if opacity:
            stop.set("stop-opacity", opacity)
    return element


def written_out(element, named):
    """The element, with each <use> replaced by its target."""
    if element.tag == SVG + "text":
        raise ValueError("the renderer draws no text: " + "".join(element.itertext()))
    if element.tag == SVG + "use":
        group = xml.Element(
            SVG + "g",
            {key: value for key, value in element.attrib.items() if key not in (LINK, "href", "id")},
        )
        target = (element.get(LINK) or element.get("href"))[1:]
        if target in AMBIGUOUS and target not in named:
            raise ValueError(f"{target} differs between the drawings " + ", ".join(AMBIGUOUS[target]))
        if target not in named:
            raise ValueError(f"no drawing has an element called {target}")
        group.append(written_out(named[target], named))
        return group
    result = xml.Element(element.tag, {key: value for key, value in element.attrib.items() if key != "id"})
    result.extend([written_out(child, named) for child in element])
    return result


def lines(element, depth):
    tag = element.tag.removeprefix(SVG)
    attributes = "".join(f' {key}="{value}"' for key, value in element.attrib.items())
    blanks = " " * depth
    if tag.endswith("Gradient"):
        yield f"{blanks}<{tag}{attributes}>" + "".join(
            line.strip() for stop in element for line in lines(stop, 0)
        ) + f"</{tag}>"
    elif tag == "g":
        if len(element) and not element.attrib:
            for child in element:
                yield from lines(child, depth)
        elif len(element):
            yield f"{blanks}<g{attributes}>"
            for child in element:
                yield from lines(child, depth + 1)
            yield f"{blanks}</g>"
    else:
        yield f"{blanks}<{tag}{attributes}/>"


# The drawings of whole screens keep their names to themselves: a sprite that is cut from one of them says so.
DRAWINGS.update((path.stem, Drawing(path)) for path in sorted((HERE / "sources" / "scenes").glob("*.svg")))
SPRITES = {}


def document(size, elements, margin=0, corner=(0, 0), drawing=None, scale=1):
    """Returns an SVG file that shows `size` units from `corner`, and `margin` beyond them on each side.

    Its width and height are `scale` times as large: that many pixels a unit when it is rasterised.
    """
    named = {**NAMED, **(DRAWINGS[drawing].named if drawing else {})}
    if isinstance(elements, str):
        elements = parse(elements)
    named.update((element.get("id"), element) for element in elements if element.tag.endswith("Gradient"))
    left, top, right, bottom = (margin,) * 4 if isinstance(margin, (int, float)) else margin
    width, height = size[0] + left + right, size[1] + top + bottom
    box = " ".join(number(value) for value in (corner[0] - left, corner[1] - top, width, height))

    body = [
        line
        for element in elements
        if not element.tag.endswith("Gradient")
        for line in lines(written_out(element, named), 1)
    ]
    used = dict.fromkeys(re.findall(r"url\(#([^)]+)\)", "\n".join(body)))
    gradients = [line for used_name in used for line in lines(gradient(used_name, named), 1)]
    extent = f'width="{number(width * scale)}" height="{number(height * scale)}" viewBox="{box}"'
    return "\n".join([f'<svg xmlns="http://www.w3.org/2000/svg" {extent}>', *gradients, *body, "</svg>", ""])


def save(name, size, elements, margin=0, corner=(0, 0), border=None, drawing=None, names=None):
    """Writes a piece of art: `size` units from `corner`, and `margin` beyond them on each side.

    It becomes a sprite of its own name, or of the `names` given. With `border` it is stretched as
    nine parts, whose corners reach so far into the size: one number, or left, top, right, bottom.
    """
    for sprite in names or [name]:
        SPRITES[sprite] = {
            "art": None if sprite == name else name + ".svg",
            "size": size,
            "margin": margin or None,
            "border": border,
        }
    path = ART / (name + ".svg")
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(document(size, elements, margin, corner, drawing))


def list_sprites():
    """Writes sprites.xml in each folder of art, with the size and the frame of each of its sprites."""

    def words(value):
        return (
            " ".join(map(number, value))
            if isinstance(value, (tuple, list))
            else value
            if isinstance(value, str)
            else number(value)
        )

    lists = {}
    for name, sprite in sorted(SPRITES.items()):
        attributes = "".join(f' {key}="{words(value)}"' for key, value in sprite.items() if value is not None)
        lists.setdefault(name.split("/")[0], []).append(f'  <sprite name="{name}"{attributes}/>\n')
    for folder, sprites in lists.items():
        text = "".join(["<!-- Written by tools/art/make.py: don't change it by hand. -->\n<sprites>\n", *sprites, "</sprites>\n"])
        (ART / folder / "sprites.xml").write_text(text)
