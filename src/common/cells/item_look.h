#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "player/things.h"

/// How one thing looks in a cell, whichever table it comes from. Cells only draw this; everything that says how the
/// things of the game differ is here.
struct ItemLook {
    PoolKind kind = POL_NONE;
    std::string name;
    int32_t quality = 0;
    std::string icon;
    std::string frame;   // of its quality
    std::string badge;   // in the corner, for qualities with a "+"
    std::string behind;  // artifacts lie on a picture of their own

    std::string whose, whose_frame;  // the race or job that it is made for
    int32_t race = 0;                // equipment glows on a hero of this race

    std::array<std::string, 5> stars;  // their pictures, from the left
    int32_t gem_level = 0;

    std::string glow;      // an animation of atlres/uiskle/T2_tubiaoshanshuo
    bool ring = false;     // nothing can become of it any more
    bool rainbow = false;  // the best hero fragments

    bool fragment = false;
    int64_t fragments_needed = 0;  // to make one whole thing
    int32_t stack_limit = -1;      // none
    std::string count;             // as a number beside the icon; "": hidden
};

/// None where no table knows it.
std::optional<ItemLook> get_item_look(const ItemDT& thing);
