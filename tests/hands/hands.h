#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"

/// A player's hands and eyes, for tests and for the tour. Time passes only while they wait or touch.
///
/// Widgets are told by a **path**: steps between slashes, each anywhere below the one before. Only what is shown
/// counts, and the view that lies on top is searched first.
///
///     "GoldInf/txt_count"     by name
///     "list/#2/btn_get"       the third row of a list or a table (it is scrolled to), or the third child that is shown
///     "tabs/@每周"            a text that has these words in it
///     "list/?登录/btn_get"    the row, or the child, that has such a text anywhere in it
namespace hands {

// Waiting
void pass(double seconds);
/// From now on time also passes until the servers have answered, while `patient` says so: for tests that ask what they
/// answer, not how fast.
void await_answers(std::function<bool()> patient);
bool wait_until(const std::function<bool()>& holds, double seconds = 10);  // false when it didn't happen in time
bool wait_for(std::string_view path, double seconds = 10);

// Looking
Node* find(std::string_view path);  // none where nothing of the kind is shown
template <class T>
T* find_as(std::string_view path) {
    return dynamic_cast<T*>(find(path));
}
/// Of a label, a rich text or an edit box; of anything else all texts in it, with "|" between them.
std::string text(std::string_view path);
std::string text(const Node& node);
bool sees(std::string_view words);   // anywhere in any text that is shown
int rows(std::string_view path);     // of a list or a table; of anything else the children that are shown
bool dimmed(std::string_view path);  // a dimmed button, or anything grey

// Touching. What lies in a list is scrolled into sight first. A widget that isn't there fails the test, or the tour.
bool tap(std::string_view path);  // its middle; 0.3 seconds pass
bool tap(const Node& widget);
void tap_at(Vec2 part);  // of the screen, from its lower-left corner: {0.5, 0.5} is the middle
void tap_outside();      // at the screen's edge, which closes a pop-up
bool hold(std::string_view path, double seconds);
bool drag(std::string_view from, std::string_view to, double rest = 0);  // `rest`: seconds before the finger moves
bool drag(std::string_view from, Vec2 way, double rest = 0);             // in design units, y up
bool type(std::string_view path, std::string_view words);                // in place of what the edit box has
bool scroll_to(std::string_view path);
bool scroll_to_end(std::string_view list);  // by a finger, so that a list in pages asks for the next one

// What all screens share
std::string toast();   // the last one since the last touch, also when it has faded; "" for none
std::string box();     // the text of the message box on top; "" for none
bool confirm();        // its first button
bool cancel();         // its second one
bool go_back();        // "btn_back" or "btn_close" of the view on top
bool close_rewards();  // waits for the reward window and touches it away; false, and no failure, where none comes

/// The views that are open and the names in the topmost one, for whoever looks for a fault.
std::string describe_screen();

/// Whoever runs the stage begins with this, and says what a widget that isn't there means to him.
Subscription begin(std::function<void(const std::string& fault)> complain);

}  // namespace hands
