#include "tables/attribute_show.h"

#include "base/format.h"
#include "base/numbers.h"
#include "tables/cell_places.h"
#include "tables/load_table.h"
#include "tables/property.h"

void AtrCsvConst::read(const CsvRow& row) {
    mAttrID = row.integer("AttrID");
    mAttrName = row.text("AttrName");
    mShowDetail = row.integer("ShowDetail");
    const auto show = numbers_in_place(row.text("ShowPercent"), '|');
    isShowPer = integer_at(show, 0);
    decplace = integer_at(show, 1);
}

const AtrCsvConst* get_attr_of(int32_t property) { return table_of<AtrCsvConst>().find(property); }

const std::string& get_attr_name(int32_t property) {
    static const std::string none;
    const AtrCsvConst* row = get_attr_of(property);
    return row ? row->mAttrName : none;
}

std::vector<int32_t> get_base_attrs() {
    std::vector<int32_t> ids;
    for (const AtrCsvConst* row : table_of<AtrCsvConst>().group(1)) ids.push_back(row->mAttrID);
    return ids;
}

std::string setPropValueShow(bool is_percent, double value, int32_t show_type, int32_t property) {
    // A critical rate is kept in percent already.
    if (property == PROP_CriticalV) return format_text("%g%%", {value});
    if (!is_percent || value == 0) return get_num_show_by_type(value, show_type);
    return remove_last_zero(format_text("%.3f", {value * 100})) + "%";
}

std::string percent_txt_out_zero(double value) { return remove_last_zero(format_text("%.2f", {value * 100})) + "%"; }

std::string remove_last_zero(std::string text) {
    if (text.find('.') == std::string::npos) return text;
    text.resize(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}

template void load_table<AtrCsvConst>();
