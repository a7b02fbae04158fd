"""Relics, the artifacts that they make, and runes."""

import text_ids
from frame import add
from themes.battle import fill

FRAGMENT = 106001
ARTIFACT_LEVELS = 15
WEARER_LEVELS = 8  # more that its wearer needs with each of them
SKILL_STEPS = (0, 3, 6, 9, 12, 15)  # the artifact's levels at which its skill grows
RUNE_GRADES = 10
RUNE_STARS = 10
SAND, INK = 109006, 109007  # what nurtures a slot, and what gives it a star


def relic_force(row):
    return 2 * 4 ** (row["level"] - 1)


def add_relics(build):
    relics = build.table("tables/Config_Relic.csv", key="RelicID")
    for row in build.source("relics"):
        relics.put(
            row["id"], RelicName=row["name"], RelicIco=row["id"], RelicLv=row["level"], CompSP=row["fragments"],
            DeCompSP=row["fragments"] // 2, ApplyProps=FRAGMENT, RelicColor=row["quality"], RelicDesc=row["desc"],
            RelicForce=relic_force(row), CompRelics=row["of"], RelicAttr=[add(row["prop"], row["value"])],
        )  # fmt: skip


def add_worn_skill(build, skill, name, row, steps, **battle):
    """A skill that a hero has of what he wears. It grows with that, at these of its levels or stars."""
    build.table("tables/Config_Trigger.csv", key="TriggerID").put(skill, TriggerSkill=skill)
    for level, step in enumerate(steps, 1):
        text = text_ids.SKILL + skill * 100 + level
        build.text("worn_skills", text, name=name, desc=words_at(row, level))
        build.table("tables/Config_Skill.csv", key=("SkillID", "SkillLv")).put((skill, level), UnitLv=step, TextID=text)
    build.table("tables/Config_SkillBat.csv", key="SkillID").put(
        skill, Growth=row["grow"] / row["power"], Effects=fill(row["effects"], row), Look="ward", **battle
    )


def words_at(skill, level):
    """What it does at one of its own levels."""
    return skill["text"].replace("{n}", str(skill["power"] + skill["grow"] * (level - 1)))


def add_artifact_skills(build):
    """What artifacts do in a fight. Their skills have the artifacts' ids."""
    for row in build.source("artifact_skills"):
        add_worn_skill(
            build, row["artifact"], row["name"], row, SKILL_STEPS, When=row["when"], CoolDown=row["every"],
            Aim=row["aim"], Shape="all" if row["all"] else "one", OwnEffects=fill(row["own"], row)
        )  # fmt: skip


def add_artifacts(build):
    """A new level takes the relics that are set in. What they gave stays, or their wearer would be weaker than before."""
    skill_of = {row["artifact"]: row for row in build.source("artifact_skills")}
    relics = {row["id"]: row for row in build.source("relics")}
    artifacts = build.table("tables/Config_Artifact.csv", key=("ArtifactID", "ArtifactLv"))
    for row in build.source("artifacts"):
        text = build.text("artifacts", text_ids.ARTIFACT + row["id"], name=row["name"], desc=row["story"])
        set_in = [relics[int(part)] for part in str(row["parts"]).split("|")]
        parts = {f"ActPart{slot}": "" for slot in range(1, 7)}
        parts |= {f"ActPart{slot}": [relic["id"], 1] for slot, relic in enumerate(set_in, 1)}
        skill = skill_of[row["id"]]
        for level in range(ARTIFACT_LEVELS + 1):
            reached = sum(level >= step for step in SKILL_STEPS)
            taken = max(level - 1, 0)  # so many times six relics
            raises = {row[f"prop{i}"]: row[f"value{i}"] * (1 + 0.2 * level) for i in (1, 2)}
            for relic in set_in if taken else []:
                raises[relic["prop"]] = raises.get(relic["prop"], 0) + relic["value"] * taken
            force = 5 * row["quality"] * (1 + 0.2 * level) + sum(relic_force(relic) for relic in set_in) * taken
            artifacts.put(
                (row["id"], level), ArtifactName=row["name"], TxtID=text, ArtifactIco=row["id"],
                ArtifactColor=row["quality"], Lmt=[row["grade"], row["level"] + WEARER_LEVELS * max(level - 1, 0)],
                Score=[int(force), row["quality"]], ArtifactAttr=[add(*gain) for gain in raises.items()],
                SkillID=row["id"], SkillIco=row["id"], SkillDes=f"{skill['name']}：{words_at(skill, reached)}", **parts,
            )  # fmt: skip


RUNE_AGES = ("粗坯", "打磨", "刻纹", "精工", "灵光", "辉耀", "古老", "传世", "星铸", "不朽")  # by grade


def slot_stages(build):
    """The main stage that opens each kind's slot."""
    constants = {str(row["constant"]): row["value"] for row in build.source("constants")}
    return [constants[name] for name in ("SLOT_OPEN_LEVEL1", "24002", "24003", "24004", "SLOT_OPEN_LEVEL5")]


def add_runes(build):
    """Five kinds in ten grades. A slot's stars let the rune's own attributes grow, so their rows go by rune."""
    runes = build.table("tables/Config_Rune.csv", key="RuneId")
    forging = build.table("tables/Config_BuildRune.csv", key=("RuneStype", "NouAttrGr"))
    stars = build.table("tables/Config_RuneNourish.csv", key=("NouAttrGr", "RuneStar"))
    opened = slot_stages(build)
    for row in build.source("runes"):
        for grade in range(1, RUNE_GRADES + 1):
            place = row["kind"] * 100 + grade
            raises = [(row[f"prop{i}"], row[f"value{i}"] * 1.5 ** (grade - 1)) for i in (1, 2)]
            text = build.text("runes", text_ids.RUNE + place, name=f"{RUNE_AGES[grade - 1]}{row['name']}符文")
            runes.put(
                620000 + place, Score=int(2 * 1.5 ** (grade - 1)),
                RuneStype=row["kind"], RuneRank=grade, AttrColor=grade,
                AttrBasic=[add(prop, value) for prop, value in raises], NouAttrGr=place, RuneIco=f"rune_{row['kind']}",
                RuneIco1=f"rune_{row['kind']}_small", RecoveryPrice=[(SAND, grade * 2)], TextID=text,
            )  # fmt: skip
            forging.put(
                (row["kind"], grade), BuildCondition=max(opened[row["kind"] - 1], 25 + (grade - 1) * 15),
                BuildCost=[(100001, 5000 * grade * grade), (row["material"], 2 * grade), (102002, 10 * grade)],
            )  # fmt: skip
            for star in range(RUNE_STARS + 1):
                stars.put(
                    (place, star), Lmt=10 + star * 8, AddAttr=[add(prop, value * (star + 1)) for prop, value in raises],
                    EachAttr=[add(prop, max(value * (star + 1) / 20, 1)) for prop, value in raises],
                    RiStarCost=[(INK, 2 * (star + 1))] if star < RUNE_STARS else "",
                    NourishCost=[(SAND, 1 + star // 2)],
                )  # fmt: skip
    groups = build.table("tables/Config_AddAttrGroup.csv", key="AddAttrGroup")
    for row in build.source("rune_extras"):
        words = ("heroes", "castle", "archers", "buildings", "leaders", "armies")
        gain = [add(row["prop"], row["value"])]
        targets = {f"AddAttr{i}": gain if row[word] else "" for i, word in enumerate(words, 1)}
        groups.put(row["group"], Priority=row["priority"], Score=row["score"], **targets)


def make(build):
    add_relics(build)
    add_artifact_skills(build)
    add_artifacts(build)
    add_runes(build)
