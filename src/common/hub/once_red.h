#pragma once

#include <set>
#include <string>
#include <string_view>

#include "base/owner.h"
#include "common/hub/red_rule.h"

/// Marks that are lit at every login, whatever the player has, until he has seen their page. Their key is a word, or
/// the id of the red dot whose rule asks them.
struct QvRedMgr {
    std::set<std::string, std::less<>> mOnceRed;  // the closed ones
    std::set<int32_t> closed_dots;
};

inline bool is_once_red(std::string_view key) { return !session().get<QvRedMgr>().mOnceRed.contains(key); }
inline void close_once_red(std::string_view key) { session().get<QvRedMgr>().mOnceRed.emplace(key); }

inline bool is_once_red(int32_t red) { return !session().get<QvRedMgr>().closed_dots.contains(red); }
inline void close_once_red(int32_t red) {
    if (session().get<QvRedMgr>().closed_dots.insert(red).second) add_dirty_red(red);
}
