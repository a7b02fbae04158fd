// Results of the battles that other features fight, with made-up numbers.

#include "app/layers.h"
#include "battle/course/result.h"
#include "battle/course/results/next_stage.h"
#include "tools/tours/tour.h"

namespace {

QvBatOutSum made_up_side(const std::vector<int32_t>& units, double best) {
    std::vector<QvBatInf> records;
    for (const int32_t unit : units) {
        const auto rank = static_cast<int32_t>(records.size()) + 1;
        records.push_back({.mUnitID = unit,
                           .mUnitLv = 60 - rank,
                           .mColor = 8 - rank % 4,
                           .mComDmg = best / rank,
                           .mCureOut = rank % 3 == 0 ? best / 9 : 0,
                           .mKillNum = 6 / rank,
                           .mPower = 21'000});
    }
    return make_battle_out_inf(records);
}

std::vector<Reward> made_up_prizes(size_t count) {
    constexpr int32_t kItems[] = {100001, 100002, 102001, 102002, 102005, 100003, 106001};
    std::vector<Reward> rewards;
    for (size_t i = 0; i < count; ++i) rewards.push_back({ItemDT{kItems[i], 1200 / static_cast<int64_t>(i + 1)}});
    return rewards;
}

void show_duel(int32_t kind, BattleOutcome outcome) {
    BattleResultSheet sheet{.kind = kind,
                            .mInfAll1 = made_up_side({10101, 10306, 10407, 10104, 10103, 10505, 2001}, 184'000),
                            .mInfAll2 = made_up_side({10401, 10601, 10204, 10402, 2002}, 120'000),
                            .hero_rows = false};
    to_pvp_battle_out_inf(*sheet.mInfAll1, *sheet.mInfAll2);
    const int32_t change = outcome == BATTLE_RESULT_WIN ? 18 : -18;
    ArenaResultScores scores{.own = {"小城主", {10101}, 1286, change}, .other = {"灯塔守夜人", {10401}, 1311, -change}};
    for (const QvBatInf& hero : sheet.mInfAll1->heroInf)
        scores.heros.push_back({{hero.mUnitID, hero.mUnitLv, hero.mColor}, 200 + hero.mKillNum, change / 6});
    scores.stage = {"黄金 II", "arana/dwIcon_s_3.png", 1200, 1400};
    show_battle_result(std::move(sheet), outcome);
    show_qvbat_players_info(std::move(scores));
    show_qvbat_prize_items(made_up_prizes(2));
}

void see_both_sides() {
    show_duel(BAT_KND_PvP1, BATTLE_RESULT_WIN);
    pass(2);
    tap("dtBTN");
}

void see_stars() {
    show_battle_result({.kind = BAT_KND_TOWERD, .mStar = 2}, BATTLE_RESULT_WIN);
    show_qvbat_prize_items(made_up_prizes(3));
}

void see_guild_boss() {
    show_battle_result({.kind = BAT_KND_BOSS3,
                        .mInfAll1 = made_up_side({10101, 10306, 10407, 10104}, 2'840'000),
                        .line = guild_boss_line(BAT_KND_BOSS3, 5'916'000)},
                       BATTLE_RESULT_END);
    show_qvbat_prize_items(made_up_prizes(7));
}

const bool result_visits[] = {
    tour.visit(
        "result_arena", [] { show_duel(BAT_KND_PvP1, BATTLE_RESULT_LOSE); }, 2.5),
    tour.visit(
        "result_score_arena", [] { show_duel(BAT_SKND_PvP1, BATTLE_RESULT_WIN); }, 2.5),
    tour.visit("result_both_sides", see_both_sides),
    tour.visit("result_stars", see_stars, 2.5),
    tour.visit("result_guild_boss", see_guild_boss, 2.5),
    tour.visit("result_next_stage", [] { add_to_main_center(create_next_bat({})); }),
};

}  // namespace
