#pragma once

#include <string>
#include <variant>

#include "engine/geometry.h"
#include "protocol/battle.h"
#include "tables/battle_config.h"

// What a battle tells its host: a struct for each kind of news.
//
//     std::visit(HearNews{[&](const WaveNews& waves) { hud.show_waves(waves.spent, waves.longest); },
//                         [&](const WarningNews& warning) { show_wave_warn_msg(scene, warning.text); },
//                         IgnoreNews<KillNews, TowerNews>()},
//                news);
//
// Whoever hears all of it names what is nothing to him, so that a new kind doesn't compile until he has thought of it.

/// At the start: what the enemies' strength is multiplied by.
struct StrengthNews {
    static constexpr auto kId = BEID_SHOW_COEF;
    double coefficient = 1;
};

/// The delay is over.
struct BeginNews {
    static constexpr auto kId = BEID_START_TIME;
};

/// Each second.
struct WaveNews {
    static constexpr auto kId = BEID_WAVE_TIME;
    double spent = 0, longest = 0;  // seconds of the waves so far, and in all
};

/// The player has to be warned of a boss, or of what it does next.
struct WarningNews {
    static constexpr auto kId = BEID_WAVE_TIPS;
    std::string text;
};

enum BattleDrop : int32_t { DROP_GOLD = 1, DROP_CHEST = 2 };

/// An enemy has left something.
struct DropNews {
    static constexpr auto kId = BEID_DROP_ITEM;
    BattleDrop kind = DROP_GOLD;
    Vec2 from, to;  // where he fell, and where it comes to lie
};

struct KillNews {
    static constexpr auto kId = BEID_HIT_NUM;
    int32_t kills = 0;  // so far
};

/// A hero on the wall has more energy than before, or less.
struct EnergyNews {
    static constexpr auto kId = BEID_UPDATE_MP;
    int32_t object = 0;
};

// Percent of a life: 0 only when it is over, and for a boss also while there is none.
struct BossLifeNews {
    static constexpr auto kId = BEID_BOSS_INF;
    int32_t percent = 0;
};
struct OwnCastleNews {
    static constexpr auto kId = BEID_CASTLE1;
    int32_t percent = 0;
};
struct OtherCastleNews {
    static constexpr auto kId = BEID_CASTLE2;
    int32_t percent = 0;
};

/// A boss's round has ended.
struct BossRoundNews {
    static constexpr auto kId = BEID_STEP_OVER;
    int32_t round = 0;
    double damage = 0, all_damage = 0;  // done to it in this round, and in all
};

/// Something has happened on the map of a tower defence.
struct TowerNews {
    static constexpr auto kId = BEID_TD_BAT;

    struct ShowPNT {  // the points of this type appear
        int32_t type = 0;
    };
    struct ClickPNT {  // the player has touched one
        std::string point;
    };
    struct BuildPNT {  // the barracks on one needs so long for its next soldiers
        std::string point;
        double seconds = 0;
    };
    struct EnableWave {  // it begins
        int32_t wave = 0, waves = 0;
    };
    struct EscapeTd {  // a monster has got through
        int32_t reward = 0, lives = 0;
    };
    struct DropTd {  // one has fallen
        int32_t reward = 0;
    };
    struct UpdateMP {
        int32_t object = 0;
        double energy = 0, most = 0;
    };
    struct LeaderLife {
        int32_t percent = 0;
    };
    struct LeaderLearns {};
    struct LeaderStops {};  // he has arrived, or somebody is in his way

    std::variant<ShowPNT, ClickPNT, BuildPNT, EnableWave, EscapeTd, DropTd, UpdateMP, LeaderLife, LeaderLearns,
                 LeaderStops>
        what;
};

// The end, in this order

struct WillEndNews {
    static constexpr auto kId = BEID_WILL_END;
};

/// The world has everybody's records. It says so only where it keeps them.
struct RecordsNews {
    static constexpr auto kId = BEID_BAT_INF;
};

/// What a battle has counted of itself when it is decided.
struct BattleTotals : BattleCounts {
    double mRunTM = 0, mTimeMax = 0;                // seconds: how long it took, and might have
    int32_t mTotals = 0, mMyKill = 0, mOtKill = 0;  // monsters that came; kills of both sides
    int32_t mWaveNum = 0;
    int32_t mBossKND = 0;  // 1: its rounds go by life, 2: by time
    double mBossArg = 0;
};
struct FinishNews {
    static constexpr auto kId = BEID_BAT_FINISH;
    BattleOutcome result = BATTLE_RESULT_ERR;
    BattleTotals totals;
};

/// Three seconds later: the fight has been seen to its end.
struct ShowOverNews {
    static constexpr auto kId = BEID_SHOW_OVER;
};

/// Right behind: the field is cleared.
struct EndNews {
    static constexpr auto kId = BEID_BAT_END;
};

/// In place of an end: the same battle begins anew.
struct RestartNews {
    static constexpr auto kId = BEID_RESTART;
};

// ---------------------------------------------------------------------------------------------------------------------

using BattleNews = std::variant<StrengthNews, BeginNews, WaveNews, WarningNews, DropNews, KillNews, EnergyNews,
                                BossLifeNews, OwnCastleNews, OtherCastleNews, BossRoundNews, TowerNews, WillEndNews,
                                RecordsNews, FinishNews, ShowOverNews, EndNews, RestartNews>;

/// Its number, for those who keep what they do in a table.
inline BattleEvent event_of(const BattleNews& news) {
    return std::visit([](const auto& one) -> BattleEvent { return one.kId; }, news);
}

template <class... Deeds>
struct HearNews : Deeds... {
    using Deeds::operator()...;
};

template <class News>
struct IgnoreOne {
    void operator()(const News&) const {}
};
template <class... Kinds>
using IgnoreNews = HearNews<IgnoreOne<Kinds>...>;
/// For scenes that leave their end to `BattleCourse`.
using IgnoreEnd = IgnoreNews<WillEndNews, RecordsNews, FinishNews, ShowOverNews, EndNews, RestartNews>;
