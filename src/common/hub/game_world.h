#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/view.h"
#include "base/event.h"

class HeartBeat;
class QvMsgNode;

/// Which bars of the hall are seen beside a tab's scene.
struct HallParts {
    bool left = false;   // the campaign's menu
    bool right = false;  // tasks, bag, mail, friends, and the entries beside the top bar
    bool city = false;   // the city's menu and its chat
    bool bottom = true;  // the tabs
    bool top = true;     // who the player is, and what he owns
};

/// What the player enters behind the login: the hall with all that runs in it. There is one at a time, "batWld" on the
/// main layer. It comes to stand below the login screen, which fades once the world says `remove_qvui_login`.
class GameWorld : public QVBaseUI {
public:
    /// The world is on the screen and the line is open: time to ask for the player's data.
    virtual void init_world_from_server() = 0;
    virtual void world_lost_nets() {}  // the game server has been given up; a box leads back to the login
    virtual void enable_reconnect() {}
    virtual const HeartBeat* heart_beat() const { return nullptr; }  // for developers to look at

    virtual bool is_data_update() const { return false; }
    virtual std::string get_menu_btm_name() const { return {}; }

    // What is seen of the hall. Tabs needn't care: the bars follow the chosen one. Who covers a tab for a while says it
    // anew afterwards.
    virtual void show_world_hall(const HallParts&) {}
    virtual void show_world_roleinf(bool /*show*/) {}   // the top bar; never over the territory
    virtual void move_world_child(bool /*move_in*/) {}  // the bars slide out of the way of a battle, and in again

    // The left menus. They follow the player's progress, their clocks and menu_news.h by themselves.
    virtual void reinit_left_menu() {}  // the buttons that events may bring later
    virtual void remove_menu_btn(std::string_view /*name*/) {}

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

/// A feature that has work for as long as the player is in the game gets a node of its own in the world, before the
/// first question goes to the server. Its handlers run after those that fill the store, and beside other features':
///
///     on_game_world([](BaseNode& tavern) {
///         on_message(tavern, [](const JexMsgPubGet& data) { … });
///         tavern.every(1, [](double) { … });
///     });
void on_game_world(std::function<void(BaseNode&)> begin);
/// The same for what only hears the server: `hear_in_world(hear_shops)`.
void hear_in_world(std::function<void(QvMsgNode&)> hear);

/// What lies over the hall and is seen.
std::vector<BaseView*> windows_over_hall();
void close_windows_over_hall();  // with those that only hide below another one

/// The hall stands: all of the player's data have come once, and what comes from now on are changes.
bool is_data_update();
/// The name of the tab that is shown; "" before the first.
std::string get_menu_btm_name();
inline bool g_lord_show() { return get_menu_btm_name() == "lordBTN"; }
/// Whoever changed something that the combat power depends on says so; the top bar counts it anew.
void dispatch_update_main_power();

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
