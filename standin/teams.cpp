#include "standin/teams.h"

#include <algorithm>

#include "base/cells.h"
#include "base/text.h"
#include "standin/neighbours.h"
#include "tables/battle_config.h"
#include "tables/growth.h"
#include "tables/robot/robot.h"
#include "tables/unit.h"

namespace {

/// Who stands in a group of a formation, whose members each begin: slot, who, unit.
struct Named {
    size_t slot = 1;
    int64_t who = 0;
    int32_t unit = 0;
};

std::vector<Named> members_of(std::string_view group) {
    std::vector<Named> members;
    for (const std::string_view member : string_split(group, '|')) {
        const auto fields = string_split(member, ',');
        if (fields.size() < 3) continue;
        const int64_t slot = std::clamp<int64_t>(to_integer(fields[0]).value_or(1), 1, MAX_GUARD);
        members.push_back(
            {static_cast<size_t>(slot), to_integer(fields[1]).value_or(0), whole_of(to_number(fields[2]).value_or(0))});
    }
    return members;
}

const TrainingEntity* trained(const Account& account, TrainingType type, int32_t unit) {
    const auto all = account.trained.find(type);
    if (all == account.trained.end()) return nullptr;
    const auto found = std::ranges::find(all->second, unit, &TrainingEntity::mEntityID);
    return found == all->second.end() ? nullptr : &*found;
}

int32_t level_of_units(int32_t player_level) { return std::max(player_level - 25, 2); }

}  // namespace

std::optional<BattleTeam> team_of(const Account& account, int32_t battle_kind, int32_t formation, int32_t purpose) {
    const auto lined_up = std::ranges::find_if(account.formations, [&](const QvTeamDT& one) {
        return one.mKindID == battle_kind && one.mTeamID == formation && one.mTeamType == purpose;
    });
    if (lined_up == account.formations.end()) return std::nullopt;

    BattleTeam team{.castle_level = account.castle_level};
    if (const TrainingEntity* archers = trained(account, TrainingType::ARCHER, UNIT_ARCHER))
        team.archer_level = archers->mLv;
    team.archers = archers_at(team.archer_level);
    for (const Named& member : members_of(lined_up->mstrHero)) {
        const auto hero = std::ranges::find(account.heroes, member.who, &HeroBagRecord::mLogicId);
        if (hero == account.heroes.end()) continue;
        team.heroes.resize(std::max(team.heroes.size(), member.slot));  // he stands where he was put
        team.heroes[member.slot - 1] = {hero->mHeroId, hero->mHeroLv, hero->mColor};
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

BattleTeam with_his_gear(const Account& account, BattleTeam team) {
    const auto main = std::ranges::find(account.formations, BAT_KND_MAIN, &QvTeamDT::mKindID);
    if (main == account.formations.end()) return team;
    const double bare = power_of(team_of(account, BAT_KND_MAIN, main->mTeamID).value_or(team));
    if (bare > 0) team.strength *= std::max(static_cast<double>(account.power) / bare, 1.0);
    return team;
}

BattleTeam::Member hero_at_level(int32_t unit, int32_t player_level) {
    const JXUnitDT* kind = get_unit_data(unit);
    const int32_t level = level_of_units(player_level);
    return {unit, level, std::min(3 + level / 9, kind ? kind->mMaxGrade : 1)};
}

BattleTeam team_at_level(int64_t player, int32_t player_level) {
    BattleTeam team;
    add_company(team, 2 * player_level);  // of about the stage to which he has come

    // Levels and grades are all that a client is told, so they alone say how strong he is.
    const int32_t level = level_of_units(player_level);
    for (const int32_t unit : mixed_heroes(static_cast<uint64_t>(player)))
        team.heroes.push_back(hero_at_level(unit, player_level));
    for (auto* group : {&team.armies, &team.buildings}) {
        for (BattleTeam::Member& member : *group) member.level = level / 2;
    }
    team.leader.level = team.archer_level = level / 2;
    team.command = 1 + level / 30;
    team.castle_level = level;
    team.archers = archers_at(team.archer_level);
    return team;
}

std::optional<BattleTeam> team_of_neighbour(Account& account, int64_t neighbour) {
    const FriendsInfoStruct* card = find_person(account, neighbour);
    if (!card) return std::nullopt;
    return card->mRobotId > 0 ? team_of_robot(card->mRobotId) : team_at_level(neighbour, card->mUserLv);
}

std::optional<BattleTeam> team_of_robot(int32_t robot) {
    const QvRobotDT* row = get_robot_data(robot);
    if (!row) return std::nullopt;
    const auto placed = [](const QvRobotDT::Group& group) {
        std::vector<BattleTeam::Member> members;
        for (size_t i = 0; i < std::min(group.units.size(), group.places.size()); ++i) {
            if (const auto& unit = group.units[i])
                members.push_back({unit->mCfgID, unit->mHeroLv, std::max(unit->mColor, 1)});
        }
        return members;
    };
    BattleTeam team{.heroes = placed(row->mHeros),
                    .armies = placed(row->mArmys),
                    .buildings = placed(row->mBuilds),
                    .castle_level = row->mCastleLv,
                    .archer_level = row->mArchLv,
                    .archers = archers_at(row->mArchLv)};
    for (const BattleTeam::Member& leader : placed(row->mLead)) {
        team.leader = leader;
        team.command = row->mLead.units.front()->mLeaderLv;
    }
    return team;
}
