"""Tower defence: its chapters and levels, what they bring, and what units cost there."""

from themes.tower import FLAG, HORN, STONE

FOLDER = "tables/cfgPVE/tower/"
COIN, GEMS, GOLD, TRAINING = 105004, 100002, 100001, 102001
HERO, LEADER, ARMY, BUILDING = 1, 2, 4, 8  # kinds of unit
FIRST_BOSS = 31000
ATTACKS_A_SECOND = 116

FIRST_WAVE, BETWEEN_WAVES = 8, 16  # seconds
WAVE_GROWTH = 14  # percent of strength that each wave has more
HARD = dict(strength=1.7, lives=10, yields=2)

CONSTANTS = {
    "LeadLife": (15, 0),  # seconds until the leader is back
    "ArchSkl": (FLAG, 30),  # and the seconds in which both skills charge
    "ArmyCall": (HORN, 30),
    "InitPer": (1.5, 0),
    "ArchPerSkl": (0.15, 0.6),
    "ArmyPerCall": (0.15, 0.6),
    "AutoLife": (4, 0.05),
    "DayBox": (COIN, 20),  # for each level that has all its stars
}

# What the first level costs, what each further one costs more than the second, the second's price, the gain, levels.
# An upgrade gives a little less for its gold than a new unit, but needs no point, and the good points are few.
UP_HERO, UP_BUILDING, UP_STONE, UP_LEADER, UP_FLAG = 1, 2, 3, 4, 5
UPGRADES = {
    UP_HERO: dict(first=120, second=80, step=25, gain=0.5, levels=10),
    UP_BUILDING: dict(first=80, second=60, step=25, gain=0.6, levels=5),
    UP_STONE: dict(first=100, second=70, step=25, gain=0.6, levels=5),
    UP_LEADER: dict(first=0, second=8, step=4, gain=0.25, levels=10),  # in monsters beaten
}


def add_upgrades(build):
    rows = build.table(FOLDER + "Config_T_UpCost.csv", key=("UpID", "Level"))
    for number, up in UPGRADES.items():
        for level in range(1, up["levels"] + 1):
            price = up["first"] if level == 1 else up["second"] + up["step"] * (level - 2)
            rows.put((number, level), Costs=price, Bonus=up["gain"] * (level - 1))
    rows.put((UP_FLAG, 1), Props=[(ATTACKS_A_SECOND, 3)])

    units = build.table("tables/Config_Unit.csv", key="UnitID")
    by_kind = {LEADER: UP_LEADER, BUILDING: UP_BUILDING}
    for hero in build.source("heroes"):
        units.put(hero["id"], TDup=UP_HERO)
    for unit in build.source("units"):
        if unit["kind"] in by_kind:
            units.put(unit["id"], TDup=by_kind[unit["kind"]])
    units.put(STONE, TDup=UP_STONE, Assemble=True)
    units.put(FLAG, TDup=UP_FLAG)
    units.put(HORN, Assemble=True)


def add_waves(build, level):
    """Gives the file's name, and whether a boss comes."""
    name = f"level_{level['chapter']}_{level['index']}"
    roads = [row["road"] for row in build.source("tower_roads") if row["map"] == level["map"]]
    waves = [tuple(map(int, wave.split("x"))) for wave in level["waves"].split()]
    table = build.table(f"{FOLDER}waves/{name}.csv")
    for number, (unit, count) in enumerate(waves):
        boss = unit > FIRST_BOSS
        tip = "首领来了！" if boss else "最后一波！" if number == len(waves) - 1 else ""
        for place, road in enumerate(roads[:count]):
            table.add(
                WaveTime=FIRST_WAVE + BETWEEN_WAVES * number, UnitGroup=unit, UnitNum=len(range(place, count, len(roads))),
                Percent=90 if boss else 80 + WAVE_GROWTH * number, SpeedPara=1, Born=road, Tip="" if place else tip,
            )  # fmt: skip
    return name, any(unit > FIRST_BOSS for unit, _ in waves)


def add_chapter(build, chapter):
    number = chapter["chapter"]
    build.table(FOLDER + "Config_T_Chapter.csv", key="Chapter").put(
        number, Name=chapter["name"], Story=chapter["story"], CellBkg=f"TF_zjRk{number}", MapBkg="tower_" + chapter["land"]
    )
    levels = [level for level in build.source("tower_levels") if level["chapter"] == number]
    waves = [add_waves(build, level) for level in levels]
    for hard in (1, 2):
        mode = HARD if hard == 2 else dict(strength=1, lives=20, yields=1)
        yields = mode["yields"] * (1 + 0.5 * (number - 1))
        for level, (file, boss) in zip(levels, waves):
            first = [(COIN, 200 if boss else 100), (GEMS, 60 if boss else 20), (GOLD, 20_000)]
            build.table(FOLDER + "Config_T_Level.csv", key="Level").put(
                1000 * number + 100 * hard + level["index"], Chapter=number, Hard=hard, Index=level["index"],
                Name=level["name"], Map=level["map"], Waves=file, Gold=level["gold"], Lives=mode["lives"], Pool=1,
                Diff=round(chapter["strength"] * level["factor"] * mode["strength"], 2), Place=[level["x"], level["y"]],
                Icon="level_boss" if boss else f"level_{hard}",
                FirstReward=[(item, round(count * yields)) for item, count in first],
            )  # fmt: skip
        for box, stars in enumerate((len(levels) * 3 // 2, len(levels) * 3), 1):
            inside = [(COIN, 200), (GEMS, 50), (TRAINING, 5000)]
            build.table(FOLDER + "Config_T_StarReward.csv", key="ID").put(
                100 * number + 10 * hard + box, Chapter=number, Hard=hard, Stars=stars,
                Reward=[(item, round(count * yields * box)) for item, count in inside],
            )  # fmt: skip


def make(build):
    for key, (first, second) in CONSTANTS.items():
        build.table(FOLDER + "Config_T_Const.csv", key="Key").put(key, Value1=first, Value2=second)
    build.table(FOLDER + "Config_T_Pool.csv", key="PoolID").put(1, Kinds=[HERO, BUILDING, LEADER, ARMY], Banned=[])
    add_upgrades(build)
    for chapter in build.source("tower_chapters"):
        add_chapter(build, chapter)
