#pragma once

#include <cstdint>
#include <string_view>

#include "base/event.h"

class Node;

/// The small red mark on whatever waits for the player. The table of red dots says where each of them sits; here is
/// which of them are lit now. Whoever knows that something waits says so, and every mark with that id follows. Dots
/// that many things have, such as every hero, have a key for each of them: its id.
void setRedDotState(int32_t red, bool lit, int64_t key = 0);
bool getRedDotState(int32_t red, int64_t key = 0);  // never while the system that it belongs to is locked

/// What the server knows of a system lights all dots of that system.
void set_system_reds(int32_t system, bool lit);

/// Puts the mark on a widget, from now on.
void update_red_func2(Node& widget, int32_t red, int64_t key = 0);
/// The same on the widget below `view` that the table names; on the view itself where there is none.
void update_func_red(Node& view, int32_t red, int64_t key = 0);
/// All marks that the table lists for this class of views.
void init_red_view(Node& view, std::string_view view_class, int64_t key = 0);

inline constexpr EventKey<int32_t> RED_STATE{"RED_STATE"};  // this dot went on or off
