#include "gifts/gift_rules.h"

#include <utility>

#include "base/game_text.h"
#include "base/text.h"
#include "base/times.h"
#include "common/hub/new_day.h"
#include "common/hub/server_day.h"
#include "engine/node.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/red_dot.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/plans.h"
#include "tables/module_rules.h"
#include "tables/purchase/ids.h"
#include "tables/system.h"

namespace {

constexpr int32_t RedOpenUpdateProp[] = {SID_MIN_WANG,  G_MRCZ_SYS_ID, G_LCHL_SYS_ID, G_KFKH_SYS_ID, G_JJLB_SYS_ID,
                                         G_XLMR_SYS_ID, G_MHLB_SYS_ID, G_TZLB_SYS_ID, G_MLLB_SYS_ID};

}  // namespace

bool checkGiftIsClose(int32_t system) { return get_system_cfg(system) && get_modoule_CloseSt(system); }

GiftOpening check_gift_opening(int32_t system) {
    if (!get_modoule_openSt(system)) return GiftOpening::NotYet;
    return checkGiftIsClose(system) ? GiftOpening::Over : GiftOpening::Open;
}

bool checkIsShowGift(int32_t system) { return get_modoule_ShowSt(system) && !checkGiftIsClose(system); }

int64_t server_day_start(int32_t day) { return getLastUpdateTime() + int64_t{day - get_server_day()} * 86'400; }

int64_t getGiftCloseTime(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    return row ? server_day_start(static_cast<int32_t>(to_number(row->mClosePara).value_or(0))) : 0;
}

int64_t getLastUpdateTime() { return game_day_start(get_local_time()); }

int64_t get_next_update_time() { return next_game_day(get_local_time()); }

std::string get_carnival_name() { return get_server_day() > 7 ? "每周狂欢" : get_game_text(2104, "开服狂欢"); }

int32_t gift_progress(int32_t kind) {
    return kind == GIFT_BY_LEVEL ? get_battle_bag().mPlyLvl : get_battle_bag().get_main_cur_wave();
}

void on_gift_progress(Node& window, const std::function<void()>& look_again) {
    window.listen(LEVEL_CHANGE, look_again);
    window.listen(MAIN_STATE_UPDATE, look_again);
}

void ask_for_dots_of_opened_gifts(Node& world) {
    world.listen(MAIN_STATE_UPDATE, [start_count = std::make_shared<int32_t>(-1)] {
        const int32_t now = gift_progress(GIFT_BY_STAGE), before = std::exchange(*start_count, now);
        if (before < 0) return;
        for (const int32_t system : RedOpenUpdateProp) {
            if (has_just_reached(module_opens_at(system, RULE_ID_12), before, now))
                JexSendMsgToS(JexRedDataReq{system});
        }
    });
}
