"""What goes with the player's way along the campaign: early help, what opens next, and how far the world has come."""

from frame import numbers

FIRST_DAY, EACH_DAY, DAYS = 150, 10, 1000  # the world's level: where it starts and how it rises, for so many days
NAMED = 2  # systems that a hint names


def add_energy(build):
    table = build.table("tables/cfgPVE/Config_BattleDef.csv", key="PlayID")
    for row in build.source("stage_energy"):
        table.put(row["stage"], MPAdd=[(hero, row["energy"]) for hero in numbers(row["heroes"])])


def openings(build):
    """The systems that each stage opens, without the tabs that come with their own window."""
    windows = {(row["root1"], row["root2"]): row["stage"] for row in build.source("systems") if not row["root3"]}
    opened = {}
    for row in build.source("systems"):
        if row["stage"] and not (row["root3"] and windows.get((row["root1"], row["root2"])) == row["stage"]):
            opened.setdefault(row["stage"], []).append(row)
    return sorted(opened.items())


def guided(build):
    """The stages after which a guide takes the player by the hand."""
    opens = {row["id"]: row["stage"] for row in build.source("systems")}
    led = [row for row in build.source("guides") if not row["begins"]]
    begins = {opens[row["guide"]] if row["from"] == "" else row["from"] for row in led}
    goes_on = {row["stage"] for row in build.source("guide") if row["stage"]}
    return (begins | goes_on) - {0}


def add_victory_words(build):
    """A victory tells what opens next; one that has opened something big doesn't hurry on to the next stage."""
    hints = build.table("tables/cfgPVE/Config_BattleOpen.csv", key="BattleID")
    buttons = build.table("tables/cfgPVE/Config_BattleConfirm.csv", key="BattleID")
    cleared, calm = 0, guided(build)
    for stage, systems in openings(build):
        names = "、".join(system["name"] for system in sorted(systems, key=lambda row: row["root3"] > 0)[:NAMED])
        hints.put(cleared, FucOpenDes=f"通关第{stage}关，开启{{0x00FF00{names}}}")
        if any(system["tip"] for system in systems):
            calm.add(stage)
        cleared = stage
    for stage in sorted(calm):
        buttons.put(stage + 1, Confirm="确认")
    hints.put(cleared, FucOpenDes="城里的门都开了。再往前，只有灰潮。")


def add_world_levels(build):
    table = build.table("tables/cfgPVE/Config_BattleLv.csv", key="Day")
    for day in range(1, DAYS + 1):
        table.put(day, BattleR=FIRST_DAY + EACH_DAY * (day - 1))


def make(build):
    add_energy(build)
    add_victory_words(build)
    add_world_levels(build)
