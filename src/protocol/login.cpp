#include "protocol/login.h"

#include "net/heartbeat.h"

void add_login_messages(MessageCatalogue& all) {
    add_heart_messages(all);
    all.add<JxMsgLoginCS, JxMsgLoginSC, JxMsgSelectServiceCS, JxMsgSelectServiceSC, JxMsgHistorySvrCS,
            JxMsgHistorySvrSC>();
    all.add<MsgRepeatAcSC, JxMsgLgnBlockCS, JxMsgLgnBlockSC, JxMsgNoticeSC>();
    all.add_questions<JxMsgNoticeCS>();
}
