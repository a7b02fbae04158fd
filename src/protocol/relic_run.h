#pragma once

#include "net/message.h"

// The relic run: a map of rooms, a pool of cards, a castle whose health carries over. What rooms do is in
// relic_run_event.h.

constexpr int32_t ROW_JYI_NUM = 5;  // rooms of a floor, from 1

enum RelicRoomState : int32_t { CNY_ROOM_INIT = 0, CNY_ROOM_SELECT = 1, CNY_ROOM_PASS = 2 };

/// All of a run as the server keeps it. The rooms are told as "room,state|" for the highest floor, then "room|" for
/// each floor below it, from the first on.
struct QvYJSvrInf {
    int32_t mCasleLv = 1;
    int32_t mCasleHP = -100;  // -100 or less: all of it
    int32_t mArchLv = 1;
    int32_t mHeroLv = 1, mColorH = 1;  // with which heroes begin
    int32_t mBuildLv = 1, mLeadLv = 1, mCmdLv = 1, mArmYLv = 1;
    int32_t mMapID = 1;
    int32_t mCaveID = 0;             // 0: none
    int32_t mRevie = 0, mfreeN = 0;  // revivals used, and free ones left
    int32_t mCrrTD = 1;              // the stage of the campaign that sets how hard it is
    std::string mRomInf;             // the rooms
    std::string mBoxInf;             // cards still to choose from: "id|id|"
    int32_t mHpCoef = 0;             // hundredths more health for the castle
    int32_t mNextTM = 86400;         // seconds until a new run
    int32_t mAddLvH = 0;             // levels more for heroes
    int32_t mJoinNu = 0;             // runs so far
    void stream(Stream& s) {
        s(mCasleLv, mCasleHP, mArchLv, mHeroLv, mColorH, mBuildLv, mLeadLv, mCmdLv, mArmYLv, mMapID, mCaveID, mRevie,
          mfreeN, mCrrTD, mRomInf, mBoxInf, mHpCoef, mNextTM, mAddLvH, mJoinNu);
    }

    bool is_yij_error() const { return mCasleLv < 1 || mArchLv < 1 || mLeadLv < 1; }
};

inline constexpr int32_t MSG_DEF_C2S_741 = 741;
struct QvYJCSInit {
    static constexpr int kId = MSG_DEF_C2S_741;
    static constexpr auto kName = "QvYJCSInit";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_742 = 742;
struct QvYJSCInit {
    static constexpr int kId = MSG_DEF_S2C_742;
    static constexpr auto kName = "QvYJSCInit";
    QvYJSvrInf mYJiInf;
    int32_t mYJiRst = 0;  // 1: the server has begun a new run
    void stream(Stream& s) { s(mYJiInf, mYJiRst); }
};

inline constexpr int32_t MSG_DEF_S2C_756 = 756;
/// A new run has begun.
struct QvYJSCReset {
    static constexpr int kId = MSG_DEF_S2C_756;
    static constexpr auto kName = "QvYJSCReset";
    QvYJSvrInf mYJiInf;
    void stream(Stream& s) { s(mYJiInf); }
};

enum RelicCardFrom : uint8_t { CRD_FRM_BAG = 0, CRD_FRM_SYS = 1, CRD_FRM_ZHY = 2 };  // the player's, the run's, lent

struct QvYJPolCrd {
    int64_t mIdCard = 0;  // of a card, or of the player's own unit
    uint8_t mfrmCrd = 0;  // a RelicCardFrom
    uint8_t mCrdType = 0;
    uint8_t mbRemove = 0;  // above 0: out of play
    double mPerHP = 0;     // health left, up to 1
    void stream(Stream& s) { s(mIdCard, mfrmCrd, mCrdType, mbRemove, mPerHP); }
};

inline constexpr int32_t MSG_DEF_C2S_1743 = 1743;
struct QvYJCSCrdPol {
    static constexpr int kId = MSG_DEF_C2S_1743;
    static constexpr auto kName = "QvYJCSCrdPol";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_1744 = 1744;
struct QvYJSCCrdPol {
    static constexpr int kId = MSG_DEF_S2C_1744;
    static constexpr auto kName = "QvYJSCCrdPol";
    std::vector<QvYJPolCrd> mPolCrds;
    int32_t mbPackEnd = 1;
    void stream(Stream& s) { s(mPolCrds, mbPackEnd); }
    bool isLast() const { return mbPackEnd > 0; }
};

struct RelicCardHealth {
    int64_t mIdCard = 0;
    double mCrdPara = 0;  // up to 1
    void stream(Stream& s) { s(mIdCard, mCrdPara); }
};

inline constexpr int32_t MSG_DEF_C2S_1745 = 1745;
/// How the cards came out of a battle.
struct QvYJCSSubCrd {
    static constexpr int kId = MSG_DEF_C2S_1745;
    static constexpr auto kName = "QvYJCSSubCrd";
    std::vector<RelicCardHealth> mCardAry;
    void stream(Stream& s) { s(mCardAry); }
};

inline constexpr int32_t MSG_DEF_S2C_1746 = 1746;
struct QvYJSCCrdSub {
    static constexpr int kId = MSG_DEF_S2C_1746;
    static constexpr auto kName = "QvYJSCCrdSub";
    int32_t mSubResult = 0;
    void stream(Stream& s) { s(mSubResult); }
};

inline constexpr int32_t MSG_DEF_C2S_1747 = 1747;
/// Cards that the support squad lends.
struct QvYJCSHelpCrd {
    static constexpr int kId = MSG_DEF_C2S_1747;
    static constexpr auto kName = "QvYJCSHelpCrd";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_1748 = 1748;
struct QvYJSCHelpCrd {
    static constexpr int kId = MSG_DEF_S2C_1748;
    static constexpr auto kName = "QvYJSCHelpCrd";
    std::string mHelpCrds;  // "id|id|"
    void stream(Stream& s) { s(mHelpCrds); }
};

inline constexpr int32_t MSG_DEF_C2S_747 = 747;
/// Enters a room or leaves it behind.
struct QvYJCSFieldOP {
    static constexpr int kId = MSG_DEF_C2S_747;
    static constexpr auto kName = "QvYJCSFieldOP";
    RelicRoomState mOptType = CNY_ROOM_INIT;
    int32_t mMapID = 0, mMapLv = 0, mLvIndex = 0;  // map, floor, room
    void stream(Stream& s) { s(mOptType, mMapID, mMapLv, mLvIndex); }
};

inline constexpr int32_t MSG_DEF_S2C_748 = 748;
struct QvYJSCFieldOP {
    static constexpr int kId = MSG_DEF_S2C_748;
    static constexpr auto kName = "QvYJSCFieldOP";
    int32_t mResultOP = 0;
    std::string mInfo;  // as mRomInf
    int32_t mCaveID = 0;
    RelicRoomState mState = CNY_ROOM_INIT;
    int32_t mMapLv = 0, mLvIdx = 0;
    void stream(Stream& s) { s(mResultOP, mInfo, mCaveID, mState, mMapLv, mLvIdx); }
};

inline constexpr int32_t MSG_DEF_C2S_761 = 761;
/// Keeps the rooms' states.
struct QvYJCSSaveField {
    static constexpr int kId = MSG_DEF_C2S_761;
    static constexpr auto kName = "QvYJCSSaveField";
    static constexpr bool kWatched = false;
    std::string mInfo;
    void stream(Stream& s) { s(mInfo); }
};

inline constexpr int32_t MSG_DEF_C2S_1749 = 1749;
/// Skips a room's battle.
struct QvYJCSJump {
    static constexpr int kId = MSG_DEF_C2S_1749;
    static constexpr auto kName = "YJCSJump";
    int32_t mMapID = 0, mMapLv = 0, mLvIndex = 0;
    void stream(Stream& s) { s(mMapID, mMapLv, mLvIndex); }
};

inline constexpr int32_t MSG_DEF_S2C_1750 = 1750;
struct QvYJSCJump {
    static constexpr int kId = MSG_DEF_S2C_1750;
    static constexpr auto kName = "YJSCJump";
    int32_t mResult = 0, mMapID = 0, mMapLv = 0, mLvIndex = 0;
    void stream(Stream& s) { s(mResult, mMapID, mMapLv, mLvIndex); }
};

constexpr int32_t kMostChoices = 100;

inline constexpr int32_t MSG_DEF_S2C_750 = 750;
/// Cards to choose one from.
struct QvYJSCCrdSelPol {
    static constexpr int kId = MSG_DEF_S2C_750;
    static constexpr auto kName = "QvYJSCCrdSelPol";
    std::vector<int64_t> mCrdAry;
    void stream(Stream& s) { s.list(mCrdAry, kMostChoices); }
};

inline constexpr int32_t MSG_DEF_C2S_751 = 751;
struct QvYJCSSelCard {
    static constexpr int kId = MSG_DEF_C2S_751;
    static constexpr auto kName = "QvYJCSSelCard";
    static constexpr bool kAlone = true;
    int64_t mSelCard = 0;
    void stream(Stream& s) { s(mSelCard); }
};

inline constexpr int32_t MSG_DEF_S2C_752 = 752;
struct QvYJSCCardSel {
    static constexpr int kId = MSG_DEF_S2C_752;
    static constexpr auto kName = "QvYJSCCardSel";
    int32_t mSubResult = 0;
    int64_t mSelCard = 0;
    void stream(Stream& s) { s(mSubResult, mSelCard); }
};

inline constexpr int32_t MSG_DEF_C2S_753 = 753;
/// Goes on after a defeat, for a ticket.
struct QvYJCSBuyTicket {
    static constexpr int kId = MSG_DEF_C2S_753;
    static constexpr auto kName = "QvYJCSBuyTicket";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_754 = 754;
struct QvYJSCBuyTicket {
    static constexpr int kId = MSG_DEF_S2C_754;
    static constexpr auto kName = "QvYJSCBuyTicket";
    int32_t mSubResult = 0;
    int32_t mfreeNum = 0, mLvMore = 0;  // free revivals and levels more for heroes, altogether
    void stream(Stream& s) { s(mSubResult, mfreeNum, mLvMore); }
};

inline constexpr int32_t MSG_DEF_C2S_759 = 759;
struct QvYJCSCardOut {
    static constexpr int kId = MSG_DEF_C2S_759;
    static constexpr auto kName = "QvYJCSCardOut";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_760 = 760;
struct QvYJSCCardOut {
    static constexpr int kId = MSG_DEF_S2C_760;
    static constexpr auto kName = "QvYJSCCardOut";
    int32_t mCount = 0;
    void stream(Stream& s) { s(mCount); }
};
