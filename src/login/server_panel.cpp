#include "login/server_panel.h"

#include "app/sounds.h"
#include "base/clock.h"
#include "base/game_text.h"
#include "engine/button.h"
#include "engine/label.h"
#include "login/server_list.h"
#include "login/server_pages.h"
#include "login/server_state.h"
#include "net/login_inf.h"
#include "player/popups.h"

namespace {

constexpr double kStateInterval = 5;  // seconds
constexpr int kPanelRequest = 1;

}  // namespace

QvLgnServer::QvLgnServer(Enter enter)
    : ui_(load<CurrentServerLayout>()), enter_(std::move(enter)), mNxtTime(game_clock().steady() + kStateInterval) {
    set_name("SvrsAll");
    set_touch_enabled(true);
    agreement_ = &ui_.agreement->add(make_node<QvXieYiLgn>());
    ui_.box->on_click([this] { on_change_server(); });
    ui_.enter->on_click([this] { OnClickAdventureBTN(); });
    show_last_login_server();
}

void QvLgnServer::show_last_login_server() {
    const QvLoginInf& login = get_qvlogin_inf();
    show_server_state(login.mLastSvrSt, *ui_.staServer, *ui_.staName);
    for (Node* state : {static_cast<Node*>(ui_.staServer), static_cast<Node*>(ui_.staName)}) {
        state->set_visible(login.mLastSvrID > 0);
    }
    ui_.nameSvr->set_text(login.mLastSvrID > 0 ? login.mLastSvrNm : get_game_text(1091, "请选择服务器"));
}

void QvLgnServer::on_change_server() {
    play_public_click_sound();
    show_view(Layer::Top, make_node<QvLgnChange>(QvLgnChange::For::Login, [self = Weak<QvLgnServer>(this)] {
                  if (self) self->show_last_login_server();
              }));
}

void QvLgnServer::OnClickAdventureBTN() {
    if (!agreement_->is_agreed()) return show_tips_pop("请阅读下面协议并勾选");
    if (get_qvlogin_inf().mLastSvrID < 1) return on_change_server();
    if (!is_sta_open()) {
        popups().openTipBox({.text = "服务器维护中，请稍后再试或选择其它服", .buttons = {{}}, .locked = true});
        return requre_server_list();
    }
    start_enter_game_step();
}

void QvLgnServer::start_enter_game_step() {
    ui_.enter->set_dimmed(true);
    ui_.enter->set_touch_enabled(false);  // any box ends the lock over the screen, while the login goes on
    ui_.box->set_touch_enabled(false);
    agreement_->set_visible(false);  // the bar takes its place
    QvProgBar& bar = QvProgBar::add_to(*this);
    bar.set_tip1_text(get_game_text(96000011, "正在构建游戏世界中..."));
    bar.set_tip2_text(get_game_text(96000012, "正在进入游戏，请稍后..."));
    bar.set_prog_percent(0);
    enter_([bar = Weak<QvProgBar>(&bar)](double left, double full) {
        if (bar) bar->set_prog_percent(100 - 100 * left / full);
    });
}

/// The maintenance may be over. Only the first page is asked for: there are the servers that most people play on.
void QvLgnServer::requre_server_list() {
    if (game_clock().steady() < mNxtTime) return;
    mNxtTime = game_clock().steady() + kStateInterval;
    hold(ask_for_servers(1, [this](const ServerPage& page) { on_response_server_list(page); }), kPanelRequest);
}

void QvLgnServer::on_response_server_list(const ServerPage& page) {
    QvLoginInf& login = get_qvlogin_inf();
    for (const ServerItem& server : page.servers) {
        if (server.wholeid == login.mLastSvrID) login.mLastSvrSt = server.wholestat;
    }
    show_last_login_server();
}
