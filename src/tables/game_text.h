#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/game_text.h"
#include "tables/table.h"

/// The language folder's texts: names and stories of heroes, items …, as `get_text_of(hero.mUnitTxt).mName`. Labels and
/// messages stand in the code or the layout that shows them; a row with their id here takes their place.

/// What one thing is called and what is told about it.
struct TxtCsvItm {
    int32_t mTxtId = 0;
    std::string mName, mDesc;
    std::string mPro1, mPro2, mPro3;  // what else there is to say, such as a hero's title

    int32_t key() const { return mTxtId; }
    void read(const CsvRow& row);
};

/// The record of an id, or none.
const TxtCsvItm* get_txt_cfg(int32_t id);
/// The record of an id; a missing one is called "lost" with its id, so that the gap shows and nothing fails.
const TxtCsvItm& get_text_of(int32_t id);
/// The description of an id, empty where there is none.
const std::string& get_text_info(int32_t id);

/// Rows of other tables carry words of their own, which the text record of `id` replaces when that is above 0.
void take_texts(int32_t id, std::string& name, std::string& description);

/// A tip. A missing one answers with the wording offered and its id, once, and is noted for whoever writes the texts
/// in `kMissingTipsFile`; without a wording it answers "lostTxt" and the id.
std::string get_txt_of(int32_t id);
std::string get_txt_of(int32_t id, std::string_view fallback);
inline constexpr std::string_view kMissingTipsFile = "temp_Txt_zh_CN.csv";

inline constexpr int32_t TXT_111701 = 111701;  // the hero bag has no room for a recruit

void load_txt_data();
/// The text files that the language lists, in its order; where two have one id, the later one holds.
std::vector<std::string> list_text_tables();
void load_text_table(std::string_view file);
void clear_text_tables();
