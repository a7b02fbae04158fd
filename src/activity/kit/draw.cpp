#include "activity/kit/draw.h"

#include <utility>

#include "common/kit/after_show.h"
#include "engine/button.h"

namespace {

constexpr auto kTimer = "draw";

}  // namespace

EventDraw::EventDraw(Node& view, const std::vector<Button*>& buttons, std::function<void()> refresh)
    : view_(view), buttons_(buttons.begin(), buttons.end()), refresh_(std::move(refresh)), asking_(buttons) {}

bool EventDraw::begin(int request) {
    if (busy() || !asking_.begin(request)) return false;
    phase_ = Phase::Asking;
    // The wait ends before the reply's handlers run. Only a tick later is it sure that none of them began a show.
    const auto look = [this](double) {
        if (!asking_.waits()) end_show();
    };
    view_.every(0, look, kTimer);
    return true;
}

void EventDraw::begin_show(std::function<void()> tell) {
    tell_ = tell_after(view_, std::move(tell));
    view_.stop_timer(kTimer);
    asking_.end();
    phase_ = Phase::Showing;
    dim(true);
}

void EventDraw::end_show() {
    view_.stop_timer(kTimer);
    phase_ = Phase::Idle;
    dim(false);
    refresh();
    if (tell_) std::exchange(tell_, {})();
}

void EventDraw::refresh() {
    if (!busy()) refresh_();
}

void EventDraw::dim(bool dimmed) {
    for (const Weak<Button>& button : buttons_) {
        if (button) button->set_dimmed(dimmed);
    }
}
