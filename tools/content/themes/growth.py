"""How everything grows: hero levels, grades and wake-up, the castle, its archers, armies and leaders."""

import text_ids

TOP_LEVEL = 300
WAKE_LEVELS = 10
FREE_LEVELS = 60  # so far a hero may be ahead of the temple's shared level, which is that of the fifth best
GREEN, BLUE, PURPLE, ORANGE, RED, RAINBOW = range(2, 8)
COLOR_NAMES = {GREEN: "绿", BLUE: "蓝", PURPLE: "紫", ORANGE: "橙", RED: "红", RAINBOW: "彩"}
FRAMES = {GREEN: "lv01", BLUE: "lan02", PURPLE: "zi03", ORANGE: "huang04", RED: "hong05", RAINBOW: "huang05"}
# The colour of each grade; a further grade of the same colour has one star more.
GRADES = [GREEN, GREEN, BLUE, BLUE, PURPLE, PURPLE, ORANGE, ORANGE, ORANGE, RED, RED, RED, RAINBOW, RAINBOW, RAINBOW]

# What each grade's step to the next one takes: (grade, number) of the same hero, of its race, of any heroes.
NONE = (0, 0)
STEPS = [
    ((1, 1), NONE, NONE),
    (NONE, (2, 1), NONE),
    ((3, 1), NONE, NONE),
    (NONE, (3, 2), NONE),
    ((4, 1), NONE, NONE),
    (NONE, (5, 1), (4, 1)),
    ((5, 1), NONE, NONE),
    (NONE, (6, 1), (5, 1)),
    ((5, 1), (6, 1), NONE),
    ((5, 1), (6, 1), (5, 1)),
    ((6, 1), (6, 1), NONE),
    ((6, 1), (7, 1), NONE),
    ((7, 1), (7, 1), NONE),
    ((7, 2), (7, 1), NONE),
    (NONE, NONE, NONE),
]


def smooth(value):
    """A price that people can read: two digits, then zeros."""
    value = int(value)
    step = 10 ** max(len(str(value)) - 2, 0)
    return value // step * step


def add_hero_levels(build):
    table = build.table("tables/Config_LevelUp.csv", key="Level")
    spent = [0, 0, 0]
    for level in range(1, TOP_LEVEL + 1):
        steps = [smooth(50 * level**1.6), smooth(20 * level**1.3), (level + 1) // 2 if level % 10 == 9 else 0]
        if level == TOP_LEVEL:
            steps = [0, 0, 0]
        table.put(
            level, HeroS=1 + level // 50, HeroAttr=1 + 0.08 * (level - 1) + 0.0008 * (level - 1) ** 2,
            **{f"LevelUpCost{slot + 1}": cost for slot, cost in enumerate(steps)},
            **{f"Cost{slot + 1}All": cost for slot, cost in enumerate(spent)},
        )  # fmt: skip
        spent = [total + step for total, step in zip(spent, steps)]

    caps = build.table("tables/Config_LevelUpLmt.csv", key="PriestsLv")
    caps.put(1, HeroMaxLv=FREE_LEVELS)
    for cap in range(FREE_LEVELS + 20, TOP_LEVEL + 1, 20):
        caps.put(cap - FREE_LEVELS, HeroMaxLv=cap)


def grade_name(grade):
    color = GRADES[grade - 1]
    stars = grade - 1 - GRADES.index(color)
    return color, stars, COLOR_NAMES[color] + (f"+{stars}" if stars else "")


def add_grades(build):
    table = build.table("tables/Config_Grade.csv", key=("UnitType", "HeroGrade"))
    for group in (1, 2):
        for grade in range(1, len(GRADES) + 1):
            color, stars, name = grade_name(grade)
            same, race, anyone = STEPS[grade - 1]
            if group == 2 and race != NONE:  # royal heroes are few, so any hero will do
                race, anyone = NONE, (race[0], race[1] + anyone[1])
            needs = {}
            for slot, (need, count) in enumerate((same, race, anyone), 1):
                needs |= {f"NeedHeroG{slot}": need, f"NeedHeroN{slot}": count}
            text = build.text("grades", text_ids.GRADE + grade, name=name, desc=name)
            table.put(
                (group, grade), GradeName=name, GradeColor=color, Decomp=[5 * grade * grade, 100 * grade * grade],
                MaxLv=TOP_LEVEL // len(GRADES) * grade, HeroStar=[color - 1, stars], HeroColor=color, TextID=text,
                TxtID=text, GradeAttr=1.2 ** (grade - 1), GradeAttrAdd=(grade - 1) // 2, **needs
            )  # fmt: skip


def add_frames(build):
    """Cards are framed in their grade's colour; leaders and armies have theirs by level."""
    table = build.table("tables/Config_GradeFrm.csv")

    def add(kind, color, name, **cells):
        cells = {"UnitGrade": 0, "UnitLv": 0, "BigFrmStar": "", **cells}
        table.add(UnitType=kind, GradeName=name, BigFrm="QYX_" + FRAMES[color], BigFrm1="YX_" + FRAMES[color], **cells)

    for grade in range(1, len(GRADES) + 1):
        color, stars, name = grade_name(grade)
        add(1, color, name, UnitGrade=grade, BigFrmStar=[f"star_{color - 1}", stars])
    for place, color in enumerate(COLOR_NAMES):
        for kind in (2, 4):
            add(kind, color, COLOR_NAMES[color], UnitLv=(20, 40, 70, 100, 150, TOP_LEVEL)[place])
        for kind in (8, 11, 12, 13):
            add(kind, color, COLOR_NAMES[color], UnitGrade=place + 1)


def add_wake_up(build):
    table = build.table("tables/Config_GradeS.csv", key="WakeLv")
    for level in range(WAKE_LEVELS + 1):
        shares = {101: 0.04, 102: 0.04, 104: 0.03, 105: 0.03}
        attributes = [(prop, share * level, 3, 3) for prop, share in shares.items()] + [(214, 0.01 * level, 2, 0)]
        table.put(level, NeedNum=min(level, 1), NeedCoin=20000 * level * level, WakeAttr=attributes, ForceP=4 * level)


def add_curve(build, curve, start, segments):
    """Segments of (last level, step at the start, step at the end); each begins where the one before has ended."""
    table = build.table("tables/Config_SubSet.csv")
    first = 1
    for last, add_a, add_b in segments:
        end = start + (last - first + 1) * add_b
        table.add(SubID=curve, FucKind=1, SecL=first, SecH=last, ValueA=start, ValueB=end, AddA=add_a, AddB=add_b)
        first, start = last + 1, end


def add_castle(build):
    add_curve(build, 103, 0, [(50, 1, 1), (150, 1, 2), (300, 2, 4)])
    add_curve(build, 104, 100, [(20, 20, 80), (60, 100, 400), (120, 500, 1500), (200, 1800, 4000), (300, 4500, 9000)])
    add_curve(build, 101, 0, [(50, 1, 1), (150, 1, 2), (300, 2, 4)])
    add_curve(build, 102, 50, [(20, 10, 40), (60, 50, 200), (120, 250, 800), (200, 900, 2000), (300, 2300, 4500)])

    castle = build.table("tables/Config_CastleS.csv", key="CastleLv")
    for stage in range(1, TOP_LEVEL // 10 + 1):
        castle.put(
            stage * 10, CastleS=stage, Lmt=(stage - 1) * 8, Avatar=f"castle_{min((stage + 2) // 3, 6)}",
            HeroNum=min(2 + stage, 6), BuildingNum=min(1 + stage // 3, 4), UpCost=10 * stage, AttrAdd=1 + 0.05 * (stage - 1),
        )  # fmt: skip
    archers = build.table("tables/Config_ArcherS.csv", key="ArcherLv")
    for stage in range(1, TOP_LEVEL // 20 + 1):
        archers.put(
            stage * 20, ArcherS=stage, Avatar=f"archer_{1000 + stage}", UpCost=2 * stage, AttrAdd=1 + 0.1 * (stage - 1),
            Lmt=stage * 20,
        )  # fmt: skip


def add_training(build):
    armies = build.table("tables/Config_ExForce.csv", key="ExForceLv")
    for level in range(101):
        armies.put(
            level, Lmt=level * 3, ExForceGrade=min(GREEN + level // 18, RAINBOW), UpCostCoin=smooth(200 * level**1.5),
            UpCostItem=-1, UpCostNum=2 + level // 5 if level else 20, ExForceAttr=10 * level,
        )  # fmt: skip
    leaders = build.table("tables/Config_Centurion.csv", key="CenturionLv")
    for level in range(1, 151):
        leaders.put(level, UpCostCoin=smooth(300 * level**1.5), UpCostItem1=1 + level // 5, CenturionAttr=level + 2)
    command = build.table("tables/Config_CenturionCmd.csv", key="CmdLv")
    for level in range(1, 11):
        command.put(level, Lmt=level * 15, MaxLv=level * 15, UpCostNum=level * 10, GradeAttr=level)


def make(build):
    add_hero_levels(build)
    add_grades(build)
    add_frames(build)
    add_wake_up(build)
    add_castle(build)
    add_training(build)
