#!/usr/bin/env python3
"""Builds the files that the local server offers for download, and the bundles shipped with the game.

    make.py CONTENT_FOLDER MADE_ASSETS_FOLDER

The sources are the files in server/content, those that content_files() of the scripts in tools/art returns, and
the sounds that tools/sounds has made for downloads.

- NAME.svg becomes NAME.png, and NAME.jpg.svg becomes NAME.jpg, as many pixels large as the SVG's
  width and height say. The game accepts no downloaded SVG.
- A folder NAME.bundle becomes one zip archive, with its entries in the order of their names.
- Everything else is copied.

Images are cached by the hash of their source, so only changed ones are rasterised again.
"""
import ctypes
import hashlib
import io
import re
import sys
import zipfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
sys.dont_write_bytecode = True
sys.path.insert(0, str(ROOT / "tools" / "art"))

import avatars
import subjects

JPEG_QUALITY = 90

sdl = ctypes.CDLL("libSDL2-2.0.so.0")
images = ctypes.CDLL("libSDL2_image-2.0.so.0")
sdl.SDL_RWFromConstMem.restype = images.IMG_LoadSVG_RW.restype = ctypes.c_void_p


def image_path(path):
    name = path.removesuffix(".svg")
    return name if name.endswith(".jpg") else name + ".png"


def rasterise(path, svg, target):
    if re.search(rb"<(text|use)\b", svg):
        sys.exit(f"{path}: the renderer draws neither <text> nor <use>")
    surface = ctypes.c_void_p(images.IMG_LoadSVG_RW(ctypes.c_void_p(sdl.SDL_RWFromConstMem(svg, len(svg)))))
    if not surface:
        sys.exit(f"{path}: this is not a readable SVG file")
    part = target.with_suffix(".part")
    if target.suffix == ".jpg":
        failed = images.IMG_SaveJPG(surface, bytes(part), JPEG_QUALITY)
    else:
        failed = images.IMG_SavePNG(surface, bytes(part))
    sdl.SDL_FreeSurface(surface)
    # The library doesn't report that the disk is full.
    if failed or not part.read_bytes().endswith((b"IEND\xaeB`\x82", b"\xff\xd9")):
        sys.exit(f"{path}: cannot write {part}")
    part.replace(target)


def with_images(files, cache):
    """Replaces each SVG file by its image."""
    cache.mkdir(parents=True, exist_ok=True)
    cached = {
        path: cache / (hashlib.sha1(data).hexdigest() + Path(image_path(path)).suffix)
        for path, data in files.items()
        if path.endswith(".svg")
    }
    missing = {target: path for path, target in cached.items() if not target.exists()}
    with ThreadPoolExecutor() as pool:
        list(pool.map(lambda target: rasterise(missing[target], files[missing[target]], target), missing))
    for stale in set(cache.iterdir()) - set(cached.values()):
        stale.unlink()
    others = {path: data for path, data in files.items() if path not in cached}
    return others | {image_path(path): target.read_bytes() for path, target in cached.items()}


def with_bundles(files):
    """Replaces the files of each bundle folder by one archive. Equal entries give equal bytes."""
    result, bundles = {}, {}
    for path, data in sorted(files.items()):
        folder, separator, name = path.partition(".bundle/")
        if separator:
            bundles.setdefault(folder + ".bundle", []).append((name, data))
        else:
            result[path] = data
    for path, entries in bundles.items():
        packed = io.BytesIO()
        with zipfile.ZipFile(packed, "w") as archive:
            for name, data in entries:
                archive.writestr(zipfile.ZipInfo(name), data)
        result[path] = packed.getvalue()
    return result


def read_folder(folder):
    return {file.relative_to(folder).as_posix(): file.read_bytes() for file in folder.rglob("*") if file.is_file()}


def encoded(texts):
    return {path: text.encode() for path, text in texts.items()}


def write_folder(folder, files):
    """Makes the folder hold exactly these files, and leaves unchanged ones alone."""
    present = read_folder(folder)
    for path in present.keys() - files.keys():
        (folder / path).unlink()
    for path, data in files.items():
        if present.get(path) != data:
            (folder / path).parent.mkdir(parents=True, exist_ok=True)
            (folder / path).write_bytes(data)


def main(content, made_assets):
    sources = read_folder(ROOT / "server" / "content")
    for content_files in subjects.functions("content_files"):
        sources |= encoded(content_files())
    sources |= read_folder(content.with_name(content.name + "-sounds"))
    write_folder(content, with_bundles(with_images(sources, content.with_name(content.name + "-cache"))))
    write_folder(made_assets / "AvatarBundles", with_bundles(encoded(avatars.shipped_files())))


if __name__ == "__main__":
    main(*map(Path, sys.argv[1:]))
