#include "app/update_check.h"

#include "app/base_config.h"
#include "app/version_file.h"
#include "base/log.h"
#include "base/owner.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/http.h"
#include "device/web_service.h"
#include "player/popups.h"

namespace {

struct QvCheckUpdate {
    bool found = false, skipped = false;
    Subscription request, page_request;
};

void take_answer(const HttpReply& reply) {
    if (reply.status != 200) return;
    log_line("QvCheckUpdate", "Cur Res Ver " + std::to_string(get_cur_res_ver()));
    const auto offer = read_version_file(reply.body, LCGetBuildVer(), get_cur_res_ver());
    session().get<QvCheckUpdate>().found = offer && offer->any();
}

void OnClickUpdateGame() {
    post_report_data("ResartGame", "KeyUpdateGame");
    LCExitGameApp(true);
}

}  // namespace

void try_update_check() {
    auto& checker = session().get<QvCheckUpdate>();
    if (!checker.found && !checker.skipped && !checker.request)
        checker.request = send_http({.url = get_verinf_url()}, take_answer);
}

/// Forgets what an earlier look has found, too, and no longer waits for one that is under way.
void skip_update_check() { session().get<QvCheckUpdate>() = {.skipped = true}; }

void show_update_msg() {
    const auto* checker = session().find<QvCheckUpdate>();
    if (!checker || !checker->found) return;
    const auto skip = [] { session().get<QvCheckUpdate>().found = false; };
    popups().openTipBox(
        {.text = "有新的更新，是否现在更新游戏？",
         .buttons = {{.name = "立即更新", .on_click = OnClickUpdateGame}, {.name = "暂不更新", .on_click = skip}},
         .locked = true});
}

void open_app_page(std::function<void()> then) {
    const auto open = [then = std::move(then)](const HttpReply& reply) {
        const std::string page = reply.status == 200 ? find_app_page(reply.body, LCGetBuildVer()) : "";
        browser_open_url(page.empty() ? get_notice_url() : page);
        then();
    };
    session().get<QvCheckUpdate>().page_request = send_http({.url = get_verinf_url(), .seconds = 5}, open);
}
