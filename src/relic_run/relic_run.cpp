#include "relic_run/relic_run.h"

#include "app/on_message.h"
#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"
#include "relic_run/run_state.h"

void add_relic_run() {
    on_game_world([](BaseNode& run) {
        run.listen(LORD_TAB_SHOWN, dispatcher_yj_red_evn);
        on_message(run, [](const QvYJSCInit& told) {
            relic_run_state() = told.mYJiInf;
            dispatcher_yj_red_evn();
        });
    });
}
