#pragma once

#include <cstdint>

/// One numbering of a unit's attributes runs through the whole game: tables, bonuses, powers and battles.
enum CPropID : int32_t {
    // Whole numbers that fight
    PROP_MaxHP = 101,
    PROP_Attack = 102,
    PROP_IntMp = 103,  // energy at the start of a battle
    PROP_Armor = 104,
    PROP_ArmorB = 105,  // armour break
    PROP_HitV = 106,
    PROP_DogV = 107,  // dodge
    PROP_CriticalV = 108,
    PROP_CriticalB = 109,   // toughness
    PROP_ResMPTime = 110,   // energy regained per second,
    PROP_ResMPAtt = 111,    // per normal attack,
    PROP_ResMPSkill = 112,  // per skill,
    PROP_ResMPInj = 113,    // when hit,
    PROP_ResMPKill = 114,   // and per kill
    PROP_SurTime = 115,     // lifetime of summoned units
    PROP_AttackSpd = 116,   // attacks per second

    // Fractions that change damage, healing and time
    PROP_ComDmgAdd = 201,
    PROP_ComDmgRedu = 202,
    PROP_SkillDmgAdd = 203,
    PROP_SkillDmgRedu = 204,
    PROP_SiegeDmgAdd = 205,
    PROP_SiegeDmgRedu = 206,
    PROP_CriticalD = 207,
    PROP_CriticalR = 208,
    PROP_AkillAdd = 209,  // execution
    PROP_BkillAdd = 210,  // rage
    PROP_ReboundChance = 211,
    PROP_ReboundAdd = 212,
    PROP_ResMPAdd = 213,
    PROP_DefenseAdd = 214,
    PROP_BloodAdd = 215,  // life steal
    PROP_DmgAdd = 216,
    PROP_DmgRedu = 217,
    PROP_TreatAdd = 218,
    PROP_BeTreatAdd = 219,
    PROP_PVPDmgAdd = 220,
    PROP_PVPDmgRedu = 221,
    PROP_SummNumAdd = 222,
    PROP_SummTimeAdd = 223,
    PROP_BuffTimeAdd = 224,
    PROP_DebuffTimeAdd = 225,
    PROP_AtkFast = 226,

    // What changes from moment to moment in a battle
    PROP_CrrHP = 301,
    PROP_CrrMP = 302,
    PROP_MaxMP = 303,
    PROP_MoveSpeed = 304,
    PROP_IsCharmed = 305,
    PROP_IsFear = 306,
    PROP_IsDefect = 307,
    PROP_CanMove = 308,  // above 0 forbids it, as in the next two
    PROP_CanAttack = 309,
    PROP_CanSkill = 310,
    PROP_IsVisible = 311,  // above 0: stealthed
    PROP_IsInvincible = 312,
    PROP_ImmuneComAtt = 313,
    PROP_ImmuneSkillDmg = 314,
    PROP_ImmuneSiegeDmg = 315,
    PROP_ImmuneControl = 316,
    PROP_UnitDestroy = 317,
    PROP_StausList = 320,  // adds or dispels statuses
    PROP_StausImmune = 321,
    PROP_ImmuneBuff = 322,
    PROP_ImmuneDebuff = 323,
    PROP_Shield = 324,
    PROP_IsTaunted = 326,

    // Bonuses of the whole account
    PROP_ExpPara = 401,
    PROP_BatPara = 402,  // chance to skip a main stage
    PROP_CoinPara = 403,
    PROP_DigPara = 404,

    // Formulas
    PROP_ComDmg = 501,
    PROP_SkillDmg = 502,
    PROP_SiegeDmg = 503,
    PROP_RealDmg = 504,
    PROP_Treat = 510,

    // Used by the program itself
    PROP_CfgID = 950,
    PROP_CrrLvl = 951,
    PROP_Color = 959,
    PROP_SklRun = 960,
    PROP_AttrG = 965,
    PROP_AtkRun = 967,
    PROP_DbID = 968,
    PROP_SlotIdx = 990,
    PROP_Power = 991,
    PROP_HpPer = 992,
    PROP_CallId = 994,
    PROP_AutoLife = 995,
    PROP_LifePer = 996,
    PROP_WakeLv = 998,
};

enum CUnitT : int32_t {
    OBJT_NONE = 0,
    OBJT_HERO = 1,
    OBJT_LEAD = 2,
    OBJT_GUAI = 3,   // monster
    OBJT_YJUN = 4,   // expedition army
    OBJT_CALL = 5,   // summoned
    OBJT_TOWER = 6,  // the castle
    OBJT_ARCHER = 7,
    OBJT_BUILD = 8,
    OBJT_RUNE = 99,  // only in the formation editors
};

enum CUnitMvT : int32_t { UMVT_FIXED = 0, UMVT_FLOOR = 1, UMVT_SKY = 2, UMVT_UNDER = 3 };
enum CUnDamT : int32_t { DAM_AD = 1, DAM_AP = 2, DAM_QX = 3 };
enum CUnDisT : int32_t { DIS_NEAR = 1, DIS_FAR = 2 };
enum CUnTgT : int32_t { TGT_UNIT = 1, TGT_TOWER = 2, TGT_ALL = 3 };

enum UnitRace : int32_t {
    URACE_NONE = 0,
    URACE_SAVAGE = 1,
    URACE_SPRITE = 2,
    URACE_DWARF = 3,
    URACE_GOBLINS = 4,
    URACE_5 = 5,
    URACE_6 = 6,
    URACE_7 = 7,  // the mark of leaders
    URACE_8 = 8,  // the mark of expedition armies
};

enum UnitJob : int32_t { JOBT_NONE = 0, JOBT_ZSHI = 1, JOBT_SHOU = 2, JOBT_FASHI = 3, JOBT_FUZHU = 4 };

/// Highest grades that a hero can reach.
enum UnitMaxGrade : int32_t { OMAX_NORMAL = 9, OMAX_EPIC = 12, OMAX_LEGEND = 15 };
