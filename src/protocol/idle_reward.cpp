#include "protocol/idle_reward.h"

void add_idle_reward_messages(MessageCatalogue& all) {
    all.add<GJMsgCSGet, GJMsgSCGet, GJMsgCSPick, GJMsgSCPick, FastMsgCSUseReq, FastMsgSCUseResu, FastMsgCSReq,
            FastMsgSCResu>();
}
