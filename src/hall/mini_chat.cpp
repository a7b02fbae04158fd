#include "hall/mini_chat.h"

#include "common/hub/hall_needs.h"
#include "common/hub/hub.h"
#include "player/events.h"
#include "tables/module_rules.h"
#include "tables/system_ids.h"

namespace {

struct MiniChatLayout {
    static constexpr auto kLayout = "hall/ChatMiniPanel";
    Widget* open;
    void bind(Binder& b) { b("btn_chat", open); }
};

}  // namespace

MiniChatPlace::MiniChatPlace() {
    if (Owned<Widget> panel = hall_needs().create_chat_panel()) {
        set_size(panel->size());
        panel->set_anchor({0, 0});
        add(std::move(panel)).set_position({});
    } else {
        load<MiniChatLayout>(Fit::Own).open->on_click([] { get_main_ctrl().onGoToMoudle(C_CHAT_ID); });
    }
    for (const auto* further : {&MAIN_STATE_UPDATE, &LEVEL_CHANGE}) listen(*further, [this] { checkIsShow(wished_); });
}

void MiniChatPlace::checkIsShow(bool show) {
    wished_ = show;
    set_visible(show && get_modoule_openSt(C_CHAT_ID));
}
