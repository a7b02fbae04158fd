#include "tables/territory/bounties.h"

#include <algorithm>

#include "base/cells.h"
#include "tables/constant.h"
#include "tables/game_text.h"
#include "tables/load_table.h"
#include "tables/territory/ids.h"

namespace {

struct QualityLook {
    const char *colour, *outline, *icon;
};
constexpr QualityLook kQualityLooks[] = {{"#5b5b5b", "#012605", "hui"},     {"#23bc2a", "#091d36", "lv"},
                                         {"#33cdff", "#eca8ff", "lan"},     {"#d266ff", "#523222", "zi"},
                                         {"#ff9d10", "#612121", "chengse"}, {"#f84343", "#612121", "hong"}};

const QualityLook* look_of_quality(int32_t quality) {
    return quality >= 1 && quality <= std::ssize(kQualityLooks) ? &kQualityLooks[quality - 1] : nullptr;
}

}  // namespace

void JXRwdTaskCsv::read(const CsvRow& row) {
    mRwdTaskID = row.integer("RwdTaskID");
    mRwdTaskGroup = row.integer("CityNum");
    mRwdTaskColor = row.integer("RwdTaskColor");
    mTxtId = row.integer("TxtId");
    mRwdTaskName = get_text_of(mTxtId).mName;
    mRwdTaskDesc = get_text_of(mTxtId).mDesc;
    mRwdTaskTime = row.integer("RwdTaskTime");
    mRwdTaskGrade = row.integer("RwdTaskGrade");
    mRwdTaskGradeNum = row.integer("RwdTaskGradeNum");
    for (int place = 1; place <= 4; ++place) {
        const std::vector<int32_t> need = get_csv_num_arry(row, "RwdTaskRace" + std::to_string(place));
        if (number_at(need, 1) > 0) mRwdTaskRace.push_back({need[0], need[1]});
    }
    mRewardID = row.integer("RewardID");
    mRewardNum = row.integer("RewardNum");
}

std::vector<int32_t> JXRwdTaskCsv::slot_races() const {
    std::vector<int32_t> races;
    for (const RaceNeed& need : mRwdTaskRace) races.insert(races.end(), static_cast<size_t>(need.count), need.race);
    return races;
}

size_t JXRwdTaskCsv::slots() const { return std::max<size_t>(slot_races().size(), mRwdTaskGrade > 0); }

int32_t JXRwdTaskCsv::count_of_grade(std::span<const BountyHero> party) const {
    return static_cast<int32_t>(
        std::ranges::count_if(party, [this](const BountyHero& hero) { return hero.grade >= mRwdTaskGrade; }));
}

bool JXRwdTaskCsv::is_met_by(std::span<const BountyHero> party) const {
    const auto is_met = [&](const RaceNeed& need) {
        return std::ranges::count(party, need.race, &BountyHero::race) >= need.count;
    };
    return !party.empty() && std::ranges::all_of(mRwdTaskRace, is_met) && count_of_grade(party) >= mRwdTaskGradeNum;
}

void JXRwdLvCsv::read(const CsvRow& row) {
    mRwdLv = row.integer("RwdLv");
    mCityNum = row.integer("CityNum");
    mRwdTaskStr = row.text("RwdTaskColor");
    mRwdTaskTable = get_csv_num_arry(row, "RwdTaskColor");
}

int32_t get_rwd_lv(int32_t castles) {
    const std::vector<JXRwdLvCsv>& levels = table_of<JXRwdLvCsv>().rows();
    for (const JXRwdLvCsv& level : levels) {
        if (level.mCityNum >= castles) return level.mRwdLv;
    }
    return levels.empty() ? 0 : levels.back().mRwdLv;
}

const JXRwdLvCsv* get_rwd_lv_cfg(int32_t level) {
    if (level < 1 || level > get_max_rwd_lv()) return nullptr;
    return &table_of<JXRwdLvCsv>().rows()[static_cast<size_t>(level - 1)];
}

int32_t get_max_rwd_lv() { return static_cast<int32_t>(table_of<JXRwdLvCsv>().rows().size()); }

int64_t get_speed_up_price(int64_t seconds_left) {
    return (seconds_left + 3599) / 3600 * static_cast<int64_t>(get_const_value2(SPEED_TASK_CONST));
}

std::optional<std::string_view> get_name_color(int32_t quality) {
    const QualityLook* look = look_of_quality(quality);
    return look ? std::optional<std::string_view>(look->colour) : std::nullopt;
}

std::optional<std::string_view> get_name_outline_color(int32_t quality) {
    const QualityLook* look = look_of_quality(quality);
    return look ? std::optional<std::string_view>(look->outline) : std::nullopt;
}

std::optional<std::string> get_reward_icon(int32_t quality) {
    const QualityLook* look = look_of_quality(quality);
    return look ? std::optional(std::string("land/common/") + look->icon + ".png") : std::nullopt;
}

template void load_table<JXRwdTaskCsv>();
template void load_table<JXRwdLvCsv>();
