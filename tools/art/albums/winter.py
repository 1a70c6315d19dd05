"""The cards of the winter album: sets of its own for what sleeps in the snow, and a winter behind all others."""
import math

import backdrops as at
import sets
from backdrops import fir, hill, house, sky, sparks, sun
from paper import EDGE, box, crease, dots, figure, flat, join, limb, moved, oval, over, polar, ring, solid, transformed
from shapes import path, star, stroke

ICE, FROST, ROWAN, TARN, MOSS, HEATHER, BRASS, WALNUT = (
    "#BFE3F2", "#7FB8D0", "#B53A2C", "#2F7389", "#5E7F3C", "#8B5C88", "#DFAF55", "#4A2E1C",
)


# --- backdrops


def frosty_morning():
    return (
        sky("#A7C4DE", "#F3D9D6", "#FBEBD3")
        + sun(-44, -34, 17, "#FFF3D2")
        + hill("#B9CBDD", 0, -24, 8, -6)
        + hill("#DDE8EE", 34, 22, 40)
        + fir(-72, 40, 1.1, "#6F97A4")
        + fir(78, 48, 0.9, "#7FA5B0")
        + hill(EDGE, 76, 88, 72)
    )


def frozen_tarn():
    return (
        sky("#7FAFC6", "#CFE3EA", "#EDF3F0")
        + hill("#A9C2CF", -12, -36, -8, -26)
        + hill("#E3EDF0", 8, -2, 12)
        + path(box(-96, 14, 192, 102), "#A6D0DE")
        + stroke("M-84 36L-40 30L-18 44M10 28L52 40L88 32M-70 72L-20 66M16 80L60 70L92 82M-40 100L10 94", "#EAF6F8", 2)
    )


def snowy_night():
    return (
        sky("#101A3A", "#2B3D6B", "#5C6E98")
        + sparks(9, 26, "#FFF3CF", 1.4, -112, -20)
        + sun(52, -74, 13, "#F6EFD6")
        + hill("#6F83AC", 6, -14, 10, -4)
        + house(-50, 34, 1.2, "#1E2645")
        + fir(40, 34, 1.1, "#33456F")
        + hill("#B9C8E0", 36, 28, 42)
        + hill("#DCE5F2", 84, 74, 90)
    )


def snowy_dusk():
    return (
        sky("#5A5C93", "#C58FA5", "#F4C99C")
        + hill("#8582AE", -2, -30, 4, -16)
        + hill("#C9C3DB", 32, 20, 36)
        + fir(-66, 30, 1, "#5B5F88")
        + hill("#EDE8F2", 80, 70, 86)
        + sparks(4, 22, EDGE, 1.7, -110, 40, 0.9)
    )


OUTDOORS = (frosty_morning, snowy_dusk, at.snow, frozen_tarn, snowy_night)
INDOORS = {
    "kitchen": lambda: at.kitchen("#9DB9B0"),
    "workshop": lambda: at.workshop("#8C8478"),
    "hall": lambda: at.hall("#2F5D6E"),
    "heaven": lambda: at.heaven("#0B1E33", "#2F6F74", 7),
}


ROOMS = {10: "kitchen", 11: "workshop", 15: "hall", 16: "heaven"}  # of the sets whose things stay inside, or in the sky


# --- figures


def crystal(length, branches, tip=0, heart=0):
    """An arm has branches at distances from the middle, and a tip of some size."""
    arm = [limb(f"M0 0V{-length}", ICE, 4.4)]
    arm += [limb(f"M{-size * 0.7:.1f} {-(far + size * 0.7):.1f}L0 {-far}L{size * 0.7:.1f} {-(far + size * 0.7):.1f}", ICE, 3.4) for far, size in branches]
    if tip:
        arm.append(over(f"M0 {-length - tip}L{tip * 0.7} {-length}L0 {-length + tip}L{-tip * 0.7} {-length}Z", FROST))
    middle = "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in (polar(heart, step * 60 + 30) for step in range(6))) + "Z"
    return lambda: figure(moved(join(ring(join(*arm), 6), *([over(middle, FROST)] if heart else [])), 0, -8))


def rows(colour, *heights, size=6):
    return [flat(box(-31, y, 64, size), colour) for y in heights]


def zigzag(colour, y):
    line = f"M-30 {y}" + "".join(f"L{-30 + step * 8} {y + (7 if step % 2 else 0)}" for step in range(1, 9))
    return [crease(line, colour, 3.4)]


def stamped(shape, colour, *spots):
    return [flat(shape(x, y), colour) for x, y in spots]


def heart(x, y):
    return f"M{x} {y + 9}C{x - 15} {y - 2} {x - 8} {y - 12} {x} {y - 4}C{x + 8} {y - 12} {x + 15} {y - 2} {x} {y + 9}Z"


def tree(x, y):
    return f"M{x} {y - 13}L{x + 8} {y - 1}H{x + 4}L{x + 11} {y + 10}H{x - 11}L{x - 4} {y - 1}H{x - 8}Z"


def flake(x, y):
    return "M" + "L".join(f"{x + a:.1f} {y + b:.1f}" for a, b in (polar(10 if step % 2 else 3, step * 30) for step in range(12))) + "Z"


def mittens(colour, cuff, *pattern):
    """A pair on a string."""
    one = join(
        solid("M30 12C42-8 60-12 64 2C67 16 48 30 30 38Z", colour),
        solid("M-32 44V-16C-32-48-18-64 2-64C22-64 34-48 34-16V44Z", colour),
        *pattern,
        over(box(-37, 42, 76, 24, 9), cuff),
    )
    pair = join(
        limb("M-40 52C-30 96 40 96 44 44", cuff, 3),
        moved(one, -34, 6, 0.74, -12, mirror=True),
        moved(one, 36, -8, 0.74, 12),
    )
    return lambda: figure(pair)


def bauble(colour, *pattern):
    """A glass ball on a twig of fir."""
    needles = "".join(f"M{x} {-92 + abs(x) * 0.1:.0f}l-7 16M{x} {-92 + abs(x) * 0.1:.0f}l5 17" for x in range(-84, 88, 7))
    return lambda: figure(
        limb("M-92-84Q0-100 92-82", WALNUT, 4),
        ("", stroke(needles, "#4D7A55", 4)),
        limb("M0-88V-44", BRASS, 1.8),
        solid(oval(0, 18, 52), colour),
        *pattern,
        over(box(-11, -46, 22, 15, 4), BRASS),
        flat("M-36 6C-32-12-22-22-10-26C-20-14-26-2-27 10Z", EDGE, fill_opacity=0.5),
    )


def belt(colour, y, height):
    """A band around the ball."""
    top, bottom = (math.sqrt(52**2 - (edge - 18) ** 2) for edge in (y, y + height))
    return flat(f"M{-top:.1f} {y}Q0 {y + 9} {top:.1f} {y}L{bottom:.1f} {y + height}Q0 {y + height + 9} {-bottom:.1f} {y + height}Z", colour)


CELL = 29


def patch(first, second, third, *lines):
    """A quilt's block of four by four. A letter chooses the cloth, and a slash cuts a square into two triangles."""
    body = [solid(box(-66, -74, 132, 132, 4), EDGE)]
    for row, line in enumerate(lines):
        for column, letter in enumerate(line):
            x, y, s = column * CELL - 58, row * CELL - 66, CELL
            corners = {
                "/": (f"M{x} {y}h{s}L{x} {y + s}Z", f"M{x + s} {y}V{y + s}H{x}Z"),
                "\\": (f"M{x} {y}h{s}V{y + s}Z", f"M{x} {y}V{y + s}H{x + s}Z"),
                "z": (f"M{x + s} {y}V{y + s}H{x}Z", f"M{x} {y}h{s}L{x} {y + s}Z"),
                "n": (f"M{x} {y}V{y + s}H{x + s}Z", f"M{x} {y}h{s}V{y + s}Z"),
            }.get(letter)
            if corners:
                body += [flat(corners[0], first), flat(corners[1], second)]
            else:
                body.append(flat(box(x, y, s, s), {"a": first, "b": second, "c": third}[letter]))
    seams = "".join(f"M{-58 + step * CELL}-66v116M-58 {-66 + step * CELL}h116" for step in range(1, 4))
    body.append(("", stroke(seams, EDGE, 1).replace("/>", ' stroke-dasharray="4 4"/>')))
    return lambda: figure(*(moved(part, 0, 2, 1, -4) for part in body))


def lantern(colour, light, body, *extra):
    """It hangs from a hook, and its light falls on the snow."""
    return lambda: path(oval(0, 6, 84), light, fill_opacity=0.22) + path(oval(0, 6, 58), light, fill_opacity=0.3) + figure(
        limb("M0-112V-66", WALNUT, 3),
        limb("M-16-50C-16-76 16-76 16-50", colour, 4),
        solid(body, colour),
        over(oval(0, 8, 17, 26), light),
        flat("M0-12C9 2 9 16 0 22C-9 16-9 2 0-12Z", "#F28A3A"),
        *extra,
        over(box(-30, 44, 60, 12, 4), colour),
        over("M-26-34H26L12-52H-12Z", colour),
    )


BARREL, HOUSE, ROUND, SLIM, WIDE = (
    "M-24-34H24C34-8 34 20 24 46H-24C-34 20-34-8-24-34Z", box(-27, -34, 54, 80, 3), oval(0, 6, 42),
    box(-20, -34, 40, 80, 6), "M-18-34H18L36 46H-36Z",
)

NIGHT = snowy_night
SETS = {
    1: ("Snow Crystals", (
        ("Needle", NIGHT, crystal(62, ())),
        ("Plate", snowy_dusk, crystal(34, (), 0, 40)),
        ("Star", NIGHT, crystal(58, ((34, 16),))),
        ("Spokes", snowy_dusk, crystal(56, (), 12, 20)),
        ("Fern", NIGHT, crystal(66, ((18, 10), (32, 16), (48, 12)))),
        ("Crown", snowy_dusk, crystal(50, ((26, 22),), 9)),
        ("Lace", NIGHT, crystal(60, ((14, 12), (28, 12), (42, 12)), 7, 10)),
        ("Arrow", snowy_dusk, crystal(64, ((46, 20), (36, 14)), 0, 14)),
        ("Rosette", NIGHT, crystal(52, ((20, 20), (38, 18)), 10, 16)),
        ("Fell Crystal", snowy_night, crystal(68, ((18, 14), (32, 20), (48, 16)), 10, 18)),
    )),
    5: ("Mittens", (
        ("Plain", at.snow, mittens(TARN, EDGE)),
        ("Stripes", frosty_morning, mittens(ROWAN, EDGE, *rows(EDGE, -34, -12, 10))),
        ("Ladder", frozen_tarn, mittens(MOSS, BRASS, *rows("#8FAE62", -40, -28, -16, -4, 8, 20, size=4))),
        ("Waves", snowy_dusk, mittens(HEATHER, EDGE, *zigzag(EDGE, -30), *zigzag(BRASS, -12), *zigzag(EDGE, 6))),
        ("Dots", frosty_morning, mittens(BRASS, ROWAN, dots(ROWAN, 5, (-16, -36), (14, -36), (0, -18), (-18, 0), (18, 0), (0, 18)))),
        ("Berries", at.snow, mittens("#E9E1D0", MOSS, dots(ROWAN, 6, (-12, -26), (4, -32), (0, -18), (-10, 12), (8, 8), (2, 20)))),
        ("Firs", frosty_morning, mittens(EDGE, MOSS, *stamped(tree, MOSS, (-14, -30), (16, -30), (1, 10)))),
        ("Hearts", snowy_dusk, mittens(EDGE, ROWAN, *stamped(heart, ROWAN, (-14, -30), (16, -30), (1, 4)))),
        ("Flakes", NIGHT, mittens(TARN, EDGE, *stamped(flake, EDGE, (-14, -32), (16, -28), (1, 6)))),
        ("Best Pair", NIGHT, mittens(ROWAN, BRASS, *rows(BRASS, -14, 26, size=4), *stamped(flake, EDGE, (1, -36), (-15, 8), (17, 8)))),
    )),
    6: ("Glass Baubles", (
        ("Red Ball", at.snow, bauble(ROWAN)),
        ("Blue Ball", frosty_morning, bauble(TARN)),
        ("Belted", frozen_tarn, bauble(MOSS, belt(BRASS, 10, 14))),
        ("Ringed", snowy_dusk, bauble(HEATHER, belt(EDGE, -8, 7), belt(BRASS, 10, 10), belt(EDGE, 32, 7))),
        ("Dotted", at.snow, bauble(BRASS, dots(ROWAN, 6, (-30, 22), (-10, 0), (12, 30), (28, 4), (-12, 44), (32, 34)))),
        ("Frosted", NIGHT, bauble(FROST, *stamped(flake, EDGE, (-20, 26), (16, 6), (16, 44)))),
        ("Orchard", frosty_morning, bauble("#E9E1D0", *stamped(tree, MOSS, (-20, 26), (6, 12), (28, 30)))),
        ("Sweetheart", snowy_dusk, bauble(ROWAN, *stamped(heart, EDGE, (-18, 16), (20, 14), (2, 42)))),
        ("Midnight", NIGHT, bauble("#1B2748", ("", star(-18, 10, 9, "#FFF3CF") + star(20, 30, 11, "#FFF3CF") + star(4, 50, 6, "#FFF3CF")))),
        ("Golden Ball", NIGHT, bauble(BRASS, belt("#FBEABB", -6, 8), belt(ROWAN, 12, 14), belt("#FBEABB", 36, 8), ("", star(0, 24, 11, "#FFF3CF")))),
    )),
    7: ("Lanterns", (
        ("Stable Lamp", at.snow, lantern(WALNUT, "#FFDC92", BARREL)),
        ("Tin Lamp", frosty_morning, lantern("#7C8D96", "#FFE9AE", SLIM)),
        ("Green Lamp", frozen_tarn, lantern(MOSS, "#FFE2A0", HOUSE)),
        ("Round Lamp", snowy_dusk, lantern(ROWAN, "#FFDC92", ROUND)),
        ("Porch Lamp", at.snow, lantern(TARN, "#FFE9AE", WIDE)),
        ("Bell Lamp", NIGHT, lantern(BRASS, "#FFF3CF", WIDE, dots(ROWAN, 4, (-24, 30), (24, 30)))),
        ("Paper Lamp", snowy_dusk, lantern(HEATHER, "#FFE9AE", ROUND, *stamped(flake, EDGE, (-28, 6), (28, 6)))),
        ("Carol Lamp", NIGHT, lantern(ROWAN, "#FFE2A0", HOUSE, ("", star(0, -42, 6, "#FFF3CF")))),
        ("Ice Lamp", frozen_tarn, lantern(FROST, "#FFF3CF", BARREL, *stamped(flake, EDGE, (-22, -14), (22, 30)))),
        ("Beacon", NIGHT, lantern(BRASS, "#FFF3CF", BARREL, dots(ROWAN, 4, (-22, -18), (22, -18), (-26, 26), (26, 26)))),
    )),
    8: ("Quilt Patches", (
        ("Chequers", INDOORS["kitchen"], patch(ROWAN, "#F3E3C3", TARN, "abab", "baba", "abab", "baba")),
        ("Nine Patch", INDOORS["workshop"], patch(MOSS, "#F3E3C3", BRASS, "abba", "bccb", "bccb", "abba")),
        ("Steps", INDOORS["kitchen"], patch(TARN, "#F3E3C3", HEATHER, "abbb", "aabb", "aaab", "aaaa")),
        ("Pinwheel", INDOORS["workshop"], patch(ROWAN, "#F3E3C3", BRASS, "\\/\\/", "/\\/\\", "\\/\\/", "/\\/\\")),
        ("Geese", INDOORS["kitchen"], patch(HEATHER, "#F3E3C3", MOSS, "z\\z\\", "z\\z\\", "z\\z\\", "z\\z\\")),
        ("Diamonds", INDOORS["workshop"], patch("#F3E3C3", TARN, BRASS, "/\\/\\", "\\/\\/", "/\\/\\", "\\/\\/")),
        ("Log Cabin", INDOORS["kitchen"], patch(WALNUT, BRASS, ROWAN, "aaaa", "bcca", "bcca", "bbba")),
        ("Mill Sails", INDOORS["workshop"], patch(MOSS, "#F3E3C3", ROWAN, "bz\\b", "\\ccz", "zcc\\", "b\\zb")),
        ("Winter Star", INDOORS["kitchen"], patch(BRASS, "#1B2748", BRASS, "bznb", "zccn", "\\cc/", "b\\/b")),
        ("The Fell", INDOORS["workshop"], patch(HEATHER, "#8CC4DC", MOSS, "bbbb", "b/\\b", "/aa\\", "cccc")),
    )),
}


# Writing, notes and pictures from the sky can't be mirrored.
ONE_WAY = {"The Teacher", "The Plough", "The Swan", "Song Book", "Inn Clock"}


def cards():
    """For each set from 1 its cards, like sets.SETS."""
    for number, (name, summer) in enumerate(sets.SETS, 1):
        if number in SETS:
            yield SETS[number]
            continue
        seen = (lambda card, subject: lambda: transformed(subject(), mirror=card not in ONE_WAY))
        yield name, tuple(
            (card, INDOORS[ROOMS[number]] if number in ROOMS else OUTDOORS[(number + index) % len(OUTDOORS)], seen(card, subject))
            for index, (card, _, subject) in enumerate(summer)
        )
