#pragma once

#include <cstdint>

#include "base/event.h"

class QvMsgNode;

// What the server's answers have done to the runes. Each comes with the kind of rune, which is also its slot.

struct RuneStackChange {
    int32_t mType = 0, dbid = 0;
    bool clear = false;  // the stack is gone
};
inline constexpr EventKey<int32_t> updateRuneBag{"updateRuneBag"};
inline constexpr EventKey<RuneStackChange> updateRuneItem{"updateRuneItem"};
inline constexpr EventKey<int32_t> updateSlotData{"updateSlotData"};  // another rune sits in the slot

void hear_rune_messages(QvMsgNode& world);
