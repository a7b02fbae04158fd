#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/hub/game_world.h"
#include "hall/start_check.h"
#include "hall/tab_scene.h"
#include "hall/world_line.h"

class MiniChatPlace;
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

    bool is_data_update() const override { return mRefData; }
    std::string get_menu_btm_name() const override;

    void show_tab(const HallTab& tab);  // its bars and its sound
    void show_world_hall(const HallParts& parts) override;
    void show_world_roleinf(bool show) override;
    void move_world_child(bool move_in) override;

    void reinit_left_menu() override;
    void remove_menu_btn(std::string_view name) override;

    FlyTargets fly_targets() const override;
    void on_recycle_node() override;
    void on_recycle_bag_item_node() override;

    void init_world_from_server() override;
    void world_lost_nets() override { line_.give_up(); }
    void enable_reconnect() override { line_.enable_reconnect(); }
    const HeartBeat* heart_beat() const override { return &line_.heart(); }
    void tick(double dt) override;

private:
    template <class Bar, class... Args>
    Bar& add_bar(std::string_view name, int z, Args... args);
    void add_bars();
    void update_left_btns();  // of both menus, all anew
    void check_start(double dt);
    void init_game_world();
    void fail_start();
    void data_refreshed();

    QvMsgNode news_;  // before all others: the store knows what their handlers ask it for
    WorldLine line_;
    std::optional<StartCheck> start_;  // until the hall stands
    bool mRefData = false, mbJoinEr = false;

    QvBarBTM* btm_ = nullptr;
    QvBarRight* right_ = nullptr;
    QvMasterInf* top_ = nullptr;
    MiniChatPlace* chat_ = nullptr;
    LeftMenu *left_ = nullptr, *city_ = nullptr;
};

/// None before the player is in the game.
QvBatWorld* g_bat_world();

/// Makes the hall the world behind the login. Once a session.
void add_hall();
