#pragma once

#include <map>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// Which level a hero's card shows: that of the valour hall's resonance, or its own.
enum HeroLevelKind : int32_t { LV_TYPE_VHA = 1, LV_TYPE_HERO = 2 };

/// One level of a hero: its strength, and what it costs.
struct HeroLvUp {
    struct Cost {
        int64_t curCost = 0;  // of the step to the next level
        int64_t cntCost = 0;  // of the whole way here
    };

    int32_t mHeroLv = 0;
    int32_t mHeroS = 0;
    double mHeroAtr = 0;                // strength: mHeroAtr * grade factor + grade floor
    std::map<int32_t, Cost> mHeroCost;  // by item
    std::vector<ItemCount> mHeroCList;  // the next step's cost, by item

    static constexpr std::string_view kFile = "tables/Config_LevelUp.csv";
    int32_t key() const { return mHeroLv; }
    void read(const CsvRow& row);  // the constants say which items it costs, so they load first

    const std::map<int32_t, Cost>& getHeroCost() const { return mHeroCost; }
};

/// A level's row, the top level's for a level beyond the table.
const HeroLvUp* get_lvCost_cfg(int32_t level);
int32_t get_max_hero_level();
double get_hero_level_atr(int32_t level);  // 1 for a level without a row

/// What it takes to bring a hero from one level to another, by item; nothing on the way down.
std::vector<ItemCount> get_LvUp_cost(int32_t from, int32_t to);
/// The highest level from `target` down to `current` that the player can pay for.
int32_t get_can_up_lv(int32_t current, int32_t target);
/// The next level whose step costs three items, which is where a hero breaks through.
int32_t get_next_need_cost3_lv(int32_t level);

/// How high heroes may rise at the player's shared level in the hall of valour.
struct HeroCsvLvUpLmt {
    int32_t mHeroVhaLv = 0;
    int32_t mHeroMaxLv = 0;

    static constexpr std::string_view kFile = "tables/Config_LevelUpLmt.csv";
    int32_t key() const { return mHeroVhaLv; }
    void read(const CsvRow& row);
};

inline const std::vector<HeroCsvLvUpLmt>& get_hero_lvUp_lmt() { return table_of<HeroCsvLvUpLmt>().rows(); }

struct HeroLevelCap {
    int32_t cap = 0;
    int32_t next = 0;  // the shared level that raises it, 0 when none does
};
HeroLevelCap get_hero_max_vha_lv();

/// Whether a hero may jump straight to a grade's level cap, and to which level. Only heroes far below the strongest
/// one are offered it.
struct HeroLevelJump {
    bool offered = false;
    int32_t level = 0;
};
HeroLevelJump is_can_up_skip(int32_t grade, int32_t level);
