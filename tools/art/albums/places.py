"""Landmarks, weather and the night sky of the album's cards."""
from paper import *
from shapes import star

STONE, PALE_STONE, DARK_STONE, SLATE, OAK, DARK_OAK = "#A7A597", "#C9C6B6", "#7E7D74", "#5B6873", "#A8743F", "#6B4226"
LIT, GRASS = "#FFD27A", "#6F9C46"


def windows(*places, width=9, height=12, colour=LIT):
    return "", "".join(
        path(f"M{x} {y}v{-height}a{width / 2} {width / 2} 0 0 1 {width} 0v{height}Z", colour) for x, y in places
    )


def blocks(*places):
    return crease("".join(f"M{x} {y}h12" for x, y in places), DARK_STONE, 2)


def ground(colour=GRASS, y=74):
    return solid(f"M-92 {y + 22}C-60 {y - 6} 60 {y - 6} 92 {y + 22}Z", colour)


def bridge():
    return figure(
        flat("M-96 62H96V116H-96Z", "#4C93A8"),
        crease("M-70 84H-30M10 78H50M-20 98H30M50 96H84", "#BFE3E6", 2.4),
        solid("M-96 20C-50-24 50-24 96 20V72H52C52 16-52 16-52 72H-96Z", STONE),
        crease("M-96 22C-50-22 50-22 96 22", PALE_STONE, 9),
        crease("M-52 72C-52 16 52 16 52 72", DARK_STONE, 5),
        blocks((-84, 34), (-70, 50), (-84, 62), (60, 36), (74, 48), (62, 62), (-46, 8), (-20, -4), (10, -6), (34, 6)),
    )


def chapel():
    return figure(
        ground(),
        solid("M-20 80V16L20-12L60 16V80Z", PALE_STONE),
        solid("M-28 20L20-18L68 20L60 28L20-4L-20 28Z", SLATE),
        solid("M-56 80V-34H-20V80Z", STONE),
        solid("M-62-32L-38-86L-14-32Z", SLATE),
        limb("M-38-84V-98", "#DFAF55", 2.4),
        solid("M-50-96L-32-102V-90Z", "#DFAF55"),
        windows((-43, 4), (-43, 44), (2, 50), (30, 50), width=11, height=16),
        solid("M-45 80V64a7 7 0 0 1 14 0V80Z", DARK_OAK),
        blocks((-52, -10), (-34, 24), (-52, 58), (-12, 66), (44, 62), (14, 20)),
    )


def windmill():
    sail = join(
        limb("M0 0V-66", DARK_OAK, 4),
        solid("M3-14H21V-64H3Z", "#FFF6E0"),
        crease("M3-26H21M3-38H21M3-50H21M12-14V-64", "#C9A063", 1.8),
    )
    return figure(
        ground(),
        solid("M-28 82L-18-20H18L28 82Z", "#F1E4CC"),
        flat("M4-20H18L28 82H8Z", "#DCC9A4"),
        solid("M-24-18C-24-46 24-46 24-18Z", "#A8503A"),
        solid("M-8 82V64a8 8 0 0 1 16 0V82Z", DARK_OAK),
        windows((-5, 38), (-5, 8)),
        moved(ring(sail, 4, 24), 0, -24),
        moved(solid(oval(0, 0, 6), "#DFAF55"), 0, -24),
    )


def water_mill():
    wheel = join(limb(oval(0, 0, 34), DARK_OAK, 6), ring(limb("M0-4V-40", OAK, 5), 8), solid(oval(0, 0, 7), "#DFAF55"))
    return figure(
        solid("M-70 72V0L-18-46L34 0V72Z", PALE_STONE),
        solid("M-80-2L-18-56L44-2L34 6L-18-38L-70 6Z", SLATE),
        windows((-52, 32), (-24, 32), (-24, 4), width=13, height=14),
        solid("M-54 72V50H-36V72Z", DARK_OAK),
        blocks((-64, 16), (2, 20), (-6, 52), (14, 60)),
        flat("M-96 72H96V116H-96Z", "#4C93A8"),
        moved(wheel, 52, 48),
        crease("M-80 88H-40M-10 96H30M58 102H86", "#BFE3E6", 2.6),
        crease("M20 82q8-6 16 0t16 0t16 0t16 0", EDGE, 3),
    )


def stone_circle():
    stones = (
        ("M-84 78C-88 40-80 20-70 18C-60 20-56 46-58 78Z", STONE),
        ("M-44 70C-48 20-40-10-28-10C-16-8-14 30-16 70Z", PALE_STONE),
        ("M2 70C-2 10 6-24 20-22C34-18 34 30 32 70Z", STONE),
        ("M46 74C44 36 50 10 62 12C74 16 74 50 72 74Z", PALE_STONE),
    )
    return figure(
        ground(y=64),
        *(solid(line, colour) for line, colour in stones),
        crease(
            "M-74 34C-76 48-76 58-74 66M-34 8C-38 28-38 46-36 58M12-4C6 20 8 42 10 56M56 28C54 42 54 54 56 64",
            DARK_STONE,
            2.4,
        ),
        solid("M-20 88C-18 74 24 74 28 88Z", DARK_STONE),
    )


def sheepfold():
    def sheep(x, y, scale, mirror=False):
        wool = join(*(solid(oval(px, py, 10), "#FFFDF5") for px, py in ((-14, 0), (0, -6), (14, 0), (0, 5))))
        return moved(
            join(
                limb("M-9 10V20M9 10V20", INK, 3), wool, solid(oval(24, -6, 8, 7), "#3A3438"), dots(EDGE, 1.6, (27, -8))
            ),
            x,
            y,
            scale,
            0,
            mirror,
        )

    wall = "M-92 96C-92 60-60 46 0 46C60 46 92 60 92 96H70C70 78 40 70 0 70C-40 70-70 78-70 96Z"
    return figure(
        limb("M-66 70V-62", DARK_OAK, 6),
        solid("M-76-62L-26-68L-16-58L-26-48L-76-44Z", OAK),
        sheep(-34, 16, 0.95),
        sheep(34, 10, 0.85, True),
        solid(wall, STONE),
        blocks((-84, 80), (-70, 66), (-48, 58), (-22, 54), (6, 56), (32, 58), (56, 66), (72, 78)),
        sheep(0, 92, 1.2),
    )


def old_mine():
    return figure(
        solid("M-92 96C-80 10-40-36 0-40C40-36 80 10 92 96Z", DARK_STONE),
        crease("M-66 40q10-10 20-2M-40-2q10-10 18-4M36-8q14 2 18 14M60 40q10 4 12 18", STONE, 4),
        solid("M-42 96V22H42V96Z", "#1F1A1D"),
        limb("M-42 96V20M42 96V20M-54 18H54", OAK, 10),
        flat(oval(0, 46, 22), "#FFDC92", fill_opacity=0.35),
        solid("M-7 52V40L0 32L7 40V52Z", LIT),
        crease("M-20 96L-8 70M20 96L8 70M-16 88H16M-12 78H12", "#A9B7BF", 3),
        solid("M-26 92L-32 66H32L26 92Z", "#8A5A34"),
        solid("M-28 66C-20 50-10 58 0 48C12 58 22 50 28 66Z", SLATE),
        dots("#2B3338", 6, (-16, 96), (16, 96)),
    )


def boathouse():
    return figure(
        solid("M-64 62V-4L-8-50L48-4V62Z", "#A8503A"),
        solid("M-76 2L-8-60L60 2L50 12L-8-40L-66 12Z", SLATE),
        solid("M-36 62V18a28 28 0 0 1 56 0V62Z", "#2B2A30"),
        crease("M-54 14V58M34 14V58", "#C97A5E", 3),
        flat("M-96 60H96V116H-96Z", "#4C93A8"),
        crease("M-86 74H-56M40 76H86M-70 106H-20", "#BFE3E6", 2.4),
        solid("M-34 78C-10 84 40 84 72 72C66 98 40 104 10 104C-14 104-30 96-34 78Z", OAK),
        flat("M-28 83C-6 88 40 88 68 78C66 84 62 90 58 92C30 96-8 96-26 90Z", "#F1E4CC"),
        limb("M6 84L-22 60M30 84L58 58", DARK_OAK, 3.4),
    )


def castle_ruin():
    return figure(
        ground(y=66),
        solid("M-70 80V-30H-60V-42H-48V-30H-38V-42H-26V14L-14 20L-8 36H8L16 24L30 30V80Z", STONE),
        solid("M30 80V-6H38V-18H46V-6H56V-18H64V-4L72 6V80Z", PALE_STONE),
        windows((-54, 10), (45, 28), (-54, 50), colour="#4A4A52"),
        solid("M-16 80V62a12 12 0 0 1 24 0V80Z", "#4A4A52"),
        blocks((-66, -8), (-42, 22), (-40, 50), (-64, 66), (36, 48), (54, 64), (52, 10)),
        solid("M60-4C80-4 78 20 70 34C66 22 62 10 60-4ZM-70-10C-84 0-80 26-72 36C-70 20-68 4-70-10Z", "#4E8650"),
    )


def the_inn():
    return figure(
        ground("#4E7A3A", 70),
        solid("M-74 84V6H74V84Z", "#F1E4CC"),
        crease("M-74 44H74M-38 6V44M0 6V44M38 6V44", DARK_OAK, 4),
        solid("M-88 12L-52-36H52L88 12Z", "#8E3F2C"),
        solid("M28-30V-58H46V-30Z", STONE),
        crease("M37-62q-8-10 0-20t0-18", EDGE, 3.4),
        windows((-64, 36), (-26, 36), (12, 36), (50, 36), (-62, 76), (-38, 76), (42, 76), width=15, height=13),
        solid("M-12 84V62a12 12 0 0 1 24 0V84Z", DARK_OAK),
        dots("#DFAF55", 2, (7, 72)),
        limb("M74 14H92M86 14V22", DARK_OAK, 3.4),
        solid("M74 22H96V46H74Z", "#2B684E"),
        ("", star(85, 34, 8, "#F3D592")),
    )


# --- weather


def cloud_part(x, y, scale, colour=EDGE):
    return moved(
        solid("M-46 22C-68 22-70-8-46-10C-46-34-14-40-4-24C10-40 42-30 38-8C62-10 66 22 42 22Z", colour), x, y, scale
    )


def sunny(x, y, radius):
    ray = solid(f"M-6 {-radius - 8}L0 {-radius - 24}L6 {-radius - 8}Z", "#F3B33A")
    return moved(
        join(
            ring(ray, 12),
            solid(oval(0, 0, radius), "#F7C64A"),
            flat(oval(-radius * 0.2, -radius * 0.2, radius * 0.62), "#FBDB84"),
        ),
        x,
        y,
    )


def sunshine():
    return figure(sunny(0, -14, 44))


def breeze():
    gusts = "M-80-20H26C56-20 56-62 28-60C12-58 12-42 22-38M-86 6H56C86 6 86 46 58 44C44 42 44 28 52 24M-66 32H10C36 32 34 66 12 64C0 62 0 50 8 48"
    return figure(
        limb(gusts, "#FFFDF5", 7),
        *(
            moved(solid("M0 0C-10-10-8-24 0-30C8-24 10-10 0 0Z", colour), x, y, 0.9, turn)
            for x, y, turn, colour in (
                (-40, -44, 60, "#D9642F"),
                (64, -30, 110, "#E3A04C"),
                (-20, 72, 80, "#C9782F"),
                (70, 76, 40, "#D9642F"),
            )
        ),
    )


def rain():
    drops = join(
        *(
            solid(
                f"M{x} {y}C{x - 9} {y + 14} {x - 6} {y + 24} {x} {y + 24}C{x + 6} {y + 24} {x + 9} {y + 14} {x} {y}Z",
                "#5C9FD0",
            )
            for x, y in ((-44, 18), (-14, 30), (16, 18), (44, 32), (-30, 58), (2, 64), (32, 62))
        )
    )
    return figure(drops, cloud_part(0, -26, 1.35, "#DCE6EA"), cloud_part(-22, -14, 0.8, "#B9C9D1"))


def fog():
    bands = "".join(
        f"M{x} {y}H{x + width}"
        for x, y, width in (
            (-80, -30, 120),
            (-60, -8, 140),
            (-84, 14, 130),
            (-50, 36, 130),
            (-80, 58, 110),
            (-40, 80, 110),
        )
    )
    return figure(
        solid("M-8 80V-8L16-34L40-8V80Z", "#6C7C80"),
        solid("M-16-4L16-44L48-4Z", "#55656A"),
        windows((11, 24), width=11, height=14),
        ("", stroke(bands, "#E9EFEC", 13).replace("/>", ' stroke-opacity="0.86"/>')),
    )


def frost():
    arm = "M0 0V-70M0-22L-14-36M0-22L14-36M0-42L-16-58M0-42L16-58"
    return figure(ring(limb(arm, "#BFE6F2", 6), 6), solid(star_line(13), EDGE))


def star_line(size):
    points = [polar(size if step % 2 == 0 else size * 0.5, step * 30) for step in range(12)]
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"


def thunder():
    return figure(
        solid("M8-8L-34 44H-8L-28 92L40 26H10L34-8Z", "#F7C64A"),
        cloud_part(0, -34, 1.4, "#6E7C8C"),
        cloud_part(24, -20, 0.85, "#4F5D6D"),
    )


def rainbow():
    bows = [
        crease(f"M{-radius} 56A{radius} {radius} 0 0 1 {radius} 56", colour, 10)
        for radius, colour in (
            (80, "#D9523A"),
            (71, "#E8923C"),
            (62, "#F3CF52"),
            (53, "#7DB35C"),
            (44, "#4F93B8"),
            (35, "#7E6BB0"),
        )
    ]
    return figure(
        limb("M-85 56A85 85 0 0 1 85 56", EDGE, 1.4), *bows, cloud_part(-58, 62, 0.68), cloud_part(58, 62, 0.68)
    )


def snowman():
    return figure(
        limb("M-34 20L-68-4M-60 2L-72 6M34 20L68-8M60-2L74 2", DARK_OAK, 4.4),
        solid(oval(0, 60, 42, 38), "#FFFDF8"),
        solid(oval(0, 12, 31, 29), "#FFFDF8"),
        solid(oval(0, -30, 24), "#FFFDF8"),
        solid("M-26-12C-10-2 10-2 26-12L28-2C10 10-10 10-28-2Z", "#C8321F"),
        solid("M12 0L30 2L26 40L12 38Z", "#C8321F"),
        dots(INK, 2.8, (-8, -35), (8, -35), (0, 26), (0, 46), (0, 66)),
        solid("M0-28L26-22L0-20Z", "#E8902A"),
        crease("M-9-17Q-2-12 6-14", INK, 2),
        solid("M-32-46H32V-54H20V-82H-20V-54H-32Z", "#2F3A40"),
        flat("M-20-62H20V-54H-20Z", "#C8321F"),
    )


def whirlwind():
    rings = [
        limb(
            f"M{x - half} {y}C{x - half} {y + 12} {x + half} {y + 12} {x + half} {y}C{x + half} {y - 10} {x - half * .6:.0f} {y - 10} {x - half * .7:.0f} {y - 1}",
            colour,
            7,
        )
        for y, half, x, colour in (
            (-62, 66, 0, "#E9EFEC"),
            (-36, 52, 8, "#CBD8DA"),
            (-12, 40, 4, "#E9EFEC"),
            (10, 30, -6, "#CBD8DA"),
            (30, 21, -4, "#E9EFEC"),
            (48, 14, 6, "#CBD8DA"),
            (66, 8, 4, "#E9EFEC"),
        )
    ]
    return figure(
        *rings,
        solid("M-70 40L-52 26L-42 40L-58 52Z", "#A8503A"),
        solid("M58 10L76 16L70 32L54 26Z", OAK),
        moved(solid("M0 0C-10-10-8-24 0-30C8-24 10-10 0 0Z", GRASS), 50, 70, 1, 60),
    )


def sundog():
    return figure(
        crease("M-70 34A76 76 0 0 1 70 34", "#FBE3A0", 8),
        crease("M-61 36A66 66 0 0 1 61 36", "#F0A58C", 4),
        sunny(0, 6, 30),
        solid(oval(-72, 8, 11), "#FBDB84"),
        solid(oval(72, 8, 11), "#FBDB84"),
        cloud_part(-30, 66, 0.75),
        cloud_part(40, 74, 0.6),
    )


# --- the night sky


def moon_spots(*places):
    return flat("".join(oval(x, y, r) for x, y, r in places), "#D9B765")


def crescent():
    return figure(
        solid("M20-74C-40-62-66 0-30 44C0 76 52 70 70 32C30 48-6 32-10-6C-12-36 2-60 20-74Z", "#F6D88A"),
        moon_spots((-26, 8, 6), (-8, 42, 8), (26, 52, 5)),
        *(solid(star_points(x, y, size), "#FFF3CF") for x, y, size in ((44, -34, 15), (66, -6, 9), (28, -4, 8))),
    )


def star_points(x, y, size):
    w = size * 0.22
    return f"M{x} {y - size}L{x + w} {y - w}L{x + size} {y}L{x + w} {y + w}L{x} {y + size}L{x - w} {y + w}L{x - size} {y}L{x - w} {y - w}Z"


def evening_star():
    return figure(
        flat(oval(0, -18, 60), "#FFDC92", fill_opacity=0.16),
        flat(oval(0, -18, 38), "#FFDC92", fill_opacity=0.2),
        solid(star_points(0, -18, 62), "#FFF3CF"),
        moved(solid(star_points(0, 0, 26), "#F6D88A"), 0, -18, 1, 45),
    )


def full_moon():
    return figure(
        flat(oval(0, -10, 78), "#FFE9AE", fill_opacity=0.18),
        solid(oval(0, -10, 60), "#F6E2A8"),
        moon_spots((-24, -32, 13), (18, -40, 8), (26, -2, 15), (-16, 14, 10), (-38, -4, 6), (6, 32, 7)),
    )


def shooting_star():
    return figure(
        crease("M-74-72L18 10M-84-34L0 34M-34-88L40-8", "#FFF3CF", 4),
        crease("M-50-72L10-18M-60-20L-10 22", "#F0A58C", 3),
        moved(solid("M0-34L10-11L34-10L15 6L22 30L0 16L-22 30L-15 6L-34-10L-10-11Z", "#F7C64A"), 34, 30, 1.1, 14),
    )


def constellation(lines, places):
    return figure(crease(lines, "#9FB6E0", 2.4), *(solid(star_points(x, y, size), "#FFF3CF") for x, y, size in places))


def plough():
    at = ((-78, -58, 13), (-48, -48, 12), (-20, -32, 13), (6, -12, 12), (2, 32, 14), (52, 40, 13), (64, -6, 15))
    return constellation("M-78-58L-48-48L-20-32L6-12L2 32L52 40L64-6L6-12", at)


def swan():
    at = (
        (0, -78, 16),
        (0, -30, 14),
        (2, 12, 9),
        (4, 62, 12),
        (-40, -18, 11),
        (-76, 6, 12),
        (40, -32, 11),
        (76, -52, 12),
    )
    wings = solid(
        "M0-88C10-70 10-50 14-40C40-50 66-60 88-62C70-40 40-16 14-10L8 66L0 78L-6 66L-10-2C-40 10-66 14-88 10C-66-14-34-28-12-32C-10-50-10-70 0-88Z",
        "#2D3F6E",
    )
    return figure(
        (wings[1], ""),
        crease("M0-78L0-30L2 12L4 62M-76 6L-40-18L0-30L40-32L76-52", "#9FB6E0", 2.4),
        *(solid(star_points(x, y, size), "#FFF3CF") for x, y, size in at),
    )


def ringed_planet():
    return place(
        figure(
            limb("M-84 0C-84-30 84-30 84 0", "#C9A063", 9),
            solid(oval(0, 0, 46), "#E3A860"),
            flat(
                "M-42-18C-14-8 14-8 42-18L45-6C14 4-14 4-45-6ZM-44 12C-14 22 14 22 44 12L38 26C14 34-14 34-38 26Z",
                "#C97F43",
            ),
            limb("M-84 0C-84 30 84 30 84 0", "#F0D29C", 9),
        ),
        0,
        -14,
        1,
        -18,
    )


def comet():
    return figure(
        flat("M-92-96L44 18L18 44Z", "#BFE3F2", fill_opacity=0.35),
        flat("M-70-92L42 22L24 40Z", "#E6F5FA", fill_opacity=0.5),
        crease("M-60-60L14 14M-30-64L30 4M-68-34L4 30", EDGE, 2),
        solid(oval(36, 36, 25), "#EAF7FB"),
        flat(oval(40, 40, 15), "#BFE3F2"),
    )


def northern_lights():
    bands = "".join(
        path(
            f"M{x} {y}C{x + 10} {y - 40} {x - 10} {y - 80} {x + 8} {y - height}L{x + 26} {y - height + 10}C{x + 12} {y - 80} {x + 30} {y - 40} {x + 18} {y + 2}Z",
            colour,
            fill_opacity=0.62,
        )
        for x, y, height, colour in (
            (-92, 34, 120, "#7FE0B4"),
            (-72, 42, 140, "#5BC7A4"),
            (-50, 44, 128, "#7FE0B4"),
            (-28, 40, 146, "#8FD9E0"),
            (-6, 34, 130, "#7FE0B4"),
            (16, 28, 142, "#A99BE0"),
            (38, 24, 124, "#7FE0B4"),
            (60, 24, 136, "#C78FD9"),
        )
    )
    return bands + figure(
        crease("M-90 44C-50 60 0 44 30 34C50 28 70 26 90 30", "#CFF7E6", 2.6),
        solid("M-26 84V70L-12 56L2 70V84Z", "#121A30"),
        windows((-17, 80), width=9, height=7),
    )


def eclipse():
    ray = flat("M-5-58L0-92L5-58Z", "#FFDC92", fill_opacity=0.7)
    short = flat("M-4-56L0-76L4-56Z", "#F0A58C", fill_opacity=0.7)
    return figure(
        moved(
            join(
                ring(ray, 12),
                ring(short, 12, 15),
                flat(oval(0, 0, 62), "#FFE9AE", fill_opacity=0.5),
                solid(oval(0, 0, 54), "#FFF3CF"),
                flat(oval(0, 0, 50), "#10162E"),
                flat(oval(38, -34, 7), "#FFFFFF"),
            ),
            0,
            -12,
        )
    )
