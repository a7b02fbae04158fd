#include "player/team_bag.h"

#include <algorithm>

#include "base/log.h"
#include "net/packet_mgr.h"
#include "player/change_bag.h"

namespace {

/// The formation for this purpose in a list, or its end.
template <class Teams>
auto for_purpose(Teams& teams, int32_t purpose) {
    return std::ranges::find(teams, purpose, &QvBatTeam::mType);
}

}  // namespace

bool TeamBag::add_bat_team(QvBatTeam team) {
    const bool bad_kind = team.mKindID < 1;
    if (bad_kind || get_team_by_type(team.mType, team.mKindID)) {
        log_line("add_team()", {{"Kind", team.mKindID}, {"TeamType", team.mType}}, bad_kind ? "[KindEr]" : "[Repeat]");
        return false;
    }
    listed_teams_.name({team.mKindID, team.mType});
    mTeams[team.mKindID].push_back(std::move(team));
    return true;
}

int32_t TeamBag::remove_bat_team(int32_t kind, int32_t purpose) {
    const auto teams = mTeams.find(kind);
    if (teams == mTeams.end()) return 0;
    const auto found = for_purpose(teams->second, purpose);
    if (found == teams->second.end()) return 0;
    const int32_t number = found->mTeamID;
    teams->second.erase(found);
    return number;
}

void TeamBag::init_teams(const JxMsgTeamSC& page) {
    listed_teams_.page();
    // Written before the server knew everything
    const bool is_old = get_packet_mgr().is_under_way(JxCSTeamMdy::kId);
    const auto is_newer = [is_old](const QvBatTeam& held) { return is_old || held.is_edited(); };
    for (const QvTeamDT& record : page.mTeamDT) {
        QvBatTeam made;
        if (!made.init_team_from_net(record)) continue;
        const bool twice = listed_teams_.has({made.mKindID, made.mType});
        listed_teams_.name({made.mKindID, made.mType});
        QvBatTeam* held = get_team_by_type(made.mType, made.mKindID);
        if (!held || twice) {
            add_bat_team(std::move(made));  // refuses the second of a list
        } else if (!is_newer(*held)) {
            held->init_team_from_net(record);
        }
    }
    if (!page.isLast()) return;
    for (auto& [kind, teams] : mTeams) {
        teams.remove_if([&, kind = kind](const QvBatTeam& team) {
            return !is_newer(team) && !listed_teams_.has({kind, team.mType});
        });
    }
    listed_teams_.begin();
}

const std::list<QvBatTeam>& TeamBag::get_kind_team(int32_t kind) const {
    static const std::list<QvBatTeam> none;
    const auto teams = mTeams.find(kind);
    return teams == mTeams.end() ? none : teams->second;
}

const QvBatTeam* TeamBag::get_team_by_type(int32_t purpose, int32_t kind) const {
    const auto teams = mTeams.find(kind);
    if (teams == mTeams.end()) return nullptr;
    const auto found = for_purpose(teams->second, purpose);
    return found == teams->second.end() ? nullptr : &*found;
}

QvBatTeam* TeamBag::get_team_by_type(int32_t purpose, int32_t kind) {
    return const_cast<QvBatTeam*>(std::as_const(*this).get_team_by_type(purpose, kind));
}

void TeamBag::update_team_power() {
    for (auto& [kind, teams] : mTeams) {
        for (QvBatTeam& team : teams) team.send_team_power();
    }
}

bool TeamBag::check_on_team(TeamMemberType type, int64_t unit) const {
    const QvBatTeam* team = get_main_bat_team();
    return team && team->has_team_member(type, unit);
}

bool TeamBag::is_in_standing_team(int64_t hero) const {
    const auto has_him = [hero](const QvBatTeam& team) {
        return (team.mKindID == BAT_KND_MAIN || team.mType == TEAM_FOR_DEFEN) && team.check_hero_in_mbs(hero);
    };
    return std::ranges::any_of(mTeams, [&](const auto& kind) { return std::ranges::any_of(kind.second, has_him); });
}

// What others do with them

namespace {

std::set<int64_t> members_of(const QvBatTeam* team) {
    std::vector<int64_t> ids;
    std::set<int64_t> all;
    for (const TeamMemberType type : kTeamGroups) {
        if (team) team->get_member_ids(type, ids, all);
    }
    return all;
}

/// Marks those who have come into the main stage's team or left it.
template <class Change>
auto mark_after(Change change) {
    BatOBJBag& bag = change_battle_bag();
    const auto before = members_of(bag.get_main_bat_team());
    const auto result = change(bag);
    if (members_of(bag.get_main_bat_team()) != before) bag.update_hero_used();
    return result;
}

}  // namespace

bool change_bat_team(int32_t purpose, int32_t kind, const TeamEdit& change) {
    return mark_after([&](BatOBJBag& bag) {
        QvBatTeam* team = bag.get_team_by_type(purpose, kind);
        if (team) change(*team);
        return team != nullptr;
    });
}

bool add_bat_team(QvBatTeam team) {
    return mark_after([&](BatOBJBag& bag) { return bag.add_bat_team(std::move(team)); });
}

void set_bat_team(const QvBatTeam& team) {
    change_bat_team(team.mType, team.mKindID, [&](QvBatTeam& held) { held = team; });
}

int32_t remove_bat_team(int32_t kind, int32_t purpose) { return change_battle_bag().remove_bat_team(kind, purpose); }
