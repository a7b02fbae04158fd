// The main stage's line-up, edited on the campaign's tab.

#include "battle/wall/team_editor.h"
#include "battle/world/world.h"
#include "common/cells/cell.h"
#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"
#include "engine/stage.h"
#include "net/login_inf.h"
#include "player/change_bag.h"
#include "protocol/hero.h"
#include "tests/game_test.h"

namespace {

struct LineUpTest : GameTest {
    static QvBatTeam& team() { return *change_battle_bag().get_main_bat_team(); }
    static int64_t in_slot(TeamMemberType group, int32_t slot) {
        const QvBagHERO* unit = team().get_team_hero(slot, group);
        return unit ? unit->get_db_id() : 0;
    }
    static std::string cell(int64_t unit) { return "TeamChange/hero_" + std::to_string(unit); }
    static bool stands_in_show(int64_t unit) {
        BattleField& field = GetBattleWorld("batAuto")->sim().field;
        return std::ranges::any_of(field.fighters, [&](const Fighter& one) {
            return one.state != FighterState::free && field.loadout(one).db_id == unit;
        });
    }
    static void edit(std::string_view slot) {
        tap(slot);
        pass(0.2);
    }
    static void close_editor() {
        tap_at({0.5f, 0.22f});
        pass(0.2);
    }
    /// One of this race who is of no member's like.
    static int64_t benched(int32_t race) {
        for (const QvBagHERO* hero : get_battle_bag().get_hero_of_race(race)) {
            if (!team().has_same_unit(TEAM_TYPE_HERO, hero->get_cfg_id()) && find(cell(hero->get_db_id())))
                return hero->get_db_id();
        }
        return 0;
    }
    int changes() const { return asked<JxCSTeamMdy>(); }
};

}  // namespace

TEST_F(LineUpTest, EveryKindIsChangedAndDraggedAndItOutlastsALogin) {
    enter();
    const int64_t first = in_slot(TEAM_TYPE_HERO, 1), second = in_slot(TEAM_TYPE_HERO, 2);
    const int before = changes();
    edit("guard02");
    ASSERT_TRUE(find("changeMask"));
    EXPECT_EQ(text("TeamChange/name"), "英雄");
    pass(1);
    const std::string life = text("txthp");

    tap("guard02");
    EXPECT_EQ(changes(), before + 1) << "who leaves is told at once";
    EXPECT_FALSE(stands_in_show(second));
    EXPECT_TRUE(text("difHP").starts_with("-"));
    pass(1.5);
    EXPECT_FALSE(find("difHP"));
    EXPECT_NE(text("txthp"), life);

    tap("race/btn_4");
    EXPECT_FALSE(find(cell(first)));
    const int64_t newcomer = benched(4);
    tap(cell(newcomer));
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 2), newcomer);
    EXPECT_TRUE(stands_in_show(newcomer));
    EXPECT_TRUE(text("difHP").starts_with("+"));
    EXPECT_EQ(changes(), before + 1);
    close_editor();
    EXPECT_FALSE(find("TeamChange") || find("changeMask"));
    EXPECT_EQ(changes(), before + 2) << "who comes, when the editor closes";

    for (const auto& [slot, unit] : {std::pair{"MyLead", 2004}, {"ArmY01", 4005}, {"build04", 8005}}) {
        edit(slot);
        tap(cell(unit));
        EXPECT_EQ(toast(), "队伍已满，无法加入新队员了") << slot;
        tap(slot);
        tap(cell(unit));
        close_editor();
        EXPECT_TRUE(stands_in_show(unit)) << slot;
    }

    const int64_t third_army = in_slot(TEAM_TYPE_EXFORCE, 3);
    drag("guard01", "guard06");
    drag("ArmY01", "ArmY03");
    drag("build04", "build02");
    drag("guard02", Vec2{0, 600});  // onto nothing
    EXPECT_FALSE(find("TeamChange"));
    const int32_t step = GetBattleWorld("batAuto")->sim().field.now;
    pass(0.3);
    EXPECT_GT(GetBattleWorld("batAuto")->sim().field.now, step) << "the show goes on";

    enter_again();
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 1), 0);
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 2), newcomer);
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 6), first);
    EXPECT_EQ(in_slot(TEAM_TYPE_LEAD, 1), 2004);
    EXPECT_EQ(in_slot(TEAM_TYPE_EXFORCE, 1), third_army);
    EXPECT_EQ(in_slot(TEAM_TYPE_EXFORCE, 3), 4005);
    EXPECT_EQ(in_slot(TEAM_TYPE_BUILD, 2), 8005);
}

TEST_F(LineUpTest, WhoHasComeDuringABreakCanBeChosenAtOnce) {
    enter();
    edit("guard06");
    HeroBagRecord newcomer = account.heroes.front();
    newcomer.mLogicId = 7777, newcomer.mHeroLv = 200;
    account.heroes.push_back(newcomer);
    reconnect();
    pass(5);
    EXPECT_TRUE(find(cell(newcomer.mLogicId)));
}

TEST_F(LineUpTest, TheWallFollowsWhatAnotherDeviceHasChanged) {
    enter();
    const int64_t hero = in_slot(TEAM_TYPE_HERO, 1);
    std::string& heroes = account.formations.front().mstrHero;
    ASSERT_TRUE(heroes.starts_with("1,"));
    heroes.front() = '6';
    reconnect();
    ASSERT_TRUE(wait_until([&] { return in_slot(TEAM_TYPE_HERO, 6) == hero; }, 15));
    EXPECT_TRUE(find("guard01/free"));
    drag("guard01", "guard03");
    EXPECT_EQ(std::ranges::count(team().mHero, hero, [](const auto& entry) { return entry.second.mDbID; }), 1);
}

TEST_F(LineUpTest, WhoGetsADraggedHerosPlaceIsntMoved) {
    enter();
    const int64_t first = in_slot(TEAM_TYPE_HERO, 1), second = in_slot(TEAM_TYPE_HERO, 2);
    const Vec2 from = find("guard01")->to_world({40, 40}), to = find("guard04")->to_world({40, 40});
    stage().finger_down(0, from);
    stage().finger_move(0, to);
    std::string& heroes = account.formations.front().mstrHero;  // as another device has them now
    heroes.at(heroes.find("|2,") + 1) = '1', heroes.front() = '2';
    servers.push(JxMsgTeamSC{.mTeamDT = account.formations, .mbEnd = 1});
    ASSERT_TRUE(wait_until([&] { return in_slot(TEAM_TYPE_HERO, 1) == second; }));
    pass(0.2);
    stage().finger_up(0, to);
    pass(0.2);
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 1), second);
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 2), first);
}

TEST_F(LineUpTest, WhoComesAfterTheLineUpTakesHisPlaceOnTheWall) {
    without_mood();
    servers.on([](const JexMsgHeroBagGet&) {});
    pass_gate();
    pass(8);
    ASSERT_TRUE(find("guard01/free"));
    servers.answer_as_usual<JexMsgHeroBagGet>();
    JexSendMsgToS(JexMsgHeroBagGet{get_role_id()});
    pass(1.5);
    ASSERT_NE(in_slot(TEAM_TYPE_HERO, 1), 0);
    EXPECT_TRUE(stands_in_show(in_slot(TEAM_TYPE_HERO, 1)));
}

TEST_F(LineUpTest, NobodyIsDraggedOverAHeroWhoIsStillOnHisWay) {
    enter();
    QvTeamDT team = account.formations.front();
    team.mstrHero += "6,7777,10101,40,5|";
    set_units_awaited(true);
    servers.push(JxMsgTeamSC{.mTeamDT = {team}});
    pass(1);
    const int64_t hero = in_slot(TEAM_TYPE_HERO, 1);
    drag("guard01", "guard06");
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 6), hero);
    EXPECT_TRUE(LineUpTest::team().has_team_member(TEAM_TYPE_HERO, 7777));
}

TEST_F(LineUpTest, ARefusedChangeIsTakenBack) {
    without_mood();
    enter();
    const int64_t hero = in_slot(TEAM_TYPE_HERO, 2);
    edit("guard02");
    servers.trouble.refuses = true;
    tap("guard02");
    close_editor();
    servers.trouble.refuses = false;
    EXPECT_TRUE(wait_until([&] { return in_slot(TEAM_TYPE_HERO, 2) == hero && stands_in_show(hero); }, 15));
}

TEST_F(LineUpTest, TwinsAndLinkedHeroesAreLocked) {
    constexpr int64_t kTwin = 900'001, kLinked = 900'002;
    enter();
    BatOBJBag& bag = change_battle_bag();
    const int64_t member = in_slot(TEAM_TYPE_HERO, 1);
    QvBagHERO twin(kTwin, bag.get_bag_hero(member)->get_cfg_id()), linked(kLinked, 10301);
    linked.mSoulConnID = member;
    twin.mHeroLv = twin.mHeroUseLv = linked.mHeroLv = linked.mHeroUseLv = 250;  // first after the members
    twin.mColor = linked.mColor = 15;
    bag.add_bag_hero(twin);
    bag.add_bag_hero(linked);

    edit("guard06");
    EXPECT_TRUE(find_as<Cell>(cell(member))->getIsSelect());
    for (const auto& [hero, why] : {std::pair{kTwin, "已加入同类型队员了"}, {kLinked, "虚空链接限制"}}) {
        tap(cell(hero));
        EXPECT_EQ(toast(), why);
        EXPECT_TRUE(find_as<Cell>(cell(hero))->is_locked());
    }
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 6), 0);
    tap(cell(member));
    tap(cell(kTwin));
    EXPECT_EQ(in_slot(TEAM_TYPE_HERO, 6), kTwin) << "into the slot that was touched, not the first free one";
}

TEST_F(LineUpTest, WhoHasGoneWithoutAWordIsNotFound) {
    enter();
    edit("guard06");
    const int64_t hero = in_slot(TEAM_TYPE_HERO, 1);
    const int32_t unit = get_battle_bag().get_bag_hero(hero)->get_cfg_id();
    auto& editor = *find_as<QvTeamEditor>("TeamChange");
    EXPECT_TRUE(editor.find_unit(unit));
    change_battle_bag().remove_bag_hero(hero);
    EXPECT_NE(editor.find_unit(unit), find(cell(hero)));
}

TEST_F(LineUpTest, TheMaskCoversTheHallAndGivesItBack) {
    enter();
    edit("guard06");
    drag("MyLead", Vec2{200, 0});
    EXPECT_EQ(text("TeamChange/name"), "英雄") << "a drag on the mask does nothing";
    tap("cityBTN");
    pass(0.2);
    EXPECT_FALSE(find("TeamChange"));
    EXPECT_EQ(get_menu_btm_name(), "batBTN");

    edit("guard06");
    switch_bottom_button("cityBTN");
    pass(0.5);
    EXPECT_FALSE(find("TeamChange"));
    tap("batBTN");
    EXPECT_EQ(get_menu_btm_name(), "batBTN");

    edit("guard06");
    find("TeamChange")->remove();  // with all other windows
    pass(0.1);
    EXPECT_FALSE(find("changeMask"));
}

TEST_F(LineUpTest, ASecondFingerLeavesADraggedHeroAlone) {
    enter();
    BattleWorld& show = *GetBattleWorld("batAuto");
    const auto place = [&] {
        const auto hero = std::ranges::find(show.sim().field.fighters, in_slot(TEAM_TYPE_HERO, 1),
                                            [&](const Fighter& one) { return show.sim().field.loadout(one).db_id; });
        return show.get_battle_obj(hero->id)->getPosition();
    };
    const Vec2 home = place(), slot = find("guard01")->to_world({40, 40});
    stage().finger_down(0, slot);
    stage().finger_move(0, slot + Vec2{0, 300});
    stage().finger_down(1, slot);
    stage().finger_up(0, slot + Vec2{0, 300});
    stage().finger_up(1, slot);
    EXPECT_EQ(place(), home);
}
