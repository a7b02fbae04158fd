"""The constant table, from rows that name their constants as src/tables/constant_ids.h does."""

import os
import re


def read_ids(build):
    header = os.path.join(build.content, "..", "src", "tables", "constant_ids.h")
    with open(header, encoding="utf-8") as file:
        return {name: int(value) for name, value in re.findall(r"(\w+) = (\d+)", file.read())}


def make(build):
    ids = read_ids(build)
    table = build.table("tables/Config_Const.csv", key="ConstID")
    for row in build.source("constants"):
        name = row["constant"]
        table.put(name if isinstance(name, int) else ids[name], cstValue=row["value"], cstValue2=row["value2"])
    if missing := sorted(set(ids.values()) - set(table.rows)):
        raise SystemExit(f"constants.csv has no row for {[name for name, value in ids.items() if value in missing]}")
