#pragma once

#include <array>

#include "base/random.h"
#include "battle/sim/match.h"
#include "standin/server.h"
#include "tables/castle.h"

/// Somebody who is new to the game and puts no thought into it: he fights the next stage, takes what he is given, does
/// what the guide shows him, raises whatever his finger finds, and whoever joins him gets a place on the wall. Now and
/// then he sleeps.
class Career {
public:
    struct Habit {
        int raises = 0;  // so many things between two fights
        // By hand, until heroes do it by themselves: never, one who glows now and then, or with a boss in mind.
        enum { never, by_hand, in_time } casts = never;
        bool curious = false;  // he draws whomever he can, and at once mans the whole wall
    };
    Career(uint64_t seed, Habit habit);

    struct Fight {
        int32_t stage = 0;
        bool won = false;
        double castle = 0;  // share of its life that was left at the worst moment
        double power = 0;   // in relation to what the stage expects
        int idle = 0;       // heroes who did nothing in it
    };
    Fight fight();  // the next stage; after a defeat the same again

private:
    template <Message Reply, Message Request>
    Reply ask(const Request& request);
    void take_rewards();
    void follow_guide();
    void raise_something();  // that he can pay for
    void touch_something();
    void draw(int32_t pool);
    void draw_all();
    void raise(const HeroBagRecord& hero);
    void place_newcomer();
    BattleTeam line_up();
    static void release_one(Battle& battle);
    static void release_in_time(Battle& battle);

    const Habit habit_;
    StandIn servers_;
    Account& account_ = servers_.account;
    Random random_;
    std::array<int64_t, MAX_GUARD> wall_{};  // heroes
    int fights_ = 0;
};
