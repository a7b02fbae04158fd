#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "base/event.h"

class Node;

/// The small red marks on whatever waits for the player. The table of red dots says where each mark sits and which
/// others light with it, so that they lead the player from the town to the very button. When they are lit is said by
/// the features' rules, see red_rule.h; here is what a screen needs to show them.
///
/// A key tells apart several dots of one id: one for each hero, each building. 0 is the id's own.
bool getRedDotState(int32_t red, int64_t key = 0);
/// True lights the dot unless it is locked, false asks its rule; either holds until the dot is next evaluated.
void setRedDotState(int32_t red, bool lit, int64_t key = 0);
/// The same without asking rule, lock or those below it: the player has looked, so it goes out.
void setRedDotStateEx(int32_t red, bool lit, int64_t key = 0);

/// As if the server had said so: true lights all dots of that system, false has them evaluated.
void set_system_reds(int32_t system, bool lit);
/// The player steps through a system's door: if only the server had lit it, it goes out, and the server hears of it.
void see_system_reds(int32_t system);

/// Works off a part of what has been queued; the world calls it every frame.
void update_dirty_reds();

/// Hears whether the dot is lit, at first and whenever that changes: a chest that shakes while something is in it.
using UpdateRedAnim = std::function<void(bool lit)>;

/// Puts the mark on a widget, in place of an earlier one. It and its callback live as long as the widget.
void attach_red_inf(Node& widget, int32_t red, int64_t key = 0, UpdateRedAnim updateRedAnim = nullptr);

/// The same for dots that the table knows: `update_red_func2` on this very widget, the others on the one that the table
/// names, `view` or one below it. Without one, `update_red_func` does nothing and `update_func_red` takes `view`.
void update_red_func2(Node& widget, int32_t red, int64_t key = 0);
void update_red_func(Node& view, int32_t red, int64_t key = 0);
void update_func_red(Node& view, int32_t red, int64_t key = 0);
/// All marks that the table lists for this class of views.
void init_red_view(Node& view, std::string_view view_class, int64_t key = 0);

inline constexpr std::string_view RND_NAME = "redNdNa";  // of every mark, below its widget

inline constexpr EventKey<int32_t> RED_UI_UPDATE{"RED_UI_UPDATE"};  // dots of this id may have changed
