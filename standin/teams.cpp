#include "standin/teams.h"

#include <algorithm>

#include "base/cells.h"
#include "base/text.h"
#include "standin/neighbours.h"
#include "tables/growth.h"

namespace {

/// Who stands in a group of a formation, whose members each begin: slot, who, unit.
struct Named {
    int64_t who = 0;
    int32_t unit = 0;
};

std::vector<Named> members_of(std::string_view group) {
    std::vector<Named> members;
    for (const std::string_view member : string_split(group, '|')) {
        const auto fields = string_split(member, ',');
        if (fields.size() < 3) continue;
        members.push_back({to_integer(fields[1]).value_or(0), whole_of(to_number(fields[2]).value_or(0))});
    }
    return members;
}

const TrainingEntity* trained(const Account& account, TrainingType type, int32_t unit) {
    const auto all = account.trained.find(type);
    if (all == account.trained.end()) return nullptr;
    const auto found = std::ranges::find(all->second, unit, &TrainingEntity::mEntityID);
    return found == all->second.end() ? nullptr : &*found;
}

}  // namespace

std::optional<BattleTeam> team_of(const Account& account, int32_t battle_kind, int32_t formation) {
    const auto lined_up = std::ranges::find_if(account.formations, [&](const QvTeamDT& one) {
        return one.mKindID == battle_kind && one.mTeamID == formation && one.mTeamType == TEAM_FOR_ATACK;
    });
    if (lined_up == account.formations.end()) return std::nullopt;

    BattleTeam team{.castle_level = account.castle_level};
    if (const TrainingEntity* archers = trained(account, TrainingType::ARCHER, UNIT_ARCHER))
        team.archer_level = archers->mLv;
    team.archers = archers_at(team.archer_level);
    for (const Named& member : members_of(lined_up->mstrHero)) {
        const auto hero = std::ranges::find(account.heroes, member.who, &HeroBagRecord::mLogicId);
        if (hero != account.heroes.end()) team.heroes.push_back({hero->mHeroId, hero->mHeroLv, hero->mColor});
    }
    for (const Named& member : members_of(lined_up->mstrCenturion)) {
        const TrainingEntity* leader = trained(account, TrainingType::LEAD, member.unit);
        if (!leader) continue;
        team.leader = {member.unit, leader->mLv};
        team.command = leader->mLeaderLv;
    }
    for (const Named& member : members_of(lined_up->mstrExforce)) {
        if (const TrainingEntity* army = trained(account, TrainingType::ARMY, member.unit))
            team.armies.push_back({member.unit, army->mLv});
    }
    for (const Named& member : members_of(lined_up->mstrBuild)) {
        const auto building = account.buildings.find(member.unit);
        if (building != account.buildings.end()) team.buildings.push_back({member.unit, building->second});
    }
    return team;
}

std::optional<BattleTeam> team_of_neighbour(Account& account, int64_t neighbour) {
    const auto found = std::ranges::find(neighbours(account), neighbour, &FriendsInfoStruct::mUid);
    if (found == neighbours(account).end()) return std::nullopt;
    const int32_t stage = 2 * found->mUserLv;  // about as far as they have come
    return usual_team(stage, mixed_heroes(static_cast<uint64_t>(neighbour)));
}
