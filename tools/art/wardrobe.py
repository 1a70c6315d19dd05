"""The layers of an avatar: heads, faces, hair, outfits, accessories, trophies and costumes.

Every function returns SVG for the portrait's disc, 160 units across with the origin in the middle.
Figures are drawn looking left, in the coordinates of `on_head` or `on_body`, which mirror them. All
heads share the skull, the eye and the mouth, so every hair and face fits every head.
"""
from math import sqrt

from hud import FLAME
from people import curls, line
from shapes import *

CREAM, BRASS, DARK_BRASS, EYE = "#F6EBD3", "#E4B75E", "#A9772A", "#2E1C12"
RADIUS = 70.4  # The edge of the disc in body coordinates.

# Skin and its shade.
SKINS = {
    "Light": ("#EDB992", "#D59870"),
    "Medium": ("#C68C60", "#A56E48"),
    "Dark": ("#8B5A3C", "#6E442C"),
    "White": ("#F7D8BE", "#E2B394"),
}
# Hair and the strands in it.
BLACK, BROWN, CHESTNUT = ("#211A1C", "#4A4046"), ("#3C2A1E", "#5E4532"), ("#5F3418", "#84522C")
AUBURN, GINGER, BLOND = ("#7E3018", "#571E0E"), ("#C0672B", "#964818"), ("#DDAE55", "#B38230")
SILVER = ("#A9A4A4", "#7F7A7C")


def on_body(body):
    return place(body, scale=1.14, mirror=True)


def on_head(body):
    return on_body(place(body, 2, -16.5, 0.98))


def oval(x, y, width, height, fill, **more):
    return "<ellipse" + attributes(cx=float(x), cy=float(y), rx=float(width), ry=float(height), fill=fill, **more) + "/>"


def dots(colour, size, *places):
    return "".join(circle(x, y, size, colour) for x, y in places)


# --- heads

NOSES = {
    "Male": "-22.2 1.6-24.4 4.9-25 7-25.4 8.7-23.9 9.6-21.8 9.9",
    "Female": "-21.6 1.6-23.6 4.6-24.2 6.4-24.6 8-23.2 9-21.4 9.6",
}
JAWS = {
    ("Male", "Thin"): "-20.6 23.6-20.8 25.2-19.3 27.2-17 30-11.5 30.2-7 28.6 1 26.4 9 22 12 14",
    ("Male", "Medium"): "-21.2 24-21.8 27-20 29.4-17 32.8-9 33-2 31.4 6 29.4 12.6 24 14 14",
    ("Male", "Fat"): "-21.8 24-22.4 27.4-19.8 30-18.8 34.4-12 38-3 37.6 8 37 17 29 17.4 13",
    ("Female", "Thin"): "-20.2 23-20.2 24.6-18.6 26.2-16.4 28.4-12 28.4-8 26.8 0 24 8 20 11 13",
    ("Female", "Medium"): "-20.4 23-20.2 25-18.4 26.8-15.4 29.6-9.6 29.8-4 28.2 3 26 10 21 12.4 13",
    ("Female", "Fat"): "-20.6 23-20.4 25.6-18.2 27.6-14.6 32-8 33.4-1 32 8 30 14.6 23 15.4 13",
}


def head(gender, shape, skin, shade):
    outline = (
        "M-13-25C-17-20-19.4-14-19.6-7.5-19.6-5.4-20-4-20.8-2"
        + NOSES[gender]
        + "-21.5 11.2-22.6 12.6-22.8 13.8-22.9 14.8-21.6 15.2-21.1 15.8-21.6 16.6-22.3 17.5-22 18.7-21.8 19.8-20.5 20.2-20.4 21.4"
        + JAWS[gender, shape]
        + "C21 10 25.4 0 25.6-11 25.8-25 16-33.6 4-33.6-3-33.6-9.4-30-13-25Z"
    )
    chin = line("M-16 29.4C-12 30.8-8 30.4-5 28.8", shade, 1.1) if (gender, shape) == ("Male", "Fat") else ""
    return on_head(path(outline, skin) + chin + line("M6-3C10-6.4 13.4-2.6 12.2 2.6 11.4 6 9 8.2 6.4 7M7.6-.4C9.8-1 10 2 8.4 3.6", shade, 1.15))


def bust(gender, skin, shade):
    front, back = (-4.4, 17.4) if gender == "Male" else (-3, 15.4)
    neck = f"M{front} 2C{front + 1.4} 12 {front} 18-10 21.6L-17 27-15 48 26 48 24 22C{back} 17 {back - 2} 8 {back + 1}-8H2Z"
    under_chin = f"M{front} 2C{front + 0.8} 8 {front + 0.9} 13 {front - 0.6} 17.4 5 17 12 10 14-2Z"
    return on_body(path(neck, skin) + path(under_chin, shade))


def closed_eye(skin):
    """Lies over the eye of any face while an emotion plays."""
    return on_head(oval(-13.4, -3.2, 5, 4, skin) + line("M-16.6-3C-15-.6-12-.6-10-3", EYE, 1.4))


# --- faces

OPEN_EYE = oval(-13.6, -3.2, 1.9, 2.7, EYE) + circle(-14.2, -4.2, 0.55, CREAM)
LASHES = OPEN_EYE + line("M-15.8-5C-14.4-6.4-12-6.2-9.8-4.6", EYE, 1.1)
NARROW_EYE = oval(-13.6, -2.8, 1.9, 2, EYE) + line("M-16.4-4.4H-10.2", EYE, 1.3)
LAUGHING_EYE = line("M-16.2-2C-15-5.2-12-5.2-10.6-2", EYE, 1.6)
BROW = line("M-18-9.4C-15.6-11.4-12-11.4-9.4-9.8", EYE, 2)
FINE_BROW = line("M-17.8-9.8C-15.4-12-12-12-9-10", EYE, 1.25)
HEAVY_BROW = line("M-18-8.8C-15-10-12-10.4-8.6-9.8", EYE, 2.8)
RAISED_BROW = line("M-18-10C-16-14-11.6-14-8.8-11.4", EYE, 1.7)
MOUTH = line("M-20.2 16C-18 16.9-16 16.7-14.4 15.6", "#7A3528", 1.4)
SMILE = line("M-20.4 15.8C-17.6 17.4-14 16.6-12 13.4", "#7A3528", 1.4)
GRIN = path("M-21 15.2C-17.6 15.6-14.4 14.8-11.6 13-12.6 18.4-17.4 20.4-21.4 18Z", "#FFFDF6", stroke="#7A3528", stroke_width=0.9, stroke_linejoin="round")
FRECKLES = "".join(circle(x, y, 0.75, "#6B3418", fill_opacity=0.55) for x, y in ((-15, 4.4), (-11.6, 3), (-8, 4.6), (-12.6, 6.8), (-9, 8), (-5.6, 7)))
LAUGH_LINES = path("M-8.6-3.4L-6-4.4M-8.6-1.6L-6-.8M-16.6 9.4C-14 10-12 11.6-11 14", stroke="#4A2010", stroke_width=0.8, stroke_opacity=0.4, stroke_linecap="round")
MOUSTACHE = path("M-24.4 15.4C-23.6 11-18 9.8-13.6 11.4-10.6 12.6-8 12-6 9.8-5.6 14.6-10 16.4-14 15.6-17.6 14.8-21 14-24.4 15.4Z", "#3E2A1C")


def cheek(strength=0.26):
    return oval(-9.6, 7, 4.4, 3, "#D9604A", fill_opacity=strength)


def lips(colour):
    return path("M-22.9 13.4C-20.4 12.8-18 14.6-14.2 14.8-16.4 18.4-19.6 19.8-22.1 18.6-22.3 17.4-21.6 16.6-21.1 15.8-22 15.2-23.1 14.6-22.9 13.4Z", colour)


def stubble(is_fat):
    jaw = "C-22.4 27.4-21.6 28-19.8 30-18.8 34.4-12 38-3 37.6 5 37 10 30 9 12" if is_fat else "C-20.8 25.2-20.4 26-19.3 27.2-17 30-11.5 30.2-7 28.6 1 26.4 7 22 8 11"
    return path(f"M8 11L4 5C3 9 0 14-6 13.6-12 13-16 10-21.6 10.6L-20.6 22{jaw}Z", "#2E1C12", fill_opacity=0.24)


def face(*features):
    return on_head("".join(features))


# --- hair: each function returns the layer in front of the head and the layer behind the neck

SHORT = "M-15-22C-16-33-3-39 8-38 22-37 30-26 28-10 27 0 23 8 18.6 12.6 15 9 14.6 4 14-1 13-6 9-8 6.6-6L5 1H2.6C2-5 1-11-1-15-6-17-11-18-15-22Z"
BEARD = "M2.4-4C2 5-2 11-9 12.4-13 13-17 11.6-21.6 10.2-23.4 11.6-24.8 13.4-25 15.4-23 16-22.6 17.4-22.6 19.4-23.6 25-24.4 30-21.6 34.4-17 40-7 40.4 0 37.6 9 34 14 22 12.6 9 8 10 5.6 6 5.6-4Z"


def hair(front, back=""):
    return on_head(front), on_head(back) if back else ""


def beard(colour, strand):
    return path(BEARD, colour) + line("M-21 17.4C-18 18.8-15 18.4-12.6 16.4", "#B5705A", 1.5) + line("M-13 24C-12 29-10 32-6 35M-4 20C-3 25-1 28 3 30", strand, 1.3)


def cropped(colour, strand):
    return hair(path(SHORT, colour) + line("M-6-29C2-33 12-32 19-25M4-21C11-22 18-18 21-11", strand))


def bearded(colour, strand):
    return hair(beard(colour, strand) + path(SHORT, colour) + line("M-6-29C2-33 12-32 19-25", strand))


def swept(colour, strand):
    shape = "M-17-19C-22-30-14-37-6-38-2-44 14-44 21-36 31-30 31-14 27.4-3 26 3 23 8 19 12.6 15 9 14.6 4 14-1 13-6 9-8 7-6L5 0C2.6-5 3-11 1-14-5-12-13-14-17-19Z"
    return hair(path(shape, colour) + line("M-10-30C-2-35 10-35 18-27M4-20C12-22 19-17 21-10", strand))


def tousled(colour, strand):
    shape = (
        "M-18-16C-24-24-18-32-12-32-14-40-2-44 4-41 10-47 22-44 24-37 33-36 34-24 30-18 33-10 29-2 25 3 24 8 21 11 18 13.4 "
        "15 9 14.6 4 14-1 13-6 9-8 7-6L5 0C2-4 3-10 1-13-5-10-13-11-18-16Z"
    )
    return hair(path(shape, colour) + line("M-10-26C-4-32 4-31 7-26M8-34C16-37 23-30 22-22M12-18C18-20 23-15 22-8", strand))


def coiled(colour, strand):
    rim = ((-11, -26, 6), (-6, -33, 7), (3, -37, 7), (13, -36, 7), (21, -31, 7), (25, -22, 7), (26, -12, 6), (23.6, -3, 5.4))
    return hair(path(SHORT, colour) + curls(colour, *rim) + dots(strand, 1, (-4, -29), (4, -33), (12, -30), (19, -24), (7, -23), (15, -17), (21, -12)))


def bald(colour, strand):
    fringe = "M3.6-10C11-14 21-15 26.4-12 27-2 24 7 18.6 12.6 15 9 14.6 4 14-1 13-6 9-8 6.6-6L5 1H3Z"
    shine = path("M-5-26C0-29.6 7-30 12-27.6", stroke="#FFFFFF", stroke_width=2.4, stroke_opacity=0.3, stroke_linecap="round")
    return hair(beard(colour, strand) + path(fringe, colour) + shine)


def topknot(colour, strand):
    knot = circle(24, -36, 8.4, colour) + line("M22-41C27-41 30-37 28-32", strand, 1.3)
    return hair(path(SHORT, colour) + line("M-8-25C0-30 9-31 17-30M3-17C9-22 14-25 20-26", strand) + line("M17-37L24-28", "#B53A2C", 2.2), knot)


def flat_cap(colour, strand):
    crown = "M-31-17C-27-24-17-31-9-36 3-43 24-41 30-28 32-22 31-15 28-12 10-18-12-20-31-17Z"
    peak = "M-32-16C-29-20-23-22-18-22 0-25 17-22 30.4-16 30-13 28-11 25-12 8-17.6-12-19-32-16Z"
    return hair(beard(colour, strand) + path(SHORT, colour) + path(crown, "#4B6176") + path(peak, "#2E4153") + line("M-12-29C0-35 14-35 23-28", "#6C8398", 1.3))


def bobble_hat(colour, strand):
    hat = path("M-17-17C-21-34-7-43 8-42 25-41 33-30 30-13 14-22-3-22-17-17Z", "#B9632F")
    band = path("M-19.6-15C-20.6-18-19.6-21-17.6-22.4 0-28 18-26 31-17 32-14 31-11 29-9 14-18-4-19.6-17-14Z", "#D9824A")
    ribs = line("M-8-23L-7.4-18.4M1-24.2L1.4-19M10-23.2L10-18M19-20.6L18-15.6", "#A85527", 1.4)
    return hair(path(SHORT, colour) + hat + band + ribs + circle(14, -43, 5.6, "#EBD9B8"))


def straw_hat(colour, strand):
    hat = "M-42-15C-35-22-26-22-17-23-17-37-6-43 7-43 21-43 30-36 30-22 38-20 44-17 47-9 30-17-20-22-42-15Z"
    band = "M-17.2-23C-17-26-17-28-16.2-30 0-35 16-34 29.2-28L30-21C14-27-3-28-17.2-23Z"
    return hair(path(SHORT, colour) + path(hat, "#D9AE58") + path(band, "#7E3B2C") + line("M-9-36C0-40 14-40 22-34M-34-17.6C-20-22 26-20 40-13.6", "#B0843A", 1.3))


def turban(colour, strand):
    cloth = "M-18-17C-23-32-12-46 4-45 22-44 34-32 31-13 30-4 25 4 18 8 14-2 6-9-2-12-8-14-13-15-18-17Z"
    folds = line("M-17-20C-6-22 6-32 12-43M-6-15C8-19 19-28 24-37M6-8C16-12 25-18 30-24M15 1C21-2 27-7 30-12", "#1F4F60", 1.4)
    return hair(beard(colour, strand) + path(SHORT, colour) + path(cloth, "#2F7389") + folds)


PULLED_BACK = "M-15-22C-12-35 5-40 17-34 28-28 31-15 27-3 25 4 22 10 17 13 14.6 9 14.6 4 14-1 13-6 9-8 6-6L4-2C2-10-8-13-15-22Z"


def low_bun(colour, strand):
    bun = oval(30, -6, 11.6, 12, colour) + line("M35-13C39-8 39-2 35 2", strand)
    return hair(path(PULLED_BACK, colour) + line("M-9-25C0-30 12-28 19-19M-2-17C7-20 17-16 22-8", strand), bun)


def high_bun(colour, strand):
    bun = circle(17, -39, 10, colour) + line("M12-43C16-47 23-44 23-38", strand)
    return hair(path(PULLED_BACK, colour) + line("M-8-24C-2-30 4-32 10-32M2-15C6-22 11-27 16-29M19-6C22-13 23-20 21-26", strand), bun)


def ponytail(colour, strand):
    tail = path("M22-28C34-38 47-28 45-12 43 0 42 12 49 21 35 22 29 10 31-3 32-12 30-18 24-19Z", colour) + line("M34-26C42-18 35-2 39 11", strand)
    return hair(path(PULLED_BACK, colour) + line("M-8-25C2-30 12-29 20-26M0-16C8-20 14-22 21-22", strand) + line("M25.4-29L29-20", "#B53A2C", 3), tail)


def braid(colour, strand):
    links = "".join(
        place(oval(0, 0, 6.2 - n * 0.3, 6.6, colour) + line("M-4-1C-2 2.4 1 3.4 4 2.6", strand, 1.2), x, y, turn=24 if n % 2 else -24)
        for n, (x, y) in enumerate(((22, 10), (23, 19), (23, 28), (22, 37), (20, 46), (17.6, 54)))
    )
    tuft = path("M14 60H19.6C21 65 18 70 13 72 14 68 12 64 14 60Z", colour) + line("M13.6 60L20 61", "#74A34B", 2.6)
    return hair(links + tuft + path(PULLED_BACK, colour) + line("M-8-25C4-29 16-24 21-10M0-16C8-17 15-12 18-2", strand))


def bob(colour, strand):
    shape = "M-19-13C-21-32-2-42 13-38 29-34 35-18 33 0 32.4 10 33 18 31 24 22 28 10 27 3 22 7 14 6 6 4-1 3-6 2-10 0-13-6-11.6-13-11.6-19-13Z"
    return hair(path(shape, colour) + line("M-8-26C4-33 18-29 24-16 27-6 26 8 25 20M11-12C14-2 15 10 13 20", strand))


def waves(colour, strand):
    shape = (
        "M-15-21C-13-36 5-42 18-35 31-28 33-14 32-2 31 9 40 16 38 28 37 37 42 43 44 49 33 57 17 54 12 44 8 35 12 27 10 19 "
        "7 12 5 6 4 0 2-9-9-12-15-21Z"
    )
    return hair(path(shape, colour) + line("M-4-27C12-30 24-20 24-4 24 10 31 18 30 30 30 38 32 43 35 48M4-16C14-10 15 2 17 13 20 24 17 34 22 45", strand))


def afro(colour, strand):
    rim = ((-8, -29, 8), (0, -35, 10), (11, -38, 11), (22, -35, 11), (30, -26, 11), (33, -15, 11), (31, -3, 10), (24, 6, 9), (17, -20, 16), (6, -26, 11), (22, -6, 10))
    band = path("M-14.4-24C-6-28 6-24 13-14 17-8 19 0 18 8L13.6 7C13.6-1 11-7 6-12 0-18-7-20-15.6-19.6Z", "#B53A2C")
    return hair(curls(colour, *rim) + band + dots(strand, 1, (6, -36), (16, -32), (26, -28), (22, -18), (32, -14), (27, -3)))


def pixie(colour, strand):
    shape = "M-21-13C-20-30-6-40 9-39 24-38 32-25 29-9 28 1 24 8 21 15 16 11 14.6 4 14-1 13-6 9-8 6.6-6L3 5C1-2 1-9 1-17-5-12-14-12-21-13Z"
    return hair(path(shape, colour) + line("M-13-19C-7-27 2-31 11-31M7-19C13-24 21-21 23-11", strand))


def beret(colour, strand):
    shape = "M-14-22C-8-35 6-39 17-33 28-27 32-12 30 2 29 12 31 20 27 27 20 32 10 30 6 23 10 17 8 9 5 3 3-4 0-10-5-13-9-15-12-19-14-22Z"
    hat = path("M-18-25C-20-36-4-44 12-43 28-42 38-32 34-22 24-29-2-31-18-25Z", "#8F3A2E") + line("M-16-25C0-30.6 20-29 33-22.6", "#69261D", 2.4)
    return hair(path(shape, colour) + line("M0-20C12-18 18-8 17 8 16.6 16 18 21 15 26M16-22C23-16 26-4 25 10", strand) + hat + circle(13, -44, 2.4, "#69261D"))


def headscarf(colour, strand):
    cloth = (
        "M-16-22C-14-38 2-44 16-39 32-33 37-16 34 3 33 18 36 30 41 42 26 54 0 56-17 46-13 41-11 35-12 30-2 28 4 20 4 10 4-4-3-17-16-22Z"
    )
    hem = line("M-13-25C0-21 8-8 8 8 8 20 2 30-8 34M-8 43C4 46 18 42 27 32", strand, 1.7)
    return hair(path(cloth, colour) + hem + dots("#F3D592", 1.6, (12, -27), (24, -17), (19, -3), (27, 10), (17, 19), (6, -34), (29, -4)))


# --- outfits

CREW, VEE, SCOOP = "C-6 30 14 30 19 17.6", "L-2 44 19 17.6", "L-12 22.4C-11 40 20 40 23 20L19 17.6"


def coat(colour, neckline=CREW):
    return path(
        f"M-57.7 40.4C-50 32-34 28-21 25-16 23.6-12 22.4-9 20.6{neckline}C23 20 28 21.6 35 24 47 28 55 32 58.9 38.6"
        f"A{RADIUS} {RADIUS} 0 0 1-57.7 40.4Z",
        colour,
    )


def band(top, bottom, colour):
    """A stripe across the chest, cut to the disc."""
    upper, lower = (number(sqrt(RADIUS**2 - y**2)) for y in (top, bottom))
    arc = f"A{RADIUS} {RADIUS} 0 0 1"
    return path(f"M-{upper} {top}H{upper}{arc} {lower} {bottom}H-{lower}{arc}-{upper} {top}Z", colour)


def seams(colour):
    return line("M-38 44C-37 49-37 54-37.4 58M38 42C37 48 37 53 37.6 58", colour, 1.3)


def shirt_collar(colour, edge):
    return path("M-7 17L-13 22-12 35-2 28ZM18 13.6L22 20 9 37-2 28C7 26 14 21 18 13.6Z", colour, stroke=edge, stroke_width=0.7, stroke_linejoin="round")


def lapels(colour, edge):
    shape = "M-10 20.6L-21 26-18 36-21 39-3 64-2 52ZM20 17.6L30 23 24 35 27 39-3 64-2 52Z"
    return path(shape, colour, stroke=edge, stroke_width=0.9, stroke_linejoin="round")


def jumper(colour, trim):
    return on_body(coat(colour) + seams(trim) + line("M-9 22C-5 31.6 14 31.6 19.4 19.4", trim, 4))


def patterned_jumper(colour, trim):
    zigzag = "M-48 47" + "l4-4 4 4" * 12
    yoke = band(41, 49.4, CREAM) + line(zigzag, trim, 1.6) + dots(CREAM, 1.4, *((x, 54.4) for x in range(-36, 37, 8)), *((x, 36.6) for x in range(-32, 41, 8)))
    return on_body(coat(colour) + yoke + line("M-9 22C-5 31.6 14 31.6 19.4 19.4", CREAM, 3.6))


def roll_neck(colour, trim):
    roll = path("M-6.6 15C0 18 12 16 18 10L21 21C14 30-2 31-10 25Z", trim) + line("M-3 20L-4 26M3 20.6V27M9 19.6L10 25.6M14.6 17L16 22.6", colour, 1)
    return on_body(coat(colour) + seams(trim) + roll)


def stripes(colour, trim):
    return on_body(coat(CREAM, SCOOP) + "".join(band(y, y + 3.8, colour) for y in (41, 48.6, 56.2, 63.8)) + line("M-12 23.4C-11 40 20 40 23 21", trim, 2.4))


def shirt(colour, trim):
    return on_body(coat(colour) + seams(trim) + line("M-2 29V69", trim, 1.2) + shirt_collar(CREAM, trim) + dots(CREAM, 1.5, (1.6, 42), (1.6, 52), (1.6, 62)))


def blouse(colour, trim):
    collar = path("M-9 20.4C-18 23-19 34-10 35.6-5 36-2 32-1 28.4ZM19 17.4C28 22 24 35 11 36.4 5 36.6 1 33-1 28.4 8 28 16 24 19 17.4Z", CREAM)
    return on_body(coat(colour) + seams(trim) + collar + dots(BRASS, 1.8, (-1, 32), (-1, 44), (-1, 54)))


def dress(colour, trim):
    sprigs = "".join(star(x, y, 3.4, CREAM, 0.3) for x, y in ((-40, 42), (-26, 36), (-28, 53), (-13, 46), (-10, 61), (4, 50), (12, 62), (21, 46), (33, 34), (33, 54), (45, 42)))
    return on_body(coat(colour, SCOOP) + sprigs + line("M-12 23.4C-11 40 20 40 23 21", trim, 2.4))


def waistcoat(colour, trim):
    vest = path("M-15 23.4L-30 27.4C-27 40-29 52-32 62.6A70.4 70.4 0 0 0 33 62.2C30 50 30 36 35 24L23 20-2 50Z", colour)
    tie = path("M-5 28H1.4L0 33 2.6 45-2 50-6 44-4 33Z", trim)
    return on_body(coat(CREAM) + vest + tie + shirt_collar("#FFFAEE", "#CDB890") + dots(BRASS, 1.7, (-2, 55), (-2, 63)))


def jacket(colour, trim):
    front = path("M-9 20.6C-6 30 14 30 19 17.6L-2 56Z", CREAM)
    pocket = path("M25 49L28 43 31 47 34 44 36 49Z", "#B53A2C") + line("M23 49.6H38", trim, 1.6)
    return on_body(coat(colour) + front + lapels(trim, colour) + shirt_collar("#FFFAEE", "#CDB890") + pocket)


def dinner_jacket(colour, trim):
    front = path("M-9 20.6C-6 30 14 30 19 17.6L-2 56Z", "#FFFAEE")
    bow = path("M-2 30L-11 26V36ZM-2 30L8 25.6V36Z", "#B53A2C") + circle(-2, 30.4, 2.2, "#84261B")
    return on_body(coat(colour) + front + lapels(trim, colour) + bow + dots(colour, 1.1, (-2, 39), (-2, 45)) + star(31, 42, 5, BRASS, 0.25))


def dungarees(colour, trim):
    bib = path("M-22 46H20V67.5A70.4 70.4 0 0 1-22 66.9Z", colour) + line("M-19 47L-21 27.4M17 47L26 23.6", colour, 5)
    return on_body(coat(trim) + bib + dots(BRASS, 2.1, (-18, 49), (16, 49)) + path("M-9 55H8V63H-9Z", stroke=CREAM, stroke_width=0.8))


def cloak(colour, trim):
    hood = path("M-11 20C-16 26-10 35-2 37 14 39 34 33 40 22 40 13 28 9 18 10 15 22 0 27-11 20Z", trim)
    folds = path("M-3 38L-8 68M-3 38L6 68M-26 38C-29 46-30 54-30 61M28 42C31 48 32 54 32 60M6 31C18 30 28 25 33 17", stroke=NIGHT, stroke_width=1.1, stroke_opacity=0.25)
    return on_body(coat(colour) + hood + folds + circle(-3, 36, 4.6, BRASS) + star(-3, 36, 3.4, DARK_BRASS, 0.25))


def guard_coat(colour, trim):
    collar = path("M-7 16C0 19 12 17 18 11L20.6 20C14 28-2 30-9.6 24Z", trim, stroke=BRASS, stroke_width=1.1, stroke_linejoin="round")
    braids = "".join(line(f"M-{w} {y}H{w - 4}", BRASS, 1.6) + dots(BRASS, 2.1, (-w, y), (w - 4, y)) for w, y in ((17, 39), (15, 49), (13, 59)))
    epaulettes = line("M-42 33L-27 28.6M30 24.6L45 30", BRASS, 4.6) + line("M-45 36V41M-41 35V40M44 32V38M48 33V39", BRASS, 1.5)
    return on_body(coat(colour) + collar + braids + epaulettes)


def robe(colour, trim):
    fur = path("M-9 20C-20 22-34 26-40 31-36 44-18 50-2 44 14 50 38 42 44 27 36 22 26 20 19 16.6 14 28-4 31-9 20Z", "#FFFAEE")
    tails = "".join(path(f"M{x} {y}l1.6 4.6h-3.2z", "#2B1C12") for x, y in ((-30, 31), (-19, 36), (-9, 34), (10, 35), (21, 31), (32, 28)))
    return on_body(coat(colour) + dots(trim, 1.9, (-19, 49), (-15, 53), (-10, 55.6), (6, 55.6), (11, 53), (15, 49)) + fur + tails + circle(-2, 58, 5.4, trim) + circle(-2, 58, 3, "#B53A2C"))


# --- accessories: none of them sits on the crown, so all of them go with any hair or hat

TEMPLE = "M-7-4L7-5.4"


def spectacles():
    return on_head(circle(-13.4, -3, 6.2, "#FFFFFF", fill_opacity=0.16, stroke="#4A3622", stroke_width=1.5) + line(TEMPLE, "#4A3622", 1.5))


def reading_glasses():
    return on_head(rect(-21, -7.4, 14, 10, 3, "#FFFFFF", fill_opacity=0.16, stroke="#8F2A20", stroke_width=1.9) + line("M-7-5L7-5.8", "#8F2A20", 1.9))


def sunglasses():
    lens = path("M-22-7.4H-6C-5.6 0-9 3.6-14.6 3.6-20 3.6-22.4-1-22-7.4Z", "#22303A", stroke=BRASS, stroke_width=1.1, stroke_linejoin="round")
    return on_head(lens + line("M-6-6.4L7-6", BRASS, 1.3) + line("M-18.6-1L-15-5", "#8FB4C4", 1.1))


def monocle():
    return on_head(circle(-13.4, -3, 6, "#FFFFFF", fill_opacity=0.2, stroke=BRASS, stroke_width=1.7) + line("M-9 1.6C-2 10-4 30 2 40 6 47 14 50 18 56", BRASS, 0.9))


def earring():
    return on_head(circle(8.4, 12.4, 4.4, stroke=BRASS, stroke_width=1.7) + circle(8.4, 8, 1.6, "#FBEABB"))


def flower():
    petals = "".join(place(oval(0, -4.6, 3.3, 4.2, "#E0705C"), 14, -13, turn=72 * n) for n in range(5))
    return on_head(path("M18-10C24-12 29-8 29-3 24-2 19-5 18-10Z", "#74A34B") + petals + circle(14, -13, 2.7, "#F3D592"))


def quill():
    vane = path("M8-6C10-20 22-33 39-37 37-30 35-28 31-26 33-25 33-24 32-22 26-14 16-10 8-6Z", "#F6EBD3", stroke="#B9A47C", stroke_width=0.7)
    return on_head(vane + path("M39-37C37-30 35-28 31-26L26-31C30-34 34-36 39-37Z", "#2F7389") + line("M2 0C10-10 20-22 33-32", "#8F7548", 1))


def wheat():
    grains = "".join(place(oval(-2.6, 0, 2.8, 1.2, "#C8922E"), -33 - 3 * n, 13.6 - 1.5 * n, turn=turn) for n in range(4) for turn in (-8, 62))
    return on_head(line("M-18 16.4C-26 16-34 14-44 8.6", "#C8922E", 1.1) + grains)


def scarf():
    wrap = path("M-9 17C0 23 13 20 20 12 26 16 27 24 23 29 12 37-5 38-14 30-16 25-14 20-9 17Z", "#E8A032")
    end = path("M8 32L21 28 26 55 13 58Z", "#D68C20") + line("M12.6 48L24 45.4M13.4 53L25 50.4", "#B53A2C", 2)
    return on_body(end + wrap + line("M-9 26C0 31 14 28 21 21", "#B97817", 1.5))


def neckerchief():
    cloth = path("M-8 18C0 22 12 20 18.6 13L21.6 19C17 30 6 38-4 44-9 36-12 27-8 18Z", "#B53A2C")
    knot = path("M20 16L31 11 29 19 33 25 21 21Z", "#94291E")
    return on_body(knot + cloth + dots(CREAM, 1.1, (-4, 26), (3, 26), (11, 24), (-3, 34), (4, 32)))


def pearls():
    string = ((-9, 24), (-8.4, 28.4), (-6, 32.4), (-2.2, 35), (2.4, 35.8), (7, 35), (11.2, 33), (14.8, 30), (17.6, 26.2), (19.4, 22))
    return on_body("".join(circle(x, y, 2.3, "#FFFAEE", stroke="#B9A47C", stroke_width=0.5) for x, y in string))


# --- trophies: a medallion at the lower right, because the level badge stands at the lower left


def medallion(ground, emblem):
    return place(circle(0, 1.6, 21, NIGHT, fill_opacity=0.3) + circle(0, 0, 20, span("brass", -20, 20)) + circle(0, 0, 17.4, ground) + emblem, 50, 54)


def cup(metal, ground):
    bowl = path("M-7.6-11H7.6C7.6-2 5 2 1.6 3V7H5.6V11H-5.6V7H-1.6V3C-5 2-7.6-2-7.6-11Z", metal)
    return medallion(ground, bowl + line("M-7.6-8C-14-9-13-1-6 0M7.6-8C14-9 13-1 6 0", metal, 1.6))


def horseshoe():
    shoe = line("M-6-9C-12-1-9 9.6 0 9.6 9 9.6 12-1 6-9", "#DCE2E6", 4.4)
    return medallion("#2B684E", shoe + dots("#2B684E", 0.8, (-8, -3), (-7.6, 4), (-3, 9), (3, 9), (7.6, 4), (8, -3)))


def summit():
    return medallion("#5E3B5F", place(fell("#F3D592", 7), 0.6, -1, 0.28))


def hammer():
    shaft = line("M-8 10L5-4", "#C39A5B", 3.4)
    return medallion("#37485C", shaft + place(path("M-7.4-3.8H7.4V3.8H-7.4Z", "#DCE2E6"), 4.6, -4.8, 1, 47))


def ball():
    return medallion("#84261B", circle(0, 0, 11, CREAM) + star(0, 0.4, 8.6, "#C9742B", 0.42))


# --- costumes: each function returns the head and the shoulders


def animal(body, fur, features):
    neck = path("M-10 0C-8 12-9 20-12 26L0 48 24 24C22 14 22 4 24-8Z", fur)
    return on_head(features), on_body(neck) + body


def hare():
    fur, light = "#A98A68", "#F1E4CC"
    ears = "".join(
        place(path("M-4 2C-9-10-6-26 1-33 8-25 9-10 4 2Z", colour) + path("M-1-3C-4-11-2-20 1-25 4-19 4-10 1-3Z", "#E2A79A"), x, -15, turn=turn)
        for x, turn, colour in ((3, 8, "#8E7152"), (12, 36, fur))
    )
    skull = path("M-29 11C-26 0-14-16 2-18 18-19 27-6 25 9 23 24 8 31-6 29-18 28-30 21-29 11Z", fur)
    muzzle = path("M-29 11C-22 10-14 13-12 20-11 24-10 27-6 29-18 28-30 21-29 11Z", light) + oval(-28, 10, 2.8, 2.2, "#B5605A")
    whiskers = line("M-19 15L-4 12M-19 17L-3 19", light, 0.8) + line("M-27 18C-24 21-20 21-17 19", "#6B4A34", 1.1)
    return animal(waistcoat("#6F4A6D", BRASS), fur, ears + skull + muzzle + whiskers + circle(-9, 0, 4.4, light) + circle(-9.6, 0, 2.9, EYE) + circle(-10.6, -1, 0.8, CREAM))


def fox():
    fur, light = "#CC6428", "#FBF1DC"
    ears = path("M-8-18L-4-42 10-22Z", "#9C4418") + path("M4-18L18-43 25-12Z", fur) + path("M11-19L17.4-34 20.6-16Z", "#3A2417")
    skull = path("M-39 8C-28 3-20-2-15-12-8-24 12-26 22-15 28-7 27 4 33 14L27 15 31 23C18 32-4 30-14 23-24 20-36 16-39 8Z", fur)
    cheeks = path("M-38 10C-26 12-14 8-4 8 8 8 18 16 31 23 18 32-4 30-14 23-24 20-35 16-38 10Z", light)
    eye = path("M-16-2C-14-6-9-7-5-5.6-7-1.6-12-.6-16-2Z", EYE) + line("M-32 14.6C-25 17-18 17-13 13.6", "#6B4A34", 1.1)
    return animal(jacket("#2F6B53", "#22503E"), light, ears + skull + cheeks + eye + oval(-38, 8, 3.4, 2.8, EYE))


def ram():
    wool, skin = "#FBF3E0", "#4A3F3C"
    fleece = curls(wool, (-8, -24, 9), (3, -29, 10), (15, -26, 11), (24, -14, 11), (26, 1, 11), (23, 15, 11), (14, 25, 11), (8, 0, 22))
    muzzle = path("M-12-19C-19-12-27 2-30 12-32 22-22 27-12 25 0 22 7 12 6-2 5-13-3-21-12-19Z", skin)
    horn = line("M3-19C16-31 34-17 28-1 24 9 10 8 10-1 10-7 18-8 19-3", "#8F6A34", 8.6) + line("M3-19C16-31 34-17 28-1 24 9 10 8 10-1 10-7 18-8 19-3", "#D9AE58", 6.4)
    marks = circle(-11, -4, 2.9, wool) + circle(-11.6, -4, 1.8, EYE) + line("M-28 12L-25 14M-27 20C-23 21.6-19 21-16 18", "#C9B9A8", 1.2)
    return animal(patterned_jumper("#8F3A2E", "#2F7389"), wool, fleece + muzzle + curls(wool, (-11, -21, 6), (-3, -20, 6)) + horn + marks)


# --- what chat's emotions add

HEART = "M0 47C-10 30-47 9-47-18-47-36-34-47-21-47-10-47-3-40 0-31 3-40 10-47 21-47 34-47 47-36 47-18 47 9 10 30 0 47Z"
EMOTIONS = {
    "tear": path("M0-14C4-6 9-1 9 5A9 9 0 0 1-9 5C-9-1-4-6 0-14Z", "#74B3C4", stroke="#FFF9EC", stroke_width=2),
    "heart": place(path(HEART, "#CC4436", stroke="#FFF9EC", stroke_width=7), scale=0.29),
    "anger": place(path(FLAME, "#CC4436", stroke="#FFF9EC", stroke_width=5) + place(path(FLAME, "#F0A93A"), 0, 11, 0.55), 0, 1.5, 0.52),
    "sleep": line("M-8-9H8L-8 9H8", "#FFF9EC", 7) + line("M-8-9H8L-8 9H8", "#2F7389", 3.8),
    "storm": path("M1 1L-4 9H0L-2 16 7 6H2L5 1Z", "#E8A032") + curls("#4E5260", (-9, -3, 6), (-2, -8, 7.6), (8, -4, 7), (0, -2, 5.6)),
}
