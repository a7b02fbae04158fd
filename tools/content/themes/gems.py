"""Gems: strength grows with their level, a grade multiplies it, and each gem makes its own attributes of it."""

import text_ids
from frame import amount, raise_by

GOLD, DUST = 100001, 106002
GRADES, LEVELS = 10, 60
PROPERTIES = {101: "生命", 102: "攻击", 104: "护甲", 105: "破甲"}
POINT = 15  # a gem's strength is its power too, so one point of it has to bring a lot


def add_skill(build, gem):
    """Every third grade a gem gives its hero a part of what he grew by himself."""
    skills = build.table("tables/Config_DmdSkl.csv", key=("DmdID", "Grade"))
    for grade in range(3, GRADES + 1, 3):
        share = gem["share"] * grade / 3
        skills.put((gem["id"], grade), SkillAttr=[raise_by(gem["skill"], share)],
                   Desc=f"{PROPERTIES[gem['skill']]}提高{amount(gem['skill'], share)}")  # fmt: skip


WORN = "镶在英雄身上，他就更强；升级和升品能让它更好。"
RAW = "4品以上的宝石升品时，抵得上任意一颗宝石。"


def add_gems(build):
    gems = build.table("tables/Config_Dmd.csv", key="DmdID")
    for row in build.source("gems"):
        text = build.text("gems", text_ids.GEM + row["id"], name=row["name"],
                          desc=f"{row['story']}\n{WORN if row['real'] else RAW}")  # fmt: skip
        raises = [(row[f"prop{i}"], round(POINT * row[f"value{i}"], 3)) for i in (1, 2) if row[f"prop{i}"]]
        gems.put(row["id"], TxtID=text, DmdIco=row["id"], Real=row["real"], JobLm=row["job"], BaseAttr=raises)
        if row["skill"]:
            add_skill(build, row)


SAME, SAME_JOB, ANY = 1, 2, 3


def gems_for(grade):
    """What the next grade uses up: pieces in common with the gem, each with its grade and how many."""
    if grade < 4:
        return [(SAME, 1, 1)]
    return [(SAME_JOB, 1, 2), (ANY, 1, 1)] if grade < 7 else [(SAME_JOB, 2, 2), (ANY, 1, 3)]


def make(build):
    add_gems(build)
    grades = build.table("tables/Config_DmdGrade.csv", key="Grade")
    for grade in range(1, GRADES + 1):
        grades.put(grade, LvAttrPer=25 * (grade - 1), LvAttrAdd=grade - 1, ForceAdd=grade,
                   UseLmt=15 * (grade - 1), FrameGrade=grade, Stars=2 if grade in (4, 6, 8, 10) else 1,
                   DownGet=[(DUST, 10 * grade)] if grade > 1 else "",
                   UpNeed=gems_for(grade) if grade < GRADES else "")  # fmt: skip
    levels = build.table("tables/Config_DmdLv.csv", key="DmdLv")
    for level in range(1, LEVELS + 1):
        last = level == LEVELS
        levels.put(level, LvUpAttr=level,
                   UpCost="" if last else [(GOLD, 800 * level), (DUST, 1 + level // 4)])  # fmt: skip
