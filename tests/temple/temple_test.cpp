#include "standin/temple/temple.h"

#include "app/remind_once.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/hub/city_windows.h"
#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "player/battle_bag.h"
#include "standin/deeds.h"
#include "standin/hero/growth.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "tables/castle/ids.h"
#include "tables/temple/ids.h"
#include "temple/rules.h"
#include "temple/slots.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kSlotCrystal = 112000, kStarDust = 112001, kDew = 112002, kSword = 501010;

struct TempleTest : GameTest {
    TempleTest() { AUTO_OPEN_CRYSTAL_TIPS() = true; }

    static void visit(int32_t page) {
        create_temple_view(page);
        pass(0.5);
    }
    /// From 1, as the player counts them.
    static std::string slot(int place) {
        return "ListView_40/rows/#" + std::to_string((place - 1) / 5) + "/cellItem" +
               std::to_string((place - 1) % 5 + 1);
    }
    static const QvBagHERO& hero(int64_t id) { return *get_battle_bag().get_bag_hero(id); }
};

TEST_F(TempleTest, SlotsAreBoughtAndLendTheirLevel) {
    enter([&] { account.items[kSlotCrystal] = 11 + 12 + 5, account.items[ITM_MY_GEMS] = 200; });
    EXPECT_TRUE(getRedDotState(RID_YLSD_304002));
    AUTO_OPEN_CRYSTAL_TIPS() = false;
    open(SID_YLSD);
    pass(0.3);
    EXPECT_EQ(text("Label_tips"), "是否花费23共鸣水晶立即解锁2个槽位？");
    tap("Button_sure");
    EXPECT_EQ(text("Label_selectValue"), "2/7");
    EXPECT_FALSE(getRedDotState(RID_YLSD_304002));

    tap(slot(9));
    EXPECT_EQ(toast(), "请先解锁前面的槽位");
    tap(slot(8));
    tap("CheckBox_prop/tick_place");
    tap("Button_sure");
    EXPECT_EQ(toast(), "共鸣水晶不足");
    tap("CheckBox_diamond/tick_place");
    tap("Button_sure");
    EXPECT_EQ(owned(ITM_MY_GEMS), 25);

    tap(slot(3));
    const int64_t first = crystal_candidates()[0], second = crystal_candidates()[1];
    servers.trouble.late = 1;
    tap("Button_sure");
    tap("hero_" + std::to_string(second));  // too late
    ASSERT_TRUE(wait_for("Label_upLevel"));
    EXPECT_EQ(find_as<HeroNode>("Image_hero")->getData().mDbID, first);
    EXPECT_EQ(hero(first).mHeroUseLv, get_battle_bag().getVahaHeroLv());
    go_back();

    tap("Button_sortType");
    tap("Button_quality");
    EXPECT_EQ(text("Label_typeValue"), "按品质排序");
    EXPECT_EQ(crystal_slots().slots().front().mHeroID, first);
}

TEST_F(TempleTest, ALowHeroGainsTheTemplesLevel) {
    enter();
    visit(1);
    tap(slot(3));
    find_as<HeroGrid>("ListView_105")->jump_to(kLowHero);
    tap("hero_" + std::to_string(kLowHero));
    tap("Button_sure");
    EXPECT_EQ(text("Label_nowLevel") + text("Label_upLevel"), "Lv.1Lv.40");
    EXPECT_EQ(hero(kLowHero).mHeroUseLv, 40);
}

TEST_F(TempleTest, TheCastleWaitsForTheTempleAndGoesOnWhenThatHasRisen) {
    enter([&] {
        account.castle_level = 200, account.temple_level = 151;
        account.of<TempleRecords>().charges = kChargesALevel;
        for (const ItemCount& cost : hall_step(151, kChargesALevel, 300).costs)
            account.items[cost.mCfgID] = cost.mCount;
    });
    open(SID_BUILD);
    tap("BtnGO");
    tap("Panel_up/Button_up");
    go_back();
    EXPECT_FALSE(find("BtnGO"));
    EXPECT_TRUE(find("CastleUpGrade/Button_up"));
}

TEST_F(TempleTest, ASlotCoolsWhenItsHeroLeaves) {
    enter([&] {
        account.items[ITM_MY_GEMS] = 20;
        for (const auto& [place, cell] : account.temple_cells) {
            if (HeroBagRecord* guest = find_hero(account, cell.mHeroID))
                worn_by(*guest, ETYPE_COMMON, 0) = {ETYPE_COMMON, kSword};
        }
    });
    visit(1);
    for (const int place : {1, 2}) {
        const int64_t guest = crystal_slots().slots()[static_cast<size_t>(place - 1)].mHeroID;
        tap(slot(place));
        if (place == 2) tap("Button_cb");  // he keeps what he wears
        tap("Button_sure");
        EXPECT_TRUE(text(slot(place) + "/Label_time").starts_with("2"));
        EXPECT_EQ(hero(guest).get_hero_equip(EP_WEAPON)->mCfgID, place == 2 ? kSword : 0);
    }

    account.items[ITM_MY_GEMS] = 0;  // which the client doesn't know
    tap(slot(1));
    tap("Button_sure");
    EXPECT_TRUE(find(slot(1) + "/Label_cold"));
    account.items[ITM_MY_GEMS] = 20;
    tap("Button_sure");
    EXPECT_TRUE(find(slot(1) + "/Image_add"));

    reconnect();
    EXPECT_EQ(text("Label_selectValue"), "0/5");
    const int before = asked<JexOpHeroMsg>();
    pass_time(servers, 86'400);
    pass(3);
    EXPECT_FALSE(find("Label_cold"));
    EXPECT_LE(asked<JexOpHeroMsg>(), before + 1);  // the new day's answer may have said it before
}

TEST_F(TempleTest, AfterTheBreakthroughTheHallHasALevelOfItsOwn) {
    without_mood();
    std::vector<int64_t> priests;
    enter([&] {
        priests = priests_of(account);
        for (const int64_t id : priests) find_hero(account, id)->mHeroLv = 240;
        for (const ItemCount& cost : hall_step(240, kChargesALevel, 300).costs)
            account.items[cost.mCfgID] = cost.mCount * 11;
    });
    int castle_told = 0;
    const auto listener = events().on(EVN_REF_CAST, std::function<void()>([&] { ++castle_told; }));
    visit(1);
    tap("Button_break");
    EXPECT_TRUE(find("cloneModel1") && !find("Panel_up"));
    ASSERT_TRUE(wait_for("Panel_up"));
    EXPECT_FALSE(find("cloneModel1"));
    EXPECT_EQ(text("Label_selectValue"), "8/11");
    EXPECT_EQ(crystal_slots().slots().front().mHeroID, std::ranges::min(priests));
    EXPECT_EQ(crystal_slots().next_slot_number(), 6);

    for (int i = 0; i < kChargesALevel; ++i) tap("Button_up");
    EXPECT_EQ(text("Button_up"), "升级");
    tap("Button_up");
    EXPECT_EQ(text("Image_lvBg"), "等级241/300");
    for (const int64_t id : priests) EXPECT_EQ(hero(id).mValLv, 241);
    tap("Button_up");
    EXPECT_TRUE(toast().ends_with("不足"));
    go_back();
    EXPECT_EQ(castle_told, 1);
}

TEST_F(TempleTest, GrowthLeavesCrystalsThatRaiseStatues) {
    enter([&] { account.items[get_shx_item_id(SHENX_HERO)] = 0; });
    visit(2);
    pass(2);
    const int32_t waiting = get_shenx_data(SHENX_HERO).mPntGets;
    EXPECT_GE(rows("lst"), 6);
    servers.trouble.late = 1;
    tap_outside();
    tap("drop");
    EXPECT_FALSE(find("lst")) << "they are on their way";
    EXPECT_TRUE(wait_until([&] { return owned(get_shx_item_id(SHENX_HERO)) == waiting; }));
    servers.trouble.late = 0;

    const double power = get_battle_bag().statue_power(SHENX_HERO);
    servers.trouble.late = 1;
    tap("Button_up");
    tap("Button_up");
    tap("Item2");
    pass(1);
    EXPECT_TRUE(sees("神像等级： +1"));
    EXPECT_EQ(text("Item1/CurLv"), "2级");
    EXPECT_GT(get_battle_bag().statue_power(SHENX_HERO), power);
    tap("Button_up");
    EXPECT_EQ(toast(), "材料不足，无法对 远征军神像 升级");

    ++account.heroes.back().mColor;
    did(servers, Deed::HeroPromoted);
    EXPECT_EQ(account.statues[SHENX_HERO].mShows.size(), 1);
}

TEST_F(TempleTest, SourcesRiseAsFarAsTheTemple) {
    enter([&] { account.magic[5] = shared_level_of(account) / 4 - 1, account.items[kDew] = 1000; });
    const int32_t level = account.magic[5];
    visit(3);
    EXPECT_TRUE(getRedDotState(RID_YLSD_304006, 5));
    tap("Panel_btn1");
    ASSERT_TRUE(wait_for("Button_up"));
    for (int rise = 0; rise < 2; ++rise) tap("Button_up"), pass(1);  // its light keeps the fingers away
    tap("BtnGO");
    pass(2);
    EXPECT_TRUE(find("Label_selectValue"));
    tap("Button_magic");
    EXPECT_EQ(text("Panel_btn1/Label_desc"), "王权之源Lv:" + std::to_string(level + 2));
    EXPECT_EQ(get_battle_bag().magic_row(5)->mPartLv, level + 2);
    EXPECT_FALSE(getRedDotState(RID_YLSD_304006, 5));
}

TEST_F(TempleTest, WhoLeavesByAWayToSomethingElseFindsOutsideWhatHasGrown) {
    enter([&] { account.magic[5] = 1, account.items[kDew] = 1000; });
    switch_bottom_button("advBTN");
    const auto order = [] { return find_as<HeroGrid>("heroes")->seen(); };
    const std::vector<int64_t> before = order();
    visit(1);
    tap(slot(3));
    find_as<HeroGrid>("ListView_105")->jump_to(kLowHero);
    tap("hero_" + std::to_string(kLowHero));
    tap("Button_sure");
    go_back();
    tap("Button_magic");
    tap("Panel_btn1");
    ASSERT_TRUE(wait_for("Button_up"));
    tap("Button_up");
    close_windows_over_hall();
    EXPECT_NE(order(), before) << "a hero stands higher by now";
    EXPECT_TRUE(wait_until([] { return get_battle_bag().magic_row(5)->mPartLv == 2; }));
}

TEST_F(TempleTest, AnOpenSourceLearnsOfALevelWhoseReplyWasLost) {
    enter();
    visit(3);
    tap("Panel_btn1");
    ASSERT_TRUE(wait_for("Button_up"));
    const int32_t level = ++account.magic[5];
    reconnect();
    EXPECT_EQ(text("Label_level"), std::to_string(level) + "级");
}

TEST_F(TempleTest, NobodyWaitsForALightThatHeDoesntSee) {
    without_mood();
    enter([&] {
        account.items[kDew] = 1000;
        for (const int64_t id : priests_of(account)) find_hero(account, id)->mHeroLv = 240;
    });
    visit(3);
    tap("Panel_btn1");
    ASSERT_TRUE(wait_for("Button_up"));
    servers.trouble.late = 0.8;
    tap("Button_up");
    go_back();
    pass(1);
    tap("Button_hero");
    tap("Button_break");
    tap("Button_star");
    pass(1);
    tap("Button_hero");
    EXPECT_EQ(text("Label_selectValue"), "8/11");
}

TEST_F(TempleTest, StarsAreLitInTheirOrder) {
    enter([&] { account.stars.starTempleList[0] = {102, 5, 10}, account.items[kStarDust] = 10'000; });
    visit(4);
    tap("Panel_btn1");
    tap("star_104");
    EXPECT_EQ(text("Label_tips"), "前置未满级");
    go_back();
    tap("star_103");
    EXPECT_EQ(text("Button_up"), "激活");
    for (int level = 0; level < 50; ++level) {
        if (level == 10) EXPECT_EQ(text("Button_up"), "突破");
        tap("Button_up");
    }
    EXPECT_EQ(text("Label_nextLv"), "MAX");
    EXPECT_FALSE(find("Button_up"));
    EXPECT_FALSE(getRedDotState(RID_YLSD_304004, 1));
    go_back();
    tap("star_104");
    EXPECT_EQ(text("Label_tips"), "英灵殿等级需240级");
    go_back();
    tap("Button_detail");
    EXPECT_EQ(text("Panel_attr2/txt_front"), std::to_string(5 * 150));  // not the sum of three stars' rows
}

TEST_F(TempleTest, ANewcomersTempleIsEmptyButWhole) {
    enter_as_newcomer([&] { account.main_stage = 36; });
    visit(1);
    EXPECT_EQ(text("Label_selectValue"), "0/3");
    tap(slot(1));
    EXPECT_TRUE(find("emptyNode") && !find("Button_sure"));
    go_back();
    tap("Button_shenX");
    EXPECT_EQ(text("Panel_attr1/txt_front"), "0");
    EXPECT_FALSE(getRedDotState(RID_YLSD_304001));
}

}  // namespace
