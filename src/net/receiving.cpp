// How messages come in: read whole first, then handed to whoever waits for them.

#include <algorithm>
#include <utility>

#include "base/log.h"
#include "net/door.h"
#include "net/heartbeat.h"
#include "net/line_events.h"
#include "net/news.h"
#include "net/packet_mgr.h"

namespace {

int being_applied = 0;  // the id of that message: its handlers must keep their places

/// The login server's messages have the numbers below 200, the game server's those above; either may end a session.
bool is_on_wrong_line(const std::string& net, int id) {
    constexpr int kRepeatLogin = 200;
    return net == NET_LOGIN ? id > kRepeatLogin : net == NET_GAME && id < kRepeatLogin;
}

/// The last page of an answer, or a refusal, which has no more.
bool is_whole(const MessageType& type, const void* body) {
    return !type.whole || type.whole(body) || (type.result && type.result(body) != 0);
}

}  // namespace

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
    if (is_msg_debug() && packet.id != MSG_SC_HEART) log_line("RecvMsg", {{"msgID", packet.id}});
    if (packet.id == reply_to(Door::kIntroduction)) session().get<Door>().shut = false;

    const std::shared_ptr<void> body = type->make();
    Stream stream = Stream::reader(packet.body);
    type->stream(body.get(), stream);
    if (stream.failed()) {
        end_wait(packet.id);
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

void JexPacketMgr::end_wait(int reply) {
    asked_.answered(request_of(reply));
    events().raise(EVN_ANSWERED, request_of(reply));
}

bool is_telling_news() { return being_applied != 0 && !get_packet_mgr().catalogue.find(request_of(being_applied)); }

void JexPacketMgr::apply(const AnyMessage& message) {
    if (is_whole(*message.type, message.body.get())) end_wait(message.type->id);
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
