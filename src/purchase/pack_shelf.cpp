#include "purchase/pack_shelf.h"

#include <algorithm>

#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/reward_row.h"
#include "common/kit/fill_list.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "common/popups/gem_box.h"
#include "engine/button.h"
#include "engine/image.h"
#include "purchase/haste.h"
#include "purchase/price.h"
#include "tables/can_afford.h"
#include "tables/item.h"

namespace {

bool can_pay_or_tell(const ItemCount& cost) {
    if (cost.mCfgID == ITM_MY_GEMS) return has_gems_or_tell(cost.mCount);
    if (can_afford(cost)) return true;
    show_pop_tips(prop_no_enough_tips(cost.mCfgID));
    return false;
}

}  // namespace

std::optional<int32_t> Pack::left() const { return limit ? std::optional(std::max(*limit - bought, 0)) : std::nullopt; }

int32_t Pack::yuan() const { return cost ? 0 : get_gift_price(product); }

Purchase Pack::purchase() const { return {.product = product, .extension = extension, .shown = shown}; }

struct PackShelf::Row {
    static constexpr auto kTemplate = "pack_row";
    Widget *goods, *sold;
    Label *name, *left, *price, *sold_text;
    RewardRow* rewards;
    Button* buy;
    Image* coin;
    std::optional<RequestButton> asking;
    float own_height = 0;
    void bind(Binder& b) {
        b("goods", goods)("Label_name", name)("rewards", rewards)("Label_num", left);
        b("Button_buy", buy)("icon_price", coin)("txt_price", price)("Image_buy", sold)("txt_sold", sold_text);
    }

    void show(const Pack& pack, bool open) {
        constexpr float kSoldOutOpacity = 155.f / 255;
        const bool gone = pack.is_sold_out();
        name->set_text(pack.name);
        rewards->show(pack.rewards);
        goods->set_cascade_opacity(true);
        goods->set_opacity(gone ? kSoldOutOpacity : 1);
        sold->set_visible(gone);
        sold_text->set_text(!pack.sold.empty() ? pack.sold
                            : pack.is_free()   ? get_game_text(1901, "已领取")
                                               : get_game_text(2122, "售罄"));
        left->set_visible(pack.limit && !gone);
        const int32_t times = pack.left().value_or(0);
        left->set_text(pack.daily ? format_game_text("Oth128", "每日限购: %s次", {std::to_string(times)})
                                  : format_game_text("Oth134", "限购: %d次", {times}));
        if (!pack.note.empty()) left->set_text(pack.note);
        if (pack.full_price > 0) show_full_price(*left, pack.purchase(), pack.full_price, pack.note);
        buy->set_visible(!gone);
        buy->set_grey(!open || !pack.refusal.empty());
        buy->set_picture(pack.is_free() ? "kit/button_green.png" : "kit/button_orange.png");
        show_cost(pack);
    }

    void show_cost(const Pack& pack) const {
        coin->set_visible(pack.cost && !pack.is_free());
        if (pack.is_free()) return price->set_text(get_game_text(1323, "免费"));
        if (!pack.cost) return show_price(*price, pack.purchase(), pack.price);
        coin->set_picture(getItemIconByCfgID(pack.cost->mCfgID));
        price->set_text(get_num_show_by_type(static_cast<double>(pack.cost->mCount), NUM_SHOW_TYPE5));
    }
};

void PackShelf::show(std::vector<Pack> packs) {
    packs_ = std::move(packs);
    fill_list(
        list_, packs_.size(), [this](size_t place) { show_row(place); }, interval_);
}

void PackShelf::on_take(int request, Action send) {
    request_ = request;
    take_ = std::move(send);
}

void PackShelf::set_open(bool open) {
    if (std::exchange(open_, open) != open) show(packs_);
}

void PackShelf::show_row(size_t place) {
    Row& row = row_at<Row>(list_, place);
    row.show(packs_[place], open_);
    share_height(list_, place, packs_.size(), row.own_height);
    if (row.asking) return;
    row.asking.emplace(std::vector{row.buy});
    row.buy->on_click([this, &row, place] { press(row, packs_[place]); });
}

void PackShelf::press(Row& row, Pack pack) {
    if (!open_) return show_pop_tips("活动已结束");
    if (!pack.refusal.empty()) return show_pop_tips(pack.refusal);
    const Purchase offer = pack.purchase();
    if (pack.yuan() > 0) return buy_ ? buy_(pack) : buy_mall_gift(offer);
    if (pack.cost && !can_pay_or_tell(*pack.cost)) return;
    if (!pack.is_free() && is_hasty()) return;
    if (take_ && row.asking->begin(request_)) take_(pack);
}
