#include "battle/placement/mirror.h"

#include "base/format.h"
#include "battle/placement/sides.h"
#include "device/settings.h"
#include "player/battle_bag.h"

std::string make_clicpboard_str(const QvBatTeam& team, int32_t kind) {
    std::string text;
    const TeamGroup* members = team.get_team_members(to_team_type(kind));
    if (!members) return text;
    for (const auto& [slot, member] : *members)
        text += format_text("%d,%.0f,%.0f|", {slot, member.mPosX.value_or(0), member.mPosY.value_or(0)});
    return text;
}

std::string make_clicpboard_str(const QvBatTeam& team) {
    std::string text;
    for (const auto& [group, kind] : kPlacedKinds) text += make_clicpboard_str(team, kind) + "\t";
    text.pop_back();
    return text;
}

void copy_team_to_top(const QvBatTeam& team) {
    const std::pair<std::string, const TeamGroup&> groups[] = {
        {"HERO", team.mHero}, {"LEAD", team.mLead}, {"BUILD", team.mBuild}, {"YJUN", team.mArmY}};
    std::string text;
    for (const auto& [name, members] : groups) {
        if (!members.empty()) text += name + "!" + team_members_tostr(members, false) + "!!";
    }
    LCSetUserCfgStr("LocalPlayer", text, "");
}

void load_local_player(int32_t battle_kind, QvPlayerTeam& opponent) {
    QvBatTeam team = create_new_team(TEAM_FOR_DEFEN, battle_kind);
    team.load_local_team();
    for (const auto& [group, kind] : kPlacedKinds) {
        std::erase_if(*team.get_team_members(group), [&](const auto& entry) {
            const QvBagHERO* unit = get_battle_bag().get_bag_hero(entry.second.mDbID);
            if (unit) opponent.add_player_hero(*unit);
            return !unit;
        });
    }
    std::erase_if(opponent.mArryT, [](const QvBatTeam& his) { return his.mType == TEAM_FOR_DEFEN; });
    opponent.push_one_team(std::move(team));
    opponent.use_local_props();
}
