#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tables/attribute.h"
#include "tables/game_text.h"
#include "tables/item_kinds.h"
#include "tables/item_pool.h"
#include "tables/item_quality.h"
#include "tables/shown_property.h"
#include "tables/table.h"
#include "tables/wear_limit.h"

struct JXItemCsv;
struct JXUnitDT;

/// An operation of a worn item as tips list it: dimmed while the wearer isn't the one whom it asks for.
struct ShownAttribute {
    JXAttrExe operation;
    bool mbEnabled = true;
    std::string_view mSubTitle;
};

/// What an item gives on top of its base, but only to the right wearer.
struct JXItmAttr {
    enum Condition : int32_t { OfRace = 1, OfJob = 2, OfHero = 3, Always = 4 };
    enum Kind : int32_t { Trigger = 1, BasePercent = 2, Operations = 3 };

    int32_t mAddCdt = 0;
    int32_t mAtrKind = 0;
    std::string mAttr;  // a trigger's id, a percentage or operations

    bool is_attr_enabled(const JXItemCsv* item, const JXUnitDT* wearer) const;
    std::string_view get_sub_title() const;
    double get_attr() const;
    std::vector<JXAttrExe> get_attrs() const { return read_attr_operations(mAttr).list; }
    /// Its operations, marked as the wearer sees them; none for the other kinds.
    std::vector<ShownAttribute> split_item_atrs(bool enabled) const;
};

/// Whom an item is made for: a race, job or hero, and whether others are shut out.
struct ItemRestriction {
    int32_t wanted = 0;
    bool flagged = false;    // without the flag's number everybody may wear it,
    bool exclusive = false;  // with 0 everybody too, but it suits the wanted ones better

    ItemRestriction() = default;
    explicit ItemRestriction(const std::vector<int32_t>& cell);
    int32_t fit(int32_t own, int32_t factor) const;
};

/// Everything that a player owns by count: currencies, materials, boxes, equipment, accessories, vouchers, gems and
/// fragments.
struct JXItemCsv : QualityShown {
    int32_t mItemID = 0;
    int32_t mItemKind = 0;
    int32_t mItemPos = 0;  // what it is within its kind
    WearLimit mLmts;
    ItemRestriction mItemRace, mItemJob, mItemHero;
    std::string mItemIco;
    int32_t mItemLv = 0;
    int32_t mItemStar = 0;
    std::array<int32_t, 2> mItemHeight{};  // equipment: points it gives as material, and needs for its next step
    int32_t mItemTxt = 0;
    int32_t mItemPrice = 0;
    AttrOperations mItemAttr;
    int32_t mItemGetWay = 0;
    int32_t mBoxFlag = 0;
    double mItemPower = 0, mItemScore = 0;  // combat power, and percent of the wearer's own
    int32_t mItemEquip = 0;
    int32_t mUpCost = 0;
    int32_t mItemTag = 0, mItemTagNum = 0;  // fragments: how many make one
    int32_t mMaxStack = -1;                 // -1: no limit
    int32_t mItemIdx = 0;                   // place in the bag
    std::vector<JXItmAttr> mSubAtr;

    static constexpr std::string_view kFile = "tables/Config_Item.csv";
    int32_t key() const { return mItemID; }
    int32_t group() const { return mItemPos == 1 ? 1 : 2; }  // vouchers that are composed, and those converted
    bool listed() const { return mItemKind == IKND_DJQ; }
    void read(const CsvRow& row);

    bool is_item_kind(int32_t kind) const { return mItemKind == kind; }
    bool is_equip_item() const { return mItemKind >= IKND_EQP && mItemKind <= IKND_SHQ; }

    const TxtCsvItm& get_item_txt_inf() const { return get_text_of(mItemTxt); }
    const std::string& get_item_name() const { return get_item_txt_inf().mName; }
    const std::string& get_item_desc() const { return get_item_txt_inf().mDesc; }

    int32_t get_limit_color() const { return mLmts.grade; }
    std::string get_limit_desc() const { return mLmts.text(); }

    /// How well it suits this hero, 0 for not at all. Of two equally strong pieces the better fit is worn.
    int32_t getEquipType(int32_t hero_unit) const;
    bool suits(int32_t hero_unit, int32_t slot) const;  // it is a piece for this slot of his
    int32_t is_fit_race(const JXUnitDT& unit) const;
    int32_t is_fit_job(const JXUnitDT& unit) const;
    int32_t is_fit_kind(const JXUnitDT& unit) const;
    bool is_race_match(const JXUnitDT* unit) const;
    int32_t get_race_apply() const { return mItemRace.wanted; }
    int32_t get_job_apply() const { return mItemJob.wanted; }
    int32_t get_kind_apply() const { return mItemHero.wanted; }

    const JXAttrExe* get_item_prop(int32_t property) const { return mItemAttr.find(property); }
    /// The operation at a place, from 0, where it is of this property; else the property's own.
    const JXAttrExe* get_item_up_prop(size_t place, int32_t property) const;
    std::vector<PropShown> get_prop_show() const { return shown_properties(mItemAttr); }
    std::map<int32_t, std::vector<const JXItmAttr*>> get_sub_attr() const;  // by kind

    bool is_box_item() const { return mBoxFlag > 0; }
    const std::vector<const ItemPoolsCsv*>& get_box_contents() const;  // empty for what is no box
    int32_t get_frag_unit() const { return mItemHeight[0]; }

    int32_t get_func_id() const { return mItemKind == IKND_FUNC ? mItemPos / IFUN_COEF : -1; }
    bool is_usefunc_item() const;
    bool is_selectfunc_item() const { return get_func_id() == IFUN_SELECT; }
    bool is_mul_item() const { return mItemKind == IKND_FUNC && mItemPos == 90; }
    bool is_hero_frag() const { return mItemTag == ITAG_HERO_FRAG; }
    bool is_Frag() const { return mItemTag == ITAG_FRAG || is_hero_frag(); }

    std::string get_opacity_res() const;
    std::string get_racebg_res() const { return race_frame(mItemColor); }
    std::string get_race_res() const;
    std::string get_item_icon() const;
    /// The rainbow that runs round the best hero fragments plays "animation" of this skeleton; "" for all others.
    std::string_view get_cai_fangkuang() const;
};

const JXItemCsv* get_item_of(int32_t item);
const std::vector<const JXItemCsv*>& get_all_djqA();  // vouchers that can be composed
const std::vector<const JXItemCsv*>& get_all_djqB();  // vouchers that can be converted

/// Gold, gems and the player's experience.
constexpr bool is_special_item(int32_t item) {
    return item == ITM_MY_GOLD || item == ITM_MY_GEMS || item == ITM_MY_EXP;
}

/// "金币不足", for a toast.
std::string prop_no_enough_tips(int32_t item);
