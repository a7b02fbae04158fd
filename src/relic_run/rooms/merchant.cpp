#include "relic_run/rooms/merchant.h"

#include "app/on_message.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "relic_run/model/run.h"
#include "relic_run/rooms/room_box.h"
#include "tables/item.h"

namespace {

struct GoodsSlot {
    Widget* price_row;
    ItemNode* item;
    Image *sold, *coin;
    Label *name, *price;
    Button* buy;
    void bind(Binder& b) {
        b("icons", item)("outs", sold)("name", name)("price", price_row)("price/icon", coin)("gold", price)("buy", buy);
    }
};

struct MerchantLayout {
    static constexpr auto kLayout = "relic_run/YJiBoxShop";
    RoomBoxParts box;
    std::array<GoodsSlot, 4> slots;
    void bind(Binder& b) { box.bind(b), b("Item{n}", slots); }
};

class QvYJMsgShop : public QvYJMsgBox {
public:
    QvYJMsgShop(RunScreen& screen, RoomAt at, std::vector<QvShopGoods> goods);

private:
    void show_goods();
    void buy(const QvShopGoods& goods);
    void on_sc_msg_414(const JexMsgShopBuyOK& reply);
    void on_click_go() override;

    MerchantLayout ui_;
    std::vector<QvShopGoods> goods_;
    bool sells_;  // his room is chosen
    RequestButton buy_{{ui_.slots[0].buy, ui_.slots[1].buy, ui_.slots[2].buy, ui_.slots[3].buy}};
};

QvYJMsgShop::QvYJMsgShop(RunScreen& screen, RoomAt at, std::vector<QvShopGoods> goods)
    : QvYJMsgBox(screen, at),
      ui_(load<MerchantLayout>()),
      goods_(std::move(goods)),
      sells_(relic_run().progress().get_room_option(at) != YJI_OP_OPEN) {
    init_tips_base(ui_.box, sells_ ? go_on_text() : go_there_text());
    if (sells_) ui_.box.go->set_picture("A01Btns/button_2_2.png");
    on_message(*this, [this](const JexMsgShopBuyOK& reply) { on_sc_msg_414(reply); });
    show_goods();
}

void QvYJMsgShop::show_goods() {
    for (size_t place = 0; place < ui_.slots.size(); ++place) {
        const GoodsSlot& slot = ui_.slots[place];
        const bool known = place < goods_.size() && get_item_of(goods_[place].itemId);
        const bool sold = known && goods_[place].itemState > 0;
        slot.buy->set_visible(known && sells_ && !sold);
        slot.sold->set_visible(sells_ && sold);
        slot.price_row->set_visible(known);
        if (!known) {
            slot.item->clear();
            slot.name->set_text("LOST");
            continue;
        }
        const QvShopGoods& goods = goods_[place];
        slot.item->updateView({.mCfgID = goods.itemId, .mCount = goods.itemNum});
        slot.item->isCanClick(true);
        slot.name->set_text(slot.item->look().name);
        slot.price->set_text(get_num_show(goods.itemPrice));
        slot.coin->set_picture(getItemIconByCfgID(goods.itemCost));
        slot.buy->on_click([this, goods] { buy(goods); });
    }
}

/// Of other coins than gold and diamonds the server is the judge.
void QvYJMsgShop::buy(const QvShopGoods& goods) {
    const BatOBJBag& bag = get_battle_bag();
    if (goods.itemCost == ITM_MY_GOLD && bag.get_my_gold() < goods.itemPrice) {
        show_tips_pop(46000002, "金币不足");
    } else if (goods.itemCost == ITM_MY_GEMS && bag.get_my_gems() < goods.itemPrice) {
        show_tips_pop(46000003, "钻石不足");
    } else {
        buy_.send(JexMsgShopBuy{get_role_id(), SHOP_RELIC_RUN, goods.goodsId});
    }
}

void QvYJMsgShop::on_sc_msg_414(const JexMsgShopBuyOK& reply) {
    if (reply.mShopId != SHOP_RELIC_RUN) return;
    if (reply.mRet != 0) {
        show_tips_pop(1331, "商品购买失败(" + std::to_string(reply.mRet) + ")");
        return;
    }
    for (QvShopGoods& goods : goods_) {
        if (goods.goodsId == reply.mGoodsId) goods.itemState = 1;
    }
    show_goods();
}

void QvYJMsgShop::on_click_go() {
    if (sells_) return pass_room();
    enter_room([&screen = screen_, at = at_, goods = goods_] {
        relic_run().change_open_to_run(at);
        create_yij_delay_evn_shop(screen, at, goods);
    });
}

}  // namespace

void create_yj_evn_shop(RunScreen& screen, RoomAt at) {
    screen.set_active_field(at, RoomWait::Goods);
    RunWaitLock({.text = get_game_text(1005, "正在获取，请稍后..."), .dimmed = false});
    JexSendMsgToS(YJMsgCSShop{get_role_id(), SHOP_RELIC_RUN});
}

void create_yij_delay_evn_shop(RunScreen& screen, RoomAt at, std::vector<QvShopGoods> goods) {
    open_room_box(screen, at, make_node<QvYJMsgShop>(screen, at, std::move(goods)));
}
