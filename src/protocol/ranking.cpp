#include "protocol/ranking.h"

void add_ranking_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgRankDataMsg, JexMsgRankDetailDataMsg, JexMsgRankRewardDataMsg>();
    all.add<JexMsgRankDataMsgAck, JexMsgRankDetailDataMsgAck, JexMsgRankRewardDataMsgAck, JexMsgRankRewardGetMsg,
            JexMsgRankRewardGetMsgAck>();
}
