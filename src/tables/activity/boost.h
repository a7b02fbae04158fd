#pragma once

#include <set>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// One of the boost's gifts, which are taken one after the other.
struct QvChzLiCFG {
    int32_t mGiftID = 0;
    int32_t mPayMny = 0;  // below 1: it is free
    std::string mValues, mGftNam;
    std::vector<ItemCount> mItms;
    int32_t period = 0;

    static constexpr std::string_view kFile = "tables/activity/Config_GiftGO.csv";
    int32_t key() const { return mGiftID; }
    int32_t group() const { return period; }
    void read(const CsvRow& row);
};

const QvChzLiCFG* get_cfg_zhuli(int32_t gift);
/// A period's gifts from this one on, the file's last one first.
std::vector<const QvChzLiCFG*> get_zhuli_cfg(int32_t gift, int32_t period, const std::set<int32_t>& skipped = {});
