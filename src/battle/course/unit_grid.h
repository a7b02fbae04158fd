#pragma once

#include <functional>
#include <string>
#include <vector>

#include "protocol/formation.h"

class HeroGrid;
class QvBatTeam;
struct QvBagHERO;

// What the editors of all line-ups share: which units are listed first, which bear a tick and which a lock.

TeamMemberType get_team_member_type(int32_t unit_kind);  // TEAM_TYPE_NONE for kinds that stand in no formation
std::string get_team_name(int32_t unit_kind);

/// How a unit stands to a line-up.
enum class Joining {
    free,
    member,
    twin,    // another one of its like is a member
    linked,  // it shares its soul with a member
};
Joining joining_of(const QvBatTeam& team, const QvBagHERO& unit);

/// Members bear a tick, twins and linked ones a lock. A touch on a lock says why; any other goes to `toggle`, after
/// which all marks are looked at again.
void edit_with(HeroGrid& grid, std::function<Joining(const QvBagHERO&)> joining, std::function<void(int64_t)> toggle);

/// The members first, and the strongest first on either side.
std::vector<int64_t> in_editor_order(std::vector<const QvBagHERO*> units,
                                     const std::function<Joining(const QvBagHERO&)>& joining);

// Why somebody can't join
void say_team_broken();
void say_team_full();
