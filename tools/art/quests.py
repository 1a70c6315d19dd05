"""The quests: the postwoman and her round past five farms, the stamps of the prizes, and her bags."""
import copy
import re
import xml.etree.ElementTree as xml

from shapes import *
from svg import ART, DRAWINGS, SVG, document, parse, save

SOURCE = DRAWINGS["quests"]
FARM_SCALE = 1.04
PANE, LIT = "#4B5A6E", "#F8CB74"
STAMPS = ("#466644", "#B3502F", "#2F7389", "#4E5A86", "#75518F")
LEATHER = (("#A8703C", "#7A4B24"), ("#B5473A", "#7E2B22"), ("#6C4A86", "#452C5C"))


def perforated(width, height, teeth=8.0):
    """The outline of a stamp round the origin, with holes along its edges."""
    across, down = round(width / (2 * teeth)), round(height / (2 * teeth))
    wide, high = width / across, height / down
    hole = teeth / 2

    def side(count, length, dx, dy):
        gap = (length - teeth) / 2
        bite = f"a{hole} {hole} 0 0 0 {number(dx * teeth)} {number(dy * teeth)}"
        return f"l{number(dx * gap)} {number(dy * gap)}{bite}l{number(dx * gap)} {number(dy * gap)}" * count

    return f"M{-width / 2} {-height / 2}" + side(across, wide, 1, 0) + side(down, high, 0, 1) + side(across, wide, -1, 0) + side(down, high, 0, -1) + "Z"


def stamp(colour):
    picture = linear("picture", -67, 67, (0, colour, 0.82), (1, colour, 1))
    glow = radial("glow", 0, -14, 84, (0, "#FFDC92", 0.34), (1, "#FFDC92", 0))
    return (
        picture
        + glow
        + rect(-95, -72, 196, 158, 4, NIGHT, opacity=0.3)
        + path(perforated(196, 158), "#FFF9EC")
        + rect(-86, -67, 172, 134, 3, "#FFF9EC")
        + rect(-86, -67, 172, 134, 3, "url(#picture)")
        + rect(-86, -67, 172, 134, 3, "url(#glow)")
    )


def bag(leather, dark, letters):
    """A satchel, seen from the front."""
    mail = "".join(
        place(rect(-17, -26, 34, 40, 2, "#FFF9EC", stroke="#CDAE74", stroke_width=1.6) + circle(0, -10, 4.4, "#A8503A"), x, -34, 1, turn)
        for x, turn in ((-18, -12), (20, 10), (1, 2))[:letters]
    )
    return (
        linear("leather", -40, 44, (0, leather, 1), (1, dark, 1))
        + stroke("M-44-14C-46-76 46-76 44-14", dark, 7)
        + mail
        + path("M-50-26H50L46 38Q45 46 36 46H-36Q-45 46-46 38Z", "url(#leather)")
        + path("M-53-30H53Q54 12 30 16H-30Q-54 12-53-30Z", leather, stroke="#FFF3DA", stroke_width=1.6, stroke_opacity=0.4)
        + stroke("M-30-28V26M30-28V26", dark, 7)
        + "".join(rect(x - 7, 18, 14, 13, 3, "#DFAF55", stroke="#7A4F16", stroke_width=1.4) for x in (-30, 30))
    )


def postwoman(with_wheels):
    """She rides to the right. Her bicycle stands on the origin, and its wheels can be turned by themselves."""
    group = SOURCE.cut("postwoman")
    if not with_wheels:
        for wheel in [child for child in group if (child.get("id") or "").startswith("quest-wheel")]:
            group.remove(wheel)
    return [group]


def draw():
    save("quests/postwoman", (210, 240), postwoman(False), corner=(-104, -234), margin=2, drawing="quests")
    save("quests/wheel", (76, 76), [SOURCE.cut("quest-wheel")], corner=(-38, -38), drawing="quests")
    for number_, colour in enumerate(STAMPS, 1):
        save(f"quests/stamp-{number_}", (196, 158), stamp(colour), corner=(-98, -79), margin=(2, 2, 6, 10))
    ring = "".join(
        rect(-98 - reach, -79 - reach, 196 + 2 * reach, 158 + 2 * reach, reach + 2, stroke=LIGHT, stroke_width=3, stroke_opacity=round(0.62 * (1 - reach / 25) ** 1.6, 3))
        for reach in range(1, 25, 2)
    )
    save("quests/stamp-light", (196, 158), ring, corner=(-98, -79), margin=27)
    save("quests/stamp-edge", (196, 158), rect(-88, -69, 176, 138, 5, stroke="#F3D592", stroke_width=5), corner=(-98, -79))
    save(
        "quests/percent",
        (70, 38),
        shadow(0, 0, 70, 38, 19, reach=8, drop=4, strength=0.16) + rect(0, 0, 70, 38, 19, span("paper", 0, 38)) + rim(0, 0, 70, 38, 19, 2.6),
        margin=(9, 6, 9, 14),
    )
    save("quests/letter", (108, 66), [SOURCE.cut("quest-momentum-sign")], corner=(-66, -34), margin=2, drawing="quests")
    # These cover a stamp that the player has not reached, or whose prize has been paid.
    save("quests/stamp-dull", (196, 158), path(perforated(196, 158), "#2B2F3A", fill_opacity=0.46), corner=(-98, -79))
    postmark = '<g transform="translate(66 -40)">' + "".join(xml_of(child) for child in SOURCE.cut("quest-awarded")) + "</g>"
    save("quests/stamp-awarded", (196, 158), path(perforated(196, 158), "#3A4A38", fill_opacity=0.34) + postmark,
         corner=(-98, -79), margin=(2, 14, 20, 2), drawing="quests")
    for rank, (leather, dark) in enumerate(LEATHER):
        save(f"quests/bag-{rank}", (112, 130), bag(leather, dark, rank + 1), corner=(-56, -80), margin=3)


def xml_of(element):
    return re.sub(r' xmlns(:\w+)?="[^"]*"|ns0:', "", xml.tostring(element, encoding="unicode"))


# --- the scenes, which are downloads


def is_glow(element):
    return element.tag == SVG + "g" and len(element) == 1 and "light-1" in (element[0].get("fill") or "")


def is_smoke(element):
    return element.tag == SVG + "g" and len(element) == 1 and element[0].get("d", "").startswith("M-4 0C-14-18")


def is_lit(element):
    """A pane whose gradient is that of lamplight."""
    fill = re.fullmatch(r"url\(#(.+)\)", element.get("fill") or "")
    return bool(fill) and any(stop.get("stop-color") == "#FFEDB4" for stop in SOURCE.named[fill[1]])


def darken(group):
    """Puts the lights out, and the fires too."""
    for parent in list(group.iter()):
        for child in list(parent):
            if is_smoke(child) or is_glow(child):
                parent.remove(child)
            elif is_lit(child):
                child.set("fill", PANE)


def panes(group, origin=(0.0, 0.0)):
    """The panes below a darkened farm, each with the bars of its window, at their places."""
    x, y = origin
    moved = re.match(r"translate\(([-\d.]+) ([-\d.]+)\)$", group.get("transform") or "")
    if moved:
        x, y = x + float(moved[1]), y + float(moved[2])
    children = list(group)
    for index, child in enumerate(children):
        if child.tag == SVG + "g":
            yield from panes(child, (x, y))
        elif child.get("fill") == PANE:
            yield x, y, child, children[index + 1]
        elif child.get("width") == "15" and float(child.get("height", 0)) >= 20:
            yield x + float(child.get("x")) + 7, y + float(child.get("y")) - 4, None, None


def evening(farm):
    """The lamps and the smoke of one farm, which are shown when the post has come."""
    group = SOURCE.cut(f"quest-farm-{farm}")
    darken(group)
    glows, windows = "", ""
    for x, y, pane, bars in panes(group):
        if pane is None:
            glows += place(path("M-4 0C-14-18 8-26 0-44-8-62 16-76 38-80 22-68 12-60 16-44 20-28 8-18 6 0Z", "#FFF3DA", fill_opacity=0.4), x, y, 0.62)
            continue
        lit = copy.deepcopy(pane)
        lit.set("fill", LIT)
        left, top, width, height = (float(pane.get(key)) for key in ("x", "y", "width", "height"))
        glows += place(circle(0, 0, 100, "url(#lamp)"), x + left + width / 2, y + top + height / 2, 0.28)
        windows += place(xml_of(lit) + xml_of(bars), x, y)
    lamp = radial("lamp", 0, 0, 100, (0, "#FFDC92", 0.6), (1, "#FFDC92", 0))
    return document((240, 230), lamp + place(glows + windows, 0, 0, FARM_SCALE), corner=(-120, -200), scale=1.5)


def land(is_morning):
    group = SOURCE.cut("quest-scene")
    for farm in group:
        if (farm.get("id") or "").startswith("quest-farm"):
            darken(farm)
    sky = ""
    if is_morning:
        sky = linear("morning", 14, 300, (0, "#6FAFC4", 1), (0.6, "#C9E2DC", 1), (1, "#FBE9BE", 1))
        for child in [child for child in group if child.get("id") == "quest-dusk"]:
            group.remove(child)
        heaven = next(child for child in group if child.get("id") == "quest-sky")
        heaven[0].set("fill", "url(#morning)")
        for star_ in list(heaven)[3:8]:
            heaven.remove(star_)
    boxes = [place("".join(xml_of(part) for part in SOURCE.cut("quest-letter-box-3")), 254 + 262 * step, 506) for step in range(5)]
    scene = [*parse(sky), group, *parse("".join(boxes))]
    return document((1372, 782), scene, corner=(14, 14), drawing="quests")


def cloth(colours):
    """A table's cloth with the contour lines that all of them have."""
    inner, middle, outer = colours
    lines = re.search(r' d="([^"]+)"', (ART / "table/cloth.svg").read_text())[1]
    return document(
        (1872, 1032),
        radial("cloth", 960, 430, 1100, (0, inner, 1), (0.45, middle, 1), (1, outer, 1))
        + rect(24, 24, 1872, 1032, 0, "url(#cloth)")
        + path(lines, stroke="#FFF9EC", stroke_width=1.7, stroke_opacity=0.13),
        corner=(24, 24),
    )


def content_files():
    bundles = {}
    for name, is_morning in (("evening", False), ("morning", True)):
        bundles[f"Quests/{name}.bundle/scene.svg"] = land(is_morning)
        for farm in range(1, 6):
            bundles[f"Quests/{name}.bundle/farm-{farm}.svg"] = evening(farm)
    letter = document((108, 66), [SOURCE.cut("quest-momentum-sign")], corner=(-66, -34), drawing="quests", scale=2)
    rider = document((240, 240), postwoman(True), corner=(-120, -234), drawing="quests")
    return {
        **bundles,
        "Quests/evening-icons.bundle/1-lobby.svg": letter,
        "Quests/evening-icons.bundle/2-table.svg": rider,
        "Quests/evening-cloth.jpg.svg": cloth(("#4E5A86", "#333C63", "#191E38")),
        "Quests/morning-cloth.jpg.svg": cloth(("#4C8A86", "#2C6266", "#123338")),
    }
