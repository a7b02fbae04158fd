#pragma once

#include "net/message.h"

// The four statues of the temple, which strengthen all units of a kind.

inline constexpr int32_t MSG_C2S_1195 = 1195;
struct CSShxREQ {
    static constexpr int kId = MSG_C2S_1195;
    static constexpr auto kName = "CSShxREQ";
    void stream(Stream&) {}
};

/// Crystals that a hero's growth gave to a statue.
struct StatueGift {
    int32_t mCfgID = 0, mColor = 0, mHeroLv = 0, mPoint = 0;
    void stream(Stream& s) { s(mCfgID, mColor, mHeroLv, mPoint); }
};

struct StatueRecord {
    int32_t mShxType = 0, mLvShenX = 0;
    int32_t mPntGets = 0;            // crystals that wait to be collected,
    std::vector<StatueGift> mShows;  // and the heroes they come from
    void stream(Stream& s) { s(mShxType, mLvShenX, mPntGets, mShows); }
};

inline constexpr int32_t MSG_S2C_1196 = 1196;
struct SCShxREQ {
    static constexpr int kId = MSG_S2C_1196;
    static constexpr auto kName = "SCShxREQ";
    int32_t mCodes = 0;
    std::vector<StatueRecord> mStatues;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mCodes, mStatues, mIsEnd); }
    bool isLast() const { return mIsEnd != 0; }
};

inline constexpr int32_t MSG_C2S_1197 = 1197;
struct CSShxLvUP {
    static constexpr int kId = MSG_C2S_1197;
    static constexpr auto kName = "CSShxLvUP";
    int32_t mShxType = 0;
    void stream(Stream& s) { s(mShxType); }
};

inline constexpr int32_t MSG_S2C_1198 = 1198;
struct SCShxLvUP {
    static constexpr int kId = MSG_S2C_1198;
    static constexpr auto kName = "SCShxLvUP";
    int32_t mCodes = 0, mShxType = 0, mNewLv = 0;
    void stream(Stream& s) { s(mCodes, mShxType, mNewLv); }
};

inline constexpr int32_t MSG_C2S_1199 = 1199;
struct CSShxPick {
    static constexpr int kId = MSG_C2S_1199;
    static constexpr auto kName = "CSShxPick";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1200 = 1200;
struct SCShxPick {
    static constexpr int kId = MSG_S2C_1200;
    static constexpr auto kName = "SCShxPick";
    int32_t mCodes = 0;
    void stream(Stream& s) { s(mCodes); }
};
