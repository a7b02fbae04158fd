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
    /// Those that every fighter asks for in every step come first: side by side they cost less.
    static constexpr std::array<int32_t, 11> kBusy{PROP_MoveSpeed, PROP_AttackSpd, PROP_AtkFast,   PROP_CanMove,
                                                   PROP_CanAttack, PROP_CanSkill,  PROP_IsFear,    PROP_IsCharmed,
                                                   PROP_IsDefect,  PROP_IsVisible, PROP_IsTaunted};
    static constexpr std::array<std::pair<int32_t, int32_t>, 3> kKept{
        {{PROP_MaxHP, PROP_AttackSpd}, {PROP_ComDmgAdd, PROP_AtkFast}, {PROP_CrrHP, PROP_IsTaunted}}};
    static constexpr size_t kNone = 68;

    static constexpr auto kSlots = [] {
        std::array<uint8_t, PROP_IsTaunted + 1> slots{};
        slots.fill(kNone);
        uint8_t next = 0;
        for (const int32_t property : kBusy) slots[static_cast<size_t>(property)] = next++;
        for (const auto& [first, last] : kKept) {
            for (int32_t property = first; property <= last; ++property) {
                uint8_t& slot = slots[static_cast<size_t>(property)];
                if (slot == kNone) slot = next++;
            }
        }
        return slots;
    }();

    static constexpr size_t slot_of(int32_t property) {
        return property >= 0 && property < std::ssize(kSlots) ? kSlots[static_cast<size_t>(property)] : kNone;
    }
    void set_immune(int32_t status, bool on);

    std::array<double, kNone + 1> values_{};
    std::array<int32_t, 6> immunities_{};  // statuses; 0 is a free place
};
