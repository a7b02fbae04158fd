#pragma once

#include <array>
#include <cstdint>
#include <functional>

#include "app/view.h"

/// The patrol's endless road as a function of the steps taken, whole or not: standing and walking can't drift apart.
namespace road {

inline constexpr int32_t kStepsAStrip = 12, kChests = 24;
inline constexpr float kStep = 200, kStripHeight = kStep * kStepsAStrip;

/// Where one of two strips of this height begins, 0 or 1. One that has left the screen lies above the other.
float strip_y(int strip, double steps, float height = kStripHeight);
/// The chest at which the lord stands, 1 to 24. It is empty, and so is the one before it.
int32_t chest_reached(int32_t count);
bool is_chest_taken(int32_t chest, int32_t count);
/// How far a chest lies ahead of him; behind him, less than 0.
float chest_ahead(int32_t chest, double steps);
/// How far he leans towards the next chest: 1 all to the right, -1 to the left.
float sway(double steps);

}  // namespace road

struct PatrolMapLayout;

/// The landscape of the patrol, with the lord who walks it.
class ActXunShiMapView : public BaseNode {
public:
    ActXunShiMapView();
    ~ActXunShiMapView() override;

    void updateView(int32_t count);
    /// One slow step or several quick ones, from where he stands.
    void showOneAnim(int32_t steps, std::function<void()> arrived);

private:
    void place(double steps);
    void walk_to(double steps);

    std::unique_ptr<PatrolMapLayout> ui_;
    int32_t count_ = 0;
};
