"""Towers, daily challenges, daily trials and the five dragons. All are as strong as some stage of the campaign."""

import math

from themes.campaign import strength_of_stage

GOLD, GEMS, EXP, DUST, BRICKS, WHETSTONE = 100001, 100002, 102001, 102002, 102005, 111001
TICKET, HIGH_TICKET, CALL, STONE = 103001, 103002, 103004, 103009
TEXTS = 728000000
OPEN, LOCK, FIGHT, MUSIC = 2070001, 2030009, 2010001, 1021001

# kind: the colour of its name, its floors, the copies of five floors in a row
TOWERS = {
    20101: ("#ffe9a8", 200, [20101, 20111, 20121, 20101, 20131]),
    20102: ("#d8c0ff", 100, [20102] * 4 + [20112]),
    20103: ("#b8e4ff", 100, [20103] * 4 + [20113]),
    20104: ("#c0f0b8", 100, [20104] * 4 + [20114]),
    20105: ("#ffc0a0", 100, [20105] * 4 + [20115]),
}
# kind: what it gives and how much a floor, its enemies (none: one boss), what the keeper advises
CHALLENGES = {
    20301: ([(GOLD, 12000)], None, "只有一位首领，倒下又会更强地回来。带上最能打单个目标的英雄。"),
    20302: ([(EXP, 3000)], [30016, 30018, 30012], "敌人成群结队地来，能打一大片的法师最合适。"),
    20303: ([(DUST, 12)], [30020, 30023, 30021], "这里的敌人皮糙肉厚，别忘了带一位辅助。"),
    20304: ([(WHETSTONE, 2), (BRICKS, 30)], [30004, 30024, 30025], "他们跑得很快，射手和会减速的英雄能把他们拦在半路。"),
}
TRIALS = {20401: (104009, 20), 20402: (106002, 10), 20403: (112001, 8), 20404: (106001, 6)}
CHALLENGE_FLOORS, TRIAL_STAGES = 40, 15
DRAGON_RANKS = [(1, 1, 12), (2, 2, 10), (3, 3, 8), (4, 10, 6), (11, 30, 4), (31, 100, 3), (101, 0, 2)]


def as_strong_as(stage, share=1.0):
    return round(strength_of_stage(stage) * share, 3)


def add_towers(build):
    floors = build.table("tables/Config_ClimbTower.csv", key=("TowerKind", "TowerH"))
    for look, (kind, (colour, count, copies)) in enumerate(TOWERS.items(), 1):
        build.table("tables/Config_ClimbTowerFuc.csv", key="TowerKind").put(
            kind, ResFuc=f"tower{look}", ResDoor=f"door{look}", ResBak=f"bg{look}", mp3=MUSIC, sfxOpen=OPEN, sfxLock=LOCK,
            TitleColor=colour, ResEffect="DX_guang|play"
        )  # fmt: skip
        build.table("tables/Config_ClimbTowerFloor.csv", key="FloorRes").put(
            look, sfxOpen=OPEN, sfxLock=LOCK, sfxFight=FIGHT, ResDoor=f"door{look}", ResFloor=f"floor{look}", ResEffect="DX_men|play"
        )
        for floor in range(1, count + 1):
            extra = [(HIGH_TICKET if look == 1 else CALL, 1), (GEMS, 100)] if floor % 10 == 0 else [(GEMS, 100), (STONE, 2)]
            floors.put(
                (kind, floor), PassReward=[(GOLD, 4000 + 600 * floor), (EXP, 1000 + 200 * floor), (GEMS, 10)],
                AcvReward=extra if floor % 5 == 0 else "", CopyID=copies[(floor - 1) % 5], ResFloor=look,
                CopyDiff=as_strong_as(30 + 2.5 * floor, 1.25 + math.sqrt(floor) / 7 if look == 1 else 0.9 + math.sqrt(floor) / 9),
            )  # fmt: skip
    for level, floor in enumerate([1, *range(10, 201, 10)], 1):
        build.table("tables/Config_ClimbTowerDR.csv", key="TowerH").put(
            floor, RewardLv=level, DayReward=[(GEMS, 15 + 5 * level), (GOLD, 10000 * level), (DUST, 5 * level)]
        )


def add_challenges(build):
    heroes = sorted(build.source("heroes"), key=lambda hero: -hero["rank"])
    for look, (kind, (gains, enemies, advice)) in enumerate(CHALLENGES.items(), 1):
        job = {1: 1, 2: 3, 3: 4, 4: 2}[look]
        advised = [hero for hero in heroes if hero["job"] == job or (look == 1 and hero["rank"] == 15)]
        build.table("tables/Config_DailyChallengeFuc.csv", key="ChallengeType").put(
            kind, clockSec=90 if enemies else 60, CopyID=kind, TriggerAttr="" if enemies else "boss/hoard", ClgNum=2,
            RecomHero=[(hero["id"], 5) for hero in advised], RewardShow=[gains[0][0], TICKET], titleImg=f"title{look}",
            bkgImg=f"cell{look}", bkgImg2=f"sub{look}", tipsImg=f"tips{look}", tipsImg2=f"tips{look}", sfxOpen=OPEN,
            sfxLock=LOCK, PointDescId=build.text("instances", TEXTS + kind, desc=advice),
        )  # fmt: skip
        for turn, unit in enumerate(enemies or []):
            waves = build.table(f"tables/cfgPVE/waves/tz/t{kind}_{turn}.csv")
            for time, who in ((0, unit), (2, enemies[turn - 1])):
                waves.add(WaveTime=time, UnitGroup=who, UnitNum=5, Percent=100, SpeedPara=1.3, WaveLayout="", Tip="")
        for floor in range(1, CHALLENGE_FLOORS + 1):
            build.table("tables/Config_DailyChallenge.csv", key=("ChallengeType", "Floor")).put(
                (kind, floor), Rewards=[(item, count * (2 + floor)) for item, count in gains] + [(TICKET, 1 + floor // 10)] * (floor >= 3),
                CopyDiff=as_strong_as(14 + 10 * floor, 2.2), MonsterNum=10, MonsterFile=f"t{kind}_{floor % 3}" if enemies else "",
            )  # fmt: skip
    for round_ in range(18):
        build.table("tables/boss/hoard.csv").add(Unit=31007, Kind=1, Value="", Percent=round(40 * 1.6**round_), Tip="")


def add_trials(build):
    for kind, (item, count) in TRIALS.items():
        for stage in range(1, TRIAL_STAGES + 1):
            opens = 20 + 10 * (stage - 1) + 2 * (stage - 1) ** 2
            build.table("tables/Config_DailyTrial.csv", key=("TrialType", "TrialNum")).put(
                (kind, stage), PassReward=[(item, count * (1 + stage) // 2), (GOLD, 8000 * stage)], UnlockLv=opens,
                CopyID=kind, CopyDiff=round(strength_of_stage(opens) * (1.2 + stage**2 / 200), 3),
            )  # fmt: skip


def add_dragons(build):
    for number in range(1, 6):
        unit = next(row for row in build.source("units") if row["id"] == 31100 + number)
        build.table("tables/Config_Dragons.csv", key="DragonKind").fill(
            20600 + number, clockSec=90, CopyID=20600 + number, TriggerAttr=f"boss/dragon{number}",
            TriggerAct=f"boss/dragon{number}_acts", DragonBg=f"ditu{number}", DragonPic=f"long{number}",
            SkillId=[unit["id"] * 10 + 1, unit["id"] * 10 + 2], DamageBonus=50,
            TextID=build.text("instances", TEXTS + 20600 + number, name=unit["name"], desc=unit["story"]),
        )  # fmt: skip
    for first, last, share in DRAGON_RANKS:
        build.table("tables/Config_DragonsRank.csv", key="Rank1").put(
            first, Rank2=last, RankPassReward=[(GEMS, 50 * share), (HIGH_TICKET, share // 2), (DUST, 30 * share)]
        )


def make(build):
    add_towers(build)
    add_challenges(build)
    add_trials(build)
    add_dragons(build)
