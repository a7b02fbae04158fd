/*
 * Fills red-dot rows from their CSV and keeps an index that finds them by view class.
 * load_red_data loads the table first and then builds the index from its rows, so the two have to
 * be renewed together. Lookups by class read the newest index and get an empty list for a class
 * without markers.
 */
#include "tables/red_dot.h"

#include "base/cells.h"

void RedCsv::read(const CsvRow& row) {
    mRedId = row.integer("RedConfigId");
    mClassN = row.text("ClassName");
    mWidGetN = row.text("WidgetName");
    mRedType = row.integer("RedType");
    mParent = get_csv_num_arry(row, "Parents");
    mSystemId = row.integer("SystemId");
    mOffsetX = row.integer("OffsetX");
    mOffsetY = row.integer("OffsetY");
    mScale = row.real("Scale");
    // A scale of zero or below becomes 1, so that no row can shrink its marker to nothing or
    // mirror it.
    if (mScale <= 0) mScale = 1;
    mIsDInit = row.integer("IsDirectInit") != 0;
    mOpenSysId = row.integer("openSysId");
}

namespace {

struct RedIndex {
    std::unordered_map<std::string, std::vector<const RedCsv*>> by_class;
};

}  // namespace

void load_red_data() {
    table_of<RedCsv>().load();
    RedIndex index;
    for (const RedCsv& row : get_red_data()) {
        // The index holds pointers to the table's rows, not copies. Rows without a class name stay
        // out of it and are reached by id only.
        if (!row.mClassN.empty()) index.by_class[row.mClassN].push_back(&row);
    }
    reloadable<RedIndex>().replace(std::move(index));
}

const std::vector<const RedCsv*>& get_class_reds(const std::string& view_class) {
    return entry_or_empty(reloadable<RedIndex>()->by_class, view_class);
}
