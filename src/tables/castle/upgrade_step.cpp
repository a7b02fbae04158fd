/*
 * Works out what the next upgrade of a castle, archers, a building, an army or a leader costs and
 * what holds it back. Each function reads the tables for the given level and returns an
 * UpgradeStep with costs and at most one limit, or one marked as being at the top. Only the step's
 * own methods then compare it with the player's levels and items, so a step can be made for any
 * level.
 */
#include "tables/castle/upgrade_step.h"

#include <algorithm>

#include "tables/building.h"
#include "tables/castle/ids.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/player_facts.h"
#include "tables/race_job.h"
#include "tables/training.h"

namespace {

/// What unlocks a leader or an army; more of the same raises it.
ItemCount own_item_of(int32_t unit) {
    const auto* row = get_unit_active_data(unit);
    return row ? ItemCount{row->mActiveItemID, row->mActiveItemNum} : ItemCount{};
}

UpgradeStep step_of(std::vector<ItemCount> costs, StepLimit limit = {}) {
    // Costs of nothing are dropped, so the list may be shorter than what the caller passed, or
    // empty.
    std::erase_if(costs, [](const ItemCount& cost) { return cost.mCount <= 0; });
    return {.costs = std::move(costs), .limit = limit};
}

UpgradeStep no_step() { return {.at_top = true}; }

}  // namespace

UpgradeStep::Verdict UpgradeStep::verdict() const {
    // The order decides which answer wins. A step at the top has no costs and so lacks no item,
    // which is why it is tested before them; a limit hides a lack of items.
    if (at_top) return Top;
    if (limited()) return Limited;
    return missing_item() != 0 ? Short : Ready;
}

bool UpgradeStep::limited() const {
    const PlayerFacts& player = player_facts();
    switch (limit.kind) {
        case StepLimit::None: return false;
        case StepLimit::Castle: return player.get_castle_level() < limit.level;
        case StepLimit::Archers: return std::max(player.get_archer_level(), 1) < limit.level;
        case StepLimit::Temple: return player.getVahaHeroLv() < limit.level;
        case StepLimit::Hall: return player.module_facts().spirit_level < limit.level;
        // A leader's step gets this limit only when its command level has already capped it, so
        // there is nothing left to compare.
        case StepLimit::Command: return true;
    }
    return false;
}

int32_t UpgradeStep::missing_item() const {
    int32_t missing = 0;
    for (const auto& [item, count] : costs) {
        // If several items are short, the last one in the list is reported. The item in unjudged
        // is passed over, though it stays among the costs.
        if (item != unjudged && player_facts().get_my_unique_item(item) < count) missing = item;
    }
    return missing;
}

UpgradeStep castle_step(int32_t level) {
    if (level >= get_castle_max_level()) return no_step();
    const ItemCount gold{get_const_whole(CASTLE_UP_PID), get_castle_up_cost(level)};
    const InstituteCsvCastle* advance = get_castle_data(level);
    if (!advance) return step_of({gold});
    return step_of({gold, {get_const_whole(CASTLE_ADV_PID), advance->mUpCost}}, {StepLimit::Temple, advance->mLmtVaLv});
}

UpgradeStep castle_stage_step(int32_t level) {
    UpgradeStep step = castle_step(level);
    // A step at the top has no first cost to add to.
    if (step.costs.empty()) return step;
    // Sums up to the next multiple of ten, or the highest level if that is lower. From level 13
    // the costs of 14 to 20 are added to that of 13; from level 20, those of 21 to 30.
    const int32_t last = std::min(10 * (level / 10 + 1), get_castle_max_level());
    for (int32_t next = level + 1; next <= last; ++next) step.costs.front().mCount += get_castle_up_cost(next);
    return step;
}

UpgradeStep archer_step(int32_t level) {
    const int32_t index = get_archer_data_index(level);
    const TrainingCsvArcher *stage = get_archer_data_with_index(index), *last = get_last_archer_data();
    if (!stage || !last || level >= last->mArcherLv) return no_step();
    // The limit comes from the stage before the current one, so the first stage has none. Level 0
    // pays the price of level 1.
    const TrainingCsvArcher* passed = index > 1 ? get_archer_data_with_index(index - 1) : nullptr;
    return step_of({{get_const_whole(ARCHER_UP_PID), get_archer_up_cost(std::max(level, 1))},
                    {get_const_whole(ARCHER_ADV_PID), stage->mUpCost}},
                   passed ? StepLimit{StepLimit::Castle, passed->mUpLmt} : StepLimit{});
}

UpgradeStep building_step(int32_t building, int32_t level) {
    const JXBuildCsv* plan = get_building_cfg(building);
    if (!plan) return no_step();
    // Below level 1 the step is the unlocking, which has a price but no castle limit.
    if (level < 1) return step_of({{plan->mActItmID, plan->mActItemN}});
    const JxBuildUpCsv* row = get_building_up_cfg(building, level);
    // The row of a level holds the price of leaving it, so without a row for the next level this
    // one is the last.
    if (!row || !get_building_up_cfg(building, level + 1)) return no_step();
    return step_of({{row->mUpCostItem1, row->mUpCostNum1}, {row->mUpCostItem2, row->mUpCostNum2}},
                   {StepLimit::Castle, row->mUpLmt});
}

UpgradeStep army_step(int32_t army, int32_t level) {
    const TrainingCsvArmy* row = get_army_data(level);
    if (!row || !get_army_data(level + 1)) return no_step();
    const int32_t gold = get_const_whole(ARMY_UP_GOLD);
    // A negative item id stands for the army's own unlocking item. If that is unknown, the id
    // becomes 0 and the next line ends the step.
    const int32_t item = row->mUpCostItem < 0 ? own_item_of(army).mCfgID : row->mUpCostItem;
    if (item == 0 && row->mUpCostItemNum > 0) return no_step();  // nothing is known to pay with
    UpgradeStep step =
        step_of({{gold, row->mUpCostCoin}, {item, row->mUpCostItemNum}}, {StepLimit::Archers, row->mLmtArY});
    // Before the army is unlocked, gold is still listed as a cost but a lack of it doesn't make
    // the verdict Short.
    if (level < 1) step.unjudged = gold;
    return step;
}

UpgradeStep leader_step(int32_t leader, int32_t level, int32_t command_level) {
    if (level < 1) return get_unit_active_data(leader) ? step_of({own_item_of(leader)}) : no_step();
    command_level = std::max(command_level, 1);
    const TrainingCsvLead* row = get_lead_data(level);
    const TrainingCsvLeadCmd* command = get_lead_cmd_data(command_level);
    if (!row || !command) return no_step();
    // If the command level allows 40, a leader at 39 has no limit, while at 40 the step asks for
    // the next command level. Without a next one, the leader is at the top.
    const bool capped = level >= command->mMaxLv;
    if (capped && !get_lead_cmd_data(command_level + 1)) return no_step();
    return step_of(
        {{get_const_whole(LEAD_UP_GOLD), row->mUpCostCoin}, {get_const_whole(LEAD_UP_PROP), row->mUpCostItem1}},
        capped ? StepLimit{StepLimit::Command, command_level + 1} : StepLimit{});
}

UpgradeStep command_step(int32_t leader, int32_t command_level) {
    command_level = std::max(command_level, 1);
    const TrainingCsvLeadCmd* row = get_lead_cmd_data(command_level);
    if (!row || !get_lead_cmd_data(command_level + 1) || !get_unit_active_data(leader)) return no_step();
    // Paid with the same item that unlocks the leader, but in the amount of the command row. That
    // is why a leader without an unlocking row has no step.
    return step_of({{own_item_of(leader).mCfgID, row->mUpCostNum}}, {StepLimit::Archers, row->mLmtLed});
}
