#include "base/game_text.h"

#include "base/csv.h"
#include "base/owner.h"

GameTexts& game_texts() { return session().get<GameTexts>(); }

std::string get_language_path() { return game_texts().folder + "/"; }

void load_csv_language_text(std::string_view name) {
    JexCsvUtil csv;
    const int rows = csv.LoadCsvTable(get_language_path() + std::string(name) + ".csv");
    for (int row = 0; row < rows; ++row) {
        game_texts().start.insert_or_assign(csv.GetString(row, "txtID"), csv.GetString(row, "mytxt"));
    }
}

std::string get_game_text(std::string_view id, std::string_view fallback) {
    const auto& texts = game_texts().start;
    const auto found = texts.find(std::string(id));
    return found == texts.end() ? std::string(fallback) : found->second;
}

std::string get_game_text(int64_t id, std::string_view fallback) {
    const auto& numbered = game_texts().numbered;
    const std::string_view text = numbered ? numbered(id) : std::string_view{};
    return std::string(text.empty() ? fallback : text);
}
