#include "social/social.h"

#include "common/cells/head_cell.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "protocol/friends.h"
#include "social/card/player_card.h"
#include "social/chat/chat.h"
#include "social/chat/chat_ctrl.h"
#include "social/friends/friends_model.h"
#include "social/friends/windows.h"
#include "social/mail/windows.h"
#include "tables/social/ids.h"

namespace {

/// Lines that wait count from then on. What it takes comes from many sides, and none of them tells everybody.
void tell_when_chat_opens(Node& world) {
    const auto look = [&world](double) {
        if (!checkChatIsOpen(CHAT_WORLD)) return;
        world.stop_timer("chat");
        events().raise(CHAT_UNREAD);
    };
    world.every(0.5, look, "chat");
}

}  // namespace

void add_social() {
    MainCtrl& hub = get_main_ctrl();
    hub.add(C_CHAT_ID, [](const OpenRequest&) { createChatView(); });
    hub.add(SID_FRIEND, [](const OpenRequest&) { show_friends_main(); });
    hub.add(SID_MAIL, [](const OpenRequest&) { createMailListUI(); });
    SHOW_PLAYER_INFO.answer(createPlayerInfoView);
    add_social_reds();

    on_game_world([](BaseNode& world) {
        get_chat_ctrl();  // both hear the server from now on
        get_friend_model();
        tell_when_chat_opens(world);
    });
    // Each day points can be given again.
    keep_known(JxGetFriendsListMsg{}, {.at_start = 0.30, .on_new_day = true});
    keep_known(JxGetBlackListMsg{}, {.at_start = 0.30});
}
