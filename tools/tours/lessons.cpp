// The guide: each of his steps, as somebody comes to it who follows him.

#include <utility>

#include "base/clock.h"
#include "common/guide/guide.h"
#include "standin/profile/guide_book.h"
#include "standin/server.h"
#include "tables/guide.h"
#include "tests/hands/guided.h"
#include "tour.h"

namespace {

std::string name_of(int step) { return "lesson_" + std::to_string(10'000 + step).substr(1); }

void follow_all(int32_t guide) {
    begin_guide(guide);
    int shown = find("GuideInst/talk") ? get_guide_instance().get_guide_step() : 0;
    const Subscription steps =
        events().on(EVN_GUIDE_SHOWN, [&shown](const GuideShown& step) { shown = step.on ? step.step : 0; });
    for (int silent = 0; silent < 50; ++silent) {
        if (shown != 0) {
            pass(1.5);  // until he has said it
            await_pictures();
            if (shown != 0) take_picture(name_of(std::exchange(shown, 0)));
        }
        if (follow_guide()) {
            silent = 0;
        } else {
            await_pictures();  // until they are there, he is silent too
            pass(0.2);
        }
    }
}

bool visit_guide(int32_t system, const std::string& name) {
    const auto prepare = [system](StandIn& servers) {
        game_clock().set_device(1'750'420'000);  // a Friday at noon, when every feature is open
        await_guide(servers, system);
    };
    return tour.visit_prepared("lessons_" + name, prepare, [system] { follow_all(system); });
}

/// The battle after so many stages shows a button of its own.
bool visit_battle(int32_t passed, const std::string& name) {
    const auto prepare = [passed](StandIn& servers) {
        await_guide(servers, 30300);
        servers.account.of<GuideBook>().marks += "30300";
        servers.account.main_stage = passed;
    };
    const auto open = [] {
        tap("btnStart");
        wait_for("GuideInst/finger", 15);
        need("GuideInst/finger");
        pass(1.5);
        await_pictures();
    };
    return tour.visit_prepared("lesson_" + name, prepare, open, 0);
}

const bool lesson_visits[] = {
    visit_battle(GUIDE941_LVL_PASS, "0941"),
    visit_battle(GUIDE931_LVL_PASS, "0931"),
    visit_guide(30200, "first"),
    visit_guide(10501, "leader"),
    visit_guide(10402, "tower"),
    visit_guide(30300, "idling"),
    visit_guide(20000, "village"),
    visit_guide(10503, "army"),
    visit_guide(20800, "arena"),
    visit_guide(21100, "town"),
    visit_guide(20400, "trial"),
    visit_guide(10403, "rune"),
    visit_guide(20900, "bounties"),
    visit_guide(20200, "relics"),
    visit_guide(20100, "sky"),
    visit_guide(21900, "roads"),
    visit_guide(21300, "score"),
    visit_guide(40000, "defeat"),
    visit_guide(40100, "undressed"),
    visit_guide(10801, "crystal"),
};

}  // namespace
