#pragma once

#include <cstdint>
#include <string_view>

#include "base/subscription.h"
#include "net/message_node.h"

/// What the end of a connection asks of the world that the player is in.
class WorldLink {
public:
    virtual ~WorldLink() = default;

    virtual bool in_game() const = 0;
    virtual void recv_repeat_login() = 0;        // no heartbeats and no reconnects from now on
    virtual void remove_connect_wait() = 0;      // the line is open again
    virtual void update_data_from_server() = 0;  // ask for everything anew
    virtual void return_to_login(std::string_view reason) = 0;
    virtual void show_login_er_msg(int32_t code, std::string_view text) = 0;  // the server has refused the player
};

/// Keeps the player's game in step with its connection: picks everything up after a break, and when the server ends the
/// game, says why. A battle may go on to its end first.
class WorldConnection {
public:
    explicit WorldConnection(WorldLink& world);

    /// The account is used elsewhere, or the server closes. The only way on leads to the login.
    void show_server_stop_msg(bool server_closes);

private:
    void server_ends(bool server_closes);
    void entered(int code);
    void battle_over();

    WorldLink& world_;
    QvMsgNode node_;
    Subscription battles_;
    bool in_battle_ = false;
    bool closed_in_battle_ = false;
};
