#pragma once

#include <string>

#include "tables/table.h"

/// One level of the expedition armies. The row of level 0 holds what waking one up costs.
struct TrainingCsvArmy {
    int32_t mLmtArY = 0;  // archer level that the next level asks for
    int32_t mExForceLv = 0;
    int32_t mExForceGrade = 0;
    int32_t mUpCostCoin = 0;
    int32_t mUpCostItem = 0;  // below 0: the army's own item
    int32_t mUpCostItemNum = 0;
    int32_t mExForceAttr = 0;  // multiplies the army's base attributes

    static constexpr std::string_view kFile = "tables/Config_ExForce.csv";
    int32_t key() const { return mExForceLv; }
    void read(const CsvRow& row);
};

/// One level of a leader.
struct TrainingCsvLead {
    int32_t mCenturionLv = 0;
    int32_t mUpCostCoin = 0;
    int32_t mUpCostItem1 = 0;
    int32_t mCenturionAttr = 0;

    static constexpr std::string_view kFile = "tables/Config_Centurion.csv";
    int32_t key() const { return mCenturionLv; }
    void read(const CsvRow& row);
};

/// One level of a leader's command: it opens more levels and multiplies the leader's strength once more.
struct TrainingCsvLeadCmd {
    int32_t mLmtLed = 0;  // archer level that the next one asks for
    int32_t mCmdLv = 0;
    int32_t mMaxLv = 0;
    int32_t mUpCostNum = 0;  // of the leader's own item
    int32_t mGradeAttr = 0;

    static constexpr std::string_view kFile = "tables/Config_CenturionCmd.csv";
    int32_t key() const { return mCmdLv; }
    void read(const CsvRow& row);
};

const TrainingCsvArmy* get_army_data(int32_t level);
const TrainingCsvLead* get_lead_data(int32_t level);
const TrainingCsvLeadCmd* get_lead_cmd_data(int32_t command_level);

// Attributes of an army and of a leader; 0 where anything is unknown
int64_t get_army_life_value(int32_t unit, int32_t level);
int64_t get_army_att_value(int32_t unit, int32_t level);
int64_t get_army_defence_value(int32_t unit, int32_t level);
int64_t get_army_ab_value(int32_t unit, int32_t level);
int64_t get_lead_life_value(int32_t lead, int32_t command_level, int32_t level);
int64_t get_lead_att_value(int32_t lead, int32_t command_level, int32_t level);
int64_t get_lead_defence_value(int32_t lead, int32_t command_level, int32_t level);
int64_t get_lead_ab_value(int32_t lead, int32_t command_level, int32_t level);

std::string get_army_top_image(int32_t unit);
std::string get_lead_top_image(int32_t lead);
