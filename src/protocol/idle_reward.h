#pragma once

#include "net/message.h"
#include "protocol/records.h"

// What the castle earns while nobody plays, and the quick way to it.

constexpr int32_t kIdleDay = 86400;

inline constexpr int32_t MSG_DEF_C2S_673 = 673;
struct GJMsgCSGet {
    static constexpr int kId = MSG_DEF_C2S_673;
    static constexpr auto kName = "GJMsgCSGet";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_674 = 674;
struct GJMsgSCGet {
    static constexpr int kId = MSG_DEF_S2C_674;
    static constexpr auto kName = "GJMsgSCGet";
    int32_t mGjTime = 0;  // seconds since the last collection
    std::vector<CfgCountPair> mItems;
    int32_t mCoinDay = 0, mHeroExDay = 0, mExDay = 0;  // yields of a day: gold, experience of heroes and of the player
    int32_t mMaxTime = kIdleDay;                       // more doesn't gather
    void stream(Stream& s) {
        s(mGjTime, mItems, mCoinDay, mHeroExDay, mExDay, mMaxTime);
        if (s.reading() && mMaxTime <= 0) mMaxTime = kIdleDay;
    }
};

inline constexpr int32_t MSG_DEF_C2S_675 = 675;
struct GJMsgCSPick {
    static constexpr int kId = MSG_DEF_C2S_675;
    static constexpr auto kName = "GJMsgCSPick";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_676 = 676;
struct GJMsgSCPick {
    static constexpr int kId = MSG_DEF_S2C_676;
    static constexpr auto kName = "GJMsgSCPick";
    int32_t mCode = 0, mGjTime = 0;
    void stream(Stream& s) { s(mCode, mGjTime); }
};

inline constexpr int32_t MSG_FAST_CTS_677 = 677;
/// Grants a block of idle yield at once.
struct FastMsgCSUseReq {
    static constexpr int kId = MSG_FAST_CTS_677;
    static constexpr auto kName = "FastMsgCSUseReq";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_FAST_STC_678 = 678;
struct FastMsgSCUseResu {
    static constexpr int kId = MSG_FAST_STC_678;
    static constexpr auto kName = "FastMsgSCUseResu";
    int32_t mRet = 0;
    int32_t mRemainNum = 0, mMaxNum = 0;  // uses left, of so many
    int32_t mfreeN = 0;                   // free ones, by privilege
    void stream(Stream& s) { s(mRet, mRemainNum, mMaxNum, mfreeN); }
};

inline constexpr int32_t MSG_FAST_CTS_679 = 679;
struct FastMsgCSReq {
    static constexpr int kId = MSG_FAST_CTS_679;
    static constexpr auto kName = "FastMsgCSReq";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_FAST_STC_680 = 680;
struct FastMsgSCResu {
    static constexpr int kId = MSG_FAST_STC_680;
    static constexpr auto kName = "FastMsgSCResu";
    int32_t mRemainNum = 0, mMaxNum = 0, mfreeN = 0;
    void stream(Stream& s) { s(mRemainNum, mMaxNum, mfreeN); }
};
