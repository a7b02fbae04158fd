#pragma once

#include "protocol/training.h"
#include "tables/castle/upgrade_step.h"

class RequestButton;

// Where the player's own leaders, armies and buildings stand, by their units' ids.

int32_t own_level_of(int32_t unit);  // 0 while it is locked
int32_t own_command_of(int32_t leader);

/// What unlocks the unit, or what its next level takes.
UpgradeStep next_step_of(int32_t unit);
/// It is locked, and the player holds the item that unlocks it.
bool can_active_unit(int32_t unit);

/// A newcomer goes onto the wall where it has room for one of his kind. Nobody has to leave for him.
void take_free_post(int32_t unit);

void send_training(RequestButton& request, TrainingOpType operation, TrainingType type, int32_t unit);
