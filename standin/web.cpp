#include "standin/web.h"

#include <httplib.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "base/json.h"
#include "device/app_life.h"
#include "device/digest.h"
#include "standin/battle_details.h"
#include "standin/web_counter.h"

namespace {

constexpr int kFirstServer = 11, kServers = 64, kServersOfPage = 50;  // players count the zones from the second ten on

constexpr const char* kNews = R"(<!doctype html><title>公告</title>
<h1>晨光城开门了</h1>
<p>城门六点开，晚上不关。钥匙只有一把，别复制。</p>
<h2>这个星期</h2>
<ul><li>云上港来了新的船，水手们还没想起自己的名字。</li><li>果仁林的松鼠又多存了一百颗。</li>
<li>打铁街的炉子修好了，锤子声会持续到周日。</li></ul>
<h2>修好的地方</h2>
<ul><li>巨魔不再卡在城门里。</li><li>法师的眼镜不会再从胡子里掉出来。</li></ul>
<h2>给新来的城主</h2>
<p>英雄站在墙上，士兵从门里出去。你不在的时候他们也守着，回来记得收下他们捡到的东西。</p>
<p>灰潮还在墙外。先吃饭，再上墙。</p>)";

/// What the service knows of the account. A copy, since it works beside the main thread.
struct WebAccount {
    int64_t user_id;
    int32_t server_id, server_opened;
};

Json success(Json data) { return Json::Fields{{"retCode", 1}, {"data", std::move(data)}}; }

Json server_entry(const WebAccount& account, int number) {
    constexpr std::array kNames = {"晨光城", "灯笼巷", "云上港", "果仁林", "打铁街", "白塔桥", "风车坡", "星砂湾"};
    constexpr int kHot = 1, kFull = 2, kNew = 3, kMaintenance = 4;
    const bool recent = number > kServers - 3;
    const int state = recent ? kNew : number % 7 == 0 ? kMaintenance : number % 3 == 0 ? kFull : kHot;
    const int id = kFirstServer + number - 1;
    return Json::Fields{{"wholeid", id},
                        {"wholename", std::to_string(number) + "区 " + kNames[(number - 1) % kNames.size()]},
                        {"wholestat", state},
                        {"hot", recent ? 1 : 0},
                        {"open_time", account.server_opened + (id - account.server_id) * 86'400}};
}

Json account_reply(const WebAccount& account, int login_port) {
    const Json last = server_entry(account, std::max(account.server_id - kFirstServer, 0) + 1);
    return success(Json::Fields{{"data", Json::Fields{{"UserId", account.user_id},
                                                      {"AuthToken", "desk"},
                                                      {"LastServerId", last["wholeid"]},
                                                      {"LastServerName", last["wholename"]},
                                                      {"LastServerStatus", last["wholestat"]},
                                                      {"White", 0},
                                                      {"LoginIp", "127.0.0.1"},
                                                      {"LoginPort", login_port}}}});
}

Json list_of_servers(const WebAccount& account, int page) {
    Json servers = Json::List{};
    const int before = (std::max(page, 1) - 1) * kServersOfPage;
    for (int number = before + 1; number <= std::min(before + kServersOfPage, kServers); ++number) {
        servers.add(server_entry(account, number));
    }
    return success(Json::Fields{{"count", kServers}, {"data", std::move(servers)}});
}

int64_t number_in(const httplib::Request& form, const char* field) {
    return std::atoi(form.get_param_value(field).c_str());
}

std::string query_of(const httplib::Request& request) {
    const size_t mark = request.target.find('?');
    return mark == request.target.npos ? "" : request.target.substr(mark + 1);
}

}  // namespace

struct WebService::Inside {
    using Request = httplib::Request;
    using Response = httplib::Response;

    httplib::Server server;
    int port = 0;
    std::thread thread;

    mutable std::mutex mutex;
    std::map<std::string, std::string> files, replies;
    std::string last_report;
    std::shared_ptr<BattleDetails> battles;
    std::map<std::string, std::vector<std::string>> asked;  // by function or file: the forms
    std::atomic<int> trouble = 0;

    /// One function of the service; only forms with the right signature get an answer.
    void serve(const std::string& name, std::function<Json(const Request&)> answer) {
        const auto handler = [this, name, answer](const Request& request, Response& response) {
            const std::string form = request.method == "POST" ? request.body : query_of(request);
            if (request.get_header_value("norvSign") != get_header_sign(form, WebService::sign_key())) {
                response.status = 403;
                return;
            }
            note(name, form);
            const std::string reply = own_reply(name);
            if (reply == kLost) {
                answer(request);
                response.status = 504;
                return;
            }
            response.set_content(reply.empty() ? answer(request).dump() : reply, "application/json");
        };
        server.Post("/" + name, handler);
        server.Get("/" + name, handler);
    }

    void serve_counter(std::shared_ptr<WebCounter> counter) {
        serve("getUserVoucher", [=](const Request&) {
            return success(Json::Fields{{"data", Json::Fields{{"Voucher", counter->balance()}}}});
        });
        serve("getOrderId", [=](const Request& form) {
            const auto cents = static_cast<int32_t>(number_in(form, "money") * 100);
            return counter->order({number_in(form, "grade_id"), cents, form.get_param_value("extend")});
        });
        serve("useCashPay", [=](const Request& form) {
            return counter->pay_with_points(form.get_param_value("order_id"), number_in(form, "money"));
        });
        serve("useVoucherPay", [=](const Request& form) {
            return counter->pay_from_balance(form.get_param_value("order_id"), number_in(form, "money"));
        });
        serve("useGift", [=](const Request& form) { return counter->redeem(form.get_param_value("gift_code")); });
    }

    void note(const std::string& name, const std::string& form) {
        const std::scoped_lock lock(mutex);
        asked[name].push_back(form);
    }

    std::string own_reply(const std::string& function) const {
        const std::scoped_lock lock(mutex);
        const auto found = replies.find(function);
        return found == replies.end() ? "" : found->second;
    }

    void serve_file(const Request& request, Response& response) {
        note(request.matches[1], "");
        const std::scoped_lock lock(mutex);
        const auto found = files.find(request.matches[1]);
        if (found == files.end()) {
            response.status = 404;
        } else {
            response.set_content(found->second, "application/octet-stream");
        }
    }

    Json take_report(const Request& request) {
        const std::scoped_lock lock(mutex);
        last_report = request.body;
        if (request.has_param("Detail"))
            battles->keep(request.get_param_value("BattleId"), request.get_param_value("Detail"));
        return success({});
    }

    Json battle_detail(const Request& request) const {
        const std::string detail = battles->find(request.get_param_value("BattleId"));
        return detail.empty() ? success({}) : success(detail);
    }
};

WebService::WebService(const Account& player, int login_port) : inside_(std::make_unique<Inside>()) {
    const WebAccount account{player.user_id, player.server_id, player.server_opened};
    Inside& in = *inside_;
    for (const char* login : {"getGameUid", "getSdkUid"}) {
        in.serve(login, [=](const auto&) { return account_reply(account, login_port); });
    }
    in.serve("getAreas", [=](const auto& request) {
        return list_of_servers(account, std::atoi(request.get_param_value("page").c_str()));
    });
    in.serve_counter(web_counter_of(player));
    in.battles = battle_details_of(player);
    for (const char* report : {"reportData", "reportBattle", "lastServer"}) {
        in.serve(report, [&in](const auto& request) { return in.take_report(request); });
    }
    in.serve("getBattleDetail", [&in](const auto& request) { return in.battle_detail(request); });
    in.server.Get("/files/(.+)", [&in](const auto& request, auto& response) { in.serve_file(request, response); });
    in.server.Get("/notice",
                  [](const auto&, auto& response) { response.set_content(kNews, "text/html; charset=utf-8"); });
    in.server.set_pre_routing_handler([&in](const auto&, auto& response) {
        if (in.trouble == 0) return httplib::Server::HandlerResponse::Unhandled;
        response.status = in.trouble;
        return httplib::Server::HandlerResponse::Handled;
    });
    in.server.set_keep_alive_max_count(1);  // a line that is kept open would put off the end
    set_file("VerInf.csv", "AppVer,ResVer,ResUrl,AppUrl\n");

    in.port = in.server.bind_to_any_port("127.0.0.1");
    in.thread = std::thread([&in] { in.server.listen_after_bind(); });
    while (!in.server.is_running()) std::this_thread::yield();  // `stop` before that would be lost
}

WebService::~WebService() {
    inside_->server.stop();
    inside_->thread.join();
}

std::string WebService::address() const { return "http://127.0.0.1:" + std::to_string(inside_->port) + "/"; }

const std::string& WebService::sign_key() {
    static const std::string key = random_digits(16);
    return key;
}

std::string WebService::base_config() const {
    const std::string here = address();
    return "qvkey,value\nCurResVer,100\nBaseUrl," + here + "\nReportUrl," + here + "\nNoticeUrl," + here +
           "notice\nVerInfUrl," + here + "files/VerInf.csv\nPackUrl,\nSignKey," + sign_key() + "\n";
}

void WebService::set_file(const std::string& name, std::string content) {
    const std::scoped_lock lock(inside_->mutex);
    inside_->files[name] = std::move(content);
}

void WebService::set_trouble(int status) { inside_->trouble = status; }

void WebService::set_reply(const std::string& function, std::string json) {
    const std::scoped_lock lock(inside_->mutex);
    inside_->replies[function] = std::move(json);
}

std::string WebService::last_report() const {
    const std::scoped_lock lock(inside_->mutex);
    return inside_->last_report;
}

std::vector<std::string> WebService::asked(const std::string& name) const {
    const std::scoped_lock lock(inside_->mutex);
    return inside_->asked[name];
}
