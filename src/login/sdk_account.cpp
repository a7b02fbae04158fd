#include "login/sdk_account.h"

#include "app/base_config.h"
#include "base/format.h"
#include "base/random.h"
#include "device/app_life.h"
#include "device/digest.h"
#include "device/settings.h"

std::string make_sdk_form(const Json& account) {
    const std::string type = account["Type"].as_text(), channel = get_channel_type();
    const auto text = [&](const char* key) { return account[key].as_text(); };
    if (type == "PZ" || type == "DORAVEN") {
        const std::string own = type == "PZ" ? text("PzChanel") : "";
        return format_text("uid=%s&channel=%s&token=%s",
                           {text("uid"), own.empty() || own == "0" ? channel : own, text("gametoken")});
    }
    if (type == "Vorim") {
        return format_text("uid=%s&channel=%s&sign_str=%s", {text("uid"), channel, LCGetDeviceID()});
    }
    return format_text("appid=%s&uid=%s&channel=%s&time=%d&token=%s&sessid=%s&sign_str=%s",
                       {text("appid"), text("uid"), channel, account["time"].integer(), text("gametoken"),
                        text("sessid"), LCGetDeviceID()});
}

OwnParty own_party() {
    const std::string configured = is_development_build() ? get_base_cfg_value("PartyID") : "";
    if (!configured.empty()) return {configured};
    if (const std::string known = LCGetUserCfgStr("PartyUID", "", ""); !known.empty()) return {known};
    const std::string made =
        rand_acc_on() ? md5(LCGetDeviceID() + std::to_string(LCRandAB(10000, 99999))) : LCGetDeviceID();
    LCSetUserCfgStr("PartyUID", made, "");
    return {made, true};
}
