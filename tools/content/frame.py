"""What every theme works with: the readable sources in content/game, and the tables and texts that come of them.

    def make(build):
        units = build.table("tables/Config_Unit.csv", key="UnitID")
        for hero in build.source("heroes"):
            units.put(hero["id"], UnitKind=1, TxtID=build.text("units", text_ids.UNIT + hero["id"], name=hero["name"]))

A table may be filled by several themes, each adding cells to the same rows: `put` sets cells, `fill` only those that
nobody has set, so a theme can give plain values that another one refines, in whichever order they run.
"""

import csv
import io
import json
import os

from sources import KNOWN_BY, read_rows, refuse_open_blanks


class Table:
    """Rows of one file, found by their key and written in the order in which they came. Columns need no list.

    The key is a column or several, as in `table("tables/Config_Skill.csv", key=("SkillID", "SkillLv"))`, whose rows
    are then found by a pair.
    """

    def __init__(self, key):
        self.keys = (key,) if isinstance(key, str) else tuple(key or ())
        self.rows = {}
        self.columns = list(self.keys)

    def put(self, key, **cells):
        row = self._row(key, cells)
        row.update(cells)
        return row

    def fill(self, key, **cells):
        row = self._row(key, cells)
        for column, value in cells.items():
            row.setdefault(column, value)
        return row

    def add(self, **cells):
        """A row that nobody looks up, in a table made without a key."""
        return self.put(len(self.rows) + 1, **cells)

    def get(self, key):
        return self.rows.get(key)

    def move(self, keys, other):
        """Hands these rows over to a table with the same key, and all columns: numbered ones mustn't have gaps."""
        other.columns += [column for column in self.columns if column not in other.columns]
        for key in keys:
            other.put(key, **self.rows.pop(key))

    def _row(self, key, cells):
        for column, value in cells.items():
            if column not in self.columns:
                self.columns.append(column)
            text = str(value)
            if "{" in text or "%" in text or "<#" in text:
                refuse_open_blanks(text)
        values = key if isinstance(key, tuple) else (key,)
        return self.rows.setdefault(key, dict(zip(self.keys, values)))

    def to_csv(self):
        out = io.StringIO()
        writer = csv.writer(out, lineterminator="\n")
        writer.writerow(self.columns)
        for row in self.rows.values():
            writer.writerow([show(row.get(column, "")) for column in self.columns])
        return out.getvalue()


def show(value):
    """A cell's text: lists are joined with |, their pairs with a comma, and whole numbers lose their point."""
    if isinstance(value, bool):
        return str(int(value))
    if isinstance(value, float):
        return str(int(value)) if value.is_integer() else repr(round(value, 6))
    if isinstance(value, tuple):
        return ",".join(show(part) for part in value)
    if isinstance(value, (list, map)):
        return "|".join(show(part) for part in value)
    return str(value)


def add(prop, value):
    """An operation that adds to an attribute, as equipment, runes and stars do. Only shares have decimals."""
    return (prop, round(value) if value >= 1 else value, 2, 0)


GROWN = (101, 102, 104, 105)  # life, attack, armour and armour break: what units have by their levels
CRITICAL = 108  # counted in percent


def raise_by(prop, value):
    """Below 1, what units grow is raised by that share of their own growth. Of all else they have none, so it is added."""
    return (prop, value, 3, 4) if prop in GROWN and value < 1 else add(prop, value)


def amount(prop, value):
    """How a text names what `raise_by` gives."""
    if value < 1:
        return f"{value * 100:g}%"
    return f"{value}%" if prop == CRITICAL else str(value)


def numbers(cell):
    """The whole numbers of a source's cell such as "1|2|3"."""
    return [int(piece) for piece in str(cell).split("|") if piece]


class Build:
    def __init__(self, content):
        self.content = content
        self.tables = {}
        self.files = {}
        self.sources = {}

    def source(self, name):
        """The rows of content/game/NAME.csv, as dictionaries; none where there is no such file."""
        if name not in self.sources:
            path = os.path.join(self.content, "game", name + ".csv")
            self.sources[name] = read_rows(path, KNOWN_BY.get(name, 1)) if os.path.exists(path) else []
        return self.sources[name]

    def table(self, path, key=None):
        if path not in self.tables:
            self.tables[path] = Table(key)
        return self.tables[path]

    def json(self, path, value):
        """A file that is no table, such as a story."""
        self.files[path] = json.dumps(value, ensure_ascii=False, indent=4) + "\n"

    def text(self, theme, text_id, name="", desc="", p1="", p2="", p3=""):
        """Puts words into the theme's text file and gives back their id, for the column that names them."""
        self.table(f"Z20Text/text/{theme}.csv", key="TxtId").put(text_id, pName=name, pDesc=desc, p1=p1, p2=p2, p3=p3)
        return text_id

    def write(self, folder):
        """Writes what has changed and removes what nothing makes any more. Gives the number of changed files."""
        changed = sum(write_if_changed(os.path.join(folder, path), text) for path, text in self.files.items())
        for path, table in self.tables.items():
            changed += write_if_changed(os.path.join(folder, path), table.to_csv())
        for top in {path.split("/")[0] for path in self.tables}:  # beside them lies what other tools make
            for root, _, files in os.walk(os.path.join(folder, top)):
                for file in files:
                    path = os.path.relpath(os.path.join(root, file), folder)
                    if path.endswith(".csv") and path not in self.tables:
                        os.remove(os.path.join(root, file))
        return changed


def write_if_changed(path, text):
    if os.path.exists(path):
        with open(path, encoding="utf-8", newline="") as file:
            if file.read() == text:
                return 0
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w", encoding="utf-8", newline="") as file:
        file.write(text)
    return 1
