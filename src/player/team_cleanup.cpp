// Who may not stay in a formation: units that are gone, those that a copy shuts out, and heroes that share their soul
// with another one of the team.

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/unit.h"

bool is_cpy_unit_limit(int32_t cfg_id, int32_t grade, const CopyBatCsv* copy) {
    if (!copy) return false;
    const JXUnitDT* unit = get_unit_data(cfg_id);
    return !unit || copy->is_lmt_race(unit->mUnitRace) || copy->is_lmt_job(unit->mUnitJob) || copy->is_lmt_QA(grade);
}

bool QvBatTeam::remove_lost_members(TeamMemberType type) {
    TeamGroup* group = get_team_members(type);
    if (!group) return false;
    const auto lost = [](const auto& entry) { return !get_battle_bag().get_bag_hero(entry.second.mDbID); };
    if (std::erase_if(*group, lost) == 0) return false;
    set_team_dirty(type);
    return true;
}

void QvBatTeam::clear_limit_members(const CopyBatCsv* copy) {
    const auto shut_out = [copy](const auto& entry) {
        return is_cpy_unit_limit(entry.second.mCfgID, entry.second.mColor, copy);
    };
    for (const TeamMemberType type : kTeamGroups) {
        if (std::erase_if(*get_team_members(type), shut_out) > 0) set_team_dirty(type);
    }
}

void QvBatTeam::clone_remove_limit(const QvBatTeam& from, const CopyBatCsv* copy) {
    for (const TeamMemberType type : kTeamGroups) {
        *get_team_members(type) = *from.get_team_members(type);
        set_team_dirty(type);
    }
    clear_limit_members(copy);
}

bool QvBatTeam::clear_limit_soul() {
    std::vector<const QvBagHERO*> heroes;
    for (const auto& [slot, member] : mHero) {
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(member.mDbID)) heroes.push_back(hero);
    }
    bool removed = false;
    for (const QvBagHERO* hero : heroes) {
        if (hero->get_unit_race() != URACE_NONE || hero->mSoulConnKey != 0) continue;
        const bool together = std::ranges::find(heroes, hero->mSoulConnID, &QvBagHERO::mDbID) != heroes.end();
        if (together) removed |= remove_from_team(TEAM_TYPE_HERO, hero->mDbID);
    }
    return removed;
}

void QvBatTeam::clear_lost_members(const CopyBatCsv* copy) {
    set_all_dirty(false);
    for (const TeamMemberType type : kTeamGroups) remove_lost_members(type);
    clear_limit_members(copy);
    if (clear_limit_soul()) update_pvp_def_team();
    send_team_to_server();
}

void update_pvp_def_team() {
    for (const int32_t kind : {BAT_KND_PvP1, BAT_SKND_PvP1}) {
        QvBatTeam* team = get_battle_bag().get_defence_team(kind);
        if (team && team->clear_limit_soul()) team->send_team_to_server();
    }
}
