#include "common/tab_scene.h"
#include "engine/stage.h"
#include "tour.h"

namespace {

/// The leader is out of sight.
const bool away = tour.visit("territory_away", [] {
    switch_bottom_button("lordBTN");
    stage().step(0.5);
    const Size frame = stage().frame();
    for (int i = 0; i < 2; ++i) {
        stage().finger_down(0, {frame.w * 0.3f, frame.h * 0.85f});
        stage().finger_move(0, {frame.w * 0.9f, frame.h * 0.15f});
        stage().finger_up(0, {frame.w * 0.9f, frame.h * 0.15f});
    }
});

}  // namespace
