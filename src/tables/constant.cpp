/*
 * Reads the constant table and answers by constant id. A row keeps its first cell as text and both
 * cells as number lists; the getters differ in which of these they return and in what they put in
 * place of a missing one.
 */
#include "tables/constant.h"

#include "base/cells.h"
#include "tables/load_table.h"

void ConstCsv::read(const CsvRow& row) {
    mConstID = row.integer("ConstID");
    mValue1 = row.text("cstValue");
    mtValueAry = split_strs_to_number(mValue1, '|');
    mtValueAry2 = split_strs_to_number(row.text("cstValue2"), '|');
    mCstValue = mtValueAry.empty() ? 0 : mtValueAry.front();
    mCstValue2 = mtValueAry2.empty() ? 0 : mtValueAry2.front();
}

const ConstCsv* get_const_of(int32_t constant) { return table_of<ConstCsv>().find(constant); }

double get_const_value(int32_t constant, double fallback) {
    const ConstCsv* row = get_const_of(constant);
    // Asks the list and not mCstValue, which is 0 for an empty cell too: a cell that holds 0 must
    // not give way to the fallback.
    return row && !row->mtValueAry.empty() ? row->mCstValue : fallback;
}

double get_const_value2(int32_t constant, double fallback) {
    const ConstCsv* row = get_const_of(constant);
    return row && !row->mtValueAry2.empty() ? row->mCstValue2 : fallback;
}

int32_t get_const_whole(int32_t constant, int32_t fallback) {
    return static_cast<int32_t>(get_const_value(constant, fallback));
}

ItemCount get_const_price(int32_t constant) {
    // Without a row this is item 0, zero times.
    return {get_const_whole(constant), static_cast<int64_t>(get_const_value2(constant))};
}

const std::vector<double>& get_const_values(int32_t constant) {
    // Static, so that the returned reference stays valid when there is no row.
    static const std::vector<double> none;
    const ConstCsv* row = get_const_of(constant);
    return row ? row->mtValueAry : none;
}

std::string get_value1_const(int32_t constant, std::string_view fallback) {
    const ConstCsv* row = get_const_of(constant);
    return row ? row->mValue1 : std::string(fallback);
}

template void load_table<ConstCsv>();
