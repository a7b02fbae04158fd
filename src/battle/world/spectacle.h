#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "battle/sim/field.h"
#include "battle/world/effects.h"

class BattleObj;

/// What a scene shows of a fight besides the figures: who strikes, what flies, where it lands and what it does there.
class BattleSpectacle {
public:
    BattleSpectacle(const BattleField& field, Node& scene);
    ~BattleSpectacle();
    bool seen() const { return static_cast<bool>(effects_); }  // false once the scene is gone

    /// All that happened in a step. `find` gives the figure of a fighter, or none.
    void show(const std::vector<BattleCue>& cues, const std::function<BattleObj*(int32_t)>& find);
    void show_arrival(Vec2 at);
    void go_on(double seconds);  // of the battle's time
    void clear();

    bool numbers = true, sounds = true;
    int32_t drop = 0;                // percent of the enemies leave something behind,
    std::vector<std::string> drops;  // at these places

private:
    void show_cue(const BattleCue& cue, const BattleCue* last, BattleObj* object);
    void show_cast(const BattleCue& cue, BattleObj& object);
    void show_shot(const BattleCue& cue, const BattleObj& object, const BattleCue* last);
    void show_landing(const BattleCue& cue);
    void show_hit(const BattleCue& cue);
    void show_castle_hit(const BattleCue& cue);
    void show_healing(const BattleCue& cue);
    void show_status(const BattleCue& cue);
    void show_entry(const BattleCue& cue);
    void show_fall(const BattleCue& cue);
    void show_stomp(const Fighter& boss);
    void jolt(float strength);
    enum Noise : uint8_t { magic, heal, slash, hit, fall, boom, horn };
    void sound(Noise noise);  // not each time, where much happens at once

    const BattleField& field_;
    std::array<int32_t, 7> heard_{};  // the step of each noise's last time
    Weak<Node> scene_;
    Weak<BattleEffects> effects_;
    Weak<BattleScars> scars_;
};
