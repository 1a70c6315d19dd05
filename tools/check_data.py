#!/usr/bin/env python3
"""Fails if server/data/ has a member that no source names, such as a misspelt one.

The server would take the right one for missing and go on with 0. Campaigns have a stricter check of their own
(server/services/CampaignCheck.cpp).
"""
import json
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent

# Their members are ids and not names.
LISTS_BY_ID = {"codes", "missions", "replies"}
FILES_BY_ID = {"pages"}
FOR_OTHER_CLIENTS = {"oPId", "tag"}


def members(data):
    """Returns all members of the data, however deep, that have a name."""
    if isinstance(data, list):
        for entry in data:
            yield from members(entry)
    elif isinstance(data, dict):
        for name, value in data.items():
            yield name
            yield from members(list(value.values()) if name in LISTS_BY_ID and isinstance(value, dict) else value)


def faults_of(path, named):
    try:
        found = set(members(json.loads(path.read_text())))
    except ValueError as error:
        return [str(error)]
    return [f'nothing reads "{name}"' for name in sorted(found - named) if name[0].isalpha()]


def main():
    # The client reads some of the data.
    sources = [path for folder in ("server", "src") for path in (ROOT / folder).rglob("*.[ch]*")]
    named = FOR_OTHER_CLIENTS.union(*(re.findall(r'"(\w+)"', path.read_text()) for path in sources))
    faults = [
        f"server/data/{path.name}: {fault}"
        for path in sorted((ROOT / "server/data").glob("*.json"))
        if path.stem not in FILES_BY_ID
        for fault in faults_of(path, named)
    ]
    for fault in faults:
        print(fault, file=sys.stderr)
    return bool(faults)


if __name__ == "__main__":
    sys.exit(main())
