"""What stands in the fortress: defence buildings with their talents, the mine and the temple."""

import text_ids
from frame import add, amount, raise_by
from themes.growth import TOP_LEVEL

GOLD, GEMS = 100001, 100002
BUILDING_LEVELS, SLOTS, STATUE_LEVELS, MAGIC_LEVELS, MINE_LEVELS = 150, 60, 60, 60, 30
FREE_STARS = 3  # of each constellation, before the hall has a level of its own
MINER = 9000  # a figure without a unit
PHASES, PHASE_LEVELS = 5, 10
RACES = {1: "暮光", 2: "苍穹", 3: "翡翠", 4: "赤耀", 5: "王权", 6: "混沌"}
WHOM = {1: "所有领军", 2: "所有远征军", 3: "城堡", 4: "所有弓箭手", 5: "所有建筑", 6: "所有法师"}


def add_buildings(build):
    units = {row["id"]: row for row in build.source("units")}
    buildings = build.table("tables/Config_Building.csv", key="BuildingID")
    levels = build.table("tables/Config_BuildingUp.csv", key=("BuildingID", "BuildingLv"))
    for row in build.source("buildings"):
        unit = units[row["id"]]
        buildings.put(
            row["id"], BuildingRes=f"unit_{row['id']}", ActiveItemID=unit["item"], ActiveItemNum=unit["count"],
            MaxLv=BUILDING_LEVELS, TechLv=10, AttSpeed=row["speed"], TextID=text_ids.UNIT + row["id"],
        )  # fmt: skip
        for level in range(1, BUILDING_LEVELS + 1):
            levels.put(
                (row["id"], level), TechPoint=(level - 1) // 10,
                UpCostItem1=GOLD, UpCostNum1=int(400 * level**1.5) // 100 * 100,
                UpCostItem2=row["material"], UpCostNum2=2 + level // 3, BuildingAttr=10 + 3 * (level - 1), Lmt=level,
            )  # fmt: skip


def add_talents(build):
    """The same talents for every building; the id says building, branch and depth."""
    techs = build.table("tables/Config_BuildingTech.csv", key=("TechID", "TechLv"))
    for building in build.source("buildings"):
        for row in build.source("building_techs"):
            tech = building["id"] * 100 + row["branch"] * 10 + row["depth"]
            above = [tech - 1, row["after"]] if row["after"] else ""
            for level in range(1, row["levels"] + 1):
                value = row["value"] * level
                text_id = text_ids.TECH + tech % 100_000 * 10 + level
                text = build.text("talents", text_id, name=row["name"], desc=row["text"] + amount(row["prop"], value))
                techs.put(
                    (tech, level), TechIco=f"tech_{row['branch']}{row['depth']}", BuildingID=building["id"],
                    BigBranch=row["branch"], SmlBranch=row["depth"], PreUppers=row["before"], PreTech=above,
                    TechAttr=[raise_by(row["prop"], value)], TextID=text,
                )  # fmt: skip


def breakthrough(build):
    """The heroes' level from which the hall's own takes its place."""
    return next(row["value"] for row in build.source("constants") if row["constant"] == "upSpiritMinLv")


def add_hall(build):
    hall = build.table("tables/Config_HallValor.csv", key="ShrineLv")
    for step, level in enumerate(range(breakthrough(build), TOP_LEVEL + 1), 1):
        hall.put(level, UpCostID1=GOLD, UpCostNum1=20000 * step, UpCostID2=112000, UpCostNum2=10 * step,
                 UpCostID3=102002, UpCostNum3=5 * step)  # fmt: skip
    slots = build.table("tables/Config_Shrine.csv", key="ShrineID")
    for slot in range(1, SLOTS + 1):
        slots.put(slot, CostItem1=0 if slot <= 3 else 5 + slot, CostItem2=0 if slot <= 3 else 50 + 25 * (slot - 3))


def add_stars(build):
    stars = build.table("tables/Config_StarTemple.csv", key=("ProtossType", "ProtossId"))
    levels = build.table("tables/Config_StarTemples.csv", key=("ProtossId", "ConstelPhase", "ProtossLv"))
    for row in build.source("stars"):
        step = 0
        for place in range(1, 10):
            star = row["kind"] * 100 + place
            text = build.text("stars", text_ids.STAR + star, name=f"{row['constellation']}·{row[f'star{place}']}",
                              desc=f"{row['constellation']}的星光，提升{WHOM[row['kind']]}的属性。")  # fmt: skip
            hall = breakthrough(build) + 10 * (place - FREE_STARS - 1) if place > FREE_STARS else 0
            stars.put((row["kind"], star), FrontProtossId=star - 1 if place > 1 else 0, ProUnlockCon=hall,
                      MaxLv=PHASES * PHASE_LEVELS, TextID=text)  # fmt: skip
            for phase in range(1, PHASES + 1):
                for level in range(1, PHASE_LEVELS + 1):
                    step += 1
                    raises = [add(row[f"prop{i}"], row[f"value{i}"] * step) for i in (1, 2)]
                    levels.put((star, phase, level), Score=step, ProtossAttr=raises,
                               UpCost=[(112001, 1 + place + phase)])  # fmt: skip


def add_statues(build):
    levels = build.table("tables/Config_StatueLv.csv", key=("Statue", "StatueLv"))
    for statue in range(1, 5):
        for level in range(STATUE_LEVELS + 1):
            raises = [add(101, 60 * level), add(102, 8 * level), add(104, 4 * level)] if level else ""
            levels.put((statue, level), UpCost=50 + 25 * level, AttrAdd=raises, Force=2 * level)
    crystals = build.table("tables/Config_Statue.csv", key=("Statue", "UniteGrow"))
    for statue in range(1, 5):
        for growth in range(1, 16):
            crystals.put((statue, growth), Point=5 * growth)


def add_magic(build):
    levels = build.table("tables/Config_BuilMagic.csv", key=("PartType", "PartLv"))
    for race, name in RACES.items():
        for level in range(MAGIC_LEVELS + 1):
            raises = [add(101, 50 * level), add(102, 7 * level)] if level else ""
            levels.put((race, level), Lmt=4 * level, UpCostItem=112002, UpCostItemNum=5 + 2 * level, RelicAttr=raises,
                       BuilMagicWri=f"{name}之源第{level}级，{name}英雄的生命与攻击提高。", Score=2 * level)  # fmt: skip


def add_mine(build):
    build.table("tables/Config_Res.csv", key="resid").put(MINER, ResName="kuanggong", shadow=1, ResHead="head_hero000_ty")
    mine = build.table("tables/Config_MainMine.csv", key="MineID")
    for level in range(1, MINE_LEVELS + 1):
        last = level == MINE_LEVELS
        mine.put(level, MinerNum=2 + level // 3, Yield=2400 * level, LvUpCost1=0 if last else 5000 * level * level,
                 LvUpCost2=0 if last else 5 + level * 2, Reserves=2400 * level * (2 + level // 3) * 2)  # fmt: skip


def make(build):
    add_buildings(build)
    add_talents(build)
    add_hall(build)
    add_stars(build)
    add_statues(build)
    add_magic(build)
    add_mine(build)
