#include "engine/schedule.h"

#include "base/owner.h"
#include "engine/timer_list.h"

namespace {

struct Schedules {
    TimerList every_tick, system;
};

Schedules& schedules() { return session().get<Schedules>(); }

}  // namespace

int RegistSchedule(std::function<void(double dt)> callback) { return RegistUpdateSchedule(std::move(callback)); }
int RegistUpdateSchedule(std::function<void(double dt)> callback) {
    return schedules().every_tick.add_every(0, std::move(callback));
}
void RemoveUpdateSchedule(int id) { schedules().every_tick.end(id); }
int UnRegistScheduleOf(int id) { return RemoveUpdateSchedule(id), 0; }

int RegistSystemSchedule(std::function<void(double dt)> callback, double seconds) {
    return schedules().system.add_every(seconds, std::move(callback));
}
int UnRegistSystemSchedule(int id) { return schedules().system.end(id), 0; }

void tick_schedules(double dt) {
    schedules().every_tick.tick(dt);
    schedules().system.tick(dt);
}
