#pragma once

#include <optional>

#include "base/event.h"
#include "castle/runes/rune_ctrl.h"

// The pop-ups over the institute's rune page.

void open_rune_bag(int32_t kind);
void open_rune_forge(int32_t kind);
void open_rune_tips(RuneRef rune, TIPS_ST state);
/// Appraises or decomposes some of a stack. With the state of its details, from which it comes, it only decomposes.
void open_rune_options(RuneRef rune, std::optional<TIPS_ST> state = {});
void open_rune_reroll(RuneRef source);

inline constexpr EventKey<int32_t> refreshMainView{"refreshMainView"};  // bag or forge has closed, on this kind
