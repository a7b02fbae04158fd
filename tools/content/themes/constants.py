"""The constant table, from rows that name their constants as the code does."""

import code_ids


def make(build):
    ids = code_ids.read(build, "ConstantId")
    table = build.table("tables/Config_Const.csv", key="ConstID")
    for row in build.source("constants"):
        number = row["constant"] if isinstance(row["constant"], int) else ids[row["constant"]]
        if table.get(number):
            raise SystemExit(f"{row}: {row['constant']} is number {number}, which has a row already")
        table.put(number, cstValue=row["value"], cstValue2=row["value2"])
    if missing := sorted(set(ids.values()) - set(table.rows)):
        raise SystemExit(f"constants.csv has no row for {[name for name, value in ids.items() if value in missing]}")
