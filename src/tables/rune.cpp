/*
 * Reads the four rune tables: the runes, their extra attribute groups, the cost of forging and the
 * stars of a slot. Runes and groups are found by a single id; forging and star rows by two numbers
 * joined into one key. The runes are also grouped by kind and grade, and that group is where
 * get_rune_kind_item picks the rune to show.
 */
#include "tables/rune.h"

#include "tables/game_text.h"
#include "tables/load_table.h"

void RuneCsvCompose::read(const CsvRow& row) {
    mCfgID = row.integer("RuneId");
    mScore = row.integer("Score");
    mRuneName = row.text("RuneName");
    mRuneStype = row.integer("RuneStype");
    mRuneColor = row.integer("RuneRank");
    mAttrColor = row.integer("AttrColor");
    mAtrBase = row.text("AttrBasic");
    // The same cell is kept twice, as raw text above and as parsed operations here. The parser is
    // given mCfgID, so the id has to be read before this.
    mRuneBasicAttr = create_attrs_exe(mCfgID, "AttrBasic", row, "RuneCsvCompose");
    mNouAttrGr = row.integer("NouAttrGr");
    mRuneIco = row.text("RuneIco");
    mRuneIco1 = row.text("RuneIco1");
    mRecoveryPrice = get_csv_id_count_arry(row, "RecoveryPrice");
    mTextId = row.integer("TextID");
    // A positive text id replaces the name from the row, so this must come after both have been
    // read.
    if (mTextId > 0) mRuneName = get_text_of(mTextId).mName;
}

void RuneAddAttr::read(const CsvRow& row) {
    mGroupID = row.integer("AddAttrGroup");
    mPriority = row.integer("Priority");
    mScore = row.real("Score");
    // Columns count from 1 and the array from 0: AddAttr1 lands at index 0, where applies_to looks
    // for target 1.
    for (size_t i = 0; i < mAddAtr.size(); ++i) mAddAtr[i] = row.text("AddAttr" + std::to_string(i + 1));
}

void RuneCsvMake::read(const CsvRow& row) {
    mRuneStype = row.integer("RuneStype");
    mNouAttrGr = row.integer("NouAttrGr", 1);
    mBuildCondition = row.integer("BuildCondition");
    mBuildCost = get_csv_id_count_arry(row, "BuildCost");
}

void RuneCsvStarUp::read(const CsvRow& row) {
    mLmtRune = row.integer("Lmt");
    mRuneStarGroup = row.integer("NouAttrGr");
    mRuneStar = row.integer("RuneStar");
    // Both attribute cells are parsed with the star as their id, so mRuneStar must already be set.
    mAddAttr = create_attrs_exe(mRuneStar, "AddAttr", row, "RuneCsvStarUp");
    mPerAttr = create_attrs_exe(mRuneStar, "EachAttr", row, "RuneCsvStarUp");
    mUpCostItem = get_csv_id_count_arry(row, "RiStarCost");
    mNourishCostItem = get_csv_id_count_arry(row, "NourishCost");
}

const RuneCsvCompose* get_rune_kind_item(int32_t kind, int32_t grade) {
    const auto& runes = get_rune_kind_table(kind, grade);
    // Several runes may share a kind and grade, and the last one is taken. The check for an empty
    // group is needed because back() on an empty vector is undefined.
    return runes.empty() ? nullptr : runes.back();
}

int32_t get_attr_priority(int32_t group) {
    const RuneAddAttr* row = get_rune_extra_attr_data(group);
    // An unknown group ranks as 0, so it does not outrank a group with a positive priority.
    return row ? row->mPriority : 0;
}

// These explicit instantiations emit the loaders for the four row types here, so that other
// sources can link to them without the template's body.
template void load_table<RuneCsvCompose>();
template void load_table<RuneAddAttr>();
template void load_table<RuneCsvMake>();
template void load_table<RuneCsvStarUp>();
