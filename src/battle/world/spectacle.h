#pragma once

#include <array>
#include <functional>
#include <vector>

#include "battle/sim/field.h"
#include "battle/world/skill_show.h"

class BattleNumbers;
class BattleObj;

/// What a scene shows of a fight besides the figures: who strikes, what flies, where it lands and what it does there.
/// It puts its layers into the scene, and takes them out again.
class BattleSpectacle {
public:
    /// The ground lies on the scene's background, the others above all figures and below the mask of the team editor.
    static constexpr int kGroundZ = 40, kBarsZ = 6900, kAirZ = 7000, kNumbersZ = 7100;

    /// `find` gives the node of a fighter, or none; `marks` draws what the world has to add over the figures.
    BattleSpectacle(const BattleField& field, Node& scene, std::function<BattleObj*(int32_t)> find,
                    std::function<void(Canvas&)> marks);
    ~BattleSpectacle();

    void expect(const std::vector<int32_t>& units);  // their pictures are loaded before they come
    void show(const std::vector<BattleCue>& cues);   // all that happened in a step
    void show_arrival(Vec2 at);
    void go_on(float seconds);  // of the battle's time
    void clear();

    bool numbers = true;
    bool quiet = false;  // no sounds and no shaking, for a show that goes on beside other things

private:
    bool seen() const { return ground_ && air_ && numbers_ && scars_; }  // false once the scene was emptied
    SkillShow paint() const { return {*ground_.get(), *air_.get()}; }
    SkillShow::Body body_of(int32_t fighter, BattlePoint at) const;
    SkillShow::Body body_of(const Fighter& fighter) const;  // where it is seen
    bool stands_out(const Fighter& fighter) const;
    void draw_bars(Canvas& canvas) const;

    void show_cue(const BattleCue& cue, const Fighter& who, BattleObj& object);
    void show_cast(const BattleCue& cue, const Fighter& by);
    void show_shot(const BattleCue& cue, const Fighter& by);
    void show_landing(const BattleCue& cue, const Fighter& by);
    void show_blessing(const SkillLook& look, const Fighter& by);
    void show_hit(const BattleCue& cue, const Fighter& whom, BattleObj& object);
    void show_castle_hit(const BattleCue& cue, const Fighter& castle);
    void show_healing(const BattleCue& cue, const Fighter& whom);
    void show_entry(const BattleCue& cue, const Fighter& who, BattleObj& object);
    void show_fall(const BattleCue& cue, const Fighter& whom, BattleObj& object);
    void show_stomp(const Fighter& boss);
    void jolt(float strength);
    enum Noise : uint8_t { magic, heal, slash, hit, wall, arrow, fall, boom, horn };
    /// Not each time, where much happens at once. `own`: what a skill has in its place.
    void sound(Noise noise, int32_t own = 0);

    const BattleField& field_;
    std::function<BattleObj*(int32_t)> find_;
    std::array<int32_t, horn + 1> heard_{};  // the step of each noise's last time
    BattleCue shot_, landing_;               // the last of their kind in this step
    std::vector<Picture> expected_;
    Weak<Node> scene_, bars_;
    Weak<BattleEffects> ground_, air_;
    Weak<BattleNumbers> numbers_;
    Weak<BattleScars> scars_;
};
