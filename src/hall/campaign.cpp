#include "hall/campaign.h"

#include <cmath>

#include "app/guide.h"
#include "app/timers.h"
#include "base/numbers.h"
#include "battle/world/world.h"
#include "common/flights.h"
#include "common/hub.h"
#include "engine/button.h"
#include "engine/label.h"
#include "hall/campaign_entries.h"
#include "hall/idle_battle.h"
#include "hall/level_bar.h"
#include "hall/main_start.h"
#include "hall/offline_box.h"
#include "hall/world.h"
#include "hall/world_news.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/needs.h"
#include "protocol/battle.h"

namespace {

constexpr float kBelowTopBar = 176;
constexpr int kPlaceHero = 47;  // where the novice guide waits for a free place on the wall

struct CampaignLayout {
    static constexpr auto kLayout = "BattleAuto";
    MainStartButtons start;
    CampaignEntriesUi entries;
    Label *txt_life, *txt_armour;
    void bind(Binder& b) {
        start.bind(b);
        entries.bind(b);
        b("txt_life", txt_life)("txt_armour", txt_armour);
    }
};

}  // namespace

QvAutoBattle::QvAutoBattle() {
    const auto ui = load<CampaignLayout>();
    set_name("QvAutoBattle");
    txt_life_ = ui.txt_life;
    txt_armour_ = ui.txt_armour;
    mBatCore = &add(make_node<IdleBattle>(size()), 50);
    mBatCore->on_drop([this, &goal = entries_](Vec2 place) {
        const Rect chest = goal->treasure().bounding_box();
        show_gold_drop(layout(), place, {chest.x + chest.w / 2, chest.y + chest.h / 2});
    });
    start_ =
        std::make_unique<MainStart>(ui.start, [this](const BatMsgSCStart& accepted) { begin_main_battle(accepted); });
    top_ = &add(make_node<LevelBar>(), 500);
    top_->set_anchor({0.5f, 1});
    top_->set_position({size().w / 2, size().h - kBelowTopBar});
    top_->on_retry([this] { auto_continue_battle(true); });
    entries_ = std::make_unique<CampaignEntries>(ui.entries, *this);

    player_needs().main_stage_shown = [] {
        if (QvAutoBattle* tab = get_auto_battle_scene()) tab->top_->update_lv_top();
    };
    listen(MAIN_STATE_UPDATE, [this] { entries_->update(); });
    listen(EVN_SHOW_JUMP, [this] { ref_main_jump_inf(); });
    listen(EVN_REF_TEAM, [this](TeamMemberType group) { refresh_team(group); });
    listen(EVN_GJ_PRIZE, [this](bool news) {
        entries_->choose_treasure();
        news ? create_offline_box() : update_offline_box();
    });
}
QvAutoBattle::~QvAutoBattle() = default;

// Coming and going ----------------------------------------------------------------------------------------------------

void QvAutoBattle::on_world_ready() {
    prepaire_battle_auto();
    set_visible(true);
}

void QvAutoBattle::set_visible(bool show) {
    TabScene::set_visible(show);
    mBatCore->set_bat_background(!show);
    if (!show) return;
    ref_main_jump_inf();
    top_->update_lv_top();
    entries_->update();
    show_castle();
    if (get_guide_instance().is_guide_step(kPlaceHero)) {
        get_guide_instance().send_guide_event(kPlaceHero, mBatCore->get_empty_hero_slot());
    }
    if (!take_full_castle()) return;
    add_common_timer(0.3, [] { create_offline_box(); });
}

void QvAutoBattle::prepaire_battle_auto() {
    mBatCore->prepaire();
    show_castle();
}

/// What the castle with all on its wall stands.
void QvAutoBattle::show_castle() {
    const BattleWorld* battle = mBatCore->world();
    const BattleObj* castle = battle ? battle->get_castle_obj() : nullptr;
    const auto number = [castle](int32_t property) {
        return get_num_show_by_type(castle ? std::round(castle->get_obj_prop(property)) : 0, NUM_SHOW_TYPE3);
    };
    txt_life_->set_text(number(PROP_MaxHP));
    txt_armour_->set_text(number(PROP_Armor));
}

void QvAutoBattle::enable_auto_battle(bool enable) {
    mBatCore->pause(!enable);
    layout().set_visible(enable);
    top_->set_visible(enable);
    if (enable) top_->update_lv_top();
}

/// The line-up has changed: whoever the player no longer has goes, the server hears of it, and others fight.
void QvAutoBattle::refresh_team(TeamMemberType group) {
    ref_main_jump_inf();
    QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team || !mBatCore->world()) return;
    if (group == TEAM_TYPE_ARCH) {
        mBatCore->update_archers();
    } else {
        if (team->remove_lost_members(group)) get_battle_bag().update_hero_used();
        if (team->clear_limit_soul()) update_pvp_def_team();
        team->send_team_to_server();
        mBatCore->update_members(group);
    }
    show_castle();
    events().raise(EVN_REF_POWER);
}

// The main stage ------------------------------------------------------------------------------------------------------

void QvAutoBattle::ref_main_jump_inf() {
    start_->ref_main_jump_inf();
    top_->show_difficulty(start_->get_jump_inf());
}

void QvAutoBattle::begin_main_battle(const BatMsgSCStart& accepted) {
    if (get_main_ctrl().onGoToMoudle(BAT_KND_MAIN, accepted.mBatUID)) enable_auto_battle(false);
}

void QvAutoBattle::auto_continue_battle(bool bGo) {
    if (bGo) return start_->click_battle_start(true);
    ref_main_jump_inf();
    layout().set_visible(true);
    top_->update_lv_top();
}

QvAutoBattle* get_auto_battle_scene() {
    const QvBatWorld* world = g_bat_world();
    return world ? dynamic_cast<QvAutoBattle*>(world->get_main_layer(get_scn_name("batBTN"))) : nullptr;
}
