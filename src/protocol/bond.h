#pragma once

#include "protocol/bag.h"

// Bonds between heroes, whose levels add up to the player's fate.

inline constexpr int32_t FETTER_INIT_SEND = 621;
struct JexFettersSend {
    static constexpr int kId = FETTER_INIT_SEND;
    static constexpr auto kName = "JexFettersSend";
    void stream(Stream&) {}
};

struct FetterLevel {
    int32_t mFettersKind = 0, mFettersLv = 0;
    void stream(Stream& s) { s(mFettersKind, mFettersLv); }
};

constexpr int32_t kMostBonds = 1'000;

inline constexpr int32_t FETTER_INIT_RESULT = 622;
struct JexFettersGet {
    static constexpr int kId = FETTER_INIT_RESULT;
    static constexpr auto kName = "JexFettersGet";
    int32_t mRet = 0;
    std::vector<FetterLevel> mFetters;
    int32_t mFettersPoint = 0;
    std::vector<int32_t> mFateRecords;  // rewards of fate already taken
    void stream(Stream& s) {
        s(mRet);
        s.list(mFetters, kMostBonds);
        s(mFettersPoint, mFateRecords);
    }
};

inline constexpr int32_t FETTER_UP_SEND = 623;
struct JexFetterUpSend {
    static constexpr int kId = FETTER_UP_SEND;
    static constexpr auto kName = "JexFetterUpSend";
    int32_t mFetterKind = 0;
    void stream(Stream& s) { s(mFetterKind); }
};

inline constexpr int32_t FETTER_UP_RESULT = 624;
struct JexFetterUpGet {
    static constexpr int kId = FETTER_UP_RESULT;
    static constexpr auto kName = "JexFetterUpGet";
    int32_t mRet = 0, mFettersKind = 0, mFettersLv = 0, mFettersPoint = 0;
    void stream(Stream& s) { s(mRet, mFettersKind, mFettersLv, mFettersPoint); }
};

inline constexpr int32_t FATE_AWRAD_SEND = 625;  // this one and its reply: the server decides the number
struct JexFateAwardSend {
    static constexpr int kId = FATE_AWRAD_SEND;
    static constexpr auto kName = "JexFateAwardSend";
    void stream(Stream&) {}
};

inline constexpr int32_t FATE_AWRAD_RESULT = 626;
struct JexFateAwardGet {
    static constexpr int kId = FATE_AWRAD_RESULT;
    static constexpr auto kName = "JexFateAwardGet";
    int32_t mRet = 0;
    std::vector<int32_t> mFateRecords;
    std::vector<CfgCountPair> mItems;
    void stream(Stream& s) { s(mRet, mFateRecords, mItems); }
};
