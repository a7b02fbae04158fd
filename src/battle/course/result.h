#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/event.h"
#include "battle/course/statistics.h"
#include "common/cells/head_cell.h"
#include "player/things.h"
#include "tables/battle_config.h"

class CampaignTab;

// How a battle ends for the player: victory, defeat or the end of a challenge, with what it brought. The screen comes
// when the server has judged the battle and its scene has played out, in either order. Rewards and scores may come
// before or after; all of it belongs to this one battle and ends with it.

/// One of the two in an arena.
struct ArenaResultSide {
    std::string mName;
    HeadDT headDt{0, 0};
    int32_t mScore = 0, mDelScore = 0;  // afterwards, and by how much it changed
};

struct ArenaResultScores {
    ArenaResultSide own, other;

    // The score arena's
    struct Hero {
        HeroDT hero;
        int32_t before = 0, point = 0;  // its points, and their change
    };
    std::vector<Hero> heros;
    struct Stage {
        std::string name, picture;
        int32_t mPReq = 0;            // the score at which it begins,
        std::optional<int32_t> next;  // and the next one; none at the top
    };
    std::optional<Stage> stage;
};

/// What the screen shows of a battle. Its scene fills it in; see `BattleCourse::describe_result`.
struct BattleResultSheet {
    int32_t kind = 0;
    int32_t mSfxBack = 0;  // the music after it
    BattleTotals mInfOther;
    std::optional<QvBatOutSum> mInfAll1, mInfAll2;  // both sides, where somebody has counted
    bool statistics = true;                         // they can be looked at
    bool hero_rows = true;                          // the heroes' figures stand on the screen itself
    std::string line;                               // above the rewards
    std::optional<int32_t> mStar;                   // tower defence
    /// When the screen closes, with what the server has made of the battle.
    std::function<void(BattleOutcome shown)> closed;
};

/// The server has kept silent for too long about how a battle has ended. It may count all the same: whoever shows what
/// battles change asks anew.
inline constexpr EventKey<> VERDICT_MISSED{"VerdictMissed"};

/// The battle is decided and goes to the server. Nothing can be touched until that has answered, or has kept silent for
/// too long. Without a sheet no screen follows. With the battle's number, answers about others leave it alone.
void attach_data_to_qvbat_over(std::optional<BattleResultSheet> sheet, int64_t number = 0);
void recv_sc_msg_3004(const BatMsgSCOver& reply);
/// The campaign hears of the end, and whether the next stage shall follow.
void attach_qv_auto(CampaignTab& campaign);
/// The scene has played out.
void show_qvbat_over();
/// The screen without a battle, for whoever only wants to see it.
void show_battle_result(BattleResultSheet sheet, BattleOutcome outcome);

/// Without a battle that they could belong to, they go to the reward window.
void show_qvbat_prize_items(std::vector<Reward> rewards);
void show_qvbat_players_info(ArenaResultScores scores);

/// From the end of the fight until its result is closed: what else wants to be celebrated waits.
bool is_battle_result_open();
/// When the result closes the next time, no stage follows by itself.
void stop_next_main_battle();
/// The server has closed, and the player may read the result first. False where none is coming.
bool call_after_result(std::function<void()> closed);

/// "本场造成伤害：…" or "本场挑战波次：…"; nothing for other kinds than the guild's bosses.
std::string guild_boss_line(int32_t kind, int64_t reached);
/// How many of a hundred players a victory is said to have beaten; none without a time limit.
std::optional<int> players_beaten(const BattleTotals& totals);
