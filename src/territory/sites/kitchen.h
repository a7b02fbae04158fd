#pragma once

#include <functional>

#include "engine/node.h"
#include "protocol/territory.h"
#include "protocol/territory_site.h"

inline constexpr EventKey<JxOpInnMsgAck> LORD_Ref_Food{"LordRefFood"};  // the inn passes its replies on

/// What a guest has ordered: what goes into it, and what a perfect one brings. The player cooks it or declines.
/// `cook` opens the kitchen.
Owned<Node> make_dish_window(const InnGuestStruct& guest, int32_t refusals, int32_t inn, std::function<void()> cook);

/// The player stops a running bar as near its mark as he can. It ends by serving.
Owned<Node> make_cooking_window(const InnGuestStruct& guest, int32_t inn);
