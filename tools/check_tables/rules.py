"""What must hold between the game's tables. A rule a line; a new table adds its own here.

Cells may hold lists: their entries stand between |, and of an entry such as "id,count" the first number counts.
0, empty cells and numbers below 0 mean nothing.
"""

import re


def ids(cell, place=0, first=None):
    """The ids that a cell names: the number at this place of each entry, or of those that begin with `first`."""
    for entry in cell.split("|"):
        parts = entry.split(",")
        if first in (None, parts[0]) and place < len(parts) and parts[place].isdigit() and int(parts[place]) > 0:
            yield parts[place]


def after(first):
    """Reads entries "kind,id,…" of one kind: a mail's attachments, a skill's operations."""
    return lambda cell: ids(cell, 1, str(first))


def statuses_given(cell):
    return (status for status in after(320)(cell) if int(status) > 2)  # 1 and 2 lift all of a kind


def leading(cell):
    """Reads cells "id|count"."""
    return ids(cell.split("|")[0])


def bundled(cell):
    return ids(cell.replace(";", "|"))


def packs(cell):
    return ids(cell) if cell.startswith("101") else ()


def words(cell):
    return filter(None, cell.split("|"))


def parts(cell):
    """Reads names, and paths of them through a screen, without what code adds to them."""
    return filter(None, (re.sub(r"^SCN|\d+$", "", part) for part in cell.split("/")))


def numbers(first, last):
    return " ".join(map(str, range(first, last + 1)))


def things(cell):
    """Reads numbers of all kinds, among which things are known by their six digits; round ones are limits."""
    return (thing for thing in ids(cell) if len(thing) == 6 and not thing.endswith("0000"))


ITEM = "tables/Config_Item.csv ItemID"
RELIC = "tables/Config_Relic.csv RelicID"
RUNE = "tables/Config_Rune.csv RuneId"
ARTIFACT = "tables/Config_Artifact.csv ArtifactID"
THING = f"{ITEM} + {RELIC} + {RUNE}"
UNITS = "tables/**/Config_*Unit.csv"  # those of tower defence too
HERO = f"{UNITS} UnitID"
STEP = "tables/A10Help/Config_Guide.csv GuideID"
SYSTEM = "tables/Config_System.csv SystemID"
TRIGGER = "tables/Config_Trigger.csv TriggerID"
GEM = "tables/Config_Dmd.csv DmdID"
CARD = "mygame/enter/Config_Illu.csv IlluId"
COPY = "tables/Config_Copy*.csv CopyID"
PRODUCT = "tables/Config_Chart.csv PriceId"
WAVES = "tables/cfgPVE/**/waves/**/*.csv"
ATTRIBUTE = "tables/Config_ConstAttr.csv AttrID"

# (tables, columns, where those ids must stand[, how a cell is read]). `Skill*` is every column that begins so; + joins
# tables that share ids.
REFERENCES = [
    ("game/*.csv", "prop prop1 prop2", ATTRIBUTE),
    (UNITS, "UnitResID", "tables/Config_Res.csv resid"),
    (UNITS, "ComAttack Skill* SklP* SklTD*", TRIGGER),
    ("tables/Config_Unit.csv", "UnitRs", "tables/Config_UnitRace.csv RaceID"),
    ("tables/Config_Unit.csv", "UnitJob", "tables/Config_UnitJob.csv JobID"),
    ("tables/Config_Trigger.csv", "TriggerSkill", "tables/**/Config_*Skill.csv SkillID"),
    ("tables/Config_Skill.csv", "ActionPara", "tables/Config_Aura.csv AuraID"),
    ("tables/Config_UnitActive.csv", "UnitID", HERO),
    ("tables/Config_Grade.csv", "NeedHeroG*", "tables/Config_Grade.csv HeroGrade"),
    ("tables/Config_Unit.csv", "ActiveItemID", ITEM),
    ("tables/Config_ItemPool.csv", "RewardID", f"{THING} + {HERO} + {GEM}"),
    ("tables/Config_Trinket.csv", "ItemID* DpItemID*", ITEM),
    ("tables/Config_Relic.csv", "ApplyProps", ITEM),
    ("tables/Config_Relic.csv", "CompRelics", RELIC),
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
    ("tables/Config_MenuItem.csv", "sysID", SYSTEM),
    ("tables/Config_MenuItem.csv", "redId", "tables/Config_Red.csv RedConfigId"),
    ("tables/Config_Artifact.csv", "ActPart*", RELIC, leading),
    ("tables/Config_Artifact.csv", "SkillID", TRIGGER),
    ("tables/Config_StarTemples.csv", "ProtossId", "tables/Config_StarTemple.csv ProtossId"),
    ("tables/Config_StarTemple.csv", "FrontProtossId", "tables/Config_StarTemple.csv ProtossId"),
    ("tables/Config_BuildingTech.csv", "PreTech", "tables/Config_BuildingTech.csv TechID", leading),
    ("tables/Config_Rune.csv", "NouAttrGr", "tables/Config_RuneNourish.csv NouAttrGr"),
    # Whatever is sold has a price in the chart
    ("tables/Config_Chart.csv", "Onebuy", PRODUCT, bundled),
    ("tables/Config_GiftMall.csv", "GiftId", PRODUCT),
    ("tables/Config_MonthCard.csv", "MonthCardId", PRODUCT),
    ("tables/Config_PassCard.csv", "PassCardId", PRODUCT),
    ("tables/gift/Config_GiftReward.csv", "GiftId", PRODUCT),
    ("game/products.csv", "id", "game/packs.csv id", packs),  # a pack that is no product is free
    ("tables/Config_MonthCard.csv", "GetImmed GetDaily", THING),
    ("tables/Config_PassCard.csv", "GeneralReward AdvancedReward Advertisement", THING),
    ("tables/gift/Config_GiftReward.csv", "RewardID*", THING),
    ("tables/Config_VIP.csv", "Gift1 PBox", THING),
    # The gift shop
    *((f"tables/gift/Config_{table}.csv", product, PRODUCT) for table, product in (
        ("Fund", "SystemID"), ("Investment", "Chart"), ("PrivilegeGift", "GiftId"), ("RewardTime", "GiftId"),
        ("Selected", "ContrastNum"), ("DaydayBuy", "ContrastNum"), ("Optional", "ChartID"), ("BlindBox", "SerialNum"),
        ("OptionalHero", "GiftId"))),
    *((f"tables/gift/Config_{table}.csv", "RewardId", THING) for table in (
        "DailyRecharge", "Recharge", "RechargeCarnival", "Fund", "Investment", "LevelGift", "OnlineRewards", "Selected",
        "DaydayBuy")),
    ("tables/gift/Config_PrivilegeGift.csv", "GetImmed GetDaily", THING),
    ("tables/gift/Config_RewardTime.csv", "GiftReward*", THING),
    ("tables/gift/Config_BlindBox.csv", "PropPool", THING),
    ("tables/gift/Config_OptionalHero.csv", "ItemID1", THING),
    ("tables/gift/Config_OptionalHero.csv", "UnitID", HERO),
    ("tables/gift/Config_Optional.csv", "RewardID*", HERO),
    # Welfare and activities
    ("tables/Config_RechargeGift.csv", "GiftID", PRODUCT),
    ("tables/Config_NovGiftPack.csv", "GiftId", PRODUCT),
    ("tables/Config_TrialHeroes.csv", "GiftId", PRODUCT),
    ("tables/Config_TrialHeroes.csv", "ScriptId", COPY),
    ("tables/Config_TrialHeroes.csv", "HeroGift", THING),
    ("tables/Config_DailyCheck.csv", "Reward", THING),
    ("tables/Config_SthDayGift.csv", "Reward", THING),
    ("tables/Config_SthOfferReward.csv", "TaskReward", THING),
    ("tables/Config_GoldenPy.csv", "Reward", THING),
    ("tables/Config_NovGiftPack.csv", "GiftReward", THING),
    ("tables/Config_MatrixReward.csv", "TaskReward", THING),
    ("tables/Config_MatrixBox.csv", "BoxReward", THING),
    ("tables/**/Config_Exchange[PC]*.csv", "RewardID ExID", f"{THING} + {HERO}"),
    # Events
    *((f"tables/activity/Config_{table}.csv", "Reward", THING) for table in (
        "GoddessGift", "GoodGift", "TarotLottery", "TarotGift", "TarotTask", "ChaosHero", "LuckyReward", "Plan15starBox",
        "RankUse", "FestivalShop", "FestivalVoucher")),
    ("tables/Config_Patrol*.csv", "RewardID ConsumeID", THING),
    ("tables/activity/Config_Lucky*.csv", "RewardID ConsumeID", THING),
    ("tables/activity/Config_Goddess*.csv", "ItemID", THING),
    ("tables/activity/Config_WeeklyCard.csv", "GeneralReward AdvancedReward", THING),
    ("tables/activity/Config_WeeklyCard.csv", "CardID", PRODUCT),
    ("tables/activity/Config_ChaosHero.csv", "PriceId", PRODUCT),
    ("tables/activity/Config_Plan15starM.csv", "SysGoto", SYSTEM),
    ("tables/Config_ItemWay.csv", "Things", f"{THING} + {HERO} + {GEM}"),
    # Gems
    ("tables/Config_Dmd.csv", "JobLm", "tables/Config_UnitJob.csv JobID"),
    ("tables/Config_DmdSkl.csv", "DmdID", GEM),
    ("tables/Config_DmdSkl.csv", "Grade", "tables/Config_DmdGrade.csv Grade"),
    ("tables/Config_DmdGrade.csv", "DownGet", ITEM),
    ("tables/Config_DmdGrade.csv", "UpNeed", "tables/Config_DmdGrade.csv Grade", lambda cell: ids(cell, 1)),
    ("tables/Config_DmdLv.csv", "UpCost", ITEM),
    # Mails
    ("tables/Config_mail.csv", "MailAnnex", ITEM, after(1)),
    ("tables/Config_mail.csv", "MailAnnex", RUNE, after(2)),
    ("tables/Config_mail.csv", "MailAnnex", ARTIFACT, after(3)),
    ("tables/Config_mail.csv", "MailAnnex", RELIC, after(4)),
    ("tables/Config_mail.csv", "MailAnnex", HERO, after(5)),
    # What would only be left out
    ("tables/Config_Const.csv", "cstValue", f"{THING} + {HERO}", things),
    ("tables/Config_Skill.csv", "sfx", "tables/Config_sfx.csv SfxID"),
    ("tables/Config_Res.csv", "YXshowSFX", "tables/Config_sfx.csv SfxID"),
    ("game/skill_tags.csv", "kinds", "game/skill_kinds.csv kind", words),
    ("game/battle_traits.csv", "look", "game/skill_kinds.csv kind", words),
    ("game/battle_traits.csv", "units", "game/units.csv id"),
    ("game/calendar.csv", "system", "game/systems.csv id"),
    ("game/copies.csv", "pattern", "game/battle_waves.csv pattern", words),
    ("game/copies.csv", "kind", f"{SYSTEM} + game/copies.csv id"),  # a dragon's battle reports itself
    ("game/double_rewards.csv", "id", SYSTEM),
    ("game/guide.csv", "key", f"{SYSTEM} + {HERO} + game/land_sites.csv id + game/stages.csv stage"),
    ("game/gift_steps.csv", "item", ITEM),
    ("game/items.csv", "pool", "game/pools.csv pool"),
    ("game/ways.csv", "system", "game/systems.csv id"),
    ("game/*.csv", "stage pass", "tables/cfgPVE/Config_Battle.csv BattleID"),
    ("game/relic_caves.csv", "decks", "game/relic_cards.csv deck"),
    ("game/relic_rooms.csv", "offer", "game/relic_cards.csv deck"),
    ("game/tower_*.csv", "map land", "game/tower_roads.csv map", words),
    ("game/tower_waves.csv", "road", "game/tower_roads.csv road", words),
    ("game/tower_levels.csv", "chapter", "game/tower_chapters.csv chapter"),
    ("game/boss_deeds.csv", "table", "game/boss_rounds.csv table", lambda cell: [cell.removesuffix("_acts")]),
    ("game/boss_rounds.csv", "table", "game/boss_deeds.csv table", lambda cell: [cell + "_acts"]),
    # Battles
    ("tables/cfgPVE/Config_Battle.csv", "MonsterFile*", f"{COPY} + tables/Config_CopyMain.csv CopyGroup"),
    ("tables/Config_Copy*.csv", "CopyScene", "tables/Config_Scene.csv SceneID"),
    ("tables/Config_Scene.csv", "MusicID", "tables/Config_sfx.csv SfxID"),
    (WAVES, "UnitGroup", HERO),
    ("tables/cfgPVE/waves/main/*.csv", "Skill", "tables/Config_SkillBat.csv SkillID"),
    ("tables/boss/*.csv", "Unit", HERO),
    ("tables/boss/*.csv", "Trigger", TRIGGER),
    ("tables/Config_Trigger.csv", "TriggerSkill", "tables/Config_SkillBat.csv SkillID"),
    ("tables/Config_SkillBat.csv", "Effects OwnEffects", "tables/Config_Status.csv StatusID", statuses_given),
    ("tables/Config_SkillBat.csv", "Effects OwnEffects", HERO, after(994)),
    ("tables/Config_Copy.csv", "EnemyHero", "tables/cfgPVE/Config_EnemyHero.csv CfgID"),
    ("tables/cfgPVE/Config_EnemyHero.csv", "Hero* Building* ExForce1 ExForce2 ExForce3 Centurion", HERO, leading),
    ("tables/cfgPVE/Config_EnemyHero.csv", "ExForceLayout", "tables/Config_Enter.csv EnterID"),
    ("tables/cfgPVE/Config_BattleDef.csv", "MPAdd", HERO),
    # The relic run
    ("tables/yjyj/Config_YJField.csv", "FieldPara", COPY),
    ("tables/yjyj/Config_YJField.csv", "Yields", THING),
    ("tables/yjyj/Config_YJMstOp.csv", "Items", THING),
    ("tables/yjyj/Config_YJCard.csv", "UnitID", HERO),
    # The territory
    ("tables/Config_Territory.csv", "CopyId", COPY),
    ("tables/Config_Territory.csv", "StandbyRes", "tables/Config_BuildRes.csv ResId"),
    ("tables/Config_Knighthood.csv", "TaskId", "tables/Config_KihTask.csv TaskID"),
    ("tables/Config_Knighthood.csv", "PrivilegeId", "tables/Config_Prerogative.csv PrivilegeId"),
    ("tables/Config_InnMake.csv", "IlluId UpSItem", CARD),
    ("tables/Config_InnMake.csv", "PerfectRew", THING),
    *((f"tables/Config_{table}.csv", rewards, THING) for table, rewards in (
        ("Territory", "ChallengeRew"), ("City", "RewardHU"), ("Market", "CommodityID CostID"), ("RwdTask", "RewardID"),
        ("Knighthood", "DailyReward NobilityRe"))),
    # Towers, challenges, dragons and trials
    ("tables/Config_ClimbTower.csv", "ResFloor", "tables/Config_ClimbTowerFloor.csv FloorRes"),
    ("tables/Config_DailyChallengeFuc.csv", "RecomHero", HERO),
    *((f"tables/Config_{table}.csv", "CopyID", COPY) for table in (
        "ClimbTower", "DailyChallengeFuc", "Dragons", "DailyTrial")),
    *((f"tables/Config_{table}.csv", rewards, THING) for table, rewards in (
        ("ClimbTower", "PassReward AcvReward"), ("ClimbTowerDR", "DayReward"), ("DailyChallenge", "Rewards"),
        ("DailyChallengeFuc", "RewardShow"), ("DragonsRank", "RankPassReward"), ("DailyTrial", "PassReward"))),
    # Arenas and the guild
    ("tables/Config_*Arena.csv", "SeasonReward", THING),
    ("tables/Champion_RewardRank.csv", "Reward", THING),
    ("tables/Config_Robot.csv", "Hero1 Hero2 Hero3 Hero4 Hero5 Hero6 Centurion Building1 ExForce1", HERO, leading),
    ("tables/Config_Robot.csv", "HeroEqu*", ITEM),
    ("tables/union/Config_GuidBOSSFuc.csv", "CopyID", COPY),
    *((f"tables/union/Config_{table}.csv", rewards, THING) for table, rewards in (
        ("GuildLv", "DailyReward"), ("Guildtask", "DonateItem TaskReward"), ("GuidBOSSFuc", "RewardShow"),
        ("GloomyLair", "PassReward"), ("GuildHurt", "Reward"), ("RankingRew", "Reward"))),
    # The guide
    ("tables/A10Help/Config_Guide.csv", "NextStep ExpTo", STEP),
    ("tables/A10Help/Config_Guide.csv", "SubNum", "tables/A10Help/Config_Sub.csv SubID"),
    ("tables/A10Help/Config_Guide.csv", "ExpandNum", "tables/A10Help/Config_Expand.csv ExpandID"),
    ("tables/A10Help/Config_Sub.csv", "HeroID", HERO),
    ("tables/A10Help/Config_SystemGuide.csv", "SystemID", SYSTEM),
    ("tables/A10Help/Config_SystemGuide.csv", "BStep EStep FinishStep", STEP),
]

# (sources, columns, all words or numbers that code knows there): it takes any other for the first, or for nothing. What
# skills know stands in src/battle/sim/book.cpp.
WHEN = "attack active start timer hit hurt kill death low passive aura"
AIM = "near front far weak strong crowd random here self friend friends castle"
WORDS = [
    ("game/battle_skills.csv", "aim", AIM),
    ("game/battle_skills.csv", "shape", "one circle line all"),
    ("game/battle_traits.csv", "when", WHEN),
    ("game/battle_traits.csv", "aim", AIM),
    ("game/artifact_skills.csv", "when", WHEN),
    ("game/artifact_skills.csv", "aim", AIM),
    ("game/copies.csv", "folder", "tower cny trial terri"),
    ("game/copies.csv", "only", numbers(1, 6)),
    ("game/copies.csv", "no_jobs", numbers(1, 4)),
    ("game/guide.csv", "ends", "battle screen"),
    ("game/guide.csv", "slot", numbers(1, 6)),
    ("game/guides.csv", "begins", "level equipment priests"),
    ("game/land_lines.csv", "kind", "coast river lake ridge road"),
    ("game/offers.csv", "offer", "limited selection deal"),
    ("game/offers.csv", "by", "stage level"),
    ("game/relic_cards.csv", "for", "castle friends race1 race2 race3 race4 race5 race6"),
    ("game/relic_rooms.csv", "picture", "fight loot elite boss shop heal chest cave help revive"),
    ("game/relic_rooms.csv", "door", "red purple gold green blue hall"),
    ("game/*.csv", "race races", numbers(0, 8)),
    ("game/*.csv", "quality", numbers(1, 9)),
    ("game/*.csv", "grade", numbers(0, 15)),
    ("game/battle_units.csv", "move", "0 1 2"),
    ("game/battle_units.csv", "ai", "1 2 3"),
    ("game/boss_rounds.csv", "kind", "1 2"),
    ("game/cards.csv", "game", "2 3 4 5"),
    ("game/items.csv", "kind", "1 2 6"),
    ("game/items.csv", "pos", "0 1 2 10 30 80 90"),
    ("game/packs.csv", "page", "1 2 3 5 6"),
    ("game/points.csv", "kind", f"{numbers(1, 5)} {numbers(10, 23)}"),
    ("game/pools.csv", "kind", numbers(1, 6)),
    ("game/products.csv", "kind", "1 2 3 4 7"),
    ("game/products.csv", "paytype", "0 1 2"),
    ("game/relic_cards.csv", "deck", numbers(1, 5)),
    ("game/relic_cards.csv", "picture", numbers(1, 30)),
    ("game/relic_rooms.csv", "event", numbers(1, 7)),
    ("game/systems.csv", "root1", numbers(1, 7)),
    ("game/systems.csv", "resetkind", "3 4"),
    ("game/tasks.csv", "kind", "1 2"),
    ("game/tower_points.csv", "type", "2 3"),
    ("game/tower_points.csv", "name", "lead a1 a2 a3 a4 a5 a6 a7 a8"),
    ("game/units.csv", "kind", numbers(1, 8)),
]

# (sources, columns, files and folders in which their words must stand[, how a cell is read])
SPOKEN_OF = [
    ("game/*.csv", "effects own", "../src/tables/property.h", ids),
    ("game/guide.csv", "target", "layouts ../src", parts),
    ("game/guide.csv", "ends", "../src/protocol", ids),  # the message for which a step waits
    ("game/guide_marks.csv", "on", "layouts ../src"),
    ("game/red_dots.csv", "view widget", "layouts ../src"),
    ("game/land_sites.csv", "art", "pictures/land.txt", parts),
    ("tables/Config_MenuItem.csv", "itmNm", "../src/hall/menu_items.cpp"),  # kButtons
]

# The same for constants: (their ids, column, where the id must stand)
CONSTANTS = [
    ("2504 2505", "cstValue2", PRODUCT),
]

# Whatever is a price somewhere must come from somewhere, by one of game/ways.csv: (tables, columns)
PRICES = [
    ("tables/Config_UnitActive.csv", "ActiveItemID"),
    ("tables/Config_Trinket.csv", "ItemID*"),
    ("tables/Config_Relic.csv", "ApplyProps"),
    ("tables/Config_BuildRune.csv", "BuildCost"),
    ("tables/Config_RuneNourish.csv", "RiStarCost NourishCost"),
    ("tables/Config_BuildingUp.csv", "UpCostItem*"),
    ("tables/Config_HallValor.csv", "UpCostID*"),
    ("tables/Config_StarTemples.csv", "UpCost"),
    ("tables/Config_BuilMagic.csv", "UpCostItem"),
    ("tables/Config_Fetters.csv", "ActCostItem"),
    ("tables/Config_DmdLv.csv", "UpCost"),
    ("tables/Config_Const.csv", "cstValue"),
]

# (tables, columns, the file that a cell names)
FILES = [
    ("tables/Config_CopyMain.csv", "MonsterFile", "tables/cfgPVE/waves/main/{}.csv"),
    (WAVES, "WaveLayout", "borns/{}.obj"),
    ("tables/Config_Enter.csv", "MyFormat* EnFormat*", "borns/yzj/{}.obj"),
]

# Ids that mean one thing each
KEYS = [THING, HERO, SYSTEM, TRIGGER, GEM, COPY, "tables/Config_Const.csv ConstID", "tables/Config_Res.csv resid"]

# Columns that name a text, in all tables
TEXT_COLUMNS = "TextID TxtID MainSystemTextID SystemTextID SubTipsID RuleDesc"

# (table, what tells the curves apart, what they run over, what must never fall[, rows before the curve begins])
CURVES = [
    ("game/battle_waves.csv", "pattern", "time", "time"),
    ("tables/Config_LevelUp.csv", "", "Level", "HeroAttr Cost1All Cost2All Cost3All"),
    ("tables/cfgPVE/Config_BattleLv.csv", "", "Day", "BattleR"),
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
    ("tables/Config_VIP.csv", "", "VIPLv", "Point"),
    ("tables/Config_Main.csv", "TaskType", "MainLv", "MainPara"),
    ("tables/Config_Point.csv", "PointKind", "RewardID", "PointGet"),
    ("tables/Config_Fetters.csv", "FettersKind", "FettersLv", "FettersGrade ActCostNum"),
    ("tables/Config_Fate.csv", "", "FateLv", "FateFetters"),
    ("tables/Config_DmdGrade.csv", "", "Grade", "LvAttrPer LvAttrAdd ForceAdd UseLmt"),
    ("tables/Config_DmdLv.csv", "", "DmdLv", "LvUpAttr"),
    ("tables/cfgPVE/Config_Battle.csv", "", "BattleID", "Diff", 1),  # the idle show comes first
]
