"""The deck: faces, jokers, backs, and what is laid over a card.

The court figures are cut paper: a few flat shapes in the light and dark of their suit, thin cream
cuts between them, brass for crowns and things. Each suit has its own bearing. Spades and diamonds
look to the left and shoulder what they carry; hearts and clubs turn to it.
"""
from math import cos, hypot, radians, sin

from shapes import *
from svg import COLOURS, DRAWINGS, LINK, NAMED, save

COLOURS["tarnback"] = [(0, "#23586A", None), (0.5, "#1B4A5A", None), (1, "#23586A", None)]

SIZE = (152, 217)
STOCK_MARGIN = (8, 0, 8, 28)
CREAM = "#FFF9EC"
EDGE = "#7A4F16"
STEEL = "#DCE2E6"
SUITS = {
    "S": ("spade", "#1A2233", "#0C111D"),
    "H": ("heart", "#B5182E", "#840E20"),
    "D": ("diamond", "#D56E12", "#9C4A08"),
    "C": ("club", "#1C7F62", "#0E5541"),
}
CODES = {code: "10" if code == "0" else code for code in "234567890JQKA"}
PIPS = {suit: NAMED["pip-" + suit.lower()].get("d") for suit in SUITS}

FACE = NAMED["court-Ks"][1].get("d")
BODY = NAMED["court-Ks"][0].get("d")
BUN_HAIR = NAMED["court-Qs"][4].get("d")
LONG_HAIR = NAMED["court-Ks"][2].get("d")
PAGE_HAIR = NAMED["court-Js"][4].get("d")
FULL_BEARD = NAMED["court-Ks"][3].get("d")
COPE = NAMED["court-Ks"][10].get("d")
COLLAR = NAMED["court-Qs"][11].get("d")


def brass(line, top, bottom, width=1.0):
    return path(line, span("brass", top, bottom), stroke=EDGE, stroke_width=width, stroke_linejoin="round")


def cut(line, fill, width=1.5):
    return path(line, fill, stroke=CREAM, stroke_width=width, stroke_linejoin="round")


def stud(suit, x, y, size, fill):
    """The small shape that a suit's cloth and belt are set with."""
    if suit == "S":
        return path(f"M{number(x)} {number(y - size)}l{size} {size}-{size} {size}-{size}-{size}z", fill)
    if suit == "H":
        return circle(x, y, size * 0.8, fill)
    if suit == "D":
        return path(f"M{number(x - size)} {number(y + size)}l{size}-{2 * size} {size} {2 * size}z", fill)
    return rect(x - size * 0.85, y - size * 0.85, size * 1.7, size * 1.7, 1, fill)


def belt(suit):
    body = rect(-66, -5.6, 132, 11.2, 2, "url(#brass-m5_6-5_6)", stroke=EDGE, stroke_width=0.8)
    return place(
        body + "".join(stud(suit, -58 + 11.6 * n, 0, 3.3, SUITS[suit][2]) for n in range(11)),
        76,
        108.5,
        turn=10,
    )


def index(code, suit):
    colour = SUITS[suit][1]
    corner = use("rank-" + CODES[code], 25, 50, 0.375, fill=colour, stroke=colour, stroke_width=2) + use(
        "pip-" + suit.lower(), 25, 71.5, 0.3
    )
    return corner + place(corner, 152, 217, turn=180)


def crown(suit, low=False):
    """A band with the suit's own sign on it; the spades' is all points."""
    if suit == "S":
        points = NAMED["court-Qs" if low else "court-Ks"]
        return "".join(
            brass(part.get("d"), -54, -22)
            if part.tag.endswith("path")
            else circle(
                float(part.get("cx")),
                float(part.get("cy")),
                float(part.get("r")),
                CREAM,
                stroke=EDGE,
                stroke_width=0.9,
            )
            for part in (points[5:10] if low else [points[4], *points[6:10]])
        )
    line = "M-14.6-26.5L-16.8-37C-4-45 17-42.4 28.4-30.5L25.4-21C14.5-31.5-3.5-34.5-14.6-26.5Z"
    signs = ((-13.5, -43, -16), (5, -50, 4), (23.6, -41, 26))
    size = 0.135 if low else 0.165
    body = "".join(
        place(
            path(PIPS[suit], "url(#brass-m51-51)", stroke=EDGE, stroke_width=6),
            x,
            y + (2 if low else 0),
            size,
            turn,
        )
        for x, y, turn in signs
    )
    return (
        body
        + brass(line, -45, -21)
        + "".join(
            circle(x, y, 1.7, SUITS[suit][1]) for x, y in ((-11, -34), (-1, -37.4), (9.6, -36.6), (20, -30.8))
        )
    )


def hand(colour, x=51, y=60):
    """A fist in a brass cuff."""
    return place(
        brass("M-9 13L-3 4 9 8 6 19Z", 4, 19, 0.9)
        + cut("M-7-4C-7-8 6-9 7.4-5 8.6-1 8.4 6 6 8.6 2 11-5 10-7 6.6-8.4 3-8 0-7-4Z", colour, 1.3)
        + path("M-6.6-.6H2M-6.8 3H2", stroke=CREAM, stroke_width=0.9, stroke_linecap="round"),
        x,
        y,
    )


def staff(x=51, top=-30, bottom=76):
    return rect(x - 1.9, top, 3.8, bottom - top, 1.6, span("oak", top, bottom), stroke=EDGE, stroke_width=0.6)


def held(suit, rank):
    """What the figure carries, upright at its left hand."""
    name, light, dark = SUITS[suit]
    if rank + suit == "KS":
        return (
            path("M51-51L55.4-43V44H46.6V-43Z", STEEL, stroke=dark, stroke_width=1.1)
            + path("M51-46V42", stroke=dark, stroke_width=0.9, stroke_opacity=0.5)
            + brass(
                "M39 42C43 45 47 44 51 44 55 44 59 45 63 42L64 46.6C59 50 55 49 51 49 47 49 43 50 38 46.6Z",
                42,
                50,
            )
        )
    if rank + suit == "QS":
        return staff(top=-22) + star(51, -34, 15, "url(#brass-m49-m19)", 0.2, stroke=EDGE, stroke_width=0.9)
    if rank + suit == "JS":
        return (
            staff(top=-40)
            + path("M51-56L54.4-40H47.6Z", STEEL, stroke=dark, stroke_width=1)
            + path(
                "M53-37C60-39 65-44 67-47 69-36 69-24 66-14 63-19 58-22 53-22.6Z",
                STEEL,
                stroke=dark,
                stroke_width=1,
            )
            + path("M49-34L40-38 42-29.6 40-21 49-25Z", STEEL, stroke=dark, stroke_width=1)
        )
    if rank + suit == "KH":
        return (
            staff(top=-22)
            + place(path(PIPS["H"], "url(#brass-m51-51)", stroke=EDGE, stroke_width=4), 51, -32, 0.25)
            + brass("M45-20H57L55-14H47Z", -20, -14)
        )
    if rank + suit == "QH":
        leaf = "M0 0C6-8 14-9 19-6 15 1 8 4 0 0Z"
        return (
            path("M51 62C50 40 53 20 51-8", stroke=dark, stroke_width=2.6, stroke_linecap="round")
            + place(path(leaf, dark), 51.6, 26, 0.9)
            + place(path(leaf, dark), 51.6, 36, 0.85, mirror=True)
            + circle(51, -17, 13.5, light, stroke=CREAM, stroke_width=1.3)
            + path(
                "M51-17C54-20 57-16 54-13 49-9.4 43-14 45-20 48-27 59-26 61-18M41-22C44-29 52-30 57-28M42-12C45-6 53-5 59-9",
                stroke=CREAM,
                stroke_width=1.3,
                stroke_linecap="round",
            )
        )
    if rank + suit == "JH":
        return rect(49.6, -36, 2.8, 110, 1, "url(#oak-m36-74)", stroke=EDGE, stroke_width=0.5) + place(
            path(PIPS["H"], light, stroke=CREAM, stroke_width=5), 51, -36, 0.19, turn=180
        )
    if rank + suit == "KD":
        return (
            staff(top=-46)
            + path(
                "M53-42C60-45 66-44 70-50 74-38 74-24 70-13 66-19 60-20 53-21Z",
                "url(#brass-m50-m13)",
                stroke=EDGE,
                stroke_width=1,
            )
            + path("M67-44C69.6-36 69.6-27 67-19", stroke=CREAM, stroke_width=1.2)
            + brass("M46-40H53V-24H46Z", -40, -24)
        )
    if rank + suit == "QD":
        ribs = "".join(f"M51 40L{x} {y}" for x, y in ((34, 2), (42, -6), (51, -9), (60, -6), (68, 2)))
        return place(
            path(
                "M51 44L27 8C33-9 43-15 51-15 59-15 69-9 75 8Z",
                "url(#brass-m15-44)",
                stroke=EDGE,
                stroke_width=1,
            )
            + path(ribs, stroke=EDGE, stroke_width=0.9)
            + path("M30.4 12C37-1 44-5 51-5 58-5 65-1 71.6 12", stroke=light, stroke_width=3),
            9,
            8,
            0.86,
        )
    if rank + suit == "JD":
        return (
            staff(top=-44)
            + path("M51-42C58-46 64-43 64-34", stroke=EDGE, stroke_width=2.4, stroke_linecap="round")
            + path("M58-28L64-35 70-28V-10H58Z", "#FFD98C", stroke=EDGE, stroke_width=1)
            + brass("M56.6-27L64-35.4 71.4-27Z", -36, -27)
            + brass("M57-10H71V-6H57Z", -10, -6)
            + path("M64-24C67-20 66.6-14 64-13 61.4-14 61-20 64-24Z", light)
        )
    if rank + suit == "KC":
        return path(
            "M51 74V-26C51-46 69-48 70-34 70.6-26 62-23 60-29",
            stroke=EDGE,
            stroke_width=6.4,
            stroke_linecap="round",
        ) + path(
            "M51 74V-26C51-46 69-48 70-34 70.6-26 62-23 60-29",
            stroke="#DFAF55",
            stroke_width=4.2,
            stroke_linecap="round",
        )
    if rank + suit == "QC":
        leaves = "".join(
            circle(x, y, 8, light, stroke=CREAM, stroke_width=1.2)
            for x, y in ((43.5, -13), (58.5, -13), (51, -25))
        )
        return (
            path("M51 62C53 40 49 20 51-8", stroke=light, stroke_width=2.8, stroke_linecap="round")
            + circle(60.5, 22, 5, light)
            + circle(66, 16, 5, light)
            + circle(68, 24, 5, light)
            + path("M51.6 34C54 30 57 27 61 24", stroke=light, stroke_width=2)
            + leaves
        )
    return (
        cut("M34 55L49 41 60 47 58 66Z", light, 1.3)
        + path(
            "M34.4 12C38 24 50 26 57 20 62 15.6 63 8 61-1L77-4C80 12 77 26 66 33 52 41 36 33 31.6 14.6Z",
            "url(#brass-m4-38)",
            stroke=EDGE,
            stroke_width=1,
        )
        + path("M38 25.4L42.6 20.4M72 27.6L61.6 15.4M60.8 1.6L77.6-1", stroke=light, stroke_width=2.6)
    )


def king(suit, light, dark):
    hair = {
        "S": LONG_HAIR,
        "H": PAGE_HAIR,
        "D": "M-13.6-24.6C-9-34 5-38 16-32 27-26.5 31-14 30-2 36 4 35 12 30 15 34 21 29 29 22 28 16 30 10 26 11 20 "
        "7 16 6.4 8 5.6 3 4.6-4 0-10-5.5-14.5-9-17.5-12-20.5-13.6-24.6Z",
        "C": LONG_HAIR,
    }[suit]
    beard = {
        "S": cut(FULL_BEARD, dark),
        "H": cut(
            "M3 0C1 8-3 11.6-9 12.8-13 13.4-17 12.8-21.6 11-23.6 12-25.4 13.6-26 15.4-23.4 16-22.2 17.4-22.2 19.4-22.6 "
            "24-22 29-17 32.4-9 36.6 3 32 8 23 11 17 10.4 9 9 3Z",
            dark,
        ),
        "D": cut(
            "M-26.6 16.6C-23 11.6-16 10.4-10 12.6-5 14.4 0 12.6 3.4 8.4 4 15-1 20-8 19.6-15 19-20 15.6-26.6 16.6Z",
            dark,
        )
        + cut("M-21.4 22C-18 23.6-14.6 23-12 21-10.4 26-12 32-17.6 36-21 32-22.4 27-21.4 22Z", dark, 1.2),
        "C": cut(
            "M5.5 2C3 9-2 13-9 13.8-13 14.2-17 13.4-21.4 11.2-23.2 12-25.4 13.6-26.2 15.6-23.4 16.2-22.4 17.4-22.4 "
            "19.2-23 28-25 38-21 49-15.6 45-12 41-10.6 36-9 42-5.4 47 1 51 7 41 12.6 26 12 6Z",
            dark,
        )
        + path(
            "M-13 20C-14 27-13.4 32-10.6 36M-3 17C-3.4 27-2 35 1 41",
            stroke=CREAM,
            stroke_width=1,
            stroke_linecap="round",
        ),
    }[suit]
    robe = brass(COPE, 40, 96, 0.9) + "".join(
        stud(suit, x, y, 3.2, dark)
        for x, y in ((-30, 62), (-26, 74), (-15, 60), (24, 58.6), (30.5, 71), (34.5, 84))
    )
    return "", path(FACE, light) + cut(hair, dark) + beard + crown(suit), robe


def queen(suit, light, dark):
    hair = {
        "S": cut(BUN_HAIR, dark),
        "H": cut(
            "M-13.6-24.6C-9-34 5-38 16-32 27-26.5 30-14 30-3 30 8 37 16 36 28 35 38 41 44 45 49 33 53 20 50 15 40 11 32 "
            "13 24 12.6 15 9 12 6.4 8 5.6 3 4.6-4 0-10-5.5-14.5-9-17.5-12-20.5-13.6-24.6Z",
            dark,
        )
        + path(
            "M20-20C26-8 22 6 25 18 27 28 26 36 31 44M12-4C17 6 17 14 19 24 20 32 20 38 24 45",
            stroke=CREAM,
            stroke_width=1.1,
            stroke_linecap="round",
        ),
        "D": cut(
            "M-13.6-24.6C-9-34 5-38 16-32 27-26 32-12 29 2 27.6 10 25 17 19 21 12 20 7 14 5.6 3 4.6-4 0-10-5.5-14.5-9-17.5"
            "-12-20.5-13.6-24.6Z",
            dark,
        )
        + path(
            "M-4-20C6-18 14-8 15 8M6-27C18-22 23-8 21 10",
            stroke=CREAM,
            stroke_width=1.1,
            stroke_linecap="round",
        ),
        "C": cut(
            "M-13.6-24.6C-9-34 5-38 16-32 26-26.5 29-15 25.5-4 23.5 3 18 10 12.6 15 9 12 6.4 8 5.6 3 4.6-4 0-10-5.5-14.5"
            "-9-17.5-12-20.5-13.6-24.6Z",
            dark,
        )
        + "".join(
            cut(
                f"M{x - 6} {y}C{x - 6} {y - 7} {x + 7} {y - 7} {x + 7} {y + 1} {x + 6} {y + 8} {x - 5} {y + 8} "
                f"{x - 6} {y}Z",
                dark,
                1.2,
            )
            for x, y in ((23, 6), (25, 17), (25, 28), (23, 39), (20, 50))
        ),
    }[suit]
    behind = NAMED["court-Qs"]
    bun = (
        cut("M19-5C19-12 24-16.5 28.5-16.5 33-16.5 38-12 38-5 38 2 33 6.5 28.5 6.5 24 6.5 19 2 19-5Z", dark)
        + path(behind[2].get("d"), stroke=CREAM, stroke_width=1.1)
        if suit == "S"
        else ""
    )
    pearls = "".join(
        circle(x, y, 2.4, CREAM) for x, y in ((-18.5, 53), (-8, 57), (3, 58.4), (14, 57.2), (24.5, 53))
    )
    collar = (
        brass(COLLAR, 37, 64, 0.9)
        + pearls
        + path("M3 65L-10 87M3 65L20 92", stroke=CREAM, stroke_width=1.5)
        + circle(4, 74, 2.2, "#E4B75E")
        + circle(5, 83, 2.2, "#E4B75E")
    )
    return bun, path(FACE, light) + hair + crown(suit, low=True) + circle(4.6, 10.8, 2.7, "#FBEABB"), collar


def jack(suit, light, dark):
    plume = cut(
        "M2-40C10-55 28-61 46-53 40-51.6 39-49.6 43-45.6 36-46.4 34-44.4 37-39.6 28-42.6 14-41.6 4-36.6Z",
        light,
        1.4,
    ) + path("M5-39C15-47.6 28-51.4 42-52", stroke=CREAM, stroke_width=1.1)
    hat = {
        "S": brass(
            "M-21-22.5C-24-35-12-46 6-46.5 24-47 37-38 35.5-24.5 35-19 31-16.5 27-18 15-29-4-31.5-21-22.5Z",
            -47,
            -17,
        )
        + path("M-20.8-26C-4-35 16-32.5 30-20.5", stroke=EDGE, stroke_width=1.3),
        "H": cut(
            "M-17-27C-21-40-6-49 10-48 28-47 42-37 38-24 36-17 29-16 25-19 14-31-3-33-17-27Z", light, 1.4
        )
        + brass("M-16.6-23.4L-17.6-29.6C-3-37 17-34 28.6-20.6L25.6-15C14-27.6-3-30-16.6-23.4Z", -36, -15),
        "D": brass(
            "M-34-18C-24-31-8-33 4-47 9-52 17-51 20-45 25-36 28-27 36-21 30-15 24-16 20-20 8-29-12-27-34-18Z",
            -50,
            -15,
        )
        + path("M-27-22C-8-31 12-31 27-19", stroke=EDGE, stroke_width=1.3),
        "C": cut(
            "M-17.6-21C-20-36-5-46 11-43 30-39 39-22 37-2 35.6 14 38 27 44 36 33 43 20 42 13 35 17 26 18 15 16 6 13-8 3-20"
            "-17.6-21Z",
            light,
            1.5,
        )
        + path(
            "M-12-23C6-23 20-8 21 10 21.6 19 21 27 19 34",
            stroke=CREAM,
            stroke_width=1.1,
            stroke_linecap="round",
        ),
    }[suit]
    head = path(FACE, light) + cut(PAGE_HAIR, dark) + hat
    collar = path(
        "M-8 37L-26 50-14 63 3 48 20 62 33 50.5 14.4 37.6C8 43-2 43-8 37Z",
        CREAM,
        stroke=dark,
        stroke_width=0.9,
    ) + "".join(stud(suit, x, y, 2.4, "#E4B75E") for x, y in ((3, 58), (3.6, 66.5), (4.2, 75), (4.8, 83.5)))
    return plume if suit in "SHD" else "", head, collar


def court(rank, suit):
    _, light, dark = SUITS[suit]
    behind, head, robe = {"K": king, "Q": queen, "J": jack}[rank](suit, light, dark)
    head = behind + head
    if suit in "HC":
        head = place(head, 6.4, mirror=True)
    return (
        path(BODY, light)
        + held(suit, rank)
        + head
        + robe
        + (hand(light, 54, 38) if rank + suit == "JC" else hand(light))
    )


def faces():
    for suit, (name, _, _) in SUITS.items():
        for code, rank in CODES.items():
            if code in "JQK":
                figure = place(court(code, suit), 88, 47.6, 0.72)
                body = (
                    use("card-blank")
                    + figure
                    + place(figure, 152, 217, turn=180)
                    + belt(suit)
                    + index(code, suit)
                )
                save(f"card/{code}{suit}", SIZE, body)
            else:
                save(f"card/{code}{suit}", SIZE, without_shadow(f"face-{name}-{rank}"))


def large_faces():
    """The alternative faces have a large rank and one large pip in place of figures and rows of pips."""
    for suit, (_, colour, _) in SUITS.items():
        pip = "pip-" + suit.lower()
        for code, rank in CODES.items():
            letter = use("rank-" + rank, 96, 88, 0.72, fill=colour, stroke=colour, stroke_width=2)
            corner = use("rank-" + rank, 25, 50, 0.375, fill=colour, stroke=colour, stroke_width=2)
            body = use("card-blank") + corner + use(pip, 25, 71.5, 0.3) + letter + use(pip, 90, 152, 0.92)
            save(f"card-large/{code}{suit}", SIZE, body)


def without_shadow(name):
    card = DRAWINGS["cards"].cut(name)[0]
    return [part for part in card if part.get(LINK) != "#card-shadow"]


def stock(back):
    """The stock is seen from a little below: card edges under the uppermost back."""
    edges = "".join(
        rect(0, y, *SIZE, 11, "#E9D7B4" if n % 2 == 0 else "#FBF0DA", stroke="#9A8058", stroke_width=0.8)
        for n, y in enumerate((15.8, 13.2, 10.6, 7.9, 5.3, 2.6))
    )
    return place(use("card-shadow"), 0, 14) + edges + back


def around():
    """Jokers, backs, and what lies over or under a card."""
    for joker, name, sign in ((1, "joker-small", "*"), (2, "joker-big", "$")):
        save(
            "card/" + name,
            SIZE,
            without_shadow(f"face-joker-{joker}"),
            names=[f"card/{sign}{suit}" for suit in "JS"],
        )

    save("card/back", SIZE, use("back-of-fell"))
    save("card/back-rowan", SIZE, use("back-of-rowan"))
    save("card/blank", SIZE, use("card-blank"))
    save("card/shadow", SIZE, use("card-shadow"), margin=(8, 4, 8, 14))
    save("card/light", SIZE, light(0, 0, *SIZE, 11, reach=18, strength=0.2), margin=20)

    # The marks of three melds: rim, strip, and one, two or three dots.
    save("card/meld-1", SIZE, use("meld-1"))
    save("card/meld-2", SIZE, use("meld-2"))
    save(
        "card/meld-3",
        SIZE,
        linear("wash", 80, 217, (0, "#5E9A3C", 0), (1, "#5E9A3C", 0.32))
        + linear("strip", 0, 9, (0, "#B9D98F", 1), (1, "#5E9A3C", 1))
        + rect(0.6, 0.6, 150.8, 215.8, 11, "url(#wash)")
        + rect(2.1, 2.1, 147.8, 212.8, 9.6, stroke="#5E9A3C", stroke_width=4.2)
        + path("M.6 11.6A11 11 0 0 1 11.6 .6H140.4A11 11 0 0 1 151.4 11.6V9.4H.6Z", "url(#strip)")
        + "".join(circle(x, 5.2, 2.2, "#1F3A12") for x in (16, 23.5, 31)),
    )

    save("card/stock", SIZE, stock(use("back-of-fell")), margin=STOCK_MARGIN)
    # A card that is added to a meld on the table.
    save(
        "card/meld-added",
        SIZE,
        linear("wash", 80, 217, (0, "#8B5C88", 0), (1, "#8B5C88", 0.32))
        + rect(0.6, 0.6, 150.8, 215.8, 11, "url(#wash)")
        + rect(2.1, 2.1, 147.8, 212.8, 9.6, stroke="#A276A0", stroke_width=4.2),
    )
    save(
        "card/place",
        (168, 233),
        rect(
            1,
            1,
            166,
            231,
            17,
            "#06130E",
            fill_opacity=0.14,
            stroke="#A9DDBE",
            stroke_width=1.8,
            stroke_opacity=0.28,
        ),
    )
    for suit, (name, _, _) in SUITS.items():
        save("suit/" + name, (104, 104), use("pip-" + suit.lower()), corner=(-52, -52))


def waves(width, height, radius):
    """Rows of round waves, each before the one above it. Only what shows of them is drawn."""
    rows = [
        [
            (column * 2 * radius + (radius if row % 2 else 0), row * radius / 2)
            for column in range(-1, int(width / radius / 2) + 2)
        ]
        for row in range(int(2 * height / radius) + 4)
    ]
    line = ""
    for row, centres in enumerate(rows):
        before = [centre for later in rows[row + 1 : row + 4] for centre in later]
        for x, y in centres:
            for size in (radius, radius * 0.68, radius * 0.36):
                run = []
                for degrees in range(180, 363, 3):
                    px, py = x + size * cos(radians(degrees)), y + size * sin(radians(degrees))
                    shows = (
                        degrees <= 360
                        and 0 <= px <= width
                        and 0 <= py <= height
                        and all(hypot(px - bx, py - by) >= radius for bx, by in before)
                    )
                    if shows:
                        run.append((px, py))
                    elif run:
                        if len(run) > 1:
                            (ax, ay), (bx, by) = run[0], run[-1]
                            line += f"M{number(ax)} {number(ay)}A{number(size)} {number(size)} 0 0 1 {number(bx)} {number(by)}"
                        run = []
    return line


def back_of_tarn():
    """Waves on the tarn round the mark."""
    pattern = path(waves(126, 191, 15.75), stroke="#9CCBD8", stroke_width=1, stroke_opacity=0.6)
    return (
        use("card-blank")
        + rect(9, 9, 134, 199, 6, "url(#tarnback-9-208)")
        + place(pattern, 13, 13)
        + rect(9, 9, 134, 199, 6, stroke="#FDF5E4", stroke_width=3)
        + rect(11.6, 11.6, 128.8, 193.8, 4.5, stroke="#C99748", stroke_width=1.4)
        + circle(76, 108.5, 27, "#1B4A5A", stroke="#E3B65E", stroke_width=2)
        + circle(76, 108.5, 23.4, stroke="#E3B65E", stroke_width=0.8)
        + place(fell("#F1CF8A"), 77, 108, 0.38)
    )


def draw():
    faces()
    around()
    large_faces()
