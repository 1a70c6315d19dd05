#!/usr/bin/env python3
"""Writes build/compile_commands.json, from which editors learn how each source file is compiled. CMake's own list
has the units in place of the sources that they include (cmake/Units.cmake), and precompiled headers, which editors
can't read. Takes the folder of a build."""
import json
import pathlib
import re
import shlex
import sys


HEADERS = {
    "standard": "src/engine/standard.h",
    "game": "src/common/base/Prelude.h",
    "test": "tests/support/standard.h",
}


def commands_of_sources(entries, root):
    for entry in entries:
        unit = pathlib.Path(entry["file"])
        if "units" not in unit.parts:
            yield entry
            continue
        for source in re.findall(r'^#include "(.+)"', unit.read_text(), re.MULTILINE):
            file = next(str(root / folder / source) for folder in ("src", ".") if (root / folder / source).exists())
            yield {**entry, "file": file, "command": entry["command"].replace(str(unit), file)}


def with_plain_headers(entry, root):
    command = re.sub(
        r'-Xclang -fno-pch-timestamp -Xclang -include-pch -Xclang (?:"[^"]*|\S*)/(\w+)\.pch"?',
        lambda match: f"-include {shlex.quote(str(root / HEADERS[match[1]]))}",
        entry["command"],
    )
    return {**entry, "command": command}


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    entries = json.loads((pathlib.Path(sys.argv[1]) / "compile_commands.json").read_text())
    (root / "build" / "compile_commands.json").write_text(json.dumps([with_plain_headers(entry, root) for entry in commands_of_sources(entries, root)], indent=1))


if __name__ == "__main__":
    main()
