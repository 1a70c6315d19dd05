#!/usr/bin/env python3
"""Regenerates all art: draw() of each script in this folder writes its sprites into assets/art.

Run it after changing a drawing in sources/ or a script here, look at what changed, and commit the
result: the build does not run this.
"""
import shutil

import subjects
import svg

shutil.rmtree(svg.ART, ignore_errors=True)
for draw in subjects.functions("draw"):
    draw()
svg.list_sprites()
