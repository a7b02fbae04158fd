#pragma once

#include <array>
#include <functional>

#include "common/cells/hero_cell.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/skeleton.h"
#include "tavern/rules.h"

// What the tavern's screens have in common. Their looks are templates of layouts/tavern.

/// A button that draws: its price, or that it is free.
struct DrawButton {
    Button* button;
    Label *name, *price;
    Image* icon;
    Widget* discount;
    void bind(Binder& b) { b("", button)("btnName", name)("txt_num1", price)("icon_1", icon)("zhekou", discount); }
    void show(const DrawPrice& shown);  // with "招募" or "免费招募" as its name
    void show_price(const DrawPrice& shown);
};

/// How many of an item the player has. A touch says what it is.
struct HeldItem {
    Widget* slot;
    Image* icon;
    Label* count;
    void bind(Binder& b) { b("", slot)("icon", icon)("txt_num", count); }
    void show(int32_t item);  // 0 hides it
};

/// The place of the hero who is wished for.
struct WishSlot {
    Widget* slot;
    HeroNode* hero;
    void bind(Binder& b) { b("", slot)("sel_hero", hero); }
    void show(int32_t unit);  // 0: it waits for one
};

/// Five balls, one for each race, and a ring around the chosen one.
struct RaceBalls {
    std::array<Widget*, RACE_NUM> balls;
    Node* mark;
    void bind(Binder& b);
    void start(const std::function<void(int32_t race)>& on_touch);
    void choose(int32_t race);
};

/// Calls back whenever prices, free draws or what the player holds may have changed, while the node is on the screen.
void on_purse_change(Node& node, const std::function<void()>& look_again);

/// Plays once in the middle of a node and goes; `at_cue` is called at that cue.
Skeleton& play_once_on(Node& node, const std::string& name, const std::string& animation, const std::string& cue,
                       std::function<void()> at_cue);
