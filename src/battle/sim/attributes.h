#pragma once

#include <array>

#include "tables/attribute.h"

/// A fighter's attributes by property id. Ids that battles don't keep share one slot that nobody reads.
class BattleAttributes {
public:
    static constexpr int kCount = 69;

    static constexpr size_t slot_of(int32_t property) {
        if (property >= PROP_MaxHP && property <= PROP_AttackSpd) return static_cast<size_t>(property - PROP_MaxHP);
        if (property >= PROP_ComDmgAdd && property <= PROP_AtkFast)
            return static_cast<size_t>(property - PROP_ComDmgAdd + 16);
        if (property >= PROP_CrrHP && property <= PROP_IsTaunted)
            return static_cast<size_t>(property - PROP_CrrHP + 42);
        return kCount - 1;
    }
    static constexpr bool keeps(int32_t property) { return slot_of(property) != kCount - 1; }

    double& operator[](int32_t property) { return values_[slot_of(property)]; }
    double operator[](int32_t property) const { return values_[slot_of(property)]; }

private:
    std::array<double, kCount> values_{};
};
