#pragma once

#include <array>
#include <functional>
#include <optional>

#include "common/cells/item_cell.h"
#include "gifts/records/choices.h"

/// A pack's rewards side by side, in the template "choice_slots". A fixed one is its cell; where the player chooses,
/// a plus waits, or what he has chosen.
struct ChoiceSlots {
    struct Slot {
        Widget *whole, *chooser, *frame, *mark, *plus;
        ItemNode* cell;
        void bind(Binder& b) {
            b.self(whole)("chooser", chooser)("slot_kuang", frame)("Image_log", mark)("jia", plus)("selIcon", cell);
        }
    };
    std::array<Slot, kMostRewardGroups> slots;
    void bind(Binder& b) { b("slot_{n}", slots); }

    /// `open`: the group whose choices are unfolded.
    void show(const ChoicePack& pack, std::optional<size_t> open,
              const std::function<void(size_t group)>& touched) const;

    /// Fills a grid with a group's entries. A touch on one chooses it, shows its card above the slot, and calls back.
    void offer(Widget& grid, const ChoicePack& pack, size_t group, std::function<void()> chosen) const;
};

inline constexpr size_t kChoicesInARow = 5;
