"""How strong everybody is, what skills and statuses do in a fight, and who attacks in which stage."""

import text_ids
from themes.units import add_skill

MAGE = 3
LEAD = 2
PHYSICAL, MAGIC, SIEGE = range(1, 4)
AURA_STATUS = 1200  # + place of the kind among those that work by themselves
READY_STATUS = 1104  # of the first boss who gets ready for a blow; the others' follow
RAM_SKILL = 300004  # of those who throw themselves at the wall

RANKS = {9: 1.0, 12: 1.06, 15: 1.12}  # what a higher rank is worth, in strength as in power
SECOND_SKILL = 14  # seconds between two uses of a skill that costs no energy


def fill(text, kind, status=0, called=0):
    power = kind.get("power", 0)
    words = {
        "{p}": f"{power / 100:g}", "{n}": f"{power:g}", "{s}": str(kind.get("seconds", 0)), "{st}": str(status),
        "{called}": str(called),
    }  # fmt: skip
    for word, value in words.items():
        text = text.replace(word, value)
    return text


class Skills:
    def __init__(self, build):
        self.kinds = {row["kind"]: row for row in build.source("skill_kinds")}
        self.ways = {row["kind"]: row for row in build.source("battle_skills")}
        self.status_of = {row["kind"]: row["id"] for row in build.source("battle_statuses") if row["kind"]}
        self.table = build.table("tables/Config_SkillBat.csv", key="SkillID")
        self.statuses = build.table("tables/Config_Status.csv", key="StatusID")
        self.triggers = build.table("tables/Config_Trigger.csv", key="TriggerID")

    def add(self, skill, kind, when, called=0):
        """One skill of a unit, fought out the way of its kind."""
        words, way = self.kinds[kind], self.ways[kind]
        status = self.status_of.get(kind, 0)
        self.table.put(
            skill, When="passive" if words["passive"] else when, CoolDown=SECOND_SKILL if when == "timer" else 0,
            Aim=way["aim"], Count=way["count"], Shape=way["shape"], Size=way["size"], Reach=way["reach"],
            Speed=way["speed"], Hits=way["hits"], Gap=way["gap"], Push=way["push"],
            Growth=words["grow"] / words["power"], Effects=fill(way["effects"], words, status, called),
            OwnEffects=fill(way["own"], words, status), Look=kind,
        )  # fmt: skip
        self.triggers.fill(skill, TriggerSkill=skill)

    def add_aura(self, skill, kind):
        """What a leader is good at, it spreads: a short status on all friends, renewed as long as it stands."""
        words, way = self.kinds[kind], self.ways[kind]
        status = AURA_STATUS + list(self.kinds).index(kind)
        self.statuses.put(status, StatusProfit=2, StatusTime=1.5, StatusSup=1, StaAttr=fill(way["effects"], words))
        self.spread(skill, status, words["grow"] / words["power"])

    def spread(self, skill, status, growth=0):
        self.table.put(
            skill, When="aura", CoolDown=1, Aim="friends", Shape="all", Growth=growth, Effects=f"320,{status},5,0",
            Look="aura",
        )  # fmt: skip

    def add_craft(self, attack, leaves, spreads):
        """What only one job does. The skill that spreads a status has that status's id."""
        if leaves:
            self.table.get(attack)["Effects"] += f"|320,{leaves},5,0"
        if spreads:
            self.spread(spreads, spreads)
            self.table.put(attack, Along=spreads)

    def add_attack(self, skill, far, splash, siege=False):
        self.table.put(
            skill, When="attack", Shape="circle" if splash else "one", Size=splash, Speed=1000 if far else 0, Growth=0,
            Effects="503,1,4,11" if siege else "501,1,4,11", Look="attack",
        )  # fmt: skip
        self.triggers.fill(skill, TriggerSkill=skill)


def add_statuses(build):
    kinds = {row["kind"]: row for row in build.source("skill_kinds")}
    table = build.table("tables/Config_Status.csv", key="StatusID")
    for row in build.source("battle_statuses"):
        kind = kinds.get(row["kind"], {})
        table.put(
            row["id"], StatusProfit=row["profit"], StatusName=row["name"],
            StatusTime=row["seconds"] if row["seconds"] != "" else kind["seconds"], StatusSup=row["copies"],
            StatusTI=row["every"], StatusIco=row["id"], StaAttr=fill(row["effects"], kind),
        )  # fmt: skip


def add_heroes(build, skills):
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    jobs = {row["job"]: row for row in build.source("battle_jobs")}
    for hero in build.source("heroes"):
        unit, rank, job = hero["id"], RANKS[hero["rank"]], jobs[hero["job"]]
        units.put(
            unit, HPBase=job["life"] * rank, AttBase=job["attack"] * rank, DFBase=job["armour"] * rank,
            ABBase=job["break"] * rank, MRBase=job["armour"] * rank, ForceP=rank, AttDisBase=job["wall"],
            PvPAttDisBase=job["field"], AttRngBase=job["splash"], AttNum=1, AttSpeed=job["rate"], UnitSpeed=14,
            CrtBase=job["critical"], ResMPTime=30, ResMPAtt=50, ResMPSkill=0, ResMPInj=15, ResMPKill=20, UnitMove=1,
            UnitAI=3, UnitAD=2 if job["field"] > 200 else 1, UnitDam=MAGIC if hero["job"] == MAGE else PHYSICAL,
        )  # fmt: skip
        skills.add_attack(unit * 10, True, job["splash"])
        skills.add_craft(unit * 10, job["leaves"], job["spreads"])
        for slot, when in ((1, "active"), (2, "timer"), (3, "timer"), (4, "timer")):
            skills.add(unit * 10 + slot, hero[f"kind{slot}"], when, called=50000 + unit // 100 % 100)


def fighters(build):
    """Everybody but heroes, each with the strengths of its own or of the one it fights like."""
    strengths = {row["id"]: row for row in build.source("battle_units")}
    return [(row, strengths[row["like"] or row["id"]]) for row in build.source("units")]


def add_units(build, skills):
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    for row, like in fighters(build):
        unit, kind, damage = row["id"], row["kind"], PHYSICAL + like["magic"]
        units.put(
            unit, HPBase=like["life"], AttBase=like["attack"], DFBase=like["armour"], ABBase=0, MRBase=like["armour"],
            AttDisBase=like["reach"], AttRngBase=like["splash"], AttNum=1, AttSpeed=like["rate"],
            UnitSpeed=like["cross"], CrtBase=0, ResMPTime=50, ResMPAtt=60, ResMPInj=0, ResMPKill=0,
            UnitMove=like["move"], UnitAI=like["ai"], UnitAD=2 if like["reach"] > 200 else 1,
            UnitDam=damage, Revive=like["revive"], Reward=round(6 * like["cost"]),
            LivesTaken=5 if unit // 1000 == 31 else 1,
        )  # fmt: skip
        skills.add_attack(unit * 10, like["reach"] > 200, like["splash"], siege=damage == SIEGE)
        if row["kind1"]:
            skills.add(unit * 10 + 1, row["kind1"], "active")
        if row["kind2"] and kind == LEAD:
            skills.add_aura(unit * 10 + 2, row["kind2"])
            units.put(unit, SklP2=unit * 10 + 2, SklTD2=unit * 10 + 2)
        elif row["kind2"]:
            skills.add(unit * 10 + 2, row["kind2"], "timer")


def add_traits(build, skills):
    """What enemies are by nature takes their third slot."""
    units = build.table("tables/Config_Unit.csv", key="UnitID")
    for row in build.source("battle_traits"):
        for unit in map(int, str(row["units"]).split("|")):
            skill = unit * 10 + 3
            add_skill(build, skill, row["name"], dict(kind="", power=0, grow=0, seconds=0, text=row["text"]), (1,))
            skills.table.put(
                skill, When=row["when"], Chance=row["chance"], CoolDown=row["every"], Aim=row["aim"],
                Shape="circle" if row["size"] else "one", Size=row["size"], Reach=row["reach"], Speed=row["speed"],
                Effects=row["effects"], OwnEffects=row["own"], Look=row["look"],
            )  # fmt: skip
            units.put(unit, Skill3=skill, SklP3=skill, SklTD3=skill)


def add_deed(build, skills, skill, name, **cells):
    """A skill that is in nobody's list: some have it where their wave says so. Players only see its name, above the head."""
    text = build.text("skills", text_ids.SKILL + skill * 100 + 1, name=name)
    build.table("tables/Config_Skill.csv", key=("SkillID", "SkillLv")).put((skill, 1), UnitLv=1, TextID=text)
    skills.table.put(skill, **cells)


def ready_skill(boss):
    """With which a boss gets ready for his blow. The next one is the blow."""
    return boss * 10 + 4


def add_deeds(build, skills):
    """Both cost the wall a share of its life, however strong it is."""
    add_deed(build, skills, RAM_SKILL, "撞墙", When="hit", Effects="504,0.03,4,20", OwnEffects="317,1,1,0", Look="knock")
    for status, row in enumerate(build.source("boss_blows"), READY_STATUS):
        ready = ready_skill(row["boss"])
        skills.statuses.put(
            status, StatusName=row["ready"], StatusTime=row["seconds"], StatusSup=1, StaAttr="304,-1,3,2", StatusAttsEnd=ready + 1
        )  # fmt: skip
        add_deed(
            build, skills, ready, row["ready"], When="timer", CoolDown=row["every"], Aim="wall", Reach=row["reach"],
            OwnEffects=f"320,{status},5,0", Look="taunt",
        )  # fmt: skip
        add_deed(
            build, skills, ready + 1, row["name"], Aim="wall", Reach=2000, Look="strike",
            Effects=f"504,{row['share']},4,20|994,{row['calls']},1,0,0,{row['count']},60",
        )  # fmt: skip


def make(build):
    skills = Skills(build)
    add_statuses(build)
    add_heroes(build, skills)
    add_units(build, skills)
    add_traits(build, skills)
    add_deeds(build, skills)
