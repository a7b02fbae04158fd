"""Whoever mistypes a cell is told where it stands, and nobody else's cell is blamed."""

import os
import tempfile
import unittest

from frame import Build
from mistakes import explain

KINDS = {"bow": 2, "staff": 3, "sword": 1}
SOURCES = {
    "heroes": """# a note
id,kind,pets,price,words

1,sword,7|8,10,
2,bow,,20,"one, {n}"
3,bow,,30,
5,bow,7,40,
""",
    "pets": "id,name\n7,cat\n8,dog\n9,owl\n",
    "pools": "pool,reward\n1,7\n1,7\n",  # whose ids repeat
    "friends": "id,pet\n1,7\n",
}


def make(build):
    pets = {pet["id"]: pet["name"] for pet in build.source("pets") if pet["id"] != 9}
    build.source("pools")
    for hero in build.source("heroes"):
        KINDS[hero["kind"]]
        [pets[int(pet)] for pet in str(hero["pets"]).split("|") if pet]
        hero["price"] * 2 - 1
    friends = [friend["pet"] for friend in build.source("friends")]
    for hero in build.source("heroes"):
        build.table("heroes.csv", key="id").put(hero["id"], Words=hero["words"].replace("{n}", "two"))
    [pets[friend] for friend in friends]


class Mistakes(unittest.TestCase):
    def told(self, name, right, wrong):
        with tempfile.TemporaryDirectory() as folder:
            os.mkdir(folder + "/game")
            for source, text in SOURCES.items():
                with open(f"{folder}/game/{source}.csv", "w", encoding="utf-8") as file:
                    file.write(text.replace(right, wrong, 1) if source == name else text)
            try:
                make(Build(folder))
            except SystemExit as refusal:
                return os.path.relpath(str(refusal), folder + "/game")
            except Exception as error:
                return os.path.relpath(explain(error), folder + "/game")
        return ""

    def test_names_the_cell_and_what_it_may_be(self):
        for name, right, wrong, told in [
            ("heroes", "sword", "sword", ""),
            ("heroes", "sword", "swrod", "heroes.csv:4: kind is 'swrod'. It may be: sword, bow, staff"),
            ("heroes", "bow", "", "heroes.csv:5: kind is ''. It may be: bow, staff, sword"),
            ("heroes", "7|8", "7|9", "heroes.csv:4: pets is '9'. It may be: 7, 8"),
            ("friends", ",7", ",9", "friends.csv:2: pet is '9'. It may be: 7, 8"),  # not the owl itself
            ("heroes", "20", "much", "heroes.csv:5: price is 'much'. It must be a number, as in the other rows"),
            ("heroes", "20", "", "heroes.csv:5: price is empty. It must be a number"),
            ("heroes", "kind", "kid", "heroes.csv:4: there is no column 'kind', only id, kid, pets, price, words"),
            ("heroes", "\n3", "\n2", "heroes.csv:6: id 2 is taken by line 5. The next free one is 3"),
            ("heroes", '{n}"', "{n}", "heroes.csv:5: a quote isn't closed at the end of its cell"),
            ("heroes", "{n}", "{m}", "heroes.csv:5: words has {m}, and nothing takes its place"),
            ("heroes", "{n}", "<#ffc93>", "heroes.csv:5: words has <#ffc93>, and nothing takes its place"),
            ("heroes", ",30,", "，30", "heroes.csv:6: there is no cell for price."),
            ("heroes", ",30,", ",30", ""),  # the words, which most don't have
            ("heroes", '"one, {n}"', "one, {n}", "heroes.csv:5: more cells than columns."),
        ]:
            self.assertEqual(self.told(name, right, wrong)[: len(told) or None], told)


if __name__ == "__main__":
    unittest.main()
