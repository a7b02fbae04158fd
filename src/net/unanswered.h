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
    bool waits_for(int request) const;                     // and not for longer than an answer may take
    bool waits_from(double since, double until) const;     // the same for all that was asked then, by the steady clock
    bool has_lost(std::optional<int> request = {}) const;  // a change, or this one, that has waited for longer
    void forget_lost(double before);                       // those that were asked before then
    void log_all() const;

    /// Questions whose answer should have come by now, to be asked once more: twice at most.
    std::vector<Packet> ask_late_ones_again();

private:
    struct Asked {
        Packet packet;
        double when = 0;
        int times = 1;
        bool answered = false;  // or another of its kind
    };
    bool is_late(const Asked& one) const;
    bool is_lost(const Asked& one) const;

    const MessageCatalogue& catalogue_;
    std::vector<Asked> asked_;
};
