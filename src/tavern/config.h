#pragma once

#include <array>
#include <cstdint>

#include "protocol/tavern.h"
#include "tables/tavern/ids.h"

// What the tavern offers. The numbers behind it are constants of the tables.

inline constexpr int32_t RACE_NUM = 5;
inline constexpr int32_t RECRUIT_ONE = 1, RECRUIT_TEN = 10;
inline constexpr int32_t POINT_ID = 103005;                   // the item that counts the tavern's points
inline constexpr int32_t WISH_OP_CONST_VAL = 3705;            // from this VIP level on wishing is open early
inline constexpr int32_t POWER_VIP_LV = 5;                    // and from this one energy buys calls
inline constexpr int32_t kWishedGrade = 4;                    // at which a hero comes who was wished for
inline constexpr int GUIDE_STEP083 = 83, GUIDE_STEP085 = 85;  // the guide shows the high draw, and its result

/// One of the four draws whose heroes come as cards.
struct PubCommonProp {
    int32_t pubID, sysID;
    const char *bRes, *nRes;  // its panel and its card
    double dis;               // what is left of ten prices in diamonds
    int32_t param1;           // constants, 0 for none: free draws a day,
    int32_t param2, param3;   // the price in diamonds, and that in tickets
    bool red;
};
inline constexpr std::array<PubCommonProp, 4> kPubCommonProps = {{
    {PUB_NORMAL, SID_PUB_COMM, "pub/JG_HDdatu003", "pub/JG_putzhaomu1", 1, CPUB_COMMFREE, 0, CPUB_COMMCOST, true},
    {PUB_HIGH, SID_PUB_HIGH, "pub/JG_HDdatu02", "pub/JG_huodong2", 0.9, CPUB_HIGHFREE, CPUB_HIGHDIAM, CPUB_HIGHCOST,
     true},
    {PUB_FRIEND, SID_PUB_FRIE, "pub/JG_HDdatu002", "pub/JG_huodong3", 1, CPUB_FRIEFREE, 0, CPUB_FRIECOST, true},
    {PUB_CHERI, SID_PUB_HOPE, "pub/JG_HDdatu", "pub/JG_huodong4", 1, 0, CPUB_HOPEDIAM, CPUB_HOPEDIAM, false},
}};

// By race, from 1
inline constexpr std::array<int32_t, RACE_NUM> POWER_COST = {CPUB_RACE_POWER1, CPUB_RACE_POWER2, CPUB_RACE_POWER3,
                                                             CPUB_RACE_POWER4, CPUB_RACE_POWER5};
inline constexpr std::array<const char*, RACE_NUM> BOOK_ANIM = {"muguang", "cangqiong", "feicui", "chiyao", "wangquan"};
inline constexpr std::array<const char*, RACE_NUM> QIU_ANIM = {"xiaotubiao4", "xiaotubiao", "xiaotubiao2",
                                                               "xiaotubiao5", "xiaotubiao3"};
