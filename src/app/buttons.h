#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "engine/button.h"

// A widget that a layout's struct names only needs `on_click`. These are for widgets that are found by a name which
// code puts together, and for one handler that serves many of them and tells them apart by their extra tag:
//
//     for (int page = 1; page <= 4; ++page) {
//         add_btn_name_sfx_click("btn_" + std::to_string(page), [this](Widget& tab) { show(tab.extra_tag()); }, this,
//         page);
//     }
//
// Each takes the place of whatever the widget did at a touch, and gives the widget back: none where there is none, and
// nothing is bound then. Buttons click by themselves; a handler of something else that wants a sound plays it.

/// What a click does, with or without a look at the widget.
struct ClickHandler {
    ClickHandler(std::invocable<Widget&> auto handler) : call(std::move(handler)) {}
    ClickHandler(std::invocable<> auto handler) : call([handler = std::move(handler)](Widget&) { handler(); }) {}

    std::function<void(Widget& sender)> call;
};
using TouchHandler = std::function<void(Widget& sender, const Touch& touch)>;

/// Called when a finger is let go inside.
Widget* add_btn_node_sfx_click(Widget* widget, ClickHandler handler, std::optional<int> tag = {});
Widget* add_btn_name_sfx_click(std::string_view name, ClickHandler handler, Node* parent, std::optional<int> tag = {});

/// Called in every phase of a touch.
Widget* add_sfx_touch_node_click(Widget* widget, TouchHandler handler, std::optional<int> tag = {});
Widget* add_btn_cb(std::string_view name, TouchHandler handler, Node* parent);

inline bool is_touch_end(const Touch& touch) { return touch.phase == TouchPhase::Ended; }
inline bool is_touch_run(const Touch& touch) { return !is_touch_end(touch); }  // also one that was cancelled

/// Whether a point of the world lies in the upright box around a node: where something that is dragged may be dropped.
bool is_in_node(const Node& node, Vec2 world);

void offset_btn_title(Button& button, Vec2 way);
/// A switch that shows its state: "common/KAI02.png" and "common/KAI01.png".
void change_btn_normal(Button& button, bool selected, const std::string& on, const std::string& off);

/// The round arrow in the lower-left corner, for views whose layout has none.
Owned<Button> create_back_btn(std::function<void()> on_click);

/// A word that can be touched, for what only developers see.
Owned<Button> cerate_debug_btn(std::string_view title, float font_size, Size size);
inline Owned<Button> cerate_btn_debug(std::string_view title) { return cerate_debug_btn(title, 32, {80, 40}); }
