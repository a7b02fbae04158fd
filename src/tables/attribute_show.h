#pragma once

#include <string>
#include <vector>

#include "tables/table.h"

/// How a unit's attribute is called and written wherever players read it.
struct AtrCsvConst {
    int32_t mAttrID = 0;
    std::string mAttrName;
    int32_t mShowDetail = 0;  // 1: listed among a hero's basic attributes
    int32_t isShowPer = 0;    // 1: its values are fractions, shown as percentages
    int32_t decplace = 0;

    static constexpr std::string_view kFile = "tables/Config_ConstAttr.csv";
    int32_t key() const { return mAttrID; }
    int32_t group() const { return mShowDetail; }
    void read(const CsvRow& row);
};

const AtrCsvConst* get_attr_of(int32_t property);
const std::string& get_attr_name(int32_t property);  // "" for an unknown one

/// A hero's basic attributes, in the order in which they are listed.
std::vector<int32_t> get_base_attrs();

/// The text of an attribute's value; `show_type` is the number format of plain values.
std::string setPropValueShow(bool is_percent, double value, int32_t show_type = 0, int32_t property = 0);

/// A fraction as a percentage with at most two decimals: 0.125 is 12.5%.
std::string percent_txt_out_zero(double value);

/// Takes the zeros and the bare point off the end of a number with decimals: "12.50" is "12.5".
std::string remove_last_zero(std::string text);
