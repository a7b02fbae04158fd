#include "hall/go_to.h"

#include "base/game_text.h"
#include "common/toast.h"
#include "common/unlock_tip.h"
#include "tables/module_rules.h"
#include "tables/system.h"

bool may_enter(int32_t system) {
    if (get_modoule_openSt(system)) return true;
    show_module_unopen_tip(system);
    return false;
}

void tell_soon(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    show_pop_tips(format_game_text(2196, "%s未开放，敬请期待", {row ? row->mSystemNa : ""}));
}
