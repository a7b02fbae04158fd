#include "tables/bond.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "tables/attribute_show.h"
#include "tables/game_text.h"
#include "tables/hero_grade.h"
#include "tables/load_table.h"

void FetterCsv::read(const CsvRow& row) {
    mFettersID = row.integer("FettersID");
    mFettersKind = row.integer("FettersKind");
    mFettersName = row.text("FettersName");
    mFettersLv = row.integer("FettersLv");
    mFettersGrade = row.integer("FettersGrade");
    for (const char place : {'1', '2', '3', '4', '5'}) {
        const int32_t hero = row.integer(std::string("Hero") + place);
        if (hero > 0) mHeroParts.push_back({hero, mFettersGrade});
    }
    costItem = {row.integer("ActCostItem"), row.integer("ActCostNum")};
    mFettersPoint = row.integer("FettersPoint");
    Atrfets = row.text("FettersAttr");
    mFetList = read_attr_operations(Atrfets);
}

namespace {

std::string value_text(const JXAttrExe& operation, bool by_method) {
    const AtrCsvConst* property = get_attr_of(operation.mPropID);
    const bool percent = (property && property->isShowPer == 1) || (by_method && operation.is_show_percent());
    return setPropValueShow(percent, operation.mAttVal, 0, operation.mPropID);
}

/// The colours in which bonds write the grade that they ask for.
std::string_view grade_color(int32_t color) {
    constexpr std::array<std::string_view, 8> kColors = {"19ae4d", "19ae4d", "19ae4d", "00bfff",
                                                         "de0cd7", "d78900", "ff3366", "ff3366"};
    return kColors[static_cast<size_t>(std::clamp(color, 0, 7))];
}

}  // namespace

std::string FetterCsv::getAttrDescStr() const {
    std::string text;
    for (const JXAttrExe& operation : mFetList.list) {
        text += operation.get_prop_name() + "  +  " + value_text(operation, true) + " ";
    }
    return text;
}

std::string FetterCsv::getUnlockTip() const {
    const HeroGrade* grade = get_grade_of(mFettersGrade);
    if (!grade) return "";
    return get_game_text(2193, "英雄品质达到") + "{0x" + std::string(grade_color(grade->mGradeColor)) +
           grade->mGNameEx + "}";
}

std::string FetterCsv::get_gradeLv_bg(bool locked) const {
    return "icons/icngrade/hero/gradeLvBg" + std::to_string(locked ? 0 : mFettersLv) + ".png";
}

std::string FetterCsv::get_grade_frame() const {
    constexpr std::array<std::string_view, 5> kFrames = {"QYX_lv01", "QYX_lan02", "QYX_zi03", "QYX_huang04",
                                                         "QYX_hong05"};
    const bool known = mFettersLv >= 1 && mFettersLv <= 5;
    return "icons/icngrade/hero/" + std::string(known ? kFrames[static_cast<size_t>(mFettersLv) - 1] : "") + ".png";
}

namespace {

struct BondIndex {
    std::unordered_map<int32_t, std::map<int32_t, const FetterCsv*>> levels;  // by bond
    std::unordered_map<int32_t, std::set<int32_t>> bonds;                     // by hero
    std::unordered_map<int32_t, int32_t> last;
};

const BondIndex& bond_index() { return *reloadable<BondIndex>(); }

}  // namespace

void load_fetter_data() {
    table_of<FetterCsv>().load();
    BondIndex index{.bonds = bond_index().bonds, .last = bond_index().last};  // heroes keep their bonds over a reload
    for (const FetterCsv& row : table_of<FetterCsv>().rows()) {
        index.levels[row.mFettersKind][row.mFettersLv] = &row;
        for (const FetterCsv::Member& member : row.mHeroParts) {
            index.bonds[member.mCfgID].insert(row.mFettersKind);
            index.last[member.mCfgID] = row.mFettersKind;
        }
    }
    reloadable<BondIndex>().replace(std::move(index));
}

const std::map<int32_t, const FetterCsv*>& get_fetter_kind_of(int32_t bond) {
    return entry_or_empty(bond_index().levels, bond);
}

const FetterCsv* get_fetter_data(int32_t bond, int32_t level) {
    return entry_or_empty(get_fetter_kind_of(bond), level);
}
const std::set<int32_t>& get_fetter_by_cfg(int32_t unit) { return entry_or_empty(bond_index().bonds, unit); }
int32_t get_last_fetter_of(int32_t unit) { return entry_or_empty(bond_index().last, unit); }

std::vector<const FetterCsv*> get_All_kind_fetter() {
    std::vector<const FetterCsv*> firsts;
    for (const FetterCsv& row : table_of<FetterCsv>().rows()) {
        if (get_fetter_data(row.mFettersKind, 1) == &row) firsts.push_back(&row);
    }
    return firsts;
}

void FateCsvLevel::read(const CsvRow& row) {
    mFateLv = row.integer("FateLv");
    mFateFetters = row.integer("FateFetters");
    mFateReward = get_csv_id_count_arry(row, "FateReward", ShortEntry::Keep);
    mFateList = read_attr_operations(row.text("FateAttr"));
}

std::string FateCsvLevel::getAttrDescStr() const {
    if (mFateList.list.empty()) return "";
    std::string text = get_game_text("FateAttr", "激活后羁绊英雄全体");
    for (const JXAttrExe& operation : mFateList.list) {
        text += operation.get_prop_name() + "+" + value_text(operation, false) + ",";
    }
    return text;
}

template void load_table<FateCsvLevel>();
