"""What must hold between the game's tables. A rule a line; a new table adds its own here.

Cells may hold lists: their entries stand between |, and of an entry such as "id,count" the first number counts.
0, empty cells and numbers below 0 mean nothing.
"""

ITEM = "tables/Config_Item.csv ItemID"
THING = f"{ITEM} + tables/Config_Relic.csv RelicID + tables/Config_Rune.csv RuneId"
HERO = "tables/Config_Unit.csv UnitID"
SYSTEM = "tables/Config_System.csv SystemID"

# (table, columns, where those ids must stand). `Skill*` is every column that begins so; + joins tables that share ids.
REFERENCES = [
    ("tables/Config_Unit.csv", "UnitResID", "tables/Config_Res.csv resid"),
    ("tables/Config_Unit.csv", "ComAttack Skill* SklP* SklTD*", "tables/Config_Trigger.csv TriggerID"),
    ("tables/Config_Unit.csv", "UnitRs", "tables/Config_UnitRace.csv RaceID"),
    ("tables/Config_Unit.csv", "UnitJob", "tables/Config_UnitJob.csv JobID"),
    ("tables/Config_Trigger.csv", "TriggerSkill", "tables/Config_Skill.csv SkillID"),
    ("tables/Config_Skill.csv", "ActionPara", "tables/Config_Aura.csv AuraID"),
    ("tables/Config_UnitActive.csv", "UnitID", "tables/Config_Unit.csv UnitID"),
    ("tables/Config_Grade.csv", "NeedHeroG*", "tables/Config_Grade.csv HeroGrade"),
    ("tables/Config_Unit.csv", "ActiveItemID", ITEM),
    ("tables/Config_ItemPool.csv", "RewardID", f"{THING} + {HERO}"),
    ("tables/Config_Trinket.csv", "ItemID* DpItemID*", ITEM),
    ("tables/Config_Relic.csv", "ApplyProps", ITEM),
    ("tables/Config_Relic.csv", "CompRelics", "tables/Config_Relic.csv RelicID"),
    ("tables/Config_Rune.csv", "RecoveryPrice", ITEM),
    ("tables/Config_BuildRune.csv", "BuildCost", ITEM),
    ("tables/Config_RuneNourish.csv", "RiStarCost NourishCost", ITEM),
    ("tables/Config_Building.csv", "BuildingID", HERO),
    ("tables/Config_Building.csv", "ActiveItemID", ITEM),
    ("tables/Config_BuildingUp.csv", "UpCostItem*", ITEM),
    ("tables/Config_HallValor.csv", "UpCostID*", ITEM),
    ("tables/Config_StarTemples.csv", "UpCost", ITEM),
    ("tables/Config_BuilMagic.csv", "UpCostItem", ITEM),
    ("tables/Config_Task.csv", "Link", SYSTEM),
    ("tables/TaskGuide/Config_GuideM.csv", "Link", SYSTEM),
    ("tables/TaskGuide/Config_GuideC.csv", "Reward", THING),
    ("tables/TaskGuide/Config_GuideG.csv", "Reward", THING),
    ("tables/Config_Main.csv", "Reward", THING),
    ("tables/Config_Main1.csv", "Reward", THING),
    ("tables/Config_Point.csv", "Reward", THING),
    ("tables/Config_Fetters.csv", "Hero*", HERO),
    ("tables/Config_Fetters.csv", "ActCostItem", ITEM),
    ("tables/Config_Fate.csv", "FateReward", THING),
    ("tables/Config_QuickHang.csv", "UseCost", ITEM),
    ("tables/Config_Red.csv", "Parents", "tables/Config_Red.csv RedConfigId"),
    ("tables/Config_Red.csv", "SystemId openSysId", SYSTEM),
]

# Columns that name a text, in all tables
TEXT_COLUMNS = "TextID TxtID MainSystemTextID SystemTextID SubTipsID RuleDesc"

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
    ("tables/Config_BuildingUp.csv", "BuildingID", "BuildingLv", "TechPoint UpCostNum1 UpCostNum2 BuildingAttr Lmt"),
    ("tables/Config_HallValor.csv", "", "ShrineLv", "UpCostNum1 UpCostNum2 UpCostNum3"),
    ("tables/Config_StatueLv.csv", "Statue", "StatueLv", "UpCost Force"),
    ("tables/Config_BuilMagic.csv", "PartType", "PartLv", "Lmt UpCostItemNum Score"),
    ("tables/Config_MainMine.csv", "", "MineID", "MinerNum Yield Reserves"),
    ("tables/Config_Player.csv", "", "PlayerLv", "PlayerEXP PlayerEXPA"),
    ("tables/Config_Point.csv", "PointKind", "RewardID", "PointGet"),
    ("tables/Config_Fetters.csv", "FettersKind", "FettersLv", "FettersGrade ActCostNum"),
    ("tables/Config_Fate.csv", "", "FateLv", "FateFetters"),
]
