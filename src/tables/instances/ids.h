#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_SKY = 20100;  // sky city
inline constexpr SystemId SID_SKY_20101 = 20101;
inline constexpr SystemId SID_SKY_20102 = 20102;
inline constexpr SystemId SID_SKY_20103 = 20103;
inline constexpr SystemId SID_SKY_20104 = 20104;
inline constexpr SystemId SID_SKY_20105 = 20105;
inline constexpr SystemId SID_CHAL = 20300;  // daily challenge
inline constexpr SystemId SID_CHAL_20301 = 20301;
inline constexpr SystemId SID_CHAL_20302 = 20302;
inline constexpr SystemId SID_CHAL_20303 = 20303;
inline constexpr SystemId SID_CHAL_20304 = 20304;
inline constexpr SystemId SID_TEST = 20400;  // daily trial
inline constexpr SystemId SID_TEST_20401 = 20401;
inline constexpr SystemId SID_TEST_20402 = 20402;
inline constexpr SystemId SID_TEST_20403 = 20403;
inline constexpr SystemId SID_TEST_20404 = 20404;
inline constexpr SystemId SID_FIVE = 20600;  // five-dragon boss

// Daily trial
inline constexpr RedId RID_MRSL_401000 = 401000;
inline constexpr RedId RID_MRSL_401001 = 401001;

// Daily challenge
inline constexpr RedId RID_MSTZ_402000 = 402000;
inline constexpr RedId RID_MSTZ_402001 = 402001;

// Sky city
inline constexpr RedId RID_TKZC_404000 = 404000;
inline constexpr RedId RID_TKZC_404001 = 404001;
inline constexpr RedId RID_TKZC_404002 = 404002;
inline constexpr RedId RID_TKZC_404003 = 404003;

inline constexpr ConstantId CBATTLE_SKY = 25011;
inline constexpr ConstantId SKY_ALL_OPEN = 25012;
inline constexpr ConstantId SKY_JUMP_MIN_NUM = 25013;
inline constexpr ConstantId CHALLENGE_ALL_OPEN = 25014;
inline constexpr ConstantId TRIAL_FREE = 25021;
inline constexpr ConstantId TRIAL_BUY = 25022;
inline constexpr ConstantId TRIAL_PROP = 25023;
inline constexpr ConstantId BOSS_FREE_TIME = 25031;
inline constexpr ConstantId BOSS_BUY_TIME = 25032;
inline constexpr ConstantId BOSS_TURN_TIME = 25033;
inline constexpr ConstantId BOSS_CHALLENGE_PROP = 25034;
