"""What the heroes' own screens tell: the stories of heroes and bonds, how heroes sound, and recommended teams."""

from frame import numbers

RACES = ("无名之地", "暮光之地", "苍穹之海", "翡翠之森", "赤耀之炎", "王权之剑", "混沌之神")
FIRST_VOICE = 4020000  # + job


def race_of(hero):
    return RACES[hero["id"] // 100 % 100]


def story_of(hero, bonds):
    skills = "和".join(f"「{hero[f'skill{slot}']}」" for slot in (1, 2))
    parts = [
        f"“{hero['quote']}”",
        hero["story"],
        f"{hero['name']}来自{race_of(hero)}，要塞里的人都叫一声“{hero['title']}”。"
        f"城墙上见过{skills}的人，都不会忘记；至于「{hero['skill3']}」，那是天生的。",
    ]
    parts += [f"【{bond['name']}】\n{bond['story']}" for bond in bonds if hero["id"] in numbers(bond["heroes"])]
    return "\n\n".join(parts)


def add_stories(build, heroes):
    bonds = build.source("bonds")
    for unit, hero in heroes.items():
        build.json(f"Z20Text/units/{unit}.json", {"DescTitle": hero["name"], "DescList": [{"Desc01": story_of(hero, bonds)}]})
    for bond in bonds:
        members = [heroes[unit] for unit in numbers(bond["heroes"])]
        parts = [{"Title": "", "Desc": bond["story"]}]
        parts += [{"Title": f"{one['title']}·{one['name']}", "Desc": f"{one['story']}\n“{one['quote']}”"} for one in members]
        build.json(f"Z20Text/fetters/{bond['bond']}.json", {"FetterName": bond["name"], "DescList": parts})


def add_teams(build, heroes):
    teams = build.table("tables/Config_TeamRecom.csv", key="RecomID")
    for row in build.source("recommended_teams"):
        members = [(unit, heroes[unit]["rank"]) for unit in numbers(row["heroes"])]
        teams.put(row["team"], RecomTitle=row["title"], TeamHeroID=members, RecomDes=row["text"])


def make(build):
    heroes = {hero["id"]: hero for hero in build.source("heroes")}
    add_stories(build, heroes)
    add_teams(build, heroes)


def finish(build):
    looks = build.table("tables/Config_Res.csv", key="resid")
    for hero in build.source("heroes"):
        looks.put(hero["id"], YXshowSFX=FIRST_VOICE + hero["job"])
