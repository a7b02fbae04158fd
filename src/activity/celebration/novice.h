#pragma once

#include <cstdint>

// What the activities have for a new player, and what he has seen of it. Nothing of it is saved.

/// The player's level shows the activities.
bool checkIsOpenActivity();
bool checkKfqdIsOpen();
/// A seven-day gift is left, or the celebration runs.
bool checkXSActIsOpen();

/// True until the novice packs have been opened.
bool getLoginLog();
void setLoginLog(bool fresh);
