#pragma once

#include <cstdint>
#include <optional>

#include "activity/celebration/state.h"
#include "tables/module_rules.h"

// What the activities have for a new player, and what he has seen of it. Nothing of it is saved.

/// The player's level shows the activities.
bool checkIsOpenActivity();
bool checkKfqdIsOpen();
/// A seven-day gift is left, or the celebration runs.
bool checkXSActIsOpen();

/// Whose packs are sold today. They have a button of their own, so this may be asked before the server has named the
/// day.
CelebrationDay day_of_novice_packs();
/// Until when; 0: it is over.
int64_t end_of_novice_packs();
/// For the calendar: none where the period sells no packs.
std::optional<TimeWindow> get_novice_pack_time();

/// True until the novice packs have been opened.
bool getLoginLog();
void setLoginLog(bool fresh);
