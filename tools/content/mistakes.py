"""Says which cell is wrong when tables can't be made, and what it may be.

    content/game/heroes.csv:12: job is 'swrod'. It may be: sword, bow, staff
"""

import ast
import linecache
import traceback

MOST_NAMED = 50


class Row(dict):
    """A row of content/game that knows where it stands."""

    def __init__(self, cells, file, line):
        super().__init__(cells)
        self.file, self.line = file, line

    def __str__(self):
        return f"{self.file}:{self.line}"


def explain(error, sources):
    """`sources` are the rows that were read, by files."""
    frames = [frame for frame, _ in traceback.walk_tb(error.__traceback__)][::-1]
    in_hand = [value for frame in frames for value in frame.f_locals.values() if isinstance(value, Row)]
    everywhere = [row for rows in sources for row in rows]
    code = traceback.extract_tb(error.__traceback__)[-1]

    if isinstance(error, KeyError):
        wrong, searched = error.args[0], searched_by(code, frames[0])
        if isinstance(searched, Row):
            return f"{searched}: there is no column '{wrong}', only {', '.join(searched)}"
        for row in in_hand + everywhere:
            for column, cell in row.items():
                if str(wrong) in str(cell).replace(",", "|").split("|"):
                    return f"{row}: {column} is '{wrong}'. It may be: {name_some(searched or ())}"

    for row in in_hand:
        for other, column in lonely_words([other for other in everywhere if other.file == row.file]):
            if other[column] or other is row:
                return f"{other}: {column} is '{other[column]}'. It must be a number."

    place = f"{in_hand[0]}: " if in_hand else ""
    return f"{place}{type(error).__name__}: {error}, in {code.filename}:{code.lineno}: {code.line}"


def lonely_words(rows):
    """Cells without a number, where all other rows have one; the empty ones, which may be meant so, come last."""
    found = []
    for column in rows[0]:
        words = [row for row in rows if isinstance(row[column], str)]
        if len(words) == 1 < len(rows):
            found.append((words[0], column))
    return sorted(found, key=lambda cell: cell[0][cell[1]] == "")


def searched_by(code, frame):
    """In `KINDS[row["kind"]]`, which failed: KINDS."""
    lines = linecache.getlines(code.filename)[code.lineno - 1 : code.end_lineno]
    lines[-1] = lines[-1].encode()[: code.end_colno].decode()
    lines[0] = lines[0].encode()[code.colno :].decode()
    found = ast.parse("".join(lines), mode="eval").body
    if not isinstance(found, ast.Subscript):
        return None
    return eval(compile(ast.Expression(found.value), code.filename, "eval"), frame.f_globals, frame.f_locals)


def name_some(values):
    names = [str(value) for value in values]
    return ", ".join(names[:MOST_NAMED]) + (" …" if len(names) > MOST_NAMED else "")
