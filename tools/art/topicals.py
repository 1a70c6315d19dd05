"""The harvest event: its five chests, closed and open, its sheaf, and the field behind them."""
from props import GLOW, bunting, darker, glow, lighter, pumpkin, ridge, sheaf, sky, tree
from quests import cloth
from shapes import *
from svg import document, save

NIGHT_WOOD = "#2E1C12"
# Wood, bands and what is inside. Each chest is richer than the one before.
CHESTS = (
    ("#A8743F", "#6B4226", "#D9B77E"),
    ("#7E5A3E", "#8D9CA5", "#F3D592"),
    ("#7A3B2E", "#DFAF55", "#F7C64A"),
    ("#2F6B53", "#F3D592", "#FFE9AE"),
    ("#6A4587", "#F7C64A", "#FFE9AE"),
)


def chest(wood, band, treasure, is_open):
    """Its feet stand at 74 units below the origin."""
    base = (
        '<ellipse cx="0" cy="76" rx="92" ry="12" fill="#120D09" fill-opacity="0.3"/>'
        + path("M-80 0H80V62Q80 74 68 74H-68Q-80 74-80 62Z", wood)
        + path("M20 0H80V62Q80 74 68 74H20Z", darker(wood, 0.28), fill_opacity=0.6)
        + "".join(rect(x, 0, 16, 74, 3, band) for x in (-66, 50))
        + rect(-80, -2, 160, 12, 4, band)
    )
    lock = (
        rect(-15, -8, 30, 34, 7, lighter(band, 0.25))
        + circle(0, 6, 5, NIGHT_WOOD)
        + path("M-3 6H3L5 18H-5Z", NIGHT_WOOD)
    )
    if not is_open:
        lid = path("M-80 0C-80-62-52-70 0-70C52-70 80-62 80 0Z", lighter(wood, 0.1)) + path(
            "M20-69C60-66 80-54 80 0H20Z", darker(wood, 0.25), fill_opacity=0.5
        )
        straps = path("M-66 0V-51L-50-62V0ZM50 0V-62L66-51V0Z", band)
        return base + lid + straps + stroke("M-62-30C-54-50-36-56-14-58", lighter(wood, 0.4), 4) + lock
    heap = "".join(
        circle(x, y, 15, darker(treasure, 0.3)) + circle(x, y - 2, 13.4, treasure)
        for x, y in (
            (-52, -4),
            (-24, -6),
            (4, -4),
            (32, -6),
            (56, -2),
            (-40, -20),
            (-10, -22),
            (20, -22),
            (44, -18),
            (-24, -36),
            (6, -38),
            (30, -34),
        )
    )
    lid = path("M-84-34C-88-96-60-112 0-112C60-112 88-96 84-34L72-46H-72Z", darker(wood, 0.35)) + stroke(
        "M-84-34C-88-96-60-112 0-112C60-112 88-96 84-34", band, 9
    )
    return lid + glow(0, -30, 130, 0.9) + heap + base + lock


def field():
    """A harvested field below the village, 1400 x 860."""
    width, height = 1400, 860
    sheaves = "".join(
        place(sheaf(), x, y, size)
        for x, y, size in (
            (120, 720, 1.7),
            (250, 770, 2.1),
            (1180, 730, 1.8),
            (1300, 790, 2.3),
            (420, 700, 1.2),
            (960, 700, 1.2),
        )
    )
    pumpkins = "".join(
        place(pumpkin(), x, y, size)
        for x, y, size in ((380, 826, 1.5), (456, 836, 1.05), (1060, 832, 1.4), (980, 838, 0.95))
    )
    rows = "".join(
        stroke(f"M{700 + x * 0.35:.0f} 600L{700 + x} 870", "#B98A3C", 4).replace("/>", ' stroke-opacity="0.4"/>')
        for x in range(-1400, 1500, 140)
    )
    return document(
        (width, height),
        GLOW
        + sky(width, height, "#F0B878", "#F8DDA8", "#FBEBC6")
        + circle(1010, 250, 78, "#FFF3D2")
        + circle(1010, 250, 120, "#FFF3D2", fill_opacity=0.3)
        + ridge(width, height, "#C9976C", 420, 330, 440, 360, 430)
        + ridge(width, height, "#A87F4E", 500, 460, 520, 450, 500)
        + "".join(
            place(tree(shade), x, y, size)
            for x, y, size, shade in (
                (90, 560, 1.2, "#B9642E"),
                (190, 570, 0.9, "#D9862F"),
                (1250, 556, 1.2, "#B9642E"),
                (1340, 566, 1.0, "#C9742F"),
            )
        )
        + ridge(width, height, "#E3B85C", 600, 580, 596, 574, 600)
        + rows
        + sheaves
        + pumpkins
        + bunting(40, 1360, 30, 42, 17, 40),
    )


def draw():
    for number, colours in enumerate(CHESTS, 1):
        for state, is_open in (("closed", False), ("open", True)):
            save(
                f"topicals/chest-{number}-{state}",
                (200, 210),
                GLOW + chest(*colours, is_open),
                corner=(-100, -122),
                margin=8,
            )
    save("topicals/sheaf", (84, 108), place(sheaf(), 0, 0, 0.82), corner=(-42, -102), margin=2)


def header():
    """What stands beside the title's plate, which is 640 x 86 units large."""
    things = ((sheaf, -356, 1.15, -7), (sheaf, 356, 1.15, 7), (pumpkin, -308, 0.95, 0), (pumpkin, 308, 0.95, 0))
    return "".join(place(thing(), x, 60, size, turn) for thing, x, size, turn in things)


def content_files():
    icon = document((84, 108), place(sheaf(), 0, 0, 0.82), corner=(-42, -102), margin=2, scale=2)
    return {
        "Topical/harvest-theme.bundle/HighResolutionIcon.svg": icon,
        "Topical/harvest-theme.bundle/LowResolutionIcon.svg": icon,
        "Topical/harvest-popup.bundle/BG.svg": field(),
        "Topical/harvest-popup.bundle/Header.svg": document((840, 150), header(), corner=(-420, -75)),
        "Topical/harvest-cloth.jpg.svg": cloth(("#A9793B", "#7C5226", "#3E2713")),
    }
