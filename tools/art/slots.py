"""The slot machines: their pay lines, and the symbols of each machine's download."""
import json
import re
import xml.etree.ElementTree as xml

from shapes import *
from svg import ART, HERE, document, save

GRADIENT = re.compile(r"<(linear|radial)Gradient.*?</\1Gradient>", re.DOTALL)
COLOURS = ("#B53A2C", "#2F7389", "#E8A032", "#74A34B", "#8B5C88")
GAMES = {1: "ThreeReels", 7: "FiveReels"}
SIZES = {1: 236, 7: 180}  # of a symbol
SYMBOLS = {
    "Cl": ("suit/club", "#E4EFE2"),
    "Di": ("suit/diamond", "#F8E6CF"),
    "He": ("suit/heart", "#F7DFDB"),
    "Sp": ("suit/spade", "#DFE4EA"),
    "Cu": ("thing/cup", "#DCE9EC"),
    "La": ("thing/lantern", "#D9CFE0"),
    "Cr": ("goods/crown", "#EADCF0"),
    "Ch": ("thing/chest", "#CFE3D6"),
    "St": ("icon/star", "#2F5F6E"),
    "Gi": ("thing/gift", "#E3D9BC"),
}
# The centres of the rows and the distance of the reels, in the window of each machine.
WINDOWS = {1: ((810, 560), 270, (-135, 0, 135)), 7: ((1020, 594), 204, (-198, 0, 198))}


def machines():
    return json.loads((HERE.parents[1] / "server/data/slots.json").read_text())["machines"]


def pay_line(machine, rows, colour):
    """A frame around each symbol of the line, and the way between them, which covers no symbol."""
    size, pitch, heights = WINDOWS[machine]
    middle = (len(rows) - 1) / 2
    half = SIZES[machine] / 2
    centres = [((reel - middle) * pitch, heights[int(row)]) for reel, row in enumerate(rows)]
    ways = ""
    for (x, y), (next_x, next_y) in zip(centres, centres[1:]):
        between = (x + next_x) / 2
        ways += f"M{number(x + half)} {number(y)}H{number(between)}V{number(next_y)}H{number(next_x - half)}"

    def outline(colour, width):
        frames = (
            rect(x - half, y - half, 2 * half, 2 * half, 28, stroke=colour, stroke_width=width) for x, y in centres
        )
        return stroke(ways, colour, width) + "".join(frames)

    return outline("#3A2313", 15) + outline(colour, 10), size


def symbol(name, ground, size):
    """An existing piece of art on a tile of its own colour."""
    text = (ART / f"{name}.svg").read_text()
    left, top, width, height = map(float, xml.fromstring(text).get("viewBox").split())
    body = text[text.index(">") + 1 : text.rindex("</svg>")]
    scale = 0.72 * size / max(width, height)
    half = size / 2
    tile = rect(-half + 3, -half + 3, size - 6, size - 6, 26, ground, stroke="#B37E30", stroke_width=3)
    light = rect(-half + 8, -half + 8, size - 16, size - 16, 22, stroke="#FFFFFF", stroke_width=2, stroke_opacity=0.4)
    art = place(GRADIENT.sub("", body), -(left + width / 2) * scale, -(top + height / 2) * scale, scale)
    gradients = "".join(match[0] for match in GRADIENT.finditer(body))
    return document((size, size), gradients + tile + light + art, corner=(-half, -half), scale=2)


def draw():
    for machine in machines():
        name = GAMES[machine["id"]].removesuffix("Reels").lower()
        for index, rows in enumerate(machine["lines"]):
            line, size = pay_line(machine["id"], rows, COLOURS[index % len(COLOURS)])
            save(f"slots/{name}-{index + 1}", size, line, corner=(-size[0] / 2, -size[1] / 2))


def content_files():
    return {
        f"Slots/2_{game}_{machine}_1.bundle/{code}.svg": symbol(*art, SIZES[machine])
        for machine, game in GAMES.items()
        for code, art in SYMBOLS.items()
    }
