// What tasks count: deeds, or what the player has reached.

#include <algorithm>

#include "base/csv.h"
#include "standin/server.h"
#include "standin/tasks/task_book.h"

namespace {

struct Goal {
    Deed deed{};
    int64_t what = 0;
    std::string reached;  // in place of a deed
};

/// Read when first needed: the content isn't open yet when the servers are made.
struct Goals {
    std::map<int32_t, Goal> by_id;

    Goals() {
        JexCsvUtil csv;
        const int rows = csv.LoadCsvTable("tables/server/Goals.csv");
        for (int i = 0; i < rows; ++i) {
            const CsvRow row = csv.row(i);
            by_id[row.integer("ID")] = {static_cast<Deed>(row.integer("Deed")), row.big("What"),
                                        std::string(row.text("Reached"))};
        }
    }
};

int64_t highest(const auto& things, auto level) {
    int64_t most = 0;
    for (const auto& thing : things) most = std::max<int64_t>(most, std::invoke(level, thing));
    return most;
}

int64_t count_raised(const std::map<int32_t, int32_t>& levels) {
    return std::ranges::count_if(levels, [](const auto& one) { return one.second > 0; });
}

int64_t reached(const Account& account, std::string_view what) {
    if (what == "stage") return account.main_stage;
    if (what == "heroes") return std::ssize(account.heroes);
    if (what == "hero_level") return highest(account.heroes, &HeroBagRecord::mHeroLv);
    if (what == "castle") return account.castle_level;
    if (what == "buildings") return count_raised(account.buildings);
    if (what == "bonds") return count_raised(account.bonds);
    const auto archers = account.trained.find(TrainingType::ARCHER);
    return what == "archers" && archers != account.trained.end() ? highest(archers->second, &TrainingEntity::mLv) : 0;
}

}  // namespace

void Tally::add(Deed deed, int64_t times, int64_t what) {
    counts_[{deed, 0}] += times;
    if (what != 0) counts_[{deed, what}] += times;
}

int64_t Tally::of(Deed deed, int64_t what) const {
    const auto found = counts_.find({deed, what});
    return found == counts_.end() ? 0 : found->second;
}

int64_t progress_of(StandIn& servers, int32_t id, const Tally& done) {
    const Goal& goal = servers.part<Goals>().by_id[id];
    return goal.reached.empty() ? done.of(goal.deed, goal.what) : reached(servers.account, goal.reached);
}
