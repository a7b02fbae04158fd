#pragma once

#include "net/message.h"
#include "protocol/server_codes.h"

// Guilds: finding, founding and joining one, its settings and its members. What members do there is in guild_life.h.

enum GuildPosition : int32_t { UPO_PR = 2, UPO_VP = 4, UPO_ED = 6, UPO_MM = 8 };  // president, vice, elder, member

struct Guild {
    int64_t uId = 0;
    int32_t uLv = 0;  // at least 1; whoever takes the record keeps it within the table of levels
    int32_t uIcon = 0, uBanner = 0, uMeNum = 0;
    int32_t uLimitLv = 0;  // lowest level of players who may join
    JoinRule uCheck = JOIN_FREE;
    int32_t uContri = 0;
    std::string uName, uDecla;
    int32_t uCTime = 0;
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_CTS_4001 = 4001;
struct JexMsgReListSend {
    static constexpr int kId = UMSG_CTS_4001;
    static constexpr auto kName = "JexMsgReListSend";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t UMSG_STC_4002 = 4002;
struct JexMsgReListGet {
    static constexpr int kId = UMSG_STC_4002;
    static constexpr auto kName = "JexMsgReListGet";
    std::vector<Guild> mUnion;
    int32_t mIsEnd = 1;
    void stream(Stream& s) { s(mUnion, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t UMSG_CTS_4003 = 4003;
struct JexMsgUnCreateSend {
    static constexpr int kId = UMSG_CTS_4003;
    static constexpr auto kName = "JexMsgUnCreateSend";
    int64_t mUid = 0;
    int32_t mUIcon = 0, mUBanner = 0;
    std::string mUName, mUDecla;
    void stream(Stream& s) { s(mUid, mUIcon, mUBanner, mUName, mUDecla); }
};

inline constexpr int32_t UMSG_STC_4004 = 4004;
struct JexMsgUnCreateGet {
    static constexpr int kId = UMSG_STC_4004;
    static constexpr auto kName = "JexMsgUnCreateGet";
    int32_t mRet = 0;
    int64_t mUnionId = 0;
    void stream(Stream& s) { s(mRet, mUnionId); }
};

inline constexpr int32_t UMSG_CTS_4005 = 4005;
struct JexMsgUnJoinSend {
    static constexpr int kId = UMSG_CTS_4005;
    static constexpr auto kName = "JexMsgUnJoinSend";
    int64_t mUid = 0;
    int32_t mType = 0;  // 1: to several at once, of which the first takes anyone
    std::vector<int64_t> mApplyIds;
    void stream(Stream& s) { s(mUid, mType, mApplyIds); }
};

inline constexpr int32_t UMSG_STC_4006 = 4006;
struct JexMsgUnJoinGet {
    static constexpr int kId = UMSG_STC_4006;
    static constexpr auto kName = "JexMsgUnJoinGet";
    int32_t mRet = 0;
    int64_t mEnterId = 0;  // the guild that has taken the player; 0: somebody must agree first
    int32_t mRetPara = 0;  // seconds to wait, after a refusal
    void stream(Stream& s) { s(mRet, mEnterId, mRetPara); }
};

enum GuildMembers : int32_t { UMTYPE_INTERN = 0, UMTYPE_FORMAL = 1 };  // who has applied, who is in

inline constexpr int32_t UMSG_CTS_4007 = 4007;
struct JexMsgMeInfoSend {
    static constexpr int kId = UMSG_CTS_4007;
    static constexpr auto kName = "JexMsgMeInfoSend";
    int64_t mUid = 0, mUnionId = 0;
    GuildMembers mMemberType = UMTYPE_INTERN;
    void stream(Stream& s) { s(mUid, mUnionId, mMemberType); }
};

struct GuildMember {
    int64_t mUid = 0;
    GuildPosition mPos = UPO_MM;
    int32_t mContri = 0, mDContri = 0, mWContri = 0;  // altogether, today, this week
    void stream(Stream& s) { s(mUid, mPos, mContri, mDContri, mWContri); }
};

inline constexpr int32_t UMSG_STC_4008 = 4008;
struct JexMsgMeInfoGet {
    static constexpr int kId = UMSG_STC_4008;
    static constexpr auto kName = "JexMsgMeInfoGet";
    int64_t mUnionId = 0;
    GuildMembers mMemberType = UMTYPE_INTERN;
    int32_t mRet = 0;
    std::vector<GuildMember> mMember;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mUnionId, mMemberType, mRet, mMember, mIsEnd); }
};

struct GuildText {
    std::string mSetPara;
    void stream(Stream& s) { s(mSetPara); }
};

struct GuildJoin {
    JoinRule mSetPara = JOIN_FREE;
    int32_t mSetPara1 = 0;  // lowest level
    void stream(Stream& s) { s(mSetPara, mSetPara1); }
};

struct GuildDungeonOpen {
    int32_t mSetPara = 0;  // the kind of battle
    void stream(Stream& s) { s(mSetPara); }
};

struct GuildEmblem {
    int32_t mSetPara = 0, mSetPara1 = 0;  // icon, banner
    void stream(Stream& s) { s(mSetPara, mSetPara1); }
};

using GuildSettingBody = std::variant<std::monostate, GuildText, GuildJoin, GuildDungeonOpen, GuildEmblem>;

inline constexpr int32_t UMSG_CTS_4009 = 4009;
struct JexMsgUnSetSend {
    static constexpr int kId = UMSG_CTS_4009;
    static constexpr auto kName = "JexMsgUnSetSend";
    int64_t mUid = 0, mUnionId = 0;
    GuildSetting mOptType = USET_NAME;
    GuildSettingBody mSetPara;
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_STC_4010 = 4010;
struct JexMsgUnSetGet {
    static constexpr int kId = UMSG_STC_4010;
    static constexpr auto kName = "JexMsgUnSetGet";
    int64_t mUnionId = 0;
    GuildSetting mOptType = USET_NAME;
    int32_t mRet = 0;
    GuildSettingBody mSetPara;
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_STC_4012 = 4012;
/// The player's guild is another now; 0: none.
struct JexMsgUnionUpdate {
    static constexpr int kId = UMSG_STC_4012;
    static constexpr auto kName = "JexMsgUnionUpdate";
    int64_t mUid = 0, mUnionId = 0;
    void stream(Stream& s) { s(mUid, mUnionId); }
};

struct GuildVerdict {
    int64_t mUid = 0;
    int32_t mAgree = 0;  // 0: ignored
    void stream(Stream& s) { s(mUid, mAgree); }
};

struct GuildAppointment {
    int64_t mUid = 0;
    GuildPosition mPos = UPO_MM;
    void stream(Stream& s) { s(mUid, mPos); }
};

struct GuildVerdicts {
    std::vector<GuildVerdict> mApplys;
    void stream(Stream& s) { s(mApplys); }
};

struct GuildAppointments {
    std::vector<GuildAppointment> mMember;
    void stream(Stream& s) { s(mMember); }
};

struct GuildExpelled {
    std::vector<int64_t> mMember;
    void stream(Stream& s) { s(mMember); }
};

using GuildMemberBody = std::variant<std::monostate, GuildVerdicts, GuildAppointments, GuildExpelled>;

inline constexpr int32_t UMSG_CTS_4013 = 4013;
struct JexMsgUnOPTSend {
    static constexpr int kId = UMSG_CTS_4013;
    static constexpr auto kName = "JexMsgUnOPTSend";
    int64_t mUid = 0, mUnionId = 0;
    GuildMemberOpt mOptType = MOPT_EXAMINE;
    GuildMemberBody mMember;
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_STC_4014 = 4014;
struct JexMsgUnOPTGet {
    static constexpr int kId = UMSG_STC_4014;
    static constexpr auto kName = "JexMsgUnOPTGet";
    int64_t mUnionId = 0;
    GuildMemberOpt mOptType = MOPT_EXAMINE;
    int32_t mRet = 0;
    GuildMemberBody mMember;
    int64_t mOptUserId = 0;  // who did it
    void stream(Stream& s);
};

inline constexpr int32_t UMSG_CTS_4023 = 4023;
struct JexMsgUnionSend {
    static constexpr int kId = UMSG_CTS_4023;
    static constexpr auto kName = "JexMsgUnionSend";
    int64_t mUid = 0, mUnionId = 0;
    void stream(Stream& s) { s(mUid, mUnionId); }
};

inline constexpr int32_t UMSG_STC_4024 = 4024;
struct JexMsgUnionGet {
    static constexpr int kId = UMSG_STC_4024;
    static constexpr auto kName = "JexMsgUnionGet";
    int64_t mUid = 0;
    Guild mUnion;
    void stream(Stream& s) { s(mUid, mUnion); }
};

inline constexpr int32_t UMSG_STC_4026 = 4026;
/// Somebody has applied.
struct JxApplyPush {
    static constexpr int kId = UMSG_STC_4026;
    static constexpr auto kName = "JxApplyPush";
    int64_t mApplyId = 0;
    void stream(Stream& s) { s(mApplyId); }
};

inline constexpr int32_t UMSG_CTS_4031 = 4031;
/// A guild's name and emblem.
struct JxUnionReifRq {
    static constexpr int kId = UMSG_CTS_4031;
    static constexpr auto kName = "JxUnionReifRq";
    int64_t mUnionId = 0;
    void stream(Stream& s) { s(mUnionId); }
};

inline constexpr int32_t UMSG_STC_4032 = 4032;
struct JxUnionReifRs {
    static constexpr int kId = UMSG_STC_4032;
    static constexpr auto kName = "JxUnionReifRs";
    int64_t mUnionId = 0;
    int32_t mUIcon = 0, mUBanner = 0;
    std::string mUName;
    void stream(Stream& s) { s(mUnionId, mUIcon, mUBanner, mUName); }
};
