#include "app/client.h"

#include "app/root_node.h"
#include "base/owner.h"
#include "device/app_life.h"
#include "device/client_files.h"
#include "device/mailbox.h"
#include "engine/node_tree.h"
#include "net/connection.h"

Client::Client(const StageOptions& window, std::function<void()> begin) : stage_(window), begin_(std::move(begin)) {
    open_client_files();
    ticks_ = stage_.on_tick([this](double) { tick(); });
    begin_session();
}

Client::~Client() { end_session(); }

void Client::begin_session() {
    stage_.root().add(make_node<DORoruSCN>(stage_.frame()));
    begin_();
}

/// The screen goes first, since views use what the session holds.
void Client::end_session() {
    stage_.root().remove_children();
    NodeTree::end_frame();
    renew_session();
}

/// Before the tick's own callbacks, so that nobody who asked for a restart is still waiting for an answer.
void Client::tick() {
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
}
