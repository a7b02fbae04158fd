#include "relic_run/rooms/handlers.h"

#include "common/kit/toast.h"
#include "net/packet_mgr.h"
#include "relic_run/cards/prize_choice.h"
#include "relic_run/model/run.h"
#include "relic_run/rooms/merchant.h"
#include "relic_run/rooms/room_box.h"
#include "relic_run/rooms/run_boxes.h"

namespace {

int32_t event_of(RoomAt at) {
    const JYFieldCsv* field = relic_run().progress().field_at(at);
    return field ? field->mFieldEvn : 0;
}

bool is_option_run(RoomAt at) { return relic_run().progress().get_room_option(at) == YJI_OP_RUN; }

/// Healing, chests and fallen heroes: the server does it all when the room is passed.
void create_yj_evn_passing(RunScreen& screen, RoomAt at) {
    create_yj_plain_box(screen, at, [at] { relic_run().ntf_server_field_pass(at); });
}

/// Which cave it is, the server says only once the room is chosen.
void create_yj_view_cave(RunScreen& screen, RoomAt at) {
    if (is_option_run(at)) return create_yj_cave_detail(screen, at);
    create_yj_plain_box(screen, at, [at] { relic_run().change_open_to_run(at); });
}

void create_yj_view_help(RunScreen& screen, RoomAt at) {
    const auto ask_for_squad = [&screen, at] {
        screen.set_active_field(at, RoomWait::Squad);
        JexSendMsgToS(QvYJCSHelpCrd{});
    };
    if (!is_option_run(at)) {
        create_yj_plain_box(screen, at, [at, ask_for_squad] { relic_run().change_open_to_run(at), ask_for_squad(); });
    } else if (relic_run().get_all_help_crds().empty()) {
        ask_for_squad();  // the run has just come anew
    } else {
        create_yj_delay_help(screen, at);
    }
}

}  // namespace

void touch_room(RunScreen& screen, RoomAt at) {
    if (!relic_run().progress().can_enter(at)) return;
    const auto again = [&screen, at] { touch_room(screen, at); };
    if (create_yj_choice_card(screen, again)) return;
    if (event_of(at) == YIJ_EVN_BATTLE && relic_run().castle().is_castle_die()) {
        screen.set_active_field(at, RoomWait::Revive);
        return create_yj_life_back(screen, again);
    }
    apply_field_handler(screen, at);
}

void apply_field_handler(RunScreen& screen, RoomAt at) {
    switch (const int32_t event = event_of(at)) {
        case YIJ_EVN_BATTLE: return create_yj_evn_battle(screen, at);
        case YIJ_EVN_SHOP: return create_yj_evn_shop(screen, at);
        case YIJ_EVN_BLOOD:
        case YIJ_EVN_BOX:
        case YIJ_EVN_HERO: return create_yj_evn_passing(screen, at);
        case YIJ_EVN_CAVE: return create_yj_view_cave(screen, at);
        case YIJ_EVN_HELP: return create_yj_view_help(screen, at);
        default: show_tips_pop(3006, "事件处理丢失(" + std::to_string(event) + ")");
    }
}

void run_field_msg_748(RunScreen& screen, RoomAt at) {
    if (event_of(at) == YIJ_EVN_CAVE) create_yj_view_cave(screen, at);
}

void delay_run_field_handler(RunScreen& screen, RoomAt at, RoomWait wait, std::vector<QvShopGoods> goods) {
    switch (wait) {
        case RoomWait::Goods: return create_yij_delay_evn_shop(screen, at, std::move(goods));
        case RoomWait::Squad: return create_yj_delay_help(screen, at);
        case RoomWait::Revive: return create_yj_evn_battle(screen, at);
    }
}
