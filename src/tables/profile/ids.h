#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_USER = 50500;  // player information

inline constexpr RedId RID_USER_201010 = 201010;
inline constexpr RedId RID_USER_201020 = 201020;
inline constexpr RedId RID_USER_201030 = 201030;

inline constexpr ConstantId UID_NAME_SET = 26012;
inline constexpr ConstantId USER_NAME_SET_COST = 26021;
