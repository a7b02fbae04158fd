#pragma once

#include <functional>

#include "common/kit/request_button.h"

/// A request whose result is shown before it is told: a light runs, a wheel slows, a card turns. Its buttons are off
/// from the request until a refusal, a time-out or the show's end, and the view stays as it is for as long.
/// A view has one at most.
///
///     EventDraw draw_{*this, {ui_.once}, [this] { updateView(); }};
///     ui_.once->on_click([this] { draw_.send(Spin{}); });
///     listen(EVN_ACTIVITY, [this] { draw_.refresh(); });
///     on_message(*this, [this](const Spun& won) {
///         if (won.mRet != 0) return;
///         draw_.begin_show([rewards] { show_reward_window(rewards); });
///         run(sequence({…, call([this] { draw_.end_show(); })}));
///     });
class EventDraw {
public:
    EventDraw(Node& view, const std::vector<Button*>& buttons, std::function<void()> refresh);

    /// False, and nothing is sent, while the draw before is under way.
    template <Message M>
    bool send(const M& request) {
        if (!begin(M::kId)) return false;
        JexSendMsgToS(request);
        return true;
    }
    bool begin(int request);  // the same where somebody else does the sending

    /// `tell` says what he has won: at the show's end, or when he leaves before it. It can't rely on the view.
    void begin_show(std::function<void()> tell = [] {});
    void end_show();  // the view is refreshed

    /// At once, or when the draw is over.
    void refresh();
    bool busy() const { return phase_ != Phase::Idle; }

private:
    enum class Phase { Idle, Asking, Showing };
    void dim(bool dimmed);

    Node& view_;
    std::vector<Weak<Button>> buttons_;
    std::function<void()> refresh_, tell_;
    RequestButton asking_;
    Phase phase_ = Phase::Idle;
};
