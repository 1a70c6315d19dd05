"""The old slate mine: a hammer on rock, tubs on their rails, and what lives in the boxes."""
from instruments import *

BUNDLE = "Picker/slate-mine.bundle"


def rubble(seconds, count):
    """Stones that come to rest."""
    falls = ((seconds * (n / count) ** 1.5, chance.uniform(0.3, 0.8) * (1 - n / count), wood(chance.uniform(160, 420), 0.6)) for n in range(count))
    return lay(*falls)


def blow():
    """The hammer hits, the rock cracks, and a moment later it bursts."""
    return room(
        lay(
            (0, 1, wood(95)),
            (0, 0.8, tone(1900, 0.12, 0.15)),
            (0, 0.6, noise(600, 7000, 0.05, 0.06)),
            (0.05, 0.5, noise(1500, 6000, 0.07, 0.08)),
            (0.14, 1, noise(120, 2600, 0.3, 0.34)),
            (0.14, 0.9, wood(70)),
            (0.2, 0.7, rubble(0.5, 13)),
        ),
        0.2,
    )


def train():
    """Iron wheels roll in over the joints, and stop."""
    joints = ((0.9 * (n / 11) ** 1.6, 0.9 - 0.05 * n, lay((0, 1, wood(130)), (0, 0.35, tone(1250, 0.08, 0.1)))) for n in range(11))
    return lay((0, 0.5, noise(150, 900, 1.6, 1, attack=0.2)), *joints, (0.96, 0.7, lay((0, 1, tone(920, 0.2, 0.25)), (0, 0.7, wood(110)))))


def glass():
    return lay((0, 1, noise(2500, 11000, 0.12, 0.15)), (0, 0.7, wood(180)), (0.02, 0.8, glitter(0.5, 22, 3)), (0.1, 0.4, noise(4000, 11000, 0.4, 0.4)))


def hiss():
    """It rattles, draws itself up and strikes."""
    return lay(
        (0, 0.5, rattle(900, 0.45, 0.035)),
        (0.1, 0.9, noise(3500, 11000, 1.4, 0.85, attack=0.3)),
        (0.95, 1, noise(900, 7000, 0.2, 0.25)),
        (0.95, 0.6, slide(520, 150, 0.25)),
    )


def bat():
    """A few beats of leathery wings and a squeak."""
    beats = ((0.16 * n, 0.9 - 0.09 * n, swish(180, 1300, 0.12)) for n in range(8))
    return lay(*beats, (0.12, 0.25, slide(2600, 3400, 0.07)), (0.24, 0.2, slide(2900, 3500, 0.06)))


def gate(first, second):
    return lay((0, 0.6, noise(90, 800, 1.2, 0.42, attack=0.1)), (first, 1, wood(62)), (first + 0.03, 0.5, tone(420, 0.3, 0.35)), (second, 0.5, wood(80)))


SOUNDS = {
    "break vase": (0.5, blow),
    "minijackpot entrance": (0.34, train),
    "minijackpot gem fly": (0.34, lambda: lay((0, 0.8, swish(900, 7000, 0.4)), (0.05, 0.5, glitter(0.3, 6, 2)))),
    "minijackpot gem hit": (0.44, lambda: lay((0, 0.9, coin(1.3)), (0.01, 0.6, wood(300, 0.6)), (0.04, 0.7, run(0.06, E5, A5)))),
    "minijackpot completion goods presentation": (0.54, lambda: lay((0, 1, run(0.08, C5, E5, G5, C6, E6)), (0.35, 0.8, coins()))),
    "minijackpot completion fall": (0.4, lambda: lay((0, 0.6, slide(520, 130, 0.45)), (0.45, 0.9, wood(70)), (0.5, 0.6, rubble(0.4, 9)))),
    "tier prize collection screen": (0.56, lambda: lay((0, 1, run(0.11, G4, C5, E5, G5, C6)), (0.55, 0.9, chord(C5, E5, G5, C6)), (0.55, 0.5, glitter(1, 16)))),
    "plan prize glass break": (0.5, glass),
    "plan prize confetti": (0.46, lambda: lay((0, 0.9, noise(300, 5000, 0.15, 0.18)), (0.05, 0.7, glitter(1.4, 24)))),
    "plan prize win": (
        0.6,
        lambda: lay((0, 1, run(0.12, C5, E5, G5, C6, G5, C6, E6)), (0.9, 0.9, chord(C5, E5, G5, C6)), (0.9, 0.8, coins()), (1, 0.5, glitter(1.4, 22))),
    ),
    "snake found vase": (0.46, hiss),
    "snake collection screen": (0.42, lambda: lay((0, 0.9, run(0.16, E4, D4, A3)), (0.4, 0.4, rattle(900, 0.3, 0.04)))),
    "nothing found vase": (0.3, bat),
    "out of hammers": (0.4, lambda: lay((0, 0.9, run(0.15, G4, E4)), (0.3, 0.8, wood(120)), (0.42, 0.5, wood(140)))),
    "intermission enter": (0.44, lambda: gate(0.4, 0.5)),
    "intermission exit": (0.38, lambda: lay((0, 0.6, tone(420, 0.2, 0.25)), (0, 0.7, wood(90)), (0.05, 0.8, noise(90, 900, 1.4, 0.55, attack=0.15)))),
}
