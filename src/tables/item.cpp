#include "tables/item.h"

#include "base/cells.h"
#include "base/text.h"
#include "tables/load_table.h"
#include "tables/unit.h"

bool JXItmAttr::is_attr_enabled(const JXItemCsv* item, const JXUnitDT* wearer) const {
    if (!item || !wearer) return false;
    switch (mAddCdt) {
        case OfRace: return item->get_race_apply() == wearer->mUnitRace;
        case OfJob: return item->get_job_apply() == wearer->mUnitJob;
        case OfHero: return item->get_kind_apply() == wearer->mUnitID;
        default: return mAddCdt == Always;
    }
}

std::string_view JXItmAttr::get_sub_title() const {
    switch (mAddCdt) {
        case OfRace: return "种族属性";
        case OfJob: return "职业属性";
        case OfHero: return "英雄属性";
        default: return "";
    }
}

double JXItmAttr::get_attr() const { return to_number(mAttr).value_or(0); }

std::vector<ShownAttribute> JXItmAttr::split_item_atrs(bool enabled) const {
    std::vector<ShownAttribute> shown;
    if (mAtrKind != Operations) return shown;
    for (JXAttrExe& operation : get_attrs()) shown.push_back({std::move(operation), enabled, get_sub_title()});
    return shown;
}

ItemRestriction::ItemRestriction(const std::vector<int32_t>& cell)
    : wanted(number_at(cell, 0)), flagged(cell.size() > 1), exclusive(number_at(cell, 1) != 0) {}

int32_t ItemRestriction::fit(int32_t own, int32_t factor) const {
    if (!flagged) return IEQUIP_ALL;
    if (own == wanted) return factor;
    return exclusive ? IEQUIP_NONE : IEQUIP_ALL;
}

void JXItemCsv::read(const CsvRow& row) {
    const auto numbers = [&](std::string_view column) { return get_csv_num_arry(row, column); };
    const auto first_two = [&](std::string_view column, int32_t& first, int32_t& second) {
        const auto list = numbers(column);
        first = number_at(list, 0);
        second = number_at(list, 1);
    };

    mItemID = row.integer("ItemID");
    mItemKind = row.integer("ItemKind");
    mItemPos = row.integer("ItemPos");
    mLmts = WearLimit(numbers("Lmt"));
    mItemRace = ItemRestriction(numbers("ItemRace"));
    mItemJob = ItemRestriction(numbers("ItemJob"));
    mItemHero = ItemRestriction(numbers("ItemHero"));
    mItemIco = row.text("ItemIco", "0");
    mItemLv = row.integer("ItemLv");
    mItemStar = row.integer("ItemStar");
    mItemColor = row.integer("ItemColor");
    first_two("ItemHeight", mItemHeight[0], mItemHeight[1]);
    mItemTxt = row.integer("TextID");
    mItemPrice = row.integer("ItemPrice");
    mItemAttr = read_attr_operations(row.text("ItemAttr"));
    mItemGetWay = row.integer("ItemGetWay");
    mBoxFlag = row.integer("FlagCnt");
    const auto score = split_strs_to_number(row.text("ItemScore"), '|');
    mItemPower = number_at(score, 0);
    mItemScore = number_at(score, 1);
    mItemEquip = row.integer("ItemEquip");
    mUpCost = row.integer("UpCost");
    first_two("ItemSp", mItemTag, mItemTagNum);
    mMaxStack = row.integer("MaxStack", -1);
    mItemIdx = row.integer("ItemIndex");

    for (const char place : {'1', '2', '3', '4', '5'}) {
        const std::string condition = std::string("AddCdt") + place, kind = std::string("AddCdtKind") + place;
        std::string value = row.text(std::string("AddAttr") + place);
        if (value.empty() || !row.has(condition) || !row.has(kind)) continue;
        mSubAtr.push_back({row.integer(condition), row.integer(kind), std::move(value)});
    }
}

int32_t JXItemCsv::is_fit_race(const JXUnitDT& unit) const { return mItemRace.fit(unit.mUnitRace, IEQUIP_RACE); }
int32_t JXItemCsv::is_fit_job(const JXUnitDT& unit) const { return mItemJob.fit(unit.mUnitJob, IEQUIP_JOB); }
int32_t JXItemCsv::is_fit_kind(const JXUnitDT& unit) const { return mItemHero.fit(unit.mUnitID, IEQUIP_KIND); }

int32_t JXItemCsv::getEquipType(int32_t hero_unit) const {
    const JXUnitDT* unit = get_unit_data(hero_unit);
    return unit ? is_fit_race(*unit) * is_fit_job(*unit) * is_fit_kind(*unit) : IEQUIP_NONE;
}

bool JXItemCsv::suits(int32_t hero_unit, int32_t slot) const {
    return mItemKind >= IKND_EQP && mItemEquip == slot && getEquipType(hero_unit) > 0;
}

bool JXItemCsv::is_race_match(const JXUnitDT* unit) const {
    return unit && mItemRace.wanted != 0 && mItemRace.wanted == unit->mUnitRace;
}

const JXAttrExe* JXItemCsv::get_item_up_prop(size_t place, int32_t property) const {
    const auto& list = mItemAttr.list;
    return place < list.size() && list[place].mPropID == property ? &list[place] : mItemAttr.find(property);
}

std::map<int32_t, std::vector<const JXItmAttr*>> JXItemCsv::get_sub_attr() const {
    std::map<int32_t, std::vector<const JXItmAttr*>> by_kind;
    for (const JXItmAttr& attribute : mSubAtr) by_kind[attribute.mAtrKind].push_back(&attribute);
    return by_kind;
}

const std::vector<const ItemPoolsCsv*>& JXItemCsv::get_box_contents() const {
    return get_itemPool(is_box_item() ? mItemHeight[0] : 0);
}

bool JXItemCsv::is_usefunc_item() const {
    const int32_t function = get_func_id();
    return function == IFUN_USE || function == IFUNE_GIFT || function == IFUN_USE_Ex || function == IFUN_USE_Tm;
}

std::string JXItemCsv::get_opacity_res() const {
    return is_hero_frag() ? hero_fragment_frame(mItemColor) : quality_frame(mItemColor, "dj_icon_black.png");
}

std::string JXItemCsv::get_race_res() const { return race_icon(mItemRace.wanted); }

std::string JXItemCsv::get_item_icon() const {
    return (is_hero_frag() ? "icons/icnhero/" : "icons/icnitem/") + mItemIco + ".png";
}

std::string_view JXItemCsv::get_cai_fangkuang() const {
    const bool red = mItemColor == ICLR_RED || mItemColor == ICLR_RED_EX;
    return is_hero_frag() && red ? "atlres/uiskle/cai_fangkuang" : "";
}

const JXItemCsv* get_item_of(int32_t item) { return table_of<JXItemCsv>().find(item); }
const std::vector<const JXItemCsv*>& get_all_djqA() { return table_of<JXItemCsv>().group(1); }
const std::vector<const JXItemCsv*>& get_all_djqB() { return table_of<JXItemCsv>().group(2); }

std::string prop_no_enough_tips(int32_t item) {
    const JXItemCsv* known = get_item_of(item);
    return known ? format_game_text(1612, "%s不足", {known->get_item_name()}) : get_game_text(46000001, "道具不足");
}

template void load_table<JXItemCsv>();
