#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "tables/table.h"

/// One way to get things, and where it leads. The table has the nearest first, and last those that cost something.
struct ItemWay {
    int32_t mWayID = 0;
    std::string mWayName;
    int32_t mSystemID = 0;
    int32_t mBoxID = 0;      // the things lie in this box, which one gets there; 0: in none
    int32_t mLastStage = 0;  // the last stage that gives them; 0: there are more whenever the player comes
    std::vector<int32_t> mThings;

    static constexpr std::string_view kFile = "tables/Config_ItemWay.csv";
    int32_t key() const { return mWayID; }
    void read(const CsvRow& row);
};

/// In the order of the table; none for what isn't got in any way that could be named.
std::vector<const ItemWay*> get_item_ways(int32_t thing);
