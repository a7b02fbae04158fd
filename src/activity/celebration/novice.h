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

/// When the celebration was last asked for, by `get_local_time`.
int64_t getXSActMsgTime();
void setXSActMsgTime(int64_t time);
/// A 04:00 has passed since.
bool checkIsNeedReset();
