#include "common/popups/reward_split.h"

#include <algorithm>

#include "tables/item.h"
#include "tables/player_facts.h"

namespace {

bool is_hero(const Reward& reward) { return std::holds_alternative<HeroDT>(reward.what); }

/// Heroes are often named one by one, without a number.
int64_t count_of(const Reward& reward) {
    const auto* hero = std::get_if<HeroDT>(&reward.what);
    if (!hero) return std::get<ItemDT>(reward.what).mCount.value_or(0);
    return hero->mCount == 0 && reward.mailed == 0 ? 1 : hero->mCount;
}

Reward with_count(Reward reward, int64_t count) {
    if (auto* hero = std::get_if<HeroDT>(&reward.what))
        hero->mCount = count;
    else
        std::get<ItemDT>(reward.what).mCount = count;
    return reward;
}

/// Equipment, accessories and artifacts lie in the bag one by one, as heroes do.
bool canGroupCount(const Reward& reward) {
    if (is_hero(reward)) return false;
    const JXItemCsv* item = get_item_of(std::get<ItemDT>(reward.what).mCfgID);
    return !item || !item->is_equip_item();
}

void add(std::vector<Reward>& list, const Reward& reward, int64_t count) {
    constexpr int64_t kMostCells = 100;  // of one thing; nobody counts more by looking
    if (count <= 0) return;
    if (canGroupCount(reward) || count > kMostCells)
        list.push_back(with_count(reward, count));
    else
        list.insert(list.end(), static_cast<size_t>(count), with_count(reward, 1));
}

RewardMail type_of_reward_data(const std::vector<Reward>& mailed) {
    const auto has_no_room = [](const Reward& reward) {
        return !is_hero(reward) && player_facts().get_my_unique_item(std::get<ItemDT>(reward.what).mCfgID) == 0;
    };
    const bool heroes = std::ranges::any_of(mailed, is_hero), things = std::ranges::any_of(mailed, has_no_room);
    if (things) return heroes ? RDATA_BAG_MAX : RDATA_IBAG_MAX;
    if (heroes) return RDATA_HBAG_MAX;
    return mailed.empty() ? RDATA_NORMAL : RDATA_INUM_MAX;
}

}  // namespace

ShownRewards reward_filter_data(const std::vector<Reward>& rewards) {
    ShownRewards shown;
    for (const Reward& reward : rewards) {
        if (count_of(reward) + reward.mailed <= 0) continue;
        add(shown.bag, reward, count_of(reward));
        add(shown.mailed, reward, reward.mailed);
    }
    shown.dataType = type_of_reward_data(shown.mailed);
    return shown;
}
