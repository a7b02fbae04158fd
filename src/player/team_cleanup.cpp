// Who may not stay in a formation: units that are gone, those that a copy shuts out, and heroes that share their soul
// with another one of the team.

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/unit.h"

bool is_cpy_unit_limit(int32_t cfg_id, int32_t grade, const CopyBatCsv* copy) {
    if (!copy) return false;
    const JXUnitDT* unit = get_unit_data(cfg_id);
    if (!unit || copy->is_lmt_race(unit->mUnitRace) || copy->is_lmt_job(unit->mUnitJob)) return true;
    return unit->mUnitKind == OBJT_HERO && copy->is_lmt_QA(grade);  // nobody else has a grade
}

/// Judged by what they are now: most have grown since they were placed.
TeamGroup clear_unit_limit_from(TeamGroup group, const CopyBatCsv* copy) {
    for (auto& [slot, member] : group) member.ref_team_mbr(get_battle_bag().get_bag_hero(member.mDbID));
    std::erase_if(
        group, [copy](const auto& entry) { return is_cpy_unit_limit(entry.second.mCfgID, entry.second.mColor, copy); });
    return group;
}

bool is_diffrent_between(const TeamGroup& a, const TeamGroup& b) {
    return std::ranges::any_of(a, [&b](const auto& entry) {
        const auto other = b.find(entry.first);
        return other == b.end() || other->second.mDbID != entry.second.mDbID;
    });
}

bool QvBatTeam::remove_lost_members(TeamMemberType type) {
    TeamGroup* group = get_team_members(type);
    if (!group) return false;
    const auto lost = [](const auto& entry) { return is_unit_lost(entry.second.mDbID); };
    if (std::erase_if(*group, lost) == 0) return false;
    set_team_dirty(type);
    return true;
}

void QvBatTeam::clear_limit_members(const CopyBatCsv* copy) {
    for (const TeamMemberType type : kTeamGroups) {
        TeamGroup& group = *get_team_members(type);
        TeamGroup allowed = clear_unit_limit_from(group, copy);
        if (is_diffrent_between(group, allowed)) set_team_dirty(type);
        group = std::move(allowed);
    }
}

void QvBatTeam::clone_remove_limit(const QvBatTeam& from, const CopyBatCsv* copy) {
    for (const TeamMemberType type : kTeamGroups) {
        *get_team_members(type) = clear_unit_limit_from(*from.get_team_members(type), copy);
        set_team_dirty(type);
    }
}

/// Each is judged by who is still there: of two who are bound to each other, one stays.
bool QvBatTeam::clear_limit_soul(TeamMemberType type) {
    if (type != TEAM_TYPE_HERO) return false;
    bool removed = false;
    for (const auto& [slot, member] : TeamGroup(mHero)) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(member.mDbID);
        if (!hero || hero->get_unit_race() != LINK_RACE || hero->mSoulConnKey != 0) continue;
        if (check_hero_in_mbs(hero->mSoulConnID)) removed |= remove_from_team(type, hero->mDbID);
    }
    return removed;
}

void QvBatTeam::clear_lost_members(const CopyBatCsv* copy) {
    if (edited_) send_team_to_server();  // a panel that is still open has held it back
    clear_mbr_dirtys();
    for (const TeamMemberType type : kTeamGroups) remove_lost_members(type);
    clear_limit_members(copy);
    if (clear_limit_soul()) update_pvp_def_team();
    send_team_to_server();
}

void update_pvp_def_team() {
    for (const int32_t kind : {BAT_KND_PvP1, BAT_SKND_PvP1}) {
        change_bat_team(TEAM_FOR_DEFEN, kind, [](QvBatTeam& team) {
            if (team.clear_limit_soul()) team.send_team_to_server();
        });
    }
}
