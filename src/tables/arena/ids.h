/*
 * Gives names to the system and constant numbers of the arena, the points battlefield, the
 * cross-server contest and the champion contests. They are compile-time constants, and being
 * `inline` they can be included by many source files without clashing definitions.
 */
#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_SKILL = 20800;  // arena
inline constexpr SystemId SID_SKILL_20801 = 20801;
inline constexpr SystemId SID_SKILL_20802 = 20802;
inline constexpr SystemId SID_SCORE = 21300;  // points battlefield
inline constexpr SystemId SID_SCORE_21301 = 21301;
inline constexpr SystemId SID_KING = 21400;  // cross-server contest
inline constexpr SystemId SID_KING_21401 = 21401;
inline constexpr SystemId SID_CHAMPION = 21800;  // server champion contest

inline constexpr ConstantId PVP_COPY1 = 25001;
inline constexpr ConstantId PVP_COPY2 = 25002;
inline constexpr ConstantId ARENA_NCHAL = 25041;
inline constexpr ConstantId ARENA_NBUY = 25042;
inline constexpr ConstantId ARENA_NLIMIT = 25043;
inline constexpr ConstantId CID_10301 = 10301;  // the champion tournament
inline constexpr ConstantId CID_10302 = 10302;
inline constexpr ConstantId CID_10303 = 10303;
inline constexpr ConstantId CID_10304 = 10304;
// 10305 has no name here, so the champion constants aren't an unbroken run to loop over.
inline constexpr ConstantId CID_10306 = 10306;
inline constexpr ConstantId CID_10307 = 10307;
inline constexpr ConstantId CID_10308 = 10308;
inline constexpr ConstantId CID_10309 = 10309;
inline constexpr ConstantId CID_10310 = 10310;
