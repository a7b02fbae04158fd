#include "arena/champion/bracket.h"

#include <algorithm>
#include <ctime>

#include "base/format.h"
#include "base/times.h"
#include "tables/arena/ids.h"
#include "tables/constant.h"

int32_t getEndIndex(int32_t round) { return 64 - (64 >> std::clamp(round, 0, kChampionRounds)); }

int32_t getBeganIndex(int32_t round) { return round <= 1 ? 1 : getEndIndex(round - 1) + 1; }

std::string round_name(int32_t round) {
    constexpr const char* kNames[] = {"64强赛", "32强赛", "16强赛", "8强赛", "冠军赛"};
    return kNames[std::clamp(round, 0, kFirstFinalRound)];
}

std::array<int32_t, 7> matches_of_group(int32_t group, bool final) {
    std::array<int32_t, 7> ids{};
    for (int32_t i = 0; int32_t & id : ids) {
        id = final ? getBeganIndex(kFirstFinalRound) + i : i * kChampionGroups + group;
        ++i;
    }
    return ids;
}

std::optional<int64_t> ChampionRules::phase_end(const ChampionState& season) const {
    if (season.mMatchState != ROUND_GUESS && season.mMatchState != ROUND_MATCHES) return {};
    const int64_t began = first_round_at(season) + (int64_t{season.mMatchRate} - 1) * (GUESS_TIME + BATTLE_TIME) * 60;
    return began + (GUESS_TIME + (season.mMatchState == ROUND_MATCHES ? BATTLE_TIME : 0)) * 60;
}

ChampionRules champion_rules() {
    return {get_const_whole(CID_10302), get_const_whole(CID_10303), get_const_whole(CID_10304),
            get_const_whole(CID_10306), get_const_value(CID_10307), get_const_value(CID_10308),
            get_const_whole(CID_10309)};
}

int32_t support_percent(int32_t for_a, int32_t for_b) {
    if (for_a == for_b) return 50;
    if (for_a <= 0) return 0;
    return static_cast<int32_t>(int64_t{for_a} * 100 / (int64_t{for_a} + std::max(for_b, 0)));
}

std::string coins_text(double coins) {
    std::string text = format_text("%.2f", {coins});
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

std::string season_hours(int64_t start) {
    constexpr std::time_t kOpening = 20 * 60;
    const std::time_t from = start, to = from + kOpening;
    std::tm first{}, last{};
    localtime_r(&from, &first);
    localtime_r(&to, &last);
    return format_text("%d.%d %d:%.2d-%d:%.2d",
                       {first.tm_mon + 1, first.tm_mday, first.tm_hour, first.tm_min, last.tm_hour, last.tm_min});
}

std::string champion_time_left(int64_t seconds) {
    const SplitTime left = split_time_seconds(static_cast<double>(seconds));
    if (left.mDays > 0) return format_text("%d天%d小时", {left.mDays, left.mHour});
    if (left.mHour > 0) return format_text("%d小时", {left.mHour});
    return format_text("00:%.2d:%.2d", {left.mMini, left.mSec});
}
