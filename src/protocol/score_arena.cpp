#include "protocol/score_arena.h"

#include "base/sums.h"

int32_t ScoreSide::mDelScore() const {
    int32_t sum = 0;
    for (const HeroPoint& hero : heros) sum = add_up_to_limit(sum, hero.mPoint);
    return sum;
}

void add_score_arena_messages(MessageCatalogue& all) {
    all.add_questions<JxMsgSCPVPReq, JxMsgSCARecordReq, JxMsgSCBriefReq>();
    all.add<JxMsgSCPVPRst, JxMsgSCMacthReq, JxMsgSCMacthRst, JxMsgSCARecordRst, JxMsgSCAwardGotReq, JxMsgSCAwardGotRst,
            JxMsgSCBriefRst, JxMsgScoreOver, JxMacthScoreSendReq, JxMacthScoreSendRst>();
}
