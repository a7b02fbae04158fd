// The pop-ups of the patrol: the royal treasury, the gifts and the chances of a step.

#include "activity/events/patrol_state.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/kit/quantity_popup.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/kit/fill_list.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "tables/activity/exchange.h"
#include "tables/activity/ids.h"
#include "tables/can_afford.h"
#include "tables/special_items.h"

namespace {

int32_t stock_of(const ActCsvExItemPool& goods) {
    return std::max(goods.mExTimes - entry_or_empty(patrol_state().getActXunShiItemList(), goods.mRewardID), 0);
}

ItemCount price_of(const ActCsvExItemPool& goods) { return {goods.mCoinID, goods.mCoinNum}; }

struct TreasuryCell {
    static constexpr auto kTemplate = "item_1";
    Widget *whole, *holder;
    Label *name, *stock, *price;
    Image* coin;
    void bind(Binder& b) {
        b.self(whole)("icon", holder)("Label_name", name)("Label_num", stock)("Label_cost", price)("Image_47", coin);
    }

    void show(const ActCsvExItemPool& goods) const {
        constexpr float kSoldOutOpacity = 125.f / 255;
        const Thing thing = get_exchange_thing(goods);
        holder->remove_children();
        Cell& cell = holder->add(create_thing_cell(thing));
        cell.fit_into(holder->size());
        cell.setSwallow(true);
        name->set_text(name_of_thing(thing));
        stock->set_text("库存: " + std::to_string(stock_of(goods)));
        coin->set_picture(getItemIconByCfgID(goods.mCoinID));
        price->set_text(std::to_string(goods.mCoinNum));
        price->set_color(theme_text(can_afford(price_of(goods)) ? "number" : "bad").color);
        whole->set_cascade_opacity(true);
        whole->set_opacity(stock_of(goods) > 0 ? 1 : kSoldOutOpacity);
    }
};

struct TreasuryLayout {
    static constexpr auto kLayout = "events/ActXunShiSubUI";
    CoinCounter medals;
    Label* time;
    List* list;
    void bind(Binder& b) { b("GemInf", medals)("Label_time", time)("ListView_1", list).row<TreasuryCell>(); }
};

class ActXunShiGiftView : public BaseTip {
public:
    ActXunShiGiftView() : ui_(load<TreasuryLayout>()) {
        set_name("ActXunShiGiftView");
        ui_.medals.show(ITEM_ACTCOIN2);
        count_down_round(*ui_.time, ACT_XUNS_ID);
        listen(BAG_UPDATE, [this] { updateShopListView(); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_XUNS_ID) updateShopListView();
        });
        updateShopListView();
    }

private:
    void updateShopListView() {
        const ActCsvXunShi* patrol = get_act_xunshi_data(ACT_XUNS_ID);
        if (!patrol) return;
        const auto& pool = get_act_ex_item_pool(patrol->mPoolID);
        const auto show = [this, &pool](size_t place) {
            const TreasuryCell& cell = row_at<TreasuryCell>(*ui_.list, place);
            cell.show(*pool[place]);
            cell.whole->on_click([this, goods = pool[place]] { choose(*goods); });
        };
        fill_list(*ui_.list, pool.size(), show, 0.05, 2);
    }

    void choose(const ActCsvExItemPool& goods) {
        if (trading_.waits()) return;
        if (stock_of(goods) <= 0) return show_pop_tips("商品库存不足");
        if (!can_afford(price_of(goods))) return show_pop_tips("巡视勋章不足");
        const auto onXunShiShopBuy = [view = Weak<ActXunShiGiftView>(this), item = goods.mRewardID](int64_t times) {
            if (view) view->trading_.send(JexMsgActXunShiBuyMsg{ACT_XUNS_ID, item, static_cast<int32_t>(times)});
        };
        createExchangeItemView(
            {get_exchange_thing(goods), price_of(goods), [&goods] { return stock_of(goods); }, onXunShiShopBuy});
    }

    TreasuryLayout ui_;
    RequestButton trading_{{}};
};

struct ChanceCell {
    static constexpr auto kTemplate = "item";
    ItemNode* thing;
    Label* chance;
    void bind(Binder& b) { b("icon", thing)("Label_prob", chance); }
};

struct ChancesLayout {
    static constexpr auto kLayout = "events/ActXunShiRewardUI";
    List* list;
    Widget* empty;
    void bind(Binder& b) { b("ListView_1", list)("empty", empty).row<ChanceCell>(); }
};

class ActXunShiRewardView : public BaseTip {
public:
    ActXunShiRewardView() {
        const auto ui = load<ChancesLayout>();
        for (const ActCsvXunShiReward* row : getActXunShiRewardTbl()) {
            const ChanceCell& cell = ui.list->add_row<ChanceCell>();
            show_first_reward(*cell.thing, {{row->mCfgID, row->mCount}});
            cell.chance->set_text(format_text("%.2f%%", {row->mProb / 100.0}));
        }
        ui.empty->set_visible(ui.list->count() == 0);
    }
};

}  // namespace

void createActXunShiItemView(XS_ITEM_TYPE mode) {
    if (mode == XUN_SHI_SHOP) {
        open_one<ActXunShiGiftView>();
        return;
    }
    GiftOffer offer{ACT_XUNS_ID, "巡视礼包", "activity/xunshi/xshd_tips_banner2.png"};
    offer.add_all(cfg_xun_shi_gift());
    offer.bought = [] { return &patrol_state().getActXunShiGiftList(); };
    patrol_state().see_gifts();
    open_event_gifts(std::move(offer));
}

void createActXunShiRewardView() { open_one<ActXunShiRewardView>(); }
