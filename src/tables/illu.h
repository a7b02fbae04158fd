#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/item_kinds.h"
#include "tables/item_quality.h"
#include "tables/table.h"

/// Cards that the mini-games hand out, to collect. Each belongs to one game.
struct GameIlluCsv {
    int32_t mIlluId = 0;
    std::string mIlluName, mIlluDesc;
    int32_t mIlluType = 0;           // its game
    int32_t mIlluColor = 0;          // 1 common, 2 scarce, 3 precious
    int32_t mItemColor = ICLR_GRAY;  // as a thing among others every card is plain
    std::string mIlluRes;
    std::string mIlluBranch, mIlluList, mIlluKind;  // how scholars would file it: family, order, genus
    std::vector<ItemCount> mIlluReward;             // for the first one

    static constexpr std::string_view kFile = "mygame/enter/Config_Illu.csv";
    int32_t key() const { return mIlluId; }
    int32_t group() const { return mIlluType; }
    void read(const CsvRow& row);

    const std::string& get_item_name() const { return mIlluName; }
    const std::string& get_item_desc() const { return mIlluDesc; }
    std::string getFishRes() const { return "icons/icnmygame/" + mIlluRes + ".png"; }
    std::string getFishBgRes() const { return quality_frame(mItemColor); }
    std::string getFlagRes() const { return "land/common/heroes/zhen" + std::to_string(mIlluColor) + ".png"; }
};

inline const GameIlluCsv* get_illu_cfg(int32_t card) { return table_of<GameIlluCsv>().find(card); }
