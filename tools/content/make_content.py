#!/usr/bin/env python3
"""Makes the game's tables out of the small sources in content/game.

    make_content.py content build/made

Each module in themes/ makes the tables of one theme; new ones are found by themselves. Its `make(build)` runs in
no certain order, its `finish(build)` when all tables are made.
"""

import importlib
import os
import sys
from pathlib import Path

from frame import Build
from mistakes import explain
from sources import read_rows

HERE = os.path.dirname(os.path.abspath(__file__))


def check_written_tables(content):
    """The client takes these as they are, so nobody else would see their mistakes."""
    for path in sorted(content.glob("tables/*.csv")):
        read_rows(path, known_by=0)
    for path in sorted(content.glob("Z20Text/**/*.csv")):
        read_rows(path)


def list_texts(build):
    """The client reads the text files that this index names: those written by hand, then those made here."""
    index = build.table("Z20Text/TextID_Table.csv", key="ID")
    folder = os.path.join(build.content, "Z20Text", "text")
    by_hand = sorted(os.listdir(folder)) if os.path.isdir(folder) else []
    made = [os.path.basename(path) for path in build.tables if path.startswith("Z20Text/text/")]
    if twice := set(by_hand) & set(made):
        raise SystemExit(f"Written by hand and made: {sorted(twice)}. The client would see only one of them.")
    for place, file in enumerate(by_hand + made, 1):
        index.put(place, TextTable=file.removesuffix(".csv"))


def make(build, target):
    files = sorted(file for file in os.listdir(os.path.join(HERE, "themes")) if file.endswith(".py") and file[0] != "_")
    check_written_tables(Path(build.content))
    themes = [importlib.import_module("themes." + file.removesuffix(".py")) for file in files]
    for step in ("make", "finish"):
        for theme in themes:
            if hasattr(theme, step):
                getattr(theme, step)(build)
    list_texts(build)
    changed = build.write(target)
    print(f"{len(build.tables)} tables, {changed} changed")


if __name__ == "__main__":
    sys.dont_write_bytecode = True
    build = Build(sys.argv[1])
    try:
        make(build, sys.argv[2])
    except Exception as error:
        sys.exit(explain(error))
