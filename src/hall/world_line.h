#pragma once

#include "engine/node.h"
#include "net/heartbeat.h"
#include "player/world_connection.h"

/// The world's line to the game server: beats that keep it open, the overlay while it is mended, and the questions that
/// are asked anew afterwards.
class WorldLine : public WorldLink {
public:
    /// `refreshed`: the player's data have come again after a break.
    WorldLine(Node& world, std::function<void()> refreshed);

    /// All data have come for the first time: from now on there is something to refresh.
    void start();
    void tick();
    void enable_reconnect();
    const HeartBeat& heart() const { return heart_; }
    void give_up();  // the game is over for this session: no more beats, no more tries

private:
    bool in_game() const override;
    void recv_repeat_login() override;
    void remove_connect_wait() override;
    void update_data_from_server() override;
    void return_to_login(std::string_view reason) override;
    void show_login_er_msg(int32_t code, std::string_view text) override;

    void renew(void (*ask)());  // the player's data
    void in_background(bool away);
    void finish_refresh(double seconds);

    Node& world_;
    std::function<void()> refreshed_;
    HeartBeat heart_;
    WorldConnection connection_{*this};
    bool mRefData = false;
    bool broke_ = false;  // before that: some answers may have been lost
    bool asks_ = false;   // for the player's data, and what ends a doubt isn't answered yet
    std::vector<Subscription> events_;
};
