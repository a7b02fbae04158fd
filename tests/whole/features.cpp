// Each feature, used once when it opens.

#include "battle/world/world.h"
#include "engine/progress.h"
#include "tests/mini_games/player.h"
#include "tests/tower_defence/td_hands.h"
#include "tests/whole/newcomer.h"

// In the town ---------------------------------------------------------------------------------------------------------

void Newcomer::sign_in() {
    go_home();
    tap("btmBTN/cityBTN");
    tap("MenuCity/fuliBtn");
    pass(0.5);
    tap("Button_sign");
    dismiss_rewards();
}

void Newcomer::appoint_leader() {
    enter_house("jzXunL");
    tap("Button_lead");
    win_over("unit_2001");
}

void Newcomer::buy_something() {
    enter_house("jzShop");
    tap("itemList/#0");
    tap("btn_buy");
    dismiss_rewards();
}

void Newcomer::find_friends() {
    go_home();
    tap("btmBTN/cityBTN");
    tap("haoBTN");
    tap("Button_manager");
    tap("Button_all");
    pass(60);
}

void Newcomer::shake_the_tree() {
    go_home();
    tap("GoldInf");
    pass(0.5);
    tap("item1");
    dismiss_rewards();
}

void Newcomer::take_gift() {
    if (is_open("FirstRecharge")) {  // it came in between, and its button takes money
        go_back();
        wait_until([] { return !is_open("FirstRecharge"); });
    }
    tap("Button_get");
    dismiss_rewards();
}

void Newcomer::join_an_event() {
    go_home();
    tap("btmBTN/cityBTN");
    tap("MenuCity/activityBtn");
    pass(1);
    tap("ListView_2/?来了就有/picture");
    pass(0.5);
    take_gift();
}

void Newcomer::hire_an_army() {
    enter_house("jzXunL");
    tap("Button_army");
    win_over("unit_4001");
}

/// What the first who get to a stage have won for everybody.
void Newcomer::honour_the_first() {
    enter_house("jzFengB");
    tap("item_1");
    pass(0.3);
    tap("Button_reward");
    tap("ListView_1/rows/#0/Button_get");
    dismiss_rewards();
}

void Newcomer::live_in_a_guild() {
    enter_house("GongHui");
    tap("btn_akey");
    pass(0.5);
    ASSERT_TRUE(find("btn_dungeon")) << toast() << "\n" << describe_screen();
    tap("btn_dungeon");
    tap("btn_lair");
    pass(0.4);
    tap("btn_battle");
    fight_copy();
}

/// Only those who have paid are heard.
void Newcomer::say_hello() {
    go_home();
    tap("chatBtn");
    type("Image_input/edit", "大家好，我刚搬来。");
    tap("Button_fs");
    EXPECT_TRUE(toast().ends_with("可解锁世界聊天")) << toast();
}

/// Somebody who isn't on the wall shares in what the best have learnt; then the first star is lit.
void Newcomer::honour_the_heroes() {
    enter_house("jzShuiJ");
    tap_if_uncovered("Button_sure");  // it offers slots that he can pay
    tap("ListView_40/rows/#0/cellItem1");
    tap("Button_sure");
    EXPECT_TRUE(wait_for("Label_upLevel")) << toast();
    go_back();
    tap("Button_star");
    pass(0.5);
    tap("Panel_btn1");
    pass(0.3);
    tap("star_101");
    tap("Button_up");
}

void Newcomer::call_a_countryman() {
    enter_house("jzHJiuD");
    tap("Image_btn2");
    pass(0.5);
    tap("item_1");
    tap("Button_call");
    dismiss_rewards();
}

// Outside the walls ---------------------------------------------------------------------------------------------------

void Newcomer::pass_a_trial() {
    walk_to("site_190002");
    tap("rows/#0/Button_challenge");
    fight_copy();
}

void Newcomer::take_a_challenge() {
    walk_to("site_190003");
    tap_if_shown("ListView_167/#0");
    tap("Button_challenge");
    fight_copy();
}

void Newcomer::ride_to_the_relics() {
    walk_to("site_190004");
    ASSERT_TRUE(wait_for("YjMapLay")) << describe_screen();
    pass(0.3);
    tap("room_12");
    tap("btnGO");
    pass(1.2);
    for (const int64_t hero : wall()) {
        if (!find("placed_" + std::to_string(hero))) tap_if_shown("list/hero_" + std::to_string(hero));
    }
    tap("btnStart");
    fight_out("BatPvP");
}

void Newcomer::climb_a_tower() {
    walk_to("site_190001");
    tap("selectTip");
    tap("btn_play");
    fight_copy();
}

void Newcomer::play_little_games() {
    using namespace game_player;
    const auto begin = [](const std::string& game) {
        go_out();
        tap("Button_youli");
        tap("Panel_travel/ListView_28/@" + game);
        ASSERT_TRUE(wait_for("LandGameBox")) << game;
        pass(0.3);
        tap("Button_challenge");
    };
    for (int round = 0; round < 2; ++round) {  // the inn cooks with what falls here
        begin("接一接");
        pass(3);
        while (meet_next(true, false) && !find("LandGameGet")) {
        }
        await_cards();
    }

    begin("找一找");
    tap(*find_cards(true).at(0));
    await_cards();

    begin("框一框");
    pass(6.5);
    for (int rounds = 0; rounds < 4; ++rounds) {
        lay_frame(true);
        if (rounds < 3) tap("Button_sure");
        pass(0.5);
    }
    await_cards();

    begin("弹一弹");
    pass(7);
    tap("fire");
    await_cards();
}

void Newcomer::await_cards() { EXPECT_TRUE(wait_for("LandGameGet", 40)) << describe_screen(); }

bool Newcomer::begin_cooking() {
    walk_to("site_15001");
    const auto sits = [](const char* table) { return tap_if_shown(std::string(table) + "/Button_fool"); };
    if (std::ranges::none_of(std::array{"item1", "item2", "item3", "item4"}, sits)) return false;
    in_a_hurry_ = true;
    tap("Button_cook");
    const bool cooks = wait_for("Slider_19");
    wait_until([] { return !find("Slider_19") || find_as<Progress>("Slider_19")->percent() >= 71; });
    in_a_hurry_ = false;
    return cooks;
}

void Newcomer::cook_for_a_guest() {
    for (int tries = 1; !begin_cooking(); ++tries) {
        if (tries == 4) return;         // few have such bad luck with cards; their guests go hungry
        tap_if_shown("Button_refuse");  // the next one wishes for what there is
        play_little_games();
        go_home();
    }
    tap("Button_finish");
    tap("Button_go");
    EXPECT_TRUE(close_rewards());
}

/// Four heroes on the first points, then their levels in turn; no leader, no skills.
void Newcomer::defend_first_road() {
    using namespace td_hands;
    walk_to("site_190008");
    ASSERT_TRUE(wait_for("tdlsts"));
    open_level(1);
    tap("place3");
    for (const QvBagHERO* hero : best_of(OBJT_HERO, 4)) choose(hero);
    tap("fold");
    start_battle();
    ASSERT_TRUE(world()) << describe_screen();
    for (int bought = 0; world() && !world()->is_world_stop() && !HasFatalFailure();) {
        const std::string point = "a" + std::to_string(bought % 4 + 1);
        if (number("Gold/txt") < 130) {
            hurry(3);
        } else if (bought < 4) {
            build(point, bought++);
        } else {
            ++bought;
            tap("ScnTdBat/" + point);
            tap_if_shown("btnUp");
            tap_at({0.02f, 0.5f});
            hurry(1);
        }
    }
    note("lives left on the first road: " + text("Life/txt") + " " + text("Wave/txt"));
    EXPECT_TRUE(wait_for("OverVictory")) << "tower defence begins too hard for who has just come to it";
}

void Newcomer::draw_his_lords_pay() {
    go_out();
    tap("Button_22");
    pass(0.5);
    take_gift();
}

/// For six yuan, and somebody comes with it.
void Newcomer::treat_himself() {
    find_web_service();
    go_home();
    tap("MyInf/hdIcn");  // tells what his purse holds
    settle();
    go_home();
    tap("leftBTN/rechargeBtn");
    pass(0.5);
    const size_t heroes = account.heroes.size();
    tap("Button_get");
    settle();
    tap("Button_get");
    EXPECT_EQ(account.heroes.size(), heroes + 1) << toast();
    dismiss_rewards();
}
