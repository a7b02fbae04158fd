// Every way into the gifts and the activities, by the touch that a player makes.

#include <typeinfo>

#include "activity/window/entries.h"
#include "app/root_node.h"
#include "common/hub/hub.h"
#include "gifts/gift_list.h"
#include "gifts/gift_wheel.h"
#include "gifts/menu_news.h"
#include "player/events.h"
#include "protocol/recharge.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tests/morning.h"
#include "tests/paying_test.h"

namespace {

struct EntryAndWindow {
    std::string entry, window;
};

class Entries : public PayingTest {
protected:
    static Node* window_of_class(std::string_view name) {
        for (const auto& child : get_dororu_scene()->layer(Layer::Main).children()) {
            Node& view = *child;
            if (std::string_view(typeid(view).name()).find(name) != std::string_view::npos) return &view;
        }
        return nullptr;
    }

    static void expect_to_open(const EntryAndWindow& way) {
        tap(way.entry);
        pass(0.4);
        Node* window = window_of_class(way.window);
        ASSERT_TRUE(window) << way.entry << "\n" << describe_screen();
        window->remove();
        pass(0.1);
    }

    void enter_event(int32_t category, int32_t system) {
        enter();
        pass_to_event(servers, system);
        pass(3);
        open(category);
        pass(0.5);
    }

    static std::string entry_of(int32_t category, int32_t system) {
        const auto listed = running_entries(category);
        const auto found = std::ranges::find(listed, system, &ActivityEntry::system);
        return "ListView_2/#" + std::to_string(found - listed.begin()) + "/picture";
    }
};

}  // namespace

TEST_F(Entries, OfTheShopsTabLeadToTheirWindows) {
    enter();
    settle();
    expect_to_open({"GemInf", "ZuanShiGiftView"});
    gotoGiftMall();
    pass(1);
    expect_to_open({"Image_box", "MRJXGiftView"});
    expect_to_open({"SuperTQ", "PrivilegeGiftView"});
    const std::vector<EntryAndWindow> cards[] = {
        {{"累充豪礼", "LCHLGiftView"}, {"每日累充", "DailyPayView"}, {"狂欢", "KFKHGiftView"}},
        {{"特权礼包", "PrivilegeGiftView"}, {"终身礼包", "PrivilegeGiftView"}},
        {{"限量礼包", "DailyGiftView"}},
        {{"活跃战令", "HuoyueMilingView"}},
        {{"投资", "TouZiGiftView"}, {"基金礼包", "FundGiftView"}},
        {{"新手礼包", "NoviceGiftView"}},
        {{"成长礼包", "DynamicGiftMainUI"}},
        {{"材料礼包", "DynamicGiftMainUI"}}};
    ASSERT_EQ(getAllShowGiftList().size(), std::size(cards));
    for (const auto& card : cards) {
        for (const auto& [title, window] : card) expect_to_open({"ScrollView_14/@" + title, window});
        drag("ScrollView_14", Vec2{0, 200});
        pass(0.7);
    }
}

TEST_F(Entries, OfTheLeftMenuLeadToTheirWindowsAndGiveWayToOthers) {
    enter();
    settle();
    tap("btmBTN/cityBTN");
    pass(2);
    const auto expect_in_menu = [](const std::vector<EntryAndWindow>& ways) {
        for (const auto& [button, window] : ways) expect_to_open({"MenuCity/" + button, window});
    };
    expect_in_menu({{"rechargeBtn", "FirstRecharge"},
                    {"LimitBtn", "LimitTimeGift"},
                    {"7DayBtn", "SevenDaySignInView"},
                    {"OnlineBtn", "OnlineGiftView"},
                    {"fuliBtn", "FuLiMainView"},
                    {"activityBtn", "ActivityUI"},
                    {"hyzhanBtn", "HuoyueMilingView"},
                    {"xshouBtn", "NoviceGiftView"}});

    JexMsgRechargeGiftDataMsgAck first = *menu_news().first_recharge;
    for (auto& [day, state] : first.mGiftList) state = REWARD_TAKEN;
    JexMsgOnlineDataMsgAck online = *menu_news().online;
    for (int32_t step = 1; step <= 20; ++step) online.mGotList.push_back(step);
    JexMsgActKFQHOpMsgAck hundred = *menu_news().hundred_draws;
    hundred.mState = 1;
    servers.on([=](const JexMsgRechargeGiftDataMsg&) { return first; });
    servers.on([=](const JexMsgOnlineDataMsg&) { return online; });
    servers.on([=](const JexMsgActKFQHOpMsg&) { return hundred; });
    for (const int32_t system : {SID_SCHD, G_ZSJL_SYS_ID, ACT_KFQH_ID}) ask_menu_news(system);
    pass(1);
    events().raise(EVN_CITY_MENU);  // those that were barred come when the menu is built anew
    pass(1);
    EXPECT_FALSE(find("MenuCity/rechargeBtn"));
    EXPECT_FALSE(find("MenuCity/OnlineBtn"));
    expect_in_menu({{"mrczBtn", "DailyChargeView"}, {"SLZXBtn", "SLZXGiftView"}, {"chaoZBtn", "TouZiGiftView"}});
    expect_in_menu({{"DailyBtn", "DailyDealsView"}});
}

TEST_F(Entries, OfTheCelebrationLeadToTheirWindows) {
    enter();
    pass(2);
    open(SID_ACT_KFQD);
    int place = 0;
    for (const char* window : {"HeroTrialView", "SthRewardView", "PyramidView", "NoviceGiftView", "HeroHelpView"})
        expect_to_open({"Button_" + std::to_string(++place) + "/picture", window});
}

TEST_F(Entries, OfBothTabsAllComeWithinTwoWeeksAndOpenSomething) {
    enter();
    pass(2);
    Node& views = get_dororu_scene()->layer(Layer::Main);
    std::set<const ActivityEntry*> visited;
    for (int day = 0; day < 14; ++day) {
        for (const int32_t category : {SID_ACT_TIMED, SID_ACT_DAILY}) {
            int place = -1;
            for (const ActivityEntry* entry : running_entries(category)) {
                ++place;
                if (!visited.insert(entry).second) continue;
                open(category);
                pass(0.3);
                const size_t before = views.children().size();
                tap("ListView_2/#" + std::to_string(place) + "/picture");
                pass(0.3);
                ASSERT_EQ(views.children().size(), before + 1) << entry->name << "\n" << describe_screen();
                views.children().back()->remove();
            }
        }
        pass_days(servers);
        pass(kMorning);
    }
    EXPECT_EQ(visited.size(), 20u);
}

TEST_F(Entries, TheHuntsOfferGivesItsChestOnceAndSellsKeys) {
    enter_event(SID_ACT_TIMED, ACT_YJXB_ID);
    tap(entry_of(SID_ACT_TIMED, ACT_YJTH_ID));
    pass(0.8);
    tap("Image_34/chest");
    EXPECT_TRUE(close_rewards());
    tap("Image_34/chest");
    EXPECT_EQ(toast(), "今日已领取");
    const int64_t keys = owned(108006);
    tap("ListView/#0/Button_buy");
    settle();
    EXPECT_GT(owned(108006), keys);
}

TEST_F(Entries, TheShiningExchangeCountsAnExchange) {
    enter_event(SID_ACT_DAILY, ACT_EXCH_ID);
    tap(entry_of(SID_ACT_DAILY, ACT_EXCH_ID));
    pass(0.8);
    const std::string before = text("ListView_1");
    tap("ListView_1/#2/Button_get");
    tap("btn_4");
    EXPECT_TRUE(close_rewards());
    EXPECT_NE(text("ListView_1"), before);
}

TEST_F(Entries, TheRunningDoubleLeadsToItsFeature) {
    enter();
    pass(2);
    open(SID_ACT_DAILY);
    tap("ListView_2/#0/picture");
    pass(0.5);
    tap("Button_27");
    EXPECT_EQ(toast(), "");
    EXPECT_FALSE(window_of_class("ActivityUI"));
    EXPECT_FALSE(window_of_class("ActDoubleRewardView"));
}

TEST_F(Entries, ANovicePackSellsToItsLimit) {
    enter();
    pass(2);
    open(SID_ACT_KFQD);
    tap("Button_4/picture");
    pass(1);
    for (int times = 0; times < 5 && find("ListView_1/#0/Button_buy"); ++times) {
        tap("ListView_1/#0/Button_buy");
        settle();
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(text("ListView_1/#0/Image_buy"), "售罄");
}
