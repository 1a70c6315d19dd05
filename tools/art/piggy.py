"""The piggy bank: a pig of glazed pottery, whole and in pieces, awake and asleep."""
from shapes import *
from svg import save

GLAZE, LIGHT_GLAZE, DEEP_GLAZE, CLAY, CREAM = "#3F7F8C", "#6FAAB0", "#2A5A68", "#B9703F", "#F6E9CF"
BODY = "M-92 8C-92-52-40-76 12-74C70-72 104-40 104 6C104 52 66 78 8 78C-50 78-92 58-92 8Z"


def flower(x, y, size):
    petals = "".join(
        place('<ellipse cx="0" cy="-8" rx="4.6" ry="7" fill="{}"/>'.format(CREAM), turn=step * 60) for step in range(6)
    )
    return place(petals + circle(0, 0, 4.4, "#E8A83C"), x, y, size)


def legs(*places):
    return "".join(
        path(f"M{x - 15} 60H{x + 15}L{x + 12} 98C{x + 10} 104 {x - 10} 104 {x - 12} 98Z", shade) for x, shade in places
    )


def ears():
    return path("M34-66C30-96 46-106 56-102C72-96 78-80 72-58Z", GLAZE) + path(
        "M46-72C44-90 52-97 58-94C67-89 69-80 66-66Z", "#D98F7E"
    )


def face(asleep):
    eyes = (
        stroke("M46-14q8 7 16 0M84-16q7 6 14 0", "#1B2E33", 4)
        if asleep
        else circle(54, -14, 6.4, "#1B2E33")
        + circle(56, -16.6, 2, CREAM)
        + circle(90, -16, 6, "#1B2E33")
        + circle(92, -18.6, 1.9, CREAM)
    )
    snout = (
        '<ellipse cx="84" cy="14" rx="30" ry="22" fill="#8FC3C4"/>'
        + '<ellipse cx="84" cy="11" rx="26" ry="17" fill="#A9D3D0"/>'
        + '<ellipse cx="75" cy="12" rx="4" ry="6.4" fill="#2A5A68"/><ellipse cx="93" cy="12" rx="4" ry="6.4" fill="#2A5A68"/>'
    )
    return (
        eyes
        + snout
        + stroke("M70 40Q82 48 94 39", "#1B2E33", 3.4)
        + '<ellipse cx="40" cy="8" rx="10" ry="7" fill="#D98F7E" fill-opacity="0.7"/>'
    )


def pig(asleep=False, coin=0.0):
    """Its feet stand at 102 units below the origin. `coin` is how far a coin sticks out of the slot."""
    money = (
        place(
            circle(0, 0, 24, span("brass", -24, 24))
            + circle(0, 0, 18, stroke="#8F5F20", stroke_width=2.4)
            + star(0, 0, 11, "#8F5F20"),
            -8,
            -70 - 34 * coin,
        )
        if coin
        else ""
    )
    return (
        '<ellipse cx="6" cy="102" rx="92" ry="11" fill="#120D09" fill-opacity="0.3"/>'
        + stroke("M-90 4C-112 0-116-22-102-26C-90-28-92-12-104-10", DEEP_GLAZE, 8)
        + legs((-58, DEEP_GLAZE), (38, DEEP_GLAZE))
        + money
        + ears()
        + path(BODY, "url(#glaze)")
        + legs((-34, GLAZE), (62, GLAZE))
        + path(
            "M-84 34C-60 66-20 78 8 78C66 78 104 52 104 6C96 44 60 60 8 60C-34 60-66 50-84 34Z",
            DEEP_GLAZE,
            fill_opacity=0.55,
        )
        + stroke("M-34-74H18", "#1B2E33", 7)
        + stroke("M-78-14C-70-40-46-56-22-60", "#D7EEEA", 6).replace("/>", ' stroke-opacity="0.7"/>')
        + flower(-50, 4, 1.5)
        + flower(-14, 30, 1.15)
        + flower(-12, -26, 1.0)
        + stroke("M-66 30q8-8 16-4M-30 50q8-8 16-4M2 2q8-6 14-2", CREAM, 3)
        + face(asleep)
    )


GRADIENT = linear("glaze", -76, 80, (0, LIGHT_GLAZE, 1), (0.4, GLAZE, 1), (1, "#33707E", 1))
CRACK = ((-20, -76), (-6, -50), (-22, -28), (0, -4), (-14, 22), (8, 44), (-4, 80))


def shard(left):
    """One half of the broken pig, seen from outside, with its clay edge."""
    edge = "L".join(f"{x} {y}" for x, y in (CRACK if left else CRACK[::-1]))
    line = (
        f"M{edge}C-52 78-92 58-92 8C-92-52-44-76-20-76Z" if left else f"M{edge}C58-74 104-44 104 6C104 52 66 80-4 80Z"
    )
    decoration = flower(-54, 4, 1.5) + stroke("M-70 30q8-8 16-4", CREAM, 3) if left else face(asleep=True)
    return (
        legs(*(((-58, DEEP_GLAZE), (-38, GLAZE)) if left else ((38, DEEP_GLAZE), (62, GLAZE))))
        + ("" if left else ears())
        + path(line, "url(#glaze)")
        + decoration
        + stroke(f"M{edge}", CLAY, 6)
    )


def draw():
    margin = 12
    save("piggy/awake", (240, 220), GRADIENT + pig(), margin=margin, corner=(-124, -112))
    save("piggy/asleep", (240, 220), GRADIENT + pig(asleep=True), margin=margin, corner=(-124, -112))
    save("piggy/full", (240, 220), GRADIENT + pig(coin=1), margin=(margin, 24, margin, margin), corner=(-124, -112))
    save("piggy/shard-left", (130, 190), GRADIENT + shard(True), margin=8, corner=(-100, -84))
    save("piggy/shard-right", (140, 216), GRADIENT + shard(False), margin=8, corner=(-30, -110))
    save(
        "piggy/dreams",
        (70, 70),
        "".join(
            stroke(f"M{x} {y}h{size}L{x} {y + size}h{size}", "#F9EFDA", 4.4)
            for x, y, size in ((4, 46, 14), (22, 24, 18), (44, 2, 22))
        ),
        margin=4,
    )
    # A firework, for the days on which the coins count more.
    save(
        "piggy/rocket",
        (60, 102),
        linear("paper", 0, 70, (0, "#CC5443", 1), (1, "#84261B", 1))
        + place(
            stroke("M0 30V92", "#6E4515", 5)
            + path("M-15 20H15V62H-15Z", "url(#paper)")
            + path("M-15 30H15V38H-15ZM-15 48H15V56H-15Z", "#F3D592")
            + path("M-19 21L0-8L19 21Z", "#DFAF55")
            + star(0, 11, 8, CREAM),
            30,
            10,
            turn=8,
        ),
        margin=4,
    )
    # The bank stands on the header's beam.
    save("piggy/stand", (160, 30), plate(0, 0, 160, 30, 10), margin=(4, 2, 4, 8))
