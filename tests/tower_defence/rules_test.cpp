#include "tower_defence/battle/rules.h"

#include <gtest/gtest.h>

#include "tables/tower_defence/chapters.h"

TEST(TdRules, WhatAFingerMeansWhenItLeavesTheMap) {
    using enum TdRelease::Deed;
    const struct {
        const char* what;
        TdTouch touch;
        int32_t ground;
        bool in_gather;
        TdRelease follows;
    } cases[] = {
        {"gathering inside the area", {TD_TCH_MEET}, 0, true, {false, TdMark::gather, set_gather}},
        {"gathering outside it", {TD_TCH_MEET}, 0, false, {false, TdMark::cross, stop_leader}},
        {"gathering in the water", {TD_TCH_MEET}, 200, true, {false, TdMark::cross, stop_leader}},
        {"the leader dragged to free ground", {TD_TCH_MOVE, 2, true}, 100, false, {false, TdMark::none, move_leader}},
        {"to where nobody stands", {TD_TCH_MOVE, 2, true}, 120, false, {false, TdMark::none, stop_leader}},
        {"the leader only touched", {TD_TCH_MOVE, 2, false}, 0, false, {false, TdMark::none, let_leader_go}},
        {"a tap away from him", {TD_TCH_MOVE, 0, false}, 0, false, {true, TdMark::none, let_leader_go}},
        {"a stroke into the water", {TD_TCH_MOVE, 0, true}, 200, false, {false, TdMark::cross, stop_leader}},
        {"a skill", {TD_TCH_SKIL, 0, true}, 0, false, {false, TdMark::click, nothing}},
    };
    for (const auto& one : cases)
        EXPECT_EQ(judge_td_release(one.touch, one.ground, one.in_gather), one.follows) << one.what;
}

TEST(TdRules, StarsGoByTheLivesThatAreLeft) {
    const QvTdLvCFG level{.mLifes = 20};
    for (const auto& [lives, stars] : {std::pair{20, 3}, {18, 3}, {17, 2}, {10, 2}, {9, 1}, {1, 1}})
        EXPECT_EQ(level.make_td_stars(true, lives), stars) << lives;
    EXPECT_EQ(level.make_td_stars(false, 20), 0);
}

TEST(TdRules, SkillsGrowUpToTheirCap) {
    TdSkill skill{.mMaxCD = 10, .mCurTM = 10, .growth = {0.1, 0.3}};
    for (const double factor : {1.0, 1.1, 1.2, 1.3, 1.3}) EXPECT_NEAR(skill.use(1), factor, 1e-9);
    EXPECT_FALSE(skill.is_ready());
}

TEST(TdRules, TimesAndMaximaOfZeroDivideNothing) {
    EXPECT_EQ(TdSkill{}.percent(), 100);
    EXPECT_EQ(QvTdChapCFG::StarCount{}.percent(), 0);
    TdRevival revival(0);
    revival.begin();
    EXPECT_TRUE(revival.pass(0.02));
    EXPECT_FALSE(revival.pass(0.02));
}
