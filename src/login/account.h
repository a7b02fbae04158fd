#pragma once

#include <functional>
#include <string>

#include "base/json.h"
#include "device/web_service.h"
#include "engine/node.h"
#include "protocol/login.h"
#include "protocol/player_info.h"

/// From an account to the game: the web service says who the player is, the login server which role he has on the
/// server that he chose, and the game server lets him in. A new role gets a name on the way.
///
/// Whatever goes wrong ends in a box that leads back to the first step (EVN_LGN_EVN) or to a new start, and nothing of
/// the failed try is heard any more.
class QvLgnLogin : public Node {
public:
    struct Then {
        std::function<void()> show_service_panel;  // the player chooses a server
        std::function<void(bool show)> show_ver_inf;
    };
    explicit QvLgnLogin(Then then);

    void start_qv_login(const std::string& party);  // by an account key of this device
    void start_sdk_login(const Json& account);      // by what the shop's SDK says

    /// The player has pressed Enter: to the server that is chosen. Somebody may want to show how much of the time for
    /// that is left.
    using Progress = std::function<void(double left, double full)>;
    void enter_server(Progress progress);

private:
    /// Whose answer is waited for.
    enum class Step { None, Account, Server, Game };

    void ask_web_service(std::string_view api, const std::string& form);
    void on_getuid_response(const WebReply& reply);
    void take_account(const Json& account);

    void on_sc_msg_102(const JxMsgLoginSC& login);
    void select_server();
    void on_sc_msg_104(const JxMsgSelectServiceSC& server);
    void on_sc_msg_202(const JxMsgLgnBlockSC& login);
    void enter_game();
    void rand_qv_nick();
    void on_sc_msg_204(const JxMsgOpPlayerInfoACK& answer);

    void wait_for(Step step, std::string_view late);  // what the player reads if it takes too long
    void end_wait();
    void waited_too_long(std::string_view text);
    void give_up();
    void show_fail_msgbox(const std::string& text);
    void show_limit_msg(const std::string& text);
    void message_read();
    void when_read(std::function<void()> then);  // at once, or when the player has closed the message

    Then then_;
    Step step_ = Step::None;
    bool straight_ = false;         // the server is chosen already: no panel
    std::string_view server_late_;  // for the step to that server
    Progress progress_;
    int mRndNick = 0;       // names proposed for a new role
    bool reading_ = false;  // a message of the web service is open
    std::function<void()> after_message_;
};
