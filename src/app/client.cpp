#include "app/client.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "app/base_config.h"
#include "app/events.h"
#include "app/root_node.h"
#include "app/sounds.h"
#include "base/owner.h"
#include "device/app_life.h"
#include "device/client_files.h"
#include "device/installed.h"
#include "device/mailbox.h"
#include "device/package_list.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "engine/action.h"
#include "engine/node_tree.h"
#include "engine/picture.h"
#include "engine/touch_catcher.h"
#include "net/connection.h"

namespace {

/// Pictures are large while they are unpacked. Without this the C library would keep that memory for later: twice as
/// much as the client needs. It would also keep some for each thread that ever ran.
void give_memory_back() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    mallopt(M_ARENA_MAX, 2);
#endif
}

void onEnterBackground() {
    PauseAudioEngine();
    events().raise(EVN_IN_BACKGROUND, true);
    post_report_data("EnterBackground", "");
    save_settings();  // the system may end the app at any moment
}

void onEnterForeground() {
    post_report_data("EnterForeground", "");
    ResumeAudioEngine();
    events().raise(EVN_IN_BACKGROUND, false);
}

}  // namespace

Client::Client(const StageOptions& window, std::function<void()> begin) : stage_(window), begin_(std::move(begin)) {
    give_memory_back();
    open_client_files();
    drop_unfinished_downloads();
    stage_.set_background({});
    ticks_ = stage_.on_tick([this](double dt) { tick(dt); });
    background_ = stage_.on_background([](bool gone) {
        if (gone) {
            onEnterBackground();
        } else {
            onEnterForeground();
        }
    });
    run_game_app();
}

Client::~Client() {
    post_report_data("ReleaseAppDelegate", "");
    end_session();
}

void Client::run_game_app() {
    apply_base_config();
    Node& root = stage_.root().add(make_node<DORoruSCN>(stage_.frame()));

    // Whoever still hammers on the last session's button doesn't hit the new one's.
    Widget& pause = root.add(make_node<TouchCatcher>(), 1'000'000);
    pause.run(sequence({wait(0.5), remove_self()}));
    begin_();
}

/// The screen goes first, since views use what the session holds.
void Client::end_session() {
    stage_.root().remove_children();
    NodeTree::end_frame();
    renew_session();
    drop_unused_pictures();
}

/// Each of these steps may ask for a restart or the end; the next one then belongs to the new session already.
void Client::tick(double dt) {
    obey_request();
    poll_device();
    obey_request();
    jex_net().poll();
    obey_request();
    if (auto* parts = session().find<QvPckDwnMgr>()) parts->update(dt);
}

void Client::obey_request() {
    switch (take_app_request()) {
        case AppRequest::None: break;
        case AppRequest::Restart:
            end_session();
            run_game_app();
            break;
        case AppRequest::Relaunch: stage_.quit(kRelaunch); break;
        case AppRequest::Exit: stage_.quit(); break;
    }
}
