/*
 * Passes the client's wishes to the installed SDK by method name, and turns the messages that come
 * back into EVN_SDK events. A call's result says only whether it was taken; the outcome arrives
 * through NtfApplySdkEvn. Around this a login flag is kept in the session, and the start and end
 * of a payment are announced as EVN_PAYING.
 */
#include "device/channel_sdk.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/log.h"
#include "base/owner.h"

namespace {

// The names that are let through; any other is logged and dropped. The array's length is part of
// its type and must grow with a new entry.
constexpr std::array<std::pair<std::string_view, SdkNews>, 8> kNews = {{
    {"sdkInit", SdkNews::Init},
    {"sdkLogin", SdkNews::Login},
    {"sdkLogout", SdkNews::Logout},
    {"sdkExit", SdkNews::Exit},
    {"sdkSwitch", SdkNews::Switch},
    {"sdkPayEnd", SdkNews::PayEnd},
    {"sdkRealName", SdkNews::RealName},
    {"SwitchServer", SdkNews::SwitchServer},
}};

struct Installed {
    // Starts as the plain ChannelSdk, which refuses each call. channel_sdk() dereferences it
    // unchecked, so it must never be set to null.
    std::shared_ptr<ChannelSdk> sdk = std::make_shared<ChannelSdk>();
};

/// Ends with the session: back at the login nobody is paying any more.
struct Showing {
    bool login = false;
};

void set_paying(bool paying) { events().raise(EVN_PAYING, paying); }

// Gives an object in each case: an empty one for text under two characters, the parsed one for a
// JSON object, and otherwise the raw text under "mParam", as for the number 12.
Json read_parameter(const std::string& text) {
    if (text.size() < 2) return Json::Fields{};
    auto read = Json::parse(text);
    return read && read->is_object() ? std::move(*read) : Json::Fields{{"mParam", text}};
}

}  // namespace

bool ChannelSdk::call(std::string_view, const std::string&) { return false; }

bool ScriptedSdk::call(std::string_view method, const std::string& argument) {
    // Noted before the script runs, so a refused call can be seen too.
    last_method = method;
    last_argument = argument;
    return script && script(method, argument);
}

ChannelSdk& channel_sdk() { return *app().get<Installed>().sdk; }
void set_channel_sdk(std::shared_ptr<ChannelSdk> sdk) { app().get<Installed>().sdk = std::move(sdk); }

void NtfApplySdkEvn(std::string_view name, const std::string& text) {
    const auto known = std::ranges::find(kNews, name, &decltype(kNews)::value_type::first);
    if (known == kNews.end()) return log_line("NtfApplySdkEvn", {{"name", name}}, "unknown");
    // The flag falls before the event is raised, so a handler that asks is_sdk_show() finds the
    // login over.
    if (known->second == SdkNews::Login) session().get<Showing>().login = false;
    if (known->second == SdkNews::PayEnd) set_paying(false);
    events().raise(EVN_SDK, {known->second, read_parameter(text)});
}

bool init_qv_channel_sdk() { return channel_sdk().call("start_sdk_init", ""); }
bool init_only_sdk() { return channel_sdk().call("only_sdk_init", ""); }
bool switch_game_account() { return channel_sdk().call("sdk_switch_account", ""); }

bool update_qv_role(const Json& role) {
    log_line("update_qv_role", role.dump());
    return channel_sdk().call("update_sdk_role", role.dump());
}

bool call_sdk_func(std::string_view method) {
    return channel_sdk().call("call_sdk_func", Json(Json::Fields{{"mothed", method}}).dump());  // as the SDK spells it
}

bool start_qv_sdk_login() {
    bool& showing = session().get<Showing>().login;
    showing = true;  // before the call: the answer may come inside it
    if (channel_sdk().call("start_sdk_login", "")) return true;
    // The call wasn't taken, so no answer would come to clear the flag.
    showing = false;
    return false;
}

bool start_qv_pay(Json payment) {
    if (payment["Amount"].number() >= 1 && !payment["MyBill"].text().empty()) {
        payment.set("IsTest", 1);
        // Raised before the call, because a PayEnd may come inside it; the other way round, paying
        // would stay on.
        set_paying(true);
        if (channel_sdk().call("sdk_pay", payment.dump())) return true;
    }
    // Also reached without an amount of at least 1 or a bill, so listeners may hear false with no
    // true before it.
    set_paying(false);
    return false;
}

bool is_sdk_show() { return session().get<Showing>().login; }
