"""The bosses of the village walk who face the player: a gander, a troll and a highland bull.

They stand with their feet at the origin, as large as the ram of the board's drawing.
"""
from props import darker, lighter, oval
from shapes import *
from svg import parse, save

LINE = "#2E303A"
AMBER = "#F0A83C"


def tone(name, top, bottom, upper, lower):
    return linear(name, top, bottom, (0, upper, 1), (1, lower, 1))


def shape(line, fill, width=3.4):
    return path(line, fill, stroke=LINE, stroke_width=width, stroke_linejoin="round")


def hairs(line, colour, width=3.0):
    return stroke(line, colour, width)


def eye(x, y, size=1.0, mirror=False):
    """An angry eye, whose inner corner is on the right."""
    return place(
        path("M-15-3Q-2-13 14 3Q0 12-15-3Z", AMBER, stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
        + oval(1, 0, 3.4, 5.2, "#1D1512")
        + circle(-1.6, -2.4, 1.5, "#FFF9EC")
        + path("M-23-15Q-2-16 20 1L17-10Q0-25-20-24Z", "#2B2320"),
        x, y, size, mirror=mirror,
    )


def boss(sprite, *layers):
    ground = radial("ground", 0, 0, 100, (0, NIGHT, 0.5), (0.6, NIGHT, 0.4), (1, NIGHT, 0))
    shade = f'<g transform="translate(10 0) scale(2.05 .26)">{circle(0, 0, 100, "url(#ground)")}</g>'
    save(f"monopoly/{sprite}", (470, 380), parse(ground + "".join(layers[:1]) + shade + "".join(layers[1:])), corner=(-215, -345))


def gander():
    tones = (
        tone("down", -330, -40, "#FFFBF0", "#C3BAA9")
        + tone("wing", -230, -90, "#E6DDCB", "#9C907C")
        + tone("beak", -310, -250, "#F5B04A", "#C9701F")
    )
    leg = lambda x: (
        stroke(f"M{x}-60V-12", "#C9701F", 12)
        + shape(f"M{x + 6}-18L{x - 44} 0Q{x - 34} 7 {x - 26} 2Q{x - 14} 9 {x - 6} 3Q{x + 8} 9 {x + 20} 1Z", "#E08A2C", 3)
    )
    body = shape(
        "M-92-268C-78-244-62-226-60-200-62-178-96-162-96-122-96-64-30-38 46-38 128-38 188-92 232-222"
        "C212-204 190-206 168-196 120-180 70-196 30-206 8-214-4-226 0-250 4-272 10-290 0-310-10-334-46-340-68-328-88-316-100-296-92-268Z",
        "url(#down)",
    )
    belly = path("M-94-128C-84-76-26-54 46-54 124-54 178-100 222-200 186-92 128-40 46-40-30-40-94-66-94-128Z", "#8E8371", fill_opacity=0.45)
    wing = (
        shape("M-2-166C34-202 100-192 146-200 176-206 204-222 226-246 226-176 176-98 100-88 44-82-4-112-2-166Z", "url(#wing)")
        + hairs("M60-94C116-104 170-146 204-212M96-96C140-112 176-146 196-184", "#7C705D", 2.6)
        + hairs("M22-160q12 14 26 2q12 14 26 1q12 13 26 0q12 12 24-2M14-136q12 14 26 2q12 14 26 1q12 13 26 0q12 12 22-3", "#FFFBF0", 3.2)
    )
    beak = (
        path("M-92-282L-146-270-92-262Z", "#9C2F26")
        + shape("M-86-262C-104-252-130-250-152-260-134-266-110-272-92-276Z", "#D9801F", 3)
        + shape("M-84-312C-108-318-142-304-168-280-144-278-112-274-90-274Z", "url(#beak)", 3)
        + hairs("M-116-296l-10 4", "#8A4A14", 3)
    )
    scarf = shape("M-66-236C-46-224-20-222 2-234L4-212C-18-200-46-202-62-212Z", "#2F7389", 3) + shape(
        "M-8-212L14-176-6-182-16-160-28-208Z", "#25596B", 3
    )
    bird = leg(70) + leg(8) + body + belly + wing + scarf + beak + eye(-62, -296, 1.05, mirror=True)
    boss("gander", tones, place(bird + hairs("M-30-338q4-14 16-16M-22-336q10-10 22-6", LINE, 4), 22, 0, mirror=True))


def troll():
    tones = (
        tone("hide", -330, -20, "#A9B68B", "#55633F")
        + tone("wood", -300, -40, "#9A6A3E", "#54331D")
        + tone("cloth", -110, -30, "#8A5C36", "#4A2E1C")
    )
    skin, dark = "url(#hide)", "#3F4B30"
    foot = lambda x: shape(f"M{x - 34}-92H{x + 34}C{x + 32}-50 {x + 40}-30 {x + 46}-8Q{x + 40} 8 {x} 7Q{x - 46} 8 {x - 46}-8C{x - 38}-30 {x - 34}-50 {x - 34}-92Z", skin) + "".join(
        shape(f"M{x + toe - 11} 4Q{x + toe - 12}-14 {x + toe}-14Q{x + toe + 12}-14 {x + toe + 11} 4Z", "#D9CFA8", 2.4) for toe in (-28, 0, 28)
    )
    club = shape("M150-40L166-44 214-250C218-284 196-312 172-310 146-306 138-282 146-252Z", "url(#wood)") + hairs(
        "M168-90L182-226M160-270q14 6 12 22M190-284q-8 10 2 22", "#3A2113", 2.6
    ) + "".join(shape(f"M{x} {y}l{dx} {dy} 10 12Z", "#C9C3B4", 2.4) for x, y, dx, dy in ((146, -262, -20, -8), (208, -262, 18, -10), (160, -306, -4, -20)))
    fist = lambda x, y, mirror: place(
        shape("M-30-26C-34-8-32 16-24 24-10 32 16 32 26 22 34 10 34-14 28-28Z", skin)
        + hairs("M-12 28V8M2 30V8M15 28V8", dark, 2.8)
        + shape("M-34-16C-46-8-44 12-30 12-20 10-16 0-18-8Z", skin, 3),
        x, y, 1, mirror=mirror,
    )
    arm = "M-88-232C-150-236-186-188-182-120-182-94-180-74-176-62L-124-64C-124-96-118-128-84-150Z"
    body = (
        shape("M-112-206C-104-262 104-262 112-206 142-148 132-88 100-66H-100C-132-88-142-148-112-206Z", skin)
        + path("M-62-128C-34-108 34-108 62-128 70-100 58-76 36-70H-36C-58-76-70-100-62-128Z", "#C3CBA2", fill_opacity=0.55)
        + hairs("M-56-158q24 16 50 6M56-158q-24 16-50 6", dark, 3.2)
    )
    cloth = (
        shape("M-106-104H106L112-52 84-62 62-34 34-58 8-28-22-58-50-36-76-62-108-50Z", "url(#cloth)")
        + shape("M-108-110Q0-92 108-110V-94Q0-76-108-94Z", "#C9A063", 3)
    )
    moss = lambda x, y, size: place("".join(circle(dx, dy, r, c) for dx, dy, r, c in ((-16, 2, 12, "#4F7A3A"), (0, -5, 15, "#5F8E45"), (16, 2, 12, "#4F7A3A"), (4, 4, 10, "#78A85A"))), x, y, size)
    ear = lambda mirror: place(shape("M70-250C92-286 128-286 134-262 132-232 96-212 76-216Z", skin) + path("M82-244C98-264 116-268 120-256 116-240 98-228 84-230Z", "#D99A8A", fill_opacity=0.7), mirror=mirror)
    head = (
        ear(False) + ear(True)
        + shape("M-76-226C-84-300-50-330 0-330 50-330 84-300 76-226 92-196 84-160 46-150 20-144-20-144-46-150-84-160-92-196-76-226Z", skin)
        + path("M-60-190C-40-176 40-176 60-190 66-168 40-154 0-152-40-154-66-168-60-190Z", "#C3CBA2", fill_opacity=0.35)
        + hairs("M-52-184Q0-200 52-184", "#2B2320", 5)
        + shape("M-44-184L-36-218-24-188Z", "#FFF6DE", 2.6) + shape("M44-184L36-218 24-188Z", "#FFF6DE", 2.6)
        + eye(-34, -252, 1.25) + eye(34, -252, 1.25, mirror=True)
        + shape("M-22-238C-30-210-16-198 0-198 16-198 30-210 22-238 14-252-14-252-22-238Z", "#93A173")
        + oval(-9, -207, 4, 3, dark) + oval(9, -207, 4, 3, dark)
        + hairs("M-20-286q20-10 40 0M-14-298q14-6 28 0", dark, 2.8)
    )
    hair = "".join(moss(x, y, size) for x, y, size in ((-40, -320, 1.2), (0, -332, 1.5), (40, -320, 1.2), (22, -336, 1)))
    boss(
        "troll", tones,
        place(
            foot(-54) + foot(54) + club + shape(arm, skin) + place(shape(arm, skin), mirror=True) + body + cloth
            + fist(-152, -44, False) + fist(152, -44, True) + moss(-118, -216, 1.3) + moss(124, -212, 1.1) + head + hair,
            8, 0, 0.94,
        ),
    )


def bull():
    tones = (
        tone("coat", -270, -60, "#D89A58", "#8A4A22")
        + tone("far", -240, -40, "#A8683A", "#5E2F14")
        + tone("horn", -340, -250, "#FFF3D6", "#B28C58")
        + tone("muzzle", -170, -110, "#E8B89A", "#B5806A")
    )
    strand, light = "#6E3718", "#F0BE80"

    def fringe(left, right, y, drop, steps, offset=0):
        """A hem of tufts from the right to the left."""
        width = (right - left) / steps
        return "".join(f"Q{right - (i + .35) * width:.0f} {y + drop * .4:.0f} {right - (i + .62) * width:.0f} {y + drop * (1 - .25 * ((i + offset) % 2)):.0f}Q{right - (i + .8) * width:.0f} {y + drop * .3:.0f} {right - (i + 1) * width:.0f} {y}" for i in range(steps))

    leg = lambda x, colour: shape(f"M{x - 22}-100H{x + 24}Q{x + 16}-50 {x + 24}-16L{x + 10}-22 {x + 2}-12 {x - 8}-22 {x - 22}-14Q{x - 14}-50 {x - 22}-100Z", colour) + shape(
        f"M{x - 19}-17L{x - 8}-23 {x + 2}-13 {x + 10}-23 {x + 20}-17L{x + 24} 4H{x - 22}Z", "#2B1C12", 3
    )
    tail = hairs("M222-198C250-186 248-138 240-104", strand, 8) + shape("M232-116Q216-84 226-50 238-66 240-60 252-78 250-112 246-118Z", "url(#far)")
    body = shape(
        "M-84-196C-70-256 34-252 108-240 190-236 230-204 228-138 228-112 222-96 214-84" + fringe(-90, 214, -84, 46, 9) + "C-112-120-100-160-84-196Z",
        "url(#coat)",
    ) + hairs(
        "M56-222q14 22 4 44M92-220q14 24 2 48M128-214q14 24 2 48M162-204q12 22 2 44M194-184q10 20 2 38M70-166q10 20 2 38M108-158q10 22 0 40M146-150q10 20 2 36M182-136q8 16 0 30M40-130q10 16 2 32M84-116q8 14 2 26M126-108q8 12 0 22",
        strand, 3.2,
    ) + hairs("M76-234q12 18 4 36M112-232q12 20 2 38M148-226q12 18 2 34", light, 2.6)
    horn = lambda mirror: place(
        shape("M30-268C74-268 100-280 112-312 116-324 124-338 134-342 138-308 130-256 92-240 70-232 44-232 30-238Z", "url(#horn)")
        + path("M117-322C120-334 128-340 134-342 137-326 136-312 133-300Z", "#4A3426") + hairs("M52-266q4 14 0 28M74-264q8 12 4 24", "#9A7444", 2.4),
        mirror=mirror,
    )
    ear = lambda mirror: place(shape("M48-214C76-232 112-226 124-208 110-186 70-180 50-190Z", "url(#coat)") + path("M62-208C82-218 102-214 110-206 98-196 76-192 62-196Z", "#D99A8A") + hairs("M86-190q4 12-2 22M102-194q6 10 2 18", strand, 3), mirror=mirror)
    mane = "M-58-262C-40-286 40-286 58-262 66-244 64-226 60-212L46-196 40-214 28-196"
    head = (
        horn(False) + horn(True) + ear(False) + ear(True)
        + shape("M-58-240C-62-190-54-150-44-132H44C54-150 62-190 58-240 40-276-40-276-58-240Z", "url(#coat)")
        + eye(-30, -194, 1.1) + eye(30, -194, 1.1, mirror=True)
        + shape(mane + " 14-222 0-202-14-222-28-196-40-214-46-196-60-212C-64-226-66-244-58-262Z", "url(#coat)")
        + hairs("M-34-262q-6 24-2 44M-16-268q-4 24 2 38M2-270q-2 24-4 46M20-268q4 20-4 38M38-260q6 20 0 42", strand, 2.8)
        + hairs("M-26-268q-4 16-2 30M28-268q4 14 2 26", light, 2.6)
        + shape("M-52-142C-54-166 54-166 52-142 58-112 32-98 0-98-32-98-58-112-52-142Z", "url(#muzzle)")
        + oval(-20, -138, 8, 10, "#3A211A") + oval(20, -138, 8, 10, "#3A211A") + hairs("M-20-112Q0-104 20-112", "#6E3F30", 3.4)
        + path("M-14-128C-18-104 18-104 14-128", stroke="#8F5F20", stroke_width=8, stroke_linecap="round")
        + path("M-14-128C-18-104 18-104 14-128", stroke="#F3D592", stroke_width=4.6, stroke_linecap="round")
    )
    steam = "".join(circle(x, y, r, "#FFF9EC", fill_opacity=0.55) for x, y, r in ((-160, -112, 9), (-176, -120, 6), (-146, -122, 6)))
    body = (
        place(tail + leg(186, "url(#far)") + leg(112, "url(#far)") + leg(34, "url(#coat)") + leg(-50, "url(#coat)") + body, -14, 0)
        + place(head, -76, 8, 1.04)
        + steam
    )
    boss("bull", tones, place(body, 10, 0, 0.94))


def draw():
    gander()
    troll()
    bull()
