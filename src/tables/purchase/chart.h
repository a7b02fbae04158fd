#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

enum ProductKind : int32_t {
    PRODUCT_PACK = 1,
    PRODUCT_DIAMONDS = 2,
    PRODUCT_MONTH_CARD = 3,
    PRODUCT_PASS = 4,
    PRODUCT_PRIVILEGE = 7,
};

/// Something that is bought with real money. Tables of gifts and events name it by its id.
struct MallCsvChart {
    int32_t mID = 0;
    int32_t mType = 0;   // a ProductKind
    int32_t mPrice = 0;  // whole yuan; 0: gift windows give it away
    std::string mName;
    std::string mMoneyType;          // a PayType; empty is 0
    std::vector<int32_t> mGiftList;  // the products of a bundle

    static constexpr std::string_view kFile = "tables/Config_Chart.csv";
    int32_t key() const { return mID; }
    void read(const CsvRow& row);
};

const MallCsvChart* get_mall_chart_data(int64_t product);
/// In whole yuan; 0 for a product that the chart doesn't have.
int32_t get_gift_price(int64_t product);
bool is_product_of_kind(int64_t product, ProductKind kind);

void load_mall_chart();
