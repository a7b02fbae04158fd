#include "activity/kit/quantity_popup.h"

#include <algorithm>

#include "activity/kit/news.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/slider.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/activity/exchange.h"
#include "tables/item.h"
#include "tables/item_pool.h"
#include "tables/unit.h"

namespace {

struct QuantityLayout {
    static constexpr auto kLayout = "activity/ItemExchangeUI";
    Node* holder;
    Label *name, *held, *left, *quantity, *cost;
    Image* coin;
    Slider* slider;
    Button *less, *more, *confirm;
    void bind(Binder& b) {
        b("icon_item", holder)("Label_name", name)("txt_1_0", held)("txt_2_0", left)("Slider_58", slider);
        b("Label_useNum", quantity)("costNum", cost)("costIcon", coin);
        b("Button_sub", less)("Button_add", more)("btn_4", confirm);
    }
};

class ActExchangeItemView : public BaseTip {
public:
    explicit ActExchangeItemView(QuantityRequest request) : ui_(load<QuantityLayout>()), request_(std::move(request)) {
        ui_.holder->add(create_thing_cell(without_count(request_.reward))).fit_into(ui_.holder->size());
        ui_.name->set_text(name_of_thing(request_.reward));
        if (get_item_of(request_.price.mCfgID)) ui_.coin->set_picture(getItemIconByCfgID(request_.price.mCfgID));
        ui_.less->on_click([this] { step_to(quantity_ - 1); });
        ui_.more->on_click([this] { step_to(quantity_ + 1); });
        ui_.slider->on_let_go(
            [this](float percent) { choose(static_cast<int64_t>(percent / 100.0 * static_cast<double>(most_))); });
        ui_.confirm->on_click([this] {
            if (request_.func) request_.func(quantity_);
            onClose();
        });
        listen(BAG_UPDATE, [this] { show_limits(); });
        listen(EVN_ACTIVITY, [this] { show_limits(); });
        show_limits();
    }

private:
    static Thing without_count(Thing reward) {
        if (auto* item = std::get_if<ItemDT>(&reward); item && item->mCount <= 1) item->mCount.reset();
        return reward;
    }

    /// What he has chosen stays, as far as he can still have it.
    void show_limits() {
        most_ = request_.most();
        if (most_ < 1) return onClose();
        ui_.held->set_text(std::to_string(count_held()));
        ui_.left->set_text(std::to_string(request_.left()));
        step_to(quantity_);
    }

    int64_t count_held() const {
        const BatOBJBag& bag = get_battle_bag();
        const auto* hero = std::get_if<HeroDT>(&request_.reward);
        return hero ? std::ssize(bag.get_hero_color_of(hero->mCfgID, hero->mColor))
                    : bag.get_my_unique_item(std::get<ItemDT>(request_.reward).mCfgID);
    }

    void step_to(int64_t quantity) {
        choose(quantity);
        ui_.slider->set_percent(100.f * static_cast<float>(quantity_) / static_cast<float>(most_));
    }

    void choose(int64_t quantity) {
        quantity_ = std::clamp<int64_t>(quantity, 1, most_);
        ui_.quantity->set_text(std::to_string(quantity_) + "/" + std::to_string(most_));
        ui_.cost->set_text(std::to_string(quantity_ * request_.price.mCount));
        for (const auto& [button, on] : {std::pair{ui_.less, quantity_ > 1}, {ui_.more, quantity_ < most_}}) {
            button->set_touch_enabled(on);
            button->set_dimmed(!on);
        }
    }

    QuantityLayout ui_;
    QuantityRequest request_;
    int64_t most_ = 1, quantity_ = 1;
};

}  // namespace

int64_t QuantityRequest::most() const {
    if (price.mCount <= 0) return left();
    return std::min(left(), get_battle_bag().get_my_unique_item(price.mCfgID) / price.mCount);
}

bool createExchangeItemView(QuantityRequest request) {
    return request.most() >= 1 && open_one<ActExchangeItemView>(std::move(request));
}

Thing get_exchange_thing(const ActCsvExItemPool& entry) {
    Thing thing = get_pool_thing({.mRewardKind = entry.mRewardKind,
                                  .mRewardID = entry.mRewardID,
                                  .mRewardNum = entry.mRewardNum,
                                  .mRewardPara = entry.mRewardPara});
    if (auto* item = std::get_if<ItemDT>(&thing); item && entry.mRewardKind == POL_ARTI)
        item->mArtiLv = std::max(number_at(entry.mRewardPara, 0), 1);
    return thing;
}

std::string name_of_thing(const Thing& thing) {
    if (const auto* hero = std::get_if<HeroDT>(&thing)) {
        const JXUnitDT* unit = get_unit_data(hero->mCfgID);
        return unit ? unit->get_unit_name() : "";
    }
    const JXItemCsv* item = get_item_of(std::get<ItemDT>(thing).mCfgID);
    return item ? item->get_item_name() : "";
}
