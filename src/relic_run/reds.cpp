#include "relic_run/reds.h"

#include "base/owner.h"
#include "common/hub/red_rule.h"
#include "player/events.h"
#include "tables/hall/ids.h"
#include "tables/module_rules.h"
#include "tables/relic_run/ids.h"

QvYJCheck& create_yj_check() { return session().get<QvYJCheck>(); }
const QvYJCheck* get_yj_check() { return session().find<QvYJCheck>(); }

void add_relic_run_reds() {
    add_red_rule({.id = RID_CSD_403000,
                  .lit = [] { return get_yj_check() && !get_yj_check()->try_close_yji(); },
                  .locked = [] { return !get_modoule_openSt(SID_CSD); }});
}

void dispatcher_yj_red_evn() {
    update_red_dot(RID_CSD_403000);
    update_red_dot(RID_LAND);
}
