// The campaign, and what opens from it.

#include <map>

#include "common/hub/campaign_tab.h"
#include "common/hub/hub.h"
#include "hall/level_bar.h"
#include "player/change_bag.h"
#include "standin/server.h"
#include "tables/hall/ids.h"
#include "tour.h"

namespace {

/// Shows the tab as a player at another stage has it, and then as it was.
void at_stage(const std::string& name, int32_t stage, const std::function<void(BatOBJBag&)>& change) {
    switch_bottom_button("batBTN");
    BatOBJBag& bag = change_battle_bag();
    const int32_t passed = bag.get_main_cur_wave();
    if (!bag.get_main_bat_team()) hands::lack("the main team");
    const QvBatTeam team = *bag.get_main_bat_team();
    const std::map<int64_t, QvBagHERO> units(bag.mHeros.begin(), bag.mHeros.end());
    const auto show = [&bag](int32_t which) {
        bag.set_main_cur_wave(which, bag.mBatCount);
        get_auto_battle_scene()->prepaire_battle_auto();
    };
    change(bag);
    show(stage);
    pass(14);
    await_pictures();
    take_picture(name);
    *bag.get_main_bat_team() = team;
    bag.mBatCount = 0;
    for (const auto& [id, unit] : units) *bag.get_bag_hero(id) = unit;
    show(passed);
    events().raise(POWER_UPDATE);
}

void see_other_players() {
    at_stage("campaign_stage_beginner", 1, [](BatOBJBag& bag) {
        QvBatTeam& team = *bag.get_main_bat_team();
        team.mHero.erase(team.mHero.upper_bound(2), team.mHero.end());
        team.mArmY = team.mBuild = team.mLead = {};
    });
    at_stage("campaign_stage_lost", 59, [](BatOBJBag& bag) { bag.mBatCount = 1; });
    at_stage("campaign_stage_skip", 102, [](BatOBJBag& bag) {
        for (auto& [id, unit] : bag.mHeros) {
            if (unit.is_unit_kind(OBJT_HERO)) unit.init_from_net({.mHeroLv = 200, .mColor = 14});
        }
    });
}

void see_grounds() {
    for (int32_t chapter = 1; chapter <= 6; ++chapter)
        at_stage("campaign_ground" + std::to_string(chapter), chapter * 10 - 8, [](BatOBJBag&) {});
}

void see_world_difficulty() {
    auto& bar = dynamic_cast<LevelBar&>(*get_auto_battle_scene()->find("BatLvTOP"));
    bar.show_difficulty({.mNextLv = 9999, .mAddDif = 1250, .mDaySvr = 1});
    tap("help");
}

const bool visits[] = {
    tour.visit_prepared(
        "campaign_world_difficulty", [](StandIn& servers) { servers.account.main_stage = 95; }, see_world_difficulty),
    tour.visit(
        "campaign_slot", [] { tap("guard06"); }, 0.3),
    tour.visit(
        "campaign_fight", [] { switch_bottom_button("batBTN"); }, 15),
    tour.visit("campaign_idle_rewards",
               [] {
                   switch_bottom_button("batBTN");
                   tap("btnJinB");
               }),
    tour.visit(
        "campaign_idle_taken",
        [] {
            tap("btnJinB");
            pass(0.5);
            tap("ok");
        },
        0.35),
    tour.visit("campaign_fast_idle", [] { get_main_ctrl().onGoToMoudle(SID_FASTGUAJI); }),
    tour.visit("campaign_stage", see_other_players),
    tour.visit("campaign_ground", see_grounds),
    tour.visit("campaign_with_debug",
               [] {
                   events().raise(EVN_DEBUG_OP, true);
                   tap("Debug03");
                   take_picture("campaign_with_debug_on");
                   tap("Debug03");
                   events().raise(EVN_DEBUG_OP, false);
               }),
};

}  // namespace
