#include "hall/go_to.h"

#include "common/unlock_tip.h"
#include "tables/module_rules.h"

bool may_enter(int32_t system) {
    if (get_modoule_openSt(system)) return true;
    show_module_unopen_tip(system);
    return false;
}

void tell_soon(int32_t system) { show_coming_soon(system); }
