#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/sim/field.h"

/// One group of enemies: when it comes, how many, and how.
struct WaveItem {
    double time = 0;  // seconds
    int32_t unit = 0;
    int32_t count = 1;
    double strength = 1;  // of its row's attributes
    double speed = 1;
    std::string layout;  // born-point file; without one they come as a loose crowd
    std::string tip;     // a warning for the player
    std::string born;    // tower defence: the point where they appear
    int32_t skill = 0;   // that they have here, beside their own
};

/// The rows of a wave file; the same columns as a copy's show waves. A missing file has none.
std::vector<WaveItem> read_wave_file(std::string_view path);
double read_speed(std::string_view text);  // of a wave's units, in relation to their usual one

/// The enemies that are still to come, each with its moment and place.
class BattleWaves {
public:
    struct Tip {
        int32_t step;
        std::string text;
    };

    void clear();
    /// Several groups run side by side. A count above 0 shares that many enemies out over the group's rows.
    void add(BattleField& field, std::vector<WaveItem> items, double difficulty, int32_t count = 0);
    /// The same for a group that is a round of its own: it waits until those before it are as good as beaten.
    void add_round(BattleField& field, std::vector<WaveItem> items, double difficulty, int32_t count = 0);
    void begin(BattleField& field, bool endless);
    void run(BattleField& field);

    bool over() const { return !endless_ && next_ == spawns_.size(); }
    int bosses() const { return bosses_; }
    int come() const { return come_; }
    int round() const { return round_; }
    int wave() const;  // groups begun in this round
    int waves() const { return static_cast<int>(moments_.size()); }
    double longest() const { return spawns_.empty() ? 0 : spawns_.back().step * BatRule::kStep; }
    const std::vector<Tip>& tips() const { return tips_; }
    int32_t begun() const { return begun_; }

private:
    struct Spawn {
        int32_t step;
        int16_t plan;
        double strength;
        float speed, size, x = 0, back = 0;  // back: behind the line where enemies appear
        int16_t group = -1;                  // of a loose crowd; x is then its place in it
        int16_t born = -1;                   // a point of the tower-defence map
        int16_t skill = -1;
    };
    void begin_round(BattleField& field);
    bool is_beaten(const BattleField& field) const;  // all that have come so far, but for one or two
    bool send(BattleField& field, const Spawn& spawn);
    void add_group(BattleField& field, const WaveItem& item, double difficulty);

    std::vector<Spawn> spawns_;
    std::vector<int32_t> moments_;
    std::vector<size_t> later_rounds_;  // the first spawn of each
    std::vector<float> paths_;          // where each loose crowd comes in this round
    std::vector<Tip> tips_;
    size_t next_ = 0;
    int32_t begun_ = 0;
    int come_ = 0, round_ = 0, bosses_ = 0;
    bool endless_ = false;
};
