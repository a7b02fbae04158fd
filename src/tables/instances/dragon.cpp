#include "tables/instances/dragon.h"

#include <algorithm>

#include "tables/battle_paths.h"
#include "tables/constant.h"
#include "tables/game_text.h"
#include "tables/instances/ids.h"

void DragonEntryCsv::read(const CsvRow& row) {
    const auto words = [&](std::string_view column, std::string_view without) {
        const int32_t text = row.integer(column);
        return text > 0 ? get_text_info(text) : std::string(without);
    };
    mDragonKND = row.integer("DragonKind");
    mChalName = row.text("DragonName");
    mUnlockLv = row.integer("UnlockLv");
    mClgNum = row.integer("ClgNum");
    mClockSec = row.integer("clockSec", 180);
    mCopyId = row.integer("CopyID");
    mBossCFG = battle_table("", row.text("TriggerAttr"));
    mBehvCFG = battle_table("", row.text("TriggerAct"));
    mBkgMP3 = row.integer("sfxBkg");
    mSndOpen = row.integer("sfxOpen");
    mSndLock = row.integer("sfxLock");
    mDragonBg = row.text("DragonBg");
    mDragonPic = row.text("DragonPic");
    mSkillId = get_csv_num_arry(row, "SkillId");
    mDragonDesc = row.text("DragonDesc");
    mDamageBonus = row.integer("DamageBonus");
    mRecomOccu = row.text("RecomOccu");
    mTextID = row.integer("TextID");
    take_texts(mTextID, mChalName, mDragonDesc);
    mDResTable = get_csv_str_arry(row, "DragonRes");
    mDragonTxt1 = words("DragonTxt1", "txt1");
    mDragonTxt2 = words("DragonTxt2", "txt2");
}

int32_t get_dragon_turn(int32_t server_day) {
    const int32_t days = std::max(1, get_const_whole(BOSS_TURN_TIME));
    const int32_t turn = (server_day + days - 1) / days % kDragons;
    return turn > 0 ? turn : kDragons;
}

const DragonEntryCsv* get_next_dragon(int32_t kind) {
    return get_dragon_csv(kind + 1) ? get_dragon_csv(kind + 1) : get_dragon_csv(kind + 1 - kDragons);
}

void DragonRankCsv::read(const CsvRow& row) {
    mRank1 = row.integer("Rank1");
    mRank2 = row.integer("Rank2");
    mRewards = get_csv_id_count_arry(row, "RankPassReward", ShortEntry::Keep);
    mRankStr = std::to_string(mRank1) + (mRank2 == 0 ? "之后" : mRank1 == mRank2 ? "" : "-" + std::to_string(mRank2));
}

const std::vector<DragonRankCsv>& get_dragon_rank_cfg() { return table_of<DragonRankCsv>().rows(); }

const DragonRankCsv* get_dragon_rank_of(int32_t rank) {
    for (const DragonRankCsv& band : get_dragon_rank_cfg()) {
        if (band.mRank1 <= rank && rank <= band.mRank2) return &band;
    }
    return table_of<DragonRankCsv>().last();
}
