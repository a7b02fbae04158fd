"""Says which cell is wrong when tables can't be made, and what it may be.

    content/game/heroes.csv:12: job is 'swrod'. It may be: sword, bow, staff
"""

import ast
import difflib
import linecache
import traceback

from sources import Row

MOST_NAMED = 12


def explain(error):
    """What fails is nearly always the cell that was looked at last, or one just before it."""
    frame = [frame for frame, _ in traceback.walk_tb(error.__traceback__)][-1]
    code = traceback.extract_tb(error.__traceback__)[-1]
    seen = list(Row.seen)[::-1]
    last, looked_at = seen[0] if seen else ({}, "")

    if isinstance(error, KeyError):
        wrong = error.args[0]
        if looked_at == wrong and wrong not in last:
            return f"{last}: there is no column '{wrong}', only {', '.join(last)}"
        for row, column in seen:
            if str(wrong) in str(row.get(column)).replace(",", "|").split("|"):
                return f"{row}: {column} is '{wrong}'. It may be: {closest(wrong, searched_by(code, frame) or ())}"

    for row, column in seen[:10]:
        if row is last and row[column] == "" and isinstance(error, TypeError):
            return f"{row}: {column} is empty. It must be a number"

    cell = f"{last}: {looked_at} is '{last.get(looked_at)}': " if last else ""
    return f"{cell}{type(error).__name__}: {error}, in {code.filename}:{code.lineno}: {code.line}"


def searched_by(code, frame):
    """In `KINDS[row["kind"]]`, which failed: KINDS."""
    lines = linecache.getlines(code.filename)[code.lineno - 1 : code.end_lineno]
    lines[-1] = lines[-1].encode()[: code.end_colno].decode()
    lines[0] = lines[0].encode()[code.colno :].decode()
    found = ast.parse("".join(lines), mode="eval").body
    if not isinstance(found, ast.Subscript):
        return None
    return eval(compile(ast.Expression(found.value), code.filename, "eval"), frame.f_globals, frame.f_locals)


def closest(wrong, words):
    """The words that look most like it first."""
    matcher = difflib.SequenceMatcher(b=str(wrong))

    def likeness(word):
        matcher.set_seq1(word)
        return matcher.ratio()

    names = sorted(map(str, words), key=likeness, reverse=True)
    return ", ".join(names[:MOST_NAMED]) + (" …" if len(names) > MOST_NAMED else "")
