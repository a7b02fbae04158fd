#pragma once

#include <vector>

#include "tables/illu.h"

inline constexpr int32_t GP_OFF = 11;  // a type of cards plus this is the kind of its point rewards

enum CardGrade : int32_t { GC_NORMAL = 1, GC_RARE = 2, GC_PRECIOUS = 3 };

/// The more points a player has gathered in a game, the more of its cards he may meet. Thresholds rise.
struct GameIlluPointsCsv {
    int32_t mPool1ID = 0;
    int32_t mIlluPoints = 0;
    int32_t mPool1CardNum = 0;  // his own and new ones together

    static constexpr std::string_view kFile = "mygame/enter/Config_IlluPoints.csv";
    int32_t key() const { return mPool1ID; }
    void read(const CsvRow& row);
};

void load_illu_points_cfg();

/// The last level that these points reach; none below the first.
const GameIlluPointsCsv* get_illu_point_cfg(int32_t points);

/// The cards of a type, in the order of the file.
inline const std::vector<const GameIlluCsv*>& get_illu_idx_cfg(int32_t type) {
    return table_of<GameIlluCsv>().group(type);
}
inline int32_t get_illu_count(int32_t type) { return static_cast<int32_t>(get_illu_idx_cfg(type).size()); }

/// New cards of a type, drawn at random until they are `count` together with those owned, or none is left.
std::vector<int32_t> get_pool1_list(int32_t type, int32_t count, const std::vector<int32_t>& owned);
