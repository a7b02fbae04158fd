#include "app/in_battle.h"
#include "base/times.h"
#include "battle/world/world.h"
#include "common/hub/red_dot.h"
#include "engine/audio.h"
#include "engine/scroll_view.h"
#include "guild/model.h"
#include "guild/windows.h"
#include "player/guild_chests.h"
#include "protocol/maze.h"
#include "standin/guild/guild.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "tables/battle_config.h"
#include "tables/constant.h"
#include "tables/double_reward/ids.h"
#include "tables/guild/ids.h"
#include "tables/item_kinds.h"
#include "tables/profile/ids.h"
#include "tasks/task_ctrl.h"
#include "tests/game_test.h"
#include "tests/morning.h"

namespace {

constexpr int32_t kGuildCoin = 102013, kGuildFightsTask = 2005;
constexpr int64_t kStranger = kFirstNeighbour + 39;  // he and those before him have no guild

class GuildPlay : public GameTest {
protected:
    Guilds& guilds = account.of<Guilds>();

    /// An answer that takes too long opens nothing, so the player asks again.
    void visit(int32_t system = SID_UNION) {
        for (int tries = 0; tries < 3 && !is_inside(); ++tries) open(system), pass(0.5);
        ASSERT_TRUE(is_inside()) << describe_screen();
    }
    static bool is_inside() {
        return is_guild_window_open(GuildWindow::Home) || is_guild_window_open(GuildWindow::Page);
    }
    void enter_without_guild() {
        enter([&] { guilds.mine()->members.pop_back(), guilds.own = 0; });
        visit();
    }
    void enter_as_president(int32_t system = SID_UNION) {
        enter([&] { guilds.mine()->members.front().mPos = UPO_VP, guilds.mine()->members.back().mPos = UPO_PR; });
        visit(system);
    }
    void manage(const std::string& entry) { tap("btn_manage"), tap(entry); }
    std::string menu() {
        tap("btn_manage");
        return text("menu");
    }
    std::string member(int64_t id) { return "members/rows/?" + find_person(account, id)->mStrNick; }
    void operate(int64_t id, const std::string& entry) { tap(member(id) + "/btn_opt"), tap(entry); }
    static bool lit(int32_t red) { return pass(0.3), getRedDotState(red); }

    void fight(double seconds) {
        const std::string music = audio().music().file;
        tap("btn_battle");
        if (wait_for("TeamChange", 2)) pass(0.5), tap("TeamChange/btn_close"), pass(0.5);
        EXPECT_FALSE(find("btn_battle")) << describe_screen();
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast"));
        pass(seconds);
        if (BattleWorld* world = GetBattleWorld("batCpy")) world->ntf_debug_finish(true);
        ASSERT_TRUE(wait_until([] { return sees("本场"); }, 20));
        for (int touches = 0; touches < 10 && sees("本场"); ++touches) pass(1), tap_outside();
        ASSERT_TRUE(wait_for("btn_battle"));
        pass(0.5);
        EXPECT_EQ(audio().music().file, music) << "the town's";
    }
};

TEST_F(GuildPlay, GuildsThatComeTooLateLieOverNothing) {
    enter([&] { guilds.mine()->members.pop_back(), guilds.own = 0; });
    servers.trouble.late = 6;
    open(SID_UNION);
    pass(8);
    EXPECT_EQ(toast(), "网络繁忙，请稍后再试");
    EXPECT_FALSE(is_guild_window_open(GuildWindow::Page));
    servers.trouble.late = 1;
    pass(6);  // until what was said before has come
    visit();
    pass(1);
    EXPECT_TRUE(is_guild_window_open(GuildWindow::Page));
}

TEST_F(GuildPlay, AListThatIsLostIsAskedForOnceMore) {
    enter([&] { guilds.mine()->members.pop_back(), guilds.own = 0; });
    servers.trouble.silent = true;
    open(SID_UNION), pass(6);
    servers.trouble.silent = false;
    open(SID_UNION), pass(1);
    EXPECT_TRUE(is_guild_window_open(GuildWindow::Page));
}

TEST_F(GuildPlay, WhoIsTakenInWhileHeWaitsAtTheDoorComesHome) {
    enter([&] { guilds.mine()->members.pop_back(), guilds.own = 0; });
    servers.on([](const JexMsgReListSend&) {});
    open(SID_UNION);  // the list of all is on its way
    join_guild(servers, guilds.all.begin()->second, account.role_id);
    pass(1);
    EXPECT_TRUE(is_guild_window_open(GuildWindow::Home));
}

TEST_F(GuildPlay, WhoComesOrGoesJustBeforeABreakIsThereOrGoneAfterIt) {
    without_mood();
    enter_without_guild();
    const auto [id, club] = std::pair(guilds.all.begin()->first, &guilds.all.begin()->second);
    servers.on([&](const JexMsgUnJoinSend&) { club->members.push_back({account.role_id}), guilds.own = id; });
    tap("btn_akey"), reconnect(), pass(3);
    EXPECT_TRUE(is_guild_window_open(GuildWindow::Home)) << describe_screen();
    servers.on([&](const JexMsgUnSetSend&) { club->members.pop_back(), guilds.own = 0; });
    manage("btn_quit"), confirm(), reconnect(), pass(3);
    EXPECT_FALSE(is_guild_window_open(GuildWindow::Home)) << describe_screen();
}

TEST_F(GuildPlay, TheHomeLetsABattleEndThatHasBegunMeanwhile) {
    enter();
    servers.trouble.late = 1;
    open(SID_UNION);
    set_battle_run(true);  // the campaign goes on by itself
    pass(2);
    EXPECT_FALSE(is_guild_window_open(GuildWindow::Home));
    set_battle_run(false);
    pass(1);
    EXPECT_TRUE(is_guild_window_open(GuildWindow::Home));
}

TEST_F(GuildPlay, AGuildIsFoundJoinedAndLeft) {
    enter_without_guild();
    EXPECT_EQ(rows("list/rows"), 12);
    type("search/edit", "没有这个"), tap("btn_look");
    EXPECT_EQ(text("txt_empty"), "查询公会不存在");
    type("search/edit", "茶话"), tap("btn_look");
    tap("rows/#0");
    EXPECT_EQ(text("Label_president"), "云端渔夫");
    tap("btn_apply");
    EXPECT_EQ(toast(), "入会申请已发出，请等待审核");

    tap("btn_akey"), pass(0.3);
    EXPECT_EQ(text("head/Label_name"), "炉火不熄");
    EXPECT_EQ(menu(), "退出公会");
    EXPECT_TRUE(lit(RID_UNION_302002));
    tap("btn_quit"), confirm();
    EXPECT_FALSE(find("btn_manage"));
    EXPECT_FALSE(lit(302001));
    visit();
    tap("btn_akey");
    EXPECT_TRUE(toast().starts_with("请在00:04:")) << toast();
}

TEST_F(GuildPlay, AnApplicationIsAgreedToInTime) {
    enter_without_guild();
    tap("rows/?松果远征队");
    EXPECT_TRUE(dimmed("btn_apply"));
    tap("btn_apply");
    EXPECT_EQ(toast(), "公会人数已满");
    go_back();
    tap("rows/?云端茶话会");
    EXPECT_FALSE(dimmed("btn_apply"));
    tap("btn_apply");
    pass_time(servers, 90), pass(0.3);
    EXPECT_EQ(text("head/Label_name"), "云端茶话会");
    go_back();
    EXPECT_FALSE(find("btn_akey"));
    EXPECT_TRUE(lit(RID_UNION_302002));
}

TEST_F(GuildPlay, AGuildIsFoundedAndTakesApplicants) {
    enter_without_guild();
    const int64_t gems = owned(ITM_MY_GEMS);
    tap("btn_create"), tap("btn_ok");
    EXPECT_EQ(toast(), "请先输入公会名称");
    type("name/edit", "七个字的好名字"), pass(1.2);
    tap("decl/edit"), type("decl/edit", "一起来"), pass(1.2);
    tap("btn_icon"), tap("cloths/btn_next"), tap("emblems/list/#2"), tap("btn_ok");
    tap("btn_ok"), pass(0.5);
    ASSERT_TRUE(guilds.mine());
    const Guild& founded = guilds.mine()->record;
    EXPECT_EQ(std::tuple(founded.uBanner, founded.uIcon, founded.uDecla), std::tuple(2, 3, "一起来"));
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 500);

    manage("btn_setcheck"), tap("rule/btn_next"), tap("level/btn_next"), tap("btn_ok");
    EXPECT_EQ(std::pair(founded.uCheck, founded.uLimitLv), std::pair(JOIN_ASK, 10));
    for (int64_t before = 0; before < 3; ++before) apply_to_own_guild(servers, kStranger - before);
    EXPECT_TRUE(lit(RID_UNION_302003));
    manage("btn_approve"), tap("rows/#0/opt"), tap("btn_ignore");
    EXPECT_EQ(text("Label_num"), "2/8");
    EXPECT_FALSE(lit(RID_UNION_302003));
    EXPECT_EQ(union_model().members().back().mPos, UPO_MM);
    go_back(), tap("btn_info");
    EXPECT_EQ(text(member(kStranger) + "/Label_pos"), "成员");  // the id of this guild needs more than 32 bits

    manage("btn_quit");
    EXPECT_EQ(toast(), "请先转让会长职位");
    operate(kStranger, "btn_kick"), manage("btn_quit");
    EXPECT_EQ(guilds.all.size(), 12u);
}

TEST_F(GuildPlay, TheHouseInTownTellsWhatWaitsBeforeTheFirstVisit) {
    enter([&] { guilds.daily_taken = true; }), pass(1);
    for (const int32_t red : {302001, 302003, 302004}) EXPECT_TRUE(lit(red)) << red;
    EXPECT_TRUE(union_model().has_mow_prize());
    EXPECT_FALSE(lit(RID_UNION_302002));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return lit(RID_UNION_302002); }, kMorning));
    EXPECT_FALSE(find("btn_manage"));
}

TEST_F(GuildPlay, WhoHasAppliedIsSeenAtOnceHoweverSlowTheServerIs) {
    enter_as_president(), pass(1);
    ASSERT_FALSE(guilds.mine()->applicants.empty());
    servers.trouble.late = 4;
    manage("btn_approve"), pass(0.3);
    EXPECT_EQ(rows("list/rows"), std::ssize(guilds.mine()->applicants));
}

TEST_F(GuildPlay, WhoHasJoinedMeanwhileIsCounted) {
    enter(), visit();
    join_guild(servers, *guilds.mine(), kStranger);
    tap("btn_info");
    EXPECT_EQ(text("Panel_hall/head/Label_num"), "成员：9/20");
}

TEST_F(GuildPlay, ThePresidentRunsTheGuildAndHandsItOver) {
    enter_as_president();
    const int64_t first = guilds.mine()->members[2].mUid, second = guilds.mine()->members[3].mUid;
    tap("btn_info");
    operate(first, "btn_vice");
    EXPECT_EQ(toast(), "该职位人数已满");
    operate(first, "btn_elder");
    EXPECT_EQ(text(member(first) + "/Label_pos"), "长老");
    operate(first, "btn_demote"), operate(second, "btn_kick");
    EXPECT_EQ(text("head/Label_num"), "成员：7/20");

    manage("btn_setinfo");
    tap("decl/edit"), type("decl/edit", "新的宣言"), pass(1.2);
    tap("btn_icon"), tap("cloths/btn_next"), tap("btn_ok");  // its reply leaves what was typed
    tap("btn_rename"), type("inputBg/edit", "新的名字"), tap("naming/btn_ok"), pass(1.2);
    tap("btn_save");
    EXPECT_EQ(text("head/Label_name"), "新的名字");
    EXPECT_EQ(text("Label_decl"), "新的宣言");
    EXPECT_EQ(union_model().getUnionData()->uBanner, 4);

    tap("tabs/@记录"), pass(0.3);
    EXPECT_EQ(text("log/#0"), "今日");
    EXPECT_TRUE(text("log/#1").ends_with("小城主 重写了公会宣言")) << text("log/#1");
    tap("tabs/@大厅");
    operate(first, "btn_president");
    EXPECT_FALSE(find("btn_opt"));
    EXPECT_EQ(menu(), "退出公会");
    EXPECT_FALSE(lit(RID_UNION_302003));
}

TEST_F(GuildPlay, ASlowAnswerLeavesWhatIsBeingWrittenAndANewNameIsPaidOnce) {
    enter_as_president();
    const int64_t gems = owned(ITM_MY_GEMS);
    servers.trouble.late = 4;
    manage("btn_setinfo"), tap("decl/edit"), type("decl/edit", "新的宣言"), pass(1.2), tap("btn_save");
    manage("btn_setinfo"), tap("decl/edit"), type("decl/edit", "更新的宣言"), pass(4);
    EXPECT_TRUE(find("btn_save"));
    for (const char* name : {"新的名字", "别的名字"}) {
        tap("btn_rename"), type("inputBg/edit", name), tap("naming/btn_ok"), pass(1.2);
    }
    EXPECT_EQ(toast(), "上一次操作还在处理，请稍候");
    pass(9);
    EXPECT_EQ(guilds.mine()->record.uName, "新的名字");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - static_cast<int64_t>(get_const_value2(UID_NAME_SET)));
}

TEST_F(GuildPlay, TheRankingShowsOnlyTheGuildAskedForLast) {
    enter(), visit();
    tap("btn_list"), tap("rows/?青砖守望");
    EXPECT_FALSE(find("Label_guild"));
    servers.trouble.late = 0.5;
    tap("rows/?不退潮"), tap("rows/?云端茶话会");
    ASSERT_TRUE(wait_for("Label_guild"));
    EXPECT_EQ(text("Label_guild"), "云端茶话会");
    EXPECT_FALSE(find("btn_apply"));
}

TEST_F(GuildPlay, TheRankingStaysWhereThePlayerReads) {
    enter(), visit(), tap("btn_list");
    scroll_to_end("list/rows"), pass(1);
    const auto* list = find_as<ScrollView>("list/rows");
    const float seen = list->offset().y;
    reconnect(), pass(3);  // it comes anew
    EXPECT_EQ(list->offset().y, seen);
    type("search/edit", "茶话"), tap("btn_look"), pass(1.2);
    EXPECT_EQ(rows("list/rows"), 1);
    reconnect(), pass(3);
    EXPECT_EQ(rows("list/rows"), 1);
}

TEST_F(GuildPlay, TheLairIsFoughtSweptAndItsEliteOpened) {
    enter_as_president(SID_UNION_11101);
    tap("btn_lair");
    fight(50);
    EXPECT_EQ(text("Label_tries"), "2/3");
    const int64_t wave = guilds.dungeons[BAT_KND_BOSS1].mPara;
    EXPECT_GT(wave, 6);  // where the veteran stood
    EXPECT_EQ(text("Label_wave"), "当前波次: " + std::to_string(wave));
    fight(1);
    EXPECT_TRUE(lit(RID_UNION_302005) && find("fight_dot"));
    tap("btn_sweep"), close_rewards();
    EXPECT_EQ(task_ctrl().getTaskList(TaskTab::Weekly).at(kGuildFightsTask).mProgress, 3);
    EXPECT_FALSE(lit(RID_UNION_302005));
    tap("btn_battle");
    EXPECT_EQ(toast(), "没有挑战次数");

    tap("btn_next");
    EXPECT_FALSE(find("btn_battle")) << describe_screen();
    tap("btn_open");
    EXPECT_TRUE(find("btn_battle"));
    EXPECT_TRUE(lit(RID_UNION_302005));
    guilds.mine()->elite_open = false;  // as on Monday
    reconnect();
    EXPECT_FALSE(lit(RID_UNION_302005));
}

TEST_F(GuildPlay, TheElitesPriceKnowsWhatOthersHaveGivenMeanwhile) {
    enter_as_president(SID_UNION_11101);
    tap("btn_lair"), tap("btn_next");
    const std::string before = text("txt_price");
    EXPECT_EQ(before, "600/1040");
    contribute(servers, *guilds.mine(), guilds.mine()->members.front().mUid, 60);
    EXPECT_TRUE(wait_until([&] { return text("txt_price") != before; }, 400)) << before;
}

TEST_F(GuildPlay, TheHuntAddsUpAndPays) {
    enter(), visit(SID_UNION_11103);
    const int64_t before = union_model().getMWUHurt();
    fight(20);
    EXPECT_GT(union_model().getMWUHurt(), before);
    tap("btn_report");
    EXPECT_TRUE(text("own").find("小城主") != std::string::npos);
    go_back(), tap("btn_rank");
    EXPECT_EQ(text("own/Label_name"), "青砖守望");
    go_back(), tap("btn_award"), tap("list/#1/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("list/#1/Button_get"), "已领取");
    tap("btn_all"), close_rewards(), tap("btn_all");
    EXPECT_EQ(toast(), "暂时无奖励可获取");
    go_back();
    EXPECT_FALSE(find("award_dot"));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return text("Label_tries") == "2/2"; }));
}

TEST_F(GuildPlay, TheHuntsRankingStaysWhereThePlayerReads) {
    enter(), visit(SID_UNION_11103), tap("btn_rank"), pass(1);
    scroll_to_end("Panel_rank/list/rows"), pass(1);
    const auto* list = find_as<ScrollView>("Panel_rank/list/rows");
    ASSERT_TRUE(list);
    const float seen = list->offset().y;
    EXPECT_GT(seen, 0);
    reconnect(), pass(3);  // the guilds are told anew
    list = find_as<ScrollView>("Panel_rank/list/rows");
    EXPECT_EQ(list->offset().y, seen);
}

TEST_F(GuildPlay, AnOpenHuntTellsWhenItIsDoubled) {
    without_mood();
    enter();
    servers.push(JexMsgActDoubleDataMsgAck{}), pass(0.1);
    visit(SID_UNION_11103);
    EXPECT_FALSE(find("tipNd"));
    const auto now = static_cast<int32_t>(get_local_time());
    servers.push(JexMsgActDoubleDataMsgAck{0, {{ACT_DOUBLE_ID1, now, now + 60}}}), pass(0.1);
    EXPECT_TRUE(find("tipNd"));
}

TEST_F(GuildPlay, RewardsAndChestsAreTakenOnceAndComeAgain) {
    enter(), visit();
    const int64_t coins = owned(kGuildCoin);
    tap("btn_box"), pass(0.3);
    for (const char* row : {"list/#0/Button_get", "list/#1/Button_get"}) tap(row), close_rewards();
    EXPECT_EQ(owned(kGuildCoin), coins + 120 + guilds.chests.front().mItms[1].mCount);
    EXPECT_EQ(text("list/#3/Button_get"), "已领取");
    EXPECT_FALSE(lit(RID_UNION_302002));
    const float above = find("list")->size().h;
    tap("btn_clear"), pass(0.3);
    EXPECT_EQ(rows("list"), 3);
    EXPECT_FALSE(find("btn_clear"));
    EXPECT_GT(find("list")->size().h, above) << "the rows have the button's place";
    pass_time(servers, 86'400);
    EXPECT_TRUE(wait_until([] { return text("list/#0/Button_get") == "领取" && rows("list") > 4; }));
}

TEST_F(GuildPlay, ChestsThatComeAnewLeaveThePlayerWhereHeReads) {
    enter(), visit();
    for (int64_t chest = 0; chest < 9; ++chest) share_guild_chest(servers, kStranger - chest);
    tap("btn_box"), pass(1);
    scroll_to_end("list"), pass(1);
    const auto* list = find_as<ScrollView>("list");
    const float seen = list->offset().y;
    EXPECT_GT(seen, 0);
    reconnect(), pass(3);
    EXPECT_EQ(list->offset().y, seen);
}

TEST_F(GuildPlay, WhoIsRefusedSeesWhatHasHappenedMeanwhile) {
    enter_as_president(), pass(1);
    guilds.daily_taken = true;  // on another device
    tap("btn_box"), tap("list/#0/Button_get"), pass(1);
    EXPECT_EQ(text("list/#0/Button_get"), "已领取");
    guilds.chests[0].mBxState = CHEST_TAKEN;
    tap("list/#1/Button_get"), pass(1);
    EXPECT_EQ(text("list/#3/Button_get"), "已领取");
    go_back(), tap("btn_info");
    const int64_t gone = guilds.mine()->members[2].mUid;
    leave_guild(servers, *guilds.mine(), gone);
    operate(gone, "btn_elder"), pass(1);
    EXPECT_FALSE(find(member(gone)));
}

TEST_F(GuildPlay, DonationsStopAtTheDaysLimit) {
    enter([&] { guilds.donated[2] = 8; }), visit();
    createUnionGXView(), pass(0.5);
    tap("list/#0/btn_submit"), tap("btn_plus"), tap("btn_plus");
    EXPECT_EQ(text("Label_amount"), "20000/40000");
    tap("btn_submit");
    EXPECT_EQ(text("Label_left"), "0/10");
    EXPECT_FALSE(find("btn_submit"));
    const GuildMember* own = union_model().find_member(account.role_id);
    ASSERT_TRUE(own);
    EXPECT_EQ(own->mDContri, 40);
}

TEST_F(GuildPlay, WhoIsExpelledLosesWindowsAndDots) {
    enter(), visit(SID_UNION_11103);
    tap("btn_award");
    EXPECT_TRUE(lit(302001));
    expel_player(servers);
    EXPECT_FALSE(lit(302001));
    EXPECT_FALSE(has_kaosh_red_dot());
    for (const char* widget : {"btn_all", "btn_battle", "btn_hunt", "btn_manage"}) EXPECT_FALSE(find(widget)) << widget;
}

}  // namespace
