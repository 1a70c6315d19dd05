"""Scenes inside the inn, in the size and frame of the views of the fell."""
from lobby import books, heather, lantern, tankard
from people import FIGURES
from shapes import *
from svg import save
from views import CUT, HEIGHT, RADIUS, WIDTH, ground

OAK, DARK_OAK = "#7A5233", "#321E12"


def cut(line, fill):
    """A shape with the thin cream edge of cut paper."""
    return path(line, fill, stroke=CUT, stroke_width=1.4, stroke_opacity=0.5, stroke_linejoin="round")


def room(name, lamp, contents):
    """A panelled wall, lit from the point `lamp`, behind the contents."""
    boards = "".join(rect(x, 0, 1.6, HEIGHT, 0, NIGHT, fill_opacity=0.22) for x in range(50, WIDTH, 50))
    save(
        "view/" + name,
        (WIDTH, HEIGHT),
        linear("wall", 0, HEIGHT, (0, "#3A2415", 1), (1, "#553722", 1))
        + radial("halo", *lamp, 250, (0, LIGHT, 0.6), (0.45, LIGHT, 0.2), (1, LIGHT, 0))
        + radial("glow", 0, -54, 60, (0, LIGHT, 0.5), (1, LIGHT, 0))
        + shadow(0, 0, WIDTH, HEIGHT, RADIUS, reach=8, drop=4, strength=0.1)
        + rect(0, 0, WIDTH, HEIGHT, RADIUS, "url(#wall)")
        + boards
        + rect(0, 0, WIDTH, HEIGHT, RADIUS, "url(#halo)")
        + contents
        + rim(0, 0, WIDTH, HEIGHT, RADIUS, 3),
        margin=(10, 8, 10, 14),
    )


def window():
    """The fell at night through four panes, centred on the origin."""
    return (
        rect(-40, -46, 80, 92, 5, DARK_OAK)
        + rect(-34, -40, 68, 80, 2, "#22434E")
        + circle(17, -22, 7, "#FFF0CB")
        + star(-19, -24, 4, "#FFEFC9")
        + path("M-34 14C-22 14-20-2-8-2 6-2 14 18 34 12V40H-34Z", "#4C6253")
        + path("M-34 26C-16 32 8 18 34 26V40H-34Z", "#2C4C3F")
        + rect(-2, -40, 4, 80, 0, DARK_OAK)
        + rect(-34, -4, 68, 4, 0, DARK_OAK)
        + rect(-46, 44, 92, 7, 2.5, OAK)
    )


def layer(line, fill):
    """Fills the frame below a line."""
    return path(ground(line), fill) + path(line, stroke=CUT, stroke_width=1.4, stroke_opacity=0.4)


def floor():
    return layer(f"M0 184H{WIDTH}", "#2A190E")


def fan(skin):
    """Three cards in a hand, which holds them at the origin."""
    card = lambda ink: rect(-12, -40, 24, 35, 3, "#FFF9EC", stroke="#CDAE74", stroke_width=1) + path(
        "M-5-36L-1.5-31-5-26-8.5-31Z", ink
    )
    cards = "".join(place(card(ink), turn=turn) for ink, turn in (("#B5182E", -22), ("#1C7F62", 0), ("#D56E12", 22)))
    return cards + f'<ellipse cx="0" cy="-3" rx="10" ry="9" fill="{skin}"/>'


def table():
    lamp = (
        rect(299, 2, 2, 24, 0, "#B37E30")
        + circle(300, 50, 9, "#FFF6DA")
        + cut("M268 50C270 32 284 24 300 24 316 24 330 32 332 50Z", "#2B684E")
        + rect(265, 47, 70, 5, 2.5, "#DFAF55")
    )
    pile = "".join(rect(284 + step, 183 - 2.4 * step, 32, 9, 2, "#B53A2C", stroke=CUT, stroke_width=1) for step in range(3))
    room(
        "table",
        (300, 70),
        place(window(), 68, 78)
        + rect(488, 96, 92, 6, 2, OAK)
        + place(books(), 520, 96, 0.44)
        + place(tankard(), 562, 96, 0.42)
        + lamp
        + place(FIGURES["maren"], 184, 122)
        + place(FIGURES["aldous"], 416, 122, mirror=True)
        + place(fan("#EDB992"), 250, 164, turn=12)
        + place(fan("#DDA27C"), 350, 164, turn=-12)
        + layer(f"M0 176C120 158 480 158 {WIDTH} 176", OAK)
        + path(ground(f"M0 186C120 167 480 167 {WIDTH} 186"), "#2B684E")
        + place(pile, 0, 6),
    )


def sheepdog():
    """Asleep, with its nose to the left and its belly on the origin."""
    black, white = "#1F2229", "#F4E6CA"
    return (
        cut("M-22 0C-30-30-4-44 22-43 52-42 66-22 60 0Z", black)
        + path("M-22 0C-27-18-20-31-9-38 0-30 2-14-2 0Z", white)
        + cut("M60-12C68 2 50 8 20 5 14 3 16-3 24-4 40-4 52-5 60-12Z", black)
        + path("M32 5.6C28 5.6 24 5.4 20 5 14 3 16-3 24-4H33Z", white)
        + rect(-62, -5, 46, 8, 4, white)
        + cut("M-66-9C-66-15-56-16-51-21-46-33-26-35-19-24-14-14-22-5-34-5H-61C-64-5-66-6-66-9Z", black)
        + path("M-66-9C-66-15-56-16-51-21-49-26-45-29-42-30-46-22-47-14-42-5H-61C-64-5-66-6-66-9Z", white)
        + circle(-65, -11, 3.2, black)
        + stroke("M-42-18C-40-15.6-37-15.6-35-17.6", white, 1.4)
        + cut("M-31-31C-22-37-13-30-15-17-21-17-29-22-31-31Z", "#33373F")
    )


def hearth():
    stones = "".join(
        rect(x, y, width, 24, 4, shade)
        for x, y, width, shade in (
            (160, 74, 44, "#9A917F"), (208, 74, 58, "#857D6D"), (270, 74, 48, "#9A917F"), (322, 74, 38, "#857D6D"),
            (160, 102, 34, "#857D6D"), (326, 102, 34, "#9A917F"), (160, 130, 34, "#9A917F"), (326, 130, 34, "#857D6D"),
            (160, 158, 34, "#857D6D"), (326, 158, 34, "#9A917F"),
        )
    )
    flame = "M0 0C-26 0-30-22-18-38-16-30-12-28-10-30-12-44-4-56 4-62 4-48 14-44 17-32 20-34 21-38 21-41 32-22 26 0 0 0Z"
    fire = (
        path("M198 184V128C198 110 222 102 260 102 298 102 322 110 322 128V184Z", "#1E120B")
        + place(path(flame, "#CC5443"), 260, 176, 1.08)
        + place(path(flame, "#E8A032"), 260, 176, 0.8, mirror=True)
        + place(path(flame, "#FBEABB"), 260, 176, 0.44)
        + place(rect(-36, -5, 72, 10, 5, "#5E3D26"), 258, 177, turn=7)
        + place(rect(-36, -5, 72, 10, 5, OAK), 262, 177, turn=-7)
    )
    room(
        "hearth",
        (260, 140),
        floor()
        + place(window(), 490, 74)
        + rect(156, 68, 208, 116, 0, "#5F584C")
        + stones
        + fire
        + cut("M144 60H376V71H144Z", OAK)
        + place(books(), 196, 60, 0.5)
        + place(tankard(), 290, 60, 0.46)
        + place(tankard(), 330, 60, 0.46)
        + place(heather(), 84, 190, 0.86)
        + '<ellipse cx="450" cy="194" rx="92" ry="10" fill="#84261B"/>'
        + place(sheepdog(), 452, 191),
    )


def door():
    planks = "".join(rect(x, top, 1.6, 184 - top, 0, NIGHT, fill_opacity=0.3) for x, top in ((273, 40), (299, 32), (325, 40)))
    hinge = lambda y: path(f"M246 {y}H286L294 {y + 4} 286 {y + 8}H246Z", "#DFAF55")
    keyhole = circle(0, -3, 3.6, DARK_OAK) + path("M-1.6-2H1.6L3 8H-3Z", DARK_OAK)
    key = circle(0, 0, 7, stroke="#DFAF55", stroke_width=3) + stroke("M0 7V36M0 27H7M0 35H8", "#DFAF55", 3)
    room(
        "door",
        (150, 84),
        floor()
        + cut("M236 184V84C236 44 266 22 300 22 334 22 364 44 364 84V184Z", DARK_OAK)
        + path("M246 184V84C246 50 272 32 300 32 328 32 354 50 354 84V184Z", "#2F6B53")
        + planks
        + hinge(84)
        + hinge(152)
        + place(fell("#F3D592", 6), 302, 58, 0.36)
        + rect(326, 104, 20, 38, 9, span("brass", 104, 142))
        + place(keyhole, 336, 122)
        + rect(240, 190, 120, 10, 4, "#84261B")
        + rect(104, 122, 92, 6, 2, OAK)
        + place(lantern(), 150, 122, 0.7)
        + rect(408, 62, 104, 12, 3, OAK)
        + "".join(circle(x, 69, 2.6, DARK_OAK) for x in (428, 460, 492))
        + place(key, 428, 76)
        + place(key, 492, 76)
        + place(heather(), 536, 192, 0.66),
    )


def draw():
    table()
    hearth()
    door()
