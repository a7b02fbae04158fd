#pragma once

#include <cstdint>
#include <functional>
#include <variant>
#include <vector>

#include "base/cells.h"
#include "player/popups.h"
#include "tables/skill.h"

// What a message box can show between its text and its buttons.

struct BoxThings {  // what is won, or used up
    std::vector<Reward> things;
};
struct BoxOwned {  // what the player has of something, "当前拥有": what is in the bag, or the count that is given
    ItemDT thing;
};
struct BoxSkills {  // one that is new, or one before and after it gains a level
    std::vector<ItemCount> costs;
    std::vector<QvPanelSkl> skills;
};
struct BoxLevels {
    std::vector<ItemCount> costs;
    int32_t from = 0, to = 0;
};
struct BoxPurchase {  // as many as the player wants, from 1 on
    std::variant<ItemDT, HeroDT> goods;
    ItemCount price;                             // of one
    std::function<bool(int64_t count)> allowed;  // none: any count
    std::function<void(int64_t count)> on_buy;   // in place of the first button's callback
};
using BoxBody = std::variant<std::monostate, BoxThings, BoxOwned, BoxSkills, BoxLevels, BoxPurchase>;

/// A message box with more than a text. It lies among the views, where a box with only a text lies above everything:
///
///     openFuncBox({.text = "是否花费300钻石重置？", .buttons = {{.on_click = reset}, {}}}, BoxOwned{{ITM_MY_GEMS}});
///
/// A button's callback runs before its box closes, and the box closes whatever the callback did.
void openFuncBox(MessageBox box, BoxBody body);
void closeFuncBox();

/// Behind `popups()`; everybody calls those.
void open_text_box(MessageBox box);
void close_text_box();

bool is_text_box_open();  // somebody waits for the player's answer
bool is_func_box_open();  // the same among the views
