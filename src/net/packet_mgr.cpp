#include "net/packet_mgr.h"

#include <algorithm>
#include <set>
#include <utility>

#include "base/clock.h"
#include "base/log.h"
#include "net/door.h"
#include "net/heartbeat.h"
#include "net/line_events.h"
#include "net/login_inf.h"

namespace {

constexpr double kLongestPayment = 600;  // seconds

bool trace = false;

/// When something that may change an answer left for the game's server, by the steady clock.
struct LastChange {
    double at = -1;
};

bool is_resent(const MessageCatalogue& catalogue, int id) {
    const MessageType* type = catalogue.find(id);
    return !type || type->resent;
}

}  // namespace

bool is_msg_debug() { return trace; }
void set_msg_debug(bool on) { trace = on; }

int64_t JexPacketMgr::get_msg_head_uid() const { return use_role_ ? get_role_id() : get_user_id(); }

bool JexPacketMgr::SendPacketBy(const std::string& net, int64_t header_id, const MessageType& type, std::string body) {
    return send(net, {.id = type.id, .header_id = header_id, .body = std::move(body)}, type.watched);
}

bool JexPacketMgr::send(const std::string& net, Packet packet, bool watched) {
    const auto connection = jex_net().GetNet(net);
    if (!connection) return false;
    // Before the server's welcome nobody listens, and nothing may overtake what has waited for the line.
    const bool waits = session().get<Door>().shut || (needs.enable_reconnect && !failed_.empty());
    if (net == NET_GAME && connection->connected() && waits && is_resent(catalogue, packet.id)) {
        failed_.push_back(std::move(packet));
        return false;
    }
    const bool changes = packet.id != MSG_CS_HEART && !catalogue.is_question(packet.id);
    if (net == NET_GAME && changes) session().get<LastChange>().at = game_clock().steady();
    if (net == NET_GAME && watched && is_asked(packet)) return true;
    const int sent = connection->SendNetMsg(packet);
    if (trace && packet.id != MSG_CS_HEART) log_line("SendMsg", {{"MsgID", packet.id}, {"ival", sent}});
    if (packet.id == Door::kIntroduction) session().get<Door>().shut = true;
    if (sent <= 0) {
        keep_unsent(net, {std::move(packet)});
    } else if (net == NET_GAME && watched) {
        asked_.push_back({std::move(packet), game_clock().steady()});
    }
    return sent > 0;
}

/// Only the latest of its kind counts: a team that is changed, and changed back, has to go out three times. Of a choice
/// there is one at a time, also when the player has closed its window and makes another. A question may be asked again,
/// since its answer may be another one by now; but not in the same moment, unless something was changed in it.
bool JexPacketMgr::is_asked(const Packet& packet) const {
    const double now = game_clock().steady();
    if (catalogue.is_question(packet.id)) {
        return session().get<LastChange>().at < now && std::ranges::any_of(asked_, [&](const Asked& asked) {
                   return asked.when == now && asked.packet.id == packet.id && asked.packet.body == packet.body;
               });
    }
    const auto same_kind = [&](const Asked& asked) { return asked.packet.id == packet.id; };
    const auto latest = std::find_if(asked_.rbegin(), asked_.rend(), same_kind);
    if (latest == asked_.rend()) return false;
    const MessageType* type = catalogue.find(packet.id);
    if (latest->packet.body != packet.body && !(type && type->alone)) return false;
    const double waits = now - latest->when;
    if (waits >= kLongestAnswer) return false;
    if (needs.say_it_waits) needs.say_it_waits(waits);
    return true;
}

void JexPacketMgr::answered(int request) {
    const auto waits = [&](const Asked& one) { return one.packet.id == request && !one.answered; };
    const auto first = std::ranges::find_if(asked_, waits);
    if (first == asked_.end()) return;
    first->answered = true;
    if (std::ranges::none_of(asked_, waits))
        std::erase_if(asked_, [&](const Asked& one) { return one.packet.id == request; });
}

void JexPacketMgr::ask_again() {
    constexpr int kMostTimes = 3;
    const auto connection = jex_net().GetNet(NET_GAME);
    if (!connection || !connection->connected() || session().get<Door>().shut) return;
    const double now = game_clock().steady();
    std::set<int> late;
    for (const Asked& one : asked_) {
        const bool is_late = !one.answered && now >= one.when + kLongestAnswer;
        if (is_late && catalogue.is_question(one.packet.id)) late.insert(one.packet.id);
    }
    std::erase_if(asked_, [&](const Asked& one) { return late.contains(one.packet.id) && one.times >= kMostTimes; });
    for (Asked& one : asked_) {
        if (!late.contains(one.packet.id)) continue;
        one = {.packet = std::move(one.packet), .when = now, .times = one.times + 1};
        connection->SendNetMsg(one.packet);
    }
}

bool JexPacketMgr::awaits_answer(double since) const {
    return std::ranges::any_of(asked_, [&](const Asked& one) { return !one.answered && one.when >= since; });
}

bool JexPacketMgr::is_under_way(int request) const {
    const auto waits = [&](const Asked& one) {
        return one.packet.id == request && !one.answered && game_clock().steady() < one.when + kLongestAnswer;
    };
    return std::ranges::count(failed_, request, &Packet::id) > 0 || std::ranges::any_of(asked_, waits);
}

void JexPacketMgr::dump_lost_recv() const {
    for (const Asked& one : asked_) {
        if (!one.answered) log_line("lostRecv", {{"MsgID", one.packet.id}});
    }
}

void JexPacketMgr::keep_unsent(const std::string& net, std::vector<Packet> packets) {
    if (net != NET_GAME) return;
    for (Asked& asked : std::exchange(asked_, {})) {
        if (catalogue.is_question(asked.packet.id)) failed_.push_back(std::move(asked.packet));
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
