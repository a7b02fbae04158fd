#include "castle/castle.h"

#include "app/on_message.h"
#include "castle/next_steps.h"
#include "castle/pages.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"
#include "common/popups/tab_window.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/castle/ids.h"

namespace {

/// Another number whenever one of the player's units of this kind has grown.
int64_t growth_of(int32_t kind) {
    int64_t growth = 0;
    for (const QvBagHERO* unit : get_battle_bag().get_units_by_kind(kind)) {
        growth += unit->mHeroLv + unit->mLeaderLv;
        for (const auto& [talent, points] : unit->mTechInfoList) growth += int64_t{talent} * points;
    }
    return growth;
}

/// The idle battle shows them anew when the window closes.
void bring_to_wall(TabWindow& window, int32_t kind, TeamMemberType group) {
    window.tell_at_closing([kind] { return growth_of(kind); }, [group] { send_ref_battle_team_event(group); });
}

Owned<CityWindow> make_institute(int32_t page) {
    std::vector<WindowTab> tabs = {
        {BTAG_CASTLE, SID_BUILD + int{BTAG_CASTLE}, "Button_castle", "institute/jz_icon_1", RID_BUILD_309002,
         make_castle_page},
        {BTAG_RUNE, SID_BUILD + int{BTAG_RUNE}, "Button_rune", "institute/jz_icon_2", RID_BUILD_309004, make_rune_page},
        {BTAG_BUILD, SID_BUILD + int{BTAG_BUILD}, "Button_build", "institute/jz_icon_3", RID_BUILD_309003,
         make_building_page},
    };
    // Only a window that is open already turns to the runes.
    auto window = make_node<TabWindow>(std::move(tabs), page == BTAG_RUNE ? BTAG_CASTLE : page, BTAG_CASTLE);
    window->tell_at_closing([] { return get_battle_bag().get_castle_level(); },
                            [] {
                                events().raise(EVN_REF_TRAIN);
                                events().raise(EVN_REF_RUNE);
                                send_ref_battle_team_event(TEAM_TYPE_HERO);  // with them the wall's life and armour
                            });
    bring_to_wall(*window, OBJT_BUILD, TEAM_TYPE_BUILD);
    return window;
}

Owned<CityWindow> make_training_ground(int32_t page) {
    std::vector<WindowTab> tabs = {
        {TTAG_LEAD, SID_TRAIN + int{TTAG_LEAD}, "Button_lead", "training/xlc_icon_1", RID_TRAIN_306002,
         make_leader_page},
        {TTAG_ARCHER, SID_TRAIN + int{TTAG_ARCHER}, "Button_archer", "training/xlc_icon_2", RID_TRAIN_306003,
         make_archer_page},
        {TTAG_ARMY, SID_TRAIN + int{TTAG_ARMY}, "Button_army", "training/xlc_icon_3", RID_TRAIN_306004, make_army_page},
    };
    auto window = make_node<TabWindow>(std::move(tabs), page, TTAG_ARCHER);
    bring_to_wall(*window, OBJT_ARCHER, TEAM_TYPE_ARCH);
    bring_to_wall(*window, OBJT_YJUN, TEAM_TYPE_EXFORCE);
    bring_to_wall(*window, OBJT_LEAD, TEAM_TYPE_LEAD);
    return window;
}

/// Also where the player has closed everything before the answer came.
void post_newcomers(BaseNode& castle) {
    on_message(castle, [](const JexTrainingOpMsgAck& done) {
        if (done.mRet == 0 && done.mOptType == TrainingOpType::UNLOCK) take_free_post(done.mEntityID);
    });
    on_message(castle, [](const JexBuildUpMsgAck& done) {
        if (done.mRet == 0 && done.mNewLevel == 1) take_free_post(done.mBuildingID);
    });
}

}  // namespace

void add_castle() {
    add_city_window(SID_BUILD, make_institute);
    add_city_window(SID_TRAIN, make_training_ground);
    add_castle_reds();
    on_game_world(post_newcomers);
    keep_known(JexGetCastleMsg{}, {.at_start = 0.16});
}
