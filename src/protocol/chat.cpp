#include "protocol/chat.h"

void add_chat_messages(MessageCatalogue& all) {
    all.add<JexMsgChatUnreadNumMsg, JexMsgChatUnreadNumMsgAck, JexMsgChatDataMsg, JexMsgChatDataMsgAck,
            JexMsgChatPrivateRemMsg, JexMsgChatPrivateRemMsgAck, JexMsgChatGetMsgAck, JexMsgChatSendMsg,
            JexMsgChatSendMsgAck, JexMsgChatReadNoticeMsg, JexMsgChatReadNoticeMsgAck, JexMsgChatPrivateListMsg,
            JexMsgChatPrivateListMsgAck, JexMsgChatPrivateDataMsg, JexMsgChatPrivateDataMsgAck>();
}
