"""What one hears in places that have no tune: at the inn's fire, on the moor and in the mine."""
from instruments import *


def hearth():
    """Flames, sparks, and now and then a log that settles."""
    flames = ((n * 1.3, chance.uniform(0.5, 0.9), swish(70, chance.uniform(260, 420), 2.4)) for n in range(17))
    sparks = (
        (chance.uniform(0, 22), chance.uniform(0.05, 0.4) ** 2, noise(900, chance.uniform(3000, 7000), 0.015, 0.03))
        for _ in range(110)
    )
    logs = ((at, 0.12, wood(130, 0.5)) for at in (6.2, 6.5, 17.4))
    return endless(22, lay(*flames, *sparks, *logs))


def moor():
    """Wind in the grass, a lark, and the bells of a few sheep."""
    wind = ((n * 1.5, chance.uniform(0.4, 0.8), swish(150, chance.uniform(500, 900), 2.8)) for n in range(16))
    lark = (
        (at + n * 0.13, 0.1, slide(chance.uniform(2300, 2900), chance.uniform(2700, 3400), 0.09))
        for at in (3.1, 10.4, 11.9, 19.6)
        for n in range(7)
    )
    bells = ((chance.uniform(0, 24), chance.uniform(0.04, 0.1), tone(chance.choice((A5, C6, D6)), 0.7, 0.7)) for _ in range(11))
    return endless(24, lay(*wind, *lark, *bells))


def mine():
    """Water falls in the dark, air moves through the galleries, and somebody works far away."""
    drops = (
        (n * 1.1 + chance.uniform(0, 0.8), chance.uniform(0.3, 0.7), room(slide(pitch, pitch * 1.5, 0.05), 0.5))
        for n, pitch in enumerate(chance.choice((620, 740, 900, 1100)) for _ in range(18))
    )
    air = ((n * 2, chance.uniform(0.5, 0.9), swish(60, chance.uniform(220, 340), 3.4)) for n in range(11))
    picks = ((at + n * 0.7, 0.12, room(tick(700), 0.5)) for at in (4.3, 14.8) for n in range(4))
    return endless(22, lay(*drops, *air, *picks))


SOUNDS = {"ambience-hearth": (0.12, hearth), "ambience-moor": (0.12, moor), "ambience-mine": (0.19, mine)}
