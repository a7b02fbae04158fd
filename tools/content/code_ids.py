"""The numbers to which the code gives names, from the `ids.h` of its features."""

import re
from pathlib import Path

from sources import next_free


def read(build, kind):
    """The number of each name of a kind: "SystemId", "RedId" or "ConstantId"."""
    found = [
        (header, name, int(number))
        for header in sorted((Path(build.content).parent / "src" / "tables").rglob("*ids.h"))
        for name, number in re.findall(rf"constexpr {kind} (\w+) =\s+(\d+);", header.read_text(encoding="utf-8"))
    ]
    names = {}
    for header, name, number in found:
        if other := names.get(number):
            free = next_free({number for *_, number in found}, number)
            raise SystemExit(f"{header}: {name} has the number of {other}. The next free one is {free}")
        names[number] = name
    return {name: number for number, name in names.items()}
