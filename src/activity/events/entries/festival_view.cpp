// The festival: two shops, its voucher fragments, and a good gift, a chaos hero and a week card of its own.

#include "activity/events/offers/pages.h"
#include "activity/events/windows.h"
#include "activity/festival.h"
#include "activity/kit/coin_counter.h"
#include "base/format.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/cells/tier_list.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "purchase/pack_shelf.h"
#include "purchase/price.h"
#include "tables/events/entries.h"

namespace {

enum FestivalTab { kOneYuanTab, kShopTab, kFragmentsTab, kGiftsTab, kHeroTab, kCardTab, kFestivalTabs };

std::vector<Pack> packs_of_shop(FestivalShopKind kind, const Festival::Shop& shop) {
    std::vector<Pack> packs;
    for (const FestivalGoods* goods : table_of<FestivalGoods>().group(kind)) {
        if (!shop.left.contains(goods->mGiftID)) continue;
        Pack& pack = packs.emplace_back(Pack{goods->mGiftID, goods->mName, as_rewards(goods->mReward)});
        if (kind == SHOP_GM) pack.cost = ItemCount{ITM_MY_GEMS, goods->mPrice};
        pack.limit = shop.left.at(goods->mGiftID);
    }
    return packs;
}

CardDays days_of_festival_card() {
    CardDays days{festival().card.mWeek};
    for (int32_t day = 1; festival().card.mItms.contains(day); ++day)
        days.mItemList.push_back(festival().card.mItms[day]);
    return days;
}

struct FestivalLayout {
    static constexpr auto kLayout = "events/FestivalView";
    TabBar* tabs;
    std::array<Widget*, kFestivalTabs> pages;
    List *one_yuan, *shop, *fragments;
    GoodGiftPage gifts;
    ChaosGiftPage hero;
    WeekCardPage card;
    Widget* closed;
    Label* why_closed;
    Widget *purse, *vouchers, *balance;
    Label* held;
    CoinCounter gems;
    void bind(Binder& b) {
        b("tabs", tabs)("page{n}", pages)("one_yuan", one_yuan)("gm_shop", shop)("fragments", fragments);
        b("gift_page", gifts)("chaos_page", hero)("card_page", card)("closed", closed)("closed/txt_empty", why_closed);
        b("gem_counter", purse)("gem_counter", gems);
        b("vouchers", vouchers)("balance", balance)("txt_balance", held);
    }
};

class FestivalView : public QVBaseUI {
public:
    FestivalView() : ui_(load<FestivalLayout>()) {
        const auto refresh = [this] { updateView(); };
        set_name("FestivalView");
        ui_.tabs->set_tabs({{kOneYuanTab, "一元"},
                            {kShopTab, "商城"},
                            {kFragmentsTab, "碎片"},
                            {kGiftsTab, "好礼"},
                            {kHeroTab, "英雄"},
                            {kCardTab, "周卡"}},
                           kOneYuanTab, [this](int) { turn_page(); });
        shop_.on_take(CSLumGMShopBuy::kId, [](const Pack& pack) { JexSendMsgToS(CSLumGMShopBuy{pack.product}); });
        fragments_.on_claim(CSLumDjqOpt::kId, trade_fragments);
        for (const EventKey<>* news :
             {&BT_ORMB_UPDATE, &BT_GM_REFSHOP, &LUM_GIVE_GIFT_REF, &LUM_CHAO_GIFT_REF, &LUM_ZHKA_GIFT_REF})
            listen(*news, refresh);
        listen(BAG_UPDATE, refresh);
        on_message(*this, [](const SCLumGMShopBuy& bought) {
            if (bought.mCode != 0) show_pop_tips("购买失败");
        });
        on_message(*this, [this](const SCLumDjqOpt& traded) {
            if (traded.mCode != 0) show_pop_tips("兑换失败");
            ask();
        });
        on_message(*this, [this](const SCLumNumGET& uses) {
            if (uses.mCode == 0) uses_ = uses;
            updateView();
        });
        ui_.gems.show(ITM_MY_GEMS);
        show_balance(*ui_.balance, *ui_.held);
        turn_page();
    }

private:
    static void trade_fragments(int32_t opt) {
        const ItemCount cost = table_of<FragmentTrade>().find(opt)->mCost;
        JexSendMsgToS(CSLumDjqOpt{static_cast<VoucherOpt>(opt), {{cost.mCfgID, static_cast<int32_t>(cost.mCount)}}});
    }

    void turn_page() {
        updateView();
        ask();
    }

    void ask() const {
        switch (ui_.tabs->selectTag()) {
            case kOneYuanTab: JexSendMsgToS(CSLumOneYREQ{}); break;
            case kShopTab: JexSendMsgToS(CSLumGMShopREQ{}); break;
            case kFragmentsTab: JexSendMsgToS(CSLumNumGET{}); break;
            case kHeroTab: JexSendMsgToS(CSLumChaosGift{}); break;
            case kCardTab: JexSendMsgToS(CSLumZKREQ{}); [[fallthrough]];  // only the gifts tell which day it is
            default: JexSendMsgToS(CSLumGiveGiftREQ{});
        }
    }

    void updateView() {
        const Festival& all = festival();
        const OfferState states[] = {all.one_yuan.mActSt, all.gm_shop.mActSt, all.gm_shop.mActSt,
                                     all.gifts.mActSt,    all.hero.mActSt,    all.card.mActSt};
        const int tab = ui_.tabs->selectTag();
        const bool runs = states[tab] == OfferState::Running;
        for (int page = 0; page < kFestivalTabs; ++page)
            ui_.pages[static_cast<size_t>(page)]->set_visible(runs && page == tab);
        ui_.closed->set_visible(!runs);
        ui_.purse->set_visible(runs && tab == kShopTab);  // the only page that sells for diamonds
        ui_.vouchers->set_visible(runs && (tab == kOneYuanTab || tab == kHeroTab || tab == kCardTab));
        ui_.why_closed->set_text(states[tab] == OfferState::Over ? "活动已结束" : "活动未开启");
        if (runs) show_page(tab, all);
    }

    void show_page(int tab, const Festival& all) {
        switch (tab) {
            case kOneYuanTab: return one_yuan_.show(packs_of_shop(SHOP_ONE_YUAN, all.one_yuan));
            case kShopTab: return shop_.show(packs_of_shop(SHOP_GM, all.gm_shop));
            case kFragmentsTab: return show_fragments();
            case kGiftsTab:
                ui_.gifts.show(all.gifts.mCurDay, all.gifts.mDaySta);
                return ui_.gifts.claim->claims_by(CSLumGiveGiftGet{all.gifts.mCurDay});
            case kHeroTab:
                return ui_.hero.show(all.hero.mGftID, all.hero.mState != 0, [] { JexSendMsgToS(CSLumChaosGift{}); });
            default:
                return ui_.card.show({WEEK_CRD_T1, days_of_festival_card(), all.gifts.mCurDay, CSLumZKGet::kId,
                                      [](const WeekCardTake& take) { JexSendMsgToS(CSLumZKGet{take}); }});
        }
    }

    void show_fragments() {
        if (!uses_) return;
        std::vector<Tier> tiers;
        for (const FragmentTrade& trade : table_of<FragmentTrade>().rows()) {
            const bool uses = trade.mOpt == DJQ_OPT_USE;
            const Tier::Way held{get_battle_bag().get_my_unique_item(trade.mCost.mCfgID), trade.mCost.mCount};
            const bool can = held.done >= held.needed && (!uses || uses_->mLeftN > 0);
            const std::string title = uses
                                          ? format_text("使用钻石券碎片（今日%d/%d次）", {uses_->mLeftN, uses_->mMaxCn})
                                          : "把碎片拼成钻石券";
            tiers.push_back({trade.mOpt, title, as_rewards(trade.mReward), held, can ? Claim::Ready : Claim::NotYet,
                             uses ? "使用" : "合成"});
        }
        fragments_.show(std::move(tiers));
    }

    FestivalLayout ui_;
    PackShelf one_yuan_{*ui_.one_yuan}, shop_{*ui_.shop};
    TierList fragments_{*ui_.fragments, TierList::Order::AsGiven};
    std::optional<SCLumNumGET> uses_;
};

}  // namespace

void create_festival_view() { open_one<FestivalView>(); }
