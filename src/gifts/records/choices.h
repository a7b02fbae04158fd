#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/owner.h"
#include "tables/gifts/reward_groups.h"

/// A pack as far as choosing goes.
struct ChoicePack {
    int32_t product = 0;
    RewardGroups groups;
};

/// What the player has chosen in the packs that let him, until the client starts anew. Groups and entries count from 0.
class PackChoices {
public:
    /// A group of one entry needs no choosing.
    std::optional<size_t> chosen(const ChoicePack& pack, size_t group) const;
    void choose(int32_t product, size_t group, size_t entry) { chosen_[{product, group}] = entry; }

    std::optional<size_t> first_open_group(const ChoicePack& pack) const;
    /// One item for each group, 0 where the choice is open.
    std::vector<int32_t> items(const ChoicePack& pack) const;

    /// What goes with an order: "501|502". Open choices add nothing.
    std::string getZXItemStr(const ChoicePack& pack) const;
    /// With a bundle's order, each pack and four items: "11|501|502|0|0|12|601|0|0|0|".
    std::string getOneZXItemStr(const std::vector<ChoicePack>& packs) const;

private:
    std::map<std::pair<int32_t, size_t>, size_t> chosen_;
};
inline PackChoices& pack_choices() { return session().get<PackChoices>(); }

/// "1|2|3"
std::string join_ids(const std::vector<int32_t>& ids);
