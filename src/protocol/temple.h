#pragma once

#include "net/message.h"

// The hero temple, which lends its level to the heroes in its cells, and the star temple with its constellations.

enum CellState : int32_t { CELL_OPEN = 1, CELL_COOLING = 2, CELL_LOCKED = 3 };

struct CellStruct {
    CellState mState = {};
    int32_t mCdTime = 0;  // seconds until a cooling cell opens
    int32_t mPos = 0;
    int64_t mHeroID = 0;
    void stream(Stream& s) { s(mState, mCdTime, mPos, mHeroID); }
};

/// What can be done in the hero temple, and why it has changed.
enum class E_HT_TYPE : int32_t {
    UNLOCK = 1,
    UNCD = 2,  // ends a cell's cooling
    ADDHERO = 3,
    LIMIT = 4,  // raises the highest level
    LVUP = 5,
    REMOVEHERO = 6,
    REFRESHCELL = 7,
};

inline constexpr int32_t GET_HERO_TEMPLE_MSG = 701;
struct JexGetHeroTempleMsg {
    static constexpr int kId = GET_HERO_TEMPLE_MSG;
    static constexpr auto kName = "JexGetHeroTempleMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

/// The temple's level with what belongs to it.
struct TempleLevel {
    int32_t mSpiritLv = 0;
    int32_t mCanUpSpirit = 0;  // the highest level now, or 0 while the temple has no level of its own
    int32_t mEnergyNum = 0;    // energy infusions so far
    void stream(Stream& s) { s(mSpiritLv, mCanUpSpirit, mEnergyNum); }
};

inline constexpr int32_t GET_HERO_TEMPLE_MSG_ACK = 702;
/// One part of the temple: the cells of all parts together are its cells.
struct JexGetHeroTempleMsgAck {
    static constexpr int kId = GET_HERO_TEMPLE_MSG_ACK;
    static constexpr auto kName = "JexGetHeroTempleMsgAck";
    int64_t mUid = 0;
    int32_t mSpiritLv = 0, mCanUpSpirit = 0;
    std::vector<int64_t> mPriestList;
    std::vector<CellStruct> mCellList;
    int32_t mEnergyNum = 0, mIsEnd = 0;
    void stream(Stream& s) { s(mUid, mSpiritLv, mCanUpSpirit, mPriestList, mCellList, mEnergyNum, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t OP_HERO_TEMPLE_MSG = 703;
struct JexOpHeroMsg {
    static constexpr int kId = OP_HERO_TEMPLE_MSG;
    static constexpr auto kName = "JexOpHeroMsg";
    E_HT_TYPE mOpType = {};
    int32_t mPos = 0;                         // UNCD, ADDHERO, REMOVEHERO, REFRESHCELL
    int64_t mHeroID = 0;                      // ADDHERO
    int32_t mUnloadEquip = 0;                 // REMOVEHERO: 1 takes its equipment off too
    int32_t mUnlockType = 0, mUnlockNum = 0;  // UNLOCK: 1 pays diamonds, 2 crystals; how many cells
    void stream(Stream& s);
};

inline constexpr int32_t OP_HERO_TEMPLE_MSG_ACK = 704;
struct JexOpHeroMsgAck {
    static constexpr int kId = OP_HERO_TEMPLE_MSG_ACK;
    static constexpr auto kName = "JexOpHeroMsgAck";
    E_HT_TYPE mOpType = {};
    int32_t mRet = 0;
    void stream(Stream& s) { s(mOpType, mRet); }
};

struct TempleCells {
    std::vector<CellStruct> mCellList;
    void stream(Stream& s) { s(mCellList); }
};

struct TemplePriests {
    std::vector<int64_t> mPriestList;
    void stream(Stream& s) { s(mPriestList); }
};

inline constexpr int32_t HERO_INFO_CHANGE_ACK = 706;
/// Something in the hero temple has changed; also comes in parts.
struct JexHeroInfoChangeAck {
    using Data = std::variant<std::monostate, TempleCells, TemplePriests, TempleLevel>;
    static constexpr int kId = HERO_INFO_CHANGE_ACK;
    static constexpr auto kName = "JexHeroInfoChangeAck";
    int32_t mProType = 0;  // 1 cells, 2 priests, 3 level
    Data mProData;
    E_HT_TYPE mReason = {};
    int32_t mIsEnd = 0;
    void stream(Stream& s);
    bool isLast() const { return mIsEnd == 1; }
};

/// Constellations, by number. Beware of the names: the one called ARCHER serves the buildings.
enum class E_ST_TYPE : int32_t { SPRITE = 1, WOLF = 2, WAR = 3, GRAIL = 4, ARCHER = 5, AQUARIUS = 6 };

struct TempleStarItem {
    int32_t mStarID = 0, mPhase = 0, mLv = 0;

    /// A constellation that nobody has touched stands at its first star.
    void stream(Stream& s, int32_t kind);
};

inline constexpr int32_t GET_STAR_TEMPLE_MSG = 707;
struct JexGetStarTempleMsg {
    static constexpr int kId = GET_STAR_TEMPLE_MSG;
    static constexpr auto kName = "JexGetStarTempleMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t GET_STAR_TEMPLE_MSG_ACK = 708;
struct JexGetStarTempleMsgAck {
    static constexpr int kId = GET_STAR_TEMPLE_MSG_ACK;
    static constexpr auto kName = "JexGetStarTempleMsgAck";
    TempleStarItem starTempleList[5];  // constellations 1 to 5: leaders, armies, castle, archers, buildings
    void stream(Stream& s);
};

inline constexpr int32_t LIGHT_STAR_OP_MSG = 709;
/// Lights the next star.
struct JexLightStarMsg {
    static constexpr int kId = LIGHT_STAR_OP_MSG;
    static constexpr auto kName = "JexLightStarMsg";
    int32_t mSignType = 0;
    int32_t mStarID = 0, mPhase = 0, mLv = 0;
    void stream(Stream& s) { s(mSignType, mStarID, mPhase, mLv); }
};

inline constexpr int32_t LIGHT_STAR_OP_MSG_ACK = 710;
struct JexLightStarMsgAck {
    static constexpr int kId = LIGHT_STAR_OP_MSG_ACK;
    static constexpr auto kName = "JexLightStarMsgAck";
    int32_t mRet = 0, mSignType = 0;
    TempleStarItem mStarData;
    void stream(Stream& s) {
        s(mRet, mSignType);
        mStarData.stream(s, mSignType);
    }
};
