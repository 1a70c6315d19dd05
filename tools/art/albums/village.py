"""Things of the inn, the workshops, the dance hall and the fell walkers on the album's cards."""
from paper import *
from shapes import star

BRASS, COPPER, OAK, DARK_OAK, STEEL = "#DFAF55", "#C9733C", "#A8743F", "#6B4226", "#A9B7BF"
STEAM = "M-14-62q-8-12 0-22t0-20M6-66q-8-12 0-22t0-18"


def shine(line, width=3.4):
    return crease(line, "#FFFDF5", width)


# --- the inn's kitchen: things stand on y = 76


def egg_cup():
    return figure(
        solid("M-26 76C-26 66-8 68-8 56V40C-34 36-38 10-36-2H36C38 10 34 36 8 40V56C8 68 26 66 26 76Z", "#3F7A94"),
        crease("M-33 10H33", "#F3D592", 4),
        solid("M-30-2C-30-44-12-66 0-66C12-66 30-44 30-2Z", "#F7E3C8"),
        dots("#D9B48C", 2.2, (-10, -30), (6, -44), (14, -20), (-16, -14), (0, -16)),
        shine("M-18-14C-18-34-12-48-6-54"),
        shine("M-28 18C-24 28-18 32-12 34", 2.6),
    )


def loaf():
    return figure(
        solid("M-78 64H78V76H-78Z", "#8A5A34"),
        solid("M-66 64C-78 30-58 4-34 6C-24-8 24-8 34 6C58 4 78 30 66 64Z", "#C9843F"),
        flat("M-66 64C-70 50-70 38-64 28C-50 50 50 50 64 28C70 38 70 50 66 64Z", "#A8642B"),
        *(
            flat(f"M{x - 5} 8C{x + 12} 16 {x + 14} 30 {x + 6} 42C{x - 4} 34 {x - 10} 20 {x - 5} 8Z", "#F6DCA8")
            for x in (-38, -10, 18, 44)
        ),
        crease("M-10-16q-7-10 0-19t0-17M14-18q-7-10 0-19t0-15", "#FFF9EC", 3),
    )


def honey():
    return figure(
        solid("M-42 76C-52 50-52 14-40-8H40C52 14 52 50 42 76Z", "#E8A32C"),
        flat("M-48 22C-30 14-20 30 0 22C20 14 30 30 48 22C50 44 48 60 42 76H-42C-48 60-50 44-48 22Z", "#C97E1A"),
        solid("M-30 26H30V58H-30Z", "#FFF6E0"),
        *(crease(f"M{x} {y}l7-4l7 4v8l-7 4l-7-4Z", "#D9931C", 2) for x, y in ((-14, 36), (0, 36), (-7, 48))),
        solid("M-46-24H46V-6H-46Z", "#A8503A"),
        solid("M-50-10C-30-2 30-2 50-10L44 4C30-2-30-2-44 4Z", "#C9654B"),
        limb("M26-30L48-84", OAK, 5),
        solid("M10-40C14-52 34-54 38-40C36-26 16-24 10-40Z", "#E8A32C"),
        shine("M-38 4C-42 20-42 36-40 50"),
    )


def cheese():
    return figure(
        solid("M-80 68H80V78H-80Z", "#8A5A34"),
        solid("M-68 68V28L44-16C62-12 70 4 70 18V68Z", "#F3C245"),
        flat("M-68 28L44-16C62-12 70 4 70 18Z", "#F9DD86"),
        *(
            flat(oval(x, y, a, b), "#D9982A")
            for x, y, a, b in (
                (-36, 48, 10, 9),
                (2, 40, 8, 7),
                (34, 54, 11, 9),
                (52, 32, 7, 6),
                (-12, 60, 5, 4),
                (4, 10, 8, 3.4),
                (34, 4, 7, 3),
            )
        ),
        shine("M-62 36H-50"),
    )


def kettle():
    return figure(
        crease("M74-18q8-10 0-20t4-18M84-8q8-10 2-20", "#FFF9EC", 3),
        limb("M-34-20C-40-66 40-66 34-20", "#4A3426", 7),
        solid("M38 34C56 26 52-2 72-12L80-2C70 10 72 44 42 54Z", COPPER),
        solid("M-54 76C-68 40-46-8-30-16H30C46-8 68 40 54 76Z", COPPER),
        flat("M14-16H30C46-8 68 40 54 76H26C40 44 34 6 14-16Z", "#A3552A"),
        solid("M-34-16C-30-32 30-32 34-16Z", "#E09A5C"),
        solid(oval(0, -32, 7), "#4A3426"),
        shine("M-40 44C-42 24-34 6-26-2", 5),
    )


def pie():
    return figure(
        solid("M-72 26H72L54 76H-54Z", "#3F7A94"),
        crease("M-62 44H62", "#F3D592", 4),
        solid("M-78 30C-78 18-66 18-62 22C-50-18 50-18 62 22C66 18 78 18 78 30C70 38-70 38-78 30Z", "#E3A04C"),
        crease(
            "M-40 18C-30-2 10-10 40 4M-20 24C-6 4 20-2 50 14M-48 6C-20 2 20 14 36 26M-26-8C0-8 30 4 54 20", "#B9712A", 4
        ),
        dots("#8B2F4A", 5, (-22, 8), (6, 2), (26, 12), (-4, 20)),
        crease("M-18-26q-8-10 0-20t0-18M8-30q-8-10 0-20t0-16M32-24q-6-9 0-18t0-14", "#FFF9EC", 3),
    )


def stew():
    return figure(
        crease(STEAM, "#FFF9EC", 3.4),
        limb("M-70 16H-52M52 16H70", "#2F3A40", 8),
        solid("M-60-2H60C62 40 50 76 0 76C-50 76-62 40-60-2Z", "#4A5960"),
        flat("M24-2H60C62 40 50 76 0 76C30 66 34 30 24-2Z", "#37444A"),
        solid("M-62-2C-62-16 62-16 62-2C62 12-62 12-62-2Z", "#7E3B22"),
        flat("M-54-2C-50-12 50-12 54-2C50 8-50 8-54-2Z", "#C9642B"),
        dots("#F3B04A", 5.4, (-28, -2), (6, 1), (30, -4)),
        dots("#6C9A3C", 4, (-10, -6), (18, -5), (-40, 0)),
        limb("M24-4L54-62", OAK, 6),
        shine("M-48 18C-48 36-40 52-30 60"),
    )


def plum_pudding():
    return figure(
        solid("M-76 64C-60 84 60 84 76 64Z", "#E9E2D4"),
        solid("M-50 66C-62 10-30-22 0-22C30-22 62 10 50 66Z", "#6B3A22"),
        dots("#3A1E12", 4, (-30, 34), (-12, 52), (14, 40), (34, 50), (30, 20), (-24, 14), (4, 26)),
        dots("#C9642B", 3.4, (-36, 50), (0, 10), (22, 58), (40, 36)),
        solid(
            "M-42 2C-34-20-14-30 0-30C14-30 34-20 42 2C36 18 28 8 20 10C14 30 4 22 0 12C-8 24-18 26-22 10C-30 16-38 14-42 2Z",
            "#FFF9EC",
        ),
        solid("M0-32C-8-40-24-36-30-46C-20-52-8-48 0-36C8-48 20-52 30-46C24-36 8-40 0-32Z", "#3F8450"),
        dots("#D8392A", 5.4, (-5, -34), (6, -35)),
    )


def butter():
    return figure(
        solid("M-76 58H76C70 74-70 74-76 58Z", "#DDE6E6"),
        crease("M-60 65H60", "#3F7A94", 3),
        solid("M-52 58V22L-36 8H56V44L42 58Z", "#F7DC7E"),
        flat("M-52 22L-36 8H56L42 22Z", "#FDF0B8"),
        flat("M42 22L56 8V44L42 58Z", "#E5BE4E"),
        crease("M-28 30v20M-8 30v20", "#E5BE4E", 2.4),
        limb("M20 2L66-50", OAK, 7),
        solid("M28 4C12 16-2 14-8 4C8-4 20-14 34-12Z", STEEL),
    )


# --- old trades


def horseshoe():
    line = "M-34 66C-70 10-56-62 0-62C56-62 70 10 34 66"
    return figure(
        limb(line, "#6E7C85", 22),
        crease(line, "#A9B7BF", 4),
        dots(
            "#2B3338",
            3.2,
            *(
                (x, y)
                for x, y in ((-44, 34), (-53, 4), (-45, -26), (-22, -50), (22, -50), (45, -26), (53, 4), (44, 34))
            ),
        ),
    )


def spinning_wheel():
    wheel = join(limb(oval(0, 0, 40), OAK, 7), ring(limb("M0-6V-36", DARK_OAK, 3), 10), solid(oval(0, 0, 7), BRASS))
    return figure(
        limb("M-58 30L66 44M-44 32L-56 88M40 42L52 90M-8 36L-8 90", DARK_OAK, 6),
        moved(wheel, -20, -10),
        limb("M48 40V-34", DARK_OAK, 6),
        limb("M-18-50L46-30M-2 26L48-16", "#F3E3C4", 1.8),
        solid("M36-40C36-72 60-72 60-40C60-24 36-24 36-40Z", "#F6EEDC"),
        crease("M40-48q8 4 16 0M39-40q9 4 18 0M41-32q7 4 14 0", "#CDBB97", 1.8),
    )


def lantern():
    return figure(
        limb("M0-62C-16-78 16-78 0-62", BRASS, 5),
        flat(oval(0, 10, 74), "#FFDC92", fill_opacity=0.25),
        solid("M-30-30L-14-56H14L30-30Z", BRASS),
        solid("M-30-30H30L36 50H-36Z", "#FFE9AE"),
        flat("M0-10C14 8 16 22 10 32C6 40-6 40-10 32C-16 22-10 12 0-10Z", "#F0902C"),
        flat("M0 10C6 20 6 26 4 31C2 35-2 35-4 31C-6 26-4 20 0 10Z", "#FFF3CF"),
        limb("M-30-30L-36 50M30-30L36 50M-10-30L-12 50M10-30L12 50", "#8F5F20", 4),
        solid("M-44 50H44V66H-44Z", BRASS),
        solid("M-30 66H30V76H-30Z", "#8F5F20"),
    )


def saw():
    teeth = "".join(f"L{x} {46 if step % 2 else 34}" for step, x in enumerate(range(-64, 42, 8)))
    return place(
        figure(
            solid("M-70-4L44-22V34H-64Z", STEEL),
            flat("M-70 34" + teeth + "L44 34Z", "#8D9CA5"),
            crease("M-58 6L38-8", "#DDE5E9", 2.4),
            solid("M36-30C60-36 82-26 80-8C78 2 70 4 72 14C76 30 64 44 44 42L36 36Z", OAK),
            solid(oval(58, 4, 10, 15), "#E8CF9E"),
        ),
        0,
        16,
        1,
        -18,
    )


def bellows():
    return figure(
        solid("M0-54C44-50 62-10 44 24C32 42 14 50 10 62H-10C-14 50-32 42-44 24C-62-10-44-50 0-54Z", OAK),
        solid("M0-42C34-38 48-10 34 16C24 30 10 36 0 38C-10 36-24 30-34 16C-48-10-34-38 0-42Z", "#B5502F"),
        dots(BRASS, 3.4, *(polar(48 if step % 2 else 46, step * 36) for step in range(10))),
        solid("M-7 62H7L4 92H-4Z", BRASS),
        solid("M-9-54H9L13-92H-13Z", OAK),
        star_mark(0, -4, 18),
    )


def star_mark(x, y, size, colour="#F3D592"):
    return "", star(x, y, size, colour)


def jug():
    return figure(
        limb("M34-30C72-34 70 34 40 36", "#9A5A34", 9),
        solid("M-38 76C-62 40-54 4-30-14L-36-50H30L26-14C50 4 58 40 34 76Z", "#B9703F"),
        flat("M4 76C30 50 30 10 8-14L12-50H30L26-14C50 4 58 40 34 76Z", "#9A5A34"),
        solid("M-40-50C-36-60 30-60 34-50C30-42-36-42-40-50Z", "#D98F5C"),
        crease("M-50 22C-20 34 20 34 48 22M-50 34C-20 46 20 46 48 34", "#F3E0BC", 4),
        shine("M-40 16C-38 6-32-2-26-6"),
    )


def cartwheel():
    return figure(
        limb(oval(0, 0, 62), DARK_OAK, 14),
        crease(oval(0, 0, 62), OAK, 5),
        ring(limb("M0-12V-54", OAK, 7), 10),
        solid(oval(0, 0, 17), DARK_OAK),
        solid(oval(0, 0, 8), BRASS),
    )


def bee_skep():
    rings = [
        solid(
            f"M{-half} {y}C{-half - 6} {y - 14} {half + 6} {y - 14} {half} {y}C{half + 4} {y + 8} {-half - 4} {y + 8} {-half} {y}Z",
            colour,
        )
        for y, half, colour in (
            (66, 58, "#D9A441"),
            (48, 58, "#E8BC5C"),
            (30, 54, "#D9A441"),
            (12, 48, "#E8BC5C"),
            (-6, 39, "#D9A441"),
            (-22, 28, "#E8BC5C"),
            (-36, 14, "#D9A441"),
        )
    ]

    def bee(x, y, turn, mirror=False):
        return moved(
            join(
                solid("M-4-6C-14-20-2-24 2-8ZM4-6C4-22 16-20 8-6Z", "#E6F1F3"),
                solid(oval(0, 0, 11, 7.4), "#F3B73A"),
                crease("M-3-6v12M3-6v12", INK, 3),
                dots(INK, 1.6, (8, -2)),
            ),
            x,
            y,
            1,
            turn,
            mirror,
        )

    return figure(
        solid("M-74 70H74V82H-74Z", "#8A5A34"),
        *rings,
        flat("M-11 70C-11 50 11 50 11 70Z", "#3A2415"),
        bee(-52, -40, -10),
        bee(56, -52, 12, True),
        bee(60, 4, 0, True),
    )


def barrel():
    return figure(
        solid("M-44-54H44C60-14 60 40 44 78H-44C-60 40-60-14-44-54Z", OAK),
        crease("M-24-52C-32-10-32 36-24 76M0-54V78M24-52C32-10 32 36 24 76", "#7A4D2C", 2.4),
        solid("M-46-54C-46-66 46-66 46-54C46-44-46-44-46-54Z", "#C99A62"),
        crease(
            "M-51-34C-20-26 20-26 51-34M-56-8C-20 2 20 2 56-8M-56 32C-20 42 20 42 56 32M-51 58C-20 66 20 66 51 58",
            "#5E6B73",
            7,
        ),
        solid(oval(0, 14, 7), "#4A3426"),
    )


def clock():
    hours = ring(crease("M0-42V-36", DARK_OAK, 3.4), 12)
    return figure(
        solid("M-62 40L-72 78H72L62 40Z", DARK_OAK),
        solid(oval(0, -2, 62), OAK),
        solid(oval(0, -2, 49), "#FFF6E0"),
        moved(hours, 0, -2),
        crease("M0-2V-34", INK, 4),
        crease("M0-2L20 10", INK, 5),
        flat(oval(0, -2, 5), BRASS),
        crease("M-40 62H40", BRASS, 4),
    )


# --- fell walking


def rucksack():
    return figure(
        limb("M-16-58C-16-76 16-76 16-58", "#4A3426", 6),
        solid("M-56 74C-66 20-48-50-20-58H20C48-50 66 20 56 74C30 84-30 84-56 74Z", "#5E7A3C"),
        solid("M-72 24C-74 6-56 4-52 10V62C-62 68-72 62-72 24ZM72 24C74 6 56 4 52 10V62C62 68 72 62 72 24Z", "#4C6630"),
        solid("M-34 28H34V70C20 76-20 76-34 70Z", "#6F8D48"),
        solid("M-48-24C-48-60 48-60 48-24C48 6 30 12 0 12C-30 12-48 6-48-24Z", "#7C9C52"),
        limb("M-20-10V34M20-10V34", "#8A5A34", 7),
        solid("M-26 20H-14V32H-26ZM14 20H26V32H14Z", BRASS),
        solid("M-58-56C-60-74 60-74 58-56C60-42-60-42-58-56Z", "#B5502F"),
        crease("M-50-64V-48M50-64V-48", "#E8A08A", 3),
    )


def walking_map():
    return place(
        figure(
            solid("M-74-50L-26-62L26-48L74-60V48L26 60L-26 46L-74 58Z", "#F3E6C4"),
            flat("M-26-62L26-48V60L-26 46Z", "#E3D2A6"),
            flat("M-64-20C-44-40-14-34-10-14C-6 8-40 16-58 4Z", "#A9C27A"),
            flat("M30-20C46-34 66-26 64-8C58 6 36 4 30-20Z", "#8FC0CC"),
            crease("M-50-16q16-12 28 0M-44-8q10-8 18 0", "#6F8F45", 2),
            crease("M-60 38C-40 20-16 40 4 18S40 30 60 16", "#C8502E", 3.4),
            crease("M44-48L56-36M56-48L44-36", "#C8321F", 5),
            crease("M-26-62V46M26-48V60", "#BFA670", 1.8),
        ),
        0,
        4,
        1.05,
        -6,
    )


def compass():
    return figure(
        limb("M-9-62a9 9 0 1 1 18 0", BRASS, 5),
        solid(oval(0, 6, 66), BRASS),
        solid(oval(0, 6, 54), "#FFF6E0"),
        moved(ring(crease("M0-47V-40", DARK_OAK, 3), 12), 0, 6),
        moved(
            join(solid("M0-44L11 0H-11Z", "#C8321F"), solid("M0 44L11 0H-11Z", "#3F5F78"), flat(oval(0, 0, 5), BRASS)),
            0,
            6,
            1,
            28,
        ),
        shine("M-58-8C-54-28-42-42-28-50"),
    )


def walking_stick():
    return figure(
        limb("M-34 92L22-52C28-76 58-72 50-50", OAK, 8),
        crease("M-26 72l5 2M-14 40l5 2M0 4l5 2M14-32l5 2", DARK_OAK, 3),
        limb("M28-46C14-30 12-16 20-4", "#C8502E", 3),
        solid("M-6 92C-14 62 6 50 18 58C34 46 64 58 60 92Z", "#8E8F85"),
        crease("M10 70q10-6 20 2M34 64q10 0 14 10", "#C9C8BA", 3),
    )


def flask():
    return figure(
        solid("M-30 78C-36 78-36 70-36 60V-20C-36-34 36-34 36-20V60C36 70 36 78 30 78Z", "#3F7A94"),
        flat("M14-30C26-28 36-26 36-20V60C36 70 36 78 30 78H14Z", "#2F5F76"),
        solid("M-36 6H36V34H-36Z", "#F3D592"),
        crease("M-26 26L-10 12L4 24L14 16L28 26", "#8F5F20", 3),
        solid("M-26-32V-48H26V-32Z", "#E9E2D4"),
        solid("M-30-48V-74C-30-80 30-80 30-74V-48Z", "#C8502E"),
        shine("M-26-14V50"),
    )


def tent():
    return figure(
        limb("M-70 70L-88 82M70 70L88 82M0-52L-2-66", "#D9C49C", 2.4),
        solid("M0-54L-74 74H74Z", "#D98A3C"),
        flat("M0-54L74 74H30Z", "#B96C28"),
        solid("M0-54L-26 74H26Z", "#4A3426"),
        solid("M0-54L-26 74H-44L-6-36Z", "#F0B36A"),
        solid("M0-54L26 74H44L6-36Z", "#F0B36A"),
        solid("M0-82L24-74L0-64Z", "#C8321F"),
        limb("M0-52V-82", OAK, 3),
    )


def woollen_hat():
    return figure(
        solid("M-54 26C-60-40-30-56 0-56C30-56 60-40 54 26Z", "#B5443A"),
        crease("M-50-4L-36 10L-22-4L-8 10L6-4L20 10L34-4L48 10", "#F7E8CC", 5),
        dots("#F7E8CC", 3.4, (-36, -22), (-12, -26), (12, -26), (36, -22)),
        solid("M-64 22C-64 14 64 14 64 22V50C64 58-64 58-64 50Z", "#8E3029"),
        crease("M-48 22V50M-32 22V52M-16 21V53M0 21V53M16 21V53M32 22V52M48 22V50", "#C9685E", 2.6),
        *(solid(oval(x, y - 62, 13), "#F7E8CC") for x, y in ((-12, 0), (12, 0), (0, -12), (0, 4))),
    )


def oat_cake():
    return figure(
        solid("M-76 66C-60 82 60 82 76 66Z", "#3F7A94"),
        solid("M-62 60C-66 44 66 44 62 60C66 72-66 72-62 60Z", "#C9924E"),
        solid("M-60 44C-64 28 64 28 60 44C64 56-64 56-60 44Z", "#DBA961"),
        solid("M-58 28C-62 2 62 2 58 28C62 42-62 42-58 28Z", "#EBC27E"),
        dots("#A8702F", 2.4, (-34, 22), (-18, 14), (0, 24), (20, 16), (36, 24), (-6, 8), (14, 30), (-24, 32)),
        dots("#7B2F4A", 4.4, (-10, 20), (26, 26), (8, 12)),
        solid("M-4-6C-14-34 8-52 26-46C30-26 16-8-4-6Z", "#5C8A3A"),
        crease("M-2-8L18-36", "#A8C46C", 2),
    )


def summit_flag():
    stones = [
        solid(oval(x, y, a, b), shade_)
        for x, y, a, b, shade_ in (
            (-34, 82, 28, 13, "#8E8F85"),
            (28, 84, 32, 12, "#A7A597"),
            (-4, 66, 30, 12, "#BDB8A6"),
            (6, 50, 22, 10, "#999889"),
            (0, 37, 14, 8, "#A7A597"),
        )
    ]
    return figure(
        limb("M0 36V-86", OAK, 6),
        solid("M3-84C24-96 40-70 66-82C62-64 64-52 68-40C44-30 26-54 3-42Z", "#C8321F"),
        star_mark(32, -63, 13),
        *stones,
    )


def binoculars():
    side = join(
        solid("M6-44H34L40-12V50C40 62 8 62 8 50Z", "#3F4A52"),
        solid("M4 42H44V58C40 66 8 66 4 58Z", "#2B3338"),
        flat(oval(24, 60, 17, 5), "#8FC0CC"),
        crease("M16-30L14 30", "#7E8D96", 4),
        solid("M6-58H32V-42H6Z", "#2B3338"),
    )
    return figure(
        limb("M-30-40C-90-30-70 70-30 88C0 96 60 92 70 60C80 20 60-30 32-44", "#8A5A34", 4),
        twin(side),
        solid("M-10-30H10V20H-10Z", BRASS),
    )


# --- dance night


def drum():
    return figure(
        solid("M-58-16V50C-58 76 58 76 58 50V-16Z", "#B5443A"),
        crease("M-56 0L-36 58L-12 4L0 64L14 4L36 58L56 0", "#F3D592", 4),
        solid("M-62 44C-50 70 50 70 62 44V56C50 84-50 84-62 56Z", BRASS),
        solid("M-62-16C-62-44 62-44 62-16C62 8-62 8-62-16Z", BRASS),
        flat("M-54-16C-54-38 54-38 54-16C54 2-54 2-54-16Z", "#FFF6E0"),
        limb("M-70-74L-4-20M74-70L14-14", OAK, 6),
        solid(oval(-2, -18, 7), "#F3E0BC"),
        solid(oval(14, -13, 7), "#F3E0BC"),
    )


def flute():
    note = join(solid(oval(0, 0, 8, 6), "#F3D592"), limb("M7-2V-30C12-24 18-22 18-14", "#F3D592", 3.4))
    return figure(
        moved(
            join(
                solid("M-84-9H78C84-9 84 9 78 9H-84Z", "#A8743F"),
                solid("M-84-11H-66V11H-84ZM22-11H30V11H22ZM70-11H80V11H70Z", BRASS),
                dots("#3A2415", 4, (-40, -1), (-14, -1), (0, -1), (12, -1), (42, -1), (55, -1)),
            ),
            0,
            20,
            1,
            -28,
        ),
        moved(note, -46, -30, 1.1, -8),
        moved(note, 6, -62, 1.3, 6),
        moved(note, 44, 58, 1, -6),
    )


def accordion():
    folds = join(
        *(
            solid(
                f"M{-30 + step * 12} {-44 - (4 if step % 2 else 0)}H{-18 + step * 12}V{48 + (4 if step % 2 else 0)}H{-30 + step * 12}Z",
                "#F3E0BC" if step % 2 else "#D9604F",
            )
            for step in range(5)
        )
    )
    return place(
        figure(
            folds,
            solid("M-74-48C-74-56-30-56-30-48V52C-30 58-74 58-74 52Z", "#8E3029"),
            solid("M30-48C30-56 74-56 74-48V52C74 58 30 58 30 52Z", "#8E3029"),
            solid("M46-40H66V44H46Z", "#FFFDF5"),
            crease("M46-26H66M46-12H66M46 2H66M46 16H66M46 30H66", "#3A2415", 2),
            flat("M46-30H58V-22H46ZM46-16H58V-8H46ZM46 12H58V20H46ZM46 26H58V34H46Z", INK),
            dots(BRASS, 4, *((x, y) for x in (-62, -50, -40) for y in (-32, -14, 4, 22, 40))),
        ),
        0,
        8,
        1,
        -8,
    )


def dancing_shoes():
    shoe = join(
        solid(
            "M-52 26C-56-2-40-22-28-30C-20-20-14-12 2-6C26 2 54 2 62 18C64 28 56 32 40 32H-20L-26 32L-30 46H-44Z",
            "#B5443A",
        ),
        flat("M-30-28C-22-18-14-10 2-6C-6 6-24 4-34-8C-38-16-34-24-30-28Z", "#7E2A25"),
        solid("M10-8C16-20 34-16 30-6C40-12 48 0 36 4C28 8 12 4 10-8Z", "#F3D592"),
        solid("M-30 46H-44L-52 26L-26 32Z", "#5A1F1B"),
    )
    return figure(moved(shoe, -8, -18, 1.0, -14), moved(shoe, 6, 46, 1.05))


def harp():
    strings = crease(
        "".join(f"M{x} {-54 + (x + 30) * 0.28:.0f}V{66 - (x + 30) * 0.95:.0f}" for x in range(-22, 40, 9)),
        "#FFF6E0",
        1.8,
    )
    return figure(
        limb("M-40 78L-36-60", BRASS, 9),
        limb("M-36-60C-20-84 6-40 28-48C44-54 54-64 60-54", BRASS, 9),
        limb("M58-52C60-10 0 40-40 78", "#A8743F", 11),
        strings,
        solid("M-60 78H-10V90H-60Z", "#8F5F20"),
        star_mark(-36, -66, 14),
    )


def pipes():
    return figure(
        limb("M14-16L34-92M-2-18L2-84M28-8L62-74", "#4A3426", 7),
        solid("M29-96L40-94L36-80L26-82ZM-3-88H8V-74H-3ZM56-82L68-76L62-64L52-70Z", BRASS),
        solid("M-54 34C-62-6-20-34 14-26C52-22 66 14 46 40C26 68-42 70-54 34Z", "#7E3B52"),
        crease("M-44 8L40 44M-28-10L54 22M-50 32L10 56M-30 52L10-24M0 60L34-16M28 52L50 4", "#C27A94", 2),
        limb("M-46 46L-70 88", "#4A3426", 6),
        dots("#F3D592", 2.2, (-54, 62), (-58, 69), (-62, 76)),
        limb("M-50 10C-70 0-72-20-66-34", "#4A3426", 5),
    )


def songbook():
    return figure(
        solid("M0-46C-24-60-56-58-76-48V54C-56 44-24 42 0 56C24 42 56 44 76 54V-48C56-58 24-60 0-46Z", "#8E3029"),
        solid("M0-44C-22-54-50-54-68-46V44C-50 36-22 36 0 48C22 36 50 36 68 44V-46C50-54 22-54 0-44Z", "#FFF9EC"),
        crease("M0-44V48", "#D9C49C", 2.4),
        crease(
            "M-60-30q26-8 50 4M-60-18q26-8 50 4M-60-6q26-8 50 4M-60 10q26-8 50 4M-60 22q26-8 50 4M10-26q26-12 50-4M10-14q26-12 50-4M10-2q26-12 50-4M10 14q26-12 50-4M10 26q26-12 50-4",
            "#B9A47C",
            1.6,
        ),
        dots(
            INK,
            4,
            (-46, -20),
            (-30, -8),
            (-18, -20),
            (-48, 14),
            (-26, 24),
            (24, -18),
            (40, -8),
            (52, -24),
            (22, 22),
            (46, 16),
        ),
        crease(
            "M-42-20v-16M-26-8v-18M-14-20v-14M-44 14v-15M-22 24v-16M28-18v-16M44-8v-18M56-24v-14M26 22v-16M50 16v-16",
            INK,
            2,
        ),
    )


def tambourine():
    discs = [
        moved(join(solid(oval(0, -56, 9, 6), BRASS), flat(oval(0, -56, 3, 2), "#8F5F20")), turn=step * 60 + 30)
        for step in range(6)
    ]
    ribbons = solid("M-30 48C-50 62-40 78-58 92L-44 94C-30 80-34 66-18 56Z", "#C8321F"), solid(
        "M-12 56C-20 74-8 84-18 98L-4 96C4 82-2 68 2 58Z", "#3F7A94"
    )
    return figure(
        *ribbons, limb(oval(0, 0, 56), OAK, 13), flat(oval(0, 0, 49), "#FFF6E0"), *discs, star_mark(0, 0, 24, "#D9604F")
    )


def lamps():
    def lamp(x, y, colour):
        return moved(
            join(
                limb("M0-34V-24", "#D9C49C", 2),
                flat(oval(0, 4, 30), "#FFDC92", fill_opacity=0.25),
                solid("M-16-22H16L20 4C18 26-18 26-20 4Z", colour),
                crease("M-7-20C-9 0-8 14-5 20M7-20C9 0 8 14 5 20", "#FFF6E0", 2),
                solid("M-10-28H10V-21H-10ZM-9 20H9V27H-9Z", "#8F5F20"),
            ),
            x,
            y,
        )

    return figure(
        limb("M-92-70Q0-14 92-76", "#D9C49C", 3),
        lamp(-54, -14, "#D9604F"),
        lamp(0, 8, "#E8A83C"),
        lamp(54, -14, "#5C9A8A"),
        moved(lamp(0, 0, "#8B6FB0"), -28, 60, 0.8),
        moved(lamp(0, 0, "#6C9A3C"), 30, 62, 0.8),
    )
