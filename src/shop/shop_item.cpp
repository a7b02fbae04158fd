#include "shop/shop_item.h"

#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/cells/item_look.h"
#include "common/kit/names.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "shop/shop_model.h"
#include "tables/item.h"

void ShopItem::bind(Binder& b) {
    b.self(whole_)("goods", cell_)("txt_name", name_)("Image_11", sold_)("tag_zk", discount_)("zkTxt", tenths_);
    b("Image_30", cost_)("icon_cost", coin_)("txt_cost", price_)("Image_free", free_);
}

void ShopItem::updateView(const QvShopGoods& goods, ShopId shop) {
    ItemDT thing{goods.itemId, goods.itemNum};
    const std::optional<ItemLook> item = get_item_look(thing);
    if (item && item->kind == POL_DMDS) thing.mKind = POL_DMDS, thing.mGrade = 1, thing.mDmDLv = 1;
    const bool sold = goods.itemState == 1, on_sale = item && !sold;
    cell_->updateView(thing, TFRAG_NUM_TXT);
    cell_->showNodeState(sold ? NS_SOLD : NS_NORMAL);
    cell_->showMengBan(false);
    cell_->left_bottom_lock(0.6f);  // both are grey: on top of the thing it hides what was sold
    if (sold) {
        cell_->setGray();
    } else {
        cell_->setNormal();
    }
    name_->set_text(item ? item->name : "");
    sold_->set_visible(item && sold);
    cost_->set_visible(on_sale);
    discount_->set_visible(on_sale && goods.itemFlag >= 1 && goods.itemFlag <= 9);
    tenths_->set_text(std::to_string(goods.itemFlag));
    show_price(goods);

    whole_->on_click([=] {
        if (on_sale) shop_model().open_card(thing, goods, shop);
    });
}

void ShopItem::show_price(const QvShopGoods& goods) const {
    const bool enough = get_battle_bag().get_my_unique_item(goods.itemCost) >= goods.itemPrice;
    coin_->set_picture(getItemIconByCfgID(goods.itemCost));
    price_->set_text(get_num_show_by_type(goods.itemPrice, NUM_SHOW_TYPE5));
    price_->set_color(enough ? theme_color("white") : theme_text("bad").color);
    price_->set_visible(goods.itemPrice > 0);
    free_->set_visible(goods.itemPrice <= 0);
}
