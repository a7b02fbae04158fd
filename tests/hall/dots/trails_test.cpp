// Following a dot from its tab ends at a button, and using that button puts the whole trail out.

#include "common/cells/hero_grid.h"
#include "common/hub/red_dot.h"
#include "gifts/windows.h"
#include "player/battle_bag.h"
#include "protocol/friends.h"
#include "protocol/gift.h"
#include "protocol/investment.h"
#include "protocol/red_dot.h"
#include "standin/bag.h"
#include "standin/desk.h"
#include "standin/red_dots/red_dots.h"
#include "standin/territory/land.h"
#include "tables/gifts/ids.h"
#include "tables/hero/ids.h"
#include "tables/instances/ids.h"
#include "tables/social/ids.h"
#include "tables/territory/ids.h"
#include "tests/game_test.h"

namespace {

struct DotTrails : GameTest {
    static bool bears_dot(const std::string& widget) { return find(widget + "/" + std::string(RND_NAME)) != nullptr; }
    static int count_dots(const Node& node) {
        int count = node.name() == RND_NAME;
        for (const auto& child : node.children()) count += child->visible() ? count_dots(*child) : 0;
        return count;
    }

    /// A bag update reaches the dots half a second later, and they are asked over a few frames.
    void gain(int32_t item, int32_t count) {
        change_item(servers, item, count);
        pass(1.5);
    }
    void empty_the_bag() {
        account.items.clear();
        account.artifacts.clear();
        account.relics.clear();
        account.gems.clear();
    }
};

}  // namespace

TEST_F(DotTrails, AWeaponLightsOnlyThoseWhomItBettersUntilItIsWornOrTheyAreGone) {
    constexpr int64_t kBare = 14, kDressed = 15;
    constexpr int32_t kWoodenSword = 501010;
    const auto is_lit = [](int64_t hero) {
        return getRedDotState(RID_HERO_50106, hero) || getRedDotState(RID_HERO_50108, hero) ||
               getRedDotState(RID_HERO_50115, hero);
    };
    enter([&] { empty_the_bag(); });
    pass(1.5);
    EXPECT_FALSE(is_lit(kBare));

    gain(kWoodenSword, 1);
    EXPECT_FALSE(is_lit(kDressed));
    EXPECT_TRUE(bears_dot("btmBTN/advBTN"));
    tap("btmBTN/advBTN");
    pass(0.5);
    EXPECT_TRUE(bears_dot("hero_14"));
    tap("hero_14");
    pass(0.5);
    EXPECT_TRUE(bears_dot("btnEquip"));
    tap("btnEquip");
    pass(0.5);
    EXPECT_TRUE(bears_dot("item1"));
    EXPECT_FALSE(bears_dot("item2"));
    tap("btn_yjzhuanbei");
    pass(1.5);
    EXPECT_FALSE(bears_dot("item1") || bears_dot("btnEquip") || is_lit(kBare));

    tap("item1");
    tap("btn_1");
    pass(1.5);
    ASSERT_TRUE(is_lit(kBare));
    go_back();
    open(SID_ALTAR_MOD3);
    find_as<HeroGrid>("listNode")->jump_to(kBare);
    tap("hero_14");
    confirm();  // he stands on the wall
    tap("btn_fenjie"), confirm();
    pass(1.5);
    ASSERT_FALSE(get_battle_bag().get_bag_hero(kBare));
    EXPECT_FALSE(is_lit(kBare) || getRedDotState(RID_HERO_50103, kBare));
}

TEST_F(DotTrails, FragmentsAndAnApplicationLightTheirButtonsBesideTheTown) {
    constexpr int32_t kFragment = 310001;
    enter([&] { empty_the_bag(); });
    tap("btmBTN/cityBTN");
    gain(kFragment, 1);
    EXPECT_FALSE(bears_dot("bagBTN"));
    gain(kFragment, 30);
    EXPECT_TRUE(bears_dot("bagBTN"));
    gain(kFragment, -30);
    EXPECT_FALSE(bears_dot("bagBTN"));

    servers.push(JxApplyMsgPush{});
    pass(0.5);
    EXPECT_TRUE(bears_dot("haoBTN"));
    tap("haoBTN");
    EXPECT_TRUE(bears_dot("Button_manager"));
    tap("Button_manager");
    EXPECT_TRUE(bears_dot("tabs/?好友申请"));
    tap("tabs/@好友申请");
    tap("Button_agreeAll");
    pass(0.5);
    EXPECT_FALSE(bears_dot("tabs/?好友申请"));
}

TEST_F(DotTrails, AFinishedBountyLightsTheTerritoryUntilItIsClaimed) {
    enter([&] { account.of<BountyBoard>().bounties = {{{1, 301, 1, BOUNTY_DONE}}}; });
    pass(0.5);
    EXPECT_TRUE(getRedDotState(RID_LDXS_405000) && bears_dot("btmBTN/lordBTN"));
    open(SID_TASK);
    pass(0.5);
    tap("Button_oneKey");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(getRedDotState(RID_LDXS_405000));
}

TEST_F(DotTrails, TheMailStaysLitWhileGiftsWaitWhateverTheServerSays) {
    constexpr int32_t kMailButton = 102001;
    enter();
    tap("btmBTN/cityBTN");
    EXPECT_TRUE(bears_dot("mailBTN"));
    tap("mailBTN");
    pass(0.3);
    servers.push(JexRedDataResult{.mRedData = {{SID_MAIL, 0}}});
    pass(0.3);
    EXPECT_TRUE(getRedDotState(kMailButton));

    tap("btn_all_get");
    EXPECT_TRUE(close_rewards());
    go_back();
    pass(0.3);
    EXPECT_FALSE(bears_dot("mailBTN"));
    EXPECT_FALSE(account.of<RedNews>().systems.contains(SID_MAIL)) << "the server has been told";
}

TEST_F(DotTrails, TheShopsMarksStayDarkAfterALookUntilTheNextLogin) {
    const auto marks = [] { return getRedDotState(RID_GIFT_604507) + getRedDotState(RID_GIFT_604508); };
    enter();
    EXPECT_TRUE(bears_dot("btmBTN/guildBTN"));
    EXPECT_EQ(marks(), 2);
    create_tqmonth_view();
    pass(0.5);
    EXPECT_EQ(marks(), 1);
    create_yjcard_view();
    reconnect();
    pass(0.5);
    EXPECT_EQ(marks(), 0);
    enter_again();
    pass(0.5);
    EXPECT_EQ(marks(), 2);
}

TEST_F(DotTrails, OnlyWhatIsPaidForCallsFromOutsideTheShop) {
    const auto calls_after = [&](const auto& news) {
        servers.push(news);
        pass(1);
        return bears_dot("btmBTN/guildBTN");
    };
    JexMsgTouZiDataMsgAck investment{.mType = 1, .mStage = 1, .mStateList = {REWARD_READY}};
    servers.for_veteran([this] { settle_down(servers); });
    enter();
    EXPECT_FALSE(calls_after(investment));
    investment.mPaidState = 1;
    EXPECT_TRUE(calls_after(investment));
    investment.mStateList = {REWARD_TAKEN};
    EXPECT_FALSE(calls_after(investment));

    EXPECT_FALSE(calls_after(JexMsgFundDataMsgAck{}));
    servers.on([](const JexMsgFundDataMsg&) { return JexMsgFundDataMsgAck{.mPaidTime = 1}; });
    enter_again();
    pass(1);
    EXPECT_TRUE(bears_dot("btmBTN/guildBTN"));
}

TEST_F(DotTrails, TheDailyChallengeIsNewOnTheFirstDayToo) {
    const auto calls = [] { return getRedDotState(RID_MSTZ_402000); };
    enter_as_newcomer([&] { account.main_stage = 60; });
    pass(1);
    EXPECT_TRUE(calls());
    open(SID_CHAL);
    EXPECT_FALSE(calls());
}

/// A dot says something only while most places have none.
TEST_F(DotTrails, WhoPlaysAtADeskIsCalledByAFew) {
    servers.for_veteran([this] { settle_down(servers); });
    enter();
    tap("btmBTN/cityBTN");
    pass(2);
    const int in_town = count_dots(*find("SCNcityBTN")) + count_dots(*find("rightBTN")) + count_dots(*find("MenuCity"));
    EXPECT_GE(in_town, 2);
    EXPECT_LE(in_town, 6);
}
