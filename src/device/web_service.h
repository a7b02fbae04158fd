#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "base/json_text.h"
#include "base/subscription.h"

/// The web service speaks forms ("channel=desk&page=1") that are signed with a key both sides know, and answers in
/// JSON with some characters written as %XX.
struct WebReply {
    bool arrived = false;  // no answer, or one with an error's status, leaves all else empty
    Json table;
    std::string text;
};
using WebCallback = std::function<void(const WebReply&)>;

/// Where the service is, and as whom this client speaks to it. The start fills the addresses out of the base
/// configuration, the login the ids.
struct WebIdentity {
    std::string base_url, report_url;
    std::string sign_key;
    std::string channel, system = "UnknownOS";
    int64_t user_id = 0, role_id = 0;
    std::function<bool()> traces;      // whether the log tells where requests go
    std::function<bool()> must_agree;  // whether the player has still to say yes: until then nothing is reported
};
WebIdentity& web_identity();  // the session's

inline std::string get_url_of(std::string_view api) { return web_identity().base_url + std::string(api); }
inline std::string get_url_help(std::string_view api) { return web_identity().report_url + std::string(api); }

/// Signed requests. The form goes as the body of a POST, or behind the address of a GET. The callback comes once, also
/// after a failure, unless the subscription has ended before.
Subscription JexHttpGetOrderID(bool post, const std::string& url, const std::string& params, WebCallback callback);
/// For answers whose JSON was written with %XX before the service did so once more.
Subscription JexHttpGetUrlEncodeData(bool post, const std::string& url, const std::string& params, WebCallback callback,
                                     UrlCoded twice = UrlCoded::No);
/// Without a signature.
Subscription JexHttpGetJsionTable(bool post, const std::string& url, const std::string& params, WebCallback callback);
std::string getSignStr(const std::string& params);

// Reports are sent once and forgotten, whatever becomes of them.
void post_report_data(std::string_view key, std::string_view value, std::string_view others = {});
void post_battle_detail(int64_t battle, const Json& mine, const Json& others);
void post_last_join_server(int32_t server, std::string_view party);
