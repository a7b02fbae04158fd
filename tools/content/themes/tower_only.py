"""Units and skills that only tower defence knows go into its own two tables, whichever theme has made them."""

UNITS = (50007, 50011, 50012)  # the stone's guards, and what the player's hand puts on the roads
ELSEWHERE = ("ComAttack", "Skill", "SklP")  # slots that other battles read


def skills_of(units, columns):
    return {cell for unit in units for column, cell in unit.items() if column.startswith(columns)}


def finish(build):
    units = build.table("tables/Config_Unit.csv")
    tower_units = build.table("tables/cfgPVE/tower/Config_T_Unit.csv", key="UnitID")
    units.move(UNITS, tower_units)

    everybody = [*units.rows.values(), *tower_units.rows.values()]
    own = skills_of(everybody, (*ELSEWHERE, "SklTD", "AttackTD")) - skills_of(units.rows.values(), ELSEWHERE)
    skills = build.table("tables/Config_Skill.csv")
    tower_skills = build.table("tables/cfgPVE/tower/Config_T_Skill.csv", key=("SkillID", "SkillLv"))
    skills.move([key for key in skills.rows if key[0] in own], tower_skills)
