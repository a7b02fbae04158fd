#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "standin/deeds.h"
#include "tests/paying_test.h"

/// Somebody who comes for the first time. He has his fingers and what the game gives him, and reads what it says. His
/// battles are fought out, only faster than on a screen.
class Newcomer : public PayingTest {
protected:
    Newcomer();

    // What he has reached
    int32_t cleared() const { return account.main_stage; }
    int32_t chapter();                   // of the journey
    int64_t times_done(Deed deed);       // since his first day, as the servers have counted
    static std::vector<int64_t> wall();  // the heroes of his line-up
    void note(const std::string& what);  // for his diary

    // Finding his way
    static void go_home();  // closes whatever is open until he stands on his wall
    static void enter_house(std::string_view house);
    static void go_out();  // of the gate, into the territory
    static void walk_to(std::string_view site);

    // Fighting. He touches heroes who glow until they do it by themselves, and presses the buttons once they are there.
    void fight_out(const char* world);
    void fight_copy();  // from the choice of heroes to the result
    bool win_a_stage();

    // Taking and growing
    void take_a_name();
    void read_mail();
    void collect_idle_rewards();
    void claim_stage_gifts();
    void claim_tasks();
    void collect_taxes();
    void draw_heroes();  // free ones and by ticket, never for diamonds
    void fill_the_wall();
    void raise_heroes();
    void promote_heroes();  // and parts with some of those that are left over
    void raise_in(std::string_view house, int32_t opens_at);
    static void win_over(std::string_view unit);  // a leader, an army or a building, by its first level

    /// Claims what the journey's bar offers, and does what it asks unless that is a battle or growth.
    void follow_journey();

    // Each feature as it opens, in their order
    void sign_in();
    void say_hello();
    void appoint_leader();
    void buy_something();
    void find_friends();
    void shake_the_tree();
    void join_an_event();
    void hire_an_army();
    void pass_a_trial();
    void honour_the_first();
    void live_in_a_guild();
    void take_a_challenge();
    void ride_to_the_relics();
    void climb_a_tower();
    void play_little_games();
    void cook_for_a_guest();
    void honour_the_heroes();
    void defend_first_road();
    void call_a_countryman();
    void draw_his_lords_pay();
    void treat_himself();

    bool in_a_hurry_ = false;  // over a fire nobody waits for the servers

private:
    void draw_with(int32_t ticket);
    bool begin_cooking();
    static void take_gift();
    static void await_cards();
    void run_errand(const std::string& title);
    static void follow_bar();
    void strengthen_a_weapon();
    void collect_from_mine();
    void take_a_site();
    void fight_in_arena();
    void build_a_tower();
    void post_a_bounty();
    void forge_a_rune();
    void let_the_wolf_in();
    void tie_a_bond();
    void climb_higher();
};

bool is_uncovered(std::string_view path);
bool tap_if_shown(std::string_view path);
bool is_open(std::string_view view);  // by its class
bool tap_if_uncovered(std::string_view path);
void dismiss_rewards();
