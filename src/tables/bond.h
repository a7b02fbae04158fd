#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/table.h"

/// A level of a bond between heroes. Whoever has all its members at the grade that it asks for can reach it; each level
/// reached strengthens all of them.
struct FetterCsv {
    struct Member {
        int32_t mCfgID = 0;
        int32_t mColor = 0;  // grade wanted
    };

    int32_t mFettersID = 0;
    int32_t mFettersKind = 0, mFettersLv = 0;
    std::string mFettersName;
    int32_t mFettersGrade = 0;
    std::vector<Member> mHeroParts;
    ItemCount costItem;
    int32_t mFettersPoint = 0;
    std::string Atrfets;  // as battles want it
    AttrOperations mFetList;

    static constexpr std::string_view kFile = "tables/Config_Fetters.csv";
    int32_t key() const { return mFettersID; }
    void read(const CsvRow& row);

    const std::string& get_atr_fet() const { return Atrfets; }
    std::string getAttrDescStr() const;
    std::string getUnlockTip() const;  // the grade that it asks for, in its colour
    std::string get_gradeLv_bg(bool locked) const;
    std::string get_grade_frame() const;
};

void load_fetter_data();
const FetterCsv* get_fetter_data(int32_t bond, int32_t level);
const std::map<int32_t, const FetterCsv*>& get_fetter_kind_of(int32_t bond);  // by level; empty for an unknown one
/// The bonds that a hero belongs to; the last one of the table is the one whose red dot follows the hero's grade.
const std::set<int32_t>& get_fetter_by_cfg(int32_t unit);
int32_t get_last_fetter_of(int32_t unit);
std::vector<const FetterCsv*> get_All_kind_fetter();  // the first level of each

/// A level that the points of all bonds together reach.
struct FateCsvLevel {
    int32_t mFateLv = 0;
    int32_t mFateFetters = 0;  // points in all
    std::vector<ItemCount> mFateReward;
    AttrOperations mFateList;

    static constexpr std::string_view kFile = "tables/Config_Fate.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mFateLv; }
    void read(const CsvRow& row);
    std::string getAttrDescStr() const;
};
