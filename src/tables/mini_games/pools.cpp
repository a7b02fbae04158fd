#include "tables/mini_games/pools.h"

#include <algorithm>

#include "base/random.h"

void GameIlluPointsCsv::read(const CsvRow& row) {
    mPool1ID = row.integer("Pool1ID");
    mIlluPoints = row.integer("IlluPoints");
    mPool1CardNum = row.integer("Pool1CardNum");
}

void load_illu_points_cfg() { table_of<GameIlluPointsCsv>().load(); }

const GameIlluPointsCsv* get_illu_point_cfg(int32_t points) {
    const GameIlluPointsCsv* reached = nullptr;
    for (const GameIlluPointsCsv& level : table_of<GameIlluPointsCsv>().rows()) {
        if (level.mIlluPoints > points) break;
        reached = &level;
    }
    return reached;
}

std::vector<int32_t> get_pool1_list(int32_t type, int32_t count, const std::vector<int32_t>& owned) {
    std::vector<int32_t> fresh;
    for (const GameIlluCsv* card : get_illu_idx_cfg(type)) {
        if (std::ranges::count(owned, card->mIlluId) == 0) fresh.push_back(card->mIlluId);
    }
    shuffle_table(fresh);
    fresh.resize(static_cast<size_t>(std::clamp<int64_t>(count - std::ssize(owned), 0, std::ssize(fresh))));
    return fresh;
}
