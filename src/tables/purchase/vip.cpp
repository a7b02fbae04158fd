#include "tables/purchase/vip.h"

#include <algorithm>

#include "base/game_text.h"
#include "tables/cell_places.h"

void MallCsvVip::read(const CsvRow& row) {
    mVipLv = row.integer("VIPLv");
    mNextExp = row.integer("Point");
    mFreeRew = get_csv_id_count_arry(row, "Gift1", ShortEntry::Keep);
    mPaidRew = get_csv_id_count_arry(row, "PBox", ShortEntry::Keep);
    mPrice0 = integers_in_place(row.text("EBoxPrice"), '|');
    mPrice = integers_in_place(row.text("PBoxPrice"), '|');
    for (size_t i = 0; i < paramTbl.size(); ++i) paramTbl[i] = row.integer("Pv" + std::to_string(i + 1));
}

int32_t MallCsvVip::get_vip_para(int32_t number) const {
    return number >= 1 && number <= kVipPrivileges ? paramTbl[static_cast<size_t>(number - 1)] : 0;
}

void CsvVipProp::read(const CsvRow& row) {
    mProId = row.integer("idx");
    mTxtId = row.integer("txtid");
    mflags = row.integer("percent");
    mTexts = row.text("txts");
}

std::string CsvVipProp::get_prop_text() const { return get_game_text(mTxtId, mTexts); }

std::string CsvVipProp::value_text(int32_t value) const {
    switch (mflags) {
        case Plus: return "+" + std::to_string(value);
        case Percent: return "+" + std::to_string(value) + "%";
        case Bare: return std::to_string(value);
        default: return {};
    }
}

const MallCsvVip* get_vip_data(int32_t level) { return table_of<MallCsvVip>().find(level); }
const MallCsvVip* get_limit_vip_data(int32_t level) { return get_vip_data(std::min(level, max_vip_lv())); }
const std::vector<MallCsvVip>& get_vip_data_list() { return table_of<MallCsvVip>().rows(); }

int32_t max_vip_lv() {
    const MallCsvVip* highest = table_of<MallCsvVip>().highest();
    return highest ? highest->mVipLv : 0;
}

const CsvVipProp* get_vip_privilege(int32_t number) { return table_of<CsvVipProp>().find(number); }

void load_vip_data() {
    table_of<MallCsvVip>().load();
    table_of<CsvVipProp>().load();
}
