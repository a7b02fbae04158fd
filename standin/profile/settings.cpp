// The settings that the server keeps.

#include "protocol/server_setting.h"
#include "standin/server.h"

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
