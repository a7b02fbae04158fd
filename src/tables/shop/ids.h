#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_SHOP = 10200;        // its pages:
inline constexpr SystemId SID_SHOP_10201 = 10201;  // general
inline constexpr SystemId SID_SHOP_10202 = 10202;  // points
inline constexpr SystemId SID_SHOP_10203 = 10203;  // maze
inline constexpr SystemId SID_SHOP_10204 = 10204;  // guild
inline constexpr SystemId SID_SHOP_10205 = 10205;  // salvage
inline constexpr SystemId SID_SHOP_10206 = 10206;  // arena
inline constexpr SystemId SID_SHOP_10207 = 10207;  // crystal
inline constexpr SystemId SID_SHOP_10208 = 10208;  // merit
inline constexpr SystemId SID_SHOP_10210 = 10210;  // tower defence

enum ShopPage : int32_t {
    PTAG_ZAHUO = 1,     // general goods
    PTAG_JIFEN = 2,     // points
    PTAG_MIGONG = 3,    // maze
    PTAG_GONGHUI = 4,   // guild
    PTAG_FENJIE = 5,    // salvage
    PTAG_JINJI = 6,     // arena
    PTAG_JINSHI = 7,    // crystal
    PTAG_GONGXUN = 8,   // merit
    PTAG_TDBATTLE = 9,  // tower defence
};

inline constexpr RedId RID_SHOP_301040 = 301040;
inline constexpr RedId RID_SHOP_301041 = 301041;

// Free refreshes a day, price of the next one, and how much dearer each further one is
inline constexpr ConstantId CSHOP_ZHFREE = 29001;
inline constexpr ConstantId CSHOP_ZREFCNT = 29002;
inline constexpr ConstantId CSHOP_ZARATIO = 29003;
inline constexpr ConstantId CSHOP_JFFREE = 29011;
inline constexpr ConstantId CSHOP_JFEFCNT = 29012;
inline constexpr ConstantId CSHOP_JFRATIO = 29013;
inline constexpr ConstantId CSHOP_MGFREE = 29021;
inline constexpr ConstantId CSHOP_MGEFCNT = 29022;
inline constexpr ConstantId CSHOP_MGRATIO = 29023;
inline constexpr ConstantId CSHOP_GHFREE = 29031;
inline constexpr ConstantId CSHOP_GHEFCNT = 29032;
inline constexpr ConstantId CSHOP_GHRATIO = 29033;
inline constexpr ConstantId CSHOP_FJFREE = 29041;
inline constexpr ConstantId CSHOP_FJEFCNT = 29042;
inline constexpr ConstantId CSHOP_FJRATIO = 29043;
inline constexpr ConstantId CSHOP_JJFREE = 29051;
inline constexpr ConstantId CSHOP_JREFCNT = 29052;
inline constexpr ConstantId CSHOP_JARATIO = 29053;
inline constexpr ConstantId CSHOP_JSFREE = 29061;
inline constexpr ConstantId CSHOP_JSREFCNT = 29062;
inline constexpr ConstantId CSHOP_JSARATIO = 29063;
inline constexpr ConstantId CSHOP_GXFREE = 29071;
inline constexpr ConstantId CSHOP_GXREFCNT = 29072;
inline constexpr ConstantId CSHOP_GXARATIO = 29073;
inline constexpr ConstantId CSHOP_TDFREE = 29081;
inline constexpr ConstantId CSHOP_TDREFCNT = 29082;
inline constexpr ConstantId CSHOP_TDARATIO = 29083;
