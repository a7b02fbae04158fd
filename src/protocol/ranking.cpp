#include "protocol/ranking.h"

void add_ranking_messages(MessageCatalogue& all) {
    all.add<JexMsgRankDataMsg, JexMsgRankDataMsgAck, JexMsgRankDetailDataMsg, JexMsgRankDetailDataMsgAck,
            JexMsgRankRewardDataMsg, JexMsgRankRewardDataMsgAck, JexMsgRankRewardGetMsg, JexMsgRankRewardGetMsgAck>();
}
