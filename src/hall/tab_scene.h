#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "common/tab_scene.h"

/// Which bars of the hall are seen beside a tab's scene.
struct HallParts {
    bool left = false;   // the campaign's menu
    bool right = false;  // tasks, bag, mail, friends, and the entries beside the top bar
    bool city = false;   // the city's menu and its chat
    bool bottom = true;  // the tabs
    bool top = true;     // who the player is, and what he owns
};

/// A tab at the foot of the hall, with all that belongs to it but its scene: that comes by `add_tab_scene`.
struct HallTab {
    std::string_view name;
    int32_t sysId;
    int32_t red;  // the dot on it; 0: none
    int32_t msfx, show_sfx;
    const char *icon1, *icon2;  // and while it is the chosen one
    HallParts parts;
};

const std::array<HallTab, 5>& get_btmbtn_config();
const HallTab* find_tab(std::string_view name);
std::string get_scn_name(std::string_view tab);  // of its scene, a child of the world
