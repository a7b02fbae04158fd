#pragma once

#include "tables/id_types.h"

inline constexpr SystemId F_FULI_ID = 50100;      // welfare
inline constexpr SystemId F_CARD_ID = 50106;      // month card
inline constexpr SystemId F_HYTQ_ID = 50107;      // privilege
inline constexpr SystemId F_DJLB_ID = 50110;      // level gift
inline constexpr SystemId F_SIGN_ID = 50120;      // daily sign-in
inline constexpr SystemId SID_SCHD = 50200;       // first top-up
inline constexpr SystemId SID_DAILY_BUY = 50210;  // daily bargain
inline constexpr SystemId SID_SXLB = 50300;       // limited-time gifts
inline constexpr SystemId G_SLZX_SYS_ID = 50601;  // ten-pull self-select
inline constexpr SystemId G_ZSJL_SYS_ID = 50701;  // online rewards
inline constexpr SystemId SID_MAll_ZS = 50901;    // diamond shop
inline constexpr SystemId SID_MAll = 70000;
inline constexpr SystemId G_MRCZ_SYS_ID = 70100;  // daily top-up
inline constexpr SystemId G_XSJX_SYS_ID = 70200;  // limited selection
inline constexpr SystemId G_LCHL_SYS_ID = 70300;  // cumulative top-up
inline constexpr SystemId G_KFKH_SYS_ID = 70400;  // opening carnival
inline constexpr SystemId G_JJLB_SYS_ID = 70500;  // fund
inline constexpr SystemId G_XLLB_SYS_ID = 70600;  // limited packs (daily, weekly, monthly)
inline constexpr SystemId G_XLMR_SYS_ID = 70601;  // limited daily
inline constexpr SystemId G_MHLB_SYS_ID = 70700;  // blind box
inline constexpr SystemId G_TZLB_SYS_ID = 71100;  // investment
inline constexpr SystemId G_MLLB_SYS_ID = 71200;  // active battle pass
inline constexpr SystemId G_DTLB_SYS_ID = 72000;  // dynamic packs

// Welfare
inline constexpr RedId RID_FULI_601000 = 601000;
inline constexpr RedId RID_FULI_601001 = 601001;
inline constexpr RedId RID_FULI_601002 = 601002;
inline constexpr RedId RID_FULI_601003 = 601003;
inline constexpr RedId RID_FULI_601004 = 601004;

// The left bar
inline constexpr RedId RID_MALL_601010 = 601010;
inline constexpr RedId RID_MALL_601011 = 601011;
inline constexpr RedId RID_LEFT_601020 = 601020;
inline constexpr RedId RID_LEFT_601030 = 601030;
inline constexpr RedId RID_LEFT_601040 = 601040;
inline constexpr RedId RID_LEFT_601070 = 601070;

// Gift shop
inline constexpr RedId RID_GIFT_604100 = 604100;
inline constexpr RedId RID_GIFT_604200 = 604200;
inline constexpr RedId RID_GIFT_604300 = 604300;
inline constexpr RedId RID_GIFT_604400 = 604400;
inline constexpr RedId RID_GIFT_604500 = 604500;
inline constexpr RedId RID_GIFT_604501 = 604501;
inline constexpr RedId RID_GIFT_604502 = 604502;
inline constexpr RedId RID_GIFT_604503 = 604503;
inline constexpr RedId RID_GIFT_604506 = 604506;  // limited packs of materials
inline constexpr RedId RID_GIFT_604507 = 604507;  // privilege pack
inline constexpr RedId RID_GIFT_604508 = 604508;  // permanent pack
inline constexpr RedId RID_GIFT_604600 = 604600;
inline constexpr RedId RID_GIFT_604700 = 604700;
inline constexpr RedId RID_GIFT_604701 = 604701;
inline constexpr RedId RID_GIFT_604800 = 604800;
inline constexpr RedId RID_GIFT_604900 = 604900;
inline constexpr RedId RID_GIFT_604910 = 604910;
inline constexpr RedId RID_GIFT_604911 = 604911;
inline constexpr RedId RID_GIFT_604920 = 604920;
inline constexpr RedId RID_GIFT_700004 = 700004;  // daily cumulative top-up
