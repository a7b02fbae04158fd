// The money tree's window: the tree, three ways to shake it, and when it is full again.

#include "app/countdown.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "base/times.h"
#include "common/hub/new_day.h"
#include "common/kit/view_slot.h"
#include "common/popups/gem_box.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "player/popups.h"
#include "purchase/cash_cow.h"
#include "purchase/haste.h"
#include "purchase/vip.h"
#include "tables/purchase/mall.h"

namespace {

constexpr int32_t kPlentyOfShakes = 20;
constexpr int kPressAction = 1;

struct CoinCell {
    Widget *cell, *mask;
    Label *gold, *left, *price;
    Image* gem;
    int32_t kind = kFreeShake;
    void bind(Binder& b) {
        b.self(cell)("mask", mask)("Label_gold", gold)("Label_num", left)("Label_gem", price)("Image_gem", gem);
    }

    void show(const CashCowShakes& shakes) {
        kind = shakes.mCoinType;
        gold->set_text(get_num_show_by_type(static_cast<double>(cash_cow().gold_of(kind)), NUM_SHOW_TYPE1));
        left->set_text(shakes.mCoinTime > kPlentyOfShakes ? "剩余次数充足"
                                                          : format_game_text(46000119, "剩余%d次", {shakes.mCoinTime}));
        price->set_text(kind == kFreeShake ? get_game_text(1323, "免费") : std::to_string(get_shake_price(kind)));
        gem->set_visible(kind != kFreeShake);
        mask->set_visible(shakes.mCoinTime <= 0);
        cell->set_touch_enabled(shakes.mCoinTime > 0);
    }
};

struct CashCowLayout {
    static constexpr auto kLayout = "purchase/CashCowUI";
    Label* countdown;
    Widget* tree;
    Skeleton* burst;
    std::array<CoinCell, 3> cells;
    void bind(Binder& b) { b("Label_37_0", countdown)("tree", tree)("burst", burst)("item{n}", cells); }
};

class CashCowView : public BaseTip {
public:
    CashCowView();

private:
    void updateView();
    void press(CoinCell& cell);
    void rain(int64_t gold);

    CashCowLayout ui_;
    std::optional<int64_t> falling_;  // gold that the reward window is still to show
};

CashCowView::CashCowView() : ui_(load<CashCowLayout>()) {
    for (CoinCell& cell : ui_.cells) {
        cell.cell->on_click([this, &cell] { press(cell); });
        cell.cell->set_touch_enabled(false);
    }
    ui_.burst->on_cue([this](const std::string& cue) {
        if (cue == "next" && falling_) show_reward_window({{ItemDT{ITM_MY_GOLD, *std::exchange(falling_, {})}}});
    });
    ui_.burst->on_complete([this](const std::string&) { ui_.burst->set_visible(false); });
    listen(EVN_CASH_COW, [this] { updateView(); });
    listen(EVN_VIP_DATA, [] { cash_cow().ask(); });  // a higher level has more shakes
    listen(EVN_CASH_COW_GOLD, [this](const int64_t& gold) { rain(gold); });
    updateView();
    cash_cow().ask();
}

void CashCowView::updateView() {
    const auto& data = cash_cow().getCashCowData();
    if (!data) return;
    count_down(*ui_.countdown, {.end = next_time_of_day(get_local_time(), get_cash_cow_hours())});
    for (size_t i = 0; i < std::min(ui_.cells.size(), data->coinData.size()); ++i) ui_.cells[i].show(data->coinData[i]);
}

void CashCowView::press(CoinCell& cell) {
    if (falling_ || cell.cell->runs_action(kPressAction)) return;
    if (cell.kind != kFreeShake && is_hasty()) return;
    const auto shake = [this, kind = cell.kind] {
        if (!falling_ && has_gems_or_tell(get_shake_price(kind))) cash_cow().shake(kind);
    };
    cell.cell->run(sequence({scale_to(0.1, 1.05f), scale_to(0.1, 1.f), call(std::function<void()>(shake))}),
                   kPressAction);
}

void CashCowView::rain(int64_t gold) {
    falling_ = gold;
    ui_.tree->run(sequence({rotate_to(0.07, -5), rotate_to(0.12, 5), rotate_to(0.12, -3), rotate_to(0.1, 0)}),
                  kPressAction);
    ui_.burst->set_visible(true);
    ui_.burst->setAnimation(0, "jinbizha", false);
}

ViewSlot<CashCowView>& cash_cow_slot() { return session().get<ViewSlot<CashCowView>>(); }

}  // namespace

void createCashCowView() { open_one<CashCowView>(); }
void closeCashCowView() { cash_cow_slot().close(); }
