#include "territory/tab/lord_top.h"

#include <algorithm>

#include "app/effects.h"
#include "common/hub/new_day.h"
#include "common/hub/red_dot.h"
#include "common/hub/server_day.h"
#include "common/kit/toast.h"
#include "common/kit/wide.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "mini_games/open_games.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "tables/constant.h"
#include "tables/instances/dragon.h"
#include "tables/instances/ids.h"
#include "tables/mini_games/ids.h"
#include "tables/module_rules.h"
#include "tables/special_items.h"
#include "tables/territory/ids.h"
#include "tables/territory/titles.h"
#include "territory/events.h"
#include "territory/registry.h"
#include "territory/tab/activity_column.h"
#include "territory/windows.h"

struct LordTopLayout {
    static constexpr auto kLayout = "territory/LandTop";
    Button *title, *travel, *buff;
    std::array<Button*, kDragons> dragons;
    Widget *holdings, *bounty;
    Image* title_icon;
    Label *castles, *towns, *villages, *mines, *warrants;
    Progress* warrant_bar;
    void bind(Binder& b) {
        b("Button_22", title)("Image_46", title_icon)("Image_di", holdings);
        b("Button_city/txt_count", castles)("Button_town/txt_count", towns);
        b("Button_village/txt_count", villages)("Button_mine/txt_count", mines);
        b("Button_taskTop", bounty)("Label_totalNum", warrants)("ProgressBar_27", warrant_bar);
        b("Button_youli", travel)("Button_buff", buff)("Button_d{n}", dragons);
    }
};

LordTop::LordTop(const Toggle& toggle) : ui_(std::make_unique<LordTopLayout>(load<LordTopLayout>(Fit::Own))) {
    set_name("LordTop");
    reach_across(*this);
    leftLayer = &add(make_node<ActivityColumn>(), 50);
    leftLayer->set_position({0, -leftLayer->size().h});
    ui_->title->on_click([] { create_lord_title(), events().raise(EVN_HIDE_AFFAIRS); });
    ui_->bounty->on_click([] { create_land_city_reward(), events().raise(EVN_HIDE_AFFAIRS); });
    ui_->holdings->on_click([] { show_holdings(); });
    ui_->travel->on_click([toggle] { toggle(LordAffairNode::Travel); });
    ui_->buff->on_click([toggle] { toggle(LordAffairNode::Buff); });
    for (Button* button : ui_->dragons) {
        button->on_click([toggle] {
            if (!get_modoule_openSt(SID_FIVE)) return show_tips_pop(35000077, "五龙未开启");
            toggle(LordAffairNode::Dragon);
        });
    }
    init_red_view(*this, "LordTop");
    update_red_func2(*ui_->bounty, RID_LDXS_405000);
    update_red_func2(*ui_->title, RID_LDJW_409000);

    listen(MINE_REF_TERDT, [this](const TerritoryChange& change) {
        if (change.territoryType == LAND_TYPE_CITY || change.territoryType == LAND_TYPE_MINE)
            updateViewInfo(), updateBtnVis();
    });
    listen(EVN_NEW_CASTLE, [this] { updateBtnVis(); });
    listen(MAIN_STATE_UPDATE, [this] { updateBtnVis(), show_dragons(); });
    listen(EVN_NEW_DAY, [this] { show_dragons(); });
    listen(EVN_TASK_BTN_STATE, [this](int32_t warrants) { updateTaskState(warrants); });
    listen(BAG_UPDATE, [this] {  // a reply may still be on its way that tells them
        after(
            1, [this] { compare_warrants(); }, "warrants");
    });
    on_message(*this, [this](const JxGetTotalTaskMsgAck& bounties) {
        if (bounties.mRet == 0) updateTaskState(bounties.mRwdCard);
    });
    on_message(*this, [this](const JxGetTitleInfoMsgAck& told) {
        if (const JXLandTitleCsv* title = get_land_title_data(told.mTitleId))
            ui_->title_icon->set_picture(title->picture());
    });
    updateViewInfo();
    updateBtnVis();
    show_dragons();
    updateTaskState(0);
    JexSendMsgToS(JxGetTotalTaskMsg{});
    JexSendMsgToS(JxGetTitleInfoMsg{get_role_id()});
}
LordTop::~LordTop() = default;

/// The one whose turn it is glows.
void LordTop::show_dragons() {
    const int32_t out = get_modoule_openSt(SID_FIVE) ? get_dragon_turn(get_server_day()) : 0;
    int32_t number = 0;
    for (Button* button : ui_->dragons) {
        button->remove_children();
        const DragonEntryCsv* dragon = get_dragon_csv(DRAGON_OFF + ++number);
        if (!dragon) continue;
        button->set_picture(dragon->getTopRes(number == out));
        if (number != out) continue;
        Node& glow = button->add(CreateSkeletonAnimation("atlres/uiskle/TT_longguang", dragon->getAnimateName(), true));
        glow.set_position({button->size().w / 2, button->size().h / 2});
        glow.set_scale(0.55f);
    }
}

void LordTop::update_lord_top_menu() { leftLayer->refresh(); }

std::vector<const Node*> LordTop::covering() const { return {this, &leftLayer->ground(), ui_->travel}; }

void LordTop::updateViewInfo() {
    ui_->castles->set_text(get_type_count(LAND_TYPE_CITY, CITY_TYPE_CASTLE).text());
    ui_->towns->set_text(get_type_count(LAND_TYPE_CITY, CITY_TYPE_TOWN).text());
    ui_->villages->set_text(get_type_count(LAND_TYPE_CITY, CITY_TYPE_VILLAGE).text());
    ui_->mines->set_text(get_type_count(LAND_TYPE_MINE).text());
}

void LordTop::updateBtnVis() {
    const bool could_travel = ui_->travel->visible();
    ui_->travel->set_visible(get_modoule_openSt(SID_MYGAME));
    ui_->bounty->set_visible(get_modoule_openSt(SID_TASK));
    if (ui_->travel->visible() && !could_travel) events().raise(EVN_SMALL_GAME_STATE);
}

/// Gifts bring some, too.
void LordTop::compare_warrants() const {
    if (get_battle_bag().get_my_unique_item(ITM_MY_TASK) != warrants_) JexSendMsgToS(JxGetTotalTaskMsg{});
}

void LordTop::updateTaskState(int32_t warrants) {
    warrants_ = warrants;
    const double most = std::max(get_const_value(MAX_TASK_NUM, 20000), 1.0);
    ui_->warrants->set_text(std::to_string(warrants));
    ui_->warrant_bar->run_to(static_cast<float>(warrants / most * 100), 0.4);
}
