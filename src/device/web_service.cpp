#include "device/web_service.h"

#include <utility>
#include <vector>

#include "base/log.h"
#include "base/owner.h"
#include "base/server_name.h"
#include "base/text.h"
#include "device/app_life.h"
#include "device/http.h"

namespace {

constexpr const char* kForm = "Content-Type: application/x-www-form-urlencoded";

using Field = std::pair<std::string_view, std::string>;

std::string make_form(std::initializer_list<Field> fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        if (!form.empty()) form += '&';
        form.append(name).append("=").append(value);  // as it is: that's how the service reads it
    }
    return form;
}

HttpRequest make_request(bool post, const std::string& url, const std::string& params, bool sign) {
    HttpRequest request{.url = url, .post = post};
    if (sign) request.headers = {kForm, "norvSign: " + getSignStr(params)};
    if (post) {
        request.body = params;
    } else if (!params.empty()) {
        request.url += "?" + params;
    }
    return request;
}

WebReply read_reply(const HttpReply& reply, UrlCoded twice) {
    if (!reply.ok()) return {};
    const std::string text = UrlDecode(reply.body);
    return {.arrived = true, .table = jsonDecode(text, twice), .text = text};
}

Subscription ask(HttpRequest request, WebCallback callback, UrlCoded twice = UrlCoded::No) {
    return send_http(std::move(request), [callback = std::move(callback), twice](const HttpReply& reply) {
        if (callback) callback(read_reply(reply, twice));
    });
}

void report(const std::string& url, std::initializer_list<Field> fields) {
    if (url.find("://") != url.npos) send_and_forget(make_request(true, url, make_form(fields), true));
}

/// What has happened before the player agreed. If he never does, nobody hears of it.
struct WaitingReports {
    std::vector<std::function<void()>> calls;
};

}  // namespace

WebIdentity& web_identity() { return session().get<WebIdentity>(); }

std::string getSignStr(const std::string& params) { return get_header_sign(params, web_identity().sign_key); }

Subscription JexHttpGetOrderID(bool post, const std::string& url, const std::string& params, WebCallback callback) {
    if (const auto& traces = web_identity().traces; traces && traces()) log_line("HttpGet", {{"url", url}});
    return ask(make_request(post, url, params, true), std::move(callback));
}

Subscription JexHttpGetUrlEncodeData(bool post, const std::string& url, const std::string& params, WebCallback callback,
                                     UrlCoded twice) {
    return ask(make_request(post, url, params, true), std::move(callback), twice);
}

Subscription JexHttpGetJsionTable(bool post, const std::string& url, const std::string& params, WebCallback callback) {
    return ask(make_request(post, url, params, false), std::move(callback));
}

void post_report_data(std::string_view key, std::string_view value, std::string_view others) {
    const WebIdentity& who = web_identity();
    auto& waiting = session().get<WaitingReports>().calls;
    if (who.must_agree && who.must_agree()) {
        return waiting.push_back([key = std::string(key), value = std::string(value), others = std::string(others)] {
            post_report_data(key, value, others);
        });
    }
    for (const auto& call : std::exchange(waiting, {})) call();
    report(get_url_help("reportData"), {{"ChanelID", who.channel},
                                        {"DeviceID", LCGetDeviceID()},
                                        {"LoginServerID", std::to_string(get_cur_svrid())},
                                        {"MyKey", std::string(key)},
                                        {"MyValue", std::string(value)},
                                        {"OSType", who.system},
                                        {"OtherArgs", std::string(others)},
                                        {"RoleID", std::to_string(who.role_id)},
                                        {"UserID", std::to_string(who.user_id)},
                                        {"sign_str", LCGetDeviceID()}});
}

void post_battle_detail(int64_t battle, const Json& mine, const Json& others) {
    const WebIdentity& who = web_identity();
    const Json detail = Json::Fields{{"myInfo", mine}, {"otherInfo", others}};
    report(get_url_help("reportBattle"), {{"BattleId", std::to_string(battle)},
                                          {"Detail", detail.dump()},
                                          {"LoginServerID", std::to_string(get_cur_svrid())},
                                          {"RoleID", std::to_string(who.role_id)},
                                          {"sign_str", LCGetDeviceID()}});
}

void post_last_join_server(int32_t server, std::string_view party) {
    const WebIdentity& who = web_identity();
    report(get_url_of("lastServer"), {{"channel", who.channel},
                                      {"guid", std::to_string(who.user_id)},
                                      {"server_id", std::to_string(server)},
                                      {"sign_str", LCGetDeviceID()},
                                      {"party_id", std::string(party)}});
}
