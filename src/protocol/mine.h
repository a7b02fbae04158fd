#pragma once

#include "net/message.h"

// The mine below the main city, and the player's miners.

/// The map of the main-city mine. A miner on another one is at the territory mine of that number.
constexpr int32_t MINE_MID = 0;

struct Miner {
    int32_t minerId = 0, mapId = MINE_MID;
    int64_t mTime = 0;  // since when the miner's yield counts
    void stream(Stream& s) { s(minerId, mapId, mTime); }
};

inline constexpr int32_t MINE_INIT_SEND = 631;
struct JexMineInitSend {
    static constexpr int kId = MINE_INIT_SEND;
    static constexpr auto kName = "JexMineInitSend";
    void stream(Stream&) {}
};

inline constexpr int32_t MINE_INIT_RESULT = 632;
struct JexMineInitResult {
    static constexpr int kId = MINE_INIT_RESULT;
    static constexpr auto kName = "JexMineInitResult";
    int32_t mRet = 0;
    int32_t mineCoinCnt = 0;  // stored
    int32_t mineLv = 0;
    std::vector<Miner> miners;  // all that the player has
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mineCoinCnt, mineLv, miners);
    }
};

inline constexpr int32_t MINE_COIN_GET = 633;
struct JexMineCoinGet {
    static constexpr int kId = MINE_COIN_GET;
    static constexpr auto kName = "JexMineCoinGet";
    void stream(Stream&) {}
};

inline constexpr int32_t MINE_COIN_RESULT = 634;
struct JexMineCoinResult {
    static constexpr int kId = MINE_COIN_RESULT;
    static constexpr auto kName = "JexMineCoinResult";
    int32_t mRet = 0, mineCoinCnt = 0;  // collected
    void stream(Stream& s) { s(mRet, mineCoinCnt); }
};

inline constexpr int32_t MINER_BACK_SEND = 635;
/// Calls all miners back from the territory.
struct JexMinerBackSend {
    static constexpr int kId = MINER_BACK_SEND;
    static constexpr auto kName = "JexMinerBackSend";
    void stream(Stream&) {}
};

inline constexpr int32_t MINER_BACK_RESULT = 636;
struct JexMinerBackResult {
    static constexpr int kId = MINER_BACK_RESULT;
    static constexpr auto kName = "JexMinerBackResult";
    int32_t mRet = 0;
    std::vector<Miner> miners;
    void stream(Stream& s) { s(mRet, miners); }
};

inline constexpr int32_t MINE_UP_SEND = 637;
struct JexMineUpSend {
    static constexpr int kId = MINE_UP_SEND;
    static constexpr auto kName = "JexMineUpSend";
    void stream(Stream&) {}
};

inline constexpr int32_t MINE_UP_RESULT = 638;
struct JexMineUpResult {
    static constexpr int kId = MINE_UP_RESULT;
    static constexpr auto kName = "JexMineUpResult";
    int32_t mRet = 0, mineLv = 0;
    std::vector<Miner> miners;
    void stream(Stream& s) { s(mRet, mineLv, miners); }
};
