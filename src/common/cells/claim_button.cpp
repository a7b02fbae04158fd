#include "common/cells/claim_button.h"

#include "base/game_text.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/theme.h"

namespace {

constexpr int kFreshAction = 1;
constexpr double kSecondTap = 0.3;  // a row that moves up to where he has claimed one doesn't take the tap after that

struct ClaimLook {
    const char* picture;
    int32_t text;
    const char* fallback;
};

ClaimLook look_of_claim(Claim state) {
    switch (state) {
        case Claim::Go: return {"kit/button_blue.png", 1905, "前往"};
        case Claim::Ready: return {"kit/button_orange.png", 1902, "领取"};
        case Claim::Taken: return {"kit/button_grey.png", 1901, "已领取"};
        default: return {"kit/button_grey.png", 1912, "未达成"};
    }
}

}  // namespace

Claim claim_of(RewardState state, bool leads_on) {
    if (state == REWARD_TAKEN) return Claim::Taken;
    if (state == REWARD_READY) return Claim::Ready;
    return leads_on ? Claim::Go : Claim::NotYet;
}

ClaimButton::ClaimButton() {
    set_size({220, 84});
    title().set_style("button");
    title().set_font_size(32);
    on_click([this] { act(); });
    show(state_);
}

void ClaimButton::show(Claim state, std::string_view title) {
    const bool claimed = state_ == Claim::Ready || state_ == Claim::Taken;
    if (claimed && state == Claim::Go) run(wait(kSecondTap), kFreshAction);
    state_ = state;
    const ClaimLook look = look_of_claim(state);
    const bool answers = state == Claim::Go || state == Claim::Ready;
    set_picture(look.picture);
    set_title(title.empty() ? get_game_text(look.text, look.fallback) : std::string(title));
    set_zoom(answers ? 0.94f : 1);
    set_opacity(state == Claim::Taken ? 0.55f : 1);
}

void ClaimButton::on_claim(int request, std::function<void()> send) {
    request_ = request;
    send_ = std::move(send);
}

void ClaimButton::act() {
    if (state_ == Claim::Go && runs_action(kFreshAction)) return;
    // Copies, since either may show the button anew with other ones.
    if (state_ == Claim::Go && go_) return std::function(go_)();
    if (state_ == Claim::Ready && !refusal_.empty()) return show_pop_tips(refusal_);
    if (state_ == Claim::Ready && send_ && asking_.begin(request_)) std::function{send_}();
}
