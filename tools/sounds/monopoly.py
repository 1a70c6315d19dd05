"""The walk around the village: dice on wood, steps on stone, and the bosses of the green."""
from instruments import *

BUNDLE = "Board/village.bundle"


def evening():
    """Crickets, a little wind, and now and then a bell."""
    crickets = (
        (n * 0.8 + chance.uniform(0, 0.3), chance.uniform(0.1, 0.3), rattle(chance.choice((1800, 1900, 2050)), 0.16, 0.04))
        for n in range(30)
        if chance.random() < 0.75
    )
    wind = ((n * 1.6, chance.uniform(0.25, 0.55), swish(chance.uniform(130, 200), chance.uniform(420, 640), 2.6)) for n in range(15))
    bells = ((5.1, 0.2, tone(C6, 1.4, 1.4)), (14.6, 0.16, tone(G5, 1.8, 1.8)), (15.9, 0.12, tone(C6, 1.8, 1.8)))
    return endless(24, lay(*crickets, *wind, *bells))


def dice():
    return room(lay(*((at, strength, tick(pitch, strength)) for at, strength, pitch in DICE)))


def honk(pitch):
    return voice(pitch, (0, 1, 1.3, 0.12), (0.14, 1.3, 0.8, 0.22))


DICE = ((0, 0.5, 420), (0.28, 1, 300), (0.45, 0.6, 380), (0.6, 0.9, 320), (0.68, 0.5, 400), (0.76, 0.7, 340))

SOUNDS = {
    "monopoly_ambient": (0.36, evening),
    "monopoly_tile_skip": (0.26, lambda: wood(170, 0.6)),
    "monopoly_roll_button": (0.36, lambda: lay((0, 0.7, wood(220)), (0.04, 0.5, tick(420)))),
    "monopoly_roll_dice": (0.44, dice),
    "monopoly_tile_banana": (0.42, lambda: lay((0, 0.9, noise(150, 1400, 0.5, 0.45)), (0.05, 0.6, slide(700, 240, 0.4)))),
    "monopoly_teleport_in": (0.4, lambda: lay((0, 0.7, slide(300, 1100, 0.45)), (0.1, 0.6, glitter(0.4, 7)))),
    "monopoly_teleport_out": (0.4, lambda: lay((0, 0.7, slide(1100, 300, 0.4)), (0.2, 0.6, glitter(0.3, 5)))),
    "monopoly_receive_goods": (0.46, lambda: lay((0, 0.8, run(0.06, C5, E5, G5)), (0.12, 0.5, coin(1.1)))),
    "monopoly_prison_falling": (0.46, lambda: lay((0, 0.8, wood(90)), (0.12, 0.8, rattle(140, 0.3, 0.07)), (0.4, 0.8, honk(180)))),
    "monopoly_prison_break": (0.5, lambda: lay((0, 0.8, rattle(200, 0.25, 0.05)), (0.25, 0.9, run(0.08, G4, C5, E5, G5)))),
    "monopoly_go_fly": (0.34, lambda: lay((0, 0.7, swish(600, 5000, 0.6)), (0.4, 0.6, glitter(0.3, 5)))),
    "monopoly_double_start": (0.54, lambda: lay((0, 0.9, run(0.07, C5, E5, G5, C6)), (0.3, 0.5, glitter(0.7, 12)))),
    "monopoly_double_tile": (0.2, lambda: tone(C6, 0.2, 0.2)),
    "monopoly_tier_confetti": (0.56, lambda: lay((0, 1, run(0.1, C5, E5, G5, C6)), (0.4, 0.9, chord(C5, E5, G5)), (0.4, 0.5, glitter(0.9, 14)))),
    "monopoly_plan_confetti": (
        0.6,
        lambda: lay(
            (0, 1, run(0.12, G4, C5, E5, G5, C6)), (0.6, 0.9, chord(C5, E5, G5, C6)), (0.6, 0.6, glitter(1.6, 26)), (1.1, 0.8, coins())
        ),
    ),
    "monopoly_button_collect": (0.44, lambda: lay((0, 0.8, wood(240)), (0.06, 0.7, coins()))),
    "monopoly_boss_attack": (0.54, lambda: lay((0, 1, wood(85)), (0.02, 0.8, noise(200, 3000, 0.25, 0.25)), (0.1, 0.7, honk(240)))),
    "monopoly_boss_health_bar": (0.3, lambda: slide(520, 260, 0.5)),
    "monopoly_boss_death": (0.56, lambda: lay((0, 0.9, honk(260)), (0.5, 0.8, slide(420, 110, 0.5)), (0.95, 1, wood(60)))),
    "monopoly_boss_appear": (0.5, lambda: lay((0, 1, wood(70)), (0.14, 0.9, honk(200)))),
    "monopoly_boss_idle_1": (0.16, lambda: lay((0, 0.8, wood(75)), (0.1, 0.6, honk(150)))),
    "monopoly_boss_idle_2": (0.16, lambda: lay((0, 0.8, wood(75)), (0.1, 0.6, slide(170, 120, 0.5)))),
    "monopoly_boss_idle_3": (0.16, lambda: lay((0, 0.8, wood(75)), (0.1, 0.6, mutter(110)))),
    "monopoly_gumbal_appear": (0.4, lambda: lay((0, 0.6, swish(400, 3000, 0.3)), (0.2, 0.7, run(0.06, E5, G5)))),
    "monopoly_gumball_not_full": (0.36, lambda: lay((0, 0.7, tick(200)), (0.12, 0.7, tick(170)))),
    "monopoly_gumball_turn_handle": (0.4, lambda: lay((0, 0.8, rattle(320, 0.5, 0.06)), (0.55, 0.8, wood(140)))),
    "monopoly_gumball_capsule_open": (0.5, lambda: lay((0, 0.9, flick()), (0.05, 0.9, run(0.07, C5, G5, C6)), (0.2, 0.5, glitter(0.6, 9)))),
    "featurewheel_enter": (0.4, lambda: lay((0, 0.7, swish(300, 2600, 0.4)), (0.3, 0.7, wood(160)))),
    "featurewheel_start_spin": (
        0.4,
        lambda: lay(*((4 * (n / 60) ** 1.7 if n > 20 else n * 0.03, 0.7, tick(380, 0.6)) for n in range(60))),
    ),
    "featurewheel_prize_collect": (0.52, lambda: lay((0, 0.9, run(0.08, C5, E5, G5, C6)), (0.2, 0.7, coins()))),
}
