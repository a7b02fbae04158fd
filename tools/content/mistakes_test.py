"""Whoever mistypes a cell is told where it stands."""

import os
import tempfile
import unittest

from frame import Build
from mistakes import explain

KINDS = {"sword": 1, "bow": 2}
HEROES = """# a note
id,kind,pets,price

1,sword,7|8,10
2,bow,,20
"""


def make(build):
    pets = {pet["id"]: pet["name"] for pet in build.source("pets")}
    for hero in build.source("heroes"):
        KINDS[hero["kind"]]
        [pets[int(pet)] for pet in str(hero["pets"]).split("|") if pet]
        hero["price"] * 2 - 1


class Mistakes(unittest.TestCase):
    def told(self, right, wrong):
        with tempfile.TemporaryDirectory() as folder:
            os.mkdir(folder + "/game")
            for name, text in {"heroes": HEROES.replace(right, wrong, 1), "pets": "id,name\n7,cat\n8,dog\n"}.items():
                with open(f"{folder}/game/{name}.csv", "w", encoding="utf-8") as file:
                    file.write(text)
            build = Build(folder)
            try:
                make(build)
            except Exception as error:
                return os.path.relpath(explain(error, build.sources.values()), folder + "/game")
        return ""

    def test_names_the_cell_and_what_it_may_be(self):
        for right, wrong, told in [
            ("sword", "sword", ""),
            ("sword", "swrod", "heroes.csv:4: kind is 'swrod'. It may be: sword, bow"),
            ("bow", "", "heroes.csv:5: kind is ''. It may be: sword, bow"),
            ("7|8", "7|9", "heroes.csv:4: pets is '9'. It may be: 7, 8"),
            ("20", "much", "heroes.csv:5: price is 'much'. It must be a number."),
            ("kind", "kid", "heroes.csv:4: there is no column 'kind', only id, kid, pets, price"),
        ]:
            self.assertEqual(self.told(right, wrong), told)


if __name__ == "__main__":
    unittest.main()
