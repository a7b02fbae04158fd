// The territory: far from the leader, and with each of its side panels.

#include "common/hub/tab_scene.h"
#include "engine/stage.h"
#include "tour.h"

namespace {

void enter_territory() {
    switch_bottom_button("lordBTN");
    // Gives the scene half a second to come up before fingers or taps reach for it.
    stage().step(0.5);
}

const bool away = tour.visit("territory_away", [] {
    enter_territory();
    const Size frame = stage().frame();
    // Both swipes scale with the frame. On one of 1000 by 500 the finger goes from (900, 425) to
    // (100, 75), across most of the screen, and the second swipe carries on from where the first
    // left the land.
    for (int i = 0; i < 2; ++i) {
        stage().finger_down(0, {frame.w * 0.9f, frame.h * 0.85f});
        stage().finger_move(0, {frame.w * 0.1f, frame.h * 0.15f});
        stage().finger_up(0, {frame.w * 0.1f, frame.h * 0.15f});
    }
});

bool visit_panel(const char* name, const char* button) {
    // The lambda outlives this call and keeps only the pointer, so button must be a string literal
    // or something else that lasts as long.
    return tour.visit(name, [button] {
        enter_territory();
        tap(button);
    });
}

const bool panels[] = {visit_panel("territory_buffs", "Button_buff"), visit_panel("territory_dragons", "Button_dragon"),
                       visit_panel("territory_travel", "Button_youli")};

}  // namespace
