// A market: the player picks so many of each of its goods, and exchanges all at once.

#include <algorithm>
#include <map>

#include "base/format.h"
#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/territory_site.h"
#include "tables/territory/offers.h"
#include "territory/site_popup.h"
#include "territory/windows.h"

namespace {

struct MarketStall {
    static constexpr auto kTemplate = "Panel_goods";
    ItemNode *goods, *cost;
    Label *name, *count, *price;
    Button *more, *less;
    const JXMarketCsv* offer = nullptr;
    int32_t picked = 0, left = 0;

    void bind(Binder& b) {
        b("Panel_frame", goods)("Label_name", name)("costNode", cost)("Label_num", count);
        b("Label_price", price)("Button_add", more)("Button_sub", less);
    }

    void show() {
        goods->updateView({offer->mCommodityID, offer->mCommodityNum});
        name->set_text(goods->look().name);
        count->set_text(format_text("%d/%d", {picked, left}));
        price->set_text(format_text("每份需要%s", {get_num_show_by_type(offer->mCostNum, NUM_SHOW_TYPE4)}));
        cost->updateView({offer->mCostID, int64_t{offer->mCostNum} * picked});
        cost->setExtreNum(get_battle_bag().get_my_unique_item(offer->mCostID));
        for (ItemNode* cell : {goods, cost}) cell->isCanClick(true);
        more->set_dimmed(picked >= left);
        less->set_dimmed(picked == 0);
    }
};

struct MarketLayout {
    static constexpr auto kLayout = "territory/LandMarket";
    Label *title, *words;
    Node* stalls;
    Button* exchange;
    void bind(Binder& b) {
        b("txt_title", title)("Label_desc", words)("Panel_exchange", stalls)("Button_exchange", exchange);
        b.row<MarketStall>();
    }
};

class LandMarket : public SitePopup {
public:
    explicit LandMarket(const LandItemData& market);

private:
    void redraw() override;
    void pick(MarketStall& stall, int32_t by);
    bool is_covered() const;
    std::vector<MarketBuyItem> picks() const;
    void updateBtnState() { ui_.exchange->set_grey(!is_covered() || picks().empty()); }
    void exchange();

    MarketLayout ui_;
    std::vector<MarketStall*> stalls_;
    bool has_sent_ = false;  // what is picked; news that come without that leave it picked
    RequestButton exchange_{{ui_.exchange}};
};

LandMarket::LandMarket(const LandItemData& market) : SitePopup(market), ui_(load<MarketLayout>()) {
    set_name("LandMarket");
    ui_.title->set_text(site.mCfgData.mTerritoryName);
    ui_.words->set_text(site.mCfgData.mTerritoryDesc);
    ui_.exchange->on_click([this] { exchange(); });
    on_message(*this, [this](const JxMarketExchangeMsgAck& done) {
        if (done.mRet == 0) {
            show_tips_pop(1935, "兑换成功");
            catch_up();
        } else {
            show_tips_pop(1936, "兑换失败");
            has_sent_ = false;
            nothing_was_spent();
        }
    });
    listen(BAG_UPDATE, [this] {
        for (MarketStall* stall : stalls_) stall->show();
        updateBtnState();
    });
    open(Asks::ForDetails);
}

void LandMarket::redraw() {
    std::map<int32_t, int32_t> picked;
    if (!std::exchange(has_sent_, false)) {
        for (const MarketBuyItem& pick : picks()) picked[pick.mExchangeId] = pick.mExchangeNum;
    }
    stalls_.clear();
    ui_.stalls->remove_children();
    const auto* market = site.record<TerritoryMarketObj>();
    for (const MarketExchangeObj& had :
         market&& is_current() ? market->mExchangeList : std::vector<MarketExchangeObj>{}) {
        const JXMarketCsv* offer = get_market_data(site.mCfgData.mTerrConfigId, had.mExchangeId);
        if (!offer) continue;
        MarketStall& stall = *stalls_.emplace_back(&ui_.stalls->add(make_row<MarketStall>(layout())).row);
        stall.offer = offer;
        stall.left = std::max(0, offer->mExchangeLimit - had.mHadExchangeNum);
        stall.picked = std::min(picked[offer->mExchangeID], stall.left);
        stall.more->on_click([this, &stall] { pick(stall, 1); });
        stall.less->on_click([this, &stall] { pick(stall, -1); });
        stall.show();
    }
    updateBtnState();
}

void LandMarket::pick(MarketStall& stall, int32_t by) {
    if (stall.picked + by > stall.left) return show_tips_pop(1938, "这个东西我手上就这么多，没法给你更多了");
    stall.picked = std::max(0, stall.picked + by);
    stall.show();
    updateBtnState();
}

/// Each stall by itself; the server adds up what two of them cost of one item.
bool LandMarket::is_covered() const {
    return std::ranges::all_of(stalls_, [](const MarketStall* stall) { return stall->cost->is_enough(); });
}

std::vector<MarketBuyItem> LandMarket::picks() const {
    std::vector<MarketBuyItem> picks;
    for (const MarketStall* stall : stalls_) {
        if (stall->picked > 0) picks.push_back({stall->offer->mExchangeID, stall->picked});
    }
    return picks;
}

void LandMarket::exchange() {
    if (!is_covered()) return show_tips_pop(1940, "道具不足，请及时补充");
    if (picks().empty()) return show_tips_pop(1939, "请选择需要兑换的物品"), catch_up();
    if (is_current()) has_sent_ = true;
    spend(exchange_, JxMarketExchangeMsg{site.id(), picks()});
}

}  // namespace

void show_market(const LandItemData& market) { add_to_main_center(make_node<LandMarket>(market)); }
