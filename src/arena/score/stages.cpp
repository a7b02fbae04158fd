#include "arena/score/stages.h"

#include "arena/ladder/duel.h"
#include "base/game_text.h"
#include "player/battle_bag.h"
#include "tables/arena/rewards.h"
#include "tables/battle_copy.h"

namespace {

constexpr int32_t kTopTier = 7, kFirstTierText = 46000125;

int32_t badge_of(int64_t points) { return std::min(get_score_stage(points).tier, kTopTier - 1); }

}  // namespace

std::string getScoreStageImg(int64_t points) { return format_text("arana/dwIcon_s_%d.png", {badge_of(points)}); }

std::string getScoreStageNImg(int64_t points) { return format_text("arana/dwIcon_fontBg_%d.png", {badge_of(points)}); }

std::string getScoreStageName(int64_t points) {
    constexpr const char* kNumerals[] = {"Ⅰ", "Ⅱ", "Ⅲ", "Ⅳ", "Ⅴ"};
    const auto [tier, level] = get_score_stage(points);
    const bool numbered = tier < kTopTier && level >= 1 && level <= std::ssize(kNumerals);
    return get_game_text(kFirstTierText + tier - 1, "段位") + (numbered ? kNumerals[level - 1] : "");
}

StageSpan stage_span(int64_t points) {
    const ArenaPointCsv* stage = get_stage_by_point(points);
    if (!stage) return {};
    const ArenaPointCsv* next = get_arena_stage_of(stage->mRank + 1);
    if (!next || next->mPReq <= stage->mPReq) return {stage->mPReq};
    return {stage->mPReq, next->mPReq};
}

HeroDT best_of_unit(int32_t unit) {
    if (const QvBagHERO* hero = get_battle_bag().get_highest_by_cfgID(unit))
        return {.mCfgID = unit,
                .mHeroLv = hero->get_hero_level(),
                .mColor = hero->get_hero_color(),
                .mDbID = hero->get_db_id()};
    const CopyBatCsv* copy = get_bat_copy_data(copy_of_arena(BAT_SKND_PvP1));
    return {.mCfgID = unit, .mColor = copy ? std::max(copy->mColorLmt, 1) : 2};
}
