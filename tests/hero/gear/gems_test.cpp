#include <limits>

#include "common/hub/red_dot.h"
#include "hero/details.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "standin/heroes.h"
#include "tables/gem.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tests/game_test.h"

namespace {

constexpr int64_t kHero = 14, kGem = 7001;
constexpr int32_t kBead = 90001, kDust = 106002;

/// The player has one new gem, and enough to raise it to the fifth level.
class Gems : public GameTest {
protected:
    void enter_with_gem() {
        enter([&] {
            account.gems = {{.mCfgID = kBead, .mDbID = kGem, .mCount = 1, .mDmDLv = 1, .mGrade = 1}};
            for (const auto& [item, count] : get_dmd_levels_cost(1, 5)) account.items[item] = count;
        });
    }
    static int32_t level() { return get_battle_bag().get_bag_dmd(kGem)->mDmDLv; }
    static double power() { return get_battle_bag().get_bag_hero(kHero)->get_unit_power(); }
};

}  // namespace

TEST_F(Gems, AGemGrowsAndItsWearerWithIt) {
    enter_with_gem();
    const int64_t gold = owned(ITM_MY_GOLD), dust = owned(kDust);
    createRoleDetailView(kHero, {}, Page_Equip);
    pass(1);
    tap("item7");
    const std::string listed = text("atkNum");
    tap("Button_equip");
    const double at_first = power();
    pass(1.5);
    EXPECT_TRUE(getRedDotState(RID_HERO_50131, kHero) && find("item7/redNdNa"));

    tap("item7");
    EXPECT_EQ(text("row_1/value"), listed) << "what it gives her";
    tap("btn_2");
    tap("Button_up");
    EXPECT_EQ(level(), 2);
    EXPECT_GT(power(), at_first);
    tap("btn_climb");
    EXPECT_TRUE(sees("LV:5"));
    confirm();
    EXPECT_EQ(level(), 5);
    EXPECT_EQ(owned(ITM_MY_GOLD) + owned(kDust), 0);
    tap("Button_up");
    EXPECT_EQ(toast(), "升级材料不足！");
    EXPECT_TRUE(dimmed("btn_climb"));
    pass(1.5);
    EXPECT_FALSE(getRedDotState(RID_HERO_50131, kHero));

    tap("btn_reset");
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(std::tuple(level(), owned(ITM_MY_GOLD), owned(kDust)), std::tuple(1, gold, dust));
    EXPECT_EQ(power(), at_first);
    EXPECT_FALSE(find("btn_reset"));
}

TEST_F(Gems, OnASlowLineTwoTouchesRaiseAGemOnce) {
    without_mood();
    enter_with_gem();
    show_dmd_view(kGem);
    servers.trouble.late = 2;
    for (const char* button : {"Button_up", "Button_up", "btn_climb"}) tap(button);
    EXPECT_TRUE(wait_until([] { return level() == 2; }));
    pass(3);
    EXPECT_EQ(asked<CSDmdOpt>(), 1);
    EXPECT_EQ(level(), 2);
    EXPECT_EQ(owned(ITM_MY_GOLD), get_dmd_levels_cost(2, 5)[0].mCount);

    account.gems[0].mDmDLv = 4;  // and the client doesn't know
    tap("Button_up");
    pass(5);
    EXPECT_EQ(toast(), "升级失败");
    EXPECT_EQ(owned(ITM_MY_GOLD), get_dmd_levels_cost(2, 5)[0].mCount);
}

TEST_F(Gems, AHigherGradeUsesUpOtherGems) {
    constexpr int32_t kStone = 90011, kGarnet = 90012, kRaw = 90901, kRainbow = 90902;  // of one job, and of none
    enter([&] {
        for (HeroBagRecord& hero : account.heroes) hero.mColor = HGID_7;  // nobody has a place for a gem
        account.gems = {{kStone, kGem, 1, 0, 7, 4}, {kStone, 2, 1, 0, 1, 1}, {kGarnet, 3, 1, 0, 1, 1},
                        {kGarnet, 4, 1, 0, 2, 1},   {kRaw, 5, 3, 0, 1, 1},   {kRainbow, 6, 3, 0, 1, 1}};
    });
    const auto gem = [](int64_t id) { return get_battle_bag().find_dmd(id); };
    show_dmd_grade_view(kGem);
    tap("place_3");  // the other raw gem
    servers.push(SCRefDmd{{account.gems[0]}});
    pass(1);  // late news leave it there
    tap("btn_raise");
    EXPECT_TRUE(wait_for("right/@5品"));
    tap_outside();
    EXPECT_TRUE(wait_until([&] { return gem(kGem)->mGrade == 5 && gem(6); }));
    EXPECT_EQ(gem(kGem)->mDmDLv, 7);
    EXPECT_FALSE(gem(2) || gem(3));
    EXPECT_TRUE(gem(4));  // somebody has worked on it
    EXPECT_EQ(std::pair(gem(5)->mCount, gem(6)->mCount), std::pair(int64_t{3}, int64_t{2}));

    tap("btn_raise");
    EXPECT_EQ(toast(), "条件不足");
    tap("btn_lower");
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(gem(kGem)->mGrade, 4);
}

TEST_F(Gems, AGemThatAHeroWaitsForIsUsedUpOnlyByATouch) {
    enter([&] { account.gems = {{kBead, kGem, 1, 0, 2, 1}, {kBead, 2, 1, 0, 1, 1}}; });
    show_dmd_grade_view(kGem);
    EXPECT_TRUE(find("place_1/plus") && dimmed("btn_raise"));
    tap("place_1");
    EXPECT_FALSE(find("place_1/plus") || dimmed("btn_raise"));
    tap("btn_raise");
    EXPECT_TRUE(wait_until([] { return get_battle_bag().find_dmd(kGem)->mGrade == 2; }));
}

TEST_F(Gems, TheWearersPageFollowsAGemThatChangesByItself) {
    without_mood();
    enter_with_gem();
    createRoleDetailView(kHero, {}, Page_Equip);
    pass(1);
    tap("item7");
    tap("Button_equip");
    pass(1.5);
    account.gems[0].mDmDLv = 4;
    servers.push(SCRefDmd{{account.gems[0]}});
    pass(1);
    EXPECT_EQ(level(), 4);
    EXPECT_TRUE(find("item7/@4级"));
}

TEST_F(Gems, MergingLosesNothing) {
    constexpr int32_t kDew = 90002, kRaw = 90901;
    enter([&] {
        account.gems = {{kBead, kGem, 1, 0, 1, 1}, {kBead, 2, 1, 0, 1, 1}, {kBead, 3, 1, 0, 1, 1},
                        {kBead, 4, 1, 0, 9, 1},    {kDew, 5, 1, 0, 1, 1},  {kDew, 6, 1, 14, 1, 1},
                        {kRaw, 7, 3, 0, 1, 1}};
        worn_by(*find_hero(account, kHero), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kDew, 6};
    });
    show_dmd_grade_view(4);
    servers.trouble.late = 1;
    tap("btn_merge");
    confirm();
    tap("btn_merge");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(wait_until([&] { return get_battle_bag().mDmds.size() == account.gems.size(); }));
    EXPECT_EQ(asked<CSDmdOpt>(), 1);
    // These grades take one gem each. The one on which somebody has worked is as it was, and so is the worn one.
    std::map<int32_t, int64_t> worth;
    for (const QvBagDmD* gem : get_battle_bag().get_dmd_ary_all()) worth[gem->mCfgID] += gem->mCount * gem->mGrade;
    EXPECT_EQ(worth, (std::map<int32_t, int64_t>{{kBead, 4}, {kDew, 2}, {kRaw, 3}}));
    EXPECT_EQ(get_battle_bag().get_bag_dmd(kGem)->mGrade, 3);
    EXPECT_EQ(get_battle_bag().get_bag_dmd(4)->mDmDLv, 9);
    EXPECT_EQ(get_battle_bag().get_bag_dmd(6)->mHeroID, kHero);

    tap("btn_merge");
    EXPECT_EQ(toast(), "不可合成");
}

TEST_F(Gems, ADotLeadsToWhatSpareGemsAreGoodFor) {
    int64_t other = 0;
    enter([&] {
        account.items[kDust] = 0;
        for (HeroBagRecord& hero : account.heroes)  // nobody else has a place for a gem
            hero.mColor = hero.mLogicId == kHero || &hero == &account.heroes[0] ? HGID_8 : HGID_7;
        other = account.heroes[0].mLogicId;
        account.gems = {{kBead, kGem, 1, kHero, 1, 1}, {kBead, 2, 1, 0, 1, 1}};
        worn_by(*find_hero(account, kHero), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kBead, kGem};
    });
    pass(1.5);
    const auto lit = [](int64_t hero) { return getRedDotState(RID_HERO_50131, hero); };
    EXPECT_TRUE(lit(other)) << "he could wear it";
    EXPECT_FALSE(lit(kHero)) << "so it isn't used up for his";
    createRoleDetailView(other, {}, Page_Equip);
    pass(1);
    tap("item7");
    const double bare = get_battle_bag().get_bag_hero(other)->get_unit_power();
    const std::string promised = text("ListView_6/#0/atkNum");
    tap("Button_equip");
    const double gained = get_battle_bag().get_bag_hero(other)->get_unit_power() - bare;
    EXPECT_NEAR(std::stod(promised), gained, 1) << "the list says what a gem does for this hero";
    servers.push(SCRefDmd{{account.gems.emplace_back(NetGem{kBead, 3, 1, 0, 1, 1})}});
    pass(1.5);
    EXPECT_TRUE(lit(kHero));
}

TEST_F(Gems, LevelsGradesAndGemsThatNoTableKnowsDoNoHarm) {
    constexpr int32_t kMost = std::numeric_limits<int32_t>::max(), kUnknown = 12345, kRaw = 90901;
    enter([&] {
        account.gems = {{kBead, 1, 1, 0, kMost, 1},     {kBead, 2, 1, 0, 1, kMost}, {kBead, 3, 1, 0, -kMost, -kMost},
                        {kBead, 4, 1, kHero, 0, kMost}, {kUnknown, 5, 1, 0, 1, 1},  {kRaw, 6, -1, 0, 0, 0}};
        worn_by(*find_hero(account, kHero), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kBead, 4};
        worn_by(*find_hero(account, kHero - 1), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kUnknown, 5};
    });
    const auto press = [](std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) {
            if (!find(button)) continue;
            tap(button);
            if (!box().empty()) confirm();
        }
    };
    for (const NetGem& gem : account.gems) {
        show_dmd_view(gem.mDbID);
        press({"Button_up", "btn_climb", "btn_reset"});
        show_dmd_grade_view(gem.mDbID);
        press({"place_1", "btn_raise", "btn_lower", "btn_merge"});
    }
    for (const int64_t hero : {kHero, kHero - 1}) {
        createRoleDetailView(hero, {}, Page_Equip);
        pass(1);
        press({"item7", "Button_replace"});
    }
    EXPECT_GT(power(), 0);
}
