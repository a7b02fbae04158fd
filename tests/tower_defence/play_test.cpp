#include <unistd.h>

#include "base/files.h"
#include "common/hub/red_dot.h"
#include "protocol/battle.h"
#include "standin/resets.h"
#include "standin/tower_defence/tower_defence.h"
#include "tables/tower_defence/chapters.h"
#include "tables/tower_defence/ids.h"
#include "tests/game_test.h"
#include "tests/tower_defence/td_hands.h"
#include "tower_defence/team.h"
#include "tower_defence/tower_progress.h"

using namespace td_hands;

namespace {

constexpr int32_t kTowerCoin = 105004;

struct TdTest : GameTest {
    TowerDefence& towers = account.of<TowerDefence>();

    void enter_with(const TdStars& stars) {
        enter([&] {
            towers.stars = stars;
            account.buildings[kStone] = account.buildings[kCrossbow];
        });
        open(BAT_KND_TOWERD);
        wait_for("tdlsts");
    }
    void into_battle(const TdStars& stars, int level = 1) {
        enter_with(stars);
        open_level(level);
        fill_team();
        tap("save");
        start_battle();
    }
    void close_result(std::string_view screen) {
        ASSERT_TRUE(wait_for(screen));
        wait_until([&] { return pass(1), tap_outside(), !find(screen); });
    }
    static Fighter* own_fighter(const std::function<bool(const FighterPlan&)>& is) {
        BattleField& field = world()->sim().field;
        for (Fighter& one : field.fighters) {
            if (one.fights() && one.side == OWN_SIDE && is(field.plan(one))) return &one;
        }
        return nullptr;
    }
    static Fighter* leader() {
        return own_fighter([](const FighterPlan& plan) { return plan.kind == OBJT_LEAD; });
    }
    static Fighter* unit(int32_t id) {
        return own_fighter([id](const FighterPlan& plan) { return plan.unit == id; });
    }

    /// Heroes on the first points, then upgrades in turn; no skills, and the leader stays where he is.
    int play_sensibly() {
        int built = 0, raised = 0, lives = 0;
        while (world() && !world()->is_world_stop()) {
            if (number("Gold/txt") < 130) {
                hurry(3);
            } else if (built < 4) {
                build("a" + std::to_string(built + 1), built);
                ++built;
            } else {
                tap("ScnTdBat/a" + std::to_string(1 + raised++ % 4));
                if (find("btnUp")) tap("btnUp");
                tap_at({0.02f, 0.5f});
                hurry(1);
            }
            lives = number("Life/txt");
        }
        return lives;
    }
};

TEST_F(TdTest, ATeamIsChosenOverAllPagesAndOutlastsALogin) {
    enter_with({});
    EXPECT_TRUE(getRedDotState(RID_CSD_403001));
    EXPECT_FALSE(find("tdBox"));
    tap("tdlsts/#1");
    EXPECT_EQ(toast(), "通关第1章节的普通难度后开启");
    open_level(2);
    EXPECT_FALSE(find("tdTeam"));
    tap("level_1");
    tap("btnInfo");
    EXPECT_TRUE(sees("虚位以待"));
    go_back();

    fill_team();
    EXPECT_EQ(text("tdTeam/count"), "出战队伍 8/8");
    tap("heroB/@英雄");
    const std::vector<const QvBagHERO*> heroes = best_of(OBJT_HERO, 5);
    choose(heroes[4]);
    EXPECT_EQ(toast(), "队伍已满，无法加入新队员了");
    tap("save");

    tap("place3");
    EXPECT_TRUE(dimmed("save"));
    tap("save");
    EXPECT_EQ(toast(), "队伍没有变化");
    choose(heroes[0]), choose(heroes[4]);
    tap("save");
    const int64_t newest = heroes[4]->get_db_id();
    enter_again();
    QvTeamTd team;
    team.read_from_local(get_battle_bag().get_battle_team(BAT_KND_TOWERD));
    EXPECT_TRUE(team.is_full_team() && team.has_mbr_of(newest) && team.get_team_id() > 0);
}

TEST_F(TdTest, ATeamThatNoFormationHoldsIsKeptOnlyOnTheDevice) {
    enter();
    QvTeamTd team, read;
    for (const QvBagHERO* hero : best_of(OBJT_HERO, 9)) team.add_bag_team_mbr(hero);
    EXPECT_EQ(team.get_mbr_counts(), 8);
    EXPECT_FALSE(team.send_td_team());
    team.save_to_local();
    read.read_from_local(nullptr);
    EXPECT_EQ(read.get_mbr_counts(), 8);
}

TEST_F(TdTest, GoldBuysGuardsAndAVictoryOpensTheNextLevel) {
    into_battle({});
    build("a1", 0);
    EXPECT_EQ(number("Gold/txt"), 180);
    build("a2", 0);
    EXPECT_EQ(toast(), "该英雄已经上阵了");
    tap("tdCrdPut/card_8008");
    ASSERT_TRUE(unit(kStone));

    const Fighter* hero = own_fighter([](const FighterPlan& plan) { return plan.kind == OBJT_HERO; });
    const double attack = hero->ready[PROP_Attack];
    tap("ScnTdBat/a1"), tap("btnUp");
    EXPECT_GT(hero->ready[PROP_Attack], 1.2 * attack);
    tap("btnUp");
    EXPECT_EQ(toast(), "金币不足");
    tap("btnSell");
    EXPECT_EQ(number("Gold/txt"), 120);

    tap("ScnTdBat/a2"), tap("btnGather");
    tap("ScnTdBat/a7");  // too far
    EXPECT_TRUE(find("GthFlag") && !find("tdCrdPut"));
    tap("ScnTdBat/a1");
    EXPECT_FALSE(find("GthFlag") || find("tdCrdPut"));
    EXPECT_NEAR(unit(kStone)->home.x, 540, 40);

    const int64_t coins = owned(kTowerCoin);
    world()->ntf_debug_finish(true);
    close_result("OverVictory");
    EXPECT_EQ(towers.stars, (TdStars{{1101, 3}}));
    EXPECT_EQ(owned(kTowerCoin), coins + 100);
    pass(2.5);
    EXPECT_EQ(text("Inf/count"), "3/18");
    tap("level_2");
    EXPECT_TRUE(find("tdTeam"));
    tap("tdTeam/back"), tap("tdLvMap/back");
    EXPECT_TRUE(find("tdBox/Icn1"));
}

TEST_F(TdTest, TheLeaderWalksFallsAndReturnsAndSkillsCharge) {
    without_mood();
    into_battle({});
    drag("SklIcn1", Vec2{-200, 700});
    EXPECT_FALSE(unit(50011));  // not before the first wave
    drag("ScnTdBat/lead", Vec2{250, 0});
    EXPECT_NEAR(leader()->home.x, 540, 40);
    drag("SklTd/lead", "ScnTdBat/a4");
    EXPECT_NEAR(leader()->home.y, 1300, 40);

    hurry(6);
    EXPECT_EQ(text("Wave/txt"), "第 1/5 波");
    drag("SklIcn1", "ScnTdBat/a1");
    drag("SklIcn2", "ScnTdBat/a2");
    EXPECT_TRUE(unit(50011) && unit(best_of(OBJT_YJUN, 1)[0]->get_cfg_id()));
    tap("SklIcn2");
    EXPECT_EQ(toast(), "技能冷却中 ...");

    tap("btnFast");
    hurt(world()->sim().field, nullptr, *leader(), 1e12);
    pass(0.2);
    tap("SklTd/lead");
    EXPECT_EQ(toast(), "复活进行中, ...");
    pass(6.5);
    EXPECT_TRUE(find("ljunsw") && !leader());
    pass(1);
    EXPECT_TRUE(!find("ljunsw") && leader());
}

TEST_F(TdTest, AReplayBeginsAnewAndBuildingNothingLoses) {
    into_battle({{1101, 3}, {1102, 3}, {1103, 3}, {1104, 2}}, 4);  // a veteran's leader holds the first ones alone
    build("a1", 0);
    hurry(40);
    tap("btnPause");
    EXPECT_EQ(text("QvChoiceOpBAT/battle"), "关卡 1-4");
    tap("Replay");
    EXPECT_EQ(text("Gold/txt") + " " + text("Life/txt") + " " + text("Wave/txt"), "360 20 第 0/7 波");
    EXPECT_FALSE(own_fighter([](const FighterPlan& plan) { return plan.kind == OBJT_HERO; }));
    while (!world()->is_world_stop()) hurry(10);
    EXPECT_EQ(number("Life/txt"), 0);
    close_result("OverDefeat");
    EXPECT_EQ(towers.stars[1104], 2);

    start_battle();
    tap("btnPause"), tap("Leave");
    close_result("OverDefeat");
    EXPECT_EQ(asked<BatMsgCSOver>(), 2);
    EXPECT_FALSE(world());
}

TEST_F(TdTest, ASensibleBuildWinsTheFirstChapterAndOpensTheSecond) {
    into_battle({});
    for (int level = 1; level <= 6; ++level) {
        if (level > 1) pass(2.5), tap("level_" + std::to_string(level)), start_battle();
        ASSERT_GT(play_sensibly(), 0) << level;
        close_result("OverVictory");
    }
    tap("tdLvMap/back");
    open_level(1, 2);
    EXPECT_TRUE(find("tdTeam"));
}

TEST_F(TdTest, TheServerRefusesALevelThatItHasNotOpened) {
    enter_with({{1101, 3}});
    open_level(2);
    tap("btnStart");
    EXPECT_EQ(toast(), "请先带上英雄或建筑");
    choose(best_of(OBJT_HERO, 1)[0]);
    tap("fold");
    towers.stars.clear();
    tap("btnStart");
    EXPECT_FALSE(world());
    towers.stars[1101] = 3;
    tap("btnStart");
    EXPECT_TRUE(world());  // with a team of one
}

TEST_F(TdTest, ASlowLineLetsThePlayerIn) {
    enter();
    servers.trouble.late = 8;
    open(BAT_KND_TOWERD);
    EXPECT_TRUE(wait_for("tdlsts", 9));
    tap("EntryTd/back");
    servers.trouble.silent = true;
    open(BAT_KND_TOWERD), pass(9);
    EXPECT_TRUE(sees("塔防进入失败") && !find("tdlsts"));
}

TEST_F(TdTest, AVictoryWhoseVerdictIsLostReachesTheOpenMap) {
    without_mood();
    into_battle({});
    servers.on([&](const BatMsgCSOver&) { towers.stars = {{1101, 3}}; });
    world()->ntf_debug_finish(true);
    pass(13);
    EXPECT_EQ(text("Inf/count"), "3/18");
    close_rewards();
    tap("level_2");
    EXPECT_TRUE(find("tdTeam"));
}

TEST_F(TdTest, ALevelWithoutMonstersIsNotFought) {
    enter_with({});
    const auto downloaded = std::filesystem::temp_directory_path() / ("waves" + std::to_string(getpid()));
    const auto waves = downloaded / get_all_td_chapters()[0]->get_hard_levels(TD_HARD_COM)[0]->wave_file();
    std::filesystem::create_directories(waves.parent_path());
    write_file(waves, "broken");
    resource_files().add_folder(downloaded, true);
    open_level(1);
    tap("place3"), choose(best_of(OBJT_HERO, 1)[0]), tap("fold");
    tap("btnStart");
    EXPECT_EQ(toast(), "塔防关卡波次缺失");
    EXPECT_EQ(asked<BatMsgCSStart>(), 0);
    resource_files().remove_folder(downloaded);
    std::filesystem::remove_all(downloaded);
}

TEST_F(TdTest, StarsOpenBoxesAndTheNextDifficulty) {
    enter_with({{1101, 3}, {1102, 3}, {1103, 3}});
    const int64_t coins = owned(kTowerCoin);
    tap("tdlsts/#0");
    tap("Prog1/icn");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(kTowerCoin), coins + 200);
    tap("Prog1/icn");
    EXPECT_EQ(toast(), "今日已领取");
    tap("Hard2/@困难");
    pass(1.5);
    tap("level_1");
    EXPECT_EQ(toast(), "通关第1章节的普通难度后开启");
    EXPECT_EQ(asked<JexMsgTowerDefGetMsg>(), 1);
}

TEST_F(TdTest, ABoxThatAnotherDeviceHasTakenIsEmptyAfterARefusal) {
    enter_with({{1101, 3}, {1102, 3}, {1103, 3}});
    tap("tdlsts/#0");
    towers.prizes.insert(get_td_chapter_reward_cfg(1, TD_HARD_COM).front()->mID);
    tap("Prog1/icn"), pass(1);
    tap("Prog1/icn");
    EXPECT_EQ(toast(), "今日已领取");
}

TEST_F(TdTest, TheDailyBoxComesAgainAndTheRankingCountsStars) {
    enter_with({{1101, 3}, {1102, 2}});
    tap("tdBox");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(find("tdBox/txt"));
    tap("tdBox");
    EXPECT_EQ(toast(), "尚未到领取时间");
    pass_days(servers, 1);
    wait_until([] { return get_tower_data_mgr().can_pick_star_prize(); }, 60);
    tap("tdBox");
    EXPECT_TRUE(close_rewards());

    tap("btnRank");
    wait_for("item_1");
    EXPECT_EQ(text("item_1/Label_score"), "5");
    EXPECT_EQ(text("item_1/Label_name"), account.nick);
    go_back();
    tap("btnShop");
    EXPECT_TRUE(sees("塔防商店"));
}

}  // namespace
