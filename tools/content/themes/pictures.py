"""Makes nothing: sees to it that whoever and whatever content/game names has a picture."""

import re
from pathlib import Path

PAINTED_BY = {"heroes": "units.csv", "units": "units.csv", "items": "items.csv", "cards": "cards.csv"}


def make(build):
    folder = Path(build.content) / "pictures"
    for source, table in PAINTED_BY.items():
        painted = set(re.findall(r"^(\d+),", (folder / table).read_text(encoding="utf-8"), re.MULTILINE))
        for row in build.source(source):
            number = next(iter(row.values()))
            if str(number) not in painted:
                raise SystemExit(f"{row}: {row['name']} has no picture. It wants a line with {number} in {folder / table}")
    grounds = (folder / "grounds.txt").read_text(encoding="utf-8")
    for row in build.source("chapters"):
        ground = f"batBkg{row['chapter']:02}.png"
        if ground not in grounds:
            raise SystemExit(f"{row}: {row['name']} has no ground. It wants a line with {ground} in {folder / 'grounds.txt'}")
