#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/event.h"
#include "tables/module_rules.h"

class Node;

// Events that double the rewards of the guild's demon hunt, of bounties or of the relic run. `getActTime` knows them
// too.

void add_double_reward();

void sendActDoubleDataMsg();
inline constexpr EventKey<> ACT_DOUBLE_UPDATE{"ActDoubleUpdate"};  // the server has named their times

std::optional<int32_t> getActDoubleActID();  // the one that runs now; of several the last
std::optional<TimeWindow> getActDoubleActTime();
int32_t get_doubled_system(int32_t activity);  // 0 where it is no such event
/// What keeps the player from entering it now; "" for nothing.
std::string why_not_enter_doubled(int32_t system);
inline int32_t getActDoubleSysID() { return get_doubled_system(getActDoubleActID().value_or(0)); }

/// Tells of the one that runs, and leads to its feature; not while the guide speaks. The hub opens it by any of the
/// three.
void createActDoubleRewardView();

/// Puts the badge "双倍" on a reward's cell. One that it has stays.
void add_double_log(Node* icon, bool isDb);

/// While this system is doubled, its screen gets a button from which the explanation slides out. For every refresh.
void show_double_tip(Node& screen, int32_t system, int z, float height = 600);
