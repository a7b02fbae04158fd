#include "relic_run/relic_run.h"

#include "app/on_message.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/hub/tab_scene.h"
#include "common/kit/toast.h"
#include "debug/gm.h"
#include "relic_run/model/run.h"
#include "relic_run/reds.h"
#include "relic_run/screen/main_screen.h"
#include "tables/relic_run/ids.h"

namespace {

void check_run(const QvYJSvrInf& record, int32_t reset_flag) {
    create_yj_check().update_yij_data(record, reset_flag);
    dispatcher_yj_red_evn();
}

void take_results(const QvYJSCEvent& results) {
    if (results.mCodeEvn != 0) show_tips_pop(1209, "操作失败");
    RoomGains gains = relic_run().apply_yij_events_param(results);
    for (const auto& items : gains.items) show_room_items(items), events().raise(EVN_CNY_REFNUM);
    events().raise(EVN_MSG_758, {{results.mMapLv, results.mLvIdx}, results.mCodeEvn, std::move(gains.cards)});
}

}  // namespace

void add_relic_run() {
    get_main_ctrl().add(SID_CSD, [](const OpenRequest&) { create_yiji_main(); });
    add_relic_run_reds();
    keep_known(QvYJCSInit{}, {.at_start = 0.22});
    IS_MYSTERY_CAVE.answer([](int32_t cave) {
        load_all_yiji_csv();
        return get_cave_yj_data(cave) != nullptr;
    });
    on_game_world([](BaseNode& run) {
        run.listen(LORD_TAB_SHOWN, dispatcher_yj_red_evn);
        on_message(run, [](const QvYJSCInit& told) { check_run(told.mYJiInf, told.mYJiRst); });
        on_message(run, [](const QvYJSCReset& told) { check_run(told.mYJiInf, 0); });
        // The player may have left before a room's answer comes.
        on_message(run, [](const QvYJSCFieldOP& room) { events().raise(EVN_MSG_748, relic_run().take(room)); });
        on_message(run, take_results);
    });
}
