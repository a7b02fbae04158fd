#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/game_world.h"
#include "hall/start_check.h"
#include "hall/tab_scene.h"
#include "hall/world_line.h"

class ChatMiniPanel;
class LeftMenu;
class QvBarBTM;
class QvBarRight;
class QvMasterInf;

/// The game world behind the login: the hall's bars, the scenes behind its tabs, and all that goes on while the player
/// is in the game. There is one at a time, "batWld" on the main layer; its children are found by their names:
///
///     "btmBTN" the tabs, "leftBTN" the campaign's menu, "MenuCity" the city's, "rightBTN" the right bar, "MyInf" the
///     top bar, "chatMiniPanel", the events' `kTopEntries`, and the tabs' scenes by `get_scn_name`
class QvBatWorld : public GameWorld {
public:
    QvBatWorld();

    Node* get_main_layer(std::string_view name) const { return child(name); }
    QvMsgNode& get_world_msg_node() { return news_; }  // for handlers that last as long as the game

    // What is seen of the hall. Tabs needn't care: their row in `get_btmbtn_config` says it. Who covers a tab for a
    // while, such as a window of the city, says it anew afterwards.
    void show_world_hall(const HallParts& parts);
    void show_world_roleinf(bool show);  // the top bar; never over the territory
    void show_child(std::string_view name, bool show);
    void show_tab(const HallTab& tab);  // its bars and its sound
    /// The bars slide out of the way of a battle, and in again.
    void move_world_child(bool move_in);
    void move_child_in(std::string_view name, bool move_in);  // one of them

    // Both left menus at once. They follow the player's progress and their clocks by themselves.
    void update_left_btns();                     // all buttons anew
    void reinit_left_menu();                     // those that events may bring later
    void update_left_menu_gift(int32_t system);  // the server has spoken of this one

    /// While the territory is what the player sees, the bars around it stay away whatever else happens.
    void set_lord_show(bool show) { g_lord_show_ = show; }
    bool g_lord_show() const { return g_lord_show_; }

    FlyTargets fly_targets() const override;
    void on_recycle_node() override;
    void on_recycle_bag_item_node() override;

    void init_world_from_server() override;
    void set_connected() override { line_.set_connected(); }
    void world_lost_nets() override { line_.give_up(); }
    void tick(double dt) override;

private:
    friend bool is_data_update();

    template <class Bar, class... Args>
    Bar& add_bar(std::string_view name, int z, Args... args);
    void add_bars();
    void check_start(double dt);
    void init_game_world();
    void fetch_late_runes();
    void fail_start();
    void data_refreshed();
    void offline_next_guide(double delay);

    QvMsgNode news_;  // before all others: the store knows what their handlers ask it for
    WorldLine line_;
    std::optional<StartCheck> start_;  // until the hall stands
    bool mRefData = false, mbJoinEr = false;

    QvBarBTM* btm_ = nullptr;
    QvBarRight* right_ = nullptr;
    QvMasterInf* top_ = nullptr;
    ChatMiniPanel* chat_ = nullptr;
    LeftMenu *left_ = nullptr, *city_ = nullptr;
    bool g_lord_show_ = false;
};

/// None before the player is in the game.
QvBatWorld* g_bat_world();

/// The hall stands: all of the player's data have come once, and what comes from now on are changes.
bool is_data_update();

/// The name of the tab that is shown; "" before the first.
const std::string& get_menu_btm_name();

/// Makes the hall the world behind the login. Once a session.
void add_hall();
