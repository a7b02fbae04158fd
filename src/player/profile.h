#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct JxMsgLgnBlockSC;

/// Name and frame come with the game server's welcome.
void take_profile(const JxMsgLgnBlockSC& login);

// What others learn of him
void begin_new_role();  // until he has his name
void set_nick(const std::string& name);
void take_guild(int64_t guild);  // 0: he has left it
void set_all_pay(double yuan);   // in all; a smaller sum is an older one
void set_star_tip(int64_t hero, bool lit);

/// Asks for the player's own values again: level, guild, progress, avatar.
void req_player_inf();

/// Tells the shop's SDK who plays: "enterServer", "createRole", "levelUp".
void update_sdk_role(std::string_view type);

/// The player's place in a leaderboard, now and before the last question.
struct BattleRank {
    int32_t mCurRank = 0, mPreRank = 0;
};
void send_get_bat_rank(int32_t type);
const BattleRank* get_bat_rank(int32_t type);  // none before the first question
