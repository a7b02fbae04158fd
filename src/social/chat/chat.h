#pragma once

#include "engine/widget.h"
#include "protocol/chat.h"

// The chat as the rest of the game sees it. `CHAT_UNREAD` and what has been said are in chat_ctrl.h.

/// The chat's window; an open one closes first.
void createChatView(ChatChannel channel = CHAT_WORLD, int64_t partner = 0);
/// The private talk with somebody, in the open window or a new one. A player who may not chat yet is told why.
void gotoChatPrivate(int64_t partner);

/// A strip with the world's three newest lines, 760 × 170, that leads into the chat. It fills itself.
Owned<Widget> create_chat_panel(std::string_view name = "chatMiniPanel");
