// The castle, its buildings, and the settings that the server keeps.

#include "protocol/building.h"
#include "protocol/rune.h"
#include "protocol/server_setting.h"
#include "standin/server.h"

void answer_castle(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexGetCastleMsg& ask) { return JexGetCastleMsgAck{0, ask.mUid, account.castle_level}; });
    servers.on([&](const JexCastleUpMsg&) { return JexCastleUpMsgAck{0, ++account.castle_level}; });
    servers.on([&](const JexGetBuildMsg&) {
        JexGetBuildMsgAck all{.mAchievePointAll = 100, .mAchievePointLeave = 100};
        for (const auto& [id, level] : account.buildings) all.mBuildList.push_back(id);
        return all;
    });
    servers.on([&](const JexBuildDetailMsg& ask) {
        return JexBuildDetailMsgAck{.mBuildingID = ask.mBuildingID,
                                    .mState = 1,
                                    .mLevel = account.buildings[ask.mBuildingID],
                                    .mUid = ask.mUid};
    });
    servers.on([&](const JexBuildUpMsg& ask) {
        return JexBuildUpMsgAck{0, ask.mBuildingID, ++account.buildings[ask.mBuildingID], 100};
    });
    servers.on([](const JexRuneInfoMsg& ask) { return JexRuneInfoMsgAck{0, ask.mType, PART_LAST, {}}; });
    servers.on([](const JexSlotGetMsg& ask) { return JexSlotGetMsgAck{.mType = ask.mType}; });
}

void answer_settings(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgSettingDataMsg&) {
        JexMsgSettingDataMsgAck all;
        for (const auto& [type, value] : account.settings) all.mStateList.push_back({type, value});
        return all;
    });
    servers.on([&](const JexMsgSettingSaveMsg& ask) {
        account.settings[ask.mType] = ask.mVal;
        return JexMsgSettingSaveMsgAck{0, ask.mType, ask.mVal};
    });
}
