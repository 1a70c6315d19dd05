#!/usr/bin/env python3
"""Regenerates all art: draw() of each script in this folder writes its sprites into assets/art.

Run it after changing a drawing in sources/ or a script here, look at what changed, and commit the
result: the build does not run this. If a drawing has a mistake, the present art stays.
"""
import shutil
import subprocess
import tempfile
from pathlib import Path

import svg

ART = svg.ART
with tempfile.TemporaryDirectory(dir=svg.ASSETS) as folder:
    svg.ART = Path(folder) / "art"

    import subjects  # The scripts take the folder from svg when they are imported.

    for draw in subjects.functions("draw"):
        draw()
    svg.list_sprites()

    # Git can't bring these back. Where it doesn't answer, that may be true of any file.
    unknown = [str(path.relative_to(ART)) for path in ART.rglob("*.*")]
    if ART.exists() and shutil.which("git"):
        command = ["git", "ls-files", "--others", "--exclude-standard", "."]
        answer = subprocess.run(command, cwd=ART, capture_output=True, text=True)
        if answer.returncode == 0:
            unknown = answer.stdout.splitlines()
    for name in unknown:
        if not (svg.ART / name).exists():
            print(f"Kept assets/art/{name}, which no script makes.")
            (svg.ART / name).parent.mkdir(parents=True, exist_ok=True)
            shutil.copy2(ART / name, svg.ART / name)
    shutil.rmtree(ART, ignore_errors=True)
    svg.ART.rename(ART)
