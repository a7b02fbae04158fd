#include "tavern/tavern.h"

#include "app/on_message.h"
#include "base/log.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "net/line_events.h"
#include "player/hand_downs.h"
#include "protocol/hero.h"
#include "protocol/tavern.h"
#include "tables/tavern/ids.h"
#include "tavern/draw.h"
#include "tavern/exchange.h"
#include "tavern/pages/window.h"
#include "tavern/reds.h"
#include "tavern/state.h"

void add_tavern() {
    get_main_ctrl().add(SID_PUB, [](const OpenRequest& request) { createPubUI(request.system); });
    add_tavern_reds();
    on_game_world([](BaseNode& tavern) {
        on_message(tavern, [](const JexMsgPubGet& data) { pub_model().setPubData(data); });
        on_message(tavern, [](const JexMsgRecruitBack& reply) { take_draw_result(reply); });
        on_message(tavern, [](const JexMsgPubSelHeroMsgAck& reply) {
            if (reply.mRet != 0) return log_line("on_msg_426", {{"Ret", reply.mRet}});
            pub_model().setPubSelHero(reply.mPubId, reply.mHeroID);
        });
        tavern.listen(EVN_CERTAIN, show_who_came_unseen);
        hero_exchange().hear(tavern);
    });
    IS_OFFERED_FOR_ANOTHER.answer(
        [](int64_t hero) { return hero_exchange().offer() != 0 && hero_exchange().hero() == hero; });
    keep_known(JexMsgPubInit{}, {.in_hall = 0, .on_new_day = true});
}
