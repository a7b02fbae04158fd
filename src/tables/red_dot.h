#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// A marker on a widget of a view: what lights it lies in the red-dot tree, which is built from these rows.
struct RedCsv {
    int32_t mRedId = 0;
    std::string mClassN;   // the view that puts the marker on itself when it opens,
    std::string mWidGetN;  // and the widget in there
    int32_t mRedType = 0;
    std::vector<int32_t> mParent;        // dots that light with this one
    int32_t mSystemId = 0;               // the system for which the server lights it
    int32_t mOffsetX = 0, mOffsetY = 0;  // from the widget's upper right corner
    double mScale = 1;
    bool mIsDInit = false;   // its places in the tree come later, from the feature's own code
    int32_t mOpenSysId = 0;  // stays dark while this system is locked

    static constexpr std::string_view kFile = "tables/Config_Red.csv";
    int32_t key() const { return mRedId; }
    void read(const CsvRow& row);
};

void load_red_data();
inline const RedCsv* get_red_cfg(int32_t red) { return table_of<RedCsv>().find(red); }
inline const std::vector<RedCsv>& get_red_data() { return table_of<RedCsv>().rows(); }  // in the table's order
/// The markers of a view, by the name of its class.
const std::vector<const RedCsv*>& get_class_reds(const std::string& view_class);
