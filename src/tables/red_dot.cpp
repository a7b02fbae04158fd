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
    if (mScale <= 0) mScale = 1;
    mIsDInit = row.integer("IsDirectInit") != 0;
    mOpenSysId = row.integer("openSysId");
}

namespace {

struct ClassReds {
    std::unordered_map<std::string, std::vector<const RedCsv*>> by_class;
};

}  // namespace

void load_red_data() {
    table_of<RedCsv>().load();
    auto& by_class = session().get<ClassReds>().by_class;
    by_class.clear();
    for (const RedCsv& row : get_red_data()) {
        if (!row.mClassN.empty()) by_class[row.mClassN].push_back(&row);
    }
}

const std::vector<const RedCsv*>& get_class_reds(const std::string& view_class) {
    static const std::vector<const RedCsv*> none;
    const auto& by_class = session().get<ClassReds>().by_class;
    const auto found = by_class.find(view_class);
    return found == by_class.end() ? none : found->second;
}
