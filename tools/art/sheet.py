#!/usr/bin/env python3
"""Draws every sprite with its name into build/art.jpg, through the library that the game draws it with.

sheet.py WORD OUT.png draws only the sprites whose names contain the word, at a larger size.
"""
import ctypes
import sys
import xml.etree.ElementTree as xml
from pathlib import Path

ASSETS = Path(__file__).resolve().parent.parent.parent / "assets"
FONT = b"/usr/share/fonts/truetype/lato/Lato-Bold.ttf"
POINTER = ctypes.c_void_p


def library(name, *makers):
    loaded = ctypes.CDLL(name)
    for maker in makers:
        getattr(loaded, maker).restype = POINTER
    return loaded


sdl = library("libSDL2-2.0.so.0", "SDL_RWFromFile", "SDL_CreateRGBSurfaceWithFormat")
images = library("libSDL2_image-2.0.so.0", "IMG_LoadSizedSVG_RW")
texts = library("libSDL2_ttf-2.0.so.0", "TTF_OpenFont", "TTF_RenderUTF8_Blended")


class Rect(ctypes.Structure):
    _fields_ = [(name, ctypes.c_int) for name in ("x", "y", "w", "h")]


class Colour(ctypes.Structure):
    _fields_ = [(name, ctypes.c_uint8) for name in "rgba"]


def sheet(sprites, columns, width, height, out):
    rows = -(-len(sprites) // columns)
    page = POINTER(sdl.SDL_CreateRGBSurfaceWithFormat(0, columns * width, rows * height, 32, 0x16362004))
    sdl.SDL_FillRect(page, None, ctypes.c_uint32(0xFF33493C))
    texts.TTF_Init()
    font = POINTER(texts.TTF_OpenFont(FONT, 11))
    for n, sprite in enumerate(sprites):
        left, top = n % columns * width, n // columns * height
        art = ASSETS / "art" / sprite.get("art", sprite.get("name") + ".svg")
        picture = POINTER(
            images.IMG_LoadSizedSVG_RW(
                POINTER(sdl.SDL_RWFromFile(str(art).encode(), b"rb")), width - 10, height - 24
            )
        )
        sdl.SDL_UpperBlit(picture, None, page, ctypes.byref(Rect(left + 5, top + 4)))
        name = POINTER(
            texts.TTF_RenderUTF8_Blended(font, sprite.get("name").encode(), Colour(255, 249, 236, 255))
        )
        sdl.SDL_UpperBlit(name, None, page, ctypes.byref(Rect(left + 5, top + height - 18)))
        sdl.SDL_FreeSurface(picture)
        sdl.SDL_FreeSurface(name)
    if out.endswith(".png"):
        images.IMG_SavePNG(page, out.encode())
    else:
        images.IMG_SaveJPG(page, out.encode(), 70)


all_sprites = [sprite for file in sorted(ASSETS.glob("art/*/sprites.xml")) for sprite in xml.parse(file).getroot()]
if len(sys.argv) == 3:
    sheet([sprite for sprite in all_sprites if sys.argv[1] in sprite.get("name")], 6, 260, 300, sys.argv[2])
else:
    out = ASSETS.parent / "build" / "art.jpg"
    out.parent.mkdir(exist_ok=True)
    sheet(all_sprites, 14, 124, 112, str(out))
