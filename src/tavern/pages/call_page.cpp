#include "app/sounds.h"
#include "base/game_text.h"
#include "common/cells/tab_bar.h"
#include "common/hub/hub.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/hand_downs.h"
#include "tables/constant.h"
#include "tables/shop/ids.h"
#include "tables/tavern/ids.h"
#include "tavern/draw.h"
#include "tavern/pages/pieces.h"
#include "tavern/pages/window.h"

namespace {

constexpr int32_t kCallSound = 2031004;

/// A burst on `stage`, out of which the rewards of a call come. Nothing is called meanwhile.
class CallShow {
public:
    bool plays() const { return show_ && show_->shown(); }

    void play(DrawnRewards& drawn, Node& stage, const std::string& burst) {
        if (plays() || !stage.shown()) return;
        play_sfx_audio(kCallSound);
        show_ = &stage;
        play_once_on(stage, burst, "animation", "next", [this, reveal = drawn.hold_for(stage)] {
            show_ = {};
            reveal();
        });
    }

private:
    Weak<Node> show_;
};

struct CallLayout {
    static constexpr auto kLayout = "tavern/PubCall";
    TabBar* tabs;
    Button *shop, *rules;
    Widget *call, *exchange, *book_place, *energy_ball;
    Skeleton* book;
    Label* energy;
    RaceBalls races;
    DrawButton draw;
    void bind(Binder& b) {
        b("Image_btn", tabs)("Button_shop", shop)("Button_tip", rules)("Image_call", call)("Image_zh", exchange);
        b("Image_book", book_place)("book", book)("item_0", energy_ball)("Label_power", energy);
        b("races", races)("Button_call", draw);
    }
};

/// Calls for a hero of one race; behind its second tab lies the exchange.
class PubCallView : public PubPage {
public:
    PubCallView();
    void setShow(bool show) override;

private:
    enum Tab { Call = 1, Exchange };
    void show_tab(int tab);
    void choose(int32_t race);
    void updateCallData();
    static void touch_energy();

    CallLayout ui_;
    PubPage* exchange_ = nullptr;
    int32_t race_ = 0;
    DrawPrice price_;
    CallShow show_;
    RequestButton calling_{{ui_.draw.button}};
};

PubCallView::PubCallView() : ui_(load<CallLayout>()) {
    ui_.tabs->set_tabs({{Call, "种族征召"}, {Exchange, "英雄置换"}}, Call, [this](int tab) {
        if (ui_.call->visible() != (tab == Call)) show_tab(tab);
    });
    ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10208); });
    ui_.rules->on_click([this] { openRuleDescView(ui_.call->visible() ? SID_PUB_RACE : SID_HERO_ZH); });
    ui_.energy_ball->on_click(touch_energy);
    ui_.races.start([this](int32_t race) { choose(race); });
    ui_.draw.button->on_click([this] {
        if (!show_.plays()) onPubRecurit({PUB_RACE_1 + race_ - 1, RECRUIT_ONE}, price_.can_pay, calling_);
    });
    PLAY_CALL.answer([page = Weak(this)](DrawnRewards& drawn) {
        if (page) page->show_.play(drawn, *page->ui_.book_place, "Z_shuzha");
    });
    on_purse_change(*this, [this] { updateCallData(); });
    choose(1);
    updateCallData();
    calling_.resume(JexMsgRecruit::kId);
}

void PubCallView::setShow(bool show) {
    set_visible(show);
    if (show) show_tab(Call);
}

void PubCallView::show_tab(int tab) {
    ui_.tabs->choose(tab);
    ui_.call->set_visible(tab == Call);
    if (tab == Exchange && !exchange_) exchange_ = &ui_.exchange->add(make_exchange_page());
    if (exchange_) exchange_->setShow(tab == Exchange);
}

void PubCallView::choose(int32_t race) {
    if (std::exchange(race_, race) == race) return;
    ui_.races.choose(race);
    ui_.book->setAnimation(0, BOOK_ANIM[static_cast<size_t>(race - 1)], true);
}

void PubCallView::updateCallData() {
    ui_.energy->set_text(std::to_string(getPubRacePower()));
    ui_.draw.show_price(price_ = race_price());
}

void PubCallView::touch_energy() {
    if (VIP_LEVEL.ask() >= kEnergyFromVip) return createPubPowerView();
    show_pop_tips(format_text(get_game_text(33000024, "需要%d级贵族特权开启"), {kEnergyFromVip}));
}

struct PowerLayout {
    static constexpr auto kLayout = "tavern/PubCallUI";
    Widget* ball;
    Label* energy;
    RaceBalls races;
    std::array<Label*, RACE_NUM> costs;
    std::array<Image*, RACE_NUM> icons;
    Button* get;
    void bind(Binder& b) {
        b("item_0", ball)("Label_power", energy)("races", races)("Button_get", get);
        for (size_t i = 0; i < costs.size(); ++i) {
            const std::string item = "item_" + std::to_string(i + 1);
            b(item + "/Label_num", costs[i])(item + "/icon", icons[i]);
        }
    }
};

/// The same call, paid with the energy that calls have left behind.
class PubPowerView : public BaseTip {
public:
    PubPowerView();

private:
    void updateView();
    void choose(int32_t race);
    void call();
    PubDraw chosen_draw() const { return {PUB_RACE_1 + race_ - 1, RECRUIT_ONE, true}; }

    PowerLayout ui_;
    int32_t race_ = 0;
    CallShow show_;
    RequestButton calling_{{ui_.get}};
};

PubPowerView::PubPowerView() : ui_(load<PowerLayout>()) {
    for (Image* icon : ui_.icons) icon->set_picture(getItemIconByCfgID(get_const_whole(CPUB_RACEGET2)));
    ui_.races.start([this](int32_t race) { choose(race); });
    ui_.get->on_click([this] { call(); });
    PLAY_ENERGY_CALL.answer([page = Weak(this)](DrawnRewards& drawn) {
        if (page) page->show_.play(drawn, *page->ui_.ball, "Z_fazhenbaozha");
    });
    on_purse_change(*this, [this] { updateView(); });
    updateView();
    calling_.resume(JexMsgRecruit::kId);
}

void PubPowerView::updateView() {
    ui_.energy->set_text(std::to_string(getPubRacePower()));
    for (size_t i = 0; i < ui_.costs.size(); ++i) {
        const auto race = static_cast<int32_t>(i + 1);
        ui_.costs[i]->set_text(std::to_string(call_for_energy(race).mCount));
        ui_.costs[i]->set_color(theme_text(can_call_for_energy(race) ? "price" : "bad").color);
    }
    ui_.get->set_grey(race_ == 0 || why_no_draw(chosen_draw(), can_call_for_energy(race_)));
}

void PubPowerView::choose(int32_t race) {
    if (!can_call_for_energy(race)) return show_pop_tips("所需能量值不足");
    ui_.races.choose(race_ = race);
    updateView();
}

void PubPowerView::call() {
    if (show_.plays()) return;
    if (race_ == 0) return show_pop_tips("请先选择需要的元素");
    onPubRecurit(chosen_draw(), can_call_for_energy(race_), calling_);
}

}  // namespace

Owned<PubPage> make_call_page() { return make_node<PubCallView>(); }

void createPubPowerView() { open_one<PubPowerView>(); }
