#pragma once

#include <memory>

#include "battle/course/race_bonus.h"

class BattleCourse;
class Button;
class CastleBar;
class CastleFigures;
class PlacedTeam;
class PlacementRoster;
struct PlacementGround;
struct PlacementHudLayout;

/// What the scene is there for.
enum class PlacementUse { Duel, Copy, Defence, Watch };

struct PlacementButtons {
    Button *back, *save, *start, *pause, *fast;
    std::array<Button*, 4> debug;  // copy a kind, copy all, mirror, the saved mirror
    void bind(Binder& b);
};

/// What lies over the field: both castles' bars, powers and bonuses, who is placed, the clock, the buttons.
class PlacementHud : public BaseNode {
public:
    PlacementHud(BattleCourse& battle, PlacementUse use, Node& field, const PlacementGround& ground);
    ~PlacementHud() override;

    const PlacementButtons& buttons() const;
    void hide_pause_button();

    // While units are placed
    void update_my_pvp_team_inf(const PlacedTeam& team, const PlacementRoster& roster, bool animate);
    void update_target_pvp_team_inf(double power);
    void show_race_bonus(bool own, RaceBonus active);
    void show_start_asked();

    // In the battle
    void show_battle();  // also for a replay
    void show_castle(bool own, double percent);
    void update_dif_coef(double coefficient);

private:
    void set_wall_width(float width);
    void show_clock();

    BattleCourse& battle_;
    PlacementUse use_;
    std::unique_ptr<PlacementHudLayout> ui_;
    CastleBar *mCastle1 = nullptr, *mCastle2 = nullptr;
    CastleFigures* mAtrCastle = nullptr;
    RaceBonusButton *own_bonus_ = nullptr, *other_bonus_ = nullptr;
};
