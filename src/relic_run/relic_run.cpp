#include "relic_run/relic_run.h"

#include "app/on_message.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/tab_scene.h"
#include "debug/gm.h"
#include "relic_run/reds.h"
#include "relic_run/screen/main_screen.h"
#include "tables/system_ids.h"

namespace {

void check_run(const QvYJSvrInf& record, int32_t reset_flag) {
    create_yj_check().update_yij_data(record, reset_flag);
    dispatcher_yj_red_evn();
}

}  // namespace

void add_relic_run() {
    get_main_ctrl().add(SID_CSD, [](const OpenRequest&) { create_yiji_main(); });
    add_relic_run_reds();
    IS_MYSTERY_CAVE.answer([](int32_t cave) {
        load_all_yiji_csv();
        return get_cave_yj_data(cave) != nullptr;
    });
    on_game_world([](BaseNode& run) {
        run.listen(LORD_TAB_SHOWN, dispatcher_yj_red_evn);
        on_message(run, [](const QvYJSCInit& told) { check_run(told.mYJiInf, told.mYJiRst); });
        on_message(run, [](const QvYJSCReset& told) { check_run(told.mYJiInf, 0); });
    });
}
