"""Icons of the kinds of goods, and the piles of coins and gems that the store sells."""
import math

from shapes import NIGHT, circle, path, place, rect, stroke, use
from svg import save

CREAM = "#FFF9EC"
INK = "#3A2313"
BRASS = "url(#brass-m50-50)"
PACK_COLOURS = {1: "moss", 2: "tarn", 3: "heather", 4: "rowan", 5: "walnut"}


def icon(name, body):
    save("goods/" + name, (120, 120), body, corner=(-60, -60))


def shade(colour):
    return f"url(#{colour}-m54-54)"


def outlined(line, fill, edge=INK, width=3):
    return path(line, fill, stroke=edge, stroke_width=width, stroke_linejoin="round")


def star(x, y, radius, fill="#F3D592"):
    points = []
    for step in range(10):
        reach = radius * (1 if step % 2 == 0 else 0.46)
        angle = step * math.pi / 5
        points.append(f"{x + reach * math.sin(angle):.1f} {y - reach * math.cos(angle):.1f}")
    return path("M" + "L".join(points) + "Z", fill)


def stars(count, y, radius=6.5):
    return "".join(star((index - (count - 1) / 2) * radius * 2.05, y, radius) for index in range(count))


def plus(x, y):
    return (
        circle(x, y, 16, f"url(#moss-m54-0)", stroke=CREAM, stroke_width=2.5)
        + stroke(f"M{x - 7} {y}h14M{x} {y - 7}v14", CREAM, 4.5)
    )


def coupon(half_width, half_height, colour):
    """A ticket with a notch in each short side."""
    w, h, notch = half_width, half_height, half_height * 0.26
    line = (
        f"M{-w + 7} {-h}H{w - 7}q7 0 7 7V{-notch}a{notch} {notch} 0 0 0 0 {2 * notch}V{h - 7}q0 7-7 7"
        f"H{-w + 7}q-7 0-7-7V{notch}a{notch} {notch} 0 0 0 0 {-2 * notch}V{-h + 7}q0-7 7-7Z"
    )
    inset = notch + 4
    return (
        place(path(line, NIGHT, fill_opacity=0.22), 0, 3)
        + outlined(line, shade(colour), "#DFAF55")
        + rect(inset - w, 7 - h, 2 * (w - inset), 2 * h - 14, 5, stroke=CREAM, stroke_width=1.6, stroke_opacity=0.55)
    )


def pack(colour):
    crimp = "".join(f"M{x} -53v8M{x} 45v8" for x in range(-33, 34, 6))
    return (
        rect(-39, -51, 78, 109, 7, NIGHT, fill_opacity=0.22)
        + rect(-39, -54, 78, 108, 7, shade(colour), stroke="#DFAF55", stroke_width=3)
        + path(crimp, stroke=CREAM, stroke_width=1.4, stroke_opacity=0.3)
        + path("M-37 -43H-8L-37 20Z", "#FFFFFF", fill_opacity=0.1)
        + rect(-37.5, -22, 75, 24, 0, NIGHT, fill_opacity=0.38)
    )


def torn_edge(y):
    """From the left side of a pack to its right one."""
    return "".join(f"L{x} {y + (-3.5 if index % 2 else 3) + (index * 5) % 3}" for index, x in enumerate(range(-32, 34, 5)))


def torn_pack(colour):
    """A pack without its upper edge, and the light in it."""
    return (
        rect(-39, -36, 78, 94, 7, NIGHT, fill_opacity=0.22)
        + path(f"M-39 -40{torn_edge(-44)}L39 -40V-30H-39Z", "#3A2313")
        + path("M-36 -30Q0 -60 36 -30Z", "#FBEABB", fill_opacity=0.85)
        + path(f"M-39 -34{torn_edge(-36)}L39 -34V47q0 7-7 7H-32q-7 0-7-7Z", shade(colour), stroke="#DFAF55", stroke_width=3, stroke_linejoin="round")
        + path("M-37 -28H-19L-37 20Z", "#FFFFFF", fill_opacity=0.1)
        + rect(-37.5, -22, 75, 24, 0, NIGHT, fill_opacity=0.38)
    )


def pack_strip(colour):
    """The edge that was torn off."""
    crimp = "".join(f"M{x} -53v8" for x in range(-33, 34, 6))
    return (
        path(f"M-39 -36{torn_edge(-38)}L39 -36V-47q0-7-7-7H-32q-7 0-7 7Z", shade(colour), stroke="#DFAF55", stroke_width=3, stroke_linejoin="round")
        + path(crimp, stroke=CREAM, stroke_width=1.4, stroke_opacity=0.3)
    )


def card(emblem="", fill=shade("paper")):
    return rect(-34, -48, 68, 96, 8, fill, stroke="#8F5F20", stroke_width=2.6) + emblem


def medal(colour, emblem):
    return circle(0, 3, 53, NIGHT, fill_opacity=0.22) + circle(0, 0, 53, BRASS) + circle(0, 0, 46, shade(colour)) + emblem


SPADE = "M0-26C10-12 24-4 24 7 24 18 10 21 3 13 4 20 6 24 10 27H-10C-6 24-4 20-3 13-10 21-24 18-24 7-24-4-10-12 0-26Z"
CAP = "M-24 14C-24 0-28-8-36-8-28-22-14-16-8-4-10-16-6-26 0-30 6-26 10-16 8-4 14-16 28-22 36-8 28-8 24 0 24 14Z"


def jester_cap(fill):
    bells = "".join(circle(x, y, 4.5, "#DFAF55") for x, y in ((-36, -6), (0, -31), (36, -6)))
    return path(CAP, fill) + rect(-26, 12, 52, 9, 3, "#DFAF55") + bells


def coin_stack(x, base, height):
    body = ""
    for level in range(height):
        y = base - level * 7
        shift = x + (level * 7 % 3 - 1) * 0.8
        body += path(f"M{shift - 18} {y - 7}v7a18 6.5 0 0 0 36 0v-7Z", "#B37E30", stroke="#7A4F16", stroke_width=1.2)
        body += (
            f'<ellipse cx="{shift}" cy="{y - 7}" rx="18" ry="6.5" fill="#F3D592" stroke="#B37E30" stroke-width="1.2"/>'
        )
    return body


def ground(width):
    return f'<ellipse cx="0" cy="48" rx="{width}" ry="8" fill="{NIGHT}" fill-opacity="0.2"/>'


def sack():
    return (
        outlined("M-14-26C-44-4-48 48-16 48H16C48 48 44-4 14-26Z", shade("oak"), "#6B4526", 2)
        + outlined("M-14-26L-24-46Q-12-40-6-47 2-40 9-47 14-41 24-46L14-26Z", "#D0A06C", "#6B4526", 2)
        + rect(-17, -30, 34, 8, 4, "#B53A2C")
        + use("coin", 0, 14, 0.38)
    )


def chest(contents):
    return (
        outlined("M-42-4L-36-46H36L42-4Z", shade("walnut"), "#DFAF55")
        + contents
        + rect(-46, -2, 92, 50, 5, shade("oak"), stroke="#6B4526", stroke_width=2)
        + "".join(rect(x, -2, 10, 50, 1, "url(#brass-0-50)") for x in (-36, 26))
        + rect(-48, -5, 96, 9, 3, "url(#brass-m5-6)")
        + rect(-8, 2, 16, 20, 4, "url(#brass-0-24)")
        + circle(0, 11, 3, INK)
    )


HEAP = ((-28, -8), (28, -8), (-15, -20), (15, -20), (0, -28), (-10, -5), (11, -5))


def piles():
    def coin(x, y, scale=0.42):
        return use("coin", x, y, scale)

    def gem(x, y, scale, turn=0):
        return use("gem", x, y, scale, turn)

    for number, body in enumerate(
        (
            ground(42) + coin_stack(-16, 42, 4) + coin(16, 24, 0.48),
            ground(50) + coin_stack(-2, 32, 8) + coin_stack(-30, 42, 5) + coin(24, 25, 0.48),
            ground(57) + coin_stack(-14, 28, 10) + coin_stack(22, 30, 7) + coin_stack(-37, 42, 6)
            + coin_stack(38, 44, 3) + coin(2, 27, 0.46),
            ground(54) + place(sack(), -8) + coin_stack(38, 45, 4),
            ground(58) + coin_stack(38, 34, 9) + place(sack(), -6) + coin_stack(-40, 46, 4) + coin(36, 34, 0.36),
            ground(58) + chest("".join(coin(x, y, 0.28) for x, y in HEAP)) + coin_stack(-40, 50, 3) + coin(41, 38, 0.32),
        ),
        1,
    ):
        icon(f"coins-{number}", body)
    for number, body in enumerate(
        (
            gem(-22, 10, 0.72, -14) + gem(16, 0, 0.88, 10),
            gem(0, -18, 0.88) + gem(-29, 20, 0.6, -16) + gem(29, 20, 0.6, 16),
            ground(58) + chest("".join(gem(x, y - 2, 0.34, x) for x, y in HEAP)) + gem(40, 38, 0.36, 16),
        ),
        1,
    ):
        icon(f"gems-{number}", body)


def die(pips):
    return rect(-27, -27, 54, 54, 11, shade("paper"), stroke="#8F5F20", stroke_width=2.6) + "".join(
        circle(x * 14, y * 14, 5, "#B53A2C" if len(pips) == 3 else INK) for x, y in pips
    )


def draw():
    icon("voucher", coupon(57, 35, "tarn"))
    friends = "".join(circle(x, -9, 8, CREAM) + path(f"M{x - 14} 18a14 16 0 0 1 28 0Z", CREAM) for x in (-16, 16))
    icon("voucher-friends", coupon(57, 35, "heather") + friends)
    save("goods/voucher-wide", (180, 104), coupon(87, 48, "tarn"), corner=(-90, -51))
    icon("ticket", place(coupon(52, 30, "rowan") + star(0, 1, 18), turn=-16))

    for rarity, colour in PACK_COLOURS.items():
        icon(f"pack-{rarity}", pack(colour) + stars(rarity, -10))
        icon(f"pack-{rarity}-torn", torn_pack(colour) + stars(rarity, -10))
        icon(f"pack-{rarity}-strip", pack_strip(colour))
        icon(f"pack-{rarity}-plus", pack(colour) + stars(rarity, -10) + plus(40, -41))
    for rarity, colour in ((4, "rowan"), (5, "walnut"), (6, "tarn")):
        mark = place(path(SPADE, "#F3D592"), 0, 18, 0.42) if rarity == 6 else stars(rarity, 18, 5.6)
        icon(f"wild-{rarity}", place(card(place(jester_cap(CREAM), 0, -14, 0.7) + mark, shade(colour)), scale=1.12))

    icon("extra-coins", use("coin", -4, 2, 0.92) + plus(36, -36))
    icon(
        "no-ads",
        medal("paper", rect(-27, -19, 54, 38, 6, "#2F7389") + path("M-8-11L12 0-8 11Z", CREAM))
        + circle(0, 0, 42, stroke="#B53A2C", stroke_width=9)
        + stroke("M-29 29L29-29", "#B53A2C", 9),
    )
    icon(
        "heart",
        outlined("M0 48C-30 26-52 6-52-18-52-46-14-54 0-26 14-54 52-46 52-18 52 6 30 26 0 48Z", shade("rowan"), "#84261B")
        + stroke("M-40-18Q-38-32-24-32", "#F6CFC4", 5),
    )
    icon(
        "crown",
        outlined("M-42 30L-50-26-22-2 0-40 22-2 50-26 42 30Z", BRASS, "#7A4F16")
        + rect(-44, 24, 88, 16, 5, "url(#brass-24-40)", stroke="#7A4F16", stroke_width=3)
        + "".join(circle(x, y, 7, CREAM, stroke="#7A4F16", stroke_width=2.5) for x, y in ((-50, -28), (0, -42), (50, -28)))
        + path("M0-8L9 5 0 18-9 5Z", "#8B5C88"),
    )
    icon(
        "dice",
        place(die(((-1, -1), (0, 0), (1, 1))), 22, -20, turn=18)
        + place(die(((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))), -20, 16, 1.08, -12),
    )
    icon(
        "ball",
        circle(0, 3, 50, NIGHT, fill_opacity=0.22)
        + circle(0, 0, 50, shade("tarn"))
        + circle(0, -2, 28, CREAM)
        + stroke("M-11-15H12L-3 14", INK, 7),
    )
    icon(
        "hammer",
        place(
            rect(-7, -20, 14, 78, 6, shade("oak"), stroke="#6B4526", stroke_width=2.4)
            + rect(-34, -48, 68, 38, 8, "url(#brass-m48-m10)", stroke="#7A4F16", stroke_width=2.6)
            + path("M-22-48v38M22-48v38", stroke="#7A4F16", stroke_width=2),
            -4,
            2,
            turn=32,
        ),
    )
    icon("more", medal("walnut", "".join(circle(x, 0, 7, CREAM) for x in (-22, 0, 22))))

    icon("block-breaker", medal("rowan", rect(-25, -27, 50, 50, 7, CREAM) + stroke("M4-27L-7-8 8 2-4 23", "#84261B", 5)))
    icon(
        "magnet",
        medal(
            "tarn",
            path("M-18-14V4a18 18 0 0 0 36 0V-14", stroke="#E48A77", stroke_width=15)
            + path("M-18-28v14M18-28v14", stroke=CREAM, stroke_width=15),
        ),
    )
    icon("bingo-joker", medal("heather", place(jester_cap(CREAM), 0, 2, 0.9)))
    fan = "".join(place(card(), turn * 0.75, abs(turn) * 0.2 - 4, 0.54, turn) for turn in (-22, 22, 0))
    icon("card-boom", medal("rowan", fan))
    icon("sure-pack", medal("moss", place(card(stroke("M-16 2L-4 16 18-14", "#4B7531", 9)), 0, -2, 0.66)))
    icon("rarity", medal("heather", star(0, -6, 23) + star(-25, 14, 12) + star(25, 14, 12)))
    icon("wild-boost", medal("tarn", place(card(place(jester_cap("#B53A2C"), 0, 2, 0.72)), 0, -2, 0.66)))
    icon("ace-boost", medal("walnut", place(card(path(SPADE, "#1A2233")), 0, -2, 0.66)))
    corners = "".join(star(x, y, 14) for x in (-21, 21) for y in (-20, 20))
    icon("four-stars-boost", medal("walnut", corners))
    icon("five-stars-boost", medal("walnut", corners + star(0, 0, 14)))
    piles()
