#pragma once

#include <array>
#include <map>
#include <vector>

#include "player/bag_hero.h"
#include "player/events.h"
#include "protocol/statue.h"
#include "protocol/temple.h"

/// What the temple knows of the player: the hero temple, the source of magic, the constellations and the statues.
///
/// In the hero temple the weakest of the priests gives its level to all heroes in the cells, until the temple has a
/// level of its own.
class TempleData {
public:
    int32_t mVahaHeroLv = 0;                  // the level that the cells lend
    int32_t mVahaState = 0;                   // the temple's own level, 0 for none
    std::vector<int64_t> mVahaFateIds;        // priests
    std::map<int32_t, int64_t> mVahaHeroIds;  // by cell; 0: nobody
    int32_t mVahaCellNum = 0;
    int32_t mLvHeroNum = 0;                     // priests that can't rise any more
    LevelList mMagicInfo;                       // source of magic: the level for each race
    std::array<TempleStarItem, 5> mStarTemple;  // constellations 1 to 5

    void initValhallaData(const JexGetHeroTempleMsgAck& part);
    void updateValhallaFateIds(std::vector<int64_t> priests);
    void updateValhallaHeroIds(const std::vector<CellStruct>& cells);
    void setVahaState(int32_t level);
    bool isValhallaHeroId(int64_t hero) const;
    bool isValhaFateHeroId(int64_t hero) const;

    /// Works out anew what the temple lends: heroes have come, or a priest has another level.
    void settle_levels();

    const struct BuildCsvMagic* magic_row(int32_t race) const;  // none below level 1
    double get_build_magic_power(int32_t race) const;           // for each hero of this race

    const struct TStarUpItem* star_row(int32_t kind) const;
    std::string star_atrs(int32_t kind) const;
    double star_power(int32_t kind) const;

    // Statues
    std::map<int32_t, StatueRecord> mStatues;
    void init_statues(const SCShxREQ& part);
    const struct ShenXLvUpCsv* statue_row(int32_t kind) const;
    double statue_power(int32_t kind) const;

protected:
    JexGetHeroTempleMsgAck parts_;  // a temple that is on its way
    bool told_ = false;             // it has come

private:
    int32_t weakest_priest();
    void place_heroes(std::map<int32_t, int64_t> cells);
    void lend_to_cells();
};
