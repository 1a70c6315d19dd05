"""Bingo night: a bell, wooden tiles and a small brass cannon."""
from instruments import *

BUNDLE = "Bingo/village-hall.bundle"


def supper():
    """A full hall: people talk at long tables, put down their cups, and the balls turn in their drum."""
    talk = (
        (n * 0.55 + chance.uniform(0, 0.4), chance.uniform(0.05, 0.16), room(mutter(chance.choice((95, 110, 130, 170, 190))), 0.5))
        for n in range(40)
    )
    hum = ((n * 1.7, 0.35, swish(120, chance.uniform(380, 520), 3)) for n in range(13))
    cups = ((chance.uniform(0, 22), chance.uniform(0.04, 0.12), lay((0, 1, wood(260, 0.5)), (0, 0.3, tone(2600, 0.12, 0.14)))) for _ in range(14))
    balls = ((at, 0.14, rattle(520, 1.1, 0.09)) for at in (4.2, 12.9, 19.3))
    return endless(22, lay(*talk, *hum, *cups, *balls))


def bang(strength=1.0):
    return lay(
        (0, strength, tone(62, 0.5, 0.5, 0.001)),
        (0, 0.9 * strength, noise(60, 900, 0.3, 0.35)),
        (0, 0.4 * strength, noise(900, 5000, 0.08, 0.1)),
    )


def stamp():
    return lay((0, 0.9, wood(190, 0.8)), (0.01, 0.5, noise(300, 1500, 0.07, 0.09)))


def crackle(seconds, count):
    parts = [(chance.uniform(0, seconds), chance.uniform(0.3, 0.9), noise(2500, 9000, 0.03, 0.04)) for _ in range(count)]
    return lay((0, 0.6, tick(900)), *parts)


def motor(seconds):
    """A hum that speeds up."""
    return lay((0, 0.5, slide(90, 210, seconds)), (0, 0.5, noise(300, 2600, seconds * 2, seconds, attack=seconds / 3)))


SOUNDS = {
    "bingo_ambient": (0.09, supper),
    "bingo_receive_tile": (0.36, lambda: lay((0, 0.8, wood(260)), (0, 0.4, bar(G5, 0.5, 0.3)))),
    "bingo_button_press": (0.3, lambda: tick(420)),
    "bingo_item_insufficient_popup": (0.36, lambda: run(0.1, E5, C5)),
    "bingo_booster_insufficient_popup": (0.36, lambda: run(0.1, D5, A4)),
    "bingo_mark_tile": (0.38, stamp),
    "bingo_bingo": (0.5, lambda: run(0.07, C5, E5, G5, C6)),
    "bingo_break_ice": (0.4, lambda: crackle(0.3, 14)),
    "bingo_melt_ice": (0.34, lambda: lay((0, 0.5, noise(1500, 7000, 0.9, 0.5, attack=0.1)), (0.1, 0.5, glitter(0.4, 6)))),
    "bingo_plus_bingo": (0.46, lambda: lay((0, 0.8, run(0.06, G5, C6)), (0.1, 0.5, glitter(0.4, 7)))),
    "bingo_elevator_progress": (0.4, lambda: lay((0, 0.6, rattle(500, 0.4, 0.05)), (0.4, 0.8, bar(E5)))),
    "bingo_elevator_complete": (0.5, lambda: lay((0, 0.5, rattle(560, 0.35, 0.04)), (0.3, 0.9, run(0.08, E5, G5, C6)))),
    "bingo_swipe_card": (0.32, lambda: swish(400, 4200, 0.35)),
    "bingo_complete_firework": (0.56, lambda: lay((0, 0.7, slide(300, 1500, 0.5)), (0.5, 1, bang()), (0.55, 0.7, glitter(1.2, 20)))),
    "bingo_complete_exploding_tile": (0.34, lambda: lay((0, 0.8, wood(230)), (0, 0.5, noise(900, 5000, 0.09, 0.1)))),
    "bingo_complete_tier_received": (0.5, lambda: lay((0, 0.9, chord(C5, E5, G5, C6)), (0.1, 0.5, glitter(0.8, 12)))),
    "bingo_intermission": (0.36, lambda: lay((0, 0.6, noise(200, 2600, 1, 0.6, attack=0.2)), (0.45, 0.6, wood(120)))),
    "bingo_magnet_mark": (0.38, lambda: lay((0, 0.7, slide(240, 620, 0.2)), (0.2, 0.8, coin(0.6)))),
    "bingo_magnet_land": (0.4, lambda: lay((0, 0.9, coin(0.5)), (0, 0.6, wood(170)))),
    "bingo_fan_move": (0.34, lambda: motor(0.7)),
    "bingo_fan_work": (0.34, lambda: motor(0.5)),
    "bingo_fan_disappear": (0.3, lambda: slide(220, 90, 0.4)),
    "bingo_joker_fly": (0.38, lambda: lay((0, 0.6, swish(500, 5200, 0.6)), (0, 0.5, glitter(0.6, 9)))),
    "bingo_joker_hit": (0.44, lambda: lay((0, 0.8, stamp()), (0.03, 0.7, run(0.05, E5, A5)))),
    "bingo_duplication_fill": (0.36, lambda: slide(330, 700, 0.45)),
    "bingo_booster_receive": (0.46, lambda: lay((0, 0.9, run(0.07, A4, D5, A5)), (0.1, 0.4, glitter(0.4, 6)))),
    "bingo_crate_land_on_tile": (0.42, lambda: lay((0, 1, wood(110)), (0.08, 0.5, wood(140, 0.6)))),
    "bingo_minitier_complete": (0.46, lambda: lay((0, 0.9, run(0.06, D5, G5, B4 * 2)), (0.1, 0.5, glitter(0.5, 8)))),
    "bingo_plan_prize_complete": (0.54, lambda: lay((0, 0.9, run(0.1, C5, E5, G5, C6, E6)), (0.4, 0.5, coins()))),
    "bingo_lightbulb_fly": (0.36, lambda: lay((0, 0.5, swish(600, 4200, 0.5)), (0.05, 0.6, run(0.08, G5, D6)))),
    "bingo_bomb_appearance": (0.42, lambda: lay((0, 0.9, wood(90)), (0.1, 0.4, noise(3000, 9000, 0.8, 0.5)))),
    "bingo_bomb_explode": (0.56, bang),
    "bingo_bomb_timer": (0.28, lambda: tick(640)),
}
