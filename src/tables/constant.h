#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

enum ConstantKind : int32_t { CKIND_BAT = 1, CKIND_SHOP = 2 };

/// One of the game's tunable numbers: a price, a limit, a time, a coefficient.
struct ConstCsv {
    int32_t mConstID = 0;
    std::string mValue1;                          // as it stands, for what its feature takes apart itself
    std::vector<double> mtValueAry, mtValueAry2;  // the numbers of both cells; what is none is left out
    double mCstValue = 0, mCstValue2 = 0;         // their first ones

    static constexpr std::string_view kFile = "tables/Config_Const.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mConstID; }
    void read(const CsvRow& row);
};

const ConstCsv* get_const_of(int32_t constant);

/// The first number of a constant's first or second cell; the default stands for a missing row and an empty cell.
double get_const_value(int32_t constant, double fallback = 0);
double get_const_value2(int32_t constant, double fallback = 0);
/// The first number, where it is a whole one: an item, a level, a count.
int32_t get_const_whole(int32_t constant, int32_t fallback = 0);
/// An item, and how many of it.
ItemCount get_const_price(int32_t constant);
const std::vector<double>& get_const_values(int32_t constant);
/// The default stands for a missing row only: an empty cell is an empty text.
std::string get_value1_const(int32_t constant, std::string_view fallback = {});
