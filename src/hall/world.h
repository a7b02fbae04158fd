#pragma once

#include <string>
#include <string_view>

#include "engine/widget.h"
#include "hall/tab_scene.h"

class QvBarBTM;

/// The game world behind the login: the hall's bars, the scenes behind its tabs, and all that goes on while the player
/// is in the game. There is one at a time, "batWld" on the main layer; its children are found by their names:
///
///     "btmBTN" the tabs, "leftBTN" the campaign's menu, "MenuCity" the city's, "rightBTN" the right bar, "MyInf" the
///     top bar, "chatMiniPanel", and the tabs' scenes by `get_scn_name`
class QvBatWorld : public Widget {
public:
    QvBatWorld();

    /// The player's data are complete: the hall opens with the campaign.
    void init_game_world();

    Node* get_main_layer(std::string_view name) const { return child(name); }

    // What is seen of the hall. Tabs needn't care: their row in `get_btmbtn_config` says it. Who covers a tab for a
    // while, such as a window of the city, says it anew afterwards.
    void show_world_hall(const HallParts& parts);
    void show_world_roleinf(bool show);  // the top bar; never over the territory
    void show_child(std::string_view name, bool show);
    /// The bars slide out of the way of a battle, and in again.
    void move_world_child(bool move_in);

    /// While the territory is what the player sees, the bars around it stay away whatever else happens.
    void set_lord_show(bool show) { g_lord_show_ = show; }
    bool g_lord_show() const { return g_lord_show_; }

    void show_tab(const HallTab& tab);  // its bars and its sound

private:
    QvBarBTM* btm_ = nullptr;
    bool g_lord_show_ = false;
};

/// None before the player is in the game.
QvBatWorld* g_bat_world();

/// The name of the tab that is shown; "" before the first.
const std::string& get_menu_btm_name();
