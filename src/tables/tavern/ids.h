/*
 * Names the tavern's systems, its RedId values and the keys of its price constants. The system ids
 * select a case in draw_cost, which reads the matching constants, so an id and its constants meet
 * only there. The values are keys into tables, not prices themselves.
 */
#pragma once

#include "tables/id_types.h"

// Neither this id nor SID_HERO_ZH has a case in draw_cost, so both get an empty cost there.
inline constexpr SystemId SID_PUB = 10300;       // tavern
inline constexpr SystemId SID_PUB_COMM = 10301;  // normal
inline constexpr SystemId SID_PUB_FRIE = 10302;  // friendship
inline constexpr SystemId SID_PUB_HIGH = 10303;  // advanced
inline constexpr SystemId SID_PUB_HOPE = 10304;  // hope
inline constexpr SystemId SID_PUB_RACE = 10305;  // race call
inline constexpr SystemId SID_PUB_WISH = 10306;  // wish
inline constexpr SystemId SID_HERO_ZH = 10307;   // hero exchange

inline constexpr RedId RID_PUB_301010 = 301010;
inline constexpr RedId RID_PUB_301011 = 301011;
inline constexpr RedId RID_PUB_301020 = 301020;
inline constexpr RedId RID_PUB_301030 = 301030;

// The price of a draw, free draws a day
inline constexpr ConstantId CPUB_COMMCOST = 22001;
inline constexpr ConstantId CPUB_FRIECOST = 22002;
inline constexpr ConstantId CPUB_HIGHCOST = 22003;
inline constexpr ConstantId CPUB_COMMFREE = 22004;
inline constexpr ConstantId CPUB_FRIEFREE = 22005;
inline constexpr ConstantId CPUB_HIGHFREE = 22006;
inline constexpr ConstantId CPUB_HIGHDIAM = 22007;
// Read as the ticket of a hope draw, not as its gems.
inline constexpr ConstantId CPUB_HOPEDIAM = 22008;
inline constexpr ConstantId CPUB_HOPERACE = 22009;
inline constexpr ConstantId CPUB_RACECOST = 22011;
inline constexpr ConstantId CPUB_RACEGET1 = 22012;
inline constexpr ConstantId CPUB_RACEGET2 = 22013;
inline constexpr ConstantId CPUB_RACEGET3 = 22014;
// These five must stay consecutive, because call_for_energy adds race - 1 to the first: race 3
// reads 22023.
inline constexpr ConstantId CPUB_RACE_POWER1 = 22021;  // energy that a race's own draw costs, races 1 to 5
inline constexpr ConstantId CPUB_RACE_POWER2 = 22022;
inline constexpr ConstantId CPUB_RACE_POWER3 = 22023;
inline constexpr ConstantId CPUB_RACE_POWER4 = 22024;
inline constexpr ConstantId CPUB_RACE_POWER5 = 22025;
inline constexpr ConstantId CPUB_WISHCOST = 22031;
inline constexpr ConstantId CPUB_WISHDIAM = 22032;
inline constexpr ConstantId CPUB_WISHITEM = 22033;
inline constexpr ConstantId CPUB_WISHRACE = 22034;
// One constant for both daily limits of wish_limits: items from its first value, gems from its
// second.
inline constexpr ConstantId CPUB_WISHTATAL = 22035;
inline constexpr ConstantId CPUB_EXCHANGE1 = 22041;
// Holds two parallel lists, grades and the amounts for them; the item itself comes from
// CPUB_EXCHANGE1.
inline constexpr ConstantId CPUB_EXCHANGE2 = 22042;
inline constexpr ConstantId CPUB_EXCHANGE3 = 22043;
