#include "login/game_server.h"

#include <algorithm>
#include <cmath>

#include "app/base_config.h"
#include "app/events.h"
#include "app/timers.h"
#include "base/clock.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "net/line_events.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "protocol/login.h"

namespace {

constexpr double kTryInterval = 1;  // seconds
constexpr int kLoginTries = 100, kGameTries = 30;
constexpr double kLongestSeries = 180;                     // of tries
constexpr double kFirstPatience = 10, kMostPatience = 30;  // for the welcome
constexpr double kMostPause = 8;

/// Stands where the game server lets the player in: only then was a try good. A line that closes before, or on which
/// nothing is said, is dialled anew, more and more rarely or with more and more patience.
class GameDoor {
public:
    void begin() {
        ++number_;
        in_ = false;
        series_ = {.since = game_clock().steady()};
    }
    void opened(int dials) {
        series_.dials += dials;
        later(std::min((1 + series_.silent) * kFirstPatience, kMostPatience), [this] {
            ++series_.silent;
            dial();
        });
    }
    void closed() {
        if (!in_) later(std::min(std::exp2(series_.closed++), kMostPause), [this] { dial(); });
    }

private:
    /// Unless something else has happened by then.
    void later(double seconds, std::function<void()> call) {
        add_common_timer(seconds, [this, call = std::move(call), number = ++number_] {
            if (number == number_) call();
        });
    }
    void dial() {
        const auto game = jex_net().GetNet(NET_GAME);
        if (!game) return;
        const bool too_long = game_clock().steady() >= series_.since + kLongestSeries;
        if (series_.dials >= kGameTries || too_long) return connect_time_out();
        game->SetTryArgs(kTryInterval, kGameTries - series_.dials);
        game->ReconnectServer();
    }
    void welcomed() {
        ++number_;
        in_ = true;
        if (const auto game = jex_net().GetNet(NET_GAME)) game->SetTryArgs(kTryInterval, kGameTries);
    }

    struct Series {
        double since = 0;
        int dials = 0, closed = 0, silent = 0;
    } series_;
    bool in_ = false;
    int number_ = 0;
    Subscription answers_ = events().on(EVN_ANSWERED, [this](const int& asked) {
        if (asked == JxMsgLgnBlockCS::kId) welcomed();
    });
    Subscription ends_ = events().on(EVN_LINE_LOST, [this] {
        if (!in_) return;
        begin();
        if (!get_battle_world()) dial();  // later on the heartbeat does
    });
    // Whoever has been away hasn't tried meanwhile.
    Subscription returns_ = events().on(EVN_IN_BACKGROUND, [this](const bool& away) {
        if (away || in_) return;
        series_ = {.since = game_clock().steady()};
        if (const auto game = jex_net().GetNet(NET_GAME)) game->SetTryArgs(kTryInterval, kGameTries);
    });
};

void log_event(const std::string& net, int event, int value, const std::string& text) {
    log_line(net, {{"Type", event}, {"val", value}, {"desc", text}});
}

void introduce_to_game() {
    const QvLoginInf& login = get_qvlogin_inf();
    get_packet_mgr().msg_head_use_role();
    JexSendMsgToS(JxMsgLgnBlockCS{.mTokenStr = login.mToken, .mUid = login.user_id, .mRoleId = login.role_id});
}

void game_net_evn(const std::string& net, int event, int value, const std::string& text) {
    if (event == NEVN_FIND_WRITE) return introduce_to_game();
    log_event(net, event, value, text);
    if (event == NEVN_CONNECT) session().get<GameDoor>().opened(value);
    if (event == NEVN_RECV_ERROR) session().get<GameDoor>().closed();
    if (event == NEVN_TRY_END) connect_time_out();
}

std::shared_ptr<NetConnection> make_connection(const char* net, int tries, NetConnection::Handler handler) {
    auto connection = jex_net().create(net);
    connection->SetTryArgs(kTryInterval, tries);
    connection->SetHandler(std::move(handler));
    return connection;
}

}  // namespace

bool is_server_address(const std::string& host, int64_t port) { return host.size() >= 3 && port >= 1; }

void NtfConnectLoginServer(const std::string& host, int port, const std::string& token) {
    if (is_development_build()) log_line("GateSvr", {{"Ip", host}, {"iPort", port}});
    get_packet_mgr().msg_head_use_uuid();
    const auto login_net_evn = [token](const std::string& net, int event, int value, const std::string& text) {
        log_event(net, event, value, text);
        if (event == NEVN_FIND_WRITE) JexSendMsgToS(JxMsgLoginCS{.mTokenStr = token, .mUid = get_user_id()}, NET_LOGIN);
        if (event == NEVN_TRY_END) connect_try_end("连接尝试失败, 请重新登陆(0x005)");
    };
    make_connection(NET_LOGIN, kLoginTries, login_net_evn)->ConnectTo(host, port);
}

void NtfConnectGameServer(const std::string& host, int port) {
    if (is_development_build()) log_line(NET_GAME, {{"Ip", host}, {"Port", port}});
    if (!is_server_address(host, port)) {
        EndWaitLock();
        free_global_touch();
        show_tips_pop(1092, "服务器地址错误");
        return;
    }
    session().get<GameDoor>().begin();
    make_connection(NET_GAME, kGameTries, game_net_evn)->ConnectTo(host, port);
}
