#pragma once

#include <cstdint>
#include <optional>

#include "tables/tower_defence/units.h"

// The rules of a tower-defence battle that need no nodes: gold and lives, waiting, and what a finger means.

/// What the player has during one try at a level.
class TdPurse {
public:
    TdPurse(int32_t gold = 0, int32_t lives = 0) : mTdGold(gold), mTdLife(lives) {}

    int32_t get_td_gold() const { return mTdGold; }
    int32_t get_td_life() const { return mTdLife; }
    bool is_gold_enough(int32_t price) const { return mTdGold >= price; }

    // Each says whether it counted.
    bool add_td_gold(int32_t gold);
    bool reduce_td_gold(int32_t price);
    bool reduce_td_life(int32_t lives);

private:
    int32_t mTdGold, mTdLife;
};

/// The time until a fallen leader is back.
class TdRevival {
public:
    explicit TdRevival(double seconds = 0) : mMaxLd(seconds) {}

    void begin() { mLifeLd = mMaxLd; }
    bool runs() const { return mLifeLd.has_value(); }
    bool pass(double dt);  // true at the moment when he returns
    float percent_left() const;

private:
    double mMaxLd;
    std::optional<double> mLifeLd;
};

/// A skill that the player drags onto the map. Each use makes the next one stronger.
struct TdSkill {
    int32_t mUnit = 0;  // who is put there
    double mMaxCD = 0, mCurTM = 0;
    bool mbArch = false;
    int32_t mCall = 0;  // the army that comes in its place
    TdConst growth;     // by how much, and up to where
    double bonus = 0;

    bool is_ready() const { return mCurTM >= mMaxCD; }
    float percent() const { return is_ready() ? 100 : static_cast<float>(100 * mCurTM / mMaxCD); }
    /// Takes the charge, and gives the factor of this use.
    double use(double base);
};
TdSkill td_arrow_skill();
TdSkill td_army_call(int32_t army);

// What the ground allows
inline constexpr int32_t LCK_FREE = 100;  // up to here one can stand,
inline constexpr int32_t LCK_VAL2 = 150;  // from here only cross,
inline constexpr int32_t LCK_VAL1 = 200;  // from here not even that

enum TdTouchMode : int32_t { TD_TCH_NONE = 0, TD_TCH_MOVE = 1, TD_TCH_MEET = 2, TD_TCH_SKIL = 3 };

struct TdTouch {
    TdTouchMode mTchOpt = TD_TCH_NONE;
    int32_t mSelIdC = 0;  // 1: the leader was touched, 2: he waits for a place to go to
    bool moved = false;
    bool down = false;  // a finger is on the map
};

enum class TdMark { none, cross, gather, click };

/// What follows when a finger leaves the map.
struct TdRelease {
    enum Deed { nothing, stop_leader, set_gather, move_leader, let_leader_go };
    bool ends_mode = false;
    TdMark mark = TdMark::none;
    Deed deed = nothing;
    bool operator==(const TdRelease&) const = default;
};
/// `in_gather`: the place lies in the area of the barracks that waits for its gathering point.
TdRelease judge_td_release(const TdTouch& touch, int32_t ground, bool in_gather);
