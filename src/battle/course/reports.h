#pragma once

#include "device/web_service.h"
#include "protocol/battle/report.h"

/// Tells the makers of the game about a battle's message, right after it has gone out to the server.
template <class... Told>
void post_to_report(const Told&... told) {
    const BattleReport report = report_of(told...);
    post_report_data(report.mMyKey, report.mMyValue, report.mOtherArgs);
}
