#include "castle/next_steps.h"

#include "common/kit/request_button.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

int32_t own_level_of(int32_t unit) {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(unit);
    return own ? std::max(own->mHeroLv, 1) : 0;
}

int32_t own_command_of(int32_t leader) {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(leader);
    return own ? own->get_leader_cmdlv() : 1;
}

UpgradeStep next_step_of(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    switch (row ? row->mUnitKind : 0) {
        case OBJT_LEAD: return leader_step(unit, own_level_of(unit), own_command_of(unit));
        case OBJT_YJUN: return army_step(unit, own_level_of(unit));
        case OBJT_BUILD: return building_step(unit, own_level_of(unit));
        default: return {.at_top = true};
    }
}

bool can_active_unit(int32_t unit) {
    if (own_level_of(unit) > 0) return false;
    const UpgradeStep unlock = next_step_of(unit);
    return !unlock.at_top && unlock.missing_item() == 0;
}

void take_free_post(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!row || !team) return;
    const TeamMemberType group = to_team_type(row->mUnitKind);
    if (team->is_member_full(group) || team->has_team_member(group, unit)) return;
    change_main_team([&](QvBatTeam& wall) {
        if (wall.add_team_member(group, 0, unit) > 0) wall.send_team_to_server();
    });
    send_ref_battle_team_event(group);
}

void send_training(RequestButton& request, TrainingOpType operation, TrainingType type, int32_t unit) {
    request.send(
        JexTrainingOpMsg{.mUid = get_role_id(), .mOptType = operation, .mEntityType = type, .mEntityID = unit});
}
