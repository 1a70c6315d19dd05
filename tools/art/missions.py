"""The inn's notice board with the notes of the daily missions, and a small drawing for each kind of task."""
from props import card_fan, darker, lighter, playing_card, stack
from shapes import *
from svg import document, save

PAPER, INK, CORK, WALNUT = "#FBF1DA", "#4A2E1C", "#C59A63", "#4A2E1C"
ROWAN, MOSS, TARN, BRASS = "#B5443A", "#5E7F3C", "#2F7389", "#DFAF55"


def board():
    """Fills the paper of a large panel."""
    width, height = 1400, 860
    grains = "".join(
        path(
            f"M{18 + (step * 137) % (width - 40)} {18 + (step * 71) % (height - 36)}l{3 + step % 7} {step % 5 - 2}",
            stroke=darker(CORK, 0.22) if step % 3 else lighter(CORK, 0.3),
            stroke_width=3 + step % 3,
            stroke_linecap="round",
            stroke_opacity=0.55,
        )
        for step in range(520)
    )
    holes = "".join(circle(60 + (step * 211) % 1280, 50 + (step * 157) % 760, 2.6, darker(CORK, 0.55)) for step in range(40))
    edges = "".join(
        rect(inset, inset, width - 2 * inset, height - 2 * inset, 26 - inset / 2, stroke="#3A2313", stroke_width=8, stroke_opacity=0.09)
        for inset in (4, 9, 15, 22)
    )
    save("missions/board", (width, height), rect(0, 0, width, height, 28, CORK) + grains + holes + edges, border=40)


def note(name, paper):
    width, height = 260, 320
    save(
        f"missions/{name}",
        (width, height),
        shadow(0, 0, width, height, 6, reach=10, drop=7, strength=0.2)
        + rect(0, 0, width, height, 4, paper)
        + path(
            f"M{width - 46} {height}C{width - 30} {height - 8} {width - 10} {height - 26} {width} {height - 46}V{height}Z",
            darker(paper, 0.1),
        )
        + rect(1, 1, width - 2, height - 2, 4, stroke=lighter(paper, 0.5), stroke_width=1.6),
        margin=(12, 6, 12, 20),
        border=(30, 40, 60, 60),
    )


def pins():
    for name, colour in (("pin", ROWAN), ("pin-done", MOSS), ("pin-locked", "#8E8A7E")):
        save(
            f"missions/{name}",
            (40, 44),
            '<ellipse cx="24" cy="36" rx="13" ry="5" fill="#120D09" fill-opacity="0.3"/>'
            + circle(20, 20, 16, darker(colour, 0.25))
            + circle(20, 17, 15, colour)
            + circle(15, 12, 4.6, lighter(colour, 0.55)),
        )


def stamp():
    """The postmark of a finished task."""
    teeth = "".join(place(rect(-4, -58, 8, 10, 2, MOSS), 60, 60, turn=step * 20) for step in range(18))
    save(
        "missions/done",
        (120, 120),
        teeth
        + circle(60, 60, 50, MOSS)
        + circle(60, 60, 43, stroke=PAPER, stroke_width=3)
        + stroke("M38 61L54 78L84 44", PAPER, 11),
        margin=2,
    )


def stamp_place():
    """Where the postmark of a purchase belongs."""
    save(
        "missions/stamp-place",
        (120, 120),
        circle(60, 60, 54, stroke="#A98B63", stroke_width=4, stroke_dasharray="11 8")
        + place(stroke("M-24-10H24L19 28H-19ZM-11-10C-11-30 11-30 11-10", "#D8C5A3", 4), 60, 56),
        margin=2,
    )


def shopping_bag():
    return (
        path("M-30-12H30L24 34H-24Z", ROWAN)
        + stroke("M-14-12C-14-38 14-38 14-12", "#7E2A25", 5)
        + star(0, 12, 14, "#FFF6E0")
    )


def tasks():
    """What a task asks for, 96 units across."""
    cup = path("M-26-34H26C26 2 14 16 0 18C-14 16-26 2-26-34Z", BRASS) + stroke(
        "M-26-26H-38C-38-6-28 0-20 2M26-26H38C38-6 28 0 20 2", BRASS, 5
    )
    cup += rect(-5, 16, 10, 14, 0, "#B37E30") + rect(-20, 29, 40, 9, 4, "#8F5F20") + star(0, -10, 13, "#FFF6E0")
    drawings = {
        "win": cup,
        "play": place(card_fan("h", None, "s"), 0, 34, 1.35),
        "gin": place(playing_card("s"), 0, 0, 1.5) + star(24, -28, 16, BRASS, stroke="#FFF6E0", stroke_width=2),
        "meld": place(card_fan("c", "c", "c", step=14), 0, 34, 1.35),
        "coins": place(stack(5), -16, 34, 0.9) + place(stack(3), 20, 34, 0.9),
        "points": circle(0, 0, 36, TARN)
        + circle(0, 0, 30, stroke="#FFF6E0", stroke_width=3)
        + star(0, 0, 22, "#FFF6E0"),
    }
    for name, drawing in drawings.items():
        save(f"missions/task-{name}", (96, 96), drawing, corner=(-48, -48), margin=4)


def basket():
    """The tasks of a market day on the lobby's shelf: a basket with bread and a bottle."""
    wicker, rim, bread, cloth = "#B98447", "#8E5F2C", "#E3AE60", "#F7EBD0"
    weave = "".join(
        path(f"M{x} {y}q6 5 12 0", stroke=darker(wicker, 0.28), stroke_width=2.6, stroke_linecap="round")
        for row, y in enumerate((-32, -23, -14, -5))
        for x in range(-34 + row * 2 + 6 * (row % 2), 25 - row, 13)
    )
    save(
        "thing/basket",
        (124, 116),
        path("M-54 0A54 7 0 0 0 54 0 54 7 0 0 0 -54 0Z", NIGHT, fill_opacity=0.3)
        + path("M-38 -46C-38 -108 38 -108 38 -46", stroke=rim, stroke_width=8)
        + path("M-38 -46C-38 -108 38 -108 38 -46", stroke=lighter(wicker, 0.25), stroke_width=3.4, stroke_dasharray="7 5")
        + path("M12 -44V-74C12 -80 17 -80 17 -88V-95H27V-88C27 -80 32 -80 32 -74V-44Z", "#2F7389", stroke="#1C4756", stroke_width=1.6)
        + path("M16 -97H28V-91H16Z", ROWAN)
        + path("M17 -46V-72", stroke="#FFFFFF", stroke_width=3, stroke_linecap="round", stroke_opacity=0.35)
        + path("M-34 -44C-40 -76 -22 -86 -11 -82 2 -78 6 -60 2 -44Z", bread, stroke=darker(bread, 0.35), stroke_width=1.6)
        + path("M-29 -66 -18 -72M-27 -56 -12 -64M-22 -47 -7 -55", stroke=cloth, stroke_width=3.4, stroke_linecap="round")
        + path("M-43 -46H43L34 -4C33 1 29 2 25 2H-25C-29 2 -33 1 -34 -4Z", wicker, stroke=darker(wicker, 0.45), stroke_width=1.8)
        + weave
        + path("M-44 -48H20L6 -25 -6 -46 -20 -28 -30 -46Z", cloth, stroke=darker(cloth, 0.25), stroke_width=1.4)
        + path("M-2 -48 7 -31M-26 -48 -20 -34M10 -48 3 -38", stroke=ROWAN, stroke_width=2.6, stroke_opacity=0.75)
        + rect(-47, -51, 94, 9, 4.5, rim, stroke=darker(rim, 0.4), stroke_width=1.4),
        corner=(-62, -110),
    )


def draw():
    board()
    note("note", PAPER)
    note("note-done", "#E4EAC8")
    note("note-locked", "#DDD3BF")
    note("note-super", "#F8DFA2")
    pins()
    stamp()
    stamp_place()
    tasks()
    basket()


def content_files():
    return {"Missions/errands.bundle/mark.svg": document((68, 64), place(shopping_bag(), 34, 35, 0.84), scale=2)}
