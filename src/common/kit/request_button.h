#pragma once

#include <optional>
#include <vector>

#include "common/kit/locks.h"
#include "engine/node.h"
#include "net/message_node.h"

class Button;

/// Buttons that ask the server one thing at a time, so that a double tap never spends twice. They are off from the send
/// until the reply comes, whatever it says. Where it is lost, the server may have taken the price and ask another one
/// now: the player reads that it takes longer, and buttons for such a change, these and all others, send nothing until
/// his data have come anew, or are late as well. A request that the line never took goes out after the break, and the
/// buttons stay off for it.
///
///     RequestButton collect_{{ui_.ok}};
///     ui_.ok->on_click([this] { collect_.send(GJMsgCSPick{}); });
///
/// What the reply says, the view hears as ever, by `on_message`; the buttons are on again by then.
class RequestButton {
public:
    /// With a `cover`, nothing else can be touched meanwhile either. Without buttons it opens a window, and the player
    /// is told when that comes too late.
    explicit RequestButton(const std::vector<Button*>& buttons, std::optional<TouchLock> cover = {});
    ~RequestButton();
    RequestButton(const RequestButton&) = delete;
    RequestButton& operator=(const RequestButton&) = delete;

    /// False, and nothing is sent, while the request before is still under way, or one of its kind in doubt.
    template <Message M>
    bool send(const M& request) {
        if (!begin(M::kId)) return false;
        JexSendMsgToS(request);
        return true;
    }

    /// `then` hears the reply, unless the wait has ended before: a window that opens with its data would lie over
    /// whatever the player does by then.
    template <Message M, class Then>
    bool send(const M& request, Then then) {
        if (!send(request)) return false;
        hear(std::function(std::move(then)));
        return true;
    }

    /// The same where somebody else does the sending. Without the request's id no reply ends the wait: `end` does.
    bool begin(std::optional<int> request = {});
    /// For a window that is opened again: its buttons wait, too, for what the earlier one has sent.
    void resume(int request);
    void end();

    bool waits() const { return !news_.empty(); }

private:
    template <Message Reply>
    void hear(std::function<void(const Reply&)> then) {
        reply_ = wait_for_message<Reply>([this, then = std::move(then)](const Reply& reply) {
            const Subscription once = std::move(reply_);
            then(reply);
        });
    }
    bool is_in_doubt() const;
    void dim(bool off);
    void cover(bool on);
    void be_patient();
    void lose_patience();
    void end_if_certain();

    std::vector<Weak<Button>> buttons_;
    std::optional<TouchLock> cover_;
    bool covers_ = false;
    bool says_why_ = false;  // when its answer turns out to be lost
    std::optional<int> request_;
    std::vector<Subscription> news_;
    Subscription patience_, reply_;
};

/// For a request that also asks for what the buttons beside offer, such as all rewards of a list. False, and nothing is
/// to be sent, while one of its kind is under way, whichever button it came from: the player reads that it is.
bool begin_for_all(int request);
