#include "common/hub/hall_needs.h"

#include "common/kit/toast.h"
#include "tables/load_steps.h"

HallNeeds::Call HallNeeds::soon(const char* name) {
    return [name] { show_coming_soon(name); };
}

void HallNeeds::reload_at_once() {
    load_all_tables();
    show_pop_tips("配置表已重新加载");
}
