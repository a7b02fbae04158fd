#pragma once

#include <functional>

class Widget;

/// How the line to the game server is doing, twice a second. It opens outside debug mode too; there is one at most.
void create_debug_view();

/// The hidden way there: five touches on this widget, the last one two to three seconds after the first. `opened` is
/// for the window to close itself.
void open_debug_view_by_touches(Widget& title, std::function<void()> opened);
