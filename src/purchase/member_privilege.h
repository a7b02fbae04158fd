#pragma once

#include <cstdint>
#include <optional>

#include "base/event.h"

class Node;

/// The privilege that runs for so many days after it is bought.
struct MemberPrivilege {
    int32_t mem_pri_type = 0;
    int64_t end = 0;  // by `get_local_time`; 0: it doesn't run
    bool ever_held = false;
};
const std::optional<MemberPrivilege>& getMemPrivilegeData();
/// Seconds that it still runs; 0 where it doesn't, or nobody knows.
int64_t getMemPrivilegeTime();

void sendMemPrivilegeDataMsg();
void hear_member_privilege(Node& world);

inline constexpr EventKey<> EVN_MEM_PRIVILEGE{"MemberPrivilege"};
