"""What must hold between the game's tables. A rule a line; a new table adds its own here.

Cells may hold lists: their entries stand between |, and of an entry such as "id,count" the first number counts.
0, empty cells and numbers below 0 mean nothing.
"""

# (table, columns, where those ids must stand). `Skill*` is every column that begins so.
REFERENCES = [
    ("tables/Config_Unit.csv", "UnitResID", "tables/Config_Res.csv resid"),
    ("tables/Config_Unit.csv", "ComAttack Skill* SklP* SklTD*", "tables/Config_Trigger.csv TriggerID"),
    ("tables/Config_Unit.csv", "UnitRs", "tables/Config_UnitRace.csv RaceID"),
    ("tables/Config_Unit.csv", "UnitJob", "tables/Config_UnitJob.csv JobID"),
    ("tables/Config_Trigger.csv", "TriggerSkill", "tables/Config_Skill.csv SkillID"),
    ("tables/Config_Skill.csv", "ActionPara", "tables/Config_Aura.csv AuraID"),
    ("tables/Config_UnitActive.csv", "UnitID", "tables/Config_Unit.csv UnitID"),
    ("tables/Config_Grade.csv", "NeedHeroG*", "tables/Config_Grade.csv HeroGrade"),
]

# Columns that name a text, in all tables
TEXT_COLUMNS = "TextID TxtID MainSystemTextID SystemTextID"

# (table, what tells the curves apart, what they run over, what must never fall)
CURVES = [
    ("tables/Config_LevelUp.csv", "", "Level", "HeroAttr Cost1All Cost2All Cost3All"),
    ("tables/Config_LevelUpLmt.csv", "", "PriestsLv", "HeroMaxLv"),
    ("tables/Config_Grade.csv", "UnitType", "HeroGrade", "MaxLv GradeAttr GradeAttrAdd GradeColor"),
    ("tables/Config_GradeS.csv", "", "WakeLv", "NeedNum NeedCoin ForceP"),
    ("tables/Config_SubSet.csv", "SubID", "SecL", "SecH ValueA ValueB"),
    ("tables/Config_CastleS.csv", "", "CastleLv", "CastleS HeroNum BuildingNum UpCost AttrAdd Lmt"),
    ("tables/Config_ArcherS.csv", "", "ArcherLv", "ArcherS UpCost AttrAdd Lmt"),
    ("tables/Config_ExForce.csv", "", "ExForceLv", "UpCostCoin ExForceAttr ExForceGrade"),
    ("tables/Config_Centurion.csv", "", "CenturionLv", "UpCostCoin UpCostItem1 CenturionAttr"),
    ("tables/Config_CenturionCmd.csv", "", "CmdLv", "MaxLv UpCostNum GradeAttr"),
    ("tables/Config_Skill.csv", "SkillID", "SkillLv", "UnitLv"),
]
