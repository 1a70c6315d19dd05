#!/usr/bin/env python3
"""Fails if a file includes a header from a layer that it must not know."""
import pathlib
import re
import sys

GAME = ["engine", "foundation", "features/framework", "common", "cardGames", "features", "rummy", "qa", "kits",
        "app", "dormant"]

# Folders of the game's layers that hold what every subject shares. Of the subjects they include only those of the
# game itself; all others are features.
SHARED = ["base", "cards", "comm", "content", "models", "popups", "rules", "services", "widgets"]
GAME_ITSELF = ["account", "avatars", "decks", "endGame", "goods", "lobby", "marketing", "match", "platform", "profile",
               "rewards", "social", "startup", "store", "table", "tutorial"]

# The match and its table lie below the lobby, and ask it through MatchLobby and MatchTutorials.
MATCH = ["rummy/match", "rummy/table"]
LOBBY = ["rummy/lobby", "rummy/startup", "rummy/tutorial"]


def layer_of(path):
    """Returns the layer of a path below src/. Each feature module is a layer of its own."""
    first, _, rest = path.partition("/")
    return f"features/{rest.partition('/')[0]}" if first == "features" else first


def rank(layer):
    return GAME.index(layer if layer in GAME else "features")


def may_include(layer, other):
    if layer == other:
        return True
    if "dormant" in (layer, other):
        return layer == "dormant" and other != "server"
    if layer == "server":
        return other == "engine"
    if other == "server":
        return layer == "app"  # scripts run against a server in the same process
    if layer not in GAME:
        return other in ("engine", "foundation", "features/framework")
    return rank(other) < rank(layer)


def subject_of(path):
    """Returns the folder inside the layer."""
    return path.split("/")[1]


def is_of_feature(header):
    return layer_of(header) in ("cardGames", "rummy") and subject_of(header) not in SHARED + GAME_ITSELF


def fault_of(path, header):
    """Says what is wrong if the file at a path below src/ or server/ includes a header. Returns None if nothing is."""
    layer = layer_of(path)
    if not may_include(layer, layer_of(header)):
        return f"the layer {layer} must not include {header}"
    if subject_of(path) in SHARED and is_of_feature(header):
        return f"{subject_of(path)}/ is shared by all subjects and must not include the feature's {header}"
    if subject_of(path) == "match" and subject_of(header) == "table":
        return f"match/ reaches the table through its own interfaces and must not include {header}"
    if is_below(path, MATCH) and is_below(header, LOBBY):
        return f"the match and its table lie below the lobby and must not include {header}"
    return None


def is_below(path, folders):
    return any(path.startswith(folder + "/") for folder in folders)


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    faults = []
    for folder in ("src", "server"):
        for file in sorted((root / folder).rglob("*")):
            if file.suffix not in (".h", ".cpp"):
                continue
            path = file.relative_to(root).as_posix()
            for header in re.findall(r'^#include "(.+/.+)"', file.read_text(), re.MULTILINE):
                if fault := fault_of(path.removeprefix("src/"), header):
                    faults.append(f"{path}: {fault}")
    return "\n".join(faults) or None


if __name__ == "__main__":
    sys.exit(main())
