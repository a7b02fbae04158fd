#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The goddess blessing: a lottery for blessing coins, with a reward for every so many blessings.

inline constexpr int32_t MSG_GODDESS_C2S_1107 = 1107;
struct JexMsgActGoddessDataMsg {
    static constexpr int kId = MSG_GODDESS_C2S_1107;
    static constexpr auto kName = "JexMsgActGoddessDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

inline constexpr int32_t MSG_GODDESS_S2C_1108 = 1108;
struct JexMsgActGoddessDataMsgAck {
    static constexpr int kId = MSG_GODDESS_S2C_1108;
    static constexpr auto kName = "JexMsgActGoddessDataMsgAck";
    int32_t mRet = 0, mActID = 0;
    int32_t mPoint = 0;                    // blessings so far
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many have been bought
    std::map<int32_t, int32_t> mItemList;  // by tier: a RewardState
    void stream(Stream& s) { s(mRet, mActID, mPoint, mGiftList, mItemList); }
};

enum GoddessOp : int32_t { GODDESS_BLESS = 0, GODDESS_TIER = 1 };

inline constexpr int32_t MSG_GODDESS_C2S_1109 = 1109;
struct JexMsgActGoddessOpMsg {
    static constexpr int kId = MSG_GODDESS_C2S_1109;
    static constexpr auto kName = "JexMsgActGoddessOpMsg";
    GoddessOp mOp = GODDESS_BLESS;
    int32_t mActID = 0;
    int32_t mNum = 0;            // blessings, 1 or 10
    std::vector<int32_t> mList;  // tiers to take
    void stream(Stream& s) {
        s(mOp, mActID);
        if (mOp == GODDESS_TIER) {
            s(mList);
        } else {
            s(mNum);
        }
    }
};

inline constexpr int32_t MSG_GODDESS_S2C_1110 = 1110;
struct JexMsgActGoddessOpMsgAck {
    static constexpr int kId = MSG_GODDESS_S2C_1110;
    static constexpr auto kName = "JexMsgActGoddessOpMsgAck";
    int32_t mRet = 0;
    GoddessOp mOp = GODDESS_BLESS;
    int32_t mActID = 0, mNum = 0;
    std::vector<int32_t> mList;           // tiers that were taken
    int32_t mProg = 0;                    // blessings so far
    std::vector<CfgCountPair> mItemList;  // what they brought
    void stream(Stream& s) {
        s(mRet, mOp, mActID);
        if (mOp == GODDESS_TIER) {
            s(mList);
        } else {
            s(mNum, mProg, mItemList);
        }
    }
};
