#include "purchase/buy_tips.h"

#include <algorithm>
#include <cmath>

#include "app/view.h"
#include "app/voucher.h"
#include "base/format.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/popups/gem_box.h"
#include "engine/button.h"
#include "engine/slider.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "purchase/haste.h"
#include "purchase/price.h"
#include "tables/purchase/mall.h"

namespace {

struct BuyTipsLayout {
    static constexpr auto kLayout = "purchase/BuyTips";
    Widget *frame, *body, *levels, *cost;
    Label *title, *text, *times_left, *purse, *span, *gems, *price;
    RewardRow* rewards;
    Slider* slider;
    Button *sure, *cancel, *fewer, *more;
    void bind(Binder& b) {
        b("frame", frame)("content", body)("txt_title", title)("Label_tips", text)("Label_num", times_left);
        b("txt_purse", purse)("ListView", rewards)("levels", levels)("Slider_1", slider)("Label_text", span);
        b("Button_rem", fewer)("Button_add", more)("Image_11", cost)("Label_zs", gems)("txt_price", price);
        b("Button_sure", sure)("Button_cancel", cancel);
    }
};

class BuyTips : public BaseTip {
public:
    /// Without an offer, a yes only closes it.
    explicit BuyTips(const BuyQuestion& question, Purchase offer = {})
        : ui_(load<BuyTipsLayout>()), offer_(std::move(offer)) {
        ui_.price->set_visible(offer_.yuan() > 0);
        show_price(*ui_.price, offer_, money_text(offer_.yuan()));
        if (!question.title.empty()) ui_.title->set_text(question.title);
        ui_.text->set_text(question.text);
        if (question.text.find(money_text(offer_.yuan())) != std::string::npos)
            show_price(*ui_.text, offer_, question.text);
        ui_.rewards->set_visible(!question.itemList.empty());
        ui_.rewards->show(question.itemList);
        ui_.times_left->set_visible(question.times_left != nullptr);
        if (question.times_left) {
            show_times(question.times_left());
            every(0.5, [this, times_left = question.times_left](double) { show_times(times_left()); });
        }
        ui_.cancel->on_click([this] { onClose(); });
        ui_.sure->on_click([this, times_left = question.times_left] {
            if (times_left && times_left() <= 0) return show_tips_pop(2122, "售罄");
            if (is_hasty()) return;
            if (offer_.product != 0) buy_mall_gift(offer_);
            onClose();
        });
        listen(BAG_UPDATE, [this] { show_purse(); });
        show_purse();
    }

protected:
    void fit_frame() {
        constexpr float kHeadAndButtons = 320;
        ui_.frame->set_size({ui_.frame->size().w, ui_.body->size().h + kHeadAndButtons});
    }

    BuyTipsLayout ui_;

private:
    void show_times(int32_t left) {
        ui_.times_left->set_text(format_game_text(2224, "可购买%d次", {left}));
        ui_.sure->set_dimmed(left <= 0);
    }

    void show_purse() {
        const PayWay way = shown_way_to_pay(offer_);
        const auto held =
            way == PayWay::Points ? get_battle_bag().get_bag_voucher() : static_cast<int64_t>(my_voucher().value_or(0));
        ui_.purse->set_visible(offer_.yuan() > 0 && way != PayWay::Sdk);
        ui_.purse->set_text(format_text("用%s支付，现有%d", {name_of_purse(way), held}));
        fit_frame();
    }

    const Purchase offer_;
};

class BuyLevelsTips : public BuyTips {
public:
    BuyLevelsTips(const PassRows& rows, int32_t point_lv, std::function<void(int32_t)> buy)
        : BuyTips({.title = get_game_text(2133, "购买等级"), .text = "已经是最高等级了"}),
          rows_(rows),
          point_lv_(std::max(point_lv, 0)),
          scale_{static_cast<int32_t>(rows.size()) - point_lv_},
          buy_(std::move(buy)) {
        if (scale_.most <= 0) return;
        for (Node* part : std::initializer_list<Node*>{ui_.rewards, ui_.levels, ui_.cost}) part->set_visible(true);
        ui_.slider->on_let_go([this](float percent) { updateData(scale_.levels_at(percent)); });
        ui_.fewer->on_click([this] { updateData(add_lv_ - 1); });
        ui_.more->on_click([this] { updateData(add_lv_ + 1); });
        ui_.sure->on_click([this] { showZSBuyView(); });
        updateData(1);
        fit_frame();
    }

private:
    void updateData(int32_t levels) {
        add_lv_ = std::clamp(levels, 1, scale_.most);
        const int32_t target = point_lv_ + add_lv_;
        std::vector<ItemCount> rewards;
        need_zs_ = 0;
        for (auto row = rows_.begin() + point_lv_; row != rows_.begin() + target; ++row) {
            add_up_items(rewards, (*row)->mReward2);
            need_zs_ += (*row)->price();
        }
        ui_.slider->set_percent(scale_.percent_of(add_lv_));
        ui_.text->set_text(format_game_text(2225, "升级至%d级可立即解锁下列奖励", {target}));
        ui_.span->set_text(format_game_text(2226, "购买%d级至%d级", {point_lv_, target}));
        ui_.rewards->show(rewards);
        ui_.gems->set_text(std::to_string(need_zs_));
        show_enough(*ui_.gems, get_battle_bag().get_my_gems() >= need_zs_);
        ui_.fewer->set_dimmed(add_lv_ <= 1);
        ui_.more->set_dimmed(add_lv_ >= scale_.most);
    }

    void showZSBuyView() {
        ask_to_spend_gems(format_game_text(2227, "是否确定使用%d钻石购买等级", {need_zs_}), need_zs_,
                          [view = Weak<BuyLevelsTips>(this), target = point_lv_ + add_lv_] {
                              if (!view) return;
                              view->buy_(target);
                              view->onClose();
                          });
    }

    const PassRows& rows_;
    int32_t point_lv_;
    LevelSlider scale_;
    std::function<void(int32_t)> buy_;
    int32_t add_lv_ = 1;
    int64_t need_zs_ = 0;
};

}  // namespace

float LevelSlider::step() const {
    const float exact = 100.f / static_cast<float>(std::max(most, 1));
    return exact >= 1 ? std::floor(exact) : exact;
}

float LevelSlider::percent_of(int32_t levels) const { return 100 - static_cast<float>(most - levels) * step(); }

int32_t LevelSlider::levels_at(float percent) const {
    constexpr float kRounding = 0.001f;
    return std::clamp(most - static_cast<int32_t>(std::ceil((100 - percent) / step() - kRounding)), 1,
                      std::max(most, 1));
}

void onBuyGift(const Purchase& offer, const BuyQuestion& question) {
    auto* tips = show_view(Layer::Main, make_node<BuyTips>(question, offer));
    if (!tips) return;
    close_with_offer(*tips, offer);
    tips->hold(req_my_voucher());  // the balance may have changed since
}

void onBuyPassCardLv(int32_t card_lv, int32_t point_lv, std::function<void(int32_t)> buy) {
    const PassRows& rows = get_passCard_data(card_lv);
    auto* tips = show_view(Layer::Main, make_node<BuyLevelsTips>(rows, point_lv, std::move(buy)));
    if (tips && !rows.empty()) close_with_offer(*tips, {.product = rows.front()->mID});  // the season's pass
}
