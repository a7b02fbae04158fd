#pragma once

#include <optional>

#include "base/event.h"
#include "protocol/territory_tax.h"

class QvMsgNode;

/// The player's place in the peerage, as the server has told it and his own steps have changed it since.
const std::optional<JxGetTitleInfoMsgAck>& own_title();
inline constexpr EventKey<> EVN_OWN_TITLE{"OwnTitle"};

/// It only waits for the player to complete it.
bool is_ready(const TitleTask& task);
/// Today's reward waits for him, or his way to the next title goes on with a touch.
bool has_title_news();

void hear_titles(QvMsgNode& world);
