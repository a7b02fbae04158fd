#pragma once

#include <cstdint>
#include <functional>
#include <string>

/// Whether the player has so many diamonds; a toast tells him where he hasn't.
bool has_gems_or_tell(int64_t price);

/// Asks before diamonds are spent, and shows how many he has. `spend` is called when he agrees and those suffice.
void ask_to_spend_gems(std::string question, int64_t price, std::function<void()> spend);
