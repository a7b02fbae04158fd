#include "protocol/mail.h"

void add_mail_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgMailListSend>();
    all.add<JexMsgMailListResult, JexMsgMailReadSend, JexMsgMailReadResult, JexMsgMailGetSinge, JexMsgMailGetSingeRst,
            JexMsgMailDelSinge, JexMsgMailDelSingeRst, JexMsgMailGetSend, JexMsgMailGetResult, JexMsgMailDeleteSend,
            JexMsgMailDeleteResult>();
}
