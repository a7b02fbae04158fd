#pragma once

#include <optional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/temple.h"

struct TempleCsvShrine;

/// The shared crystal: whoever stands in one of its slots fights at the temple's level. Screens name a slot by its
/// position, and ask again after every change.
class CrystalSlots {
public:
    struct Slot {
        int32_t mPos = 0;
        CellState mState = CELL_OPEN;
        int64_t mHeroID = 0;
        int64_t free_at = 0;  // by `get_local_time`; 0: it doesn't cool
    };
    enum SortType { RACE = 1, QUALITY = 2 };

    const std::optional<TempleLevel>& level() const { return level_; }  // none until the server has told
    bool is_broken_through() const { return level_ && level_->mCanUpSpirit > 0; }
    const std::vector<Slot>& slots() const { return unLockData; }  // the unlocked ones, as they are shown
    const Slot* find(int32_t position) const;
    int32_t maxSlot() const;
    /// The row of the price list for the next slot; those that the breakthrough brought cost nothing.
    int32_t next_slot_number() const;
    const TempleCsvShrine* next_slot_price() const;  // none when all are unlocked

    SortType sort_type() const;
    void choose_sort(SortType type);

    /// A cooldown is about to be bought off: it stops at once, and goes on should the server refuse.
    void end_cooldown(int32_t position);
    /// Tells the server of each cooldown that has run out, once.
    void refresh_due_slots();

    void take(const JexGetHeroTempleMsgAck& part);
    void take(const JexHeroInfoChangeAck& change);
    void take(const JexOpHeroMsgAck& reply);
    void forget_parts() { parts_.clear(); }

private:
    void take_cell(const CellStruct& cell, bool in_front);
    void sort();

    std::optional<TempleLevel> level_;
    std::vector<Slot> unLockData, parts_;
    std::optional<Slot> bought_off_;
};
inline CrystalSlots& crystal_slots() { return session().get<CrystalSlots>(); }

/// With the reason for a change; none for a whole new list, and for what the player did to it here.
inline constexpr EventKey<std::optional<E_HT_TYPE>> CRYSTAL_UPDATE{"CrystalUpdate"};

/// The heroes who are neither priests nor in a slot, the best first.
std::vector<int64_t> crystal_candidates();
