#include "hall/world.h"

#include "app/root_node.h"
#include "app/screen.h"
#include "app/shared_values.h"
#include "app/sounds.h"
#include "hall/btm_bar.h"

QvBatWorld::QvBatWorld() {
    set_name("batWld");
    set_size(get_design_size());
    const Size margin{screen().dw / 2, screen().dh / 2};
    btm_ = &add(make_node<QvBarBTM>(), Z_HALL_LRBT);
    btm_->set_name("btmBTN");
    btm_->set_position({-margin.w, -margin.h});
}

void QvBatWorld::init_game_world() { btm_->click_btm_btn("batBTN"); }

void QvBatWorld::show_tab(const HallTab& tab) {
    set_lord_show(tab.name == "lordBTN");
    show_world_hall(tab.parts);
    show_world_roleinf(tab.parts.top);
    play_sfx_audio(tab.show_sfx);
}

void QvBatWorld::show_child(std::string_view name, bool show) {
    if (Node* part = child(name)) part->set_visible(show);
}

void QvBatWorld::show_world_hall(const HallParts& parts) {
    const bool free = !g_lord_show_;
    show_child("leftBTN", free && parts.left);
    for (const auto* name : {"rightBTN", "RnkEntry", "PlanStarEntry", "LumCityEntry"}) {
        show_child(name, free && parts.right);
    }
    show_child("btmBTN", true);
    for (const auto* name : {"chatMiniPanel", "MenuCity"}) show_child(name, parts.city);
}

void QvBatWorld::show_world_roleinf(bool show) { show_child("MyInf", show && !g_lord_show_); }

void QvBatWorld::move_world_child(bool move_in) {
    for (const auto* name : {"leftBTN", "btmBTN", "MyInf"}) show_child(name, move_in);
}

QvBatWorld* g_bat_world() {
    DORoruSCN* root = get_dororu_scene();
    return root ? dynamic_cast<QvBatWorld*>(root->find_view(Layer::Main, "batWld")) : nullptr;
}

const std::string& get_menu_btm_name() {
    static const std::string kNone;
    const QvBatWorld* world = g_bat_world();
    const auto* tabs = world ? dynamic_cast<QvBarBTM*>(world->get_main_layer("btmBTN")) : nullptr;
    return tabs ? tabs->current() : kNone;
}
