"""Draws the cards of the album into the content server's bundle.

Each set has ten cards, from the commonest to its ace. A card is a backdrop and a figure.
"""
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path[:0] = [str(HERE.parent), str(HERE)]

import xml.etree.ElementTree as xml

import animals
import backdrops as at
import folk
import nature
import places
import village
from paper import place
from svg import DRAWINGS, document


def cut(name):
    """A figure from the drawing of the album, about 130 units across."""
    return xml.tostring(DRAWINGS["album"].cut(name), "unicode")


def bird(number):
    drawing = DRAWINGS["album-set"]
    return (
        lambda: xml.tostring(drawing.cut(f"card-{number}-backdrop"), "unicode"),
        lambda: xml.tostring(drawing.cut(f"card-{number}-subject"), "unicode"),
    )


SETS = (
    (
        "Wild Flowers",
        (
            ("Daisy", at.meadow, nature.daisy),
            ("Harebell", at.morning, nature.harebell),
            ("Primrose", at.spring, nature.primrose),
            ("Poppy", at.morning, nature.poppy),
            ("Gorse", at.heath, nature.gorse),
            ("Foxglove", at.wood, nature.foxglove),
            ("Wild Rose", at.spring, nature.wild_rose),
            ("Cotton Grass", at.tarn, nature.cotton_grass),
            ("Heather", at.dusk, nature.heather),
            ("Fell Orchid", at.summit, nature.orchid),
        ),
    ),
    (
        "Fell Birds",
        tuple(
            (name, *bird(number))
            for number, name in enumerate(
                (
                    "Wren",
                    "Robin",
                    "Red Grouse",
                    "Lapwing",
                    "Curlew",
                    "Kingfisher",
                    "Heron",
                    "Raven",
                    "Barn Owl",
                    "Golden Eagle",
                ),
                1,
            )
        ),
    ),
    (
        "Hill Farm",
        (
            ("Hen", at.morning, animals.hen),
            ("Duck", at.tarn, animals.duck),
            ("Milk Churns", at.spring, animals.milk_churn),
            ("Piglet", at.meadow, animals.piglet),
            ("Hay Cart", at.autumn, animals.hay_cart),
            ("Goat", at.summit, animals.goat),
            ("Sheepdog", at.meadow, animals.sheepdog),
            ("Pony", at.heath, animals.pony),
            ("Long-Horned Cow", at.storm, animals.highland_cow),
            ("Prize Ram", at.morning, animals.prize_ram),
        ),
    ),
    (
        "Fur and Paw",
        (
            ("Rabbit", at.meadow, animals.rabbit),
            ("Field Mouse", at.autumn, animals.mouse),
            ("Mole", at.spring, animals.mole),
            ("Hedgehog", at.wood, animals.hedgehog),
            ("Squirrel", at.autumn, animals.squirrel),
            ("Hare", at.heath, animals.hare),
            ("Otter", at.tarn, animals.otter),
            ("Badger", at.night, animals.badger),
            ("Fox", at.dusk, animals.fox),
            ("Stag", at.summit, animals.stag),
        ),
    ),
    (
        "Toadstools",
        (
            ("Field Cap", at.meadow, nature.button_cap),
            ("Puffball", at.heath, nature.puffball),
            ("Chanterelle", at.wood, nature.chanterelle),
            ("Inkcap", at.spring, nature.inkcap),
            ("Parasol", at.meadow, nature.parasol),
            ("Morel", at.spring, nature.morel),
            ("Penny Bun", at.autumn, nature.cep),
            ("Waxcap", at.morning, nature.waxcap),
            ("Blewit", at.dusk, nature.blewit),
            ("Fly Agaric", at.wood, nature.fly_agaric),
        ),
    ),
    (
        "Tarn Fish",
        (
            ("Minnow", at.underwater, animals.minnow),
            ("Stickleback", at.underwater, animals.stickleback),
            ("Bullhead", at.underwater, animals.bullhead),
            ("Roach", at.underwater, animals.roach),
            ("Perch", at.underwater, animals.perch),
            ("Eel", lambda: at.underwater(True), animals.eel),
            ("Grayling", at.underwater, animals.grayling),
            ("Char", lambda: at.underwater(True), animals.char),
            ("Pike", lambda: at.underwater(True), animals.pike),
            ("Brown Trout", at.underwater, animals.trout),
        ),
    ),
    (
        "Woodland",
        (
            ("Acorns", at.autumn, nature.acorn),
            ("Fern", at.wood, nature.fern),
            ("Ivy", at.wood, nature.ivy),
            ("Birch", at.meadow, nature.birch),
            ("Pine Cone", at.snow, nature.pine_cone),
            ("Hazelnuts", at.spring, nature.hazelnuts),
            ("Oak Leaves", at.autumn, nature.oak_leaf),
            ("Rowan", at.morning, nature.rowan),
            ("Holly", at.snow, nature.holly),
            ("The Old Oak", at.summit, nature.old_oak),
        ),
    ),
    (
        "Moths",
        (
            ("Brimstone", at.dusk, nature.brimstone),
            ("Ghost Moth", at.wood, nature.ghost),
            ("Peppered Moth", at.dusk, nature.peppered),
            ("Burnet", at.meadow, nature.burnet),
            ("Cinnabar", at.heath, nature.cinnabar),
            ("Emerald", at.night, nature.emerald),
            ("Swallowtail", at.night, nature.swallowtail),
            ("Garden Tiger", at.spring, nature.tiger),
            ("Hawk Moth", at.dusk, nature.hawk),
            ("Emperor", at.heath, nature.emperor),
        ),
    ),
    (
        "Village Folk",
        tuple(
            (name, *folk.person(trade))
            for name, trade in (
                ("The Miller", "miller"),
                ("The Baker", "baker"),
                ("The Boatman", "boatman"),
                ("The Weaver", "weaver"),
                ("The Shepherd", "shepherd"),
                ("The Beekeeper", "beekeeper"),
                ("The Teacher", "teacher"),
                ("The Blacksmith", "blacksmith"),
                ("The Postwoman", "postwoman"),
                ("The Landlady", "landlady"),
            )
        ),
    ),
    (
        "Inn Kitchen",
        (
            ("Egg Cup", at.kitchen, village.egg_cup),
            ("Butter", lambda: at.kitchen("#BFD0C4"), village.butter),
            ("Brown Loaf", at.kitchen, village.loaf),
            ("Honey", lambda: at.kitchen("#B9CBB0"), village.honey),
            ("Cheese", lambda: at.kitchen("#C9B7CE"), village.cheese),
            ("Kettle", lambda: at.kitchen("#A9C4CC"), village.kettle),
            ("Stew", lambda: at.kitchen("#D9B48C"), village.stew),
            ("Berry Pie", at.kitchen, village.pie),
            ("Teapot", lambda: at.kitchen("#E3B7A4"), lambda: place(cut("icon-kitchen"), 0, 20, 1.08)),
            ("Plum Pudding", lambda: at.kitchen("#9DB8A4"), village.plum_pudding),
        ),
    ),
    (
        "Old Trades",
        (
            ("Horseshoe", at.workshop, village.horseshoe),
            ("Saw", lambda: at.workshop("#A99A78"), village.saw),
            ("Barrel", at.workshop, village.barrel),
            ("Jug", lambda: at.workshop("#8FA08C"), village.jug),
            ("Bellows", at.workshop, village.bellows),
            ("Cartwheel", lambda: at.workshop("#9C8AA0"), village.cartwheel),
            ("Lantern", at.night, village.lantern),
            ("Bee Skep", at.meadow, village.bee_skep),
            ("Spinning Wheel", lambda: at.workshop("#7F9CA4"), village.spinning_wheel),
            ("Inn Clock", lambda: at.workshop("#B0705A"), village.clock),
        ),
    ),
    (
        "Landmarks",
        (
            ("Packhorse Bridge", at.meadow, places.bridge),
            ("Sheepfold", at.summit, places.sheepfold),
            ("Boathouse", at.tarn, places.boathouse),
            ("Windmill", at.morning, places.windmill),
            ("Water Mill", at.spring, places.water_mill),
            ("Old Mine", at.heath, places.old_mine),
            ("Village Chapel", at.morning, places.chapel),
            ("Tower Ruin", at.autumn, places.castle_ruin),
            ("Standing Stones", at.dusk, places.stone_circle),
            ("The Inn", at.night, places.the_inn),
        ),
    ),
    (
        "Weather",
        (
            ("Sunshine", at.morning, places.sunshine),
            ("Rain", at.tarn, places.rain),
            ("Breeze", at.autumn, places.breeze),
            ("Fog", at.heath, places.fog),
            ("Snow", at.snow, places.snowman),
            ("Frost", at.night, places.frost),
            ("Rainbow", at.meadow, places.rainbow),
            ("Whirlwind", at.storm, places.whirlwind),
            ("Sun Dogs", at.summit, places.sundog),
            ("Thunder", at.storm, places.thunder),
        ),
    ),
    (
        "Fell Walking",
        (
            ("Oatcakes", at.kitchen, village.oat_cake),
            ("Flask", at.autumn, village.flask),
            ("Woolly Hat", at.snow, village.woollen_hat),
            ("Stick", at.heath, village.walking_stick),
            ("Map", at.summit, village.walking_map),
            ("Rucksack", at.meadow, village.rucksack),
            ("Field Glasses", at.tarn, village.binoculars),
            ("Compass", at.morning, village.compass),
            ("Tent", at.dusk, village.tent),
            ("Summit Flag", at.summit, village.summit_flag),
        ),
    ),
    (
        "Dance Night",
        (
            ("Tambourine", at.hall, village.tambourine),
            ("Flute", lambda: at.hall("#3F5F6E"), village.flute),
            ("Song Book", lambda: at.hall("#4B6A4E"), village.songbook),
            ("Drum", lambda: at.hall("#5C5A86"), village.drum),
            ("Dancing Shoes", lambda: at.hall("#6A4B6E"), village.dancing_shoes),
            ("Accordion", lambda: at.hall("#3F6E66"), village.accordion),
            ("Paper Lamps", at.hall, village.lamps),
            ("Pipes", lambda: at.hall("#4B6A4E"), village.pipes),
            ("Harp", lambda: at.hall("#5C5A86"), village.harp),
            ("Fiddle", at.hall, lambda: place(cut("icon-music"), 0, 4, 1.3)),
        ),
    ),
    (
        "Night Sky",
        (
            ("Crescent Moon", at.heaven, places.crescent),
            ("Evening Star", lambda: at.heaven("#232A5C", "#B0708E", 2), places.evening_star),
            ("Full Moon", lambda: at.heaven(seed=3), places.full_moon),
            ("The Plough", lambda: at.heaven(seed=4), places.plough),
            ("Shooting Star", lambda: at.heaven("#1B1B46", "#5A4E8E", 5), places.shooting_star),
            ("The Swan", lambda: at.heaven(seed=6), places.swan),
            ("Ringed Planet", lambda: at.heaven("#131433", "#3A2F5E", 7, False), places.ringed_planet),
            ("Comet", lambda: at.heaven(seed=8), places.comet),
            ("Eclipse", lambda: at.heaven("#1A1430", "#6E4A66", 9), places.eclipse),
            ("Northern Lights", lambda: at.heaven("#0B1A2E", "#1F4A52", 10), places.northern_lights),
        ),
    ),
)


def draw(folder, scale=1):
    """Writes card_SET_CARD.svg, both counted from 0, for each card."""
    folder.mkdir(parents=True, exist_ok=True)
    for number, (_, cards) in enumerate(SETS):
        for card, (_, backdrop, subject) in enumerate(cards):
            art = document((192, 232), backdrop() + subject(), corner=(-96, -116), drawing="album-set", scale=scale)
            (folder / f"card_{number}_{card}.svg").write_text(art)


if __name__ == "__main__":
    draw(Path(sys.argv[1]))
