#pragma once

#include "net/message.h"

// Rewards for points, which tasks, the handbook, the arena and others give.

inline constexpr int32_t POINT_SEND = 501;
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

inline constexpr int32_t POINT_GET = 502;
struct JexPointGet {
    static constexpr int kId = POINT_GET;
    static constexpr auto kName = "JexPointGet";
    int32_t mPointKind = 0;
    std::vector<PointReward> mPointData;  // taken already
    void stream(Stream& s) { s(mPointKind, mPointData); }
};

inline constexpr int32_t AWARD_SEND = 503;
struct JexAwardSend {
    static constexpr int kId = AWARD_SEND;
    static constexpr auto kName = "JexAwardSend";
    int32_t mPointKind = 0;
    std::vector<int32_t> mPointList;
    void stream(Stream& s) { s(mPointKind, mPointList); }
};

inline constexpr int32_t AWARD_GET = 504;
struct JexAwardGet {
    static constexpr int kId = AWARD_GET;
    static constexpr auto kName = "JexAwardGet";
    int32_t mRet = 0, mPointKind = 0;
    std::vector<int32_t> mPointList;
    void stream(Stream& s) { s(mRet, mPointKind, mPointList); }
};
