#pragma once

#include "app/view.h"

/// The strip above the city's tabs that leads into the chat.
class ChatMiniPanel : public BaseNode {
public:
    ChatMiniPanel();

    /// It is seen where it is wished, once the chat is open to the player.
    void checkIsShow(bool show);

private:
    bool wished_ = false;
};
