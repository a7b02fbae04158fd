#pragma once

#include <cstdint>
#include <vector>

#include "battle/sim/fighter.h"

/// Where one can walk. The battle scene's logic map is a picture whose colours mean areas; the world reads it and fills
/// in the values here. Without a map everything is free.
class BattleGround {
public:
    static constexpr float kCell = 30;
    static constexpr int kColumns = 36, kRows = 100;

    static constexpr uint8_t kFree = 100;     // up to here one can stand,
    static constexpr uint8_t kCross = 150;    // from here only cross,
    static constexpr uint8_t kBlocked = 200;  // and from here not even that

    void clear();
    void set(int column, int row, uint8_t value);
    uint8_t value(float x, float y) const;
    bool free(float x, float y) const { return !any_ || value(x, y) < kBlocked; }

    /// Works out the ways to both castles; needed once after the last `set`.
    void find_ways(float own_castle, float foe_castle);

    /// Which way leads round what is blocked, towards a side's castle; straight on where nothing is.
    BattlePoint way(uint8_t to_side, float x, float y) const;

private:
    static size_t index(int column, int row) { return static_cast<size_t>(row * kColumns + column); }
    void find_way(std::vector<uint16_t>& distance, float castle) const;

    std::vector<uint8_t> values_;
    std::vector<uint16_t> distance_[2];  // in cells, to each side's castle
    bool any_ = false;                   // something is blocked
};
