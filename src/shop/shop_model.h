#pragma once

#include <map>
#include <vector>

#include "base/owner.h"
#include "protocol/shop.h"

class QvMsgNode;

/// What the currency shops have on their shelves.
struct ShopModel {
    struct Shop {
        std::vector<QvShopGoods> goods;  // by their number
        int32_t renewed = 0;             // how often by the player himself
    };
    std::map<int32_t, Shop> shops;  // by ShopId; those whose list has come
};
inline ShopModel& shop_model() { return session().get<ShopModel>(); }

void hear_shops(QvMsgNode& world);
