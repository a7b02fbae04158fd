"""Reads tables that people write, and refuses what nobody can mean: a row that lacks cells, a quote that stays open, an id
that is taken, a word among numbers."""

import collections
import csv
import re

# By how many of its first cells a row of content/game is known, where that isn't one. 0: by none, the rows are a list.
KNOWN_BY = dict(
    building_techs=2, equipment=2, gift_steps=3, guide=2, tavern_odds=2, tower_levels=2, tower_points=3, tower_roads=2,
    battle_waves=0, boss_deeds=0, boss_rounds=0, journey=0, land_lines=0, pools=0, relic_caves=0, relic_maps=0, rules=0,
    tower_waves=0,
)  # fmt: skip


class Row(dict):
    """A row that knows where it stands. `seen` are the cells at which somebody has just looked, the last one at its end."""

    seen = collections.deque(maxlen=2000)

    def __init__(self, cells, file, line):
        super().__init__(cells)
        self.file, self.line = file, line

    def __getitem__(self, column):
        Row.seen.append((self, column))
        return super().__getitem__(column)

    def __str__(self):
        return f"{self.file}:{self.line}"


def read_rows(path, known_by=1):
    """The rows as dictionaries, in which numbers are numbers. # begins a note."""
    with open(path, encoding="utf-8-sig") as file:
        lines = [(at, line) for at, line in enumerate(file, 1) if line.strip() and not line.startswith("#")]
    reader = csv.reader((line for _, line in lines), strict=True)
    columns, rows, missing = next(reader), [], {}
    while reader.line_num < len(lines):
        line = lines[reader.line_num][0]
        try:
            cells = next(reader)
        except csv.Error:
            cells = ["\n"]
        if any("\n" in cell for cell in cells):
            raise SystemExit(f"{path}:{line}: a quote isn't closed at the end of its cell")
        missing[line] = columns[len(cells) :]
        if len(cells) > len(columns):
            raise SystemExit(f"{path}:{line}: more cells than columns. A text that has a comma itself stands in quotes")
        rows.append(Row(zip(columns, map(number, cells + [""] * len(missing[line]))), path, line))
    refuse_short_rows(missing, rows)
    refuse_words_among_numbers(columns, rows)
    refuse_taken_ids(columns[:known_by], rows)
    return rows


def refuse_short_rows(missing, rows):
    """At a row's end only such cells may be left out as most rows have empty."""
    for row in rows:
        for column in missing[row.line]:
            if sum(other[column] != "" for other in rows) * 2 > len(rows):
                raise SystemExit(f"{row}: there is no cell for {column}. Commas between cells are narrow ones")


def number(text):
    """Cells that hold a number become one."""
    for kind in (int, float):
        try:
            return kind(text)
        except ValueError:
            pass
    return text


def has_only_numbers(cell):
    """True of a list such as "101,{p},3,2|5" too, whose blanks become numbers."""
    pieces = re.split("[|, ]", re.sub(r"\{\w+\}", "1", cell)) if isinstance(cell, str) else ()
    return not any(isinstance(number(piece), str) for piece in pieces)


def refuse_words_among_numbers(columns, rows):
    for column in columns:
        filled = [row for row in rows if row[column] != ""]
        words = [row for row in filled if not has_only_numbers(row[column])]
        if words and len(words) * 4 <= len(filled):  # where words are meant, they are more
            raise SystemExit(f"{words[0]}: {column} is '{words[0][column]}'. It must be a number, as in the other rows")


def refuse_open_blanks(made):
    """The build fills {n}, the client %s, %d and %name. A misspelt blank or colour would stay, for players to read."""
    for blank in re.findall(r"\{[a-z]+\}|%(?!name|[sd])[a-z]+|<#(?![0-9a-f]{6}>)[^>]*>", made):
        for row, column in reversed(Row.seen):
            if blank in str(row.get(column)):
                raise SystemExit(f"{row}: {column} has {blank}, and nothing takes its place")


def next_free(taken, wanted):
    while wanted in taken:
        wanted += 1
    return wanted


def refuse_taken_ids(columns, rows):
    known = {}
    ids = [tuple(row[column] for column in columns) for row in rows] if columns else ()
    for row, (*group, last) in zip(rows, ids):
        first = known.setdefault((*group, last), row)
        if first is not row:
            taken = {number for *others, number in ids if others == group}
            free = f". The next free one is {next_free(taken, last)}" if isinstance(last, int) else ""
            names = ", ".join(f"{column} {row[column]}" for column in columns)
            raise SystemExit(f"{row}: {names} is taken by line {first.line}{free}")
