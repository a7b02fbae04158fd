#pragma once

#include "protocol/guild_life.h"

// What the guild's screens ask of the server. Where no guild is named, the player's own is meant.

void sendApplyListReq();
void sendCreateReq(JexMsgUnCreateSend guild);
void sendApplyReq(std::vector<int64_t> unions, bool isNeedSort);
void sendMemberInfoReq(int64_t unionId, GuildMembers eType);
void sendReqMyUnionMemberInf(GuildMembers eType);
void sendBaseSetReq(GuildSetting optType, GuildSettingBody setPara = {});
/// Asks for the applications again right after it; nothing is sent for nobody.
void sendExamineMsg(bool isAgree, const std::vector<int64_t>& playerIds);
void sendMemberAppointMsg(int64_t playerId, GuildPosition playerPos);
void sendMemberKickMsg(int64_t playerId);
void sendSelfReq();
void sendBHOPTReq(GuildDeed optType, decltype(JexMsgUnOPTExSend::mBody) paraTab);
void sendBatReq(int32_t duneID);  // a sweep
void sendLogReq();
void sendRankUHurtReq();
void sendPHurtReq();

int64_t own_guild_id();  // 0: none
