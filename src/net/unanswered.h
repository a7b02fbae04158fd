#pragma once

#include <optional>
#include <vector>

#include "net/message.h"
#include "net/packet.h"

/// What has left on the game's line and waits for its answer. An answer says what kind of request it belongs to, not to
/// which of them: of each kind all are kept until all are answered.
class UnansweredRequests {
public:
    explicit UnansweredRequests(const MessageCatalogue& catalogue) : catalogue_(catalogue) {}
    UnansweredRequests(const UnansweredRequests&) = delete;  // it knows its owner's catalogue

    void add(Packet packet);
    void answered(int request);
    std::vector<Packet> take_all();

    /// For how many seconds the same has been asked already. None where it may go out: the answer came, or counts as
    /// lost by now.
    std::optional<double> waits_like(const Packet& packet) const;
    bool waits_for(int request) const;                  // and not for longer than an answer may take
    bool waits_for_change(int request) const;           // the same, but for those that only ask
    bool waits_from(double since, double until) const;  // the same for all that was asked then, by the steady clock
    bool has_lost(int request) const;                   // a change that has waited for longer
    void forget_lost(double before);                    // those that were asked before then
    void log_all() const;

    /// A question, or a change that says how something is to be: sent twice, it does no harm.
    bool can_repeat(const Packet& packet) const;
    /// Those whose answer should have come by now, to go out once more: questions twice at most, such changes until
    /// they are answered, but more and more rarely.
    std::vector<Packet> take_late_ones();

private:
    struct Asked {
        Packet packet;
        double when = 0;
        bool repeats = false;
        int times = 1;          // so many waits for an answer it has
        bool answered = false;  // or another of its kind
    };
    bool is_question(const Packet& packet) const { return catalogue_.is_question(packet.id, packet.body); }
    bool is_late(const Asked& one) const;
    bool is_lost(const Asked& one) const;

    const MessageCatalogue& catalogue_;
    std::vector<Asked> asked_;
};
