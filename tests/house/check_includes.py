"""Arrows point up only: a folder includes what CMakeLists.txt says that it uses, and what those use in turn. What its
own folder alone may include stands below.

    check_includes.py PROJECT
"""

import re
import sys
from pathlib import Path

project = Path(sys.argv[1])

OWN = {"player/change_bag.h"}  # by which the player's store is written


def read_house():
    """Each folder with all that it may include."""
    folders = re.compile(r"^client_(?:folder|feature)\(([a-z_/]+)(?: USES ([a-z_/ ]*))?", re.M)
    house = {}
    for folder, uses in folders.findall((project / "CMakeLists.txt").read_text(encoding="utf-8")):
        house[folder] = {folder}
        for used in (uses or "").split():
            if used not in house:
                sys.exit(f"CMakeLists.txt: {folder} uses {used}, which doesn't stand above it")
            house[folder] |= house[used]
    return house


def folder_of(path, house):
    """The innermost one that a file below src lies in."""
    return max((folder for folder in house if path.startswith(folder + "/")), key=len, default=None)


house = read_house()
arrows = read = 0
for file in sorted((project / "src").rglob("*.*")):
    name = file.relative_to(project / "src").as_posix()
    folder = folder_of(name, house)
    if not folder:
        continue  # main.cpp and game.cpp know everything
    read += 1
    for number, line in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
        included = re.match(r'#include "([^"]+)"', line)
        if not included:
            continue
        used = folder_of(included[1], house)
        if used not in house[folder] or (included[1] in OWN and used != folder):
            arrows += 1
            print(f"src/{name}:{number}: {folder} may not use {included[1]}")
if not read:
    sys.exit("No folder was read.")
sys.exit(arrows > 0)
