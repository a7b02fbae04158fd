#include <utility>

#include "bench.h"
#include "common/hub/red_dot.h"
#include "content.h"
#include "game.h"
#include "plain_work.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/hero/ids.h"
#include "tables/item.h"
#include "tables/load_steps.h"
#include "tables/red_dot.h"
#include "tables/unit.h"

// The rules of all features, for a player with three hundred heroes and a thousand kinds of things. Half of his heroes
// wear the first piece for each slot, the others nothing.

namespace {

constexpr int32_t kHeroes = 300, kThings = 1000;

void fill_bag(BatOBJBag& bag) {
    JxGetBagMsgAck things{.mIsEnd = 1};
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        things.mItemList.push_back({.mItemId = item.mItemID, .mComposNum = 50});
    }
    bag.loadServiceData(things);
    for (int32_t id = 1; bag.mItems.size() + bag.mEquip.size() < kThings; ++id) bag.mItems.try_emplace(id, id, id);
}

void add_heroes_to(BatOBJBag& bag) {
    std::vector<HeroEquip> worn(EP_ARTIFACT);
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        if (item.mItemEquip < EP_WEAPON || item.mItemEquip > EP_JEWELTY) continue;
        int32_t& piece = worn[static_cast<size_t>(item.mItemEquip) - 1].mCfgID;
        if (piece == 0) piece = item.mItemID;
    }
    const auto& kinds = get_unit_kind_data(OBJT_HERO);
    JexMsgHeroBagInit heroes{.mIsEnd = 1};
    for (int32_t id = 1; id <= kHeroes; ++id) {
        const JXUnitDT& unit = *kinds[static_cast<size_t>(id) % kinds.size()];
        heroes.mHeros.push_back({.mLogicId = id, .mHeroLv = 50 + id % 50, .mColor = 6, .mHeroId = unit.mUnitID});
        if (id % 2 == 0) heroes.mHeros.back().mEquip = worn;
    }
    bag.initHeroBag(heroes);
}

void meet_player() {
    static bool met = false;
    if (std::exchange(met, true)) return;
    use_game_content();
    load_all_tables();
    BatOBJBag& bag = create_battle_bag();
    bag.mStageMain = 95, bag.mCastleLv = 40;
    add_features();
    fill_bag(bag);
    add_heroes_to(bag);
    for (const int32_t system : {SID_HEROBAG, SID_ALTAR}) init_red_dots(system);
}

void ask_all_rules() {
    meet_player();
    for (const RedCsv& row : get_red_data()) update_red_dot(row.mRedId);
    for (size_t turn = 0; turn < get_red_data().size(); ++turn) update_dirty_reds();
}

void idle_for_a_minute() {
    meet_player();
    for (int frame = 0; frame < 3600; ++frame) update_dirty_reds();
}

void one_frame() { do_plain_work(1); }

const bool added[] = {
    add_figure("red dots: all rules anew / one frame", 1, ask_all_rules, one_frame),
    add_figure("red dots: an idle minute / one frame", 0.01, idle_for_a_minute, one_frame),
};

}  // namespace
