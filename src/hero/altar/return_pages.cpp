// The two pages that give something back: a hero's levels, and heroes themselves.
#include <algorithm>

#include "base/game_text.h"
#include "common/cells/hero_grid.h"
#include "common/cells/hero_half.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "hero/altar/pages.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/altar/requests.h"
#include "hero/events.h"
#include "hero/gear/rules.h"
#include "player/as_thing.h"
#include "player/battle_bag.h"
#include "player/server_settings.h"

namespace {

struct ResetPageLayout {
    static constexpr auto kLayout = "altar/reset_panel";
    Node *shown, *place, *nobody, *returns, *badge;
    HeroHalf* card;
    Button* reset;
    Label *action, *price;
    void bind(Binder& b) {
        b("showNode", shown)("node", place)("nullTip", nobody)("panel_1", returns)("card", card);
        b("btn_reset", reset)("btnName", action)("Image_80", badge)("txt_cost", price);
    }
};

std::vector<ItemDT> reset_returns(const QvBagHERO& hero) {
    std::vector<ItemDT> things = as_things(getLvUpCostAllItem(hero.mHeroLv));
    for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
        if (const auto worn = get_worn_thing(hero, slot)) things.push_back(*worn);
    }
    return things;
}

class ResetPage : public AltarPage {
public:
    explicit ResetPage(AltarDesk& desk) : AltarPage(desk), ui_(load<ResetPageLayout>(Fit::Own)) {
        ui_.reset->on_click([this] { onReset(); });
    }

    void look_again() override {
        show(std::ranges::count(altar_model().getListByTag(AConfig::HeroReset), hero_) > 0 ? hero_ : 0);
    }
    void choose(int64_t hero) override { show(desk_.keepSelID = hero == hero_ ? 0 : hero); }
    NodeState mark_of(int64_t hero) const override { return hero == hero_ ? NS_SELELCT : NS_NORMAL; }

private:
    void show(int64_t id) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(hero_ = id);
        ui_.shown->set_visible(hero != nullptr);
        for (Node* empty : {ui_.place, ui_.nobody}) empty->set_visible(!hero);
        if (!hero) return;
        ui_.card->updateView(hero->shown());
        showItems(*ui_.returns, reset_returns(*hero));
        const int64_t price = get_reset_price(*hero);
        ui_.badge->set_visible(price > 0);
        ui_.price->set_text(std::to_string(price));
        ui_.action->set_text(get_game_text(price > 0 ? 26002004 : 26002007));
    }

    void onReset() {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(hero_);
        if (!hero || asking_.waits()) return;
        const int64_t price = get_reset_price(*hero);
        if (is_gems_not_enough(price)) return;
        const auto reset = [page = Weak(this), id = hero_, price] {
            const QvBagHERO* held = get_battle_bag().get_bag_hero(id);
            if (page && held && get_reset_price(*held) == price && !is_gems_not_enough(price))
                sendResetMsg(page->asking_, id);
        };
        const std::vector<BoxButton> buttons{{.on_click = reset}, {}};
        if (price == 0)
            return popups().openTipBox({.text = get_game_text(26002008, "是否重置该英雄"), .buttons = buttons});
        openFuncBox({.text = format_game_text(3053, "是否花费%d钻石对英雄进行重置？", {price}), .buttons = buttons},
                    BoxOwned{{ITM_MY_GEMS}});
    }

    ResetPageLayout ui_;
    int64_t hero_ = 0;
    RequestButton asking_{{ui_.reset}};
};

struct DecomposePageLayout {
    static constexpr auto kLayout = "altar/panel_fenjie";
    Node *shown, *nobody, *returns;
    Label* count;
    Button *all, *decompose;
    CheckBox* by_itself;
    void bind(Binder& b) {
        b("showNode", shown)("nullTip", nobody)("panel_3", returns)("selectTip", count);
        b("btn_select", all)("btn_fenjie", decompose)("CheckBox_18", by_itself);
    }
};

class DecomposePage : public AltarPage {
public:
    explicit DecomposePage(AltarDesk& desk) : AltarPage(desk), ui_(load<DecomposePageLayout>(Fit::Own)) {
        ui_.all->on_click([this] { onAKeyToSelect(); });
        ui_.decompose->on_click([this] { onDecompose(); });
        ui_.by_itself->set_selected(get_setting_val(s_auto_fj) == 1);
        ui_.by_itself->on_change([](bool on) { set_setting_val(s_auto_fj, on); });
        listen(HERO_LOCK_EVENT, [this] { look_again(); });
    }

    void look_again() override {
        std::erase_if(chosen_, std::not_fn(is_unlocked_hero));
        show();
    }

    void choose(int64_t hero) override {
        if (std::erase(chosen_, hero) > 0) return show();
        if (!is_unlocked_hero(hero)) return offer_to_unlock(hero);
        if (is_full()) return show_tips_pop(3057, "选中数量已满");
        choose_on_duty(hero, [page = Weak(this), hero] {
            if (!page || page->is_full()) return;  // another finger has chosen somebody meanwhile
            page->chosen_.push_back(hero);
            page->desk_.grid.refresh();
            page->show();
        });
    }

    NodeState mark_of(int64_t hero) const override { return is_chosen(hero) ? NS_SELELCT : lock_mark(hero); }

private:
    bool is_chosen(int64_t hero) const { return std::ranges::count(chosen_, hero) > 0; }
    bool is_full() const { return chosen_.size() >= AConfig::DECOM_MAXNUM; }

    void show() {
        ui_.count->set_text(format_game_text(3042, "已选择:%d/%d", {chosen_.size(), AConfig::DECOM_MAXNUM}));
        ui_.shown->set_visible(!chosen_.empty());
        ui_.nobody->set_visible(chosen_.empty());
        ui_.decompose->set_grey(chosen_.empty());
        showItems(*ui_.returns, as_things(getDecomItems(chosen_)));
    }

    void onAKeyToSelect() {
        const auto room = static_cast<int32_t>(AConfig::DECOM_MAXNUM - chosen_.size());
        const HeroIds light = altar_model().decomposed_lightly();
        const auto usable = [&](int64_t id) { return std::ranges::count(light, id) > 0 && !is_chosen(id); };
        const HeroIds picked = pick_material(desk_.grid.seen(), room, usable);
        if (picked.empty() && chosen_.empty()) show_pop_tips("没有可以放心分解的英雄，其他英雄请自己选");
        chosen_.insert(chosen_.end(), picked.begin(), picked.end());
        desk_.grid.refresh();
        show();
    }

    void onDecompose() {
        if (chosen_.empty()) return show_pop_tips("请先选择要分解的英雄");
        if (asking_.waits()) return;
        BoxThings precious;
        for (const int64_t id : chosen_) {
            const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
            if (hero && !is_common_hero(*hero)) precious.things.push_back({hero->shown()});
        }
        const auto send = [page = Weak(this), heroes = chosen_] {
            if (page && page->chosen_ == heroes) sendDecomMsg(page->asking_, heroes);
        };
        if (precious.things.empty()) return send();
        openFuncBox({.text = "这些珍贵的英雄分解后无法找回，是否继续？", .buttons = {{.on_click = send}, {}}},
                    std::move(precious));
    }

    DecomposePageLayout ui_;
    HeroIds chosen_;
    RequestButton asking_{{ui_.decompose}};
};

}  // namespace

Owned<AltarPage> make_reset_page(AltarDesk& desk) { return make_node<ResetPage>(desk); }
Owned<AltarPage> make_decompose_page(AltarDesk& desk) { return make_node<DecomposePage>(desk); }
