#include "hall/go_to.h"

#include <string>

#include "common/toast.h"
#include "tables/module_rules.h"
#include "tables/system.h"

bool may_enter(int32_t system) {
    if (get_modoule_openSt(system)) return true;
    show_pop_tips(module_unopen_tip(system).text);
    return false;
}

void tell_soon(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    show_pop_tips((row ? row->mSystemNa : std::string("这里")) + "还在建造中，敬请期待");
}
