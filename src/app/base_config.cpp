#include "app/base_config.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "app/debug.h"
#include "base/csv.h"
#include "base/files.h"
#include "base/game_text.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/server_name.h"
#include "base/text.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/installed.h"
#include "device/platform.h"
#include "device/settings.h"
#include "device/storage.h"
#include "device/web_service.h"
#include "engine/layout.h"
#include "net/packet_mgr.h"

namespace {

/// Where a developer's own servers are, when nobody has said anything else.
constexpr std::pair<const char*, const char*> kFallback[] = {
    {"CurResVer", "100"},
    {"BaseUrl", "http://127.0.0.1:8080/"},
    {"ReportUrl", "http://127.0.0.1:8080/"},
    {"NoticeUrl", "http://127.0.0.1:8080/notice"},
    {"VerInfUrl", "http://127.0.0.1:8080/files/VerInf.csv"},
    {"QvMsgOn", "1"},
    {"PackUrl", ""},
};

using Values = std::map<std::string, std::string, std::less<>>;

struct BaseConfig {
    BaseConfig() {
        read("tables/acfgqv.csv");
        if (read("dororu.csv") < 5) fall_back();
        // The word that brings up debug buttons lies in every copy of the game, so players' builds don't know it.
        if (!is_development_build()) values.erase("ChatCmd");
    }

    void fall_back() {
        log_line("StartEr", "[lostBaseCfg]");
        for (const auto& [key, value] : kFallback) values[key] = of_build[key] = value;
        for (const auto& [key, value] : values) {
            if (key != "SignKey" && key != "ChatCmd") log_line("BaseCfg", {{key, value}});
        }
    }

    int read(std::string_view name) {
        int rows = 0;
        for (const auto& [file, downloaded] : layers_of(name)) {
            JexCsvUtil csv;
            rows += csv.LoadCsvBuffer(read_file(file));
            for (int i = 0; i < csv.rows(); ++i) {
                const std::string key = csv.GetString(i, "qvkey");
                if (key.empty()) continue;
                values[key] = csv.GetString(i, "value");
                if (!downloaded) of_build[key] = values[key];
            }
        }
        return rows;
    }

    Values values, of_build;
    std::string build_before;
};

BaseConfig& config() { return session().get<BaseConfig>(); }

std::string value_of(const Values& values, std::string_view key) {
    const auto found = values.find(key);
    return found == values.end() ? std::string() : found->second;
}

/// The key is no part of the sources: it comes with a deployment's own configuration, or from the environment.
std::string find_sign_key() {
    const char* given = std::getenv("CASTLE_SIGN_KEY");
    return given && *given ? given : get_base_cfg_value("SignKey");
}

/// A new build brings its own resources, so what was installed over the old one's doesn't count any more.
void look_at_build() {
    config().build_before = LCGetUserCfgStr("AppVer", "", "");
    if (config().build_before == LCGetBuildVer()) return;
    LCSetUserCfgStr("AppVer", LCGetBuildVer(), "");
    write_res_ver(0);
}

}  // namespace

std::string get_base_cfg_value(std::string_view key) { return value_of(config().values, key); }
std::string get_build_cfg_value(std::string_view key) { return value_of(config().of_build, key); }

bool is_base_cfg_on(std::string_view key, bool fallback) {
    const std::string value = get_base_cfg_value(key);
    return value.empty() ? fallback : value == "1";
}

std::string get_pack_url() {
    const bool lacks_parts = get_build_cfg_value("PackUrl").size() >= 3;  // no update changes that
    const std::string url = get_base_cfg_value("PackUrl");
    return lacks_parts && url.size() >= 3 ? url : "";
}

std::string get_notice_url() { return get_base_cfg_value("NoticeUrl") + "?channel=" + get_channel_type(); }

std::string get_channel_type() {
    const std::string chosen = is_development_build() ? get_base_cfg_value("Channel") : "";
    return chosen.empty() ? channel_sdk().get_channel_id() : chosen;
}

std::string get_login_img() {
    const std::string path = get_base_cfg_value("LoginBKG");
    return path.size() > 3 ? path : "";
}

/// Here an empty value does count: it says no, and the saved switch isn't asked.
bool is_use_uiqv() {
    return config().values.contains("QvUIOn") ? is_base_cfg_on("QvUIOn") : LCGetUserCfgBool("QvUIOn");
}

bool rand_acc_on() { return is_development_build() || is_base_cfg_on("QvAcOn"); }

bool is_development_build() { return !this_build().for_players; }

int32_t get_cur_res_ver() {
    const auto number = [](const std::string& text) { return static_cast<int32_t>(to_integer(text).value_or(0)); };
    return std::max(number(get_build_cfg_value("CurResVer")), number(LCReadFromBuild(kInstalledVersion)));
}

bool write_res_ver(int32_t version) {
    return LCWriteToBuild(version < 1 ? "" : std::to_string(version), kInstalledVersion);
}

const std::string& get_pre_ver() { return config().build_before; }

void SetGSwitchOn(bool on) { LCSetUserCfgBool("SwicthOn", on, ""); }
bool GetGSwitchOn() { return LCGetUserCfgBool("SwicthOn", false, ""); }

void apply_base_config() {
    look_at_build();
    set_language(LCGetUserCfgStr("CurLngSet", "Z20Text", ""));
    load_csv_language_text("txt1000");
    prefer_own_layouts(is_use_uiqv());
    set_msg_debug(is_base_cfg_on("QvMsgOn"));

    WebIdentity& identity = web_identity();
    identity.base_url = get_base_cfg_value("BaseUrl");
    identity.report_url = get_base_cfg_value("ReportUrl");
    identity.sign_key = find_sign_key();
    identity.traces = debug_on;
    identity.channel = get_channel_type();
    identity.system = make_platform_inf();
    // Whoever played here last, for the reports until somebody logs in.
    set_cur_svrid(LCGetUserCfgInt("LastSvrID", 0, ""));
    identity.user_id = LCGetUserCfgInt("LastUserID", 0, "");
}
