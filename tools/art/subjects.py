"""Finds what the scripts in this folder offer, so that no list has to name them.

A script with draw() writes sprites (make.py). One with content_files() returns {path: text} for the local
server's downloads (tools/content/make.py).
"""
import importlib
import re
from pathlib import Path


def functions(name):
    """The functions of this name, in the alphabetical order of their scripts."""
    for script in sorted(Path(__file__).parent.glob("*.py")):
        if re.search(rf"^def {name}\(", script.read_text(), re.MULTILINE):
            yield getattr(importlib.import_module(script.stem), name)
