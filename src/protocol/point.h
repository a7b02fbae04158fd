#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"

// Rewards for points, which tasks, the handbook, the arena and others give.

struct JexPointSend {
    static constexpr int kId = POINT_SEND;
    static constexpr auto kName = "JexPointSend";
    int32_t mPointKind = 0;
    void stream(Stream& s) { s(mPointKind); }
};

struct PointReward {
    int32_t mCfgID = 0;
    void stream(Stream& s) { s(mCfgID); }
};

struct JexPointGet {
    static constexpr int kId = POINT_GET;
    static constexpr auto kName = "JexPointGet";
    int32_t mPointKind = 0;
    std::vector<PointReward> mPointData;  // taken already
    void stream(Stream& s) { s(mPointKind, mPointData); }
};

struct JexAwardSend {
    static constexpr int kId = AWARD_SEND;
    static constexpr auto kName = "JexAwardSend";
    int32_t mPointKind = 0;
    std::vector<int32_t> mPointList;
    void stream(Stream& s) { s(mPointKind, mPointList); }
};

struct JexAwardGet {
    static constexpr int kId = AWARD_GET;
    static constexpr auto kName = "JexAwardGet";
    int32_t mRet = 0, mPointKind = 0;
    std::vector<int32_t> mPointList;
    void stream(Stream& s) { s(mRet, mPointKind, mPointList); }
};

void add_point_messages(MessageCatalogue& all);
