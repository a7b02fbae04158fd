#include "login/account.h"

#include <utility>

#include "app/base_config.h"
#include "app/my_servers.h"
#include "app/on_message.h"
#include "app/restart.h"
#include "base/clock.h"
#include "base/game_text.h"
#include "base/server_name.h"
#include "base/text.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "login/game_server.h"
#include "login/role_name.h"
#include "login/sdk_account.h"
#include "login/server_state.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/popups.h"
#include "player/profile.h"

namespace {

constexpr double kPatience = 10;  // seconds to the choice of a server, and again from there into the game
constexpr int kRequest = 1;

// What a player reads when a step takes too long. The codes tell whoever sees a picture of it where it got stuck.
constexpr std::string_view kSdkAccountLate = "登陆超时, 请稍候再试(0x001)";
constexpr std::string_view kLoginServerSilent = "登陆超时, 请稍候再试(0xDX1)";
constexpr std::string_view kLoginLate = "登陆超时, 请稍候再试(0x002)";
constexpr std::string_view kEnterLate = "连接超时, 请稍候再试(0x007)";

void log_in_again() { events().raise(EVN_LGN_EVN); }

/// The player changed the server inside the game, and has not arrived there yet.
int32_t server_to_switch_to() {
    return GetGSwitchOn() ? static_cast<int32_t>(LCGetUserCfgInt("SwitchSvrId", 0, "")) : 0;
}

ServerItem chosen_server(const Json& account) {
    if (const int32_t server = server_to_switch_to(); server > 0) {
        return {.wholeid = server,
                .wholename = LCGetUserCfgStr("SwitchSvrName", "", ""),
                .wholestat = static_cast<int32_t>(LCGetUserCfgInt("SwitchSvrStat", 0, ""))};
    }
    return {.wholeid = static_cast<int32_t>(account["LastServerId"].integer()),
            .wholename = account["LastServerName"].as_text(),
            .wholestat = static_cast<int32_t>(account["LastServerStatus"].integer())};
}

/// From now on the client speaks for this role, and what it remembers is the role's own.
void take_role(const JxMsgSelectServiceSC& server) {
    QvLoginInf& login = get_qvlogin_inf();
    login.mWholdId = server.mWholdId;
    login.role_id = web_identity().role_id = server.mRoleId;
    set_cur_svrid(server.mWholdId);
    LCSetCurCfgGroup("Role" + std::to_string(server.mRoleId));
    LCSetUserCfgInt("LastSvrID", server.mWholdId, "");
    if (LCGetUserCfgInt("CreateTM") < 1) {
        LCSetUserCfgInt("CreateTM", static_cast<int64_t>(game_clock().device()));
    }
}

}  // namespace

QvLgnLogin::QvLgnLogin(Then then) : then_(std::move(then)) {
    set_name("LgnUI");
    on_message(*this, [this](const JxMsgLoginSC& login) { on_sc_msg_102(login); });
    on_message(*this, [this](const JxMsgSelectServiceSC& server) { on_sc_msg_104(server); });
    on_message(*this, [](const JxMsgHistorySvrSC& servers) { GetMyGMSvr().addMySvrDT(servers.mMySvrInf); });
    on_message(*this, [this](const JxMsgLgnBlockSC& login) { on_sc_msg_202(login); });
    on_message(*this, [this](const JxMsgOpPlayerInfoACK& answer) { on_sc_msg_204(answer); });
}

// The web service -----------------------------------------------------------------------------------------------------

void QvLgnLogin::start_qv_login(const std::string& party) {
    post_report_data("StartLogin", party, get_url_of("getGameUid"));
    get_qvlogin_inf().mPartyID = party;
    wait_for(Step::Account, kLoginLate);
    ask_web_service("getGameUid",
                    format_text("channel=%s&party_id=%s&sign_str=%s", {get_channel_type(), party, LCGetDeviceID()}));
}

void QvLgnLogin::start_sdk_login(const Json& account) {
    get_qvlogin_inf().mPartyID = account["uid"].as_text();
    wait_for(Step::Account, kSdkAccountLate);
    ask_web_service(channel_sdk().get_login_interface(), make_sdk_form(account));
}

void QvLgnLogin::ask_web_service(std::string_view api, const std::string& form) {
    hold(JexHttpGetOrderID(true, get_url_of(api), form, [this](const WebReply& reply) { on_getuid_response(reply); }),
         kRequest);
}

void QvLgnLogin::on_getuid_response(const WebReply& reply) {
    if (!reply.arrived) {
        return show_fail_msgbox(get_game_text(1116, "无法登陆服务器, 请稍候再试") + "(0x1116)");
    }
    const Json& account = reply.table["data"]["data"];
    if (reply.table["retCode"].integer() != 1 || account.fields().empty()) {
        const std::string why = reply.table["retMsg"].as_text();
        return show_fail_msgbox(get_game_text(1115, "同步数据失败, 请重新尝试") + (why.empty() ? "" : "[" + why + "]"));
    }
    if (const std::string message = reply.table["limitMsg"].as_text(); !message.empty()) show_limit_msg(message);
    take_account(account);

    const std::string host = account["LoginIp"].as_text();
    const int64_t port = account["LoginPort"].integer();
    if (!is_server_address(host, port)) return show_fail_msgbox("服务器未开放，请稍后再试");
    post_report_data("ConnectLogin", host);
    NtfConnectLoginServer(host, static_cast<int>(port), account["AuthToken"].as_text());
}

void QvLgnLogin::take_account(const Json& account) {
    QvLoginInf& login = get_qvlogin_inf();
    login.user_id = web_identity().user_id = account["UserId"].integer();
    login.mAccWhite = static_cast<int32_t>(account["White"].integer());
    LCSetUserCfgInt("LastUserID", login.user_id, "");
    choose_server(chosen_server(account));
    straight_ = server_to_switch_to() > 0 && !is_login_locked(login.mLastSvrSt);
    server_late_ = kLoginLate;
    if (!straight_) SetGSwitchOn(false);
}

// The login server ----------------------------------------------------------------------------------------------------

void QvLgnLogin::on_sc_msg_102(const JxMsgLoginSC& login) {
    if (step_ != Step::Account) return;
    if (login.mRet != 1) return show_fail_msgbox(get_game_text(1117, "登录失败！") + "(0x1117)");
    end_wait();
    get_qvlogin_inf().mToken = login.mTokenStr;
    JexSendMsgToS(JxMsgHistorySvrCS{.mUid = get_user_id()}, NET_LOGIN);
    if (!straight_) return then_.show_service_panel();
    when_read([this] { select_server(); });
}

void QvLgnLogin::enter_server(Progress progress) {
    straight_ = true;
    progress_ = std::move(progress);
    server_late_ = kEnterLate;
    select_server();
}

void QvLgnLogin::select_server() {
    SetGSwitchOn(false);  // one try: however it ends, the next login lets the player choose
    const auto line = jex_net().GetNet(NET_LOGIN);
    if (!line) return log_in_again();
    if (!line->connected()) {  // the server doesn't wait for ever while a player thinks
        wait_for(Step::Account, server_late_);
        return line->ReconnectServer();
    }
    wait_for(Step::Server, server_late_);
    const QvLoginInf& login = get_qvlogin_inf();
    JexSendMsgToS(JxMsgSelectServiceCS{.mUid = login.user_id, .mWholdId = login.mLastSvrID}, NET_LOGIN);
    post_last_join_server(login.mLastSvrID, login.mPartyID);
}

void QvLgnLogin::on_sc_msg_104(const JxMsgSelectServiceSC& server) {
    if (step_ != Step::Server) return;
    if (!is_server_address(server.mIpStr, server.mPort)) return show_fail_msgbox("服务器暂未开放，请稍后再试");
    take_role(server);
    step_ = Step::Game;
    NtfConnectGameServer(server.mIpStr, server.mPort);
    post_report_data("ConnectGame", server.mIpStr);
}

// The game server -----------------------------------------------------------------------------------------------------

void QvLgnLogin::on_sc_msg_202(const JxMsgLgnBlockSC& login) {
    if (step_ != Step::Game) return;
    if (login.mRet != 1) {
        give_up();
        return show_login_er_msg(login.mRet, "登陆失败, 请稍候再试");
    }
    jex_net().release(NET_LOGIN);
    get_packet_mgr().clear_failed();  // a name that never left: the role has another one, or gets it now
    take_profile(login);
    if (login.mNickName.empty()) {
        rand_qv_nick();
    } else {
        enter_game();
    }
}

void QvLgnLogin::enter_game() {
    end_wait();
    enter_game_world();
}

void QvLgnLogin::rand_qv_nick() {
    begin_new_role();
    JexSendMsgToS(JxMsgOpPlayerInfo{.mOpType = UPDATENICK, .mPInfoStr = draw_role_name(++mRndNick)});
}

void QvLgnLogin::on_sc_msg_204(const JxMsgOpPlayerInfoACK& answer) {
    if (step_ != Step::Game || answer.mOpType != UPDATENICK) return;
    if (answer.mRet != 1) {
        rand_qv_nick();
        return show_tips_pop(get_game_text(1114, "名字已被占用，换一个试试吧"));
    }
    set_nick(answer.mPInfoStr);
    post_report_data("LoginNick", answer.mPInfoStr);
    enter_game();
}

// Waiting and failing -------------------------------------------------------------------------------------------------

/// The deadline is a timer of its own: a box that opens meanwhile ends the lock over the screen, not the waiting.
void QvLgnLogin::wait_for(Step step, std::string_view late) {
    step_ = step;
    if (!reading_) RunWaitLock({.seconds = kPatience, .progress = progress_, .dimmed = false});
    after(
        kPatience, [this, late] { waited_too_long(late); }, "wait");
}

void QvLgnLogin::end_wait() {
    step_ = Step::None;
    stop_timer("wait");
    EndWaitLock();
}

void QvLgnLogin::waited_too_long(std::string_view text) {
    const auto line = jex_net().GetNet(NET_LOGIN);
    if (text == kSdkAccountLate && line && line->connected()) text = kLoginServerSilent;
    give_up();
    then_.show_ver_inf(true);
    when_read([text] {
        if (text == kEnterLate) {
            show_restart_box(text, "LoginSvrTimeOut");
        } else {
            connect_try_end(text);
        }
    });
}

/// Nothing of this try is heard any more.
void QvLgnLogin::give_up() {
    end_wait();
    hold({}, kRequest);
    progress_ = nullptr;
    jex_net().ShutdownAll();
}

void QvLgnLogin::show_fail_msgbox(const std::string& text) {
    give_up();
    when_read([text] {
        popups().openTipBox({.text = text, .buttons = {{.on_click = log_in_again}}, .locked = true, .stays = true});
    });
}

/// The login goes on behind this box, but opens no other and takes no lock until it has gone: by its button, or because
/// something else, such as the back key, has put a box in its place.
void QvLgnLogin::show_limit_msg(const std::string& text) {
    reading_ = true;
    const auto open = std::make_shared<Subscription>(when_ended([self = Weak<QvLgnLogin>(this)] {
        if (self) self->after(0, [login = self.get()] { login->message_read(); });
    }));
    popups().openTipBox({.text = text, .buttons = {{.on_click = [open] { open->end(); }}}, .locked = true});
}

void QvLgnLogin::message_read() {
    reading_ = false;
    if (const auto then = std::exchange(after_message_, nullptr)) then();
}

void QvLgnLogin::when_read(std::function<void()> then) {
    if (reading_) {
        after_message_ = std::move(then);
    } else {
        then();
    }
}
