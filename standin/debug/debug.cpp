// The commands of the GM panel that belong to no other feature.

#include <algorithm>

#include "protocol/bag.h"
#include "protocol/building.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "tables/battle_config.h"

namespace {

/// The unit joins at this level, or gets it.
void train_at_once(StandIn& servers, TrainingType type, int32_t unit, int32_t level) {
    std::vector<TrainingEntity>& all = servers.account.trained[type];
    auto found = type == TrainingType::ARCHER ? all.begin() : std::ranges::find(all, unit, &TrainingEntity::mEntityID);
    if (found == all.end()) found = all.insert(found, {.mEntityID = unit, .mLeaderLv = 1});
    found->mLv = std::max(level, 1);
    servers.push(JexGetTrainingEntityMsgAck{servers.account.role_id, type, all});
}

/// The list makes the client ask for each building.
void build_at_once(StandIn& servers, int32_t unit) {
    servers.account.buildings.try_emplace(unit, 1);
    JexGetBuildMsgAck all{.mAchievePointLeave = servers.account.talent_points};
    for (const auto& [id, level] : servers.account.buildings) all.mBuildList.push_back(id);
    servers.push(all);
}

/// Other kinds of battle obey the same command.
void jump_to_stage(StandIn& servers, const CommandArguments& with) {
    if (with[2] != BAT_KND_MAIN || with[0] < 0) return;
    servers.account.main_stage = with[0];
}

}  // namespace

void answer_debug(StandIn& servers) {
    using With = const CommandArguments&;
    on_command(servers, GM_OPTYPE_ITEM, [&](With with) { change_item(servers, with[0], with[1], GM_OPT); });
    on_command(servers, GM_OPTYPE_HERO, [&](With with) { add_hero(servers, with[0], with[1]); });
    on_command(servers, GM_OPTYPE_MAIN, [&](With with) { jump_to_stage(servers, with); });
    on_command(servers, GM_OPTYPE_LEAD,
               [&](With with) { train_at_once(servers, TrainingType::LEAD, with[0], with[1]); });
    on_command(servers, GM_OPTYPE_ARMY,
               [&](With with) { train_at_once(servers, TrainingType::ARMY, with[0], with[1]); });
    on_command(servers, GM_OPTYPE_ARCH,
               [&](With with) { train_at_once(servers, TrainingType::ARCHER, with[0], with[1]); });
    on_command(servers, GM_OPTYPE_BUILD, [&](With with) { build_at_once(servers, with[0]); });
    on_command(servers, GM_TIME_OFFSET, [&](With with) { pass_time(servers, with[0]); });
}
