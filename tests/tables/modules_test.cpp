#include "base/times.h"
#include "tables/activity/ids.h"
#include "tables/events/offers.h"
#include "tables/module_rules.h"
#include "tables/shop/ids.h"
#include "tables/system.h"
#include "tests/tables/table_files.h"

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

struct Modules : TableFiles {
    /// Monday, 00:00 by this device's time zone.
    int64_t monday = [] {
        int64_t time = 1'750'000'000;
        time -= seconds_of_day(time);
        return time - (get_week_day(time) - 1) * kDay;
    }();

    void load(std::string_view columns, std::string_view rows) {
        write("tables/Config_System.csv", std::string(columns) + "\n" + std::string(rows));
        load_system_cfg();
    }
    ModuleFacts at(int64_t time) const { return {.server_time = monday + time}; }
};

}  // namespace

TEST_F(Modules, OpenAsThePlayerGetsOn) {
    load("SystemID,OpenCdt,OpenPara,CloseCdt,ClosePara,ShowPara",
         "1,12,20,11,8,\n2,13,5,11,,\n3,3,\"1,10|1,5\",0,\"2,22\",\n52800,0,,,,\n");
    EXPECT_FALSE(get_modoule_openSt(1, {.stage = 19}));
    EXPECT_TRUE(get_modoule_openSt(1, {.stage = 20}));
    EXPECT_TRUE(get_modoule_openSt(2, {.player_level = 5}));
    EXPECT_EQ(module_opens_at(1, RULE_ID_12), 20);
    EXPECT_EQ(module_opens_at(2, RULE_ID_12), std::nullopt);  // by a level
    EXPECT_FALSE(get_modoule_CloseSt(1, {.server_day = 7}));
    EXPECT_TRUE(get_modoule_CloseSt(1, {.server_day = 8}));
    EXPECT_TRUE(get_modoule_CloseSt(2, {}));

    EXPECT_FALSE(get_modoule_openSt(3, at(7 * kHour)));  // only the first entry of a weekday counts
    EXPECT_TRUE(get_modoule_openSt(3, at(10 * kHour)));
    EXPECT_TRUE(get_modoule_openSt(3, at(kDay + 21 * kHour + 59 * kMinute)));
    EXPECT_FALSE(get_modoule_openSt(3, at(kDay + 22 * kHour)));
    EXPECT_FALSE(get_modoule_openSt(3, at(2 * kDay)));

    EXPECT_FALSE(get_modoule_openSt(ACT_KFQH_ID, {.stage = 12}));
    EXPECT_TRUE(get_modoule_openSt(ACT_KFQH_ID, {.stage = 13}));
    EXPECT_TRUE(get_modoule_open_sta(ACT_KFQH_ID, {}));

    EXPECT_FALSE(get_modoule_ShowSt(99, {}));
    EXPECT_TRUE(get_modoule_CloseSt(99, {.debug = true}));
    EXPECT_TRUE(get_modoule_openSt(99, {.debug = true}));
}

TEST_F(Modules, StartAnewDailyAndWeekly) {
    load("SystemID,ResetCdt,ResetTime", "1,4,4\n2,3,3|20\n3,3,7|0\n");
    const auto left = [&](int32_t system, int64_t time) { return get_module_remain_refreshTime(system, at(time)); };
    EXPECT_EQ(left(1, 4 * kHour), kDay);
    EXPECT_EQ(left(1, 4 * kHour - 1), 1);
    EXPECT_EQ(left(2, 2 * kDay + 21 * kHour), 7 * kDay - kHour);
    EXPECT_EQ(left(2, 3 * kDay + 10 * kHour), 6 * kDay + 10 * kHour);
    EXPECT_EQ(left(3, 0), 7 * kDay);
    EXPECT_EQ(get_module_remain_refreshTime1(3, at(0)), monday + 6 * kDay);
}

TEST_F(Modules, WeekCardsCountFromTheirFirstDayWhateverOpensThem) {
    const std::pair<std::string, std::optional<int32_t>> ages[] = {{"11,3", 6}, {",3", 6}, {",", 9}, {"11,10", {}}};
    for (const auto& [opening, age] : ages) {
        load("SystemID,OpenCdt,OpenPara", "52900," + opening + "\n");
        EXPECT_EQ(get_week_card_age(9), age) << opening;
    }
}

TEST_F(Modules, KnowTheirTimes) {
    const std::string open = std::to_string(monday), close = std::to_string(monday + kHour);
    load("SystemID,OpenCdt,OpenPara,CloseCdt,ClosePara,ResetTime",
         "1,16," + open + ",16," + close + ",2\n2,3,\"2,10\",3,\"4,12\",\n");
    EXPECT_EQ(get_modoule_act_time(1, at(5 * kDay))->start, monday + 4 * kDay);
    EXPECT_EQ(get_modoule_act_time(1, at(-kHour))->end, monday - 2 * kDay + kHour);
    EXPECT_EQ(get_modoule_week_time(2, at(6 * kDay + 5))->start, monday + kDay + 10 * kHour);
    EXPECT_EQ(get_modoule_week_time(2, at(0))->end, monday + 3 * kDay + 12 * kHour);
    EXPECT_FALSE(get_modoule_week_time(1, at(0)));
}

TEST_F(Modules, ShowWhatLiesBelowThem) {
    load("SystemID,Root1,Root2,Root3,ShowCdt,ShowPara",
         "10000,1,0,0,0,\n10400,1,4,0,0,\n10402,1,4,2,0,\n10421,1,4,21,0,\n10403,1,4,3,12,9\n10499,1,4,100,0,\n"
         "10200,1,2,0,0,\n10203,1,2,3,0,\n10201,1,2,1,0,\n10500,1,5,1,0,\n");
    using Numbers = std::vector<int32_t>;
    EXPECT_EQ(get_module_sub_show(10000, {}), (Numbers{0, 2, 4}));  // 5 has no row of its own
    EXPECT_EQ(get_module_sub_show(10400, {}), Numbers{2});
    EXPECT_EQ(get_module_sub_show(10400, {.stage = 9}), (Numbers{2, 3}));
    EXPECT_EQ(get_module_sub_show(SID_SHOP, {}), (Numbers{1, 2}));
    EXPECT_TRUE(get_module_sub_show(10402, {}).empty());
    EXPECT_EQ(get_system_map().at(1).subTab.at(4).subTab.at(2).subTab.at(1).mSystemId, 10421);
}

TEST_F(Modules, TellWhyTheyAreLocked) {
    load("SystemID,OpenCdt,OpenPara,TipsType", "1,13,30,0\n2,13,30,1\n");
    EXPECT_EQ(module_unopen_tip(1).text, "name未开放，等级要求:{0x00FF0030级}");
    EXPECT_EQ(module_unopen_tip(2).form, LockedTip::Panel);
    EXPECT_EQ(module_unopen_tip(9).text, "敬请期待");
}
