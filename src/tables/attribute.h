#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tables/property.h"

class CsvRow;

/// How an operation's value meets the property's current one.
enum AttrMethod : int32_t {
    MTHD_NONE = 0,
    MTHD_REPLACE = 1,
    MTHD_ADD_TO = 2,
    MTHD_MUL_ADD = 3,
    MTHD_MUL_REP = 4,
    MTHD_STA_ADD = 5,  // adds a status; only battles know how
    MTHD_STA_SUB = 6,
    MTHD_MUL_NOT = 7,
    MTHD_MLA_TGT = 9,
};

/// Where the second value comes from.
enum AttrSource : int32_t {
    DTF_NONE = 0,
    DTF_tgAttrNow = 1,
    DTF_tgAttrZS = 2,  // before the battle
    DTF_tgAttrB = 3,   // base
    DTF_tgAttrG = 4,   // growth
    DTF_myAttNow = 11,
    DTF_myDmgNow = 12,
    DTF_myBeDmgNow = 13,
    DTF_myCrrMaxHP = 14,
    DTF_myCrrArmor = 15,
    DTF_myCrrMaxMP = 16,
    DTF_tgCrrMaxHP = 20,
    DTF_tgCrrMaxMP = 21,
    DTF_tgCrrAtt = 22,
    DTF_tgCrrArmor = 23,
    DTF_countKills = 51,
    DTF_countWins = 52,
    DTF_countBtTime = 53,
    DTF_countOnline = 54,
    DTF_countRace1 = 81,  // own heroes of each race
    DTF_countRace2 = 82,
    DTF_countRace3 = 83,
    DTF_countRace4 = 84,
    DTF_countRace5 = 85,
    DTF_countRace6 = 86,
    DTF_countJob1 = 90,  // own heroes of each job
    DTF_countJob2 = 91,
    DTF_countJob3 = 92,
    DTF_countJob4 = 93,
    DTF_countCalls = 100,
    DTF_countItems = 101,
};

/// Whom an operation asks for its second value.
enum class ValueOf {
    Nobody,       // it is 1
    Target,       // whom the operation changes: as he is now,
    TargetReady,  // as he came into the battle,
    TargetGrown,  // and without any bonus
    Giver,        // from whom it comes
    Struck,       // the target of a blow
    Dealt,        // damage by the giver,
    Taken,        // and to him
    Counted,      // something of the battle, by `mDTfrm`
};
struct SecondValue {
    ValueOf of = ValueOf::Nobody;
    int32_t property = 0;
};

/// One bonus: what raises or lowers which property of a unit, and how. Equipment, statuses, runes, relics, statues and
/// buildings all speak this language, in tables and in the texts handed to battles:
///
///     property, value, method, source[, cap[, a, b]]      several are separated by |
struct JXAttrExe {
    int32_t mPropID = 0;
    double mAttVal = 0;
    int32_t mMethod = 0;
    int32_t mDTfrm = 0;
    double mMaxVal = 0;            // the result's cap, above 0
    int32_t mArgA = 0, mArgB = 0;  // narrow the source

    /// False for a text with fewer than four fields; the operation then stays as it was.
    bool init_from_str(std::string_view text);
    std::string atrex_to_string() const;

    /// Where its second value is found. Each side asks whom it knows: a unit outside battles, or the fighters.
    SecondValue second_value() const;
    /// The property's new value; `right` is that second value, `factor` scales what the operation gives.
    double exe_attr_method(double current, double right, double factor = 1) const;

    bool is_same_atr_exe(const JXAttrExe& other) const {
        return mPropID == other.mPropID && mMethod == other.mMethod && mDTfrm == other.mDTfrm;
    }
    /// How lists show the value: "+150", "+12.5%".
    std::string get_val_desc() const;
    std::string get_prop_name() const;  // the property's number where it has no name
    bool is_show_percent() const { return mMethod == MTHD_MUL_ADD; }
};

/// The operations of one cell, in its order.
struct AttrOperations {
    std::vector<JXAttrExe> list;

    /// The last one for a property, or none.
    const JXAttrExe* find(int32_t property) const;
    const JXAttrExe* find_first(int32_t property) const;
    /// One operation a property, the last one, by property.
    std::map<int32_t, JXAttrExe> by_property() const;
};

/// Skips what is no operation; with an `origin` each such entry costs a log line.
AttrOperations read_attr_operations(std::string_view cell, std::string_view origin = {});
/// The same for a cell of a table: the log lines name its tag, the column and the row's id.
AttrOperations create_attrs_exe(int32_t id, std::string_view column, const CsvRow& row, std::string_view tag);
