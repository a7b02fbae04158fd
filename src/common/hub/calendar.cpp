#include "common/hub/calendar.h"

#include <map>

#include "base/owner.h"
#include "base/times.h"

namespace {

struct ActTimes {
    std::map<int32_t, std::function<std::optional<TimeWindow>()>> by_system;
};

}  // namespace

void set_act_time(int32_t system, std::function<std::optional<TimeWindow>()> window) {
    session().get<ActTimes>().by_system[system] = std::move(window);
}

std::optional<TimeWindow> getActTime(int32_t system) {
    const auto& own = session().get<ActTimes>().by_system;
    const auto found = own.find(system);
    return found != own.end() ? found->second() : get_modoule_act_time(system);
}

bool is_in_its_time(int32_t system) {
    const auto window = getActTime(system);
    return get_modoule_ShowSt(system) && window && window->start <= get_local_time() && get_local_time() < window->end;
}
