"""The numbers to which the code gives names, from the `ids.h` of its features."""

import re
from pathlib import Path


def read(build, kind):
    """The number of each name of a kind: "SystemId", "RedId" or "ConstantId"."""
    names = {}
    for header in sorted((Path(build.content).parent / "src" / "tables").rglob("*ids.h")):
        for name, number in re.findall(rf"constexpr {kind} (\w+) =\s+(\d+);", header.read_text(encoding="utf-8")):
            if int(number) in names.values():
                taken = next(other for other, its in names.items() if its == int(number))
                raise SystemExit(f"{header}: {name} has the number of {taken}")
            names[name] = int(number)
    return names
