"""Which file a sound's number stands for."""

import re
from pathlib import Path


def read_recipes(build):
    """The names of all that content/sounds tells how to play."""
    files = sorted((Path(build.content) / "sounds").glob("*.txt"))
    names = re.findall(r"^(?:sound|music) +(\S+)", "\n".join(file.read_text(encoding="utf-8") for file in files), re.M)
    return {name: name for several in names for name in several.split(",")}


def make(build):
    recipes = read_recipes(build)
    sounds = build.table("tables/Config_sfx.csv", key="SfxID")
    for row in build.source("sounds"):
        sounds.put(row["id"], Loop=row["loop"], Volume=row["volume"], SoundSFX1=recipes[row["sound"]])
