#!/usr/bin/env python3
"""Finds ids that lead nowhere, missing files and texts, keys that stand twice, curves that run backwards, and prices
in things that nobody gives.

    check_tables.py build/made content
"""

import csv
import difflib
import functools
import glob
import graphlib
import os
import re
import sys
from pathlib import Path

from rules import CONSTANTS, CURVES, FILES, KEYS, PRICES, REFERENCES, SPOKEN_OF, TEXT_COLUMNS, WORDS, bundled, ids, words


class Row(dict):
    """A row that knows its line."""

    def __init__(self, cells, line):
        super().__init__(cells)
        self.line = line


class Tables:
    def __init__(self, folders):
        self.folders = folders
        self.read = {}

    def lines(self, path):
        """From the first folder that has the file; None where none does."""
        for folder in self.folders:
            if os.path.exists(os.path.join(folder, path)):
                with open(os.path.join(folder, path), encoding="utf-8-sig", newline="") as file:
                    return list(file)

    def rows(self, path):
        if path not in self.read:
            lines = [(at, line) for at, line in enumerate(self.lines(path) or (), 1) if not line.startswith("#")]
            reader = csv.DictReader(line for _, line in lines)
            self.read[path] = [Row(cells, lines[reader.line_num - 1][0]) for cells in reader]
        return self.read[path]

    def texts(self, places):
        """All that stands in these files and folders of the content."""
        for place in places.split():
            path = Path(self.folders[-1], place)
            for file in [path] if path.is_file() else path.rglob("*.*"):
                yield file.read_text(encoding="utf-8")

    @functools.cache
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
                yield f"{path}:{row.line}: {column} of {next(iter(row.values()))}", row[column] or ""


def idle_rules(tables):
    """A rule whose table or column has been renamed would hold for ever."""
    for pattern, columns, *_ in REFERENCES + FILES + PRICES + WORDS + SPOKEN_OF:
        for column in columns.split():
            if not any(cells(tables, pattern, column)):
                yield f"{pattern}: no rows with {column}"


def fault(tables, where, wrong, why, known=()):
    """With the other places where the sources have this word or number, and the word that is meant."""
    places = []
    for path in tables.all_paths("game/*.csv") if len(wrong) > 3 else ():
        lines = enumerate(tables.lines(path), 1)
        places += [f"{path}:{at}" for at, line in lines if re.search(rf"\b{re.escape(wrong)}\b", line)]
    elsewhere = [place for place in places if not where.startswith(place + ":")]
    see = f"; see {', '.join(elsewhere[:5])}" if elsewhere else ""
    close = [] if wrong.isdigit() else difflib.get_close_matches(wrong, known, 1)
    return f"{where}: {why}{see}" + (f". Is it '{close[0]}'?" if close else "")


def dangling_ids(tables):
    for pattern, columns, target, *reader in REFERENCES:
        known = {cell for one in target.split(" + ") for _, cell in cells(tables, *one.split())}
        ids_in = reader[0] if reader else ids
        for where, cell in cells(tables, pattern, columns):
            for wanted in ids_in(cell):
                if wanted not in known:
                    yield fault(tables, where, wanted, f"{wanted} isn't in {target}", known)


def unknown_words(tables):
    for pattern, columns, known in WORDS:
        numbers_are_free = not re.search(r"\d", known)
        for where, cell in cells(tables, pattern, columns):
            for word in words(cell):
                if word not in known.split() and not (numbers_are_free and word.isdigit()):
                    yield fault(tables, where, word, f"there is no '{word}', only {known}", known.split())


def unheard_words(tables):
    for pattern, columns, places, *reader in SPOKEN_OF:
        spoken = set(re.findall(r"\w+", " ".join(tables.texts(places))))
        for where, cell in cells(tables, pattern, columns):
            for word in (reader[0] if reader else words)(cell):
                if word not in spoken:
                    yield fault(tables, where, word, f"nobody knows '{word}'", spoken)


def dangling_constants(tables):
    values = {row["ConstID"]: row for row in tables.rows("tables/Config_Const.csv")}
    for constants, column, target in CONSTANTS:
        known = {cell for _, cell in cells(tables, *target.split())}
        for constant in constants.split():
            if values[constant][column] not in known:
                yield f"constant {constant}: {values[constant][column]} isn't in {target}"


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


def ambiguous_texts(tables):
    """A row in Z20Text takes the place of all words that code and layouts ask for with its id."""
    asked = {}
    for source in tables.texts("../src layouts"):
        for text, words in re.findall(r'\b(\d{4,}),\s+(?:"\w+": )?"([^"]*[^\x00-\x7f][^"]*)"', source):
            if asked.setdefault(text, words) != words:
                yield f"text {text} is '{asked[text]}' in one place and '{words}' in another"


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


def unearned_prices(tables):
    """Whoever touches such a price would read nothing of where to go. What only a past stage gave is gone."""
    items = {row["ItemID"] for row in tables.rows("tables/Config_Item.csv")}
    ways = [row for row in tables.rows("tables/Config_ItemWay.csv") if not row["LastStage"]]
    earned = {thing for way in ways for thing in ids(way["Things"])}
    for pattern, columns in PRICES:
        for where, cell in cells(tables, pattern, columns):
            for thing in ids(cell):
                if thing in items and thing not in earned:
                    earned.add(thing)  # once is enough
                    yield fault(tables, where, thing, f"no way in game/ways.csv leads to {thing}")


def incomplete_bundles(tables):
    """Where packs of a page are also sold all at once, a pack that isn't in the largest bundle was forgotten."""
    chart = {row["PriceId"]: row for row in tables.rows("tables/Config_Chart.csv")}
    bundles = {product: set(bundled(row["Onebuy"])) for product, row in chart.items() if row["Onebuy"]}
    pages = {}
    for row in tables.rows("tables/gift/Config_GiftReward.csv"):
        if float(chart[row["GiftId"]]["Price"]) > 0:
            pages.setdefault(row["GiftType"], set()).add(row["GiftId"])
    for packs in pages.values():
        for bundle, members in sorted(bundles.items(), key=lambda one: -len(one[1] & packs))[:1]:
            for forgotten in sorted(packs - members if packs & members else ()):
                yield f"tables/Config_Chart.csv: Onebuy of {bundle} lacks {forgotten}, a pack of the same page"


def lonely_waves(tables):
    """Whoever misspells a pattern makes a new one, of a single wave."""
    patterns = [pattern for _, pattern in cells(tables, "game/battle_waves.csv", "pattern")]
    for pattern in sorted(set(patterns)):
        if patterns.count(pattern) == 1:
            yield fault(tables, "game/battle_waves.csv", pattern, f"'{pattern}' has only one wave")


def red_circles(tables):
    """A red dot that lights itself by way of others would never go out."""
    parents = {row["RedConfigId"]: list(ids(row["Parents"])) for row in tables.rows("tables/Config_Red.csv")}
    try:
        graphlib.TopologicalSorter(parents).prepare()
    except graphlib.CycleError as circle:
        yield f"tables/Config_Red.csv: {' lights '.join(reversed(circle.args[1]))}"


def lost_lessons(tables):
    """Whoever loses his way begins a stretch of the guide anew, so a tab of the hall leads to each. Steps over a battle
    stand for themselves."""
    steps = {row["GuideID"]: row for row in tables.rows("tables/A10Help/Config_Guide.csv")}
    for begin in dict.fromkeys(row["ExpTo"] for row in steps.values() if row["FreeGuide"] != "1"):
        step = steps[begin]
        while step and step["SubLyr"] != "btmBTN" and (step["Way"] == "1" or step["GuideType"] == "1"):
            step = steps.get(step["NextStep"])
        if not step or step["SubLyr"] != "btmBTN":
            yield f"tables/A10Help/Config_Guide.csv: no tab leads to what begins with {begin}"


def main(folders):
    tables = Tables(folders)
    checks = (idle_rules, dangling_ids, unknown_words, unheard_words, dangling_constants, missing_files, missing_texts,
              ambiguous_texts, double_keys, falling_curves, unearned_prices, incomplete_bundles, lonely_waves,
              red_circles, lost_lessons)  # fmt: skip
    faults = list(dict.fromkeys(fault for check in checks for fault in check(tables)))
    for fault in faults[:50]:
        print(fault)
    if len(faults) > 50:
        print(f"… and {len(faults) - 50} more")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
