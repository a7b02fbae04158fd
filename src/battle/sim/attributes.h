#pragma once

#include <array>

#include "tables/attribute.h"

/// A fighter's attributes by property id. Ids that battles don't keep share one slot that stays 0.
class BattleAttributes {
public:
    double operator[](int32_t property) const { return values_[slot_of(property)]; }

    /// Whatever tables and callers say, an attribute stays a number that one can reckon with.
    void set(int32_t property, double value);
    void add(int32_t property, double value) { set(property, (*this)[property] + value); }
    void scale(int32_t property, double factor) { set(property, (*this)[property] * factor); }
    void apply(const JXAttrExe& operation, double right, double growth);

    bool immune_to(int32_t status) const;

    /// What grows with a unit's strength; all others are rates.
    static constexpr std::array<int32_t, 4> kGrowing{PROP_MaxHP, PROP_Attack, PROP_Armor, PROP_ArmorB};

private:
    static constexpr size_t kNone = 68;

    static constexpr size_t slot_of(int32_t property) {
        if (property >= PROP_MaxHP && property <= PROP_AttackSpd) return static_cast<size_t>(property - PROP_MaxHP);
        if (property >= PROP_ComDmgAdd && property <= PROP_AtkFast)
            return static_cast<size_t>(property - PROP_ComDmgAdd + 16);
        if (property >= PROP_CrrHP && property <= PROP_IsTaunted)
            return static_cast<size_t>(property - PROP_CrrHP + 42);
        return kNone;
    }
    void set_immune(int32_t status, bool on);

    std::array<double, kNone + 1> values_{};
    std::array<int32_t, 6> immunities_{};  // statuses; 0 is a free place
};
