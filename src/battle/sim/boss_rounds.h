#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "battle/sim/field.h"

/// Battles against one boss that comes again and again, stronger each time: dragons, guild bosses, daily challenges.
///
/// The spawn table has a row a round: `Unit`, `Kind` (1: the round ends with the boss's life, 2: after `Value`
/// seconds), `Value` (its life, for kind 1; 0 leaves it the unit's own), `Percent` (strength) and `Tip`. The last row
/// goes on, a fifth stronger each time.
///
/// The behaviour table says what the boss does when: `Time` in seconds, `Trigger` (a skill, which reaches
/// across the whole field) and `Tip`.
class BossRounds {
public:
    struct News {
        enum Kind { step, tip } kind = step;  // a round ended; the player is warned
        int32_t round = 0;
        double output = 0;  // damage of the round
        const std::string* text = nullptr;
    };
    std::vector<News> news;  // of the last step

    BossRounds() { news.reserve(8); }
    void clear() { *this = {}; }
    void load(std::string_view table, int32_t round, double value);
    void load_behaviour(std::string_view table);

    void learn(BattleField& field);  // brings all that can come into the battle's book
    void begin(BattleField& field);
    void run(BattleField& field, bool endless);  // else nobody comes after the table's last round

    bool active() const { return !rounds_.empty(); }
    int32_t kind() const { return active() ? now().kind : 0; }
    int32_t round() const { return round_; }
    bool beaten() const { return active() && round_ > std::max(first_round_, static_cast<int32_t>(rounds_.size())); }
    double value(const BattleField& field) const;  // of the round: life left or seconds left
    double output(const BattleField& field) const { return active() ? field.boss_damage : 0; }

private:
    struct Round {
        int32_t unit = 0, kind = 1;
        double value = 0, strength = 1;
        std::string tip;
        int16_t plan = -1;
    };
    struct Deed {
        int32_t step = 0, trigger = 0;
        std::string tip;
        int16_t skill = -1;
    };
    size_t row() const { return std::min(static_cast<size_t>(round_), rounds_.size()); }  // from 1
    const Round& now() const { return rounds_[row() - 1]; }
    void call_boss(BattleField& field);

    std::vector<Round> rounds_;
    std::vector<Deed> deeds_;
    int32_t round_ = 1, first_round_ = 1, boss_ = 0;
    int32_t begun_ = 0, round_begun_ = 0;
    size_t next_deed_ = 0, told_row_ = 0;
    double first_value_ = 0, before_ = 0;
};
