#pragma once

#include "protocol/relic_run.h"
#include "relic_run/model/progress.h"

/// Knows from the login on whether the run is cleared, also while its screen is closed. It hears only of whole records,
/// not of single rooms.
class QvYJCheck {
public:
    /// False for a record without a map, or a broken one: the rooms of the last good one stay.
    bool update_yij_data(const QvYJSvrInf& record, int32_t reset_flag);
    bool try_close_yji() const { return mRstYJi == 0 && progress_.is_cleared(); }
    const RunProgress& progress() const { return progress_; }

private:
    int32_t mRstYJi = 0;
    RunProgress progress_;
};
QvYJCheck& create_yj_check();
const QvYJCheck* get_yj_check();  // none before the server has told

void add_relic_run_reds();
void dispatcher_yj_red_evn();
