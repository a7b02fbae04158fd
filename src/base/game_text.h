#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/format.h"

/// The languages that number formats know apart.
enum LanguageType : int32_t { LNG_TYPE_ZH = 1, LNG_TYPE_EN = 2 };
inline constexpr LanguageType g_lng_type_cur = LNG_TYPE_ZH;
constexpr bool is_language_zh() { return g_lng_type_cur == LNG_TYPE_ZH; }

/// Every text that a player reads has an id and, in the code that shows it, a default. So the client speaks from its
/// first frame on, before any table is there: words such as "Oth135" come from a small start-up file, numbers from the
/// text tables, which `src/tables` plugs in when it loads them.
struct GameTexts {
    std::string folder = "texts";                        // of the current language
    std::unordered_map<std::string, std::string> start;  // "txtID" to "mytxt" of the start-up file
    std::function<std::string_view(int64_t)> numbered;   // "" for an unknown id
};

GameTexts& game_texts();

/// The folder of all texts of the current language, with a "/" at its end.
std::string get_language_path();
/// Adds a file of the language folder, named without its ending, to the start-up texts.
void load_csv_language_text(std::string_view name);

std::string get_game_text(std::string_view id, std::string_view fallback = {});
std::string get_game_text(int64_t id, std::string_view fallback = {});

/// The text with values put in: `format_game_text(1058, "%d天", days)`.
template <class Id, class... Args>
std::string format_game_text(const Id& id, std::string_view fallback, const Args&... args) {
    return format_text(get_game_text(id, fallback), std::initializer_list<FormatArg>{FormatArg(args)...});
}
