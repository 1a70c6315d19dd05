"""The album's screen, cut from its two drawings, and the images of its sets and cards for download."""
import copy
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).parent / "albums"))

import xml.etree.ElementTree as xml

import sets
import winter
from paper import transformed
from shapes import circle, path, place, rect, stroke
from svg import ART, DRAWINGS, SVG, document, save

ALBUM, SET = DRAWINGS["album"], DRAWINGS["album-set"]
ICONS = (
    "flowers birds farm beasts toadstools fish trees moths folk kitchen trades landmarks weather walking music sky"
).split()
ASSETS = {2: None, 3: "winter"}  # the clients' numbers for the albums, and the season that their cards show
SCALE = 1.5  # pixels a unit


def cut(drawing, name, *without):
    """A named group without its texts, which the game writes itself, its light and some of its parts."""
    group = drawing.cut(name)
    for parent in list(group.iter()):
        for child in list(parent):
            glows = child.get("fill", "").startswith("url(#glow")
            if child.tag == SVG + "text" or glows or child.get("id") in without:
                parent.remove(child)
    return xml.tostring(group, "unicode")


def snow(width, height, seed):
    flakes = ""
    for step in range(26):
        seed = (seed * 1103515245 + 12345) % 2**31
        x, y, size = seed % width - width / 2, seed // 977 % height - height / 2, 1.4 + step % 3
        flakes += circle(x, y, size, "#FFFFFF", fill_opacity=0.8)
    return flakes


def screen():
    save("albums/view", (1680, 216), cut(ALBUM, "view") + cut(ALBUM, "window-frame"), corner=(120, 0), drawing="album")
    save("albums/curtain", (216, 214), cut(ALBUM, "curtain-left"), drawing="album")
    save("albums/sill", (1920, 80), cut(ALBUM, "sill"), corner=(0, 202), drawing="album")
    for name, size, corner in (
        ("feather", (90, 224), (-44, -112)),
        ("magnifier", (150, 240), (-62, -92)),
        ("teacup", (190, 190), (-92, -92)),
        ("scissors", (130, 220), (-64, -110)),
        ("lantern", (150, 190), (-75, -176)),
        ("cat", (190, 140), (-92, -72)),
    ):
        save("albums/" + name, size, cut(ALBUM, name), corner=corner, drawing="album")
    save("albums/books", (132, 100), cut(ALBUM, "archive"), corner=(-66, -88), drawing="album")
    save("albums/book", (1610, 772), cut(ALBUM, "book"), corner=(-805, -386), drawing="album")
    # A page that turns, from the middle of the book to its edge.
    paper = path("M0-348C130-372 480-362 752-344V322C480 306 130 310 0 330Z", "#F7EBD2", stroke="#D9C49D", stroke_width=2)
    shade = "".join(rect(0, -350, 14 * step, 682, 0, "#6E5330", fill_opacity=0.035) for step in range(1, 6))
    save("albums/leaf", (760, 750), paper + shade, corner=(0, -386))
    save("albums/ferns", (680, 110), cut(ALBUM, "album-title-behind"), corner=(-340, -50), drawing="album")
    save("albums/sketch", (460, 110), cut(ALBUM, "fell-sketch"), corner=(-20, -70), drawing="album")
    save("albums/tag", (282, 66), cut(ALBUM, "ends-in"), corner=(-156, -32), drawing="album")
    save("albums/sign", (540, 226), cut(ALBUM, "prize", "prize-pile", "prize-coin"), corner=(-270, -62), drawing="album")
    save("albums/packs", (250, 180), cut(ALBUM, "pack-fan"), corner=(-125, -150), drawing="album")
    save("albums/done", (140, 44), cut(ALBUM, "set-flowers-completed"), corner=(-70, -18), drawing="album")
    save("albums/new", (68, 38), cut(ALBUM, "set-birds-new"), corner=(-34, -19), drawing="album")
    save("albums/plants", (190, 320), cut(SET, "pressed-plants"), corner=(-95, -160), drawing="album-set")


def star(x, lit):
    if not lit:
        return path(
            f"M{x} -15l4.1 9.3l10.2 1.1l-7.6 6.8l2.1 9.9l-8.8 -5.1l-8.8 5.1l2.1 -9.9l-7.6 -6.8l10.2 -1.1Z",
            "#F3E9D2",
            stroke="#8A7652",
            stroke_width=1.8,
            stroke_linejoin="round",
        )
    return path(
        f"M{x} -14l4.1 8.7l9.6 0.9l-7.2 6.4l2 9.4l-8.5 -4.8l-8.5 4.8l2 -9.4l-7.2 -6.4l9.6 -0.9Z",
        "#F3D592",
        stroke="#7A4F16",
        stroke_width=1.4,
        stroke_linejoin="round",
    )


def cards():
    """The faces of 212 x 290 for each rarity, owned and missing."""
    around = {"margin": 16, "drawing": "album-set", "corner": (-106, -142)}
    for name, card in (("plain", 1), ("ace", 10)):
        save(f"albums/card-{name}", (212, 290), cut(SET, f"card-{card}-face"), **around)
    dashes = "".join(f"M{x} -142h9M{x} 148h9" for x in range(-96, 96, 16)) + "".join(
        f"M-106 {y}v9M106 {y}v9" for y in range(-130, 132, 16)
    )
    missing = rect(-106, -142, 212, 290, 12, "#E6D9BC") + path(dashes, stroke="#A08A62", stroke_width=2)
    save("albums/card-missing", (212, 290), missing, **around)
    save("albums/ace-frame", (200, 240), cut(SET, "card-10-frame"), corner=(-100, -132), drawing="album-set")
    example = {1: 1, 2: 3, 3: 5, 4: 7, 5: 9, 6: 10}
    for rarity, card in example.items():
        save(f"albums/ribbon-{rarity}", (228, 42), cut(SET, f"card-{card}-ribbon"), corner=(-114, -21), drawing="album-set")
        tab = DRAWINGS["album-set"].cut(f"card-{card}-stars")[0]
        fill, edge = tab.get("fill"), tab.get("stroke")
        for lit in (True, False):
            width = 28 * rarity + 16
            body = rect(
                -width / 2,
                -19,
                width,
                37,
                18.5,
                fill if lit else "#E6D9BC",
                stroke=edge if lit else "#A08A62",
                stroke_width=2.4 if lit else 1.5,
            ) + "".join(star(28 * step - 14 * (rarity - 1), lit) for step in range(rarity))
            save(f"albums/stars-{rarity}" + ("" if lit else "-missing"), (width, 37), body, margin=3, corner=(-width / 2, -19))
    save("albums/ribbon-missing", (228, 42), cut(SET, "card-4-ribbon"), corner=(-114, -21), drawing="album-set")


def gifts():
    """Three boxes, their lids and what they stand on. The ribbon's colour tells the gift's level."""
    colours = {1: ("#74A34B", "#4B7531"), 2: ("#2F7389", "#1D5062"), 3: ("#8B5C88", "#5E3B5F"), 4: ("#B53A2C", "#84261B"), 5: ("#4A2E1C", "#321E12")}
    for level, (face, side) in colours.items():
        box = (
            path("M-88 -70H88L78 78Q77 86 68 86H-68Q-77 86 -78 78Z", face)
            + path("M46 -70H88L78 78Q77 86 68 86H42Z", side, fill_opacity=0.55)
            + path("M-17 -70H17L15 86H-15Z", "#DFAF55")
            + path("M-17 -70H-7L-6 86H-15Z", "#FBEABB", fill_opacity=0.6)
            + path("M-88 -70H88L87 -54H-87Z", "#120D09", fill_opacity=0.25)
        )
        bow = "".join(
            place(path("M0 0C-16 -36 -60 -46 -66 -22C-70 -4 -34 4 0 0Z", "#DFAF55") + path("M-12 -6C-26 -24 -50 -30 -54 -20C-55 -10 -34 -6 -12 -6Z", "#8F5F20"), 0, 0, 1, 0, mirror)
            for mirror in (False, True)
        ) + path("M-12 -12H12L9 8H-9Z", "#F3D592")
        lid = (
            path("M-98 -18Q-98 -24 -92 -24H92Q98 -24 98 -18V14Q98 20 92 20H-92Q-98 20 -98 14Z", face)
            + path("M-98 4H98V14Q98 20 92 20H-92Q-98 20 -98 14Z", side, fill_opacity=0.55)
            + path("M-18 -24H18V20H-18Z", "#DFAF55")
            + place(bow, 0, -24)
        )
        save(f"albums/gift_{level}", (180, 160), box, margin=4, corner=(-90, -72))
        save(f"albums/gift_cover_{level}", (200, 100), lid, margin=4, corner=(-100, -78))
        icon = place(box, 0, 12, 0.5) + place(lid, 0, -28, 0.5)
        save(f"albums/gift_icon_{level}", (120, 120), icon, corner=(-60, -62))
    save(
        "albums/podium",
        (260, 46),
        '<ellipse cx="0" cy="0" rx="126" ry="20" fill="#2E1C12"/><ellipse cx="0" cy="-5" rx="126" ry="17" fill="#7A5233"/>'
        + '<ellipse cx="0" cy="-5" rx="112" ry="13" fill="#5E3D26"/>',
        corner=(-130, -23),
    )


def draw():
    screen()
    cards()
    gifts()


def stamp(backdrop, subject):
    """A card's picture as the small one that stands for its set."""
    return (
        rect(-66, -72, 136, 152, 6, "#120D09", fill_opacity=0.16)
        + rect(-68, -76, 136, 152, 6, "#FFFAEE")
        + transformed(backdrop() + subject(), scale=0.62)
        + rect(-68, -76, 136, 152, 6, stroke="#CDAE74", stroke_width=1.6, stroke_dasharray="3 4")
    )


def bundle(season):
    """An icon for each set, and a picture for each card. The game counts sets from 1 and cards from 0."""
    for number, icon in enumerate(ICONS, 1):
        if season and number in winter.SETS:
            tile = stamp(*winter.SETS[number][1][-1][1:])
        else:
            tile = cut(ALBUM, f"set-{icon}", f"set-{icon}-completed", f"set-{icon}-progress", f"set-{icon}-new")
        if season:
            tile += snow(136, 150, number)
        yield f"set_icon_{number}.svg", document((190, 200), tile, corner=(-95, -100), drawing="album", scale=SCALE)
    for number, (_, cards_of_set) in enumerate(winter.cards() if season else sets.SETS, 1):
        for card, (_, backdrop, subject) in enumerate(cards_of_set):
            yield (
                f"card_{number}_{card}.jpg.svg",
                document((192, 232), backdrop() + subject(), corner=(-96, -116), drawing="album-set", scale=SCALE),
            )


def cover(season):
    """The album as it stands on the lobby's shelf, bound in blue for the winter."""
    art = (ART / "thing" / "album.svg").read_text().replace('width="124" height="116"', 'width="248" height="232"')
    blue = {"#E48A77": "#74B3C4", "#CC5443": "#468DA2", "#B53A2C": "#2F7389", "#84261B": "#1D5062", "#6C1E14": "#14343E"}
    for red, other in blue.items() if season else ():
        art = art.replace(red, other)
    return art


def content_files():
    covers = {f"AlbumFooter/{asset}.svg": cover(season) for asset, season in ASSETS.items()}
    return covers | {
        f"Popups/V4/{asset}/android_album{asset}.bundle/{name}": text
        for asset, season in ASSETS.items()
        for name, text in bundle(season)
    }
