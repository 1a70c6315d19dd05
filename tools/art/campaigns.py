"""The scenes of the local server's campaigns. They are downloads, so tools/content/make.py draws them during the build.

A bundle shows its scene through marketing/offers/parts/Scene, whose frame covers the corners.
"""
import re

from cards import PIPS
from goods import HEAP, chest, coupon, sack
from lobby import books, heather, tankard
from props import *
from svg import document
from views import inn

PIXELS_PER_UNIT = 1.5
MOST_PIXELS = 1.2e6  # The game decodes a scene within one frame, so a larger one gets a pixel for each unit.
GRADIENT = re.compile(r"<(linear|radial)Gradient.*?</\1Gradient>")
DUSK = ("#1D3A48", "#5C6558", "#E2A867")
DAY = ("#7FB4BE", "#F3DDAE", "#F8C98A")


def scene(width, height, body, scale=PIXELS_PER_UNIT):
    if width * height * scale**2 > MOST_PIXELS:
        scale = 1
    # `document` looks for gradients outside all groups.
    gradients = "".join(match[0] for match in GRADIENT.finditer(body))
    return document((width, height), GLOW + gradients + GRADIENT.sub("", body), scale=scale)


def treasure():
    return place(chest("".join(use("coin", x, y, 0.28) for x, y in HEAP)), 0, -48)


def money_bag():
    return footprint(40) + place(sack(), 0, -48)


def counter(width, top, bottom, cloth):
    """A table seen from the front and a little from above."""
    edge = bottom - 34
    return box(0, top, width, edge - top, cloth) + board(0, top - 6, width, 8) + box(0, edge, width, 34, WALNUT) + board(0, edge, width, 12)


# --- popups


def innkeeper():
    sign = (
        stroke("M-14 0V16M26 0V16", BEAM, 3)
        + plate(-32, 14, 76, 70, 12)
        + place(fell(GOLD), 7, 49, 0.58)
        + stroke("M-40 0H74M74 26Q70 4 46 1", BEAM, 6)
    )
    host = figure("maren", "#2F6B53", "#F4E6CA", ((-42, 98), (-68, 96)), ((54, 92), (30, 112)), apron("#EADBB8"),
                  place(gift(BRICK), -86, 90, 0.62))
    return scene(440, 560, (
        sky(440, 400, *DUSK)
        + stars((406, 40, 7), (356, 22, 4), (416, 230, 4))
        + ridge(440, 560, "#5F6650", 330, 300, 350)
        + ridge(440, 560, "#2C4C3F", 390, 420, 380)
        + stones(0, 0, 322, 560, "#5B5146")
        + faint("M322 0V560")
        + place(sign, 394, 96, mirror=True)
        + path(arch(154, 62, 264, 570), "#7C6F5E")
        + path(arch(154, 84, 220, 570), "#A8662E", stroke=BEAM, stroke_width=10)
        + glow(154, 250, 260)
        + place(host, 156, 250, 1.95, mirror=True)
        + place(heather(), 384, 556, 0.78)
    ))


def notice_board():
    def note(x, y, turn, pin, lines=3):
        text = "".join(box(-30, -20 + 17 * line, 60 - 14 * (line == lines - 1), 6, "#CDB892") for line in range(lines))
        return place(cut("M-44-50H44V38L30 54H-44Z", CREAM) + text + circle(0, -40, 7, pin), x, y, 1.1, turn)

    host = figure("maren", "#2F6B53", "#F4E6CA", ((-50, 74), (-76, 28)), ((54, 92), (30, 112)), apron("#EADBB8"))
    return scene(440, 600, (
        striped_wall(440, 600, "#24424A")
        + glow(220, 200, 320, 0.7)
        + rect(34, 56, 372, 300, 12, "#C59A63", stroke=OAK, stroke_width=18)
        + note(98, 132, -5, BRICK)
        + note(210, 124, 3, TARN, 2)
        + note(340, 136, 6, BRASS)
        + note(94, 272, 4, FELT, 2)
        + panelling(440, 440, 600)
        + place(host, 262, 262, 1.95)
        + place(heather(), 60, 592, 0.9)
    ))


def waiting_player():
    player = figure("aldous", "#7E3B2C", "#C9A063", ((-44, 96), (-56, 68)), ((46, 100), (8, 106)), waistcoat("#3F4A3A"),
                    place(card_fan(None, None, None, None, step=17), -62, 56, 0.78, -10))
    return scene(380, 520, (
        striped_wall(380, 520, "#24424A")
        + place(window(96, 150), 262, 70)
        + panelling(380, 290, 520)
        + place(hanging_lamp(26), 170)
        + place(player, 150, 214, 1.72, mirror=True)
        + counter(380, 416, 520, FELT)
        + glow(190, 450, 170, 0.5)
        + place(footprint(30) + tankard(), 52, 466, 1.05)
        + "".join(place(stack(coins), x, y, 1.1) for coins, x, y in ((5, 300, 456), (3, 336, 470), (1, 268, 474)))
        + f'<g transform="translate(180 452) scale(1.3 .62)">{place(playing_card(), -22, 0, 1, -8)}{place(playing_card("h"), 24, 2, 1, 10)}</g>'
    ))


def jeweller():
    def pan(x, y, load):
        return place(load + faint("M-36 66L0 0 36 66", GOLD, 1.6, 0.9) + path("M-40 66H40C32 84-32 84-40 66Z", span("brass", 62, 84)), x, y)

    vouchers = "".join(place(coupon(57, 35, "tarn") + star(0, 0, 20, GOLD), x, y, 0.46, turn) for x, y, turn in ((-6, 50, -14), (6, 54, 8)))
    scales = (
        footprint(44)
        + path("M-36 0C-30-14-8-12-5-26V-150H5V-26C8-12 30-14 36 0Z", span("brass", -190, 10))
        + pan(-70, -138, use("gem", -12, 52, 0.34, -12) + use("gem", 12, 50, 0.4, 12))
        + pan(70, -146, vouchers)
        + stroke("M-70-138Q0-160 70-146", GOLD, 5)
        + circle(0, -152, 9, span("brass", -161, -143))
    )
    trader = figure("amara", "#C98A2B", "#7E3B2C", ((-50, 80), (-66, 44)), ((48, 98), (14, 112)),
                    "".join(circle(x, y, 2.8, CREAM) for x, y in ((-15, 36), (-10, 44), (-3, 49), (5, 50), (13, 48), (20, 43), (25, 35))),
                    use("gem", -76, 8, 0.3, -10) + star(-92, -10, 7, CUT))
    wares = ((44, TARN, 52), (96, "#A276A0", 40), (146, "#74A34B", 60))
    return scene(420, 560, (
        striped_wall(420, 560, "#43304A")
        + glow(220, 220, 280, 0.7)
        + "".join(place(jar(colour, height), x, 104) for x, colour, height in wares)
        + board(0, 104, 190)
        + place(trader, 296, 216, 1.85)
        + counter(420, 446, 560, "#5E3B5F")
        + place(scales, 128, 506, 1.02)
        + "".join(use("gem", x, y, size, turn) for x, y, size, turn in ((286, 490, 0.4, -16), (330, 496, 0.3, 20), (366, 484, 0.24, 0)))
    ))


def tailor():
    tape = "M-14 24C-20 50-14 74-18 104M24 24C28 46 20 64 24 86"
    notches = "".join(f"M-19 {y}h3" for y in range(44, 104, 9)) + "".join(f"M22 {y}h3" for y in range(44, 86, 9))
    blade = path("M-2 0L0-38 4-4Z", "#D8D0C2") + circle(0, 9, 5.5, stroke=BRASS, stroke_width=2.6)
    shears = place(blade, turn=-16) + place(blade, turn=16, mirror=True)
    seamstress = figure("tilda", "#2C5C70", "#EFE3D2", ((-48, 84), (-60, 50)), ((48, 100), (12, 114)),
                        stroke(tape, GOLD, 5) + faint(notches, DARK_BRASS, 1, 1), place(shears, -69, 14, 1, -14))

    def bolt(x, y, colour):
        return circle(x, y, 22, colour) + faint(f"M{x} {y}a4 4 0 0 1 8 0 9 9 0 0 1-18 0 14 14 0 0 1 26-6", darker(colour, 0.45), 2, 0.9)

    def spool(colour):
        thread = box(-13, -40, 26, 38, colour) + faint("M-13-30l26-3M-13-21l26-3M-13-12l26-3")
        return thread + "".join(rect(-18, y, 36, 6, 2, "#C79A62") for y in (-44, -6))

    cloths = (BRICK, CREAM, TARN, OCHRE, FELT, "#A276A0")
    return scene(1280, 560, (
        striped_wall(1280, 560, "#503451")
        + glow(170, 250, 280, 0.7)
        + "".join(bolt(40 + 46 * index, 62, colour) for index, colour in enumerate(cloths))
        + board(0, 84, 310)
        + place(seamstress, 140, 232, 1.8, mirror=True)
        + panelling(1280, 440, 560)
        + place(spool(BRICK), 246, 436)
        + place(spool(OCHRE), 286, 436, 0.8)
    ))


def mirror():
    return scene(290, 400, (
        linear("glass", 0, 380, (0, "#4E8796", 1), (1, "#1D4453", 1))
        + path(arch(145, 8, 274, 398), NIGHT, fill_opacity=0.25)
        + path(arch(145, 4, 270, 394), span("walnut", 0, 400), stroke=span("brass", 0, 400), stroke_width=3)
        + path(arch(145, 20, 238, 324), "url(#glass)", stroke=span("brass", 0, 400), stroke_width=2.4)
        + path("M28 200L190 32 216 46 28 240ZM28 256L226 54 233 61 28 272Z", CUT, fill_opacity=0.08)
    ))


def mill_house():
    panes = "".join(rect(x, y, 22, 30, 3, "#FFD27A", stroke=BEAM, stroke_width=3) for x, y in ((-66, -124), (-11, -192), (-66, -66)))
    return (
        box(40, -246, 24, 70, "#6F5B49")
        + cut("M-100 0V-150L0-240 100-150V0Z", "#D9C49C")
        + stroke("M-98-148H98M-98-80H98M-24-148V0M-98 0V-148M98 0V-148", "#6B4526", 6)
        + panes
        + cut("M-124-136L0-252 124-136 112-126 0-228-112-126Z", "#8F4A35")
    )


def ripples(*places):
    return "".join(faint(f"M{x} {y}q10-8 20 0t20 0 20 0", CUT, 2.4, 0.5) for x, y in places)


def miller():
    man = figure("silas", "#5B6F3A", "#C9584A", ((-52, 80), (-86, 74)), ((58, 84), (40, 112)), apron("#EADBB8"))
    return scene(960, 380, (
        sky(960, 260, *DAY)
        + place(cloud("#FFF6E2"), 330, 56, 1.1)
        + place(cloud("#FFF6E2"), 610, 84, 0.8)
        + ridge(960, 380, "#B5B58A", 190, 150, 196, 170, 130, 176)
        + ridge(960, 380, "#86A06B", 226, 244, 220, 246, 226)
        + place(tree("#5B8256"), 650, 262, 1.2)
        + place(mill_house(), 790, 290, 1.02)
        + place(prize_wheel(280), 858, 240, 0.29)
        + box(0, 288, 960, 92, "#4E93A6")
        + faint("M0 288H960")
        + ripples((700, 312), (800, 322), (880, 306), (850, 352))
        + cut("M-4 270C200 250 480 262 620 300S760 360 800 384H-4Z", "#4F7A4C")
        + place(man, 130, 148, 1.62, mirror=True)
        + glow(480, 230, 210)
        + "".join(place(stack(coins), x, y, 1.7) for coins, x, y in ((6, 366, 344), (8, 588, 338)))
        + place(purse(FELT), 480, 350, 2.4)
        + place(stack(3), 622, 362, 1.7)
        + use("coin", 392, 334, 0.6)
        + place(flour_sack(), 42, 392, 1.3)
    ))


def mill_race():
    """The wall and the stream behind the wheel."""
    return scene(680, 680, (
        sky(680, 420, *DUSK)
        + stars((560, 44, 7), (636, 110, 5), (478, 28, 4))
        + ridge(680, 680, "#5F6650", 330, 300, 350, 290)
        + ridge(680, 680, "#2C4C3F", 420, 440, 400, 430)
        + place(tree("#3C6746"), 630, 540, 1.5)
        + stones(-20, 130, 450, 480, "#6A5E50")
        + cut("M-4-4H340L470 140H-4Z", "#7E3F2E")
        + faint("M0 34H372M0 70H404M0 106H438", BEAM, 2, 0.4)
        + box(0, 140, 430, 12, NIGHT, fill_opacity=0.3)
        + glow(60, 212, 90)
        + rect(34, 178, 46, 62, 4, "#FFD27A", stroke=BEAM, stroke_width=5)
        + stroke("M57 178V240M34 206H80", BEAM, 3)
        + box(0, 580, 680, 100, "#1F5668")
        + faint("M0 580H680")
    ))


def stream():
    """The water in front of the wheel."""
    crest = "M0 26" + "q17-16 34 0t34 0" * 10
    return scene(680, 80, path(crest + "V80H0Z", TARN) + faint(crest, CUT, 3, 0.7) + ripples((60, 58), (250, 64), (400, 54), (570, 62)))


def raffle_table():
    felt = radial("felt", 400, 300, 480, (0, "#3A7F61", 1), (0.45, FELT, 1), (1, "#123629", 1))
    coins = "".join(place(stack(coins), x, 574, 0.9) for coins, x in ((5, 30), (2, 84), (3, 716), (6, 770)))
    return scene(800, 580, (
        felt
        + box(0, 0, 800, 580, "url(#felt)")
        + bunting(-10, 400, 4, 34, 8, 42)
        + bunting(400, 810, 4, 34, 8, 42)
        + coins
    ))


def shop_front():
    """The slate on the right stays empty for the bundle's text."""
    goods = (
        place(money_bag(), 136, 340, 1.35)
        + place(treasure(), 290, 340, 1.75)
        + "".join(place(stack(coins), x, 340, 1.3) for coins, x in ((9, 420), (5, 464), (3, 196)))
    )
    return scene(960, 420, (
        stones(-20, 0, 1040, 420, "#4F5A55")
        + box(50, 60, 470, 290, "#3A2416", stroke=BEAM, stroke_width=14)
        + glow(285, 240, 250)
        + goods
        + board(30, 340, 510, 18)
        + place(awning(560, 112, 11, FELT, 26), 285, 22)
        + ridge(960, 420, "#2F3835", 398, 398)
        + stroke("M640 300L622 408M860 300L878 408", "#6B4526", 14)
        + rect(590, 60, 320, 290, 16, "#1E2A28", stroke=OAK, stroke_width=14)
        + rect(606, 76, 288, 258, 6, stroke=CUT, stroke_width=1.6, stroke_opacity=0.35)
        + place(heather(), 562, 412, 0.95)
    ))


def gallery():
    """The wall on which the bundle hangs five portraits."""
    nails = ((480, 30, 84), (262, 62, 128), (698, 62, 128), (96, 30, 78), (864, 30, 78))
    cords = "".join(faint(f"M{x - 36} {end + 14}L{x} {y} {x + 36} {end + 14}", GOLD, 2, 0.8) + circle(x, y, 5, BRASS) for x, y, end in nails)
    return scene(960, 400, (
        striped_wall(960, 400, "#28505C")
        + glow(480, 180, 340)
        + cords
        + panelling(960, 352, 400)
        + place(candle(), 96, 348)
        + place(books(), 190, 348, 0.7)
        + place(candle(), 864, 348)
        + place(heather(), 790, 348, 0.66)
    ))


def taproom(width, height, wall):
    joists = "".join(box(x, 0, 30, 40, darker(BEAM)) for x in range(50, width, 170))
    return striped_wall(width, height, wall) + panelling(width, height - 190, height) + box(0, 0, width, 26, BEAM) + joists


def invitation():
    host = figure("ewan", "#2C5C70", "#E6DCC6", ((-46, 90), (-70, 78)), ((44, 98), (12, 82)), waistcoat("#8F4A35"),
                  place(card_fan("s", "d", "h"), -6, 76, 0.72, -14))
    return scene(1160, 560, (
        taproom(1160, 560, "#6A4A32")
        + place(window(120, 190), 220, 84)
        + place(hanging_lamp(40), 110)
        + place(host, 136, 268, 1.9, mirror=True)
        + glow(770, 260, 420, 0.6)
    ))


def card_room(cloth, *suits):
    """The cloth behind the tables of one category of the variant room."""
    pips = "".join(
        place(path(PIPS[suits[(row + column) % len(suits)]], lighter(cloth, 0.07)), 39 + 78 * column - row % 2 * 39, 20 + 70 * row, 0.3)
        for row in range(2, 11)
        for column in range(13)
    )
    return scene(936, 750, box(0, 0, 936, 750, cloth) + pips + glow(468, 440, 480, 0.5) + box(0, 0, 936, 150, WALNUT) + board(0, 146, 936, 8), 1)


def harvest_fair():
    """A whole popup. IMSTemplatePopup sets its size, and lays the offers over the lower half."""
    title = use("word-village-fair", 328, 109, 0.62, fill=darker(WALNUT)) + use("word-village-fair", 328, 106, 0.62, fill="#FBEABB")

    def tent(colour):
        stripes_and_flag = "M-20 0V-26L0-54-7-26V0ZM20 0V-26L0-54 7-26V0ZM0-54V-68L14-63 1-58Z"
        return cut("M-34 0V-26L0-54 34-26V0Z", CREAM) + path(stripes_and_flag, colour)

    pumpkins = ((OCHRE, 108, 0.8), ("#C9B27A", 150, 0.5), (BRICK, 552, 0.7), (OCHRE, 514, 0.46))
    view = (
        sky(656, 210, "#3A3550", "#9A5B48", "#F0B060")
        + ridge(656, 210, "#8A5E40", 150, 128, 158, 150, 124, 146)
        + "".join(place(tent(colour), x, y, size) for colour, x, y, size in ((BRICK, 256, 180, 0.62), (TARN, 330, 182, 0.8), (FELT, 402, 180, 0.62)))
        + ridge(656, 210, "#B9832F", 166, 176, 182, 178, 164)
        + ridge(656, 210, "#6B4A24", 192, 202, 196, 202, 190)
        + bunting(4, 328, 2, 18, 9, 24)
        + bunting(328, 652, 2, 18, 9, 24)
        + "".join(place(sheaf(), x, 205, size) for x, size in ((52, 0.95), (604, 0.95)))
        + "".join(place(pumpkin(colour), x, 205, size) for colour, x, size in pumpkins)
        + title
    )
    opening = "M34 22H666a12 12 0 0 1 12 12V220a12 12 0 0 1-12 12H34a12 12 0 0 1-12-12V34a12 12 0 0 1 12-12Z"
    return scene(700, 504, (
        rect(1, 1, 698, 502, 26, span("walnut", 0, 504), stroke=span("brass", 0, 504), stroke_width=2)
        + rect(10, 10, 680, 484, 19, span("paper", 0, 504), stroke=BRASS, stroke_width=2)
        + place(view, 22, 22)
        + path("M19 19H681V235H19Z" + opening, span("paper", 0, 504), fill_rule="evenodd")
        + path(opening, stroke=span("brass", 22, 232), stroke_width=2.4)
    ), 1)


# --- banners


def guest_room():
    windows = "".join(place(window(86, 170), x, 110) for x in (26, 1246))
    ledge = place(candle(), 68, 398) + place(tankard(), 1290, 398, 0.8)
    return scene(1358, 592, taproom(1358, 592, "#24424A") + windows + glow(679, 280, 560, 0.6) + ledge)


def market_square():
    return scene(1358, 592, (
        sky(1358, 420, *DUSK)
        + ridge(1358, 592, "#4C6253", 300, 260, 320, 280, 250, 310)
        + stones(-30, 440, 1460, 180, "#3A2C22")
        + faint("M0 440H1358")
        + "".join(bunting(left, left + 453, 0, 16, 11, 28) for left in (0, 453, 906))
    ), 1)


def stall_card(body, ground):
    """A card of the market. Its lower part is dark, for the amount and the button."""
    return body + ridge(378, 440, ground, 256, 250, 256, 250)


def drover():
    woman = figure("isla", "#9A4A36", "#E9D9B8", ((-50, 80), (-66, 58)), ((46, 98), (14, 110)), "",
                   stroke("M-76 190V-26C-76-50-104-48-102-28", "#C79A62", 5))
    return scene(378, 440, stall_card(
        sky(378, 230, "#3A3550", "#8A6478", "#E8B070")
        + ridge(378, 440, "#6F6274", 170, 140, 176, 150)
        + ridge(378, 440, "#4F6B4C", 204, 190, 210)
        + place(sheep(), 330, 206, 0.62)
        + place(woman, 74, 146, 1.1, mirror=True)
        + place(sheep(), 336, 258, 0.9)
        + glow(230, 200, 110)
        + place(purse(BRICK), 236, 258, 1.25),
        "#3B2740",
    ))


def market_gift():
    return scene(378, 440, stall_card(
        striped_wall(378, 440, "#28505C")
        + glow(189, 180, 170)
        + stars((84, 110, 9), (300, 100, 7), (322, 150, 5))
        + place(heather(), 60, 262, 0.9)
        + place(gift(OCHRE), 296, 262, 0.7)
        + place(gift(BRICK), 184, 262, 1.7),
        "#173540",
    ))


def market_store():
    """A picture banner: nothing frames it, so it brings its own frame."""
    keeper = figure("hamid", "#40566B", "#D9C9A8", ((-50, 80), (-68, 58)), ((46, 90), (16, 94)), apron("#B98F5A"))
    view = (
        sky(362, 330, *DUSK)
        + ridge(362, 424, "#3B5A44", 230, 200, 240, 214)
        + glow(181, 220, 176)
        + box(26, 60, 12, 290, "#5E3D26")
        + box(324, 60, 12, 290, "#5E3D26")
        + place(keeper, 244, 196, 1.2)
        + place(awning(346, 86, 7, FELT, 18), 181, 26)
        + box(0, 330, 362, 94, WALNUT)
        + board(0, 322, 362, 16)
        + place(treasure(), 98, 323, 1.05)
        + place(stack(4), 166, 323)
        + use("coin", 144, 230, 0.3)
        + place(fell(GOLD), 181, 382, 0.7)
        + faint("M40 392H130M232 392H322", GOLD, 1.6, 0.7)
    )
    return scene(378, 440, (
        place(view, 8, 8)
        + frame(378, 440)
    ), 2)


def content_files():
    return {
        "Offers/welcome-back.bundle/scene.svg": innkeeper(),
        "Offers/notice.bundle/scene.svg": notice_board(),
        "Offers/top-up.bundle/scene.svg": waiting_player(),
        "Offers/gem-swap.bundle/scene.svg": jeweller(),
        "Offers/tailor.bundle/scene.svg": tailor(),
        "Offers/tailor.bundle/mirror.svg": mirror(),
        "Offers/lucky-purse.bundle/scene.svg": miller(),
        "Offers/wheel.bundle/scene.svg": mill_race(),
        "Offers/wheel.bundle/stream.svg": stream(),
        "Offers/wheel.bundle/disc.svg": scene(580, 580, place(prize_wheel(288), 290, 290)),
        "Offers/raffle.bundle/scene.svg": raffle_table(),
        "Offers/store-news.bundle/scene.svg": shop_front(),
        "Offers/new-look.bundle/scene.svg": gallery(),
        "Offers/invitation.bundle/scene.svg": invitation(),
        "Offers/oklahoma-tables.bundle/scene.svg": card_room("#1F4652", "D", "S"),
        "Offers/jokers-tables.bundle/scene.svg": card_room("#43304A", "H", "C"),
        "Offers/harvest-fair.svg": harvest_fair(),
        "Banners/guest-tables.bundle/scene.svg": guest_room(),
        "Banners/market-day.bundle/scene.svg": market_square(),
        "Banners/market-purse.bundle/scene.svg": drover(),
        "Banners/market-gift.bundle/scene.svg": market_gift(),
        "Banners/market-store.svg": market_store(),
        "Store/harvest.bundle/awning.svg": scene(1540, 76, place(awning(1536, 62, 25, OCHRE, 18), 770, 6)),
        "Store/harvest.bundle/harvest.svg": scene(130, 130, place(sheaf(), 48, 124) + place(pumpkin(), 94, 124, 0.9), 2),
    }
