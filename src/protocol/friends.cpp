#include "protocol/friends.h"

void add_friends_messages(MessageCatalogue& all) {
    all.add<JxGetFriendsListMsg, JxGetFriendsListMsgAck, JxRecvFriendsListMsgAck, JxSendFriendsShipMsg,
            JxSendFriendsShipMsgAck, JxGetFriendsShipMsg, JxGetFriendsShipMsgAck, JxOneKeyFriendsShipMsg,
            JxOneKeyFriendsShipMsgAck, JxDeleteFriendFromList, JxDeleteFriendFromListAck, JxReportPlayerMsg,
            JxReportPlayerMsgAck, JxUpdateShipPointMsgAck, JxGetRecommendListMsg, JxGetRecommendListMsgAck,
            JxAddFriendsOpMsg, JxAddFriendsOpMsgAck, JxGetApplyListMsg, JxGetApplyListMsgAck, JxAgreeApplyOpMsg,
            JxAgreeApplyOpMsgAck, JxIgnoreApplyOpMsg, JxIgnoreApplyOpMsgAck, JxGetBlackListMsg, JxGetBlackListMsgAck,
            JxJoinBlackListMsg, JxJoinBlackListMsgAck, JxRemovePlayerFromListMsg, JxRemovePlayerFromListMsgAck,
            JxAddFriendsMsgPush, JxFriendsDeleteMsgPush, JxFriendsPointMsgPush, JxFriendsStateMsgPush,
            JxApplyMsgPush>();
}
