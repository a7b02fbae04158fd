#include "common/hub/hub.h"

#include <algorithm>

#include "common/hub/jumps.h"
#include "common/hub/red_dot.h"
#include "common/hub/unlock_tip.h"
#include "common/kit/toast.h"
#include "tables/module_rules.h"
#include "tables/system.h"

namespace {

/// A table or the server has named a system that this client has no way into.
void show_no_way_to(int32_t system) { show_pop_tips("模块跳转配置缺失: " + std::to_string(system)); }

}  // namespace

bool MainCtrl::open(int32_t feature, const OpenRequest& request) {
    const auto found = openers_.find(feature);
    if (found == openers_.end()) return false;
    found->second(request);
    return true;
}

bool MainCtrl::open_window(int32_t feature, int32_t page) {
    const bool opened = open(feature, {feature, page});
    if (opened) {
        see_system_reds(feature);
    } else {
        show_no_way_to(feature);
    }
    return opened;
}

bool MainCtrl::onGoToMoudle(int32_t system, int64_t subject) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row) {
        show_no_way_to(system);
        return false;
    }
    if (!get_modoule_openSt(system)) {
        show_module_unopen_tip(system);
        return false;
    }
    const Jump jump = find_jump(*row).value_or(Jump{.feature = system});
    const int32_t feature = openers_.contains(system) ? system : jump.feature;
    const OpenRequest request{system, std::max(row->mRoot3, jump.first_page), subject};

    const int32_t tab = get_tab_of_module(row->mRoot1);
    const bool switched = tab != feature && open(tab, request);
    if (feature == 0) return switched;
    if (!open(feature, request)) {
        show_no_way_to(system);
        return false;
    }
    see_system_reds(system);
    if (feature != system) see_system_reds(feature);
    return true;
}
