#pragma once

#include <functional>

#include "login/agreement.h"
#include "login/progress_bar.h"

struct ServerPage;

struct CurrentServerLayout {
    static constexpr auto kLayout = "logins/QvLgnSvrCur";
    Widget* box;
    Image* staServer;
    Label *staName, *nameSvr;
    Button* enter;
    Node* agreement;
    void bind(Binder& b) {
        b("curServer", box)("staServer", staServer)("staName", staName)("nameSvr", nameSvr);
        b("Adventure", enter)("xieyi", agreement);
    }
};

/// The last step before the game: the server that the player is about to enter, with a way to another one, the Enter
/// button, and the tick that it wants.
class QvLgnServer : public BaseNode {
public:
    /// `enter` goes to the server that is chosen, and tells how much of the time for it is left.
    using Enter = std::function<void(std::function<void(double left, double full)> progress)>;
    explicit QvLgnServer(Enter enter);

    void show_last_login_server();

private:
    void on_change_server();
    void OnClickAdventureBTN();
    void start_enter_game_step();
    void requre_server_list();
    void on_response_server_list(const ServerPage& page);

    CurrentServerLayout ui_;
    Enter enter_;
    QvXieYiLgn* agreement_ = nullptr;
    double mNxtTime = 0;  // when the server's state may be asked for again
};
