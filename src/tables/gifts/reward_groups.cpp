#include "tables/gifts/reward_groups.h"

#include <algorithm>
#include <string>

RewardGroups read_reward_groups(const CsvRow& row, std::string_view column, ShortEntry policy) {
    RewardGroups groups;
    for (size_t number = 1; number <= kMostRewardGroups; ++number) {
        auto group = get_csv_id_count_arry(row, std::string(column) + std::to_string(number), policy);
        if (!group.empty()) groups.push_back(std::move(group));
    }
    return groups;
}

std::vector<ItemCount> pick_rewards(const RewardGroups& groups, const std::vector<int32_t>& chosen) {
    std::vector<ItemCount> all;
    for (const auto& group : groups) {
        const auto entry = std::ranges::find(group, number_at(chosen, all.size()), &ItemCount::mCfgID);
        all.push_back(entry == group.end() ? group.front() : *entry);
    }
    return all;
}
