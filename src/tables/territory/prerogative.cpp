#include "tables/territory/prerogative.h"

#include <algorithm>

#include "base/cells.h"
#include "base/format.h"
#include "base/numbers.h"
#include "tables/game_text.h"

namespace {

struct BuffLook {
    const char *ground, *colour;
};
constexpr BuffLook kBuffLooks[] = {
    {"lv", "#66ff00"}, {"lan", "#66ccff"}, {"zi", "#cc95ff"}, {"cheng", "#ff9900"}, {"hong", "#ff3300"}};

const BuffLook* look_of_buff(int32_t quality) {
    return quality >= 1 && quality <= std::ssize(kBuffLooks) ? &kBuffLooks[quality - 1] : nullptr;
}

}  // namespace

void JXPrerogativeCsv::read(const CsvRow& row) {
    mPrivilegeId = row.integer("PrivilegeId");
    mSystemUse = row.integer("SystemUse");
    mPrivilegeGroup = row.integer("PrivilegeGroup");
    mPrivilegeDesc = row.text("PrivilegeDesc");
    mPrivilegePara = row.text("PrivilegePara1");
    mPercent = row.integer("PrivilegePara2");
    mDuration = row.integer("Duration");
    mPrivilegeColor = row.integer("PrivilegeGrade");
    take_texts(row.integer("TextID"), mPrivilegeName, mPrivilegeDesc);
    mPrivilegeRes = row.text("PrivilegeRes");
}

double JXPrerogativeCsv::value() const { return number_at(split_strs_to_number(mPrivilegePara, '|'), 0); }

std::string JXPrerogativeCsv::showPara() const {
    return mPercent > 0 ? format_number_4f(value() * 100) + "%" : mPrivilegePara;
}

std::string_view JXPrerogativeCsv::getBuffNameColor() const {
    const BuffLook* look = look_of_buff(mPrivilegeColor);
    return (look ? *look : kBuffLooks[0]).colour;
}

std::string JXPrerogativeCsv::getBuffBgRes() const {
    const BuffLook* look = look_of_buff(mPrivilegeColor);
    return look ? std::string("land/common/new/buff_") + look->ground + ".png" : "";
}

std::vector<std::string> get_member_privilege_lines() {
    constexpr int32_t kMemberPrivilege = 2;
    std::vector<const JXPrerogativeCsv*> rows = table_of<JXPrerogativeCsv>().group(kMemberPrivilege);
    std::ranges::sort(rows, {}, &JXPrerogativeCsv::mPrivilegeId);
    std::vector<std::string> lines;
    for (const JXPrerogativeCsv* row : rows)
        lines.push_back(format_text("%d.%s", {lines.size() + 1, row->mPrivilegeDesc}));
    return lines;
}

void load_prerogative_cfg() { table_of<JXPrerogativeCsv>().load(); }
