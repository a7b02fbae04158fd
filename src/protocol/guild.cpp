#include "protocol/guild.h"

namespace {

GuildSettingBody setting_body(GuildSetting type) {
    switch (type) {
        case USET_NAME:
        case USET_DECLA: return GuildText{};
        case USET_CHECK: return GuildJoin{};
        case USET_ACTIVE: return GuildDungeonOpen{};
        case USET_ICON: return GuildEmblem{};
        case USET_DISMISS:
        case USET_EXIT: break;
    }
    return {};
}

GuildMemberBody member_body(GuildMemberOpt type) {
    switch (type) {
        case MOPT_EXAMINE: return GuildVerdicts{};
        case MOPT_APPOINT: return GuildAppointments{};
        case MOPT_KICKOUT: return GuildExpelled{};
    }
    return {};
}

}  // namespace

void Guild::stream(Stream& s) {
    s(uId, uLv, uIcon, uBanner, uMeNum, uLimitLv, uCheck, uContri, uName, uDecla, uCTime);
    if (s.reading()) uLv = std::max(uLv, 1);
}

void JexMsgUnOPTSend::stream(Stream& s) {
    s(mUid, mUnionId, mOptType);
    s.body(mMember, member_body(mOptType));
}

void JexMsgUnOPTGet::stream(Stream& s) {
    s(mUnionId, mOptType, mRet);
    s.body(mMember, member_body(mOptType));
    s(mOptUserId);
}

void JexMsgUnSetSend::stream(Stream& s) {
    s(mUid, mUnionId, mOptType);
    s.body(mSetPara, setting_body(mOptType));
}

void JexMsgUnSetGet::stream(Stream& s) {
    s(mUnionId, mOptType, mRet);
    s.body(mSetPara, setting_body(mOptType));
}

void add_guild_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgReListSend, JexMsgMeInfoSend, JxUnionReifRq, JexMsgUnionSend>();
    all.add<JexMsgReListGet, JexMsgUnCreateSend, JexMsgUnCreateGet, JexMsgUnJoinSend, JexMsgUnJoinGet, JexMsgMeInfoGet,
            JexMsgUnSetSend, JexMsgUnSetGet, JexMsgUnionUpdate, JexMsgUnOPTSend, JexMsgUnOPTGet, JexMsgUnionGet,
            JxApplyPush, JxUnionReifRs>();
}
