#pragma once

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/log.h"
#include "engine/timer_list.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/messages.h"
#include "protocol/catalogue.h"

/// A world with a handful of units and things, whose store hears messages as in the game.
class LittleGame : public testing::Test {
protected:
    // Units: heroes of race 1 and 2 with highest grade 9, one without race that shares levels, and a legend
    static constexpr int32_t ELF = 11, ORC = 12, TWIN = 13, LEGEND = 14;
    static constexpr int32_t LEADER = 2001, ARMY = 4001, ARCHERS = 7001, TOWER = 8001;
    // Things: equipment for slots 1 and 2, a trinket, a box, an artifact with two relics, a gem
    static constexpr int32_t SWORD = 301, PLATE = 302, RING = 303, BOX = 201, CROWN = 501, RUBY = 601, PEARL = 602,
                             GEM = 701;
    static constexpr int32_t GOLD = 100001, DIAMONDS = 100002;

    LittleGame();
    ~LittleGame() override { renew_session(); }

    template <Message M>
    void receive(const M& message) {
        receive_body(M::kId, encode(message));
    }
    void receive_body(int id, std::string body) {
        get_packet_mgr().NtfReadMsgfromStm(NET_GAME, {.id = id, .body = std::move(body)});
        get_packet_mgr().NtfApplyNetPackets(NET_GAME);
    }
    static void pass(double seconds) {
        game_clock().step(seconds);
        session().get<TimerList>().tick(seconds);
    }

    /// Notes each time that an event is raised.
    template <class Data>
    void note(const EventKey<Data>& key) {
        notes_.push_back(events().on(key, [this, &key] { heard += std::string(key.name) + " "; }));
    }
    void note_red_dots() {
        notes_.push_back(
            events().on(RED_UPDATE, [this](const RedDot& dot) { heard += std::to_string(dot.mRedId) + " "; }));
    }

    static HeroBagRecord hero(int64_t id, int32_t unit, int32_t level, int32_t grade) {
        return {.mLogicId = id, .mHeroLv = level, .mColor = grade, .mHeroId = unit};
    }

    BatOBJBag& bag;
    QvMsgNode world;
    std::string heard;

private:
    std::vector<Subscription> notes_;
};
