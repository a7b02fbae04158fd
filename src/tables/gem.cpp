#include "tables/gem.h"

#include <algorithm>

#include "base/game_text.h"
#include "base/level_text.h"
#include "tables/item_sum.h"
#include "tables/race_job.h"

void GemCsv::read(const CsvRow& row) {
    mDmdID = row.integer("DmdID");
    mDmdTxt = row.integer("TxtID");
    mDmdIco = row.text("DmdIco");
    mbReal = row.flag("Real", true);
    mJobLm = row.integer("JobLm");
    for (const std::string& entry : get_csv_str_arry(row, "BaseAttr")) {
        const auto numbers = split_strs_to_number(entry, ',');
        if (numbers.size() >= 2) mAttrs.push_back({static_cast<int32_t>(numbers[0]), numbers[1]});
    }
}

std::string GemCsv::get_dmd_job() const { return is_any_job() ? "" : get_job_of(mJobLm).mName; }

bool GemNeed::takes(int32_t gem, int32_t gem_grade, int32_t target) const {
    const GemCsv *row = get_dmd_cfg(gem), *other = get_dmd_cfg(target);
    if (!row || !other || gem_grade != grade) return false;
    if (kind == Same) return gem == target;
    return kind == Any || (row->is_real_dmd() && row->mJobLm == other->mJobLm);
}

void GemGradeCsv::read(const CsvRow& row) {
    mGrade = row.integer("Grade");
    mLvAtrPer = row.real("LvAttrPer");
    mLvAtrAdd = row.real("LvAttrAdd");
    mForceAdd = row.real("ForceAdd");
    mUseLmLv = row.integer("UseLmt");
    mfrmGrd = row.integer("FrameGrade", 1);
    mStarsG = row.integer("Stars");
    mDownGet = get_csv_id_count_arry(row, "DownGet");
    for (const std::string& entry : get_csv_str_arry(row, "UpNeed")) {
        const auto numbers = split_strs_to_number(entry, ',');
        if (numbers.size() < 3) continue;
        mUpNeed.push_back({static_cast<GemNeed::Kind>(numbers[0]), static_cast<int32_t>(numbers[1]),
                           static_cast<int32_t>(numbers[2])});
    }
}

std::string GemGradeCsv::get_limit_desc() const {
    if (mUseLmLv < 1) return get_game_text("Dmd102", "无限制");
    return level_text(mUseLmLv);
}

void GemLevelCsv::read(const CsvRow& row) {
    mDmDLv = row.integer("DmdLv");
    mLvUpAtr = row.real("LvUpAttr");
    mUpCost = get_csv_id_count_arry(row, "UpCost");
}

void GemSkillCsv::read(const CsvRow& row) {
    mDmdID = row.integer("DmdID");
    mGrade = row.integer("Grade");
    mSklAtr = row.text("SkillAttr");
    mDesc = row.text("Desc");
}

int32_t get_max_dmd_grade() {
    const GemGradeCsv* top = table_of<GemGradeCsv>().highest();
    return top ? top->mGrade : 0;
}

std::vector<GemPlace> choose_gems(const SpareGem& target, std::vector<SpareGem> spare,
                                  const std::vector<GemPlace>& chosen) {
    std::vector<GemPlace> places;
    const auto is_raw = [](const SpareGem& one) {
        const GemCsv* kind = get_dmd_cfg(one.gem);
        return !kind || !kind->is_real_dmd();
    };
    const GemGradeCsv* row = get_dmd_grade(target.grade);
    if (!row || !get_dmd_grade(target.grade + 1) || is_raw(target)) return places;
    std::ranges::stable_partition(spare, is_raw);
    for (const GemNeed& need : row->mUpNeed) {
        for (int32_t i = 0; i < need.count; ++i) places.emplace_back(need);
    }
    const auto fill = [&](GemPlace& place, const auto& is_wanted) {
        const auto found = std::ranges::find_if(spare, [&](const SpareGem& one) {
            return one.count > 0 && one.id != target.id && place.need.takes(one.gem, one.grade, target.gem) &&
                   is_wanted(one);
        });
        if (found == spare.end()) return;
        place.piece = *found;
        --found->count;
    };
    for (size_t i = 0; i < std::min(places.size(), chosen.size()); ++i)
        fill(places[i], [&](const SpareGem& one) { return one.id == chosen[i].piece.id; });
    for (GemPlace& place : places) {
        if (place.piece.id == 0) fill(place, [](const SpareGem&) { return true; });
    }
    return places;
}

bool can_raise_grade(const std::vector<GemPlace>& places) {
    return !places.empty() && std::ranges::all_of(places, [](const GemPlace& place) { return place.piece.id != 0; });
}

UpgradeStep gem_step(int32_t level) {
    if (!get_dmd_lvcfg(level) || !get_dmd_lvcfg(level + 1)) return {.at_top = true};
    return {.costs = get_dmd_levels_cost(level, level + 1)};
}

std::vector<ItemCount> get_dmd_levels_cost(int32_t from, int32_t to) {
    std::vector<ItemCount> costs;
    for (int32_t level = from; level < to; ++level) {
        const GemLevelCsv* row = get_dmd_lvcfg(level);
        if (!row) break;
        costs.insert(costs.end(), row->mUpCost.begin(), row->mUpCost.end());
    }
    return sum_up(costs);
}

void load_dmd_cfg() {
    table_of<GemCsv>().load();
    table_of<GemGradeCsv>().load();
    table_of<GemLevelCsv>().load();
    table_of<GemSkillCsv>().load();
}
