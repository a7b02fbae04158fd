#include "common/hub/red_rule.h"
#include "instances/land_model.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/instances/daily.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"
#include "tables/module_rules.h"

namespace {

RedKeys all_towers() { return {std::begin(kTowers), std::end(kTowers)}; }

bool tower_is_locked(int64_t tower) {
    const bool early = get_battle_bag().get_main_cur_wave() < get_const_value(SKY_ALL_OPEN);
    return (tower != ENDLESS && early) || !get_modoule_openSt(static_cast<int32_t>(tower));
}

}  // namespace

void add_instance_reds() {
    add_red_rule({.id = RID_TKZC_404001, .keys = all_towers, .locked = tower_is_locked});
    add_red_rule({.id = RID_TKZC_404002,
                  .keys = [] { return RedKeys{ENDLESS}; },
                  .lit = [] { return land_model().getSkyEverySt(ENDLESS); },
                  .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_TKZC_404003,
                  .keys = all_towers,
                  .lit = [](int64_t tower) { return land_model().getSkyRewardSt(static_cast<int32_t>(tower)); },
                  .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_MRSL_401001,
                  .keys = [] { return RedKeys(std::begin(kTrials), std::end(kTrials)); },
                  .lit = [](int64_t trial) { return land_model().getCanFreeTest(static_cast<int32_t>(trial)); },
                  .built = RedBuilt::OnRefresh});
}
