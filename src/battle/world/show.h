#pragma once

#include "battle/sim/match.h"
#include "battle/world/world.h"
#include "engine/button.h"

/// A main stage that plays by itself, full size: the battlefield, the castle with its wall and everybody on it, how far
/// the waves are and what is left of the castle. For whoever wants to see a fight without a player. A tap on a hero
/// releases its skill.
class BattleShow : public Node {
public:
    /// Stage 0 is the idle show, which never ends. With the name of a boss table its boss comes instead of the waves.
    BattleShow(std::string world, int32_t stage, const BattleTeam& team, double player_power, std::string boss = {});

    BattleWorld* world() const { return GetBattleWorld(world_); }
    void start();
    void onCleanup() override;

private:
    BattleObj* put(const BattleTeam::Member& member, Vec2 place, int z);
    void place_heroes(const BattleTeam& team);
    void place_team(const BattleTeam& team);
    void prepare(double player_power);
    void hear(int32_t event, double first, double second, const std::string& text);
    void say(const std::string& text, float y);
    void show_progress(double share);
    void show_damage(double percent);
    void show_boss(double percent);
    void add_controls();

    std::string world_;
    std::string boss_, title_;
    Weak<Skeleton> damage_;  // smoke and fire on the wall
    int32_t stage_;
    std::vector<TimedEntry> entries_;
    bool paused_ = false, fast_ = false;

    struct Bar : Node {
        void draw(Canvas& canvas) override;
        float share = 1;
        Picture ground, fill;
    };
    Bar& add_bar(Vec2 place, Size size, const char* fill, Label*& text);
    Bar *progress_ = nullptr, *life_ = nullptr, *boss_life_ = nullptr;
    Label *progress_text_ = nullptr, *life_text_ = nullptr, *boss_text_ = nullptr;
};
