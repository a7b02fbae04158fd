#pragma once

#include "base/event.h"

// What of the guild is worth another look.

inline constexpr EventKey<> BASE_INFO_UPDATE{"BASE_INFO_UPDATE"};  // its record, its members, the player's position
inline constexpr EventKey<> AWARD_GOT_UPDATE{"AWARD_GOT_UPDATE"};
inline constexpr EventKey<> LOG_INFO_UPDATE{"LOG_INFO_UPDATE"};
inline constexpr EventKey<> DUNE_INFO_UPDATE{"DUNE_INFO_UPDATE"};
inline constexpr EventKey<> GUILD_LIST_UPDATE{"GuildListUpdate"};
inline constexpr EventKey<> GUILD_DAMAGE_UPDATE{"GuildDamageUpdate"};
inline constexpr EventKey<> MEMBER_DAMAGE_UPDATE{"MemberDamageUpdate"};
inline constexpr EventKey<> GUILD_APPLY_UPDATE{"GuildApplyUpdate"};
inline constexpr EventKey<> GUILD_TASK_UPDATE{"GuildTaskUpdate"};  // the player has donated
