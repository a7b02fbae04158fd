#pragma once

#include <optional>

#include "battle/course/battle_arg.h"
#include "guild/model.h"

// What the guild's screens decide, without a node.

enum M_Tag { QUIT = 1, SETCHECK = 2, APPROVE = 3, SETINFO = 4 };          // the management menu
enum O_Tag { KICK = 1, APPNOR = 2, APPTED = 4, APPTVP = 5, APPTPR = 6 };  // the menu on a member

/// Rights are none where the position has no row. The tags come in rising order.
std::vector<int> management_entries(const UnionCsvPosition* rights);
std::vector<int> member_operations(const UnionCsvPosition* rights, std::optional<int32_t> target);
bool may_act_on_members(const UnionCsvPosition* rights);

std::string join_rule_text(JoinRule rule);
JoinRule step_join_rule(JoinRule rule, int step);
int32_t step_level_limit(int32_t level, int step);  // by tens, from 1 to 100

std::string members_of_limit(const Guild& guild);  // "12/20"
bool is_full(const Guild& guild);
bool may_apply_to(const Guild& guild);  // the player, who has none

std::string log_day_label(int64_t day, int64_t now);  // "今日", "一天前" … "七天前"
JournalLine log_line_of(const GuildLogEntry& entry);

/// How often the player can still hand in this donation today.
int32_t donations_possible(const UnionCsvTask& task, int32_t done_today, int64_t owned);

/// The fight against one of the three bosses; none without its row. A lair begins some waves before the one `reached`,
/// and its report counts those behind as fought.
std::optional<QvBatArg> make_guild_battle(int32_t kind, int32_t reached);
