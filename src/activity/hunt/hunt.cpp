#include "activity/hunt/state.h"
#include "activity/hunt/windows.h"
#include "activity/kit/news.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/points.h"
#include "common/hub/red_rule.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/treasure_hunt.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"

namespace {

bool getTreasureActRedState() {
    const ActCsvTreasure* row = TreasureHunt::row();
    return row && is_in_its_time(ACT_YJXB_ID) && get_battle_bag().get_my_unique_item(row->mKeyID) > 0;
}

bool free_box_waits() {
    const auto& layer = treasure_hunt().getTreasureActData();
    const ActCsvTreasureGift* box = get_free_treasure_box();
    return layer && box && is_in_its_time(ACT_YJTH_ID) && entry_or_empty(layer->giftList, box->mGiftID) == 0;
}

std::vector<ItemDT> keys_in_chest(const PointCsv& chest) {
    const ActCsvTreasure* row = TreasureHunt::row();
    if (!row || !is_in_its_time(ACT_YJXB_ID) || !row->mKeyNum.contains(chest.mRewardID)) return {};
    return {{.mCfgID = row->mKeyID, .mCount = row->mKeyNum.at(chest.mRewardID)}};
}

}  // namespace

void add_treasure_hunt() {
    get_main_ctrl().add(ACT_YJXB_ID, [](const OpenRequest&) { createTreasureView(); });
    get_main_ctrl().add(ACT_YJTH_ID, [](const OpenRequest&) { createTreasureTHView(); });
    set_act_time(ACT_YJTH_ID, [] { return getActTime(ACT_YJXB_ID); });
    event_items()[ACT_YJXB_ID] = keys_in_chest;
    on_game_world([](BaseNode& world) { treasure_hunt().hear(world); });
    keep_known(JexMsgTreasureDataMsg{ACT_YJXB_ID}, with_activities(0.3));
    add_red_rule({.id = RID_ACT_602310, .lit = free_box_waits, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_ACT_602320, .lit = getTreasureActRedState, .built = RedBuilt::OnRefresh});
    refresh_reds_on(ACT_COIN_UPDATE, {RID_ACT_602320});
    refresh_reds_on(EVN_EVENT_TIMES, {RID_ACT_602310, RID_ACT_602320});
}
