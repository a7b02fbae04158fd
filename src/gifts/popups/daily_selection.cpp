// The daily selection: a few small packs that also bring fragments of the hero whom the player has picked.

#include "base/format.h"
#include "common/cells/hero_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/toast.h"
#include "gifts/gift_pages.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/frame.h"
#include "gifts/records/choices.h"
#include "gifts/records/packs.h"
#include "gifts/records/top_ups.h"
#include "gifts/windows.h"
#include "hero/details.h"
#include "purchase/pack_shelf.h"
#include "purchase/price.h"
#include "tables/gifts/daily_gift.h"
#include "tables/property.h"
#include "tables/unit.h"

namespace {

HeroDT as_offered(int32_t hero) { return {.mCfgID = hero, .mColor = 4, .mHideLv = true}; }

struct DailySelectionLayout {
    static constexpr auto kLayout = "gifts/MRJXGiftUI";
    GiftFrame frame;
    HeroNode* portrait;
    Label *name, *full_price, *price;
    Button *pick, *details, *buy_all;
    Widget *picked, *panel, *outside, *heroes, *bundle;
    List* list;
    void bind(Binder& b) {
        b("frame", frame)("picked", picked)("icon_bg", portrait)("Label_hero", name)("Button_sel", pick)("Button_det",
                                                                                                         details);
        b("Image_30", panel)("outside", outside)("ListView_31", heroes)("ListView_1", list);
        b("Image_bot", bundle)("Label_21", full_price)("Label_22", price)("Button_all", buy_all);
    }
};

class MRJXGiftView : public BaseTip {
public:
    MRJXGiftView() : ui_(load<DailySelectionLayout>()) {
        ui_.frame.dress({"libao/top_daily_selection.png", "sea", "每日精选", "挑一位英雄，附赠他的碎片"});
        ui_.frame.show_balance();
        ui_.pick->set_visible(get_mrjx_heroes().size() > 1);
        ui_.pick->on_click([this] { show_heroes(); });
        ui_.outside->on_click([this] { ui_.panel->set_visible(false); });
        ui_.details->on_click([] { showHeroDetail({.mCfgID = getMRJXGiftSelID(), .mColor = OMAX_LEGEND}); });
        shelf_.on_buy([this](const Pack& pack) { buy(pack.purchase()); });
        shelf_.on_take(JexMsgGiftMallBuyMsg::kId, [this](const Pack& pack) {
            mbDirty = true;
            sendGiftMallBuyMsg(GIFT_PAGE_CHOICE, pack.product, get_selection_items(*get_gift_daily_red(pack.product)));
        });
        listen(EVN_GIFT_PAGE, [this](const GiftPage& page) {
            if (page == GIFT_PAGE_CHOICE) update_daily_sel_view();
        });
        update_daily_sel_view();
        sendGiftMallDataMsg(GIFT_PAGE_CHOICE);
    }

    void onClose() override {
        if (mbDirty) sendDailyRechargeDataMsg(RECH_TYPE_DDPAY);
        remove();
    }

private:
    void update_daily_sel_view() {
        updateSelIcon();
        if (!getGiftMallData(GIFT_PAGE_CHOICE)) return;
        ui_.frame.count_to_refresh(get_next_update_time());
        std::vector<Pack> packs;
        for (const GiftCsvDailyRed* row : get_selection_packs()) {
            packs.push_back({.product = row->mID,
                             .name = row->mName,
                             .rewards = as_rewards(get_selection_rewards(*row)),
                             .limit = row->mMaxNum,
                             .bought = getMallGiftBuyNum(row->mID),
                             .extension = join_ids(get_selection_items(*row))});
        }
        shelf_.show(std::move(packs));
        const auto bundle = get_selection_bundle();
        ui_.bundle->set_visible(bundle.has_value());
        if (!bundle) return;
        const Purchase offer{.product = bundle->product, .extension = get_selection_bundle_text()};
        show_full_price(*ui_.full_price, offer, bundle->full_price, format_text("原价: %d元", {bundle->full_price}));
        show_price(*ui_.price, offer, format_text("现价: %d元", {offer.yuan()}));
        ui_.buy_all->on_click([this, offer] { onClickAllBtn(offer); });
    }

    void updateSelIcon() {
        const JXUnitDT* hero = get_unit_data(getMRJXGiftSelID());
        ui_.picked->set_visible(hero != nullptr);
        if (!hero) return;
        ui_.portrait->updateView(as_offered(hero->mUnitID));
        ui_.name->set_text(hero->get_unit_name());
    }

    void show_heroes() {
        ui_.heroes->remove_children();
        for (const int32_t hero : get_mrjx_heroes()) {
            Owned<HeroNode> cell = create_click_node_hero(as_offered(hero));
            cell->set_size({132, 163});
            cell->showGou(hero == getMRJXGiftSelID());
            cell->setSwallow(true);
            cell->getTouchNode().on_click([this, hero] { pick(hero); });
            ui_.heroes->add(std::move(cell));
        }
        ui_.panel->set_visible(true);
    }

    void pick(int32_t hero) {
        if (hero == getMRJXGiftSelID()) return;
        setMRJXGiftSelID(hero);
        ui_.panel->set_visible(false);
        update_daily_sel_view();
    }

    void buy(const Purchase& offer) {
        mbDirty = true;
        buy_mall_gift(offer);
    }

    void onClickAllBtn(const Purchase& offer) {
        if (!get_selection_bundle()) return show_pop_tips("一键购买条件不符合了");
        buy(offer);
    }

    DailySelectionLayout ui_;
    PackShelf shelf_{*ui_.list};
    bool mbDirty = false;  // the day's sum may be another by now
};

}  // namespace

void createMRJXGiftView() { open_one<MRJXGiftView>(); }
