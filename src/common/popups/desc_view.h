#pragma once

#include <cstdint>
#include <string_view>

// Long texts to read: a title, and as many lines as it takes. A touch outside closes them.

void show_desc_view(std::string_view title, std::string_view text);
/// From "Z20Text/units/1000.json": {"DescTitle": "…", "DescList": [{"Desc01": "…"}]}.
void create_json_desc_view(int32_t text);
/// A whole text file: create_txt_desc_view("用户协议", "Z20Text/agree_user.txt").
void create_txt_desc_view(std::string_view title, std::string_view file);
void remove_desc_view();

/// The rules of a feature, behind its "?" button. Features without rules only cost a line in the log. `text`: another
/// text than the one that the feature names.
void openRuleDescView(int32_t system, int32_t text = 0);
void closeRuleDescView();
