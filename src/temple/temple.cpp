#include "temple/temple.h"

#include "app/on_message.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"
#include "common/popups/tab_window.h"
#include "hero/events.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "protocol/statue.h"
#include "protocol/temple.h"
#include "tables/temple/ids.h"
#include "temple/pages.h"
#include "temple/rules.h"
#include "temple/slots.h"

namespace {

std::vector<WindowTab> temple_tabs() {
    return {{1, SID_YLSD_10801, "Button_hero", "temple/YLD01", RID_YLSD_304002, make_crystal_page},
            {2, SID_YLSD, "Button_shenX", "temple/MF00011", RID_YLSD_304007, create_shenx_view, "神像"},
            {3, SID_YLSD_10803, "Button_magic", "temple/XLD01", RID_YLSD_304005, make_magic_page},
            {4, SID_YLSD_10802, "Button_star", "temple/MF01", RID_YLSD_304003, make_star_page}};
}

class Temple : public TabWindow {
public:
    explicit Temple(int32_t page) : TabWindow(temple_tabs(), page, 1) {
        tell_at_closing([] { return get_battle_bag().getVahaHeroLv(); }, [] { events().raise(EVN_REF_CAST); });
    }

    void onExit() override {
        TabWindow::onExit();
        if (find_battle_bag()) events().raise(HERO_BAG_EVENT);  // none while the session ends
    }
};

}  // namespace

void add_temple() {
    add_city_window(SID_YLSD, [](int32_t page) { return make_node<Temple>(page); });
    add_temple_reds();
    keep_known(JexMagicDetailMsg{}, {.at_start = 0.10});
    keep_known(JexGetStarTempleMsg{}, {.at_start = 0.12});
    keep_known(CSShxREQ{}, {.at_start = 0.12});
    keep_known(JexGetHeroTempleMsg{}, {.at_start = 0.24});
    on_game_world([](BaseNode& temple) {
        on_message(temple, [](const JexGetHeroTempleMsgAck& part) { crystal_slots().take(part); });
        on_message(temple, [](const JexHeroInfoChangeAck& change) { crystal_slots().take(change); });
        on_message(temple, [](const JexOpHeroMsgAck& reply) { crystal_slots().take(reply); });
        temple.listen(EVN_RECONNECTED, [] { crystal_slots().forget_parts(); });
    });
}
