#pragma once

#include "net/message.h"
#include "protocol/records.h"
#include "protocol/relic_run.h"

// What happens in the rooms of the relic run.

enum RelicRoomEvent : int32_t {
    YIJ_EVN_BATTLE = 1,
    YIJ_EVN_SHOP = 2,
    YIJ_EVN_BLOOD = 3,  // heals
    YIJ_EVN_BOX = 4,
    YIJ_EVN_CAVE = 5,
    YIJ_EVN_HELP = 6,  // lends a hero
    YIJ_EVN_HERO = 7,  // revives one
};

inline constexpr int32_t MSG_DEF_C2S_757 = 757;
/// Does what the room offers. Only caves and the support squad ask the player for a choice.
struct QvYJCSEvent {
    static constexpr int kId = MSG_DEF_C2S_757;
    static constexpr auto kName = "QvYJCSEvent";
    static constexpr bool kAlone = true;
    int32_t mfieldId = 0;  // the room's row, not its place on the map
    RelicRoomEvent mEvnType = YIJ_EVN_BATTLE;
    int32_t mChoice = 0;  // the cave's option, or the card
    void stream(Stream& s) {
        s(mfieldId, mEvnType);
        if (mEvnType == YIJ_EVN_CAVE || mEvnType == YIJ_EVN_HELP) s(mChoice);
    }
};

struct MsYiJHpEvnRLT {
    int32_t mHpCoef = 0;  // hundredths more health for the castle
    int32_t mAddHP = 0;   // hundredths of their health for heroes who still stand
    void stream(Stream& s) { s(mHpCoef, mAddHP); }
};

/// Counts of 0 or less are taken away, which nobody shows: they are dropped when it is read.
struct MsYiJBoxEvnRLT {
    std::vector<CfgCountPair> mItemAry;
    void stream(Stream& s);
};

struct MsYiJHelpCardRLT {
    std::vector<QvYJPolCrd> mHelpCrds;
    void stream(Stream& s) { s(mHelpCrds); }
};

struct MsYiJHeroBackRLT {
    std::vector<QvYJPolCrd> mPolCrds;
    void stream(Stream& s) { s(mPolCrds); }
};

struct MsYiJCaveCardRLT {
    int32_t mbIsAdd = 1;  // 0 or less: they leave the pool
    std::vector<QvYJPolCrd> mPolCrds;
    void stream(Stream& s) { s(mbIsAdd, mPolCrds); }
};

struct MsYiJCaveRelifeRLT {
    int32_t mfreeAdd = 0;  // free revivals more
    void stream(Stream& s) { s(mfreeAdd); }
};

struct MsYiJCaveCastleHpRLT {
    int32_t mCoefHp = 0;  // hundredths more health for the castle
    void stream(Stream& s) { s(mCoefHp); }
};

struct MsYiJCaveRLT {
    int32_t mKind = 0;
    std::variant<std::monostate, MsYiJBoxEvnRLT, MsYiJCaveCardRLT, MsYiJCaveRelifeRLT, MsYiJCaveCastleHpRLT> mResult;
    void stream(Stream& s);
};

using RelicRoomResult =
    std::variant<std::monostate, MsYiJHpEvnRLT, MsYiJBoxEvnRLT, MsYiJCaveRLT, MsYiJHelpCardRLT, MsYiJHeroBackRLT>;

inline constexpr int32_t MSG_DEF_S2C_758 = 758;
struct QvYJSCEvent {
    static constexpr int kId = MSG_DEF_S2C_758;
    static constexpr auto kName = "QvYJSCEvent";
    int32_t mfieldId = 0;
    RelicRoomEvent mEvnType = YIJ_EVN_BATTLE;
    int32_t mCodeEvn = 0;
    std::vector<RelicRoomResult> mParaEvn;  // they hold whatever the code says
    int32_t mMapLv = 0, mLvIdx = 0;         // floor, room
    void stream(Stream& s);
};
