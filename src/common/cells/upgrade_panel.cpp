#include "common/cells/upgrade_panel.h"

#include "app/bubble.h"
#include "app/decor.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "player/bag_update.h"
#include "tables/castle/ids.h"
#include "tables/item.h"
#include "tables/module_rules.h"
#include "tables/system_ids.h"
#include "tables/temple/ids.h"

struct UpgradePanelLayout {
    struct CostBox {
        Widget* box;
        HaveNeed amount;
        void bind(Binder& b) { b.self(box)("amount", amount); }
    };

    static constexpr auto kLayout = "common/UpgradePanel";
    std::array<CostBox, 3> costs;
    Button *up, *go;
    Widget *limit, *cost_row;
    Label* cap;
    void bind(Binder& b) {
        b("Image_upBg{n}", costs)("costs", cost_row)("Button_up", up);
        b("BtnGO", go)("GoTip", limit)("Label_upTips", cap);
    }
};

namespace {

constexpr double kHoldSeconds = 1;
constexpr auto kHoldTimer = "hold";

int32_t system_that_lifts(StepLimit::Kind limit) {
    switch (limit) {
        case StepLimit::Castle: return SID_BUILD_10401;
        case StepLimit::Archers: return SID_TRAIN_10502;
        case StepLimit::Temple:  // until that opens, its level is that of his heroes
            if (!get_modoule_openSt(SID_YLSD)) return SID_HERO;
            [[fallthrough]];
        case StepLimit::Hall: return SID_YLSD;  // its first page is the hall
        default: return 0;
    }
}

}  // namespace

UpgradePanel::UpgradePanel(Size size)
    : ui_(std::make_unique<UpgradePanelLayout>(load<UpgradePanelLayout>(Fit::Own))), request_({ui_->up}) {
    set_size(size);
    set_anchor({});
    layout().set_anchor({});
    layout().set_position({});
    layout().set_size(size);
    ui_->up->on_touch([this](const Touch& touch) { touch_button(touch); });
    ui_->go->on_click([this] { go_to_limit(); });
    listen(BAG_UPDATE, [this] { refresh(); });
}

UpgradePanel::~UpgradePanel() = default;

Button& UpgradePanel::button() { return *ui_->up; }

void UpgradePanel::show(UpgradeOffer offer) {
    offer_ = std::move(offer);
    refresh();
}

void UpgradePanel::refresh() {
    const UpgradeStep& step = offer_.step;
    for (size_t i = 0; i < ui_->costs.size(); ++i) {
        auto& [box, amount] = ui_->costs[i];
        box->set_visible(i < step.costs.size());
        if (i >= step.costs.size()) continue;
        amount.show(step.costs[i]);
        if (step.costs[i].mCfgID == step.unjudged) amount.have->set_color(amount.need->color());
        add_base_tip2(box, step.costs[i].mCfgID);
    }
    const UpgradeStep::Verdict verdict = step.verdict();
    const bool is_short = step.missing_item() != 0;
    const bool capped = verdict == UpgradeStep::Limited && !offer_.capped_words.empty();
    const bool leads_away = verdict == UpgradeStep::Limited && !capped;

    ui_->cap->set_visible(capped && !is_short);
    ui_->cap->set_text(capped ? offer_.limit_words : "");
    ui_->cost_row->set_visible(!step.at_top && !leads_away && !ui_->cap->visible());
    ui_->up->set_visible(!leads_away || (is_short && offer_.short_beside_limit));
    ui_->up->set_title(step.at_top ? offer_.top_action : offer_.action);
    show_button_ready(*ui_->up, verdict == UpgradeStep::Ready);
    show_limit(leads_away);
}

void UpgradePanel::show_limit(bool shown) {
    ui_->go->set_visible(shown);
    ui_->limit->set_visible(shown);
    if (shown) add_castle_limit(offer_.step.limit.level, offer_.limit_words, *ui_->limit);
}

void UpgradePanel::touch_button(const Touch& touch) {
    if (touch.phase == TouchPhase::Moved) return;
    stop_timer(kHoldTimer);
    if (touch.phase == TouchPhase::Ended && !touch_spent_) press();
    touch_spent_ = false;
    if (touch.phase != TouchPhase::Began || !offer_.sends_when_held) return;
    const auto answer = [this] {
        touch_spent_ = true;
        press();
    };
    if (offer_.step.ready()) {
        after(kHoldSeconds, answer, kHoldTimer);
    } else {
        answer();
    }
}

void UpgradePanel::press() {
    if (request_.waits() || !offer_.send) return;
    const UpgradeStep::Verdict verdict = offer_.step.verdict();
    if (verdict == UpgradeStep::Ready) return offer_.send(request_);
    if (verdict == UpgradeStep::Top) return show_tips_pop(offer_.top_words);
    if (verdict == UpgradeStep::Limited && !offer_.capped_words.empty()) return show_tips_pop(offer_.capped_words);
    if (const int32_t item = offer_.step.missing_item()) {
        show_tips_pop(offer_.short_words.empty() ? prop_no_enough_tips(item) : offer_.short_words);
        const auto cost = std::ranges::find(offer_.step.costs, item, &ItemCount::mCfgID) - offer_.step.costs.begin();
        add_item_tip(*ui_->costs[static_cast<size_t>(cost)].box, item);
    }
}

void UpgradePanel::go_to_limit() {
    const auto leave = offer_.on_leave;
    const int32_t system = system_that_lifts(offer_.step.limit.kind);
    if (system == 0 || !get_main_ctrl().onGoToMoudle(system)) return;
    if (system == SID_HERO) return close_windows_over_hall();  // a tab of the hall
    if (leave) leave();
}

UpgradePanel& add_upgrade_panel(Node& place) { return place.add(make_node<UpgradePanel>(place.size())); }

void show_button_ready(Button& button, bool ready) {
    button.set_picture(ready ? "A01Btns/button_2_1.png" : "A01Btns/button_2_4.png");
}
