#!/usr/bin/env python3
"""Regenerates all art into assets/art and lists it in assets/style.xml.

Run it after changing a drawing in sources/ or a script here, look at what changed, and commit the
result: the build does not run this.
"""
import shutil

import avatars
import cards
import decks
import flags
import hud
import indoors
import goods
import lobby
import panels
import people
import rewards
import rummy51
import scenery
import signs
import store
import svg
import tutorial
import views

shutil.rmtree(svg.ART, ignore_errors=True)
for draw in (
    cards.faces,
    cards.around,
    cards.large_faces,
    scenery.table,
    panels.panels,
    scenery.rooms,
    panels.buttons,
    panels.controls,
    signs.icons,
    goods.goods,
    signs.signs,
    hud.emotions,
    hud.table_marks,
    rummy51.draw,
    people.people,
    avatars.sprites,
    avatars.editor_sprites,
    avatars.fallback_views,
    flags.flags,
    decks.sprites,
    rewards.sprites,
    store.sprites,
    signs.rings,
    signs.lights,
    scenery.evening,
    scenery.things,
    lobby.draw,
    signs.marks,
    views.views,
    indoors.views,
    tutorial.sprites,
):
    draw()
svg.list_sprites()
