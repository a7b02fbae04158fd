#include "login/server_pages.h"

#include "app/base_config.h"
#include "base/format.h"
#include "device/app_life.h"
#include "device/web_service.h"

namespace {

constexpr int64_t kServersOfPage = 50;

ServerPage read_page(const WebReply& reply) {
    const Json& data = reply.table["data"];
    if (!reply.arrived || reply.table["retCode"].integer() != 1) {
        return {.result = ServerPage::Refused, .retMsg = reply.table["retMsg"].as_text()};
    }
    if (!data["data"].is_list()) return {.result = ServerPage::Empty};
    ServerPage page{.result = ServerPage::Arrived,
                    .pages = static_cast<int>((data["count"].integer() + kServersOfPage - 1) / kServersOfPage)};
    for (const Json& entry : data["data"].list()) {
        if (ServerItem server = safe_server_item(entry); server.wholeid > 0) page.servers.push_back(std::move(server));
    }
    return page;
}

}  // namespace

Subscription ask_for_servers(int page, std::function<void(const ServerPage&)> callback) {
    const std::string form = format_text("channel=%s&page=%d&sign_str=%s", {get_channel_type(), page, LCGetDeviceID()});
    return JexHttpGetOrderID(false, get_url_of("getAreas"), form,
                             [callback = std::move(callback)](const WebReply& reply) { callback(read_page(reply)); });
}
