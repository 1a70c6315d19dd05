"""The prize bags of the daily bonus, and the ornaments of the results of a match."""
import math

from shapes import NIGHT, linear, path, place, radial, rect, star, stroke, use
from svg import save

SACK_CLOTHS = ("oak", "moss", "tarn", "heather", "rowan", "brass")


def sacks():
    for day, cloth in enumerate(SACK_CLOTHS, 1):
        paint = f"url(#{cloth}-m54-54)"
        edge = dict(stroke="#3A2313", stroke_width=1.4, stroke_linejoin="round")
        body = (
            f'<ellipse cx="0" cy="50" rx="40" ry="6" fill="{NIGHT}" fill-opacity="0.25"/>'
            + path("M-13-26L-25-48Q-13-41-7-50 2-42 9-50 15-42 25-48L13-26Z", paint, **edge)
            + path("M-13-26C-48-4-54 50-18 50H18C54 50 48-4 13-26Z", paint, **edge)
            + path("M-12-21C-32-6-40 18-36 34-30 12-24-4-7-21Z", "#FFFFFF", fill_opacity=0.16)
            + rect(-17, -30, 34, 8, 4, "#F3D592", stroke="#8F5F20", stroke_width=1.2)
            + stroke("M10-25Q24-22 25-10M10-25Q16-18 15-8", "#F3D592", 2.4)
            + use("coin", 0, 17, 0.38)
        )
        save(f"rewards/sack-{day}", (120, 120), body, corner=(-60, -60))


def laurel():
    """Two branches that reach up round a portrait of 192 units."""
    radius = 106
    leaf = "M0 0C-9-8-8-24 0-34 8-24 9-8 0 0Z"

    def point(degrees):
        return radius * math.cos(math.radians(degrees)), radius * math.sin(math.radians(degrees))

    def leaf_at(degrees, lean, size):
        shape = path(leaf, "url(#brass-m54-0)", stroke="#8F5F20", stroke_width=1.2) + stroke("M0-3V-24", "#B37E30", 1.1)
        return place(shape, *point(degrees), size, degrees + lean)

    branch = stroke("M{:.1f} {:.1f}A{r} {r} 0 0 0 {:.1f} {:.1f}".format(*point(80), *point(-34), r=radius), "#B37E30", 3)
    branch += leaf_at(-34, 0, 0.8)
    for step, degrees in enumerate(range(-30, 75, 13)):
        size = 0.74 + step * 0.04
        branch += leaf_at(degrees, 40, size) + leaf_at(degrees + 4, 4, size * 0.9)
    save("rewards/laurel", (288, 288), branch + place(branch, mirror=True), corner=(-144, -144))


def level_badge():
    def hexagon(radius):
        corners = ((radius * math.sin(step * math.pi / 3), radius * math.cos(step * math.pi / 3)) for step in range(6))
        return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in corners) + "Z"

    def rounded(radius, paint, **more):
        return path(hexagon(radius), paint, stroke=paint, stroke_width=6, stroke_linejoin="round", **more)

    body = (
        place(rounded(50, NIGHT, opacity=0.2), 0, 3)
        + rounded(50, "url(#brass-m54-54)")
        + rounded(44, "url(#tarn-m54-54)")
        + path(hexagon(41), stroke="#FFF9EC", stroke_width=0.8, stroke_opacity=0.45, stroke_linejoin="round")
        + star(0, -31, 5, "#F3D592")
    )
    save("rewards/level", (120, 120), body, corner=(-60, -60))


def stars():
    """Plump enough to carry a multiplier."""

    def outline(outer, inner):
        points = (
            ((outer, inner)[step % 2] * math.sin(step * math.pi / 5), 4 - (outer, inner)[step % 2] * math.cos(step * math.pi / 5))
            for step in range(10)
        )
        return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"

    for name, rim, top, bottom in (("gold", "#B37E30", "#FFF6DA", "#E7B95E"), ("grey", "#7C756B", "#EFEAE0", "#B5AD9F")):
        face = "url(#face)"
        body = (
            linear("face", -54, 54, (0, top, 1), (1, bottom, 1))
            + path(outline(54, 33), rim, stroke=rim, stroke_width=9, stroke_linejoin="round")
            + path(outline(52, 32), face, stroke=face, stroke_width=5, stroke_linejoin="round")
        )
        save(f"rewards/star-{name}", (120, 120), body, corner=(-60, -60))


def vignette():
    shade = radial("shade", 0, 0, 142, (0.2, NIGHT, 0.05), (0.6, NIGHT, 0.34), (1, NIGHT, 0.72))
    save("rewards/vignette", (200, 200), shade + rect(-100, -100, 200, 200, 0, "url(#shade)"), corner=(-100, -100))


def confetti():
    save("rewards/confetti", (16, 16), rect(-7, -4, 14, 8, 1.5, "#FFF9EC"), corner=(-8, -8))


def draw():
    sacks()
    laurel()
    level_badge()
    stars()
    vignette()
    confetti()
