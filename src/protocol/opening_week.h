#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The first week of a player: gifts for seven days, a week of tasks, and which phase of the celebration it is.

inline constexpr int32_t MSG_SEVEN_DAY_C2S_919 = 919;
struct JexMsgActSevenDayGiftMsg {
    static constexpr int kId = MSG_SEVEN_DAY_C2S_919;
    static constexpr auto kName = "JexMsgActSevenDayGiftMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_SEVEN_DAY_S2C_920 = 920;
struct JexMsgActSevenDayGiftMsgAck {
    static constexpr int kId = MSG_SEVEN_DAY_S2C_920;
    static constexpr auto kName = "JexMsgActSevenDayGiftMsgAck";
    int32_t mRet = 0;
    int32_t mLoginDay = 0;                // on how many days the player has been here
    std::vector<RewardState> mStateList;  // from day 1 on
    void stream(Stream& s) { s(mRet, mLoginDay, mStateList); }
};

inline constexpr int32_t MSG_SEVEN_DAY_C2S_921 = 921;
struct JexMsgActSevenDayGiftGetMsg {
    static constexpr int kId = MSG_SEVEN_DAY_C2S_921;
    static constexpr auto kName = "JexMsgActSevenDayGiftGetMsg";
    int32_t mDayIndex = 0;
    void stream(Stream& s) { s(mDayIndex); }
};

inline constexpr int32_t MSG_SEVEN_DAY_S2C_922 = 922;
struct JexMsgActSevenDayGiftGetMsgAck {
    static constexpr int kId = MSG_SEVEN_DAY_S2C_922;
    static constexpr auto kName = "JexMsgActSevenDayGiftGetMsgAck";
    int32_t mRet = 0, mDayIndex = 0;
    void stream(Stream& s) { s(mRet, mDayIndex); }
};

inline constexpr int32_t MSG_7DAY_REWARD_C2S_925 = 925;
struct JexMsgActSthRewardDataMsg {
    static constexpr int kId = MSG_7DAY_REWARD_C2S_925;
    static constexpr auto kName = "JexMsgActSthRewardDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_7DAY_REWARD_S2C_926 = 926;
struct JexMsgActSthRewardDataMsgAck {
    static constexpr int kId = MSG_7DAY_REWARD_S2C_926;
    static constexpr auto kName = "JexMsgActSthRewardDataMsgAck";
    int32_t mRet = 0;
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s(mRet, mTaskList); }
};

inline constexpr int32_t MSG_7DAY_REWARD_C2S_927 = 927;
struct JexMsgActSthRewardGetMsg {
    static constexpr int kId = MSG_7DAY_REWARD_C2S_927;
    static constexpr auto kName = "JexMsgActSthRewardGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_7DAY_REWARD_S2C_928 = 928;
struct JexMsgActSthRewardGetMsgAck {
    static constexpr int kId = MSG_7DAY_REWARD_S2C_928;
    static constexpr auto kName = "JexMsgActSthRewardGetMsgAck";
    int32_t mRet = 0, mID = 0;
    void stream(Stream& s) { s(mRet, mID); }
};

inline constexpr int32_t MSG_7DAY_REWARD_S2C_930 = 930;
struct JexMsgActSthRewardTaskMsgAck {
    static constexpr int kId = MSG_7DAY_REWARD_S2C_930;
    static constexpr auto kName = "JexMsgActSthRewardTaskMsgAck";
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s.list(mTaskList, kMostChanges); }
};

inline constexpr int32_t MSG_KFQD_C2S_931 = 931;
struct JexMsgActKFQinDianDataMsg {
    static constexpr int kId = MSG_KFQD_C2S_931;
    static constexpr auto kName = "JexMsgActKFQinDianDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_KFQD_S2C_932 = 932;
struct JexMsgActKFQinDianDataMsgAck {
    static constexpr int kId = MSG_KFQD_S2C_932;
    static constexpr auto kName = "JexMsgActKFQinDianDataMsgAck";
    int32_t mRet = 0;
    int32_t mMonth = 0;   // the phase: which rows of all celebration tables hold
    int32_t mCurDay = 0;  // of the phase, from 1 to 7
    void stream(Stream& s) { s(mRet, mMonth, mCurDay); }
};
