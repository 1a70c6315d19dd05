"""The skies, hills and rooms behind the figures of the album's cards: 192 x 232 around the origin."""
import random

from paper import EDGE, box, oval
from shapes import circle, linear, path, place, star, stroke

LEFT, TOP, WIDTH, HEIGHT = -96, -116, 192, 232


def sky(*colours):
    stops = ((round(step / (len(colours) - 1), 2), colour, 1) for step, colour in enumerate(colours))
    return linear("sky", TOP, 116, *stops) + path(box(LEFT, TOP, WIDTH, HEIGHT), "url(#sky)")


def hill(colour, *heights, edge=0.4):
    """A ridge from edge to edge whose top passes through the heights."""
    step = WIDTH / (len(heights) - 1)
    line = f"M{LEFT} {heights[0]}"
    for index, (before, after) in enumerate(zip(heights, heights[1:])):
        x = LEFT + index * step
        line += f"C{x + step * .45:.1f} {before} {x + step * .55:.1f} {after} {x + step:.1f} {after}"
    return path(line + "V116H-96Z", colour) + path(line, stroke=EDGE, stroke_width=1, stroke_opacity=edge)


def cloud(x, y, scale=1.0, colour=EDGE, opacity=1.0):
    return place(
        path("M-30 8a8 8 0 0 1 4-15a13 13 0 0 1 24-7a11 11 0 0 1 19 6a8 8 0 0 1 11 16Z", colour, fill_opacity=opacity),
        x,
        y,
        scale,
    )


def fir(x, y, scale=1.0, colour="#4D7580"):
    return place(path("M0-34L8-20H4L12-8H7L15 4H2V9H-2V4H-15L-7-8H-12L-4-20H-8Z", colour), x, y, scale)


def house(x, y, scale=1.0, wall="#2B2A3F", light="#FFD27A"):
    return place(path("M-13 0V-12L0-22L13-12V0Z", wall) + path(box(-4, -10, 8, 7), light), x, y, scale)


def tufts(y, colour, *places):
    return "".join(stroke(f"M{x} {y}l-4-9M{x} {y}v-12M{x} {y}l4-9", colour, 1.8) for x in places)


def sparks(seed, count, colour=EDGE, size=1.6, top=-110, bottom=0, opacity=0.85):
    """Small dots at repeatable places: stars, snow, pollen."""
    pick = random.Random(seed)
    return "".join(
        circle(
            pick.uniform(-90, 90),
            pick.uniform(top, bottom),
            size * pick.uniform(0.6, 1.2),
            colour,
            fill_opacity=opacity,
        )
        for _ in range(count)
    )


def sun(x, y, radius=20, colour="#FFE9AE"):
    return circle(x, y, radius * 1.7, colour, fill_opacity=0.3) + circle(x, y, radius, colour)


# --- outdoors


def morning():
    return (
        sky("#8CC4DC", "#DDF0EA", "#F5F0D4")
        + cloud(46, -84)
        + cloud(-60, -92, 0.6)
        + hill("#9DBFA0", -6, -30, -4, -16)
        + hill("#9DBE68", 22, 6, 18)
        + hill("#74A34B", 42, 46, 32)
    )


def meadow():
    return (
        sky("#A7D3DE", "#EAF3D8")
        + sun(-56, -78, 17)
        + hill("#A9C9A8", -2, -22, 4, -18)
        + hill("#8DB85F", 26, 14, 30)
        + hill("#69993F", 52, 60, 46)
        + tufts(96, "#4F7C2E", -76, -40, 64, 82)
    )


def spring():
    return (
        sky("#BFDDE6", "#F6EBDD")
        + hill("#BBD0C6", 10, -20, 6, -10)
        + hill("#A3C27E", 34, 20, 38)
        + hill("#7CA653", 64, 56, 70)
        + sparks(4, 16, "#F7C9D2", 2.2, 20, 110, 0.9)
    )


def heath():
    return (
        sky("#F1C98D", "#F7E3C2")
        + sun(52, -70, 18, "#FFF3D2")
        + hill("#B08BB0", 0, -26, 4, -14)
        + hill("#8B5C88", 32, 18, 36)
        + hill("#6A3F6B", 62, 70, 56)
        + sparks(9, 26, "#C79AC6", 2.2, 62, 112, 0.9)
    )


def dusk():
    return (
        sky("#3D4674", "#8E6E96", "#E7A583")
        + sparks(2, 12, top=-110, bottom=-50)
        + hill("#6C5F8C", 4, -20, 8, -12)
        + hill("#453F68", 40, 26, 44)
        + hill("#2E2B4C", 70, 78, 66)
    )


def night():
    return (
        sky("#141C3C", "#2A3B66", "#4B6088")
        + sparks(7, 24, "#FFF3CF", 1.4, -110, -6)
        + hill("#2C3C5E", 10, -14, 14, -4)
        + hill("#1D2A47", 44, 34, 50)
        + house(64, 50, 0.9, "#121A30")
        + hill("#141E36", 72, 80, 70)
    )


def autumn():
    return (
        sky("#F3D59B", "#F8E9CC")
        + hill("#D3A86F", 0, -24, 6, -14)
        + hill("#BE7E3F", 30, 18, 36)
        + hill("#8F5526", 62, 70, 58)
        + sparks(12, 14, "#D9642F", 2.6, 66, 112, 0.9)
    )


def wood():
    trunks = "".join(
        path(box(x, -116, width, 200), shade)
        for x, width, shade in ((-84, 13, "#6E8F6A"), (-46, 9, "#7C9C74"), (34, 10, "#7C9C74"), (70, 15, "#6E8F6A"))
    )
    return (
        sky("#A8C89A", "#DCE8B8")
        + trunks
        + hill("#7FA35A", 44, 34, 48)
        + hill("#55793A", 74, 66, 80)
        + tufts(104, "#3E5E28", -70, 20, 78)
    )


def snow():
    return (
        sky("#8FBACB", "#DCEAEA")
        + hill("#CBDDE4", -4, -28, 6, -10)
        + fir(-74, 16, 0.9, "#5E8590")
        + fir(74, 26, 1.1)
        + hill("#E8F0EF", 26, 38, 28)
        + hill(EDGE, 84, 70, 90)
        + sparks(5, 30, EDGE, 1.9, -110, 30, 0.95)
    )


def storm():
    return (
        sky("#4C5A6B", "#8595A0", "#C3C7BE")
        + cloud(-42, -86, 1.3, "#3B4857")
        + cloud(50, -78, 1.1, "#465464")
        + hill("#6D7C80", 4, -20, 8, -10)
        + hill("#4F6163", 38, 26, 42)
        + hill("#384A4A", 68, 76, 62)
    )


def summit():
    return (
        sky("#7FB2CF", "#D7E8EA", "#F7E9CB")
        + hill("#9DB4C6", -10, -46, 0, -34, -8)
        + path("M-60-33L-48-46L-34-35L-42-30L-49-35Z", EDGE)
        + hill("#7C93A6", 24, 2, 28)
        + hill("#6F8A5C", 58, 48, 64)
        + hill("#52713F", 84, 92, 80)
    )


def tarn():
    return (
        sky("#86BFD2", "#DCEDE2")
        + cloud(-50, -88, 0.8)
        + hill("#8FB3A6", -14, -38, -10, -28)
        + hill("#6F9C6A", 6, -6, 10)
        + path(box(LEFT, 12, WIDTH, 104), "#4C93A8")
        + stroke("M-80 34H-44M20 30H62M-30 56H16M52 68H84M-88 84H-50M0 98H40", "#A9D6DC", 2)
    )


def underwater(deep=False):
    top, bottom = ("#2C6E86", "#123849") if deep else ("#7CC4CC", "#2C7A90")
    weed = "".join(
        stroke(f"M{x} 112C{x - 12} 90 {x + 12} 76 {x} {height}", shade, 5)
        for x, height, shade in ((-82, 44, "#2F7350"), (-68, 70, "#3D8A5E"), (70, 62, "#2F7350"), (84, 36, "#3D8A5E"))
    )
    return (
        sky(top, bottom)
        + path("M-96-116H-40L-78 116H-96ZM4-116H40L22 116H-24Z", EDGE, fill_opacity=0.1)
        + weed
        + hill("#8D7B58" if not deep else "#4D5A50", 98, 90, 100, 94)
        + "".join(
            circle(x, y, r, stroke=EDGE, stroke_width=1.3, stroke_opacity=0.7)
            for x, y, r in ((60, -60, 5), (68, -78, 3.4), (56, -92, 2.4), (-64, -30, 3))
        )
    )


# --- indoors


def kitchen(wall="#E8CF9E"):
    """A shelf on a tiled wall; things stand on y = 76."""
    tiles = "".join(
        stroke(f"M{x} -116V76", "#FFF9EC", 1).replace("/>", ' stroke-opacity="0.35"/>') for x in range(-72, 96, 36)
    )
    rows = "".join(
        stroke(f"M-96 {y}H96", "#FFF9EC", 1).replace("/>", ' stroke-opacity="0.35"/>') for y in range(-92, 76, 36)
    )
    return path(box(LEFT, TOP, WIDTH, HEIGHT), wall) + tiles + rows + wooden_top()


def wooden_top(y=76):
    return (
        path(box(LEFT, y, WIDTH, 116 - y), "#7A4D2C")
        + path(box(LEFT, y, WIDTH, 5), "#A97645")
        + stroke(f"M-80 {y + 16}H-20M10 {y + 22}H78M-60 {y + 30}H4", "#5A361D", 1.6)
    )


def workshop(wall="#B98A5E"):
    planks = "".join(path(box(x, TOP, 2, 192), "#8A5F3C") for x in range(-64, 96, 32))
    return (
        path(box(LEFT, TOP, WIDTH, HEIGHT), wall)
        + planks
        + circle(0, -30, 92, "#FFDC92", fill_opacity=0.22)
        + wooden_top()
    )


def hall(wall="#7E3B45"):
    """The dance hall with its strings of lamps; things stand on y = 80."""
    lamps = "".join(
        circle(x, y, 4.4, "#FFE2A0") + circle(x, y, 9, "#FFDC92", fill_opacity=0.28)
        for x, y in ((-76, -84), (-42, -72), (-6, -68), (30, -72), (66, -84))
    )
    return (
        path(box(LEFT, TOP, WIDTH, HEIGHT), wall)
        + "".join(path(box(x, TOP, 18, 192), "#FFF9EC", fill_opacity=0.06) for x in range(-96, 96, 36))
        + stroke("M-100-94Q-4-40 100-98", "#D9C49C", 1.6)
        + lamps
        + wooden_top(80)
    )


def heaven(top="#0F1736", bottom="#3D4E7E", seed=1, hills=True):
    """A starry sky above dark fells."""
    return (
        sky(top, "#233260", bottom)
        + sparks(seed, 34, "#FFF3CF", 1.4, -112, 60)
        + star(-70, -86, 6, "#FFF3CF")
        + star(74, -40, 5, "#FFF3CF")
        + (hill("#1B2748", 78, 62, 82, 70) + hill("#111A33", 96, 102, 92) if hills else "")
    )
