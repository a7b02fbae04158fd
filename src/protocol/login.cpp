#include "protocol/login.h"

void add_login_messages(MessageCatalogue& all) {
    all.add<JxMsgLoginCS, JxMsgLoginSC, JxMsgSelectServiceCS, JxMsgSelectServiceSC, JxMsgHistorySvrCS,
            JxMsgHistorySvrSC>();
    all.add<MsgRepeatAcSC, JxMsgLgnBlockCS, JxMsgLgnBlockSC, JxMsgNoticeCS, JxMsgNoticeSC>();
}
