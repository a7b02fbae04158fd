#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "net/wire.h"

inline constexpr const char* NET_LOGIN = "LoginNET";
inline constexpr const char* NET_GAME = "GameNET";

/// What a connection tells its handler. Other numbers are only for the log.
enum NetEvent : int {
    NEVN_CONNECT = 1,
    NEVN_RECV_ERROR = 8,   // the line broke; nothing is tried until somebody asks for it
    NEVN_FIND_WRITE = 10,  // now messages can be sent: the login first
    NEVN_TRY_END = 20,     // all tries failed
};

/// One named connection. It tries a few times to reach its server, tells its handler how that went, and from then on
/// carries messages until the line breaks.
class NetConnection {
public:
    using Handler = std::function<void(const std::string& net, int event, int value, const std::string& text)>;

    NetConnection(std::string name, Dialer dialer) : name_(std::move(name)), dialer_(std::move(dialer)) {}

    void SetTryArgs(double interval, int count);  // seconds from try to try, and how many
    void SetHandler(Handler handler) { handler_ = std::move(handler); }
    void ConnectTo(const std::string& host, int port);  // ends an earlier line
    void ReconnectServer() { ConnectTo(host_, port_); }

    /// Above 0 when the message is on its way; otherwise the line is down.
    int SendNetMsg(Packet packet);
    bool connected() const { return state_ == State::Open; }

private:
    friend class JexNet;
    enum class State { Idle, Dialling, Pausing, Open };

    void poll();
    void handle(const WireNews& news);
    void dial();
    void lost(const std::string& why);
    void tell(int event, int value, const std::string& text);

    std::string name_;
    Dialer dialer_;
    Handler handler_;
    std::unique_ptr<Wire> wire_;
    State state_ = State::Idle;
    std::string host_;
    int port_ = 0;
    double interval_ = 1, next_try_ = 0;
    int tries_ = 0, most_tries_ = 30;
    int line_ = 0;  // counts the wires, so that an old one's end doesn't count for the new one
};

/// All connections by name. Sockets work beside the main thread; what they have to tell reaches the client in `poll`,
/// between two frames.
class JexNet {
public:
    JexNet();

    std::shared_ptr<NetConnection> create(const std::string& name);  // in place of an earlier one
    std::shared_ptr<NetConnection> GetNet(const std::string& name) const;
    void release(const std::string& name);
    void ShutdownAll();

    /// How connections made from now on reach their servers.
    void set_dialer(Dialer dialer) { dialer_ = std::move(dialer); }

    void poll();

private:
    Dialer dialer_;
    std::map<std::string, std::shared_ptr<NetConnection>> connections_;
};

JexNet& jex_net();
