#include "login/hall_soon.h"

#include "app/restart.h"
#include "app/view.h"
#include "base/format.h"
#include "common/locks.h"
#include "engine/button.h"
#include "engine/label.h"
#include "player/battle_bag.h"

namespace {

struct HallSoonLayout {
    static constexpr auto kLayout = "logins/QvHallSoon";
    Label* name;
    Button* back;
    void bind(Binder& b) { b("txt_name", name)("btn_back", back); }
};

struct HallPage : QVBaseUI {
    HallPage() {
        const auto ui = load<HallSoonLayout>();
        ui.name->set_text(format_text("%s，欢迎回到青砖要塞", {get_battle_bag().mNick}));
        ui.back->on_click([] { OnClickResartGame("Relogin"); });
    }
};

struct HallSoon : GameWorld {
    void init_world_from_server() override {
        auto& page = add(make_node<HallPage>());
        page.set_anchor({0.5f, 0.5f});
        page.set_position(screen().centre());
        EndWaitLock();
        remove_qvui_login();
    }
};

}  // namespace

Owned<GameWorld> make_hall_soon() { return make_node<HallSoon>(); }
