#include "tables/game_text.h"

#include <fstream>
#include <unordered_map>

#include "base/text.h"

namespace {

/// Words that the first screens need, before the other tables have loaded.
struct StartText {
    std::string id, words;

    const std::string& key() const { return id; }
    void read(const CsvRow& row) {
        id = row.text("txtID");
        words = row.text("mytxt");
    }
};

struct StartTexts : Table<StartText> {
    StartTexts() { load(get_language_path() + "txt1000.csv"); }
};

struct TextRecords {
    std::unordered_map<int32_t, TxtCsvItm> found, lost;
};

struct Tips {
    std::unordered_map<int32_t, std::string> words;
};

/// Outlives the session, since the player's language does.
struct Language {
    std::string folder = "Z20Text";
    bool missing_tips_begun = false;
};

Language& language() { return app().get<Language>(); }
TextRecords& text_records() { return session().get<TextRecords>(); }
Tips& tips() { return session().get<Tips>(); }

/// Begins the file anew once in a run, then adds to it.
void note_missing_tip(int32_t id, std::string_view words) {
    bool& begun = language().missing_tips_begun;
    std::ofstream file{std::string(kMissingTipsFile), begun ? std::ios::app : std::ios::trunc};
    if (!file) return;
    begun = true;
    file << id << ',' << words << '\n';
}

}  // namespace

void TxtCsvItm::read(const CsvRow& row) {
    mTxtId = row.integer("TxtId");
    mName = row.text("pName");
    mDesc = row.text("pDesc");
    mPro1 = row.text("p1");
    mPro2 = row.text("p2");
    mPro3 = row.text("p3");
}

const TxtCsvItm* get_txt_cfg(int32_t id) {
    const auto& found = text_records().found;
    const auto record = found.find(id);
    return record == found.end() ? nullptr : &record->second;
}

const TxtCsvItm& get_text_of(int32_t id) {
    if (const TxtCsvItm* record = get_txt_cfg(id)) return *record;
    TxtCsvItm& lost = text_records().lost[id];
    if (lost.mName.empty()) lost.mName = "lost" + std::to_string(id);
    return lost;
}

const std::string& get_text_info(int32_t id) { return get_text_of(id).mDesc; }

void take_texts(int32_t id, std::string& name, std::string& description) {
    if (id <= 0) return;
    const TxtCsvItm& record = get_text_of(id);
    name = record.mName;
    description = record.mDesc;
}

std::string get_game_text(std::string_view id, std::string_view fallback) {
    if (const StartText* text = session().get<StartTexts>().find(std::string(id))) return text->words;
    const TxtCsvItm* record = get_txt_cfg(static_cast<int32_t>(to_integer(id).value_or(0)));
    return std::string(record && !record->mDesc.empty() ? record->mDesc : fallback);
}

std::string get_game_text(int32_t id, std::string_view fallback) { return get_game_text(std::to_string(id), fallback); }

std::string format_game_text(int32_t id, std::string_view fallback, std::initializer_list<FormatArg> args) {
    return format_text(get_game_text(id, fallback), args);
}

std::string get_txt_of(int32_t id) {
    const auto found = tips().words.find(id);
    return found == tips().words.end() ? "lostTxt" + std::to_string(id) : found->second;
}

std::string get_txt_of(int32_t id, std::string_view fallback) {
    const auto [tip, missing] = tips().words.try_emplace(id, fallback);
    if (!missing) return tip->second;
    note_missing_tip(id, fallback);
    return std::string(fallback) + std::to_string(id);
}

std::string get_language_path() { return language().folder + "/"; }

void set_language(std::string_view folder) { language().folder = folder; }

void load_txt_data() {
    JexCsvUtil csv;
    Tips fresh;
    const int rows = csv.LoadCsvTable(get_language_path() + "Config_Txt_zh_CN.csv");
    for (int i = 0; i < rows; ++i) fresh.words[csv.GetInt32(i, "TxtId")] = csv.GetString(i, "TxtContent");
    tips() = std::move(fresh);
}

std::vector<std::string> list_text_tables() {
    JexCsvUtil csv;
    std::vector<std::string> names;
    const int rows = csv.LoadCsvTable(get_language_path() + "TextID_Table.csv");
    for (int i = 0; i < rows; ++i) {
        if (const std::string name = csv.GetString(i, "TextTable"); !name.empty()) names.push_back(name);
    }
    return names;
}

void load_text_table(std::string_view file) {
    JexCsvUtil csv;
    const int rows = csv.LoadCsvTable(get_language_path() + "text/" + std::string(file) + ".csv");
    auto& found = text_records().found;
    for (int i = 0; i < rows; ++i) {
        TxtCsvItm record;
        record.read(csv.row(i));
        found[record.mTxtId] = std::move(record);
    }
}

void clear_text_tables() { text_records() = {}; }
