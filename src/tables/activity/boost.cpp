#include "tables/activity/boost.h"

void QvChzLiCFG::read(const CsvRow& row) {
    mGiftID = row.integer("GiftID");
    mPayMny = row.integer("Recharge");
    mValues = row.text("Value");
    mGftNam = row.text("name");
    period = row.integer("Round");
    for (const std::string n : {"1", "2", "3", "4", "5"}) {
        const ItemCount reward{row.integer("RwdID" + n), row.integer("RwdNum" + n)};
        if (reward.mCfgID > 0 && reward.mCount > 0) mItms.push_back(reward);
    }
}

const QvChzLiCFG* get_cfg_zhuli(int32_t gift) { return table_of<QvChzLiCFG>().find(gift); }

std::vector<const QvChzLiCFG*> get_zhuli_cfg(int32_t gift, int32_t period, const std::set<int32_t>& skipped) {
    std::vector<const QvChzLiCFG*> left;
    for (const QvChzLiCFG* row : table_of<QvChzLiCFG>().group(period)) {
        if (row->mGiftID >= gift && !skipped.contains(row->mGiftID)) left.insert(left.begin(), row);
    }
    return left;
}
