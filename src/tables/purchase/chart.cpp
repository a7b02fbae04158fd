#include "tables/purchase/chart.h"

#include <utility>

#include "base/cells.h"

void MallCsvChart::read(const CsvRow& row) {
    mID = row.integer("PriceId");
    mType = row.integer("type");
    mPrice = row.integer("Price");
    mName = row.text("Name");
    mMoneyType = row.text("MoneyType");
    for (const double member : split_strs_to_number(row.text("Onebuy"), ';'))
        mGiftList.push_back(static_cast<int32_t>(member));
}

const MallCsvChart* get_mall_chart_data(int64_t product) {
    return std::in_range<int32_t>(product) ? table_of<MallCsvChart>().find(static_cast<int32_t>(product)) : nullptr;
}

int32_t get_gift_price(int64_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    return row ? row->mPrice : 0;
}

bool is_product_of_kind(int64_t product, ProductKind kind) {
    const MallCsvChart* row = get_mall_chart_data(product);
    return row && row->mType == kind;
}

void load_mall_chart() { table_of<MallCsvChart>().load(); }
