#include "battle/course/battles.h"

#include "battle/course/result.h"
#include "common/hub/game_world.h"
#include "common/popups/in_turn.h"
#include "net/message_node.h"
#include "player/hand_downs.h"

void add_battle_course() {
    SHOW_BATTLE_PRIZE.answer(show_qvbat_prize_items);
    AFTER_BATTLE_RESULT.answer(call_after_result);
    RESULT_IS_READ.answer(is_battle_result_open);
    hear_in_world([](QvMsgNode& world) { world.on([](const BatMsgSCOver& reply) { recv_sc_msg_3004(reply); }); });
}
