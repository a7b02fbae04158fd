#include "protocol/server_setting.h"

void add_server_setting_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgSettingDataMsg>();
    all.add<JexMsgSettingDataMsgAck, JexMsgSettingSaveMsg, JexMsgSettingSaveMsgAck>();
}
