"""Views from the inn, which fill the space that short texts leave in popups."""
from scenery import mix
from shapes import *
from svg import save

WIDTH, HEIGHT, RADIUS = 600, 210, 20
CUT = "#FFF3DA"  # the paper's edge between two layers

# Ridges from the far one to the near one, as heights above the lower edge, from left to right.
RIDGES = (
    (86, 104, 92, 128, 156, 120, 96, 110, 88),
    (70, 58, 84, 102, 74, 62, 88, 104, 82),
    (36, 52, 46, 34, 48, 62, 52, 40, 48),
    (26, 18, 14, 22, 30, 26, 22, 28, 34),
)


def ridge(heights):
    """A soft line through the heights, with level tops and hollows."""
    step = WIDTH / (len(heights) - 1)
    line = f"M0 {HEIGHT - heights[0]}"
    for place, (before, after) in enumerate(zip(heights, heights[1:])):
        x = place * step
        line += f"C{x + step * .45:.0f} {HEIGHT - before} {x + step * .55:.0f} {HEIGHT - after} {x + step:.0f} {HEIGHT - after}"
    return line


def ground(line):
    return f"{line}V{HEIGHT - RADIUS}A{RADIUS} {RADIUS} 0 0 1 {WIDTH - RADIUS} {HEIGHT}H{RADIUS}A{RADIUS} {RADIUS} 0 0 1 0 {HEIGHT - RADIUS}Z"


def inn(wall, panes, door):
    windows = "".join(
        rect(x, y, 5.4, 7.4, 0.8, pane)
        for (x, y), pane in zip(((-27, -16), (-15, -16), (9, -16), (21, -16), (-17, -32), (12, -32)), panes)
    )
    return (
        rect(13, -60, 8, 20, 0, wall)
        + path("M-36 2V-22H-41L-28-46H28L41-22H36V2Z", wall)
        + stroke("M-41-22L-28-46H28L41-22", CUT, 1.2).replace("/>", ' stroke-opacity="0.5"/>')
        + windows
        + rect(-4, -15, 8, 17, 1.2, door)
    )


def view(name, sky, fells, light, before="", behind=""):
    """`light` is (x, y, radius of the disc, colour); what stands `behind` the near ridges, and `before` them."""
    x, y, size, colour = light
    picture = (
        linear("sky", 0, HEIGHT, *((place, shade, 1) for place, shade in sky))
        + radial("halo", x, y, 150, (0, colour, 0.55), (0.4, colour, 0.2), (1, colour, 0))
        + shadow(0, 0, WIDTH, HEIGHT, RADIUS, reach=8, drop=4, strength=0.1)
        + rect(0, 0, WIDTH, HEIGHT, RADIUS, "url(#sky)")
        + rect(0, 0, WIDTH, HEIGHT, RADIUS, "url(#halo)")
        + circle(x, y, size, mix(colour, "#FFFFFF", 0.45))
        + behind
    )
    for place, (heights, shade) in enumerate(zip(RIDGES, fells)):
        line = ridge(heights)
        picture += path(ground(line), shade) + path(line, stroke=CUT, stroke_width=1.6, stroke_opacity=0.55)
        if place == 2:
            picture += before
    save(
        "view/" + name,
        (WIDTH, HEIGHT),
        picture + rim(0, 0, WIDTH, HEIGHT, RADIUS, 3),
        margin=(10, 8, 10, 14),
    )


def draw():
    lit, dark = "#FFD27A", "#2B3A44"
    smoke = stroke("M17-62C12-72 23-78 18-88 14-96 22-102 19-112", "#FFF3DA", 3).replace("/>", ' stroke-opacity="0.4"/>')
    glow = rect(-60, -76, 120, 96, 0, "url(#inn-glow)")
    stars = "".join(
        star(x, y, size, "#FFEFC9", fill_opacity=0.8)
        for x, y, size in ((70, 40, 6), (150, 66, 4), (214, 30, 5), (330, 46, 4), (392, 24, 6), (548, 52, 5))
    )
    view(
        "evening",
        ((0, "#22434E"), (0.45, "#7E7A62"), (0.8, "#E2A867")),
        ("#7D6E58", "#4C6253", "#2C4C3F", "#1B3329"),
        (470, 62, 20, "#FFE1A0"),
        behind=stars,
        before=place(glow + smoke + inn("#33241A", [lit] * 6, "#F2A94A"), 176, 180, 1.18),
    )
    rain = "".join(
        stroke(f"M{x} {y}L{x - 6} {y + 20}", "#CFE3E6", 1.8).replace("/>", ' stroke-opacity="0.5"/>')
        for x, y in ((60, 30), (112, 78), (168, 24), (236, 64), (290, 18), (352, 70), (420, 92), (474, 40), (530, 84), (574, 26))
    )
    cloud = lambda x, y, size, colour: place(
        path("M-50 14C-62 14-62-4-48-6-46-22-24-26-16-14-8-30 20-28 24-10 42-14 52 12 36 14Z", colour), x, y, size
    )
    view(
        "storm",
        ((0, "#18262F"), (0.6, "#33515C"), (1, "#52707A")),
        ("#3E5560", "#2E454D", "#21363B", "#15262A"),
        (118, 56, 15, "#B9D3D6"),
        behind=cloud(150, 60, 1.1, "#476570") + cloud(330, 48, 1.5, "#3C5863") + cloud(500, 66, 1.2, "#476570") + rain,
        before=place(inn("#141F22", [dark] * 4 + [lit, dark], "#101A1D"), 424, 184, 1.18),
    )
    ladder = stroke("M-40 6L-20-42M-30 6L-10-42", "#E2B877", 3) + stroke(
        "M-34 -4H-25M-31-13H-21M-27-22H-17M-23-31H-14", "#E2B877", 2.2
    )
    birds = "".join(
        place(stroke("M-9-3C-5-7-2-5 0 0 2-5 5-7 9-3", "#4C6253", 2.2), x, y, size)
        for x, y, size in ((352, 40, 1), (386, 28, 0.8), (378, 56, 0.7))
    )
    view(
        "morning",
        ((0, "#8FC0C6"), (0.5, "#F3DDAE"), (0.85, "#F8C98A")),
        ("#B5B58A", "#86A06B", "#5B8256", "#3C6746"),
        (140, 88, 24, "#FFE9A8"),
        behind=cloud(470, 46, 0.9, "#FFF6E2") + cloud(230, 30, 0.6, "#FFF6E2") + birds,
        before=place(smoke + inn("#6A452B", ["#FFF3DA"] * 6, "#3A2315") + ladder, 412, 182, 1.18),
    )
