// What the journey asks of him. Its bar leads to each.

#include "tests/whole/newcomer.h"

void Newcomer::follow_journey() {
    for (int steps = 0; steps < 12 && !HasFatalFailure(); ++steps) {
        go_home();
        if (!find("TaskAdven")) return;
        const std::string before = text("TaskAdven");
        if (find("TaskAdven/lqND")) {
            tap("OptBtn");
            tap_if_shown("pickbtn");
        } else {
            run_errand(text("TaskAdven/title"));
            pass(1);  // until the server has counted it
        }
        go_home();
        note("journey");
        if (text("TaskAdven") == before) return;
    }
}

void Newcomer::run_errand(const std::string& title) {
    if (title == "磨亮武器" || title == "更亮的刀") return strengthen_a_weapon();
    if (title == "开工") return collect_from_mine();
    if (title == "出城看看") return take_a_site();
    if (title == "讲讲道理") return fight_in_arena();
    if (title == "盖一座塔") return build_a_tower();
    if (title == "贴一张悬赏") return post_a_bounty();
    if (title == "符文的脾气") return forge_a_rune();
    if (title == "敲门的狼王") return let_the_wolf_in();
    if (title == "两个人的事") return tie_a_bond();
    if (title == "爬到云上面") return climb_higher();
}

void Newcomer::follow_bar() {
    tap("OptBtn");
    pass(1);
    if (is_uncovered("page/explanation")) go_back();  // which rewards are doubled today
}

void Newcomer::strengthen_a_weapon() {
    follow_bar();
    if (!tap_if_shown("item1") || !tap_if_shown("btn_2")) return;
    tap("btn_tianchong");
    tap("btn_strength");
}

void Newcomer::collect_from_mine() {
    follow_bar();
    tap("Image_reward");
}

void Newcomer::take_a_site() {
    follow_bar();
    tap_if_uncovered("site_11301");
    ASSERT_TRUE(wait_for("LordBuildDetail")) << describe_screen();
    pass(0.4);
    tap("LordBuildDetail/Button_battle");
    pass(0.3);
    tap("Button_challenge");
    pass(0.6);
    tap("btnStart");
    fight_out("batCpy");
}

void Newcomer::fight_in_arena() {
    follow_bar();
    tap("ListView_1/#0");
    pass(0.3);
    pass(1);
    note(text("ListView_32"));
    tap("pItem1/Button_25");
    pass(1);
    tap("btnStart");
    fight_out("BatPvP");
}

void Newcomer::build_a_tower() {
    follow_bar();
    win_over("unit_8001");
}

void Newcomer::post_a_bounty() {
    follow_bar();
    if (tap_if_shown("Button_oneKey")) dismiss_rewards();
    for (int row = 0; row < rows("ListView_4"); ++row) {
        if (!tap_if_shown("ListView_4/#" + std::to_string(row) + "/Button_dispatch")) continue;
        tap("LandCityDispatch/Button_oneKey");
        tap("LandCityDispatch/Button_dispatch");
        if (!find("LandCityDispatch")) return;
        tap_outside();
    }
}

/// And puts it on.
void Newcomer::forge_a_rune() {
    follow_bar();
    tap("Button_rune");
    tap("Button_make");
    tap("Step1");
    tap("Panel_select/Button_make");
    close_rewards();
    go_back();

    tap("Button_bag");
    tap("rune_1");
    tap("Button_appraise");
    tap("rune_1");
    tap("Button_equip");
    EXPECT_TRUE(find("emptyNode")) << "it sits in its slot now. " << toast();
}

/// The chapter before has brought all his fragments.
void Newcomer::let_the_wolf_in() {
    follow_bar();
    tap("thing_310105");
    tap("btn_com");
}

void Newcomer::tie_a_bond() {
    follow_bar();
    tap("listView/?狼王父子");
    tap("Button_14");
}

void Newcomer::climb_higher() {
    follow_bar();
    tap("selectTip");
    tap("btn_play");
    fight_copy();
}
