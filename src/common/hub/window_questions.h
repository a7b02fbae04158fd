#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "engine/node.h"
#include "net/packet.h"

/// What the open windows have asked the server for. It is asked anew for them; with its window, a question is
/// forgotten; and what no window has asked for at once, unless it is refused.
class WindowQuestions {
public:
    void add(const Packet& question);        // while its window opens or is open, or before it opens with the answer
    void asked_now(const Packet& question);  // for whomever: that is enough
    void refused(int question);              // it is asked once more, or who wants to know it never would
    void forget_closed_windows();

    void ask_anew();
    const Packet* next() const;  // of those that still have to be asked anew; none if all have been
    std::ptrdiff_t count_unanswered() const;

private:
    struct Asked {
        Packet question;
        std::vector<Weak<>> windows = {};  // that have asked it
        std::optional<double> since = {};  // by the steady clock, while it isn't known which one has
        std::vector<Weak<>> beneath = {};  // open at that time
        bool due = false, refused = false;
        std::optional<double> anew = {};
        std::optional<double> once_more = {};  // by the steady clock
    };
    Asked* find(const Packet& question);
    static void find_window(Asked& one);

    std::vector<Asked> all_;
};

/// Whether what was asked then still waits for its answer, and not for too long.
bool is_awaited(int question, std::optional<double> asked);
