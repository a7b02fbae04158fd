#include "guild/requests.h"

#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"

namespace {

void sendUnionOPTReq(GuildMemberOpt type, GuildMemberBody body) {
    JexSendMsgToS(JexMsgUnOPTSend{get_role_id(), own_guild_id(), type, std::move(body)});
}

}  // namespace

int64_t own_guild_id() { return get_battle_bag().mUnionId; }

void sendApplyListReq() { JexSendMsgToS(JexMsgReListSend{get_role_id()}); }

void sendCreateReq(JexMsgUnCreateSend guild) {
    guild.mUid = get_role_id();
    JexSendMsgToS(guild);
}

void sendApplyReq(std::vector<int64_t> unions, bool isNeedSort) {
    JexSendMsgToS(JexMsgUnJoinSend{get_role_id(), isNeedSort ? 1 : 0, std::move(unions)});
}

void sendMemberInfoReq(int64_t unionId, GuildMembers eType) {
    JexSendMsgToS(JexMsgMeInfoSend{get_role_id(), unionId, eType});
}

void sendReqMyUnionMemberInf(GuildMembers eType) { sendMemberInfoReq(own_guild_id(), eType); }

void sendBaseSetReq(GuildSetting optType, GuildSettingBody setPara) {
    JexSendMsgToS(JexMsgUnSetSend{get_role_id(), own_guild_id(), optType, std::move(setPara)});
}

void sendExamineMsg(bool isAgree, const std::vector<int64_t>& playerIds) {
    if (playerIds.empty()) return;
    GuildVerdicts verdicts;
    for (const int64_t player : playerIds) verdicts.mApplys.push_back({player, isAgree ? 1 : 0});
    sendUnionOPTReq(MOPT_EXAMINE, std::move(verdicts));
    sendReqMyUnionMemberInf(UMTYPE_INTERN);
}

void sendMemberAppointMsg(int64_t playerId, GuildPosition playerPos) {
    sendUnionOPTReq(MOPT_APPOINT, GuildAppointments{{{playerId, playerPos}}});
}

void sendMemberKickMsg(int64_t playerId) { sendUnionOPTReq(MOPT_KICKOUT, GuildExpelled{{playerId}}); }

void sendSelfReq() { JexSendMsgToS(JexMsgMeSubInfoSend{get_role_id(), own_guild_id()}); }

void sendBHOPTReq(GuildDeed optType, decltype(JexMsgUnOPTExSend::mBody) paraTab) {
    JexSendMsgToS(JexMsgUnOPTExSend{get_role_id(), own_guild_id(), optType, paraTab});
}

void sendBatReq(int32_t duneID) { JexSendMsgToS(JexMsgDuneSend{get_role_id(), own_guild_id(), duneID}); }

void sendLogReq() { JexSendMsgToS(JexMsgLogSend{get_role_id(), own_guild_id()}); }

void sendRankUHurtReq() { JexSendMsgToS(JexMsgURankHurtReq{}); }

void sendPHurtReq() { JexSendMsgToS(JexMsgPRankHurtReq{own_guild_id()}); }
