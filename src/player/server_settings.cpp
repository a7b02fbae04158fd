#include "player/server_settings.h"

#include "net/message_node.h"
#include "player/messages.h"
#include "protocol/server_setting.h"

int32_t get_setting_val(int32_t type) {
    const auto& values = session().get<ServerSettings>().values;
    const auto found = values.find(type);
    return found == values.end() ? 0 : found->second;
}

void set_setting_val(int32_t type, int32_t value) { JexSendMsgToS(JexMsgSettingSaveMsg{type, value}); }

void hear_setting_messages(QvMsgNode& world) {
    world.on([](const JexMsgSettingDataMsgAck& all) {
        if (all.mRet != 0) return;
        auto& values = session().get<ServerSettings>().values;
        values.clear();
        for (const ServerSetting& setting : all.mStateList) values[setting.mType] = setting.mVal;
    });
    world.on([](const JexMsgSettingSaveMsgAck& saved) {
        if (saved.mRet == 0) session().get<ServerSettings>().values[saved.mType] = saved.mVal;
    });
}
