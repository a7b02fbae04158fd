#include "bench.h"
#include "common/cells/hero_grid.h"
#include "content.h"
#include "engine/node_tree.h"
#include "hero/collection/hero_tab.h"
#include "player/change_bag.h"
#include "tables/load_steps.h"
#include "tables/unit.h"

namespace {

using Heroes = ById<int64_t, QvBagHERO>;

/// The store holds these heroes for as long as this lives.
class LentHeroes {
public:
    explicit LentHeroes(Heroes& heroes) : heroes_(heroes) { std::swap(change_battle_bag().mHeros, heroes_); }
    ~LentHeroes() { std::swap(change_battle_bag().mHeros, heroes_); }

private:
    Heroes& heroes_;
};

Heroes make_heroes(int32_t count) {
    static const bool loaded = (use_game_content(), load_all_tables(), true);
    if (loaded && !find_battle_bag()) create_battle_bag();
    const auto& kinds = get_unit_kind_data(OBJT_HERO);
    Heroes heroes;
    for (int32_t id = 1; id <= count; ++id) {
        QvBagHERO hero(id, kinds[static_cast<size_t>(id) % kinds.size()]->mUnitID);
        hero.mHeroLv = hero.mHeroUseLv = 1 + id * 7 % 100, hero.mColor = 5 + id % 5;
        heroes.add(id, std::move(hero));
    }
    return heroes;
}

template <int32_t count>
void open_tab_with() {
    static Heroes heroes = make_heroes(count);
    const LentHeroes lent(heroes);
    static const Owned<TabScene> keeps_the_pictures = create_main_advace();
    create_main_advace().reset();
    NodeTree::end_frame();
}

int cards_redrawn_for_a_level() {
    Heroes heroes = make_heroes(300);
    const LentHeroes lent(heroes);
    NodeTree tree;
    TabScene& tab = tree.root().add(create_main_advace());
    const HeroGrid& grid = *getWidgetByName<HeroGrid>(&tab, "heroes");
    const int64_t hero = grid.seen().front(), before = grid.cells_filled();
    ++change_battle_bag().get_bag_hero(hero)->mHeroUseLv;
    events().raise(HERO_DATA_EVENT);
    events().raise(HERO_ATTR_EVENT, {.mLogicId = hero});
    return static_cast<int>(grid.cells_filled() - before);
}

const bool hero_figures[] = {
    add_figure("opening the tab with 300 heroes / with 20", 2, open_tab_with<300>, open_tab_with<20>),
    add_count("hero cards redrawn for a level gained", 1, cards_redrawn_for_a_level),
};

}  // namespace
