#include "app/client.h"

#include <cstdlib>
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
#include "device/mailbox.h"
#include "device/package_list.h"
#include "device/web_service.h"
#include "engine/action.h"
#include "engine/node_tree.h"
#include "engine/picture.h"
#include "engine/touch_catcher.h"
#include "net/connection.h"

namespace {

/// Pictures are large while they are unpacked. Without this the C library would keep that memory for later: twice as
/// much as the client needs.
void give_memory_back() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
#endif
}

}  // namespace

Client::Client(const StageOptions& window, std::function<void()> begin) : stage_(window), begin_(std::move(begin)) {
    give_memory_back();
    open_client_files();
    stage_.set_background({});
    ticks_ = stage_.on_tick([this](double dt) { tick(dt); });
    background_ = stage_.on_background([this](bool in_background) { enter_background(in_background); });
    begin_session();
}

Client::~Client() {
    post_report_data("ReleaseAppDelegate", "");
    end_session();
}

void Client::begin_session() {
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

/// Before the tick's own callbacks, so that after somebody has asked for a restart nothing old is heard any more.
void Client::tick(double dt) {
    switch (take_app_request()) {
        case AppRequest::None: break;
        case AppRequest::Restart:
            end_session();
            begin_session();
            break;
        case AppRequest::Exit: stage_.quit(); break;
    }
    poll_device();
    jex_net().poll();
    if (auto* parts = session().find<QvPckDwnMgr>()) parts->update(dt);
}

void Client::enter_background(bool in_background) {
    post_report_data(in_background ? "EnterBackground" : "EnterForeground", "");
    in_background ? PauseAudioEngine() : ResumeAudioEngine();
    events().raise(EVN_IN_BACKGROUND, in_background);
    poll_device();  // the system may end the app at any moment
}
