#include "protocol/daily_battles.h"

void add_daily_battles_messages(MessageCatalogue& all) {
    all.add<JexGetDailyTrialMsg, JexGetDailyTrialMsgAck, JexTrialChallengeMsg, JexTrialChallengeMsgAck, JexTrialMopMsg,
            JexTrialMopMsgAck, JexGetDailyChallengeMsg, JexGetDailyChallengeMsgAck, JexChallengeBattleMsg,
            JexChallengeBattleMsgAck, JexGetDragonInfoMsg, JexGetDragonInfoMsgAck>();
}
