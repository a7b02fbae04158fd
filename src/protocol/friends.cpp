#include "protocol/friends.h"

void add_friends_messages(MessageCatalogue& all) {
    all.add_questions<JxGetRecommendListMsg, JxGetApplyListMsg, JxGetFriendsListMsg, JxGetBlackListMsg>();
    all.add<JxGetFriendsListMsgAck, JxRecvFriendsListMsgAck, JxSendFriendsShipMsg, JxSendFriendsShipMsgAck,
            JxGetFriendsShipMsg, JxGetFriendsShipMsgAck, JxOneKeyFriendsShipMsg, JxOneKeyFriendsShipMsgAck,
            JxDeleteFriendFromList, JxDeleteFriendFromListAck, JxReportPlayerMsg, JxReportPlayerMsgAck,
            JxUpdateShipPointMsgAck, JxGetRecommendListMsgAck, JxAddFriendsOpMsg, JxAddFriendsOpMsgAck,
            JxGetApplyListMsgAck, JxAgreeApplyOpMsg, JxAgreeApplyOpMsgAck, JxIgnoreApplyOpMsg, JxIgnoreApplyOpMsgAck,
            JxGetBlackListMsgAck, JxJoinBlackListMsg, JxJoinBlackListMsgAck, JxRemovePlayerFromListMsg,
            JxRemovePlayerFromListMsgAck, JxAddFriendsMsgPush, JxFriendsDeleteMsgPush, JxFriendsPointMsgPush,
            JxFriendsStateMsgPush, JxApplyMsgPush>();
}
