/*
 * Finds the stage that a castle or archer level belongs to, and what an upgrade from it costs. The
 * templates hold each lookup once for both row types; the public functions pick the type and the
 * stage length. Since stages are searched in row order and the last row counts as the highest, the
 * rows must ascend by end level. At a stage's last level the lookups differ: stage_above already
 * moves on, while stage_of_level still counts it to the stage it ends.
 */
#include "tables/castle_stage.h"

#include <cmath>

#include "base/log.h"
#include "tables/level_segment.h"
#include "tables/load_table.h"

namespace {

int32_t stage_end(const InstituteCsvCastle& stage) { return stage.mCastleLv; }
int32_t stage_end(const TrainingCsvArcher& stage) { return stage.mArcherLv; }

template <class Stage>
const Stage* stage_at(int32_t index) {
    const auto& stages = table_of<Stage>().rows();
    // The subtraction is unsigned, so 0 and negative indexes wrap to huge places, and the one
    // comparison below turns them away together with those past the end.
    const auto place = static_cast<size_t>(index) - 1;
    return place < stages.size() ? &stages[place] : nullptr;
}

/// The first stage that ends above the level, from 1; 0 where none does.
template <class Stage>
int32_t stage_above(int32_t level) {
    int32_t index = 0;
    for (const Stage& stage : table_of<Stage>().rows()) {
        ++index;
        // Strictly below: with ends at 10 and 20, level 9 gives 1, level 10 gives 2 and level 20
        // gives 0.
        if (level < stage_end(stage)) return index;
    }
    return 0;
}

template <class Stage>
int32_t stage_above_or_last(int32_t level) {
    const int32_t index = stage_above<Stage>(level);
    return index > 0 ? index : static_cast<int32_t>(table_of<Stage>().rows().size());
}

template <class Stage>
const Stage* stage_of_level(int32_t level, int32_t levels_per_stage) {
    // Rounds up, so that a stage keeps its last level: in tens, level 10 gives (10 + 9) / 10 = 1
    // and level 11 gives 2.
    const Stage* stage = level > 0 ? stage_at<Stage>((level + levels_per_stage - 1) / levels_per_stage) : nullptr;
    return stage ? stage : table_of<Stage>().last();
}

int64_t up_cost(LevelCurve curve, int32_t level, std::string_view who, std::string_view fault) {
    if (const BatCsvSubSet* segment = get_subset_data(curve, level)) {
        return static_cast<int64_t>(std::floor(segment->value_at(level)));
    }
    // Where no segment covers the level, the log names the caller and the level, and the cost is 1
    // instead of nothing.
    log_line(who, {{fault, level}});
    return 1;
}

}  // namespace

void InstituteCsvCastle::read(const CsvRow& row) {
    mLmtVaLv = row.integer("Lmt");
    mCastleS = row.integer("CastleS");
    mCastleLv = row.integer("CastleLv");
    mAvatar = row.text("Avatar");
    mHeroNum = row.integer("HeroNum");
    mBuildingNum = row.real("BuildingNum");
    mUpCost = row.integer("UpCost");
    mAtrAdd = row.real("AttrAdd", 1);
}

const InstituteCsvCastle* get_castle_data(int32_t level) { return table_of<InstituteCsvCastle>().find(level); }
const InstituteCsvCastle* get_castle_data_with_index(int32_t index) { return stage_at<InstituteCsvCastle>(index); }
int32_t get_castle_data_index(int32_t level) { return stage_above_or_last<InstituteCsvCastle>(level); }

int32_t get_castle_max_level() {
    const InstituteCsvCastle* last = table_of<InstituteCsvCastle>().last();
    return last ? last->mCastleLv : 0;
}

const InstituteCsvCastle* get_level_data_of_castle(int32_t level) {
    return stage_of_level<InstituteCsvCastle>(level, 10);
}

int64_t get_castle_up_cost(int32_t level) { return up_cost(CASTLE_UP_ID, level, "get_castle_up_cost()", "CastleLvEr"); }

void TrainingCsvArcher::read(const CsvRow& row) {
    mArcherS = row.integer("ArcherS");
    mArcherLv = row.integer("ArcherLv");
    mAvatar = row.text("Avatar");
    mUpCost = row.integer("UpCost");
    mAtrAdd = row.real("AttrAdd", 1);
    mUpLmt = row.integer("Lmt");
}

const TrainingCsvArcher* get_archer_data(int32_t level) { return table_of<TrainingCsvArcher>().find(level); }
const TrainingCsvArcher* get_archer_data_with_index(int32_t index) { return stage_at<TrainingCsvArcher>(index); }
int32_t get_archer_data_index(int32_t level) { return stage_above_or_last<TrainingCsvArcher>(level); }
const TrainingCsvArcher* get_last_archer_data() { return table_of<TrainingCsvArcher>().last(); }
const TrainingCsvArcher* get_level_data_of_archer(int32_t level) {
    return stage_of_level<TrainingCsvArcher>(level, 20);
}

int32_t get_archer_cur_lv(int32_t level) {
    // With ends at 20 and 40, level 25 is in stage 2, so row 1 gives 20. Level 5 leads to index 0
    // and level 40 to -1; stage_at has no row for either.
    const TrainingCsvArcher* reached = stage_at<TrainingCsvArcher>(stage_above<TrainingCsvArcher>(level) - 1);
    return reached ? reached->mArcherLv : 0;
}

// One level lower keeps a stage end in its own stage: 20 gives 0, 21 gives 20, and a top level of
// 40 gives 20.
int32_t get_archer_pre_lv(int32_t level) { return get_archer_cur_lv(level - 1); }

std::string get_archer_res(int32_t outfit) {
    const auto count = static_cast<int32_t>(table_of<TrainingCsvArcher>().rows().size());
    // An outfit past the table takes the last stage's look; 0 or less finds no row and gets the
    // fixed name.
    const TrainingCsvArcher* stage = stage_at<TrainingCsvArcher>(outfit > count ? count : outfit);
    return stage ? stage->mAvatar : "archer_1001";
}

int64_t get_archer_up_cost(int32_t level) { return up_cost(ARCHER_UP_ID, level, "get_archer_up_cost()", "ArcherLvEr"); }

template void load_table<InstituteCsvCastle>();
template void load_table<TrainingCsvArcher>();
