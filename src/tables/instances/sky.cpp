#include "tables/instances/sky.h"

#include <algorithm>

namespace {

std::string sky_picture(const CsvRow& row, std::string_view column) { return "sky/" + row.text(column) + ".png"; }

}  // namespace

void SkyEffect::read(const CsvRow& row) {
    const std::vector<std::string> names = get_csv_str_arry(row, "ResEffect");
    if (names.empty()) return;
    mResEff = "atlres/uiskle/" + names[0];
    mEffAni = names[names.size() > 1 ? 1 : 0];
}

void CpyCsvSkyResEntry::read(const CsvRow& row) {
    SkyEffect::read(row);
    mKind = row.integer("TowerKind");
    mResFuc = sky_picture(row, "ResFuc");
    mResDoor = sky_picture(row, "ResDoor");
    mResBak = sky_picture(row, "ResBak");
    mSfxID = row.integer("mp3");
    mSndOpen = row.integer("sfxOpen");
    mSndLock = row.integer("sfxLock");
    mTitleColor = row.text("TitleColor");
}

void CpyCsvSkyResLv::read(const CsvRow& row) {
    SkyEffect::read(row);
    mResID = row.integer("FloorRes");
    mSndOpen = row.integer("sfxOpen");
    mSndLock = row.integer("sfxLock");
    mSndFigt = row.integer("sfxFight");
    mResDoor = sky_picture(row, "ResDoor");
    mResFloor = sky_picture(row, "ResFloor");
}

void CopyCsvSkyDR::read(const CsvRow& row) {
    mTowerKind = row.integer("RewardLv");
    mTowerH = row.integer("TowerH");
    mDayReward = row.text("DayReward");
}

void CopyCsvSky::read(const CsvRow& row) {
    mTowerKind = row.integer("TowerKind");
    mTowerH = row.integer("TowerH");
    mPassReward = get_csv_id_count_arry(row, "PassReward", ShortEntry::Keep);
    mAddReward = get_csv_id_count_arry(row, "AcvReward", ShortEntry::Keep);
    mCopyID = row.integer("CopyID");
    mTowerDiffPara = row.real("CopyDiff", 1);
    mResFloor = row.integer("ResFloor");
    if (const CopyCsvSkyDR* daily = get_sky_dr_data(mTowerH))
        mDailyReward = get_id_count_arry(daily->mDayReward, ShortEntry::Keep);
}

const CpyCsvSkyResEntry* get_copy_sky_entry_res(int32_t tower) { return table_of<CpyCsvSkyResEntry>().find(tower); }
const CpyCsvSkyResLv* get_copy_sky_level_res(int32_t art) { return table_of<CpyCsvSkyResLv>().find(art); }

const CopyCsvSkyDR* get_sky_dr_data(int32_t floor) {
    const Table<CopyCsvSkyDR>& table = table_of<CopyCsvSkyDR>();
    for (int32_t below = table.last() ? std::min(floor, table.last()->mTowerH) : -1; below >= 0; --below) {
        if (const CopyCsvSkyDR* row = table.find(below)) return row;
    }
    return nullptr;
}

const CopyCsvSky* get_copy_sky_data(int32_t tower, int32_t floor) {
    return table_of<CopyCsvSky>().find(joined_key(tower, std::max(floor, 1)));
}

const std::vector<const CopyCsvSky*>& get_sky_kind_data(int32_t tower) { return table_of<CopyCsvSky>().group(tower); }

int32_t get_max_level(int32_t tower) {
    return get_sky_kind_data(tower).empty() ? 0 : get_sky_kind_data(tower).back()->mTowerH;
}

int32_t SKY_TABLE_STEP_ADD() {
    for (int32_t floor = 1; const CopyCsvSky* row = get_copy_sky_data(ENDLESS, floor); ++floor) {
        if (!row->mAddReward.empty()) return floor;
    }
    return 10;
}
