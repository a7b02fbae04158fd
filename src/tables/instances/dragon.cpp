#include "tables/instances/dragon.h"

#include <algorithm>

#include "tables/constant.h"
#include "tables/game_text.h"

void DragonEntryCsv::read(const CsvRow& row) {
    const auto words = [&](std::string_view column, const char* without) -> std::string {
        return row.integer(column) > 0 ? get_text_info(row.integer(column)) : without;
    };
    mDragonKND = row.integer("DragonKind");
    const auto table = [&](std::string_view column) {
        return row.text(column).empty() ? "" : "tables/" + std::string(row.text(column)) + ".csv";
    };
    mTextID = row.integer("TextID");
    mChalName = mTextID > 0 ? get_text_of(mTextID).mName : std::string(row.text("DragonName"));
    mDragonDesc = mTextID > 0 ? get_text_info(mTextID) : std::string(row.text("DragonDesc"));
    mUnlockLv = row.integer("UnlockLv"), mClgNum = row.integer("ClgNum"), mClockSec = row.integer("clockSec", 180);
    mCopyId = row.integer("CopyID"), mDamageBonus = row.integer("DamageBonus");
    mBossCFG = table("TriggerAttr"), mBehvCFG = table("TriggerAct");
    mBkgMP3 = row.integer("sfxBkg"), mSndOpen = row.integer("sfxOpen"), mSndLock = row.integer("sfxLock");
    mDragonBg = row.text("DragonBg"), mDragonPic = row.text("DragonPic"), mRecomOccu = row.text("RecomOccu");
    mSkillId = get_csv_num_arry(row, "SkillId");
    mDResTable = get_csv_str_arry(row, "DragonRes");
    mDragonTxt1 = words("DragonTxt1", "txt1");
    mDragonTxt2 = words("DragonTxt2", "txt2");
}

int32_t get_dragon_turn(int32_t server_day) {
    const int32_t days = std::max(1, static_cast<int32_t>(get_const_value(BOSS_TURN_TIME)));
    const int32_t turn = (server_day + days - 1) / days % kDragons;
    return turn > 0 ? turn : kDragons;
}

const DragonEntryCsv* get_next_dragon(int32_t kind) {
    return get_dragon_csv(kind + 1) ? get_dragon_csv(kind + 1) : get_dragon_csv(kind + 1 - kDragons);
}

void DragonRankCsv::read(const CsvRow& row) {
    mRank1 = row.integer("Rank1"), mRank2 = row.integer("Rank2");
    mRewards = get_id_count_arry(row.text("RankPassReward"), ShortEntry::Keep);
    mRankStr = std::to_string(mRank1) + (mRank2 == 0 ? "之后" : mRank1 == mRank2 ? "" : "-" + std::to_string(mRank2));
}

const std::vector<DragonRankCsv>& get_dragon_rank_cfg() { return table_of<DragonRankCsv>().rows(); }

const DragonRankCsv* get_dragon_rank_of(int32_t rank) {
    for (const DragonRankCsv& band : get_dragon_rank_cfg()) {
        if (band.mRank1 <= rank && rank <= band.mRank2) return &band;
    }
    return table_of<DragonRankCsv>().last();
}
