#pragma once

#include <functional>
#include <limits>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/log.h"
#include "base/owner.h"
#include "net/connection.h"
#include "net/message.h"
#include "net/unanswered.h"

/// What the messages ask of the rest of the client. Whoever knows the answer puts it in; until then nothing happens.
struct NetNeeds {
    std::function<void()> enable_reconnect;                       // the game connection is lost
    std::function<void(const AnyMessage& reply)> show_Error_Mes;  // tells the player what a result code means
    std::function<void(double seconds)> say_it_waits;             // he asks twice; the first answer is so late
};

/// Sends messages, reads those that come, and hands them to whoever waits for them.
///
/// Reading and acting are apart: a batch is read whole first, then applied message by message, each to all its
/// handlers in the order in which they came. A handler added while a message is applied still gets that message, since
/// the first login creates the world that must hear of it.
class JexPacketMgr {
public:
    NetNeeds needs;
    MessageCatalogue catalogue;

    // Sending --------------------------------------------------------------------------------------------------

    /// What has just been asked of the game server isn't asked once more before it has answered: whichever window the
    /// second press comes from, the player pays once.
    bool SendPacketBy(const std::string& net, int64_t header_id, const MessageType& type, std::string body);

    /// Sends that failed wait here until the player is back in the game, and then go out once, in order, behind the
    /// questions that the line has left unanswered. Any other request that had left isn't repeated: nobody knows what
    /// became of it.
    void resend_failed();
    void clear_failed() { failed_.clear(); }
    const std::vector<Packet>& failed() const { return failed_; }
    void keep_unsent(const std::string& net, std::vector<Packet> packets);

    /// Sends once more what can be repeated and should have its answer by now: it may get lost though the line is good.
    void ask_again();

    /// Whether something that was asked of the game server between these moments, by the steady clock, still waits for
    /// its answer, and not for too long.
    bool awaits_answer(double since, double until = std::numeric_limits<double>::infinity()) const {
        return asked_.waits_from(since, until);
    }
    /// Whether one of these requests does, or waits for the line to go out on.
    bool is_under_way(int request) const { return is_held_back(request) || asked_.waits_for(request); }
    bool is_changing(int request) const { return is_held_back(request) || asked_.waits_for_change(request); }
    bool is_held_back(int request) const;
    bool is_in() const;  // the line is good, and the server has welcomed the player

    /// A change whose answer is lost, with the line or for too long, may have been made: what it costs now, nobody
    /// knows here. Until its player has been told anew, no button sends another of its kind.
    bool is_in_doubt(int request) const { return in_doubt_.contains(request) || asked_.has_lost(request); }
    /// All that is shown has been asked for since then, and answered.
    void end_doubts(double since);
    void dump_lost_recv() const { asked_.log_all(); }  // tells the log what was never answered

    /// While the player pays outside the client, a lost connection can wait; for ten minutes at most, should nobody
    /// ever tell how the payment went.
    void set_paying(bool paying);
    bool paying() const;

    /// Messages are signed with the account's id until a server is entered, with the role's from then on.
    int64_t get_msg_head_uid() const;
    void msg_head_use_role() { use_role_ = true; }
    void msg_head_use_uuid() { use_role_ = false; }

    // Receiving ------------------------------------------------------------------------------------------------

    using Handler = std::function<void(const AnyMessage&)>;
    /// An owner has one handler for each kind of message: a second one takes the first one's place, and the answer is
    /// then an empty subscription. Without an owner every handler stands for itself.
    Subscription subscribe(int id, Handler handler, const void* owner = nullptr);

    /// Reads one message; false where it was dropped. Nobody hears of it before its connection is applied.
    bool NtfReadMsgfromStm(const std::string& net, const Packet& packet);
    void NtfApplyNetPackets(const std::string& net);

private:
    struct Waiting : Subscription::Slot {
        Handler handler;
        const void* owner = nullptr;
        void drop() override { handler = nullptr; }
    };

    bool send(const std::string& net, Packet packet, bool watched);
    void apply(const AnyMessage& message);
    void end_wait(int reply);

    std::map<int, std::vector<std::shared_ptr<Waiting>>> waiting_;
    std::map<std::string, std::vector<AnyMessage>> read_;
    std::vector<Packet> failed_;
    UnansweredRequests asked_{catalogue};
    std::set<int> in_doubt_;  // changes that had left on a line before this one

    double paying_until_ = 0;
    bool use_role_ = false, reconnect_later_ = false;
};

inline JexPacketMgr& get_packet_mgr() { return session().get<JexPacketMgr>(); }

/// Raised for every message as soon as it has been read, before anybody acts on it: the guide waits for some.
inline constexpr EventKey<AnyMessage> EVN_GUIDE_WAIT{"GuideWait"};

/// Traces every message in the log; the base configuration switches it on.
bool is_msg_debug();
void set_msg_debug(bool on);

/// Sends a message: `JexSendMsgToS(JxGetBagMsg{.mUid = get_role_id()})`. False where it couldn't go out; it is then
/// sent again after the next login, so callers needn't care.
template <Message M>
bool JexSendMsgToS(const M& message, const std::string& net = NET_GAME) {
    JexPacketMgr& packets = get_packet_mgr();
    const int64_t header = packets.get_msg_head_uid();
    if (header == 0) {
        log_line("JexSendMsgToS", {{"MsgID", M::kId}}, "headId is 0");
        return false;
    }
    return packets.SendPacketBy(net, header, message_type<M>(), encode(message));
}
