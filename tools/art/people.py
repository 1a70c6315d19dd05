"""Portraits: cut-paper profiles in layers. Ground, coat, collar, skin, shade, eye, hair, hat.

All of them face right, towards the table; mirror those on its right side.
"""
from shapes import *
from svg import NAMED, save

COAT = "M-60 36C-52 27-34 24-21 20-13 17.5-9 16-8.4 13L16 13C18 16.6 24 18 33 21 46 25.5 56 29 60 36A70 70 0 0 1-60 36Z"
COLLAR = "M-8 11C-10 20-14 23-19 24-8 34 20 34 30 24 23 21 19 17 18 11Z"
FACE = NAMED["court-Ks"][1].get("d").replace("-6.6 42L14 45C12 36", "-7 47 0 53 14 52 17 47 13 36")
CAP_HAIR = "M-14.4-23.6C-10-35 5-40 17-33.6 28-27.6 30-15 26-3.4 24 4 18 11 12.6 15.4 8 12 6 8 5 3 4-4 .6-9-5-12.6-9-15-12.6-18.6-14.4-23.6Z"


GROUNDS = {}
FIGURES = {}  # by name, without their grounds; the coat ends in the portrait's circle of radius 80


def line(points, colour, width=1.6):
    return stroke(points, colour, width)


def ear(skin, shade):
    return path("M5-3C9-7 14-3 12.6 3 11.6 7 8 9 5.6 7Z", skin) + line("M7.4-1C10-2 10.6 2 8.4 4", shade, 1.2)


def curls(colour, *places):
    return "".join(circle(x, y, size, colour) for x, y, size in places)


def person(
    name,
    ground,
    coat,
    collar,
    skin,
    shade,
    layers,
    extra="",
    brow="#3A2417",
    lips="#A2543F",
    cheek="#D9735A",
):
    head = (
        path(FACE, skin)
        + path("M-7 28.6C-5.4 32-5.6 36-6.4 42 2 40 8 34 11 26 6 28 0 29-7 28.6Z", shade)
        + '<ellipse cx="-13.6" cy="-3.2" rx="1.9" ry="2.7" fill="#3A2417"/>'
        + line("M-18-9.4C-15.6-11.4-12-11.4-9.4-9.8", brow, 2)
        + line("M-19 16.4C-17.6 17-16 16.8-14.6 15.8", lips, 1.5)
        + f'<ellipse cx="-10" cy="7" rx="4" ry="2.8" fill="{cheek}" fill-opacity="0.28"/>'
    )
    body = path(COAT, coat) + path(COLLAR, collar) + place(head + layers, 2, -16.5, 0.98) + extra
    FIGURES[name] = place(body, scale=1.14, mirror=True)
    GROUNDS[name] = ground


def people():
    auburn, dark_auburn = "#8A3F22", "#6B2D16"
    person(
        "maren",
        ground="#E9D3A6",
        coat="#2F6B53",
        collar="#F4E6CA",
        skin="#EDB992",
        shade="#D99C75",
        layers=f'<ellipse cx="29" cy="-13" rx="12" ry="12.5" fill="{auburn}"/>'
        + line("M34-21C39-15 39-7 34-2", dark_auburn)
        + path(CAP_HAIR, auburn)
        + line("M-10-25C0-30 12-28 18-20M-4-15C6-20 16-16 21-8", dark_auburn)
        + circle(6, 13.4, 2.6, "#E4B75E"),
    )

    white, grey = "#D8D0C2", "#AAA090"
    beard = (
        "M6 1C3 8-2 11.6-9 12.6-13 13-16.6 12.4-21 10.4-23 11.6-24.6 13.4-25 15.4-22.6 16-22 17.4-22 19.4-22.4 24-23.4 27-22 "
        "31.4-19.6 36.6-14 39-9 39 0 38 8 31 10.4 24 12.6 17 12 8 11 2Z"
    )
    nape = "M4-6C5-2 3 6 2 10 9 20 15 22 22 19 27 10 28-2 26-14Z"
    cap = (
        path(
            "M-33-15.4C-30-20.4-24-22-18-22-20-34-8-43 6-43 22-43 31-33 30-17 29.6-13 27-11.6 24-12.6 8-18-12-19-33-15.4Z",
            "#40566B",
        )
        + path(
            "M-33-15.4C-29-20-23-21.8-18-22 0-25.6 17-23 29.8-15.6 29-12.4 27-11.6 24-12.6 8-18-12-19-33-15.4Z",
            "#2E4153",
        )
        + circle(7, -42.6, 2.6, "#2E4153")
    )
    person(
        "aldous",
        ground="#BFD0C4",
        coat="#7E3B2C",
        collar="#C9A063",
        skin="#DDA27C",
        shade="#BC8260",
        layers=path(nape, white)
        + path(beard, white)
        + line("M-21 17.6C-18 19-15 18.6-12.6 16.6", grey)
        + line("M-12 22C-11 28-8 32-4 34M-4 18C-2 24 1 27 5 28", grey, 1.4)
        + cap,
    )

    silver = "#B9B3B0"
    person(
        "tilda",
        ground="#D9C7D6",
        coat="#6F4A6D",
        collar="#EFE3D2",
        skin="#EBC0A0",
        shade="#D3A180",
        layers=ear("#EBC0A0", "#D3A180")
        + path(
            "M-14.4-22C-10-34 4-39 16-33 27-27.6 30-15 27-4 25 4 21 9 16 12 13 8 13 0 11-5 8-9 1-11-4-14"
            "-9-16-13-19-14.4-22Z",
            silver,
        )
        + curls(silver, (2, -38, 9), (9, -41, 9))
        + line("M-9-24C0-30 12-28 20-18M-1-39C3-45 12-44 13-38", "#8F8987")
        + circle(-13, -3, 6.4, stroke="#5A4632", stroke_width=1.7)
        + line("M-6.6-3.6L7-5", "#5A4632", 1.7)
        + circle(8.4, 10, 2.2, "#CFE0EA"),
        lips="#A85B55",
    )

    person(
        "ewan",
        ground="#C3D3D6",
        coat="#2C5C70",
        collar="#E6DCC6",
        skin="#E8B58E",
        shade="#CB946C",
        layers=ear("#E8B58E", "#CB946C")
        + path(
            "M-6 28C-12 28.6-18 28-20 24-21 20-18 18-15 19-9 20 0 17 5 9L10 10C12 18 5 27-6 28Z",
            "#8A5F45",
            fill_opacity=0.4,
        )
        + path(
            "M-17-19C-22-30-14-37-6-38-2-44 14-44 21-36 31-30 31-14 27-3 25.6 3 23 8 19 12 15 9 14.6 4 14-1 13-6 9-8 7-6L5.6-1C2.6-5"
            " 3-11 1-14-5-12-13-14-17-19Z",
            "#3C2A20",
        )
        + line("M-10-30C-2-35 10-35 18-27M4-20C12-22 19-17 21-10", "#5A4232"),
    )

    person(
        "amara",
        ground="#EBCB8E",
        coat="#C98A2B",
        collar="#7E3B2C",
        skin="#8B5A3C",
        shade="#6E442C",
        layers=ear("#8B5A3C", "#6E442C")
        + curls(
            "#231713",
            (-8, -29, 8),
            (0, -36, 10),
            (11, -40, 11),
            (22, -36, 11),
            (30, -27, 11),
            (33, -15, 11),
            (31, -3, 10),
            (24, 6, 9),
            (17, -20, 16),
            (6, -26, 11),
            (20, -6, 10),
        )
        + path(
            "M-13.6-24C-6-28 6-24 13-14 17-8 18 0 17 7L12 6C12-1 10-7 6-12 0-18-7-20-13.4-19.6Z", "#B53A2C"
        )
        + circle(8, 11.6, 3, "#E4B75E"),
        brow="#1C110D",
        lips="#6A2E28",
        cheek="#A5452F",
    )

    person(
        "hamid",
        ground="#C9BFA5",
        coat="#40566B",
        collar="#D9C9A8",
        skin="#B97F57",
        shade="#966342",
        layers=path(
            "M5-4C4 4 0 10-8 12.4-13 13.6-17 12.8-21 11-23 12-24.4 13.4-25 15.4-22.6 16-22 17.4-22 19.4-22.4 24-22.6 27-20.6 30.4-15"
            " 35-3 33 5 26 11 20 14 10 14 0Z",
            "#2A1D18",
        )
        + line("M-20.6 17.4C-18 18.6-15 18.2-13 16.6", "#A0604A", 1.6)
        + path("M7-16C11-8 14 4 13 14 20 13 26 4 28.6-14Z", "#2A1D18")
        + path("M-17-17C-21-34-7-45 8-44 25-43 33-30 30-13 14-22-3-22-17-17Z", "#B9632F")
        + path(
            "M-19-14.6C-20-18-19-21-17-22 0-28 18-26 31-17 32-14 31-11 29-9 14-18-4-19.6-17-13.4Z", "#D9824A"
        )
        + line("M-8-23L-7.4-17.4M1-24.6L1.4-18.4M10-23.6L10-17.4M19-21L18-14.6", "#A85527", 1.5)
        + circle(9, -46, 6.4, "#EBD9B8"),
        brow="#1C110D",
        lips="#7D3D30",
    )

    person(
        "wren",
        ground="#CFDDE0",
        coat="#8F3A2E",
        collar="#F4E6CA",
        skin="#F2C7A5",
        shade="#DDA582",
        layers=path(
            "M-13-23C-8-35 6-39 17-33 28-27 32-12 30 2 29 12 31 20 27 27 20 32 10 30 8 23 12 17 11 9 8 3 5-4 0-10-5-13-9-15-12-19-13-23Z",
            "#E0B35C",
        )
        + line("M0-22C12-20 20-8 19 8 18.6 16 20 21 17 26M13-27C23-20 26-4 25 10", "#B98836")
        + path("M-18-25C-20-36-4-45 12-44 28-43 38-33 34-24 24-30-2-31-18-25Z", "#3F6F86")
        + line("M-16-25C0-31 20-30 33-24", "#2C5467", 2.4)
        + circle(13, -45, 2.6, "#2C5467"),
        lips="#B8524A",
    )

    person(
        "silas",
        ground="#E3D9B0",
        coat="#5B6F3A",
        collar="#C9584A",
        skin="#E3A67C",
        shade="#C2835B",
        layers=ear("#E3A67C", "#C2835B")
        + path(
            "M1-20C5-8 5 4 2 12 0 17-3 20-6 21 0 25 7 22 10 16 14 15 19 13 22 8 27 0 30-9 28-20Z", "#B5622B"
        )
        + path(
            "M-44-14C-36-22-26-22-17-23-17-38-6-45 7-45 21-45 30-37 30-22 38-20 46-17 50-9 30-18-20-23-44-14Z",
            "#E4C27A",
        )
        + path("M-17.4-23C-17-26-17-28-16.4-30 0-35 16-34 29.4-28L30-21C14-27-3-28-17.4-23Z", "#7E3B2C")
        + line("M-10-36C0-41 14-41 22-34M-36-16.6C-20-22 26-20 42-13", "#C79D4E", 1.4),
        lips="#9A4A36",
    )

    person(
        "mei",
        ground="#E6CFC4",
        coat="#F1E4CC",
        collar="#3F6F5A",
        skin="#F0C8A0",
        shade="#D6A67B",
        layers=path(
            "M-17-14C-19-32-2-42 13-38 29-34 35-18 33 0 32.4 10 33 18 31 24 23 28 14 27 10 22 12 14 10 6 7-1 6-6 4-10 2-13-4-11-11-11-17-14Z",
            "#1F1A1D",
        )
        + line("M-8-26C4-33 18-29 24-16 27-6 26 8 26 20", "#474049", 1.8)
        + curls("#D9604F", (21, -27, 4), (27, -24, 4), (20.6, -20.6, 4), (26, -18.4, 4))
        + circle(23.6, -22.6, 2.8, "#F3D592"),
        brow="#1F1A1D",
        lips="#B8483F",
    )

    person(
        "jory",
        ground="#BCC7CF",
        coat="#3A3F55",
        collar="#C7B48C",
        skin="#E6AE87",
        shade="#C58A64",
        layers=ear("#E6AE87", "#C58A64")
        + path(
            "M-13-25C-8-36 6-40 17-34 27-28 30-16 27-4L21-6C19-2 18 2 17 7 14 6 13 2 13-3 11-14 2-22-13-25Z",
            "#E6AE87",
        )
        + path("M14-12C20-15 26-15 28-12 28-3 25 5 20 11 16 9 14 3 14-2Z", "#6A4A34")
        + path("M-28 18C-26 11-17 9-11 11-6 13-2 12 1 8 3 15-3 20.6-9 20-15 19.6-21 15-28 18Z", "#6A4A34")
        + line("M-2-30C4-32 10-31 14-28", "#F6CDAB", 2.6),
        brow="#6A4A34",
        lips="#6A4A34",
    )

    person(
        "isla",
        ground="#CBD6B4",
        coat="#9A4A36",
        collar="#E9D9B8",
        skin="#DDA57E",
        shade="#BC8159",
        layers=path("M-12-22C-7-29 2-31 8-27 6-20 0-14-6-12-9-15-11-18-12-22Z", "#4A2E1C")
        + path(
            "M-15-24C-14-38 2-45 16-40 32-34 38-16 35 3 34 18 38 28 44 36 28 46 6 46-9 38-4 34 2 31 6 24 11 15 9 4 5-6 1-15-6-21-15-24Z",
            "#2F7389",
        )
        + line("M-13-25C0-24 11-14 14 2 16 14 13 26 5 36", "#74B3C4", 2)
        + curls(
            "#F3D592",
            (14, -26, 1.8),
            (24, -16, 1.8),
            (22, 2, 1.8),
            (28, 16, 1.8),
            (20, 26, 1.8),
            (12, -36, 1.8),
            (31, -4, 1.8),
        ),
        lips="#9A4438",
    )

    person(
        "finn",
        ground="#D6D1E0",
        coat="#4B7531",
        collar="#E8A032",
        skin="#F0C09A",
        shade="#D69C74",
        layers=ear("#F0C09A", "#D69C74")
        + path(
            "M-18-16C-24-24-18-32-12-32-14-40-2-44 4-41 10-47 22-44 24-37 33-36 34-24 30-18 33-10 29-2 25 2 24 8 21 11 18 13 15 9 14.6 4 14-1"
            " 13-6 9-8 7-6L5 0C2-4 3-10 1-13-5-10-13-11-18-16Z",
            "#7A4A2A",
        )
        + line("M-10-26C-4-32 4-31 7-26M8-34C16-37 23-30 22-22M12-18C18-20 23-15 22-8", "#5A3318")
        + curls("#C9825A", (-14, 5, 0.9), (-10.6, 3, 0.9), (-7.4, 5.4, 0.9), (-11.6, 7.6, 0.9)),
        extra=path(
            "M-20 19C-8 30 22 30 32 19 37 25 36 33 30 36 10 44-10 42-21 34-25 29-24 23-20 19Z", "#E8A032"
        )
        + line("M-14 27C-4 33 16 34 28 28", "#B97817", 1.8),
        lips="#B05A4A",
    )


people()


def draw():
    for name, figure in FIGURES.items():
        save("portrait/" + name, (160, 160), circle(0, 0, 80, GROUNDS[name]) + figure, corner=(-80, -80))
