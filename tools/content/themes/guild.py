"""Guilds: their levels, positions, donations and log, the two lairs and the demon hunt."""

import text_ids
from themes.campaign import strength_of_stage

GOLD, GEMS, EXP, DUST, BRICKS, COIN = 100001, 100002, 102001, 102002, 102005, 102013
TICKET, HIGH_TICKET, WHETSTONE, FINE_WHETSTONE = 103001, 103002, 111001, 111002
LAIR, ELITE_LAIR, HUNT = 11101, 11102, 11103

RIGHTS = ("ModifyName", "ModifyDecl", "ModifyFlag", "ModifyCondi", "ReviewAppli", "KickMember", "ActivateBoss",
          "AppointVicePre", "AppointElder")  # fmt: skip
POSITIONS = {2: ("会长", "111111111"), 4: ("副会长", "111111101"), 6: ("长老", "000011000"), 8: ("成员", "000000000")}
DONATIONS = [
    ("修缮屋顶", "大厅又漏雨了，正好滴在会长的椅子上。", (GOLD, 20000), 30),
    ("加高院墙", "多一块青砖，夜里就少一分担心。", (BRICKS, 10), 40),
    ("请大家吃饭", "没有什么是一锅蘑菇汤解决不了的。", (GEMS, 50), 80),
]
# The time, who it was, and one word more; a line ends with the third.
LOG = [
    "升起旗帜，创建了公会", "加入了公会", "离开了公会", "被请出了公会，经手人：%s", "的职位变为%s", "把公会改名为：%s",
    "重写了公会宣言", "换了一面新旗帜", "调整了入会条件", "捐献了物资，建设度 +%s", "参加了围剿，造成伤害 %s",
    "开启了精英幽暗巢穴", "添上最后一块砖，公会升到%s级",
]  # fmt: skip
# kind: tries, its enemies, who waits on every fifth floor, the stage that the first floor is like, its whetstone
LAIRS = {
    LAIR: (3, [30001, 30013, 30003, 30014, 30002, 30008], 31007, 20, WHETSTONE),
    ELITE_LAIR: (2, [30004, 30025, 30005, 30024, 30007, 30009], 31004, 60, FINE_WHETSTONE),
}
FLOORS, DEMON = 60, 31005
HUNT_TIERS = [10, 30, 60, 100, 160, 250, 400, 600, 1000, 1600, 2500, 4000]  # in ten thousands
HUNT_RANKS = [(1, 12), (2, 10), (3, 8), (5, 6), (10, 4), (20, 3), (50, 2)]


def add_hall(build):
    for level in range(1, 11):
        build.table("tables/union/Config_GuildLv.csv", key="GuildLv").put(
            level, Construction=400 * level + 100 * level**2, MemberLimit=4 + 4 * level, PresidentNum=1,
            VicePreNum=1 + level // 5, ElderNum=2 + level // 2,
            DailyReward=[(COIN, 40 + 20 * level), (GOLD, 10000 * level), (GEMS, 10 + 5 * level)],
        )  # fmt: skip
    for position, (name, rights) in POSITIONS.items():
        build.table("tables/union/Config_GuildPosition.csv", key="PositionId").put(
            position, PositionName=name, **dict(zip(RIGHTS, rights))
        )
    for task, (name, story, gift, coins) in enumerate(DONATIONS, 1):
        build.table("tables/union/Config_Guildtask.csv", key="TaskId").put(
            task, GuildLv=1, DonateItem=[gift], TaskName=name, TaskDesc=story, TaskReward=[(COIN, coins), (EXP, 50 * coins)]
        )
    for line, words in enumerate(LOG, 1):
        text = build.text("guild_log", text_ids.GUILD_LOG + line, desc="%s  %s " + words)
        build.table("tables/union/Config_Journal.csv", key="JournalId").put(line, JournalDesc=words, TextID=text)


def add_lairs(build):
    for kind, (tries, enemies, keeper, stage, stone) in LAIRS.items():
        build.table("tables/union/Config_GuidBOSSFuc.csv", key="ChallengeType").put(
            kind, ClgNum=tries, ClockSec=120, CopyID=kind, RewardShow=[(COIN, 45), (GOLD, 11000), (stone, 1)]
        )
        for turn in range(5):
            waves = build.table(f"tables/cfgPVE/waves/gh/g{kind}_{turn}.csv")
            for time, unit, count in ((0, enemies[turn], 5), (2, enemies[turn + 1], 4) if turn else (2, keeper, 1)):
                waves.add(WaveTime=time, UnitGroup=unit, UnitNum=count, Percent=100, SpeedPara=1.3, WaveLayout="", Tip="")
        for floor in range(1, FLOORS + 1):
            build.table("tables/union/Config_GloomyLair.csv", key=("ChallengeType", "Floor")).put(
                (kind, floor), MonsterNum=9 if floor % 5 else 6, MonsterFile=f"g{kind}_{floor % 5}",
                CopyDiff=round(strength_of_stage(stage + 7 * floor) * (1.5 if kind == LAIR else 1), 3),
                PassReward=[(COIN, 40 + 5 * floor), (GOLD, 10000 + 1000 * floor), (stone, 1 + floor // 4)],
            )  # fmt: skip


def add_hunt(build):
    build.table("tables/union/Config_GuidBOSSFuc.csv", key="ChallengeType").put(
        HUNT, ClgNum=2, ClockSec=90, CopyID=HUNT, TriggerAttr="hunt", TriggerAct="hunt_acts",
        RewardShow=[(COIN, 60), (GOLD, 20000)],
    )  # fmt: skip
    tips = {0: "魔王从王座上站起来了。", 3: "他摘下了手套。", 6: "他开始认真了！", 9: "整座大殿都在发抖！"}
    for round_ in range(20):
        build.table("tables/union/hunt.csv").add(
            Unit=DEMON, Kind=1, Value="", Percent=round(100 * 1.6**round_), Tip=tips.get(round_, "")
        )
    for time, skill, tip in ((14, 1, "他举起了剑……"), (36, 2, "王座在召唤！"), (58, 1, "他举起了剑……"), (78, 2, "最后的号令！")):
        build.table("tables/union/hunt_acts.csv").add(Time=time, Trigger=DEMON * 10 + skill, Tip=tip)
    for tier, damage in enumerate(HUNT_TIERS, 1):
        third = (HIGH_TICKET, 1) if tier % 4 == 0 else (TICKET, 1) if tier % 2 == 0 else (DUST, 10 * tier)
        build.table("tables/union/Config_GuildHurt.csv", key="WaveGrade").put(
            tier, Damage=damage * 10000, ChallengeType=HUNT, Reward=[(COIN, 20 + 10 * tier), (GOLD, 5000 * tier), third]
        )
    for rank, share in HUNT_RANKS:
        build.table("tables/union/Config_RankingRew.csv", key=("WaveType", "Rank")).put(
            (HUNT, rank), Reward=[(GEMS, 15 * share), (COIN, 40 * share), (DUST, 10 * share)]
        )


def make(build):
    add_hall(build)
    add_lairs(build)
    add_hunt(build)
