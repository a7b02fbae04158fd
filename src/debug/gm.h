#pragma once

#include <cstdint>
#include <optional>

#include "base/hand_down.h"
#include "protocol/bag.h"

// Commands by which developers have the server change the player's state. Outside debug mode none of this does
// anything.

/// The panel with all commands; the one that is named stands first, and is selected.
void create_GMView(int32_t defCmd = 0);

/// Without a first value none is sent.
void send_gm_msg(GmCommand type, std::optional<int32_t> first = {}, std::optional<int32_t> second = {},
                 std::optional<int32_t> third = {});
inline void send_change_battle_level(int32_t batSysID, int32_t iLvl, int32_t batNum) {
    send_gm_msg(GM_OPTYPE_MAIN, iLvl, batNum, batSysID);
}
inline void reset_daily_challenge() { send_gm_msg(GM_DAILYCHALLEN); }

/// Whether the relic run's table of mystery caves has this event.
inline constexpr HandDown<bool(int32_t event)> IS_MYSTERY_CAVE;
