#include "net/connection.h"

#include <utility>

#include "base/clock.h"
#include "base/log.h"
#include "base/owner.h"
#include "net/line_events.h"
#include "net/packet_mgr.h"
#include "net/sockets.h"

namespace {

constexpr double kLongestTry = 5;  // seconds that one try may hang

/// Sessions share the sockets' thread: ending it can take as long as a name server keeps silent.
struct RealServers {
    Dialer dialer = socket_dialer();
};

void tell_of_loss(const std::string& net) {
    if (net == NET_GAME) events().raise(EVN_LINE_LOST);
}

}  // namespace

void NetConnection::SetTryArgs(double interval, int count) {
    interval_ = interval;
    most_tries_ = count;
    tries_ = 0;
}

void NetConnection::ConnectTo(const std::string& host, int port) {
    host_ = host;
    port_ = port;
    tries_ = 0;
    dial();
}

int NetConnection::SendNetMsg(Packet packet) {
    if (state_ != State::Open) return 0;
    const int size = static_cast<int>(kHeadSize + packet.body.size());
    wire_->send(std::move(packet));
    return size;
}

void NetConnection::dial() {
    ++tries_;
    const bool was_open = std::exchange(state_, State::Dialling) == State::Open;
    next_try_ = game_clock().steady() + interval_;
    ++line_;
    std::vector<Packet> unsent = wire_ ? wire_->take_unsent() : std::vector<Packet>();
    wire_ = dialer_(host_, port_);
    get_packet_mgr().keep_unsent(name_, std::move(unsent));
    if (was_open) tell_of_loss(name_);
}

void NetConnection::poll() {
    if (wire_) {
        const int line = line_;
        for (const WireNews& news : wire_->take_news()) {
            if (line == line_ || news.kind == WireNews::Received) handle(news);
        }
        get_packet_mgr().NtfApplyNetPackets(name_);
    }
    const double now = game_clock().steady();
    if (state_ == State::Dialling && now >= next_try_ - interval_ + kLongestTry) lost("no answer");
    if (state_ == State::Pausing && now >= next_try_) dial();
}

void NetConnection::handle(const WireNews& news) {
    switch (news.kind) {
        case WireNews::Received: get_packet_mgr().NtfReadMsgfromStm(name_, news.packet); break;
        case WireNews::Connected:
            state_ = State::Open;
            tell(NEVN_CONNECT, tries_, "");
            if (state_ == State::Open) tell(NEVN_FIND_WRITE, 0, "");
            break;
        case WireNews::Lost:
            get_packet_mgr().NtfApplyNetPackets(name_);  // what came before the end still counts
            lost(news.text);
            break;
    }
}

void NetConnection::lost(const std::string& why) {
    if (state_ == State::Open) {
        state_ = State::Idle;
        get_packet_mgr().keep_unsent(name_, wire_->take_unsent());  // before anybody sends more
        tell(NEVN_RECV_ERROR, 0, why);
        tell_of_loss(name_);
    } else if (state_ == State::Dialling) {
        if (tries_ == 1) log_line(name_, {{"host", host_}, {"port", port_}}, why);  // the others fail alike
        const bool last = tries_ >= most_tries_;
        state_ = last ? State::Idle : State::Pausing;
        wire_.reset();
        if (last) tell(NEVN_TRY_END, tries_, why);
    }
}

void NetConnection::tell(int event, int value, const std::string& text) {
    if (const Handler handler = handler_) handler(name_, event, value, text);  // it may set another one
}

JexNet::JexNet() : dialer_(app().get<RealServers>().dialer) {}

std::shared_ptr<NetConnection> JexNet::create(const std::string& name) {
    return connections_[name] = std::make_shared<NetConnection>(name, dialer_);
}

std::shared_ptr<NetConnection> JexNet::GetNet(const std::string& name) const {
    const auto found = connections_.find(name);
    return found == connections_.end() ? nullptr : found->second;
}

void JexNet::release(const std::string& name) { connections_.erase(name); }
void JexNet::ShutdownAll() { connections_.clear(); }

void JexNet::poll() {
    static std::vector<std::shared_ptr<NetConnection>> all;  // kept for its memory
    for (const auto& [name, connection] : connections_) all.push_back(connection);
    for (const auto& connection : all) connection->poll();  // a handler may close or replace any of them
    all.clear();
}

JexNet& jex_net() { return session().get<JexNet>(); }
