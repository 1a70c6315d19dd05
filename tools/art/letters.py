#!/usr/bin/env python3
"""Turns the words that art needs into outlines, in sources/letters.svg.

Run it only when the words change. It reads the fonts with fontTools (Debian: python3-fonttools).
"""
from pathlib import Path

from fontTools.misc.transform import Transform
from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

CALADEA = "/usr/share/fonts/truetype/crosextra/Caladea-Bold.ttf"
WORDS = {
    "word-marrowfell": (CALADEA, "Marrowfell"),
    "word-village-fair": (CALADEA, "Village Fair"),
    "word-spring-drove": (CALADEA, "The Spring Drove"),
    "word-summer-drove": (CALADEA, "The Summer Drove"),
    "word-autumn-drove": (CALADEA, "The Autumn Drove"),
    "word-winter-drove": (CALADEA, "The Winter Drove"),
}


def outline(file, word):
    """The word at size 100, centred on x = 0, with its base line at y = 0."""
    font = TTFont(file)
    glyphs, names, widths = font.getGlyphSet(), font.getBestCmap(), font["hmtx"]
    scale = 100 / font["head"].unitsPerEm
    x = -sum(widths[names[ord(letter)]][0] for letter in word) * scale / 2
    pen = SVGPathPen(glyphs, ntos=lambda value: f"{value:.1f}".rstrip("0").rstrip("."))
    for letter in word:
        name = names[ord(letter)]
        glyphs[name].draw(TransformPen(pen, Transform(scale, 0, 0, -scale, x, 0)))
        x += widths[name][0] * scale
    return pen.getCommands()


paths = "".join(f' <path id="{name}" d="{outline(*word)}"/>\n' for name, word in WORDS.items())
(Path(__file__).parent / "sources" / "letters.svg").write_text(
    f'<svg xmlns="http://www.w3.org/2000/svg" width="600" height="140" viewBox="-300 -100 600 140">\n{paths}</svg>\n'
)
