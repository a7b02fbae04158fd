// The mall's packs of the day, the week and the month, and its diamonds.

#include <algorithm>

#include "app/countdown.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "gifts/gift_pages.h"
#include "gifts/mall/tabs.h"
#include "gifts/parts/frame.h"
#include "gifts/records/packs.h"
#include "player/events.h"
#include "purchase/buy_tips.h"
#include "purchase/pack_shelf.h"
#include "purchase/price.h"
#include "purchase/vip.h"
#include "tables/gifts/daily_gift.h"
#include "tables/purchase/mall.h"

namespace {

struct GiftMallPageLook {
    GiftPage page;
    int32_t text;
    const char *name, *picture;
};

constexpr GiftMallPageLook Gift_Mall_Prop[] = {{GIFT_PAGE_DAY, 2080, "每日礼包", "mall/MRJX.png"},
                                               {GIFT_PAGE_WEEK, 2081, "每周礼包", "mall/MZJX.png"},
                                               {GIFT_PAGE_MONTH, 2082, "每月礼包", "mall/MYXL.png"},
                                               {GIFT_PAGE_DIAMOND, 2083, "钻石礼包", nullptr}};

std::vector<Pack> packs_of(GiftPage page) {
    std::vector<Pack> packs;
    const GiftMallPage* data = getGiftMallData(page);
    if (!data) return packs;
    for (const GiftMallItem& item : data->mItemList) {
        const GiftCsvDailyRed* row = get_gift_daily_red(item.mGiftID);
        if (!row) continue;
        packs.push_back({.product = row->mID,
                         .name = row->mName,
                         .rewards = as_rewards(row->rewards()),
                         .limit = row->mMaxNum,
                         .bought = item.mUsedTimes,
                         .note = format_game_text(1606, "限购%d次", {getDailyGiftNum(row->mID)}),
                         .price = money_text(get_gift_price(row->mID))});
    }
    return packs;
}

void ask_to_buy_pack(const Pack& pack) {
    onBuyGift(pack.purchase(), {.text = format_game_text(2123, "购买后可获得以下奖励，是否购买该%s?", {pack.name}),
                                .itemList = get_gift_daily_red(pack.product)->rewards(),
                                .times_left = [product = pack.product] { return getDailyGiftNum(product); }});
}

struct DiamondCell {
    static constexpr auto kTemplate = "item2";
    Widget *cell, *flag;
    Image* picture;
    Label *count, *price, *bonus;
    void bind(Binder& b) {
        b.self(cell)("Image_zuan", picture)("Label_num", count)("Label_price", price);
        b("Image_flag", flag)("Label_flag", bonus);
    }

    void show(const GiftMallItem& item, size_t place) const {
        constexpr size_t kPictures = 8;
        const MallCsvGiftMall* row = get_giftmall_data(item.mGiftID);
        const int64_t diamonds = row ? row->diamonds() : 0;
        const int32_t yuan = get_gift_price(item.mGiftID);
        picture->set_picture("mall/ZS0" + std::to_string(std::min(place + 1, kPictures)) + ".png");
        count->set_text(format_game_text(2124, "%d钻", {diamonds}));
        const Purchase offer{.product = item.mGiftID};
        show_price(*price, offer, money_text(yuan));
        bonus->set_text("+" + count->text());
        flag->set_visible(item.mUsedTimes == 0);
        cell->on_click([=] {
            onBuyGift(offer, {.text = format_game_text(2125, "是否花费%s%d购买%d钻", {MONEY_SIGN, yuan, diamonds})});
        });
    }
};

struct VipHeader {
    Widget *whole, *way;
    Image* badge;
    Label *level, *need, *next, *points;
    Progress* bar;
    Button* more;
    void bind(Binder& b) {
        b.self(whole)("Image_lv", badge)("Label_lv", level)("way", way)("Label_need", need)("Label_next", next);
        b("Label_exp", points)("bar", bar)("Button_tq", more);
    }

    void show(int32_t now, int32_t earned) const {
        const MallCsvVip *row = get_vip_data(now), *before = get_vip_data(now - 1);
        if (!row) return;
        const bool top = !get_vip_data(now + 1);
        const int32_t from = before ? before->mNextExp : 0, span = row->mNextExp - from;
        level->set_text(std::to_string(now));
        badge->set_picture(getVipIconRes(now));
        way->set_visible(!top);
        points->set_visible(!top);
        need->set_text(std::to_string(row->mNextExp - earned));
        next->set_text(format_game_text(1102, "达到名望%d级", {now + 1}));
        points->set_text(format_text("%d/%d", {earned - from, span}));
        bar->set_percent(top || span <= 0 ? 100 : 100.f * static_cast<float>(earned - from) / static_cast<float>(span));
    }
};

struct GiftMallLayout {
    static constexpr auto kLayout = "gifts/MallPacks";
    TabBar* pages;
    Image* banner;
    Widget *clock, *shelf, *stock;
    Label *title, *time;
    VipHeader vip;
    List *packs, *diamonds;
    void bind(Binder& b) {
        b("ListView_btn", pages)("Img_title", banner)("txt_page", title)("Image_time", clock)("Label_time", time);
        b("Image_zs", vip)("ListView_1", packs)("shelf", shelf)("stock", stock)("diamonds", diamonds)
            .row<DiamondCell>();
    }
};

class GiftMall : public BaseNode {
public:
    explicit GiftMall(int32_t page) : ui_(load<GiftMallLayout>()) {
        std::vector<TabBar::Tab> tabs;
        for (const auto& look : Gift_Mall_Prop) tabs.push_back({look.page, get_game_text(look.text, look.name)});
        ui_.pages->set_tabs(tabs, page, [this](int touched) {
            if (touched != page_) show_page(touched);
        });
        ui_.vip.more->on_click(addVipUI);
        keep_stock_below(*ui_.packs, *ui_.stock);
        shelf_.on_buy(ask_to_buy_pack);
        shelf_.on_take(JexMsgGiftMallBuyMsg::kId, [this](const Pack& pack) {
            JexSendMsgToS(JexMsgGiftMallBuyMsg{page_, pack.product});
        });
        listen(EVN_GIFT_PAGE, [this](const GiftPage& changed) {
            if (changed == page_) {
                updateView();
            } else {
                show_dots();
            }
        });
        listen(VIP_EXP_GET, [] { vip().sendVipDataMsg(); });
        listen(EVN_VIP_DATA, [this] { updateVipView(); });
        show_page(page);
        for (const auto& look : Gift_Mall_Prop) sendGiftMallDataMsg(look.page);
    }

private:
    void show_page(int32_t page) {
        const GiftMallPageLook& look = Gift_Mall_Prop[std::clamp<int32_t>(page, GIFT_PAGE_DAY, GIFT_PAGE_DIAMOND) - 1];
        const bool diamonds = look.page == GIFT_PAGE_DIAMOND;
        page_ = look.page;
        ui_.pages->choose(page_);
        ui_.vip.whole->set_visible(diamonds);
        ui_.diamonds->set_visible(diamonds);
        ui_.banner->set_visible(!diamonds);
        ui_.shelf->set_visible(!diamonds);
        if (!diamonds) ui_.banner->set_picture(look.picture);
        ui_.title->set_text(get_game_text(look.text, look.name));
        shelf_.show({});
        updateView();
        updateVipView();
    }

    void updateView() {
        const GiftMallPage* data = getGiftMallData(page_);
        ui_.clock->set_visible(data != nullptr);
        stop_countdown(*ui_.time);
        show_dots();
        if (!data) return;
        if (page_ == GIFT_PAGE_DIAMOND) return show_diamonds(data->mItemList);
        count_down(*ui_.time, {data->end, shop_time_text});
        shelf_.show(packs_of(page_));
    }

    void show_diamonds(const std::vector<GiftMallItem>& items) {
        const auto show = [this, items](size_t place) {
            row_at<DiamondCell>(*ui_.diamonds, place).show(items[place], place);
        };
        fill_list(*ui_.diamonds, items.size(), show, 0, items.size());
        share_height(*ui_.diamonds, 364, 480, 19, 3);
    }

    void show_dots() {
        const auto waits = [](const Pack& pack) { return pack.is_free() && !pack.is_sold_out(); };
        for (const auto& look : Gift_Mall_Prop)
            show_page_dot(ui_.pages->tab(look.page), std::ranges::any_of(packs_of(look.page), waits));
    }

    void updateVipView() { ui_.vip.show(getVipLevel(), vip().getVipExp()); }

    GiftMallLayout ui_;
    GiftPage page_ = GIFT_PAGE_DAY;
    PackShelf shelf_{*ui_.packs, 0.1};
};

}  // namespace

Owned<BaseNode> make_gift_mall_tab(int32_t page) { return make_node<GiftMall>(page); }
