#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct QvBagHERO;

/// What the next awakening of a hero brings and takes, and the button that does it.
void create_juex_view(int64_t hero);
/// What the last one has brought.
void show_hero_wake_tip(const QvBagHERO& hero);

/// The copies that it may use up: first those who are free, and of these the one who is missed least; last those who
/// fight in a team. It takes the first, and asks before it takes one who has a duty.
struct WakeCopies {
    std::vector<int64_t> usable;
    int64_t locked = 0;  // one that its lock keeps safe; 0: none
    bool only_locked() const { return usable.empty() && locked != 0; }
};
WakeCopies copies_to_awaken(const QvBagHERO& hero);
/// What is wrong with the hero himself, in words for the player; "" where nothing is.
std::string why_no_awakening(const QvBagHERO* hero);
