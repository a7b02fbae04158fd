// Somebody is shown around, and touches nothing but what the guide shows.

#include <array>
#include <cstdio>
#include <cstdlib>
#include <ostream>
#include <set>
#include <tuple>

#include "app/events.h"
#include "base/clock.h"
#include "base/random.h"
#include "battle/course/battle_options.h"
#include "battle/world/world.h"
#include "common/guide/chains.h"
#include "common/guide/guide.h"
#include "common/hub/tab_scene.h"
#include "common/popups/reward_window.h"
#include "device/settings.h"
#include "engine/stage.h"
#include "player/change_bag.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "protocol/battle.h"
#include "protocol/player_info.h"
#include "standin/heroes.h"
#include "standin/profile/guide_book.h"
#include "standin/territory/land.h"
#include "tests/game_test.h"
#include "tests/hands/guided.h"
#include "tests/hands/within_reach.h"

namespace {

enum class Mishap { None, LineBreaks, Restart, Refusal, Strays, Rages };

void PrintTo(Mishap mishap, std::ostream* out) {
    *out << std::array{"None", "LineBreaks", "Restart", "Refusal", "Strays", "Rages"}[static_cast<size_t>(mishap)];
}

/// Each guide, begun by somebody who has seen all others; and at every step of it the same mishap, once.
class Guided : public GameTest, public testing::WithParamInterface<std::tuple<int32_t, Mishap>> {
protected:
    GuideBook& book = account.of<GuideBook>();
    LogCapture log;

    void enter_guided(int32_t guide) {
        game_clock().set_device(1'750'420'000);  // a Friday at noon, when every feature is open
        await_guide(servers, guide);
        enter();
        watch();
        begin_guide(guide);
    }

    void meet(Mishap mishap) {
        if (shown_ == 0 || !met_.insert(shown_).second) return;
        switch (mishap) {
            case Mishap::None: break;
            case Mishap::LineBreaks: reconnect(); break;
            case Mishap::Restart: enter_again(), watch(); break;
            case Mishap::Refusal:
                servers.trouble.refuses = true;
                follow_guide();
                servers.trouble.refuses = false;
                break;
            case Mishap::Strays:
                stage().press_back();
                pass(0.5);
                if (!box().empty()) cancel();
                switch_bottom_button(met_.size() % 2 ? "advBTN" : "cityBTN");
                pass(0.5);
                break;
            case Mishap::Rages: touch_everything(); break;
        }
    }

    /// Whatever is within reach, and the back key, faster than anything can come to rest.
    void touch_everything() {
        for (int touches = 0; touches < 12; ++touches) {
            const auto widgets = within_reach();
            if (!widgets.empty()) flick(centre_of(*widgets[dice_.next() % widgets.size()]));
            if (touches % 5 == 4) stage().press_back();
            pass(0.05 * static_cast<double>(dice_.next() % 8));
        }
        for (int boxes = 0; boxes < 3 && !box().empty(); ++boxes) cancel();  // not out of the game
    }

private:
    void watch() {
        shown_ = 0;
        steps_ = events().on(EVN_GUIDE_SHOWN, [this](const GuideShown& step) {
            shown_ = step.on ? step.step : 0;
            if (step.on && std::getenv("NEWCOMER_DIARY"))
                std::printf("%6.1f  step %d\n", game_clock().steady(), shown_);
        });
        lost_ = events().on(EVN_LORD_GUIDE, [](const int32_t& site) {
            if (!std::getenv("NEWCOMER_DIARY")) return;
            std::printf("%6.1f  looks for %d. Within reach: %s\n", game_clock().steady(), site,
                        names_within_reach().c_str());
        });
    }

    Random dice_{static_cast<uint64_t>(std::get<0>(GetParam()))};
    Subscription steps_, lost_;
    int shown_ = 0;
    std::set<int> met_;
};

TEST_P(Guided, ToTheEnd) {
    const auto [guide, mishap] = GetParam();
    enter_guided(guide);
    EXPECT_TRUE(follow_guide_to_end(3600, [&] { meet(mishap); })) << describe_screen() << names_within_reach();
    if (mishap == Mishap::Rages) return;  // he may have given up, or have done it all by chance
    EXPECT_TRUE(read_guide_marks(book.marks).contains(guide)) << book.step << describe_screen() << names_within_reach();
    EXPECT_FALSE(log.has("given up")) << log.text();
}
INSTANTIATE_TEST_SUITE_P(All, Guided,
                         testing::Combine(testing::Values(30200, 10501, 10402, 30300, 20000, 10503, 20800, 21100, 20400,
                                                          10403, 20900, 20200, 20100, 21900, 21300, 40000, 40100,
                                                          10801),
                                          testing::Values(Mishap::None, Mishap::LineBreaks, Mishap::Restart,
                                                          Mishap::Refusal, Mishap::Strays, Mishap::Rages)));

/// What he has in the territory is known when he gets there.
TEST_F(GameTest, NobodyTakesAVillageTwice) {
    await_guide(servers, 20000);
    account.of<Land>().cities[11301] = {.mLv = 2};
    enter();
    std::set<int> steps;
    const Subscription shown = events().on(EVN_GUIDE_SHOWN, [&](const GuideShown& step) { steps.insert(step.step); });
    EXPECT_TRUE(follow_guide_to_end()) << describe_screen();
    EXPECT_EQ(steps, std::set{130});
    EXPECT_TRUE(read_guide_marks(account.of<GuideBook>().marks).contains(20000));
}

/// The lesson after it spends a part of that.
TEST_F(GameTest, WhatAVillageBringsIsShownBeforeTheGuideGoesOn) {
    constexpr int kRaisesIt = 138;
    await_guide(servers, 20000);
    enter();
    bool seen = false;
    const Subscription shown = events().on(EVN_GUIDE_SHOWN, [&](const GuideShown& step) {
        if (step.on && step.step == kRaisesIt) EXPECT_TRUE(seen);
    });
    EXPECT_TRUE(follow_guide_to_end(1200, [&] { seen |= is_reward_window_show(); })) << describe_screen();
    EXPECT_TRUE(seen);
}

TEST_F(GameTest, AFullWallIsNotFilledAgain) {
    await_guide(servers, 30200);
    add_hero(servers, 10104, 5);
    std::string wall;
    for (size_t place = 0; place < account.heroes.size(); ++place) {
        HeroBagRecord& hero = account.heroes[place];
        hero.mHeroLv = 5;
        wall += std::to_string(place + 2) + "," + std::to_string(hero.mLogicId) + "," + std::to_string(hero.mHeroId) +
                ",5,5|";
    }
    account.formations.front().mstrHero = wall;
    account.main_stage = 1;
    account.of<GuideBook>().step = 8;
    enter();
    std::set<int> steps;
    const Subscription shown = events().on(EVN_GUIDE_SHOWN, [&](const GuideShown& step) { steps.insert(step.step); });
    EXPECT_TRUE(follow_guide_to_end()) << describe_screen();
    EXPECT_EQ(steps, (std::set{50, 90})) << "another battle, and the last words";
}

TEST_F(GameTest, WhoComesBackIsNotToldAgain) {
    await_guide(servers, 30200);
    enter();
    ASSERT_TRUE(wait_until([] { return follow_guide() && get_guide_instance().is_guide_step(2); }, 10));
    enter_again();
    ASSERT_TRUE(wait_for("GuideInst/finger", 5));
    EXPECT_TRUE(get_guide_instance().is_guide_step(2)) << "the words of the first step are behind him";
}

TEST_F(GameTest, TheServerKnowsWhereHeStandsAndMayPutHimElsewhere) {
    await_guide(servers, 30200);
    enter();
    auto& book = account.of<GuideBook>();
    servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::GUIDESTEP, 40});
    EXPECT_TRUE(wait_until([] { return get_guide_instance().is_guide_step(40); }, 2));
    tap("btmBTN/advBTN");
    tap("heroes/hero_11");
    EXPECT_TRUE(wait_until([] { return get_guide_instance().is_guide_step(42); }, 2));
    servers.trouble.late = 1;
    tap("btnLevelUp");
    pass(0.5);
    EXPECT_TRUE(get_guide_instance().g_guide_show()) << "no news come between a touch and its answer";
    servers.trouble.late = 0;
    EXPECT_TRUE(wait_until([&] { return book.step == 43; }, 2)) << "told when the level has come";

    servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::GUIDESTEP, 52});
    EXPECT_TRUE(wait_until([] { return get_guide_instance().is_guide_step(52); }, 2));
}

TEST_F(GameTest, OnANewPhoneHeGoesOnAlsoWhenTheServerIsSlowToSayWhere) {
    await_guide(servers, 30200);
    account.main_stage = 1;
    account.of<GuideBook>().step = 40;
    servers.on([](const JexMsgPlayerInfo&) {});
    enter();
    servers.answer_as_usual<JexMsgPlayerInfo>();
    JexSendMsgToS(JexMsgPlayerInfo{account.role_id});
    EXPECT_TRUE(wait_until([] { return get_guide_instance().get_guide_step() != 0; }, 2));
    EXPECT_EQ(get_guide_instance().get_guide_step(), 40);
}

TEST_F(GameTest, SwitchedOffTheGuideLeavesThePlayerFree) {
    await_guide(servers, 30200);
    enter();
    ASSERT_TRUE(wait_until([] { return get_guide_instance().g_guide_show(); }, 2));
    for (const bool on : {false, true}) {
        LCSetUserCfgBool("GuideOn", on);
        pass(0.2);
        EXPECT_EQ(get_guide_instance().g_guide_show(), on);
    }
    events().raise(EVN_GUIDE_CLOSE);
    pass(0.1);
    EXPECT_TRUE(get_guide_instance().is_guide_close() && get_guide_instance().get_guide_step() == 0);
    tap("btmBTN/advBTN");
    EXPECT_TRUE(find("heroes"));
}

/// The town stays where the player has left it, unless that hides the house from him.
TEST_F(GameTest, OnlyAHouseBehindTheTownsButtonsIsBroughtForward) {
    await_guide(servers, 10402);
    enter();
    for (const std::string left_at : {"jzHJiuD", "jzXunL"}) {
        switch_bottom_button("cityBTN");
        events().raise(CITY_MOVE_MAP, left_at);
        const Node& institute = *find("jzJianZ");
        const auto place = [&] { return institute.to_world({0, 0}).x; };
        const float before = place();
        ASSERT_TRUE(wait_until([] { return get_guide_instance().is_guide_step(922) && find("GuideInst/finger"); }));
        EXPECT_EQ(place() < before, left_at == "jzXunL") << before << ' ' << place();
        enter_again();
    }
}

/// The new level is celebrated when he is back in the hall, not over the window that he was led to.
TEST_F(GameTest, NothingIsCelebratedOverALesson) {
    await_guide(servers, 10402);
    account.castle_level = 1;
    enter();
    ASSERT_TRUE(get_guide_instance().enable_guide_after_battle(BAT_KND_MAIN, BATTLE_RESULT_WIN));
    PLAY_LEVEL_UP.ask();
    ASSERT_TRUE(wait_until([] { return follow_guide() && get_guide_instance().get_guide_step() == 0; }, 60));
    EXPECT_EQ(account.castle_level, 2);  // others, who have raised theirs, aren't asked to
    pass(3);
    EXPECT_FALSE(find("lvAni"));
    tap("Button_get");
    go_back();
    EXPECT_TRUE(wait_for("lvAni", 1.5));
}

/// A newcomer who has never dressed anybody.
TEST_F(GameTest, ADefeatLeadsToTheArmourThatLiesInTheBag) {
    constexpr int32_t kArmour = 502010;
    await_guide(servers, 40100);
    account.items = {{kArmour, 1}};
    for (HeroBagRecord& hero : account.heroes) worn_by(hero, ETYPE_COMMON, 0) = {};
    enter();
    begin_guide(40100);
    EXPECT_TRUE(follow_guide_to_end()) << describe_screen();
    EXPECT_EQ(owned(kArmour), 0) << "somebody wears it";
}

/// Their buttons come with the fight, which waits until one is pressed.
TEST_F(GameTest, ABattlesOptionsAreShownWhenTheyOpen) {
    await_guide(servers, 30300);
    account.of<GuideBook>().marks += "30300";
    enter();
    for (const int32_t passed : {GUIDE941_LVL_PASS, GUIDE931_LVL_PASS}) {
        account.main_stage = passed;
        change_battle_bag().set_main_cur_wave(passed, 0);
        tap("btnStart");
        ASSERT_TRUE(wait_for("GuideInst/finger", 15)) << passed << describe_screen();
        const double stands = GetBattleWorld("batMain")->get_run_time();
        pass(1);
        EXPECT_EQ(GetBattleWorld("batMain")->get_run_time(), stands);
        follow_guide();
        EXPECT_EQ(get_fast_mul(), 2);
        EXPECT_EQ(GetBattleWorld("batMain")->is_auto_mode(), passed == GUIDE931_LVL_PASS);
        pass(1);
        EXPECT_GT(GetBattleWorld("batMain")->get_run_time(), stands);
        GetBattleWorld("batMain")->ntf_debug_finish(true);
        ASSERT_TRUE(wait_for("OverVictory"));
        pass(2.5);
        tap_outside();
    }
}

}  // namespace
