#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Turntables: two rings of prizes, each won once a round. Gifts of several events are bought for diamonds here too.

inline constexpr int32_t MSG_TCZF_C2S_1115 = 1115;
struct JexMsgActTurntableDataMsg {
    static constexpr int kId = MSG_TCZF_C2S_1115;
    static constexpr auto kName = "JexMsgActTurntableDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

inline constexpr int32_t MSG_TCZF_S2C_1116 = 1116;
struct JexMsgActTurntableDataMsgAck {
    static constexpr int kId = MSG_TCZF_S2C_1116;
    static constexpr auto kName = "JexMsgActTurntableDataMsgAck";
    int32_t mRet = 0, mActID = 0;
    int32_t mRstTimes = 0;                 // how often the player may start anew
    std::vector<int32_t> mList;            // slots that are won
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many have been bought
    void stream(Stream& s) { s(mRet, mActID, mRstTimes, mList, mGiftList); }
};

enum TurntableOp : int32_t { TURNTABLE_SPIN = 1, TURNTABLE_RESET = 2 };

inline constexpr int32_t MSG_TCZF_C2S_1117 = 1117;
struct JexMsgActTurntableOpMsg {
    static constexpr int kId = MSG_TCZF_C2S_1117;
    static constexpr auto kName = "JexMsgActTurntableOpMsg";
    static constexpr bool kAlone = true;
    TurntableOp mOp = TURNTABLE_SPIN;
    int32_t mActID = 0;
    void stream(Stream& s) { s(mOp, mActID); }
};

inline constexpr int32_t MSG_TCZF_S2C_1118 = 1118;
struct JexMsgActTurntableOpMsgAck {
    static constexpr int kId = MSG_TCZF_S2C_1118;
    static constexpr auto kName = "JexMsgActTurntableOpMsgAck";
    int32_t mRet = 0;
    TurntableOp mOp = TURNTABLE_SPIN;
    int32_t mActID = 0;
    int32_t mIdx = 0;  // the slot, after a spin
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) {
        s(mRet, mOp, mActID);
        if (mOp == TURNTABLE_SPIN) s(mIdx, mItemList);
    }
};

inline constexpr int32_t MSG_TCZF_C2S_1119 = 1119;
/// Buys a gift of an event for diamonds: of the turntables, the tarot, the goddess or the relic offers.
struct JexMsgActTurntableBuyMsg {
    static constexpr int kId = MSG_TCZF_C2S_1119;
    static constexpr auto kName = "JexMsgActTurntableBuyMsg";
    int32_t mActID = 0, mGiftID = 0, mGiftType = 1;
    void stream(Stream& s) { s(mActID, mGiftID, mGiftType); }
};

inline constexpr int32_t MSG_TCZF_S2C_1120 = 1120;
struct JexMsgActTurntableBuyMsgAck {
    static constexpr int kId = MSG_TCZF_S2C_1120;
    static constexpr auto kName = "JexMsgActTurntableBuyMsgAck";
    int32_t mRet = 0, mActID = 0, mGiftID = 0, mGiftType = 0;
    void stream(Stream& s) { s(mRet, mActID, mGiftID, mGiftType); }
};
