#pragma once

#include "net/message.h"

// Red dots that only the server knows of.

inline constexpr int32_t RMSG_CTS_913 = 913;
struct JexRedDataReq {
    static constexpr int kId = RMSG_CTS_913;
    static constexpr auto kName = "JexRedDataReq";
    int32_t mSystemId = 0;  // 0 asks for all
    void stream(Stream& s) { s(mSystemId); }
};

struct RedState {
    int32_t mSystemId = 0;
    int32_t mState = 0;  // 1 shows the dots
    void stream(Stream& s) { s(mSystemId, mState); }
};

inline constexpr int32_t RMSG_STC_914 = 914;
struct JexRedDataResult {
    static constexpr int kId = RMSG_STC_914;
    static constexpr auto kName = "JexRedDataResult";
    int32_t mRet = 0;
    std::vector<RedState> mRedData;  // of two for the same system the later one counts
    void stream(Stream& s) { s(mRet, mRedData); }
};

inline constexpr int32_t RMSG_CTS_957 = 957;
/// The player has seen what was new there.
struct JexRedCancelReq {
    static constexpr int kId = RMSG_CTS_957;
    static constexpr auto kName = "JexRedCancelReq";
    int32_t mSystemId = 0;
    void stream(Stream& s) { s(mSystemId); }
};

inline constexpr int32_t RMSG_STC_958 = 958;
struct JexRedCancelResult {
    static constexpr int kId = RMSG_STC_958;
    static constexpr auto kName = "JexRedCancelResult";
    int32_t mRet = 0, mSystemId = 0;
    void stream(Stream& s) { s(mRet, mSystemId); }
};
