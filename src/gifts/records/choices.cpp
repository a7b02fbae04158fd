#include "gifts/records/choices.h"

std::optional<size_t> PackChoices::chosen(const ChoicePack& pack, size_t group) const {
    const size_t entries = pack.groups[group].size();
    if (entries == 1) return 0;
    const auto choice = chosen_.find({pack.product, group});
    return choice != chosen_.end() && choice->second < entries ? std::optional(choice->second) : std::nullopt;
}

std::optional<size_t> PackChoices::first_open_group(const ChoicePack& pack) const {
    for (size_t group = 0; group < pack.groups.size(); ++group) {
        if (!chosen(pack, group)) return group;
    }
    return {};
}

std::vector<int32_t> PackChoices::items(const ChoicePack& pack) const {
    std::vector<int32_t> ids;
    for (size_t group = 0; group < pack.groups.size(); ++group) {
        const auto entry = chosen(pack, group);
        ids.push_back(entry ? pack.groups[group][*entry].mCfgID : 0);
    }
    return ids;
}

std::string PackChoices::getZXItemStr(const ChoicePack& pack) const {
    std::vector<int32_t> ids = items(pack);
    std::erase(ids, 0);
    return join_ids(ids);
}

std::string PackChoices::getOneZXItemStr(const std::vector<ChoicePack>& packs) const {
    std::vector<int32_t> all;
    for (const ChoicePack& pack : packs) {
        std::vector<int32_t> ids = items(pack);
        ids.resize(kMostRewardGroups);
        all.push_back(pack.product);
        all.insert(all.end(), ids.begin(), ids.end());
    }
    return join_ids(all) + "|";
}

std::string join_ids(const std::vector<int32_t>& ids) {
    std::string text;
    for (const int32_t id : ids) text += (text.empty() ? "" : "|") + std::to_string(id);
    return text;
}
