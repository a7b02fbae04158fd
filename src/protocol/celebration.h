#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The four events of the opening celebration: hero trial, golden pyramid, novice gift, hero help.

inline constexpr int32_t MSG_HERO_TRIAL_C2S_933 = 933;
struct JexMsgActHeroTrialDataMsg {
    static constexpr int kId = MSG_HERO_TRIAL_C2S_933;
    static constexpr auto kName = "JexMsgActHeroTrialDataMsg";
    void stream(Stream&) {}
};

struct TrialRank {
    std::string mName;
    int64_t mDamage = 0;
    void stream(Stream& s) { s(mName, mDamage); }
};

inline constexpr int32_t MSG_HERO_TRIAL_S2C_934 = 934;
struct JexMsgActHeroTrialDataMsgAck {
    static constexpr int kId = MSG_HERO_TRIAL_S2C_934;
    static constexpr auto kName = "JexMsgActHeroTrialDataMsgAck";
    int32_t mRet = 0;
    std::vector<TrialRank> mRankList;  // the best first
    int64_t mDamage = 0;               // the player's best; 0: not fought yet
    int32_t mGiftTimes = 0;            // how many trial gifts the player has bought
    void stream(Stream& s) { s(mRet, mRankList, mDamage, mGiftTimes); }
};

inline constexpr int32_t MSG_HERO_TRIAL_C2S_935 = 935;
struct JexMsgActHeroTrialTaskDataMsg {
    static constexpr int kId = MSG_HERO_TRIAL_C2S_935;
    static constexpr auto kName = "JexMsgActHeroTrialTaskDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_HERO_TRIAL_S2C_936 = 936;
struct JexMsgActHeroTrialTaskDataMsgAck {
    static constexpr int kId = MSG_HERO_TRIAL_S2C_936;
    static constexpr auto kName = "JexMsgActHeroTrialTaskDataMsgAck";
    int32_t mRet = 0;
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s(mRet, mTaskList); }
};

inline constexpr int32_t MSG_HERO_TRIAL_C2S_937 = 937;
struct JexMsgActHeroTrialTaskGetMsg {
    static constexpr int kId = MSG_HERO_TRIAL_C2S_937;
    static constexpr auto kName = "JexMsgActHeroTrialTaskGetMsg";
    int32_t mID = 0;
    void stream(Stream& s) { s(mID); }
};

inline constexpr int32_t MSG_HERO_TRIAL_S2C_938 = 938;
struct JexMsgActHeroTrialTaskGetMsgAck {
    static constexpr int kId = MSG_HERO_TRIAL_S2C_938;
    static constexpr auto kName = "JexMsgActHeroTrialTaskGetMsgAck";
    int32_t mRet = 0, mID = 0;
    void stream(Stream& s) { s(mRet, mID); }
};

inline constexpr int32_t MSG_HERO_TRIAL_S2C_940 = 940;
struct JexMsgActHeroTrialTaskMsgAck {
    static constexpr int kId = MSG_HERO_TRIAL_S2C_940;
    static constexpr auto kName = "JexMsgActHeroTrialTaskMsgAck";
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s.list(mTaskList, kMostChanges); }
};

inline constexpr int32_t MSG_HERO_TRIAL_S2C_942 = 942;
/// The day's reward for the damage done. It comes by itself.
struct JexMsgActHeroTrialRedMsgAck {
    static constexpr int kId = MSG_HERO_TRIAL_S2C_942;
    static constexpr auto kName = "JexMsgActHeroTrialRedMsgAck";
    int32_t mMonth = 0, mDay = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) { s(mMonth, mDay, mItemList); }
};

inline constexpr int32_t MSG_PYRAMID_C2S_955 = 955;
struct JexMsgActPyramidDataMsg {
    static constexpr int kId = MSG_PYRAMID_C2S_955;
    static constexpr auto kName = "JexMsgActPyramidDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_PYRAMID_S2C_956 = 956;
struct JexMsgActPyramidDataMsgAck {
    static constexpr int kId = MSG_PYRAMID_S2C_956;
    static constexpr auto kName = "JexMsgActPyramidDataMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mList;  // prizes that have been drawn
    void stream(Stream& s) { s(mRet, mList); }
};

inline constexpr int32_t MSG_PYRAMID_C2S_943 = 943;
/// Draws a prize that has not been drawn yet.
struct JexMsgActPyramidGetMsg {
    static constexpr int kId = MSG_PYRAMID_C2S_943;
    static constexpr auto kName = "JexMsgActPyramidGetMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_PYRAMID_S2C_944 = 944;
struct JexMsgActPyramidGetMsgAck {
    static constexpr int kId = MSG_PYRAMID_S2C_944;
    static constexpr auto kName = "JexMsgActPyramidGetMsgAck";
    int32_t mRet = 0, mID = 0;
    void stream(Stream& s) { s(mRet, mID); }
};

inline constexpr int32_t MSG_NOVICE_GIFT_C2S_945 = 945;
struct JexMsgActNoviceGiftDataMsg {
    static constexpr int kId = MSG_NOVICE_GIFT_C2S_945;
    static constexpr auto kName = "JexMsgActNoviceGiftDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_NOVICE_GIFT_S2C_946 = 946;
struct JexMsgActNoviceGiftDataMsgAck {
    static constexpr int kId = MSG_NOVICE_GIFT_S2C_946;
    static constexpr auto kName = "JexMsgActNoviceGiftDataMsgAck";
    int32_t mRet = 0;
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many the player has bought
    void stream(Stream& s) { s(mRet, mGiftList); }
};

inline constexpr int32_t MSG_HEOR_HELP_C2S_947 = 947;
struct JexMsgActHeroHelpDataMsg {
    static constexpr int kId = MSG_HEOR_HELP_C2S_947;
    static constexpr auto kName = "JexMsgActHeroHelpDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_HEOR_HELP_S2C_948 = 948;
struct JexMsgActHeroHelpDataMsgAck {
    static constexpr int kId = MSG_HEOR_HELP_S2C_948;
    static constexpr auto kName = "JexMsgActHeroHelpDataMsgAck";
    int32_t mRet = 0;
    RewardState mState = REWARD_NOT_YET;  // of the grand prize
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s(mRet, mState, mTaskList); }
};

inline constexpr int32_t MSG_HEOR_HELP_C2S_949 = 949;
struct JexMsgActHeroHelpTaskGetMsg {
    static constexpr int kId = MSG_HEOR_HELP_C2S_949;
    static constexpr auto kName = "JexMsgActHeroHelpTaskGetMsg";
    int32_t mTaskID = 0;
    void stream(Stream& s) { s(mTaskID); }
};

inline constexpr int32_t MSG_HEOR_HELP_S2C_950 = 950;
struct JexMsgActHeroHelpTaskGetMsgAck {
    static constexpr int kId = MSG_HEOR_HELP_S2C_950;
    static constexpr auto kName = "JexMsgActHeroHelpTaskGetMsgAck";
    int32_t mRet = 0, mTaskID = 0;
    void stream(Stream& s) { s(mRet, mTaskID); }
};

inline constexpr int32_t MSG_HEOR_HELP_C2S_953 = 953;
/// Takes the grand prize.
struct JexMsgActHeroHelpGetMsg {
    static constexpr int kId = MSG_HEOR_HELP_C2S_953;
    static constexpr auto kName = "JexMsgActHeroHelpGetMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_HEOR_HELP_S2C_954 = 954;
struct JexMsgActHeroHelpGetMsgAck {
    static constexpr int kId = MSG_HEOR_HELP_S2C_954;
    static constexpr auto kName = "JexMsgActHeroHelpGetMsgAck";
    int32_t mRet = 0;
    void stream(Stream& s) { s(mRet); }
};

inline constexpr int32_t MSG_HEOR_HELP_S2C_952 = 952;
struct JexMsgActHeroHelpTaskMsgAck {
    static constexpr int kId = MSG_HEOR_HELP_S2C_952;
    static constexpr auto kName = "JexMsgActHeroHelpTaskMsgAck";
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s.list(mTaskList, kMostChanges); }
};
