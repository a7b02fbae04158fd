#pragma once

#include <array>
#include <cstdint>

#include "protocol/tavern.h"
#include "tables/tavern/ids.h"

// What the tavern offers, and how it looks. What it takes stands in tables/tavern/prices.h.

inline constexpr int32_t RACE_NUM = 5;
inline constexpr int32_t RECRUIT_ONE = 1, RECRUIT_TEN = 10;
inline constexpr int32_t kWishedGrade = 4;                    // at which a hero comes who was wished for
inline constexpr int GUIDE_STEP083 = 83, GUIDE_STEP085 = 85;  // the guide shows the high draw, and its result

/// One of the four draws whose heroes come as cards.
struct PubCommonProp {
    int32_t pubID, sysID;
    const char *bRes, *nRes;  // its panel and its card
    bool red;
};
inline constexpr std::array<PubCommonProp, 4> kPubCommonProps = {{
    {PUB_NORMAL, SID_PUB_COMM, "pub/JG_HDdatu003", "pub/JG_putzhaomu1", true},
    {PUB_HIGH, SID_PUB_HIGH, "pub/JG_HDdatu02", "pub/JG_huodong2", true},
    {PUB_FRIEND, SID_PUB_FRIE, "pub/JG_HDdatu002", "pub/JG_huodong3", true},
    {PUB_CHERI, SID_PUB_HOPE, "pub/JG_HDdatu", "pub/JG_huodong4", false},
}};

// By race, from 1
inline constexpr std::array<const char*, RACE_NUM> BOOK_ANIM = {"muguang", "cangqiong", "feicui", "chiyao", "wangquan"};
inline constexpr std::array<const char*, RACE_NUM> QIU_ANIM = {"xiaotubiao4", "xiaotubiao", "xiaotubiao2",
                                                               "xiaotubiao5", "xiaotubiao3"};
