#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>

#include "standin/server.h"
#include "tests/hands/hands.h"

using namespace hands;

/// The whole game against the stand-in servers, without a window: what every feature's tests stand on. The verbs are
/// in tests/hands/hands.h.
///
///     TEST_F(GameTest, ADrawCostsAScroll) {
///         enter([&] { account.items[kScroll] = 1; });
///         open(SID_PUB);
///         tap("btn_one");
///         EXPECT_TRUE(close_rewards());
///         tap("btn_one");
///         EXPECT_EQ(toast(), "道具不足");
///     }
class GameTest : public testing::Test {
public:
    StandIn servers;
    Account& account = servers.account;

    /// Into the hall, until it stands. `prepare` changes the account when it is filled, before the client hears of it.
    void enter(const std::function<void()>& prepare = {});
    void enter_as_newcomer(const std::function<void()>& prepare = {});
    /// Only as far as the game server's welcome: the world is there, and has no data yet.
    void pass_gate();

    /// With MOOD=7 the servers are slow and answer in another order (standin/README.md). A test that looks at a moment, or
    /// leaves a request unanswered itself, begins with this word and has servers that answer at once.
    void without_mood() { servers.trouble.mood = 0; }

    /// By its system id, as a button would. False where the hub refuses.
    bool open(int32_t system, int64_t subject = 0);
    /// The line breaks and is mended; the client asks for its data again.
    void reconnect();
    /// The client starts anew and enters with the same account and the same settings on the device.
    void enter_again();

    /// How many of an item the client believes that the player has.
    static int64_t owned(int32_t item);
    template <Message M>
    int asked() const {
        return servers.count_asked(M::kId);
    }

protected:
    GameTest();
    ~GameTest() override;

private:
    struct Desk;
    std::unique_ptr<Desk> desk_;
};
