#include "net/packet_mgr.h"

#include <algorithm>
#include <set>
#include <utility>

#include "base/clock.h"
#include "base/log.h"
#include "net/heartbeat.h"
#include "net/line_events.h"
#include "net/login_inf.h"

namespace {

constexpr double kLongestPayment = 600;  // seconds

bool trace = false;

/// The login server's messages have the numbers below 200, the game server's those above; either may end a session.
bool is_on_wrong_line(const std::string& net, int id) {
    constexpr int kRepeatLogin = 200;
    return net == NET_LOGIN ? id > kRepeatLogin : net == NET_GAME && id < kRepeatLogin;
}

/// The game server's: from the player's introduction until its answer.
constexpr int kIntroduction = 201;
struct Door {
    bool shut = false;
};

/// The last page of an answer, or a refusal, which has no more.
bool is_whole(const MessageType& type, const void* body) {
    return !type.whole || type.whole(body) || (type.result && type.result(body) != 0);
}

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
    if (net == NET_GAME && watched && is_asked(packet)) return true;
    const int sent = connection->SendNetMsg(packet);
    if (trace && packet.id != MSG_CS_HEART) log_line("SendMsg", {{"MsgID", packet.id}, {"ival", sent}});
    if (packet.id == kIntroduction) session().get<Door>().shut = true;
    if (sent <= 0) {
        keep_unsent(net, {std::move(packet)});
    } else if (net == NET_GAME && watched) {
        asked_.push_back({std::move(packet), game_clock().steady()});
    }
    return sent > 0;
}

/// Only the latest of its kind counts: a team that is changed, and changed back, has to go out three times. Of a choice
/// there is one at a time, also when the player has closed its window and makes another.
bool JexPacketMgr::is_asked(const Packet& packet) const {
    if (catalogue.is_question(packet.id)) return false;  // its answer may be another one by now
    const auto same_kind = [&](const Asked& asked) { return asked.packet.id == packet.id; };
    const auto latest = std::find_if(asked_.rbegin(), asked_.rend(), same_kind);
    if (latest == asked_.rend()) return false;
    const MessageType* type = catalogue.find(packet.id);
    if (latest->packet.body != packet.body && !(type && type->alone)) return false;
    const double waits = game_clock().steady() - latest->when;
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

namespace {
int being_applied = 0;  // the id of that message: its handlers must keep their places
}

Subscription JexPacketMgr::subscribe(int id, Handler handler, const void* owner) {
    auto& all = waiting_[id];
    if (id != being_applied) std::erase_if(all, [](const auto& one) { return !one->alive; });  // some never come
    if (owner) {
        const auto same = std::ranges::find_if(all, [&](const auto& one) { return one->alive && one->owner == owner; });
        if (same != all.end()) {
            log_line("MsgNd", {{"MsgID", id}}, "existMsgIDCb");
            (*same)->handler = std::move(handler);
            return {};
        }
    }
    auto made = std::make_shared<Waiting>();
    made->handler = std::move(handler);
    made->owner = owner;
    all.push_back(made);
    return Subscription(std::move(made));
}

bool JexPacketMgr::NtfReadMsgfromStm(const std::string& net, const Packet& packet) {
    const auto drop = [&](std::string_view name, std::string_view reason) {
        log_line("MsgEr", {{"NetNm", net}, {"msgID", packet.id}, {"msgNm", name}}, reason);
        return false;
    };
    const MessageType* type = catalogue.find(packet.id);
    if (!type) return drop("", "lostCreator");
    if (is_on_wrong_line(net, packet.id)) return drop(type->name, "wrongNet");
    if (trace && packet.id != MSG_SC_HEART) log_line("RecvMsg", {{"msgID", packet.id}});
    if (packet.id == reply_to(kIntroduction)) session().get<Door>().shut = false;

    const std::shared_ptr<void> body = type->make();
    Stream stream = Stream::reader(packet.body);
    type->stream(body.get(), stream);
    if (stream.failed() || is_whole(*type, body.get())) answered(request_of(packet.id));
    if (stream.failed()) {
        events().raise(EVN_ANSWERED, request_of(packet.id));
        return drop(type->name, "readEr");
    }

    const AnyMessage message{type, body};
    if (const auto* heart = message.as<JxMsgHeartSC>()) take_heartbeat(*heart);
    read_[net].push_back(message);
    events().raise(EVN_GUIDE_WAIT, message);
    return true;
}

void JexPacketMgr::NtfApplyNetPackets(const std::string& net) {
    // Out of the queue first: what is read while a handler runs belongs to the next batch.
    for (const AnyMessage& message : std::exchange(read_[net], {})) apply(message);
}

void JexPacketMgr::apply(const AnyMessage& message) {
    if (is_whole(*message.type, message.body.get())) events().raise(EVN_ANSWERED, request_of(message.type->id));
    auto& all = waiting_[message.type->id];
    std::erase_if(all, [](const auto& one) { return !one->alive; });
    if (all.empty()) {
        log_line("ApplyPacketSC", {{"MsgID", message.type->id}}, "lostApplyCb");
    } else if (message.type->toast && needs.show_Error_Mes) {
        needs.show_Error_Mes(message);  // once, however many hear it
    }
    const int outer = std::exchange(being_applied, message.type->id);
    for (size_t i = 0; i < all.size(); ++i) {  // by number: a handler may add others, and they are reached too
        const auto one = all[i];
        if (!one->alive) continue;
        const Handler handler = one->handler;  // it may end or replace itself
        handler(message);
    }
    being_applied = outer;
}
