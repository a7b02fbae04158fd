#include "hall/btm_bar.h"

#include "app/debug.h"
#include "app/effects.h"
#include "app/screen.h"
#include "app/sounds.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/hub/unlock_tip.h"
#include "common/kit/locks.h"
#include "common/kit/wide.h"
#include "common/popups/pack_down.h"
#include "device/package_list.h"
#include "device/web_service.h"
#include "engine/action.h"
#include "engine/picture.h"
#include "hall/world.h"
#include "player/events.h"
#include "tables/module_rules.h"
#include "tables/system.h"

namespace {

constexpr double kSlide = 0.2;  // seconds that the plate needs to the next tab

}  // namespace

QvBarBTM::QvBarBTM() : SlidingBar({0, -1}, 20), ui_(load<BtmBarLayout>(Fit::Own)) {
    reach_across(*this);
    for (size_t i = 0; i < btnList.size(); ++i) add_tab(get_btmbtn_config()[i], btnList[i]);
    if (is_debug() && get_pack_dwn_mgr().has_down_list()) {
        ui_.DwnBtn->set_visible(true);
        ui_.DwnBtn->on_click([] { show_pack_down(); });
        NtfRunfadeOutIn(*ui_.DwnBtn, 2, 1, 1);
    }
    listen(LEVEL_CHANGE, [this] { update_btn_view(); });
    listen(MAIN_STATE_UPDATE, [this] { update_btn_view(); });
    listen(EVN_BTM_TO, [this](const std::string& tab) {
        isCanClick = true;  // only fingers wait for the plate: a battle may have begun behind the new tab
        click_btm_btn(tab);
    });
    listen(CLICK_BTM_BTN_LORD, [this](const TerritoryFocus& focus) {
        isCanClick = true;
        focus_ = focus;
        click_btm_btn("lordBTN");
        focus_.reset();
    });
}

void QvBarBTM::add_tab(const HallTab& tab, BtmTabItem& item) {
    auto& node = ui_.btmLst->add(make_row<BtmTabItem>(*ui_.btmLst));
    node.set_name(tab.name);
    const float width = size().w / static_cast<float>(btnList.size());
    node.set_size({width, node.size().h});
    node.set_position({width * static_cast<float>(&item - btnList.data()), 0});
    item = node.row;
    item.icon1->set_picture(tab.icon1);
    item.icon2->set_picture(tab.icon2);
    const SystemCsv* system = get_system_cfg(tab.sysId);
    item.txt->set_text(system ? system->mSystemNa : "");
    item.btn->set_swallow(true);  // the map goes on below the bar
    item.btn->on_click([this, name = tab.name] {
        if (at_rest()) click_btm_btn(name);
    });
    if (tab.red > 0) update_red_func(*item.btn, tab.red);
}

void QvBarBTM::after_init() {
    play_sfx_audio(find_tab("batBTN")->msfx);
    click_btm_btn("batBTN");
}

void QvBarBTM::init_battle_scene() const {
    if (TabScene* campaign = scene("batBTN")) campaign->on_world_ready();
}

double QvBarBTM::move_self_in(bool move_in, bool shown) {
    if (move_in) update_btn_view();  // the battle may have opened a tab
    return SlidingBar::move_self_in(move_in, shown);
}

void QvBarBTM::update_btn_view() {
    for (size_t i = 0; i < btnList.size(); ++i) {
        const bool open = get_modoule_openSt(get_btmbtn_config()[i].sysId);
        btnList[i].icon1->set_opacity(open ? 1 : 0.4f);
        btnList[i].suo->set_visible(!open);
    }
}

void QvBarBTM::click_btm_btn(std::string_view name) {
    const HallTab* tab = find_tab(name);
    const TabScene* now = scene(mNmBTN);
    if (!tab || !isCanClick || (now && !now->may_leave())) return;
    if (!get_modoule_openSt(tab->sysId)) return show_module_unopen_tip(tab->sysId);
    playFuBiaoAni(*tab);
    play_sfx_audio(tab->msfx);
    sim_click_btn(*tab);
}

/// The plate slides below the chosen tab. Until it is there, no other tab is taken.
void QvBarBTM::playFuBiaoAni(const HallTab& chosen) {
    for (size_t i = 0; i < btnList.size(); ++i) {
        const bool on = &get_btmbtn_config()[i] == &chosen;
        const BtmTabItem& item = btnList[i];
        item.icon1->set_visible(!on);
        item.icon2->set_visible(on);
        item.txt->set_style(on ? "button" : "tab");
        if (!on) continue;
        const float x = item.btn->position().x + (item.btn->size().w / 2) +
                        ((ui_.fubiao->anchor().x - 0.5f) * ui_.fubiao->size().w);
        isCanClick = false;
        ui_.fubiao->stop_actions();
        ui_.fubiao->run(sequence(
            {ease_sine_out(move_to(kSlide, {x, ui_.fubiao->position().y})), call([this] { isCanClick = true; })}));
    }
}

TabScene* QvBarBTM::scene(std::string_view tab) const {
    return dynamic_cast<TabScene*>(parent()->child(get_scn_name(tab)));
}

TabScene* QvBarBTM::make_scene(const HallTab& tab) {
    const TabMaker* make = find_tab_maker(tab.name);
    Owned<TabScene> made = make ? (*make)() : nullptr;
    if (!made) return nullptr;
    made->set_name(get_scn_name(tab.name));
    made->set_anchor({0.5f, 0.5f});  // it may be larger than the design's size, up to the screen's edges
    made->set_position(screen().centre());
    return &parent()->add(std::move(made), 500);
}

/// Where the territory shall look: where the player was sent, else where the guide wants him.
std::optional<TerritoryFocus> QvBarBTM::focus_for(const HallTab& tab) const {
    if (tab.name != "lordBTN") return {};
    const int32_t guided = get_guide_instance().get_guide_lord_terr_id();
    return focus_ || guided <= 0 ? focus_ : TerritoryFocus{guided};
}

void QvBarBTM::sim_click_btn(const HallTab& tab) {
    if (tab.name == mNmBTN) return;
    TabScene* const known = scene(tab.name);
    TabScene* const next = known ? known : make_scene(tab);
    if (!next) return;
    lock_global_touch(TouchLock::Moment, kSlide);  // a second finger must not open what is just going
    post_report_data("ChangeMain", tab.name, mNmBTN.empty() ? "NON" : mNmBTN);
    if (TabScene* before = scene(mNmBTN)) before->set_visible(false);
    mNmBTN = tab.name;
    if (known) known->defaultShow();
    if (const auto focus = focus_for(tab)) next->set_focus(*focus);
    next->set_visible(true);
    g_bat_world()->show_tab(tab);
    drop_unused_pictures();
}
