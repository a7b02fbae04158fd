#include "hall/heroes.h"

#include <algorithm>

#include "common/cells/hero_cell.h"
#include "engine/label.h"
#include "engine/list.h"
#include "player/battle_bag.h"
#include "player/events.h"

namespace {

constexpr Size kSlot{178, 222};

struct HeroesLayout {
    static constexpr auto kLayout = "hall/heroes";
    List* list;
    Label* count;
    Node* empty;
    void bind(Binder& b) { b("list", list)("count", count)("empty", empty); }
};

}  // namespace

HeroOverview::HeroOverview() {
    const auto ui = load<HeroesLayout>();
    list_ = ui.list;
    count_ = ui.count;
    empty_ = ui.empty;
    list_->set_columns(static_cast<int>(list_->size().w / kSlot.w));
    for (const auto* change : {&HERO_NUM_UPDATE, &HERO_DATA_EVENT, &HERO_ALTAR_INIT}) {
        listen(*change, [this] {
            stale_ = true;
            if (visible()) refresh();
        });
    }
}

void HeroOverview::set_visible(bool show) {
    TabScene::set_visible(show);
    if (show) refresh();
}

void HeroOverview::refresh_data() {
    stale_ = true;
    refresh();
}

void HeroOverview::refresh() {
    if (!std::exchange(stale_, false)) return;
    std::vector<QvBagHERO*> heroes = get_battle_bag().get_units_by_kind(OBJT_HERO);
    std::ranges::sort(heroes, [](const QvBagHERO* a, const QvBagHERO* b) { return comp_unit_all(*a, *b); });
    count_->set_text(std::to_string(heroes.size()) + "/" + std::to_string(get_battle_bag().mHBagULimit));
    empty_->set_visible(heroes.empty());
    list_->clear();
    for (const QvBagHERO* hero : heroes) {
        auto cell = create_empty_node_hero(true);
        cell->UpdateByBagHero(*hero);
        cell->addLabelTip();
        cell->fit_into(kSlot);
        list_->push(std::move(cell));
    }
}
