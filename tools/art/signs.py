"""Small sprites: currencies, the icons on buttons, marks, rings, light and shadow."""
from math import cos, pi, sin

from panels import drop
from shapes import *
from svg import NAMED, number, save

CREAM = "#FFF9EC"
BOX = {"size": (48, 48), "corner": (-24, -24)}


def five_points(x, y, size, waist=0.45):
    points = [
        (
            x + size * (1 if n % 2 == 0 else waist) * sin(pi * n / 5),
            y - size * (1 if n % 2 == 0 else waist) * cos(pi * n / 5),
        )
        for n in range(10)
    ]
    return "M" + "L".join(f"{number(px)} {number(py)}" for px, py in points) + "Z"


def icons():
    save("icon/dot", (16, 16), circle(8, 8, 7.6, "#F3D592"))
    coin = use("coin")
    save("icon/coin", (104, 104), coin, corner=(-52, -50.5))
    save(
        "icon/coin-dim",
        (104, 104),
        circle(0, 3, 50, "#3E3832")
        + circle(0, 0, 50, "url(#grey-m50-50)")
        + circle(0, 0, 48, stroke="#CFC5B6", stroke_width=2.5, stroke_opacity=0.5)
        + circle(0, 0, 38, "#7A6F62")
        + circle(0, 0, 38, stroke="#544B41", stroke_width=2.5)
        + place(fell("#4A4238", 8.0), 2, -1, 0.62),
        corner=(-52, -50.5),
    )
    save("icon/gem", (104, 92), use("gem"), corner=(-52, -42))
    for name, fill, edge in (
        ("star", "url(#brasslit-m46-40)", "#7A4F16"),
        ("star-empty", "#2A1A10", "#8F6A3A"),
    ):
        shine = path(five_points(0, 2, 30), "#FFFFFF", fill_opacity=0.22) if name == "star" else ""
        save(
            "icon/" + name,
            (100, 96),
            path(five_points(0, 3, 47), fill, stroke=edge, stroke_width=4, stroke_linejoin="round") + shine,
            corner=(-50, -50),
        )
    save(
        "icon/lock",
        (44, 52),
        path("M-10-3V-11A10 10 0 0 1 10-11V-3", stroke="#F3D592", stroke_width=5)
        + rect(-16, -4, 32, 25, 6, "url(#brass-m4-21)")
        + circle(0, 6, 3.8, "#28180F")
        + rect(-1.7, 7, 3.4, 8, 1.6, "#28180F"),
        corner=(-22, -28),
    )
    save(
        "icon/level",
        (44, 52),
        place(path("M0-24L20-13V10L0 24-20 10V-13Z", "#120D09", fill_opacity=0.35), 0, 4, 1.08)
        + path(
            "M0-24L20-13V10L0 24-20 10V-13Z",
            "url(#tarn-m24-24)",
            stroke="#F3D592",
            stroke_width=3,
            stroke_linejoin="round",
        ),
        corner=(-22, -26),
        margin=(0, 0, 0, 5),
    )
    save("icon/sparkle", (60, 60), star(0, 0, 29, "#FFF4D6"), corner=(-30, -30))
    save(
        "icon/bulb-off",
        (32, 32),
        circle(0, 0, 15, "url(#brass-m15-15)") + circle(0, 0, 11.5, "#2A1A10"),
        corner=(-16, -16),
    )
    glow = "".join(circle(0, 0, radius, "#FFDC92", fill_opacity=0.12) for radius in (29, 25, 21, 18))
    save(
        "icon/bulb",
        (32, 32),
        glow + circle(0, 0, 11.5, "#FFD98A") + circle(0, -1, 7.5, "#FFFAEB"),
        corner=(-16, -16),
        margin=(14, 14, 14, 14),
    )
    save(
        "icon/tick",
        (52, 52),
        circle(0, 0, 25, "url(#moss-m25-25)")
        + circle(0, 0, 23.6, stroke="#F4FBE8", stroke_width=2.4, stroke_opacity=0.8)
        + stroke("M-11 1L-3 9 12-8", CREAM, 5.4),
        corner=(-26, -26),
    )
    for name, colour, body in (
        ("info", "tarn", stroke("M0-2V10", width=5) + circle(0, -10, 3.2, CREAM)),
        (
            "clock",
            "rowan",
            circle(0, 0, 14, stroke=CREAM, stroke_width=3.6) + stroke("M0-7V0L5 4", width=3.4),
        ),
    ):
        save(
            "icon/" + name,
            (50, 50),
            circle(0, 0, 25, span(colour, -25, 25)) + place(body, scale=0.86),
            corner=(-25, -25),
        )


def signs():
    gear = "".join(
        f"M{number(11.4 * cos(a))} {number(11.4 * sin(a))}L{number(16.4 * cos(a))} {number(16.4 * sin(a))}"
        for a in (pi * n / 4 for n in range(8))
    )
    cards = "".join(
        place(rect(-9, -41, 18, 26, 3.6, CREAM, stroke="#1D5062", stroke_width=2.2), 0, 26, turn=turn)
        for turn in (-30, 0, 30)
    )
    heads = (
        circle(-6, -7, 6.4, stroke=CREAM, stroke_width=4.2)
        + stroke("M-18 15C-17 6-12 3-6 3 0 3 5 6 6 15", width=4.2)
        + stroke("M7-13C12-12 13-3 8-1M11 4C16 5 18 9 19 14", width=4.2)
    )
    drawn = {
        "menu": stroke("M-15-11H15M-15 0H15M-15 11H15", width=5),
        "chat": stroke(
            "M-15-15H15C18-15 20-13 20-10V4C20 7 18 9 15 9H-1L-11 18V9H-15C-18 9-20 7-20 4V-10C-20-13-18-15-15-15Z",
            width=4,
        )
        + "".join(circle(x, -3, 2.7, CREAM) for x in (-9, 0, 9)),
        "close": stroke("M-11-11L11 11M11-11L-11 11", width=5.4),
        "sort": cards,
        "hunt": circle(0, 0, 15, stroke=CREAM, stroke_width=4)
        + circle(0, 0, 4, CREAM)
        + stroke("M0-21V-11M0 21V11M-21 0H-11M21 0H11", width=4),
        "settings": circle(0, 0, 9.6, stroke=CREAM, stroke_width=5) + stroke(gear, width=5.4),
        "back": stroke("M6-14L-8 0 6 14", width=5.6),
        "forward": stroke("M-6-14L8 0-6 14", width=5.6),
        "up": stroke("M-14 6L0-8 14 6", width=5.6),
        "down": stroke("M-14-6L0 8 14-6", width=5.6),
        "plus": stroke("M-12 0H12M0-12V12", width=5.6),
        "minus": stroke("M-12 0H12", width=5.6),
        "info": stroke("M0-3V14", width=5.4) + circle(0, -13, 3.6, CREAM),
        "question": stroke("M-8-8C-8-18 9-18 9-8 9-1 0-1 0 7", width=5) + circle(0, 15.4, 3.2, CREAM),
        "clock": circle(0, 0, 17, stroke=CREAM, stroke_width=4.2) + stroke("M0-9V0L6 5", width=4),
        "sound": path(
            "M-19-6H-12L-3-14V14L-12 6H-19Z", CREAM, stroke=CREAM, stroke_width=3, stroke_linejoin="round"
        )
        + stroke("M5-7C9-3 9 3 5 7M11-13C18-6 18 6 11 13", width=4),
        "sound-off": path(
            "M-19-6H-12L-3-14V14L-12 6H-19Z", CREAM, stroke=CREAM, stroke_width=3, stroke_linejoin="round"
        )
        + stroke("M6-6L18 6M18-6L6 6", width=4.4),
        "music": stroke("M-8 11V-13L14-17V7", width=4)
        + circle(-12.6, 12, 5.4, CREAM)
        + circle(9.4, 8, 5.4, CREAM),
        "music-off": stroke("M-8 11V-13L14-17V7", width=4)
        + circle(-12.6, 12, 5.4, CREAM)
        + circle(9.4, 8, 5.4, CREAM)
        + stroke("M-18-18L18 18", width=4.4),
        "pen": stroke("M-15 15L-12 5 8-15C11-18 17-12 14.6-9L-5 12Z M4-11L11-4", width=4),
        "search": circle(-4, -4, 11.6, stroke=CREAM, stroke_width=4.6) + stroke("M5 5L16 16", width=5.6),
        "gift": stroke(
            "M-15-4H15V16H-15ZM-18-10H18V-4H-18ZM0-10V16M0-10C-4-20-14-20-12-13-11-10-5-10 0-10 5-10 11-10 12-13 "
            "14-20 4-20 0-10Z",
            width=3.8,
        ),
        "friends": heads,
        "camera": stroke("M-18-8H-9L-6-14H6L9-8H18V14H-18Z", width=4)
        + circle(0, 2, 6, stroke=CREAM, stroke_width=4),
        "refresh": stroke("M14-7A16 16 0 1 0 16 4M16-16V-6H6", width=4.6),
        "undo": stroke("M-7-17L-17-7-7 3M-16-7H5A12 12 0 0 1 5 17H-6", width=4.6),
        "exit": stroke("M4-16H-14V16H4M-4 0H18M10-9L19 0 10 9", width=4.6),
        "trophy": stroke(
            "M-10-16H10C11-2 7 5 0 7-7 5-11-2-10-16ZM0 7V15M-8 17H8M-10-12H-17C-17-5-14-1-8 0M10-12H17C17-5 14-1 8 0",
            width=3.8,
        ),
    }
    for name, body in drawn.items():
        save("sign/" + name, elements=body, **BOX)


def rings():
    """Everything round a portrait of 160 units lies in a box of 192."""
    box = {"size": (192, 192), "corner": (-96, -96)}
    save(
        "portrait/frame",
        elements=circle(0, 0, 85.6, stroke="url(#brass-m90-90)", stroke_width=9)
        + circle(0, 0, 90.6, stroke="#6B4415", stroke_width=1.6)
        + circle(0, 0, 80.8, stroke="#6B4415", stroke_width=1.6),
        **box,
    )
    save("portrait/shadow", elements=drop(0, 6.75, 91, 15), margin=18, **box)
    save("ring/track", elements=circle(0, 0, 87.3, stroke="#3A2A1C", stroke_width=11), **box)
    for colour in ("moss", "rowan"):
        save(
            "ring/" + colour,
            elements=circle(0, 0, 87.3, stroke=span(colour, -92, 92), stroke_width=10.4),
            **box,
        )
    save(
        "ring/amber",
        elements=linear(
            "amber", -92, 92, (0, "#F9D58E", 1), (0.12, "#F2B955", 1), (0.5, "#E8A032", 1), (1, "#A66A17", 1)
        )
        + circle(0, 0, 87.3, stroke="url(#amber)", stroke_width=10.4),
        **box,
    )
    save(
        "ring/rims",
        elements=circle(0, 0, 93.6, stroke="url(#brass-m94-94)", stroke_width=2.4)
        + circle(0, 0, 80.8, stroke="url(#brass-m81-81)", stroke_width=2.4),
        **box,
    )


def lights():
    save(
        "light/round",
        (200, 200),
        radial("glow", 0, 0, 100, (0, LIGHT, 0.6), (0.35, LIGHT, 0.34), (0.7, LIGHT, 0.1), (1, LIGHT, 0))
        + circle(0, 0, 100, "url(#glow)"),
        corner=(-100, -100),
    )
    save("light/edge", (100, 100), light(0, 0, 100, 100, 22, reach=22), margin=24, border=36)

    # Each beam is a slim oval of light through the centre, which makes two opposite rays with soft edges.
    beams = "".join(
        f'<g transform="rotate({15 * n}) scale({"1.5 0.13" if n % 2 else "1.98 0.2"})">'
        f'{circle(0, 0, 100, "url(#beam)")}</g>'
        for n in range(12)
    )
    save(
        "light/rays",
        (400, 400),
        radial("beam", 0, 0, 100, (0, LIGHT, 0.36), (0.4, LIGHT, 0.24), (0.75, LIGHT, 0.09), (1, LIGHT, 0)) + beams,
        corner=(-200, -200),
    )
    save(
        "shadow/round",
        (140, 20),
        '<ellipse cx="0" cy="0" rx="69" ry="9" fill="#24130A" fill-opacity="0.2"/>'
        '<ellipse cx="0" cy="0" rx="62" ry="7.4" fill="#24130A" fill-opacity="0.3"/>',
        corner=(-70, -10),
    )


def marks():
    save("mark/fell", (104, 88), fell("#F3D592"), corner=(-52, -46))
    word = NAMED["word-marrowfell"].get("d")
    save(
        "mark/wordmark",
        (332, 72),
        place(fell("#F3D592", 5.5), 33, 37, 0.62)
        + place(path(word, "#120D09", fill_opacity=0.45), 203, 55.5, 0.5)
        + place(path(word, "#FBEABB"), 203, 53, 0.5),
    )
    save(
        "mark/separator",
        (600, 30),
        path("M0 15H278M322 15H600", stroke="#CDAE74", stroke_width=1.6, stroke_opacity=0.8)
        + star(300, 15, 13, "#B98A45"),
    )


def draw():
    icons()
    signs()
    rings()
    lights()
    marks()
