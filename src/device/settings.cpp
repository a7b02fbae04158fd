#include "device/settings.h"

#include <filesystem>

#include "base/clock.h"
#include "base/files.h"
#include "base/json.h"
#include "base/log.h"
#include "base/owner.h"
#include "device/storage.h"

namespace fs = std::filesystem;

namespace {

/// One JSON file, and beside it the one before: a damaged file costs the last change, not all of them.
class SettingsStore {
public:
    SettingsStore() {
        if (read(file())) return;
        if (fs::exists(file())) log_line("Settings", "damaged, using the last good ones");
        read(last_good());
    }
    ~SettingsStore() {
        next_try_ = 0;
        save();
    }

    const fs::path& folder() const { return folder_; }
    const Json& get(std::string_view group, std::string_view key) const { return groups_[group][key]; }

    void set(std::string_view group, std::string_view key, Json value) {
        if (groups_[group][key] == value) return;  // some are set in every frame
        Json changed = groups_[group];
        changed.set(key, std::move(value));
        groups_.set(group, std::move(changed));
        changed_ = true;
        next_try_ = 0;
    }

    bool save() {
        if (!changed_ || game_clock().steady() < next_try_) return good_;
        std::error_code error;
        if (good_) fs::copy_file(file(), last_good(), fs::copy_options::overwrite_existing, error);
        good_ = write_file(file(), groups_.dump());
        if (!good_ && !failing_) log_line("Settings", {{"file", file().string()}}, "can't write");
        failing_ = changed_ = !good_;
        next_try_ = game_clock().steady() + 5;
        return good_;
    }

private:
    fs::path file() const { return folder_ / "settings.json"; }
    fs::path last_good() const { return folder_ / "settings.last.json"; }

    bool read(const fs::path& from) {
        auto read = Json::parse(read_file(from));
        if (!read || !read->is_object()) return false;
        groups_ = std::move(*read);
        good_ = from == file();
        return true;
    }

    const fs::path folder_ = storage_folder();
    Json groups_ = Json(Json::Fields{});
    bool changed_ = false;
    bool failing_ = false;  // the device is full, for one
    double next_try_ = 0;   // unless something is set before
    bool good_ = false;     // the file holds what was read from it or written to it
};

struct CurrentGroup {
    std::string name;
};

SettingsStore& store() {
    if (app().get<SettingsStore>().folder().native() != storage_folder().native()) app().drop<SettingsStore>();
    return app().get<SettingsStore>();
}

const Json& find(std::string_view key, SettingsGroup group) {
    return store().get(group ? *group : session().get<CurrentGroup>().name, key);
}

void keep(std::string_view key, Json value, SettingsGroup group) {
    store().set(group ? *group : session().get<CurrentGroup>().name, key, std::move(value));
}

}  // namespace

bool LCGetUserCfgBool(std::string_view key, bool fallback, SettingsGroup group) {
    return find(key, group).flag(fallback);
}
int64_t LCGetUserCfgInt(std::string_view key, int64_t fallback, SettingsGroup group) {
    return find(key, group).integer(fallback);
}
double LCGetUserCfgDouble(std::string_view key, double fallback, SettingsGroup group) {
    return find(key, group).number(fallback);
}
std::string LCGetUserCfgStr(std::string_view key, std::string_view fallback, SettingsGroup group) {
    const Json& value = find(key, group);
    return value.is_text() ? value.text() : std::string(fallback);
}

void LCSetUserCfgBool(std::string_view key, bool value, SettingsGroup group) { keep(key, value, group); }
void LCSetUserCfgInt(std::string_view key, int64_t value, SettingsGroup group) { keep(key, value, group); }
void LCSetUserCfgDouble(std::string_view key, double value, SettingsGroup group) { keep(key, value, group); }
void LCSetUserCfgStr(std::string_view key, std::string_view value, SettingsGroup group) { keep(key, value, group); }

void LCSetCurCfgGroup(std::string_view group) { session().get<CurrentGroup>().name = group; }

bool save_settings() {
    auto* settings = app().find<SettingsStore>();
    return settings && settings->save();
}
