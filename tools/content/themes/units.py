"""Heroes and everything else that stands on a battlefield: who they are, what they are called, what they can do.

Strengths here are plain ones by job, so that every unit can fight; the battle's own theme gives the real ones.
"""

import text_ids

HERO, LEAD, MONSTER, ARMY, CALL, CASTLE, ARCHER, BUILDING = range(1, 9)
WARRIOR, SHOOTER, MAGE, SUPPORT = range(1, 5)
COUNTERS = {1: 2, 2: 3, 3: 4, 4: 1, 5: 6, 6: 5}  # the race that each race is strong against
ROYAL = 5  # its heroes climb the grades of group 2

# The unit's level at which a skill reaches its levels 1, 2, 3 …
SKILL_LEVELS = {
    1: (1, 30, 60, 100, 140, 180, 220, 260),
    2: (10, 50, 80, 120, 160, 200, 240, 280),
    3: (40, 70, 110, 150, 190, 230, 270, 300),
    4: (1, 60, 120, 180, 240),
}

COMMAND_LEVELS = 10
SOLDIERS = 10  # that one army puts on the battlefield

# HP, attack, armour, armour break, attack distance, attacks per second, seconds to cross the screen
BY_JOB = {
    0: (16, 6, 3, 2, 120, 0.8, 12),
    WARRIOR: (24, 5, 5, 2, 120, 0.9, 10),
    SHOOTER: (12, 8, 2, 4, 620, 1.1, 12),
    MAGE: (11, 9, 2, 3, 560, 0.8, 12),
    SUPPORT: (15, 5, 3, 2, 520, 0.9, 12),
}


def plain_strength(job):
    life, attack, armour, armour_break, distance, speed, crossing = BY_JOB[job]
    return dict(
        HPBase=life, AttBase=attack, DFBase=armour, ABBase=armour_break, MRBase=armour, AttDisBase=distance, AttNum=1,
        AttSpeed=speed, UnitSpeed=crossing, CrtBase=5, ResMPTime=10, ResMPAtt=60, ResMPSkill=0, ResMPInj=20,
        ResMPKill=100, ForceP=1, UnitMove=1, DmgKind=1, UnitAI=1, UnitAD=1 if distance < 200 else 2,
        UnitDam=2 if job == MAGE else 1,
    )  # fmt: skip


def skill_text(kind, level):
    """The kind's words with the figures of one level in them."""
    power = kind["power"] + kind["grow"] * (level - 1)
    return kind["text"].replace("{power}", str(power)).replace("{seconds}", str(kind["seconds"]))


def tags_of(build, kind):
    """The marks of a skill of this kind, as (text, tag)."""
    tags = [tag for tag in build.source("skill_tags") if kind["kind"] in tag["kinds"].split("|")]
    return [(build.text("skills", text_ids.TAG + tag["tag"], name=tag["name"]), tag["tag"]) for tag in tags]


def add_skill(build, skill, name, kind, unit_levels):
    """A skill with all its levels, and the trigger of the same id that the unit's slot names."""
    levels = build.table("tables/Config_Skill.csv", key=("SkillID", "SkillLv"))
    for level, unit_level in enumerate(unit_levels, 1):
        text = build.text("skills", text_ids.SKILL + skill * 100 + level, name=name, desc=skill_text(kind, level))
        levels.put((skill, level), UnitLv=unit_level, TextID=text, sfx=kind.get("sound", 0))
    build.table("tables/Config_Trigger.csv", key="TriggerID").put(
        skill, TriggerSkill=skill, SkillFlagId=tags_of(build, kind)
    )


# Seconds a frame of each action; a blow lands on the last one.
ACTIONS = dict(zs=0.08, dj=0.12, pb=0.08, gj=[0.06, -1], jf=0.08, sw=0.08)


def add_look(build, unit, picture, **cells):
    build.table("tables/Config_Res.csv", key="resid").put(
        unit, ResName=picture, shadow=2, scale=1, icntx=picture, icntxXY="0|0", icntxSz=1, UnitResHaf=picture,
        ResBook=picture, ResHead=picture, **ACTIONS, **cells
    )  # fmt: skip


def role_of(build, hero):
    """What its first two skills are good for, in a word or two."""
    tags = build.source("skill_tags")
    names = [next(tag["name"] for tag in tags if hero[slot] in tag["kinds"].split("|")) for slot in ("kind1", "kind2")]
    return "·".join(dict.fromkeys(names))


def add_heroes(build):
    kinds = {kind["kind"]: kind for kind in build.source("skill_kinds")}
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    attacks = {job["job"]: job["text"] for job in build.source("battle_jobs")}
    for hero in build.source("heroes"):
        unit = hero["id"]
        race = unit // 100 % 100
        add_skill(build, unit * 10, "普通攻击", {**kinds["strike"], "text": attacks[hero["job"]], "sound": 0}, (1,))
        for slot in (1, 2, 3):
            add_skill(build, unit * 10 + slot, hero[f"skill{slot}"], kinds[hero[f"kind{slot}"]], SKILL_LEVELS[slot])
        add_skill(build, unit * 10 + 4, hero["duel"], kinds[hero["kind4"]], SKILL_LEVELS[4])
        text = build.text(
            "units", text_ids.UNIT + unit, name=hero["name"], desc=hero["quote"], p1=hero["title"],
            p2=role_of(build, hero)
        )  # fmt: skip
        slots = {f"{prefix}{slot}": unit * 10 + slot for prefix in ("Skill", "SklTD") for slot in (1, 2, 3)}
        slots |= {f"SklP{place}": unit * 10 + slot for place, slot in enumerate((4, 1, 2, 3), 1)}
        units.put(
            unit, UnitKind=HERO, UnitResID=unit, UnitIco=f"hero_{unit}", MaxGrade=hero["rank"], UnitQua=hero["rank"],
            CompType=2 if race == ROYAL else 1, TxtID=text, UnitRace=race, UnitRs=COUNTERS.get(race, 0), UnitJob=hero["job"],
            ComAttack=unit * 10, **slots
        )  # fmt: skip
        units.fill(unit, **plain_strength(hero["job"]))
        add_look(build, unit, f"hero_{unit}", BakImg=race)


def add_others(build):
    kinds = {kind["kind"]: kind for kind in build.source("skill_kinds")}
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    for row in build.source("units"):
        unit, kind = row["id"], row["kind"]
        text = build.text(
            "units", text_ids.UNIT + unit, name=row["name"], desc=row["quote"], p1=row["title"], p2=row["story"]
        )
        units.put(
            unit, UnitKind=kind, UnitResID=unit, UnitIco=f"unit_{unit}", TxtID=text, UnitRace=row["race"],
            UnitJob=row["job"], UnitPvE=int(kind == MONSTER), UnitBoss=int(unit // 1000 == 31), ComAttack=unit * 10
        )  # fmt: skip
        add_skill(build, unit * 10, "普通攻击", {**kinds["strike"], "power": 100}, (1,))
        for slot in (1, 2):
            if row[f"skill{slot}"] and not (kind == LEAD and slot == 2):
                add_skill(build, unit * 10 + slot, row[f"skill{slot}"], kinds[row[f"kind{slot}"]], SKILL_LEVELS[slot])
                units.put(unit, **{f"{prefix}{slot}": unit * 10 + slot for prefix in ("Skill", "SklP", "SklTD")})
        if kind == LEAD:
            add_aura(build, unit, row["skill2"], kinds[row["kind2"]])
        if row["item"]:
            units.put(unit, ActiveItemID=row["item"], ActiveItemNum=row["count"])
            build.table("tables/Config_UnitActive.csv", key="UnitID").put(
                unit, ActiveItemID=row["item"], ActiveItemNum=row["count"], Para=SOLDIERS
            )
        units.fill(unit, **plain_strength(row["job"]))
        add_look(build, unit, f"unit_{unit}")


def add_aura(build, lead, name, kind):
    """A leader's second skill is what it spreads over its own side; its levels are those of the leader's command."""
    aura, skill = 500 + lead % 100, lead * 10 + 2
    levels = build.table("tables/Config_Skill.csv", key=("SkillID", "SkillLv"))
    for level in range(1, COMMAND_LEVELS + 1):
        text = build.text("skills", text_ids.SKILL + skill * 100 + level, name=name, desc="全体友军的" + skill_text(kind, level))
        levels.put((skill, level), UnitLv=1, TextID=text, ActionPara=aura)
    build.table("tables/Config_Trigger.csv", key="TriggerID").put(
        skill, TriggerSkill=skill, SkillFlagId=tags_of(build, kind)
    )
    build.table("tables/Config_Unit.csv", key="UnitID").put(lead, Skill2=skill)
    build.table("tables/Config_Aura.csv", key="AuraID").put(
        aura, AuraName=name, AuraDes="全体友军的" + skill_text(kind, 1), AuraIco=aura, AuraEffct=f"aura_{aura}|idle"
    )


def make(build):
    add_heroes(build)
    add_others(build)
