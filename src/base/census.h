#pragma once

#include <atomic>

/// Counts the objects of a kind that are in memory, so that a test can tell what piles up while the game is played.
/// An object takes part by having one of these as a member.
template <class Kind>
class Census {
public:
    Census() { count_.fetch_add(1, std::memory_order_relaxed); }
    Census(const Census&) : Census() {}
    Census& operator=(const Census&) = default;
    ~Census() { count_.fetch_sub(1, std::memory_order_relaxed); }

    static int count() { return count_; }

private:
    static inline std::atomic<int> count_ = 0;
};
