#include "standin/battle/opponents.h"

#include <cmath>

#include "base/format.h"
#include "protocol/training.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/castle.h"
#include "tables/power.h"
#include "tables/unit.h"

namespace {

using Fighters = std::vector<BattleTeam::Member>;

struct SavedPlace {
    int32_t x, y;
};

/// Three ways to stand, each with the warriors in front. Heroes and leader by their corner, armies by their middle.
struct Stance {
    std::vector<SavedPlace> heroes, leader, armies;
};
const Stance kStances[] = {
    {{{200, 400}, {465, 330}, {730, 400}, {200, 60}, {465, 50}, {730, 60}},
     {{465, 470}},
     {{200, 270}, {830, 270}, {515, 210}}},
    {{{465, 470}, {320, 400}, {610, 400}, {130, 200}, {465, 170}, {800, 200}},
     {{465, 320}},
     {{190, 60}, {840, 60}, {515, 60}}},
    {{{60, 330}, {870, 330}, {465, 300}, {280, 70}, {465, 50}, {650, 70}},
     {{465, 180}},
     {{515, 490}, {190, 490}, {840, 490}}},
};

/// Beside the ids of `hero_of_neighbour`.
int64_t defender_id(int64_t neighbour, int32_t unit) { return neighbour * 100'000 + 50'000 + unit; }

/// With a neighbour they are his heroes; all other units have their unit's id.
std::string group_text(const Fighters& members, const std::vector<SavedPlace>& places, int64_t neighbour = 0) {
    std::string text;
    for (size_t i = 0; i < std::min(members.size(), places.size()); ++i) {
        const auto [unit, level, grade] = members[i];
        if (unit == 0) continue;
        const int64_t id = neighbour ? defender_id(neighbour, unit) : unit;
        text += format_text("%d,%d,%d,%d,%d,%d,%d|", {i + 1, id, unit, level, grade, places[i].x, places[i].y});
    }
    return text;
}

const BattleTeam::Member* among(const Fighters& members, int32_t unit) {
    const auto found = std::ranges::find(members, unit, &BattleTeam::Member::unit);
    return found == members.end() ? nullptr : &*found;
}

JxTeamGetRst formations_of(Account& account, const JxTeamGetReq& ask) {
    JxTeamGetRst reply{.mPlyID = ask.mUid, .mTeamID = ask.mTeamID, .mCurKind = ask.mKindID};
    const std::optional<BattleTeam> team = team_of_neighbour(account, ask.mUid);
    if (!team) return reply;
    reply.mArchLv = team->archer_level;
    reply.mCastleLv = team->castle_level;
    for (const int32_t kind : {BAT_KND_PvP1, BAT_SKND_PvP1})
        reply.mTeams.push_back(*defence_of(account, ask.mUid, kind));
    return reply;
}

JexRltTrainEntityXSC trained_unit_of(Account& account, const JexGetTrainEntityXCS& ask) {
    JexRltTrainEntityXSC reply{ask.mUid, ask.mEntityType};
    const std::optional<BattleTeam> team = team_of_neighbour(account, ask.mUid);
    if (!team) return reply;
    if (team->leader.unit == ask.mEntityID) reply.mEntityList = {{team->leader.level, ask.mEntityID, team->command}};
    if (const auto* army = among(team->armies, ask.mEntityID)) reply.mEntityList = {{army->level, ask.mEntityID}};
    return reply;
}

}  // namespace

std::optional<QvTeamDT> defence_of(Account& account, int64_t neighbour, int32_t battle_kind) {
    const std::optional<BattleTeam> team = team_of_neighbour(account, neighbour);
    if (!team) return std::nullopt;
    const Stance& stance = kStances[static_cast<size_t>(neighbour) % std::size(kStances)];
    return QvTeamDT{.mTeamID = 1,
                    .mKindID = battle_kind,
                    .mstrHero = group_text(front_to_back(team->heroes), stance.heroes, neighbour),
                    .mstrExforce = group_text(team->armies, stance.armies),
                    .mstrBuild = group_text(team->buildings, std::vector<SavedPlace>(MAX_BUILD)),
                    .mstrCenturion = group_text({team->leader}, stance.leader),
                    .mTeamType = TEAM_FOR_DEFEN};
}

std::optional<UserHeroRecord> defender_of(Account& account, int64_t neighbour, int64_t hero) {
    for (const auto& [unit, level, grade] : team_of_neighbour(account, neighbour).value_or(BattleTeam{}).heroes) {
        if (defender_id(neighbour, unit) != hero) continue;
        const auto power = std::llround(power_of_base_hero(level, grade, get_unit_data(unit)));
        return UserHeroRecord{.mDbID = hero, .mHeroLv = level, .mColor = grade, .mCfgID = unit, .mPower = power};
    }
    return std::nullopt;
}

std::optional<int32_t> building_level_of(Account& account, int64_t neighbour, int32_t building) {
    const std::optional<BattleTeam> team = team_of_neighbour(account, neighbour);
    const BattleTeam::Member* found = team ? among(team->buildings, building) : nullptr;
    return found ? std::optional(found->level) : std::nullopt;
}

void answer_opponents(StandIn& servers) {
    servers.on([&](const JxTeamGetReq& ask) { return formations_of(servers.account, ask); });
    servers.on([&](const JexGetTrainEntityXCS& ask) { return trained_unit_of(servers.account, ask); });
}
