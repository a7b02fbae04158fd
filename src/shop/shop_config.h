#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "protocol/shop.h"

/// One tab of the shop window. The window knows it by its page tag, the server by its shop id.
struct ShopInfo {
    int32_t page;  // a PTAG_…
    ShopId shop;
    int32_t system;
    int32_t name_text;
    const char* default_name;
    std::vector<int32_t> coins;  // the items whose counts it shows
    int32_t bgStyle;             // 1 to 4: its room and its keeper

    std::string name() const;
    std::string backdrop() const;
    int32_t keeper() const;  // a look
};

std::span<const ShopInfo> ShopInfos();
/// None for a page tag that no shop has.
const ShopInfo* get_shop_info(int32_t page);
