#include <unistd.h>

#include <stdexcept>

#include "app/debug.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/course/battle_debug.h"
#include "battle/world/world.h"
#include "debug/gm.h"
#include "debug/gm_commands.h"
#include "debug/reload_panel.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "protocol/territory_tax.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "tests/game_test.h"

namespace {

struct DebugTest : GameTest {
    void enter_debugging() {
        enter();
        switch_debug_on();
    }
    void switch_debug_on() {
        tap("MyInf/hdIcn");
        tap("btnDebug");
        tap_outside();
    }
    void run(const std::string& command, std::string_view first, std::string_view second = {}) {
        const std::string cell = "types/?" + command;
        type(cell + "/input1/txtIn", first);
        if (!second.empty()) type(cell + "/input2/txtIn", second);
        tap(cell + "/btnGO");
    }
};

}  // namespace

TEST_F(DebugTest, EachCellSendsItsCommandOrSaysWhyNot) {
    enter_debugging();
    std::vector<int32_t> sent;  // the type, then the values
    servers.on([&](const JexGMMsg& command) {
        sent = command.mParas;
        sent.insert(sent.begin(), command.mEntityType);
    });
    const struct {
        std::string_view cell, first, second, refusal;
        std::vector<int32_t> sent;
    } cases[] = {
        {"道具操作", "100002", "-5", "", {1, 100002, -5}}, {"道具操作", "", "5", "请输入命令参数1"},
        {"道具操作", "100002", "", "请输入命令参数2"},     {"道具操作", "7", "5", "输入的配置无效"},
        {"道具操作", "x", "5", "输入的配置无效"},          {"增加英雄", "10101", "7", "", {2, 10101, 7}},
        {"增加英雄", "10101", "8", "输入参数无效"},        {"增加英雄", "10101", "0", "输入参数无效"},
        {"主线跳关", "120", "3", "", {7, 120, 3, 30200}},  {"主线跳关", "120", "x", "输入参数无效"},
        {"主线跳关", "1.5", "3", "输入参数无效"},          {"传送带重置", "", "", "", {8}},
        {"设置神秘事件", "-1", "", "输入的配置无效"},      {"服务器偏移天数", "1", "", "", {10, 86400}},
        {"服务器偏移天数", "30000", "", "输入参数无效"},   {"矿场税收时间", "3600", "", "", {14, 2, 3600}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.cell) + " " + std::string(one.first) + " " + std::string(one.second));
        sent.clear();
        EXPECT_EQ(run_gm_cmd(*std::ranges::find(gm_cells(), one.cell, &GmCell::title), one.first, one.second),
                  one.refusal);
        pass(0.05);
        EXPECT_EQ(sent, one.sent);
    }
    EXPECT_EQ(asked<JxGetTaxOneKeyMsg>(), 1);
}

TEST_F(DebugTest, ThePanelGivesThingsAndShiftsTheDay) {
    enter();
    create_GMView();
    send_gm_msg(GM_RESETCONVEY);
    EXPECT_FALSE(find("GmNd"));
    EXPECT_EQ(asked<JexGMMsg>(), 0);

    switch_debug_on();
    tap("GoldInf/btn_more");
    EXPECT_EQ(rows("types"), 17);
    tap("types/#0/btnGO");
    EXPECT_EQ(toast(), "请确定要执行的命令");
    const int64_t gems = owned(ITM_MY_GEMS), before = now_seconds();
    run("道具操作", "100002", "50");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 50);
    run("增加领军", "2001", "33");
    EXPECT_EQ(get_battle_bag().get_bag_hero(2001)->mHeroLv, 33);
    const size_t heroes = get_battle_bag().get_units_by_kind(OBJT_HERO).size();
    run("增加英雄", "10101", "3");
    EXPECT_EQ(get_battle_bag().get_units_by_kind(OBJT_HERO).size(), heroes + 1);
    run("主线跳关", "120", "0");
    EXPECT_EQ(get_battle_bag().get_main_cur_wave(), 120);
    run("道具操作", "x", "1");
    EXPECT_EQ(toast(), "输入的配置无效");
    account.of<TaskBook>().today.taken = {1002};
    run("服务器偏移天数", "1");
    EXPECT_GE(now_seconds(), before + 86400);
    EXPECT_TRUE(account.of<TaskBook>().today.taken.empty());

    tap_outside();
    create_GMView(GM_TERRTAX);
    EXPECT_EQ(text("types/#0/name") + text("types/#1/name"), "矿场税收时间城镇税收时间");
    EXPECT_TRUE(find("types/#0/bkg2"));
    EXPECT_FALSE(find("types/#1/bkg2"));
}

TEST_F(DebugTest, PanelAndViewerGiveTheBattleBackAsTheyFoundIt) {
    enter_debugging();
    for (const bool paused : {false, true}) {
        BattleWorld& world = *GetBattleWorld("batAuto");
        const Subscription pause = paused ? world.hold_still() : Subscription();
        tap("DebugND/@调试");
        EXPECT_TRUE(world.is_paused());
        tap("@碰撞");
        EXPECT_EQ(is_debug_of(DBST_POS), !paused);
        tap("@角色");
        EXPECT_FALSE(find("QVDebugND"));
        EXPECT_TRUE(world.is_paused());
        tap("grid/rows/#3/cell_2");
        EXPECT_EQ(find_as<Label>("grid/rows/#3/cell_2/id")->style().color, Color::hex(0xff0000));
        drag("slider", Vec2{600, 0});
        EXPECT_EQ(text("scale"), "5.00");
        go_back();
        EXPECT_EQ(world.is_paused(), paused);
    }

    tap("DebugND/@调试");
    tap("@科技");
    EXPECT_TRUE(find("Button_build"));
    go_back();

    BattleWorld& world = *CreateBattleWorld(BAT_KND_MAIN, "looked at");
    events().raise(EVN_DEBUG_LAYOUT, &world);
    type("stage", "42");
    pass(0.1);
    EXPECT_EQ(get_battle_bag().get_main_cur_wave(), 42);
    EXPECT_EQ(account.main_stage, 42);
    world.destroy_battle_world();
    pass(0.1);
    EXPECT_FALSE(find("QVDebugND"));
}

TEST_F(DebugTest, FiveSlowTouchesShowTheLineWhichCanBeMadeAnew) {
    enter();
    tap("MyInf/hdIcn");
    const Node& title = *find("txt_title");
    for (int i = 0; i < 3; ++i) tap(title);
    pass(4);
    for (int i = 0; i < 5; ++i) {  // the first one only ends the count before
        tap(title);
        pass(0.3);
    }
    ASSERT_FALSE(find("ViewND"));
    tap(title);
    EXPECT_FALSE(find("txt_title"));

    EXPECT_TRUE(sees("已进游戏: YES"));
    tap("btn_pause");
    const std::string frozen = text("lines");
    pass(4);
    EXPECT_EQ(text("lines"), frozen);
    tap("@继续");
    pass(0.5);
    EXPECT_NE(text("lines"), frozen);
    tap("btn_reconnect");
    EXPECT_TRUE(wait_until([&] { return asked<JxMsgLgnBlockCS>() == 2 && !find("NetRecon"); }));
}

TEST_F(DebugTest, AChangedTextShowsAfterAReload) {
    enter_debugging();
    const auto reload_shows_change = [] {
        tap("@刷新");
        EXPECT_TRUE(sees("正在加载 ... ("));
        EXPECT_TRUE(wait_until([] { return !sees("正在加载"); }));
        tap("GoldInf/btn_more");
        const bool changed = sees("点旁边就关");
        tap_outside();
        return changed;
    };
    const std::string table = "Z20Text/text/grades.csv";
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("texts" + std::to_string(getpid()));
    write_file(folder / table, "TxtId,pName,pDesc,p1,p2,p3\n1070,,点旁边就关,,,\n");
    resource_files().add_folder(folder, true);
    EXPECT_TRUE(reload_shows_change());
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
    EXPECT_FALSE(reload_shows_change());
}

TEST_F(DebugTest, AReloadNamesTheStepThatFailedAndGoesOn) {
    enter();
    const LogCapture log;
    int loaded = 0;
    const auto load = [&] { ++loaded; };
    reload_by_steps({{"one", load}, {"heroes", [] { throw std::runtime_error("torn"); }}, {"three", load}});
    pass(1.0 / 60);
    EXPECT_EQ(loaded, 1);
    EXPECT_TRUE(sees("(1/3)"));
    pass(0.1);
    EXPECT_EQ(loaded, 2);
    EXPECT_FALSE(sees("(3/3)"));
    EXPECT_EQ(toast(), "加载失败：heroes");
    EXPECT_TRUE(log.has("torn"));
}
