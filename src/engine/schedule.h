#pragma once

#include <functional>

#include "base/subscription.h"

/// Schedules that no node owns. They run on the logic's ticks, in the order in which they came; a callback may end
/// itself. Ids are above 0, each kind with its own. New code holds the Subscription of `Stage::on_tick` instead.

int RegistSchedule(std::function<void(double dt)> callback);        // every tick
int RegistUpdateSchedule(std::function<void(double dt)> callback);  // the same
void RemoveUpdateSchedule(int id);
int UnRegistScheduleOf(int id);  // returns 0, for the field that held the id

/// Every so many seconds; what is left over counts for the next time. Shorter than a tick: once a tick.
int RegistSystemSchedule(std::function<void(double dt)> callback, double seconds);
int UnRegistSystemSchedule(int id);  // returns 0

void tick_schedules(double dt);  // the tree of nodes does it before its own tick
