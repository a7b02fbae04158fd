#pragma once

#include "net/message.h"

// Gems: things of their own kind that heroes wear, each with a level and a grade.

struct NetGem {
    int32_t mCfgID = 0;
    int64_t mDbID = 0, mCount = 0;
    int64_t mHeroDb = 0;  // who wears it
    int32_t mDmDLv = 0, mGrade = 0;
    void stream(Stream& s) { s(mCfgID, mDbID, mCount, mHeroDb, mDmDLv, mGrade); }
};

inline constexpr int32_t MSG_C2S_1205 = 1205;
struct CSDmdREQ {
    static constexpr int kId = MSG_C2S_1205;
    static constexpr auto kName = "CSDmdREQ";
    static constexpr bool kWatched = false;
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1206 = 1206;
struct SCDmdREQ {
    static constexpr int kId = MSG_S2C_1206;
    static constexpr auto kName = "SCDmdREQ";
    std::vector<NetGem> mDmds;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mDmds, mIsEnd); }
    bool isLast() const { return mIsEnd != 0; }
};

inline constexpr int32_t MSG_S2C_1208 = 1208;
/// Gems that have changed.
struct SCRefDmd {
    static constexpr int kId = MSG_S2C_1208;
    static constexpr auto kName = "SCRefDmd";
    std::vector<NetGem> mDmds;
    void stream(Stream& s) { s(mDmds); }
};

struct DmdOptLvUp {
    int32_t mCurLv = 0, mNewLv = 0;
    void stream(Stream& s) { s(mCurLv, mNewLv); }
};

struct DmdOptLvDwn {
    int32_t mCurLv = 0, mDwnLv = 0;
    void stream(Stream& s) { s(mCurLv, mDwnLv); }
};

struct DmdQaUpArg {
    int32_t mCfgId = 0;
    int64_t mDbId = 0;
    void stream(Stream& s) { s(mCfgId, mDbId); }
};

/// The gems that a higher grade costs.
struct DmdOptQaUp {
    std::vector<DmdQaUpArg> mSame, mJobs, mAnys;  // the same gem, gems of the same job, any
    void stream(Stream& s) { s(mSame, mJobs, mAnys); }
};

struct DmdOptQaDwn {
    int32_t mCurQa = 0, mDwnQa = 0;
    void stream(Stream& s) { s(mCurQa, mDwnQa); }
};

struct DmdOptQaAuto {
    void stream(Stream&) {}
};

using DmdOptParam = std::variant<std::monostate, DmdOptLvUp, DmdOptLvDwn, DmdOptQaUp, DmdOptQaDwn, DmdOptQaAuto>;

enum DmdOpt : int32_t {
    MSG_DMDOPT_LVUP = 1,
    MSG_DMDOPT_LVDOWN = 2,
    MSG_DMDOPT_QAUP = 3,
    MSG_DMDOPT_QADOWN = 4,
    MSG_DMDOPT_QAAUTO = 5,  // merges whatever can be merged
};

inline constexpr int32_t MSG_C2S_1209 = 1209;
struct CSDmdOpt {
    static constexpr int kId = MSG_C2S_1209;
    static constexpr auto kName = "CSDmdOpt";
    DmdOpt mOptType = {};
    int32_t mDmdID = 0;
    int64_t mDbID = 0;
    DmdOptParam mParam;
    void stream(Stream& s);
};

enum DmdUpdate : int32_t {
    UPDATE_DMD_LVUP = 1,
    UPDATE_DMD_LVDOWN = 2,
    UPDATE_DMD_QAUP = 3,
    UPDATE_DMD_QADOWN = 4,
    UPDATE_DMD_GET = 5,
    UPDATE_DMD_EQUIPHERO = 6,
    UPDATE_DMD_UNEQUIPHERO = 7,
    UPDATE_DMD_UNEQUIPRESET = 8,  // given back when its hero was reset
    UPDATE_DMD_QAAUTO = 9,
};

inline constexpr int32_t MSG_S2C_1210 = 1210;
struct SCDmdOpt {
    static constexpr int kId = MSG_S2C_1210;
    static constexpr auto kName = "SCDmdOpt";
    int32_t mCodes = 0;
    DmdUpdate mTypes = {};
    int32_t mDmdID = 0;
    int64_t mDbID = 0;
    DmdOptParam mParam;
    void stream(Stream& s);
};

struct DmdHOptInf {
    int32_t mSlot = 0, mDmId = 0;
    int64_t mDbId = 0;
    void stream(Stream& s) { s(mSlot, mDmId, mDbId); }
};

struct DmdHOptEquip {
    std::vector<DmdHOptInf> mOptInf;
    void stream(Stream& s) { s(mOptInf); }
};

struct DmdHOptUnEqp {
    std::vector<int32_t> mSlots;
    void stream(Stream& s) { s(mSlots); }
};

struct DmdHOptReplace {
    std::vector<DmdHOptInf> mOptInf;
    int64_t mHeroDb = 0;  // who wears them now
    void stream(Stream& s) { s(mOptInf, mHeroDb); }
};

enum DmdHeroOpt : int32_t {
    MSG_HERO_DMDOPT_EQUIP = 1,
    MSG_HERO_DMDOPT_UNEQUIP = 2,
    MSG_HERO_DMDOPT_EQUIPREPLACE = 3,
};

inline constexpr int32_t MSG_C2S_1211 = 1211;
/// Puts gems on a hero or takes them off.
struct CSDmdEqip {
    using Arg = std::variant<std::monostate, DmdHOptEquip, DmdHOptUnEqp, DmdHOptReplace>;
    static constexpr int kId = MSG_C2S_1211;
    static constexpr auto kName = "CSDmdEqip";
    int64_t mHeroDb = 0;
    DmdHeroOpt mOptfor = {};
    Arg mOptArg;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_S2C_1212 = 1212;
struct SCDmdEqip {
    static constexpr int kId = MSG_S2C_1212;
    static constexpr auto kName = "SCDmdEqip";
    int32_t mCodes = 0;
    int64_t mHeroDb = 0;
    DmdHeroOpt mOptfor = {};
    void stream(Stream& s) { s(mCodes, mHeroDb, mOptfor); }
};
