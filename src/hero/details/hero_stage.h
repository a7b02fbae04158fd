#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "app/view.h"
#include "hero/details/climb.h"

struct HeroStageLayout;
struct JXRWuCsv;
struct QvBagHERO;

/// Where a hero shows himself: large and alive on the ground of his race, under his name, with his power at his feet.
/// A touch on him makes him speak; it passes on to what lies below, so the stage can still be swiped.
class HeroStage : public BaseNode {
public:
    HeroStage();
    ~HeroStage() override;

    void step_in(const QvBagHERO& hero);  // another hero: a flash, and his first word
    void refresh(const QvBagHERO& hero);  // the same one: grade and power, which climbs
    void hide_power();
    void keep_touches();  // he speaks, and whatever lies below him hears nothing
    void celebrate_level();
    /// What the levels have brought rises from him and fades.
    void float_gains(const QvBagHERO& hero, int32_t levels);

    void onExit() override;

private:
    void show_figure(const JXRWuCsv& looks);
    void show_grade(const QvBagHERO& hero);
    void speak(bool interrupt);

    std::unique_ptr<HeroStageLayout> ui_;
    Climb power_;
    std::vector<int32_t> mShowSfx;  // the next one last
};
