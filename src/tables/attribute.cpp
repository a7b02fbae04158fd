#include "tables/attribute.h"

#include <cstdio>

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "base/text.h"
#include "tables/attribute_show.h"

bool JXAttrExe::init_from_str(std::string_view text) {
    const auto fields = string_split(text, ',');
    if (fields.size() < 4) return false;
    const auto integer = [&](size_t i) { return static_cast<int32_t>(to_number(fields[i]).value_or(0)); };
    *this = {};
    mPropID = integer(0);
    mAttVal = to_number(fields[1]).value_or(0);
    mMethod = integer(2);
    mDTfrm = integer(3);
    if (fields.size() >= 5) mMaxVal = to_number(fields[4]).value_or(0);
    if (fields.size() >= 7) {
        mArgA = integer(5);
        mArgB = integer(6);
    }
    return true;
}

std::string JXAttrExe::atrex_to_string() const {
    char value[40];
    std::snprintf(value, sizeof value, "%.14g", mAttVal);
    return std::to_string(mPropID) + "," + value + "," + std::to_string(mMethod) + "," + std::to_string(mDTfrm);
}

double JXAttrExe::exe_attr_method(double current, double right, double factor) const {
    const double given = mAttVal * factor;
    double result = 0;
    switch (mMethod) {
        case MTHD_REPLACE: return given;
        case MTHD_ADD_TO: result = current + given; break;
        case MTHD_MUL_ADD:
        case MTHD_MLA_TGT: result = current + given * right; break;
        case MTHD_MUL_REP: result = given * right; break;
        case MTHD_MUL_NOT: result = current - given * right; break;
        default: return current;
    }
    return mMaxVal > 0 && result > mMaxVal ? mMaxVal * factor : result;
}

std::string JXAttrExe::get_val_desc() const {
    switch (mMethod) {
        case MTHD_ADD_TO: return "+" + get_num_show_by_type(mAttVal, NUM_SHOW_TYPE9);
        case MTHD_MUL_ADD: return remove_last_zero(format_text("+%.1f", {100 * mAttVal})) + "%";
        case MTHD_MUL_REP:
        case MTHD_MUL_NOT: return format_text("%.0f%%", {100 * mAttVal});
        case MTHD_MLA_TGT: return format_text("+%.0f%%", {100 * mAttVal});
        default: return get_num_show_by_type(mAttVal, NUM_SHOW_TYPE9);
    }
}

std::string JXAttrExe::get_prop_name() const {
    const AtrCsvConst* row = get_attr_of(mPropID);
    return row ? row->mAttrName : std::to_string(mPropID);
}

const JXAttrExe* AttrOperations::find(int32_t property) const {
    const JXAttrExe* found = nullptr;
    for (const JXAttrExe& operation : list) {
        if (operation.mPropID == property) found = &operation;
    }
    return found;
}

std::map<int32_t, JXAttrExe> AttrOperations::by_property() const {
    std::map<int32_t, JXAttrExe> result;
    for (const JXAttrExe& operation : list) result[operation.mPropID] = operation;
    return result;
}

AttrOperations read_attr_operations(std::string_view cell, std::string_view origin) {
    AttrOperations operations;
    int position = 0;
    for (const std::string_view text : string_split(cell, '|')) {
        ++position;
        JXAttrExe operation;
        if (operation.init_from_str(text)) {
            operations.list.push_back(operation);
        } else if (!origin.empty()) {
            log_line(origin, {{"entry", position}, {"text", text}}, "noOperation");
        }
    }
    return operations;
}
