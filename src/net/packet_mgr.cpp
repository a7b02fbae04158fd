#include "net/packet_mgr.h"

#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "base/log.h"
#include "net/door.h"
#include "net/heartbeat.h"
#include "net/last_change.h"
#include "net/line_events.h"
#include "net/login_inf.h"

namespace {

constexpr double kLongestPayment = 600;  // seconds

bool trace = false;

bool is_resent(const MessageCatalogue& catalogue, int id) {
    const MessageType* type = catalogue.find(id);
    return !type || type->resent;
}

}  // namespace

bool is_msg_debug() { return trace; }
void set_msg_debug(bool on) { trace = on; }

int64_t JexPacketMgr::get_msg_head_uid() const { return use_role_ ? get_role_id() : get_user_id(); }

bool JexPacketMgr::SendPacketBy(const std::string& net, int64_t header_id, const MessageType& type, std::string body) {
    Packet packet{.id = type.id, .header_id = header_id, .body = std::move(body)};
    if (net == NET_GAME && catalogue.is_question(packet.id, packet.body)) events().raise(EVN_ASKED, packet);
    return send(net, std::move(packet), type.watched);
}

bool JexPacketMgr::send(const std::string& net, Packet packet, bool watched) {
    const auto connection = jex_net().GetNet(net);
    if (!connection) return false;
    // Before the server's welcome nobody listens, and nothing may overtake what has waited for the line.
    const bool in_line = session().get<Door>().shut || (needs.enable_reconnect && !failed_.empty());
    const bool is_kept = is_resent(catalogue, packet.id);
    if (net == NET_GAME && connection->connected() && in_line && (is_kept || watched)) {
        if (is_kept) failed_.push_back(std::move(packet));
        return false;
    }
    const bool changes = packet.id != MSG_CS_HEART && !catalogue.is_question(packet.id, packet.body);
    if (net == NET_GAME && changes) {
        session().get<LastChange>().at = game_clock().steady();
        events().raise(EVN_CHANGE, packet.id);
    }
    if (const auto waited = net == NET_GAME && watched ? asked_.waits_like(packet) : std::nullopt) {
        if (needs.say_it_waits && !asked_.can_repeat(packet)) needs.say_it_waits(*waited);
        return true;
    }
    const int sent = connection->SendNetMsg(packet);
    if (trace && packet.id != MSG_CS_HEART) log_line("SendMsg", {{"MsgID", packet.id}, {"ival", sent}});
    if (packet.id == Door::kIntroduction) session().get<Door>().shut = true;
    if (sent <= 0) {
        keep_unsent(net, {std::move(packet)});
    } else if (net == NET_GAME && watched) {
        asked_.add(std::move(packet));
    }
    return sent > 0;
}

void JexPacketMgr::ask_again() {
    if (!is_in()) return;
    const auto connection = jex_net().GetNet(NET_GAME);
    for (Packet& late : asked_.take_late_ones()) connection->SendNetMsg(std::move(late));
}

bool JexPacketMgr::is_in() const {
    const auto connection = jex_net().GetNet(NET_GAME);
    return connection && connection->connected() && !session().get<Door>().shut;
}

void JexPacketMgr::end_doubts(double since) {
    in_doubt_.clear();
    asked_.forget_lost(since);
    events().raise(EVN_CERTAIN);
}

bool JexPacketMgr::is_held_back(int request) const { return std::ranges::count(failed_, request, &Packet::id) > 0; }

void JexPacketMgr::keep_unsent(const std::string& net, std::vector<Packet> packets) {
    if (net != NET_GAME) return;
    for (Packet& asked : asked_.take_all()) {
        if (asked_.can_repeat(asked)) {
            failed_.push_back(std::move(asked));
        } else if (std::ranges::count(packets, asked.id, &Packet::id) == 0) {  // it has left the client
            in_doubt_.insert(asked.id);
        }
    }
    if (packets.empty()) return;
    for (Packet& packet : packets) {
        if (is_resent(catalogue, packet.id)) failed_.push_back(std::move(packet));
    }
    if (paying()) {
        reconnect_later_ = true;
    } else if (needs.enable_reconnect) {
        needs.enable_reconnect();
    }
}

void JexPacketMgr::resend_failed() {
    for (Packet& packet : std::exchange(failed_, {})) {
        packet.header_id = get_msg_head_uid();
        const MessageType* type = catalogue.find(packet.id);
        send(NET_GAME, std::move(packet), !type || type->watched);
    }
}

bool JexPacketMgr::paying() const { return game_clock().steady() < paying_until_; }

void JexPacketMgr::set_paying(bool paying) {
    paying_until_ = paying ? game_clock().steady() + kLongestPayment : 0;
    if (!paying && std::exchange(reconnect_later_, false) && needs.enable_reconnect) needs.enable_reconnect();
}
