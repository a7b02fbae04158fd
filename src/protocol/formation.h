#pragma once

#include "net/message.h"

// Formations: who fights where. There is one for each kind of battle, number and purpose.

enum TeamPurpose : uint8_t { TEAM_FOR_ATACK = 0, TEAM_FOR_DEFEN = 1 };

/// The groups of a formation. Each travels whole, as one text.
enum TeamMemberType : int32_t {
    TEAM_TYPE_NONE = 0,
    TEAM_TYPE_HERO = 1,
    TEAM_TYPE_EXFORCE = 2,  // expedition armies
    TEAM_TYPE_RUNE = 3,
    TEAM_TYPE_BUILD = 4,
    TEAM_TYPE_LEAD = 5,
    TEAM_TYPE_NAME = 6,   // the formation's name
    TEAM_TYPE_ARCH = 50,  // the archers behind the wall, for views only: they are in no formation
};

struct QvTeamDT {
    int32_t mTeamID = 0;
    int32_t mKindID = 0;  // kind of battle, by its system's id
    std::string mstrHero, mstrExforce, mstrRune, mstrBuild, mstrCenturion;
    std::string mstrName;
    uint8_t mTeamType = TEAM_FOR_ATACK;
    void stream(Stream& s) {
        s(mTeamID, mKindID, mstrHero, mstrExforce, mstrRune, mstrBuild, mstrCenturion, mstrName, mTeamType);
    }
};

inline constexpr int32_t MSG_DEF_C2S_731 = 731;
struct JxMsgCSTeam {
    static constexpr int kId = MSG_DEF_C2S_731;
    static constexpr auto kName = "MsgCSTeam";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t MSG_DEF_S2C_732 = 732;
/// One page of the player's formations.
struct JxMsgTeamSC {
    static constexpr int kId = MSG_DEF_S2C_732;
    static constexpr auto kName = "MsgTeamSC";
    int32_t mCurSel = 0;
    std::vector<QvTeamDT> mTeamDT;
    int32_t mbEnd = 0;
    void stream(Stream& s) { s(mCurSel, mTeamDT, mbEnd); }
    bool isLast() const { return mbEnd > 0; }
};

struct TeamChange {
    TeamMemberType mType = {};
    std::string Conte;
    void stream(Stream& s) { s(mType, Conte); }
};

inline constexpr int32_t MSG_DEF_C2S_733 = 733;
struct JxCSTeamMdy {
    static constexpr int kId = MSG_DEF_C2S_733;
    static constexpr auto kName = "CSTeamMdy";
    static constexpr bool kRepeats = true;  // it tells the members of a group, not who comes or goes
    int64_t mUid = 0;
    int32_t mTeamID = 0, mKindID = 0;
    uint8_t mTeamType = TEAM_FOR_ATACK;
    std::vector<TeamChange> mChanges;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_DEF_S2C_734 = 734;
struct JxTeamMdySC {
    static constexpr int kId = MSG_DEF_S2C_734;
    static constexpr auto kName = "TeamMdySC";
    int64_t mUid = 0;
    int32_t mTeamID = 0, mKindID = 0, mRet = 0;
    void stream(Stream& s) { s(mUid, mTeamID, mKindID, mRet); }
};

inline constexpr int32_t MSG_DEF_C2S_737 = 737;
/// Tells the server how strong a formation is, which some rankings show.
struct JxCSTeamPower {
    static constexpr int kId = MSG_DEF_C2S_737;
    static constexpr auto kName = "CSTeamPower";
    int32_t mTeamID = 0, mKindID = 0;
    int64_t mPowerT = 0;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_DEF_S2C_738 = 738;
struct JxTeamPowerSC {
    static constexpr int kId = MSG_DEF_S2C_738;
    static constexpr auto kName = "TeamPowerSC";
    int64_t mUid = 0;
    int32_t mTeamID = 0, mKindID = 0;
    int64_t mPowerT = 0;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mUid, mTeamID, mKindID, mPowerT, mRet); }
};

inline constexpr int32_t MSG_DEF_C2S_739 = 739;
struct JxTeamGetReq {
    static constexpr int kId = MSG_DEF_C2S_739;
    static constexpr auto kName = "JxTeamGetReq";
    int64_t mUid = 0;
    int32_t mTeamID = 0, mKindID = 0;
    void stream(Stream& s) { s(mUid, mTeamID, mKindID); }
};

inline constexpr int32_t MSG_DEF_S2C_740 = 740;
/// Another player's formations.
struct JxTeamGetRst {
    static constexpr int kId = MSG_DEF_S2C_740;
    static constexpr auto kName = "JxTeamGetRst";
    int64_t mPlyID = 0;
    int32_t mTeamID = 0, mCurKind = 0;
    std::vector<QvTeamDT> mTeams;
    int32_t mArchLv = 0, mCastleLv = 0;
    void stream(Stream& s) { s(mPlyID, mTeamID, mCurKind, mTeams, mArchLv, mCastleLv); }
};
