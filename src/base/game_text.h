#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "base/format.h"

/// A text that the tables may replace has an id and, in the code that shows it, a default. So the client speaks from
/// its first frame on, before any table is there:
///
///     get_game_text(1150, "已上阵")                       a label or a message
///     format_game_text(46000093, "%d级", {hero.level})    the same, with values put in

/// Ids that are texts ("Oth135") are looked for among the words that are there before anything has loaded, numbers in
/// the text tables.
std::string get_game_text(std::string_view id, std::string_view fallback = {});
std::string get_game_text(int32_t id, std::string_view fallback = {});
std::string format_game_text(int32_t id, std::string_view fallback, std::initializer_list<FormatArg> args);
std::string format_game_text(std::string_view id, std::string_view fallback, std::initializer_list<FormatArg> args);

/// Adds the words of a file in the language's folder, "txt1000" at the start: the columns `txtID` and `mytxt`.
void load_csv_language_text(std::string_view name);

/// The text tables plug themselves in here: the words of an id, "" where there are none.
void set_text_records(std::function<std::string_view(int32_t)> records);

/// The folder of the player's language with a slash behind it. The app sets it before the first text is asked for.
std::string get_language_path();
void set_language(std::string_view folder);

/// The languages that number formats know apart.
enum LanguageType : int32_t { LNG_TYPE_ZH = 1, LNG_TYPE_EN = 2 };
inline constexpr LanguageType g_lng_type_cur = LNG_TYPE_ZH;
constexpr bool is_language_zh() { return g_lng_type_cur == LNG_TYPE_ZH; }
