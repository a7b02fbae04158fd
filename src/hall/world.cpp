#include "hall/world.h"

#include "app/base_config.h"
#include "app/debug.h"
#include "app/game_notices.h"
#include "app/in_game.h"
#include "app/layers.h"
#include "app/on_message.h"
#include "app/render_stats.h"
#include "app/shared_values.h"
#include "app/sounds.h"
#include "base/sums.h"
#include "battle/course/opponent.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/hub/red_dot.h"
#include "common/hub/red_tree.h"
#include "common/hub/server_day.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "gifts/events.h"
#include "gifts/menu_news.h"
#include "hall/btm_bar.h"
#include "hall/left_menu.h"
#include "hall/menu_items.h"
#include "hall/mini_chat.h"
#include "hall/right_bar.h"
#include "hall/tabs.h"
#include "hall/top_bar.h"
#include "hall/top_entries.h"
#include "hall/world_news.h"
#include "net/heartbeat.h"
#include "net/line_events.h"
#include "player/battle_bag.h"
#include "player/battle_team.h"
#include "player/hand_downs.h"
#include "player/messages.h"
#include "player/profile.h"
#include "protocol/idle_reward.h"
#include "protocol/player_info.h"
#include "protocol/server_opening.h"

QvBatWorld::QvBatWorld() : line_(*this, [this] { data_refreshed(); }) {
    set_size(get_design_size());
    hear_store_messages(news_);
    hear_world_news(news_);
    news_.on([](const JxMsgNoticeSC& notices) { add_notice_items(notices); });
    news_.on([this](const JexMsgServerKFDataMsgAck& opened) {
        server_opening() = {opened.mServerTime, add_up_to_limit(opened.mServerDay, 1)};
        if (mRefData) update_left_btns();
    });
    opponent_collector();  // listens from now on
    load_menu_items();
    add_bars();

    get_ctrl_red();  // hears the server from now on
    every(0, [](double) {
        if (in_game().on) update_dirty_reds();
    });
    listen(EVN_JOIN_ERR, [this] { mbJoinEr = true; });
    listen(EVN_CERTAIN, [this] {
        if (!start_) set_units_awaited(false);  // who has never come isn't lost
    });
}

// Its bars ------------------------------------------------------------------------------------------------------------

template <class Bar, class... Args>
Bar& QvBatWorld::add_bar(std::string_view name, int z, Args... args) {
    Bar& bar = add(make_node<Bar>(args...), z);
    bar.set_name(name);
    return bar;
}

void QvBatWorld::add_bars() {
    const Size whole = screen().whole();
    const Vec2 low{-screen().dw / 2, -screen().dh / 2};  // the screen's lower left corner
    const float high = whole.h - get_ios_top();
    constexpr float kEdge = 14, kBelowTop = 176;

    btm_ = &add_bar<QvBarBTM>("btmBTN", Z_HALL_LRBT);
    btm_->rest_at(low);
    left_ = &add_bar<LeftMenu>("leftBTN", Z_HALL_LRBT, LeftMenu::Campaign);
    city_ = &add_bar<LeftMenu>("MenuCity", Z_HALL_LRBT, LeftMenu::City);
    for (LeftMenu* menu : {left_, city_}) {
        menu->rest_at(low + Vec2{menu->size().w / 2 + kEdge, high - kBelowTop});
    }
    right_ = &add_bar<QvBarRight>("rightBTN", Z_HALL_LRBT);
    right_->rest_at(low + Vec2{whole.w - right_->size().w / 2 - kEdge, high - kBelowTop});
    top_ = &add_bar<QvMasterInf>("MyInf", Z_HALL_TOP);
    top_->rest_at(low + Vec2{0, high - top_->size().h});
    chat_ = &add_bar<MiniChatPlace>("chatMiniPanel", Z_HALL_LRBT);
    chat_->set_anchor({0, 0});
    const float beside_menu = city_->size().w + 2 * kEdge;
    chat_->rest_at(low + Vec2{std::max(beside_menu, (whole.w - chat_->size().w) / 2), btm_->size().h + kEdge});
    add_top_entries(*this, right_->position() - Vec2{right_->size().w / 2 + kEdge, kEdge}, Z_HALL_LRBT);
    show_world_hall({});
}

std::string QvBatWorld::get_menu_btm_name() const { return btm_->current(); }

void QvBatWorld::show_tab(const HallTab& tab) {
    show_world_hall(tab.parts);
    if (tab.parts.left) left_->reset_menu_item_pos();
    play_sfx_audio(tab.show_sfx);
}

void QvBatWorld::show_world_hall(const HallParts& parts) {
    const bool free = !g_lord_show();
    left_->set_visible(free && parts.left && !parts.city);
    right_->set_visible(free && parts.right);
    for (const std::string_view entry : kTopEntries) child(entry)->set_visible(free && parts.right);
    city_->set_visible(parts.city);
    chat_->checkIsShow(parts.city);
    btm_->set_visible(parts.bottom);
    show_world_roleinf(parts.top);
}

void QvBatWorld::show_world_roleinf(bool show) { top_->set_visible(show && !g_lord_show()); }

void QvBatWorld::move_world_child(bool move_in) {
    left_->move_self_in(move_in, !g_lord_show());
    btm_->move_self_in(move_in);
    top_->move_self_in(move_in, !g_lord_show());
}

void QvBatWorld::update_left_btns() {
    for (LeftMenu* menu : {city_, left_}) menu->init_menu_view();
}

void QvBatWorld::reinit_left_menu() { left_->add_more_btns(); }

void QvBatWorld::remove_menu_btn(std::string_view name) {
    for (LeftMenu* menu : {city_, left_}) menu->remove_menu_btn(name);
}

QvBatWorld::FlyTargets QvBatWorld::fly_targets() const {
    return {top_->get_gold_fly(), top_->get_gems_fly(), top_->get_exp_fly(), right_->get_bag_fly()};
}

void QvBatWorld::on_recycle_node() { top_->showHeadIconAnim(); }

void QvBatWorld::on_recycle_bag_item_node() {
    on_recycle_node();
    right_->run_bag_icon_action();
}

// From the first question to the open hall ----------------------------------------------------------------------------

void QvBatWorld::init_world_from_server() {
    create_guide_instance().load_local_guide();
    in_game().on = true;
    start_.emplace();
    send_heartbeat();
    ask_at_start();
}

void QvBatWorld::tick(double dt) {
    if (std::exchange(mbJoinEr, false)) return fail_start();
    if (start_ && in_game().on) check_start(dt);  // who was sent away meanwhile has a box, and gets no hall
    if (!in_game().on) return;
    line_.tick();
    if (is_notice_due()) open_in_turn(Unasked::News, "notice", upadte_all_notice_items);
}

void QvBatWorld::check_start(double dt) {
    const StartCheck::State state = start_->tick(dt);
    if (state == StartCheck::State::Waiting) return;
    if (state == StartCheck::State::Failed) return fail_start();
    if (!mRefData) {
        if (start_->lacks_runes()) StartCheck::ask_for_runes();
        init_game_world();
    } else if (state == StartCheck::State::Ready) {
        data_refreshed();  // the hall has opened without some units
    }
    if (state == StartCheck::State::Ready) start_.reset();
}

void QvBatWorld::fail_start() {
    start_.reset();
    get_packet_mgr().dump_lost_recv();
    if (!get_battle_bag().get_main_bat_team()) show_pop_tips("主线队伍异常");
    join_game_failed("TEr");
}

void QvBatWorld::init_game_world() {
    prepare_debug_switch();

    btm_->after_init();
    btm_->init_battle_scene();
    top_->updatePowerInfo();

    line_.start();
    begin_online_reports();
    post_report_data("RoleLogin", std::to_string(get_battle_bag().mRoleTM), "EnterGame");
    show_guide_node(true);
    get_guide_instance().try_enable_guide_event();
    lock_world_touch(0.5);  // takes the place of the lock that watched over the way in
    show_render_stats(LCGetUserCfgBool("RenderStats"));
    mRefData = true;
    update_sdk_role("enterServer");
    remove_qvui_login();
    events().raise(EVN_FIRST_RECH);
    update_left_btns();
}

// Later ---------------------------------------------------------------------------------------------------------------

void QvBatWorld::data_refreshed() {
    for (const HallTab& tab : get_btmbtn_config()) {
        if (TabScene* scene = btm_->scene(tab.name)) scene->set_update_dirty();
    }
}

QvBatWorld* g_bat_world() { return dynamic_cast<QvBatWorld*>(get_battle_world()); }

void add_hall() {
    keep_units_known();
    keep_known(GJMsgCSGet{}, {.at_start = 0.24});
    keep_known(JxMsgNoticeCS{}, {.in_hall = 0.60});
    set_game_world([] { return Owned<GameWorld>(make_node<QvBatWorld>().release()); });
    add_hall_tabs();
    for (const HallTab& tab : get_btmbtn_config()) {
        get_main_ctrl().add(tab.sysId, [&tab](const OpenRequest&) { switch_bottom_button(std::string(tab.name)); });
    }
    MODULE_FACTS.answer([] { return ModuleFacts{.debug = is_debug(), .server_day = get_server_day()}; });
}
