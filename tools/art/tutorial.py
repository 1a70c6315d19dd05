"""What the tutorials point with, and the cloth on which their illustrations lie."""
from shapes import *
from svg import save

# The tip of the finger lies at (34, 4).
HAND = (
    "M23 16A11 11 0 0 1 45 16V48A10 10 0 0 1 64 52A9.5 9.5 0 0 1 82 57A9 9 0 0 1 99 63V88C99 102 93 108 91 118H39"
    "C36 108 22 100 5 76C-1 66 10 58 18 66L23 72Z"
)


def draw():
    def outlined(shape, fill):
        return path(shape, fill, stroke="#4A2E1C", stroke_width=3.5, stroke_linejoin="round")

    save(
        "tutorial/finger",
        (104, 140),
        place(path(HAND, "#120D09", fill_opacity=0.3), 5, 7, 1)
        + outlined(HAND, "#FFF9EC")
        + path("M45 48V68M64 52V70M82 57V72", stroke="#CDAE74", stroke_width=3, stroke_linecap="round")
        + outlined("M35 116H95V136H35Z", "#2F7389")
        + circle(83, 126, 4, "#F3D592"),
        margin=8,
    )
    save("tutorial/ring", (96, 96), circle(48, 48, 43, "none", stroke="#DFAF55", stroke_width=8))
    save("tutorial/arrow", (60, 36), stroke("M4 18H55M41 4L55 18L41 32", "#F3D592", 5.5))
    save(
        "tutorial/cloth",
        (480, 240),
        radial("lamp", 240, 100, 290, (0, "#3A7F61", 1), (0.45, "#2B684E", 1), (1, "#1A4837", 1))
        + rect(0, 0, 480, 240, 20, "url(#lamp)")
        + rect(8, 8, 464, 224, 13, stroke="#F3D592", stroke_width=1.4, stroke_opacity=0.16)
        + rim(0, 0, 480, 240, 20, 3),
        border=22,
    )
