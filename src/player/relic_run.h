#pragma once

#include <optional>

#include "base/owner.h"
#include "player/events.h"
#include "protocol/relic_run.h"
#include "tables/red_ids.h"

/// The relic run as the server keeps it, also while its screen is closed: its red dot asks. None before it has told.
inline std::optional<QvYJSvrInf>& relic_run_state() { return session().get<std::optional<QvYJSvrInf>>(); }

inline void dispatcher_yj_red_evn() {
    update_red_dot(RID_CSD_403000);
    update_red_dot(RID_LAND);
}
