#include "login/game_server.h"

#include "app/base_config.h"
#include "app/timers.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "protocol/login.h"

namespace {

constexpr double kTryInterval = 1;  // seconds
constexpr int kLoginTries = 100, kGameTries = 30;
constexpr double kLoginPatience = 5;  // seconds until the game server must have answered

/// Watches over the answer to the player's introduction: a server that takes the line and stays silent is given up.
class LoginWatch {
public:
    void begin() {
        add_common_timer(kLoginPatience, [number = ++number_] { session().get<LoginWatch>().look(number); });
    }

private:
    void look(int number) {
        if (number != number_) return;
        const auto game = jex_net().GetNet(NET_GAME);
        if (game && game->connected()) connect_time_out();  // a line that broke meanwhile is tried anew
    }
    void answered() { ++number_; }

    int number_ = 0;
    Subscription welcome_ = wait_for_message([this](const JxMsgLgnBlockSC&) { answered(); });
    Subscription refusal_ = wait_for_message([this](const MsgRepeatAcSC&) { answered(); });
};

void log_event(const std::string& net, int event, int value, const std::string& text) {
    log_line(net, {{"Type", event}, {"val", value}, {"desc", text}});
}

void introduce_to_game() {
    const QvLoginInf& login = get_qvlogin_inf();
    get_packet_mgr().msg_head_use_role();
    JexSendMsgToS(JxMsgLgnBlockCS{.mTokenStr = login.mToken, .mUid = login.user_id, .mRoleId = login.role_id});
    session().get<LoginWatch>().begin();
}

void game_net_evn(const std::string& net, int event, int value, const std::string& text) {
    if (event == NEVN_FIND_WRITE) return introduce_to_game();
    log_event(net, event, value, text);
    if (event == NEVN_TRY_END) connect_time_out();
    GameWorld* world = event == NEVN_CONNECT ? get_battle_world() : nullptr;
    if (!world) return;
    get_packet_mgr().reply_watch.reset_lost_recv();
    world->set_connected();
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
    make_connection(NET_GAME, kGameTries, game_net_evn)->ConnectTo(host, port);
}
