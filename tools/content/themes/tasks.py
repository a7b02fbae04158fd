"""What the player is asked to do: daily, weekly and main tasks, the rewards for stages, and the adventure journey."""

from themes.rewards import times

GIFT_EVERY, GIFT_ROUND, LAST_GIFT = 5, 8, 600  # stages between two gifts; gifts that come round; the last stage
FIRST_MISSION = 5001
# The deeds that tasks count. Their numbers are those of standin/deeds.h, which stay.
DEEDS = dict(
    Login=1, ItemSpent=3, ItemUsed=5, StageFought=12, StageWon=13, FastIdle=15, HeroLevelled=21, EquipStrengthened=27,
    ArtifactComposed=28, Draw=40, RuneForged=57, StarLit=61, ArenaFought=70, TowerFloorWon=81, TrialDone=82,
    RelicRunBegun=86, SiteTaken=90, MineCollected=91, BountyDone=95, FriendPointsGiven=101, GuildFought=106,
    GoodsBought=110,
)  # fmt: skip
# What the player has reached, as standin/tasks/goals.cpp knows it
REACHED = {word: word for word in ("stage", "heroes", "hero_level", "castle", "archers", "buildings", "bonds")}


def add_goal(build, goal, counts):
    """What the servers count for a task; the client never reads it."""
    goals = build.table("tables/server/Goals.csv", key="ID")
    deed, _, what = counts.partition(":")
    if deed.islower():
        goals.put(goal, Reached=REACHED[deed])
    else:
        goals.put(goal, Deed=DEEDS[deed], What=what)


def add_tasks(build):
    tasks = build.table("tables/Config_Task.csv", key="TaskID")
    for row in build.source("tasks"):
        tasks.put(row["id"], TaskKind=row["kind"], TaskScr=row["text"], TaskPara=row["times"], TaskPoint=row["points"],
                  Link=row["system"])  # fmt: skip
        add_goal(build, row["id"], row["counts"])
    chains = build.table("tables/Config_Main.csv", key="MainID")
    for row in build.source("main_tasks"):
        for place, step in enumerate(str(row["steps"]).split("|"), 1):
            task = 10000 + row["chain"] * 100 + place
            chains.put(task, TaskType=row["chain"], MainLv=place, MainPara=step,
                       MainDes=row["text"].replace("{n}", step), Reward=times(row["rewards"], place))  # fmt: skip
            add_goal(build, task, row["counts"])


def add_stage_rewards(build):
    stages = build.table("tables/Config_Main1.csv", key="MainID")
    gifts = {row["stage"]: row["gifts"] for row in build.source("stage_gifts")}
    for place, stage in enumerate(range(GIFT_EVERY, LAST_GIFT + 1, GIFT_EVERY), 1):
        gifts.setdefault(stage, gifts.get(stage - GIFT_ROUND * GIFT_EVERY))
        reward = times(gifts[stage], 1) + [(100002, 20 + place * 2)]
        stages.put(20000 + place, TaskType=1, MainLv=place, MainDes=f"通关第{stage}关", MainPara=stage, Reward=reward)


def add_journey(build):
    chapters = build.table("tables/TaskGuide/Config_GuideC.csv", key="Chapter")
    missions = build.table("tables/TaskGuide/Config_GuideM.csv", key="MissionID")
    tasks = build.table("tables/TaskGuide/Config_GuideG.csv", key="GuideID")
    for row in build.source("journey"):
        chapter = row["chapter"]
        if row["title"]:
            chapters.put(chapter, icon=f"chapter_{chapter}", title=row["title"], desctxt=row["text"],
                         Reward=row["reward"])  # fmt: skip
            continue
        mission = FIRST_MISSION + len(missions.rows)
        place = chapter * 100 + 1 + sum(task["Chapter"] == chapter for task in tasks.rows.values())
        missions.put(mission, Type=row["type"], Para2=row["times"], Link=row["system"], Desc1=row["task"],
                     Desc2=row["text"])  # fmt: skip
        tasks.put(row["id"] or place, Chapter=chapter, MissionID=mission, Reward=row["reward"])
        add_goal(build, mission, row["counts"])


def make(build):
    add_tasks(build)
    add_stage_rewards(build)
    add_journey(build)
