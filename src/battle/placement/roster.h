#pragma once

#include <optional>
#include <vector>

#include "battle/placement/placement.h"

/// Whom the player may place: the store's units, or those that the caller hands out.
class PlacementRoster {
public:
    /// `host` says who the caller is now; none where it has no say, or has gone.
    PlacementRoster(const QvBatArg& battle, std::function<PlacementHost*()> host);

    const QvBatArg& battle() const { return battle_; }
    bool is_unit_active(int32_t kind) const;  // the player has come far enough for this kind
    std::vector<const QvBagHERO*> get_editor_units(int32_t kind) const;
    const QvBagHERO* find_unit(int64_t unit) const;
    const QvBagHERO* get_my_bag_hero(int64_t unit) const;  // the same, but none for one that has fallen
    std::optional<double> get_per_hp(int64_t unit) const;
    void end_lending() { lent_.end(); }  // until then the caller's units may stand in formations

private:
    const QvBatArg& battle_;
    std::function<PlacementHost*()> host_;
    int32_t mActiveKND;  // OBJT_* as bits
    Subscription lent_;
};
