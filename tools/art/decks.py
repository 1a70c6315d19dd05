"""Card decks to be won. Each is the shipped deck in other inks, with a back and a pack of its own.

Warm inks stay with the red suits and cool ones with the black suits, as in the shipped deck.
"""
import re
from math import cos, pi, sin

import cards
from shapes import *
from svg import ART, document, save

PIXELS_PER_UNIT = 2
CARD = cards.SIZE
FAN = (300, 240)
PAPER = ("#FFFDF6", "#FDF5E4", "#F5E7CB")
CUTS = (cards.CREAM, "#FDF3DC", "#FDF6E6")  # Where the paper shows through a figure.
GOLD = "#E3B65E"


def lattice(draw, step=21):
    """Repeats a motif in staggered rows across the back."""
    return "".join(
        draw(76 + (column + row % 2 / 2) * step, 108.5 + row * step * 0.72)
        for row in range(-6, 7)
        for column in range(-3, 3)
        if abs((column + row % 2 / 2) * step) < 56
    )


def back(cloth, pattern):
    return (
        use("card-blank")
        + rect(9, 9, 134, 199, 6, cloth)
        + pattern
        + rect(11.6, 11.6, 128.8, 193.8, 4.5, stroke="#C99748", stroke_width=1.4)
        + circle(76, 108.5, 27, cloth, stroke=GOLD, stroke_width=2)
        + circle(76, 108.5, 23.4, stroke=GOLD, stroke_width=0.8)
        + place(fell("#F1CF8A"), 77, 108, 0.38)
    )


def blossom(x, y):
    petals = "".join(circle(x + 3.2 * sin(n * 2 * pi / 5), y - 3.2 * cos(n * 2 * pi / 5), 2.2, "#C39BC0") for n in range(5))
    return petals + circle(x, y, 1.5, "#F3D592")


def starlight(x, y):
    return star(x, y, 6.4, "#F3D592", 0.18) if round(y / 15.12) % 2 else circle(x, y, 1.4, "#AFC3E6")


def ear(x, y):
    grains = "".join(circle(x + side * 1.8, y - 4 + 2.9 * n, 1.4, "#F3D592") for n in range(4) for side in (-1, 1))
    return stroke(f"M{x} {y - 5}V{y + 8}", "#D9A64E", 0.9) + grains


JOKERS = {"small": ("#532C52", "#7A4577"), "big": ("#164656", "#276B80")}  # their shipped inks

# Id: cloth of the pack, back, paper from top to bottom, and the light and dark ink of each suit. A dark paper needs inks
# for the jokers too.
DECKS = {
    "1": (
        "#1B4A5A",
        cards.back_of_tarn(),
        ("#FBFEFE", "#EEF6F6", "#D9E9EB"),
        {"S": ("#14375A", "#0A2038"), "H": ("#C22B45", "#8E1730"), "D": ("#D9662E", "#A04314"), "C": ("#127A86", "#094F59")},
    ),
    "2": (
        "#5E3B5F",
        back("#5E3B5F", lattice(blossom)),
        ("#FFFBFB", "#FAF0F3", "#EDDCE6"),
        {"S": ("#33234F", "#1D1233"), "H": ("#B01E56", "#7E103B"), "D": ("#C9622B", "#944014"), "C": ("#47733A", "#2B4D21")},
    ),
    "3": (
        "#1A2340",
        back("#1A2340", lattice(starlight)),
        ("#2E3A60", "#232D4E", "#1A2340"),
        {"S": ("#C9D6F0", "#8494BD"), "H": ("#FF7D8A", "#C9485C"), "D": ("#FFB454", "#C97F22"), "C": ("#6FD9B0", "#35997A"),
         "small": ("#D79AD6", "#BE7DBC"), "big": ("#6FC3DC", "#52A9C3")},
    ),
    "4": (
        "#84401F",
        back("#84401F", lattice(ear)),
        ("#FFFCF2", "#FCF2DA", "#F0DFBA"),
        {"S": ("#3B2A1E", "#21160E"), "H": ("#B8321F", "#84200F"), "D": ("#C9741B", "#93500C"), "C": ("#4E6B2A", "#33491A")},
    ),
}


def shipped(name):
    """The elements of a shipped card, without the enclosing svg element."""
    return "".join((ART / "card" / f"{name}.svg").read_text().splitlines()[1:-1])


def reinked(art, paper, inks):
    colours = dict(zip(PAPER, paper)) | dict.fromkeys(CUTS, paper[1])
    for suit, (_, *shipped_inks) in cards.SUITS.items():
        colours.update(zip(shipped_inks, inks[suit]))
    for joker, shipped_inks in JOKERS.items():
        colours.update(zip(shipped_inks, inks.get(joker, shipped_inks)))
    return re.sub("#[0-9A-F]{6}", lambda colour: colours.get(colour[0], colour[0]), art)


def fan(back_art, ace, king):
    """A back and two faces, as the deck is shown in lists."""
    gradients = "".join(re.findall("<linearGradient.*?</linearGradient>", back_art + ace + king))
    spread = ""
    for art, x, y, turn in ((ace, 96, 126, -15), (king, 150, 116, 0), (back_art, 204, 126, 15)):
        body = re.sub("<linearGradient.*?</linearGradient>", "", art)
        spread += place(place(use("card-shadow") + body, -76, -108.5), x, y, 0.88, turn)
    return gradients + spread


def pack(cloth):
    """The front, a side and the lid of the deck's box."""

    def board(width, height):
        return rect(0, 0, width, height, 5, cloth) + rect(4, 4, width - 8, height - 8, 3, stroke=GOLD, stroke_width=1.4)

    front = board(168, 230) + rect(9, 9, 150, 212, 2, stroke=GOLD, stroke_width=0.6)
    front += circle(84, 104, 46, stroke=GOLD, stroke_width=2.4) + place(fell("#F1CF8A"), 85, 102, 0.66)
    front += "".join(place(path(cards.PIPS[suit], "#F1CF8A"), 45 + 26 * n, 186, 0.17) for n, suit in enumerate("SHCD"))
    side = board(22, 230) + rect(0, 0, 22, 230, 5, NIGHT, fill_opacity=0.3)
    return {
        "Pack_Front": ((168, 230), front),
        "Pack_Side": ((22, 230), side),
        "Pack_Top": ((204, 34), board(204, 34) + star(102, 17, 9, "#F1CF8A", 0.2)),
    }


def content_files():
    """Each deck's bundle, its image for lists, and its back for the opponent's hand. The faces are numbered in the table's order."""
    faces = {f"Cards_{13 * s + r}": rank + suit for s, suit in enumerate("DCHS") for r, rank in enumerate(cards.CODES)}
    faces |= {"Joker_1": "joker-small", "Joker_2": "joker-big"}
    files = {}
    for deck, (cloth, back_art, paper, inks) in DECKS.items():
        art = {name: (CARD, reinked(shipped(card), paper, inks)) for name, card in faces.items()}
        art |= {"Card_Back": (CARD, back_art), **pack(cloth)}
        folder = f"CardDecks/deck_{deck}"
        for name, (size, body) in art.items():
            files[f"{folder}.bundle/{name}.svg"] = document(size, body, scale=PIXELS_PER_UNIT)
        files[f"{folder}.bundle/Deck_full.svg"] = document(CARD, cards.stock(back_art), cards.STOCK_MARGIN, scale=PIXELS_PER_UNIT)
        files[f"{folder}_back.svg"] = document(CARD, back_art, scale=PIXELS_PER_UNIT)
        # The back's plain paper must not take the place of the faces' own.
        shown = fan(back_art.replace(use("card-blank"), rect(0.6, 0.6, 150.8, 215.8, 11, PAPER[1])), art["Cards_51"][1], art["Cards_37"][1])
        files[f"{folder}_fan.svg"] = document(FAN, shown, scale=PIXELS_PER_UNIT)
    return files


def draw():
    save("decks/classic", FAN, fan(use("back-of-fell"), shipped("AS"), shipped("KH")))
    veiled = back("#8A7A62", lattice(lambda x, y: circle(x, y, 1.6, "#B5A485")))
    save("decks/coming", FAN, fan(veiled, veiled, veiled))
    spinner = "".join(place(circle(0, -36, 4 + n * 0.6, GOLD, fill_opacity=round(0.3 + n * 0.08, 2)), 48, 48, turn=40 * n) for n in range(9))
    save("decks/spinner", (96, 96), spinner)
    for name, (size, body) in pack("#174434").items():
        save("decks/" + name.lower().replace("_", "-"), size, body)
