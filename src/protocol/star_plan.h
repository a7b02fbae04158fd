#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The colour-star plan: groups of missions whose points open boxes. Only replies with mCodes 0 have changed anything.

inline constexpr int32_t MSG_S2C_1180 = 1180;
/// A mission has come further.
struct SCPCaiNTF {
    static constexpr int kId = MSG_S2C_1180;
    static constexpr auto kName = "SCCaiNTF";
    int32_t mPlanType = 0, mPlanId = 0;  // which points, which group of missions
    int32_t mPoints = 0;                 // the player's, of that type
    TaskProgress mMission;
    void stream(Stream& s) { s(mPlanType, mPlanId, mPoints, mMission); }
};

inline constexpr int32_t MSG_C2S_1185 = 1185;
struct CSPlanCaiSQ {
    static constexpr int kId = MSG_C2S_1185;
    static constexpr auto kName = "CSPCaiSQ";
    int32_t mPlanType = 0, mPlanId = 0;
    void stream(Stream& s) { s(mPlanType, mPlanId); }
};

inline constexpr int32_t MSG_S2C_1186 = 1186;
struct SCPlanCaiSQ {
    static constexpr int kId = MSG_S2C_1186;
    static constexpr auto kName = "SCPCaiSQ";
    int32_t mCodes = 0, mPlanType = 0, mPlanId = 0;
    std::vector<TaskProgress> mMissions;
    void stream(Stream& s) { s(mCodes, mPlanType, mPlanId, mMissions); }
};

inline constexpr int32_t MSG_C2S_1187 = 1187;
/// Takes the rewards of missions.
struct CSPlanCaiPz {
    static constexpr int kId = MSG_C2S_1187;
    static constexpr auto kName = "CSPCaiPz";
    int32_t mPlanType = 0, mPlanId = 0;
    std::vector<int32_t> mTskAry;
    void stream(Stream& s) { s(mPlanType, mPlanId, mTskAry); }
};

inline constexpr int32_t MSG_S2C_1188 = 1188;
struct SCPlanCaiPz {
    static constexpr int kId = MSG_S2C_1188;
    static constexpr auto kName = "SCPCaiPz";
    int32_t mCodes = 0, mPlanType = 0, mPlanId = 0;
    std::vector<int32_t> mTskAry;
    void stream(Stream& s) { s(mCodes, mPlanType, mPlanId, mTskAry); }
};

inline constexpr int32_t MSG_C2S_1189 = 1189;
struct CSPlanCaiJF {
    static constexpr int kId = MSG_C2S_1189;
    static constexpr auto kName = "CSPCaiJF";
    void stream(Stream&) {}
};

struct PlanPoints {
    int32_t mPlanType = 0, mPoints = 0;
    std::map<int32_t, int32_t> mBoxes;  // by the points that open it: a RewardState
    void stream(Stream& s) { s(mPlanType, mPoints, mBoxes); }
};

inline constexpr int32_t MSG_S2C_1190 = 1190;
struct SCPlanCaiJF {
    static constexpr int kId = MSG_S2C_1190;
    static constexpr auto kName = "SCPCaiJF";
    int32_t mCodes = 0;
    std::vector<PlanPoints> mPlans;
    void stream(Stream& s) { s(mCodes, mPlans); }
};

inline constexpr int32_t MSG_C2S_1191 = 1191;
/// Opens boxes, named by their points.
struct CSPCaiJfPz {
    static constexpr int kId = MSG_C2S_1191;
    static constexpr auto kName = "CSPCJfPz";
    int32_t mPlanType = 0;
    std::vector<int32_t> mPntAry;
    void stream(Stream& s) { s(mPlanType, mPntAry); }
};

inline constexpr int32_t MSG_S2C_1192 = 1192;
struct SCPCaiJfPz {
    static constexpr int kId = MSG_S2C_1192;
    static constexpr auto kName = "SCPCJfPz";
    int32_t mCodes = 0, mPlanType = 0;
    std::vector<int32_t> mPntAry;
    void stream(Stream& s) { s(mCodes, mPlanType, mPntAry); }
};

inline constexpr int32_t MSG_C2S_1193 = 1193;
/// Asks for the missions of all groups.
struct CSPCAllSQ {
    static constexpr int kId = MSG_C2S_1193;
    static constexpr auto kName = "CSPCAllSQ";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1194 = 1194;
struct SCPCAllSQ {
    static constexpr int kId = MSG_S2C_1194;
    static constexpr auto kName = "SCPCAllSQ";
    int32_t mCodes = 0;
    int32_t mLeftSce = 0;  // seconds until the plan ends
    std::vector<TaskProgress> mMissions;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mCodes, mLeftSce, mMissions, mIsEnd); }
    bool isLast() const { return mIsEnd > 0; }
};
