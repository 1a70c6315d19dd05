#!/usr/bin/env python3
"""Fails if a file includes a header from a layer that it must not know."""
import pathlib
import re
import sys

GAME = ["engine", "foundation", "features/framework", "common", "cardGames", "features", "rummy", "qa", "kits",
        "app"]


def layer_of(path):
    """Returns the layer of a path below src/. Each feature module is a layer of its own."""
    first, _, rest = path.partition("/")
    return f"features/{rest.partition('/')[0]}" if first == "features" else first


def rank(layer):
    return GAME.index(layer if layer in GAME else "features")


def may_include(layer, other):
    if layer == other:
        return True
    if layer == "server":
        return other == "engine"
    if other == "server":
        return layer == "app"  # scripts run against a server in the same process
    if layer not in GAME:
        return other in ("engine", "foundation", "features/framework")
    return rank(other) < rank(layer)


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    faults = []
    for folder in ("src", "server"):
        for file in sorted((root / folder).rglob("*")):
            if file.suffix not in (".h", ".cpp"):
                continue
            layer = "server" if folder == "server" else layer_of(file.relative_to(root / "src").as_posix())
            for header in re.findall(r'^#include "(.+/.+)"', file.read_text(), re.MULTILINE):
                if not may_include(layer, layer_of(header)):
                    faults.append(f"{file.relative_to(root)}: the layer {layer} must not include {header}")
    return "\n".join(faults) or None


if __name__ == "__main__":
    sys.exit(main())
