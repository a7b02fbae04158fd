#pragma once

#include <functional>
#include <string_view>

#include "app/view.h"
#include "base/event.h"

/// What the player enters behind the login: the hall with all that runs in it. There is one at a time, "batWld" on the
/// main layer. It comes to stand below the login screen, which fades once the world says `remove_qvui_login`.
class GameWorld : public QVBaseUI {
public:
    /// The world is on the screen and the line is open: time to ask for the player's data.
    virtual void init_world_from_server() = 0;
    virtual void set_connected() {}    // it is open again after a break
    virtual void world_lost_nets() {}  // the game server has been given up; a box leads back to the login

    // Where rewards fly that the player has got, in this node's space, and what happens when one arrives
    struct FlyTargets {
        Vec2 gold, gems, exp, bag;
    };
    virtual FlyTargets fly_targets() const { return {}; }
    virtual void on_recycle_node() {}           // gold, gems, experience
    virtual void on_recycle_bag_item_node() {}  // things
};

/// The hall says how its world is made, once a session.
void set_game_world(std::function<Owned<GameWorld>()> create_battle_world);
GameWorld* get_battle_world();  // none before the player is in it

/// The game server has let the player in. Where the world stands already, it only hears EVN_HEART_EVN.
void enter_game_world();

/// A battle is over. Should the line have broken meanwhile, the player now sees how it is mended.
void try_show_connect_wait();

/// The world is ready to be seen.
inline constexpr EventKey<> EVN_WORLD_READY{"WorldReady"};
inline void remove_qvui_login() { events().raise(EVN_WORLD_READY); }

/// Dead ends; their boxes lead back to the login. The detail is a short code for whoever reads a player's picture of
/// it.
void join_game_failed(std::string_view detail = {});
void connect_time_out();
void connect_try_end(std::string_view text);
void show_login_er_msg(int32_t code, std::string_view text);  // the game server has refused the player
