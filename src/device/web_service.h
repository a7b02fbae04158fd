#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "base/json.h"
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
    int32_t server_id = 0;
};
WebIdentity& web_identity();  // the session's

inline std::string get_url_of(std::string_view api) { return web_identity().base_url + std::string(api); }
inline std::string get_url_help(std::string_view api) { return web_identity().report_url + std::string(api); }

Subscription JexHttpGetOrderID(bool post, const std::string& url, const std::string& params, WebCallback callback);
/// The same without a signature.
Subscription JexHttpGetJsionTable(bool post, const std::string& url, const std::string& params, WebCallback callback);
std::string getSignStr(const std::string& params);

std::string url_decode(std::string_view text);  // "+" stays "+"

// Reports are sent once and forgotten, whatever becomes of them.
void post_report_data(std::string_view key, std::string_view value, std::string_view others = {});
void post_battle_detail(int64_t battle, const Json& mine, const Json& others);
void post_last_join_server(int32_t server, std::string_view party);
