#include "protocol/chat.h"

void add_chat_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgChatUnreadNumMsg, JexMsgChatDataMsg, JexMsgChatPrivateListMsg, JexMsgChatPrivateDataMsg>();
    all.add<JexMsgChatUnreadNumMsgAck, JexMsgChatDataMsgAck, JexMsgChatPrivateRemMsg, JexMsgChatPrivateRemMsgAck,
            JexMsgChatGetMsgAck, JexMsgChatSendMsg, JexMsgChatSendMsgAck, JexMsgChatReadNoticeMsg,
            JexMsgChatReadNoticeMsgAck, JexMsgChatPrivateListMsgAck, JexMsgChatPrivateDataMsgAck>();
}
