#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_STAR_PLAN = 11200;
inline constexpr SystemId SID_ACT = 50400;           // events
inline constexpr SystemId G_XSLB_SYS_ID = 50406;     // novice gift
inline constexpr SystemId G_ZHULI_SYS_ID = 50408;    // boost
inline constexpr SystemId SID_ACT_KFQD = 50421;      // server-opening celebration
inline constexpr SystemId SID_ACT_7DAY = 50801;      // seven-day sign-in gifts
inline constexpr SystemId SID_ACT_DAILY = 52000;     // daily events
inline constexpr SystemId SID_ACT_TIMED = 52010;     // timed events
inline constexpr SystemId ACT_YJXB_ID = 52200;       // relic treasure hunt
inline constexpr SystemId ACT_SMMZ_ID = 52300;       // desert maze
inline constexpr SystemId ACT_RCDH_ID = 52400;       // daily exchange
inline constexpr SystemId ACT_XUNS_ID = 21700;       // patrol
inline constexpr SystemId ACT_XUNS_GIFT_ID = 21702;  // patrol gift
inline constexpr SystemId ACT_XSTH_ID = 52500;       // patrol bargain
inline constexpr SystemId ACT_TCCL_ID = 52600;       // heaven's blessing (materials)
inline constexpr SystemId ACT_TCZS_ID = 52700;       // heaven's blessing (diamonds)
inline constexpr SystemId ACT_KFQH_ID = 52800;       // server-opening 100 draws
inline constexpr SystemId ACT_ZKHD_ID = 52900;       // week card
inline constexpr SystemId ACT_MYTL_ID = 53100;       // fate tarot
inline constexpr SystemId ACT_NSZF_ID = 53200;       // goddess blessing
inline constexpr SystemId ACT_HLXZ_ID = 53300;       // good gift
inline constexpr SystemId ACT_HDYX_ID = 53400;       // chaos hero
inline constexpr SystemId ACT_YJTH_ID = 53500;       // relic bargain
inline constexpr SystemId ACT_PAYFAN_ID = 53600;     // daily cumulative top-up rebate
inline constexpr SystemId ACT_EXCH_ID = 54200;       // shining exchange

// The left bar
inline constexpr RedId RID_LEFT_601050 = 601050;
inline constexpr RedId RID_LEFT_601080 = 601080;
inline constexpr RedId RID_LEFT_601090 = 601090;

// Events
inline constexpr RedId RID_ACT_602000 = 602000;
inline constexpr RedId RID_ACT_602100 = 602100;
inline constexpr RedId RID_ACT_602110 = 602110;
inline constexpr RedId RID_ACT_602111 = 602111;
inline constexpr RedId RID_ACT_602120 = 602120;
inline constexpr RedId RID_ACT_602121 = 602121;
inline constexpr RedId RID_ACT_602122 = 602122;
inline constexpr RedId RID_ACT_602130 = 602130;
inline constexpr RedId RID_ACT_602140 = 602140;  // novice gift
inline constexpr RedId RID_ACT_602150 = 602150;
inline constexpr RedId RID_ACT_602160 = 602160;  // boost
inline constexpr RedId RID_ACT_602200 = 602200;
inline constexpr RedId RID_ACT_602210 = 602210;
inline constexpr RedId RID_ACT_602220 = 602220;
inline constexpr RedId RID_ACT_602230 = 602230;
inline constexpr RedId RID_ACT_602240 = 602240;
inline constexpr RedId RID_ACT_602250 = 602250;
inline constexpr RedId RID_ACT_602251 = 602251;
inline constexpr RedId RID_ACT_602252 = 602252;
inline constexpr RedId RID_ACT_602260 = 602260;
inline constexpr RedId RID_ACT_602270 = 602270;
inline constexpr RedId RID_ACT_602271 = 602271;
inline constexpr RedId RID_ACT_602272 = 602272;
inline constexpr RedId RID_ACT_602280 = 602280;
inline constexpr RedId RID_ACT_602281 = 602281;  // shining exchange
inline constexpr RedId RID_ACT_602300 = 602300;
inline constexpr RedId RID_ACT_602310 = 602310;
inline constexpr RedId RID_ACT_602320 = 602320;
inline constexpr RedId RID_ACT_602330 = 602330;
inline constexpr RedId RID_ACT_602331 = 602331;
inline constexpr RedId RID_ACT_602332 = 602332;
inline constexpr RedId RID_ACT_602333 = 602333;
inline constexpr RedId RID_ACT_602340 = 602340;  // good gift
inline constexpr RedId RID_ACT_602350 = 602350;  // daily cumulative top-up rebate
