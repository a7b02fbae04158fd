#pragma once

#include <functional>

#include "login/progress_bar.h"
#include "tables/load_steps.h"

/// Reads all of the game's data, a few tables a tick, so that the screen goes on living. The bar goes on from where the
/// update left it.
class QvGmLoad : public Node {
public:
    QvGmLoad(std::vector<LoadStep> steps, double percent, std::function<void()> end_load);

    void onEnter() override;
    void tick(double dt) override;

private:
    void finish();

    std::vector<LoadStep> steps_;
    size_t done_ = 0;
    double start_;
    std::function<void()> end_load_;
    QvProgBar* bar_ = nullptr;
};
