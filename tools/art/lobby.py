"""The lobby's own parts: what lies on a table's tile, the left panel's blocks, the drawer and the shelf."""
from shapes import *
from svg import save


def tile_parts():
    save("rooms/plate", (240, 58), shadow(0, 0, 240, 58, 16) + plate(0, 0, 240, 58, 16), margin=(10, 8, 10, 14))
    save("rooms/risk", (264, 50), shadow(0, 0, 264, 50, 16) + plate(0, 0, 264, 50, 16), margin=(10, 8, 10, 14))
    save(
        "rooms/lock-ring",
        (116, 116),
        circle(58, 58, 57, NIGHT, fill_opacity=0.62) + circle(58, 58, 56, stroke=span("brass", 0, 116), stroke_width=2.2),
    )
    save(
        "rooms/medal",
        (56, 56),
        circle(28, 31, 29, NIGHT, fill_opacity=0.3)
        + circle(28, 28, 28, span("tarn", 0, 56))
        + circle(28, 28, 26.6, stroke=span("brass", 0, 56), stroke_width=2.8),
        margin=(2, 0, 2, 5),
    )
    # It is white, so that each room can tint it.
    save(
        "rooms/ornament",
        (200, 42),
        place(fell("#FFFFFF", 5.5), 100, 21, 0.46)
        + stroke("M10 30H64M136 30H190", "#FFFFFF", 1.6)
        + star(4, 30, 4, "#FFFFFF")
        + star(196, 30, 4, "#FFFFFF"),
    )


def side_panels():
    block = plate(0, 0, 100, 112, 22)
    save("lobby/block", (100, 112), shadow(0, 0, 100, 112, 22) + block, margin=(10, 8, 10, 14), border=28)
    save("lobby/block-lit", (100, 112), light(0, 0, 100, 112, 22) + block, margin=16, border=28)
    save(
        "lobby/drawer",
        (60, 1080),
        linear("wood", 0, 1080, (0, "#5E3D26", 1), (0.3, "#4A2E1C", 1), (1, "#2A180E", 1))
        + rect(0, 0, 60, 1080, 0, "url(#wood)")
        + rect(0, 0, 3, 1080, 0, span("brass", 0, 1080))
        + rect(8, 0, 1, 1080, 0, "#FFE9BF", fill_opacity=0.13),
        border=(16, 0, 8, 0),
    )
    save(
        "thing/video",
        (124, 116),
        rect(12, 28, 100, 76, 14, span("brass", 28, 104))
        + rect(19, 35, 86, 62, 9, span("tarn", 35, 97))
        + path("M53 50L80 66L53 82Z", "#FFF9EC", stroke="#FFF9EC", stroke_width=5, stroke_linejoin="round"),
    )


def lantern():
    glass = "M-21-88H21L26-20H-26Z"
    return (
        circle(0, -54, 110, "url(#glow)")
        + circle(0, -119, 11, stroke="#B37E30", stroke_width=3.4)
        + path(glass, "#FFDC92", fill_opacity=0.5)
        + rect(-6, -44, 12, 24, 2, "#FFF3DA")
        + path("M0-72C7-62 8-56 7-53 5-46-5-46-7-53-8-56-7-62 0-72Z", "#FFF9EC")
        + path("M0-61C4-55 3-49 0-49-3-49-4-55 0-61Z", "#E8A032")
        + stroke("M-21-88L-26-20M21-88L26-20", "#8F5F20", 4)
        + path("M-27-86L-9-109H9L27-86Z", span("brass", -109, -86))
        + path("M-30-22H30L27-9 33 0H-33L-27-9Z", span("brass", -22, 0))
    )


def books():
    def book(x, y, width, height, cover):
        return (
            rect(x, y, width, height, 4, cover)
            + rect(x + 12, y, 3, height, 0, "#DFAF55")
            + rect(x + width - 15, y, 3, height, 0, "#DFAF55")
            + rect(x + width / 2 - 16, y + height / 2 - 2, 32, 4, 2, "#F3D592", fill_opacity=0.6)
        )

    return book(-60, -22, 120, 22, "#1D5062") + book(-50, -41, 106, 18, "#84261B") + book(-54, -58, 96, 16, "#4B6331")


def tankard():
    return (
        stroke("M20-50C46-54 46-14 21-16", "#77726A", 7)
        + path("M-22-60H22L25 0H-25Z", "#8E897E")
        + path("M8-60H22L25 0H10Z", "#77726A")
        + rect(-16, -52, 5, 42, 2.5, "#FFF3DA", fill_opacity=0.3)
        + rect(-24, -63, 48, 7, 3, "#B5AF9F")
        + rect(-27, -7, 54, 7, 3, "#B5AF9F")
    )


def heather():
    sprigs = ""
    for lean, length in ((-38, 52), (34, 54), (-20, 68), (17, 70), (-2, 78)):
        flowers = "".join(
            circle((-4, 4)[step % 2] * min(step, 3) / 3, step * 5.5 - length, 4.2, ("#A276A0", "#7C4F7A")[step % 2])
            for step in range(7)
        )
        sprigs += place(stroke(f"M0 0V{-length}", "#4B6331", 2.4) + flowers, lean / 4, -40, turn=lean)
    return (
        sprigs
        + path("M-25-38H25L19 0H-19Z", "#8F4A35")
        + path("M11-38H25L19 0H8Z", "#763A29")
        + rect(-29, -46, 58, 11, 3, "#A85C42")
    )


def shelf_ornaments():
    """The two groups that stand on the shelf while no feature needs the space."""

    def standing(thing, x, width):
        shade = f'<ellipse cx="0" cy="0" rx="{width}" ry="5" fill="{NIGHT}" fill-opacity="0.4"/>'
        return place(shade + thing, x)

    glow = radial("glow", 0, -54, 110, (0, "#FFDC92", 0.42), (0.45, "#FFDC92", 0.13), (1, "#FFDC92", 0))
    lit = glow + standing(lantern(), -70, 40) + standing(books(), 56, 68)
    save("lobby/lantern", (260, 130), lit, margin=(52, 36, 0, 58), corner=(-130, -130))
    pot = standing(tankard(), -48, 33) + standing(heather(), 52, 28)
    save("lobby/heather", (220, 130), pot, margin=(0, 0, 0, 6), corner=(-110, -130))


def draw():
    tile_parts()
    side_panels()
    shelf_ornaments()
