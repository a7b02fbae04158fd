#pragma once

#include <cstdint>
#include <vector>

#include "protocol/relic_run.h"
#include "relic_run/model/progress.h"

enum class RunFault { None, NoMap, Broken };

/// How far the run has come, as the server tells it. One of these knows it from the login on, also while the run's
/// screen is closed; it hears only of whole records, not of single rooms.
class QvYJCheck {
public:
    /// After a fault the rooms and prizes of the last good record stay.
    RunFault update_yij_data(const QvYJSvrInf& record, int32_t reset_flag);
    bool try_close_yji() const { return mRstYJi == 0 && progress_.is_cleared(); }

    const RunProgress& progress() const { return progress_; }
    const std::vector<int64_t>& prizes() const { return mPrizeCrd; }  // one of them is to be chosen
    void set_yj_prize(std::vector<int64_t> cards) { mPrizeCrd = std::move(cards); }
    bool has_yj_prize() const { return !mPrizeCrd.empty(); }
    int32_t get_yj_map_id() const { return mMapID; }
    int32_t get_yj_join_count() const { return mJoinNum; }  // runs so far, this one included
    int32_t cave() const { return mCaveID; }
    int32_t revives() const { return mReLifeN; }  // used
    int32_t free_revives() const { return mfreeNum; }
    int64_t resets_at() const { return mNxtOnTM; }

protected:
    RunProgress progress_;
    std::vector<int64_t> mPrizeCrd;
    int32_t mRstYJi = 0, mMapID = 1, mCaveID = 0, mReLifeN = 0, mfreeNum = 0, mJoinNum = 0;
    int64_t mNxtOnTM = 0;
};

std::vector<int64_t> read_card_ids(std::string_view text);  // "id|id|"
