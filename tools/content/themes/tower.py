"""Tower defence: maps with their roads and points, who comes on them, and what units can do only there."""

import json

import text_ids
from themes.battle import Skills
from themes.units import add_skill

BORN, LEAD, KEY, ESCAPE = 1, 2, 3, 4
HEIGHT = 2694
STONE, GUARD = 8008, 50007  # the stone whose guards stand on the roads
FLAG, HORN = 50011, 50012  # of the hand skills
STONE_SKILL = STONE * 10 + 3


class Map:
    """A map's file, as the battle reads it."""

    def __init__(self, **cells):
        self.cells = cells

    def to_csv(self):
        return json.dumps(self.cells, ensure_ascii=False)


def places(text):
    return [[int(number) for number in place.split()] for place in text.split("|")]


def add_maps(build):
    for name in sorted({row["map"] for row in build.source("tower_roads")}):
        of_map = lambda source: [row for row in build.source(source) if row["map"] == name]
        roads = {row["road"]: places(row["places"]) for row in of_map("tower_roads")}
        points = [{"Type": BORN, "Name": road, "x": way[0][0], "y": way[0][1], "route": road} for road, way in roads.items()]
        points += [{"Type": row["type"], "Name": row["name"], "x": row["x"], "y": row["y"]} for row in of_map("tower_points")]
        ends = {tuple(way[-1]) for way in roads.values()}
        points += [{"Type": ESCAPE, "Name": f"end{i}", "x": x, "y": y} for i, (x, y) in enumerate(sorted(ends), 1)]
        ground = [[row[cell] for cell in ("x", "y", "width", "height", "value")] for row in of_map("tower_ground")]
        build.tables[f"batres/tower/tdscene/{name}.tds"] = Map(
            picture=f"batres/batmap/tower_{name}.png", points=points, routes=roads, ground=ground
        )
        for row in of_map("tower_waves"):
            waves = build.table(f"tables/cfgPVE/tower/waves/{name}.csv")
            for place, road in enumerate([row["road"]] if row["road"] else roads):
                waves.add(
                    WaveTime=row["time"], UnitGroup=row["unit"], UnitNum=row["count"], Percent=row["percent"],
                    SpeedPara=1, Born=road, Tip="" if place else row["tip"],
                )  # fmt: skip


def add_skills(build):
    skills = Skills(build)
    add_skill(build, STONE_SKILL, "石头醒了", skills.kinds["guards"], (1,))
    skills.add(STONE_SKILL, "guards", "timer", called=GUARD)
    build.table("tables/Config_Unit.csv", key="UnitID").put(STONE, SklTD2=STONE_SKILL)


def add_hand_skills(build):
    """What the player's hand puts on the roads goes after a while; a horn brings the army that its caller names."""
    battle = build.table("tables/Config_SkillBat.csv", key="SkillID")
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    for unit, seconds, call, name, words in (
        (FLAG, 14, "", "插旗", "旗立住十四秒，城头的箭就落在这里。"),
        (HORN, 40, f"994,{GUARD},1,0,0,3,40|", "吹号", "叫来三名士兵，守住这里四十秒。"),
    ):
        skill = unit * 10 + 3
        battle.put(skill, When="start", Aim="self", Shape="one", Growth=0, OwnEffects=f"{call}317,1,2,0,0,0,{seconds}", Look="call")
        build.table("tables/Config_Trigger.csv", key="TriggerID").put(skill, TriggerSkill=skill)
        text = build.text("skills", text_ids.SKILL + skill * 100 + 1, name=name, desc=words)
        build.table("tables/Config_Skill.csv", key=("SkillID", "SkillLv")).put((skill, 1), UnitLv=1, TextID=text)
        units.put(unit, SklTD2=skill)


def make(build):
    add_hand_skills(build)
    add_maps(build)
    add_skills(build)
