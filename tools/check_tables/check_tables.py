#!/usr/bin/env python3
"""Finds ids that lead nowhere, missing texts, keys that stand twice and curves that run backwards.

    check_tables.py build/made content
"""

import csv
import glob
import os
import sys

from rules import CURVES, REFERENCES, TEXT_COLUMNS

ONE_ROW_A_KEY = {"Config_Unit.csv", "Config_Item.csv", "Config_Const.csv", "Config_Trigger.csv", "Config_Res.csv"}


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


def numbers(cell):
    """The ids that a cell names."""
    for entry in (cell or "").split("|"):
        first = entry.split(",")[0]
        if first.lstrip("-").isdigit() and int(first) > 0:
            yield int(first)


def columns_of(rows, patterns):
    for pattern in patterns.split():
        for column in rows[0] if rows else ():
            if column == pattern or pattern.endswith("*") and column.startswith(pattern[:-1]):
                yield column


def dangling_ids(tables):
    for path, patterns, target in REFERENCES:
        rows, known = tables.rows(path), set()
        for target_path, key in (one.split() for one in target.split(" + ")):
            known |= {row[key] for row in tables.rows(target_path) or ()}
        if not rows or not known:
            yield f"{path} or {target}: no such table"
            continue
        for column in columns_of(rows, patterns):
            for row in rows:
                for wanted in numbers(row[column]):
                    if str(wanted) not in known:
                        yield f"{path}: {column} {wanted} of {next(iter(row.values()))} isn't in {target}"


def missing_texts(tables):
    texts = {}
    for path in tables.all_paths("Z20Text/text/*.csv"):
        for row in tables.rows(path):
            if row["TxtId"] in texts:
                yield f"{path}: text {row['TxtId']} stands in {texts[row['TxtId']][1]} too"
            texts[row["TxtId"]] = (row["pName"] or row["pDesc"], path)
    for path in tables.all_paths("tables/**/*.csv"):
        rows = tables.rows(path)
        for column in columns_of(rows, TEXT_COLUMNS):
            for row in rows:
                if row[column] not in ("", "0") and not texts.get(row[column], ("",))[0]:
                    yield f"{path}: {column} {row[column]} of {next(iter(row.values()))} has no words"


def double_keys(tables):
    for path in tables.all_paths("tables/*.csv"):
        if os.path.basename(path) not in ONE_ROW_A_KEY:
            continue
        seen = set()
        for row in tables.rows(path):
            key = next(iter(row.values()))
            if key in seen:
                yield f"{path}: {key} stands twice"
            seen.add(key)


def falling_curves(tables):
    for path, group, order, values in CURVES:
        rows = tables.rows(path)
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
    faults = [fault for check in (dangling_ids, missing_texts, double_keys, falling_curves) for fault in check(tables)]
    for fault in faults[:50]:
        print(fault)
    if len(faults) > 50:
        print(f"… and {len(faults) - 50} more")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
