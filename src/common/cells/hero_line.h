#pragma once

#include <optional>
#include <string_view>

#include "base/json.h"
#include "engine/rich_text.h"

// Heroes that players show each other in chat travel inside ordinary lines, as "<<card>>"; player/hero_share.h makes
// the cards, and units of them.

/// The card in a line of chat, or none: players can write whatever they like.
std::optional<Json> make_detail_from_chat(std::string_view line);

/// What the line shows instead: "我的英雄 罗格", where the name is a link.
std::vector<RichElement> make_detail_rich_text(const Json& card, const TextStyle& style);
