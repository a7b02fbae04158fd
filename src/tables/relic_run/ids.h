/*
 * Typed numbers for the relic run: its system, its red dot and three constants.
 */
#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_CSD = 20200;  // conveyor (relic run)

inline constexpr RedId RID_CSD_403000 = 403000;

inline constexpr ConstantId CONVY_TICKET = 25051;
inline constexpr ConstantId YJI_SPEED = 25052;
inline constexpr ConstantId YJI_VIEWS = 25053;
