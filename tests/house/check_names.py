"""One name, one type. Where two folders define the same, the linker silently takes the functions of one for both.

    check_names.py PROJECT
"""

import re
import sys
from collections import defaultdict
from pathlib import Path

project = Path(sys.argv[1])


def types_of(file):
    """Those that other files can see, with their namespaces."""
    inside = []
    for line in file.read_text(encoding="utf-8").splitlines():
        if opened := re.match(r"namespace ?([\w:]*) ?\{$", line):
            inside.append(opened[1])
        elif line.startswith("}  // namespace"):
            inside.pop()
        elif (defined := re.match(r"(?:struct|class|enum class|enum) ([\w:]+) [^;]*\{", line)) and "" not in inside:
            yield "::".join(inside + [defined[1]])


homes = defaultdict(list)
for folder in ("src", "standin"):
    for file in sorted((project / folder).rglob("*.*")):
        if file.suffix in (".h", ".cpp"):
            for name in types_of(file):
                homes[name].append(file.relative_to(project).as_posix())
if not homes:
    sys.exit("No type was found.")
sys.exit("\n".join(f"{name} stands in {' and '.join(files)}" for name, files in homes.items() if len(files) > 1) or 0)
