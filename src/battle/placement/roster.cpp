#include "battle/placement/roster.h"

#include "player/battle_bag.h"
#include "player/lent_units.h"
#include "tables/castle/ids.h"
#include "tables/module_rules.h"
#include "tables/unit.h"

namespace {

int32_t init_active_unit_model() {
    const auto shown = [](int32_t system, int32_t tab) {
        return std::ranges::count(get_module_sub_show(system), tab) > 0;
    };
    return OBJT_HERO | (shown(SID_TRAIN, TTAG_LEAD) ? OBJT_LEAD : 0) | (shown(SID_TRAIN, TTAG_ARMY) ? OBJT_YJUN : 0) |
           (shown(SID_BUILD, BTAG_BUILD) ? OBJT_BUILD : 0);
}

}  // namespace

PlacementRoster::PlacementRoster(const QvBatArg& battle, std::function<PlacementHost*()> host)
    : battle_(battle),
      host_(std::move(host)),
      mActiveKND(init_active_unit_model()),
      lent_(lend_units([this](int64_t unit) { return get_my_bag_hero(unit) != nullptr; })) {}

bool PlacementRoster::is_unit_active(int32_t kind) const { return (mActiveKND & kind) == kind; }

std::vector<const QvBagHERO*> PlacementRoster::get_editor_units(int32_t kind) const {
    PlacementHost* host = host_();
    const auto handed = host ? host->on_pvp_editor_units(kind) : std::nullopt;
    return handed ? *handed : get_battle_bag().get_units_by_kind(kind);
}

const QvBagHERO* PlacementRoster::find_unit(int64_t unit) const {
    PlacementHost* host = host_();
    const QvBagHERO* handed = host ? host->on_pvp_get_unit(unit) : nullptr;
    return handed ? handed : get_battle_bag().get_bag_hero(unit);
}

const QvBagHERO* PlacementRoster::get_my_bag_hero(int64_t unit) const {
    return get_per_hp(unit).value_or(1) > 0 ? find_unit(unit) : nullptr;
}

std::optional<double> PlacementRoster::get_per_hp(int64_t unit) const {
    PlacementHost* host = host_();
    return host ? host->get_per_hp(unit) : std::nullopt;
}
