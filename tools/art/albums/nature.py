"""Flowers, trees, toadstools, moths and fish of the album's cards."""
from paper import *
from shapes import star

GREEN, DARK_GREEN, MOSS = "#5C8A3A", "#3C6329", "#86A84F"


def leaf(x, y, length, turn=0.0, colour=GREEN):
    """A leaf whose foot is at a point and that points up before it is turned."""
    wide = length * 0.28
    part = join(
        solid(
            f"M0 0C{-wide} {-length * .3} {-wide} {-length * .7} 0 {-length}C{wide} {-length * .7} {wide} {-length * .3} 0 0Z",
            colour,
        ),
        crease(f"M0-2V{-length * .8}", EDGE, 1.1),
    )
    return moved(part, x, y, 1, turn)


def petals(count, length, width, colour, start=0.0):
    petal = over(
        f"M0-3C{-width} {-length * .4} {-width} {-length} 0 {-length}C{width} {-length} {width} {-length * .4} 0-3Z",
        colour,
    )
    return ring(petal, count, start)


# --- wild flowers


def daisy():
    bloom = join(
        petals(13, 25, 6, "#FFFDF5"), solid(oval(0, 0, 9), "#F0B93A"), dots("#C98A1E", 1.2, (-3, -2), (3, -1), (0, 4))
    )
    return figure(
        limb("M0 84C4 50-4 20 0-12M-2 78C-14 60-30 46-34 26M2 70C18 58 34 50 38 34", GREEN, 4),
        leaf(0, 66, 34, -62),
        leaf(0, 74, 34, 64, DARK_GREEN),
        moved(bloom, 0, -30, 1.5),
        moved(bloom, -36, 16, 0.85),
        moved(bloom, 40, 24, 0.75),
    )


def harebell():
    bell = join(
        solid("M0-14C-15-12-17 8-20 20L-11 16L-6 23L0 17L6 23L11 16L20 20C17 8 15-12 0-14Z", "#6E7FCB"),
        crease("M-8-6C-10 4-10 10-11 15M8-6C10 4 10 10 11 15M0-8V16", "#A9B5EA", 1.4),
        solid("M-7-12Q0-21 7-12Q0-8-7-12Z", GREEN),
    )
    return figure(
        limb("M-6 90C-2 50-8 0 6-46C10-60 26-62 34-50M-6 30C-20 10-36-6-44-4M0 4C14-10 36-8 42 6", GREEN, 3),
        leaf(-6, 84, 50, -28),
        leaf(-6, 86, 46, 30, DARK_GREEN),
        moved(bell, 36, -30, 1.35, -6),
        moved(bell, -46, 16, 1.2, 8),
        moved(bell, 44, 26, 1.0, -8),
    )


def primrose():
    bloom = join(
        ring(over("M0-2C-14-8-15-24-6-26Q0-20 6-26C15-24 14-8 0-2Z", "#F7E27A"), 5),
        flat(oval(0, 0, 6.5), "#EDB73A"),
        flat(oval(0, 0, 2.4), DARK_GREEN),
    )
    leaves = join(
        *(
            leaf(0, 60, 58, turn, shade)
            for turn, shade in ((-78, DARK_GREEN), (78, DARK_GREEN), (-44, GREEN), (46, GREEN), (0, MOSS))
        )
    )
    return figure(
        limb("M0 64C-10 40-28 20-32-4M0 64V-26M0 64C10 40 28 24 34 4", "#9BB765", 3.4),
        leaves,
        moved(bloom, -34, -6, 1.05, 10),
        moved(bloom, 36, 4, 0.95, -12),
        moved(bloom, 2, -36, 1.25),
    )


def foxglove():
    bell = join(
        solid("M-4-9C6-13 12-8 13 0C16 8 22 14 20 20C12 26-2 26-8 20C-8 12-12-2-4-9Z", "#C0568F"),
        flat("M-6 20C0 15 12 15 18 20C12 25-2 25-6 20Z", "#F3C4DA"),
        dots("#7E2D5B", 1.2, (2, 20), (7, 18.6), (11, 20.4)),
    )
    parts = [limb("M0 92C2 40-2-30 2-86", GREEN, 4), leaf(0, 84, 52, -66, DARK_GREEN), leaf(0, 88, 52, 62)]
    for row, y in enumerate((-74, -56, -36, -14, 10, 34)):
        size = 0.5 + row * 0.13
        parts += [moved(bell, -6 - row, y, size, 24, True), moved(bell, 6 + row, y + 8, size, 24)]
    return figure(*parts)


def poppy():
    return figure(
        limb("M-4 92C6 56-6 26 0-4M0 60C20 44 34 34 40 12", DARK_GREEN, 3.6),
        leaf(-2, 78, 44, -52),
        solid("M34 16C26 4 32-12 42-12C52-10 52 8 44 16Z", MOSS),
        solid("M-44-32C-54-66-14-84 2-70C24-88 56-62 44-30C38-4 14 4 0 2C-16 4-38-6-44-32Z", "#D9452E"),
        over("M-44-30C-20-44 6-34 2 2C-18 4-38-8-44-30Z", "#E8593C"),
        over("M44-30C22-46-2-32 2 2C20 2 38-8 44-30Z", "#C23A27"),
        flat(oval(1, -20, 10, 8), "#2B2030"),
        dots("#2B2030", 1.5, (-13, -24), (-9, -32), (1, -35), (11, -32), (15, -24)),
    )


def gorse():
    bloom = join(
        solid("M0 6C-12 4-13-10-4-13Q0-8 4-13C13-10 12 4 0 6Z", "#F5C02E"), flat("M-4 4C-2-4 2-4 4 4Z", "#D9931C")
    )
    twigs = "M0 92C-2 50 4 10 0-60M0 60C-20 40-36 26-46 0M0 52C22 36 38 20 46-8M0 20C-14 4-24-10-28-34M2 14C16 0 26-14 30-40"
    spikes = "M-14 44l-14 0M14 40l14 2M-30 26l-14 6M32 24l14 4M-10 8l-12-2M12 4l12-2M0-30l-12-4M0-30l12-4M-2 74l-16 4M2 72l16 4"
    return figure(
        limb(twigs, DARK_GREEN, 4),
        limb(spikes, GREEN, 2.4),
        *(
            moved(bloom, x, y, size)
            for x, y, size in (
                (0, -64, 1.3),
                (-28, -38, 1.15),
                (30, -44, 1.15),
                (-48, -4, 1.2),
                (48, -12, 1.2),
                (-8, -34, 1),
                (12, -22, 1.05),
                (-22, 8, 1.1),
                (24, 6, 1.1),
                (-2, 10, 1.0),
                (-34, 26, 0.9),
                (36, 24, 0.9),
            )
        ),
    )


def heather():
    def spray(x, y, turn, length, colour):
        bells = [limb(f"M0 0V{-length}", "#6B7A3F", 2.4)]
        for step in range(int(length / 9)):
            at = -14 - step * 8
            side = 8 - step * 0.5
            bells += [over(oval(-side, at, 5.4, 4.6), colour), over(oval(side, at - 4, 5.4, 4.6), colour)]
        return moved(join(*bells, over(oval(0, -length - 2, 4.4, 5.4), colour)), x, y, 1, turn)

    return figure(
        spray(0, 90, -24, 120, "#9C5FA3"),
        spray(0, 90, 24, 120, "#9C5FA3"),
        spray(0, 92, -9, 146, "#B77ABD"),
        spray(0, 92, 10, 140, "#C78FCC"),
        leaf(0, 92, 30, -70, DARK_GREEN),
        leaf(0, 92, 30, 70, DARK_GREEN),
    )


def wild_rose():
    bloom = join(
        ring(over("M0-2C-26-10-26-38-10-42Q0-34 10-42C26-38 26-10 0-2Z", "#F2A9BE"), 5),
        ring(flat("M0-4C-8-10-8-20 0-22C8-20 8-10 0-4Z", "#FBE3E6"), 5),
        flat(oval(0, 0, 8), "#F0BE45"),
        ring(dots("#C98A1E", 1.5, (0, -12)), 10),
    )
    return figure(
        limb("M-52 88C-20 60 10 40 12-10M-18 62C-30 40-44 30-50 16", "#6F8F45", 4),
        leaf(-6, 48, 36, 66),
        leaf(-26, 66, 34, -70, DARK_GREEN),
        leaf(4, 34, 32, -60),
        solid("M-54 18C-62 8-58-10-48-12C-38-10-38 8-46 18Z", "#E58AA4"),
        moved(bloom, 14, -26, 1.25, 12),
    )


def cotton_grass():
    def tuft(x, y, size, turn):
        wool = join(
            *(
                solid(oval(px, py, r), "#FFFDF8")
                for px, py, r in ((-10, 4, 9), (10, 4, 9), (0, -6, 11), (-6, 14, 8), (7, 14, 8), (0, 8, 11))
            )
        )
        return moved(
            join(
                wool,
                crease("M-8 8Q-4 0-6-8M6 8Q4 0 4-10M0 16V4", "#D8D6C6", 1.4),
                solid("M-5 22Q0 14 5 22L0 30Z", "#8A6A3C"),
            ),
            x,
            y,
            size,
            turn,
        )

    return figure(
        limb("M-10 92C-14 50-30 10-40-20M0 94C2 50 0 0 4-40M10 92C14 60 30 30 44 6", "#7C9A4A", 2.8),
        leaf(-8, 94, 64, -34),
        leaf(8, 94, 60, 36, DARK_GREEN),
        tuft(-42, -40, 1.15, -12),
        tuft(5, -66, 1.35, 0),
        tuft(47, -14, 1.1, 14),
    )


def orchid():
    bloom = join(
        over("M0 2C-12 2-20-10-16-20C-8-20-2-10 0 2Z", "#A85BB0"),
        over("M0 2C12 2 20-10 16-20C8-20 2-10 0 2Z", "#A85BB0"),
        over("M0 0C-8-6-8-20 0-26C8-20 8-6 0 0Z", "#C27BC9"),
        over("M0-2C-14 0-18 14-12 22L0 17L12 22C18 14 14 0 0-2Z", "#E5B5E6"),
        dots("#7B2F86", 1.4, (-5, 8), (5, 8), (0, 12), (-8, 15), (8, 15)),
    )
    return figure(
        limb("M0 94C2 60-2 20 0-80", "#6F9440", 4.4),
        leaf(0, 92, 70, -34, DARK_GREEN),
        leaf(0, 92, 70, 34),
        leaf(0, 94, 48, -64),
        leaf(0, 94, 48, 64, DARK_GREEN),
        *(
            moved(bloom, x, y, size)
            for x, y, size in (
                (0, -84, 0.7),
                (-14, -64, 0.85),
                (14, -62, 0.85),
                (-20, -38, 1.0),
                (20, -36, 1.0),
                (0, -48, 1.0),
                (-16, -10, 1.1),
                (18, -8, 1.1),
                (0, -20, 1.15),
            )
        ),
    )


# --- woodland


def acorn():
    nut = join(
        solid("M-17 0C-18 26-6 36 0 42C6 36 18 26 17 0Z", "#B9813C"),
        crease("M-8 4C-8 16-4 26 0 32", "#E1B470", 2),
        solid("M-21 4C-24-12-10-20 0-20C10-20 24-12 21 4C10 8-10 8-21 4Z", "#7A5328"),
        crease("M-16-4l8 8M-8-12L6 4M4-16L17-2M16-4l-8 8M8-12L-6 4M-4-16L-17-2", "#A87A43", 1.2),
    )
    return figure(
        limb("M-40-70C-10-74 14-60 10-36M14-52C30-56 36-40 36-30", "#6B4A2A", 4.4),
        oak_leaf_part(-34, -50, 0.62, -104),
        moved(nut, 8, -10, 1.5, 6),
        moved(nut, 42, -16, 1.0, -14),
    )


OAK_LEAF = (
    "M0 0C-8-8-22-4-22-16C-22-24-14-24-12-28C-30-30-34-42-28-50C-22-56-14-50-10-52C-24-62-24-78-14-80C-8-82-4-76-4-74"
    "C-8-92-4-100 0-102C4-100 8-92 4-74C4-76 8-82 14-80C24-78 24-62 10-52C14-50 22-56 28-50C34-42 30-30 12-28C14-24 22-24 22-16C22-4 8-8 0 0Z"
)


def oak_leaf_part(x, y, scale, turn, colour="#6C8F3A", vein="#A8C46C"):
    return moved(
        join(
            limb("M0 0V16", "#6B4A2A", 3),
            solid(OAK_LEAF, colour),
            crease("M0 0V-90M0-20L-14-16M0-20L14-16M0-42L-20-42M0-42L20-42M0-62L-12-70M0-62L12-70", vein, 1.6),
        ),
        x,
        y,
        scale,
        turn,
    )


def oak_leaf():
    return figure(oak_leaf_part(-22, 66, 1.25, -22, "#C9782F", "#F0B86A"), oak_leaf_part(18, 70, 1.35, 20))


def fern():
    parts = [limb("M0 92C-6 40 2-20 14-84", "#4E7A32", 3.4)]
    for step in range(11):
        y = 76 - step * 14
        x = -2 + step * 1.3
        length = 52 * (1 - step / 12) ** 0.8
        for side in (-1, 1):
            parts.append(leaf(x, y, length, side * (72 - step * 2), "#79A548" if side < 0 else "#5C8A3A"))
    return figure(*parts)


def pine_cone():
    parts = [limb("M-46-74C-20-78-4-66 0-52", "#6B4A2A", 5)]
    parts += [limb("M-40-74l-24-10M-34-74l-18-22M-26-74l-6-26M-40-72l-22 10M-20-72l10-24", "#4E7A32", 2.6)]
    parts.append(solid("M0-56C34-56 42-10 34 24C26 54 10 68 0 74C-10 68-26 54-34 24C-42-10-34-56 0-56Z", "#7A4F2C"))
    for row in range(8):
        y = -42 + row * 15
        half = (26, 32, 35, 35, 33, 28, 20, 10)[row]
        count = (3, 4, 4, 4, 4, 3, 3, 1)[row]
        for index in range(count):
            x = 0 if count == 1 else -half + 2 * half * index / (count - 1)
            parts.append(
                flat(
                    f"M{x - 11:.1f} {y - 5}Q{x:.1f} {y - 12} {x + 11:.1f} {y - 5}Q{x + 8:.1f} {y + 9} {x:.1f} {y + 11}Q{x - 8:.1f} {y + 9} {x - 11:.1f} {y - 5}Z",
                    "#A8743F" if (row + index) % 2 else "#BB8850",
                    stroke="#5A361D",
                    stroke_width=1.4,
                )
            )
    return figure(*parts)


def holly():
    spiky = "M0 0C-6-10-18-6-22-14C-12-16-14-26-26-32C-14-36-12-44-20-54C-10-52-8-60-8-72C-2-66 0-74 0-84C0-74 2-66 8-72C8-60 10-52 20-54C12-44 14-36 26-32C14-26 12-16 22-14C18-6 6-10 0 0Z"

    def one(x, y, scale, turn, colour):
        return moved(
            join(solid(spiky, colour), crease("M0-4V-74M0-26l-12-4M0-26l12-4M0-48l-10-6M0-48l10-6", "#9CC08A", 1.5)),
            x,
            y,
            scale,
            turn,
        )

    return figure(
        one(-6, 16, 1.05, -70, "#2F6B3E"),
        one(8, 16, 1.05, 66, "#2F6B3E"),
        one(0, 12, 1.1, -4, "#3F8450"),
        *(
            join(solid(oval(x, y, 12), "#C8321F"), flat(oval(x - 4, y - 4, 3), "#F6A58F"))
            for x, y in ((-14, 24), (14, 22), (0, 42))
        ),
    )


def birch():
    crown = join(
        *(
            solid(oval(x, y, r), shade)
            for x, y, r, shade in (
                (-34, -34, 30, "#A9C255"),
                (34, -30, 30, "#B8CD63"),
                (0, -62, 34, "#C6D873"),
                (0, -26, 34, "#B1C95B"),
            )
        )
    )
    leaves = dots(
        "#E6EFA4", 2.4, (-40, -40), (-22, -58), (4, -78), (24, -54), (42, -28), (-10, -34), (14, -24), (-30, -18)
    )
    return figure(
        crown,
        leaves,
        limb("M0 92L2-30M1 30L-24-4M2 12L26-16", "#F4EFE2", 11),
        crease("M-5 78h7M1 60h6M-4 44h6M0 26h6M-3 6h5", "#3F3A36", 2.4),
        solid("M-40 96Q0 80 40 96Z", "#5C8A3A"),
    )


def hazelnuts():
    nut = join(
        solid("M0 26C-18 24-24 6-18-10C-8-20 8-20 18-10C24 6 18 24 0 26Z", "#B77A3C"),
        crease("M-9-4C-10 6-8 14-4 20", "#E3B47A", 2.2),
        solid("M-21-4C-26-18-16-30-6-26L0-34L6-26C16-30 26-18 21-4L12-10L6-2L0-10L-6-2L-12-10Z", "#86A84F"),
    )
    return figure(
        limb("M-56-64C-30-62 0-60 8-34", "#6B4A2A", 4.6),
        moved(
            join(
                solid("M0 4C-34 0-44-40-24-66Q-12-62 0-84Q12-62 24-66C44-40 34 0 0 4Z", "#6C8F3A"),
                crease("M0 0V-70M0-22l-22-12M0-22l22-12M0-42l-18-12M0-42l18-12", "#A8C46C", 1.6),
            ),
            -22,
            -28,
            0.9,
            -66,
        ),
        moved(nut, -16, 10, 1.25, 16),
        moved(nut, 26, 8, 1.25, -12),
        moved(nut, 4, 40, 1.25, 2),
    )


def rowan():
    cluster = [
        (x, y)
        for x, y in ((-24, 0), (-8, 6), (8, 6), (24, 0), (-16, 16), (0, 20), (16, 16), (-8, 32), (8, 32), (0, 44))
    ]
    leaflets = [
        leaf(0, -8 - step * 17, 34, side * 66, "#6C8F3A" if side > 0 else "#55793A")
        for step in range(4)
        for side in (-1, 1)
    ]
    spray = join(limb("M0 0V-76", "#7A4A2A", 2.6), *leaflets, leaf(0, -72, 34))
    return figure(
        limb("M-4-60C-2-40 0-20 0 0", "#7A4A2A", 4),
        moved(spray, -6, -18, 0.85, -64),
        moved(spray, 6, -18, 0.85, 60),
        moved(spray, 0, -22, 0.8, -4),
        limb("M0-4L-24 6M0-4L24 6M0-4L-8 10M0-4L8 10", "#7A4A2A", 1.8),
        *(join(solid(oval(x, y + 10, 9.6), "#D9482B"), flat(oval(x - 3, y + 7, 2.4), "#FFC1A3")) for x, y in cluster),
    )


def ivy():
    star_leaf = "M0 10C-6 2-20 8-28 0C-24-8-30-14-36-18C-24-20-18-26-16-36C-10-32-6-40 0-52C6-40 10-32 16-36C18-26 24-20 36-18C30-14 24-8 28 0C20 8 6 2 0 10Z"

    def one(x, y, scale, turn, colour):
        return moved(
            join(
                solid(star_leaf, colour), crease("M0 6V-42M0 2L-28-15M0 2L28-15M0-4L-14-28M0-4L14-28", "#C3DCAA", 1.5)
            ),
            x,
            y,
            scale,
            turn,
        )

    return figure(
        limb("M-50 90C-20 60 30 50 10 10C-10-20-30-30-6-86", "#7A5A36", 4),
        one(-30, 56, 0.9, -40, "#3F7347"),
        one(36, 46, 1.0, 66, "#4E8650"),
        one(-20, 6, 1.0, -70, "#4E8650"),
        one(22, -6, 0.95, 50, "#3F7347"),
        one(-28, -44, 0.85, -56, "#5E975A"),
        one(2, -74, 0.75, 10, "#6BA566"),
    )


def old_oak():
    crown = join(
        *(
            solid(oval(x, y, r), shade)
            for x, y, r, shade in (
                (-48, -16, 26, "#4E7A32"),
                (48, -16, 26, "#4E7A32"),
                (-32, -46, 30, "#5F8E3B"),
                (32, -46, 30, "#5F8E3B"),
                (0, -66, 30, "#74A348"),
                (0, -28, 38, "#6A9841"),
            )
        )
    )
    return figure(
        crown,
        crease("M-44-30q10-10 20 0M-10-66q12-12 24 0M22-40q10-10 20 0M-14-26q12-10 24 0", "#A5C973", 2.4),
        solid(
            "M-34 92C-16 80-16 40-18 22C-26 14-38 8-44 0L-38-6C-28 4-18 8-12 8L-8-20H6L10 6C20 6 30 0 38-8L44-2C38 10 26 16 18 24C16 44 18 80 36 92Z",
            "#7A4F2C",
        ),
        flat(oval(0, 46, 8, 12), "#3A2415"),
        crease("M-10 84C-8 60-10 40-8 28M12 84C10 66 12 50 10 34", "#A87A4B", 2),
    )


# --- toadstools


def grass():
    return crease("M-58 92l-6-20M-50 92l0-26M-42 92l8-18M44 92l-8-18M52 92l0-26M60 92l6-20", GREEN, 3)


STEM = "M-13 0C-10 24-16 50-20 62H20C16 50 10 24 13 0Z"
GILLS = "M-44 0C-20 14 20 14 44 0Z"


def button_cap():
    big = join(
        solid(STEM, "#FBF3E0"),
        solid(GILLS, "#D9B79A"),
        crease("M-24 5v4M-12 7v5M0 8v5M12 7v5M24 5v4", "#A8795B", 1.8),
        solid("M-48 4C-50-36-24-52 0-52C24-52 50-36 48 4C24-6-24-6-48 4Z", "#FFFAF0"),
        crease("M-30-22C-24-34-14-40-4-42", "#E6D8BE", 3),
    )
    return figure(grass(), moved(big, -8, 28, 1.05), moved(big, 42, 58, 0.5, 8))


def chanterelle():
    one = join(
        solid("M-42-30C-30-10-12 10-12 58H12C12 10 30-10 42-30C20-42-20-42-42-30Z", "#F0A93A"),
        crease(
            "M-30-22C-16-4-8 16-8 44M-14-28C-6-6-2 10-2 40M14-28C8-6 4 10 4 40M30-22C16-4 9 16 8 44", "#C77A1C", 1.8
        ),
        solid("M-44-30C-36-46-20-36-8-44C6-50 18-36 28-42C40-46 46-36 43-28C20-14-22-14-44-30Z", "#F7C25C"),
    )
    return figure(grass(), moved(one, -4, 30, 1.15, -4), moved(one, 40, 58, 0.6, 16), moved(one, -48, 62, 0.5, -14))


def puffball():
    one = join(
        solid("M-18 20C-12 30-12 40-14 46H14C12 40 12 30 18 20Z", "#E4D3B2"),
        solid("M0-52C34-52 48-26 42 2C36 24 16 30 0 30C-16 30-36 24-42 2C-48-26-34-52 0-52Z", "#F6EBD3"),
        dots(
            "#CDB78F",
            2.4,
            (-20, -26),
            (-4, -36),
            (14, -30),
            (26, -12),
            (-28, -6),
            (-10, -14),
            (8, -12),
            (18, 4),
            (-14, 8),
            (2, 12),
        ),
        flat("M-6-52L0-60L6-52Z", "#B59A6C"),
    )
    return figure(
        grass(),
        moved(one, -10, 44, 1.1),
        moved(one, 44, 68, 0.5),
        crease("M-14-26q-8-12 0-20M-2-28q6-14-2-26M8-24q10-10 6-20", "#B59A6C", 2),
    )


def inkcap():
    one = join(
        solid("M-7-10C-8 30-8 50-10 76H10C8 50 8 30 7-10Z", "#F3EAD6"),
        solid("M0-70C22-70 28-20 26 26L18 20L12 30L5 22L0 32L-5 22L-12 30L-18 20L-26 26C-28-20-22-70 0-70Z", "#E9DFC9"),
        flat("M-26 12C-10 18 10 18 26 12L26 26L18 20L12 30L5 22L0 32L-5 22L-12 30L-18 20L-26 26Z", "#4A4350"),
        crease("M-14-30q-6 4-8 10M0-44q-5 4-7 12M14-26q6 4 8 10M6-8q5 3 6 9M-8-6q-5 3-6 9", "#B7A585", 2.4),
    )
    return figure(grass(), moved(one, -18, 18, 1.05, -5), moved(one, 30, 40, 0.75, 8))


def parasol():
    big = join(
        solid("M-6-20C-6 20-7 60-9 90H9C7 60 6 20 6-20Z", "#E9D8B8"),
        solid("M-14 8Q0 0 14 8L10 16H-10Z", "#CBB088"),
        solid("M-60-16C-40-2 40-2 60-16Z", "#F7EEDA"),
        solid("M-64-16C-50-50-18-54-10-66Q0-74 10-66C18-54 50-50 64-16C30-26-30-26-64-16Z", "#C9A06C"),
        *(
            flat(oval(x, y, 6, 3), "#8F6237")
            for x, y in ((-34, -32), (-14, -40), (12, -42), (34, -32), (0, -28), (-46, -24), (46, -24))
        ),
        flat(oval(0, -62, 9, 6), "#8F6237"),
    )
    return figure(grass(), moved(big, -2, 2, 1.02))


def morel():
    cells = [
        flat(oval(x, y, 7, 8.4), "#5B3C22")
        for x, y in (
            (0, -58),
            (-14, -46),
            (14, -46),
            (-24, -28),
            (0, -38),
            (24, -28),
            (-14, -20),
            (14, -20),
            (-28, -6),
            (0, -12),
            (28, -6),
            (-16, 4),
            (16, 4),
            (0, 12),
        )
    ]
    return figure(
        grass(),
        solid("M-16 10C-14 40-18 64-24 88H24C18 64 14 40 16 10Z", "#EBD9B6"),
        solid("M0-76C24-74 44-30 38 6C34 22 16 26 0 26C-16 26-34 22-38 6C-44-30-24-74 0-76Z", "#A87A48"),
        *cells,
    )


def cep():
    one = join(
        solid("M-18 0C-22 20-34 40-30 60C-20 68 20 68 30 60C34 40 22 20 18 0Z", "#E9D6B2"),
        crease("M-10 20q4 10 0 20M4 16q4 12 0 26M16 30q2 8 0 16", "#C7AB7C", 2),
        solid("M-54 2C-30 12 30 12 54 2Z", "#E6D896"),
        solid("M-58 4C-62-34-30-52 0-52C30-52 62-34 58 4C30-4-30-4-58 4Z", "#8E5B30"),
        crease("M-40-18C-32-32-20-38-8-40", "#C58F5C", 4),
    )
    return figure(grass(), moved(one, -6, 24, 1.08), moved(one, 46, 64, 0.42, 8))


def blewit():
    one = join(
        solid(STEM, "#CDB7DC"),
        solid(GILLS, "#A98CC0"),
        crease("M-26 5l-3 5M-13 7l-2 5M0 8v5M13 7l2 5M26 5l3 5", "#7E6196", 1.8),
        solid("M-52 4C-48-24-26-36 0-34C26-36 48-24 52 4C24-8-24-8-52 4Z", "#8F6FB0"),
        crease("M-32-14C-24-22-14-26-4-26", "#C8B2DC", 3.4),
    )
    return figure(grass(), moved(one, 8, 26, 1.1, 3), moved(one, -42, 54, 0.62, -8))


def waxcap():
    one = join(
        solid("M-8-4C-10 20-9 40-11 62H11C9 40 10 20 8-4Z", "#F5B43C"),
        solid("M-36 2C-16 10 16 10 36 2Z", "#F7D274"),
        solid("M-40 4C-34-10-14-44 0-46C14-44 34-10 40 4C16-4-16-4-40 4Z", "#E0452C"),
        crease("M-20-14C-14-24-8-32-2-36", "#FFA98C", 3.4),
    )
    return figure(grass(), moved(one, -12, 26, 1.15, -4), moved(one, 32, 46, 0.8, 8), moved(one, -50, 66, 0.5, -10))


def fly_agaric():
    def one(x, y, scale, turn=0):
        return moved(
            join(
                solid("M-14-4C-12 26-18 50-24 66H24C18 50 12 26 14-4Z", "#FBF3E0"),
                solid("M-20 12Q0 2 20 12L22 22Q0 14-22 22Z", "#EADCC0"),
                solid("M-52 2C-26 12 26 12 52 2Z", "#F3E3C4"),
                solid("M-56 4C-58-36-28-56 0-56C28-56 58-36 56 4C28-6-28-6-56 4Z", "#CE3223"),
                *(
                    flat(oval(px, py, a, b), EDGE)
                    for px, py, a, b in (
                        (-2, -40, 8, 6),
                        (-26, -28, 7, 6),
                        (24, -30, 7, 6),
                        (-40, -10, 5, 5),
                        (40, -10, 5, 5),
                        (6, -18, 8, 6),
                        (-14, -10, 5, 4),
                    )
                ),
            ),
            x,
            y,
            scale,
            turn,
        )

    return figure(grass(), one(-8, 22, 1.12), one(44, 62, 0.46, 8))


# --- moths: parts of one pattern


def moth(upper, lower, marks=(), body="#6B4A34", feathers=True, upper_line=None, lower_line=None, tails=False):
    """Both wings of a side, what is drawn on them, and a furry body."""
    upper_line = upper_line or "M4-14C18-50 60-62 84-50C82-24 60 0 8 6Z"
    lower_line = lower_line or "M6 0C40-4 62 10 60 34C50 58 22 54 8 18Z"
    tail = (solid("M40 40C46 56 40 72 34 82C30 72 26 60 30 46Z", lower),) if tails else ()
    feeler = "M2-22C10-36 20-44 30-46" + (
        "M10-34l-4-6M15-39l-3-7M21-43l-1-7M12-32l7-1M17-37l7 0M23-41l7 1" if feathers else ""
    )
    drawing = figure(
        twin(limb(feeler, body, 1.8), *tail, solid(lower_line, lower), solid(upper_line, upper), *marks),
        solid("M0-26C10-26 10-10 8 0C8 20 6 36 0 46C-6 36-8 20-8 0C-10-10-10-26 0-26Z", body),
        crease("M-6 8Q0 12 6 8M-6 17Q0 21 6 17M-5 26Q0 30 5 26M-4 34Q0 37 4 34", EDGE, 1.6),
        dots(INK, 2.2, (-4, -20), (4, -20)),
    )
    return place(drawing, 0, -14, 1.06)


def spot(x, y, *rings):
    return join(*(flat(oval(x, y, size), colour) for size, colour in rings))


def brimstone():
    return moth(
        "#F5E05A",
        "#F9EC92",
        (spot(48, -30, (4, "#C98A1E")), crease("M20-16Q50-40 76-46M16-6Q44-16 68-22", "#D9BE3A", 1.6)),
        "#B99A3C",
    )


def tiger():
    marks = (
        crease(
            "M14-12C30-14 40-26 44-40M30-4C44-10 56-20 60-34M54-10C66-18 74-28 78-42M30-34C40-28 54-44 60-50",
            "#FFF3DC",
            5,
        ),
        spot(30, 18, (6, "#2B3A66")),
        spot(46, 28, (6, "#2B3A66")),
        spot(28, 38, (5, "#2B3A66")),
    )
    return moth("#6E3F24", "#E4682E", marks, "#C9502A", False)


def cinnabar():
    return moth(
        "#2F2B33",
        "#C9342C",
        (
            crease("M16-20C34-46 58-56 76-50", "#E8493C", 5),
            spot(72, -38, (5, "#E8493C")),
            spot(64, -18, (5, "#E8493C")),
        ),
        "#2F2B33",
        False,
    )


def burnet():
    return moth(
        "#1F4A48",
        "#C23A3A",
        tuple(
            spot(x, y, (6.4, "#E8493C")) for x, y in ((20, -16), (32, -28), (46, -22), (52, -40), (68, -32), (36, -8))
        ),
        "#1B2E33",
        False,
    )


def emerald():
    return moth(
        "#7CBF8E",
        "#A9DAB0",
        (
            crease(
                "M24-4C36-20 44-34 46-50M48-6C62-20 70-32 74-48M20 14C34 20 46 18 54 12M22 34C36 38 46 34 54 26",
                "#EAF7E4",
                2.4,
            ),
        ),
        "#DCEBD0",
    )


def ghost():
    return moth(
        "#F3EEE2",
        "#E4DCCB",
        (
            crease("M18-16C40-30 60-42 78-48M16-4C40-12 56-18 70-28", "#D4C7AC", 1.8),
            crease("M20 10C34 14 46 20 54 30", "#C7B894", 1.8),
        ),
        "#D9B65C",
        False,
    )


def peppered():
    from random import Random

    pick = Random(3)
    specks = dots(
        "#3A3733",
        1.7,
        *((pick.uniform(18, 70), pick.uniform(-48, -8)) for _ in range(34)),
        *((pick.uniform(20, 54), pick.uniform(8, 42)) for _ in range(20)),
    )
    return moth("#EFE9DC", "#E6DFD0", (specks,), "#CFC6B4")


def hawk():
    return moth(
        "#9A8F3F",
        "#E58AA4",
        (
            flat("M8 4C34-10 62-30 84-50C70-20 44 0 12 6Z", "#E9A0B4"),
            crease("M12-14C36-34 60-48 80-50", "#E9A0B4", 3),
            flat("M8 6C20 6 30 10 32 22C24 26 14 22 10 16Z", "#3A2B2B"),
        ),
        "#C7748C",
        False,
        "M4-14C22-44 60-66 92-56C80-28 54-2 8 6Z",
        "M6 2C34 0 50 10 48 28C40 44 20 40 8 18Z",
    )


def swallowtail():
    return moth(
        "#F4E7B4",
        "#F7EFCB",
        (
            crease("M26-2C38-18 44-34 44-50M52-6C64-18 70-32 72-48M22 12C34 20 44 24 56 24", "#A9974E", 2.2),
            spot(32, 60, (3.4, "#C8502E")),
        ),
        "#E0D193",
        False,
        tails=True,
    )


def emperor():
    eye_spot = ((13, "#EFE2C6"), (10.5, "#2F2B33"), (7, "#E39A3B"), (3.6, "#1B130E"))
    return moth(
        "#9C7B8E",
        "#D98F4B",
        (
            crease("M14-14C30-18 40-30 44-50M34-2C56-8 72-24 80-46", "#F3E2D2", 4),
            spot(50, -30, *eye_spot),
            crease("M16 14C34 10 52 14 58 24", "#F6DDBB", 3),
            spot(38, 28, *((size * 0.8, colour) for size, colour in eye_spot)),
        ),
        "#7A5560",
    )
