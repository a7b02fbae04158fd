#pragma once

#include <list>
#include <map>

#include "player/battle_team.h"
#include "player/listed_ids.h"

/// The player's formations: for each kind of battle at most one to attack and one to defend.
class TeamBag {
public:
    std::map<int32_t, std::list<QvBatTeam>> mTeams;  // by kind of battle

    /// False, with a word in the log, where there is one for this purpose already or the kind is none.
    bool add_bat_team(QvBatTeam team);
    int32_t remove_bat_team(int32_t kind, int32_t purpose);  // its number, or 0
    void init_teams(const JxMsgTeamSC& page);

    const std::list<QvBatTeam>& get_kind_team(int32_t kind) const;
    QvBatTeam* get_team_by_type(int32_t purpose, int32_t kind);
    const QvBatTeam* get_team_by_type(int32_t purpose, int32_t kind) const;
    const QvBatTeam* get_battle_team(int32_t kind) const { return get_team_by_type(TEAM_FOR_ATACK, kind); }
    const QvBatTeam* get_defence_team(int32_t kind) const { return get_team_by_type(TEAM_FOR_DEFEN, kind); }
    QvBatTeam* get_main_bat_team() { return get_team_by_type(TEAM_FOR_ATACK, BAT_KND_MAIN); }
    const QvBatTeam* get_main_bat_team() const { return get_battle_team(BAT_KND_MAIN); }

    void update_team_power();  // tells the server of those that have changed
    bool check_on_team(TeamMemberType type, int64_t unit) const;
    /// In the main stage's team or in a defence. Other formations begin as copies that nobody has asked for.
    bool is_in_standing_team(int64_t hero) const;

protected:
    ListedIds<std::pair<int32_t, int32_t>> listed_teams_;  // kind, purpose
};

// What others do with the player's formations

/// Edits one where it stands; false where he has none. Whoever comes into the main stage's team, or leaves it, is
/// marked.
bool change_bat_team(int32_t purpose, int32_t kind, const TeamEdit& change);
inline bool change_main_team(const TeamEdit& change) { return change_bat_team(TEAM_FOR_ATACK, BAT_KND_MAIN, change); }
bool add_bat_team(QvBatTeam team);
void set_bat_team(const QvBatTeam& team);  // in the place of the one for the same purpose
int32_t remove_bat_team(int32_t kind, int32_t purpose);
