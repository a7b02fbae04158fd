#pragma once

#include <vector>

#include "net/packet_mgr.h"

/// Waits for one kind of message, the one that the handler takes:
///
///     subscription = wait_for_message([](const JxGetBagMsgAck& bag) { … });
///
/// See `JexPacketMgr::subscribe` for owners.
template <Message M>
Subscription wait_for_message(std::function<void(const M&)> handler, const void* owner = nullptr) {
    const auto unwrap = [handler = std::move(handler)](const AnyMessage& message) { handler(*message.as<M>()); };
    return get_packet_mgr().subscribe(M::kId, unwrap, owner);
}

template <class Handler>
Subscription wait_for_message(Handler handler, const void* owner = nullptr) {
    return wait_for_message(std::function(std::move(handler)), owner);
}

/// The message handlers of one owner, for as long as it lives: one for each kind of message. Views needn't have such a
/// thing, they say `on_message`.
///
///     node.on([this](const JxGetBagMsgAck& bag) { … });
class QvMsgNode {
public:
    QvMsgNode() = default;
    QvMsgNode(const QvMsgNode&) = delete;  // its place in memory says whose the handlers are
    QvMsgNode& operator=(const QvMsgNode&) = delete;

    template <class Handler>
    void on(Handler handler) {
        if (Subscription made = wait_for_message(std::move(handler), this)) held_.push_back(std::move(made));
    }
    void clear_sc_msg_cb() { held_.clear(); }

private:
    std::vector<Subscription> held_;
};
