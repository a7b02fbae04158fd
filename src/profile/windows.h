#pragma once

// The way from the profile to its other windows. There is one of each at a time.

void showUserInfo();     // the profile
void showPersonalSet();  // avatars and frames
void open_rename();
void open_gift_code();
void openUserSetShow();  // the settings
void openUserSetGame();  // more of them

void add_level_up();  // celebrates every new level from now on
