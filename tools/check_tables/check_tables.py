#!/usr/bin/env python3
"""Finds ids that lead nowhere, missing files and texts, keys that stand twice and curves that run backwards.

    check_tables.py build/made content
"""

import csv
import glob
import os
import sys

from rules import CURVES, FILES, KEYS, REFERENCES, TEXT_COLUMNS, ids


class Tables:
    def __init__(self, folders):
        self.folders = folders
        self.read = {}

    def rows(self, path):
        """The table's rows, from the first folder that has it; None where none does."""
        if path not in self.read:
            self.read[path] = None
            for folder in self.folders:
                if os.path.exists(os.path.join(folder, path)):
                    with open(os.path.join(folder, path), encoding="utf-8-sig", newline="") as file:
                        self.read[path] = list(csv.DictReader(line for line in file if not line.startswith("#")))
                    break
        return self.read[path]

    def all_paths(self, pattern):
        found = (os.path.relpath(path, folder) for folder in self.folders
                 for path in glob.glob(os.path.join(folder, pattern), recursive=True))  # fmt: skip
        return sorted(set(found))


def columns_of(rows, patterns):
    for pattern in patterns.split():
        for column in rows[0] if rows else ():
            if column == pattern or pattern.endswith("*") and column.startswith(pattern[:-1]):
                yield column


def cells(tables, pattern, columns):
    """(where it stands, cell) of these columns, in all tables that the pattern finds."""
    for path in tables.all_paths(pattern):
        rows = tables.rows(path)
        for column in columns_of(rows, columns):
            for row in rows:
                yield f"{path}: {column} of {next(iter(row.values()))}", row[column] or ""


def idle_rules(tables):
    """A rule whose table or column has been renamed would hold for ever."""
    for pattern, columns, *_ in REFERENCES + FILES:
        for column in columns.split():
            if not any(cells(tables, pattern, column)):
                yield f"{pattern}: no rows with {column}"


def dangling_ids(tables):
    for pattern, columns, target, *reader in REFERENCES:
        known = {cell for one in target.split(" + ") for _, cell in cells(tables, *one.split())}
        ids_in = reader[0] if reader else ids
        for where, cell in cells(tables, pattern, columns):
            for wanted in ids_in(cell):
                if wanted not in known:
                    yield f"{where}: {wanted} isn't in {target}"


def missing_files(tables):
    for pattern, columns, place in FILES:
        for where, cell in cells(tables, pattern, columns):
            if cell and not tables.all_paths(place.format(cell)):
                yield f"{where}: there is no {place.format(cell)}"


def missing_texts(tables):
    texts = {}
    for path in tables.all_paths("Z20Text/text/*.csv"):
        for row in tables.rows(path):
            if row["TxtId"] in texts:
                yield f"{path}: text {row['TxtId']} stands in {texts[row['TxtId']][1]} too"
            texts[row["TxtId"]] = (row["pName"] or row["pDesc"], path)
    for where, cell in cells(tables, "tables/**/*.csv", TEXT_COLUMNS):
        if cell not in ("", "0") and not texts.get(cell, ("",))[0]:
            yield f"{where}: {cell} has no words"


def double_keys(tables):
    for target in KEYS:
        seen = set()
        for one in target.split(" + "):
            for where, key in cells(tables, *one.split()):
                if key in seen:
                    yield f"{where}: stands twice in {target}"
                seen.add(key)


def falling_curves(tables):
    for path, group, order, values, *skipped in CURVES:
        rows = (tables.rows(path) or [])[sum(skipped) :]
        if not rows:
            yield f"{path}: no such table"
            continue
        for column in values.split():
            last = {}
            for row in rows:
                curve = row[group] if group else ""
                at, value = float(row[order] or 0), float(row[column] or 0)
                before, below = last.get(curve, (float("-inf"), float("-inf")))
                if at <= before or value < below:
                    yield f"{path}: {column} falls at {order} {row[order]} {curve}".rstrip()
                last[curve] = (at, value)


def main(folders):
    tables = Tables(folders)
    checks = (idle_rules, dangling_ids, missing_files, missing_texts, double_keys, falling_curves)
    faults = list(dict.fromkeys(fault for check in checks for fault in check(tables)))
    for fault in faults[:50]:
        print(fault)
    if len(faults) > 50:
        print(f"… and {len(faults) - 50} more")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
