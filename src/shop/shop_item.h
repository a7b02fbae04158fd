#pragma once

#include "engine/layout.h"
#include "protocol/shop.h"

class Image;
class ItemNode;
class Label;

/// One thing on a shop's shelf, with its price. A touch opens its card, where it is bought.
struct ShopItem {
    static constexpr auto kTemplate = "item";
    void bind(Binder& b);
    void updateView(const QvShopGoods& goods, ShopId shop);

private:
    void show_price(const QvShopGoods& goods) const;

    Widget *whole_, *cost_, *free_, *discount_, *sold_;
    ItemNode* cell_;
    Image* coin_;
    Label *name_, *price_, *tenths_;
};
