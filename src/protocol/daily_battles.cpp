#include "protocol/daily_battles.h"

void add_daily_battles_messages(MessageCatalogue& all) {
    all.add_questions<JexGetDailyTrialMsg, JexGetDailyChallengeMsg, JexGetDragonInfoMsg>();
    all.add<JexGetDailyTrialMsgAck, JexTrialChallengeMsg, JexTrialChallengeMsgAck, JexTrialMopMsg, JexTrialMopMsgAck,
            JexGetDailyChallengeMsgAck, JexChallengeBattleMsg, JexChallengeBattleMsgAck, JexGetDragonInfoMsgAck>();
}
