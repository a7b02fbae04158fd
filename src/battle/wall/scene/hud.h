#pragma once

#include <memory>

#include "app/view.h"

class BattleCourse;
class Button;
class CastleBar;
class RaceBonusButton;
struct AtrTeamCsv;
struct CopyBatCsv;
struct LevelSkip;
struct WallHudLayout;

struct WallButtons {
    Button *start, *back, *pause, *fast, *automatic;
    Node* circle;  // a hand that points at the start
    void bind(Binder& b);
};

/// What lies over the field of a castle battle: how far the waves are, the boss's and the wall's life, the buttons.
class WallHud : public BaseNode {
public:
    enum class Mode {
        Editing,
        Starting,  // the field moves down
        Marching,  // the world runs, and the first blow hasn't fallen
        Fighting,
        Over,
    };

    WallHud(BattleCourse& battle, const CopyBatCsv& copy, Node& field, float wall);
    ~WallHud() override;

    const WallButtons& buttons() const;
    void show(Mode mode);

    void show_waves(double spent, double longest);  // seconds
    void show_boss(double percent);                 // 0: there is none
    void show_castle(double percent);
    void show_race_bonus(const std::vector<const AtrTeamCsv*>& active);

    // In debug mode
    void update_dif_coef(double coefficient);
    void show_jump_inf(const LevelSkip& stage);

private:
    void add_hp_bar_segment();
    void show_clock();

    BattleCourse& battle_;
    std::unique_ptr<WallHudLayout> ui_;
    CastleBar* mCastle1 = nullptr;
    RaceBonusButton* own_bonus_ = nullptr;
    bool mbWavBar;
};

/// What is left of the waves' time, in percent.
float wave_bar_percent(double spent, double longest);
