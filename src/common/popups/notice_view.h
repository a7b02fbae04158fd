#pragma once

#include <functional>

class Node;

// The operator's news, a page of the web service, as a sheet to read; a button opens the real page in the browser.
// Each lies in the middle of its parent, or without one on the main layer.

/// In place of an earlier one. Nothing behind it can be touched, and coming back to the app closes it. `closed` is
/// called once, also where the page never came.
void show_login_notice(Node* parent, std::function<void()> closed = {});

/// The same for those who play: it shows only once there is something to read, and keeps no touch from the game.
void show_game_notice(Node* parent = nullptr);
