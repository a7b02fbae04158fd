/*
 * Parses bonus operations from table cells, applies them to property values and formats them for
 * display. A cell is split at "|", and each piece becomes an operation or is handed to a callback
 * that may log it. To apply one, a caller first asks `second_value` whose value is needed, fetches
 * it, and passes it to `exe_attr_method` as `right`. Nothing here knows units or battles, so
 * fetching that value is left to the caller.
 */
#include "tables/attribute.h"

#include <algorithm>
#include <cstdio>

#include "base/csv.h"
#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "base/text.h"
#include "tables/attribute_show.h"
#include "tables/cell_places.h"

bool JXAttrExe::init_from_str(std::string_view text) {
    const auto fields = numbers_in_place(text, ',');
    // Too few fields must return before anything is assigned. From four on, the whole operation is
    // replaced, so no cap or argument of an earlier text stays behind.
    if (fields.size() < 4) return false;
    *this = {integer_at(fields, 0), fields[1], integer_at(fields, 2), integer_at(fields, 3), number_at(fields, 4)};
    // The two arguments count only together: with six fields the sixth is ignored and both stay 0.
    if (fields.size() >= 7) {
        mArgA = integer_at(fields, 5);
        mArgB = integer_at(fields, 6);
    }
    return true;
}

// Writes the first four fields only, so a cap and the arguments don't survive a round trip through
// text. `%.14g` keeps 1500 as "1500" and 0.1 as "0.1", without trailing digits.
std::string JXAttrExe::atrex_to_string() const {
    char value[40];
    std::snprintf(value, sizeof value, "%.14g", mAttVal);
    return std::to_string(mPropID) + "," + value + "," + std::to_string(mMethod) + "," + std::to_string(mDTfrm);
}

SecondValue JXAttrExe::second_value() const {
    // Replacing takes the operation's own value alone, whatever source it names.
    if (mMethod == MTHD_REPLACE) return {};
    switch (mDTfrm) {
        case DTF_tgAttrNow: return {ValueOf::Target, mPropID};
        case DTF_tgAttrZS: return {ValueOf::TargetReady, mPropID};
        case DTF_tgAttrB:
        case DTF_tgAttrG: return {ValueOf::TargetGrown, mPropID};
        case DTF_myAttNow: return {ValueOf::Giver, PROP_Attack};
        case DTF_myCrrMaxHP: return {ValueOf::Giver, PROP_MaxHP};
        case DTF_myCrrArmor: return {ValueOf::Giver, PROP_Armor};
        case DTF_myCrrMaxMP: return {ValueOf::Giver, PROP_MaxMP};
        case DTF_myDmgNow: return {ValueOf::Dealt};
        case DTF_myBeDmgNow: return {ValueOf::Taken};
        case DTF_tgCrrMaxHP: return {ValueOf::Struck, PROP_MaxHP};
        case DTF_tgCrrMaxMP: return {ValueOf::Struck, PROP_MaxMP};
        case DTF_tgCrrAtt: return {ValueOf::Struck, PROP_Attack};
        case DTF_tgCrrArmor: return {ValueOf::Struck, PROP_Armor};
        default: break;
    }
    // Both ends belong to the range. Numbers between the ranges, such as 87, fall through to
    // `Nobody`, so a new counting source has to be added here as well.
    const auto among = [this](AttrSource first, AttrSource last) { return mDTfrm >= first && mDTfrm <= last; };
    const bool counted = among(DTF_countKills, DTF_countOnline) || among(DTF_countRace1, DTF_countRace6) ||
                         among(DTF_countJob1, DTF_countJob4) || among(DTF_countCalls, DTF_countItems);
    return {counted ? ValueOf::Counted : ValueOf::Nobody};
}

// With a current value of 200, `mAttVal` 0.5 and `right` 100, `MTHD_MUL_ADD` gives 250,
// `MTHD_MUL_REP` 50 and `MTHD_MUL_NOT` 150.
double JXAttrExe::exe_attr_method(double current, double right, double factor) const {
    const double given = mAttVal * factor;
    double result = 0;
    switch (mMethod) {
        // Returns at once, so the cap doesn't touch a replaced value.
        case MTHD_REPLACE: return given;
        case MTHD_ADD_TO: result = current + given; break;
        case MTHD_MUL_ADD:
        case MTHD_MLA_TGT: result = current + given * right; break;
        case MTHD_MUL_REP: result = given * right; break;
        case MTHD_MUL_NOT: result = current - given * right; break;
        // The status methods land here too and leave the property unchanged.
        default: return current;
    }
    return mMaxVal > 0 && result > mMaxVal ? mMaxVal * factor : result;
}

std::string JXAttrExe::get_val_desc() const {
    switch (mMethod) {
        case MTHD_ADD_TO: return "+" + get_num_show_by_type(mAttVal, NUM_SHOW_TYPE9);
        // 0.125 becomes "+12.5%". The percent sign is added last, so that the number's end is
        // still the end of the text when zeros are removed.
        case MTHD_MUL_ADD: return remove_last_zero(format_text("+%.1f", {100 * mAttVal})) + "%";
        case MTHD_MUL_REP:
        // Both show the bare share: 0.5 is "50%", with no sign to tell a reduction.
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
        // No early exit, because a later operation for the same property takes precedence. The
        // pointer leads into `list` and holds only until that changes.
        if (operation.mPropID == property) found = &operation;
    }
    return found;
}

const JXAttrExe* AttrOperations::find_first(int32_t property) const {
    const auto found = std::ranges::find(list, property, &JXAttrExe::mPropID);
    return found == list.end() ? nullptr : &*found;
}

std::map<int32_t, JXAttrExe> AttrOperations::by_property() const {
    std::map<int32_t, JXAttrExe> result;
    // Assigning overwrites an earlier entry, which keeps this in line with `find`; `insert` would
    // keep the first one.
    for (const JXAttrExe& operation : list) result[operation.mPropID] = operation;
    return result;
}

namespace {

/// `skipped` hears the place, from 1, and the text of each entry that is no operation.
template <class Skipped>
AttrOperations read_operations(std::string_view cell, Skipped skipped) {
    AttrOperations operations;
    int place = 0;
    for (const std::string_view text : string_split(cell, '|')) {
        // Counted before parsing, so skipped entries count too and the place matches the cell as
        // written.
        ++place;
        // Each entry starts from a fresh operation, so nothing carries over from the one before.
        if (JXAttrExe operation; operation.init_from_str(text)) {
            operations.list.push_back(operation);
        } else {
            skipped(place, text);
        }
    }
    return operations;
}

}  // namespace

AttrOperations read_attr_operations(std::string_view cell, std::string_view origin) {
    return read_operations(cell, [&](int place, std::string_view text) {
        if (!origin.empty()) log_line(origin, {{"entry", place}, {"text", text}}, "noOperation");
    });
}

AttrOperations create_attrs_exe(int32_t id, std::string_view column, const CsvRow& row, std::string_view tag) {
    return read_operations(row.text(column), [&](int place, std::string_view text) {
        // The place is joined to the column's name: the third entry of a column "Attr" is logged
        // as "Attr3".
        log_line(tag, {{std::string(column) + std::to_string(place), "[" + std::string(text) + "]"}, {"idfrm", id}});
    });
}
