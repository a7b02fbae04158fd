/*
 * Reads the training tables for soldiers and leaders and computes the attribute values that a
 * training level gives. The public getters differ only in the attribute they pass on, as a pointer
 * to a member of the unit row, to one shared formula for soldiers and one for leaders. Both
 * multiply the unit's base value by the factor of its level, and leaders also by that of their
 * command level. A missing row leads to 0 rather than an error.
 */
#include "tables/training.h"

#include <cmath>

#include "tables/display_res.h"
#include "tables/load_table.h"
#include "tables/unit.h"

namespace {

// The member pointer picks which base attribute is read, so one function serves life, attack,
// defence and `mABBase`. An unknown unit has a base of 0, which makes the whole product 0.
double base_of(int32_t unit, BaseAttribute JXUnitDT::*attribute) {
    const JXUnitDT* row = get_unit_data(unit);
    return row ? (row->*attribute).base : 0;
}

int64_t army_value(int32_t unit, int32_t level, BaseAttribute JXUnitDT::*attribute) {
    const TrainingCsvArmy* row = get_army_data(level);
    // The product is rounded down: a factor of 3 on a base of 1.5 is 4.5 and gives 4. An unknown
    // level gives 0, which callers can't tell from a real value of 0.
    return row ? static_cast<int64_t>(std::floor(row->mExForceAttr * base_of(unit, attribute))) : 0;
}

// The command level comes before the training level here and in the public getters. Both are plain
// integers, so swapping them compiles and reads the wrong rows.
int64_t lead_value(int32_t lead, int32_t command_level, int32_t level, BaseAttribute JXUnitDT::*attribute) {
    const TrainingCsvLead* row = get_lead_data(level);
    const TrainingCsvLeadCmd* command = get_lead_cmd_data(command_level);
    if (!row || !command) return 0;
    // Rounding happens once, after all three factors: 2 * 1.3 * 3 = 7.8 gives 7, whereas rounding
    // the first product already would give 6.
    return static_cast<int64_t>(std::floor(row->mCenturionAttr * base_of(lead, attribute) * command->mGradeAttr));
}

}  // namespace

void TrainingCsvArmy::read(const CsvRow& row) {
    mLmtArY = row.integer("Lmt");
    mExForceLv = row.integer("ExForceLv");
    mExForceGrade = row.integer("ExForceGrade");
    mUpCostCoin = row.integer("UpCostCoin");
    mUpCostItem = row.integer("UpCostItem");
    mUpCostItemNum = row.integer("UpCostNum");
    mExForceAttr = row.integer("ExForceAttr");
}

void TrainingCsvLead::read(const CsvRow& row) {
    mCenturionLv = row.integer("CenturionLv");
    mUpCostCoin = row.integer("UpCostCoin");
    mUpCostItem1 = row.integer("UpCostItem1");
    mCenturionAttr = row.integer("CenturionAttr");
}

void TrainingCsvLeadCmd::read(const CsvRow& row) {
    mLmtLed = row.integer("Lmt");
    mCmdLv = row.integer("CmdLv");
    mMaxLv = row.integer("MaxLv");
    mUpCostNum = row.integer("UpCostNum");
    mGradeAttr = row.integer("GradeAttr");
}

const TrainingCsvArmy* get_army_data(int32_t level) { return table_of<TrainingCsvArmy>().find(level); }
const TrainingCsvLead* get_lead_data(int32_t level) { return table_of<TrainingCsvLead>().find(level); }
const TrainingCsvLeadCmd* get_lead_cmd_data(int32_t level) { return table_of<TrainingCsvLeadCmd>().find(level); }

int64_t get_army_life_value(int32_t unit, int32_t level) { return army_value(unit, level, &JXUnitDT::mHPBase); }
int64_t get_army_att_value(int32_t unit, int32_t level) { return army_value(unit, level, &JXUnitDT::mAttBase); }
int64_t get_army_defence_value(int32_t unit, int32_t level) { return army_value(unit, level, &JXUnitDT::mDFBase); }
int64_t get_army_ab_value(int32_t unit, int32_t level) { return army_value(unit, level, &JXUnitDT::mABBase); }

int64_t get_lead_life_value(int32_t lead, int32_t command_level, int32_t level) {
    return lead_value(lead, command_level, level, &JXUnitDT::mHPBase);
}
int64_t get_lead_att_value(int32_t lead, int32_t command_level, int32_t level) {
    return lead_value(lead, command_level, level, &JXUnitDT::mAttBase);
}
int64_t get_lead_defence_value(int32_t lead, int32_t command_level, int32_t level) {
    return lead_value(lead, command_level, level, &JXUnitDT::mDFBase);
}
int64_t get_lead_ab_value(int32_t lead, int32_t command_level, int32_t level) {
    return lead_value(lead, command_level, level, &JXUnitDT::mABBase);
}

std::string get_army_top_image(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    const JXRWuCsv* look = row ? row->get_unit_res() : nullptr;
    // An unknown unit or one without a look gives an empty string instead of a path.
    return look ? "training/" + look->mUnitResHaf + ".png" : "";
}

// Leaders are looked up in the same unit table as soldiers, so their picture is found the same
// way.
std::string get_lead_top_image(int32_t lead) { return get_army_top_image(lead); }

// These explicit instantiations emit the loaders in this source, where other sources can link to
// them.
template void load_table<TrainingCsvArmy>();
template void load_table<TrainingCsvLead>();
template void load_table<TrainingCsvLeadCmd>();
