#include "bag/bag.h"

#include "bag/contents.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "player/battle_bag.h"
#include "protocol/bag.h"
#include "standin/bag.h"
#include "standin/mini_games/cards.h"
#include "tables/bag/ids.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kDust = 106002, kPurse = 121001, kGift = 120004, kVoucher = 123001, kFragment = 310001;
constexpr int32_t kSword = 501010, kCharm = 580010, kFang = 580020;

class Bag : public GameTest {
protected:
    void enter_with(std::map<int32_t, int64_t> items) {
        enter([&] { account.items = std::move(items); });
    }

    static void open_bag(BagKind kind) {
        get_main_ctrl().open_window(SID_ITEM_BAG, kind);
        pass(0.3);
    }

    static std::string thing(int32_t id) { return "thing_" + std::to_string(id); }

    static std::vector<int32_t> listed(BagTab tab) {
        std::vector<int32_t> ids;
        for (const ItemDT& one : get_bag_things(tab)) ids.push_back(one.mCfgID);
        return ids;
    }
};

}  // namespace

TEST_F(Bag, EachTabHasItsThingsInItsOrder) {
    enter([&] {
        account.items = {{ITM_MY_GOLD, 5}, {kSword, 1}, {kPurse, 2}, {kDust, 3}};
        account.artifacts = {{610001, 1, 1, 0, 1}, {610006, 2, 1, 0, 1}, {610007, 3, 1, 0, 1}, {610008, 4, 1, 15, 1}};
        account.gems = {{90001, 1, 1, 0, 30, 1}, {90002, 2, 1, 0, 1, 2}};
    });
    using Ids = std::vector<int32_t>;
    EXPECT_EQ(listed(BAG_ID_ALL), (Ids{kDust, kPurse, kSword, 610006, 610007, 610001}));
    EXPECT_EQ(listed(BAG_ID_EQP), (Ids{610001, 610007, 610006, kSword}));
    EXPECT_EQ(listed(BAG_ID_ITM), (Ids{kDust, kPurse}));
    EXPECT_EQ(listed(BAG_ID_DMD), (Ids{90002, 90001}));

    open_bag(TNORMAL_BAG);
    tap("tabs/@装备");
    EXPECT_FALSE(find(thing(kDust)));
    tap(thing(610007));
    tap("btn_2");
    EXPECT_EQ(text("txt_title"), "神器强化");
    go_back();
    tap("tabs/@宝石");
    tap(thing(90002));
    EXPECT_TRUE(sees("朝露石"));
}

TEST_F(Bag, BoxesFragmentsAndGiftsAreUsedAndTheGridFollows) {
    enter_with({{kPurse, 2}, {kFragment, 31}, {kGift, 1}, {kVoucher, 3}});
    EXPECT_TRUE(getRedDotState(RID_BAG_10101));
    open_bag(TNORMAL_BAG);
    tap(thing(kVoucher));
    EXPECT_EQ(text("txt_title"), "背包");
    open(SID_ITEM_BAG, kPurse);  // as the tip of what lies in it does
    tap("btn_use");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GOLD), 20'000);
    EXPECT_FALSE(find(thing(kPurse)));

    tap(thing(kGift));
    tap("btn_buy");
    EXPECT_TRUE(close_rewards());

    EXPECT_TRUE(find(thing(kFragment) + "/redNdNa"));
    const size_t before = get_battle_bag().get_hero_of(10001).size();
    tap(thing(kFragment));
    tap("btn_com");
    pass(1);
    EXPECT_EQ(get_battle_bag().get_hero_of(10001).size(), before + 1);
    EXPECT_EQ(owned(kFragment), 1);
    EXPECT_FALSE(getRedDotState(RID_BAG_10103, kFragment));
}

TEST_F(Bag, AccessoriesArePickedByHoldingAndDecomposedOnce) {
    enter_with({{kCharm, 7}, {kFang, 1}});
    open_bag(TNORMAL_BAG);
    tap(thing(kCharm));
    tap("btn_4");
    tap("Button_uncompose");
    EXPECT_EQ(toast(), "您还没有选择要分解的物品");
    hold("ListView_5/" + thing(kCharm), 0.8);
    change_item(servers, kCharm, -5);  // elsewhere, or while the line was broken
    pass(0.3);
    EXPECT_EQ(text("Image_getBg1"), "12");  // two are left
    change_item(servers, kCharm, 5);
    pass(0.3);
    tap("ListView_5/" + thing(kCharm));
    tap("ListView_5/" + thing(kFang));
    EXPECT_EQ(text("Image_getBg1"), "27");  // three of 6, one of 9
    EXPECT_FALSE(find("Image_getBg2"));

    account.items[kFang] = 0;
    tap("Button_uncompose");
    EXPECT_EQ(toast(), "分解失败");
    account.items[kFang] = 1;
    servers.trouble.late = 1;
    tap("Button_uncompose");
    tap("Button_uncompose");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(asked<JexSPITEMMsg>(), 2);
    EXPECT_EQ(owned(kDust), 27);
    EXPECT_EQ(text(thing(kCharm)), "4");
    EXPECT_FALSE(find(thing(kFang)));
}

TEST_F(Bag, ABrokenLineLeavesNoChoiceThatMayHaveBeenDone) {
    enter_with({{kCharm, 7}});
    open_bag(TNORMAL_BAG);
    tap(thing(kCharm)), tap("btn_4");
    for (int i = 0; i < 3; ++i) tap("ListView_5/" + thing(kCharm));
    servers.trouble.late = 60;
    tap("Button_uncompose");
    servers.trouble.late = 0;
    reconnect();
    tap("Button_uncompose");
    EXPECT_EQ(toast(), "您还没有选择要分解的物品");
    EXPECT_EQ(text("ListView_5/" + thing(kCharm)), "4");
}

TEST_F(Bag, ASecondSalvageWaitsForTheFirstOnesAnswer) {
    without_mood();
    enter([&] { account.items = {{kCharm, 7}}, account.relics = {{600001, 5}}; });
    open_bag(TNORMAL_BAG);
    const auto decompose = [](int charms) {
        tap(thing(kCharm)), tap("btn_4");
        for (int i = 0; i < charms; ++i) tap("ListView_5/" + thing(kCharm));
        tap("Button_uncompose");
    };
    servers.trouble.late = 5;
    decompose(3), go_back();
    decompose(2);
    pass(5);
    EXPECT_EQ(account.items[kCharm], 4);
    EXPECT_EQ(text("ListView_5/" + thing(kCharm)), "2/4");  // still chosen
    go_back();

    open_bag(TRELIC_BAG);
    for (const int spared : {2, 3}) {
        tap(thing(600001));
        for (int i = 0; i < spared; ++i) tap("Button_sub");
        tap("btn_4");
    }
    pass(5);
    EXPECT_EQ(text(thing(600001)), "2");
}

TEST_F(Bag, RelicsAreDecomposedAndTheCardBagSaysThatItIsEmpty) {
    enter([&] {
        account.relics = {{600001, 3}};
        account.of<CardBox>().cards.clear();
    });
    open_bag(TRELIC_BAG);
    tap(thing(600001));
    tap("Button_sub");
    tap("btn_4");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text(thing(600001)), "1");
    EXPECT_FALSE(find("empty"));

    open_bag(ILLU_BAG);
    EXPECT_EQ(text("empty"), "你的背包空空如也！");
    go_back();
    EXPECT_FALSE(find("Image_1"));  // it has taken the other one's place
}

TEST_F(Bag, RelicsThatABreakHasChangedAreSeenAtOnce) {
    enter([&] { account.relics = {{600001, 3}}; });
    open_bag(TRELIC_BAG);
    account.relics[0].mCount = 7;
    reconnect();
    pass(15);
    EXPECT_EQ(text(thing(600001)), "7");
}
