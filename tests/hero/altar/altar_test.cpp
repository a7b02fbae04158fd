#include <numeric>

#include "common/cells/hero_grid.h"
#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "hero/altar/model.h"
#include "player/battle_bag.h"
#include "player/server_settings.h"
#include "protocol/hero_change.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/territory/land.h"
#include "tables/hero/ids.h"
#include "tables/special_items.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kWatchman = 10101, kHuntress = 10102, kKnight = 10105, kLegend = 10106, kSailor = 10201;
constexpr int64_t kTeamHero = 15;  // wears a whole set

struct Spare {
    int32_t unit, grade, level = 1, locked = 0;
};

class Altar : public GameTest {
protected:
    /// The team and the void heroes stay; these come in place of all others, numbered from 101.
    void enter_with(const std::vector<Spare>& spares, const std::function<void()>& prepare = {}) {
        enter([&] {
            std::erase_if(account.heroes, [](const HeroBagRecord& one) {
                return one.mLogicId > kTeamHero && one.mLogicId != kVoidHero && one.mLogicId != kOtherVoidHero;
            });
            for (HeroBagRecord& one : account.heroes) one.mColor = one.mLogicId <= kTeamHero ? 9 : one.mColor;
            int64_t id = 100;
            for (const auto& [unit, grade, level, locked] : spares) {
                account.heroes.push_back(
                    {.mLogicId = ++id, .mHeroLv = level, .mColor = grade, .mHeroId = unit, .mIsLock = locked});
            }
            if (prepare) prepare();
        });
    }

    static const QvBagHERO* held(int64_t id) { return get_battle_bag().get_bag_hero(id); }
    static std::string cell(int64_t id) { return "hero_" + std::to_string(id); }
    int requests() const { return asked<JexMsgHeroSendOPT>(); }
};

}  // namespace

TEST_F(Altar, AHeroIsPromotedWithWhatWasShownAndConfirmed) {
    // Grade 10 takes a copy of grade 5, one of the race of grade 6, and anybody of grade 5.
    enter_with({{kKnight, 10, 30}, {kKnight, 5, 1, 1}, {kKnight, 5}, {kLegend, 6, 1, 1}, {kSailor, 5, 20}});
    open(SID_ALTAR);
    EXPECT_EQ(text("xian/item1/selectNum"), "1/1");
    tap("btn_up");
    EXPECT_EQ(toast(), "升级材料不足！");

    tap("xian/item1"), tap("Panel_6/hero_103"), tap("btn_ok");
    add_hero(servers, kSailor, 2);
    pass(1);  // late news don't fill what he has emptied
    EXPECT_EQ(text("xian/item1/selectNum"), "0/1");
    tap("xian/item1"), tap("Panel_6/hero_103"), tap("btn_ok");

    tap("xian/item2");
    tap("Panel_6/hero_104");
    confirm();  // takes its lock off
    tap("Panel_6/hero_104");
    tap("btn_ok");
    tap("xian/item3");
    EXPECT_FALSE(find("Panel_6/hero_103"));  // the first slot has him
    tap("btn_cancel");                       // passes the locked copy by
    tap("btn_ok");

    add_hero(servers, kSailor, 2);
    pass(1);  // late news leave them all there
    tap("btn_up");
    EXPECT_TRUE(sees("包含升级过的英雄"));
    confirm();
    tap("btn_ok");
    EXPECT_TRUE(sees("神话级英雄"));
    EXPECT_EQ(requests(), 0);
    confirm();

    EXPECT_EQ(held(101)->mColor, 11);
    EXPECT_TRUE(held(102));
    EXPECT_FALSE(held(103) || held(104) || held(105) || find("listNode/hero_103"));
    pass(4);
    EXPECT_TRUE(sees("等级上限"));
    EXPECT_FALSE(find("panel_item_1"));
}

TEST_F(Altar, AConfirmationChecksItsHeroesAgainAndAsksOnce) {
    enter_with({{kWatchman, 3}, {kWatchman, 3}});
    open(SID_ALTAR, 101);
    tap("btn_up");
    servers.push(JexHeroLockRst{0, 102, 1});
    pass(1);
    tap("btn_ok");
    EXPECT_EQ(requests(), 0);

    servers.push(JexHeroLockRst{0, 102, 0});
    pass(1);
    find_hero(account, 102)->mIsLock = 1;  // only the server knows
    servers.trouble.late = 1;
    tap("btn_ok");
    tap("btn_ok");
    pass(1);
    EXPECT_EQ(requests(), 1);
    EXPECT_EQ(toast(), "升品失败");
    EXPECT_TRUE(find("panel_item_1"));
    EXPECT_FALSE(find("Image_29"));
}

TEST_F(Altar, WhatIsChosenForAPromotionThatHasBeenMadeIsDropped) {
    enter_with({{kKnight, 10}, {kKnight, 5}, {kHuntress, 6}, {kSailor, 5}});
    open(SID_ALTAR, 101);
    tap("xian/item2"), tap("Panel_6/hero_103"), tap("btn_ok");
    tap("xian/item3"), tap("Panel_6/hero_104");
    promote(servers, 101, {{102}, {103}, {104}});  // its answer comes late
    pass(1);
    tap("btn_ok");
    EXPECT_EQ(text("xian/item1/selectNum"), "0/1");
    EXPECT_EQ(text("xian/item2/selectNum"), "0/1");
}

TEST_F(Altar, OnlyDistinctHeroesOfEachGradeMakeAPromotion) {
    struct Case {
        std::vector<Spare> spares;
        bool can;
    };
    const Case cases[] = {
        {{{kKnight, 5}, {kHuntress, 6}, {kSailor, 5}}, true},
        {{{kKnight, 5}, {kHuntress, 6}, {kHuntress, 6}, {kHuntress, 6}}, false},  // the copy can't fill two slots
        {{{kKnight, 5}, {kSailor, 6}, {kSailor, 5}}, false},
        {{{kKnight, 5}, {kHuntress, 6}, {10001, 5}}, false},  // a void hero is no material
    };
    enter_with({{kKnight, 10}});
    for (const Case& row : cases) {
        std::vector<int64_t> added;
        for (const Spare& spare : row.spares) {
            add_hero(servers, spare.unit, spare.grade);
            added.push_back(account.next_id);
        }
        pass(1);
        EXPECT_EQ(altar_model().can_promote(101), row.can) << &row - cases;
        EXPECT_EQ(held(101)->getCanGradeUp(), row.can) << &row - cases;
        EXPECT_EQ(getRedDotState(RID_ALTAR_30303, 101), row.can) << &row - cases;
        decompose(servers, added);
        close_rewards();
    }
}

TEST_F(Altar, OneKeyPromotesTheTickedRowsAndNoLockedHeroGoes) {
    std::vector<Spare> spares(9, {kWatchman, 2});
    spares[1].locked = spares[2].locked = 1;
    enter_with(spares);
    open(SID_ALTAR);
    tap("btn_up1");
    EXPECT_EQ(rows("rows"), 3);
    tap("rows/#2/CheckBox_12");
    tap("btn_ok");
    EXPECT_EQ(requests(), 2);
    EXPECT_FALSE(find("rows") || find("Image_29"));
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(close_rewards());
    EXPECT_EQ(get_battle_bag().get_hero_color_of(kWatchman, 3).size(), 2u);
    EXPECT_EQ(get_battle_bag().get_hero_color_of(kWatchman, 2).size(), 5u);
    EXPECT_TRUE(held(102) && held(103));
}

TEST_F(Altar, ABatchThatIsNeverAnsweredSwallowsNoLaterResult) {
    without_mood();
    enter_with(std::vector<Spare>(4, {kWatchman, 3}));
    open(SID_ALTAR);
    servers.on([](const JexMsgHeroSendOPT&) {});
    tap("btn_up1");
    tap("btn_ok");
    tap_outside();
    servers.answer_as_usual<JexMsgHeroSendOPT>();
    tap("btn_up");
    tap("btn_ok");
    EXPECT_TRUE(find("Image_29"));
}

TEST_F(Altar, AResetGivesLevelsAndGearBackAndCostsFromALevelOn) {
    enter_with({{kWatchman, 9, 100}, {kHuntress, 9, 100}}, [&] { account.items[ITM_MY_GEMS] = 199; });
    const int32_t sword = get_battle_bag().get_equiped_id(kTeamHero, EP_WEAPON);
    const int64_t gold = owned(ITM_MY_GOLD);
    open(SID_ALTAR_MOD2, kTeamHero);
    EXPECT_EQ(text("btn_reset"), "免费重置");
    tap("btn_reset");
    confirm();
    pass(1.5);
    EXPECT_TRUE(sees("40级"));
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(held(kTeamHero)->mHeroLv, 1);
    EXPECT_TRUE(get_battle_bag().get_bag_equip(sword));
    EXPECT_EQ(owned(ITM_MY_GOLD) - gold, getLvUpCostAllItem(40)[0].mCount);
    EXPECT_FALSE(find(cell(kTeamHero)));

    for (const int64_t id : {101, 102}) {
        tap(cell(id));
        tap("btn_reset");
        if (id == 102) break;
        confirm();
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(toast(), "钻石不足");
    EXPECT_EQ(owned(ITM_MY_GEMS), 99);
    EXPECT_EQ(held(102)->mHeroLv, 100);
}

TEST_F(Altar, TheListBehindItFollowsWhoeverClosesIt) {
    enter_with({});
    switch_bottom_button("advBTN");
    open(SID_ALTAR_MOD2, kTeamHero);
    tap("btn_reset"), confirm();
    EXPECT_TRUE(close_rewards());
    close_windows_over_hall();  // a way to something else leads out
    EXPECT_EQ(text("heroes/" + cell(kTeamHero) + "/lv"), "lv:1");
}

TEST_F(Altar, TwentyAreDecomposedForWhatThePreviewSaid) {
    std::vector<Spare> spares(24, {kWatchman, 2, 11});
    spares[0].locked = 1;
    enter_with(spares);
    open(SID_ALTAR_MOD3);
    tap("hero_101");
    EXPECT_TRUE(sees("已上锁"));
    cancel();
    tap("btn_select");
    add_hero(servers, kSailor, 5);
    pass(0.5);  // late news leave them chosen
    EXPECT_EQ(text("selectTip"), "已选择：20/20");
    find_as<HeroGrid>("listNode")->jump_to(124);
    tap("hero_124");
    EXPECT_EQ(toast(), "选中数量已满");

    HeroIds gone(20);
    std::iota(gone.begin(), gone.end(), 104);  // two stay, so that one can rise by the other
    std::vector<ItemCount> expected = getDecomItems(gone);
    ASSERT_EQ(expected.size(), 4u);
    for (ItemCount& item : expected) item.mCount += owned(item.mCfgID);
    tap("btn_fenjie");
    EXPECT_TRUE(close_rewards());
    for (const auto& [item, count] : expected) EXPECT_EQ(owned(item), count) << item;
    EXPECT_TRUE(held(101) && held(102) && held(103) && held(124) && !held(123));
    EXPECT_TRUE(getRedDotState(RID_ALTAR_30303, 102));
    EXPECT_TRUE(dimmed("btn_fenjie"));
    tap("btn_fenjie");
    EXPECT_EQ(toast(), "请先选择要分解的英雄");

    tap("CheckBox_18");
    enter_again();
    EXPECT_EQ(get_setting_val(s_auto_fj), 1);
}

TEST_F(Altar, HeroesThatAreGoneLeaveTheTeamAndTheTemple) {
    enter_with({}, [&] { account.temple_cells[0].mHeroID = kTeamHero; });
    open(SID_ALTAR_MOD3);
    tap(cell(kTeamHero));
    EXPECT_TRUE(sees("已上阵、正在神殿中，确定"));
    confirm(), tap("btn_fenjie");
    EXPECT_TRUE(sees("珍贵的英雄"));
    confirm();
    EXPECT_FALSE(held(kTeamHero) || get_battle_bag().isValhallaHeroId(kTeamHero));
    EXPECT_EQ(account.formations[0].mstrHero.find(",15,"), std::string::npos);
    EXPECT_EQ(get_battle_bag().get_artifact_by_hero().size(), get_battle_bag().mArtifacts.size());
}

TEST_F(Altar, NobodyIsChosenWhoHasGoneWhileAQuestionWasOpen) {
    enter_with({});
    open(SID_ALTAR_MOD3);
    tap(cell(kTeamHero));
    decompose(servers, {kTeamHero});
    pass(1);
    confirm();
    EXPECT_EQ(text("selectTip"), "已选择：0/20");
}

TEST_F(Altar, WhoFightsOrIsInOfficeOrAwayIsTakenOnlyByHand) {
    enter_with({{kWatchman, 3}, {kWatchman, 3}, {kWatchman, 3}, {kSailor, 3}}, [&] {
        account.of<Land>().cities.begin()->second.mOwnerHeroID = 101;
        find_hero(account, 101)->mTerrAppoint = find_hero(account, 102)->mTerrtask = 1;
    });
    open(SID_ALTAR, 103);
    EXPECT_EQ(text("xian/item1/selectNum"), "0/1");
    EXPECT_TRUE(altar_model().can_promote(103));
    EXPECT_FALSE(getRedDotState(RID_ALTAR_30303, 103) || held(103)->getCanGradeUp());
    open(SID_ALTAR_MOD3);
    tap("btn_select"), tap("btn_fenjie");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(held(kTeamHero) && held(101) && held(102) && !held(104));
    EXPECT_TRUE(held(103)) << "the others could rise by him";

    tap(cell(101));
    EXPECT_TRUE(sees("正在城中任职"));
    cancel(), tap(cell(102)), cancel();
    EXPECT_EQ(text("selectTip"), "已选择：0/20");
    tap(cell(101)), confirm(), tap("btn_fenjie");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(held(101));
    EXPECT_EQ(account.of<Land>().cities.begin()->second.mOwnerHeroID, 0);
}

TEST_F(Altar, AVoidHeroSharesHisPartnersStandingUntilTheyPart) {
    enter_with({{kWatchman, 7, 55}, {kHuntress, 5}});
    const int64_t keys = owned(SOUL_KEY_ID), gems = owned(ITM_MY_GEMS);
    const auto standing = [] { return std::pair(held(kVoidHero)->mHeroLv, held(kVoidHero)->mColor); };
    const auto choose = [](int64_t partner) {
        tap("item_conn2");
        tap("Panel_6/" + cell(partner));
        tap("btn_ok");
    };
    open(SID_ALTAR, kVoidHero);
    tap("item_conn1");
    EXPECT_EQ(toast(), "需要先绑定英雄才能绑定秘钥");
    choose(101);
    tap("btn_conn");
    tap("btn_ok");
    EXPECT_EQ(standing(), std::pair(55, 7));
    pass(3);
    EXPECT_EQ(text("Image_29/txtGrade"), text("item_2/txtGrade"));
    tap_outside();

    for (const char* said : {"秘钥绑定成功", "秘钥解绑成功"}) {
        tap("item_conn1");
        tap("btn_ok");
        EXPECT_EQ(toast(), said);
    }
    EXPECT_EQ(owned(SOUL_KEY_ID), keys - 2);

    tap("item_conn1");  // the answer may come before the change that it speaks of
    servers.trouble.silent = true;
    tap("btn_ok");
    servers.push(JexMsgHeroOPTBack{.mLogicId = kVoidHero, .mOptType = HERO_PRO_SOULKEY});
    pass(0.2);
    servers.push(JexMsgHeroUpdate{
        .mLogicId = kVoidHero, .mOptType = HERO_PRO_SOULKEY, .mBody = HeroSoulKeyOpt{.mOptSoul = SOUL_ON}});
    pass(0.2);
    EXPECT_EQ(toast(), "秘钥绑定成功");
    servers.push(JexMsgHeroUpdate{
        .mLogicId = kVoidHero, .mOptType = HERO_PRO_SOULKEY, .mBody = HeroSoulKeyOpt{.mOptSoul = SOUL_OFF}});
    servers.trouble.silent = false;

    tap(cell(kOtherVoidHero));
    choose(102);  // for the other one: the break still names the linked partner
    tap(cell(kVoidHero));
    tap("btn_part");
    tap("btn_ok");
    EXPECT_EQ(standing(), std::pair(1, 4));
    EXPECT_EQ(held(101)->mSoulConnID, 0);
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 200);
    tap_outside();
    EXPECT_TRUE(find("item_conn2/Image_56"));
}

TEST_F(Altar, APartnerWhoIsUsedUpLeavesHisVoidHeroFree) {
    enter_with({{kWatchman, 4, 30}, {kHuntress, 5}});
    link_souls(servers, *find_hero(account, kVoidHero), {101, SOUL_ON});
    open(SID_ALTAR_MOD3);
    tap(cell(101)), confirm();
    tap("btn_fenjie");
    EXPECT_FALSE(held(101));
    EXPECT_EQ(held(kVoidHero)->mSoulConnID, 0);
    EXPECT_EQ(held(kVoidHero)->mHeroLv, 1);
    EXPECT_EQ(link_souls(servers, *find_hero(account, kVoidHero), {102, SOUL_ON}), GRANTED);
}
