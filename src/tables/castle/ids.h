#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_BUILD = 10400;        // institute,
inline constexpr SystemId SID_BUILD_10401 = 10401;  // and its castle
inline constexpr SystemId SID_RUNE_10404 = 10404;   // rune forging
inline constexpr SystemId SID_TRAIN = 10500;        // training ground,
inline constexpr SystemId SID_TRAIN_10502 = 10502;  // and its archers

enum InstituteTab : int32_t {
    BTAG_CASTLE = 1,  // castle
    BTAG_BUILD = 2,   // buildings
    BTAG_RUNE = 3,    // runes
};

enum TrainingTab : int32_t {
    TTAG_LEAD = 1,    // leaders
    TTAG_ARCHER = 2,  // archers
    TTAG_ARMY = 3,    // expedition army
};

// Training ground
inline constexpr RedId RID_TRAIN_306002 = 306002;  // its tabs: leaders, archers, armies
inline constexpr RedId RID_TRAIN_306003 = 306003;
inline constexpr RedId RID_TRAIN_306004 = 306004;
inline constexpr RedId RID_TRAIN_306005 = 306005;  // archer upgrade
inline constexpr RedId RID_TRAIN_306006 = 306006;  // expedition army upgrade
inline constexpr RedId RID_TRAIN_306007 = 306007;  // leader upgrade
inline constexpr RedId RID_TRAIN_306008 = 306008;
inline constexpr RedId RID_TRAIN_306009 = 306009;
inline constexpr RedId RID_TRAIN_306010 = 306010;  // leader command upgrade

// Institute
inline constexpr RedId RID_BUILD_309002 = 309002;  // its tabs: castle, buildings, runes
inline constexpr RedId RID_BUILD_309003 = 309003;
inline constexpr RedId RID_BUILD_309004 = 309004;
inline constexpr RedId RID_BUILD_309005 = 309005;
inline constexpr RedId RID_BUILD_309006 = 309006;
inline constexpr RedId RID_BUILD_309007 = 309007;
inline constexpr RedId RID_BUILD_309008 = 309008;
inline constexpr RedId RID_BUILD_309009 = 309009;
inline constexpr RedId RID_BUILD_309010 = 309010;
inline constexpr RedId RID_BUILD_309011 = 309011;

// The items that an upgrade costs
inline constexpr ConstantId CASTLE_UP_PID = 23001;
inline constexpr ConstantId CASTLE_ADV_PID = 23002;
inline constexpr ConstantId CASTLE_ADD_RATIO = 23003;  // what the team's heroes add to the castle's HP and armour
inline constexpr ConstantId ARCHER_UP_PID = 23011;
inline constexpr ConstantId ARCHER_ADV_PID = 23012;
inline constexpr ConstantId ARMY_UP_GOLD = 23013;
inline constexpr ConstantId LEAD_UP_GOLD = 23014;
inline constexpr ConstantId LEAD_UP_PROP = 23015;
inline constexpr ConstantId CBUILD_RESETTECH = 23021;

// Runes
inline constexpr ConstantId SLOT_OPEN_LEVEL1 = 24001;  // stage that opens slot 1; 2 to 5 have the next ids
inline constexpr ConstantId SLOT_OPEN_LEVEL5 = 24005;
inline constexpr ConstantId MAX_ADD_NUM = 24011;
inline constexpr ConstantId RUNE_APPRAISE_MAX = 24012;
inline constexpr ConstantId RUNE_APPRAISE_COST = 24013;
inline constexpr ConstantId GRADE_NUM_ITEM1 = 24021;  // a grade, and how many extra attributes it brings
inline constexpr ConstantId GRADE_NUM_ITEM2 = 24022;
inline constexpr ConstantId GRADE_NUM_ITEM3 = 24023;
