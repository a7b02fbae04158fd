#include "castle/runes/rune_views.h"
#include "player/battle_bag.h"
#include "protocol/rune.h"
#include "tables/castle/ids.h"
#include "tables/rune.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kWater = 3;

/// Life for heroes by groups 1 and 5, attack by group 2; the higher group is the better one.
RuneAdded extra_of(int32_t group, int64_t value, int32_t target = 1) {
    return {.mExtraId = group, .mAttrColor = 1, .mTarget = target, .mAttr = {group == 2 ? 102 : 101, value, 2, 0}};
}

JexRuneStruct water_rune(int32_t id, int32_t grade, std::vector<RuneAdded> extras) {
    for (size_t i = 0; i < extras.size(); ++i) extras[i].key = static_cast<int32_t>(i);
    return {get_rune_kind_item(kWater, grade)->mCfgID, id, 1, std::move(extras), 1};
}

JexRuneStruct unappraised(int32_t id, int32_t grade, int32_t count) {
    return {get_rune_kind_item(kWater, grade)->mCfgID, id, 0, {}, count};
}

struct Runes : GameTest {
    /// On the rune page, with these water runes; the one with id 1 sits in the slot.
    void begin_with(const std::function<std::vector<JexRuneStruct>()>& runes) {
        enter([&] {
            account.runes[kWater] = runes();
            const bool socketed = !account.runes[kWater].empty() && account.runes[kWater][0].mDbID == 1;
            account.rune_slots[kWater] = {.mCurLogicId = socketed};
            account.items[ITM_MY_GOLD] = 1'000'000;
        });
        open(SID_BUILD);
        tap("Button_rune");
        tap("slot_3");
    }
    /// The client's bag has the same stacks as the server's.
    void expect_bags_agree() {
        std::map<int32_t, std::pair<int32_t, size_t>> ours, theirs;
        for (const auto& [id, rune] : get_battle_bag().get_bag_rune_list(kWater)) {
            ours[id] = {rune.mCount, rune.mAddAttrList.size()};
        }
        for (const auto& rune : account.runes[kWater]) theirs[rune.mDbID] = {rune.mCount, rune.mAddAttrList.size()};
        EXPECT_EQ(ours, theirs);
        EXPECT_EQ(get_battle_bag().mRuneSlot.at(kWater).mCurLogicId, account.rune_slots[kWater].mCurLogicId);
    }
};

}  // namespace

TEST_F(Runes, AreForgedAppraisedSocketedNurturedAndGainAStar) {
    begin_with([] { return std::vector<JexRuneStruct>{}; });
    const double power = get_battle_bag().slot_rune_power(OBJT_HERO);
    tap("Button_make");
    tap("Step6");
    EXPECT_EQ(text("Label_tips"), "主线通关数达到：100");
    tap("Step1");
    tap("Panel_select/Button_make");
    EXPECT_TRUE(close_rewards());
    go_back();

    tap("Button_bag");
    tap("rune_1");
    tap("Button_appraise");
    EXPECT_EQ(toast(), "鉴定成功");
    tap("rune_1");
    tap("Button_equip");
    EXPECT_TRUE(find("emptyNode")) << "the socketed one isn't listed";
    tap_outside();
    const double socketed = get_battle_bag().slot_rune_power(OBJT_HERO);
    EXPECT_GT(socketed, power);

    const int before = asked<JexRuneDevelopMsg>();
    servers.trouble.late = 1;
    tap("Button_one/Button_up"), tap("Button_ten/Button_up");  // one wait for both
    pass(1.2);
    EXPECT_EQ(asked<JexRuneDevelopMsg>(), before + 1);
    servers.trouble.late = 0;
    for (int touches = 0; touches < 5 && find("Button_ten"); ++touches) tap("Button_ten/Button_up");
    EXPECT_GT(get_battle_bag().slot_rune_power(OBJT_HERO), socketed);
    tap("Button_star/Button_up");
    EXPECT_EQ(get_battle_bag().mRuneSlot.at(kWater).mMaxStarLv, 1);
    EXPECT_TRUE(find("Button_one"));
    expect_bags_agree();
}

TEST_F(Runes, AStackIsTakenInPartsAlsoWhenItsPopUpHasClosed) {
    begin_with([] { return std::vector{unappraised(2, 1, 25)}; });
    tap("Button_bag");
    tap("rune_1");
    tap("Button_resolve");
    for (const char* button : {"Button_subTen", "Button_subTen", "Button_subOne"}) tap(button);
    EXPECT_EQ(text("Label_select"), "4");
    tap("Button_resolve");
    EXPECT_EQ(toast(), "分解成功");

    tap("rune_1");
    tap("Button_appraise");
    EXPECT_EQ(text("Label_select"), "10");
    EXPECT_TRUE(dimmed("Button_addOne"));
    servers.trouble.late = 2;
    tap("Button_appraise");
    for (int closed = 0; closed < 3; ++closed) tap_outside();
    EXPECT_FALSE(find("ListView_10"));
    pass(2);
    EXPECT_EQ(get_battle_bag().get_bag_rune_list(kWater).size(), 11u);
    expect_bags_agree();
}

TEST_F(Runes, AnAttributeMovesToTheSocketedOneAndTheEmptiedRuneIsDecomposed) {
    begin_with([] {
        return std::vector{water_rune(1, 4, {extra_of(5, 300)}), water_rune(2, 1, {extra_of(1, 100), extra_of(2, 10)})};
    });
    tap("Button_bag");
    tap("rune_1");
    tap("Button_clear");
    tap("Panel_left/ListView_107/#1");
    EXPECT_EQ(toast(), "请选择一条想要的属性");
    tap("Panel_right/ListView_107/#1");  // takes the first free line
    tap("Button_clear");
    EXPECT_EQ(socketed_rune(kWater)->mAddAttrList.size(), 2u);

    tap("Panel_right/ListView_107/#0");  // takes the line of the same attribute, which is a better one
    tap("Panel_left/ListView_107/#2");
    EXPECT_EQ(toast(), "已有相同的属性");
    tap("Button_clear");
    EXPECT_TRUE(sees("品质更低"));
    confirm();
    EXPECT_TRUE(sees("已经没有额外属性"));
    confirm();
    EXPECT_EQ(toast(), "分解成功");
    EXPECT_TRUE(find("emptyNode"));
    expect_bags_agree();
}

TEST_F(Runes, ARefusedDecomposingLeavesTheDetailsUsable) {
    begin_with([] { return std::vector{water_rune(1, 4, {}), water_rune(2, 5, {})}; });
    servers.on([](const JexRuneResolveMsg&) { return JexRuneResolveMsgAck{.mRet = 2}; });
    tap("Button_bag");
    tap("rune_1");
    tap("Button_resolve");
    EXPECT_TRUE(sees("更好"));
    confirm();
    tap("Button_equip");
    EXPECT_EQ(socketed_rune(kWater)->mDbID, 2);
}

TEST_F(Runes, WhoeverDecomposesOneGoesOnThoughTheAnswerIsLate) {
    without_mood();
    begin_with([] { return std::vector{water_rune(1, 4, {}), water_rune(2, 5, {}), unappraised(3, 4, 6)}; });
    tap("Button_bag");
    tap("rune_2");
    servers.trouble.late = 8;
    tap("Button_resolve"), confirm();
    pass(1);
    EXPECT_TRUE(sees("请稍候"));
    pass(5);
    EXPECT_EQ(toast(), "") << "it may well succeed";
    tap_outside();
    EXPECT_FALSE(find("Button_equip"));
    tap("rune_1");
    pass(3);
    EXPECT_EQ(toast(), "分解成功");
    EXPECT_TRUE(find("Button_appraise")) << "of the others";
}

TEST_F(Runes, EachGetsItsAdvice) {
    const auto full = [] {
        return std::vector{extra_of(1, 100), extra_of(5, 300, 2), extra_of(5, 300, 4), extra_of(5, 300, 5)};
    };
    begin_with([&] { return std::vector{water_rune(1, 2, full())}; });
    const struct {
        const char* what;
        JexRuneStruct rune;
        TIPS_ST advice;
    } cases[] = {
        {"a higher grade", water_rune(2, 3, {}), TIPS_ST::EQUIP},
        {"nothing to give", water_rune(2, 2, {}), TIPS_ST::RESOLVE},
        {"the same attribute of a better group", water_rune(2, 1, {extra_of(5, 300)}), TIPS_ST::CLEAR},
        {"the same with a higher value only", water_rune(2, 1, {extra_of(1, 101)}), TIPS_ST::SHOW},
        {"the very same", water_rune(2, 1, {extra_of(1, 100)}), TIPS_ST::RESOLVE},
        {"a new one that beats no line", water_rune(2, 1, {extra_of(2, 10)}), TIPS_ST::SHOW},
        {"a new one that beats the worst", water_rune(2, 1, {extra_of(5, 300, 6)}), TIPS_ST::CLEAR},
    };
    for (const auto& each : cases) EXPECT_EQ(advice_for(QvBagRune{each.rune, kWater}), each.advice) << each.what;
}

TEST_F(Runes, TheCastleOnTheTabBesideThemIsAsStrongAsTheyMakeIt) {
    begin_with([] { return std::vector{water_rune(1, 4, {})}; });
    for (int touches = 0; touches < 5 && find("Button_ten"); ++touches) tap("Button_ten/Button_up");
    tap("Button_castle");
    const std::string life = text("panel_info_2");
    go_back();
    open(SID_BUILD);
    EXPECT_EQ(life, text("panel_info_2"));
}

TEST_F(Runes, APopUpGoesWithWhatALostAnswerHasTaken) {
    begin_with([] { return std::vector{water_rune(1, 4, {}), water_rune(2, 5, {}), unappraised(3, 1, 4)}; });
    tap("Button_bag");
    tap("rune_2");
    ASSERT_TRUE(find("Button_equip"));
    account.rune_slots[kWater].mCurLogicId = 2;
    reconnect();
    EXPECT_TRUE(wait_until([] { return !find("Button_equip"); }, 15));

    tap("rune_1");
    ASSERT_TRUE(find("Button_appraise"));
    account.runes[kWater][2].mCount = 1;
    reconnect();
    EXPECT_TRUE(wait_until([] { return !find("Button_appraise"); }, 15));
}
