#include "base/game_text.h"

#include <unordered_map>
#include <utility>

#include "base/csv.h"
#include "base/owner.h"
#include "base/text.h"

namespace {

/// Outlives the session, since the player's language does.
struct Language {
    std::string folder = "Z20Text";
};

struct GameTexts {
    std::unordered_map<std::string, std::string> start;
    std::function<std::string_view(int32_t)> records;
};

GameTexts& game_texts() { return session().get<GameTexts>(); }

}  // namespace

std::string get_game_text(std::string_view id, std::string_view fallback) {
    const GameTexts& texts = game_texts();
    if (const auto found = texts.start.find(std::string(id)); found != texts.start.end()) return found->second;
    const auto number = to_integer(id);  // tables name their texts by cells that hold a number
    if (!number || !std::in_range<int32_t>(*number)) return std::string(fallback);
    return get_game_text(static_cast<int32_t>(*number), fallback);
}

std::string get_game_text(int32_t id, std::string_view fallback) {
    const auto& records = game_texts().records;
    const std::string_view words = records ? records(id) : std::string_view();
    return std::string(words.empty() ? fallback : words);
}

std::string format_game_text(int32_t id, std::string_view fallback, std::initializer_list<FormatArg> args) {
    return format_text(get_game_text(id, fallback), args);
}

std::string format_game_text(std::string_view id, std::string_view fallback, std::initializer_list<FormatArg> args) {
    return format_text(get_game_text(id, fallback), args);
}

void load_csv_language_text(std::string_view name) {
    JexCsvUtil csv;
    const int rows = csv.LoadCsvTable(get_language_path() + std::string(name) + ".csv");
    auto& words = game_texts().start;
    for (int i = 0; i < rows; ++i) words.insert_or_assign(csv.GetString(i, "txtID"), csv.GetString(i, "mytxt"));
}

void set_text_records(std::function<std::string_view(int32_t)> records) { game_texts().records = std::move(records); }

std::string get_language_path() { return app().get<Language>().folder + "/"; }
void set_language(std::string_view folder) { app().get<Language>().folder = folder; }
