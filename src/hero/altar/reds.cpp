// The altar's dots: somebody can be promoted, or there are very many heroes whom one key decomposes.
#include "common/hub/red_rule.h"
#include "hero/altar/pages.h"
#include "player/events.h"
#include "tables/hero/ids.h"

void add_altar_reds() {
    constexpr size_t kCrowd = 50;
    const auto add = [](RedRule rule) {
        rule.built = RedBuilt::OnInit;
        rule.init_system = SID_ALTAR;
        add_red_rule(std::move(rule));
    };
    add({.id = RID_ALTAR_30303,
         .keys = [] { return altar_model().getListByTag(AConfig::HeroUp); },
         .lit = [](int64_t hero) { return altar_model().has_spare_material(hero); }});
    add({.id = RID_ALTAR_30305, .lit = [] { return altar_model().decomposed_lightly().size() > kCrowd; }});
    hold_for_reds(events().on(HERO_ALTAR_INIT, [] { init_red_dots(SID_ALTAR); }));
    refresh_reds_on(HERO_ALTAR_EVENT, {RID_ALTAR_30303, RID_ALTAR_30305});
    refresh_reds_on(HERO_DATA_EVENT, {RID_ALTAR_30303, RID_ALTAR_30305});
}
