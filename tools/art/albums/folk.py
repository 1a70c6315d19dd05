"""The village folk of the album's cards: a portrait in a brass ring, with a thing of its trade."""
import re

import village
from backdrops import WIDTH, box
from paper import *
from svg import ART


def portrait(name):
    """The shipped portrait with its ground, 160 units across."""
    text = (ART / "portrait" / f"{name}.svg").read_text()
    return re.sub(r"</?svg[^>]*>", "", text)


def wallpaper(colour):
    stripes = "".join(path(box(x, -116, 12, 232), EDGE, fill_opacity=0.12) for x in range(-90, 96, 24))
    return path(box(-96, -116, WIDTH, 232), colour) + stripes


def villager(name, thing, at=(46, 66), scale=0.62):
    ring_around = circle(0, 0, 82, stroke=EDGE, stroke_width=9) + circle(0, 0, 81, stroke="#C9963E", stroke_width=4.5)
    return place(portrait(name) + ring_around, 0, -16) + place(thing, *at, scale)


def letter():
    return figure(
        solid("M-50-34H50V34H-50Z", "#FFF6E0"),
        crease("M-50-34L0 8L50-34M-50 34L-14-4M50 34L14-4", "#C9A976", 3),
        solid(oval(0, 8, 13), "#C8321F"),
    )


def wool():
    return figure(
        limb("M-58-46L50 40M58-46L-50 40", "#8A5A34", 5),
        solid(oval(0, 4, 42), "#C0568F"),
        crease(
            "M-32-16C-10-30 24-24 36-6M-38 2C-16-16 26-10 38 12M-34 22C-14 0 20 6 30 28M-18-30C-34 0-22 30-4 44M6-36C-10-8 0 26 18 40",
            "#F3C4DA",
            3,
        ),
    )


def crook():
    return figure(
        limb("M-30 84L14-40C20-74 64-70 54-34C50-22 38-22 34-30", "#8A5A34", 10), crease("M-22 62L10-30", "#C9925E", 3)
    )


def slate():
    return figure(
        solid("M-54-40H54V44H-54Z", "#8A5A34"),
        flat("M-44-30H44V34H-44Z", "#37444A"),
        crease("M-30-10V14M-36-4L-30-10M-10-10C2-18 10-4-10 14H8M20-10H34L26 0C40 2 34 18 20 12", EDGE, 3.4),
    )


def oar():
    return figure(
        limb("M-60 60L30-30", "#A8743F", 9),
        solid("M22-22C26-48 52-70 68-68C70-52 48-26 22-22Z", "#F1E4CC"),
        crease("M34-34L56-56", "#C8321F", 6),
    )


def flour():
    return figure(
        solid("M-34 60C-50 20-40-10-22-24C-30-38-26-46 0-44C26-46 30-38 22-24C40-10 50 20 34 60Z", "#E9D9B6"),
        limb("M-22-24H22", "#8A5A34", 5),
        crease("M0 2V40M-12 14Q0 12 0 24Q0 12 12 14M-12 28Q0 26 0 38Q0 26 12 28", "#C9843F", 3),
    )


TRADES = {
    "boatman": ("aldous", oar, "#6E9DA8"),
    "miller": ("hamid", flour, "#C9A56A"),
    "baker": ("amara", village.loaf, "#C27A4E"),
    "weaver": ("isla", wool, "#7E9A6A"),
    "shepherd": ("ewan", crook, "#5E8A8A"),
    "beekeeper": ("silas", village.honey, "#D0A848"),
    "blacksmith": ("jory", village.horseshoe, "#7C7F92"),
    "teacher": ("tilda", slate, "#A98CB0"),
    "postwoman": ("wren", letter, "#B9655A"),
    "landlady": ("maren", village.lantern, "#3F7A5E"),
}


def person(trade):
    name, thing, colour = TRADES[trade]
    return lambda: wallpaper(colour), lambda: villager(name, thing())
