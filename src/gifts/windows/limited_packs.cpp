// Packs of the day, the week and the month, and of materials. In some the player chooses before he buys.

#include <algorithm>

#include "app/countdown.h"
#include "base/game_text.h"
#include "common/cells/tab_bar.h"
#include "common/hub/once_red.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "gifts/gift_pages.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/choice_slots.h"
#include "gifts/parts/frame.h"
#include "gifts/records/packs.h"
#include "gifts/windows.h"
#include "purchase/price.h"
#include "tables/gifts/daily_gift.h"
#include "tables/module_rules.h"

namespace {

constexpr float kChoiceLine = 144, kBundleBar = 140, kRowGap = 14;

struct LimitedPackRow {
    static constexpr auto kTemplate = "item3";
    Widget *whole, *goods, *panel, *choices;
    Label *name, *left;
    ChoiceSlots slots;
    Button* buy;
    float own_height = 0;
    void bind(Binder& b) {
        b.self(whole)("goods", goods)("Label_day", name)("Label_buy", left)("slots", slots)("Button_get", buy);
        b("sel_item_bg", panel)("choices", choices);
    }

    void show(const GiftCsvDailyRed& pack) const {
        const int32_t times = getDailyGiftNum(pack.mID);
        const Purchase offer{.product = pack.mID};
        const bool free = offer.yuan() <= 0;
        name->set_text(pack.mName);
        left->set_text(format_game_text(1606, "限购%d次", {times}));
        show_offer_button(*buy, times > 0 ? get_game_text(1323, "免费") : get_game_text(1901, "已领取"), free,
                          times > 0);
        if (!free) show_price(*buy, offer);
    }

    void unfold(size_t entries) const {
        const float height = 22 + kChoiceLine * static_cast<float>((entries + kChoicesInARow - 1) / kChoicesInARow);
        panel->set_visible(true);
        panel->set_size({panel->size().w, height});
        whole->set_size({whole->size().w, goods->size().h + height + 14});
    }
};

struct LimitedPacksLayout {
    static constexpr auto kLayout = "gifts/LimitedPacks";
    GiftFrame frame;
    Image* title;
    TabBar* pages;
    List* list;
    Widget *bundle, *stock;
    Label *full_price, *price;
    Button* buy_all;
    void bind(Binder& b) {
        b("frame", frame)("Img_title1", title)("ListView_btn", pages)("ListView_1", list)("stock", stock)
            .row<LimitedPackRow>();
        b("Image_buy", bundle)("Label_price1", full_price)("Label_price2", price)("Button_buy", buy_all);
    }
};

class DailyGiftView : public QVBaseUI {
public:
    explicit DailyGiftView(int32_t tag) : ui_(load<LimitedPacksLayout>()) {
        ui_.frame.dress({"libao/XS_BJ.png", "purple", "", "数量有限，卖完就等下一批"});
        ui_.frame.show_balance();
        std::vector<TabBar::Tab> tabs;
        for (const LimitPageCsv& page : get_limit_pages()) {
            if (!get_modoule_openSt(page.mSysId)) continue;
            pages_.push_back(&page);
            tabs.push_back({static_cast<int>(pages_.size()), page.mTitle});
        }
        if (pages_.empty()) return;
        ui_.pages->set_tabs(tabs, tag, [this](int touched) { onClickSubBtn(touched); });
        for (const TabBar::Tab& tab : tabs) {
            if (const int32_t red = page_at(tab.tag).mRedId; red > 0) update_red_func2(*ui_.pages->tab(tab.tag), red);
        }
        listen(EVN_GIFT_PAGE, [this](const GiftPage& changed) {
            if (changed == page()) update_daily_gift_view();
        });
        on_gift_progress(*this, [this] { update_daily_gift_view(); });
        changeSubView(std::clamp<int32_t>(tag, 1, static_cast<int32_t>(pages_.size())));
        for (const LimitPageCsv* row : pages_) {
            if (const auto kind = static_cast<GiftPage>(row->mGiftType); !getGiftMallData(kind))
                sendGiftMallDataMsg(kind);
        }
    }

private:
    struct Choosing {
        size_t place, group;
        bool operator==(const Choosing&) const = default;
    };

    const LimitPageCsv& page_at(int tag) const { return *pages_[static_cast<size_t>(tag - 1)]; }
    GiftPage page() const { return static_cast<GiftPage>(page_at(tag_).mGiftType); }
    ChoicePack pack_at(size_t place) const { return {packs_[place]->mID, packs_[place]->mReward}; }
    LimitedPackRow& row(size_t place) const { return row_at<LimitedPackRow>(*ui_.list, place); }

    void onClickSubBtn(int tag) {
        if (tag == tag_) return;
        changeSubView(tag);
        close_once_red(page_at(tag).mRedId);
    }

    void changeSubView(int tag) {
        tag_ = tag;
        open_.reset();
        ui_.pages->choose(tag);
        ui_.title->set_picture(page_at(tag).mMyIMG);
        ui_.list->clear();
        ui_.list->jump_to_start();
        update_daily_gift_view();
    }

    void update_daily_gift_view() {
        const GiftMallPage* data = getGiftMallData(page());
        ui_.frame.clock->set_visible(false);
        if (data) ui_.frame.count_to_refresh(data->end);
        auto packs = getDailyGiftShowList(page());
        if (packs != packs_) closeSelectItemView();
        packs_ = std::move(packs);
        updateOneBuyView();
        fill_list(
            *ui_.list, packs_.size(), [this](size_t place) { show_row(place); }, 0.08);
    }

    void show_row(size_t place) {
        LimitedPackRow& shown = row(place);
        const auto open = open_ && open_->place == place ? std::optional(open_->group) : std::nullopt;
        if (!open) fold(shown, place);
        shown.show(*packs_[place]);
        shown.slots.show(pack_at(place), open, [this, place](size_t group) { onClickItemIcon({place, group}); });
        shown.buy->on_click(
            [this, place, offer = Purchase{.product = packs_[place]->mID}] { onClickBuyBtn(place, offer); });
    }

    void fold(LimitedPackRow& shown, size_t place) const {
        const float taken = ui_.bundle->visible() ? kBundleBar : 0;
        shown.panel->set_visible(false);
        share_height(*ui_.list, place, packs_.size(), shown.own_height, taken);
        shown.goods->set_size(shown.whole->size());
        // Where the rows reach down to the stock, only its edge would look out below them.
        const float rows = static_cast<float>(packs_.size()) * (shown.whole->size().h + kRowGap);
        ui_.stock->set_visible(ui_.list->size().h - taken - rows >= ui_.stock->size().h);
    }

    void updateOneBuyView() {
        const auto bundle = page() == GIFT_PAGE_DAY ? get_daily_bundle() : std::nullopt;
        ui_.bundle->set_visible(bundle.has_value());
        ui_.list->set_margin(0, bundle ? kBundleBar : 0);
        ui_.stock->set_position({ui_.stock->position().x, stock_stands_at_ + (bundle ? kBundleBar : 0)});
        if (!bundle) return;
        const Purchase offer{.product = bundle->product};
        show_full_price(*ui_.full_price, offer, bundle->full_price,
                        format_game_text(1604, "原价: %d", {bundle->full_price}));
        show_price(*ui_.price, offer, format_game_text(2233, "现价: %d", {offer.yuan()}));
        ui_.buy_all->on_click([this, offer] { onClickOneBuyBtn(offer); });
    }

    void onClickItemIcon(Choosing slot) {
        const bool was_open = open_ == slot;
        closeSelectItemView();
        if (was_open) return;
        while (static_cast<size_t>(ui_.list->count()) <= slot.place) show_row(static_cast<size_t>(ui_.list->count()));
        open_ = slot;
        const ChoicePack pack = pack_at(slot.place);
        const LimitedPackRow& shown = row(slot.place);
        show_row(slot.place);
        shown.unfold(pack.groups[slot.group].size());
        ui_.list->jump_to(static_cast<int>(slot.place), 0.5f);
        shown.slots.offer(*shown.choices, pack, slot.group, [this, slot] { show_row(slot.place); });
    }

    void closeSelectItemView() {
        const auto was = std::exchange(open_, std::nullopt);
        if (was) show_row(was->place);
    }

    /// Where a choice is still open, it is as if the player had touched its slot.
    bool checkIsSelectItem(size_t place) {
        const auto group = pack_choices().first_open_group(pack_at(place));
        if (group) onClickItemIcon({place, *group});
        return !group;
    }

    void onClickBuyBtn(size_t place, Purchase offer) {
        const ChoicePack pack = pack_at(place);
        if (getDailyGiftNum(pack.product) == 0) return;
        if (get_gift_price(pack.product) <= 0) {
            if (taking_.begin(JexMsgGiftMallBuyMsg::kId))
                sendGiftMallBuyMsg(page(), pack.product, pack_choices().items(pack));
        } else if (checkIsSelectItem(place)) {
            offer.extension = pack_choices().getZXItemStr(pack);
            buy_mall_gift(offer);
        } else {
            show_tips_pop(1923, "请先确定自选道具");
        }
    }

    void onClickOneBuyBtn(Purchase offer) {
        std::vector<ChoicePack> paid;
        for (size_t place = 0; place < packs_.size(); ++place) {
            if (!checkIsSelectItem(place)) return show_tips_pop(2088, "一键购买失败,请先确定自选道具");
            if (get_gift_price(packs_[place]->mID) > 0) paid.push_back(pack_at(place));
        }
        const auto sold_out = [](const ChoicePack& pack) { return getDailyGiftNum(pack.product) == 0; };
        if (std::ranges::any_of(paid, sold_out)) return;
        offer.extension = pack_choices().getOneZXItemStr(paid);
        buy_mall_gift(offer);
    }

    LimitedPacksLayout ui_;
    const float stock_stands_at_ = ui_.stock->position().y;
    std::vector<const LimitPageCsv*> pages_;  // those that were open when the window was
    int tag_ = 1;
    std::vector<const GiftCsvDailyRed*> packs_;
    std::optional<Choosing> open_;
    RequestButton taking_{{}};
};

}  // namespace

void createDailyGiftView(int32_t tag) { open_one<DailyGiftView>(tag); }
