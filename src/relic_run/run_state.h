#pragma once

#include <optional>

#include "base/event.h"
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

inline constexpr EventKey<bool> EVN_CNY_ENTRY{"CustomShowCnyEntry"};
inline constexpr EventKey<std::string> EVN_CNY_WIN{"CustomCnyResultWin"};  // the room's icon on the map
inline constexpr EventKey<> EVN_CNY_CLOSE_SEL{"CustomCnyCloseSel"};
inline constexpr EventKey<> EVN_CNY_REFNUM{"CustomCnyRefNum"};
