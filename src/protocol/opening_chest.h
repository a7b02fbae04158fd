#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The chest of the opening celebration, which a player takes once.

inline constexpr int32_t MSG_KFQH_C2S_1181 = 1181;
struct JexMsgActKFQHOpMsg {
    static constexpr int kId = MSG_KFQH_C2S_1181;
    static constexpr auto kName = "JexMsgActKFQHOpMsg";
    int32_t mActID = 0;
    AskOrTake mOp = OPT_ASK;
    bool asks() const { return mOp == OPT_ASK; }
    void stream(Stream& s) { s(mActID, mOp); }
};

inline constexpr int32_t MSG_KFQH_S2C_1182 = 1182;
struct JexMsgActKFQHOpMsgAck {
    static constexpr int kId = MSG_KFQH_S2C_1182;
    static constexpr auto kName = "JexMsgActKFQHOpMsgAck";
    int32_t mRet = 0, mActID = 0;
    AskOrTake mOp = OPT_ASK;
    int32_t mState = 0;  // other than 0: taken, and the hall no longer shows it
    int32_t mTime = 0;
    void stream(Stream& s) { s(mRet, mActID, mOp, mState, mTime); }
};
