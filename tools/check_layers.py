#!/usr/bin/env python3
"""Fails if a file includes a header that it must not know, or defines a member outside its header's folder."""
import pathlib
import re
import sys

GAME = ["engine", "foundation", "features/framework", "common", "cardGames", "features", "rummy", "qa", "kits",
        "app", "dormant"]

# The folders of each layer from top to bottom: a folder includes only those behind it, and folders that "|" joins
# include each other. Features need no entry. They lie above all of these, and include each other without circles.
ORDER = {
    "engine": "bundles ui motion sound device net scene content text render data core",
    "features/framework": "screen views host content goods comm util",
    "common": "social platform marketing startup models popups rewards store avatars goods comm content widgets"
              " services decks base",
    "cardGames": "campaigns endGame marketing social store rewards goods avatars account profile platform table decks"
                 " lobby popups comm match services models cards",
    "rummy": "featureHost endGame marketing account social rewards tutorial decks startup lobby table|match widgets"
             " guide profile services store comm models popups rules",
}
ORDER = {layer: {folder: place for place, folders in enumerate(order.split()) for folder in folders.split("|")}
         for layer, order in ORDER.items()}

# What every subject shares knows no feature, of a lower layer either.
SHARED = ["base", "cards", "comm", "content", "models", "popups", "rules", "services", "widgets"]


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


def folder_of(path):
    """Returns the folder inside the layer."""
    return path.removeprefix(layer_of(path) + "/").partition("/")[0]


def is_of_feature(header):
    layer = layer_of(header)
    return layer in ("common", "cardGames", "rummy") and folder_of(header) not in ORDER[layer]


def is_upward(path, header):
    layer = layer_of(path)
    if layer != layer_of(header) or layer not in ORDER or is_of_feature(path):
        return False
    return ORDER[layer].get(folder_of(path), 0) > ORDER[layer].get(folder_of(header), -1)


def fault_of(path, header):
    """Says what is wrong if the file at a path below src/ or server/ includes a header. Returns None if nothing is."""
    layer = layer_of(path)
    if not may_include(layer, layer_of(header)):
        return f"the layer {layer} must not include {header}"
    if layer in ORDER and folder_of(path) in SHARED and is_of_feature(header):
        return f"{folder_of(path)}/ is shared by all subjects and must not include the feature's {header}"
    if is_upward(path, header):
        return f"{folder_of(path)}/ lies below {folder_of(header)}/ and must not include {header}"
    return None


def features_in_circles(includes):
    """Returns the features that include each other, given pairs of a path and a header."""
    edges = {(f"{layer_of(path)}/{folder_of(path)}", f"{layer_of(header)}/{folder_of(header)}")
             for path, header in includes if is_of_feature(path) and is_of_feature(header)}
    edges = {(includer, included) for includer, included in edges if includer != included}
    while True:
        ends = {includer for includer, _ in edges} & {included for _, included in edges}
        left = {edge for edge in edges if ends.issuperset(edge)}
        if left == edges:
            return sorted({includer for includer, _ in edges})
        edges = left


def members_elsewhere(sources):
    """Finds members that are defined outside their header's folder. Takes the texts by their paths."""
    homes = {}
    for path, text in sources.items():
        if path.suffix == ".h":
            for name in re.findall(r"^(?:class|struct) (\w+)(?: final)?(?: :[^;{]*)?\s*\{", text, re.MULTILINE):
                homes.setdefault(name, []).append(path.parent)
    for path, text in sources.items():
        if path.suffix == ".cpp":
            for name in set(re.findall(r"^(?=[\w~])[^=(;\n]*?(?<![\w:])(\w+)::~?\w[\w:~]*\(", text, re.MULTILINE)):
                if name in homes and not any(path.is_relative_to(home) for home in homes[name]):
                    yield f"{path}: {name} is declared in {homes[name][0]}, and its members are defined there too"


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    sources = {file.relative_to(root): file.read_text() for folder in ("src", "server")
               for file in sorted((root / folder).rglob("*")) if file.suffix in (".h", ".cpp")}
    includes = [(path.as_posix().removeprefix("src/"), header) for path, text in sources.items()
                for header in re.findall(r'^#include "(.+/.+)"', text, re.MULTILINE)]
    faults = [f"{path}: {fault}" for path, header in includes if (fault := fault_of(path, header))]
    faults += members_elsewhere(sources)
    if circle := features_in_circles(includes):
        faults.append("these features include each other: " + ", ".join(circle))
    return "\n".join(faults) or None


if __name__ == "__main__":
    sys.exit(main())
