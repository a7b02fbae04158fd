#include "common/hub/calendar.h"

#include "base/times.h"
#include "tables/module_rules.h"

bool is_in_its_time(int32_t system) {
    const auto window = get_modoule_act_time(system);
    return get_modoule_ShowSt(system) && window && window->start <= get_local_time() && get_local_time() < window->end;
}
