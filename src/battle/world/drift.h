#pragma once

#include "engine/node.h"
#include "engine/picture.h"

/// How something drifts over a land: fireflies, ash, leaves. Each comes, goes its way for a while and fades.
struct Drift {
    int count = 0;     // on a screen of the design's size
    float width = 30;  // of the largest
    Vec2 way;          // a second
    float sway = 0;    // to each side
    float spins = 0;   // degrees a second
    float opacity = 1;
    float seconds = 7;
    bool spreads = false;  // lies flat and grows, as rings on water do
};

/// All that drifts in one way over an area. Where each is follows from the time alone, so nothing is kept.
class BattleDrift : public Node {
public:
    BattleDrift(Picture picture, const Drift& drift, const Rect& area)
        : picture_(std::move(picture)), drift_(drift), area_(area) {}

    void tick(double dt) override { clock_ += dt; }
    void draw(Canvas& canvas) override;

private:
    Picture picture_;
    Drift drift_;
    Rect area_;
    double clock_ = 0;
};
