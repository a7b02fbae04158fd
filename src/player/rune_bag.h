#pragma once

#include <map>

#include "player/bag_rune.h"

/// Runes, a bag for each of the five kinds, and the slot of each kind.
class RuneBag {
public:
    std::map<int32_t, std::map<int32_t, QvBagRune>> mRunes;  // by kind, then by id
    std::map<int32_t, RuneSlot> mRuneSlot;                   // by kind

    void initRuneBag(const JexRuneInfoMsgAck& part);
    void initRuneSlot(const JexSlotGetMsgAck& slot);

    void new_rune_to_bag(const JexRuneStruct& record, int32_t kind);
    void remove_bag_rune(int32_t rune, int32_t kind);
    QvBagRune* get_bag_rune(int32_t rune, int32_t kind);
    const std::map<int32_t, QvBagRune>& get_bag_rune_list(int32_t kind) const;
    RuneSlot* get_rune_slot_item(int32_t kind);

    /// The combat power that the slots give to units of each kind.
    void update_slot_rune_power();
    void ref_slot_rune_power(RuneSlot& slot);
    double slot_rune_power(int32_t unit_kind) const;
};
