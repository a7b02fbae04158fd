#pragma once

#include <functional>
#include <memory>

#include "app/view.h"
#include "player/level_skip.h"

struct LevelBarLayout;

/// Over the campaign's field: the stage that the player passed last with its neighbours, a way to try a lost one again,
/// and how much harder it gets for who is ahead of the world.
class LevelBar : public BaseNode {
public:
    LevelBar();
    ~LevelBar() override;

    void update_lv_top();  // hidden until the first stage is passed
    void show_difficulty(const LevelSkip& next);
    void on_retry(std::function<void()> callback);

private:
    std::unique_ptr<LevelBarLayout> ui_;
};
