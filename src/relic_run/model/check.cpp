#include "relic_run/model/check.h"

#include "base/text.h"
#include "base/times.h"

std::vector<int64_t> read_card_ids(std::string_view text) {
    std::vector<int64_t> cards;
    for (const std::string_view piece : string_split(text, '|')) {
        if (const auto card = to_integer(piece)) cards.push_back(*card);
    }
    return cards;
}

RunFault QvYJCheck::update_yij_data(const QvYJSvrInf& record, int32_t reset_flag) {
    mRstYJi = reset_flag;
    mMapID = record.mMapID;
    mCaveID = record.mCaveID;
    mReLifeN = record.mRevie;
    mfreeNum = record.mfreeN;
    mJoinNum = record.mJoinNu;
    mNxtOnTM = get_local_time() + record.mNextTM;

    std::vector<JYMapCsv> floors = load_yiji_csv_nml(record.mMapID);
    if (floors.empty()) return RunFault::NoMap;
    if (record.is_yij_error()) return RunFault::Broken;
    progress_ = {std::move(floors), record.mRomInf};
    mPrizeCrd = read_card_ids(record.mBoxInf);
    return RunFault::None;
}
