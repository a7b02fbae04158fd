#include "tables/hero_level.h"

#include <algorithm>

#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/load_table.h"
#include "tables/player_facts.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kSkipDistance = 30;  // to the strongest hero, before a jump is offered
constexpr int32_t kSkipGain = 10;      // a shorter jump isn't worth offering

/// The highest grade whose level cap may be the aim of a jump.
int32_t highest_aim(int32_t grade, const StrongestHero& strongest, int32_t group, int32_t reach) {
    if (grade < strongest.grade) return grade;
    const HeroGrade* row = get_grade_of(strongest.grade, group);
    return row && reach < row->mMaxLv ? strongest.grade - 1 : strongest.grade;
}

}  // namespace

void HeroLvUp::read(const CsvRow& row) {
    mHeroLv = row.integer("Level");
    mHeroS = row.integer("HeroS");
    mHeroAtr = row.real("HeroAttr");
    for (int slot = 0; slot < 3; ++slot) {
        const auto id = get_const_whole(CHERO_LVUPCOST1 + slot);
        if (id == 0) continue;
        const std::string number = std::to_string(slot + 1);
        const Cost cost{row.big("LevelUpCost" + number), row.big("Cost" + number + "All")};
        mHeroCost[id] = cost;
        if (cost.curCost > 0) mHeroCList.push_back({id, cost.curCost});
    }
    std::ranges::sort(mHeroCList, {}, &ItemCount::mCfgID);
}

int32_t get_max_hero_level() {
    const HeroLvUp* top = table_of<HeroLvUp>().highest();
    return std::max(top ? top->mHeroLv : 0, 1);
}

const HeroLvUp* get_lvCost_cfg(int32_t level) {
    const HeroLvUp* row = table_of<HeroLvUp>().find(level);
    return row ? row : table_of<HeroLvUp>().find(get_max_hero_level());
}

double get_hero_level_atr(int32_t level) {
    const HeroLvUp* row = table_of<HeroLvUp>().find(level);
    return row ? row->mHeroAtr : 1;
}

std::vector<ItemCount> get_LvUp_cost(int32_t from, int32_t to) {
    const HeroLvUp* begin = table_of<HeroLvUp>().find(from);
    const HeroLvUp* end = table_of<HeroLvUp>().find(to);
    std::vector<ItemCount> costs;
    if (!begin || !end) return costs;
    for (const auto& [item, cost] : end->mHeroCost) {
        const auto spent = begin->mHeroCost.find(item);
        const int64_t count = cost.cntCost - (spent == begin->mHeroCost.end() ? 0 : spent->second.cntCost);
        if (count > 0) costs.push_back({item, count});
    }
    return costs;
}

int32_t get_can_up_lv(int32_t current, int32_t target) {
    while (target > current && !can_afford(get_LvUp_cost(current, target))) --target;
    return std::max(current, target);
}

int32_t get_next_need_cost3_lv(int32_t level) {
    const int32_t top = get_max_hero_level();
    for (level = std::max(level, 1); level < top; ++level) {
        const HeroLvUp* row = get_lvCost_cfg(level);
        if (row && row->mHeroCList.size() >= 3) return level;
    }
    return top;
}

void HeroCsvLvUpLmt::read(const CsvRow& row) {
    mHeroVhaLv = row.integer("PriestsLv");
    mHeroMaxLv = row.integer("HeroMaxLv");
}

HeroLevelCap get_hero_max_vha_lv() {
    const int32_t shared = std::max(player_facts().getVahaHeroLv(), 1);
    HeroLevelCap result;
    for (const HeroCsvLvUpLmt& row : get_hero_lvUp_lmt()) {
        if (shared < row.mHeroVhaLv) {
            result.next = row.mHeroVhaLv;
            break;
        }
        result.cap = row.mHeroMaxLv;
    }
    return result;
}

HeroLevelJump is_can_up_skip(int32_t grade, int32_t level) {
    const StrongestHero strongest = player_facts().getMaxHeroObj();
    if (strongest.unit == 0) return {};
    const int32_t reach = std::min(strongest.level, get_hero_max_vha_lv().cap);
    if (reach - level < kSkipDistance) return {};

    const JXUnitDT* unit = get_unit_data(strongest.unit);
    const int32_t group = unit ? unit->get_unit_grade_type() : GRADE_ORDINARY;
    for (int32_t aim = highest_aim(grade, strongest, group, reach); aim >= 1; --aim) {
        const HeroGrade* row = get_grade_of(aim, group);
        if (!row) return {};
        if (reach < row->mMaxLv) continue;
        if (level >= row->mMaxLv - kSkipGain) return {};
        if (can_afford(get_LvUp_cost(level, row->mMaxLv))) return {true, row->mMaxLv};
    }
    return {};
}

template void load_table<HeroLvUp>();
template void load_table<HeroCsvLvUpLmt>();
