#include "hall/mini_chat.h"

#include "player/events.h"
#include "social/chat/chat.h"
#include "tables/module_rules.h"
#include "tables/social/ids.h"

MiniChatPlace::MiniChatPlace() : SlidingBar({-1, 0}, 20) {
    Widget& panel = add(create_chat_panel());
    panel.set_anchor({0, 0});
    set_size(panel.size());
    for (const auto* further : {&MAIN_STATE_UPDATE, &LEVEL_CHANGE}) listen(*further, [this] { checkIsShow(wished_); });
}

void MiniChatPlace::checkIsShow(bool show) {
    wished_ = show;
    set_visible(show && get_modoule_openSt(C_CHAT_ID));
}
