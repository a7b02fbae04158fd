#include "hero/awakening/wake_page.h"

#include "engine/button.h"
#include "hero/awakening/wake_window.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/hero_grade.h"

namespace {

struct WakePageLayout {
    static constexpr auto kLayout = "hero/RoleJueX";
    Label* level;
    Button* wake;
    void bind(Binder& b) { b("LvTxt", level)("wake", wake); }
};

class WakePage : public PageJueX {
public:
    WakePage() : ui_(load<WakePageLayout>(Fit::Own)) {
        ui_.wake->on_click([this] {
            const std::string why_not = why_no_awakening(get_battle_bag().get_bag_hero(hero_));
            if (why_not.empty()) {
                create_juex_view(hero_);
            } else {
                show_tips_pop(why_not);
            }
        });
    }

    void update_juex_page(const QvBagHERO& hero) override {
        hero_ = hero.mDbID;
        ui_.level->set_text(std::to_string(hero.mLvWake));
        ui_.wake->set_dimmed(is_wake_full(hero.mLvWake));
    }

private:
    WakePageLayout ui_;
    int64_t hero_ = 0;
};

}  // namespace

Owned<PageJueX> create_juex_page() { return make_node<WakePage>(); }
