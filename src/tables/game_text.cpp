#include "tables/game_text.h"

#include <deque>
#include <fstream>
#include <unordered_map>

#include "base/text.h"

namespace {

struct TextRecords {
    std::deque<TxtCsvItm> all;  // that were ever read: names are handed out by reference, and held over a reload
    std::unordered_map<int32_t, const TxtCsvItm*> found;
    std::unordered_map<int32_t, TxtCsvItm> lost;

    TextRecords() {
        set_text_records([](int32_t id) {
            const TxtCsvItm* record = get_txt_cfg(id);
            return record ? std::string_view(record->mDesc) : std::string_view();
        });
    }
};

struct Tips {
    std::unordered_map<int32_t, std::string> words;
};

/// Outlives the session, since the file is begun once in a run.
struct MissingTips {
    bool begun = false;
};

TextRecords& text_records() { return session().get<TextRecords>(); }
Tips& tips() { return session().get<Tips>(); }

/// Begins the file anew once in a run, then adds to it.
void note_missing_tip(int32_t id, std::string_view words) {
    bool& begun = app().get<MissingTips>().begun;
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

const TxtCsvItm* get_txt_cfg(int32_t id) { return entry_or_empty(text_records().found, id); }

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
    TextRecords& records = text_records();
    for (int i = 0; i < rows; ++i) {
        TxtCsvItm& record = records.all.emplace_back();
        record.read(csv.row(i));
        records.found[record.mTxtId] = &record;
    }
}

void clear_text_tables() { text_records().found.clear(); }
