"""The old slate mine: what can be broken, what is found, the tubs of the mini jackpots and the way up the shaft."""
from pieces import SCENE, cut, layers, piece, pieces, repeated
from shapes import *
from svg import document, save

CREAM = "#F9EFDA"
GEMS = {30: "amber", 31: "peridot", 32: "fluorite", 33: "garnet", 34: "quartz"}  # by the ids of their kinds
# What can stand on the ledges, in the order of a board's values. The first is what is left of it.
BOXES = (
    ("broken-small",),
    ("rock-struck:0-0", "rock-struck:3-12"),
    ("crate-big",),
    ("rock-big",),
    ("crate-medium",),
    ("rock-big-2",),
)
BOX = (-128, -170, 128, 30)  # it stands on the middle of the line at 0
GEM = (-26, -26, 26, 26)
PIECES = """
cracks          cracks
adder           adder
hammer          hammer
sparks          sparks
lamp            lamp
cup             cup
bucket          bucket:5-9
bucket-handle   bucket:2-3
ladder          ladder
point-final     point-final:0-2
point-current   point-current:0-3
point           point-unreached:0-1
treasure        plan-goods
dome            glass
stones          mini-jackpot-amber:1-6
wheel           mini-jackpot-amber:12-14
coupling        mini-jackpots:0-6
chains          tier-prize:0-1
"""




def mine():
    """The drawing ends at the edges of a narrow window. Beyond them its walls and its ground go on mirrored."""
    left, top, right, bottom = SCENE
    behind = layers("picker", "cave", "tunnel", "quartz-veins", "ledge-back", "ledge-middle", "wall-left", "wall-right")
    sides = []
    for name, edge in (("wall-left", 0), ("wall-right", 1920), ("ledge-front", -26), ("ledge-front", 1926)):
        copied = cut("picker", name)
        copied.set("transform", f"translate({2 * edge} 0) scale(-1 1)")
        sides.append(copied)
    front = layers("picker", "shaft", "ledge-front", "prop-left", "prop-right", "lintel", "vignette")
    under_rails = [cut("picker", "ledge-front:0-84") for _ in range(3)]  # for high windows
    for ledge, x in zip(under_rails, (-1920, 0, 1920)):
        ledge.set("transform", f"translate({x} 276)")
    lintel = front[4]
    repeated(lintel, 1130, 1598, 468, 0)
    lintel[0].set("width", "2000")
    save("picker/mine", (right - left, bottom - top), behind + sides + front[:-1] + under_rails + front[-1:], corner=(left, top), drawing="picker")


def plank():
    """A board of the gate between two galleries, which is stretched to any height."""
    grain = "M26 -4V60M27 90V204M58 -4C62 50 52 70 57 120S60 180 57 204M96 -4V84M98 118V204M128 -4C122 60 131 110 127 204"
    return (
        rect(-2, -4, 164, 208, 0, "#2A1A10")
        + rect(2, -4, 156, 208, 0, "#5A3A22")
        + rect(2, -4, 10, 208, 0, "#7A5233")
        + rect(146, -4, 12, 208, 0, "#45290F", fill_opacity=0.6)
        + stroke(grain, "#3B2414", 3).replace("/>", ' stroke-opacity="0.7"/>')
    )


def beam():
    """The iron-shod beam across the gate."""
    rivets = "".join(circle(x, y, 6, "#9AA3AA", stroke="#2B2F36", stroke_width=2) for x in (24, 136) for y in (22, 74))
    return (
        rect(0, 4, 160, 100, 0, NIGHT, fill_opacity=0.45)
        + rect(0, 0, 160, 96, 0, "#3F4650")
        + rect(0, 0, 160, 9, 0, "#6F7984")
        + rect(0, 87, 160, 9, 0, "#262B32")
        + rivets
    )


def bat():
    """It lived in the box that held nothing. Its wings are two sprites, so that they can beat."""
    wing = "M0 -8C18 -44 60 -52 96 -34 84 -28 80 -18 82 -6 66 -14 56 -8 52 6 40 -6 28 -4 22 10 16 2 8 2 0 8Z"
    body = (
        path("M-15 -16 -18 -42 -6 -28H6L18 -42 15 -16C22 0 14 28 0 30 -14 28 -22 0 -15 -16Z", "#4C4258", stroke="#231D2C", stroke_width=2.4)
        + path("M-9 2C-8 16-4 24 0 25 4 24 8 16 9 2 4 6-4 6-9 2Z", "#7A6C88")
        + circle(-6, -11, 4.4, CREAM)
        + circle(6, -11, 4.4, CREAM)
        + circle(-5, -10, 2, NIGHT)
        + circle(5, -10, 2, NIGHT)
        + path("M-4 -1 -2 4 0 -1 2 4 4 -1Z", CREAM)
    )
    bones = stroke("M4 -4C30 -34 60 -40 92 -33M40 -30 52 2M24 -22 22 6M66 -35 81 -8", "#2E2638", 2.4)
    save("picker/bat-wing", (100, 64), path(wing, "#5C506A", stroke="#231D2C", stroke_width=2.4) + bones, corner=(-2, -50))
    save("picker/bat", (44, 76), body, corner=(-22, -44))


def rope():
    """It is as long as the shaft, above the lowest place of the bucket."""
    twist = "".join(f"M5 {y}l6 -4" for y in range(12, 600, 11))
    save("picker/rope", (16, 600), stroke("M8 0V600", "#B99A62", 6) + stroke(twist, "#6B533D", 2.2))


def sign():
    """The feature on the lobby's shelf: a rock under the hammer."""
    rock = cut("picker", "rock-struck:3-12")
    rock.set("transform", "translate(48 97) scale(0.42)")
    hammer = cut("picker", "hammer")
    hammer.set("transform", "translate(48 22) rotate(-52) scale(0.42)")
    sparks = cut("picker", "sparks:2-")
    sparks.set("transform", "translate(46 32) scale(0.3)")
    save("thing/mine", (122, 116), [rock, sparks, hammer], corner=(-4, -16), drawing="picker")


def debris():
    """What flies when something breaks: chips of stone and wood, dust and glass."""
    save("picker/chip", (30, 26), path("M3 14 11 3 24 6 28 17 16 24Z", "#8C98A4", stroke="#1B222C", stroke_width=2) + path("M3 14 11 3 24 6 15 12Z", "#D9D4C4"))
    save("picker/splinter", (44, 14), path("M2 7 12 2 42 5 34 11 10 12Z", "#B9814A", stroke="#3A2313", stroke_width=2) + stroke("M12 6 34 7", "#E2B27A", 1.6))
    save("picker/shard", (30, 34), path("M4 3 27 12 14 31Z", "#CFE6EC", fill_opacity=0.75, stroke="#F4FBFD", stroke_width=1.6))
    puffs = "".join(place(circle(0, 0, 100, "url(#dust)"), x, y, r / 100) for x, y, r in ((62, 78, 60), (112, 62, 62), (158, 80, 58), (88, 100, 54), (136, 100, 54)))
    soft = radial("dust", 0, 0, 100, (0, "#C9C2B4", 0.75), (0.6, "#A49C90", 0.5), (1, "#8C857C", 0))
    save("picker/dust", (220, 160), soft + puffs)


def draw():
    mine()
    for value, groups in enumerate(BOXES):
        piece(f"picker/box_{value}", "picker", *groups, box=BOX)
    pieces("picker", "picker", PIECES)
    for kind, gem in GEMS.items():
        piece(f"picker/miniJackpotItem_{kind}", "picker", gem, box=GEM)
        piece(f"picker/miniJackpotItemEmpty_{kind}", "picker", f"{gem}-empty", box=GEM)
        tub = f"mini-jackpot-{gem}"
        piece(f"picker/tub-{gem}", "picker", f"{tub}:9-11", f"{tub}:19-22")
    save("picker/sockets", (60, 60), rect(1, 1, 58, 58, 16, "#1A120D", stroke="#120D09", stroke_width=2), border=20)
    piece("picker/rails", "picker", "rails", box=(0, 0, 1856, 60))  # goes on with another one beside it
    save("picker/plank", (160, 200), plank(), border=(0, 4, 0, 4))
    save("picker/beam", (160, 96), beam(), margin=(0, 0, 0, 8), border=(48, 0, 48, 0))
    bat()
    rope()
    sign()
    debris()


def content_files():
    """The skin of the season: what can stand on the ledges, and the gems."""
    files = {}

    def add(name, drawn, box):
        left, top, right, bottom = box
        files[f"Picker/slate-mine.bundle/{name}.svg"] = document(
            (right - left, bottom - top), drawn, corner=(left, top), drawing="picker", scale=1.5
        )

    for value, groups in enumerate(BOXES):
        add(f"box_{value}", [cut("picker", group) for group in groups], BOX)
    for kind, gem in GEMS.items():
        add(f"miniJackpotItem_{kind}", [cut("picker", gem)], GEM)
        add(f"miniJackpotItemEmpty_{kind}", [cut("picker", f"{gem}-empty")], GEM)
    return files
