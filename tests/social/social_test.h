#pragma once

#include "common/hub/red_dot.h"
#include "device/mailbox.h"
#include "engine/stage.h"
#include "standin/neighbours.h"
#include "standin/social/social.h"
#include "tests/game_test.h"

/// Neighbours do only what a test has them do.
struct SocialTest : GameTest {
    ChatLog& log = account.of<ChatLog>();
    Friends& friends = account.of<Friends>();
    Mails& mails = account.of<Mails>();
    Subscription filter = stage().on_tick([](double) { mailbox().deliver(); });  // the word filter answers by it

    SocialTest() { log.lively = false; }

    static int64_t neighbour(int32_t place) { return kFirstNeighbour + place; }
    std::string name(int32_t place) { return find_person(account, neighbour(place))->mStrNick; }
};
