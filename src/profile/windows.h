#pragma once

#include <optional>

// The way from the profile to its other windows. There is one of each at a time.

void showUserInfo();  // the profile

enum class PageType { Head = 1, HeadFrame = 2 };
/// Avatars and frames. A new window begins with the avatars; an open one turns to the page that is asked for.
void showPersonalSet(std::optional<PageType> page = {});

void open_rename();
void open_gift_code();
void openUserSetShow();  // the settings
void openUserSetGame();  // more of them

void add_level_up();  // celebrates every new level from now on
