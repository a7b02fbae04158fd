#include "tables/nickname.h"

#include <array>
#include <vector>

#include "base/csv.h"
#include "base/owner.h"
#include "base/random.h"

namespace {

/// Three pools of word parts. They outlive a return to login, since names belong to no player.
struct NickPools {
    std::array<std::vector<std::string>, 3> parts;

    NickPools() {
        JexCsvUtil csv;
        const int rows = csv.LoadCsvTable("tables/Config_Nick.csv");
        for (int row = 0; row < rows; ++row) {
            for (size_t pool = 0; pool < parts.size(); ++pool) {
                std::string part = csv.GetString(row, "nick" + std::to_string(pool + 1));
                if (!part.empty()) parts[pool].push_back(std::move(part));
            }
        }
    }
};

/// Which pools a name takes its parts from.
const std::vector<int> kPatterns[] = {{0, 1, 2}, {0, 2, 1}, {0, 1}, {0, 2, 2}, {0, 2}};

template <class List>
const auto& pick(const List& list) {
    return list[static_cast<size_t>(LCRandAB(0, static_cast<int64_t>(std::size(list)) - 1))];
}

}  // namespace

std::string get_random_nickStr() {
    const NickPools& pools = app().get<NickPools>();
    std::string name;
    for (const int pool : pick(kPatterns)) {
        const auto& parts = pools.parts[static_cast<size_t>(pool)];
        if (!parts.empty()) name += pick(parts);
    }
    return name;
}
