/*
 * Gives names to the system number of the kings' monument and to ten consecutive red-dot numbers,
 * 307001 to 307010, as typed compile-time constants.
 */
#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_WZFB = 11000;  // kings' monument

inline constexpr RedId RID_RANK_307001 = 307001;
inline constexpr RedId RID_RANK_307002 = 307002;
inline constexpr RedId RID_RANK_307003 = 307003;
inline constexpr RedId RID_RANK_307004 = 307004;
inline constexpr RedId RID_RANK_307005 = 307005;
inline constexpr RedId RID_RANK_307006 = 307006;
inline constexpr RedId RID_RANK_307007 = 307007;
inline constexpr RedId RID_RANK_307008 = 307008;
inline constexpr RedId RID_RANK_307009 = 307009;
inline constexpr RedId RID_RANK_307010 = 307010;
