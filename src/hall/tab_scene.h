#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"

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
