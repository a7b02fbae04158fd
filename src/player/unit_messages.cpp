#include <algorithm>

#include "base/game_text.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/change_bag.h"
#include "player/hand_downs.h"
#include "player/hero_update.h"
#include "player/messages.h"
#include "player/popups.h"
#include "tables/castle/ids.h"

// Of the messages about training and buildings some are about an opponent; whoever asked for those listens too.

namespace {

/// How many of the main stage's line-up are still on their way.
int64_t count_absent(TeamMemberType group) {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team) return 0;
    return std::ranges::count_if(*team->get_team_members(group),
                                 [](const auto& entry) { return !get_battle_bag().get_bag_hero(entry.second.mDbID); });
}

/// A list of units may come after the line-up that names them: the wall shows who has arrived.
void take_units(const std::function<void()>& take) {
    std::map<TeamMemberType, int64_t> before;
    for (const TeamMemberType group : kTeamGroups) before[group] = count_absent(group);
    take();
    for (const auto& [group, absent] : before) {
        if (count_absent(group) < absent) send_ref_battle_team_event(group);
    }
}

void hear_heroes(QvMsgNode& world) {
    world.on([](const JexMsgHeroBagInit& page) { take_units([&] { change_battle_bag().initHeroBag(page); }); });
    world.on([](const JexMsgHeroUpdate& change) { run_hero_update_func(change_battle_bag(), change); });
    world.on([](const JexMsgBagAddBack& bought) {
        if (bought.mRet != 0) return;
        change_battle_bag().mHBagULimit = bought.mAllGridNum;
        events().raise(HERO_NUM_UPDATE);
    });
    world.on([](const JexHeroLockRst& done) {
        QvBagHERO* hero = done.mRet == 0 ? change_battle_bag().get_bag_hero(done.mHeroId) : nullptr;
        if (!hero) return;
        hero->mLockSt = done.mLockSt;
        events().raise(HERO_DATA_EVENT);
    });
}

void hear_training(QvMsgNode& world) {
    world.on([](const JexGetTrainingEntityMsgAck& list) {
        if (list.mUid != get_role_id()) return;
        take_units([&] { change_battle_bag().initTrainingInfo(list); });
        change_battle_bag().update_hero_used();
    });
    world.on([](const JexRltTrainEntityXSC& one) {
        if (one.mUid == get_role_id()) change_battle_bag().initTrainingInfo(one);
    });
    world.on([](const JexTrainingOpMsgAck& done) { change_battle_bag().updateTrainingInfo(done); });
}

void hear_buildings(QvMsgNode& world) {
    world.on([](const JexGetBuildMsgAck& list) {
        if (reply_failed("on_msg_552", list.mRet)) return;
        change_battle_bag().set_achieve_pt(list.mAchievePointLeave);
        take_units([&] { change_battle_bag().init_build_list(list.mBuildList); });
        change_battle_bag().update_hero_used();
        for (const int32_t building : list.mBuildList) {
            JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = building, .mUid = get_role_id()});
        }
    });
    world.on([](const JexBuildDetailMsgAck& detail) {
        if (reply_failed("on_msg_564", detail.mRet) || detail.mUid != get_role_id()) return;
        if (QvBagHERO* building = change_battle_bag().init_build_obj(detail.mBuildingID)) {
            building->update_build_base(detail.mLevel, detail.mStrTechInfo);
            building->update_hero_power();
        }
        change_battle_bag().set_achieve_pt(detail.mTechPointLeave);
        init_red_dots(RID_BUILD_309009);
        init_red_dots(RID_BUILD_309008);
    });
    world.on([](const JexBuildUpMsgAck& done) {
        if (reply_failed("on_msg_554", done.mRet)) return;
        change_battle_bag().set_achieve_pt(done.mTechPointLeave);
        QvBagHERO* building = change_battle_bag().init_build_obj(done.mBuildingID);
        if (!building) return;
        building->update_build_lv(done.mNewLevel);
        building->update_hero_power();
    });
    world.on([](const JexTalentUpMsgAck& done) {
        if (reply_failed("on_msg_556", done.mRet)) return;
        QvBagHERO* building = change_battle_bag().init_build_obj(done.mBuildingID);
        if (building) building->update_tech_lv(done.mTechID, done.mNewLevel);
        change_battle_bag().set_achieve_pt(done.mTechPointLeave);
    });
    world.on([](const JexTalentResetMsgAck& done) {
        if (reply_failed("on_msg_558", done.mRet)) return;
        BatOBJBag& bag = change_battle_bag();
        bag.set_achieve_pt(bag.mAchievePoint + done.mTechPointRet);
        if (QvBagHERO* building = bag.get_bag_hero(done.mBuildingID)) {
            for (auto& [talent, points] : building->mTechInfoList) points = 0;
        }
        JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = done.mBuildingID, .mUid = get_role_id()});
    });
}

/// Another device may have changed the line-up: the wall follows it.
void take_formations(const JxMsgTeamSC& page) {
    BatOBJBag& bag = change_battle_bag();
    const QvBatTeam* main = bag.get_main_bat_team();
    const auto before = main ? std::optional(*main) : std::nullopt;
    bag.init_teams(page);
    if (page.isLast()) bag.update_hero_used();
    for (const TeamMemberType group : kTeamGroups) {
        main = bag.get_main_bat_team();
        if (!before || !main) return;
        const TeamGroup &then = *before->get_team_members(group), &now = *main->get_team_members(group);
        if (is_diffrent_between(then, now) || is_diffrent_between(now, then)) send_ref_battle_team_event(group);
    }
}

void hear_formations(QvMsgNode& world) {
    world.on(take_formations);
    world.on([](const JxTeamMdySC& done) {
        if (done.mRet == 0) return change_battle_bag().update_hero_used();
        show_tips_pop(get_game_text(2176, "编队变更失败"));
        events().raise(EVN_GETS_EVN);  // who fights where is what the server knows
    });
    world.on([](const JxTeamPowerSC&) {});  // says nothing new
}

}  // namespace

void hear_unit_messages(QvMsgNode& world) {
    hear_heroes(world);
    hear_training(world);
    hear_buildings(world);
    hear_formations(world);
}
