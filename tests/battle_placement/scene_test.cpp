#include <ranges>

#include "battle/course/entry.h"
#include "battle/course/opponent.h"
#include "battle/course/unit_grid.h"
#include "battle/placement/placement.h"
#include "battle/world/world.h"
#include "common/cells/hero_grid.h"
#include "device/settings.h"
#include "engine/stage.h"
#include "player/change_bag.h"
#include "standin/battles.h"
#include "standin/neighbours.h"
#include "standin/teams.h"
#include "tables/robot/robot.h"
#include "tests/game_test.h"

namespace {

class PlacementTest : public GameTest {
protected:
    BattleEndCall note_end() {
        return [this](BattleOutcome result, auto&&...) { ends.push_back(result); };
    }
    void edit_defence() {
        ASSERT_TRUE(edit_copy_Team({.mCopyID = BAT_KND_PvP1}, nullptr, note_end()));
        pass(0.5);
    }
    PlacementScene& meet(const QvPlayerTeam& opponent, QvBatArg duel = {.mCopyID = BAT_KND_PvP1}) {
        duel.mBatMode = BMODE_PvP1;
        duel.mbPlyPK = true;
        PlacementScene& scene = *get_pvp_scene(run_pvp_battle(duel, nullptr, note_end()));
        scene.hide_pause_button();
        scene.set_pk_player(opponent);
        scene.init_pk_player();
        pass(0.5);
        return scene;
    }

    static QvPlayerTeam robot(int32_t number) {
        QvPlayerTeam team;
        team.init_robot_player(BAT_KND_PvP1, number, 900 + number);
        return team;
    }
    static BattleWorld& world() { return *GetBattleWorld("BatPvP"); }
    static std::vector<BattleObj*> units(bool own, int32_t kind) {
        std::vector<BattleObj*> found;
        for (const Fighter& fighter : world().sim().field.fighters) {
            BattleObj* object = world().get_battle_obj(fighter.id);
            if (object && (fighter.side == OWN_SIDE) == own && object->is_unit_kind(kind)) found.push_back(object);
        }
        return found;
    }
    /// Everybody's place, in whole units.
    static std::multiset<std::tuple<double, float, float>> own_places() {
        std::multiset<std::tuple<double, float, float>> places;
        for (const int32_t kind : {OBJT_HERO, OBJT_LEAD, OBJT_YJUN, OBJT_BUILD}) {
            for (const BattleObj* unit : units(true, kind)) {
                const Vec2 at = unit->getPosition();
                if (kind != OBJT_YJUN)
                    places.emplace(unit->get_obj_prop(PROP_CfgID), std::floor(at.x), std::floor(at.y));
            }
        }
        return places;
    }
    static QvBatTeam& defence() { return *change_battle_bag().get_team_by_type(TEAM_FOR_DEFEN, BAT_KND_PvP1); }
    static std::string cell(int64_t unit) {
        find_as<HeroGrid>("EditTeam/list")->jump_to(unit);
        pass(0.1);
        return "list/hero_" + std::to_string(unit);
    }

    std::vector<BattleOutcome> ends;
};

/// Lends three heroes: two of a kind, of whom one is wounded, and one who has fallen.
struct LendingHost final : PlacementHost {
    static constexpr int64_t kWounded = 777001, kTwin = 777002, kFallen = 777003;

    std::optional<std::vector<const QvBagHERO*>> on_pvp_editor_units(int32_t kind) override {
        if (kind != OBJT_HERO) return {};
        return std::vector<const QvBagHERO*>{&lent[0], &lent[1], &lent[2]};
    }
    const QvBagHERO* on_pvp_get_unit(int64_t unit) override {
        return unit >= kWounded && unit <= kFallen ? &lent[static_cast<size_t>(unit - kWounded)] : nullptr;
    }
    std::optional<double> get_per_hp(int64_t unit) override { return unit == kWounded ? 0.5 : unit == kTwin ? 1 : 0; }
    void on_pvp_battle_start(PlacementScene& scene) override {
        for (const BattleMember& hero : scene.get_bat_mbrs(OBJT_HERO)) {
            const BattleObj& object = *scene.get_cpp_world()->get_battle_obj(hero.mCppIDs.front());
            told += format_text("%d %.1f %.0f|",
                                {hero.mDbID, object.get_obj_prop(PROP_HpPer), object.get_obj_prop(PROP_CrrLvl)});
        }
    }
    void on_pvp_battle_finish(BattleOutcome, PlacementScene&) override { told += "finish"; }

    std::array<QvBagHERO, 3> lent{{{kWounded, 10101}, {kTwin, 10101}, {kFallen, 10102}}};
    std::string told;
};

TEST_F(PlacementTest, ADefenceIsEditedSavedAndFoundAgain) {
    enter(
        [&] { std::erase_if(account.formations, [](const QvTeamDT& team) { return team.mKindID == BAT_KND_PvP1; }); });
    edit_defence();
    const QvBatTeam& main = *get_battle_bag().get_main_bat_team();
    EXPECT_EQ(units(true, OBJT_HERO).size(), main.mHero.size());
    EXPECT_FALSE(find("btnStart") || find("btnUp") || find("tPower"));

    const std::vector<int64_t> listed = find_as<HeroGrid>("EditTeam/list")->seen();
    std::map<int32_t, int64_t> others;  // one of each kind
    for (const int64_t id : listed | std::views::take(15)) {
        const QvBagHERO& hero = *get_battle_bag().get_bag_hero(id);
        if (joining_of(defence(), hero) == Joining::free) others[hero.mCfgID] = id;
    }
    auto next = others.begin();
    while (units(true, OBJT_HERO).size() < MAX_GUARD) ASSERT_TRUE(tap(cell(next++->second)));
    const int64_t seventh = next->second;
    tap(cell(seventh));
    EXPECT_EQ(toast(), "队伍已满，无法加入新队员了");
    tap(cell(listed.front()));
    tap(cell(seventh));
    EXPECT_TRUE(find("placed_" + std::to_string(seventh)) && !find("placed_" + std::to_string(listed.front())));
    tap("race/btn_2");
    EXPECT_LT(find_as<HeroGrid>("EditTeam/list")->seen().size(), listed.size());

    tap("tabs/@领军");
    EXPECT_TRUE(dimmed("race/btn_1"));
    const int64_t leader = defence().mLead.at(1).mDbID;
    const auto leaders = get_battle_bag().get_units_by_kind(OBJT_LEAD);
    const int64_t other = leaders[leaders[0]->get_db_id() == leader]->get_db_id();
    tap(cell(other));
    ASSERT_EQ(units(true, OBJT_LEAD).size(), 1u);

    const int64_t first = defence().mBuild.at(1).mDbID, second = defence().mBuild.at(2).mDbID;
    drag("build01", "build02");
    EXPECT_EQ(text("title/name"), "建筑");

    std::string card;  // soldiers may stand in front of a hero, but not of all
    for (const BattleObj* figure : units(true, OBJT_HERO)) {
        const std::string hero = "placed_" + std::to_string(std::llround(figure->get_obj_prop(PROP_DbID)));
        find("mainpvp")->after(0.2, [&] { card += text("PropNd"); });
        hold(hero, 0.4);
        drag(hero, Vec2{0, 900});  // beyond the rectangle, and onto each other
    }
    EXPECT_NE(card, "");
    EXPECT_FALSE(find("PropNd"));
    pass(15);
    const auto before = own_places();

    tap("btnSave");
    EXPECT_EQ(toast(), "保存阵容成功");
    EXPECT_EQ(ends, std::vector{BATTLE_RESULT_ERR});
    EXPECT_FALSE(find("mainpvp"));

    enter_again();
    EXPECT_EQ(defence().mLead.at(1).mDbID, other);
    EXPECT_EQ(std::pair(defence().mBuild.at(2).mDbID, defence().mBuild.at(1).mDbID), std::pair(first, second));
    const int sent = asked<JxCSTeamMdy>();
    edit_defence();
    EXPECT_EQ(own_places(), before);
    tap("btnSave");
    EXPECT_EQ(asked<JxCSTeamMdy>(), sent);
}

TEST_F(PlacementTest, ANeighbourIsFetchedAndFought) {
    constexpr int64_t kHim = kFirstNeighbour + 30;
    enter(
        [&] { std::erase_if(account.formations, [](const QvTeamDT& team) { return team.mKindID == BAT_KND_PvP1; }); });
    QvPlayerTeam him;
    const auto complete = events().on(PVP_TEAM_EVENT, [&](const QvPlayerTeam& team) { him = team; });
    opponent_collector().fetch({.mUid = kHim, .mKindID = BAT_KND_PvP1});
    ASSERT_TRUE(wait_until([&] { return him.mPlyID == kHim; }));
    int64_t named = 0;
    on_battle_kind(servers, BAT_KND_PvP1, {.start = [&](const BatMsgCSStart& ask) {
                       named = std::get<QVBatArenaStartMsgArg>(ask.mStarArg).mTargetUid;
                       return BATTLE_RET_SUCCESS;
                   }});

    meet(him);
    const BattleTeam quick = *team_of_neighbour(account, kHim);
    ASSERT_EQ(units(false, OBJT_HERO).size(), quick.heroes.size());
    EXPECT_EQ(units(false, OBJT_HERO)[0]->get_obj_prop(PROP_CrrLvl), front_to_back(quick.heroes)[0].level);
    EXPECT_EQ(units(false, OBJT_LEAD).at(0)->get_obj_prop(PROP_CrrLvl), quick.leader.level);
    EXPECT_EQ(units(false, OBJT_BUILD).at(0)->get_obj_prop(PROP_CrrLvl), quick.buildings[0].level);
    tap("btnUp");
    pass(0.2);
    for (const char* bonus : {"Atr1", "Atr2"}) {
        tap(bonus);
        EXPECT_TRUE(find("QvAtrTeam")) << bonus;
        tap_outside();
    }
    EXPECT_FALSE(get_battle_bag().get_defence_team(BAT_KND_PvP1));

    tap("btnStart");
    ASSERT_TRUE(wait_for("btnFast"));
    EXPECT_EQ(named, kHim);
    EXPECT_FALSE(find("btnPause"));
    EXPECT_EQ(defence().mHero.size(), units(true, OBJT_HERO).size());
    pass(0.3);
    tap("btnFast");
    EXPECT_EQ(LCGetUserCfgInt("FastMode", 0), 1);
    world().set_fast_mode(8);
    ASSERT_TRUE(wait_until([&] { return !ends.empty(); }, 60));
    EXPECT_NE(ends[0], BATTLE_RESULT_ERR);
    EXPECT_EQ(asked<BatMsgCSOver>(), 1);
}

TEST_F(PlacementTest, AnOpponentWhoStaysIncompleteIsGivenUp) {
    enter();
    int64_t failed = 0;
    const auto hears = events().on(PVP_TEAM_FAILED, [&](int64_t player) { failed = player; });
    servers.on([](const JexUserHeroGetReq&) {});
    opponent_collector().fetch({.mUid = kFirstNeighbour, .mKindID = BAT_KND_PvP1});
    ASSERT_TRUE(wait_until([&] { return failed == kFirstNeighbour; }));
    EXPECT_FALSE(opponent_collector().get_cur_pvp_player());
}

TEST_F(PlacementTest, ARefusedStartLeavesThePlacementAsItIs) {
    enter();
    BattleCode code = BATTLE_RET_SYSDATA;
    on_battle_kind(servers, BAT_SKND_PvP1, {.start = [&](const BatMsgCSStart& ask) {
                       EXPECT_EQ(std::get<QVBatScoreStartMsgArg>(ask.mStarArg).mTargetHeroes.size(), 6u);
                       return code;
                   }});
    PlacementScene& scene = meet(robot(1), {.mCopyID = BAT_SKND_PvP1});
    tap("btnStart");
    EXPECT_EQ(toast(), "进入战斗失败，请稍后再试");
    pass(0.3);
    EXPECT_FALSE(find("EditTeam"));
    code = BATTLE_RET_SUCCESS;
    tap("btnStart");
    EXPECT_EQ(scene.phase(), BattlePhase::Running);
    EXPECT_FALSE(scene.replay_battle());
}

TEST_F(PlacementTest, WhoeverIsHeldAtTheStartIsPutDownOnHisOwnHalf) {
    enter();
    on_battle_kind(servers, BAT_SKND_PvP1, {});
    const PlacementScene& scene = meet(robot(1), {.mCopyID = BAT_SKND_PvP1});
    const auto at = [](std::string_view path) {
        const Node& node = *find(path);
        return node.to_world({node.size().w / 2, node.size().h / 2});
    };
    const BattleObj& hero = *units(true, OBJT_HERO).front();
    const Vec2 held = at("placed_" + std::to_string(std::llround(hero.get_obj_prop(PROP_DbID))));
    const Vec2 start = at("btnStart");
    stage().finger_down(0, held);
    stage().finger_move(0, held + Vec2{0, 700});
    stage().finger_down(1, start);
    stage().finger_up(1, start);
    ASSERT_TRUE(wait_until([&] { return scene.phase() == BattlePhase::Running; }));
    EXPECT_LT(hero.getPosition().y, 960);
    stage().finger_up(0, held + Vec2{0, 700});
}

TEST_F(PlacementTest, ADuelNeedsSomebodyWhoFights) {
    enter([&] {
        std::erase_if(account.formations, [](const QvTeamDT& team) { return team.mKindID == BAT_SKND_PvP1; });
        account.formations.push_back({.mTeamID = 77, .mKindID = BAT_SKND_PvP1});
    });
    on_battle_kind(servers, BAT_SKND_PvP1, {});
    const PlacementScene& scene = meet(robot(1), {.mCopyID = BAT_SKND_PvP1});
    tap("btnStart");
    EXPECT_EQ(toast(), "请先带上英雄或建筑");
    tap(cell(get_battle_bag().get_units_by_kind(OBJT_HERO).front()->get_db_id()));
    tap("btnStart");
    EXPECT_EQ(scene.phase(), BattlePhase::Running);
}

TEST_F(PlacementTest, AnOpponentsBadMembersCostOnlyThemselves) {
    enter();
    QvPlayerTeam him = robot(20);
    QvBatTeam& team = him.mArryT.front();
    team.mHero[1].mPosX = 100, team.mHero[1].mPosY = 200;
    team.mHero[2].mPosY = 1e30;
    team.mHero[3].mDbID = 5;
    team.mHero[4].mDbID = team.mBuild.begin()->second.mDbID;
    team.mArmY[1].mPosX.reset();  // nobody after him comes
    meet(him, {.mCopyID = BAT_KND_PvP1, .mbGodMod = true});

    ASSERT_EQ(units(false, OBJT_HERO).size(), 3u);
    EXPECT_EQ(units(false, OBJT_HERO)[0]->getPosition(), (Vec2{175, 1448}));
    EXPECT_EQ(units(false, OBJT_LEAD).size(), 1u);
    EXPECT_TRUE(units(false, OBJT_YJUN).empty() && units(false, OBJT_BUILD).empty());
    EXPECT_TRUE(units(true, OBJT_HERO).empty() && units(true, OBJT_ARCHER).empty());
    EXPECT_FALSE(find("EditTeam") || find("btnStart") || find("bPower"));
    tap("backBTN");
    EXPECT_EQ(ends, std::vector{BATTLE_RESULT_ERR});
}

TEST_F(PlacementTest, ALentHeroFightsWoundedAlsoInAReplayAndLeavingIsADefeat) {
    on_battle(servers, eBATTLE_COPY_YIJI, {});  // it may begin without a run through the relics
    enter();
    LendingHost host;
    ASSERT_TRUE(run_pvp_copy({.mCopyID = 20200, .mLvMoreH = 10}, &host, note_end(), "cny/"));
    pass(0.5);
    EXPECT_FALSE(find("tWallHP"));
    for (const int64_t hero : {host.kFallen, host.kWounded, host.kTwin}) tap(cell(hero));
    EXPECT_EQ(toast(), "已加入同类型队员了");
    const auto before = own_places();
    const size_t archers = units(true, OBJT_ARCHER).size();

    tap("btnStart");
    pass(6);
    tap("btnPause");
    tap("Replay");
    EXPECT_EQ(own_places(), before);
    EXPECT_EQ(units(true, OBJT_ARCHER).size(), archers);
    EXPECT_EQ(asked<BatMsgCSStart>(), 1);

    tap("btnPause");
    tap("Leave");
    pass(1);
    EXPECT_EQ(host.told, "777001 0.5 11|777001 0.5 11|finish");
    EXPECT_EQ(ends, std::vector{BATTLE_RESULT_LOSE});
}

TEST_F(PlacementTest, ADeveloperFightsHisOwnMirror) {
    enter();
    LCSetUserCfgBool("DebugOn", true);
    meet(robot(1));
    tap("DebugCpy3");
    for (const int32_t kind : {OBJT_HERO, OBJT_LEAD, OBJT_YJUN, OBJT_BUILD, OBJT_ARCHER})
        EXPECT_EQ(units(false, kind).size(), units(true, kind).size()) << kind;
}

TEST_F(PlacementTest, EveryRobotIsAboutAsStrongAsItSays) {
    enter();  // the player's temple and runes add nothing to others
    ASSERT_FALSE(get_all_robots().empty());
    for (const QvRobotDT& row : get_all_robots()) {
        const double power = power_of(*team_of_robot(row.mRobotId));
        EXPECT_NEAR(row.mRobPower, power, 0.2 * power) << row.mRobotId;
    }
}

}  // namespace
