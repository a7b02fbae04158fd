#pragma once

#include <set>
#include <string>
#include <string_view>

#include "base/owner.h"

/// Marks that are lit at every login, whatever the player has, until somebody closes them.
struct QvRedMgr {
    std::set<std::string, std::less<>> mOnceRed;  // the closed ones
};

inline bool is_once_red(std::string_view key) { return !session().get<QvRedMgr>().mOnceRed.contains(key); }
inline void close_once_red(std::string_view key) { session().get<QvRedMgr>().mOnceRed.emplace(key); }
