// The altar's plan for a great many heroes, and a bag that is very full. Both lend the store their things for as long
// as they are measured.

#include "app/root_node.h"
#include "bag/screens.h"
#include "bench.h"
#include "content.h"
#include "engine/node_tree.h"
#include "hero/altar/model.h"
#include "plain_work.h"
#include "player/change_bag.h"
#include "tables/item.h"
#include "tables/load_steps.h"
#include "tables/unit.h"

namespace {

BatOBJBag& store() {
    static const bool loaded = (use_game_content(), load_all_tables(), true);
    static_cast<void>(loaded);
    return find_battle_bag() ? change_battle_bag() : create_battle_bag();
}

ById<int64_t, QvBagHERO> low_heroes(int64_t count) {
    const auto& kinds = get_unit_kind_data(OBJT_HERO);
    ById<int64_t, QvBagHERO> heroes;
    for (int64_t id = 1; id <= count; ++id) {
        QvBagHERO hero(id, kinds[static_cast<size_t>(id) % kinds.size()]->mUnitID);
        hero.mColor = id % 3 == 0 ? HGID_3 : HGID_2;
        heroes.add(id, std::move(hero));
    }
    return heroes;
}

/// As after a push: the lists are made anew too.
void plan_for_300() {
    BatOBJBag& bag = store();
    static auto heroes = low_heroes(300);
    std::swap(bag.mHeros, heroes);
    const AltarModel model;
    keep(model.getBatchHeroUpData(HGID_2).size() + model.getBatchHeroUpData(HGID_3).size());
    std::swap(bag.mHeros, heroes);
}

std::map<int32_t, QvBagITEM> stacks(size_t count) {
    std::map<int32_t, QvBagITEM> items;
    for (const JXItemCsv& row : table_of<JXItemCsv>().rows()) {
        if (items.size() < count && row.mItemPos != 0)
            items.try_emplace(row.mItemID, row.mItemID, row.mItemID).first->second.mCount = 7;
    }
    return items;
}

template <size_t count>
void open_bag_of() {
    BatOBJBag& bag = store();
    static auto items = stacks(count);
    std::swap(bag.mItems, items);
    NodeTree tree;
    tree.root().add(make_node<DORoruSCN>(Size{1080, 1920}));
    createBagView(TNORMAL_BAG);
    tree.root().remove_children();
    NodeTree::end_frame();
    std::swap(bag.mItems, items);
}

const bool plan_is_fast =
    add_figure("altar: a one-key plan over 300 heroes / one frame", 0.1, plan_for_300, [] { do_plain_work(1); });
const bool bag_opens_fast = add_figure("bag: opening 1,000 things / 20", 2, open_bag_of<1000>, open_bag_of<20>);

}  // namespace
