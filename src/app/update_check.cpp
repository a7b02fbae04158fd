#include "app/update_check.h"

#include "app/base_config.h"
#include "app/version_file.h"
#include "base/owner.h"
#include "device/app_life.h"
#include "device/http.h"
#include "device/web_service.h"
#include "player/popups.h"

namespace {

struct QvCheckUpdate {
    bool found = false;
    Subscription request;
};

void take_answer(const HttpReply& reply) {
    const auto offer = read_version_file(reply.body, LCGetBuildVer(), get_cur_res_ver());
    session().get<QvCheckUpdate>().found = reply.status == 200 && offer && offer->any();
}

void OnClickUpdateGame() {
    post_report_data("ResartGame", "KeyUpdateGame");
    LCExitGameApp(true);
}

}  // namespace

void try_update_check() {
    auto& checker = session().get<QvCheckUpdate>();
    if (!checker.found && !checker.request) checker.request = send_http({.url = get_verinf_url()}, take_answer);
}

void show_update_msg() {
    const auto* checker = session().find<QvCheckUpdate>();
    if (!checker || !checker->found) return;
    const auto skip = [] { session().get<QvCheckUpdate>().found = false; };
    popups().openTipBox(
        {.text = "有新的更新，是否现在更新游戏？",
         .buttons = {{.name = "立即更新", .on_click = OnClickUpdateGame}, {.name = "暂不更新", .on_click = skip}},
         .locked = true});
}
