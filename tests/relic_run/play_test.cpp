#include "battle/placement/placement.h"
#include "battle/world/object.h"
#include "battle/world/world.h"
#include "common/hub/red_dot.h"
#include "protocol/battle.h"
#include "relic_run/model/run.h"
#include "standin/relic_run/relic_run.h"
#include "standin/resets.h"
#include "tables/property.h"
#include "tables/relic_run/ids.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kTicket = 102011, kStamp = 102010;

// The first map's lowest floors:  3  cave, merchant, support, chest, cave
//                                 2  five battles
//                                 1  chest, battle, healing, battle, cave
struct RelicPlay : GameTest {
    RelicVisit& visit() { return relic_visit(servers); }

    void begin(std::vector<int32_t> way = {}, const std::function<void()>& prepare = {}) {
        enter([&] {
            visit().way = way;
            if (prepare) prepare();
        });
        open_run();
    }
    void open_run() { open(SID_CSD), wait_for("YjMapLay"), pass(0.3); }
    static void go_into(std::string_view room) { tap(room), tap("btnGO"), pass(1.2); }
    static RoomOption state(int32_t floor, int32_t room) {
        return relic_run().progress().get_room_option({floor, room});
    }
    static std::string hero(int64_t id) { return "list/hero_" + std::to_string(id); }

    static BattleWorld& world() { return *GetBattleWorld("BatPvP"); }
    static void start_fight(int64_t with) {
        tap(hero(with));
        tap("btnStart");
        wait_until([] { return world().get_run_time() > 1.5; });
    }
    static void batter_castle(double share) {
        Fighter& castle = *world().sim().field.find(world().get_castle_obj()->get_obj_id());
        castle.hp = castle.max_hp() * share;
    }
    /// A property of whichever hero stands first in the battle.
    static double of_a_hero(int32_t property) {
        Node* node = find("btnFast");
        while (!dynamic_cast<PlacementScene*>(node)) node = node->parent();
        const auto& scene = static_cast<PlacementScene&>(*node);
        return world().get_battle_obj(scene.get_bat_mbrs(OBJT_HERO).front().mCppIDs.front())->get_obj_attr(property);
    }
    static void end_fight(bool won) {
        world().ntf_debug_finish(won);
        ASSERT_TRUE(wait_for("MainYJ"));
        wait_until([] { return tap_outside(), pass(1), !find("OverVictory") && !find("OverDefeat"); });
    }
    /// The one with the highest grade, who stands first in the scene's list.
    static int64_t best_hero() { return relic_run().pool().get_yj_hero_cards().front()->mCardID; }
};

TEST_F(RelicPlay, ARoomIsPassedAndThePlaceOutlastsANewLogin) {
    begin({}, [&] { visit().pool[810101] = {810101, CRD_FRM_SYS, 0, 0, 0.25}; });
    EXPECT_TRUE(getRedDotState(RID_CSD_403000));
    EXPECT_EQ(text("ticket"), "3");
    EXPECT_NE(text("times"), "00:00:00");
    tap("room_33");
    EXPECT_NE(toast(), "");
    drag("room_13", Vec2{60, 0});
    EXPECT_FALSE(find("btnGO"));
    tap("room_13"), tap_outside();
    EXPECT_EQ(asked<QvYJCSFieldOP>(), 0);

    go_into("room_13");
    EXPECT_EQ(asked<QvYJCSFieldOP>(), 1);
    for (int again = 0; again < 2; ++again) {
        EXPECT_TRUE(find("room_13/flag") && find("room_11/ruin") && find("room_22/strength") &&
                    find("room_21/IcnLockEf"));
        EXPECT_EQ(relic_run().pool().get_yij_card(810101)->mPerHP, 0.75);
        tap("btnBack");
        enter_again();
        open_run();
    }
}

TEST_F(RelicPlay, WoundsAndAPrizeGoIntoTheNextBattle) {
    begin();
    const int64_t wounded = best_hero();
    go_into("room_12");
    start_fight(wounded);
    batter_castle(0.4);
    end_fight(true);
    EXPECT_NEAR(visit().record.mCasleHP, relic_run().castle().get_castle_max_hp() * 0.4, 1);
    EXPECT_EQ(asked<QvYJCSSubCrd>(), 1);
    EXPECT_EQ(state(1, 2), YJI_OP_PASS);

    EXPECT_TRUE(find("prize_3"));
    tap_outside();
    EXPECT_FALSE(find("prize_3"));
    visit().offer = {810101, 810102};
    tap("btnBack"), open_run();
    tap("room_12/PrizeBoxEf"), tap("prize_1"), tap("btn");
    EXPECT_FALSE(find("PrizeBoxEf") || find("choiceNd"));

    visit().pool[wounded].mPerHP = 0;
    visit().pool[810101].mPerHP = 0.5;
    tap("btnBack"), open_run();
    go_into("room_22");
    EXPECT_FALSE(find(hero(wounded)));
    start_fight(810101);
    const BattleObj& castle = *world().get_castle_obj();
    EXPECT_NEAR(castle.get_obj_attr(PROP_CrrHP) / castle.get_obj_attr(PROP_MaxHP), 0.4, 0.01);
    batter_castle(1e-6);
    end_fight(false);
    EXPECT_NEAR(visit().pool[810101].mPerHP, 0.5, 0.05);
    EXPECT_EQ(state(2, 2), YJI_OP_RUN);
    tap("btnTicket"), tap("btnGO");
    EXPECT_EQ(text("btnGO"), "前往") << "a revive leads back to the battle that cost the castle";
}

TEST_F(RelicPlay, ABattleWhoseReportIsLostIsFoughtAgainAsItBegan) {
    without_mood();
    begin();
    go_into("room_12");
    start_fight(best_hero());
    batter_castle(0.4);
    servers.on([](const BatMsgCSOver&) {});
    world().ntf_debug_finish(true);
    pass(15);
    EXPECT_EQ(state(1, 2), YJI_OP_RUN);
    EXPECT_EQ(text("castle/txt_bar"), "100%");
    servers.answer_as_usual<BatMsgCSOver>();
    go_into("room_12");
    start_fight(best_hero());
    end_fight(true);
    EXPECT_EQ(state(1, 2), YJI_OP_PASS);
}

TEST_F(RelicPlay, PropertiesChangeTheFightAndLeavingThePlacementSavesNothing) {
    begin({}, [&] { visit().pool.clear(); });
    go_into("room_12"), tap("backBTN"), pass(1);
    EXPECT_TRUE(find("ClickIcnEff"));
    EXPECT_EQ(asked<QvYJCSSubCrd>(), 0);

    std::vector<std::pair<double, double>> armour_and_attack;
    for (int fight = 0; fight < 2; ++fight) {
        go_into("room_12"), tap("btnStart");
        wait_until([] { return world().get_run_time() > 6; });  // the first enemies come
        armour_and_attack.emplace_back(world().get_castle_obj()->get_obj_attr(PROP_Armor), of_a_hero(PROP_Attack));
        end_fight(false);
        visit().join(810006, CRD_FRM_SYS);  // for the castle
        visit().join(810009, CRD_FRM_SYS);  // for all who fight
        visit().record.mCasleHP = -100;
        tap("btnBack"), open_run();
    }
    EXPECT_GT(armour_and_attack[1].first, armour_and_attack[0].first * 1.1);
    EXPECT_GT(armour_and_attack[1].second, armour_and_attack[0].second * 1.1);
    EXPECT_EQ(asked<QvYJCSFieldOP>(), 1);
}

TEST_F(RelicPlay, TheMerchantSellsOnlyInHisOwnRoom) {
    begin({3, 2});
    tap("room_32");
    EXPECT_FALSE(find("buy"));
    tap("btnGO"), pass(1.2);
    const int64_t stamps = owned(kStamp);
    tap("Item2/buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_LT(owned(kStamp), stamps);
    EXPECT_EQ(text("sign"), std::to_string(owned(kStamp)));
    EXPECT_TRUE(find("Item2/outs") && !find("Item2/buy") && find("Item1/buy"));

    account.items[kStamp] = 0;
    tap("Item1/buy");
    EXPECT_EQ(toast(), "商品购买失败(12)");
    EXPECT_TRUE(find("Item1/buy"));
    tap("btnGO");
    EXPECT_EQ(state(3, 2), YJI_OP_PASS);
}

TEST_F(RelicPlay, ACaveTakesOneChoiceAndOnlyItsOwnAnswer) {
    begin({}, [&] { visit().next_cave = 3, account.items[100001] = 0; });
    go_into("room_15");
    tap("Item2"), tap("btnGO");  // costs gold
    EXPECT_EQ(toast(), "操作失败, 请重新选择(10)");
    servers.push(QvYJSCEvent{.mMapLv = 1, .mLvIdx = 3});
    tap("Item3");
    servers.trouble.late = 1;
    tap("btnGO"), tap("btnGO");
    servers.trouble.late = 0;
    EXPECT_EQ(asked<QvYJCSEvent>(), 2);

    for (int card = 0; card < 2; ++card) wait_for("ViewCrd"), tap_outside(), pass(1);
    EXPECT_EQ(state(1, 5), YJI_OP_PASS);
    tap("btnCard");
    EXPECT_TRUE(find("rows/lock"));
    go_back(), tap("btnBag"), tap("rows/card_1");
    EXPECT_TRUE(find("ViewCrd") && !find("CrdInf"));
}

TEST_F(RelicPlay, OneChoiceIsMadeAndItIsTheOneThatIsShown) {
    begin({}, [&] { visit().next_cave = 3, account.items[100001] = 50'000; });
    go_into("room_15");
    servers.trouble.late = 4;
    tap("Item3"), tap("btnGO"), tap_outside(), pass(0.5);
    tap("room_15"), pass(0.7), tap("Item1"), tap("btnGO"), pass(9);
    EXPECT_EQ(asked<QvYJCSEvent>(), 1);
    servers.trouble.late = 0;

    visit().offer = {810101, 810102, 810103};
    tap("btnBack"), open_run();
    tap("PrizeBoxEf"), tap("prize_1");
    servers.trouble.late = 4;
    tap("btn"), tap_outside(), pass(0.5);
    tap("PrizeBoxEf"), tap("prize_2");
    if (find("btn")) tap("btn");
    pass(5);
    EXPECT_EQ(asked<QvYJCSSelCard>(), 1);
    EXPECT_TRUE(relic_run().pool().get_yij_card(810101) && !relic_run().pool().get_yij_card(810102));
    EXPECT_FALSE(find("choiceNd"));
}

TEST_F(RelicPlay, ARefusedPrizeIsStillThere) {
    begin({1}, [&] { visit().offer = {810101, 810102}; });
    servers.on([](const QvYJCSSelCard&) { return QvYJSCCardSel{.mSubResult = 7}; });
    tap("PrizeBoxEf"), tap("prize_1"), tap("btn");
    EXPECT_EQ(toast(), "操作失败, 请重新选择(7)");
    pass(1);
    EXPECT_FALSE(relic_run().pool().get_yij_card(810101));
    servers.answer_as_usual<QvYJCSSelCard>();
    tap("prize_1"), tap("btn"), pass(1);  // the choice is open again
    EXPECT_TRUE(relic_run().pool().get_yij_card(810101));
}

TEST_F(RelicPlay, ALentHeroComesAlongAndAChestIsShown) {
    begin({3, 2});
    go_into("room_33");
    reconnect(), pass(1);
    EXPECT_TRUE(dimmed("btnGO"));
    tap("btnGO");
    EXPECT_EQ(toast(), "请选择参加支援小队的队员");
    const int64_t lent = relic_run().get_all_help_crds()[1].mCardID;
    tap("item2/sel"), tap("btnGO");
    EXPECT_EQ(rows("sklInf"), 4);
    tap_outside(), pass(1);
    EXPECT_TRUE(relic_run().pool().get_yij_card(lent)->is_zhy_card());
    EXPECT_EQ(state(3, 3), YJI_OP_PASS);

    visit().way = {3, 2, 2, 2};
    visit().pool[lent].mPerHP = 0;
    tap("btnBack"), open_run();
    go_into("room_51");  // the bell
    EXPECT_EQ(relic_run().pool().get_yij_card(lent)->mPerHP, 0.7);

    visit().way.clear();
    tap("btnBack"), open_run();
    const int64_t stamps = owned(kStamp);
    go_into("room_11");
    EXPECT_TRUE(close_rewards());
    EXPECT_GT(owned(kStamp), stamps);
}

TEST_F(RelicPlay, AFallenCastleIsRevivedForFreeThenForATicket) {
    begin({3}, [&] { account.items[kTicket] = 1; });
    tap("btnTicket"), tap("btnGO");
    EXPECT_EQ(toast(), "您暂时没有必要修复城堡");
    tap("btnNo");
    for (const int64_t tickets_left : {1, 0, -1}) {
        visit().record.mCasleHP = 0;
        tap("btnBack"), open_run();
        tap("room_22"), tap("btnGO");
        if (tickets_left < 0) break;
        EXPECT_EQ(owned(kTicket), tickets_left);
        EXPECT_EQ(text("btnGO"), "前往");  // the room that he had touched
        tap_outside();
    }
    EXPECT_EQ(toast(), "您没有足够的异界遗迹门票");
    EXPECT_EQ(asked<QvYJCSBuyTicket>(), 2);
}

TEST_F(RelicPlay, TheTopEndsTheRunAndTheNextDayBeginsAnother) {
    begin({3, 2, 2, 1, 2, 3, 3, 3, 3, 3, 3});
    EXPECT_FALSE(find("YJJumpBat"));
    go_into("room_123");
    start_fight(best_hero());
    end_fight(true);
    EXPECT_TRUE(find("YiJOver"));
    EXPECT_FALSE(getRedDotState(RID_CSD_403000));

    pass_days(servers), pass(1);
    EXPECT_FALSE(find("YiJOver"));
    EXPECT_TRUE(getRedDotState(RID_CSD_403000));
    tap("room_12/YJJumpBat");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(state(1, 2), YJI_OP_PASS);
    tap_outside(), pass(1), tap("room_22");  // the prize first, then the room
    tap("prize_2"), tap("btn");
    EXPECT_EQ(text("btnGO"), "前往");

    pass_days(servers), pass(1);
    EXPECT_FALSE(find("btnGO"));
    EXPECT_EQ(relic_run().get_yj_map_id(), 3);
}

TEST_F(RelicPlay, ABattleOfAnOlderRunChangesNothing) {
    begin();
    go_into("room_12");
    start_fight(best_hero());
    servers.trouble.late = 3;
    pass_days(servers), pass(5);
    EXPECT_FALSE(find("JexWaitLock")) << "nobody waits for the new run's cards in a battle";
    servers.trouble.late = 0;
    batter_castle(0.1);
    end_fight(true);
    EXPECT_EQ(asked<BatMsgCSOver>(), 1);
    EXPECT_EQ(asked<QvYJCSSubCrd>(), 0);
    EXPECT_EQ(relic_run().castle().share(), 1);
    EXPECT_EQ(state(1, 2), YJI_OP_OPEN);
}

TEST_F(RelicPlay, WhatABreakHasSwallowedComesAfterIt) {
    begin({2});
    visit().offer = {810005, 810010};
    reconnect();
    EXPECT_TRUE(wait_for("PrizeBoxEf"));

    pass(1);
    tap("PrizeBoxEf"), tap("prize_1");
    reconnect(), pass(1);
    tap("btn");  // for the one he has looked at
    pass(1);
    go_into("room_22");
    pass(1);
    reconnect();  // the battle still counts
    start_fight(best_hero());
    end_fight(true);
    EXPECT_EQ(state(2, 2), YJI_OP_PASS);
    EXPECT_TRUE(relic_run().has_yj_prize());
}

TEST_F(RelicPlay, ASlowLineLetsThePlayerInAndHisTeamWithHim) {
    enter();
    servers.trouble.late = 8;
    open(SID_CSD);
    EXPECT_TRUE(wait_for("YjMapLay", 9));
    servers.trouble.late = 0;
    servers.on([](const QvYJCSCrdPol&) {});  // as if the cards were still on their way
    tap("btnBack"), open_run(), pass(9);
    go_into("room_12");
    EXPECT_TRUE(!GetBattleWorld("BatPvP")) << "nobody could be placed yet";
    EXPECT_NE(toast().find("正在获取"), std::string::npos);
    servers.answer_as_usual<QvYJCSCrdPol>();
    pass(4), tap("btnGO"), pass(0.5), tap("btnGO"), pass(1.2);
    EXPECT_TRUE(find(hero(best_hero())));
}

TEST_F(RelicPlay, ABoxThatIsReadStaysOpenThroughABreak) {
    begin();
    const std::pair<const char*, const char*> boxes[] = {
        {"btnTicket", "btnGO"}, {"btnCard", "rows/card_1"}, {"btnBag", "rows/card_1"}, {"room_12", "btnGO"}};
    for (const auto& [opener, box] : boxes) {
        tap(opener), pass(0.5);
        ASSERT_TRUE(find(box)) << opener;
        reconnect(), pass(1);
        EXPECT_TRUE(find(box)) << opener;
        tap_outside();
    }
    tap("btnBag"), tap("rows/card_1");
    reconnect(), pass(1);
    EXPECT_TRUE(find("ViewCrd")) << "with the bag below it";
    tap_outside();
    EXPECT_TRUE(find("rows/card_1"));
    tap_outside();
    events().raise(EVN_MSG_758, {{1, 5}, 0, {*relic_run().pool().get_yj_hero_cards().front()}});
    reconnect(), pass(1);
    EXPECT_FALSE(find("rows/card_1")) << "it was closed when a card came";
}

TEST_F(RelicPlay, ARevivePaysOneTicketHoweverLateItsAnswer) {
    without_mood();  // whoever waits longer hears that nobody has revived, and may pay again
    begin({3}, [&] { visit().record.mCasleHP = 0, visit().record.mfreeN = 0; });
    servers.on([](const QvYJCSBuyTicket&) {});
    tap("btnTicket"), tap("btnGO"), pass(6);
    tap("btnTicket"), tap("btnGO");
    EXPECT_EQ(asked<QvYJCSBuyTicket>(), 1);
    servers.answer_as_usual<QvYJCSBuyTicket>();
    reconnect();
    tap("btnTicket"), tap("btnGO"), pass(0.3);
    EXPECT_FALSE(relic_run().castle().is_castle_die());
}

TEST_F(RelicPlay, ARoomCountsThoughThePlayerHasLeft) {
    begin();
    servers.trouble.late = 1;
    tap("room_11"), tap("btnGO"), pass(1);
    ASSERT_EQ(asked<QvYJCSFieldOP>(), 1);
    tap("btnBack"), pass(2.5);
    EXPECT_EQ(asked<QvYJCSSaveField>(), 1);
    EXPECT_TRUE(close_rewards()) << "what was in the chest";
}

TEST_F(RelicPlay, WhateverTheServerRefusesIsLookedUpAnew) {
    without_mood();
    begin();
    go_into("room_12");
    visit().record.mCasleHP = 0;  // it knows of a defeat that the client hasn't heard of
    tap(hero(best_hero())), tap("btnStart"), pass(1);
    EXPECT_TRUE(!world().get_run_time());
    tap("backBTN"), pass(1);
    EXPECT_EQ(text("castle/txt_bar"), "0%");
    visit().record.mCasleHP = -100;  // or of a revive
    tap("btnTicket"), tap("btnGO"), pass(1);
    EXPECT_EQ(text("castle/txt_bar"), "100%");

    visit().way.clear(), visit().last_passed = true;
    tap("btnBack"), open_run();
    servers.on([](const QvYJCSFieldOP& ask) {
        return QvYJSCFieldOP{.mResultOP = 1, .mMapLv = ask.mMapLv, .mLvIdx = ask.mLvIndex};
    });
    go_into("room_15"), pass(1);
    EXPECT_NE(toast().find("操作异常"), std::string::npos);
    EXPECT_TRUE(state(1, 5) == YJI_OP_OPEN && state(1, 1) == YJI_OP_OPEN);
    servers.on([](const QvYJCSFieldOP&) {});
    go_into("room_15"), pass(12);
    EXPECT_EQ(state(1, 5), YJI_OP_OPEN) << "nor does silence choose a room";
}

TEST_F(RelicPlay, SilenceAndBadDataLeaveNobodyStuck) {
    without_mood();
    begin();
    servers.on([](const QvYJCSFieldOP&) {});
    go_into("room_13");
    EXPECT_TRUE(wait_until([] { return sees("操作异常"); }));
    pass(1);
    EXPECT_TRUE(find("room_11/CnyIcn1") && !find("ClickIcnEff"));
    servers.answer_as_usual<QvYJCSFieldOP>();
    go_into("room_13");
    EXPECT_EQ(state(1, 3), YJI_OP_PASS);
    tap("btnBack");

    servers.on([](const QvYJCSInit&) {});
    open(SID_CSD), pass(8);
    EXPECT_TRUE(sees("正在获取"));
    pass(1);
    EXPECT_TRUE(sees("异界遗迹进入失败") && !find("MainYJ"));
    servers.on([](const QvYJCSInit&) { return QvYJSCInit{{.mLeadLv = 0}}; });
    open(SID_CSD), pass(0.2);
    EXPECT_TRUE(sees("异界遗迹数据异常") && !find("MainYJ"));
}

}  // namespace
