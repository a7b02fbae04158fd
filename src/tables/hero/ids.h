#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_QYST = 10700;   // covenant hall
inline constexpr SystemId SID_ALTAR = 10900;  // stardust altar
inline constexpr SystemId SID_ALTAR_MOD1 = 10901;
inline constexpr SystemId SID_ALTAR_MOD2 = 10902;
inline constexpr SystemId SID_ALTAR_MOD3 = 10903;
inline constexpr SystemId SID_HEROBAG = 40100;  // hero bag
inline constexpr SystemId SID_HERODRAW = 40200;

// Stardust altar
inline constexpr RedId RID_ALTAR_30301 = 303001;
inline constexpr RedId RID_ALTAR_30302 = 303002;
inline constexpr RedId RID_ALTAR_30303 = 303003;
inline constexpr RedId RID_ALTAR_30304 = 303004;
inline constexpr RedId RID_ALTAR_30305 = 303005;

// Covenant hall
inline constexpr RedId RID_QYST_308002 = 308002;
inline constexpr RedId RID_QYST_308003 = 308003;

// Heroes
inline constexpr RedId RID_HERO_50103 = 501003;
inline constexpr RedId RID_HERO_50104 = 501004;  // illustrations
inline constexpr RedId RID_HERO_50105 = 501005;
inline constexpr RedId RID_HERO_50106 = 501006;  // equipment button
inline constexpr RedId RID_HERO_50107 = 501007;  // skill button
inline constexpr RedId RID_HERO_50108 = 501008;
inline constexpr RedId RID_HERO_50109 = 501009;
inline constexpr RedId RID_HERO_50110 = 501010;
inline constexpr RedId RID_HERO_50111 = 501011;
inline constexpr RedId RID_HERO_50112 = 501012;
inline constexpr RedId RID_HERO_50113 = 501013;
inline constexpr RedId RID_HERO_50114 = 501014;
inline constexpr RedId RID_HERO_50115 = 501015;
inline constexpr RedId RID_HERO_50116 = 501016;
inline constexpr RedId RID_HERO_50117 = 501017;
inline constexpr RedId RID_HERO_50118 = 501018;
inline constexpr RedId RID_HERO_50119 = 501019;
inline constexpr RedId RID_HERO_50120 = 501020;
inline constexpr RedId RID_HERO_50121 = 501021;
inline constexpr RedId RID_HERO_50122 = 501022;
inline constexpr RedId RID_HERO_50123 = 501023;
inline constexpr RedId RID_HERO_50124 = 501024;
inline constexpr RedId RID_HERO_50125 = 501025;
inline constexpr RedId RID_HERO_50126 = 501026;
inline constexpr RedId RID_HERO_50127 = 501027;
inline constexpr RedId RID_HERO_50128 = 501028;
inline constexpr RedId RID_HERO_50129 = 501029;
inline constexpr RedId RID_HERO_50130 = 501030;
inline constexpr RedId RID_HERO_50131 = 501031;  // a hero's gem
inline constexpr RedId RID_HERO_50132 = 501032;

inline constexpr ConstantId CHERO_LVUPCOST1 = 21001;  // the three items that a hero's next level costs
inline constexpr ConstantId CHERO_LVUPCOST2 = 21002;
inline constexpr ConstantId CHERO_LVUPCOST3 = 21003;
inline constexpr ConstantId CHERO_LVUPCOST4 = 21004;  // price of breaking a soul link
inline constexpr ConstantId CHERO_LVUPCOST5 = 21005;  // the item that unbinds the void key
inline constexpr ConstantId CHERO_BAGADD = 21011;     // price of more room for heroes in gems, and how much room
inline constexpr ConstantId CHERO_BAG_MAX = 21012;
inline constexpr ConstantId CHERO_RESETLV = 21013;  // from this level on a reset costs
inline constexpr ConstantId CHERO_RESETCOST = 21014;
inline constexpr ConstantId CHERO_RESETMAX = 21015;   // highest grade that can be reset
inline constexpr ConstantId CHERO_DCOMGOT = 21016;    // the two items that taking a hero apart gives
inline constexpr ConstantId CHERO_UNLOCKGOT = 21017;  // reward of a hero's first entry in the collection
inline constexpr ConstantId CHERO_ARTCOST1 = 21018;
inline constexpr ConstantId CHERO_ARTCOST2 = 21019;
inline constexpr ConstantId CID_4701 = 4701;  // the grade from which a hero wears a trinket,
inline constexpr ConstantId CID_4702 = 4702;  // an artifact,
inline constexpr ConstantId CID_4705 = 4705;  // and a gem
