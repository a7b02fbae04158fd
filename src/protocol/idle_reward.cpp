#include "protocol/idle_reward.h"

void add_idle_reward_messages(MessageCatalogue& all) {
    all.add_questions<FastMsgCSReq, GJMsgCSGet>();
    all.add<GJMsgSCGet, GJMsgCSPick, GJMsgSCPick, FastMsgCSUseReq, FastMsgSCUseResu, FastMsgSCResu>();
}
