"""The avatar catalogue: which items exist, who may wear them, and the bundles that hold them.

The art of the two shipped bundles is saved as ordinary sprites (`sprites`). The build asks for the
bundles themselves (`shipped_files`) and for the content server's files (`content_files`).
"""
import json
import zlib
from dataclasses import dataclass

from svg import ASSETS, document, save
from wardrobe import *

SHIPPED = ("1", "152")
PIXELS_PER_UNIT = 3

# The part of the disc that a layer covers: left, top, width, height.
DISC = (-80, -80, 160, 160)
HEAD = (-40, -62, 70, 92)
NECK = (-36, -32, 60, 90)
FACE = (-20, -40, 52, 68)
HAIR = (-62, -80, 112, 148)
CHEST = (-70, 6, 140, 76)
MEDALLION = (26, 30, 48, 50)


@dataclass
class Item:
    id: str  # The bundle, "_" and the name, whose first letter tells the kind.
    gender: str
    art: object
    level: int = 0
    prize: int = 0  # The server's inventory id of an item that has to be won.
    featured: bool = False
    ground: str = ""  # An outfit or a costume brings the colour of the disc behind it.

    @property
    def bundle(self):
        return self.id.split("_")[0]

    @property
    def name(self):
        return self.id.split("_")[1]

    @property
    def kind(self):
        return {"f": "F", "h": "H", "o": "O", "a": "A", "t": "B", "c": "C"}.get(self.name[0], "D")


def faces(*features):
    """The face for a thin or medium head, and no other for a fat one."""
    return face(*features), ""


SAND, SAGE, LILAC, MIST, HONEY, ROSE, SKY = "#DCC38C", "#C3D3B8", "#D9C7D6", "#BCCBD2", "#EBCB8E", "#DDBAB0", "#CFDDE0"
DUSK, OLIVE = "#93B1BE", "#A9B583"  # The first outfits, whose ground must set off fair skin and hair as well.

ITEMS = [
    Item("1_20", "M", None),
    Item("1_21", "F", None),
    # Faces
    Item("1_fm01", "M", faces(cheek(), OPEN_EYE, BROW, SMILE)),
    Item("1_fm02", "M", faces(cheek(), LAUGHING_EYE, RAISED_BROW, GRIN)),
    Item("1_fm03", "M", tuple(face(stubble(is_fat), NARROW_EYE, HEAVY_BROW, MOUTH) for is_fat in (False, True))),
    Item("1_fm04", "M", faces(cheek(), OPEN_EYE, BROW, MOUTH)),
    Item("1_fm05", "M", faces(cheek(0.16), FRECKLES, OPEN_EYE, RAISED_BROW, SMILE)),
    Item("1_fm06", "M", faces(cheek(), LAUGH_LINES, OPEN_EYE, HEAVY_BROW, SMILE)),
    Item("1_fm07", "M", faces(cheek(), OPEN_EYE, HEAVY_BROW, MOUSTACHE), level=4),
    Item("1_fm08", "M", faces(NARROW_EYE, RAISED_BROW, GRIN), level=9),
    Item("1_ff01", "F", faces(cheek(), LASHES, FINE_BROW, lips("#B5524A"))),
    Item("1_ff02", "F", faces(cheek(0.34), LAUGHING_EYE, FINE_BROW, GRIN)),
    Item("1_ff03", "F", faces(cheek(0.16), FRECKLES, LASHES, FINE_BROW, SMILE)),
    Item("1_ff04", "F", faces(cheek(), LASHES, RAISED_BROW, lips("#A8202A"))),
    Item("1_ff05", "F", faces(cheek(0.34), OPEN_EYE, FINE_BROW, SMILE)),
    Item("1_ff06", "F", faces(cheek(), LAUGH_LINES, LASHES, FINE_BROW, lips("#A85B55"))),
    Item("1_ff07", "F", faces(cheek(), NARROW_EYE, FINE_BROW, lips("#7A2F4E"), circle(-11, 12, 0.9, EYE)), level=4),
    Item("1_ff08", "F", faces(cheek(), LASHES, RAISED_BROW, GRIN), level=9),
    # Hair
    Item("1_hm01", "M", swept(*BROWN)),
    Item("1_hm02", "M", tousled(*GINGER)),
    Item("1_hm03", "M", coiled(*BLACK)),
    Item("1_hm04", "M", bearded(*BLACK)),
    Item("1_hm05", "M", bald(*SILVER)),
    Item("1_hf01", "F", low_bun(*AUBURN)),
    Item("1_hf02", "F", bob(*BLACK)),
    Item("1_hf03", "F", afro(*BLACK)),
    Item("1_hf04", "F", ponytail(*BLOND)),
    Item("1_hf05", "F", high_bun(*SILVER)),
    Item("1_hf06", "F", headscarf("#2F7389", "#74B3C4")),
    Item("152_h3070", "M", cropped(*CHESTNUT)),
    Item("200_hm06", "M", swept(*BLOND)),
    Item("200_hm07", "M", turban(*BLACK)),
    Item("200_hm08", "M", bearded(*AUBURN), level=3),
    Item("200_hm09", "M", flat_cap(*SILVER), level=6, featured=True),
    Item("200_hm10", "M", topknot(*BROWN), level=12),
    Item("200_hf07", "F", waves(*CHESTNUT)),
    Item("200_hf08", "F", pixie(*BROWN)),
    Item("200_hf09", "F", braid(*GINGER), level=3),
    Item("200_hf10", "F", beret(*BLOND), level=6, featured=True),
    Item("200_hf11", "F", waves(*BLACK), level=12),
    Item("200_hu01", "U", bobble_hat(*BROWN), featured=True),
    Item("201_hu02", "U", straw_hat(*AUBURN), prize=501, featured=True),
    # Outfits
    Item("1_om01", "M", jumper("#2C5C70", "#1F4556"), ground=OLIVE),
    Item("1_om02", "M", waistcoat("#5B6F3A", "#B53A2C"), ground=MIST),
    Item("1_of01", "F", blouse("#2F6B53", "#22503E"), ground=DUSK),
    Item("1_of02", "F", dress("#6F4A6D", "#523450"), ground=ROSE),
    Item("1_ou01", "U", roll_neck("#C98A2B", "#A86E1C"), ground=SKY),
    Item("1_ou02", "U", stripes("#2C4A70", "#2C4A70"), ground=SAGE),
    Item("152_o3071", "M", shirt("#7E3B2C", "#5E2A1E"), ground=SAGE),
    Item("200_ou03", "U", patterned_jumper("#8F3A2E", "#2F7389"), featured=True, ground=MIST),
    Item("200_ou04", "U", dungarees("#3F6486", "#B9553E"), ground=HONEY),
    Item("200_om03", "M", jacket("#6B5238", "#523C27"), level=5, ground=SKY),
    Item("200_of03", "F", jacket("#9A3F4A", "#772C37"), level=5, ground=SKY),
    Item("200_ou05", "U", cloak("#3F5F3A", "#547A48"), level=8, ground=LILAC),
    Item("200_om04", "M", dinner_jacket("#262A3A", "#3C425A"), level=15, ground=HONEY),
    Item("200_of04", "F", dress("#22304F", BRASS), level=15, ground=HONEY),
    Item("201_ou06", "U", guard_coat("#A8352A", "#22304F"), prize=502, featured=True, ground=MIST),
    Item("201_ou07", "U", robe("#5E3B5F", BRASS), prize=503, featured=True, ground=HONEY),
    Item("201_ou08", "U", cloak("#84261B", "#E3B65E"), prize=511, ground=SAND),
    Item("201_ou09", "U", guard_coat("#22304F", "#84261B"), prize=513, ground=SAGE),
    # Accessories
    Item("1_a01", "U", spectacles()),
    Item("1_a02", "U", earring()),
    Item("1_a03", "U", neckerchief()),
    Item("1_a04", "F", flower()),
    Item("200_a05", "U", scarf(), featured=True),
    Item("200_a06", "U", reading_glasses()),
    Item("200_a07", "M", wheat(), level=2),
    Item("200_a08", "F", pearls(), level=2),
    Item("200_a09", "U", sunglasses(), level=7),
    Item("201_a10", "U", monocle(), prize=504, featured=True),
    Item("201_a11", "U", quill(), prize=505, featured=True),
    # Trophies
    Item("200_t01", "U", horseshoe(), level=5),
    Item("200_t02", "U", cup("#DCE2E6", "#1D5062"), level=20),
    Item("201_t03", "U", cup("#F3D592", "#84261B"), prize=506, featured=True),
    Item("201_t04", "U", summit(), prize=507),
    Item("201_t05", "U", hammer(), prize=510),
    Item("201_t06", "U", ball(), prize=512),
    # Costumes
    Item("202_c01", "U", ram(), level=10, ground=SAGE),
    Item("202_c02", "U", hare(), prize=508, featured=True, ground=SAND),
    Item("202_c03", "U", fox(), prize=509, featured=True, ground=SKY),
]
PRIZES = [item.prize for item in ITEMS if item.prize]
if len(set(PRIZES)) < len(PRIZES):
    raise SystemExit(f"Two avatar items have the same prize number. The next free one is {max(PRIZES) + 1}.")

# How often a bot wears an item that has to be won, in percent.
BOT_PERCENT = {501: 8, 502: 6, 503: 3, 504: 8, 505: 8, 506: 10, 507: 5, 508: 6, 509: 6, 510: 2, 511: 2, 512: 2, 513: 2}

# What an avatar shows in place of an item that cannot be loaded.
FALLBACKS = {
    "MaleFace": "1_fm04",
    "MaleHair": "152_h3070",
    "MaleOutfit": "152_o3071",
    "FemaleFace": "1_ff01",
    "FemaleHair": "1_hf01",
    "FemaleOutfit": "1_of01",
}

MANIKINS = {"owned": ("#D4B983", "#B99B64", "#BBA071"), "locked": ("#BDB09A", "#A6987F", "#9E917A")}


def layers(item):
    """The images of an item: (node, art, area), from the back to the front."""
    if item.kind == "F":
        return [("MainImage", item.art[0], FACE), ("SecondaryImage", item.art[1], FACE)]
    if item.kind == "H":
        return [("BackHairHolder", item.art[1], HAIR), ("FrontHairHolder", item.art[0], HAIR)]
    if item.kind == "C":
        return [("Shoulders", item.art[1], DISC), ("Mask", item.art[0], DISC)]
    return [("Image", item.art, {"O": CHEST, "A": DISC, "B": MEDALLION}[item.kind])]


def display(item):
    """The item as a list of goods shows it: worn, in a brass ring."""
    if item.kind == "B":
        return place(place(item.art, -50, -54), scale=3.6)
    gender = "Female" if item.gender == "F" else "Male"
    art = {each.id: each.art for each in ITEMS}
    skin, shade = SKINS["Light"]
    neck, plain = bust(gender, skin, shade), on_body(coat(MANIKINS["owned"][2]))
    face = head(gender, "Thin", skin, shade) + art[FALLBACKS[gender + "Face"]][0]
    hair, back_hair = art[FALLBACKS[gender + "Hair"]]
    figure = {
        "H": lambda: item.art[1] + neck + plain + face + item.art[0],
        "O": lambda: back_hair + neck + item.art + face + hair,
        "A": lambda: back_hair + neck + plain + face + hair + item.art,
        "C": lambda: item.art[1] + item.art[0],
    }[item.kind]()
    ring = circle(0, 0, 81.6, stroke=span("brass", -84, 84), stroke_width=5)
    return place(circle(0, 0, 80, item.ground or "#FBF1DC") + figure + ring, scale=0.95)


def anchors(area):
    left, top, width, height = area
    edges = (left + 80, 80 - top - height, left + 80 + width, 80 - top)
    return " ".join(f"{edge / 160:g}" for edge in edges)


def sprite_name(item, node):
    return f"avatars/{item.name}-{node.removesuffix('Holder').lower()}"


def view(item):
    """The item's template, which fills its parent. Its images are named by `sprite_name`."""
    nodes = [
        f'<image name="{node}" sprite="{sprite_name(item, node)}" anchor="{anchors(area)}" hit="false"/>'
        for node, art, area in layers(item)
        if art
    ]
    ground = f'<image name="Ground" sprite="avatars/ground" colour="{item.ground}" anchor="fill" hit="false"/>'
    if item.kind == "O":
        nodes.insert(0, ground)
    if item.kind == "C":
        nodes[0] = f'<object name="BustHolder" anchor="fill">{ground}{nodes[0]}</object>'
    if item.prize:
        shop = f'<image name="Shop" sprite="{sprite_name(item, "Shop")}" size="160 160" keepAspect="true" hit="false"/>'
        nodes = ['<ItemView mainImage="Main" shopImage="Shop"/>', '<object name="Main" anchor="fill">', *nodes, "</object>", shop]
    else:
        nodes.append("<ItemView/>")
    return f'<object name="{item.name}" anchor="fill">\n' + "".join(f"  {node}\n" for node in nodes) + "</object>\n"


def catalogue(items):
    return json.dumps(
        [
            {
                "ID": item.id,
                "StoreOrder": ITEMS.index(item),
                "MinLevel": item.level,
                "InventoryID": str(item.prize or ""),
                "Type": item.kind,
                "Gender": item.gender,
                "Animated": False,
                "Featured": item.featured,
                "Prefab": item.name,
            }
            for item in items
        ],
        indent=1,
    )


def bundles():
    result = {}
    for item in ITEMS:
        result.setdefault(item.bundle, []).append(item)
    return result


def bundle_folder(bundle):
    return f"2_AvatarItems_{bundle}.bundle/"


def shipped_files():
    """The folder AvatarBundles of the assets: the base bundles and their list."""
    listed = [{"id": bundle, "version": "1", "imageVersion": "1"} for bundle in SHIPPED]
    files = {"avatar_local_bundles.json": json.dumps(listed)}
    for bundle in SHIPPED:
        folder = bundle_folder(bundle)
        files[folder + "catalogue.json"] = catalogue(bundles()[bundle])
        files.update((folder + item.name + ".xml", view(item)) for item in bundles()[bundle] if item.art)
    return files


def content_files():
    """What the content server offers. A bundle's version follows its content, so no stale copy is used."""
    files, listed = {}, []
    for bundle, items in bundles().items():
        if bundle in SHIPPED:
            continue
        packed = {}
        for item in items:
            packed[item.name + ".xml"] = view(item)
            for node, art, area in layers(item) + ([("Shop", display(item), DISC)] if item.prize else []):
                if art:
                    packed[sprite_name(item, node) + ".svg"] = document(area[2:], art, corner=area[:2], scale=PIXELS_PER_UNIT)
        version = str(zlib.crc32("".join(packed.values()).encode()) >> 1)
        listed.append({"id": bundle, "version": version, "imageVersion": version, "action": "add"})
        files.update(("AvatarBundles_2/" + bundle_folder(bundle) + name, text) for name, text in packed.items())
        files[f"AvatarBundles_2/catalogue_{bundle}.json"] = catalogue(items)
    files["AvatarBundles_2/avatar_bundles_list.json"] = json.dumps(listed, indent=1)
    files["AvatarBundles_2/avatar_items_percent.json"] = json.dumps(
        [{"id": str(prize), "botPercent": percent} for prize, percent in BOT_PERCENT.items()], indent=1
    )
    return files


def fallback_views():
    folder = ASSETS / "views" / "avatars" / "fallback"
    folder.mkdir(parents=True, exist_ok=True)
    for name, item_id in FALLBACKS.items():
        item = next(item for item in ITEMS if item.id == item_id)
        (folder / f"{name}.xml").write_text("<!-- Written by tools/art/avatars.py. -->\n" + view(item))


def sprites():
    def layer(name, art, area):
        save(name, area[2:], art, corner=area[:2])

    layer("avatars/ground", circle(0, 0, 80, "#FFFFFF"), DISC)
    for colour, (skin, shade) in SKINS.items():
        layer(f"avatars/head-eyelid-{colour}".lower(), closed_eye(skin), FACE)
        for gender in NOSES:
            layer(f"avatars/bust-{gender}-{colour}".lower(), bust(gender, skin, shade), NECK)
        for gender, shape in JAWS:
            layer(f"avatars/head-{gender}-{shape}-{colour}".lower(), head(gender, shape, skin, shade), HEAD)
    for state, (skin, shade, cloth) in MANIKINS.items():
        for gender in NOSES:
            name = f"avatars/manikin-{gender.lower()}-{state}"
            layer(name + "-head", head(gender, "Thin", skin, shade), HEAD)
            layer(name + "-body", bust(gender, skin, shade) + on_body(coat(cloth)), DISC)
    for item in ITEMS:
        if item.bundle in SHIPPED and item.art:
            for node, art, area in layers(item):
                if art:
                    layer(sprite_name(item, node), art, area)
    silhouette = bust("Male", "#A8946E", "#A8946E") + on_body(coat("#A8946E")) + head("Male", "Thin", "#A8946E", "#A8946E")
    layer("avatars/silhouette", circle(0, 0, 80, "#D9C49C") + silhouette, DISC)
    for name, art in EMOTIONS.items():
        save("avatars/emotion-" + name, (32, 32), art, corner=(-16, -16))


TAB_SIGNS = {
    "featured": "M0-17L5-6 17-5 8 3.4 10.6 15.4 0 9.2-10.6 15.4-8 3.4-17-5-5-6Z",
    "body": "M-8-9A8 8 0 0 1 8-9 8 8 0 0 1-8-9M-16 17C-15 2 15 2 16 17",
    "face": "M-17 0A17 17 0 0 1 17 0 17 17 0 0 1-17 0M-6-6V-4M6-6V-4M-7 5C-3 10 3 10 7 5",
    "hair": "M-17 11V-4C-17-13 17-13 17-4V11M-17-2H17M-8.5-2V11M0-2V11M8.5-2V11",
    "outfit": "M-7-15C-4-9 4-9 7-15L19-8 14 1 10-1V16H-10V-1L-14 1-19-8Z",
    "accessory": "M-19 4A7.5 7.5 0 0 1-4 4 7.5 7.5 0 0 1-19 4M4 4A7.5 7.5 0 0 1 19 4 7.5 7.5 0 0 1 4 4M-4 2C-2 0 2 0 4 2M-19 2L-15-11M19 2L15-11",
    "costume": "M-15-16L-5-8H5L15-16 17 3 0 17-17 3ZM-7 1V2M7 1V2",
}


def editor_sprites():
    """The tabs and cells of the editor. The profile and the deck lists use the cells too."""
    for name, sign in TAB_SIGNS.items():
        save("avatars/tab-" + name, (48, 48), stroke(sign, width=3.8), corner=(-24, -24))
    save("avatars/tab", (60, 88), rect(0, 0, 60, 88, 16, "#FFE9BF", fill_opacity=0.04), border=18)
    save("avatars/tab-selected", (60, 88), rect(0, 0, 60, 88, 16, span("brass", -10, 150)), border=18)
    save("avatars/cell", (60, 60), rect(0.7, 0.7, 58.6, 58.6, 18, "#EFE0BF", stroke="#D9C08C", stroke_width=1.4), border=22)
    save("avatars/level", (60, 38), rect(0, 0, 60, 38, 16, "#3A2313"), border=18)
    save("avatars/cell-chosen", (60, 60), rect(2.2, 2.2, 55.6, 55.6, 17, stroke="#C8922E", stroke_width=4.4), border=22)
    for colour, (skin, shade) in SKINS.items():
        save("avatars/skin-" + colour.lower(), (96, 96), circle(48, 48, 46, skin, stroke=shade, stroke_width=3))


def draw():
    sprites()
    editor_sprites()
    fallback_views()
