#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "base/event.h"

class Node;

/// The small red marks on whatever waits for the player. The table of red dots says where each mark sits and which
/// others light with it, so that they lead the player from the town to the very button. Here is which dots are lit:
/// whoever knows that something waits says so, and every mark follows.
///
/// A key tells apart several dots of one id: one for each hero, each building. 0 is the id's own.
void setRedDotState(int32_t red, bool lit, int64_t key = 0);
/// Lit itself or by one that it leads to; never while the system that it belongs to is locked.
bool getRedDotState(int32_t red, int64_t key = 0);

/// What the server knows of a system lights all dots of that system.
void set_system_reds(int32_t system, bool lit);
/// The player has looked there: what the server lit goes out, and the server hears of it.
void see_system_reds(int32_t system);

/// Hears whether the dot is lit, at first and whenever that changes: a chest that shakes while something is in it.
using UpdateRedAnim = std::function<void(bool lit)>;

/// Puts the mark on a widget, in place of an earlier one. It and its callback live as long as the widget.
void attach_red_inf(Node& widget, int32_t red, int64_t key = 0, UpdateRedAnim updateRedAnim = nullptr);
/// The same for dots that the table knows; others leave the widget as it is.
void update_red_func2(Node& widget, int32_t red, int64_t key = 0);
/// On the widget that the table names: `view` itself or one below it. Nothing where there is none,
void update_red_func(Node& view, int32_t red, int64_t key = 0);
/// or on `view`.
void update_func_red(Node& view, int32_t red, int64_t key = 0);
/// All marks that the table lists for this class of views.
void init_red_view(Node& view, std::string_view view_class, int64_t key = 0);

inline constexpr std::string_view RND_NAME = "redNdNa";  // of every mark, below its widget

inline constexpr EventKey<int32_t> RED_UI_UPDATE{"RED_UI_UPDATE"};  // dots of this id may have changed
