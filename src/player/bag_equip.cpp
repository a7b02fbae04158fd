#include "player/bag_equip.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "base/game_text.h"
#include "base/log.h"
#include "base/text.h"
#include "player/attr_exe.h"
#include "player/battle_bag.h"
#include "player/spare_gear.h"
#include "tables/item.h"
#include "tables/power.h"
#include "tables/race_job.h"
#include "tables/trinket.h"
#include "tables/unit.h"

bool QvBagEQUIP::is_equip_enable(int32_t hero_grade, int32_t hero_use_level) const {
    const JXItemCsv* row = get_item_cfg();
    return row && row->mLmts.allows(hero_grade, hero_use_level);
}

bool QvBagEQUIP::can_equip_to(int64_t hero) const {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    return unit && is_equip_enable(unit->mColor, unit->mHeroUseLv);
}

// What it gives

void QvBagEQUIP::apply_main_attr(QvBagHERO& hero, double factor) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row) return;
    for (const JXAttrExe& operation : row->mItemAttr.list) apply_attr_to(operation, hero, factor);
}

void QvBagEQUIP::apply_hero_sub_attr(QvBagHERO& hero, double factor) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row) return;
    for (const JXAttrExe& operation : row->mItemAttr.list) apply_sub_attr_to(operation, hero, factor);
}

void run_sub_attr_of(const JXItmAttr& bonus, const JXItemCsv& item, const JXUnitDT& unit, QvBagHERO& hero) {
    if (!bonus.is_attr_enabled(&item, &unit)) return;
    if (bonus.mAtrKind == JXItmAttr::Operations) {
        for (const JXAttrExe& operation : bonus.get_attrs()) apply_attr_to(operation, hero);
    } else if (bonus.mAtrKind == JXItmAttr::BasePercent) {
        for (const UnitEquipSlot& worn : hero.mEquip) {
            if (worn.mCfgID > 0) QvBagEQUIP(worn.mCfgID, worn.mCfgID).apply_hero_sub_attr(hero, bonus.get_attr());
        }
    }
}

void QvBagEQUIP::apply_sub_attr(QvBagHERO& hero) const {
    const JXItemCsv* row = get_item_cfg();
    const JXUnitDT* unit = hero.get_hero_cfg();
    if (!row || !unit) return;
    for (const JXItmAttr& bonus : row->mSubAtr) run_sub_attr_of(bonus, *row, *unit, hero);
}

double QvBagEQUIP::get_my_power(const QvBagHERO* wearer) const {
    if (!wearer) return power_of_item(mCfgID);
    return power_of_item(mCfgID, Wearer{wearer->get_hero_cfg(), wearer->growth_power()});
}

// Its card

namespace {

/// "[精灵]" for whom a bonus asks, "" for everybody's.
std::string wanted_wearer(const JXItmAttr& bonus, const JXItemCsv& item) {
    switch (bonus.mAddCdt) {
        case JXItmAttr::OfRace: return "[" + get_race_of(item.get_race_apply()).mRaceName + "]";
        case JXItmAttr::OfJob: return "[" + get_job_of(item.get_job_apply()).mName + "]";
        case JXItmAttr::OfHero: {
            const JXUnitDT* unit = get_unit_data(item.get_kind_apply());
            return "[" + (unit ? std::string(unit->get_unit_title()) : "") + "]";
        }
        default: return "";
    }
}

/// Bonuses that raise the base attributes by a share. Those that work show in the base attributes too.
TipBonus percent_section(const std::vector<const JXItmAttr*>& bonuses, const JXItemCsv& item, const JXUnitDT* wearer,
                         std::vector<TipAttribute>& base) {
    TipBonus section{get_game_text(1404, "加成属性"), {}};
    for (const JXItmAttr* bonus : bonuses) {
        const bool works = bonus->is_attr_enabled(&item, wearer);
        const double share = bonus->get_attr();
        section.content.push_back({wanted_wearer(*bonus, item) +
                                       format_game_text(1600, "英雄穿戴后，属性提升%d%%", {std::lround(share * 100)}),
                                   works});
        if (!works) continue;
        for (TipAttribute& attribute : base) attribute.addValue += attribute.mAttVal * share;
    }
    return section;
}

TipAttributes operations_section(const std::vector<const JXItmAttr*>& bonuses, const JXItemCsv& item,
                                 const QvBagHERO* wearer) {
    TipAttributes section{get_game_text(1405, "附加属性"), {}};
    bool titled = false;
    for (const JXItmAttr* bonus : bonuses) {
        if (!titled && !bonus->get_sub_title().empty()) {
            section.title = bonus->get_sub_title();
            titled = true;
        }
        const bool works = wearer && bonus->is_attr_enabled(&item, wearer->get_hero_cfg());
        for (const JXAttrExe& operation : bonus->get_attrs()) {
            TipAttribute attribute{operation.mPropID, operation.get_prop_name(), operation.mAttVal, operation.mMethod};
            attribute.mbEnabled = works;
            if (wearer && operation.mMethod == MTHD_MUL_ADD) {
                attribute.addValue = std::floor(wearer->get_sys_atr(operation.mPropID) * operation.mAttVal);
                if (attribute.addValue > 0) attribute.mformat = "(+%s)";
            }
            section.content.push_back(std::move(attribute));
        }
    }
    return section;
}

}  // namespace

std::vector<TipSection> QvBagEQUIP::get_all_attrs(ItmTipViewType, const QvBagHERO* wearer) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row) return {};
    std::vector<TipAttribute> base = tip_attributes(row->get_prop_show());
    std::vector<TipSection> sections;
    for (const auto& [kind, bonuses] : row->get_sub_attr()) {
        if (kind == JXItmAttr::Trigger) {
            sections.push_back(TipSkill{get_game_text(1403, "被动技能"), static_cast<int32_t>(bonuses[0]->get_attr()),
                                        row->mItemStar});
        } else if (kind == JXItmAttr::BasePercent) {
            sections.push_back(percent_section(bonuses, *row, wearer ? wearer->get_hero_cfg() : nullptr, base));
        } else if (kind == JXItmAttr::Operations) {
            sections.push_back(operations_section(bonuses, *row, wearer));
        } else {
            log_line("AtrEr", {{"equip", mCfgID}});
        }
    }
    if (!base.empty())
        sections.insert(sections.begin(), TipAttributes{get_game_text(1401, "基本属性"), std::move(base)});
    if (const std::string& words = row->get_item_desc(); !words.empty()) sections.push_back(TipText{"", words});
    return sections;
}

// The same piece at other stars

std::map<int32_t, const JXItemCsv*> QvBagEQUIP::get_same_itemType_cfg() const {
    std::map<int32_t, const JXItemCsv*> stars;
    const JXItemCsv* own = get_item_cfg();
    if (!own) return stars;
    for (int32_t id = mCfgID - MAX_ICLR_NUM; id <= mCfgID + MAX_ICLR_NUM; ++id) {
        const JXItemCsv* row = get_item_of(id);
        if (row && row->mItemPos == own->mItemPos && row->mItemColor == own->mItemColor) stars[row->mItemStar] = row;
    }
    return stars;
}

int32_t QvBagEQUIP::getMaxStar() const {
    const auto stars = get_same_itemType_cfg();
    return stars.empty() ? 0 : std::max(stars.rbegin()->first, 0);
}

const JXItemCsv* QvBagEQUIP::get_itemId_by_starLv(int32_t star) const {
    const auto stars = get_same_itemType_cfg();
    const auto found = stars.find(star);
    return found == stars.end() ? nullptr : found->second;
}

bool QvBagEQUIP::isMaxStarGrade() const {
    const JXItemCsv* row = get_item_cfg();
    return !row || !get_itemId_by_starLv(row->mItemStar + 1);
}

std::vector<QvBagEQUIP::Step> QvBagEQUIP::getBasePropShowData(int32_t star) const {
    std::vector<Step> steps;
    const JXItemCsv* row = get_item_cfg();
    if (!row) return steps;
    const JXItemCsv* target = star > row->mItemStar ? get_itemId_by_starLv(star) : nullptr;
    const JXItemCsv& shown = target ? *target : *row;
    for (TipAttribute& attribute : tip_attributes(shown.get_prop_show())) {
        Step step{std::move(attribute)};
        if (target) {
            step.mAttValUp = step.now.mAttVal;
            const JXAttrExe* now = row->get_item_up_prop(steps.size(), step.now.mPropID);
            step.now.mAttVal = now ? now->mAttVal : 0;
        }
        steps.push_back(std::move(step));
    }
    return steps;
}

// What could be done with it

bool QvBagEQUIP::isCanStrength(std::optional<int64_t> points) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row || isMaxStarGrade()) return false;
    if (row->mItemKind == IKND_SUB) {
        const TrinketCsv* trinket = get_trinket_data(row->mItemLv);
        return trinket && trinket->isCanStrength();
    }
    if (row->mItemKind != IKND_EQP || row->mUpCost > get_battle_bag().get_my_gold()) return false;
    return (points ? *points : spare_strength_points()) > row->mItemHeight[1];
}

std::pair<double, int32_t> QvBagEQUIP::worth_to(const QvBagHERO& hero) const {
    const JXItemCsv* row = get_item_cfg();
    return {get_my_power(&hero), row ? row->getEquipType(hero.mCfgID) : 0};
}

bool QvBagEQUIP::betters(const QvBagHERO& hero) const {
    const JXItemCsv* row = get_item_cfg();
    if (!row) return false;
    const int32_t worn = get_battle_bag().get_equiped_id(hero.mDbID, row->mItemEquip);
    return worn == 0 || worth_to(hero) > QvBagEQUIP(0, worn).worth_to(hero);
}

bool QvBagEQUIP::isCanReplace(int64_t hero) const {
    const JXItemCsv* row = get_item_cfg();
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    if (!row || !unit) return false;
    const auto best = get_battle_bag().getEquipFitedPos(row->mItemEquip, hero);
    return best && best->worth_to(*unit) > worth_to(*unit);
}

bool sort_equip_for_use(const QvBagEQUIP& a, const QvBagEQUIP& b, int32_t unit) {
    const auto rank = [&](const QvBagEQUIP& piece) {
        const JXItemCsv* row = piece.get_item_cfg();
        return row ? std::tuple(row->mItemColor, row->mItemStar, row->mItemScore, row->getEquipType(unit))
                   : std::tuple(0, 0, 0.0, 0);
    };
    return rank(a) > rank(b);
}
