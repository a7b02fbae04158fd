#pragma once

#include <map>
#include <optional>

#include "player/bag_rune.h"

/// Runes, a bag for each of the five kinds, and the slot of each kind.
class RuneBag {
public:
    std::map<int32_t, std::map<int32_t, QvBagRune>> mRunes;  // by kind, then by id
    std::map<int32_t, RuneSlot> mRuneSlot;                   // by kind

    void initRuneBag(const JexRuneInfoMsgAck& part);
    void initRuneSlot(const JexSlotGetMsgAck& slot);

    void new_rune_to_bag(const JexRuneStruct& record, int32_t kind);
    /// Takes so many off a stack, and says whether it is used up; none where there is no such stack.
    std::optional<bool> take_runes(int32_t rune, int32_t kind, int32_t count);
    /// Changes a slot in place; false where the player doesn't have it yet.
    template <class Change>
    bool change_rune_slot(int32_t kind, Change change) {
        const auto slot = mRuneSlot.find(kind);
        if (slot == mRuneSlot.end()) return false;
        change(slot->second);
        powers_.reset();
        return true;
    }

    const QvBagRune* get_bag_rune(int32_t rune, int32_t kind) const;
    const std::map<int32_t, QvBagRune>& get_bag_rune_list(int32_t kind) const;
    const RuneSlot* get_rune_slot_item(int32_t kind) const;
    double slot_rune_power(int32_t unit_kind) const;  // what all slots together give to each unit of a kind

private:
    using Powers = std::map<int32_t, double>;  // by kind of unit
    const Powers& powers() const;

    mutable std::optional<Powers> powers_;  // none since a rune or a slot has changed
};
